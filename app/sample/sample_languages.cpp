#include "engine/classes.h"
#include "framework/localization.h"
#include "framework/timer.h"

namespace Tollmarrow::Fablion {

using namespace Kestrane;

// Goes through all languages.
class SampleLanguages : public Component, public ISceneController {
public:
	Ref<Text> m_name; // how the present language calls itself
	float m_seconds = 2;

	void Authored(Fields& f) override {
		f("m_name", m_name);
		f("m_seconds", m_seconds);
	}

	void StartSceneController(ISceneStarter& starter) override {
		if (!starter.Engine()) return;
		m_manager = starter.Engine()->GetSystem<LocalizationManager>();
		if (m_manager) m_before = m_manager->Lang();
		Show();
	}

	void UpdateSceneController(float dt) override {
		if (m_timer.UpdateTimer(dt)) return;
		m_timer = Timer(m_seconds);
		m_language = LocaleCode((int(m_language) + 1) % int(NamesOf(m_language).size()));
		Show();
	}

	void DestroySceneController() override {
		if (m_manager) m_manager->SetLang(m_before);
	}

private:
	void Show() {
		if (!m_manager) return;
		m_manager->SetLang(NamesOf(m_language)[size_t(m_language)]);
		if (!m_name) return;
		m_name->text = LocaleConstant::LocaleStrings.at(m_language);
		m_name->language = m_manager->Lang();
	}

	Ref<LocalizationManager> m_manager;
	std::string m_before;
	LocaleCode m_language = LocaleCode::en;
	Timer m_timer{m_seconds};
};
COMPONENT(SampleLanguages)

} // namespace Tollmarrow::Fablion
