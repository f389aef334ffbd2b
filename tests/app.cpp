/*
 * Drives the app from outside as a player would and checks where it leads, what music plays and
 * what gets saved. Game supplies small places, loads the menu and counts the loaded scenes; a
 * script, a direct call or an event then starts a journey, and the world runs for some seconds
 * until it is over. Whether something was saved is seen from the save file, and asking deletes it,
 * so a test asks once beforehand to start from nothing.
 */
#include "app/map/maps_scene.h"
#include "app/scene_tracker.h"
#include "app/scene_transition_manager.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "engine/window.h"
#include "framework/game_persisters.h"
#include "props/home/game_navigation.h"
#include "roleplay/hand/user_input_controller.h"
#include "tests/support/device.h"
#include <doctest/doctest.h>
#include <filesystem>

namespace AppTest {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// The places are registered in lower case, so Natural1 and Barn also show that the case of an id
// doesn't matter. No place is called moon, which makes the poster lead nowhere. The bus isn't set
// up for taps; it leaves on two events, one to a place and one to a scene.
const char* const Playroom = R"({ "children": [
	{ "name": "GameplayGroup" },
	{ "name": "NavigationGroup", "children": [
		{ "name": "GreenDoor", "at": [-4, 0], "Fixture": { "size": [2, 4], "tap": true },
		  "FblGameNavigation": { "m_sceneID": "Natural1" } },
		{ "name": "RedDoor", "at": [0, 0], "Fixture": { "size": [2, 4], "tap": true },
		  "FblGameNavigation": { "m_sceneID": "barn" } },
		{ "name": "Poster", "at": [4, 0], "Fixture": { "size": [2, 4], "tap": true },
		  "FblGameNavigation": { "m_sceneID": "moon" },
		  "FblBackTrackScene": { "m_backTrackSceneEv": [ { "m_eventId": "ev_back" } ], "m_defaultScene": "Other" } },
		{ "name": "Bus", "at": [8, 0], "Fixture": { "size": [2, 4] },
		  "FblGameNavigationWithEvent": { "m_sceneID": "Barn", "m_reciever": [ { "m_eventId": "ev_drive" } ] },
		  "FblNavigatorScene": { "m_navSceneEvs": [ { "m_eventId": "ev_walk", "m_sceneId": "Map" } ] } }
	] }
] })";

struct Game : Device {
	int loads = 0;

	Game() {
		AddTextResource("Locations/preschool1", Playroom);
		AddTextResource("Locations/natural1", R"({ "children": [ { "name": "GameplayGroup", "children": [
			{ "name": "WayBack", "Fixture": { "size": [2, 4], "tap": true }, "FblGameNavigation": { "m_sceneID": "preschool1" } }
		] } ] })");
		AddTextResource("Locations/barn", R"({ "children": [ { "name": "GameplayGroup" } ] })");
		world = std::make_unique<World>();
		// Hooked up before the first LoadScene, so the menu already counts as one.
		world->onSceneLoaded.push_back([this](int) { loads++; });
		world->LoadScene("Menu");
	}

	void Send(const char* from, const char* event) {
		BaseSenderEv ev(event);
		Location().BroadcastEvent(*world->Find(from)->Get<FblObject>(), ev);
	}
	std::string Place() { return Persister<FblPersister>().GameSceneName; }
	std::string Music() { return System<AudioSystem>().GetManager<BgmManager>()->CurrentBGM(); }
	// True if the file was there to delete, so one answer covers the time since the last call.
	bool SavedSinceLastAsked() { return DeleteFile("fbldata.txt"); }
	// Calls the door's OnTap directly, without a finger, so a door can be tried while the scene
	// takes no touches.
	void Open(const char* door) {
		auto* navigation = world->Find(door)->GetBelow<FblGameNavigation>();
		navigation->OnTap(*navigation->Object().GetBelow<Collider2D>());
	}
};

} // namespace AppTest
using namespace AppTest;

