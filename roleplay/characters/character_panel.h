#pragma once

#include "roleplay/characters/character_panel_list.h"
#include "roleplay/model/needs.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// For the things that somebody holds or wears: told when the panel took them along, and when it let them go.
class IOnEnterCharPanel : public virtual IComponent {
public:
	virtual void OnEnterCharPanel() = 0;
};
class IOnExitCharPanel : public virtual IComponent {
public:
	virtual void OnExitCharPanel() = 0;
};

// Slides in at the edge of the screen. Everybody who isn't in the location waits in it, small, but as they are.
class CharacterPanelUI : public FblComponentActive,
						 public IHasNeeds,
						 public IUpdateableComponent,
						 public IUnmoveColliderDisabler,
						 public IPlaceColliderTrigger {
public:
	bool HasAllItNeeds() const override { return Object().GetBelow<CharacterPanelUIView>(); }
	void Authored(Fields& f) override;
	void InitComponent() override;
	void AfterInitComponent() override;
	void OnStartGame() override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;
	void UpdateComponent(float dt) override;
	void OnSubmitItem(const ColliderTriggerData& data) override;

	void Show(bool isShow, bool withAnim);
	bool IsShow() const { return m_isShow; }
	bool SlotViewIsAnimating() const { return m_view && m_view->SlotIsAnimating(); }

	void AddChar(FblCharacter& character);                         // beside whom they were dropped on
	void OnDetachChar(FblCharacter& character, Vector2 screenPos); // from now on the finger drags them
	void OnPointerDown(bool isPointerDown);                        // the location ignores the finger meanwhile
	std::vector<FblCharacter*> Characters() const { return m_view->Characters(); }

private:
	void FitDropPlace();
	bool IsInTheWay() const;
	void OnEnterCharPanel(FblCharacter& character);
	void OnExitCharPanel(FblCharacter& character);

	BaseReceiverEv m_openPanelEv, m_closePanelEv;
	Vector2 m_showPosition, m_hidePosition{277, 0};
	bool m_isShow = false;
	Ref<CharacterPanelUIView> m_view;
	std::shared_ptr<InterpolationVec2> m_tweenMove;
};

} // namespace Kestrane::Fablion
