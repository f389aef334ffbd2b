// Vehicles that take somebody for a ride and come back, the mail truck with its belt, and the mail box.

#include "roleplay/characters/character.h"
#include "roleplay/places/destruction.h"
#include "tests/support/room.h"

namespace TrucksTest {
using namespace RoomTest;

std::string Street(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Street/)" + name + R"(", "at": )" + at + more +
		" }";
}
const std::string ann = R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] },)";
const std::string letters = R"(, { "name": "LetterRose", "like": "Prefabs/Objects/Post/LetterRose", "at": [-7, -4] },
	{ "name": "LetterSky", "like": "Prefabs/Objects/Post/LetterSky", "at": [-6, -4] },
	{ "name": "LetterSun", "like": "Prefabs/Objects/Post/LetterSun", "at": [-5, -4] })";
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
float X(Room& room, const std::string& thing) { return room[thing].Object().Position().x; }
void Board(Room& room, const std::string& seat) { room.child.Drag("Ann", seat, PlayScript::End::OwnMiddle); }

TEST_CASE("each vehicle takes its rider out of the picture and home again") {
	const struct {
		std::string name, seat, button; // none: it starts by itself
		bool holdsRider;
	} vehicles[] = {
		{"Ambulance", "Cab/ChairPlaceColliderPartDriver", "AmbulanceButton", true},
		{"Jeep", "ChairPlaceColliderPart", "", true},
		{"Helicopter", "ChairPlaceColliderPart", "Parts/TapArea", true},
		{"FarmTruck", "ChairPlaceColliderPart", "", false},
		{"MailTruck", "ChairPlaceColliderPart", "Parts/TapArea", false},
	};
	for (auto& vehicle : vehicles) {
		CAPTURE(vehicle.name);
		Room room(ann + Street(vehicle.name, "[0, -1.5]"));
		FblDraggable& grip = *room["Ann"].GetFblComponent<FblCharacter>()->Draggable();
		Board(room, vehicle.name + "/" + vehicle.seat);
		std::string seat = PlaceOf(room, "Ann");
		CHECK(vehicle.seat.ends_with(seat));
		for (int round = 0; round < 2; round++) {
			if (!vehicle.button.empty()) room.child.Tap(vehicle.name + "/" + vehicle.button);
			else if (round > 0) room.child.Tap(vehicle.name + (vehicle.holdsRider ? "/JeepButton" : "/Parts/TapArea"));
			room.world.Run(0.5f);
			CHECK(grip.IsActive() == !vehicle.holdsRider);
			float furthest = 0;
			for (int i = 0; i < 120; i++) {
				room.world.Run(0.1f);
				furthest = std::max(furthest, std::fabs(X(room, "Ann")));
			}
			CHECK(furthest > 15);
			CHECK(X(room, vehicle.name) == doctest::Approx(0).epsilon(0.01));
			CHECK(PlaceOf(room, "Ann") == seat);
			CHECK(room["Ann"].RootTransform().LocalScale().x > 0);
			CHECK(grip.IsActive());
		}
	}
}

TEST_CASE("the pilot stays in the helicopter on its way, though a spray can was just carried across it") {
	Room room(ann + Street("Helicopter", "[0, -1.5]") +
		R"(, { "name": "Can", "like": "Prefabs/Objects/Apron/SprayCan", "at": [6, -4] })");
	Board(room, "Helicopter/ChairPlaceColliderPart");
	room.child.Drag("Can", "Helicopter/AirplaneColliderPart");
	room.child.Tap("Helicopter/Parts/TapArea");
	room.world.Run(0.5f);
	CHECK(!room["Ann"].GetFblComponent<FblCharacter>()->Draggable()->IsActive());
}

TEST_CASE("who drives off alone, and who doesn't") {
	Room room(ann + Street("Ambulance", "[-4, -1.5]") + "," + Street("MailTruck", "[4, -1.5]"));
	auto stands = [&](const char* vehicle, float x) { return std::fabs(X(room, vehicle) - x) < 0.01f; };
	room.child.Tap("Ambulance/AmbulanceButton");
	room.child.Tap("MailTruck/Parts/TapArea");
	room.world.Run(1);
	CHECK(stands("Ambulance", -4));
	CHECK(stands("MailTruck", 4));
	Board(room, "Ambulance/ChairPlaceColliderPart"); // a patient can't drive
	room.child.Tap("Ambulance/AmbulanceButton");
	room.world.Run(1);
	CHECK(stands("Ambulance", -4));
}

