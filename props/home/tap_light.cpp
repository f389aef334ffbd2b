#include "engine/classes.h"
#include "engine/draw.h"
#include "framework/string_ext.h"
#include "props/behaviours/tap_switch.h"
#include "roleplay/model/object.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// A lamp, candle or fire: its glow fades in and out.
class FblTapLight : public FblTapSwitch, public IUpdateableComponent {
	std::vector<Ref<SpriteRenderer>> m_sprites;
	std::shared_ptr<InterpolationFloat> m_interFade;

public:
	void Authored(Fields& f) override {
		FblTapSwitch::Authored(f);
		f("m_sprites", m_sprites), f("m_defaultOn", m_isOn);
	}
	void UpdateComponent(float dt) override {
		if (m_interFade) m_interFade->Run(dt);
	}

protected:
	void Switch() override {
		if (m_isOn) PlaySound(IsFlame() ? "fire_start" : "tap_light");
		m_interFade = m_isOn ? std::make_shared<InterpolationFloat>(0, 1, 0.1f)
							 : std::make_shared<InterpolationFloat>(1, 0, 0.05f);
		m_interFade->OnLerp([this](float alpha) { SetAlpha(alpha); });
	}
	void ShowAtOnce() override { SetAlpha(m_isOn ? 1 : 0); }

private:
	bool IsFlame() const {
		std::string name = StringExt::ToLower(Owner()->Object().name);
		return name.find("candle") != name.npos || name.find("fire") != name.npos;
	}
	void SetAlpha(float alpha) {
		for (SpriteRenderer* glow : m_sprites)
			if (glow) glow->color.a = alpha;
	}
};

COMPONENT(FblTapLight)

} // namespace Kestrane::Fablion
