#include "game.h"
#include "engine/play_script.h"
#include "roleplay/interaction/user_input.h"
#include "roleplay/scene/constants.h"

void RegisterEngine();

namespace Kestrane::Fablion {
void ServeLocationFiles();
}

namespace Tollmarrow::Fablion {
void Leave(PlayScript& script, const std::string& place);
}

void RegisterGame() {
	using namespace Kestrane;
	RegisterEngine();
	Fablion::Constants::NameLayers();
	Fablion::ServeLocationFiles();
	PlayScript::commands["leave"] = Tollmarrow::Fablion::Leave;

	PlayScript::takesTouches = [](const Collider2D& collider) {
		auto* area = collider.Object().Get<Fablion::FblTapArea>();
		return area && area->IsActive();
	};
	PlayScript::picturesPath = "Parts";
	PlayScript::touchAreaPath = "Parts/TapArea";
}
