#pragma once

#include "engine/scroll_view.h"
#include "roleplay/interaction/colliders.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

class CharacterPanelUI;
class CharacterPool;
class FblCharacter;

// For the things that somebody holds or wears: told when the panel took them along, and when it let them go.
class IOnEnterCharPanel : public virtual IComponent {
public:
	virtual void OnEnterCharPanel() = 0;
};
class IOnExitCharPanel : public virtual IComponent {
public:
	virtual void OnExitCharPanel() = 0;
};

// One place in the panel. Somebody who comes in glides and shrinks there.
class CharacterPanelUIViewSlot : public Component {
public:
	void SetCharacter(FblCharacter* character, bool isAtOnce);
	void UpdateCharacterPanelViewSlot(float dt);
	void Grow(bool isGrown); // under the finger
	FblCharacter* Character() const { return m_character; }
	bool IsAnimating() const { return m_share < 1; }

private:
	Vector2 RestPlace() const;
	static constexpr float m_defaultCharScaleInsidePanel = 25, m_interpolationDuration = 0.1f;
	Ref<FblCharacter> m_character;
	float m_share = 1; // of the way from where they were to their place
	Vector2 m_from, m_fromScale;
};

// The list of those who wait. Whoever is pulled out of it to the left goes on in the child's hand.
class CharacterPanelUIView : public ScrollView {
public:
	void InitCharacterPanelView(CharacterPanelUI& panel);
	void SetCharacters(const std::vector<Ref<FblCharacter>>& characters, bool isAtOnce); // fills the first slots
	bool Takes(PointerEvent event) const override {
		return event == PointerEvent::Down || event == PointerEvent::Up || ScrollView::Takes(event);
	}
	void OnPointer(PointerData& data) override;
	CharacterPanelUIViewSlot* SlotAt(Vector2 world) const; // the nearest filled one
	const std::vector<Ref<CharacterPanelUIViewSlot>>& Slots() const { return m_slots; }

private:
	void Select(CharacterPanelUIViewSlot* slot);
	void HideWhatIsOutside();
	Ref<CharacterPanelUI> m_panel;
	std::vector<Ref<CharacterPanelUIViewSlot>> m_slots;
	Ref<CharacterPanelUIViewSlot> m_selectedSlot;
};

// Slides in at the edge of the screen and holds everybody who isn't in the location.
class CharacterPanelUI : public FblComponentActive, public IUpdateableComponent, public IUnmoveColliderDisabler {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void AfterInitComponent() override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;
	void UpdateComponent(float dt) override;

	void Show(bool isShow, bool withAnim);
	bool IsShow() const { return Object().IsActive() && m_isShow; }
	bool SlotViewIsAnimating() const;

	void AddChar(FblCharacter& character); // beside whom they were dropped on
	void TakeOut(FblCharacter& character, Vector2 screenPos);
	void OnPointerDown(bool isPointerDown); // the location ignores the finger meanwhile
	const std::vector<Ref<FblCharacter>>& Characters() const { return m_characters; }

private:
	void OnEnterCharPanel(FblCharacter& character);
	void OnExitCharPanel(FblCharacter& character);

	BaseReceiverEv m_openPanelEv, m_closePanelEv;
	Vector2 m_showPosition, m_hidePosition{300, 0};
	bool m_isShow = false;
	Ref<CharacterPanelUIView> m_view;
	std::shared_ptr<InterpolationVec2> m_tweenMove;
	std::vector<Ref<FblCharacter>> m_characters;
};

} // namespace Kestrane::Fablion
