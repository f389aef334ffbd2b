#pragma once

#include "engine/interface.h"

// Asks something, with a button for each answer. See data/Prefabs/Interface/ConfirmationPanel.json
class ConfirmationPanel : public Component {
public:
	void Authored(Fields& f) override { f("m_message", m_message), f("m_buttonConfirm", m_buttonConfirm); }
	void Init(); // once, before the first question
	void SetMessage(const std::string& value);
	void SetChoice(const std::vector<std::string>& value); // buttons beyond these keep their labels
	void OnChoose(int choice);

	// Told the index of the chosen button. They may change this list.
	std::vector<std::function<void(int choice)>> m_onConfirmed;

private:
	Ref<Text> m_message; // may be missing
	std::vector<Ref<Button>> m_buttonConfirm;
};
