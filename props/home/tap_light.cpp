#include "props/home/tap_light.h"
#include "engine/classes.h"
#include "framework/string_ext.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

void FblTapLight::Authored(Fields& f) {
	FblTapSwitch::Authored(f);
	f("m_sprites", m_sprites), f("m_defaultOn", m_isOn);
}

void FblTapLight::UpdateComponent(float dt) {
	if (m_interFade) m_interFade->Run(dt);
}

void FblTapLight::Switch() {
	if (m_isOn) PlaySound(IsFlame() ? "fire_start" : "tap_light");
	m_interFade =
		m_isOn ? std::make_shared<InterpolationFloat>(0, 1, 0.1f) : std::make_shared<InterpolationFloat>(1, 0, 0.05f);
	m_interFade->OnLerp([this](float alpha) { SetAlpha(alpha); });
}

bool FblTapLight::IsFlame() const {
	std::string name = StringExt::ToLower(Owner()->Object().name);
	return name.find("candle") != name.npos || name.find("fire") != name.npos;
}

void FblTapLight::SetAlpha(float alpha) {
	for (SpriteRenderer* glow : m_sprites)
		if (glow) glow->color.a = alpha;
}

COMPONENT(FblTapLight)

} // namespace Kestrane::Fablion
