#pragma once

// What a location looks like to the engine, drawn over the scene. In everyday builds only, a key each:
//
//	B  boxes: surfaces blue, places and what slides over them orange, areas for the finger green
//	O  the order in which a finger finds things: the highest number wins
//	C  contacts of the dragged thing with places
//	E  the last events, the newest below
//	S  slow motion

#include "engine/window.h"
#include <deque>

namespace Kestrane::Fablion {

// An object that wants its collider to be seen. The overlay asks all of them.
class ColliderOutline {
public:
	virtual ~ColliderOutline() = default;
	virtual std::vector<Vector2> Corners() const = 0; // in the world; none without a collider
	void Draw(Drawing& drawing) const;
};

#ifdef DEVELOPER

class DeveloperOverlay {
public:
	DeveloperOverlay();
	~DeveloperOverlay();
	void Attach(Window& window);
	void Press(int key);
	void Draw(Drawing& drawing) const;
	bool IsOn(char key) const { return m_on.find(key) != std::string::npos; }

private:
	static constexpr size_t m_mostEvents = 16;
	std::string m_on; // the keys that are on
	std::deque<std::string> m_events;
};

#endif

} // namespace Kestrane::Fablion
