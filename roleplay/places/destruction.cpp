#include "roleplay/places/destruction.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/who_carries_whom.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

// ---- FblDestroyable

void FblDestroyable::StartAnim(std::function<void()> onDestroyDone) {
	constexpr float interval = 0.3f, delay = 0.2f; // of the shrinking
	auto& root = Owner()->RootTransform();
	Owner()->IsInAction = true;
	Vector2 pos = root.LocalPos();
	m_bazierMovement =
		std::make_shared<BazierMovement>(pos, Vector2(), std::vector<Vector2>{{pos.x / 2, std::max(pos.y, 0.0f) + 2}});
	m_bazierMovement->OnLerp = [this](Vector2 at) { Owner()->RootTransform().SetLocalPos(at); };
	m_bazierMovement->OnDone = [this, onDestroyDone = std::move(onDestroyDone)] {
		m_bazierMovement = nullptr;
		Owner()->IsInAction = false;
		if (onDestroyDone) onDestroyDone();
	};

	FblTween& tweener = Owner()->Tweener();
	if (m_destroyTweenScaleDown) tweener.Remove(m_destroyTweenScaleDown);
	m_destroyTweenScaleDown = CTweenScale(Constants::TwDestroyScaleDown, Owner()->Object(), Vector2(), interval, delay);
	tweener.AddTween(m_destroyTweenScaleDown);
	tweener.PlayTween(Constants::TwDestroyScaleDown, [this] {
		Owner()->Tweener().Remove(m_destroyTweenScaleDown);
		m_destroyTweenScaleDown = nullptr;
	});
}

void FblDestroyable::UpdateComponent(float dt) {
	if (auto movement = m_bazierMovement) movement->UpdateBazierMovement(dt); // its end drops it
}

// ---- FblDestructionController

FblDestructionController::FblDestructionController(FblGameController& gc)
	: m_gameController(&gc), m_trashedPool(gc.m_trashedPool ? gc.m_trashedPool->Get<FblObject>() : nullptr) {
	if (m_trashedPool && !m_trashedPool->IsSetUp())
		m_trashedPool->Setup(); // it isn't registered, but holds what was trashed
}

void FblDestructionController::RetainComponent(IComponent& comp) {
	if (auto* destroyable = dynamic_cast<FblDestroyable*>(&comp))
		m_stickableMapping[comp.Owner()] = {destroyable, comp.Owner()->GetFblComponent<IStickable>()};
	if (auto* trigger = dynamic_cast<ITrashTrigger*>(&comp)) m_trashTrigger.push_back(trigger);
}

void FblDestructionController::ToTrash(FblObject& trashed, std::function<void()> onDestroyDone) {
	LetPeopleOff(trashed);
	trashed.Trashed = true;
	auto& collisions = m_gameController->GetCollisionController();
	if (collisions.DraggedObj() == &trashed) collisions.SetDraggedObj(nullptr);
	m_gameController->GetLayerController().ForceReleaseDraggedObj(trashed);
	auto& input = m_gameController->GetUserInputController();
	FblObject* pressed = input.GetCurrentActive(); // its next move would pull the object out of the trash
	if (pressed && pressed->Object().IsBelow(trashed.Object())) input.SetSelected(nullptr, nullptr);
	if (auto* gravityable = trashed.GetFblComponent<FblGravityable>()) gravityable->ForceStop();
	m_gameController->GetWaterSurfaceController().RemoveFromWaterSurface(trashed);
	if (m_trashedPool) {
		m_gameController->GetLayerController().ChangeParent(
			trashed, m_trashedPool->Object(), FblLayerController::InFront);
		trashed.RootTransform().SetLocalPos({});
	}
	if (auto* sounds = AudioSystem::ManagerOf<SfxManager>(m_gameController->SceneStarter()->Engine()))
		sounds->StopEndlessSounds(trashed.Object());
	for (size_t i = 0; i < m_trashTrigger.size(); i++)
		if (ITrashTrigger* trigger = m_trashTrigger[i]) trigger->OnItemTrashed(trashed);
	std::erase_if(m_trashTrigger, [&](auto& trigger) { return !trigger || trigger->Owner() == &trashed; });
	m_stickableMapping.Erase(&trashed);
	if (onDestroyDone) onDestroyDone();
}

void FblDestructionController::StickAndSwallow(FblMoveColliderPart& swallowed, FblPlaceColliderPart& mouth,
	std::function<void()> whenIn, const std::string& event) {
	FblObject& obj = *swallowed.GetFblMoveCollider()->Owner();
	auto* found = m_stickableMapping.Find(&obj);
	if (!found || !found->m_destroyable) return whenIn(); // can't fly: whoever waits for it goes on
	DestroyStick record = *found;
	LetPeopleOff(obj);
	obj.Tweener().StopScaleTweens();
	if (record.m_stickable) record.m_stickable->DoStick(mouth, swallowed, BaseSenderEv(event));
	record.m_destroyable->StartAnim(std::move(whenIn));
}

void FblDestructionController::StickAndDestroy(FblMoveColliderPart& destroyed, FblPlaceColliderPart& destroyer,
	std::function<void()> onDestroyDone, const std::string& event) {
	FblObject& obj = *destroyed.GetFblMoveCollider()->Owner();
	AddTrashProgressing(obj);
	StickAndSwallow(
		destroyed, destroyer,
		[this, self = m_gameController, obj = Ref(&obj), onDestroyDone = std::move(onDestroyDone)] {
			if (!self || !obj) return;
			RemoveTrashProgressing(*obj);
			if (!obj->Trashed) ToTrash(*obj, onDestroyDone);
			else if (onDestroyDone)
				onDestroyDone(); // another was quicker; who waits for the flight goes on all the same
		},
		event);
}

void FblDestructionController::ToTrashParentOnly(FblObject& toTrash) {
	std::vector<Ref<FblObject>> held;
	toTrash.Parenting().Loop([&](FblObject& child) { held.push_back(&child); });
	for (FblObject* child : held)
		if (child) child->Parenting().SelfRelease();
	ToTrash(toTrash);
	for (FblObject* child : held)
		if (auto* gravityable = child ? child->GetFblComponent<FblGravityable>() : nullptr) gravityable->Jump();
}

void FblDestructionController::AddTrashProgressing(FblObject& obj) {
	if (std::ranges::find(m_trashingObject, &obj, &Ref<FblObject>::Get) == m_trashingObject.end())
		m_trashingObject.push_back(&obj);
}
void FblDestructionController::RemoveTrashProgressing(FblObject& obj) {
	std::erase_if(m_trashingObject, [&](auto& trashing) { return !trashing || trashing == &obj; });
}
void FblDestructionController::TrashAllProgressing() {
	for (FblObject* obj : std::exchange(m_trashingObject, {}))
		if (obj) ToTrash(*obj);
}

std::vector<FblObject*> FblDestructionController::ThrownAway() const {
	std::vector<FblObject*> all;
	auto add = [&](const FblObject* top) {
		if (top) std::ranges::copy(top->Object().GetAllBelow<FblObject>(), std::back_inserter(all));
	};
	add(m_trashedPool);
	for (auto& trashing : m_trashingObject) add(trashing);
	return all;
}

COMPONENT(FblDestroyable)

} // namespace Kestrane::Fablion
