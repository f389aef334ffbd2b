// The hot-air balloon and the mountain sleigh: away with their riders, and home again.

#include "engine/draw.h"
#include "engine/resources.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/surroundings.h"
#include "tests/support/room.h"

namespace BalloonTest {
using namespace RoomTest;

std::string Camp(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Camp/)" + name + R"(", "at": )" + at + more + " }";
}
std::string Home(const std::string& ride) {
	return R"(, ")" + ride + R"(Controller": { "m_objectOriginalPlace": ".", "m_transformOriginalPlace": ".",
		"m_objectBackgroundPlace": "FarAway", "m_transformBackgroundPlace": "FarAway" })";
}
const std::string farAway = R"({ "name": "FarAway", "Fixture": { "visible": false } },)";
const std::string balloon = farAway + Camp("BalloonHome", "[0, -5]", Home("FblHotAirBalloon"));
const std::string people = R"(, { "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] },
	{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] })";
std::string Sleigh(const std::string& inHarness) {
	return farAway + R"({ "name": "SleighHome", "at": [-4, -1], "Fixture": { "visible": false })" +
		Home("FblChristmassSleight") +
		R"(, "children": [{ "name": "MountainSleigh", "like": "Prefabs/Objects/Camp/Sleigh",
			"children": [{ "name": "HarnessPlace1", "children": [)" +
		inHarness + "] }] }] }";
}

std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
void PutInto(Room& room, const std::string& thing, const std::string& place) {
	room.Drop(thing, room.world.Find(place)->Get<BoxCollider2D>()->WorldBounds().center.XY());
}

TEST_CASE("patched, filled and boarded, the balloon flies off and comes home with its riders") {
	Room room(balloon + people + "," + Camp("PatchHeart", "[-5, -3.5]") + "," + Camp("PatchStar", "[-7, -3.5]") + "," +
		Camp("PatchFlower", "[-9, -3.5]") + "," + Camp("GasBottle", "[6, -3]"));
	auto tap = [&](const std::string& button) { room.child.Tap("AirBalloon/Button" + button), room.world.Run(0.5f); };
	auto isFlying = [&] { return room.world.Find("AirBalloon/TapBlocker")->IsSelfActive(); };
	auto isPatched = [&](const std::string& scratch) {
		return room.world.Find("AirBalloon/" + scratch + "/Patch")->Get<SpriteRenderer>()->color.a > 0.9f;
	};

	PutInto(room, "Ann", "AirBalloon/SeatLeft/ChairPlaceColliderPartForAll");
	PutInto(room, "GasBottle", "AirBalloon/Bracket/GasTankPlace");
	CHECK(PlaceOf(room, "GasBottle") == "GasTankPlace");
	PutInto(room, "PatchHeart", "AirBalloon/Scratch1");
	PutInto(room, "PatchStar", "AirBalloon/Scratch2");
	tap("Fill"); // one is still torn
	room.world.Run(4);
	tap("Fly");
	CHECK_FALSE(isFlying());
	PutInto(room, "PatchFlower", "AirBalloon/Scratch3");
	for (const char* scratch : {"Scratch1", "Scratch2", "Scratch3"}) CHECK(isPatched(scratch));
	CHECK(PlaceOf(room, "PatchFlower") == "TrashedPool");
	tap("Fly"); // not filled
	CHECK_FALSE(isFlying());
	tap("Fill");
	room.world.Run(4);
	tap("Fly");
	CHECK(isFlying());
	room.world.Run(6);
	CHECK(PlaceOf(room, "AirBalloon") == "FarAway");
	CHECK(room["Ann"].RootTransform().Scale().x < 0.5f);
	room.world.Run(12);
	CHECK_FALSE(isFlying());
	CHECK(PlaceOf(room, "AirBalloon") == "BalloonHome");
	CHECK(PlaceOf(room, "Ann") == "ChairPlaceColliderPartForAll");
	CHECK(room["Ann"].RootTransform().Scale().x == doctest::Approx(1));

	// Full, it leaves as soon as somebody sits down; whoever stays aboard is enough for the next flight.
	PutInto(room, "Tim", "AirBalloon/SeatRight/ChairPlaceColliderPartForAll");
	CHECK(isFlying());
	room.world.Run(18);
	room.Drop("Ann", {-8, -3});
	CHECK(PlaceOf(room, "Ann") == "FloorSurface");
	tap("Fly");
	CHECK(isFlying());
}

TEST_CASE("a cat in the balloon looks out over the rim") {
	Room room(balloon + R"(, { "name": "Cat", "like": "Prefabs/Objects/Farm/FarmCat", "at": [-6, -3] })");
	PutInto(room, "Cat", "AirBalloon/SeatRight/ChairPlaceColliderPartForAll");
	room.world.Run(0.5f);
	CHECK(PlaceOf(room, "Cat") == "ChairPlaceColliderPartForAll");
	for (Vector2 point : FaceOf(room["Cat"]))
		CHECK(PlayScript::touchedAt(room["Cat"].Object().PointToWorld(point))->Object().IsBelow(room["Cat"].Object()));
}

TEST_CASE("a balloon has the colours that are written for it") {
	Room room(farAway +
		Camp("BalloonHome", "[0, -5]",
			Home("FblHotAirBalloon") +
				R"(, "children": [{ "name": "AirBalloon", "FblHotAirBalloon": { "m_selectedBalloon": 3 } }])"));
	CHECK(room.world.Find("AirBalloon/Parts/Skin/Picture")->Get<SpriteRenderer>()->sprite->path ==
		"Sprites/Camp/balloon-3/skin");
}

TEST_CASE("the sleigh needs a reindeer, and shows its riders as they are") {
	std::string deer = Camp("Reindeer", "[7, -2.5]");
	Room room(Sleigh("") + "," + deer + people +
		R"(, { "name": "Board", "at": [-14, -2], "Movable": { "size": [2, 6], "type": ["Toy"] } })");
	auto isAway = [&] { return Distance(room["MountainSleigh"].RootTransform().LocalPos(), {}) > 0.1f; };
	room.child.Tap("MountainSleigh");
	room.world.Run(2);
	CHECK_FALSE(isAway());
	PutInto(room, "Reindeer", "MountainSleigh/HarnessPlace1");
	CHECK(PlaceOf(room, "Reindeer") == "HarnessPlace1");
	PutInto(room, "Ann", "MountainSleigh/SeatLeft/ChairPlaceColliderPartForAll");
	CHECK(isAway());
	room.world.Run(4);
	CHECK(PlaceOf(room, "MountainSleigh") == "FarAway");
	CHECK(room["MountainSleigh"].RootTransform().Scale().x < 0);
	CHECK(room["Ann"].RootTransform().Scale().x > 0);
	room.Drop("Board", {-5, -1}); // where it comes back
	room.world.Run(12);
	CHECK_FALSE(isAway());
	CHECK_FALSE(HidesFaceOf(room["Board"], room["Ann"]));
	CHECK(room["Ann"].RootTransform().Scale().x == doctest::Approx(1));
	room.Drop("Ann", {-9, -4});
	CHECK(PlaceOf(room, "Ann") == "FloorSurface");
	room.child.Tap("MountainSleigh"); // riderless
	room.world.Run(1);
	CHECK(isAway());
}

TEST_CASE("left in mid-ride, the sleigh is home on the next visit; the balloon keeps its colours") {
	Room room("");
	AddTextResource("Locations/natural3",
		R"({ "children": [ { "name": "GameplayGroup", "children": [ )" +
			Sleigh(R"({ "name": "Reindeer", "like": "Prefabs/Objects/Camp/Reindeer", "at": [0, 1.883] })") +
			R"(, { "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
				{ "name": "FloorSurface", "at": [0, -4], "size": [40, 4], "m_isBottomScreenBorder": true } ] },
			  "children": [ { "name": "FloorSurface", "children": [
				{ "name": "Behind", "at": [8, 1.2], "Movable": { "size": [0.5, 0.5], "type": ["Toy"] } },
				{ "name": "Newcomer", "at": [0, 1.2], "Movable": { "size": [0.5, 0.5], "type": ["Toy"] } }, )" +
			Camp("BalloonHome", "[8, 0]", Home("FblHotAirBalloon")) + " ] } ] } ] } ] }");
	room.Enter("natural3");
	auto skin = [&] {
		return room.world.Find("nt3AirBalloon/Parts/Skin/Picture")->Get<SpriteRenderer>()->sprite->path;
	};
	std::string plain = skin();
	for (int i = 0; i < 2; i++) room.child.Tap("nt3AirBalloon/ButtonColours"), room.world.Run(0.3f);
	std::string chosen = skin();
	CHECK(chosen != plain);
	room.child.Tap("nt3MountainSleigh");
	room.world.Run(5);
	CHECK(PlaceOf(room, "nt3MountainSleigh") == "FarAway");
	room.Drop("nt3Newcomer", {-4, -2.1f}); // where it stood
	float behind = room["nt3Behind"].WorldBottomPos().y;
	room.Leave();
	room.Enter("natural3");
	FblObject& sleigh = room["nt3MountainSleigh"];
	CHECK(PlaceOf(room, "nt3MountainSleigh") == "SleighHome");
	CHECK(Distance(sleigh.RootTransform().LocalPos(), {}) < 0.01f);
	CHECK(sleigh.RootTransform().LocalScale() == Vector2{1, 1});
	CHECK(room.On("nt3MountainSleigh/HarnessPlace1") == List{"nt3Reindeer"});
	CHECK(skin() == chosen);
	room.world.Run(1);
	CHECK(room["nt3Newcomer"].WorldBottomPos().y < sleigh.WorldBottomPos().y);
	CHECK(room["nt3Behind"].WorldBottomPos().y == doctest::Approx(behind)); // the balloon was at home
}

} // namespace BalloonTest
