#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/random.h"
#include "framework/observable.h"
#include "props/puzzles/combination_reader.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A dial: each tap turns it to its next picture.
class FblButtonToggle : public FblComponentActive, public IUserInputTap {
	struct ButtonToggleProperty {
		Ref<SpriteRenderer> m_renderer;
		std::vector<SpritePtr> m_spriteList;
		void List(Fields& f) { f("m_renderer", m_renderer), f("m_spriteList", m_spriteList); }
	};
	std::vector<ButtonToggleProperty> m_toggleProperty;
	std::string m_tapSfx = "button";
	int m_index = 0, m_maxIndex = 1;

public:
	void Authored(Fields& f) override {
		f("m_toggleProperty", m_toggleProperty), f("m_tapSfx", m_tapSfx), f("m_maxIndex", m_maxIndex);
	}
	void InitComponent() override {
		for (auto& shown : m_toggleProperty) m_maxIndex = std::max(m_maxIndex, int(shown.m_spriteList.size()));
		SetIndex(RandomInt(0, m_maxIndex));
	}
	void OnTap(Collider2D&) override {
		PlaySound(m_tapSfx);
		SetIndex((m_index + 1) % m_maxIndex);
		OnToggle.Tell();
	}

	void SetIndex(int index) {
		m_index = index;
		for (auto& [renderer, pictures] : m_toggleProperty)
			if (renderer) renderer->sprite = index >= 0 && index < int(pictures.size()) ? pictures[index] : nullptr;
	}
	int GetIndex() const { return m_index; }
	int GetMaxIndex() const { return m_maxIndex; }

	Event<> OnToggle;
};

// A row of dials. Its reader hears when they show the code, and when they no longer do.
class FblToggleCombination : public FblComponentActive {
	Ref<FblCombinationReader> m_reader;
	std::vector<Ref<FblButtonToggle>> m_buttons;
	std::string m_combinationCode = "000"; // a digit for each dial, from 0
	std::string m_currentCombination;
	bool m_isCorrect = false;

public:
	void Authored(Fields& f) override {
		f("m_reader", m_reader), f("m_buttons", m_buttons), f("m_combinationCode", m_combinationCode);
	}
	void Saved(Fields& f) override { f("m_combination", m_currentCombination); }
	void OnStartGame() override {
		std::erase_if(m_buttons, [](FblButtonToggle* dial) { return !dial; });
		bool isFirstVisit = m_currentCombination.empty();
		if (isFirstVisit) m_currentCombination = AnyWrongCombination();
		for (size_t i = 0; i < m_buttons.size(); i++) {
			int digit = i < m_currentCombination.size() ? m_currentCombination[i] - '0' : -1;
			if (digit >= 0 && digit < m_buttons[i]->GetMaxIndex()) m_buttons[i]->SetIndex(digit);
			m_buttons[i]->OnToggle.Subscribe([this] { OnToggle(); });
		}
		m_currentCombination = Shown();
		m_isCorrect = m_currentCombination == m_combinationCode;
		if (!isFirstVisit && m_reader) m_reader->InstantReadCombination(m_isCorrect);
	}

private:
	std::string AnyWrongCombination() const {
		std::string digits;
		for (int tries = 0; tries < 100 && (digits.empty() || digits == m_combinationCode); tries++) {
			digits.clear(); // where only the code is possible, it has to do
			for (FblButtonToggle* dial : m_buttons) digits += std::to_string(RandomInt(0, dial->GetMaxIndex()));
		}
		return digits;
	}
	std::string Shown() const {
		std::string digits;
		for (FblButtonToggle* dial : m_buttons) digits += std::to_string(dial->GetIndex());
		return digits;
	}
	void OnToggle() {
		m_currentCombination = Shown();
		bool isCorrect = m_currentCombination == m_combinationCode;
		if (isCorrect != std::exchange(m_isCorrect, isCorrect) && m_reader) m_reader->ReadCombination(isCorrect);
	}
};

COMPONENT(FblButtonToggle)
COMPONENT(FblToggleCombination)

} // namespace Kestrane::Fablion
