#include "engine/classes.h"
#include "roleplay/scene/constants.h"

namespace Kestrane::Fablion {

void ServeLocationFiles();

COMPONENTS(RegisterSceneComponents, DrawBoxColLine, DrawPolygonColLine, FblGameController, FblGamePersister,
	FblGameplayUI, FblMoveableObjectPersister, FblPersister, FblPopupInGame, FblRuntimeObjectCreator,
	FblSceneObjectCreator, FblScreenController, FblTrashPersister, TextureMemoryDebugger, WObjectCloner)

void RegisterScene() {
	Constants::NameLayers();
	ServeLocationFiles();
	RegisterSceneComponents();
}

} // namespace Kestrane::Fablion
