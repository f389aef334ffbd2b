#pragma once

#include "roleplay/characters/activities.h"
#include "roleplay/characters/character_view.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/stickable.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

class FblCharacter;
class FblCharacterPersister;

// A stand that takes back only one costume.
class ICostumePlace : public virtual IComponent {
public:
	virtual bool TakesCostumeOf(const FblCharacter& character) const = 0;
};

class IRide : public virtual IComponent {
public:
	virtual bool TakesHands() const = 0; // whoever rides it has no hand free
	virtual std::string BoardingSound() const { return ""; }
};

// Makes an object a person. Where somebody is put down decides, by the place's name, what they do there.
class FblCharacter : public FblComponentActive,
					 public IPerson,
					 public IUnmoveColliderDisabler,
					 public IMoveColliderTrigger,
					 public IPlaceColliderTrigger,
					 public IUpdateableComponent,
					 public IMoveColliderChecker,
					 public IStickedDoneListener,
					 public IGravityTrigger,
					 public IStartDragListener,
					 public IEndDragListener,
					 public ILandedListener,
					 public IUserInputTap {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void AfterInitComponent() override;
	void OnStartGame() override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;
	void UpdateComponent(float dt) override;

	// Put down somewhere, and taken away from there.
	void OnPlaceSubmit(const ColliderTriggerData& data) override;
	void OnExitPlace(const ColliderTriggerData& data) override;
	bool IsValidToCollide(FblPlaceColliderPart& place) override;
	void OnSticked(FblPlaceColliderPart& place) override;
	void OnStartDrag() override;
	void OnEndDrag() override;
	void OnInitFall() override;
	void OnLanded(FblSurfacePart& surface) override;
	void OnTap(Collider2D&) override; // tickles

	// Given things: into the hands, into the mouth.
	void OnItemDragged(const ColliderTriggerData& data) override;
	void OnRemoveItem(const ColliderTriggerData& data) override;
	void OnSubmitItem(const ColliderTriggerData& data) override;
	void SetHoldItem(bool isHold, const std::string& hand) override {
		m_characterController->SetHoldItem(isHold, hand);
	}
	FblObject* HeldAt(Vector2 point) const override;

	void OnFeetTouchSeat() override { m_characterController->SitPose(); }
	void OnFeetLeaveSeat(const std::vector<Ref<Collider2D>>& stillTouched) override {
		m_characterController->CheckSitToStandPose(stillTouched);
	}

	void SetView(ISceneStarter& sceneStarter, FblSceneController& sceneController);
	void SetPlacement(const CharacterSceneData& sceneData);
	// Answers the place's name when it is one where people do something. The owner may be none.
	std::string PlacementCheck(const std::string& placeName, FblObject* placeOwner);
	void ToggleCharacterDisabler(bool enable, IUnmoveColliderDisabler& disabler); // places, and those of what they hold
	void SetFree(bool isFree, IUnmoveColliderDisabler& holder); // or nobody carries them off or gives them anything
	void HoldItems();                                           // the arms take the poses for what the hands hold
	bool IsWoman() const;
	bool IsInsidePanel() const;

	void PlayHulaHoop(const SpritePtr& hoopFront);
	void ShowHula(const SpritePtr& hoopFront);
	void StopHulaHoop(bool isTakenOff = true); // or hangs still

	void Say(const std::string& sound); // in a child's voice or a grown-up's
	void CharacterPlaySound(const SfxData& sfx);
	void CharacterStopSound(const SfxData& sfx);

	FblCharacterView* View() const { return m_view; }
	FblCharacterPersister* Persister() const { return m_persister; }
	FblCharacterGameController& CharacterController() { return *m_characterController; }
	FblGameController* GameController() const { return m_game; } // none in the studio
	FblDraggable* Draggable() const { return Object().Get<FblDraggable>(); }

	std::string m_charId; // "adult1", "kid3": the key of their record
	bool m_isAdult = false;
	Ref<SpriteRenderer> m_hulaHoopFrontMask;
	std::string CurrentScene; // where they are; empty: in the panel

private:
	bool IsPlacedHere() const;
	void HoldItemCheck(FblUnmoveColliderPart& hand);
	SceneObject* FindPlace(const std::string& path, SceneObject& content, SceneObject& group) const;
	void Ride() { ToggleCharacterDisabler(false, *this); }

	Ref<FblCharacterView> m_view;
	Ref<FblCharacterPersister> m_persister;
	Ref<FblGameController> m_game;
	std::unique_ptr<FblCharacterGameController> m_characterController;
	std::optional<CharacterSceneData> m_sceneData; // restored from, when that was here
};

} // namespace Kestrane::Fablion
