// The puzzle house: locks, keys, pictures in pieces, and gems.

#include "engine/draw.h"
#include "engine/resources.h"
#include "props/home/door.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/hand/user_input_controller.h"
#include "tests/support/room.h"

namespace PuzzlesTest {
using namespace RoomTest;

std::string Puzzle(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Puzzle/)" + name + R"(", "at": )" + at + more +
		" }";
}
float Alpha(Room& room, const std::string& path) { return room.world.Find(path)->Get<SpriteRenderer>()->color.a; }
std::string Picture(Room& room, const std::string& path) {
	return room.world.Find(path)->Get<SpriteRenderer>()->sprite->path;
}
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
bool IsOpen(Room& room, const std::string& door) {
	return room.world.Find(door)->Get<FblDoor>()->m_doorDatas[0].m_isOpen;
}

TEST_CASE("the buttons end the lasers only in their order") {
	Room room(Puzzle("LaserRoom", "[-3, 0.62]") + "," +
		Puzzle("LightLock", "[0, 4.4]", R"(, "FblButtonCombination": { "m_reader": "LaserRoom" })"));
	auto press = [&](const std::string& order) {
		for (char number : order) room.child.Tap(std::string("LightLock/Button") + number);
		room.world.Run(2);
	};
	CHECK(Alpha(room, "LaserRoom/Parts/Beam1") == 1);
	press("13");
	press("2");
	CHECK(Alpha(room, "LaserRoom/Parts/Beam3") == 1);
	press("1234");
	for (const char* beam : {"1", "2", "3"}) CHECK(Alpha(room, std::string("LaserRoom/Parts/Beam") + beam) == 0);
}

TEST_CASE("the lasers guard the crown until their lock is open, also on the next visit") {
	Room room("");
	room.Enter("cottage1");
	auto isGuarded = [&] {
		Collider2D* crown = room["ct1GoldCrown"].Parts().TapArea();
		return room.Game().GetUserInputController().TouchedAt(crown->WorldBounds().center.XY()) != crown;
	};
	CHECK(isGuarded());
	for (char number : std::string("1234")) room.child.Tap(std::string("LightLock/Button") + number);
	CHECK(!isGuarded());
	room.Leave();
	room.Enter("cottage1");
	CHECK(!isGuarded());
}

TEST_CASE("a lock left right after a wrong code can be tried again on the next visit") {
	Room room("");
	room.Enter("cottage1");
	room.child.Tap("LightLock/Button3");
	room.Leave();
	room.Enter("cottage1");
	for (char number : std::string("1234")) room.child.Tap(std::string("LightLock/Button") + number);
	room.world.Run(2);
	CHECK(Alpha(room, "LaserRoom/Parts/Beam1") == 0);
}

TEST_CASE("the dumb waiter goes where the last button sent it, however quickly they were pressed") {
	Room room(Puzzle("DumbWaiter", "[0, 0]"));
	for (const char* button : {"ButtonDown", "ButtonUp", "ButtonDown"}) {
		room.child.Tap(std::string("DumbWaiter/") + button);
		room.world.Run(0.1f);
	}
	room.world.Run(2);
	CHECK(room.world.Find("DumbWaiter/Cabin")->LocalPosition().y < 0);
	CHECK(room.world.Find("DumbWaiter/UpperDoor")->LocalScale().y == 1);
}

TEST_CASE("three dials open the trapdoor, and shut it again; another lock may read them, too") {
	Room room(Puzzle("Trapdoor", "[0, -2.5]") + "," +
		Puzzle("DialLock", "[0, 3]", R"(, "FblToggleCombination": { "m_reader": "Trapdoor" })") + "," +
		Puzzle("GemMoon", "[6, -3]") +
		R"(, { "name": "Hatch", "like": "Prefabs/Objects/Puzzle/Trapdoor", "at": [9, 2] },
		{ "name": "OtherLock", "Fixture": { "visible": false }, "FblToggleCombination": { "m_reader": "Hatch",
			"m_buttons": ["DialLock/Dial1", "DialLock/Dial2", "DialLock/Dial3"], "m_combinationCode": "212" } })");
	auto turn = [&](const std::string& dial, const std::string& picture) {
		std::string path = "DialLock/" + dial;
		for (int i = 0; i < 3 && !Picture(room, path + "/Parts/Picture").ends_with(picture); i++) room.child.Tap(path);
	};
	turn("Dial1", "star"), turn("Dial2", "moon"), turn("Dial3", "star");
	CHECK_FALSE(IsOpen(room, "Trapdoor"));
	CHECK(IsOpen(room, "Hatch"));
	turn("Dial3", "sun");
	room.world.Run(1);
	CHECK(IsOpen(room, "Trapdoor"));
	room.child.Drag("GemMoon", "Trapdoor/PitSurfaceCol");
	room.world.Run(1);
	CHECK(PlaceOf(room, "GemMoon") == "Pit");
	turn("Dial1", "sun");
	room.world.Run(1);
	CHECK_FALSE(IsOpen(room, "Trapdoor"));
}

TEST_CASE("only its own key opens a box, once it has turned; left in the middle, it drops free") {
	const std::string hall = R"({ "name": "GameplayGroup", "children": [
		{ "name": "Ground", "Fixture": { "visible": false }, "Surfaces": { "parts": [{ "name": "Floor", "size": [40, 3.4], "m_isBottomScreenBorder": true }] },
		  "children": [{ "name": "Floor", "BoxCollider2D": { "offset": [0, -4.15] }, "children": [)" +
		Puzzle("KeyStar", "[4, -3]") + "," + Puzzle("KeyMoon", "[6, -3]") + "] } ] }," +
		Puzzle("KeyBoxStar", "[0, 1]") + "] }";
	Room room("");
	AddTextResource("Locations/natural5", R"({ "children": [)" + hall + "] }");
	room.Enter("natural5");
	room.child.Drag("nt5KeyMoon", "KeyBoxStar");
	room.world.Run(3);
	CHECK_FALSE(IsOpen(room, "KeyBoxStar"));
	room.child.Drag("nt5KeyStar", "KeyBoxStar");
	room.world.Run(0.6f);
	room.Leave();
	room.Enter("natural5");
	room.world.Run(3);
	CHECK(PlaceOf(room, "nt5KeyStar") == "Floor");
	room.child.Tap("KeyBoxStar/StarDoor"); // it's unlocked
	room.world.Run(1);
	CHECK(IsOpen(room, "KeyBoxStar"));
}

TEST_CASE("a key turns in any place of a lock, also without a keyhole to be seen") {
	Room room(Puzzle("KeyStar", "[5, -3]") + R"(, { "name": "Safe", "Fixture": { "size": [2, 2] },
		"Doors": { "parts": [{ "name": "SafeDoor", "picture": "Sprites/Puzzle/key-door-star" }] },
		"FblKeyreader": { "m_keyID": "star", "m_door": "." },
		"Places": { "parts": [{ "name": "KeyholePlaceOfSafe", "size": [1.5, 1.9], "order": 4 }] } })");
	room.child.Drag("KeyStar", "Safe");
	room.world.Run(0.6f);
	CHECK_FALSE(IsOpen(room, "Safe"));
	room.world.Run(3);
	CHECK(IsOpen(room, "Safe"));
	CHECK(PlaceOf(room, "KeyStar") == "FloorSurface");
}

TEST_CASE("a key drops beside the one that has dropped there before") {
	Room room(
		Puzzle("KeyBoxStar", "[0, 1]") + "," + Puzzle("KeyMoon", "[-5, -3]") + "," + Puzzle("KeyDrop", "[5, -3]"));
	for (const char* key : {"KeyMoon", "KeyDrop"}) {
		room.child.Drag(key, "KeyBoxStar");
		room.world.Run(3);
	}
	CHECK(room["KeyDrop"].RootTransform().X() - room["KeyMoon"].RootTransform().X() > 0.7f);
}

TEST_CASE("nor does it drop before that one to spare what a shut door hides, or before what its own box gives") {
	Room room("");
	room.Enter("cottage1");
	for (int i = 0; i < 2; i++) room.child.Drag("1250,20", "300,20"), room.world.Run(1); // the boxes stand at the left
	for (auto [key, box] : {std::pair{"Heart", "Star"}, {"Moon", "Moon"}, {"Star", "Star"}, {"Drop", "Drop"}}) {
		room.child.Drag("ct1Key" + std::string(key), "KeyBox" + std::string(box));
		room.world.Run(3);
	}
	CHECK(std::abs(room["ct1KeyDrop"].RootTransform().X() - room["ct1KeyHeart"].RootTransform().X()) > 0.7f);
	room.child.Drag("ct1KeyClover", "KeyBoxClover");
	room.world.Run(3);
	CHECK(std::abs(room["ct1KeyClover"].RootTransform().X() - room["ct1MazeBall"].RootTransform().X()) > 0.7f);
}

TEST_CASE("a thrown die shows any face, and still does on the next visit") {
	Room room("");
	room.Enter("cottage1");
	auto face = [&] { return Picture(room, "ct1Dice/Parts/Picture"); };
	std::string before = face();
	for (int i = 0; i < 50 && face() == before; i++) room.child.Tap("ct1Dice"), room.world.Run(1);
	std::string thrown = face();
	CHECK(thrown != before);
	room.Leave();
	room.Enter("cottage1");
	room.world.Run(1);
	CHECK(face() == thrown);
}

TEST_CASE("the cubes open the door to the garden where the child sees it") {
	Room room("");
	room.Enter("cottage1");
	auto isOpen = [&] { return room.world.Find("PuzzleDoor/Parts/Leaf")->LocalScale().x < 0.5f; };
	room.child.Drag("ct1CubeBird", "CubeShelf/CubePlaceBird");
	room.child.Drag("ct1CubeDog", "CubeShelf/CubePlaceDog");
	room.world.Run(1);
	CHECK(isOpen());
	CHECK(room.View().LeftBorder() < room["PuzzleDoor"].RootTransform().X());
	room.Leave();
	room.Enter("cottage1");
	room.world.Run(0.1f);
	CHECK(isOpen());
	room.child.Drag("ct1CubeDog", "1000,650", PlayScript::End::Finger, 0.01f); // flicked away
	room.world.Run(1);
	CHECK_FALSE(isOpen());
}

TEST_CASE("the door behind the picture opens when each piece lies in its own place") {
	std::string pieces;
	for (int i = 1; i <= 9; i++)
		pieces += "," + Puzzle("Jigsaw" + std::to_string(i), "[" + std::to_string(i * 1.6f - 8) + ", -3.8]");
	Room room(Puzzle("JigsawDoor", "[0, 1.2]") + pieces);
	auto put = [&](int piece, int place) {
		room.child.Drag("Jigsaw" + std::to_string(piece), "JigsawDoor/Board/PuzzlePlaceJigsaw" + std::to_string(place));
		room.world.Run(1.5f);
	};
	for (int i = 1; i <= 7; i++) put(i, i);
	put(8, 9), put(9, 8);
	CHECK_FALSE(IsOpen(room, "JigsawDoor/Entrance")); // all full, but two are exchanged
	room.Drop("Jigsaw8", {-6, -3.8f});
	put(9, 9);
	room.child.Drag("Jigsaw8", "JigsawDoor/Board/PuzzlePlaceJigsaw8");
	room.world.Run(0.2f);
	room.Drop("Jigsaw8", {-6, -3.8f});
	room.world.Run(1.5f);
	CHECK_FALSE(IsOpen(room, "JigsawDoor/Entrance")); // whole for a moment
	put(8, 8);
	CHECK(IsOpen(room, "JigsawDoor/Entrance"));
	// From now on by taps, on the picture too; shut, it can be taken apart again.
	const std::string open = "JigsawDoor/Entrance/JigsawLeaf/Open", shut = "JigsawDoor/Entrance/JigsawLeaf/Shut";
	for (const std::string& tapped : {open, shut, open, std::string("Jigsaw5")}) {
		bool isShut = tapped == open;
		room.child.Tap(tapped);
		room.world.Run(1);
		CHECK(IsOpen(room, "JigsawDoor/Entrance") != isShut);
		CHECK(room.world.Find("JigsawDoor/Board")->IsActive() == isShut);
	}
}

TEST_CASE("eight gems, each in its shape, let the unicorn out; without them the gate shuts") {
	const char* const shapes[] = {"Heart", "Star", "Drop", "Moon", "Clover", "Diamond", "Hexagon", "Triangle"};
	std::string gems;
	for (int i = 0; i < 8; i++)
		gems += "," + Puzzle("Gem" + std::string(shapes[i]), "[" + std::to_string(i * 1.6f - 6) + ", -3.8]");
	Room room(Puzzle("UnicornGate", "[0, 1.25]") + "," + Puzzle("GemHatch", "[4, 4]") + gems);
	auto put = [&](const std::string& gem, const std::string& slot) {
		room.child.Drag(gem, "UnicornGate/" + slot);
		room.world.Run(0.5f);
		return PlaceOf(room, gem) == slot;
	};
	CHECK_FALSE(put("GemStar", "GemHeartSlot"));
	CHECK_FALSE(room.world.Find("UnicornGate/Inside")->IsActive());
	for (std::string shape : shapes) CHECK(put("Gem" + shape, "Gem" + shape + "Slot"));
	room.world.Run(3);
	CHECK(PlaceOf(room, "Unicorn") == "Threshold");
	CHECK(IsOpen(room, "UnicornGate"));
	CHECK(IsOpen(room, "GemHatch"));
	room.Drop("GemStar", {6, -3});
	room.world.Run(2);
	CHECK_FALSE(IsOpen(room, "UnicornGate"));
	CHECK_FALSE(IsOpen(room, "GemHatch"));
}

TEST_CASE("something in each hollow of the board lights its lamp: a cup, an apple, a toy") {
	Room room(Puzzle("PicnicBoard", "[0, 1]") + "," + Puzzle("GemDrop", "[4, -3]") + R"(,
		{ "name": "Cup", "like": "Prefabs/Objects/Playroom/Cup", "at": [-4, -3] },
		{ "name": "Apple", "like": "Prefabs/Objects/Foods/Apple", "at": [0, -3] })");
	room.child.Drag("Cup", "PicnicBoard/ShelfPlace"), room.child.Drag("Apple", "PicnicBoard/ShelfPlace2");
	room.world.Run(1);
	CHECK(Alpha(room, "PicnicBoard/Parts/Lit") == 0);
	room.child.Drag("GemDrop", "PicnicBoard/ShelfPlace3");
	room.world.Run(1);
	CHECK(Alpha(room, "PicnicBoard/Parts/Lit") == 1);
	room.child.Drag("GemDrop", "1000,650", PlayScript::End::Finger, 0.01f);
	room.world.Run(1);
	CHECK(Alpha(room, "PicnicBoard/Parts/Lit") == 0);
}

} // namespace PuzzlesTest
