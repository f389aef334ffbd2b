// Where a thing goes when more than one place would have it, and when its place goes away.

#include "roleplay/interaction/destruction.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace RoomTest;

static std::string Board(
	const std::string& name, const std::string& at, const std::string& places, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "at": )" + at +
		R"(, "Fixture": { "size": [0.2, 0.2] }, "Places": { "parts": [ )" + places + " ] }" + more + " }";
}

TEST_CASE("a place of low priority takes a thing only when no other does, whichever was touched first") {
	for (const char* start : {"[-4, -3.7]", "[4, -3.7]"}) {
		CAPTURE(start);
		Room room(Board("Peg", "[0.3, 2]", R"({ "name": "PegPlace" })") + "," +
			Board(
				"Low", "[-0.3, 2]", R"({ "name": "OnePlace" })", R"(, "FblPlaceCollider": { "m_lowPriority": true })") +
			"," + Thing("Ball", start));
		room.child.Drag("Ball", "Low/OnePlace", PlayScript::End::OwnMiddle);
		room.world.Run(0.5f);
		CHECK(room.On("PegPlace") == List{"Ball"});
	}
}

TEST_CASE("what still glides into its place falls when that is taken away") {
	Room room(Board("Peg", "[0, 2]", R"({ "name": "PegPlace" })") + "," + Thing("Ball", "[-4, -3.7]"));
	room.child.Drag("Ball", "Peg");
	room.world.Run(0.05f);
	REQUIRE(room.On("PegPlace") == List{"Ball"});
	room.Game().GetDestructionController().ToTrashParentOnly(room["Peg"]);
	room.world.Run(3);
	CHECK(room.On("FloorSurface") == List{"Ball"});
	CHECK(room["Ball"].RootTransform().Y() == doctest::Approx(-3.7f).epsilon(0.01));
	CHECK_FALSE(room["Ball"].IsInAction);
}
