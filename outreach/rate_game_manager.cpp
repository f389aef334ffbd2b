#include "outreach/rate_game_manager.h"
#include "engine/classes.h"
#include "engine/log.h"

namespace Kestrane::Fablion {

void RatePersister::Init(IDataSerializer& serializer) {
	if (auto data = serializer.Load<RatePersisterData>(GetPath())) {
		Data = *data;
		return;
	}
	LogInfo("rate data doesnt exist, create new");
	Data = {};
	Save(serializer);
}

COMPONENT(RatePersister)

} // namespace Kestrane::Fablion

namespace Kestrane::RateGameSystem {

void RateGameManager::Authored(Fields& f) {
	f("m_viewObj", m_viewObj), f("m_buttonClose", m_buttonClose);
	f("m_buttonYes", m_buttonYes), f("m_buttonNo", m_buttonNo);
	f("m_showCounter", m_showCounter), f("m_checkCounterOnChangeScene", m_checkCounterOnChangeScene);
	f("m_parentalGateway", m_parentalGateway);
	f("m_rateGameUrlAndroid", m_rateGameUrlAndroid), f("m_rateGameUrlAmazon", m_rateGameUrlAmazon);
	f("m_rateGameUrlIOS", m_rateGameUrlIOS);
}

void RateGameManager::StartSystem(KesEngine& engine) {
	auto* system = engine.GetSystem<Fablion::FblSystem>();
	m_url = system && system->IsAmazon ? m_rateGameUrlAmazon : m_rateGameUrlAndroid;
	m_sfxManager = engine.GetSystem<AudioSystem>()->GetManager<SfxManager>();
	m_persister = engine.GetSystem<GamePersisters>()->GetPersister<Fablion::RatePersister>();
	m_buttonPressTweener.Add({m_buttonClose, m_buttonYes, m_buttonNo}, true);
	m_visibilityTweener.Add(*m_viewObj, true);
	m_parentalGateway->InitParentalGateway(engine, [this] { OnConfirmRateGame(); });
	m_viewObj->SetActive(false);
}

void RateGameManager::UpdateSystem(float dt) {
	m_parentalGateway->UpdateParentalGateway(dt);
	m_buttonPressTweener.Update(dt);
	m_visibilityTweener.Update(dt);
}

void RateGameManager::Show(bool checkCounter) {
	if (m_url.empty() || IsStopShowRate() || (checkCounter && !IsExceedCounter())) return;
	m_persister->Data.m_counter = 0;
	m_viewObj->SetActive(true);
	m_visibilityTweener.PlayExistingTween({"tw_show"});
}

void RateGameManager::Hide() {
	m_viewObj->SetActive(false);
	m_visibilityTweener.PlayExistingTween({"tw_hide"});
}

// ---- The answer

void RateGameManager::Called(const std::string& what, const std::string& with) {
	if (what == "OnButtonPress") OnButtonPress(with);
}

void RateGameManager::OnButtonPress(const std::string& buttonName) {
	m_sfxManager->PlaySound("pop");
	m_buttonPressTweener.PlayExistingTween({"onpress" + buttonName}, [this, buttonName] { Answer(buttonName); });
}

void RateGameManager::Answer(const std::string& buttonName) {
	if (buttonName == "ok" || buttonName == "no") m_persister->Data.m_stopRateGame = true;
	m_persister->Save(KesEngine::Instance()->GetSystem<GamePersisters>()->Serializer()); // on the map nothing else would
	if (buttonName == "ok") m_parentalGateway->OpenParentalGateway();
	else Hide();
}

void RateGameManager::OnConfirmRateGame() {
	KesEngine::OpenURLiOS(m_url);
	Hide();
}

COMPONENT(RateGameManager)

} // namespace Kestrane::RateGameSystem
