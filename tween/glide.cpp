#include "tween/glide.h"

namespace Kestrane::inline Tween {

template <class T> static Wait WayOf(T from, T to, float seconds, std::function<void(T)> show, Easing easing) {
	return {[=, gone = 0.0f](float dt) mutable {
		gone += dt / seconds;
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

} // namespace Kestrane::inline Tween