TEST_CASE("from the menu to the playroom, the garden and back, with the music of each") {
	Game game;
	game.world->Run(1);
	CHECK(game.Music() == "title");
	game.Play("tap SoundButton\n tap MusicButton\n wait 0.1");
	CHECK(game.world->Find("SoundButton/Off")->IsActive());
	CHECK(game.world->Find("MusicButton/Off")->IsActive());
	game.Play("tap SoundButton\n tap MusicButton\n wait 0.1");
	CHECK_FALSE(game.world->Find("SoundButton/Off")->IsActive());
	CHECK_FALSE(game.world->Find("MusicButton/Off")->IsActive());

	game.Play("leave preschool1");
	CHECK(game.Music() == "playroom");
	game.Play("tap Poster\n wait 1"); // leads to no place that there is
	CHECK(game.Place() == "preschool1");
	CHECK(game.world->Find("ComingSoon")->Get<CanvasGroup>()->alpha == 1);
	game.Play("tap ComingSoon\n wait 0.4");
	game.Play("leave natural1");
	CHECK(game.Music() == "garden");
	game.Play("leave Map");
	CHECK(game.Music() == "map");
	game.Play("leave Menu");
	CHECK(game.Music() == "title");
	// The menu counts one at the start, the way to the playroom two, as it goes through the map,
	// and the garden, the map and the menu one each.
	CHECK(game.loads == 6);
	CHECK(Problems() == std::vector<std::string>());
}

TEST_CASE("the map leads to what is built; whoever comes back from there finds it as it was, others are shown round") {
	Game game;
	std::string authored = *LoadText("Scenes/Map"), lessBuilt = authored;
	// 8 is the length of school with both its quotes. No place is called mansion, so the building
	// is shown dark and its tap brings up the notice.
	lessBuilt.replace(lessBuilt.find("\"school\""), 8, "\"mansion\"");
	lessBuilt.insert(lessBuilt.find(R"({ "like": "Prefabs/Interface/ComingSoon" })"), R"(
		{ "name": "Lock", "at": [300, -320], "RectTransform": { "sizeDelta": [60, 60] }, "Image": { "color": "#ffffff" },
		  "Button": { "press": [{ "target": "Map", "call": "SetCanInteract", "with": "false" }] } },)");
	AddTextResource("Scenes/Map", lessBuilt);
	game.Play("leave Map\n wait 4");
	auto map = [&] { return game.world->Find("Land")->Get<RectTransform>()->AnchoredPosition(); };
	Vector2 shown = map();
	CHECK(game.world->Find("School/Building")->Get<Image>()->color.r < 0.5f);
	game.Play("tap School\n wait 1");
	CHECK(game.world->Find("ComingSoon")->Get<CanvasGroup>()->alpha == 1);
	game.Play("tap ComingSoon\n wait 1\n drag Garden to 900,300\n wait 1"); // a drag on a house scrolls, too
	Vector2 left = map();
	CHECK(left != shown);
	game.Play("tap Garden");
	// A second finger on the barn, while the garden is already opening, must not change the goal.
	PointerData secondFinger{};
	game.world->Find("Barn")->Get<Tollmarrow::FablionWorld::MapsScene>()->OnPointer(secondFinger);
	game.world->Run(5);
	CHECK(game.Place() == "natural1");
	game.Play("leave preschool1\n leave Map\n wait 1");
	CHECK(map() == left);
	// These two scenes aren't places, so coming back from them shows the map round again. Dragging
	// first moves it away from `shown`, without which the check would prove nothing.
	for (const char* scene : {"CharacterCustomization", "Menu"}) {
		game.Play("drag Garden to 600,300\n wait 1\n leave " + std::string(scene) + "\n leave Map\n wait 4");
		CHECK(map() == shown);
	}
	game.Play("tap Lock\n tap Garden\n wait 4");
	CHECK(game.System<FblSceneTracker>().CurrentScene == "Map");
	// The registered text outlasts this game, so the authored map must be put back for the tests
	// that come after.
	AddTextResource("Scenes/Map", authored);
}

