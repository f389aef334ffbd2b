#include "roleplay/hand/draggable.h"
#include "engine/classes.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/gravity_or_stick_decider.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/common_object_collisions.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

static constexpr const char* TwDragRotationObjName = "tw_drag_rotation_object";

// ---- DraggableScaleLogic

// Grows a dragged object, and lets a small one glide to a spot just above the finger.
class DraggableScaleLogic {
public:
	DraggableScaleLogic(FblObject& owner, bool isBigObject);
	void StartDrag(Vector2 dragPos);
	void EndDrag();
	void ScaleTween(bool isDrag);
	Vector2 GetPos(Vector2 dragPos, Vector2 dragDif, float dt);

private:
	static constexpr float m_scaleUp = 0.15f, m_dragScaleUpInterval = 0.2f, m_dragScaleDownInterval = 0.05f;
	static constexpr float m_smallObjectMovementMultiplier = 20, m_smallObjectMovementOffsetFromBottom = 0.5f;

	Ref<FblObject> Owner;
	bool m_isBigObject, m_isDrag = false;
	Vector2 m_dragPosToBottomCenterDiff;  // the glide's end,
	Vector2 m_bottomCenterOffsetMovement; // how far it has come
	Vector2 m_bottomCenterOffsetInc;      // and its step
};

DraggableScaleLogic::DraggableScaleLogic(FblObject& owner, bool isBigObject)
	: Owner(&owner), m_isBigObject(isBigObject) {
	Vector2 rest = owner.RootTransform().DefaultScale(), up = rest + Vector2{m_scaleUp, m_scaleUp};
	SceneObject& root = owner.Object();
	owner.Tweener().AddTween(CTweenScale(Constants::TwDragScaleUpName, root, up, m_dragScaleUpInterval));
	owner.Tweener().AddTween(CTweenScale(Constants::TwDragScaleDownName, root, rest, m_dragScaleDownInterval));
}

void DraggableScaleLogic::StartDrag(Vector2 dragPos) {
	ScaleTween(true);
	if (m_isBigObject) return;
	Vector2 bottom = Owner->RootTransform().Pos();
	if (Owner->Bottom()) {
		BoxCollider2D& box = *Owner->Bottom()->Box2D();
		bottom = {Collider2DExtensions::X(box), Collider2DExtensions::WorldBottomBorder(box)};
	}
	bottom.y -= m_smallObjectMovementOffsetFromBottom;
	SceneObject* parent = Owner->RootTransform().GetParent();
	m_dragPosToBottomCenterDiff = (parent ? parent->PointToLocal(bottom) : bottom) - dragPos;
	m_bottomCenterOffsetMovement = m_bottomCenterOffsetInc = m_dragPosToBottomCenterDiff * 0.2f;
}

void DraggableScaleLogic::EndDrag() {
	ScaleTween(false);
	m_dragPosToBottomCenterDiff = m_bottomCenterOffsetMovement = m_bottomCenterOffsetInc = {};
}

void DraggableScaleLogic::ScaleTween(bool isDrag) {
	m_isDrag = isDrag;
	Owner->Tweener().StopRotateTweens();
	Owner->Tweener().StopScaleTweens(); // after a short drag it still grows
	Owner->Tweener().PlayTween(isDrag ? Constants::TwDragScaleUpName : Constants::TwDragScaleDownName);
}

// As far as it has come, but not beyond its end.
static float Glided(float travelled, float target) {
	return target > 0 ? std::min(travelled, target) : std::max(travelled, target);
}

Vector2 DraggableScaleLogic::GetPos(Vector2 dragPos, Vector2 dragDif, float dt) {
	Vector2 pos = dragPos - dragDif;
	if (m_isBigObject) { // it stays where it was grabbed, raised by half of what it has grown
		float height = Owner->Parts().Size().y;
		return {pos.x, pos.y + (height * Owner->RootTransform().LocalScale().y - height) / 2};
	}
	m_bottomCenterOffsetMovement += m_bottomCenterOffsetInc * (m_smallObjectMovementMultiplier * dt);
	return {pos.x - Glided(m_bottomCenterOffsetMovement.x, m_dragPosToBottomCenterDiff.x),
		pos.y - Glided(m_bottomCenterOffsetMovement.y, m_dragPosToBottomCenterDiff.y)};
}

// ---- DraggableRotateLogic

