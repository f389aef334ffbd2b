#include "engine/classes.h"
#include "roleplay/characters/look_slots.h"

namespace Kestrane::Fablion {

// The second of a pair mirrors the first, for some types. For whoever draws only one of two ears.
class CharacterComponentUnitMirroring : public CharacterComponentUnit {
	std::vector<int> m_indexNeedsMirroring;
	Ref<SpriteRenderer> m_mirrorSprite;

public:
	void Authored(Fields& f) override {
		CharacterComponentUnit::Authored(f);
		f("m_indexNeedsMirroring", m_indexNeedsMirroring), f("m_mirrorSprite", m_mirrorSprite);
	}

	void SetSprite(CharacterComponent& slot, int type) override {
		if (!m_mirrorSprite) return;
		CharacterComponentUnit::SetSprite(slot, type);
		SceneObject& twin = m_mirrorSprite->Object();
		if (std::ranges::find(m_indexNeedsMirroring, type) == m_indexNeedsMirroring.end()) {
			HideMirrored(true);
			return twin.SetPosition({0, 0, twin.Position().z});
		}
		m_mirrorSprite->sprite = slot.LoadSprite(m_filenameSuffix, type);
		m_mirrorSprite->color.a = 1;
		if (const Vector2* at = CustomPosition(type)) twin.SetLocalPosition({-at->x, at->y, twin.LocalPosition().z});
	}

	void Show() override {
		CharacterComponentUnit::Show();
		if (m_mirrorSprite) m_mirrorSprite->color.a = m_mirrorSprite->sprite ? 1 : 0;
	}
	void Hide(bool removeSprites) override {
		CharacterComponentUnit::Hide(removeSprites);
		HideMirrored(removeSprites);
	}

	void SetColor(CharacterComponent& slot, Color32 color, bool normalizeColor) override {
		CharacterComponentUnit::SetColor(slot, color, false);
		if (m_mirrorSprite && (m_canChangeColor || normalizeColor))
			TintRenderer(*m_mirrorSprite, m_canChangeColor ? color : Color32{255, 255, 255, 255});
	}

private:
	void HideMirrored(bool removeSprite) {
		if (!m_mirrorSprite) return;
		m_mirrorSprite->color.a = 0;
		if (removeSprite) m_mirrorSprite->sprite = nullptr;
	}
};

COMPONENT(CharacterComponentUnitMirroring)

} // namespace Kestrane::Fablion
