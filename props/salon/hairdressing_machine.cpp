#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A chair with a hood and a screen: the arrows choose a hairdo, and under the hood whoever sits there gets it.
// Grown-ups and children have hairdos of their own.
class FblHairdressingMachine : public FblComponentActive,
							   public IPlaceColliderTrigger,
							   public IUserInputTap,
							   public IUnmoveColliderDisabler {
	int m_defaultAssetIndex = 1;                                      // browsing goes no lower
	std::string m_adultHairIconAssetFolder, m_kidHairIconAssetFolder; // the hairdo's number follows
	int m_adultHairTotalIconAsset = 0, m_kidHairTotalIconAsset = 0;
	Ref<SpriteRenderer> m_hairFrontSprite; // the screen
	Ref<FblTapArea> m_prevButton, m_nextButton;
	std::vector<Ref<FblTapArea>> m_machineButtons;
	std::string m_tweenMachineDown = "tw_down", m_tweenMachineUp = "tw_up", m_tweenMachineReset = "tw_reset";
	std::string m_tweenMachineDownToKid; // a longer way; empty: the same

	Ref<FblCharacter> m_currentCharacter;
	bool m_isBusy = false;
	bool m_isAdult = true; // whose hairdos are shown
	int m_currentHairIndexSelected = 1;

public:
	void Authored(Fields& f) override {
		f("m_defaultAssetIndex", m_defaultAssetIndex);
		f("m_adultHairIconAssetFolder", m_adultHairIconAssetFolder);
		f("m_adultHairTotalIconAsset", m_adultHairTotalIconAsset);
		f("m_kidHairIconAssetFolder", m_kidHairIconAssetFolder);
		f("m_kidHairTotalIconAsset", m_kidHairTotalIconAsset);
		f("m_hairFrontSprite", m_hairFrontSprite), f("m_prevButton", m_prevButton), f("m_nextButton", m_nextButton);
		f("m_machineButtons", m_machineButtons), f("m_tweenMachineDown", m_tweenMachineDown);
		f("m_tweenMachineUp", m_tweenMachineUp), f("m_tweenMachineReset", m_tweenMachineReset);
		f("m_tweenMachineDownToKid", m_tweenMachineDownToKid);
	}
	void InitComponent() override { m_currentHairIndexSelected = m_defaultAssetIndex; }
	void Saved(Fields& f) override {
		f.Flag("m_isAdult", m_isAdult), f("m_currentHairIndexSelected", m_currentHairIndexSelected);
	}
	void OnLoaded() override { Select(m_currentHairIndexSelected); }
	void OnStartGame() override {
		m_currentCharacter = Object().GetBelow<FblCharacter>();
		Owner()->Tweener().PlayTween(m_tweenMachineReset);
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		m_currentCharacter = data.mover.GetFblComponent<FblCharacter>();
		if (!m_currentCharacter || m_currentCharacter->m_isAdult == m_isAdult) return;
		m_isAdult = m_currentCharacter->m_isAdult;
		Select(m_defaultAssetIndex);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (data.mover.GetFblComponent<FblCharacter>()) m_currentCharacter = nullptr; // things are only carried past
	}

	void OnTap(Collider2D& pressed) override {
		if (m_isBusy) return;
		if (IsOf(pressed, m_prevButton)) Browse(-1);
		else if (IsOf(pressed, m_nextButton)) Browse(1);
		else if (IsOfAny(pressed, m_machineButtons) && m_currentCharacter) Start(ChangeCharacterHair());
	}

private:
	void Browse(int step) {
		Select(m_currentHairIndexSelected + step);
		PlaySound("button");
	}

	// Past either end it goes on at the other one.
	void Select(int index) {
		int last = m_isAdult ? m_adultHairTotalIconAsset : m_kidHairTotalIconAsset;
		m_currentHairIndexSelected = index > last ? 1 : index < m_defaultAssetIndex ? last : index;
		RenderHairDisplay();
	}
	void RenderHairDisplay() {
		const std::string& folder = m_isAdult ? m_adultHairIconAssetFolder : m_kidHairIconAssetFolder;
		if (m_hairFrontSprite)
			m_hairFrontSprite->sprite = LoadSprite(folder + std::to_string(m_currentHairIndexSelected));
	}

	Routine ChangeCharacterHair() {
		m_isBusy = true;
		Ref<FblCharacter> person = m_currentCharacter;
		person->SetFree(false, *this);
		PlaySound("machine_move", true);
		bool isLow = !person->m_isAdult && !m_tweenMachineDownToKid.empty();
		co_await Owner()->Tweener().Played(isLow ? m_tweenMachineDownToKid : m_tweenMachineDown);
		if (person) GiveHair(*person);
		PlaySounds({{"machine_press", false, 1, ""}}, true);
		co_await Owner()->Tweener().Played(m_tweenMachineUp);
		if (person) person->SetFree(true, *this);
		m_isBusy = false;
	}

	void GiveHair(FblCharacter& person) {
		auto* hair = person.View() ? person.View()->FindCharacterComponentBySaveID("hair") : nullptr;
		if (!hair) return;
		hair->ChangeType(m_currentHairIndexSelected, true);
		Vector2 at = hair->Object().LocalPosition().XY();
		for (const char* effect : {"smokePop", "Sparkle"})
			GameController()->m_particlePool->PlayParticle(effect, at, &person.Object(), true);
	}
};

COMPONENT(FblHairdressingMachine)

} // namespace Kestrane::Fablion
