#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/random.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// A string of lamps whose colours run about by themselves.
class FblIdleColorLamp : public FblComponentActive, public IUpdateableComponent {
	Ref<SceneObject> m_content;       // its children are the lamps
	std::vector<SpritePtr> m_sprites; // a colour each
	std::vector<Ref<SpriteRenderer>> m_lamps;
	Timer m_timer{0.2f};

public:
	void Authored(Fields& f) override { f("m_content", m_content), f("m_sprites", m_sprites); }

	void InitComponent() override {
		if (!m_content) return;
		for (auto& child : m_content->Children())
			if (auto* lamp = child->Get<SpriteRenderer>()) m_lamps.push_back(lamp);
		RandomLamps();
	}

	void UpdateComponent(float dt) override {
		if (m_timer.UpdateTimer(dt)) return;
		m_timer.Reset();
		RandomLamps();
	}

private:
	void RandomLamps() {
		if (m_sprites.empty()) return;
		size_t color = size_t(RandomInt(0, int(m_sprites.size())));
		for (SpriteRenderer* lamp : m_lamps)
			if (lamp) lamp->sprite = m_sprites[color++ % m_sprites.size()];
	}
};

COMPONENT(FblIdleColorLamp)

} // namespace Kestrane::Fablion
