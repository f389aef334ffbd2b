// The machines of the test room, played as a child does.

#include "engine/particles.h"
#include "engine/resources.h"
#include "props/home/door.h"
#include "roleplay/model/prefab_path.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace RoomTest;

TEST_CASE("a bell is heard by its family, and its sister is deaf while it rings") {
	Room room(Thing("Bells", "[0, 2]", R"(, "Ear": {}, "children": [ { "name": "Bell1", "Ear": {} },
		{ "name": "Bell2", "Ear": {}, "children": [ { "name": "Bead", "Ear": {} } ] } ])"));
	room.child.Tap("Bell1");
	CHECK(heard ==
		List{"Bells Sibling ev_ring", "Bell1 Internal ev_ring", "Bell2 Sibling ev_ring", "Bead Global ev_ring"});
	heard.clear();
	room.child.Tap("Bell2");
	CHECK(heard == List());
	room.world.Run(0.5f);
	room.child.Tap("Bell2");
	CHECK(heard.size() == 4);

	heard.clear();
	room.Send("Bells", "ev_x");
	CHECK(heard == List{"Bells Internal ev_x", "Bell1 Sibling ev_x", "Bell2 Sibling ev_x", "Bead Global ev_x"});
}

TEST_CASE("each button of the board answers for itself") {
	Room room(Thing("Board", "[0, 1]"));
	room.Sounds();
	struct {
		std::string button, sounds; // of two quick taps: some are busy then
	} buttons[] = {{"Cycle", "pop cling"}, {"Toggle", "tw_true"}, {"Wobble", "boing"}, {"Pictures", "button button"},
		{"Nod", "cute_button"}, {"Sounds", "boing boing puff puff"}, {"Burst", "bath_shower"}, {"Jump", "bubble"},
		{"Spray", "sink"}, {"Cannon", "fan"}};
	for (auto& [button, sounds] : buttons) {
		CAPTURE(button);
		room.child.Tap(button);
		room.child.Tap(button);
		room.world.Run(0.7f);
		CHECK(room.Sounds() == sounds);
	}
	room.child.Hold("Toggle", 0.3f); // too long for a tap
	CHECK(room.Sounds() == "");
	room.child.Hold("Toggle", 0.2f);
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "tw_false");
}

TEST_CASE("the board's first button sends its events in turn") {
	Room room(Thing("Board", "[0, 1]", R"(, "Ear": {})"));
	CHECK(heard == List{"Board Internal ev_start"});
	CHECK(room["Board"].Tweener().IsTweenPlaying("tw_auto_shake"));
	std::string events; // an answer is heard before the rest of the object hears what it answers
	heard.clear();
	for (int tap = 0; tap < 7; tap++) room.child.Tap("Cycle");
	for (auto& event : heard)
		if (event.find("ev_back") == std::string::npos && event.find("Flap") == std::string::npos)
			events += event.substr(event.rfind('_') + 1) + " ";
	CHECK(events == "a b c a b c full a ");
	CHECK(room["Board"].GetFblComponent<FblDoor>()->m_doorDatas[0].m_isOpen);
}

TEST_CASE("a lid hides the chest's place until it's lifted") {
	Room room(Thing("Chest", "[0, 2]") + "," + Thing("ToyA", "[-3, -3.7]") + "," + Thing("ToyB", "[3, -3.7]"));
	auto drop = [&](const char* toy) {
		room.child.Drag(toy, "ChestPlace", PlayScript::End::OwnMiddle);
		room.world.Run(1.5f);
		return room.On("ChestPlace").size();
	};
	CHECK(drop("ToyA") == 0);
	room.Send("Floor", "ev_open");
	CHECK_FALSE(room["Lid"].Object().IsActive());
	CHECK(drop("ToyA") == 1);
	room.Send("Floor", "ev_cover");
	CHECK(room["Lid"].Object().IsActive());
	CHECK(drop("ToyB") == 1);
	room.Send("Floor", "ev_open");
	room.Send("Floor", "ev_lock");
	CHECK(drop("ToyB") == 1);
	room.Send("Floor", "ev_unlock");
	CHECK(drop("ToyB") == 2);
	room.Send("Floor", "ev_flush");
	CHECK(room.On("ChestPlace") == List());
	CHECK(room["ToyA"].Trashed);
}

