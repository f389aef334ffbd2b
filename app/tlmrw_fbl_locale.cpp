#include "engine/classes.h"
#include "framework/localization.h"
#include "roleplay/scene/persister.h"

namespace Tollmarrow::Fablion {

// The game's languages. Its own object is the chooser: data/Prefabs/Systems/Localization.json
class TlmrwFblLocale : public Kestrane::LocalizationManager {
	Ref<Kestrane::Fablion::FblPersister> m_settings;

public:
	void InitSystem() override {
		LocalizationManager::InitSystem();
		Show(false);
	}

	void StartSystem(Kestrane::KesEngine& engine) override {
		auto* persisters = engine.GetSystem<Kestrane::GamePersisters>();
		m_settings = persisters ? persisters->GetPersister<Kestrane::Fablion::FblPersister>() : nullptr;
		bool isChosen = m_settings && m_localizedTexts.contains(m_settings->Language());
		SetLang(isChosen ? m_settings->Language() : m_lang);
	}

	void Show(bool flag) override { Object().SetActive(flag); }

	void SetLanguage(const std::string& id) {
		SetLang(id);
		if (m_settings) m_settings->SetLanguage(id), m_settings->Save();
		Show(false);
	}

	void Called(const std::string& what, const std::string& with) override {
		if (what == "SetLanguage") SetLanguage(with);
		if (what == "Close") Show(false);
	}
};
COMPONENT(TlmrwFblLocale)

} // namespace Tollmarrow::Fablion
