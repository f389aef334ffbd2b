/*
 * Loads one table of texts per listed language and puts the looked-up texts into the components
 * that show them. The manager holds the tables and the current language; a scene's own manager
 * collects the texts below its root and registers as listener. A change of language goes to that
 * listener for the scene and directly to the texts on the engine's object, which outlive scenes.
 */
#include "framework/localization.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "framework/cjson.h"

namespace Kestrane {

const std::map<LocaleCode, std::string> LocaleConstant::LocaleStrings = {
	{LocaleCode::en, "English"},
	{LocaleCode::es, "español"},
	{LocaleCode::it, "italiano"},
	{LocaleCode::nl, "Nederlands"},
	{LocaleCode::de, "Deutsche"},
	{LocaleCode::ch, "中文"},
	{LocaleCode::jp, "日本語"},
	{LocaleCode::fr, "français"},
	{LocaleCode::ru, "ру\u0301сский"},
	{LocaleCode::pt, "Portuguese"},
	{LocaleCode::sv, "Swedish"},
	{LocaleCode::ar, "عربى"},
};

// ---- The tables

void LocalizationManager::Authored(Fields& f) {
	f("m_languages", m_languages);
	f("m_path", m_path);
	f("m_prefix", m_prefix);
	f("m_defaultLanguage", m_defaultLanguage);
	f("m_lang", m_lang);
}

void LocalizationManager::InitSystem() {
	for (auto& language : m_languages) {
		// The enum value is the index into the names, so both must keep the same order. A language
		// whose file doesn't load simply gets no table.
		std::string code = NamesOf(language.m_code)[size_t(language.m_code)];
		if (auto table = LoadText(m_path + "/" + m_prefix + code)) m_localizedTexts[code] = CJson::Deserialize(*table);
	}
}

// A listener set before this call is dropped, so a scene has to register after it.
void LocalizationManager::OnChangeScene(int) { m_listener = nullptr; }

void LocalizationManager::SetLang(const std::string& code) {
	// Stored before the listener is told, since the listener looks its texts up in m_lang again.
	m_lang = code;
	if (m_listener) m_listener->OnChangeLanguage(code);
	if (KesEngine::Instance()) Translate(KesEngine::Instance()->Object()); // what comes before every scene
}

std::string LocalizationManager::GetLocalizedText(const std::string& textId) const {
	// A language without a table ends here. The fallback below only fills single ids that a loaded
	// table lacks: with "nl" loaded, an id missing there is looked up in the default language.
	if (textId.empty() || !m_localizedTexts.contains(m_lang)) return LocaleConstant::NotFoundLocaleText;
	for (auto& code : {m_lang, m_defaultLanguage}) {
		auto table = m_localizedTexts.find(code);
		if (table == m_localizedTexts.end()) continue;
		if (auto* text = table->second.Find(textId)) return *text;
	}
	return LocaleConstant::NotFoundLocaleText;
}

void LocalizationManager::Translate(const SceneObject& root) const {
	for (auto* text : root.GetAllBelow<ILocaleText>()) text->SetLocText(GetLocalizedText(text->LocId()));
}

COMPONENT(LocalizationManager)

// ---- A text

void LocaleText::Authored(Fields& f) {
	f("m_text", m_text);
	f("m_textId", m_textId);
}

void LocaleText::SetLocText(const std::string& text) {
	if (!m_text) return;
	m_text->text = text;
	// The text also learns its language, and it is asked from the engine because this component
	// keeps no link to the manager.
	auto* manager = KesEngine::Instance() ? KesEngine::Instance()->GetSystem<LocalizationManager>() : nullptr;
	if (manager) m_text->language = manager->Lang();
}

COMPONENT(LocaleText)

// ---- The texts of a scene

void LocaleSceneManager::Authored(Fields& f) { f("m_root", m_root); }

void LocaleSceneManager::StartSceneController(ISceneStarter& sceneStarter) {
	if (sceneStarter.Engine()) m_localeManager = sceneStarter.Engine()->GetSystem<LocalizationManager>();
	if (!m_localeManager || !m_root) return;
	m_localeManager->SetListener(this);
	// Collected once: a text put below the root later isn't in the set and needs Translate or its
	// own SetLocText.
	for (auto* text : m_root->GetAllBelow<ILocaleText>()) m_localeTexts.Add(text);
	ApplyTexts();
}

void LocaleSceneManager::OnChangeLanguage(const std::string&) { ApplyTexts(); }

// Arabic needs nothing special here: who draws a text also joins and orders its letters, line by line.
void LocaleSceneManager::ApplyTexts() {
	// The set keeps Refs, so a text destroyed since the start is passed over. A manager must be
	// there; StartSceneController registers the listener only after checking that.
	for (auto& text : m_localeTexts)
		if (text) text->SetLocText(m_localeManager->GetLocalizedText(text->LocId()));
}

void LocaleSceneManager::Show(bool flag) {
	if (m_localeManager) m_localeManager->Show(flag);
}

COMPONENT(LocaleSceneManager)

} // namespace Kestrane