TEST_CASE("the jeep drives off empty; the farm truck not with a ball on its bed, but with somebody there") {
	Room room(
		ann + Street("Jeep", "[-4, -1.5]") + "," + Street("FarmTruck", "[4, -1.5]") + "," + Thing("Ball", "[0, -4]"));
	room.child.Tap("Jeep/JeepButton");
	room.child.Drag("Ball", "FarmTruck/Bed", PlayScript::End::OwnFoot);
	room.world.Run(1);
	CHECK(X(room, "Jeep") > 0);
	CHECK(X(room, "FarmTruck") == doctest::Approx(4));
	CHECK(PlaceOf(room, "Ball") == "Bed");
	room.child.Drag("Ann", "FarmTruck/Bed", PlayScript::End::OwnFoot);
	room.world.Run(1);
	CHECK(X(room, "FarmTruck") > 5);
	CHECK(PlaceOf(room, "Ann") == "Bed");
}

TEST_CASE("who sits on a bale in the trailer still does when the tractor is home again") {
	Room room(ann + R"({ "name": "Tractor", "like": "Prefabs/Objects/Farm/Tractor", "at": [0, -2] },
		{ "name": "Bale", "like": "Prefabs/Objects/Farm/HayBale", "at": [6, -4] })");
	room.Drop("Bale", {-4.3f, -2.2f});
	room.Drop("Ann", {-4.3f, -0.8f});
	room.child.Tap("Tractor");
	room.world.Run(8);
	CHECK(room["Ann"].Parenting().Parent() == &room["Bale"]);
	CHECK(PlaceOf(room, "Bale") == "Load");
}

TEST_CASE("who was put where the trailer had stood sits in it on the next visit") {
	Room room("");
	room.Enter("barn");
	room.child.Tap("barTractor");
	room.world.Run(1.5f);
	room.Drop("barFarmHedgehog", {16.2f, -4});
	room.Leave();
	room.Enter("barn");
	room.world.Run(1);
	CHECK(PlaceOf(room, "barFarmHedgehog") == "Load"); // not behind it
}

TEST_CASE("parcels wait at the belt's end until the mail truck is back from its first trip, and its hatch open") {
	Room room(ann + Street("MailBelt", "[-6, -2.9]") + "," +
		Street("MailTruck", "[0.47, -1.5]", R"(, "FblPostMailTruck": { "m_conveyer": "MailBelt" })") + "," +
		Thing("Ball", "[-8, -4]") + "," + Thing("Crate", "[-9, -4]") + letters);
	room.child.Drag("Crate", "MailTruck/Hold", PlayScript::End::OwnFoot);
	CHECK(PlaceOf(room, "Crate") != "Hold");
	room.child.Drag("Ball", "MailBelt/Top", PlayScript::End::OwnFoot);
	room.child.Tap("MailBelt/MailBeltButton");
	room.world.Run(8);
	CHECK(PlaceOf(room, "Ball") == "Top");
	CHECK(X(room, "Ball") < -3.8f);

	Board(room, "MailTruck/ChairPlaceColliderPart");
	room.child.Tap("MailTruck/Parts/TapArea");
	room.world.Run(1);
	CHECK(room.world.Find("MailTruck/Parts/Wheels/Wheel1")->LocalAngle() != 0);
	room.world.Run(11);
	CHECK(PlaceOf(room, "Ball") == "Top");
	float end = X(room, "Ball");
	room.child.Tap("MailTruck/Door/Shut");
	room.world.Run(0.2f);
	CHECK(X(room, "Ball") > end + 0.1f);
	room.child.Tap("MailTruck/Door/Open"); // while it rides in
	room.world.Run(2);
	CHECK(X(room, "Ball") == doctest::Approx(end));
	room.child.Tap("MailTruck/Door/Shut");
	room.world.Run(5);
	CHECK(PlaceOf(room, "Ball") == "Hold");
	for (const char* letter : {"LetterRose", "LetterSky", "LetterSun"}) {
		room.child.Drag(letter, "MailBelt/Top", PlayScript::End::OwnFoot);
		room.world.Run(5);
	}
	CHECK(room.On("MailTruck/Hold") == List{"LetterRose", "Ball"}); // more would hide one
	CHECK(room.On("MailBelt/Top") == List{"LetterSky", "LetterSun"});
}

