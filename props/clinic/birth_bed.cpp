#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/particles.h"
#include "props/clinic/baby.h"
#include "props/clinic/first_aid.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/needs.h"

namespace Kestrane::Fablion {

// Opens the belly, once the cream is on it, and hops off it: the next birth needs it again.
class OperationKnife : public FblComponentActive, public IHasNeeds, public IStickedDoneListener {
public:
	bool HasAllItNeeds() const override { return Owner()->GetFblComponent<FblDraggable>(); }
	void OnSticked(FblPlaceColliderPart& place) override {
		if (place.Object().name != "OperationSectionPlace") return;
		Owner()->Tweener().PlayOrGoOn("tw_cut", [this] {
			SetFree(true);
			LetGo(*Owner());
		});
	}
	void SetFree(bool isFree) { Owner()->GetFblComponent<FblDraggable>()->SetIsActive(isFree); }
};

// A woman lies down, her belly gets its cream and a cut that doesn't hurt, and the stork has a baby for her.
class BirthBed : public FblComponentActive,
				 public IPlaceColliderTrigger,
				 public IUnmoveColliderDisabler,
				 public IObjStickIntoPlaceColChecker {
	enum State { Idle, MotherLiesDown, CreamIsPutOn, ReadyForKnife, BabyIsBorn };

	Ref<FblMedAppliance> m_medAppliance; // the belly
	Ref<SpriteRenderer> m_dissection;    // the belly, open
	Ref<SpriteRenderer> m_close;         // the flap over it
	Ref<SceneObject> m_babyPool, m_babySpawnPlace;
	Ref<ParticleSystem> m_confetties;
	std::vector<Ref<Baby>> m_babyList; // those that wait
	Ref<FblCharacter> m_attachedCharacter;
	int m_actionState = Idle;

public:
	void Authored(Fields& f) override {
		f("m_medAppliance", m_medAppliance), f("m_dissection", m_dissection), f("m_close", m_close);
		f("m_babyPool", m_babyPool), f("m_babySpawnPlace", m_babySpawnPlace), f("m_confetties", m_confetties);
	}
	void Saved(Fields& f) override { f("m_actionState", m_actionState); }

	void InitComponent() override {
		if (!m_medAppliance) return;
		m_medAppliance->OnApplyFirstTime = [this] {
			m_actionState = CreamIsPutOn;
			HoldMother();
		};
		m_medAppliance->OnDoneHeal = [this] { m_actionState = ReadyForKnife; };
	}

	void OnStartGame() override {
		for (Baby* baby : m_babyPool ? m_babyPool->GetAllBelow<Baby>() : std::vector<Baby*>()) {
			m_babyList.push_back(baby);
			baby->ToggleMask(true);
			baby->ToggleBabyBlock(false, this);
		}
		m_attachedCharacter = Object().GetBelow<FblCharacter>(Search::ActiveOnly);
		if (!m_attachedCharacter || !m_attachedCharacter->m_isAdult || m_babyList.empty()) return Reset();
		ToggleForOp(true);
		bool hadLastStroke = m_medAppliance && m_medAppliance->IsDone();
		if (m_actionState == CreamIsPutOn && hadLastStroke) m_actionState = ReadyForKnife; // it was still fading in
		if (m_actionState == CreamIsPutOn || m_actionState == ReadyForKnife) HoldMother();
		if (m_actionState == BabyIsBorn) Owner()->Tweener().ShowEnd("tw_cut");
		auto* knife = Object().GetBelow<OperationKnife>();
		bool wasCutting = knife && knife->Object().Parent()->name == "OperationSectionPlace";
		if (m_actionState == ReadyForKnife && wasCutting) ShowCut();
	}

	bool IsValidStickingObj(FblObject& object) override {
		if (auto* person = object.GetFblComponent<FblCharacter>())
			return m_actionState == Idle && !m_attachedCharacter && person->m_isAdult && person->IsWoman();
		if (!m_attachedCharacter || m_actionState == BabyIsBorn) return false;
		if (m_actionState == ReadyForKnife) return object.GetFblComponent<OperationKnife>();
		return object.Object().GetBelow<FblCotton>(); // also one that tweezers hold
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (data.place == Constants::ColliderBedVertical) LayDown(data.mover.GetFblComponent<FblCharacter>());
		auto* knife = data.mover.GetFblComponent<OperationKnife>();
		if (data.place != "OperationSectionPlace" || m_actionState != ReadyForKnife || !knife) return;
		knife->SetFree(false);
		ShowCut();
	}

	void OnRemoveItem(const ColliderTriggerData& data) override {
		bool isMother = data.mover.GetFblComponent<FblCharacter>();
		if (!isMother && !data.mover.GetFblComponent<Baby>()) return;
		SetCharacterDisabler(true); // or nobody would ever free her
		if (isMother) m_attachedCharacter = nullptr;
		Reset();
	}

private:
	void LayDown(FblCharacter* mother) {
		m_attachedCharacter = mother;
		if (!mother || m_babyList.empty()) return;
		m_actionState = MotherLiesDown;
		ToggleForOp(true);
	}

	void ToggleForOp(bool isOn) {
		if (m_close) m_close->color.a = isOn ? 0 : 1;
		if (m_medAppliance) m_medAppliance->m_isAppliable = isOn;
	}

	void HoldMother() { // but where the knife is gone, she would never get up
		if (GameController()->ObjectsRoot()->GetBelow<OperationKnife>()) SetCharacterDisabler(false);
	}

	void SetCharacterDisabler(bool isFree) {
		if (m_attachedCharacter) m_attachedCharacter->SetFree(isFree, *this);
	}

	void Reset() {
		ToggleForOp(false);
		if (m_medAppliance) m_medAppliance->Reset();
		if (m_dissection) m_dissection->color.a = 0;
		m_actionState = Idle;
	}

	void ShowCut() {
		if (!Owner()->Tweener().IsTweenPlaying("tw_cut"))
			Owner()->Tweener().PlayOrGoOn("tw_cut", [this] { Deliver(); });
	}

	void Deliver() {
		if (!m_attachedCharacter || m_babyList.empty() || !m_babySpawnPlace) return Reset();
		PlaySounds({SfxData("win", false, 0.5f, "")}, true);
		Ref<Baby> baby = m_babyList.back();
		m_babyList.pop_back();
		SetCharacterDisabler(true);
		m_actionState = BabyIsBorn;
		if (!baby) return;
		auto inSling = m_babySpawnPlace->GetAllBelow<Baby>();
		baby->ShowBaby(*m_babySpawnPlace, [this] {
			if (m_confetties) m_confetties->Play();
		});
		for (Baby* earlier : inSling) { // now there is no room for it to fall back into
			earlier->OnStartDrag();
			LetGo(*earlier->Owner());
		}
	}
};

COMPONENT(OperationKnife)
COMPONENT(BirthBed)

} // namespace Kestrane::Fablion
