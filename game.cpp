#include "game.h"
#include "engine/play_script.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {
void ServeLocationFiles();
}

namespace Tollmarrow::Fablion {
void Leave(PlayScript& script, const std::string& place);
}

void RegisterGame() {
	using namespace Kestrane;
	Fablion::Constants::NameLayers();
	Fablion::ServeLocationFiles();
	PlayScript::commands["leave"] = Tollmarrow::Fablion::Leave;

	PlayScript::takesTouches = [](const Collider2D& collider) {
		auto* area = collider.Object().Get<Fablion::FblTapArea>();
		return area && area->IsActive();
	};
	PlayScript::touchedAt = [](Vector2 point) -> Collider2D* {
		static Ref<Fablion::FblGameController> game; // a script tries hundreds of points
		if (!game) game = World::Current().Top().GetBelow<Fablion::FblGameController>();
		return game ? game->GetUserInputController().TouchedAt(point) : nullptr;
	};
	PlayScript::picturesPath = "Parts";
	PlayScript::touchAreaPath = "Parts/TapArea";
}
