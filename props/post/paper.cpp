#include "props/post/paper.h"
#include "engine/classes.h"
#include "props/post/shredder.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/destruction.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

static constexpr const char* ShredderPlace = "ShredderPlacePart";

void FblPaper::OnStartGame() { // the child left while it still glided into the slot
	auto* place = dynamic_cast<FblPlaceColliderPart*>(Owner()->Parenting().GetUnmoveColliderPart());
	if (place) OnSticked(*place);
}

void FblPaper::OnSticked(FblPlaceColliderPart& place) {
	if (!place.Object().name.starts_with(ShredderPlace)) return;
	Ref<FblShredder> shredder = place.OwnerObject()->GetFblComponent<FblShredder>();
	if (!shredder) return;
	auto& destruction = GameController()->GetDestructionController();
	Owner()->IsInAction = true;
	destruction.AddTrashProgressing(*Owner()); // who leaves now finds neither the sheet nor shreds
	shredder->StartShake();
	for (auto& sprite : Owner()->Parts().Sprites()) sprite->mask = MaskInteraction::VisibleInside;

	Vector2 below = Owner()->RootTransform().LocalPos() - Vector2{0, Owner()->Parts().Size().y + 1};
	Owner()->Tweener().PlayOnly({CTweenMove("tw_shred", Object(), below, 1)}, [this, shredder, &destruction] {
		destruction.RemoveTrashProgressing(*Owner());
		if (shredder) shredder->StopShake(), shredder->TrashPaper(*Owner());
	});
}

COMPONENT(FblPaper)

} // namespace Kestrane::Fablion
