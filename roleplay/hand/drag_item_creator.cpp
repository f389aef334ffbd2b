#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// A dispenser: dragging it pulls a new object out, which the finger then holds.
class FblDragItemCreator : public FblComponentActive, public IUserInputDrag {
	Ref<SceneObject> m_prefab; // the template of the new object
	std::string m_namePrefix;
	bool m_hasDragged = false;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_prefab", m_prefab), f("m_namePrefix", m_namePrefix);
	}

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

COMPONENT(FblDragItemCreator)

} // namespace Kestrane::Fablion