TEST_CASE("a tap turns the crate into a chick, and what lay on it falls") {
	Room room(Thing("Crate", "[0, -3]",
		R"(, "children": [ { "name": "CrateTop", "children": [)" + Thing("ToyA", "[0, 0.35]") + "] } ]"));
	CHECK(room.On("CrateTop") == List{"ToyA"});
	FblObject& crate = room["Crate"];
	room.Sounds();
	room.child.Tap("Crate");
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "puffsmoke puff");
	CHECK(crate.Trashed);
	room.world.Run(2);
	REQUIRE(crate.PuffInto.size() == 1);
	CHECK(room.On("FloorSurface").size() == 2);
	CHECK(room["ToyA"].Object().Position().y == doctest::Approx(-3.7));
	CHECK(room[crate.PuffInto[0]].Object().Position().y == doctest::Approx(-3.7));
	CHECK_FALSE(room.world.Find("Particle"));
}

TEST_CASE("a coin in the slot brings a ball after a moment") {
	Room room(Thing("Dropper", "[-3, 0]") + "," + Thing("Coin", "[-5, -3.8]"));
	room.child.Drag("Coin", "CoinSlot", PlayScript::End::OwnMiddle);
	room.world.Run(1.3f);
	CHECK(room.On("Tray") == List());
	room.world.Run(0.3f);
	CHECK(room.On("CoinSlot") == List{"Coin"});
	CHECK(room.On("Tray") == List{"DropperBall1"});
	CHECK(room["DropperBall1"].Object().IsActive());
}

TEST_CASE("a ball appears, with its smoke, above the coin that lies on the tray") {
	Room room(Thing("Dropper", "[0, 0]", R"(, "FblDragDropSpawner": { "m_spawnUsingSurface": true })") + "," +
		Thing("Coin", "[-5, -3.8]") + "," + Thing("ToyA", "[5, -3.7]"));
	room.child.Drag("ToyA", "640,400");
	room.world.Run(3);
	CHECK(room.On("Dropper/Tray") == List{"ToyA"});
	room.child.Drag("Coin", "675,400");
	while (!room["DropperBall1"].Object().IsActive() && room.world.time < 15) room.world.Step();
	float x = room["Coin"].Object().Position().x;
	CHECK(x > 0.2f);
	CHECK(room["DropperBall1"].Object().Position().x == doctest::Approx(x));
	REQUIRE(room.world.Find("Particle"));
	CHECK(room.world.Find("Particle")->Position().x == doctest::Approx(x));
}

TEST_CASE("a ball falls through the basket, and then the next one does") {
	Room room(R"({ "name": "Ring", "like": "Prefabs/Objects/Gym/BasketRing", "at": [1, 2] })"
			  "," +
		Thing("Ball", "[-5, -3.7]") + "," + Thing("ToyA", "[5, -3.7]"));
	for (const char* thing : {"Ball", "ToyA"}) {
		room.child.Drag(thing, "BallRingPlace", PlayScript::End::OwnMiddle);
		CHECK(room.On("BallRingPlace") == List{thing});
		room.world.Run(2.5f);
		CHECK(room.On("BallRingPlace") == List());
		CHECK(room[thing].Object().Position().x == doctest::Approx(1).epsilon(0.05));
		CHECK(room[thing].Object().Position().y < -2);
		room.Drop(thing, {-5, -3.7f}); // or the next one comes to lie beside it
	}
}

