#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/interaction/destruction.h"
#include "roleplay/interaction/user_input.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// A tap turns the object into another one. What it held falls out.
class FblTapPuff : public FblUserInputTapWithDisabler {
	std::string m_changeInto; // a template below "Prefabs/Objects/"

public:
	void Authored(Fields& f) override {
		FblUserInputTapWithDisabler::Authored(f);
		f("m_changeInto", m_changeInto);
	}

	void OnTap(Collider2D&) override {
		FblObject& old = *Owner();
		SceneObject* next = IsAccessible() && !old.IsInAction && GameController()
			? LoadTemplate("Prefabs/Objects/" + m_changeInto)
			: nullptr;
		if (!next || !next->Get<FblObject>()) return; // the old one stays when there is no new one
		FblUnmoveColliderPart* place = old.Parenting().GetUnmoveColliderPart();
		Vector2 pos = old.RootTransform().LocalPos();
		FblGameController& game = *GameController();
		game.GetDestructionController().ToTrashParentOnly(old);
		if (FblObject* created = game.m_runtimeObjectCreator->CloneFblObject(m_changeInto, place, pos, true, true))
			old.PuffInto.push_back(created->Object().name);
	}
};

COMPONENT(FblTapPuff)

} // namespace Kestrane::Fablion
