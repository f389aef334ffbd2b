// The witch's room: the cauldron and its candles, the smoking candle, the orbs that open a door.

#include "engine/draw.h"
#include "engine/particles.h"
#include "engine/resources.h"
#include "framework/color_ext.h"
#include "props/home/door.h"
#include "props/magic/witch_cauldron.h"
#include "tests/support/room.h"

namespace WitchTest {
using namespace RoomTest;

std::string Witch(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Witch/)" + name + R"(", "at": )" + at + more + " }";
}
std::string ColorOf(Room& room, const std::string& path) {
	return ColorExt::ColorToHex(room.world.Find(path)->Get<SpriteRenderer>()->color);
}
bool IsOpen(Room& room, const std::string& door) {
	return room.world.Find(door)->Get<FblDoor>()->m_doorDatas[0].m_isOpen;
}

TEST_CASE("each ingredient flies into the cauldron, and the last one gives the colour") {
	Room room(Witch("Cauldron", "[0, -1.4]") + "," + Witch("StarDust", "[-5, -3.5]") + "," +
		Witch("MoonSlice", "[5, -3.5]") + "," + Thing("Ball", "[7, -3.5]"));
	auto& cauldron = *room["Cauldron"].GetFblComponent<FblWitchCauldron>();
	CHECK(ColorOf(room, "Cauldron/Parts/Brew") == "8CC152FF");
	room.child.Drag("StarDust", "Cauldron/MaterialPlace");
	CHECK(ColorExt::ColorToHex(cauldron.GetColor()) == "5BB1E8FF");
	CHECK(ColorOf(room, "Cauldron/Parts/Brew") == "8CC152FF"); // it still flies
	room.child.Drag("MoonSlice", "Cauldron/MaterialPlace");
	room.world.Run(2);
	for (const char* picture : {"Brew", "Bubbles/Bubble1"})
		CHECK(ColorOf(room, std::string("Cauldron/Parts/") + picture) == "FFCB45FF");
	for (const char* thrownIn : {"StarDust", "MoonSlice"}) CHECK(room[thrownIn].Trashed);

	room.child.Drag("Ball", "Cauldron/MaterialPlace");
	room.world.Run(2);
	CHECK(room.On("FloorSurface") == List{"Ball"});
}

TEST_CASE("who is let go at the cauldron stands before its fire") {
	Room room("");
	room.Enter("halloween2");
	room.child.Drag("hl2BlackCat", "Cauldron");
	room.world.Run(1);
	float logs = room.world.Find("Cauldron/Parts/Logs")->Get<SpriteRenderer>()->WorldBounds().Min().y;
	CHECK(room["hl2BlackCat"].WorldBottomPos().y < logs - 0.3f);
}

TEST_CASE("a phial takes the cauldron's colour, and makes a candle of it once it is full") {
	Room room(
		Witch("Cauldron", "[0, -1.4]") + "," + Witch("StarDust", "[-5, -3.5]") + "," + Witch("Phial", "[5, -3.5]"));
	auto candles = [&] {
		return std::ranges::count_if(room.On("FloorSurface"), [](auto& name) { return name.starts_with("Candle"); });
	};
	auto dip = [&](float seconds) {
		room.Take("Phial");
		room.Carry({0, -0.5f});
		room.world.Run(seconds);
		room.Carry({5, -3});
		room.Release();
		room.world.Run(1);
		room.child.Tap("Phial");
		room.world.Run(2);
	};
	dip(1);
	CHECK(candles() == 0);
	room.child.Drag("StarDust", "Cauldron/MaterialPlace");
	dip(3);
	REQUIRE(candles() == 1);
	for (auto& name : room.On("FloorSurface"))
		if (name.starts_with("Candle")) CHECK(ColorOf(room, name + "/Parts/Picture") == "5BB1E8FF");
	room.child.Tap("Phial"); // it's empty
	room.world.Run(1);
	CHECK(candles() == 1);
}

TEST_CASE("a bottle of wax dyes the candle for as long as it's held there, and the smoke with it") {
	Room room(Witch("SmokingCandle", "[0, -3.3]") + "," + Witch("WaxBottle", "[5, -3.3]"));
	auto& smoke = *room.world.Find("SmokingCandle/Parts/Smoke")->Get<ParticleSystem>();
	const std::string wax = "SmokingCandle/Parts/Wax", tomato = "F25C4BFF";
	CHECK(smoke.IsPlaying());
	room.Take("WaxBottle");
	room.Carry({0, -2.4f});
	room.world.Run(1);
	CHECK(ColorOf(room, wax) == tomato);
	CHECK(ColorExt::ColorToHex(smoke.startColor[0].color) == tomato);
	CHECK(room["WaxBottle"].Parts().Trans()->LocalAngle() == doctest::Approx(40));
	room.Carry({5, -3});
	room.Release();
	room.world.Run(1);
	room.child.Tap("SmokingCandle");
	CHECK_FALSE(smoke.IsPlaying());
}

TEST_CASE("the door is open while each pedestal has its orb") {
	auto orb = [](const std::string& id, const std::string& at) {
		return R"({ "name": "Orb)" + id + R"(", "like": "Prefabs/Objects/Witch/Orb", "at": )" + at +
			R"(, "FblWitchOrb": { "m_orbID": ")" + id + R"(" } })";
	};
	auto pedestal = [](const std::string& id, const std::string& at) {
		return R"({ "name": "Pedestal)" + id + R"(", "like": "Prefabs/Objects/Witch/OrbPedestal", "at": )" + at +
			R"(, "FblOrbPlace": { "m_allowedOrbID": ")" + id + R"(" } })";
	};
	Room room(Witch("MagicDoor", "[0, 1]") + "," + pedestal("Sun", "[-4, -2.8]") + "," + pedestal("Moon", "[4, -2.8]") +
		"," + orb("Sun", "[-7, -3.5]") + "," + orb("Moon", "[7, -3.5]") + "," + orb("Paw", "[0, -3.5]") +
		R"(, { "name": "kid1", "like": "Prefabs/Objects/People/Child", "at": [-9, -2.5] })");
	auto light = [&](const std::string& id) {
		return room.world.Find("Pedestal" + id + "/Parts/Lit")->Get<SpriteRenderer>()->color.a;
	};
	auto put = [&](const std::string& what, const std::string& where) {
		room.child.Drag("Orb" + what, "Pedestal" + where + "/ShelfPlace");
		room.world.Run(1);
	};
	put("Paw", "Moon");
	CHECK(light("Moon") == 0);
	room.Drop("OrbPaw", {0, -3});
	put("Sun", "Sun");
	CHECK(light("Sun") == 1);
	CHECK_FALSE(IsOpen(room, "MagicDoor"));
	put("Moon", "Moon");
	CHECK(IsOpen(room, "MagicDoor"));
	room.child.Drag("kid1", "MagicDoor"); // nobody is locked in
	room.world.Run(1);
	CHECK(room["kid1"].Object().Parent()->name == "FloorSurface");
	room.Drop("kid1", {-9, -2.5f});

	room.Take("OrbPaw"); // carried past an orb that lies there
	room.Carry({4, -1.5f});
	room.Carry({0, -3});
	room.Release();
	room.world.Run(1);
	CHECK(IsOpen(room, "MagicDoor"));

	room.Drop("OrbSun", {-7, -3});
	room.world.Run(1);
	CHECK(light("Sun") == 0);
	CHECK_FALSE(IsOpen(room, "MagicDoor"));
}

} // namespace WitchTest
