// The playground's slides, swings, seesaw and trampoline, and the ring for balls.

#include "roleplay/characters/character.h"
#include "tests/support/device.h"
#include "tests/support/room.h"

namespace RidesTest {
using namespace RoomTest;

std::string Ride(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Playground/)" + name + R"(", "at": )" + at + more +
		" }";
}
const std::string riders = R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-9, -2] },
	{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [9, -2.5] },
	{ "name": "Bear", "at": [7, -3.5], "Movable": { "size": [0.8, 1], "type": ["Toy"] } },
	{ "name": "Dog", "at": [5.5, -3.5], "Movable": { "size": [0.8, 0.8], "type": ["Holdable"] }, "FblAnimal": {} },)";
const std::string seat = "ChairPlaceColliderPartForAll";
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
float Angle(Room& room, const std::string& path) { return std::remainder(room.world.Find(path)->LocalAngle(), 360); }
bool Sits(Room& room, const std::string& person) {
	return room[person].GetFblComponent<FblCharacter>()->CharacterController().Activity() == CharacterActivity::Sit;
}

TEST_CASE("everybody slides into the ball pit, and the slide is free again") {
	Room room(riders + Ride("BigSlide", "[0, 0]"));
	for (const char* rider : {"Ann", "Tim", "Bear", "Dog"}) {
		CAPTURE(rider);
		Vector2 top = room.world.Find("BigSlide/" + seat)->LocalPosition().XY();
		room.child.Drag(rider, "BigSlide/" + seat);
		room.world.Run(0.3f);
		CHECK(PlaceOf(room, rider) == seat);
		room.world.Run(3);
		CHECK(PlaceOf(room, rider) == "Balls");
		CHECK(Distance(room.world.Find("BigSlide/" + seat)->LocalPosition().XY(), top) < 0.01f);

		room.Drop(rider, {0.4f, 0.2f}); // halfway
		CHECK(room[rider].Object().IsBelow(*room.world.Find("BigSlide/Slope")));
		room.world.Run(2.5f);
		CHECK(PlaceOf(room, rider) == "Balls");
	}
	room.child.Drag("Tim", "BigSlide/" + seat);
	room.world.Run(0.7f);
	room.Drop("Tim", {-9, -3}); // taken off on the way
	room.world.Run(3);
	CHECK(PlaceOf(room, "Tim") == "FloorSurface");
	CHECK(Distance(room.world.Find("BigSlide/" + seat)->LocalPosition().XY(), {-2.17f, 2.3f}) < 0.01f);
}

TEST_CASE("who slides into the balls comes up beside somebody who stands before them") {
	Room room(R"({ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [9, -2.5] },)" +
		Ride("BigSlide", "[0, 0]") + R"(, { "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [3.4, -2] })");
	room.child.Drag("Tim", "BigSlide/" + seat);
	room.world.Run(3);
	CHECK(PlaceOf(room, "Tim") == "Balls");
	CHECK(std::abs(room["Tim"].RootTransform().X() - room["Ann"].RootTransform().X()) > 0.6f);
}

TEST_CASE("the elephant's mat waits below with its rider, and above without") {
	Room room(riders + Ride("ElephantSlide", "[0, -2]"));
	SceneObject& mat = *room.world.Find("ElephantSlide/" + seat);
	float top = mat.LocalPosition().y;
	room.child.Drag("Tim", "ElephantSlide/" + seat);
	room.world.Run(1.5f);
	CHECK(mat.LocalPosition().y < top - 2);
	CHECK(Sits(room, "Tim"));
	room.Take("Tim");
	CHECK(mat.LocalPosition().y == doctest::Approx(top));
	room.Carry({9, -2}), room.Release();
	room.world.Run(1);
	CHECK(!Sits(room, "Tim"));

	room.Drop("Tim", {0.9f, -2}); // onto the trunk
	room.world.Run(1.5f);
	CHECK(Sits(room, "Tim"));

	room.Drop("Ann", {0, 0}); // the next one
	room.world.Run(2);
	CHECK(Sits(room, "Ann"));
	CHECK(!Sits(room, "Tim"));
	room.Drop("Bear", {0, 0});
	room.world.Run(1);
	CHECK(Sits(room, "Ann")); // nobody gets off for a toy
}

