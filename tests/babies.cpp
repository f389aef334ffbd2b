// The scanners, and how babies come into the world.

#include "engine/draw.h"
#include "engine/resources.h"
#include "props/clinic/first_aid.h"
#include "roleplay/characters/character.h"
#include "tests/support/room.h"

namespace BabiesTest {
using namespace RoomTest;

std::string Clinic(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Clinic/)" + name + R"(", "at": )" + at + more +
		" }";
}
const std::string ann = R"(, { "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] })";
const std::string ball = R"(, { "name": "Ball", "at": [8, -4], "Movable": { "size": [0.9, 0.8], "type": ["Toy"] } })";

bool IsFree(Room& room, const std::string& name) { return room[name].GetFblComponent<FblDraggable>()->IsActive(); }
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
float AngleOf(Room& room, const std::string& person) { return room[person].Parts().Trans()->LocalAngle(); }
bool IsShown(Room& room, const std::string& picture) {
	return room.world.Find(picture)->Get<SpriteRenderer>()->color.a > 0.5f;
}

TEST_CASE("in the bath a baby's hat stays on its head") {
	Room room(
		Clinic("Baby", "[-6, -3.5]") + R"(, { "name": "Bath", "at": [0, -2], "like": "Prefabs/Objects/Home/Bath" },
		{ "name": "Board", "at": [9, -3.7], "like": "Prefabs/Objects/Playground/Skateboard" },
		{ "name": "Cap", "at": [6, -3.7], "Movable": { "size": [0.8, 0.5], "type": ["Hat"] } })");
	auto picture = [&](const std::string& thing) { return room[thing].Parts().Trans()->Position().y; };
	room.child.Drag("Cap", "Baby/HatPlace");
	room.world.Run(0.5f);
	float dry = picture("Cap") - picture("Baby");
	room.Drop("Baby", {0, 0.5f});
	room.world.Run(2);
	REQUIRE(PlaceOf(room, "Baby") == "Water");
	REQUIRE(PlaceOf(room, "Cap") == "HatPlace");
	CHECK(picture("Cap") - picture("Baby") == doctest::Approx(dry));
	room.Drop("Cap", {6, -3.5f});
	CHECK(room["Cap"].Parts().Trans()->LocalPosition().y == 0);
	room.Drop("Baby", {-6, -3.5f});
	room.Drop("Board", {0, 0.5f});
	room.Drop("Baby", {0, 0.5f});
	REQUIRE(PlaceOf(room, "Baby") == "Deck");
	room.child.Drag("Cap", "Baby/HatPlace");
	room.world.Run(0.5f);
	CHECK(picture("Cap") - picture("Baby") == doctest::Approx(dry)); // also when it gets it on something that floats
}

TEST_CASE("the whale scans people who lie in it, until the red button or whoever lifts them out stops it") {
	Room room(Clinic("WhaleScanner", "[0, 0]") + ann + ball);
	room.Drop("Ball", {0, 0});
	CHECK(PlaceOf(room, "Ball") == "FloorSurface");
	room.child.Tap("WhaleScanner/ScanButton");
	CHECK(room.Sounds().find("machine_press") == std::string::npos); // nobody is in there
	CHECK_FALSE(IsShown(room, "WhaleScanner/Light"));

	room.Drop("Ann", {0, 0});
	CHECK(PlaceOf(room, "Ann") == "Couch");
	CHECK(AngleOf(room, "Ann") == doctest::Approx(90));
	CHECK(IsShown(room, "WhaleScanner/Door"));
	for (const char* end : {"button", "lift"}) {
		CAPTURE(end);
		room.child.Tap("WhaleScanner/ScanButton");
		room.world.Run(0.5f);
		CHECK(IsShown(room, "WhaleScanner/Light"));
		if (end == std::string("button")) room.child.Tap("WhaleScanner/StopButton");
		else room.Drop("Ann", {-8, -2});
		room.world.Run(0.5f);
		CHECK_FALSE(IsShown(room, "WhaleScanner/Light"));
	}
	CHECK(AngleOf(room, "Ann") == doctest::Approx(0));
	CHECK_FALSE(IsShown(room, "WhaleScanner/Door"));
}

