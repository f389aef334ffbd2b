#include "props/kitchen/scooper.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

void FblScoopable::Scoop(FblSurfacePart& scoopSurface) {
	GameController()->GetGravityController().ForceAddToSurface(*Owner(), scoopSurface);
	Owner()->RootTransform().SetLocalScale({1, 1}); // in the hand the scoop is larger, and so is what lies in it
	GameController()->m_particlePool->PlayParticle("smokePop", Owner());
}

void FblScoopable::Attach(FblPlaceColliderPart& place) {
	auto* stickable = Owner()->GetFblComponent<FblStickableCore>();
	FblMoveColliderPart* part = MovePartOf(*Owner());
	if (!stickable || !part) return;
	Owner()->Parenting().SelfRelease();
	StickableEv toMiddle("", "ev_stick_" + place.Object().name, {}, 0, StickMode::ObjectCenterToParent, false);
	stickable->DoStick(toMiddle, place, *part);
	Owner()->RootTransform().SetLocalPos({});
}

void FblScooper::Authored(Fields& f) { f("m_scoopSurface", m_scoopSurface); }

void FblScooper::OnDragged(const ColliderTriggerData& data) {
	auto* item = data.placeOwner.GetFblComponent<FblScoopable>();
	if (item && m_scoopSurface && !m_scoopSurface->IsFblObjectChildFull()) item->Scoop(*m_scoopSurface);
}

COMPONENT(FblScoopable)
COMPONENT(FblScooper)

} // namespace Kestrane::Fablion
