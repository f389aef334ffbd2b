// The barn's machines.

#include "engine/draw.h"
#include "framework/string_ext.h"
#include "tests/support/room.h"

namespace BarnTest {
using namespace RoomTest;

std::string Farm(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Farm/)" + name + R"(", "at": )" + at + more + " }";
}
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }

TEST_CASE("the rolling shelf shows one row, and only that takes things") {
	const char* atSecondRow = R"(, "children": [{ "name": "Parts", "children": [{ "name": "Rows", "children": [
		{ "name": "Content", "at": [0, 2.067] } ] }] }])";
	Room room(Farm("RollingShelf", "[0, 0.6]", atSecondRow) + "," + Thing("Ball", "[5, -3.7]"));
	auto height = [&] { return room.world.Find("RollingShelf/Parts/Rows/Content")->LocalPosition().y; };
	CHECK(height() == doctest::Approx(2.067f));
	for (int tap = 0; tap < 2; tap++) { // the second time it is up already
		room.child.Tap("RollingShelf/ArrowUp");
		room.world.Run(0.5f);
		CHECK(height() == 0);
	}
	room.child.Tap("RollingShelf/ArrowDown");
	room.child.Tap("RollingShelf/ArrowDown"); // while it moves
	room.world.Run(1);
	CHECK(height() == doctest::Approx(2.067f));
	room.Drop("Ball", {0, 0.7f});
	CHECK(PlaceOf(room, "Ball") == "Board2");
	room.child.Tap("RollingShelf/ArrowDown");
	room.world.Run(1);
	CHECK(!room["Ball"].Object().IsActive());
	room.child.Tap("RollingShelf/ArrowUp");
	room.world.Run(1);
	CHECK(room["Ball"].Object().IsActive());
}

TEST_CASE("the wheel turns while an animal is in it") {
	Room room(Farm("HamsterWheel", "[0, -2]") + "," + Farm("Hamster", "[5, -3.5]") + "," + Thing("Ball", "[-5, -3.7]"));
	auto turned = [&] {
		float angle = room.world.Find("HamsterWheel/Parts/Wheel")->LocalAngle();
		room.world.Run(0.1f);
		return room.world.Find("HamsterWheel/Parts/Wheel")->LocalAngle() != angle;
	};
	room.Drop("Ball", {0, -1.5f});
	CHECK(PlaceOf(room, "Ball") != "Run");
	room.Drop("Hamster", {0, -1.7f});
	REQUIRE(PlaceOf(room, "Hamster") == "Run");
	CHECK(turned());
	room.Drop("Hamster", {5, -3.5f});
	room.world.Run(3);
	CHECK(!turned());
}

TEST_CASE("what the card asks for becomes feed, once all of it is in") {
	auto food = [](const std::string& name, float x) {
		return R"(, { "name": ")" + name + R"(", "like": "Prefabs/Objects/Farm/)" + name + R"(", "at": [)" +
			std::to_string(x) + ", -3.5] }";
	};
	Room room(Farm("FeedMachine", "[0, 0.6]") + food("HayBale", -8) + food("Clover", 5) + food("Beetroot", 9) +
		R"(, { "name": "Corn", "like": "Prefabs/Objects/Foods/Corn", "at": [7, -3.5] })");
	auto mark = [&](int i) {
		return room.world.Find("FeedMachine/Parts/Cards/CardCow/Mark" + std::to_string(i))
			->Get<SpriteRenderer>()
			->color.a;
	};
	auto feed = [&](const std::string& thing) {
		room.Drop(thing, {0, 3.2f});
		room.world.Run(1);
	};
	feed("Beetroot"); // swallowed, though nobody asked for it
	CHECK(PlaceOf(room, "Beetroot") == "TrashedPool");
	CHECK(mark(1) + mark(2) + mark(3) == 0);
	feed("Clover");
	CHECK(mark(2) == 1);
	feed("HayBale");
	CHECK(room.On("FeedMachine/Outlet").empty());
	feed("Corn");
	CHECK(room.On("FeedMachine/Outlet") == List{"FeedCow1"});
	CHECK(mark(1) + mark(2) + mark(3) == 0);

	room.child.Tap("FeedMachine/ButtonLeft"); // the last card
	room.child.Tap("FeedMachine/ButtonFeed");
	room.world.Run(1);
	CHECK(room.On("FeedMachine/Outlet") == List{"FeedHen1"}); // what stood there makes room
}

