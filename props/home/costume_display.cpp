#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// One stand: shows one of its costumes.
class FblCostumePool : public FblComponentActive {
	std::vector<Ref<SceneObject>> m_costumes;
	int m_currentCostumeIndex = 0;

public:
	void Authored(Fields& f) override {
		f("m_costumes", m_costumes), f("m_currentCostumeIndex", m_currentCostumeIndex);
	}
	void ShowCostume(int index) {
		if (index != m_currentCostumeIndex) LetPeopleFall();
		UnrenderCostumeDisplay();
		m_currentCostumeIndex = index;
		RenderCostumeDisplay();
	}

private:
	// Whoever took a costume off in an older game still stands in there, and would vanish with it.
	void LetPeopleFall() {
		FblObject* stand = Costume() ? Costume()->Get<FblObject>() : nullptr;
		if (!stand) return;
		std::vector<Ref<FblObject>> people;
		stand->Parenting().Loop([&](FblObject& child) {
			if (child.GetFblComponent<FblCharacter>()) people.push_back(&child);
		});
		for (FblObject* person : people)
			if (person) LetFall(*person);
	}
	void RenderCostumeDisplay() {
		if (SceneObject* costume = Costume()) costume->SetActive(true);
	}
	void UnrenderCostumeDisplay() {
		if (SceneObject* costume = Costume()) costume->SetActive(false);
	}
	SceneObject* Costume() const {
		size_t index = size_t(m_currentCostumeIndex);
		return index < m_costumes.size() ? m_costumes[index].Get() : nullptr;
	}
};

// Two arrows that change the costume on all stands at once.
class FblCostumeDisplay : public FblComponentActive, public IUserInputTap {
	static constexpr const char* m_tapTween = "tw_tap";
	int m_currentCostumeIndex = 0, m_totalCostume = 0;
	std::vector<Ref<FblCostumePool>> m_costumePools;
	Ref<FblTapArea> m_buttonNext, m_buttonPrev;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_currentCostumeIndex", m_currentCostumeIndex), f("m_totalCostume", m_totalCostume);
		f("m_costumePools", m_costumePools), f("m_buttonNext", m_buttonNext), f("m_buttonPrev", m_buttonPrev);
	}
	void Saved(Fields& f) override { f("m_lastSelectIndex", m_currentCostumeIndex); }
	void OnLoaded() override {
		m_currentCostumeIndex = std::clamp(m_currentCostumeIndex, 0, std::max(0, m_totalCostume - 1));
	}
	void OnStartGame() override { ShowCostume(); }

	void OnTap(Collider2D& pressed) override {
		if (m_isBusy) return;
		int step = IsOf(pressed, m_buttonNext) ? 1 : IsOf(pressed, m_buttonPrev) ? -1 : 0;
		if (step && m_totalCostume > 0) {
			m_isBusy = true;
			m_currentCostumeIndex = (m_currentCostumeIndex + step + m_totalCostume) % m_totalCostume;
		}
		PuffAt(*Owner());
		ShowCostume();
		Owner()->Tweener().PlayOrGoOn(m_tapTween, [this] { m_isBusy = false; });
	}

	void ShowCostume() {
		for (FblCostumePool* stand : m_costumePools)
			if (stand) stand->ShowCostume(m_currentCostumeIndex);
	}
};

COMPONENT(FblCostumePool)
COMPONENT(FblCostumeDisplay)

} // namespace Kestrane::Fablion
