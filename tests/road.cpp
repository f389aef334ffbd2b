// The vehicles of the street, on a short lane.

#include "engine/files.h"
#include "props/travel/vehicle.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/ground/surroundings.h"
#include "tests/support/room.h"

namespace RoadTest {
using namespace RoomTest;

std::string Street(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Street/)" + name + R"(", "at": )" + at + more +
		" }";
}
const std::string ann = R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] },)";
const std::string tim = R"({ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] },)";
const std::string car = Street("StreetCar", "[-6, -2]",
	R"(, "FblVechiclesMoveRightLeft": { "m_defaultPos": [-6, -2], "m_leftBorder": -8, "m_rightBorder": 8 })");

float X(Room& room, const std::string& thing) { return room[thing].Object().Position().x; }
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
void Start(Room& room, const std::string& vehicle) { room.child.Tap(vehicle + "/Parts/StartVehicles"); }

TEST_CASE("the bus comes when it's called, waits with its door open, and keeps who is in it") {
	Room room(ann + tim + Street("BusCall", "[6, 1]", R"(, "FblBusCall": { "m_busMoveRight": "Bus" })") + "," +
		Street("Bus", "[-6, -2]",
			R"(, "FblBusMoveRight": { "m_defaultPos": [-6, -2], "m_leftBorder": -7, "m_rightBorder": 9, "m_busStopXPosition": -1.5 })"));
	auto isOpen = [&] { return room.world.Find("Bus/Door/Open")->LocalScale().x > 0.9f; };
	room.child.Drag("Ann", "Bus/ChairPlaceColliderPart");
	room.world.Run(1);
	REQUIRE(PlaceOf(room, "Ann") == "ChairPlaceColliderPart");
	CHECK(X(room, "Bus") == -6); // it leaves time for others
	room.Drop("Tim", {1.5f, -2});

	room.child.Tap("BusCall/Parts/ButtonArea");
	room.world.Run(2);
	CHECK(X(room, "Bus") == doctest::Approx(-1.9).epsilon(0.1));
	CHECK(isOpen());
	CHECK(room["Tim"].WorldBottomPos().y < room["Bus"].WorldBottomPos().y); // he waited where it stands now
	room.child.Tap("BusCall/Parts/ButtonArea");                             // it's on its way
	room.world.Run(4);
	CHECK(isOpen());
	room.world.Run(4.5f);
	CHECK(!isOpen());
	CHECK(X(room, "Bus") == -7);
	CHECK(PlaceOf(room, "Ann") == "ChairPlaceColliderPart");
	CHECK(!room.Sfx().IsSoundPlaying("bus"));

	room.child.Tap("BusCall/Parts/ButtonArea");
	room.world.Run(2);
	CHECK(isOpen());
	Start(room, "Bus"); // a tap hurries it on
	room.world.Run(0.5f);
	CHECK(!isOpen());
	CHECK(X(room, "Bus") > 0);
}

TEST_CASE("who is driven back isn't mirrored, and gets out as they were") {
	Room room(ann + car);
	room.child.Drag("Ann", "StreetCar/ChairPlaceColliderPart");
	Start(room, "StreetCar");
	room.world.Run(3);
	CHECK(X(room, "StreetCar") == 8);
	CHECK(!room.Sfx().IsSoundPlaying("car"));
	Start(room, "StreetCar");
	for (int i = 0; i < 5; i++) {
		room.world.Run(0.05f);
		CHECK(room["StreetCar"].Object().Scale().x == -1);
		CHECK(room["Ann"].Object().Scale().x == 1);
	}
	room.world.Run(0.5f);
	Start(room, "StreetCar"); // stops it
	float x = X(room, "StreetCar");
	room.Drop("Ann", {-7, -3});
	room.world.Run(1);
	CHECK(room["Ann"].Object().Scale().x == 1);
	CHECK(X(room, "StreetCar") == x);
	CHECK(!room.Sfx().IsSoundPlaying("car"));
}

