// The gym: its machines, costumes and clothes.

#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/ground/gravityable.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

struct Gym : RoomTest::Room {
	explicit Gym(const std::string& thing)
		: Room(R"(
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] },
			{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] },)" +
			  thing) {}
	FblCharacter& Person(const std::string& name) { return *(*this)[name].GetFblComponent<FblCharacter>(); }
	std::string PlaceOf(const std::string& name) { return (*this)[name].Object().Parent()->name; }
	int Worn(const std::string& person, const std::string& slotId) {
		auto* slot = Person(person).View()->FindCharacterComponentBySaveID(slotId);
		return slot && slot->IsShowing() ? slot->TypeIndex() : 0;
	}
	int Costume(const std::string& person) { return Person(person).View()->m_specialCostumeHandler->TypeIndex(); }
	void Give(const std::string& thing, const std::string& person) {
		Drop(thing, world.Find(person + "/Parts/Body/Body")->Position().XY());
	}
};

} // namespace

TEST_CASE("the treadmill runs with whoever is on it, as fast as the buttons say") {
	Gym gym(R"({ "name": "Treadmill", "like": "Prefabs/Objects/Gym/Treadmill", "at": [0, -1.4] },)" +
		RoomTest::Thing("Ball", "[5, -3.7]"));
	auto level = [&] {
		for (int i = 4; i > 0; i--)
			if (gym.world.Find("Treadmill/Parts/Level" + std::to_string(i))->Get<SpriteRenderer>()->color.a > 0)
				return i;
		return 0;
	};
	gym.child.Tap("Treadmill/ButtonFaster");
	CHECK(level() == 0);
	gym.child.Drag("Ann", "Treadmill/TreadmillColliderPart", PlayScript::End::OwnMiddle);
	gym.world.Run(0.5f);
	CHECK(gym.Person("Ann").CharacterController().Activity() == CharacterActivity::Run);
	CHECK(gym.world.Find("Ann/Parts/Head/Mouth/open")->IsActive());
	CHECK(level() == 1);
	for (int expected : {2, 3, 4, 4}) {
		gym.child.Tap("Treadmill/ButtonFaster");
		CHECK(level() == expected);
	}
	gym.child.Tap("Treadmill/ButtonSlower");
	CHECK(level() == 3);
	gym.Drop("Ann", {-8, -2});
	CHECK(level() == 0);
	CHECK(gym.Person("Ann").CharacterController().Activity() == CharacterActivity::Nothing);
	gym.Drop("Ball", {-0.5f, -2.4f});
	CHECK(level() == 1);
	gym.Drop("Ball", {6, -3});
	CHECK(level() == 0);
}

TEST_CASE("whoever was left on the treadmill runs on") {
	Gym gym(R"({ "name": "Treadmill", "like": "Prefabs/Objects/Gym/Treadmill", "at": [0, -1.4], "children": [
		{ "name": "TreadmillColliderPart", "children": [{ "name": "Eve", "like": "Prefabs/Objects/People/Adult" }] }
	] })");
	CHECK(gym.Person("Eve").CharacterController().Activity() == CharacterActivity::Run);
	CHECK(gym.world.Find("Treadmill/Parts/Level1")->Get<SpriteRenderer>()->color.a == 1);
}

TEST_CASE("the chair makes a monster, and the same person again") {
	Gym gym(R"({ "name": "Chair", "like": "Prefabs/Objects/Gym/MonsterChair", "at": [0, -0.4] })");
	FblCharacterView& tim = *gym.Person("Tim").View();
	tim.FindCharacterComponentBySaveID("cloth")->ChangeType(3, true);
	Color32 skin = tim.m_charSkinController->SkinColor();
	gym.child.Drag("Tim", "Chair/ChairPlaceColliderPart");
	gym.world.Run(1);
	REQUIRE(gym.PlaceOf("Tim") == "ChairPlaceColliderPart");
	gym.child.Tap("Chair");
	gym.child.Tap("Chair"); // it's busy
	gym.world.Run(4);
	CHECK(tim.m_monsterificationHandler->TypeIndex() > 0);
	CHECK_FALSE(tim.m_charSkinController->SkinColor() == skin);
	tim.FindCharacterComponentBySaveID("hair")->ChangeType(2, true); // instead of the monster's own
	CHECK_FALSE(tim.Object().Find("Parts/Head/monster-fur")->IsActive());
	gym.child.Tap("Chair");
	gym.world.Run(4);
	CHECK(tim.m_monsterificationHandler->TypeIndex() == 0);
	CHECK(tim.m_charSkinController->SkinColor() == skin);
	CHECK(gym.Worn("Tim", "cloth") == 3);
	CHECK(gym.Costume("Tim") == 0);
}

