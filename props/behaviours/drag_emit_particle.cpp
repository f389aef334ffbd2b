#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/interaction/drag_listeners.h"

namespace Kestrane::Fablion {

// Combs and hair dryers: particles and a sound for as long as the thing is held.
class FblDragEmitParticle : public FblComponentActive, public IStartDragListener, public IEndDragListener {
	Ref<ParticleSystem> m_particleToEmit; // its name picks the sound

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_particleToEmit", m_particleToEmit);
	}

	void OnStartDrag() override {
		if (!m_particleToEmit) return;
		m_particleToEmit->Play();
		if (Sfx() && SoundName()) Sfx()->PlaySound(SoundName(), nullptr, -1);
	}

	void OnEndDrag() override {
		if (!m_particleToEmit) return;
		if (SoundName()) StopSound(SoundName());
		m_particleToEmit->Stop();
	}

private:
	const char* SoundName() const {
		std::string name = StringExt::ToLower(m_particleToEmit->Object().name);
		return name == "hairparticle" ? "comb" : name == "dryerparticle" ? "hair_dryer" : nullptr;
	}
};

COMPONENT(FblDragEmitParticle)

} // namespace Kestrane::Fablion
