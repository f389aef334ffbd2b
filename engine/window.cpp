#include "engine/window.h"
#include "engine/draw.h"
#include "engine/files.h"
#include "engine/resources.h"
#include <SDL.h>
#include <stdexcept>

int Pace::Steps(double seconds) {
	double steps = seconds / StepTime;
	if (std::fabs(steps - 1) < 0.1) m_rest *= 0.9; // a display of 59.94 pictures a second never gets a second step
	double due = std::min(steps + m_rest, double(Most));
	int whole = int(std::lround(due));
	m_rest = due - whole;
	return whole;
}

// In the middle, as large as wanted, or as the screen has room for with a title bar.
static SDL_Rect PlaceOnScreen(int width, int height) {
	constexpr int titleBar = 40;
	SDL_Rect room;
	if (SDL_GetDisplayUsableBounds(0, &room) != 0) return {0, 0, width, height};
	double share = std::min({1.0, double(room.w) / width, double(room.h - titleBar) / height});
	int w = int(width * share), h = int(height * share);
	return {room.x + (room.w - w) / 2, room.y + (room.h - h) / 2, w, h};
}

Window::Window(World& world, int width, int height) : m_world(world) {
	SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the press that brings the window to the front counts, too
	SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");       // only the first finger would become a mouse
	SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "1");       // the mouse is a finger: so a lost release costs no press
	SDL_SetHint(SDL_HINT_TRACKPAD_IS_TOUCH_ONLY, "1");   // and what lies on a trackpad is none
	SDL_InitSubSystem(SDL_INIT_VIDEO);
	const char* screen = SDL_GetCurrentVideoDriver();
	if (screen && std::string(screen) == "offscreen" && !SDL_getenv("SDL_VIDEODRIVER"))
		throw std::runtime_error("there is no display to open a window on");
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
	SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
	SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
	constexpr uint32_t kind = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
	SDL_Rect place = PlaceOnScreen(width, height);
	m_window = SDL_CreateWindow("Fablion", place.x, place.y, place.w, place.h, kind);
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

void Window::SetIcon(const Sprite& sprite) {
	TexturePtr picture = ToTexture(sprite);
	int width = picture->width, height = picture->height, side = std::max(width, height);
	std::vector<Color32> square(size_t(side) * size_t(side), Color32{0, 0, 0, 0}); // some take no other
	int left = (side - width) / 2, top = (side - height) / 2;
	for (int y = 0; y < height; y++) {
		int at = (top + height - 1 - y) * side + left; // the picture begins below
		std::copy_n(&picture->pixels[size_t(y) * size_t(width)], width, &square[size_t(at)]);
	}
	SDL_Surface* icon = SDL_CreateRGBSurfaceWithFormatFrom(
		square.data(), side, side, 32, side * int(sizeof(Color32)), SDL_PIXELFORMAT_RGBA32);
	SDL_SetWindowIcon(m_window, icon);
	SDL_FreeSurface(icon);
}

// A page's picture is still drawn anew while parts of it are on their way.
bool Window::HasNewPicture() const {
	if (SDL_GetWindowFlags(m_window) & SDL_WINDOW_MINIMIZED) return false;
	return m_world.steps != m_shownStep || isWaitingForFiles();
}

int Window::Show() {
	if (HasNewPicture()) {
		m_shownStep = m_world.steps;
		m_drawing->Draw(std::exchange(m_isPictureLost, false)); // waits for the display
	}
	int due = m_pace.Steps(TimeSinceLast() * speed);
	Listen();
	return due;
}

void Window::Step() {
	while (m_due == 0) {
		m_due = Show();
		if (!m_isOpen) return;
		if (m_due == 0) SDL_Delay(uint32_t(std::ceil(m_pace.UntilNext() * 1000)));
	}
	m_due--;
	m_world.Step();
}

void Window::ComeToFront() {
	if (SDL_GetWindowFlags(m_window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(m_window);
	SDL_RaiseWindow(m_window);
}

void Window::SwitchFullScreen() {
	bool isFull = SDL_GetWindowFlags(m_window) & SDL_WINDOW_FULLSCREEN;
	SDL_SetWindowFullscreen(m_window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

double Window::TimeSinceLast() {
	uint64_t last = std::exchange(m_lastTime, SDL_GetPerformanceCounter());
	return double(m_lastTime - last) / double(SDL_GetPerformanceFrequency());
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
	if (event.type == SDL_KEYDOWN && !event.key.repeat) HearKey(event);
	if (event.type != SDL_WINDOWEVENT) return;
	if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) TakeSize();
	if (event.window.event == SDL_WINDOWEVENT_EXPOSED) m_isPictureLost = true;
	if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) m_world.TakeUp();
	if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST && hearsFinger) m_world.PutAway();
}

void Window::HearKey(const SDL_Event& event) {
	auto& key = event.key.keysym;
	if (key.sym == SDLK_F11 || (key.sym == SDLK_RETURN && key.mod & KMOD_ALT)) SwitchFullScreen();
	if (onKey) onKey(key.sym);
}

Vector2 Window::OnScreen(float x, float y) const {
	Vector2 screen = ScreenSize();
	return {x * screen.x, (1 - y) * screen.y};
}

void Window::HearFinger(const SDL_Event& event) {
	if (event.type != SDL_FINGERDOWN && event.type != SDL_FINGERMOTION && event.type != SDL_FINGERUP) return;
	auto& finger = event.tfinger;
	if (SDL_GetTouchDeviceType(finger.touchId) == SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE) return; // it moves the mouse
	if (event.type == SDL_FINGERDOWN) m_world.touches.Press(OnScreen(finger.x, finger.y), finger.fingerId);
	if (event.type == SDL_FINGERMOTION) m_world.touches.Move(OnScreen(finger.x, finger.y), finger.fingerId);
	if (event.type == SDL_FINGERUP) m_world.touches.Release(OnScreen(finger.x, finger.y), finger.fingerId);
}

void Window::TakeSize() {
	int width, height;
	SDL_GL_GetDrawableSize(m_window, &width, &height);
	SetScreenSize({float(width), float(height)});
}