TEST_CASE("what hops or rolls at a tap takes its rider along, and follows the finger all the same") {
	for (std::string ride : {"Hopper", "ScooterTomato"}) {
		CAPTURE(ride);
		Room room(riders + Ride(ride, "[0, -3]"));
		room.child.Drag("Tim", ride);
		room.world.Run(1);
		Vector2 before = room["Tim"].Object().Position().XY();
		room.child.Tap(ride);
		room.world.Run(0.25f);
		CHECK(Distance(room["Tim"].Object().Position().XY(), before) > 0.3f);
		room.child.Drag(ride, "Bear");
		CHECK(room[ride].RootTransform().X() > 5);
	}
}

TEST_CASE("the seesaw leans to its rider and rocks with two; the seats stay level") {
	Room room(riders + Ride("Seesaw", "[0, -2]"));
	const std::string plank = "Seesaw/Parts/Plank";
	auto goDown = [&](const char* rider, const std::string& place, float angle) {
		room.child.Drag(rider, place);
		room.world.Run(1.5f);
		CHECK(Angle(room, plank) == doctest::Approx(angle));
	};
	goDown("Ann", plank + "/Left/Seat/" + seat, 13);
	CHECK(Angle(room, plank + "/Left/Seat") == doctest::Approx(-13));
	room.Drop("Ann", {-9, -2});
	CHECK(Angle(room, plank) == doctest::Approx(13)); // and waits for the other side
	goDown("Dog", plank + "/Right/RightPlank", -13);
	CHECK(PlaceOf(room, "Dog") == "RightPlank");
	room.child.Drag("Bear", plank + "/Right/Seat/" + seat); // that side is taken
	CHECK(PlaceOf(room, "Bear") != seat);
	room.child.Drag("Tim", plank + "/Left/Seat/" + seat);
	float lowest = 99, highest = -99;
	for (int i = 0; i < 30; i++) {
		room.world.Run(0.1f);
		lowest = std::min(lowest, Angle(room, plank)), highest = std::max(highest, Angle(room, plank));
	}
	CHECK(highest - lowest > 24);
}

TEST_CASE("a swing never jerks, whoever comes and goes") {
	Room room(riders + Ride("SwingTomato", "[0, 2]"));
	const std::string swing = "SwingTomato/Parts/Seat";
	float last = 0, fastest = 0, farthest = 0;
	auto watch = [&](float seconds) {
		farthest = 0;
		for (float time = 0; time < seconds; time += 0.02f) {
			room.world.Run(0.02f);
			float angle = Angle(room, swing);
			fastest = std::max(fastest, std::abs(angle - last)), farthest = std::max(farthest, std::abs(angle));
			last = angle;
		}
	};
	auto board = [&](const char* rider) {
		room.child.Drag(rider, swing + "/" + seat);
		last = Angle(room, swing);
		REQUIRE(PlaceOf(room, rider) == seat);
	};
	board("Tim");
	watch(6);
	CHECK(farthest > 20);
	room.Drop("Tim", {9, -2.5});
	last = Angle(room, swing);
	watch(2.6f);
	board("Bear"); // while it still swings out
	watch(6);
	CHECK(farthest > 20);
	room.Take("Ann"), room.Carry({0, 0.5f}), room.Carry({-9, -2}), room.Release(); // past him
	room.world.Run(6);
	last = Angle(room, swing);
	watch(2);
	CHECK(farthest > 20);
	room.Drop("Bear", {7, -3.5});
	last = Angle(room, swing);
	watch(8);
	CHECK(std::abs(last) < 0.1f);
	CHECK(fastest < 4); // degrees in a step or two
}

TEST_CASE("a toy swings in the garden, too, until it's taken off; what is given to who swings there falls past them") {
	Room room(riders + R"({ "name": "Swing", "like": "Prefabs/Objects/Garden/Swing", "at": [0, 2.12] })");
	auto farthest = [&] {
		float angle = 0;
		for (int i = 0; i < 20; i++) room.world.Run(0.1f), angle = std::max(angle, std::abs(Angle(room, "Swing")));
		return angle;
	};
	room.child.Drag("Bear", "Swing");
	room.world.Run(3);
	CHECK(farthest() > 10);
	room.Drop("Bear", {7, -3.5});
	room.world.Run(7);
	CHECK(farthest() < 0.1f);

	room.child.Drag("Ann", "Swing");
	room.world.Run(3);
	REQUIRE(farthest() > 10);
	room.Drop("Bear", {0, -0.5f});
	room.world.Run(1);
	CHECK(PlaceOf(room, "Bear") == "FloorSurface");
}

