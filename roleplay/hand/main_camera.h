#pragma once

#include "roleplay/hand/user_input.h"
#include "roleplay/model/object_pieces.h"

namespace Kestrane::Fablion {

// Moves the view over a location that is wider than the screen: with the background, or towards an edge at which a
// dragged object is held.
class FblMainCameraController : public IComponentController {
public:
	FblMainCameraController(FblGameController& controller, Camera* mainCam);
	void RetainComponent(IComponent& comp) override;
	void UpdateController(float dt) override;

	void OnStartSwipe(Vector2 pos);
	void OnSwiping(Vector2 pos);
	void OnEndSwipe(Vector2) {}
	void OnObjectStartDrag(FblObject& draggedObj);
	void OnObjectDrag(FblObject&) {}
	void OnObjectEndDrag(FblObject& draggedObj);

	Vector2 Pos() const { return Pos3().XY(); }
	Vector3 Pos3() const;
	void SetPos(Vector3 targetPos); // keeps the view inside the area
	Vector2 CameraSize() const;     // changes with the window
	Vector2 CameraHalfSize() const { return CameraSize() * 0.5f; }
	Vector2 GetAreaHalfSize() const { return m_areaHalfSize; }
	float RightBorder() const { return Pos().x + CameraHalfSize().x; }
	float LeftBorder() const { return Pos().x - CameraHalfSize().x; }
	float TopBorder() const { return Pos().y + CameraHalfSize().y; }
	float BottomBorder() const { return Pos().y - CameraHalfSize().y; }
	Vector2 GetOutOfBGOffset(const PartData* draggedPartData) const; // how far parts stick out of the area

private:
	float ScrollSpeed(float dt);

	static constexpr float m_edgeCamera = 0.2f, m_maxDragScrollSpeed = 25;

	Ref<FblGameController> m_controller;
	Ref<Camera> m_mainCamera;
	Vector2 m_areaHalfSize;
	bool m_hasArea = false;
	bool m_horizontalMove = true, m_verticalMove = false;
	Vector2 m_dragStart;
	Ref<FblObject> m_draggedObject;
	Vector2 m_heldAt;    // where in the view it is held still,
	float m_heldFor = 0; // and for how many seconds
};

// The background: dragging it, or anything that can't be dragged itself, moves the view. Its box outlines the area.
class FblMainCameraMover : public FblComponentActive, public IUserInputDrag {
public:
	void Authored(Fields& f) override;
	void OnStartSDrag(SwipeEventData ev) override;
	void OnDrag(SwipeEventData ev) override;
	void OnEndDrag(SwipeEventData ev) override;

	bool m_horizontalMove = true, m_verticalMove = false;
};

} // namespace Kestrane::Fablion
