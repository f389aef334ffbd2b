#include "game.h"
#include "engine/play_script.h"
#include "roleplay/interaction/user_input.h"

void RegisterEngine();

namespace Kestrane {
void RegisterFramework();
void RegisterTween();
} // namespace Kestrane

namespace Kestrane::Fablion {
void RegisterAuthoring();
void RegisterBehaviours();
void RegisterCharacters();
void RegisterHomeProps();
void RegisterInteraction();
void RegisterModel();
void RegisterNatureProps();
void RegisterScene();
} // namespace Kestrane::Fablion

namespace Tollmarrow::Fablion {
void RegisterApp();
void RegisterSample();
} // namespace Tollmarrow::Fablion

void RegisterGame() {
	using namespace Kestrane;
	RegisterEngine();
	RegisterFramework();
	RegisterTween();
	Fablion::RegisterModel();
	Fablion::RegisterBehaviours();
	Fablion::RegisterInteraction();
	Fablion::RegisterAuthoring();
	Fablion::RegisterCharacters();
	Fablion::RegisterScene();
	Fablion::RegisterHomeProps();
	Fablion::RegisterNatureProps();
	Tollmarrow::Fablion::RegisterApp();
	Tollmarrow::Fablion::RegisterSample();

	PlayScript::takesTouches = [](const Collider2D& collider) {
		auto* area = collider.Object().Get<Fablion::FblTapArea>();
		return area && area->IsActive();
	};
	PlayScript::picturesPath = "Parts";
	PlayScript::touchAreaPath = "Parts/TapArea";
}
