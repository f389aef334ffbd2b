// The playground's coaster and its train.

#include "props/rides/path_track.h"
#include "roleplay/characters/character.h"
#include "tests/support/device.h"
#include "tests/support/room.h"

namespace TracksTest {
using namespace RoomTest;

const std::string people = R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-9, -2] },
	{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [9, -2.5] },)";
const std::string seat = "ChairPlaceColliderPart", seatForAll = "ChairPlaceColliderPartForAll";
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
Vector2 At(Room& room, const std::string& path) { return room.world.Find(path)->Position().XY(); }

TEST_CASE("at the end of its line a cart goes on, back, from the start again, or nowhere") {
	struct {
		std::string mode;
		Vector2 end;
	} cases[] = {{"Loop", {1.6f, 1.2f}}, {"PingPong", {4, 0}}, {"Teleport", {3, 0}}, {"Once", {4, 3}}};
	for (auto& [mode, end] : cases) {
		CAPTURE(mode);
		Room room(
			R"({ "name": "Track", "Fixture": { "visible": false }, "FblPathTrack": { "m_speedModifier": 0, "m_pathMode": ")" +
			mode + R"(", "m_path": [{ "node": [0, 0] }, { "node": [4, 0] }, { "node": [4, 3] }] },
			"children": [{ "name": "Cart", "scale": [-1, 1], "FblPathMover": {} }] })"); // it is drawn looking left
		room.world.Find("Track")->Get<FblPathTrack>()->SetSpeedModifier(1);
		room.world.Run(2); // 10 units
		Vector2 at = At(room, "Track/Cart");
		CHECK(at.x == doctest::Approx(end.x).epsilon(0.1));
		CHECK(at.y == doctest::Approx(end.y).epsilon(0.1));
	}
}

TEST_CASE("a cart starts where it stands, whichever way it goes") {
	for (const char* scale : {"[1, 1]", "[-1, 1]"}) { // it is drawn looking left
		CAPTURE(scale);
		Room room(R"({ "name": "Track", "Fixture": { "visible": false }, "FblPathTrack": { "m_speedModifier": 0,
			"m_pathMode": "PingPong", "m_path": [{ "node": [0, 0] }, { "node": [4, 0] }] },
			"children": [{ "name": "Cart", "at": [1, 0], "scale": )" +
			std::string(scale) + R"(, "FblPathMover": {} }] })");
		CHECK(At(room, "Track/Cart").x == doctest::Approx(1));
	}
}

