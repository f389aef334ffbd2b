#include "engine/classes.h"
#include "engine/draw.h"
#include "props/behaviours/tilt_in_hand.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderSandBeachBucket = "SandBucketCollider";

// Filled to the brim by a sand bag, it holds a heap of sand to carry away. What was poured too early off sinks again.
class FblSandBowl : public FblComponentActive, public IUpdateableComponent {
	Ref<SpriteRenderer> m_sandView;
	std::string m_sandBasePath = "Misc/SandBase";
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	bool m_isPoured = false;
	float SandValue = 0; // 1: full

public:
	void Authored(Fields& f) override {
		f("m_sandView", m_sandView), f("m_sandBasePath", m_sandBasePath), f("m_spawnPlace", m_spawnPlace);
	}
	void InitComponent() override { SetSand(0); }

	bool CanPour() const { return SandValue < 1 && !(m_spawnPlace && m_spawnPlace->FblObjectCount()); }
	bool IsFull() const { return SandValue >= 1; }
	void SetPour(bool value) { m_isPoured = value; }
	void FillWithSand(float value) {
		if (!CanPour()) return;
		SetSand(SandValue + value);
		if (IsFull()) Start(SpawnSandBase());
	}

	void UpdateComponent(float dt) override {
		if (!m_isPoured && SandValue > 0 && !IsFull()) SetSand(SandValue - dt);
	}

private:
	void SetSand(float value) {
		SandValue = std::clamp(value, 0.0f, 1.0f);
		if (m_sandView) m_sandView->color.a = SandValue;
	}
	Routine SpawnSandBase() {
		co_await NextStep();
		m_isPoured = false;
		bool isShown = m_sandView && m_spawnPlace;
		Vector2 at = isShown ? m_spawnPlace->Object().PointToLocal(m_sandView->Object().Position().XY()) : Vector2();
		GameController()->m_runtimeObjectCreator->CloneFblObject(m_sandBasePath, m_spawnPlace, at, false, false);
		SetSand(0);
	}
};

// A sack that leans over in the hand, and pours over a bowl.
class FblSandBag : public TiltInHand, public IUpdateableComponent {
	static constexpr const char* m_colliderId = ColliderSandBeachBucket;
	static constexpr float m_fillPower = 0.8f;
	float m_dragRotation = -45, m_pourRotation = -120;
	Ref<FblSandBowl> m_currentBucket;
	RoutineHandle m_silence; // what falls is heard a little longer

public:
	void Authored(Fields& f) override {
		f("m_pouringEffect", m_pouringEffect);
		f("m_dragRotation", m_dragRotation), f("m_pourRotation", m_pourRotation);
	}

	void OnEndDrag() override {
		StopPouring();
		TiltInHand::OnEndDrag();
	}
	void OnDragged(const ColliderTriggerData& contact) override {
		auto* bowl = BowlOf(contact);
		if (!bowl || !bowl->CanPour()) return;
		if (m_currentBucket) m_currentBucket->SetPour(false);
		m_currentBucket = bowl;
		bowl->SetPour(true);
		m_silence.Stop();
		PlaySounds({{"detergent_pour", true, 0, ""}});
	}
	void OnExitPlace(const ColliderTriggerData& contact) override {
		if (m_currentBucket && BowlOf(contact) == m_currentBucket) StopPouring();
	}

	void UpdateComponent(float dt) override {
		if (!m_dragCoroutine.IsRunning()) return; // nobody holds it
		bool wasTipped = m_pourCtr == 1;
		m_pourCtr = std::clamp(m_pourCtr + (m_currentBucket ? dt : -dt) / m_tiltTime, 0.0f, 1.0f);
		if (m_pourCtr == 1 && !wasTipped && m_pouringEffect) m_pouringEffect->Play();
		if (!m_currentBucket) return;
		m_currentBucket->FillWithSand(dt * m_fillPower);
		if (m_currentBucket->IsFull()) StopPouring();
	}

private:
	static FblSandBowl* BowlOf(const ColliderTriggerData& contact) {
		return StringExt::IsEqual(contact.place, m_colliderId) ? contact.placeOwner.GetFblComponent<FblSandBowl>()
															   : nullptr;
	}
	void StopPouring() {
		if (!m_currentBucket) return;
		m_currentBucket->SetPour(false);
		m_currentBucket = nullptr;
		m_silence = Start(EndSound());
		if (m_pouringEffect) m_pouringEffect->Stop();
	}
	Routine EndSound() {
		co_await Seconds(1);
		StopSound("detergent_pour");
	}
	void FixAngle() override { Lean(m_dragRotation, m_pourRotation); }
};

COMPONENT(FblSandBowl)
COMPONENT(FblSandBag)

} // namespace Kestrane::Fablion
