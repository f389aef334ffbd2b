#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// The strength tester: each stroke lifts the bar a little, and it sinks all the time. Up at the bell the lamps light up
// and rockets fly.
class FblJumpingMachine : public FblComponentActive, public IUpdateableComponent, public IUserInputTap {
	static constexpr float m_gaugeAddPerTap = 10, m_gaugeAddPerBlow = 50, m_gaugeLostPerSecond = 15; // of 100
	static constexpr float m_strokeTime = 0.2f;
	static constexpr int m_lightLine = 6;
	static constexpr const char* m_explosionSfxName = "firework_explosion";
	Ref<SpriteRenderer> m_gaugeBar; // at its parent's origin when the gauge is full
	Ref<ParticleSystem> m_winParticle;
	std::vector<BaseReceiverEv> m_blowEvs; // a hammer's
	Vector2 m_basePosition;                // of the bar, when the gauge is empty
	float m_pressableCtr = 0, m_gaugePercent = 0;
	bool m_jackpot = false;
	int m_lastParticleCount = 0;

public:
	void Authored(Fields& f) override {
		f("m_gaugeBar", m_gaugeBar), f("m_winParticle", m_winParticle), f("m_blowEvs", m_blowEvs);
	}
	void InitComponent() override {
		if (!m_gaugeBar || !m_gaugeBar->sprite) return;
		m_basePosition = {0, -0.8f * m_gaugeBar->sprite->size.y};
		ShowGauge(0);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!FirstMatch(m_blowEvs, ev, scope)) return false;
		Strike(m_gaugeAddPerBlow);
		return true;
	}
	void OnTap(Collider2D&) override { Strike(m_gaugeAddPerTap); }
	void UpdateComponent(float dt) override {
		UpdateParticle();
		if (m_jackpot) return;
		if (m_pressableCtr > 0) m_pressableCtr -= dt;
		else m_gaugePercent = std::max(m_gaugePercent - m_gaugeLostPerSecond * dt, 0.0f);
		ShowGauge(m_gaugePercent);
	}

private:
	void Strike(float points) {
		if (m_pressableCtr > 0 || m_jackpot) return;
		Owner()->Tweener().StopTween("tw_spring");
		Owner()->Tweener().PlayTween("tw_spring");
		PlaySound("punch");
		PlaySounds({SfxData("boing", false, 0.1f, "")});
		m_pressableCtr = m_strokeTime;
		Start(IncreaseGauge(points));
	}
	Routine IncreaseGauge(float points) {
		float before = m_gaugePercent, after = std::min(before + points, 100.0f);
		co_await Glide(before, after, m_strokeTime, [this](float percent) { ShowGauge(percent); });
		m_gaugePercent = after;
		if (m_gaugePercent >= 100) Start(Jackpot());
	}

	Routine Jackpot() {
		m_jackpot = true;
		if (m_winParticle) m_winParticle->Play();
		PlaySound("jackpot_hit", true);
		Owner()->Tweener().PlayTween("tw_jackpot");
		co_await Until([this] { return !Owner()->Tweener().IsPlaying(); });
		for (int light = 1; light <= m_lightLine; light++) {
			Owner()->Tweener().PlayTween("tw_lighton" + std::to_string(light));
			co_await Seconds(0.2f);
		}
		co_await Until([this] { return !Owner()->Tweener().IsPlaying(); });
		co_await Seconds(0.2f);
		co_await Glide(100, 0, 0.25f, [this](float percent) { ShowGauge(percent); });
		m_gaugePercent = 0;
		m_jackpot = false;
		StopSound("jackpot_hit", true);
		if (m_winParticle) m_winParticle->Stop();
	}

	// Each rocket that goes out is heard.
	void UpdateParticle() {
		if (!m_winParticle) return;
		int count = m_winParticle->Count();
		if (count < m_lastParticleCount) PlaySound(m_explosionSfxName, true);
		m_lastParticleCount = count;
	}
	void ShowGauge(float percent) {
		if (m_gaugeBar)
			m_gaugeBar->Object().SetLocalPosition(m_basePosition * (1 - std::clamp(percent / 100, 0.0f, 1.0f)));
	}
};

COMPONENT(FblJumpingMachine)

} // namespace Kestrane::Fablion
