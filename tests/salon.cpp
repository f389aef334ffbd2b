// The salon: hair, the spa, and hats that are sewn anew.

#include "roleplay/characters/character.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

struct Salon : RoomTest::Room {
	explicit Salon(const std::string& things)
		: Room(R"(
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] },
			{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] },)" +
			  things) {}
	int HairOf(const std::string& person) {
		auto* view = (*this)[person].GetFblComponent<FblCharacter>()->View();
		return view->FindCharacterComponentBySaveID("hair")->TypeIndex();
	}
	std::string PlaceOf(const std::string& name) { return (*this)[name].Object().Parent()->name; }
	void Press(const std::string& button, int times = 1) {
		while (times--) child.Tap("HairMachine/Parts/" + button), world.Run(0.3f);
	}
};
const char* hairMachine = R"({ "name": "HairMachine", "like": "Prefabs/Objects/Salon/HairMachine", "at": [0, 0] })";

} // namespace

TEST_CASE("under the hood people get the hairdo on the screen; grown-ups and children have their own") {
	Salon salon(hairMachine);
	int annsHair = salon.HairOf("Ann");
	salon.Press("ButtonScissors"); // nobody is there
	salon.child.Drag("Ann", "HairMachine/ChairPlaceColliderPart", PlayScript::End::OwnMiddle);
	salon.world.Run(0.5f);
	CHECK(salon.HairOf("Ann") == annsHair);
	salon.Press("ButtonPrevious"); // before the first comes the last
	salon.Press("ButtonScissors");
	salon.Press("ButtonNext"); // it's busy
	salon.child.Drag("Ann", "300,600");
	CHECK(salon.PlaceOf("Ann") == "ChairPlaceColliderPart");
	salon.world.Run(3);
	CHECK(salon.HairOf("Ann") == 14);
	salon.Press("ButtonNext", 2);
	salon.Press("ButtonScissors");
	salon.world.Run(3);
	CHECK(salon.HairOf("Ann") == 2);
	salon.Drop("Ann", {-8, -2});
	CHECK(salon.PlaceOf("Ann") != "ChairPlaceColliderPart");

	salon.child.Drag("Tim", "HairMachine/ChairPlaceColliderPart", PlayScript::End::OwnMiddle);
	salon.world.Run(0.5f);
	salon.Press("ButtonScissors");
	salon.world.Run(4);
	CHECK(salon.HairOf("Tim") == 1);
}
