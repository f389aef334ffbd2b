// Doors that open and close on the spot.

#include "engine/resources.h"
#include "props/home/door.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace RoomTest;

// Two doors in front of one place, and a box with a place of its own in it.
static const char* const Cupboard = R"({ "name": "Cupboard", "at": [0, 1], "Fixture": { "size": [2, 2] }, "Ear": {},
	"Places": { "parts": [ { "name": "Inside", "size": [2, 2] } ] },
	"Doors": { "hides": true, "openSound": "open_wooden_door", "closeSound": "close_fridge", "parts": [
		{ "name": "Left", "at": [-0.5, 0], "size": [1, 2] },
		{ "name": "Right", "at": [0.5, 0], "size": [1, 2], "hinge": "Right", "isOpen": true } ] },
	"children": [ { "name": "Inside", "children": [
		{ "name": "Box", "Movable": { "size": [0.5, 0.5] }, "Places": { "parts": [ { "name": "BoxPlace" } ] } } ] } ] })";

static std::string LastEvents(size_t count) {
	std::string events;
	for (size_t i = heard.size() - std::min(count, heard.size()); i < heard.size(); i++)
		events += heard[i].substr(heard[i].rfind(' ') + 1) + " ";
	return events;
}

TEST_CASE("a door shows its first state, opens and shuts by taps, and stays so") {
	Room room("");
	AddTextResource("Locations/natural3",
		std::string(R"({ "children": [ { "name": "GameplayGroup", "children": [ )") + Cupboard + "] } ] }");
	room.Enter("natural3");
	auto width = [&](const char* leaf) { return room.world.Find(leaf)->FindChild("Shut")->LocalScale().x; };
	auto& doors = room["Cupboard"].GetFblComponent<FblDoor>()->m_doorDatas;
	CHECK(width("Left") == 1);
	CHECK(width("Right") == 0.35f);

	room.Sounds();
	room.child.Tap("Left/Shut");
	CHECK(LastEvents(1) == "ev_Left_open_start ");
	room.world.Run(0.3f);
	CHECK(LastEvents(1) == "ev_Left_open_done ");
	CHECK(room.Sounds() == "open_wooden_door");
	CHECK(doors[0].m_isOpen);
	CHECK(width("Left") == 0.35f);
	room.child.Tap("Right/Shut");
	room.Leave(); // in mid-swing
	heard.clear();
	room.Enter("natural3");
	CHECK(width("Left") == 0.35f);
	CHECK(width("Right") == 1);
	CHECK(LastEvents(9) == "ev_Left_open_start ev_Left_open_done ev_Right_close_start ev_Right_close_done ");
}

TEST_CASE("what is behind a shut door isn't seen and takes nothing, nor does what lies there") {
	Room room(Cupboard);
	FblDoor& door = *room["Cupboard"].GetFblComponent<FblDoor>();
	door.CloseDoor(1);
	auto isFree = [&](const char* object) { return room[object].GetFblComponent<FblPlaceCollider>()->IsAccessible(); };
	SceneObject& box = room["Box"].Object();
	CHECK_FALSE(isFree("Cupboard"));
	CHECK_FALSE(isFree("Box"));
	CHECK(box.IsActive()); // until it's shut
	room.world.Run(0.5f);
	CHECK_FALSE(box.IsActive());
	door.OpenDoor(0);
	CHECK(box.IsActive());
	CHECK(isFree("Cupboard"));
	CHECK(isFree("Box"));
	door.CloseDoor(0); // on its way
	room.world.Run(0.5f);
	CHECK(room.world.Find("Left/Shut")->LocalScale().x == 1);
	CHECK_FALSE(door.m_doorDatas[0].m_isAnimating);
	CHECK_FALSE(isFree("Box"));
	door.OpenDoor(7);
}

TEST_CASE("beside an open leaf, nothing vanishes behind the shut one") {
	Room room("");
	auto placeOf = [&](const char* thing) { return room[thing].Object().Parent()->name; };
	room.Enter("homestyle1");
	room.child.Tap("CounterDoorLeft/Shut");
	room.Drop("hm1Salt", {-5, -1.2f}); // the right end of a pot is behind the other leaf
	CHECK(placeOf("hm1Salt") == "FloorSurface");
	room.Drop("hm1Salt", {-5.6f, -1.2f});
	CHECK(placeOf("hm1Salt") == "CookerSurfacePart"); // in the pot, and looks out of it
	room.Leave();

	room.Enter("homenew");
	room.child.Tap("LeafRight/Shut");
	room.child.Tap("LeafLeft/Shut");
	room.world.Run(0.5f);
	Vector2 hanger = room["homCoatHanger"].Object().Position().XY();
	room.Drop("homDress", {16, -4});
	room.child.Tap("LeafLeft/Open");
	room.world.Run(0.5f);
	room.Drop("homTrousers", hanger);
	CHECK(placeOf("homTrousers") != "HookPlace");
	room.child.Tap("LeafLeft/Shut");
	room.world.Run(0.5f);
	room.Drop("homTrousers", hanger);
	CHECK(placeOf("homTrousers") == "HookPlace");
	room.Leave();

	room.Enter("barn");
	auto handOf = [&](const char* hand) { return room.world.Find(hand)->Position().XY(); };
	Vector2 hand = handOf("HandLeftCollider"); // right before the shut leaf, with a foal behind it
	room.Drop("barKitten", hand);
	CHECK(placeOf("barKitten") == "HandLeftCollider");
	room.Drop("barLamb", handOf("HandRightCollider"));
	room.Drop("barPiglet", hand);
	CHECK(placeOf("barPiglet") == "Floor");
}

TEST_CASE("a locked or busy door doesn't open by taps") {
	Room room(Cupboard);
	FblDoor& door = *room["Cupboard"].GetFblComponent<FblDoor>();
	room.Sounds();
	door.m_doorDatas[0].IsLock = true;
	room.child.Tap("Left/Shut");
	CHECK_FALSE(door.m_doorDatas[0].m_isOpen);
	room.world.Run(0.5f);
	CHECK(room.Sounds() == "door_locked open_wooden_door"); // the other one answers as it is
	door.SetBusy(true);
	room.child.Tap("Right/Shut");
	CHECK(room.Sounds() == "");
	door.SetBusy(false);
	room.child.Tap("Right/Shut");
	CHECK_FALSE(door.m_doorDatas[1].m_isOpen);
}