TEST_CASE("the trampoline throws its last guest up until they are taken off") {
	Room room(riders + Ride("Trampoline", "[0, -3.2]"));
	SceneObject& sheet = *room.world.Find("Trampoline/Sheet");
	float rest = sheet.LocalPosition().y;
	auto highest = [&] {
		float top = -99;
		for (int i = 0; i < 20; i++) room.world.Run(0.05f), top = std::max(top, sheet.LocalPosition().y);
		return top - rest;
	};
	room.child.Drag("Tim", "Trampoline"); // with the feet below the sheet
	room.world.Run(0.5f);
	REQUIRE(PlaceOf(room, "Tim") == "Sheet");
	CHECK(highest() > 1.8f);
	room.Drop("Bear", {1.2f, 2});
	REQUIRE(PlaceOf(room, "Bear") == "Sheet");
	room.Drop("Tim", {9, -2.5});
	CHECK(highest() > 1.8f);
	room.Drop("Bear", {7, -3.5});
	CHECK(highest() == doctest::Approx(0));
}

TEST_CASE("a ball flies into the ring and comes down below it; big things don't fit") {
	Room room(riders + Ride("BasketballStand", "[0, 0]"));
	room.child.Drag("Bear", "BasketballStand/BallRingPlace");
	room.world.Run(0.6f);
	CHECK(PlaceOf(room, "Bear") == "InRing");
	room.child.Drag("Dog", "BasketballStand/BallRingPlace"); // one at a time
	room.world.Run(2);
	CHECK(PlaceOf(room, "Bear") == "FloorSurface");
	CHECK(PlaceOf(room, "Dog") == "FloorSurface");
	CHECK(std::abs(room["Bear"].Object().Position().x - 0.38f) < 0.1f);
}

TEST_CASE("on the next day the riders are where they were left, and nobody is stuck") {
	Device device;
	auto enter = [&] {
		device.StartIn("Gameplay");
		device.Persister<FblPersister>().GameSceneName = "preschool3";
		device.world->LoadScene("Gameplay");
		device.world->Run(0.2f);
	};
	auto object = [&](const std::string& name) -> SceneObject& { return *device.world->Find(name); };
	enter();
	const float mat = object("ps3ElephantSlide/" + seat).Position().y,
				sheet = object("ps3Trampoline/Sheet").Position().y;
	device.Play("drag ps3KiteFish to ps3Trampoline/BouncePlace");
	device.Play("drag ps3Pigeon to SwingTomato/Parts/Seat/" + seat + "\ndrag ps3Squirrel to ps3ElephantSlide/" + seat +
		"\nwait 2\ndrag ps3HelmetSky to BigSlide/" + seat + "\nwait 0.8\nbackground");
	enter();
	CHECK(object("ps3HelmetSky").Parent()->name == "Balls"); // was on the way down
	CHECK(object("ps3Pigeon").Parent()->name == seat);
	CHECK(std::abs(std::remainder(object("SwingTomato/Parts/Seat").LocalAngle(), 360)) > 15);
	CHECK(object("ps3Squirrel").Position().y < -2); // at the lower end
	for (const char* rider : {"ps3Pigeon", "ps3Squirrel", "ps3HelmetSky"}) {
		SceneObject* left = object(rider).Parent();
		device.Play("drag " + std::string(rider) + " to 150,650\nwait 1");
		CHECK(object(rider).Parent() != left);
	}
	CHECK(object("ps3ElephantSlide/" + seat).Position().y == doctest::Approx(mat)); // up again
	float lowest = sheet + 9;
	for (int step = 0; step < 60; step++) {
		device.world->Run(0.02f);
		lowest = std::min(lowest, object("ps3Trampoline/Sheet").Position().y);
	}
	CHECK(lowest == doctest::Approx(sheet).epsilon(0.05)); // it didn't climb
}

} // namespace RidesTest