TEST_CASE("a second door in the same moment neither saves nor loads again") {
	Game game;
	game.Play("leave preschool1");
	game.SavedSinceLastAsked();
	game.Open("GreenDoor");
	game.Open("RedDoor");
	game.world->Run(0.3f);
	CHECK(game.SavedSinceLastAsked());
	game.Open("RedDoor");
	game.System<SceneTransition::SceneTransitionManager>().ToScene("Menu");
	game.world->Run(4);
	CHECK(game.Place() == "natural1");
	// Three loads lead to the playroom and one to the garden; neither the red door nor the menu
	// adds another.
	CHECK(game.loads == 4);
	CHECK_FALSE(game.SavedSinceLastAsked());
}

TEST_CASE("the loading picture keeps the finger from the scene below") {
	Game game;
	auto& transitions = game.System<SceneTransition::SceneTransitionManager>();
	game.Play("leave Map\n tap Playroom");
	while (game.loads < 3) game.world->Step();
	// The playroom, third after the menu and the map, is loaded by now, but the picture still
	// covers it.
	game.world->Step();
	REQUIRE(transitions.IsRunning());
	Vector2 door = Camera::Main()->WorldToScreen(game.world->Find("GreenDoor")->Position());
	auto touched = [&] {
		game.world->touches.Press(door);
		game.world->Run(0.1f);
		FblObject* object = game.Location().GetUserInputController().GetCurrentActive();
		game.world->touches.Release(door);
		game.world->Run(0.1f);
		return object ? object->Object().name : "nothing";
	};
	CHECK(touched() == "nothing");
	while (transitions.IsRunning()) game.world->Step();
	CHECK(touched() == "GreenDoor");
}

TEST_CASE("who closes the app inside a location leaves it") {
	Game game;
	game.SavedSinceLastAsked();
	game.world->PutAway();
	CHECK_FALSE(game.SavedSinceLastAsked()); // in the menu there is nothing to save
	game.Play("leave preschool1");
	game.SavedSinceLastAsked();
	game.world->PutAway();
	CHECK(game.SavedSinceLastAsked());
	game.Open("GreenDoor");
	game.world->Run(0.05f);
	game.world->PutAway(); // on the way out, but not saved yet
	CHECK(game.SavedSinceLastAsked());
}

TEST_CASE("what was played is saved once a minute, at a moment of rest; who never rests is saved after two") {
	Game game;
	auto touch = [&](float seconds, float rest) {
		game.world->touches.Press({5, 5});
		game.world->Run(seconds);
		game.world->touches.Cancel();
		game.world->Run(rest);
	};
	game.Play("leave preschool1");
	game.SavedSinceLastAsked();
	game.world->Run(61);
	CHECK_FALSE(game.SavedSinceLastAsked()); // nobody has played
	// The minute is long over, so what is lacking is rest: 1.9 seconds aren't enough, and with 0.2
	// more they are.
	touch(1, 1.9f);
	CHECK_FALSE(game.SavedSinceLastAsked());
	game.world->Run(0.2f);
	CHECK(game.SavedSinceLastAsked());
	// 59 rounds of two seconds make 118, with no rest longer than one. The touch of four brings it
	// to 122, past the two minutes, but saving waits until the finger is up.
	for (int i = 0; i < 59; i++) touch(1, 1);
	CHECK_FALSE(game.SavedSinceLastAsked());
	touch(4, 0);
	CHECK_FALSE(game.SavedSinceLastAsked()); // a finger was down
	game.world->Run(0.1f);
	CHECK(game.SavedSinceLastAsked());
}

TEST_CASE("a scene that can't be loaded leads to the menu") {
	Game game;
	WantProblem("Scenes/Nowhere");
	game.System<SceneTransition::SceneTransitionManager>().ToScene("Nowhere");
	game.world->Run(4);
	CHECK(game.world->SceneIndex() == 0);
	CHECK(game.loads == 2);
	CHECK_FALSE(game.System<SceneTransition::SceneTransitionManager>().IsRunning());
}