TEST_CASE("who was left in the whale sleeps there behind the shut door, and no scan runs") {
	Room room(Clinic("WhaleScanner", "[0, 0]",
		R"(, "children": [{ "name": "Couch", "children": [{ "name": "Ann", "like": "Prefabs/Objects/People/Adult" }] }])"));
	room.world.Run(0.5f);
	CHECK(AngleOf(room, "Ann") == doctest::Approx(90));
	CHECK(room["Ann"].GetFblComponent<FblCharacter>()->CharacterController().Activity() == CharacterActivity::Sleep);
	CHECK(IsShown(room, "WhaleScanner/Door"));
	CHECK_FALSE(IsShown(room, "WhaleScanner/Light"));
	CHECK(room.Sounds().find("close_fridge") == std::string::npos);
}

TEST_CASE("the owl lets nobody go before it has looked them over") {
	Room room(Clinic("OwlScanner", "[0, -0.5]") + ann + ball);
	room.Drop("Ann", {0, -1.3f});
	CHECK(PlaceOf(room, "Ann") == "ScannerPlace");
	CHECK(IsShown(room, "OwlScanner/Light"));
	CHECK_FALSE(IsFree(room, "Ann"));
	room.Drop("Ball", room["Ann"].RootTransform().Pos()); // no hand takes it
	CHECK(PlaceOf(room, "Ball") == "FloorSurface");
	room.world.Run(5);
	CHECK_FALSE(IsShown(room, "OwlScanner/Light"));
	room.Drop("Ann", {-8, -2});
	CHECK(PlaceOf(room, "Ann") == "FloorSurface");
	room.Drop("Ball", {0, -1.3f}); // toys only stand there
	CHECK(PlaceOf(room, "Ball") == "ScannerPlace");
	CHECK_FALSE(IsShown(room, "OwlScanner/Light"));
}

// ---- Babies

const std::string pad = Clinic("CottonPad", "[9, -4.3]");
const std::string things = "," + Clinic("ToyKnife", "[7, -4]") + ball + "," + pad;

struct Ward : Room {
	std::string letters; // of a location, before its things' names

	Ward()
		: Room(Clinic("BirthBed", "[0, -0.8]") + things + ann +
			  R"(, { "name": "Bob", "like": "Prefabs/Objects/People/Adult", "at": [-11, -2] })") {
		Prepare();
	}
	explicit Ward(const std::string& location) : Room(""), letters("nt5") { // its mother lies there at each visit
		AddTextResource("Locations/" + location,
			R"({ "children": [{ "name": "GameplayGroup", "children": [)" +
				Clinic("BirthBed", "[0, -0.8]", R"(, "children": [{ "name": "BedVerPlaceColliderPart", "children": [
					{ "name": "Ann", "like": "Prefabs/Objects/People/Adult" }] }])") +
				things +
				R"(, { "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
					{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true }] } }] }] })");
		Enter(location);
		Prepare();
	}
	void Prepare() {
		(*this)["Ann"].Object().Get<FblCharacterView>()->FindCharacterComponentBySaveID("beard")->RemoveComponent();
		(*this)[letters + "CottonPad"].GetFblComponent<FblCotton>()->ToggleMeds(true, false);
	}

	Vector2 Belly() { return world.Find("BirthBed/WoundColliderBelly")->Position().XY(); }
	void LayDown() { Drop("Ann", Belly()); }
	void Stroke() { Take(letters + "CottonPad"), Carry(Belly()), Carry({9, -4.2f}), Release(); }
	void TreatBelly() {
		for (int i = 0; i < 3; i++) Stroke(), world.Run(0.5f);
	}
	void Cut() { Drop(letters + "ToyKnife", Belly()); }
};

