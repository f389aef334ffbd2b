#include "unused/views.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "game.h"
#include <doctest/doctest.h>

using namespace Kestrane;

namespace ViewsTest {

struct Listener : Referable, IViewListener {
	std::string heard;
	void OnChangeVisibility(const std::string& viewId, ViewState state) override {
		static const char* const names[] = {"+", "!", "-", "."}; // will and did appear, will and did disappear
		heard += viewId + names[int(state)] + " ";
	}
	std::string Heard() { return std::exchange(heard, {}); }
};

// Three screens; those named shop and map take half a second to come and to go.
struct Screens {
	World world;
	CScreenManager* manager;
	Listener listener;

	explicit Screens(const std::string& settings) {
		ForgetProblems();
		RegisterGame();
		std::string fade = R"("TweenFade": { "m_tweenData": { "m_id": "OnShowScreen" }, "m_type": "CanvasGroup",
				"m_fadeData": [ { "m_alpha": 1, "m_tween": { "m_duration": 0.5 } } ] },
			"TweenFade 2": { "m_tweenData": { "m_id": "onhidescreen" }, "m_type": "CanvasGroup",
				"m_fadeData": [ { "m_alpha": 0, "m_tween": { "m_duration": 0.5 } } ] } })";
		AddTextResource("Scenes/screens",
			R"({ "children": [
			{ "name": "SceneStarter", "SceneStarter": { "m_sceneControllerObjs": ["Screens"] }, "children": [
				{ "name": "Screens", "CScreenManager": { "m_viewComponents": ["shop", "map", "plain"])" +
				settings + R"( }, "children": [
					{ "name": "shop", "CScreen": { "m_data": { "m_viewId": "shop", "m_isDefault": true } }, )" +
				fade + R"(,
					{ "name": "map", "CScreen": { "m_data": { "m_viewId": "map" } }, )" +
				fade + R"(,
					{ "name": "plain", "CScreen": { "m_data": { "m_viewId": "plain" } } } ] } ] } ] })");
		world.LoadScene("screens");
		world.Step();
		manager = world.Top().GetBelow<CScreenManager>();
		manager->AddScreenListener(listener);
		world.Run(1);
		listener.Heard();
	}
	std::string Shown() {
		std::string names;
		for (auto& screen : manager->Object().Children())
			if (screen->IsSelfActive()) names += screen->name + " ";
		return names;
	}
};

} // namespace ViewsTest
using namespace ViewsTest;

TEST_CASE("one screen takes the place of another") {
	Screens screens("");
	CHECK(screens.Shown() == "shop ");
	screens.manager->Called("ShowScreen", "map");
	CHECK(screens.listener.Heard() == "shop- map+ ");
	CHECK(screens.Shown() == "shop map ");
	screens.manager->ShowScreen("plain", true); // refused: it is still changing
	screens.world.Run(1);
	CHECK(screens.listener.Heard() == "shop. map! ");
	CHECK(screens.Shown() == "map ");

	screens.manager->ShowScreen("nowhere", true);
	screens.manager->ShowScreen("shop", false);
	CHECK(screens.Shown() == "map ");
	screens.manager->ShowScreen("plain", true); // without tweens it is there at once, and says nothing
	screens.world.Run(1);
	CHECK(screens.listener.Heard() == "map- map. ");
	CHECK(screens.Shown() == "plain ");
	CHECK(Problems().empty());
}

TEST_CASE("stackable screens come and go by themselves") {
	Screens screens(R"(, "m_isStackable": true)");
	screens.manager->ShowScreen("map", true);
	screens.manager->ShowScreen("plain", true);
	CHECK(screens.Shown() == "shop map plain ");
	screens.manager->ShowScreen("shop", false);
	screens.world.Run(1);
	CHECK(screens.Shown() == "map plain ");
}