TEST_CASE("a place whose pictures can't be fetched leads back to the map, as in a page") {
	Game game;
	auto& transitions = game.System<SceneTransition::SceneTransitionManager>();
	auto& loading = *transitions.Object().GetBelow<SceneTransition::SceneTransitionView>();
	loading.m_progressBar = loading.Object().GetBelow<Slider>();
	// Static, because the lambda below captures nothing and must still see them. They keep their
	// values between runs, so they are assigned separately.
	static bool isPlayroomMissing, wasMissing; // in the last picture
	isPlayroomMissing = true, wasMissing = false;
	auto play = [&](int seconds) {
		// Sets wasMissing ahead of each slice, so the files count as lacking from when the
		// playroom's door is there until it is gone.
		for (double end = game.world->time + seconds; game.world->time < end; game.world->Run(Pace::Most * StepTime))
			wasMissing = isPlayroomMissing && game.world->Find("GreenDoor");
	};
	auto waits = std::exchange(isWaitingForFiles, [] { return wasMissing; });
	// isWaitingForFiles has been replaced by now, so both hooks share one answer. They outlive
	// this test, so the old ones go back at the end.
	auto lacks = std::exchange(lacksFiles, isWaitingForFiles);

	game.Play("leave Map\n tap Playroom");
	play(12);
	// Menu, map, playroom and the map once more.
	CHECK(game.loads == 4);
	CHECK(game.System<FblSceneTracker>().CurrentScene == "Map");
	CHECK_FALSE(transitions.IsRunning());

	isPlayroomMissing = false;
	game.Play("tap Playroom");
	play(6);
	CHECK(game.Place() == "preschool1");
	CHECK_FALSE(transitions.IsRunning());
	isWaitingForFiles = waits, lacksFiles = lacks;
}

TEST_CASE("events lead to places, too, and what was played is saved") {
	Game game;
	game.Play("leave preschool1");
	game.SavedSinceLastAsked();
	game.Send("Bus", "ev_drive");
	game.world->Run(5);
	CHECK(game.Place() == "barn");
	CHECK(game.SavedSinceLastAsked());
	game.Play("leave preschool1");
	game.SavedSinceLastAsked();
	game.Send("Bus", "ev_walk");
	game.world->Run(5);
	CHECK(game.System<FblSceneTracker>().CurrentScene == "Map");
	CHECK(game.SavedSinceLastAsked());
}

// A scene without a location, such as the studio.
class Studio : public FblSceneController {
	// There is no location to report that the scene is ready, so the controller does it, after the
	// base class has started.
	void StartSceneController(ISceneStarter& starter) override {
		FblSceneController::StartSceneController(starter);
		starter.Engine()->GetSystem<SceneTransition::SceneTransitionManager>()->OnSceneReady();
	}
};
COMPONENT(Studio)

TEST_CASE("the way back leads to the scene before") {
	Game game;
	AddTextResource("Scenes/Other", R"({ "children": [
		{ "name": "Camera", "Camera": {} },
		{ "name": "SceneStarter", "SceneStarter": { "m_sceneControllerObjs": ["Studio"] } },
		{ "name": "Studio", "Studio": { "m_gameContent": "Screen" } },
		{ "name": "Screen", "Canvas": {}, "children": [ { "like": "Prefabs/Interface/BackButton" } ] }
	] })");
	auto& tracker = game.System<FblSceneTracker>();
	auto& transitions = game.System<SceneTransition::SceneTransitionManager>();

	transitions.ToScene("Other");
	game.world->Run(5);
	CHECK(tracker.LastScene == "Menu");
	game.Play("tap BackButton\n wait 5");
	CHECK(tracker.CurrentScene == "Menu");

	game.Play("leave preschool1");
	game.SavedSinceLastAsked();
	game.Send("Poster", "ev_back");
	game.world->Run(5);
	CHECK(tracker.CurrentScene == "Map");
	CHECK(game.SavedSinceLastAsked()); // what was played isn't lost

	game.Play("leave preschool1\n leave natural1\n leave preschool1");
	game.Send("Poster", "ev_back"); // from place to place there is no scene before
	game.world->Run(5);
	// With nothing to go back to, the poster's m_defaultScene applies.
	CHECK(tracker.CurrentScene == "Other");
	game.Play("tap BackButton\n wait 5");
	// A place is played in the scene called Gameplay, so both the scene and the place are checked.
	CHECK(tracker.CurrentScene == "Gameplay");
	CHECK(game.Place() == "preschool1");
}