TEST_CASE("cream, a cut, and a baby hangs in the stork's sling; its mother can get up") {
	Ward room;
	Vector2 sling = room.world.Find("BirthBed/Sling/Newborn")->Position().XY();
	for (Vector2 to : {sling, Vector2{-8, -4}, sling}) { // it takes one back
		room.Drop("Baby1", to);
		CHECK(room.On("Newborn") == (to == sling ? List{"Baby1"} : List()));
	}
	room.Drop("Baby1", {-8, -4});
	room.Drop("Ball", room.Belly());
	CHECK(PlaceOf(room, "Ball") == "Mattress");
	room.Drop("Ball", {8, -4});
	room.Drop("Bob", room.Belly()); // has a beard
	CHECK(PlaceOf(room, "Bob") == "FloorSurface");
	room.Drop("Bob", {-11, -2});
	room.Stroke(); // nobody lies there
	CHECK_FALSE(IsShown(room, "BirthBed/Cream"));

	room.Drop("Ann", room.Belly());
	CHECK(PlaceOf(room, "Ann") == "BedVerPlaceColliderPart");
	CHECK(IsFree(room, "Ann"));
	room.Drop("ToyKnife", room.Belly()); // too early
	CHECK(PlaceOf(room, "ToyKnife") == "Mattress");
	for (int i = 0; i < 3; i++) {
		CHECK_FALSE(IsShown(room, "BirthBed/Open"));
		room.Stroke();
		CHECK_FALSE(IsFree(room, "Ann"));
		room.world.Run(0.5f);
	}
	CHECK(IsShown(room, "BirthBed/Cream"));
	room.Take("ToyKnife"), room.Carry(room.Belly()), room.Release();
	room.world.Run(0.5f);
	CHECK_FALSE(IsFree(room, "ToyKnife"));
	room.world.Run(4);
	CHECK(room.On("Newborn") == List{"Baby8"});
	for (const char* free : {"ToyKnife", "Ann", "Baby8"}) CHECK(IsFree(room, free));

	room.Drop("Baby8", {-6, -4});
	CHECK(PlaceOf(room, "Baby8") == "FloorSurface");
	CHECK(room.world.Find("Baby8/Parts/Picture")->Get<SpriteRenderer>()->mask == MaskInteraction::None);
	for (const char* next : {"Baby7", "Baby6", "Baby5", "Baby4"}) { // also when the sling isn't empty yet
		room.Drop("ToyKnife", {7, -4});
		room.Drop("Ann", {-9, -2});
		CHECK(IsShown(room, "BirthBed/Cover"));
		room.LayDown(), room.TreatBelly(), room.Cut();
		room.world.Run(4);
		CHECK(room.On("Newborn") == List{next});
	}

	room.Drop("Ann", {-9, -2}); // all are born: she only rests
	room.LayDown(), room.Stroke();
	CHECK(PlaceOf(room, "Ann") == "BedVerPlaceColliderPart");
	CHECK(IsShown(room, "BirthBed/Cover"));
	CHECK_FALSE(IsShown(room, "BirthBed/Cream"));
	CHECK(PlaceOf(room, "Baby8") == "FloorSurface");
}

TEST_CASE("the birth bed goes on wherever the child left it") {
	const struct {
		std::string left;
		std::function<void(Ward&)> before, after;
	} cases[] = {
		{"the mother lies there", [](Ward&) {}, [](Ward& room) { room.TreatBelly(), room.Cut(); }},
		{"some cream is on", [](Ward& room) { room.Stroke(), room.world.Run(0.5f); },
			[](Ward& room) { room.Stroke(), room.world.Run(0.5f), room.Stroke(), room.world.Run(0.5f), room.Cut(); }},
		{"the last cream just comes on",
			[](Ward& room) { room.Stroke(), room.world.Run(0.5f), room.Stroke(), room.world.Run(0.5f), room.Stroke(); },
			[](Ward& room) { room.Cut(); }},
		{"the knife lies ready on the blanket",
			[](Ward& room) {
				room.Drop("nt5ToyKnife", room.Belly() + Vector2{1.3f, 0}), room.TreatBelly();
			},
			[](Ward& room) {
				room.world.Run(4);
				CHECK(room.On("Newborn").empty());
				room.Cut();
			}},
		{"the knife is at work",
			[](Ward& room) {
				room.TreatBelly();
				room.Take("nt5ToyKnife"), room.Carry(room.Belly()), room.Release(), room.world.Run(0.4f);
			},
			[](Ward&) {}},
		{"the baby is born", [](Ward& room) { room.TreatBelly(), room.Cut(), room.world.Run(1); }, [](Ward&) {}},
	};
	for (auto& [left, before, after] : cases) {
		CAPTURE(left);
		Ward room("natural5");
		room.Drop("nt5Baby1", {-8, -4});
		before(room);
		room.Leave();
		room.Enter("natural5");
		after(room);
		room.world.Run(4);
		CHECK(room.On("Newborn") == List{"nt5Baby8"});
		CHECK(IsShown(room, "BirthBed/Open"));
		CHECK(IsFree(room, "Ann"));
		room.Drop("Ann", {-9, -2});
		CHECK(PlaceOf(room, "Ann") == "FloorSurface");
		room.Drop("nt5Baby8", {-6, -4});
		CHECK(PlaceOf(room, "nt5Baby8") == "FloorSurface");
	}
}

TEST_CASE("no mother is kept in bed for a knife that is gone") {
	Ward room("natural5");
	room.Stroke();
	CHECK_FALSE(IsFree(room, "Ann"));
	room["nt5ToyKnife"].Object().tag = Constants::UnsaveableTag; // it's in another place tomorrow
	room.Leave();
	room.Enter("natural5");
	CHECK(IsFree(room, "Ann"));
}

} // namespace BabiesTest