TEST_CASE("the swallower gives a ball for what it got, not for what only passed by") {
	Room room(Thing("Swallower", "[3, 0]") + "," + Thing("Coin", "[5, -3.8]", R"(, "Ear": {})"));
	room.child.Drag("Coin", "700,72"); // right across its mouth
	CHECK(std::ranges::count(heard, "Coin Internal ev_coin_mouth_drag") == 1);
	room.world.Run(2);
	room.child.Tap("Give");
	CHECK(room.On("Tray") == List());

	room.child.Drag("Coin", "CoinMouth", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(room["Coin"].Trashed);
	CHECK(room["Swallower"].Tweener().IsTweenPlaying("tw_idle"));
	room.child.Tap("Give");
	room.child.Tap("Give");
	CHECK(room.On("Tray") == List{"SwallowerBall1"});
	CHECK_FALSE(room["Swallower"].Tweener().IsTweenPlaying("tw_idle"));
}

TEST_CASE("a machine that has nothing left eats coins and food all the same") {
	const struct {
		std::string machine, mouth, food, empty;
	} cases[] = {
		{"Test/Swallower", "CoinMouth", "Test/Coin",
			R"("FblDragDropTapSpawner": { "m_spawnerDataList": [{ "m_id": "ball", "m_gameObjectPool": "Parts" }] })"},
		{"Market/DrinksPenguin", "GachaCoinPlaceCollider", "Market/CoinGold",
			R"("FblVendingMachinceWithCoin": { "m_drinks": [] })"},
		{"Market/HungryHippo", "HippoIntakePlace", "Foods/Apple", R"("FblPelletMachine": { "m_pool": "Parts" })"},
		{"Arcade/CapsuleMachine", "GachaCoinPlaceCollider", "Market/CoinGold",
			R"("FblGachaMachine": { "m_poolObject": "Parts" })"},
	};
	for (auto& [machine, mouth, food, empty] : cases) {
		CAPTURE(machine);
		Room room(R"({ "name": "Machine", "like": "Prefabs/Objects/)" + machine + R"(", "at": [3, 0], )" + empty +
			R"( }, { "name": "CoinFood", "like": "Prefabs/Objects/)" + food + R"(", "at": [-5, -3.8] })");
		room.child.Drag("CoinFood", "Machine/" + mouth, PlayScript::End::OwnMiddle);
		room.world.Run(1);
		CHECK(room["CoinFood"].Trashed);
	}
}

TEST_CASE("the picture machine makes what it shows, twice") {
	Room room(Thing("Vendor", "[0, 0]"));
	room.child.Tap("Previous");
	room.child.Tap("Make");
	room.child.Tap("Next");
	room.child.Tap("Next");
	room.child.Tap("Make");
	room.world.Run(0.1f);
	room.Sounds();
	room.child.Tap("Make");
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "block");
	List made;
	for (auto& toy : room.On("Vendor/Tray")) made.push_back(room[toy].Object().Get<PrefabPath>()->m_path);
	CHECK(made == List{"Test/ToyB", "Test/ToyC"}); // the first one has hopped aside
}

TEST_CASE("a bag lets out what it holds, a dispenser never runs dry") {
	Room room(Thing("GrabBag", "[-3, -3.5]") + "," + Thing("Dispenser", "[3, -1]"));
	for (int left : {1, 0, 0}) {
		room.child.Tap("GrabBag");
		room.world.Run(2);
		CHECK(room.On("Stock").size() == left);
	}
	CHECK(room.On("FloorSurface").size() == 2);
	room.child.Drag("Dispenser", "640,360");
	room.world.Run(2);
	List lying = room.On("FloorSurface");
	auto pulled = std::ranges::find_if(lying, [](auto& name) { return name.starts_with("New"); });
	REQUIRE(pulled != lying.end());
	CHECK(lying.size() == 3);
	CHECK(std::fabs(room[*pulled].Object().Position().x) < 0.1f);
}

