#include "engine/classes.h"
#include "framework/string_ext.h"
#include "props/behaviours/spray.h"

namespace Kestrane::Fablion {

// Combs and hair dryers: the particles' name picks the sound.
class FblDragEmitParticle : public HeldSpray {
public:
	void Authored(Fields& f) override { f("m_particleToEmit", m_particle); }
	void InitComponent() override {
		std::string name = m_particle ? StringExt::ToLower(m_particle->Object().name) : "";
		m_sound = SfxData(name == "hairparticle" ? "comb" : name == "dryerparticle" ? "hair_dryer" : "", -1, "");
	}
};

COMPONENT(FblDragEmitParticle)

} // namespace Kestrane::Fablion
