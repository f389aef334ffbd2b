#include "framework/localization.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "framework/cjson.h"
#include "game.h"
#include <doctest/doctest.h>

using namespace Kestrane;

TEST_CASE("every language has every text") {
	auto english = CJson::Deserialize(*LoadText("locale/locale_en"));
	CHECK(!english.IsEmpty());
	for (std::string code : NamesOf(LocaleCode::en)) {
		auto table = CJson::Deserialize(*LoadText("locale/locale_" + code));
		CHECK(table.Size() == english.Size());
		for (auto& [id, text] : english)
			CHECK_MESSAGE((table.Has(id) && !table.Find(id)->empty()), code, " lacks ", id);
	}
}

TEST_CASE("texts follow the language, fall back to English and then to ??") {
	RegisterGame();
	AddTextResource("test/t_en", R"({"hello": "Hello", "only": "Only here"})");
	AddTextResource("test/t_es", R"({"hello": "Hola"})");
	AddTextResource("Test/Locale", R"({ "LocalizationManager":
		{ "m_languages": [{ "m_code": "en" }, { "m_code": "es" }], "m_path": "test", "m_prefix": "t_" } })");
	AddTextResource("Scenes/Test", R"({ "children": [
		{ "name": "Engine", "KesEngine": { "m_systemPrefabs": ["template:Test/Locale"] } },
		{ "name": "Starter", "SceneStarter": { "m_sceneControllerObjs": ["Texts"] } },
		{ "name": "Texts", "LocaleSceneManager": { "m_root": "." }, "children": [
			{ "name": "Shown", "Text": {}, "LocaleText": { "m_text": ".", "m_textId": "hello" } },
			{ "name": "Hidden", "active": false, "Text": {}, "LocaleText": { "m_text": ".", "m_textId": "hello" } }
		] }
	] })");
	World world;
	world.LoadScene("Test");
	auto* manager = KesEngine::Instance()->GetSystem<LocalizationManager>();
	auto shown = [&](const char* name) { return world.Find(name)->Get<Text>()->text; };
	CHECK(shown("Shown") == "Hello");

	struct {
		const char *language, *id, *text;
	} cases[] = {
		{"es", "hello", "Hola"},
		{"es", "only", "Only here"},
		{"es", "none", "??"},
		{"es", "", "??"},
		{"fr", "hello", "??"},
	};
	for (auto& [language, id, text] : cases) {
		manager->SetLang(language);
		CHECK(manager->GetLocalizedText(id) == text);
	}
	manager->SetLang("es");
	CHECK(shown("Shown") == "Hola");
	CHECK(shown("Hidden") == "Hola");

	world.LoadScene("Test");
	CHECK(shown("Shown") == "Hola");
}
