#pragma once

// The window: shows the world, hears the finger, and keeps the pace.

#include "engine/world.h"

struct SDL_Window;
union SDL_Event;

// How many logic steps belong to a picture, by the time since the last one. On a display of 60 pictures a second it's
// always one, though their times waver; on a slow machine several, but never so many that it can't catch up.
class Pace {
public:
	static constexpr int Most = 5;
	int Steps(double seconds);
	double UntilNext() const { return (0.5 - m_rest) * StepTime; } // seconds, after none was due

private:
	double m_rest = 0; // steps that are still due, or were done ahead; half a one at most
};

class Window {
public:
	Window(World& world, int width, int height);
	~Window();
	bool IsOpen() const { return m_isOpen; }
	void Step(); // one logic step when its time has come, after a picture of the last one
	int Show();  // a picture if there is a new one; answers how many steps are due: for a page, where the display calls
	void SetIcon(const Sprite& sprite);
	Drawing& Picture() { return *m_drawing; }

	bool hearsFinger = true;            // not while a script plays
	std::function<void(int key)> onKey; // for developers
	float speed = 1;

private:
	void ComeToFront();
	void SwitchFullScreen();
	bool HasNewPicture() const;
	void Listen();
	static int HearAtOnce(void* self, SDL_Event* event);
	void Hear(const SDL_Event& event);
	void HearKey(const SDL_Event& event);
	void HearFinger(const SDL_Event& event);
	Vector2 OnScreen(float x, float y) const; // from shares of the window, from its upper left corner
	void TakeSize();
	double TimeSinceLast();

	World& m_world;
	SDL_Window* m_window;
	std::unique_ptr<Drawing> m_drawing;
	Pace m_pace;
	uint64_t m_lastTime;
	int m_due = 0;
	long m_shownStep = -1;
	bool m_isPictureLost = false;
	bool m_isOpen = true, m_isAway = false;
};
