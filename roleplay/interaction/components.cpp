#include "engine/classes.h"

namespace Kestrane::Fablion {

COMPONENTS(RegisterInteraction, FblDestroyAllObjectsInMultiUnMoveCollider, FblDestroyable,
	FblDestroyaAllObjectsInUnMoveCollider, FblDragItemCreator, FblDraggable, FblGravityable, FblMainCameraMover,
	FblMoveCollider, FblMoveColliderPart, FblMoveColliderSubPart, FblPlaceCollider, FblPlaceColliderPart, FblPressable,
	FblRespawnable, FblStickable, FblSurface, FblSurfacePart, FblTapArea, FblUnmoveColliderDisabler)

} // namespace Kestrane::Fablion
