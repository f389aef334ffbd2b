#include "unused/sprite_listing.h"
#include "engine/classes.h"

namespace Kestrane {

void SpriteListing::Authored(Fields& f) {
	f("m_availableSprite", m_availableSprite);
	f("m_activeSprite", m_activeSprite);
	f("m_renderMode", m_renderMode);
}

void SpriteListing::Init() {
	if (m_renderMode == TargetType::SpriteRenderer) m_spriteRenderer = Object().Get<SpriteRenderer>();
	if (m_renderMode == TargetType::Image) m_image = Object().Get<Image>();
	m_lastActive = -1;
}

void SpriteListing::SwitchedOn() {
	m_lastActive = -1;
	UpdateSprite();
}

void SpriteListing::UpdateSprite() {
	bool isNew = m_activeSprite != std::exchange(m_lastActive, m_activeSprite);
	if (!isNew || m_activeSprite < 0 || m_activeSprite >= int(m_availableSprite.size())) return;
	const SpritePtr& sprite = m_availableSprite[m_activeSprite];
	if (m_spriteRenderer) m_spriteRenderer->sprite = sprite;
	if (m_image) m_image->sprite = sprite;
}

COMPONENT(SpriteListing)

} // namespace Kestrane
