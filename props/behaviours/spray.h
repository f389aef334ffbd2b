#pragma once

#include "engine/particles.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A cloud in a colour of its own, and its sound.
class Spray : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_particle", m_particle), f("m_color", m_color); }
	void InitComponent() override {
		auto* tint = m_particle ? m_particle->Object().Get<FblParticleColor>() : nullptr;
		if (tint) tint->ChangeColor(ToColor(m_color));
	}

protected:
	void Emit() {
		SetPlaying({m_particle}, true);
		PlaySounds({m_sound});
	}

	Ref<ParticleSystem> m_particle;
	Color32 m_color;
	SfxData m_sound{"spray", true, 0, ""};
};

// It sprays for as long as it's in the hand.
class HeldSpray : public Spray, public IStartDragListener, public IEndDragListener {
public:
	void OnStartDrag() override { Emit(); }
	void OnEndDrag() override {
		StopSound(m_sound.m_sfxName);
		SetPlaying({m_particle}, false);
	}
};

} // namespace Kestrane::Fablion
