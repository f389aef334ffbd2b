// The farm's yard: well, feeder and hen house.

#include "tests/support/room.h"

namespace YardTest {
using namespace RoomTest;

std::string Farm(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Farm/)" + name + R"(", "at": )" + at + more + " }";
}
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }

TEST_CASE("the well fills the bucket that hangs on it, and nothing else does") {
	Room room(Farm("Well", "[0, 0.6]") + "," + Farm("WellBucket", "[5, -3]") + "," + Thing("Ball", "[-5, -3.7]"));
	auto hasWater = [&] { return room.world.Find("WellBucket/Parts/Water")->IsSelfActive(); };
	room.child.Drag("Ball", "Well/Parts/Shaft/Hook", PlayScript::End::OwnMiddle);
	CHECK(PlaceOf(room, "Ball") != "WellHookPlace");
	room.child.Tap("Well"); // without a bucket
	room.world.Run(6);
	CHECK(!hasWater());

	room.child.Drag("WellBucket", "Well/Parts/Shaft/Hook", PlayScript::End::OwnMiddle);
	REQUIRE(PlaceOf(room, "WellBucket") == "WellHookPlace");
	room.child.Tap("Well");
	room.world.Run(1.5f);
	room.Take("WellBucket"); // on its way
	room.Move({200, 100});
	room.Release();
	CHECK(PlaceOf(room, "WellBucket") == "WellHookPlace");
	room.world.Run(6);
	CHECK(hasWater());
	room.Drop("WellBucket", {5, -3});
	CHECK(PlaceOf(room, "WellBucket") == "FloorSurface");
	CHECK(hasWater());
}

TEST_CASE("a bucket hangs by its anchor, and says so") {
	Room room(Farm("Well", "[0, 0.6]") + "," +
		Farm("WellBucket", "[5, -3]", R"(, "FblWateringBucket": { "m_anchor": "Parts/Pour" }, "Ear": {})"));
	room.child.Drag("WellBucket", "Well/Parts/Shaft/Hook", PlayScript::End::OwnMiddle);
	room.world.Run(0.5f);
	CHECK(std::ranges::count(heard, "WellBucket Internal ev_bucket_stick_to_well") == 1);
	Vector2 anchor = room.world.Find("WellBucket/Parts/Pour")->Position().XY();
	CHECK(Distance(anchor, room.world.Find("WellHookPlace/Eye")->Position().XY()) < 0.01f);
}

TEST_CASE("who leaves while the well's hook is down finds it up") {
	Room room("");
	room.Enter("barn");
	auto height = [&] { return room.world.Find("Well/Parts/Shaft/Hook")->LocalPosition().y; };
	float up = height();
	room.child.Tap("Well");
	room.world.Run(1);
	REQUIRE(height() < up);
	room.Leave();
	room.Enter("barn");
	CHECK(height() == up);
}

TEST_CASE("the feeder shows the chosen tray, which takes food while the door is open") {
	Room room(Farm("Feeder", "[0, 0]") +
		R"(, { "name": "Carrot", "like": "Prefabs/Objects/Foods/Carrot", "at": [5, -3.5] })");
	auto height = [&](const char* tray) {
		return room.world.Find("Feeder/Trays/Tray" + std::string(tray))->LocalPosition().y;
	};
	float inView = height("Corn");
	CHECK(height("Seeds") > inView + 1);
	room.child.Tap("Feeder/ButtonSeeds");
	room.world.Run(0.3f);
	room.child.Tap("Feeder/ButtonGreens"); // before the first has come
	room.world.Run(2);
	CHECK(height("Greens") == doctest::Approx(inView));
	CHECK(height("Corn") > inView + 1);
	CHECK(height("Seeds") > inView + 1);
	room.Drop("Carrot", {0, 0.9f});
	CHECK(PlaceOf(room, "Carrot") == "HeapGreens");
}

TEST_CASE("a hen lays an egg when she has sat in the straw for a while") {
	Room room(Farm("HenHouse", "[0, 0.5]", R"(, "ZorurEggSpawner": { "m_spawnDelay": 8 })") + "," +
		Farm("Hen", "[6, -3]") + "," + Farm("Goose", "[-6, -3]") + "," + Thing("Ball", "[7, -3.7]"));
	auto sit = [&](const std::string& bird, float seconds) {
		room.Drop(bird, {0.2f, 0.8f});
		room.world.Run(seconds);
	};
	sit("Ball", 4);
	CHECK(PlaceOf(room, "Ball") != "Straw");
	room.Drop("Ball", {7, -3.7f});
	sit("Hen", 0.5f);
	room.Drop("Hen", {6, -3}); // too soon
	room.world.Run(9);
	CHECK(room.On("HenHouse/Ledge/Board").empty());
	sit("Hen", 10);
	CHECK(room.On("HenHouse/Ledge/Board") == List{"LaidEgg1"});
	room.Drop("Hen", {6, -3});
	room.child.Tap("Doorway/Hatch/Open"); // the nests have no door
	sit("Goose", 10);
	CHECK(room.On("HenHouse/Ledge/Board") == List{"LaidEgg1", "GooseEgg1"});
	CHECK(std::abs(room["GooseEgg1"].RootTransform().X() - room["LaidEgg1"].RootTransform().X()) > 0.3f);
}

TEST_CASE("a nest has room for one hen at a time") {
	Room room(R"({ "name": "Nest", "at": [0, -3], "Fixture": { "size": [3, 1] },
		"Places": { "parts": [{ "name": "TrayPlace", "size": [3, 3] }] },
		"Surfaces": { "parts": [{ "name": "Straw", "at": [4, 0], "size": [2, 0.1] }] },
		"ZorurEggSpawner": { "m_spawnPlace": "Straw", "m_spawnerList": [{ "m_id": "hen", "m_gameObjectPool": "Stock" }] },
		"children": [{ "name": "Stock", "active": false, "children": [{ "name": "Egg", "like": "Prefabs/Objects/Farm/EggWhite" }] }] },)" +
		Farm("Hen", "[7, -3]") + "," + Farm("Goose", "[-7, -3]"));
	room.Drop("Hen", {0, -2.5f});
	room.Drop("Goose", {0, -2.5f});
	CHECK(room.On("Nest/TrayPlace") == List{"Hen"});
	room.world.Run(3);
	CHECK(room.On("Nest/Straw") == List{"Egg"});
}

TEST_CASE("people eat eggs, hens don't") {
	Room room(Farm("Hen", "[6, -3]") + "," + Farm("EggWhite", "[0, -4]") +
		R"(, { "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-6, -2] })");
	room.child.Run("drag EggWhite into Hen/Parts/MouthEat\n wait 1");
	CHECK_FALSE(room["EggWhite"].IsInTrash());
	room.child.Run("drag EggWhite into Ann/Parts/Head/MouthEat\n wait 1");
	CHECK(room["EggWhite"].IsInTrash());
}

} // namespace YardTest
