#include "outreach/privacy_policy_manager.h"
#include "engine/classes.h"
#include "framework/localization.h"
#include "outreach/fbl_system.h"

namespace Kestrane::PrivacyPolicy {

void PrivacyPolicyPersister::Init(IDataSerializer& serializer) {
	m_serializer = &serializer;
	auto data = serializer.Load<PrivacyPolicyPersisterData>(GetPath());
	m_data = data.value_or(PrivacyPolicyPersisterData());
	if (!data) serializer.Save(m_data, GetPath());
}

void PrivacyPolicyPersister::SetAccepted() {
	m_data.m_firstStart = false;
	m_serializer->Save(m_data, GetPath());
}

COMPONENT(PrivacyPolicyPersister)

void PrivacyPolicyManager::Authored(Fields& f) {
	f("m_privacyPolicyURL", m_privacyPolicyURL), f("m_termsOfServiceURL", m_termsOfServiceURL);
	f("m_appearDelay", m_appearDelay), f("m_content", m_content);
}

void PrivacyPolicyManager::StartSystem(KesEngine& engine) {
	auto* system = engine.GetSystem<Fablion::FblSystem>();
	m_persister = engine.GetSystem<GamePersisters>()->GetPersister<PrivacyPolicyPersister>();
	bool isNeeded = system && system->m_PPTOSActive && m_persister->FirstStart();
	Object().SetActive(isNeeded);
	if (!isNeeded) return;
	m_content->alpha = 0;
	m_appearTimer.emplace(m_appearDelay);
	m_lockButton = true;
}

void PrivacyPolicyManager::UpdateSystem(float dt) {
	if (m_appearTimer && !m_appearTimer->UpdateTimer(dt)) {
		m_appearTimer.reset();
		Play("tw_appear", [] {});
	}
	if (m_tweener) m_tweener->Update(dt);
}

void PrivacyPolicyManager::Play(const std::string& tweenId, const std::function<void()>& then) {
	m_lockButton = true;
	m_tweener = std::make_unique<CTweenChainer>();
	m_tweener->Add(Object(), true);
	m_tweener->PlayOrGoOn(tweenId, [this, then] {
		m_lockButton = false;
		then();
	});
}

void PrivacyPolicyManager::Called(const std::string& what, const std::string&) {
	if (m_lockButton) return;
	if (what == "PPClick") KesEngine::OpenURLiOS(m_privacyPolicyURL);
	if (what == "TOSClick") KesEngine::OpenURLiOS(m_termsOfServiceURL);
	if (what == "LanguageClick") KesEngine::Instance()->GetSystem<LocalizationManager>()->Show(true);
	if (what == "AcceptClick") AcceptClick();
}

void PrivacyPolicyManager::AcceptClick() {
	m_persister->SetAccepted();
	Play("tw_disappear", [this] { Object().SetActive(false); });
}

COMPONENT(PrivacyPolicyManager)

} // namespace Kestrane::PrivacyPolicy
