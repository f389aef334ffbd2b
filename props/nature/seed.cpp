#include "engine/classes.h"
#include "engine/particles.h"
#include "props/nature/soil.h"

namespace Kestrane::Fablion {

enum class PlantablePlace { Any, GroundOnly, PotOnly, None };
inline std::span<const char* const> NamesOf(PlantablePlace) {
	static const char* const names[] = {"Any", "GroundOnly", "PotOnly", "None"};
	return names;
}

// A packet that turns its opening to the soil below it, is shaken, and leaves its seed there. It never runs out.
class FblSeed : public FblComponentActive,
				public IUpdateableComponent,
				public IMoveColliderTrigger,
				public IEndDragListener {
	static constexpr float m_tiltTime = 0.3f, m_shakeTime = 0.1f, m_shakeWay = 0.2f;
	PlantablePlace m_canPlantOn = PlantablePlace::Any;
	std::vector<Ref<FblSoil>> m_soilQueue; // those it touches; the first gets the seed
	float m_pourCtr = 0;                   // 0: upright, 1: turned to the soil

protected:
	Ref<SceneObject> m_content;
	Ref<ParticleSystem> m_seedParticle;
	std::string m_seedType;
	RoutineHandle m_pourCoroutine;

	virtual void LeaveSeed(FblSoil& soil) { soil.SetPlantSeed(m_seedType); }
	virtual void SeedingAnimation(FblSoil& target) { Restart(m_pourCoroutine, Sow(&target)); }
	virtual void StopSeedingAnimation() {
		m_pourCoroutine.Stop();
		StopSound("seed_fall");
		if (m_content) m_pourCoroutine = Start(Rest());
	}

public:
	void Authored(Fields& f) override {
		f("m_content", m_content), f("m_seedParticle", m_seedParticle);
		f("m_seedType", m_seedType), f("m_canPlantOn", m_canPlantOn);
	}

	bool CheckCanPlant(const FblSoil& soil) const {
		if (m_canPlantOn == PlantablePlace::Any) return true;
		return m_canPlantOn == (soil.IsGround() ? PlantablePlace::GroundOnly : PlantablePlace::PotOnly);
	}

	void OnDragged(const ColliderTriggerData& contact) override {
		auto* soil = contact.placeOwner.GetFblComponent<FblSoil>();
		if (!soil || !CheckCanPlant(*soil) || !soil->CanBePlanted()) return;
		if (std::ranges::find(m_soilQueue, soil, &Ref<FblSoil>::Get) != m_soilQueue.end()) return;
		m_soilQueue.push_back(soil);
		if (m_soilQueue.size() == 1) SeedingAnimation(*soil);
	}

	void OnExitPlace(const ColliderTriggerData& contact) override {
		auto* soil = contact.placeOwner.GetFblComponent<FblSoil>();
		bool wasSown = soil && !m_soilQueue.empty() && m_soilQueue.front() == soil;
		std::erase_if(m_soilQueue, [&](auto& touched) { return !touched || touched == soil; });
		if (!wasSown) return;
		if (m_soilQueue.empty()) StopSeedingAnimation();
		else SeedingAnimation(*m_soilQueue.front());
		if (!Owner()->IsInAction) SowAtOnce(*soil); // it was let go there
	}

	void OnEndDrag() override { m_pourCtr = 0; }

	void UpdateComponent(float dt) override {
		FblSoil* soil = m_soilQueue.empty() ? nullptr : m_soilQueue.front();
		SceneObject* parts = Owner()->Parts().Trans();
		if (!soil || !parts) return;
		m_pourCtr = std::min(m_pourCtr + dt / m_tiltTime, 1.0f);
		Vector2 way = (soil->DropArea().Position() - parts->Position()).XY();
		parts->SetLocalAngle(m_pourCtr * ToDegrees(std::atan2(-way.x, way.y)));
	}

private:
	void SowAtOnce(FblSoil& soil) {
		if (!soil.CanBePlanted() || soil.Seed() == m_seedType) return;
		PlaySound("seed_fall");
		if (m_seedParticle) m_seedParticle->Play();
		LeaveSeed(soil);
	}
	Routine Sow(Ref<FblSoil> soil) {
		co_await Until([this] { return m_pourCtr == 1; });
		if (m_content) co_await Slide(1);
		if (m_content) co_await Slide(0);
		PlaySound("seed_fall");
		co_await Seconds(0.05f);
		if (m_seedParticle) m_seedParticle->Play();
		if (soil) LeaveSeed(*soil);
	}
	Routine Rest() { co_await Slide(0); }

	// To 1, shaken down, or back to 0.
	Wait Slide(float to) {
		return {[this, to](float dt) {
			float at = -m_content->LocalPosition().y / m_shakeWay, step = dt / m_shakeTime;
			at = std::clamp(to, at - step, at + step);
			m_content->SetLocalPosition({0, -m_shakeWay * at, 0});
			return at == to;
		}};
	}
};

// Its plant needs no water.
class FblMiracleSeed : public FblSeed {
	static constexpr float m_pourTime = 0.5f;
	Ref<SpriteRenderer> m_baseTexture; // the seeds have its colour

	Routine Pour(Ref<FblSoil> soil) {
		PlaySounds({{"watering_can", true, 0, ""}});
		co_await Seconds(m_pourTime);
		if (soil) LeaveSeed(*soil);
		StopSound("watering_can");
		StopSeedingAnimation();
	}

protected:
	void LeaveSeed(FblSoil& soil) override { soil.GrowAtOnce(m_seedType); }
	void SeedingAnimation(FblSoil& target) override {
		if (m_seedParticle) m_seedParticle->Play();
		Restart(m_pourCoroutine, Pour(&target));
	}
	void StopSeedingAnimation() override {
		if (m_seedParticle) m_seedParticle->Stop();
		m_pourCoroutine.Stop();
	}

public:
	void Authored(Fields& f) override {
		FblSeed::Authored(f);
		f("m_baseTexture", m_baseTexture);
	}
	void AfterInitComponent() override {
		if (m_seedParticle && m_baseTexture) m_seedParticle->startColor = {{0, m_baseTexture->color}};
	}
};

COMPONENT(FblSeed)
COMPONENT(FblMiracleSeed)

} // namespace Kestrane::Fablion
