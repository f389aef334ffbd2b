// What is cooked, baked and cut.

#include "props/kitchen/cookware.h"
#include "roleplay/model/prefab_path.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

struct Kitchen : RoomTest::Room {
	Kitchen()
		: Room(R"(
			{ "name": "Stove", "like": "Prefabs/Objects/Kitchen/StoveWide", "at": [0, -2.5] },
			{ "name": "Pot", "like": "Prefabs/Objects/Kitchen/Pot", "at": [7, -3] },
			{ "name": "Potato", "like": "Prefabs/Objects/Foods/Potato", "at": [-6, -3.5] },
			{ "name": "Carrot", "like": "Prefabs/Objects/Foods/Carrot", "at": [-10, -3.5] },
			{ "name": "Knife", "like": "Prefabs/Objects/Kitchen/KitchenKnife", "at": [-13, -3.5] },
			{ "name": "Ball", "at": [-8, -3.5], "Movable": { "size": [0.6, 0.6], "type": ["Toy"] } })") {}
	std::string InPot() {
		std::string all;
		(*this)["Pot"].Parenting().Loop([&](FblObject& held) {
			all += held.Parts().Trans()->FindChild("Picture")->Get<SpriteRenderer>()->sprite->name + " ";
		});
		return all;
	}
};

} // namespace

TEST_CASE("a pot on a burning stove cooks what is in it, and what comes") {
	Kitchen kitchen;
	kitchen.child.Drag("Potato", "Pot/CookerSurfacePartSurfaceCol");
	kitchen.world.Run(1);
	CHECK(kitchen.InPot() == "potato ");
	kitchen.child.Drag("Pot", "StoveLeft");
	kitchen.world.Run(1);
	CHECK(kitchen["Pot"].Object().Parent()->name == "StoveLeft");
	CHECK(kitchen.InPot() == "potato ");
	kitchen.child.Tap("KnobLeft");
	kitchen.world.Run(0.5f);
	CHECK(kitchen.InPot() == "potato-boiled ");
	CHECK(kitchen["Potato"].Trashed);
	kitchen.child.Drag("Pot", "8,0");
	CHECK_FALSE(kitchen["Pot"].GetFblComponent<FblCookware>()->CanCook());
}

TEST_CASE("a knife cuts what it can cut") {
	Kitchen kitchen;
	kitchen.child.Drag("Knife", "Carrot");
	kitchen.world.Run(1);
	CHECK(kitchen["Carrot"].Trashed);
	int sticks = 0;
	for (auto& name : kitchen.On("Floor/FloorSurface"))
		sticks += kitchen[name].Object().Get<PrefabPath>() &&
			kitchen[name].Object().Get<PrefabPath>()->m_path == "Foods/CarrotSticks";
	CHECK(sticks == 2);
	kitchen.child.Drag("Knife", "Ball");
	CHECK_FALSE(kitchen["Ball"].Trashed);
}
