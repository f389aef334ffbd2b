#include "props/games/sand_castle.h"
#include "engine/classes.h"
#include "engine/draw.h"
#include "props/rides/trampoline.h"
#include "props/travel/conveyor_belt.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

static bool Begins(const ColliderTriggerData& contact, const char* place) {
	return StringExt::ToLower(contact.place).starts_with(place);
}

bool TakeSand(const ColliderTriggerData& contact) {
	if (!Begins(contact, "sandplace")) return false;
	FblObject& sand = contact.placeOwner;
	if (sand.GetFblComponent<FblDestroyable>()) sand.GameController()->GetDestructionController().ToTrash(sand);
	return true;
}

// Full of sand, and tapped, it is turned over and leaves a castle.
class FblSandCastleBucket : public FblComponentActive, public IMoveColliderTrigger, public IUserInputTap {
	static constexpr const char *m_twPour = "tw_pour", *m_twNormalize = "tw_normalize", *m_twReset = "tw_reset";
	static constexpr float m_castleTime = 1.5f; // after the tap
	std::string m_sandCastlePath;
	Ref<SpriteRenderer> m_sandOnBucket;
	bool m_isFilledWithSand = false, m_isBusy = false;
	Ref<FblObject> m_newCastle; // until it stands beside that

public:
	void Authored(Fields& f) override { f("m_sandCastlePath", m_sandCastlePath), f("m_sandOnBucket", m_sandOnBucket); }
	void Saved(Fields& f) override { f.Flag("m_isFilledWithSand", m_isFilledWithSand); }
	void InitComponent() override { FillWithSand(m_isFilledWithSand); }
	void OnLoaded() override { FillWithSand(m_isFilledWithSand); }
	void OnStartGame() override { // the child may have left while it was turned over
		Owner()->Tweener().ShowEnd(m_twReset);
		Owner()->Parts().ReInit();
	}
	void Settle() override { // not before the castle, where it still is itself
		if (!m_newCastle) return;
		float beside = (m_newCastle->Parts().Size().x + Owner()->Parts().Size().x) / 2;
		Owner()->RootTransform().SetX(m_newCastle->RootTransform().X() + beside);
	}

	bool IsFilled() const { return m_isFilledWithSand; }
	void FillWithSand(bool value) {
		m_isFilledWithSand = value;
		if (m_sandOnBucket) m_sandOnBucket->color.a = value ? 1 : 0;
	}

	void OnDragged(const ColliderTriggerData& contact) override {
		if (m_isFilledWithSand || m_isBusy || !TakeSand(contact)) return;
		FillWithSand(true);
		PuffAt(*Owner());
	}
	void OnTap(Collider2D&) override {
		if (!m_isBusy && m_isFilledWithSand && CanPourHere()) Start(PourSand());
	}

private:
	FblSurfacePart* Ground() const {
		return dynamic_cast<FblSurfacePart*>(Owner()->Parenting().GetUnmoveColliderPart());
	}
	bool CanPourHere() const {
		FblSurfacePart* ground = Ground();
		return ground && !ground->GetUnmoveCollideableData()->m_isWaterSurface &&
			!ground->OwnerObject()->GetFblComponent<FblTrampoline>() &&
			!ground->OwnerObject()->GetFblComponent<FblConveyerBelt>();
	}
	Routine PourSand() {
		SetBusy(true);
		GameController()->GetLayerController().SetLastSibling(*Owner());
		Start(SpawnSandCastle());
		co_await Owner()->Tweener().Played(m_twPour);
		FillWithSand(false);
		co_await Owner()->Tweener().Played(m_twNormalize);
		StandHere();
	}
	Routine SpawnSandCastle() {
		co_await Seconds(m_castleTime);
		const Vector2 at = Owner()->RootTransform().LocalPos();
		const float height = Owner()->Parts().Size().y;
		FblObject* castle =
			GameController()->m_runtimeObjectCreator->CloneFblObject(m_sandCastlePath, Ground(), at, true, false);
		// Or its castle, which stands on the same foot, would be before everything.
		GameController()->GetLayerController().SetFirstSibling(*Owner());
		if (castle) {
			castle->RootTransform().SetLocalPos(at + Vector2{0, (castle->Parts().Size().y - height) / 2});
			FblLayerController::SortIn(*castle);
		}
		GameController()->GetLayerController().SetLastSibling(*Owner());
		PuffAt(*Owner());
		m_newCastle = castle;
	}
	// Its tween has set its picture down beside the castle, which it would hide.
	void StandHere() {
		Vector2 way = Owner()->Parts().Trans()->LocalPosition().XY();
		Owner()->Tweener().ShowEnd(m_twReset);
		Owner()->RootTransform().SetLocalPos(Owner()->RootTransform().LocalPos() + way);
		m_newCastle = nullptr;
		if (auto* ground = Ground()) LetFall(*Owner(), ground);
		SetBusy(false);
	}
	void SetBusy(bool isBusy) {
		m_isBusy = isBusy;
		if (auto* draggable = Owner()->GetFblComponent<FblDraggable>()) draggable->SetIsActive(!isBusy);
	}
};

// Scoops a heap of sand up, and carries it into a bucket.
class FblSandCastleShovel : public FblComponentActive, public IMoveColliderTrigger {
	Ref<SpriteRenderer> m_sandOnShovel;
	bool m_isFilledWithSand = false;

public:
	void Authored(Fields& f) override { f("m_sandOnShovel", m_sandOnShovel); }
	void Saved(Fields& f) override { f.Flag("m_isFilledWithSand", m_isFilledWithSand); }
	void InitComponent() override { FillWithSand(m_isFilledWithSand); }
	void OnLoaded() override { FillWithSand(m_isFilledWithSand); }

	void OnDragged(const ColliderTriggerData& contact) override {
		if (!m_isFilledWithSand && TakeSand(contact)) {
			FillWithSand(true);
			PuffAt(*Owner());
		}
		auto* bucket = contact.placeOwner.GetFblComponent<FblSandCastleBucket>();
		if (!Begins(contact, "sandbucketcollider") || !m_isFilledWithSand || !bucket || bucket->IsFilled()) return;
		FillWithSand(false);
		bucket->FillWithSand(true);
		PuffAt(*Owner());
	}

private:
	void FillWithSand(bool value) {
		m_isFilledWithSand = value;
		if (m_sandOnShovel) m_sandOnShovel->color.a = value ? 1 : 0;
	}
};

COMPONENT(FblSandCastleBucket)
COMPONENT(FblSandCastleShovel)

} // namespace Kestrane::Fablion
