// People: what they hold, eat and wear, where they sit and sleep, and what is left of it on the next visit.

#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

struct PeopleRoom : RoomTest::Room {
	PeopleRoom()
		: Room(R"(
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] },
			{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [5, -2.5] },
			{ "name": "Ball", "at": [-6, -3], "Movable": { "size": [0.8, 0.8], "type": ["Toy"] } },
			{ "name": "Bun", "at": [-4, -3], "Movable": { "size": [0.8, 0.6], "type": ["Food"] } },
			{ "name": "Chair", "at": [10, -3], "Fixture": { "size": [2, 2] },
			  "Places": { "parts": [{ "name": "ChairPlaceColliderPart", "size": [1.6, 1.6] }] } },
			{ "name": "Bed", "at": [15, -3], "Fixture": { "size": [4, 1.6] },
			  "Places": { "parts": [{ "name": "BedHorLeftPlaceColliderPart", "size": [3, 1.4] }] } })") {}
	FblCharacter& Person(const std::string& name) { return *(*this)[name].GetFblComponent<FblCharacter>(); }
	std::string Face(const std::string& name) {
		return Person(name).View()->m_animationBehaviour->m_animator->ClipName();
	}
};

} // namespace

TEST_CASE("a mouth opens for food, and chews it") {
	PeopleRoom room;
	SceneObject& mouth = *room["Tim"].Object().Find("Parts/Head/MouthEat");
	room.Take("Bun");
	room.Carry(mouth.Position().XY());
	room.world.Run(0.3f);
	CHECK(room.Face("Tim") == "AnimationMouthEat");
	room.Release();
	room.world.Run(0.8f);
	CHECK(room.Face("Tim") == "AnimationEating");
	room.world.Run(1.5f);
	CHECK(room.Face("Tim") == "AnimationHappy");
	CHECK(room["Bun"].Trashed);
}

TEST_CASE("an arm comes up for what the hand holds, and hangs again without it") {
	PeopleRoom room;
	SceneObject& arm = *room["Ann"].Object().Find("Parts/ArmLeftGroup");
	SceneObject& hand = *arm.Find("HandLeft/HandLeftCollider");
	float atRest = arm.LocalAngle();
	room.Drop("Ball", hand.Position().XY());
	CHECK(room["Ball"].Object().Parent() == &hand);
	CHECK(arm.LocalAngle() == doctest::Approx(360 - 53));
	CHECK(std::fabs(std::remainder(room["Ball"].Object().Angle(), 360)) < 1);
	room.Drop("Ball", {-8, 0});
	CHECK(arm.LocalAngle() == doctest::Approx(atRest));
}

TEST_CASE("people sit on chairs and sleep in beds until they are taken away") {
	PeopleRoom room;
	FblCharacter& ann = room.Person("Ann");
	room.Drop("Ann", {10, -1.5f});
	CHECK(ann.CharacterController().Activity() == CharacterActivity::Sit);
	room.Drop("Ann", {15, -2});
	CHECK(ann.CharacterController().Activity() == CharacterActivity::Sleep);
	CHECK(ann.View()->m_animationBehaviour->IsSleeping());
	room.Drop("Ann", {0, 0});
	CHECK(ann.CharacterController().Activity() == CharacterActivity::Nothing);
	CHECK_FALSE(ann.View()->m_animationBehaviour->IsSleeping());
	SceneObject& leg = *room["Ann"].Object().Find("Parts/LegLeft");
	room.world.Run(1);
	CHECK(std::fabs(std::remainder(leg.LocalAngle(), 360)) < 2);
}

TEST_CASE("people go into the panel beside whom they are dropped on, and come out at the finger") {
	PeopleRoom room;
	CharacterPanelUI& panel = *room.Game().CharacterPanel();
	panel.Show(true, false);
	for (const char* name : {"Ann", "Tim"}) {
		room.child.Drag(name, "CharPanelPlaceColliderPart");
		room.world.Run(0.5f);
	}
	REQUIRE(panel.Characters().size() == 2);
	CHECK(room["Ann"].IsInCharPanel);
	CHECK(room.Person("Ann").CurrentScene == "");
	SceneObject& slot = *room["Tim"].Object().Parent();
	room.child.Drag(slot.Path(), "640,360");
	room.world.Run(1);
	CHECK(panel.Characters().size() == 1);
	CHECK_FALSE(room["Tim"].IsInCharPanel);
	CHECK(room["Tim"].Object().Parent()->name == "FloorSurface");
	CHECK(room["Tim"].Object().Scale().x == doctest::Approx(1));
}