TEST_CASE(
	"who drives a car holds a cat where it's seen; each halt and turn leaves it in the hand, but before no face") {
	Room room(ann + R"({ "name": "Ben", "like": "Prefabs/Objects/People/Adult", "at": [4, -2] },
		{ "name": "Cat", "like": "Prefabs/Objects/Farm/FarmCat", "at": [8, -4] },)" +
		car);
	auto isHeld = [&] { return room["Cat"].Object().IsBelow(room["Ann"].Object()); };
	room.child.Drag("Cat", "Ann/Parts/ArmRightGroup/HandRight/HandRightCollider");
	REQUIRE(isHeld());
	room.child.Drag("Ann", "StreetCar/ChairPlaceColliderPart");
	room.world.Run(0.5f);
	CHECK(PlayScript::touchedAt(room["Cat"].RootTransform().Pos())->Object().IsBelow(room["Cat"].Object()));
	room.child.Drag("Ben", "StreetCar/ChairPlaceColliderPart2");
	for (int i = 0; i < 6; i++) { // there, and back
		CAPTURE(i);
		room.world.Run(0.5f);
		CHECK(isHeld());
		CHECK_FALSE(HidesFaceOf(room["Cat"], room["Ben"]));
		Start(room, "StreetCar"); // or stops it
	}
}

TEST_CASE("what is given to who sits in a bus doesn't go out of sight there") {
	Room room(ann + Street("FrogPump", "[10, -4]") + "," + Street("Bus", "[0, 0]"));
	room.child.Drag("Ann", "Bus/ChairPlaceColliderPart");
	room.Drop("FrogPump", {3.8f, 0.1f});
	CHECK(PlaceOf(room, "FrogPump") == "FloorSurface");
	room.child.Drag("FrogPump", "Ann/Parts/Head/HatPlace");
	CHECK(PlaceOf(room, "FrogPump") == "FloorSurface");
}

TEST_CASE("who sits in a car is taken out through its window, not through its door") {
	Room room(ann + car);
	room.child.Drag("Ann", "StreetCar/ChairPlaceColliderPart");
	auto touchedAt = [&](float height) {
		Vector2 point = room["Ann"].Object().Position().XY() + Vector2{0, height};
		return PlayScript::touchedAt(point)->Object().GetAbove<FblObject>()->Object().name;
	};
	CHECK(touchedAt(0.6f) == "Ann");
	CHECK(touchedAt(-0.6f) == "StreetCar");
}

TEST_CASE("two who are held to the same spot of a car both get in") {
	for (std::string name : {"StreetCar", "ServiceCar", "Sled", "Bus", "Ambulance"}) {
		CAPTURE(name);
		Room room(ann + R"({ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] },)" +
			Street(name, "[0, 0]"));
		for (std::string person : {"Tim", "Ann"}) {
			room.Drop(person, {-0.2f, 0.3f});
			CHECK(PlaceOf(room, person).starts_with("ChairPlaceColliderPart"));
		}
	}
}

TEST_CASE("cars wait while people cross the street") {
	Room room(
		Street("WalkLight", "[4, 1]", R"(, "FblPedestrianTrafficLight": { "m_vehicles": ["StreetCar"] })") + "," + car);
	float crossing = room.world.Find("WalkLight/Crossing")->Get<BoxCollider2D>()->WorldBounds().Min().x;
	room.child.Tap("WalkLight");
	Start(room, "StreetCar");
	room.world.Run(3);
	room.child.Tap("WalkLight"); // doesn't lengthen it
	room.world.Run(3);
	float nose = X(room, "StreetCar") + room["StreetCar"].Parts().Size().x / 2;
	CHECK(nose >= crossing);
	CHECK(nose < crossing + 0.5f);
	room.world.Run(3);
	CHECK(X(room, "StreetCar") == 8);
	CHECK(!room.Sfx().IsSoundPlaying("pedestrian_loop"));
}

