#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Plays an effect at a place when an event arrives.
class FblParticlePlayer : public FblComponentActive {
	std::string m_particleName;
	Color m_particleColor;
	BaseReceiverEv m_playParticle;
	Ref<SceneObject> m_placement;

public:
	void Authored(Fields& f) override {
		f("m_particleName", m_particleName), f("m_particleColor", m_particleColor);
		f("m_playParticle", m_playParticle), f("m_placement", m_placement);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!m_playParticle.Matches(ev, scope)) return false;
		if (GameController() && GameController()->m_particlePool)
			GameController()->m_particlePool->PlayParticle(m_particleName, {}, m_particleColor, m_placement, true);
		return true;
	}
};

COMPONENT(FblParticlePlayer)

} // namespace Kestrane::Fablion
