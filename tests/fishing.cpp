// The rod on the jetty: what bites, hangs on the line and is taken off it; and things let go in deep water.

#include "tests/support/room.h"
#include <doctest/doctest.h>

namespace FishingTest {
using namespace RoomTest;

const char* const rod = R"({ "name": "FishingRod", "like": "Prefabs/Objects/Lake/FishingRod", "at": [0, 1],
	"children": [{ "name": "FishingHookPlace", "children": [{ "name": "Hook", "like": "Prefabs/Objects/Lake/Hook" }] }] },
	{ "name": "HookStar", "like": "Prefabs/Objects/Lake/HookStar", "at": [-6, -3.4] })";

TEST_CASE("something bites, a tap pulls it out, and when it's taken off the line the rod is cast again") {
	Room room(rod);
	room.world.Run(1);
	room.child.Tap("FishingRod"); // nothing bites yet
	room.world.Run(1.9f);
	CHECK(room.On("FishingCaughtPlace").empty());

	for (std::string tapped : {"FishingRod", "Float", "Float"}) {
		room.world.Run(9);
		room.child.Tap(tapped);
		room.world.Run(3);
		List caught = room.On("FishingCaughtPlace");
		REQUIRE(caught.size() == 1);
		room.child.Tap("FishingRod"); // nothing more comes while it hangs there
		room.world.Run(10);
		CHECK(room.On("FishingCaughtPlace") == caught);

		room.Take(caught[0]);
		room.Carry({5, 0});
		room.Release();
		room.world.Run(1);
		CHECK(room.On("FishingCaughtPlace").empty());
		CHECK(room[caught[0]].Object().Angle() == doctest::Approx(0));
	}
}

TEST_CASE("another hook takes the first one's place") {
	Room room(rod);
	room.world.Run(1);
	CHECK(room.On("FishingHookPlace") == List{"Hook"});
	room.child.Drag("HookStar", "Hook");
	room.world.Run(2);
	CHECK(room.On("FishingHookPlace") == List{"HookStar"});
	CHECK(room["Hook"].Object().Position().y < -3); // on the floor
}

TEST_CASE("let go deep in the water, what floats rises to its surface and what is heavy sinks") {
	Room room(R"({ "name": "Lake", "Fixture": { "visible": false }, "FblLake": { "m_water": "Water" }, "Surfaces": { "parts": [
		{ "name": "Bed", "at": [0, -2.8], "size": [8, 0.2] },
		{ "name": "Water", "at": [0, -1], "size": [8, 3], "m_isWaterSurface": true, "m_hasFront": true, "m_notAccepted": ["anchor"] } ] } },)" +
		Thing("Ball", "[-6, -3.7]") + "," + Thing("Ball", "[6, -3.7]", R"(, "name": "Anchor")"));
	room.Drop("Ball", {-1, -2});
	room.Drop("Anchor", {1, -1.5f});
	room.world.Run(3);
	CHECK(room.On("Water") == List{"Ball"});
	CHECK(room["Ball"].Object().Position().y == doctest::Approx(0.5f).epsilon(0.3));
	CHECK(room.On("Bed") == List{"Anchor"});
	room.Sounds();
	room.Drop("Anchor", {1, 3});
	CHECK(room.Sounds().find("water_splash") != std::string::npos);
}

} // namespace FishingTest
