#pragma once

// The list of people inside the panel. The filled slots are always the first ones; the empty ones behind them vanish.

#include "engine/scroll_view.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

class CharacterPanelUI;
class CharacterPanelUIView;
class FblCharacter;

// Room for one. Whoever comes in glides and shrinks into it from where they were.
class CharacterPanelUIViewSlot : public Component, public PointerHandler {
public:
	void Authored(Fields& f) override;
	void InitCharacterPanelViewSlot(CharacterPanelUIView& view);
	void UpdateCharacterPanelViewSlot(float dt);
	bool Takes(PointerEvent event) const override { return event == PointerEvent::Down || event == PointerEvent::Up; }
	void OnPointer(PointerData& data) override;

	FblCharacter* Character() const { return m_character; }
	bool IsEmpty() const { return !m_character; }
	void SetCharacter(FblCharacter& character);
	FblCharacter* TakeCharacter(); // they stay where they are: the caller has another place for them
	void OnEmpty();
	void OnSelected(bool isSelected);
	void Pull(float way); // whoever stands here goes along with the finger, to the left
	void CheckIfInsideOfScreen();
	bool IsAnimating() const { return m_characterPosInterpolation != nullptr; } // somebody is coming in
	Vector2 Sizing() const;                                                     // children need less room

private:
	Vector2 RestPlace() const;
	void InterpolatePosition();
	void InterpolateScale(float target);
	void InterpolateSize();

	static constexpr float m_defaultCharScaleInsidePanel = 25, m_interpolationDuration = 0.1f;
	SpritePtr m_chosen; // under the finger
	SpritePtr m_normal;
	Ref<CharacterPanelUIView> m_view;
	Ref<FblCharacter> m_character;
	std::shared_ptr<InterpolationVec2> m_characterPosInterpolation, m_characterScaleInterpolation;
	std::shared_ptr<InterpolationVec2> m_slotSizeInterpolation;
};

class CharacterPanelUIView : public Component {
public:
	void InitCharacterPanelView(CharacterPanelUI& panel, size_t slotCount);
	void AfterInitComponent(const std::vector<Ref<FblCharacter>>& characters);
	void UpdateCharacterPanelView(float dt);

	void OnAttachChar(FblCharacter& character);
	void OnDetachChar(Vector2 screenPos); // whom the finger holds
	void SetSelectedSlot(CharacterPanelUIViewSlot* slot);
	CharacterPanelUIViewSlot* SelectedSlot() const { return m_selectedSlot; }
	CharacterPanelUI& CharPanel() const { return *m_charPanel; }
	std::vector<FblCharacter*> Characters() const;
	bool SlotIsAnimating() const;

private:
	size_t NearestSlot(Vector2 world) const;
	void RollDown(size_t endIndex);
	void AutoFit();
	void Redraw();
	void CheckSlotInsideOfScreen();
	void ScrollInto(const CharacterPanelUIViewSlot& slot);

	Ref<CharacterPanelUI> m_charPanel;
	std::shared_ptr<InterpolationFloat> m_scrollInterpolation;
	std::vector<Ref<CharacterPanelUIViewSlot>> m_slots;
	Ref<CharacterPanelUIViewSlot> m_selectedSlot;
};

// Scrolls the list, until the finger pulls somebody out of the panel.
class CharacterPanelUIScrollRect : public ScrollView {
public:
	bool Takes(PointerEvent event) const override { return event != PointerEvent::Click; }
	void OnPointer(PointerData& data) override;
};

} // namespace Kestrane::Fablion
