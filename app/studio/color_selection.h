#pragma once

#include "engine/interface.h"
#include "roleplay/characters/look_slots.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// A picture full of colours: the one under the finger goes onto the skin, or onto hair and clothes.
class CharacterUIColorSelection : public FblComponentActive, public PointerHandler {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	bool Takes(PointerEvent event) const override;
	void OnPointer(PointerData& data) override;
	void SwitchedOff() override { m_isDrag = false; }
	void ShowColor(Color32 color); // the pointer goes to the nearest colour, unless a finger has it

	bool m_isChangeSkin = false;
	std::vector<Ref<CharacterComponent>> m_componentsToChange;
	Ref<CharacterSkinController> m_skinToChange;

private:
	void MovePointer(Vector2 screenPosition);
	Vector2 GetLocalPointInRectangle(Vector2 screenPosition) const;
	void GetColorFromPixelPos(Vector2 position);

	TexturePtr m_texture;
	Rect m_rect;
	Ref<RectTransform> m_pointer; // its first child
	bool m_isDrag = false;
	int m_px = 0, m_py = 0;
	std::optional<Color32> m_shownColor;
};

} // namespace Kestrane::Fablion
