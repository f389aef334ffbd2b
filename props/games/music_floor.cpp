#include "engine/classes.h"
#include "engine/log.h"
#include "engine/particles.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A floor of tiles; each has a tone, for a finger and for whatever lands on it.
class FblMusicFloor : public FblComponentActive, public IUserInputTap, public ISurfaceColliderTrigger {
	struct MusicFloorProp {
		Ref<SceneObject> m_tone;
		std::string m_toneSfx;
		void List(Fields& f) { f("m_tone", m_tone), f("m_toneSfx", m_toneSfx); }
	};
	std::vector<MusicFloorProp> m_properties;
	Ref<ParticleSystem> m_particle;

public:
	void Authored(Fields& f) override { f("m_properties", m_properties), f("m_particle", m_particle); }
	void OnTap(Collider2D& pressed) override { PlayAt(pressed.Object()); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (SceneObject* surface = landed.Owner()->RootTransform().GetParent()) PlayAt(*surface);
	}

private:
	void PlayAt(const SceneObject& touched) {
		auto tile = std::ranges::find_if(
			m_properties, [&](MusicFloorProp& prop) { return prop.m_tone && touched.IsBelow(*prop.m_tone); });
		if (tile == m_properties.end()) return;
		LogInfo("Play audio " + tile->m_toneSfx);
		PlaySound(tile->m_toneSfx, true);
		if (!m_particle) return;
		m_particle->Object().SetPosition(tile->m_tone->Position());
		m_particle->Play();
	}
};

COMPONENT(FblMusicFloor)

} // namespace Kestrane::Fablion
