#include "app/confirmation_panel.h"
#include "engine/classes.h"

void ConfirmationPanel::Init() {
	for (size_t i = 0; i < m_buttonConfirm.size(); i++)
		if (m_buttonConfirm[i]) m_buttonConfirm[i]->onClick.push_back([this, i] { OnChoose(int(i)); });
}

void ConfirmationPanel::SetMessage(const std::string& value) {
	if (m_message) m_message->text = value;
}

void ConfirmationPanel::SetChoice(const std::vector<std::string>& value) {
	for (size_t i = 0; i < std::min(value.size(), m_buttonConfirm.size()); i++)
		if (Text* label = m_buttonConfirm[i] ? m_buttonConfirm[i]->Object().GetBelow<Text>() : nullptr)
			label->text = value[i];
}

void ConfirmationPanel::OnChoose(int choice) {
	auto listeners = m_onConfirmed; // the first answer may be the last that is wanted
	for (auto& listener : listeners) listener(choice);
}

COMPONENT(ConfirmationPanel)