// Tilts a dragged object's parts, and straightens them.
class DraggableRotateLogic {
public:
	DraggableRotateLogic(FblObject& owner, float dragRotation);
	void StartDrag() { RotateTween(true); }
	void EndDrag() { RotateTween(false); }
	void RotateTween(bool isDrag);

private:
	static constexpr float m_dragRotateInterval = 0.2f;
	Ref<FblObject> Owner;
};

DraggableRotateLogic::DraggableRotateLogic(FblObject& owner, float dragRotation) : Owner(&owner) {
	auto add = [&](const char* id, SceneObject* target, float angle) {
		if (target)
			owner.Tweener().AddTween(
				CTweenRotation(id, TargetType::Transform, *target, RotationData(angle, m_dragRotateInterval)));
	};
	SceneObject* parts = owner.Parts().Trans();
	add(TwDragRotationObjName, &owner.Object(), owner.RootTransform().LocalRotation());
	add(Constants::TwDragRotationName, parts, dragRotation);
	add(Constants::TwEndDragRotationName, parts, 0);
}

void DraggableRotateLogic::RotateTween(bool isDrag) {
	FblTween& tweener = Owner->Tweener();
	tweener.StopTween(Constants::TwDragRotationName);
	tweener.StopTween(Constants::TwEndDragRotationName);
	if (!isDrag) return tweener.PlayTween(Constants::TwEndDragRotationName);
	tweener.StopTween(TwDragRotationObjName);
	tweener.PlayTween(TwDragRotationObjName);
	tweener.PlayTween(Constants::TwDragRotationName);
}

// ---- FblDraggable

FblDraggable::FblDraggable() = default;
FblDraggable::~FblDraggable() = default;

void FblDraggable::Authored(Fields& f) {
	f("m_manualDecideBigObject", m_manualDecideBigObject), f("m_isBigObject", m_isBigObject);
	f("m_dragRotation", m_dragRotation);
	f("m_hasBeginEv", m_hasBeginEv), f("m_beginEv", m_beginEv), f("m_hasEndEv", m_hasEndEv), f("m_endEv", m_endEv);
	f("m_beginDragSfx", m_beginDragSfx), f("m_isUniqueDragSfx", m_isUniqueDragSfx), f("m_endDragSfx", m_endDragSfx);
}

void FblDraggable::InitComponent() {
	Vector2 size = Owner()->Parts().Size();
	if (!m_manualDecideBigObject) m_isBigObject = size.x * size.y >= Constants::BigObjectPartSize;
	m_draggableScaleLogic = std::make_unique<DraggableScaleLogic>(*Owner(), m_isBigObject);
	m_draggableRotateLogic = std::make_unique<DraggableRotateLogic>(*Owner(), m_dragRotation);
}

// What lies in no place and on no surface comes back in the gameplay group, perhaps from a damaged save. What lies on a
// floor may be beyond its end, as a new version can make the place narrower.
void FblDraggable::OnStartGame() {
	SceneObject* parent = Object().Parent();
	if (!parent || !GameController()) return;
	auto* surface = parent->Get<FblSurfacePart>();
	bool isOnFloor = surface && surface->GetUnmoveCollideableData() && surface->IsFloor();
	float end = GameController()->GetMainCameraController().GetAreaHalfSize().x;
	bool isBeyond = end > 0 && std::fabs(Owner()->RootTransform().X()) > end; // this version's place is narrower
	if (parent->name != Constants::GameplayGroup && !(isOnFloor && isBeyond)) return;
	GameController()->GravOrStickDecider().KeepInReach(*Owner());
	if (isOnFloor) FindRoomOn(*Owner(), *surface); // or all of it would lie on one heap
}

Vector2 FblDraggable::FingerInRoom() const { return GameController()->m_mainCamera->ScreenToWorld(m_finger).XY(); }
Vector2 FblDraggable::Finger() const { return Owner()->RootTransform().GetParent()->PointToLocal(FingerInRoom()); }

// What was only blocked until the object is picked up.
void FblDraggable::ClearDragDisablers() {
	auto forAll = [&](const std::function<void(FblObject&)>& clear) {
		clear(*Owner());
		Owner()->Parenting().TraverseChilds(clear);
	};
	forAll([](FblObject& object) {
		for (FblUnmoveCollider* collider : object.ComponentSystem().UnmoveCollider())
			if (collider) collider->ClearOnStartDrag();
	});
	forAll([](FblObject& object) {
		for (FblUserInputTapWithDisabler* tap : object.ComponentSystem().TapInputWithDisabler())
			if (tap) tap->ClearOnStartDrag();
	});
}

