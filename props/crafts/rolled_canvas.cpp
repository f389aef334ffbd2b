#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/destruction.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Unrolls once it stands on the easel.
class FblRolledCanvas : public FblComponentActive {
	std::string m_openInto; // a template below "Prefabs/Objects/"
	std::vector<SfxData> m_openSfx{{"book_open", ""}};
	BaseReceiverEv m_reciever{
		EventScope::Internal, "", ComparisonType::Match, "ev_canvas_done_stick", ComparisonType::Match};

public:
	void Authored(Fields& f) override { f("m_openInto", m_openInto), f("m_openSfx", m_openSfx); }
	void OnStartGame() override { // the child left while it glided there
		auto* place = Owner()->Parenting().GetUnmoveColliderPart();
		if (place && place->Object().name == "CanvasPlace") Start(OpenCanvasDelay());
	}
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (m_reciever.Matches(ev, scope)) Start(OpenCanvasDelay());
		return false;
	}

private:
	Routine OpenCanvasDelay() {
		co_await NextStep();
		OpenCanvas();
	}
	void OpenCanvas() {
		FblGameController& game = *GameController();
		FblPlaceColliderPart* place = game.GetCollisionController().GetPlacePart(*Owner());
		if (!place || !LoadTemplate(Constants::ResourceObjects + m_openInto)) return; // it stays rolled
		Vector2 at = Owner()->RootTransform().LocalPos();
		game.GetDestructionController().ToTrashParentOnly(*Owner());
		FblObject& canvas = *game.m_runtimeObjectCreator->CloneFblObject(m_openInto, place, at, false, false);
		PlaySounds(m_openSfx);
		auto* mover = canvas.GetFblComponent<FblMoveCollider>();
		if (auto* stickable = canvas.GetFblComponent<IStickable>(); stickable && mover)
			stickable->DoStick(*place, *mover->Part(), BaseSenderEv());
		Owner()->PuffInto.push_back(canvas.Object().name);
	}
};

COMPONENT(FblRolledCanvas)

} // namespace Kestrane::Fablion
