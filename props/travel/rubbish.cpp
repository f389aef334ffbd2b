#include "props/travel/rubbish.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

void FblRubbish::OnStartGame() {
	if (!std::exchange(m_isTrashing, false)) return;
	GameController()->GetDestructionController().ToTrash(*Owner()); // the truck was on its way with it
}

bool FblRubbish::IsTakable() const {
	auto* falling = Owner()->GetFblComponent<FblGravityable>();
	return !m_isTrashing && !Owner()->Trashed && !Owner()->IsInCharPanel && !Owner()->Parenting().IsParentDragged() &&
		GameController()->GetCollisionController().DraggedObj() != Owner() && !(falling && falling->IsMoving());
}

Routine FblRubbish::JumpTo(Vector2 target) {
	m_isTrashing = true;
	Owner()->IsInAction = true;
	DisableDrag();
	PlaySound("garbage_jump", true);
	auto& root = Owner()->RootTransform();
	co_await Throw(root.LocalPos(), target, 5, 0.4f, [&root](Vector2 at) { root.SetLocalPos(at); });
	PlaySound("garbage", true);
	Owner()->IsInAction = false;
}

void FblRubbish::DisableDrag() {
	if (auto* draggable = Owner()->GetFblComponent<FblDraggable>()) draggable->SetIsActive(false);
}

COMPONENT(FblRubbish)

} // namespace Kestrane::Fablion
