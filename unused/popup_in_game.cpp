#include "engine/classes.h"
#include "roleplay/scene/popup.h"

namespace Kestrane::Fablion {

// What a location may call its own ones: all of them keep the finger from the scene below.
class FblPopupInGame : public FblPopup {};
COMPONENT(FblPopupInGame)

} // namespace Kestrane::Fablion
