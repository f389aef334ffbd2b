#include "engine/classes.h"
#include "engine/particles.h"
#include "props/garage/cleaning.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderCleaningTrigger = "CleaningColliderTriggerPart";

// Fades for as long as the grinder is held to it.
class FblCarScratch : public FblComponentActive, public IUpdateableComponent, public ICleanable {
	Ref<SpriteRenderer> m_sprite;
	float m_initiateCollideTimer = 5;
	SfxData m_sfxData{"cling", true, 0, ""};
	std::optional<Timer> m_timer; // none once it is gone
	bool m_isCleaning = false;

public:
	void Authored(Fields& f) override {
		f("m_sprite", m_sprite), f("m_initiateCollideTimer", m_initiateCollideTimer), f("m_sfxData", m_sfxData);
	}
	void InitComponent() override { m_timer.emplace(m_initiateCollideTimer); }
	void Clean() override { m_isCleaning = !IsClean; }
	void StopClean() { m_isCleaning = false; }
	void Reset() override {
		IsClean = false;
		m_timer.emplace(m_initiateCollideTimer);
		SetAlpha(1);
	}

	void UpdateComponent(float dt) override {
		if (!m_isCleaning || !m_timer) return;
		if (!m_timer->UpdateTimer(dt)) return Vanish();
		m_timer->UpdateTimer(dt); // it fades in half of its time
		SetAlpha(std::max(0.0f, 1 - m_timer->GetPercentage()));
	}

private:
	void Vanish() {
		SetAlpha(0);
		m_timer.reset();
		m_isCleaning = false;
		IsClean = true;
		PlaySounds({m_sfxData});
		GameController()->m_particlePool->PlayParticle("Sparkle", Owner());
		if (OnDoneClean) OnDoneClean();
	}
	void SetAlpha(float alpha) {
		if (m_sprite) m_sprite->color.a = alpha;
	}
};

// Its disc turns ever faster in the hand, runs down when it's let go, and grinds scratches away.
class FblGrinderClean : public FblComponentActive, public ICleaningTool, public IUpdateableComponent {
	Ref<ParticleSystem> m_particle; // sparks
	Ref<SpriteRenderer> m_blade;
	SpritePtr m_bladeOn, m_bladeOff;
	float m_maxRPS = 50, m_defaultStartRPS = 5, m_rpsIncrement = 1; // turns per second; below 0: the other way round
	std::string m_grinderSfxName = "grindermachine";
	float m_currentRPS = 0;
	bool m_isOn = false, m_isDrag = false;

public:
	void Authored(Fields& f) override {
		f("m_particle", m_particle), f("m_blade", m_blade), f("m_bladeOn", m_bladeOn), f("m_bladeOff", m_bladeOff);
		f("m_maxRPS", m_maxRPS), f("m_defaultStartRPS", m_defaultStartRPS), f("m_rpsIncrement", m_rpsIncrement);
		f("m_grinderSfxName", m_grinderSfxName);
	}
	void InitComponent() override { SetParticleActive(false, false); }
	void Settle() override {
		if (m_blade) m_blade->Object().SetLocalAngle(0);
	}

	void OnStartDrag() override {
		PlaySounds({SfxData(m_grinderSfxName, -1, "")});
		m_isOn = m_isDrag = true;
		if (m_blade) m_blade->sprite = m_bladeOn;
	}
	void OnEndDrag() override {
		StopSound(m_grinderSfxName);
		m_isDrag = false;
		m_currentRPS /= 2;
		if (m_blade) m_blade->sprite = m_bladeOff;
	}

	// A second scratch puts the sparks of the first one out.
	void SetParticleActive(bool isActive, bool isPlaySfx) override {
		if (!m_particle) return;
		if (!isActive || m_particle->IsPlaying()) {
			StopSound("grinding_metal");
			m_particle->Stop();
			return;
		}
		if (isPlaySfx) PlaySounds({SfxData("grinding_metal", -1, "")});
		m_particle->Play();
	}

	void OnDragged(const ColliderTriggerData& contact) override {
		FblCarScratch* scratch = ScratchAt(contact);
		if (!scratch || scratch->IsClean) return;
		SetParticleActive(true, true);
		scratch->OnDoneClean = [grinder = Ref(this)] {
			if (grinder) grinder->SetParticleActive(false, true);
		};
		scratch->Clean();
	}
	void OnExitPlace(const ColliderTriggerData& contact) override {
		FblCarScratch* scratch = ScratchAt(contact);
		if (!scratch) return;
		SetParticleActive(false, true);
		scratch->StopClean();
	}

	void UpdateComponent(float dt) override {
		if (!m_isOn) return;
		if (m_isDrag) SpinUp(dt);
		else RunDown(dt);
		m_isOn = m_currentRPS != 0;
		if (m_blade) m_blade->Object().SetLocalAngle(m_blade->Object().LocalAngle() - 360 * m_currentRPS * dt);
	}

private:
	static FblCarScratch* ScratchAt(const ColliderTriggerData& contact) {
		bool isScratch = contact.place.starts_with(ColliderCleaningTrigger);
		return isScratch ? contact.placeOwner.GetFblComponent<FblCarScratch>() : nullptr;
	}
	void SpinUp(float dt) {
		float speed = std::max(std::fabs(m_currentRPS), std::fabs(m_defaultStartRPS)) + std::fabs(m_rpsIncrement) * dt;
		m_currentRPS = std::copysign(std::min(speed, std::fabs(m_maxRPS)), m_maxRPS);
	}
	void RunDown(float dt) {
		float speed = std::fabs(m_currentRPS) - std::fabs(m_rpsIncrement) * dt;
		m_currentRPS = speed > 0 ? std::copysign(speed, m_maxRPS) : 0;
	}
};

COMPONENT(FblCarScratch)
COMPONENT(FblGrinderClean)

} // namespace Kestrane::Fablion
