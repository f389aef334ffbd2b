#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/interaction/drag_listeners.h"
#include "roleplay/model/particle_pool.h"

namespace Kestrane::Fablion {

// Blows bubbles for as long as it is in the hand.
class FblBubbleSpray : public FblComponentActive, public IStartDragListener, public IEndDragListener {
	Ref<ParticleSystem> m_particle;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_particle", m_particle);
	}

	void OnStartDrag() override {
		if (m_particle) m_particle->Play();
		for (int bubble = 0; bubble < 8; bubble++) PlaySounds({{"sponge_bubble", false, float(bubble) * 0.02f, ""}});
	}
	void OnEndDrag() override {
		if (m_particle) m_particle->Stop();
	}
};

// Sprays its scent for as long as it is in the hand.
class FblParfume : public FblComponentActive, public IStartDragListener, public IEndDragListener {
	Ref<ParticleSystem> m_particle;
	Color32 m_color;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_particle", m_particle), f("m_color", m_color);
	}
	void InitComponent() override {
		auto* tint = m_particle ? m_particle->Object().Get<FblParticleColor>() : nullptr;
		if (tint) tint->ChangeColor(ToColor(m_color));
	}

	void OnStartDrag() override {
		if (m_particle) m_particle->Play();
		PlaySounds({{"spray", true, 0, ""}});
	}
	void OnEndDrag() override {
		StopSound("spray");
		if (m_particle) m_particle->Stop();
	}
};

COMPONENT(FblBubbleSpray)
COMPONENT(FblParfume)

} // namespace Kestrane::Fablion
