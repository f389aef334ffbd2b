#include "props/kitchen/drink_controller.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

void FblDrinkController::OnStartDrink(FblObject&, FblCharacter& character) {
	if (character.View()) character.View()->OnCollisionEnterWithDrink();
}

void FblDrinkController::OnStopDrink(FblObject&, FblCharacter& character) {
	if (character.View()) character.View()->OnCollisionExitWithDrink();
}

} // namespace Kestrane::Fablion
