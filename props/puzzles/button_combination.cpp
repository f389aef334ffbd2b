#include "engine/classes.h"
#include "props/puzzles/button_light.h"
#include "props/puzzles/combination_reader.h"

namespace Kestrane::Fablion {

// Buttons that want to be pressed in the right order. A wrong one is known at once, and all begins anew.
class FblButtonCombination : public FblComponentActive, public IUpdateableComponent {
	static constexpr float m_checkTimeDelay = 0.8f; // after an answer
	Ref<FblCombinationReader> m_reader;
	std::vector<Ref<FblButtonLight>> m_buttons;
	std::string m_combinationCode = "3142"; // the buttons by their numbers, from 1
	bool m_allowDuplicate = false;
	std::string m_currentCombination;
	float m_checkingCooldown = 0;

public:
	void Authored(Fields& f) override {
		f("m_reader", m_reader), f("m_buttons", m_buttons), f("m_combinationCode", m_combinationCode);
		f("m_allowDuplicate", m_allowDuplicate);
	}
	void OnStartGame() override {
		for (FblButtonLight* button : m_buttons) {
			if (!button) continue;
			button->SetOn(false, false, false);
			button->SetIsActive(true); // saved deaf, if the child left in the middle
			button->OnTurned.Subscribe([this](FblButtonLight& turned) { OnTurned(turned); });
		}
	}
	void UpdateComponent(float dt) override {
		if (m_checkingCooldown <= 0 || (m_checkingCooldown -= dt) > 0) return;
		m_currentCombination.clear();
		for (FblButtonLight* button : m_buttons) {
			if (!button) continue;
			if (button->IsOn()) button->SetOn(false, true, true);
			button->SetIsActive(true);
		}
	}

private:
	void OnTurned(FblButtonLight& button) {
		if (m_checkingCooldown > 0 || !button.IsOn()) return;
		auto pressed = std::ranges::find(m_buttons, &button, &Ref<FblButtonLight>::Get);
		m_currentCombination += std::to_string(pressed - m_buttons.begin() + 1);
		if (m_allowDuplicate) button.SetOn(false, true, true);
		else button.SetIsActive(false);

		bool isRight = m_combinationCode.starts_with(m_currentCombination);
		PlaySound(isRight ? "button_cling" : "wrong");
		if (isRight && m_currentCombination.size() < m_combinationCode.size()) return;
		m_checkingCooldown = m_checkTimeDelay;
		if (m_reader) m_reader->ReadCombination(isRight);
		for (FblButtonLight* other : m_buttons)
			if (other) other->SetIsActive(false);
	}
};

COMPONENT(FblButtonCombination)

} // namespace Kestrane::Fablion
