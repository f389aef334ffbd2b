/*
 * Converts between pixels, shares of the view (0 to 1) and world units, all from one screen size
 * and the camera's position. The view's height comes from orthographicSize and its width follows
 * the screen's shape. Cameras enter a list when they are switched on, and the first live one in it
 * is the main one.
 */
#include "engine/classes.h"
#include "engine/draw.h"

namespace {

Vector2 screenSize{1280, 720};

std::vector<Ref<Camera>>& RunningCameras() {
	static std::vector<Ref<Camera>> cameras;
	return cameras;
}

} // namespace

Vector2 ScreenSize() { return screenSize; }
// Neither side falls below 1, because the conversions divide by both.
void SetScreenSize(Vector2 size) { screenSize = {std::max(size.x, 1.0f), std::max(size.y, 1.0f)}; }

Camera* Camera::Main() {
	for (auto& camera : RunningCameras())
		if (camera) return camera;
	return nullptr;
}

void Camera::SwitchedOn() { RunningCameras().emplace_back(this); }
void Camera::SwitchedOff() {
	std::erase_if(RunningCameras(), [&](auto& camera) { return !camera || camera == this; });
}

// With orthographicSize 5 on 1280 by 720 the view is 10 high and about 17.8 wide.
Vector2 Camera::ViewSize() const {
	float height = 2 * orthographicSize;
	return {height * screenSize.x / screenSize.y, height};
}

Vector3 Camera::ScreenToWorld(Vector2 screen) const {
	return ViewportToWorld({screen.x / screenSize.x, screen.y / screenSize.y});
}

Vector2 Camera::WorldToScreen(Vector3 world) const {
	Vector2 share = WorldToViewport(world);
	return {share.x * screenSize.x, share.y * screenSize.y};
}

Vector2 Camera::WorldToViewport(Vector3 world) const {
	Vector2 view = ViewSize(), away = world.XY() - Object().Position().XY();
	return {away.x / view.x + 0.5f, away.y / view.y + 0.5f};
}

Vector3 Camera::ViewportToWorld(Vector2 viewport) const {
	Vector2 view = ViewSize(), middle = Object().Position().XY();
	return {middle.x + (viewport.x - 0.5f) * view.x, middle.y + (viewport.y - 0.5f) * view.y};
}

void Camera::Authored(Fields& f) { f("orthographicSize", orthographicSize), f("background", background); }

COMPONENT(Camera)
