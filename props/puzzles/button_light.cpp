#include "props/puzzles/button_light.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblButtonLight::Authored(Fields& f) { f("m_sprites", m_sprites), f("m_tapSfx", m_tapSfx); }

void FblButtonLight::OnTap(Collider2D&) {
	if (IsActive()) SetOn(!m_isOn, false, true);
}

void FblButtonLight::SetOn(bool isOn, bool withAnimation, bool playSfx) {
	m_isOn = isOn;
	if (playSfx) PlaySound(m_tapSfx);
	if (withAnimation) return Restart(m_fade, Fade());
	m_fade.Stop();
	SetAlpha(isOn ? 1 : 0);
	TellTurned();
}

Routine FblButtonLight::Fade() {
	co_await Glide(!m_isOn, m_isOn, m_isOn ? 0.1f : 0.2f, [this](float alpha) { SetAlpha(alpha); });
	TellTurned();
}

void FblButtonLight::TellTurned() { OnTurned.Tell(*this); }

void FblButtonLight::SetAlpha(float alpha) {
	for (SpriteRenderer* lit : m_sprites)
		if (lit) lit->color.a = alpha;
}

COMPONENT(FblButtonLight)

} // namespace Kestrane::Fablion