TEST_CASE("what stands in front of a track's carts stays in front of them, in its own order") {
	auto piece = [](const std::string& name, int order, const std::string& more) {
		return R"({ "name": ")" + name + R"(", "SortingGroup": { "order": )" + std::to_string(order) + " }" + more +
			" }";
	};
	Room room(R"({ "name": "Track", "Fixture": { "visible": false }, "FblPathTrack": {
		"m_path": [{ "node": [0, 0] }, { "node": [4, 0] }], "m_sortParent": "Carts" }, "children": [{ "name": "Carts", "children": [)" +
		piece("Cart", 1, R"(, "FblPathTrackSortable": {}, "FblPathMover": {})") + "," + piece("Hedge", 2, "") + "," +
		piece("Tree", 3, "") + "] }] }");
	auto order = [&](const char* name) { return room.world.Find(name)->Get<SortingGroup>()->order; };
	CHECK(order("Cart") < order("Hedge"));
	CHECK(order("Hedge") < order("Tree"));
}

TEST_CASE("the lever starts and stops the coaster, and its rider never looks left") {
	Room room(people + R"({ "name": "Coaster", "like": "Prefabs/Objects/Playground/Coaster", "at": [0, 0] })");
	SceneObject& cart = *room.world.Find("Coaster/Ladybird");
	room.child.Drag("Tim", "Coaster/Ladybird/" + seat);
	REQUIRE(PlaceOf(room, "Tim") == seat);
	auto wayIn = [&](float seconds) {
		Vector2 before = cart.Position().XY();
		room.world.Run(seconds);
		return Distance(before, cart.Position().XY());
	};
	CHECK(wayIn(1) == 0);
	room.child.Tap("CoasterSwitch");
	CHECK(wayIn(1) > 1);
	bool hasTurned = false;
	for (int i = 0; i < 60; i++) {
		room.world.Run(0.1f);
		hasTurned |= cart.Scale().x < 0;
		CHECK(room["Tim"].Object().Scale().x > 0);
	}
	CHECK(hasTurned);
	room.child.Drag("CoasterSwitch", "640,700"); // a lever is pulled as well
	CHECK(wayIn(0.5f) > 0.5f);                   // it rolls to a stop
	room.world.Run(1.1f);
	CHECK(wayIn(1) == 0);
}

TEST_CASE("a skateboard and the cart share the coaster, and never touch") {
	Room room(people + R"({ "name": "Coaster", "like": "Prefabs/Objects/Playground/Coaster", "at": [0, 0] },
		{ "name": "Board", "like": "Prefabs/Objects/Playground/Skateboard", "at": [-7, -3] })");
	room.child.Drag("Tim", "Board/SurfingColliderPart");
	REQUIRE(PlaceOf(room, "Tim") == "SurfingColliderPart");
	room.child.Tap("CoasterSwitch");
	room.child.Drag("Board", "Coaster/Ladybird"); // right onto the cart
	room.world.Run(3);
	float least = 100, left = 100, right = -100;
	for (int i = 0; i < 300; i++) {
		room.world.Run(0.1f);
		Vector2 board = At(room, "Mover_Board");
		least = std::min(least, Distance(board, At(room, "Coaster/Ladybird")));
		left = std::min(left, board.x), right = std::max(right, board.x);
	}
	CHECK(least > 1.5f);
	CHECK(right - left > 7);
	CHECK(PlaceOf(room, "Tim") == "SurfingColliderPart");

	room.child.Drag("Board", "Ann/Parts/ArmRightGroup/HandRight");
	CHECK(PlaceOf(room, "Board") != "HandRightCollider"); // nobody lifts it with its rider
}

TEST_CASE("whoever gets on the push car on the rail has no hand free until they get off") {
	Room room(people + R"({ "name": "Coaster", "like": "Prefabs/Objects/Playground/Coaster", "at": [0, 0] },
		{ "name": "Car", "like": "Prefabs/Objects/Playground/PushCar", "at": [-7, -3] })");
	room.child.Drag("Car", "Coaster/PathMoverPlaceColliderPart");
	room.world.Run(1);
	room.child.Drag("Tim", "Car/ChairPlaceColliderPartForAll");
	REQUIRE(PlaceOf(room, "Tim") == "ChairPlaceColliderPartForAll");
	auto takesThings = [&] {
		auto places = room["Tim"].ComponentSystem().UnmoveCollider();
		return std::ranges::any_of(places, [](FblUnmoveCollider* place) { return place->IsAccessible(); });
	};
	CHECK_FALSE(takesThings());
	room.world.Run(0.5f);
	room.child.Drag("Tim", "60,650");
	CHECK(takesThings());
}

TEST_CASE("a skateboard left on the coaster's rail rides on tomorrow, the same way") {
	Device device;
	device.StartIn("Menu");
	auto enter = [&] {
		device.Persister<FblPersister>().GameSceneName = "preschool3";
		device.world->LoadScene("Gameplay");
		device.world->Run(0.1f);
	};
	const std::string cart = "Mover_ps3Skateboard";
	auto object = [&](const std::string& name) -> SceneObject& { return *device.world->Find(name); };
	auto isBackward = [&] { return object(cart).Scale().x < 0; };
	enter();
	device.Play("tap CoasterSwitch\n drag ps3Skateboard to Coaster/PathMoverPlaceColliderPart");
	for (bool wasBackward : {false, true}) { // the first time it still slides into its cart
		CAPTURE(wasBackward);
		REQUIRE(object("ps3Skateboard").Parent()->name == cart);
		for (int i = 0; i < 100 && isBackward() != wasBackward; i++) device.world->Run(0.1f);
		device.Play("background");
		enter();
		REQUIRE(object("ps3Skateboard").Parent()->name == cart);
		CHECK(isBackward() == wasBackward);
		Vector2 before = object(cart).Position().XY();
		device.world->Run(0.3f);
		CHECK(Distance(before, object(cart).Position().XY()) > 0.5f);
	}
	device.Play("drag ps3Skateboard to 640,690\n wait 1");
	CHECK(!device.world->Find(cart));
}

TEST_CASE("the train comes for a token, and people get on only while it stands") {
	Room room(people +
		R"({ "name": "PlayTrain", "like": "Prefabs/Objects/Playground/PlayTrain", "at": [0, 1], "FblTrainPlayground": { "m_button": "TrainCall" },
			"children": [{ "name": "Train", "children": [{ "name": "ChairPlaceColliderPartForAll", "children": [
				{ "name": "TrainToken", "like": "Prefabs/Objects/Playground/TrainToken" }] }] }] },
		{ "name": "TrainCall", "like": "Prefabs/Objects/Playground/TrainCall", "at": [-5, -2] })");
	SceneObject& train = *room.world.Find("PlayTrain/Train");
	const float away = train.LocalPosition().x;
	room.world.Run(0.5f);
	CHECK(PlaceOf(room, "TrainToken") == "GameSlot"); // it was left aboard
	room.Drop("TrainToken", {3, -3});
	room.child.Tap("TrainCall");
	room.world.Run(1);
	CHECK(train.LocalPosition().x == away);

	room.child.Drag("TrainToken", "TrainCall/GameSlot");
	room.world.Run(1);
	room.finger = room.OnScreen(At(room, "TrainCall/Parts/Button"));
	room.world.touches.Press(room.finger);
	room.Move({30, 0}), room.Release(); // a finger that slides a little still presses
	room.world.Run(4.2f);
	CHECK(train.LocalPosition().x == 0);
	room.child.Drag("Tim", "PlayTrain/Train/" + seatForAll);
	CHECK(PlaceOf(room, "Tim") == seatForAll);
	room.child.Drag("TrainToken", "PlayTrain/Train/" + seatForAll + "2");
	CHECK(room["TrainToken"].Object().IsBelow(train));
	room.world.Run(5);
	REQUIRE(train.LocalPosition().x > 0);
	CHECK(PlaceOf(room, "TrainToken") == "GameSlot");
	room.child.Drag("Ann", "PlayTrain/Train/" + seatForAll + "2");
	CHECK(PlaceOf(room, "Ann") != seatForAll + "2");
	room.world.Run(15);
	CHECK(train.LocalPosition().x == away);

	room.child.Tap("TrainCall");
	room.world.Run(4.2f);
	CHECK(train.LocalPosition().x == 0);
	room.Drop("Tim", {9, -2.5});
	CHECK(PlaceOf(room, "Tim") == "FloorSurface");
}

} // namespace TracksTest