TEST_CASE("a hoop turns round whoever wears it, but not in the panel") {
	Gym gym(R"({ "name": "Hoop", "like": "Prefabs/Objects/Gym/HoopSky", "at": [0, -3] })");
	auto turns = [&] {
		gym.world.Run(1);
		float angle = gym["Hoop"].Object().Angle();
		gym.world.Run(0.1f);
		return gym["Hoop"].Object().Angle() != angle;
	};
	gym.child.Drag("Hoop", "Tim/Parts/HulaHoopPlacePart");
	CHECK(turns());
	gym.child.Drag("Tim", "PeopleButton");
	CHECK_FALSE(turns());
	gym.child.Drag(gym["Tim"].Object().Parent()->Path(), "500,400");
	CHECK(turns());
}

TEST_CASE("the tube sends one person at a time to the panel, as long as it has creatures") {
	Gym gym(R"({ "name": "Tube", "like": "Prefabs/Objects/Gym/MonsterTube", "at": [0, -0.25] })");
	gym.Drop("Tim", {0.8f, 1});
	gym.Drop("Ann", {0, -1});
	CHECK(gym.PlaceOf("Tim") == "ScannerPlace");
	CHECK(gym["Tim"].Object().Position().x == doctest::Approx(0)); // in the middle, wherever he was let go
	CHECK(gym.PlaceOf("Ann") != "ScannerPlace");
	gym.Drop("Ann", {-8, -2});
	gym.child.Tap("Tube");
	gym.world.Run(2);
	CHECK(gym.Person("Tim").IsInsidePanel());
	CHECK(gym.Game().CharacterPanel()->IsShow()); // or he would seem to be gone
	gym.world.Run(3);
	CHECK_FALSE(gym.Game().CharacterPanel()->IsShow());
	CHECK(gym["OneEye"].Object().IsActive());
	CHECK(gym.PlaceOf("OneEye") == "OnePlace");

	gym.Drop("Ann", {0, -1});
	gym.child.Tap("Tube");
	gym.world.Run(3);
	CHECK(gym.PlaceOf("Slime") == "OnePlace");
	CHECK(gym.PlaceOf("OneEye") == "FloorSurface"); // or nobody would see the next one
}

TEST_CASE("clothes fit those they are made for, and a skirt comes instead of trousers") {
	Gym gym(R"(
		{ "name": "Dress", "like": "Prefabs/Objects/Gym/DottedDress", "at": [-3, -3] },
		{ "name": "Pyjamas", "like": "Prefabs/Objects/Gym/Pyjamas", "at": [3, -3] })");
	gym.Person("Ann").View()->FindCharacterComponentBySaveID("pants")->ChangeType(1, true);
	gym.Give("Pyjamas", "Ann");
	CHECK_FALSE(gym["Pyjamas"].Trashed);
	gym.Give("Dress", "Ann");
	CHECK(gym["Dress"].Trashed);
	CHECK(gym.Worn("Ann", "skirt") == 6);
	CHECK(gym.Worn("Ann", "pants") == 0);
	gym.Give("Pyjamas", "Tim");
	CHECK(gym["Pyjamas"].Trashed);
	CHECK(gym.Worn("Tim", "cloth") == 3);
}

TEST_CASE("costumes are taken from their stand, worn, and hung back there") {
	Gym gym(R"(
		{ "name": "LeftStand", "like": "Prefabs/Objects/Gym/LeftStand", "at": [0, -1] },
		{ "name": "SecondB", "like": "Prefabs/Objects/Gym/CostumeB", "at": [5, -3] },
		{ "name": "Bee", "like": "Prefabs/Objects/Gym/CostumeF", "at": [3, -3] })");
	gym.Drop("Bee", gym["LeftCostumeB"].Object().Position().XY());
	CHECK(gym.PlaceOf("Bee") == "SpecialSuitPlace");
	CHECK(gym.PlaceOf("LeftCostumeB") == "FloorSurface"); // it made room
	Vector2 hanger = gym["Bee"].Object().Position().XY();
	gym.Drop("LeftCostumeB", hanger + Vector2{0.3f, -0.3f});
	CHECK(Distance(gym["LeftCostumeB"].Object().Position().XY(), hanger) < 0.01f);

	gym.Give("LeftCostumeB", "Tim");
	CHECK(gym.Costume("Tim") == 2);
	gym.Give("SecondB", "Tim");
	CHECK(gym.PlaceOf("SecondB").starts_with("Hand")); // he has it on already
	gym.child.Drag("Tim", "LeftB/SpecialSuitPlace");
	gym.world.Run(1);
	CHECK(gym.Costume("Tim") == 0);
	SceneObject& place = *gym.world.Find("LeftB/SpecialSuitPlace");
	auto things = place.GetAllBelow<FblGravityable>();
	CHECK(std::ranges::any_of(things, [&](auto* thing) { // another one like it
		return thing->Object().name != "Tim" && Distance(thing->Object().Position().XY(), hanger) < 0.01f;
	}));
}

