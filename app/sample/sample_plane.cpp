#include "engine/classes.h"
#include "framework/sfx_manager.h"

namespace Tollmarrow::Fablion {

using namespace Kestrane;

// Flies away until it can't be heard any more, and comes back.
class SamplePlane : public Component {
public:
	std::string m_sfxName = "plane";
	float m_way = 16, m_speed = 4;

	void Authored(Fields& f) override {
		f("m_sfxName", m_sfxName);
		f("m_way", m_way);
		f("m_speed", m_speed);
	}

	void Started() override {
		m_start = Object().LocalPosition();
		auto* audio = KesEngine::Instance() ? KesEngine::Instance()->GetSystem<AudioSystem>() : nullptr;
		if (audio) audio->GetManager<SfxManager>()->PlaySound(m_sfxName, &Object(), -1);
	}

	void Step(float dt) override {
		m_flown = std::fmod(m_flown + m_speed * dt, 2 * m_way);
		bool isLeaving = m_flown < m_way;
		Object().SetLocalPosition(m_start + Vector3(isLeaving ? m_flown : 2 * m_way - m_flown, 0));
		Object().SetLocalScale({isLeaving ? 1.0f : -1.0f, 1, 1});
	}

private:
	Vector3 m_start;
	float m_flown = 0;
};
COMPONENT(SamplePlane)

} // namespace Tollmarrow::Fablion
