#pragma once

#include "roleplay/hand/user_input.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

class DraggableScaleLogic;
class DraggableRotateLogic;

// Lets the finger carry an object away.
class FblDraggable : public FblComponentActive, public IUserInputDrag, public IUpdateableComponent {
public:
	FblDraggable();
	~FblDraggable() override;
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartGame() override;
	void OnStartSDrag(SwipeEventData ev) override;
	void OnDrag(SwipeEventData ev) override;
	void OnEndDrag(SwipeEventData ev) override;
	void UpdateComponent(float dt) override;

	std::string m_endDragSfx; // the very moment it's let go; what it then falls onto sounds later

protected:
	bool m_manualDecideBigObject = false, m_isBigObject = false;
	float m_dragRotation = 0; // degrees that the parts tilt
	bool m_hasBeginEv = false;
	BaseSenderEv m_beginEv;
	bool m_hasEndEv = false;
	BaseSenderEv m_endEv;
	std::string m_beginDragSfx = Constants::DefaultStartDragSound;
	bool m_isUniqueDragSfx = false;

private:
	Vector2 FingerInRoom() const;
	Vector2 Finger() const; // in the object's parent space
	void ClearDragDisablers();
	void KeepInView();
	float PartsAngle() const;
	Vector2 Grip() const;

	bool m_hasDragged = false;
	Vector2 m_finger;  // on the screen: the view may move on under it
	Vector2 m_dragDif; // where it was grabbed
	float m_angleWhenGrabbed = 0;
	std::unique_ptr<DraggableScaleLogic> m_draggableScaleLogic;
	std::unique_ptr<DraggableRotateLogic> m_draggableRotateLogic;
};

// While it works, an object can't be carried off, and its places take nothing.
void HoldStill(FblObject& object, IUnmoveColliderDisabler& disabler, bool isStill);
bool IsHeldStill(const FblObject* object);

} // namespace Kestrane::Fablion
