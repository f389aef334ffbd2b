#include "engine/classes.h"

namespace Kestrane::Fablion {

#define LIST(X)                                                                                                        \
	X(FblDestroyAllObjectsInMultiUnMoveCollider)                                                                       \
	X(FblDestroyable) X(FblDestroyaAllObjectsInUnMoveCollider) X(FblDragItemCreator) X(FblDraggable) X(FblGravityable) \
		X(FblMainCameraMover) X(FblMoveCollider) X(FblMoveColliderPart) X(FblMoveColliderSubPart) X(FblPlaceCollider)  \
			X(FblPlaceColliderPart) X(FblPressable) X(FblRespawnable) X(FblStickable) X(FblSurface) X(FblSurfacePart)  \
				X(FblTapArea) X(FblUnmoveColliderDisabler)
COMPONENTS(RegisterInteraction, LIST)
#undef LIST

} // namespace Kestrane::Fablion