TEST_CASE("a costume stand takes any dress, but no boots") {
	Gym gym(R"(
		{ "name": "LeftStand", "like": "Prefabs/Objects/Gym/LeftStand", "at": [0, -1] },
		{ "name": "Dress", "like": "Prefabs/Objects/Gym/DottedDress", "at": [-5, -3] },
		{ "name": "Boots", "at": [5, -3], "Movable": { "size": [0.8, 0.8], "type": ["WearableClothAdult"] }, "FblWearableCloth": { "m_shoesIndex": 5 } })");
	Vector2 hanger = gym["LeftCostumeB"].Object().Position().XY();
	gym.Drop("Dress", hanger);
	gym.Drop("Boots", hanger);
	CHECK(gym.PlaceOf("Dress") == "SpecialSuitPlace");
	CHECK(gym.PlaceOf("Boots") != "SpecialSuitPlace");
}

TEST_CASE("skittles fall away from what hits them, and stand up at a tap") {
	Gym gym(R"(
		{ "name": "Skittle", "like": "Prefabs/Objects/Gym/Skittle", "at": [0, -3] },
		{ "name": "Other", "like": "Prefabs/Objects/Gym/Skittle", "at": [-5, -3] },
		{ "name": "Ball", "at": [3, -3.5], "Movable": { "size": [0.8, 0.8], "type": ["Toy"] } })");
	auto angle = [&] { return std::remainder(gym.world.Find("Skittle/Parts")->LocalAngle(), 360); };
	gym.Drop("Skittle", {0, -3});
	gym.Drop("Other", {-0.5f, -3}); // beside it
	CHECK(std::abs(angle()) < 1);
	gym.Drop("Ball", {-3, -3.5f});
	CHECK(angle() == doctest::Approx(90));
	gym.child.Tap("Skittle");
	gym.world.Run(1);
	CHECK(std::abs(angle()) < 1);
	gym.Drop("Ball", {3, -3.5f});
	CHECK(angle() == doctest::Approx(-90));
}

TEST_CASE("a racket sends the ball up that it's moved against, and no other one") {
	std::string ball = R"("like": "Prefabs/Moves/Bounce", "Movable": { "size": [0.8, 0.8], "type": ["Toy"] })";
	Gym gym(R"({ "name": "Ball", "at": [0, -3.5], )" + ball + R"( }, { "name": "Other", "at": [-5, -3.5], )" + ball +
		R"( }, { "name": "Racket", "at": [3, -3.5], "Movable": { "size": [0.8, 1.6], "type": ["Toy"], "touches": ["BallPlace"] } })");
	auto height = [&](const char* name) { return gym[name].Parts().Trans()->LocalPosition().y; };
	gym.Take("Racket");
	gym.Carry({0, -3.2f});
	CHECK(height("Ball") > 0.5f);
	CHECK(height("Other") == 0);
}

TEST_CASE("what lies in the drawer is there while it is open") {
	Gym gym(R"({ "name": "Carpet", "Fixture": { "visible": false }, "children": [
			{ "name": "Table", "like": "Prefabs/Objects/Gym/MakeUpTable", "at": [0, -3] }] },
		{ "name": "Ball", "at": [4, -3.5], "Movable": { "size": [0.8, 0.8], "type": ["Toy"] } })");
	CHECK_FALSE(gym["NailPolishRose"].Object().IsActive());
	gym.child.Tap("Table/MakeUpDrawer/Shut");
	gym.world.Run(0.5f);
	gym.Drop("NailPolishRose", {-4, -3.5f});
	gym.Drop("Ball", {0, -3.1f});
	CHECK(gym.PlaceOf("Ball") == "ChestPlace");
	gym.child.Tap("Table/MakeUpDrawer/Open");
	gym.world.Run(0.5f);
	CHECK_FALSE(gym["Ball"].Object().IsActive());
	CHECK(gym["NailPolishRose"].Object().IsActive());
}
