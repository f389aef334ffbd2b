#include "app/ui_button.h"
#include "engine/resources.h"
#include "roleplay/scene/gameplay_ui.h"
#include "tests/support/room.h"

using namespace RoomTest;

namespace ButtonTest {

// A location with three tabs, and a toy in its middle.
struct Tabs {
	Room room;

	Tabs()
		: room((AddTabs(), "Tabs"),
			  Thing("Ball", "[0, -3.7]") + R"(, { "name": "Listener", "FblObject": {}, "Ear": {} })") {
		room.Sounds();
		heard.clear();
	}
	static void AddTabs() {
		AddTextResource(
			"Scenes/Tabs", R"({ "like": "Scenes/Gameplay", "children": [ { "name": "GameplayUI", "children": [ {
			"name": "Tabs", "FblObject": {}, "RectTransform": { "sizeDelta": [0, 400] }, "Grid": { "columns": 0 },
			"FblUIButtonGroup": { "m_activeButton": "Hats",
				"m_onActiveEvent": [{ "m_type": "Global", "m_compareSenderType": "Contain", "m_eventId": "ev_again" }] },
			"children": [
				{ "name": "Hats", "Image": { "sprite": "Sprites/Interface/tab" }, "FblObject": {},
				  "FblUIButton": { "m_activeIndicator": "Chosen", "m_onSelectedEventTrigger": { "m_eventId": "ev_hats" } },
				  "children": [ { "name": "Chosen", "active": false, "Image": { "sprite": "Sprites/Interface/tab-chosen" } } ] },
				{ "name": "Bags", "Image": { "sprite": "Sprites/Interface/tab" }, "FblObject": {},
				  "Button": { "selected": "Sprites/Interface/tab-chosen", "squeezes": false },
				  "FblUIButton": { "m_onSelectedEventTrigger": { "m_eventId": "ev_bags" } } },
				{ "name": "Dice", "Image": { "sprite": "Sprites/Interface/ui-dice" }, "FblObject": {},
				  "FblUIButton": { "m_onSelectedEventTrigger": { "m_eventId": "ev_dice" } } }
			] } ] } ] })");
	}
	// Which tab is shown as selected.
	std::string Selected() {
		room.world.Step();
		std::string names = room.world.Find("Hats/Chosen")->IsActive() ? "Hats" : "";
		return names + (room.world.Find("Bags")->Get<Image>()->sprite->name == "tab-chosen" ? "Bags" : "");
	}
};

} // namespace ButtonTest
using namespace ButtonTest;

TEST_CASE("one button of a group is selected") {
	Tabs tabs;
	Room& room = tabs.room;
	CHECK(tabs.Selected() == "Hats");
	room.child.Tap("Bags");
	CHECK(tabs.Selected() == "Bags");
	CHECK(room.Sounds() == "ui_tap");
	room.child.Tap("Dice"); // nothing of it could show that it's selected
	CHECK(tabs.Selected() == "Bags");
	CHECK(heard == List{"Listener Global ev_bags", "Listener Global ev_dice"});
	heard.clear();
	room.Send("Ball", "ev_again");
	CHECK(heard == List{"Listener Global ev_bags", "Listener Global ev_again"});

	heard.clear();
	room.Sounds();
	room["Hats"].GetFblComponent<FblUIButton>()->SetIsActive(false);
	room.child.Tap("Hats");
	CHECK(tabs.Selected() == "Bags");
	CHECK(heard == List());
	CHECK(room.Sounds() == "");
}

TEST_CASE("a held button squeezes, and lets go in any case") {
	Tabs tabs;
	Room& room = tabs.room;
	SceneObject& dice = room["Dice"].Object();
	Vector2 finger = Camera::Main()->WorldToScreen(dice.Position());
	room.world.touches.Press(finger);
	room.world.Run(0.2f);
	CHECK(dice.LocalScale().x == doctest::Approx(0.9));
	room["Dice"].GetFblComponent<FblUIButton>()->SetIsActive(false);
	room.world.touches.Release(finger);
	room.world.Run(0.2f);
	CHECK(dice.LocalScale().x == doctest::Approx(1));
	float before = room["Ball"].Object().Position().x;
	room.child.Drag("Ball", "300,300"); // the location hears the finger again
	room.child.Wait(1);
	CHECK(room["Ball"].Object().Position().x != before);
}

TEST_CASE("a popup fades, and covers what is below it until it's gone") {
	Tabs tabs;
	World& world = tabs.room.world;
	FblPopup& popup = *tabs.room.Game().m_gameplayUI->m_popUpCommingSoon;
	auto& group = *popup.Object().Get<CanvasGroup>();
	auto covers = [&] { return world.pointer.ElementAt({640, 20}) == &popup.Object(); };
	CHECK_FALSE(covers());
	popup.Open();
	CHECK(covers());
	world.Run(0.15f);
	CHECK(group.alpha == doctest::Approx(0.5).epsilon(0.1));
	tabs.room.child.Tap("640,700"); // while it still comes
	CHECK(group.alpha < 1);
	CHECK(covers());
	world.Run(0.35f);
	CHECK(group.alpha == 0);
	CHECK_FALSE(covers());
}
