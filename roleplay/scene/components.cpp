#include "engine/classes.h"
#include "roleplay/scene/constants.h"

namespace Kestrane::Fablion {

void ServeLocationFiles();

#define LIST(X)                                                                                                        \
	X(DrawBoxColLine)                                                                                                  \
	X(DrawPolygonColLine)                                                                                              \
	X(FblGameController) X(FblGamePersister) X(FblGameplayUI) X(FblMoveableObjectPersister) X(FblPersister)            \
		X(FblPopupInGame) X(FblRuntimeObjectCreator) X(FblSceneObjectCreator) X(FblScreenController)                   \
			X(FblTrashPersister) X(TextureMemoryDebugger) X(WObjectCloner)
COMPONENTS(RegisterSceneComponents, LIST)
#undef LIST

void RegisterScene() {
	Constants::NameLayers();
	ServeLocationFiles();
	RegisterSceneComponents();
}

} // namespace Kestrane::Fablion
