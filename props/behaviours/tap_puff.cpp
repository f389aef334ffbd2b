#include "props/behaviours/tap_puff.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

void FblTapPuff::Authored(Fields& f) { f("m_changeInto", m_changeInto); }

void FblTapPuff::OnTap(Collider2D&) {
	FblObject& old = *Owner();
	if (!IsAccessible() || old.IsInAction || !GameController()) return;
	const std::string path = Next();
	SceneObject* next = LoadTemplate(Constants::ResourceObjects + path);
	if (!next || !next->Get<FblObject>()) return; // the old one stays when there is no new one
	FblUnmoveColliderPart* place = old.Parenting().GetUnmoveColliderPart();
	Vector2 pos = old.RootTransform().LocalPos();
	FblGameController& game = *GameController();
	game.GetDestructionController().ToTrashParentOnly(old);
	// It hops, and lands there again, even if the floor is around it.
	auto* surface = dynamic_cast<FblSurfacePart*>(place);
	FblObject* created = game.m_runtimeObjectCreator->CloneFblObject(path, place, pos, true, !surface);
	if (!created) return;
	old.PuffInto.push_back(created->Object().name);
	auto* gravityable = created->GetFblComponent<FblGravityable>();
	if (surface && gravityable) gravityable->Jump(surface);
}

COMPONENT(FblTapPuff)

} // namespace Kestrane::Fablion
