#include "engine/classes.h"
#include "engine/interface.h"

namespace Tollmarrow::Fablion {

// A flipbook: shows its pictures to the last and back to the first, again and again.
class ClipLooper : public Component {
public:
	bool m_enabled = true;
	Ref<Image> m_image;
	std::vector<SpritePtr> m_clips;
	float m_clipSpeed = 0.08f; // seconds for each picture

	void Authored(Fields& f) override {
		f("m_enabled", m_enabled), f("m_image", m_image), f("m_clips", m_clips), f("m_clipSpeed", m_clipSpeed);
	}

	void Step(float dt) override {
		if (!m_enabled || !m_image || m_clips.size() < 2) return;
		m_timer += dt;
		if (m_timer < m_clipSpeed) return;
		m_timer = 0;
		if (m_currentIndex == (m_reverse ? 0 : m_clips.size() - 1)) m_reverse = !m_reverse;
		m_currentIndex += m_reverse ? -1 : 1;
		m_image->sprite = m_clips[m_currentIndex];
	}

private:
	size_t m_currentIndex = 0;
	float m_timer = 0;
	bool m_reverse = false;
};
COMPONENT(ClipLooper)

} // namespace Tollmarrow::Fablion
