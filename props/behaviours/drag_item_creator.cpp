#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/authoring/fixture.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/tap_random_tween_rotation.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/common_object_collisions.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// A dispenser: dragging it pulls a new object out, which the finger then holds.
class FblDragItemCreator : public FblComponentActive, public IUserInputDrag {
	bool m_hasDragged = false;

public:
	Ref<SceneObject> m_prefab; // the template of the new object
	std::string m_namePrefix;

	void Authored(Fields& f) override { f("m_prefab", m_prefab), f("m_namePrefix", m_namePrefix); }

	void OnStartSDrag(SwipeEventData) override {
		if (!IsActive() || Owner()->IsInAction || !GameController()) return;
		m_hasDragged = true;
		LogInfo("stat drag " + Owner()->Object().name);
	}

	void OnDrag(SwipeEventData ev) override {
		if (!m_hasDragged) return;
		FblGameController& game = *GameController();
		game.GetUserInputController().ForceRelease(*Owner());
		m_hasDragged = false;
		auto isItsOwn = [&](const std::string& path) {
			return TemplatePath(*m_prefab) == Constants::ResourceObjects + path;
		};
		if (game.m_runtimeObjectCreator->IsPlenty(isItsOwn)) return PlaySound("wrong", true);
		LogInfo(m_namePrefix);
		Vector2 point = game.DragLayer()->PointToLocal(game.m_mainCamera->ScreenToWorld(ev.Pos).XY());
		FblObject* item =
			game.m_runtimeObjectCreator->CloneFblObject(m_prefab, nullptr, point, m_namePrefix, false, false);
		if (item) game.GetUserInputController().ForceSetDrag(*item, item->Parts().TapArea(), ev.Pos);
	}

	void OnEndDrag(SwipeEventData) override { m_hasDragged = false; }
};

// One that takes its own things back, and what begins with their name: the box of crayons takes those in other colours.
class FblPile : public FblDragItemCreator, public ITrashBin, public IObjStickIntoPlaceColChecker {
public:
	bool IsValidStickingObj(FblObject& thing) override {
		auto* origin = thing.Object().Get<PrefabPath>();
		return origin && m_prefab && origin->ResourcePath().starts_with(TemplatePath(*m_prefab));
	}
	void OnTrashed() override {
		auto* answer = Owner()->GetFblComponent<TapRandomTweenRotation>();
		if (answer) answer->OnTap(*Owner()->Parts().TapArea());
	}
};

// However many are pulled off it, there are more. What is put back onto it is gone.
//
//	"Pile": { "picture": "Sprites/Farm/bandage", "sound": "brush", "of": "Farm/Bandage" }
class Pile : public Fixture {
	std::string m_of;            // a template below "Prefabs/Objects/"
	std::string m_names = "New"; // what the names of its things begin with

public:
	void Authored(Fields& f) override {
		Fixture::Authored(f);
		f("of", m_of), f("names", m_names);
	}
	void Build(SceneObject& object) override {
		Fixture::Build(object);
		AddOpening(object);
		auto& pile = object.Add<FblPile>();
		if (!m_of.empty()) pile.m_prefab = LoadTemplate(Constants::ResourceObjects + m_of);
		pile.m_namePrefix = m_names;
	}
};

COMPONENT(FblDragItemCreator)
COMPONENT(FblPile)
BUILDER(Pile)

} // namespace Kestrane::Fablion
