#include "props/travel/inside_conveyor.h"
#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

void FblInsideConveyor::Authored(Fields& f) {
	f("m_inside", m_inside), f("m_conveyerBelt", m_conveyerBelt), f("m_dropSfx", m_dropSfx);
}

void FblInsideConveyor::OnStartGame() { m_objectInside = HeldIn(m_inside, *Owner()); }

// The child may have taken it since: it's no longer where it was left a step ago.
static bool IsStillIn(const SceneObject* place, const FblObject* object) {
	return object && place && !object->IsInAction && object->RootTransform().GetParent() == place;
}

Routine FblInsideConveyor::NewObjectAdded(Ref<FblObject> object, Ref<SceneObject> mouth) {
	co_await NextStep();
	if (!m_inside || !IsStillIn(mouth, object)) co_return;
	object->Parenting().SelfRelease();
	GameController()->GetLayerController().ChangeParent(*object, *m_inside, 0);
	m_objectInside.push_back(object);
	PlaySounds(m_dropSfx, true);
}

void FblInsideConveyor::UpdateComponent(float dt) {
	std::erase_if(m_objectInside, [this](FblObject* object) { return !IsStillIn(m_inside, object); });
	std::erase_if(m_objectInside, [&](FblObject* object) {
		auto& root = object->RootTransform();
		float floor = RootAboveFeet(*object), y = root.LocalPos().y - m_dropSpeed * dt;
		root.SetLocalY(std::max(y, floor));
		if (y > floor) return false;
		Start(MoveToMainConveyer(object));
		return true;
	});
}

FblSurfacePart* FblInsideConveyor::MainSurface() const {
	auto* surface = m_conveyerBelt ? m_conveyerBelt->Owner()->GetFblComponent<FblSurface>() : nullptr;
	if (!surface || surface->m_unmoveCollideableData.empty()) return nullptr;
	return dynamic_cast<FblSurfacePart*>(surface->m_unmoveCollideableData[0].m_unmoveColliderPart.Get());
}

// Whoever looks after the belt's object hears of it as if it had landed there.
Routine FblInsideConveyor::MoveToMainConveyer(Ref<FblObject> object) {
	co_await NextStep();
	FblSurfacePart* surface = MainSurface();
	auto* gravityable = object ? object->GetFblComponent<IGravityable>() : nullptr;
	if (!surface || !gravityable || !IsStillIn(m_inside, object)) co_return;
	object->Parenting().SelfRelease();
	GameController()->GetGravityController().ForceAddToSurface(*object, *surface, FblLayerController::InFront, false);
	object->RootTransform().SetLocalY(RootAboveFeet(*object));
	for (auto* trigger : m_conveyerBelt->Owner()->ComponentSystem().GetComponents<ISurfaceColliderTrigger>()) {
		trigger->OnSelectedSurface(*gravityable);
		trigger->OnObjectLanded(*gravityable);
	}
}

COMPONENT(FblInsideConveyor)

} // namespace Kestrane::Fablion