void FblDraggable::OnStartSDrag(SwipeEventData ev) {
	FblObject& object = *Owner();
	FblGameController* game = GameController();
	if (!IsActive() || object.IsInAction || !game || !game->m_mainCamera) return;
	m_finger = ev.Pos;
	m_dragDif = FingerInRoom() - object.RootTransform().Pos();
	m_angleWhenGrabbed = PartsAngle();
	if (m_hasBeginEv) BroadcastEvent(m_beginEv);
	object.Tweener().StopMoveTweens();

	game->GetCollisionController().OnObjectStartDrag(object);
	game->GetLayerController().OnObjectStartDrag(object);
	game->GetMainCameraController().OnObjectStartDrag(object);
	game->GetGravityController().OnObjectStartDrag(object);
	game->GetWaterSurfaceController().OnObjectStartDrag(object);
	object.IsInAction = true;
	object.Parenting().TraverseChilds([](FblObject& held) { held.Parenting().SetIsParentDragged(true); });
	ClearDragDisablers();

	m_hasDragged = true;
	if (Sfx()) Sfx()->PlaySound(SfxData(m_beginDragSfx, m_isUniqueDragSfx, 0, ""));
	m_draggableScaleLogic->StartDrag(Finger());
	m_draggableRotateLogic->StartDrag();
	object.Motion().OnStartDrag(Finger());
	game->GetDraggableListenerController().OnObjectStartDrag(object);
}

void FblDraggable::OnDrag(SwipeEventData ev) {
	if (!m_hasDragged) return;
	m_finger = ev.Pos;
	GameController()->GetMainCameraController().OnObjectDrag(*Owner());
	Owner()->Motion().OnDrag(Finger());
}

float FblDraggable::PartsAngle() const {
	SceneObject* parts = Owner()->Parts().Trans();
	return parts ? parts->LocalAngle() : 0;
}

// It turns with what is big: whoever is pulled out of bed by the feet hangs from them.
Vector2 FblDraggable::Grip() const {
	if (!m_isBigObject) return m_dragDif;
	float turn = ToRadians(PartsAngle() - m_angleWhenGrabbed), cosine = std::cos(turn), sine = std::sin(turn);
	return {m_dragDif.x * cosine - m_dragDif.y * sine, m_dragDif.x * sine + m_dragDif.y * cosine};
}

void FblDraggable::UpdateComponent(float dt) {
	if (!m_hasDragged) return;
	Owner()->RootTransform().SetLocalPos(m_draggableScaleLogic->GetPos(Finger(), Grip(), dt));
	KeepInView();
}

// It hangs above the finger: held high, it would leave the picture.
void FblDraggable::KeepInView() {
	PartData* parts = Owner()->Parts().Data();
	if (!parts || !parts->m_spriteTop) return;
	float outside = SpriteRendererExtensions::WorldTopBorder(*parts->m_spriteTop) -
		GameController()->GetMainCameraController().TopBorder();
	if (outside > 0) Owner()->RootTransform().SetY(Owner()->RootTransform().Y() - outside);
}

void FblDraggable::OnEndDrag(SwipeEventData) {
	if (!m_hasDragged) return;
	FblObject& object = *Owner();
	FblGameController& game = *GameController();
	object.IsInAction = false;
	object.Parenting().TraverseChilds([](FblObject& held) { held.Parenting().SetIsParentDragged(false); });
	m_dragDif = {};
	m_hasDragged = false;
	object.Motion().OnEndDrag();

	game.GetLayerController().OnObjectEndDrag(object);
	game.DrinkContacts().OnObjectEndDrag(object);
	game.GetMainCameraController().OnObjectEndDrag(object);
	game.GravOrStickDecider().Decide(object, [this] {
		m_draggableScaleLogic->EndDrag();
		m_draggableRotateLogic->EndDrag();
	});
	game.GetDraggableListenerController().OnObjectStopDrag(object);
	PlaySound(m_endDragSfx);
	if (m_hasEndEv) BroadcastEvent(m_endEv);
}

void HoldStill(FblObject& object, IUnmoveColliderDisabler& disabler, bool isStill) {
	if (auto* draggable = object.GetFblComponent<FblDraggable>()) draggable->SetIsActive(!isStill);
	BlockPlaces(object, disabler, isStill);
}

bool IsHeldStill(const FblObject* object) {
	auto* draggable = object->GetFblComponent<FblDraggable>();
	return draggable && !draggable->IsActive();
}

COMPONENT(FblDraggable)

} // namespace Kestrane::Fablion
