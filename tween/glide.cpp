/*
 * Makes waits that move a value a little with each step and report when it has arrived. The Glide
 * overloads share WayOf; Throw glides a share from 0 to 1 and turns it into a point on an arc.
 */
#include "tween/glide.h"
#include "tween/interpolation.h"

namespace Kestrane::inline Tween {

template <class T> static Wait WayOf(T from, T to, float seconds, std::function<void(T)> show, Easing easing) {
	return {[=, gone = 0.0f](float dt) mutable {
		gone += dt / seconds;
		// Added-up steps can end just short of 1, so this counts as arrived, and the exact end
		// value is shown instead of a rounded one.
		bool isThere = gone > 0.9999f;
		show(isThere ? to : from + (to - from) * CEasings::GetEasing(gone, easing));
		return isThere;
	}};
}

Wait Glide(float from, float to, float seconds, std::function<void(float)> show, Easing easing) {
	return WayOf(from, to, seconds, std::move(show), easing);
}
Wait Glide(Vector2 from, Vector2 to, float seconds, std::function<void(Vector2)> show, Easing easing) {
	return WayOf(from, to, seconds, std::move(show), easing);
}
Wait Glide(Color from, Color to, float seconds, std::function<void(Color)> show, Easing easing) {
	return WayOf(from, to, seconds, std::move(show), easing);
}

Wait Throw(Vector2 from, Vector2 to, float height, float seconds, std::function<void(Vector2)> show) {
	Vector2 above{(from.x + to.x) / 2, std::max(from.y, to.y) + height};
	return Glide(0, 1, seconds, [=](float gone) { show(BazierMovement::GetPosition({from, above, to}, gone)); });
}

} // namespace Kestrane::inline Tween
