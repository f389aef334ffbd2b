// The beach of the lake, and its shore.

#include "tests/support/room.h"
#include <doctest/doctest.h>

namespace LakeTest {
using namespace RoomTest;

std::string ParentOf(Room& room, const std::string& name) { return room[name].Object().Parent()->name; }

TEST_CASE("what is let go on the shore's sand stays there, and what is let go above it floats") {
	Room room("");
	room.Enter("natural2");
	room.world.Run(1);
	room.Drop("nt2SandBucket", {-16.3f, -3.8f}); // its foot is half a unit lower
	CHECK(ParentOf(room, "nt2SandBucket") == "Slope");
	room.Drop("nt2SandBucket", {-16.3f, -2});
	CHECK(ParentOf(room, "nt2SandBucket") == "Water");
}

TEST_CASE("people go where the finger lets them go, though their feet hang lower: onto the jetty, into the pool") {
	for (auto [thing, surface] : {std::pair{"Jetty", "Planks"}, {"Pool", "Water"}}) {
		Room room(std::string(R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-9, -2] },
			{ "name": "It", "at": [0, -2.5], "like": "Prefabs/Objects/Lake/)") +
			thing + "\" }");
		room.child.Drag("Ann", surface);
		room.world.Run(1);
		CHECK(ParentOf(room, "Ann") == surface);
	}
}

TEST_CASE("two who are held to the same spot of a boat or blanket both sit down") {
	for (std::string seats : {"Lake/SwanBoat", "Lake/RubberBoat", "Lake/FishingBoat", "Camp/Canoe", "Garden/Blanket"}) {
		CAPTURE(seats);
		Room room(R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-9, -2] },
			{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] },
			{ "name": "It", "at": [0, -3], "like": "Prefabs/Objects/)" +
			seats + "\" }");
		for (std::string name : {"Tim", "Ann"}) {
			room.Drop(name, {-0.5f, -2});
			CHECK(ParentOf(room, name).starts_with("ChairPlaceColliderPart"));
		}
	}
}

TEST_CASE("what comes out of a bottle on the crowded jetty doesn't go overboard") {
	std::string things;
	for (std::string x : {"-3", "-2", "-1", "1", "2", "3"})
		things += R"({ "like": "Prefabs/Objects/Test/Ball", "name": "Ball)" + x + R"(", "at": [)" + x + ", 0.5] }, ";
	Room room(
		R"({ "name": "Jetty", "like": "Prefabs/Objects/Lake/Jetty", "children": [{ "name": "Planks", "children": [)" +
		things + R"({ "name": "Bottle", "like": "Prefabs/Objects/Lake/MessageBottle", "at": [0, 0.4] }] }] },
		{ "name": "Lake", "at": [0, -2], "Fixture": { "visible": false },
		  "Surfaces": { "parts": [{ "name": "Water", "size": [9, 3], "m_isWaterSurface": true }] } })");
	room.child.Tap("Bottle");
	room.world.Run(2);
	CHECK(room.On("Planks").size() == 7);
}

TEST_CASE("grown-ups and children sell ices behind the cart") {
	Room room(R"({ "name": "adult1", "like": "Prefabs/Objects/People/Adult", "at": [-9, -2] },
		{ "name": "kid1", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] },
		{ "name": "IceCreamCart", "at": [0, -2.5], "like": "Prefabs/Objects/Lake/IceCreamCart" })");
	for (auto [name, board] : {std::pair{"adult1", "Seller"}, {"kid1", "ChildSeller"}}) {
		room.Drop(name, {0, 0.5f});
		CHECK(ParentOf(room, name) == board);
		room.Drop(name, {-7, -2});
	}
}

TEST_CASE("a towel isn't rolled up over who lies on it") {
	Room room(R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-5, -2] },
		{ "name": "Towel", "at": [0, -4], "like": "Prefabs/Objects/Lake/BeachTowelSky" })");
	auto isOpen = [&] { return room["Towel"].Object().FindChild("Open")->IsActive(); };
	auto tap = [&] { room.child.Tap("Towel"), room.world.Run(1); };
	tap();
	room.child.Drag("Ann", "BedHorLeftPlaceColliderPart", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	REQUIRE(ParentOf(room, "Ann") == "BedHorLeftPlaceColliderPart");
	room.child.Tap("640,620"), room.world.Run(1); // beside her
	CHECK(isOpen());
	room.Drop("Ann", {-5, -2});
	tap();
	CHECK_FALSE(isOpen());
}

TEST_CASE("what was taken out of the chest and the cart is still out tomorrow") {
	Room room("");
	room.Enter("natural2");
	room.world.Run(1);
	CHECK(ParentOf(room, "nt2ChestCrown") == "Inside");
	CHECK(ParentOf(room, "nt2IceCreamMint") == "Cups");
	for (std::string name : {"nt2ChestCrown", "nt2IceCreamMint"}) room.Drop(name, {-20, -4.5f});
	room.Leave();
	room.Enter("natural2");
	room.world.Run(1);
	for (std::string name : {"nt2ChestCrown", "nt2IceCreamMint"}) CHECK(ParentOf(room, name) == "Sand");
}

TEST_CASE("a fish that the net has caught lies still in it, and swims again in the water") {
	Room room("");
	room.Enter("natural2");
	room.child.Drag("nt2LandingNet", "nt2Seahorse");
	room.world.Run(1);
	room.child.Drag("nt2LandingNet", "nt2LoungerSun");
	room.world.Run(1);
	List caught = room.On("nt2LandingNet/Net");
	REQUIRE(caught.size() == 1);
	auto x = [&] { return room[caught[0]].RootTransform().LocalPos().x; };
	float before = x();
	room.world.Run(4);
	CHECK(x() == before);
	room.child.Drag(caught[0], "Lake/DeepWaterPlaceColliderPart");
	room.world.Run(1);
	CHECK(ParentOf(room, caught[0]) == "DeepWaterPlaceColliderPart");
	before = x();
	room.world.Run(4);
	CHECK(x() != before);
}

TEST_CASE("fish and things go back into and onto the aquarium while its cupboard is shut") {
	Room room("");
	room.Enter("natural2");
	room.world.Run(1);
	for (std::string name : {"nt2Pufferfish", "nt2LighthouseToy"}) {
		std::string place = ParentOf(room, name);
		Vector2 home = room[name].RootTransform().Pos();
		room.Drop(name, home + Vector2{0.2f, 0.3f});
		CHECK(ParentOf(room, name) == place);
	}
}

} // namespace LakeTest