TEST_CASE("what waits at the belt's end lies one behind the other, so that each is seen") {
	Room room(Street("MailBelt", "[0, -2.9]") + letters + "," + Thing("Crate", "[-9, -4]") + "," +
		Thing("Ball", "[-8, -4]") +
		R"(, { "name": "LetterWhite", "like": "Prefabs/Objects/Post/LetterWhite", "at": [-4, -4] },
			{ "name": "ParcelFlat", "like": "Prefabs/Objects/Post/ParcelFlat", "at": [4, -4] })");
	room.child.Tap("MailBelt/MailBeltButton");
	for (const char* next : {"LetterRose", "LetterSky", "LetterSun", "Crate", "Ball", "LetterWhite", "ParcelFlat"}) {
		CAPTURE(next);
		room.child.Drag(next, "MailBelt/Top", PlayScript::End::OwnFoot);
		room.world.Run(0.7f);
		float landed = X(room, next);
		room.world.Run(3);
		CHECK(X(room, next) > landed - 0.01f); // the belt doesn't run backwards
	}
	CHECK(room.On("MailBelt/Top").size() == 7); // nothing is pushed onto the street
	float third = room["LetterSun"].Parts().Size().x / 3;
	CHECK(X(room, "LetterSky") < X(room, "LetterRose") - third);
	CHECK(X(room, "LetterSun") < X(room, "LetterSky") - third);
}

TEST_CASE("what is let go over a parcel on the belt lies in front of it, also when that stands a few pixels too low") {
	Room room(Street("MailBelt", "[0, -2.9]") + "," + Thing("Crate", "[-8, -4]") + "," + Thing("Ball", "[-9, -4]"));
	room.child.Drag("Crate", "MailBelt/Top", PlayScript::End::OwnFoot);
	FblObjectTransform &crate = room["Crate"].RootTransform(), &ball = room["Ball"].RootTransform();
	crate.SetLocalPos(crate.LocalPos() - Vector2{0, 0.04f});
	room.Drop("Ball", {crate.X() + 0.4f, 1});
	CHECK(PlaceOf(room, "Ball") == "Top");
	CHECK(ball.GetSiblingIndex() > crate.GetSiblingIndex());
}

TEST_CASE("a hand puts things into the mail truck while its hatch is open") {
	Room room(Street("MailTruck", "[0, -1.5]") + "," + Thing("Ball", "[-8, -4]"));
	room.Drop("Ball", {-2, -1.5f});
	CHECK(PlaceOf(room, "Ball") == "ChestPlace2");
	room.Drop("Ball", {-8, -4});
	room.child.Tap("MailTruck/Door/Open");
	room.world.Run(0.5f);
	room.Drop("Ball", {-2, -1.5f});
	CHECK(PlaceOf(room, "Ball") == "FloorSurface");
}

TEST_CASE("the mail box takes letters and no toys") {
	Room room(Street("MailBox", "[0, -2]") + "," + Thing("Ball", "[5, -4]") +
		R"(, { "name": "LetterRose", "like": "Prefabs/Objects/Post/LetterRose", "at": [-5, -4] })");
	room.child.Drag("Ball", "MailBox/GarbageColliderPart");
	room.child.Drag("LetterRose", "MailBox/GarbageColliderPart");
	room.world.Run(1.5f);
	CHECK_FALSE(room["Ball"].IsInTrash());
	Ref<SceneObject> letter = room.world.Find("LetterRose");
	CHECK((!letter || letter->Get<FblObject>()->IsInTrash()));
}

TEST_CASE("what is swept away while the farm truck is out doesn't hide it afterwards") {
	Room room(ann + Street("StreetMud", "[-5, -3]") + "," + Street("FarmTruck", "[4, -1.5]"));
	room.child.Tap("FarmTruck/Parts/TapArea");
	room.world.Run(1);
	room.Game().GetDestructionController().ToTrash(room["StreetMud"]);
	room.world.Run(9);
	REQUIRE(X(room, "FarmTruck") == doctest::Approx(4));
	CHECK(room["FarmTruck"].LayerSortingOrder() == room["FarmTruck"].Object().SiblingIndex());
}

TEST_CASE("who leaves during a ride finds the truck at home, and its load on it") {
	Room room("");
	room.Enter("homestyle2");
	float home = X(room, "FarmTruck");
	room.child.Drag("hm2LetterRose", "FarmTruck/Bed", PlayScript::End::OwnFoot);
	room.child.Tap("FarmTruck/Parts/TapArea");
	room.world.Run(2);
	CHECK(X(room, "FarmTruck") > home + 1);
	room.Leave();
	room.Enter("homestyle2");
	CHECK(X(room, "FarmTruck") == doctest::Approx(home));
	CHECK(PlaceOf(room, "hm2LetterRose") == "Bed");
}

} // namespace TrucksTest