TEST_CASE("what can't fall comes out of a bag onto the bag's own shelf") {
	Room room(
		R"({ "name": "Shelf", "Fixture": { "visible": false }, "Surfaces": { "parts": [ { "name": "Board", "size": [8, 0.1] } ] },
		"children": [ { "name": "Board", "children": [ { "name": "Bag", "at": [0, 0.5], "Fixture": { "tap": true },
			"FblTapToSpawnPool": { "m_pool": "Stock" }, "children": [ { "name": "Stock", "active": false, "children": [)" +
		Thing("Kite", "[0, 0]") + "] } ] } ] } ] }");
	room.child.Tap("Bag");
	CHECK(room.On("Board") == List{"Bag", "Kite"});
}

TEST_CASE("the robot wakes up when it is whole") {
	Room room(Thing("Robot", "[0, 0]", R"(, "Ear": {})") + "," + Thing("RobotHead", "[-3, -3.65]") + "," +
		Thing("RobotArm", "[3, -3.55]"));
	CHECK_FALSE(room["Robot"].Parts().TapArea()->IsEnabled());
	room.child.Drag("RobotHead", "HeadPlace", PlayScript::End::OwnMiddle);
	room.world.Run(0.5f);
	room.Sounds();
	room.child.Drag("RobotArm", "ArmPlace", PlayScript::End::OwnMiddle);
	room.world.Run(0.5f);
	CHECK(room.Sounds() == "start_drag stickable puffsmoke puff toy_sound_magical");
	CHECK(room["Robot"].Parts().TapArea()->IsEnabled());
	CHECK_FALSE(room["RobotHead"].Object().IsActive()); // the inner picture shows instead
	CHECK(std::ranges::count(heard, "Robot Internal ev_part_combined") == 1);
}

TEST_CASE("a robot that was whole is whole again without a word") {
	Room room(Thing("Robot", "[0, 0]", R"(, "Ear": {}, "children": [
		{ "name": "HeadPlace", "children": [ { "name": "Head", "like": "Prefabs/Objects/Test/RobotHead" } ] },
		{ "name": "ArmPlace", "children": [ { "name": "Arm", "like": "Prefabs/Objects/Test/RobotArm" } ] } ])"));
	CHECK(heard == List{"Robot Internal ev_part_combined"});
	CHECK(room.Sounds() == "");
	CHECK(room["Robot"].Parts().TapArea()->IsEnabled());
	CHECK(room["Robot"].Object().Find("Parts/Body")->IsActive());
}

TEST_CASE("a comb is heard for as long as it is held") {
	Room room(Thing("Comb", "[0, -3.85]", R"(, "Ear": {})") + "," + Thing("ToyA", "[3, -3.7]", R"(, "Ear": {})"));
	SceneObject& comb = room["Comb"].Object();
	Vector2 at = room.Game().m_mainCamera->WorldToScreen(comb.Position());
	room.world.touches.Press(at);
	room.world.Run(0.1f);
	room.world.touches.Move(at + Vector2{0, 200});
	room.world.Run(3);
	CHECK(room.Sfx().IsSoundPlaying("comb"));
	CHECK(comb.GetBelow<ParticleSystem>()->Count() > 0);
	room.world.touches.Release(at + Vector2{0, 200});
	room.world.Run(0.1f);
	CHECK_FALSE(room.Sfx().IsSoundPlaying("comb"));
	CHECK(heard == List{"start", "other Comb", "end"});
}

TEST_CASE("machines remember what they have, what they gave and what they still owe") {
	Room room("");
	AddTextResource("Locations/natural4",
		R"({ "children": [ { "name": "GameplayGroup", "children": [
		{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] } }, )" +
			Thing("Dropper", "[-8, 2]") + "," + Thing("Swallower", "[-5, 2]") + "," + Thing("Vendor", "[-1, 2]") + "," +
			Thing("Robot", "[3, 0]") + "," + Thing("GrabBag", "[6, 0]") + "," + Thing("Coin", "[-8, -3.8]") + "," +
			Thing("Bells", "[6, 3]") + "," +
			R"({ "name": "Coin2", "like": "Prefabs/Objects/Test/Coin", "at": [-5, -3.8] }, )" +
			Thing("RobotHead", "[2, -3.65]") + "," + Thing("RobotArm", "[4, -3.55]") + "] } ] }");
	room.Enter("natural4");
	auto drop = [&](const std::string& thing, const std::string& place) {
		room.child.Drag(thing, place, PlayScript::End::OwnMiddle);
		room.world.Run(2);
	};
	drop("nt4Coin", "CoinSlot");
	drop("nt4Coin2", "CoinMouth");
	drop("nt4RobotHead", "HeadPlace");
	drop("nt4RobotArm", "ArmPlace");
	room.child.Tap("Next");
	room.child.Tap("Make");
	room.child.Tap("GrabBag");
	room.world.Run(2);
	room.child.Tap("Bell1"); // leaves while the other one is deaf
	for (int visit = 0; visit < 2; visit++) {
		room.Leave();
		room.Enter("natural4");
		CHECK(room.On("Dropper/Tray") == List{"nt4DropperBall1"});
		CHECK(room.On("Dropper/Stock") == List{"nt4DropperBall2"});
		CHECK(room.On("Vendor/Tray").size() == 1);
		CHECK(room.On("GrabBag/Stock").size() == 1);
		CHECK(room["Robot"].Parts().TapArea()->IsEnabled());
		CHECK_FALSE(room["nt4RobotHead"].Object().IsActive());
		CHECK(room["Swallower"].Tweener().IsTweenPlaying("tw_idle"));
	}
	room.child.Tap("Make");
	room.child.Tap("Make");
	CHECK(room.On("Vendor/Tray").size() == 3); // it makes two with each visit
	room.child.Tap("Give");
	CHECK(room.On("Swallower/Tray") == List{"nt4SwallowerBall1"});
	room.world.Run(1.5f);
	room.Sounds();
	room.child.Tap("Bell2");
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "cling");
}
