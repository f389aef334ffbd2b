#include "props/home/tap_light.h"
#include "engine/classes.h"
#include "framework/string_ext.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

void FblTapLight::Authored(Fields& f) { f("m_sprites", m_sprites), f("m_defaultOn", m_isOn); }

void FblTapLight::Switch() {
	if (m_isOn) PlaySound(IsFlame() ? "fire_start" : "tap_light");
	Restart(m_fade, Glide(!m_isOn, m_isOn, m_isOn ? 0.1f : 0.05f, [this](float alpha) { SetAlpha(alpha); }));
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
