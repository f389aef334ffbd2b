#pragma once

// The texts that the player sees, in twelve languages: tables in data/locale, one per language.

#include "engine/draw.h"
#include "framework/kes_engine.h"
#include "framework/scene_starter.h"
#include <map>

namespace Kestrane {

enum class LocaleCode { en, es, it, nl, de, ch, jp, fr, ru, pt, sv, ar };
inline std::span<const char* const> NamesOf(LocaleCode) {
	static const char* const names[] = {"en", "es", "it", "nl", "de", "ch", "jp", "fr", "ru", "pt", "sv", "ar"};
	return names;
}

struct LocaleLangData {
	LocaleCode m_code = LocaleCode::en;
	void List(Fields& f) { f("m_code", m_code); }
};

namespace LocaleConstant {
inline const std::string NotFoundLocaleText = "??";
extern const std::map<LocaleCode, std::string> LocaleStrings; // how each language calls itself
} // namespace LocaleConstant

class ILocaleListener {
public:
	virtual ~ILocaleListener() = default;
	virtual void OnChangeLanguage(const std::string& langId) = 0;
};

class LocalizationManager : public Component, public ISystem {
public:
	void InitSystem() override;
	void OnChangeScene(int index) override;
	virtual void Show(bool /*flag*/) {} // a chooser of languages, for those who have one

	const std::string& Lang() const { return m_lang; }
	void SetLang(const std::string& code);
	std::string GetLocalizedText(const std::string& textId) const; // English when the language lacks it, else "??"

	void Translate(const SceneObject& root) const; // the texts at and below it

	ILocaleListener* Listener() const { return m_listener; }
	void SetListener(ILocaleListener* listener) { m_listener = listener; } // until the next scene

	void Authored(Fields& f) override;

protected:
	std::vector<LocaleLangData> m_languages;
	std::string m_path = "locale", m_prefix = "locale_", m_defaultLanguage = "en", m_lang = "en";
	std::map<std::string, OrderedMap<std::string, std::string>> m_localizedTexts;

private:
	Ref<ILocaleListener> m_listener;
};

class ILocaleText {
public:
	virtual ~ILocaleText() = default;
	virtual std::string LocId() const = 0;
	virtual void SetLocText(const std::string& text) = 0;
};

class LocaleText : public Component, public ILocaleText {
public:
	std::string LocId() const override { return m_textId; }
	void SetLocText(const std::string& text) override;
	void Authored(Fields& f) override;

private:
	Ref<Text> m_text;
	std::string m_textId;
};

// Keeps a scene's texts in the current language.
class LocaleSceneManager : public Component, public ISceneController, public ILocaleListener {
public:
	void StartSceneController(ISceneStarter& sceneStarter) override;
	void OnChangeLanguage(const std::string& langId) override;
	void Show(bool flag); // the chooser of languages
	void Called(const std::string& what, const std::string&) override {
		if (what == "Show") Show(true);
	}
	void Authored(Fields& f) override;

private:
	void ApplyTexts();

	Ref<SceneObject> m_root;
	Ref<LocalizationManager> m_localeManager;
	OrderedSet<Ref<ILocaleText>> m_localeTexts;
};

} // namespace Kestrane
