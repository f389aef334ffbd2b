// The camp in the hills: the tent, the sleeping bags and the fire.

#include "engine/draw.h"
#include "roleplay/characters/character.h"
#include "tests/support/room.h"

namespace CampTest {
using namespace RoomTest;

std::string Camp(const std::string& name, const std::string& at) {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Camp/)" + name + R"(", "at": )" + at + " }";
}
const std::string people = R"(, { "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] },
	{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] })";
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
std::string Picture(Room& room, const std::string& thing) {
	return room.world.Find(thing + "/Parts/Picture")->Get<SpriteRenderer>()->sprite->path;
}
bool IsPitched(Room& room) { return Picture(room, "Tent").ends_with("camp-tent"); }
bool IsAsleep(Room& room, const std::string& who) {
	return room[who].GetFblComponent<FblCharacter>()->View()->m_animationBehaviour->IsSleeping();
}

TEST_CASE("the tent stands where it's pitched, as long as somebody sleeps in it, and is carried on in its bag") {
	Room room(Camp("Tent", "[0, -4]") + people);
	float foot = room["Tent"].WorldBottomPos().y;
	room.child.Drag("Ann", "Tent"); // a bag has no room
	CHECK(PlaceOf(room, "Ann") == "FloorSurface");
	room.Drop("Ann", {-8, -2});
	for (int i = 0; i < 3; i++) room.child.Tap("Tent"), room.world.Run(2); // neither sinks nor wanders
	REQUIRE(IsPitched(room));
	CHECK(room["Tent"].WorldBottomPos().y == doctest::Approx(foot).epsilon(0.01));

	room.Drop("Ann", room["Tent"].Object().Position().XY() - Vector2{0, 1.5f});
	REQUIRE(IsAsleep(room, "Ann"));
	room.child.Tap("Tent/Parts");
	room.world.Run(1);
	CHECK(IsPitched(room));
	room.Drop("Ann", {-8, -2});
	room.child.Tap("Tent");
	room.world.Run(2);
	CHECK_FALSE(IsPitched(room));
	room.Drop("Tent", {6, -4});
	CHECK(room["Tent"].Object().Position().x == doctest::Approx(6).epsilon(0.05));
}

TEST_CASE("two sleep in the tent, one on the ground and one in the hammock") {
	for (List order : {List{"Ann", "Tim"}, List{"Tim", "Ann"}}) {
		CAPTURE(order[0]);
		Room room(Camp("Tent", "[0, -4]") + people);
		room.child.Tap("Tent");
		room.world.Run(2);
		for (auto& who : order) room.child.Drag(who, "Tent"), room.world.Run(1);
		CHECK(IsAsleep(room, "Ann"));
		CHECK(IsAsleep(room, "Tim"));
		CHECK(PlaceOf(room, "Ann") != PlaceOf(room, "Tim"));
	}
}

TEST_CASE("whoever gets a sleeping bag over them sleeps until it's taken off") {
	Room room(Camp("SleepingBagFox", "[0, -4]") + people);
	for (const char* who : {"Ann", "Tim"}) {
		CAPTURE(who);
		room.child.Drag("SleepingBagFox", std::string(who) + "/Parts/OuterBodyCollider", PlayScript::End::OwnMiddle);
		room.world.Run(1);
		REQUIRE(PlaceOf(room, "SleepingBagFox") == "OuterBodyCollider");
		CHECK(Picture(room, "SleepingBagFox").ends_with("-open"));
		CHECK(IsAsleep(room, who));
		CHECK(room["SleepingBagFox"].RootTransform().LocalScale().x ==
			doctest::Approx(who == std::string("Ann") ? 1 : 0.7f));
		room.Drop("SleepingBagFox", {0, -4});
		CHECK_FALSE(IsAsleep(room, who));
		CHECK_FALSE(Picture(room, "SleepingBagFox").ends_with("-open"));
		CHECK(room["SleepingBagFox"].RootTransform().LocalScale().x == doctest::Approx(1));
	}
}

TEST_CASE("a harmonica sounds at somebody's mouth, and is left in their hand") {
	Room room(R"({ "name": "Harmonica", "like": "Prefabs/Moves/Blow", "at": [0, -4], "Moves": { "sound": "tone_6" },
		"Movable": { "picture": "Sprites/Camp/harmonica", "type": ["Toy"], "touches": ["MouthEat"] } })" +
		people);
	room.Sounds();
	room.child.Drag("Harmonica", "Tim/Parts/Head/MouthEat");
	CHECK(room.Sounds().find("tone_6") != std::string::npos);
	room.world.Run(1);
	CHECK(PlaceOf(room, "Harmonica").starts_with("Hand"));
}

TEST_CASE("only a burning fire toasts, and toys stay out of it") {
	Room room(Camp("CampFire", "[0, -2.5]") + people + "," + Thing("Ball", "[3, -3.5]") +
		R"(, { "name": "Stick", "like": "Prefabs/Objects/Foods/MarshmallowStick", "at": [6, -3.5] })");
	auto inFire = [&] {
		List there = room.On("CampFire/CookerSurfacePart");
		return there.size() == 1 ? Picture(room, there[0]) : "";
	};
	CHECK(room.Sfx().IsSoundPlaying("fire_place")); // it burns from the start
	room.child.Tap("CampFire");
	CHECK_FALSE(room.Sfx().IsSoundPlaying("fire_place"));
	room.Drop("Stick", {-1.2f, -2.5f});
	room.child.Drag("Ball", "CampFire"), room.child.Drag("Tim", "CampFire");
	room.world.Run(1);
	CHECK(inFire().ends_with("marshmallow-stick"));
	room.Drop("Tim", {8, -2.5f}), room.Drop("Ball", {5, -4}); // out of the way
	room.child.Tap("CampFire/Parts/Front");
	room.world.Run(1);
	CHECK(inFire().ends_with("-toasted"));
}

TEST_CASE("a pitched tent is found as it was left, with what lies in it") {
	Room room("");
	room.Enter("natural3");
	room.child.Tap("nt3Tent");
	room.world.Run(2);
	room.child.Drag("nt3Camera", "nt3Tent");
	room.world.Run(1);
	room.Leave();
	room.Enter("natural3");
	CHECK(Picture(room, "nt3Tent").ends_with("camp-tent"));
	CHECK(room.On("nt3Tent/Inside") == List{"nt3Camera"});
	room.child.Tap("nt3Tent/Parts");
	CHECK(Picture(room, "nt3Tent").ends_with("camp-tent"));
}

TEST_CASE("one firefly lives in the jar, and goes where the jar goes") {
	Room room(Camp("FireflyJar", "[0, -3]") + R"(, { "name": "Air", "Fixture": { "visible": false },
		"Places": { "parts": [{ "name": "ButterflyPlace", "at": [0, 2], "size": [16, 6] }] }, "children": [
			{ "name": "ButterflyPlace", "children": [)" +
		Camp("Firefly", "[-5, 0]") +
		R"(, { "name": "Firefly2", "like": "Prefabs/Objects/Camp/Firefly", "at": [5, 0] }] }] })");
	for (const char* firefly : {"Firefly", "Firefly2"}) room.Drop(firefly, room["FireflyJar"].RootTransform().Pos());
	room.Drop("FireflyJar", {6, -3});
	room.world.Run(1);
	CHECK(room.On("FireflyJar/ButterflyPlaceInJar") == List{"Firefly"});
	CHECK(room["Firefly"].RootTransform().X() == doctest::Approx(6).epsilon(0.05));
}

} // namespace CampTest
