#include "engine/window.h"
#include "engine/draw.h"
#include "engine/files.h"
#include <SDL.h>
#include <stdexcept>

int Pace::Steps(double seconds) {
	constexpr int most = 5;
	double steps = seconds / StepTime;
	if (std::fabs(steps - 1) < 0.1) m_rest *= 0.9; // a display of 59.94 pictures a second never gets a second step
	double due = std::min(steps + m_rest, double(most));
	int whole = int(std::lround(due));
	m_rest = due - whole;
	return whole;
}

Window::Window(World& world, int width, int height) : m_world(world) {
	SDL_InitSubSystem(SDL_INIT_VIDEO);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
	SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
	constexpr int anywhere = SDL_WINDOWPOS_CENTERED;
	constexpr uint32_t kind = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
	m_window = SDL_CreateWindow("Fablion", anywhere, anywhere, width, height, kind);
	if (!m_window) throw std::runtime_error(std::string("can't open a window: ") + SDL_GetError());
	TakeSize();
	m_drawing = std::make_unique<Drawing>(m_window);
	SDL_AddEventWatch(HearAtOnce, this);
	m_lastTime = SDL_GetPerformanceCounter();
}

Window::~Window() {
	SDL_DelEventWatch(HearAtOnce, this);
	m_drawing.reset();
	SDL_DestroyWindow(m_window);
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

int Window::Show() {
	m_drawing->Draw(); // waits for the display
	int due = m_pace.Steps(TimeSinceLast() * speed);
	Listen();
	return due;
}

void Window::Step() {
	while (m_due == 0) {
		m_due = Show();
		if (!m_isOpen) return;
	}
	m_due--;
	m_world.Step();
}

void Window::ComeToFront() {
	if (SDL_GetWindowFlags(m_window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(m_window);
	SDL_RaiseWindow(m_window);
}

double Window::TimeSinceLast() {
	double second = double(SDL_GetPerformanceFrequency());
	auto passed = [&] { return double(SDL_GetPerformanceCounter() - m_lastTime) / second; };
	if (passed() < 0.003) SDL_Delay(uint32_t((StepTime - passed()) * 1000)); // a hidden window doesn't wait
	double seconds = passed();
	m_lastTime = SDL_GetPerformanceCounter();
	return seconds;
}

void Window::Listen() {
	if (IsCalled()) ComeToFront();
	do {
		for (SDL_Event event; SDL_PollEvent(&event);) {
			Hear(event);
			if (hearsFinger) HearFinger(event);
		}
	} while (m_isAway && m_isOpen && SDL_WaitEvent(nullptr)); // a phone allows no drawing in the background
}

// A phone may stop the game for ever once these have been told; the next look at the queue would be too late.
int Window::HearAtOnce(void* self, SDL_Event* event) {
	auto& window = *static_cast<Window*>(self);
	if (event->type == SDL_APP_WILLENTERBACKGROUND || event->type == SDL_APP_TERMINATING)
		window.m_isAway = true, window.m_world.PutAway();
	if (event->type == SDL_APP_DIDENTERFOREGROUND) window.m_isAway = false, window.m_world.TakeUp();
	return 0;
}

void Window::Hear(const SDL_Event& event) {
	if (event.type == SDL_QUIT || event.type == SDL_APP_TERMINATING) m_isOpen = false;
	if (event.type == SDL_KEYDOWN && !event.key.repeat && onKey) onKey(event.key.keysym.sym);
	if (event.type != SDL_WINDOWEVENT) return;
	if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) TakeSize();
	if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) m_world.TakeUp();
	if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST && hearsFinger) m_world.PutAway();
}

// SDL reports the first finger as the mouse, too.
void Window::HearFinger(const SDL_Event& event) {
	int width, height;
	SDL_GetWindowSize(m_window, &width, &height);
	auto onScreen = [&](int x, int y) {
		Vector2 screen = ScreenSize();
		return Vector2{(x + 0.5f) * screen.x / width, screen.y - (y + 0.5f) * screen.y / height};
	};
	if (event.type == SDL_MOUSEMOTION) m_world.touches.Move(onScreen(event.motion.x, event.motion.y));
	if (event.type != SDL_MOUSEBUTTONDOWN && event.type != SDL_MOUSEBUTTONUP) return;
	if (event.button.button != SDL_BUTTON_LEFT) return;
	Vector2 position = onScreen(event.button.x, event.button.y);
	if (event.type == SDL_MOUSEBUTTONDOWN) m_world.touches.Press(position);
	else m_world.touches.Release(position);
}

void Window::TakeSize() {
	int width, height;
	SDL_GL_GetDrawableSize(m_window, &width, &height);
	SetScreenSize({float(width), float(height)});
}
