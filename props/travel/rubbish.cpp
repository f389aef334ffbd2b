#include "props/travel/rubbish.h"
#include "engine/classes.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

void FblRubbish::OnStartGame() {
	if (!std::exchange(m_isTrashing, false)) return;
	GameController()->GetDestructionController().ToTrash(*Owner()); // the truck was on its way with it
}

void FblRubbish::UpdateComponent(float dt) {
	if (auto jump = m_bazierMovement) jump->UpdateBazierMovement(dt);
}

bool FblRubbish::IsTakable() const {
	auto* falling = Owner()->GetFblComponent<FblGravityable>();
	return !m_isTrashing && !Owner()->Trashed && !Owner()->IsInCharPanel && !Owner()->Parenting().IsParentDragged() &&
		GameController()->GetCollisionController().DraggedObj() != Owner() && !(falling && falling->IsMoving());
}

void FblRubbish::OnTrashedRubbish(Vector2 target) {
	m_isTrashing = true;
	Owner()->IsInAction = true;
	DisableDrag();
	PlaySound("garbage_jump", true);
	Vector2 from = Owner()->RootTransform().LocalPos();
	Vector2 top{(from.x + target.x) / 2, std::max(from.y, target.y) + 5};
	m_bazierMovement = std::make_shared<BazierMovement>(from, target, std::vector{top});
	m_bazierMovement->OnLerp = [this](Vector2 at) { Owner()->RootTransform().SetLocalPos(at); };
	m_bazierMovement->OnDone = [this] {
		m_bazierMovement = nullptr;
		PlaySound("garbage", true);
		Owner()->IsInAction = false;
	};
}

void FblRubbish::DisableDrag() {
	if (auto* draggable = Owner()->GetFblComponent<FblDraggable>()) draggable->SetIsActive(false);
}

COMPONENT(FblRubbish)

} // namespace Kestrane::Fablion
