#include "outreach/parental_gateway.h"
#include "engine/classes.h"
#include "framework/localization.h"
#include <ctime>

namespace Kestrane::Fablion {

static int ThisYear() {
	std::time_t now = std::time(nullptr);
	return std::localtime(&now)->tm_year + 1900;
}

void ParentalGateway::InitParentalGateway(KesEngine& engine, std::function<void()> onConfirmValidAge) {
	m_sfxManager = engine.GetSystem<AudioSystem>()->GetManager<SfxManager>();
	m_currentYear = ThisYear();
	m_onConfirmValidAge = std::move(onConfirmValidAge);
	m_tweener.Add(Object(), true);
	Object().SetActive(false);
}

void ParentalGateway::OpenParentalGateway() {
	if (auto* texts = KesEngine::Instance()->GetSystem<LocalizationManager>()) texts->Translate(Object());
	Object().SetActive(true);
}

void ParentalGateway::CloseParentalGateway() {
	m_tweener.FastForward(); // or a refusal would clear what is typed the next time
	Reset();
	Object().SetActive(false);
}

void ParentalGateway::Called(const std::string& what, const std::string& with) {
	if (what == "OnInputNumber") OnInputNumber(std::atoi(with.c_str()));
	if (what == "RemoveNumber") RemoveNumber();
	if (what == "Cancel") Cancel();
}

// ---- The digits

void ParentalGateway::OnInputNumber(int number) {
	m_sfxManager->PlaySound("ui_tap");
	if (m_yearString.size() == m_texts.size()) return;
	m_yearString += std::to_string(number);
	ShowDigits();
	if (m_yearString.size() == m_texts.size()) CheckYear();
}

void ParentalGateway::RemoveNumber() {
	m_sfxManager->PlaySound("ui_tap");
	if (m_yearString.empty() || m_isBusy) return;
	m_yearString.pop_back();
	ShowDigits();
}

void ParentalGateway::Cancel() {
	m_sfxManager->PlaySound("ui_tap");
	CloseParentalGateway();
}

void ParentalGateway::Reset() {
	m_isBusy = false;
	m_yearString.clear();
	ShowDigits();
}

void ParentalGateway::ShowDigits() {
	for (size_t i = 0; i < m_texts.size(); i++)
		if (m_texts[i]) m_texts[i]->text = i < m_yearString.size() ? m_yearString.substr(i, 1) : "";
}

// ---- Who is it?

void ParentalGateway::CheckYear() {
	constexpr int MINIMAL_AGE = 18, MAXIMUM_AGE = 100; // whom it takes for a parent
	int age = m_currentYear - std::stoi(m_yearString);
	if (age >= MINIMAL_AGE && age <= MAXIMUM_AGE) return OnConfirm();
	m_isBusy = true;
	m_tweener.PlayOrGoOn(m_onTweenFailed, [this] { Reset(); });
}

void ParentalGateway::OnConfirm() {
	CloseParentalGateway();
	if (auto action = m_onConfirmValidAge) action();
}

COMPONENT(ParentalGateway)

} // namespace Kestrane::Fablion