TEST_CASE("the motorbike sets off with its rider and comes back round to its place") {
	Room room(ann +
		Street("Motorbike", "[-4, -3]",
			R"(, "FblVehiclesMoveOnce": { "m_defaultPos": [-4, -3], "m_leftBorder": -9, "m_rightBorder": 9 })"));
	room.child.Drag("Ann", "Motorbike/ChairPlaceColliderPart");
	room.world.Run(0.8f);
	CHECK(X(room, "Motorbike") > -3);
	room.Sounds();
	room.world.Run(5);
	CHECK(X(room, "Motorbike") == -4);
	CHECK(room.Sounds().find("motorbike") == std::string::npos); // once a round
	CHECK(PlaceOf(room, "Ann") == "ChairPlaceColliderPart");
}

TEST_CASE("who leaves while the motorbike is out finds it at its place, and so it ends the next round") {
	Room room("");
	room.Enter("homestyle2");
	float home = X(room, "Motorbike");
	room.child.Tap("Motorbike/Parts/StartVehicles");
	room.world.Run(3);
	room.Leave();
	room.Enter("homestyle2");
	CHECK(X(room, "Motorbike") == home);
	room.child.Tap("Motorbike/Parts/StartVehicles");
	room.world.Run(20);
	CHECK(X(room, "Motorbike") == home);
}

TEST_CASE("what was put where the bus had stood lies in front of it on the next visit") {
	const std::string flag = R"({\"m_wasAway\":1})";
	for (std::string saved : {flag, std::string(), std::string(R"({\"m_color\":2})")}) { // older saves don't say it
		Room room("");
		room.Enter("homestyle2");
		float home = X(room, "Bus");
		room.child.Tap("BusCall/Parts/ButtonArea");
		room.world.Run(15);
		room.Drop("hm2PigeonPecking", {home, -2.5f});
		room.Leave();
		std::string file = "SceneData/homestyle2.json", town = *ReadFile(file);
		REQUIRE(town.find(flag) != town.npos);
		WriteFile(file, town.replace(town.find(flag), flag.size(), saved));
		room.Enter("homestyle2");
		room.world.Run(1);
		CHECK(X(room, "Bus") == home);
		CHECK(room["hm2PigeonPecking"].WorldBottomPos().y < room["Bus"].WorldBottomPos().y);
	}
}

TEST_CASE("who makes room for somebody far from the picture stays near them") {
	Room room(R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-17, -2] },
		{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [-17, -2.5] })");
	GiveWay(room["Ann"], room["Tim"]);
	room.world.Run(2);
	CHECK(std::fabs(X(room, "Ann") - X(room, "Tim")) < 4);
}

TEST_CASE("the bus passes behind the car that is parked in the lane before it") {
	Room room("");
	room.Enter("homestyle2");
	room.child.Tap("BusCall/Parts/ButtonArea");
	room.world.Run(25);
	room.child.Tap("BusCall/Parts/ButtonArea");
	while (X(room, "Bus") < X(room, "StreetCar") && room["Bus"].GetFblComponent<FblVehiclesMove>()->Moving())
		room.world.Run(0.1f);
	auto picture = [&](const char* vehicle) { return room[vehicle].Parts().Sprites().front().Get(); };
	CHECK(picture("StreetCar")->IsInFrontOf(picture("Bus")->Object()));
}

TEST_CASE("the first known word in a vehicle's name is its engine") {
	auto soundOf = [](const std::string& name) {
		Room room(R"({ "name": ")" + name +
			R"(", "Fixture": { "picture": "Sprites/Street/sled" }, "FblVehiclesMoveOnce": { "m_rightBorder": 9 } })");
		room.Sounds();
		room[name].GetFblComponent<FblVehiclesMove>()->StartMove();
		room.world.Run(0.1f);
		return room.Sounds();
	};
	CHECK(soundOf("BusOfCARla") == "car");
	CHECK(soundOf("Minibus") == "bus");
	CHECK(soundOf("Motorbike2") == "motorbike");
	CHECK(soundOf("SLED") == "santa_bell");
	CHECK(soundOf("Tram") == "");
}

} // namespace RoadTest
