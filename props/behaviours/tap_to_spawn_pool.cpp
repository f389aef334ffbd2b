#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A bag of things: each tap lets one of them out, until it is empty.
class FblTapToSpawnPool : public FblComponentActive, public IUserInputTap {
	SpawnerPool m_pool;

public:
	void Authored(Fields& f) override { f("m_pool", m_pool.m_gameObjectPool); }

	void OnStartGame() override { m_pool.Initialize(); }

	void OnTap(Collider2D&) override {
		FblObject* released = GameController() ? m_pool.TakeAny() : nullptr;
		if (!released) return;
		LetGo(*released);
		BringForward(*released);
		PuffAt(*Owner());
	}

private:
	// Before everything else on the board that the bag lies on, when that is where it falls; on a floor it's as near as
	// its foot, or the next visit would show it behind what it covers now. What can't fall is put there at once.
	void BringForward(FblObject& released) {
		SceneObject* above = Owner()->RootTransform().GetParent();
		auto* surface = above ? above->Get<FblSurfacePart>() : nullptr;
		if (!surface || !surface->OwnerObject()) return;
		auto& layers = GameController()->GetLayerController();
		bool isFloor = surface->GetUnmoveCollideableData()->m_isBottomScreenBorder;
		if (!isFloor && released.RootTransform().GetParent() == above) layers.SetLastSibling(released);
		else if (!released.GetFblComponent<FblGravityable>())
			layers.ChangeParent(released, *above, FblLayerController::InFront);
	}
};

COMPONENT(FblTapToSpawnPool)

} // namespace Kestrane::Fablion
