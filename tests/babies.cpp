// The scanners, and how babies come into the world.

#include "engine/draw.h"
#include "roleplay/characters/character.h"
#include "tests/support/room.h"

namespace BabiesTest {
using namespace RoomTest;

std::string Clinic(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Clinic/)" + name + R"(", "at": )" + at + more +
		" }";
}
const std::string ann = R"(, { "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] })";
const std::string ball = R"(, { "name": "Ball", "at": [8, -4], "Movable": { "size": [0.9, 0.8], "type": ["Toy"] } })";

std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
float AngleOf(Room& room, const std::string& person) { return room[person].Parts().Trans()->LocalAngle(); }
bool IsShown(Room& room, const std::string& picture) {
	return room.world.Find(picture)->Get<SpriteRenderer>()->color.a > 0.5f;
}

TEST_CASE("the whale scans people who lie in it, until the red button or whoever lifts them out stops it") {
	Room room(Clinic("WhaleScanner", "[0, 0]") + ann + ball);
	room.Drop("Ball", {0, 0});
	CHECK(PlaceOf(room, "Ball") == "FloorSurface");
	room.child.Tap("WhaleScanner/ScanButton");
	CHECK(room.Sounds().find("machine_press") == std::string::npos); // nobody is in there
	CHECK_FALSE(IsShown(room, "WhaleScanner/Light"));

	room.Drop("Ann", {0, 0});
	CHECK(PlaceOf(room, "Ann") == "Couch");
	CHECK(AngleOf(room, "Ann") == doctest::Approx(90));
	CHECK(IsShown(room, "WhaleScanner/Door"));
	for (const char* end : {"button", "lift"}) {
		CAPTURE(end);
		room.child.Tap("WhaleScanner/ScanButton");
		room.world.Run(0.5f);
		CHECK(IsShown(room, "WhaleScanner/Light"));
		if (end == std::string("button")) room.child.Tap("WhaleScanner/StopButton");
		else room.Drop("Ann", {-8, -2});
		room.world.Run(0.5f);
		CHECK_FALSE(IsShown(room, "WhaleScanner/Light"));
	}
	CHECK(AngleOf(room, "Ann") == doctest::Approx(0));
	CHECK_FALSE(IsShown(room, "WhaleScanner/Door"));
}

TEST_CASE("who was left in the whale lies there behind the shut door, and no scan runs") {
	Room room(Clinic("WhaleScanner", "[0, 0]",
		R"(, "children": [{ "name": "Couch", "children": [{ "name": "Ann", "like": "Prefabs/Objects/People/Adult" }] }])"));
	room.world.Run(0.5f);
	CHECK(AngleOf(room, "Ann") == doctest::Approx(90));
	CHECK(IsShown(room, "WhaleScanner/Door"));
	CHECK_FALSE(IsShown(room, "WhaleScanner/Light"));
	CHECK(room.Sounds().find("close_fridge") == std::string::npos);
}

TEST_CASE("the owl lets nobody go before it has looked them over") {
	Room room(Clinic("OwlScanner", "[0, -0.5]") + ann + ball);
	room.Drop("Ann", {0, -1.3f});
	CHECK(PlaceOf(room, "Ann") == "ScannerPlace");
	CHECK(IsShown(room, "OwlScanner/Light"));
	CHECK_FALSE(room["Ann"].GetFblComponent<FblDraggable>()->IsActive());
	room.Drop("Ball", room["Ann"].RootTransform().Pos()); // no hand takes it
	CHECK(PlaceOf(room, "Ball") == "FloorSurface");
	room.world.Run(3);
	CHECK_FALSE(IsShown(room, "OwlScanner/Light"));
	room.Drop("Ann", {-8, -2});
	CHECK(PlaceOf(room, "Ann") == "FloorSurface");
}

} // namespace BabiesTest
