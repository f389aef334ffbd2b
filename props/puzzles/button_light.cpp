#include "props/puzzles/button_light.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblButtonLight::Authored(Fields& f) {
	FblComponentActive::Authored(f);
	f("m_sprites", m_sprites), f("m_tapSfx", m_tapSfx);
}

void FblButtonLight::UpdateComponent(float dt) {
	if (auto fade = m_interFade) fade->Run(dt); // its end may start another
}

void FblButtonLight::OnTap(Collider2D&) {
	if (IsActive()) SetOn(!m_isOn, false, true);
}

void FblButtonLight::SetOn(bool isOn, bool withAnimation, bool playSfx) {
	m_isOn = isOn;
	m_interFade = nullptr;
	if (playSfx) PlaySound(m_tapSfx);
	if (!withAnimation) {
		SetAlpha(isOn ? 1 : 0);
		if (OnTurned) OnTurned(*this);
		return;
	}
	m_interFade = std::make_shared<InterpolationFloat>(isOn ? 0 : 1, isOn ? 1 : 0, isOn ? 0.1f : 0.2f);
	m_interFade->OnLerp([this](float alpha) { SetAlpha(alpha); });
	m_interFade->OnDone([this] {
		if (OnTurned) OnTurned(*this);
	});
}

void FblButtonLight::SetAlpha(float alpha) {
	for (SpriteRenderer* lit : m_sprites)
		if (lit) lit->color.a = alpha;
}

COMPONENT(FblButtonLight)

} // namespace Kestrane::Fablion