TEST_CASE("who sits on the hay isn't eaten with it") {
	Room room(Farm("Cow", "[4, -3]") + "," + Farm("HayBale", "[-6, -3.9]") + "," + Farm("Hamster", "[0, -4]"));
	room.Drop("Hamster", {-6, -2});
	REQUIRE(PlaceOf(room, "Hamster") == "Top");
	room.child.Drag("HayBale", "Cow/Parts/MouthEat", PlayScript::End::OwnMiddle);
	room.world.Run(3);
	CHECK(PlaceOf(room, "HayBale") == "TrashedPool");
	CHECK(room.On("FloorSurface") == List{"Hamster"});
}

TEST_CASE("a scoop takes up the oats that it's carried over, one load at a time") {
	Room room(Farm("Oats", "[4, -3.7]") + "," + Farm("Hay", "[7, -3.7]") + "," + Farm("FeedScoop", "[-4, -3.7]"));
	room.Drop("FeedScoop", {4, -3.7f});
	room.Drop("FeedScoop", {7, -3.7f});
	CHECK(room.On("FeedScoop/Scoop") == List{"Oats"});
	CHECK(room["Oats"].RootTransform().LocalScale().x == 1);
}

TEST_CASE("a horse feels the comb at its tail, too, each time, though it goes on to the sheep beside it") {
	Room room(Farm("Horse", "[0, -2]") + "," + Farm("Sheep", "[2.5, -2.7]") + "," + Farm("ManeComb", "[-5, -3.5]"));
	room.Take("ManeComb");
	for (int round = 0; round < 2; round++) {
		room.Sounds();
		room.Carry({-1.3f, -2});
		CHECK(StringExt::Contains(room.Sounds(), "cry_horse"));
		room.Carry({3, -2.7f});
		CHECK(StringExt::Contains(room.Sounds(), "cry_sheep"));
		room.Carry({6, -2.7f}), room.Carry({6, 3}), room.Carry({-5, 3});
	}
}

TEST_CASE("what would vanish behind a shut gate or door falls in front of it") {
	Room room("");
	room.Enter("barn");
	room.Drop("barMilkingStool", {-4.8f, 0}); // only the right leaf is open
	CHECK(PlaceOf(room, "barMilkingStool") == "Floor");
	room.Drop("barMilkingStool", {-2.5f, 0});
	CHECK(PlaceOf(room, "barMilkingStool") == "Path");
	room.Drop("barPartyHat", {-7.3f, -1.2f});
	CHECK(PlaceOf(room, "barPartyHat") == "Floor");
	room.Drop("barRabbitBrown", {-11.8f, -1.2f}); // only its ears would be seen
	CHECK(PlaceOf(room, "barRabbitBrown") == "Floor");
	room.Drop("barHorse", {-8, 0});
	CHECK(PlaceOf(room, "barHorse") == "Stall");
	room.child.Tap("HorseGate");
	room.world.Run(1);
	room.Drop("barPartyHat", {-7.3f, -1.2f});
	CHECK(PlaceOf(room, "barPartyHat") == "Stall");
}

TEST_CASE("each window of the display shows its pictures in turn") {
	Room room(Farm("AnimalDisplay", "[0, 2]"));
	auto shown = [&] {
		List seen;
		for (SceneObject* picture : room.world.Find("AnimalDisplay/Parts/Middle/Pictures")->Children())
			if (std::abs(picture->LocalPosition().y) < 0.1f) seen.push_back(picture->name);
		return seen;
	};
	for (const char* next : {"Hen", "Sheep", "Duck", "Hen"}) {
		room.child.Tap("AnimalDisplay/WindowMiddle");
		room.world.Run(1);
		CHECK(shown() == List{next});
	}
}

} // namespace BarnTest
