// What is cooked, baked and cut.

#include "engine/particles.h"
#include "engine/resources.h"
#include "props/home/door.h"
#include "props/kitchen/cookware.h"
#include "roleplay/hand/user_input.h"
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
			{ "name": "Scissors", "like": "Prefabs/Objects/Kitchen/Scissors", "at": [-14.2, -3.4] },
			{ "name": "Onion", "like": "Prefabs/Objects/Foods/Onion", "at": [-11.5, -3.5] },
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [12, -2] },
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
	kitchen.child.Drag("Onion", "Pot/CookerSurfacePartSurfaceCol"); // soup, and somebody eats it
	kitchen.world.Run(1);
	std::string soup = kitchen.On("Pot/CookerSurfacePart").back();
	CHECK(kitchen.InPot() == "potato-boiled soup-vegetable ");
	kitchen.child.Drag(soup, "Ann/Parts/Head/MouthEat", PlayScript::End::OwnMiddle);
	kitchen.world.Run(2);
	CHECK(kitchen[soup].Trashed);
	kitchen.child.Drag("Pot", "8,0");
	CHECK_FALSE(kitchen["Pot"].GetFblComponent<FblCookware>()->CanCook());
}

TEST_CASE("a burner heats the pan before the pot on it, too, while it burns, and is as it was left tomorrow") {
	RoomTest::Room room("");
	room.Enter("homestyle1");
	room.child.Drag("hm1PanRed", "StoveWide/StoveRight");
	room.world.Run(1);
	REQUIRE(room["hm1PanRed"].Object().Parent()->name == "StoveTop");
	std::string found;
	for (bool isTapped : {false, true, false, true, false}) {
		if (isTapped) room.child.Tap("StoveWide/KnobRight");
		else room.Leave(), room.Enter("homestyle1");
		found += room["hm1PanRed"].GetFblComponent<FblCookware>()->CanCook() ? "hot " : "cold ";
	}
	CHECK(found == "cold hot hot cold cold ");
}

TEST_CASE("a fire that is lit below a pot doesn't roast what is in it") {
	RoomTest::Room room(R"(
		{ "name": "Fire", "like": "Prefabs/Objects/Camp/CampFire", "at": [0, -1.5] },
		{ "name": "Pot", "like": "Prefabs/Objects/Kitchen/Pot", "at": [5, -3.5] },
		{ "name": "Bacon", "like": "Prefabs/Objects/Foods/Bacon", "at": [-6, -3.5] })");
	room.child.Tap("Fire"); // out
	room.child.Drag("Bacon", "Pot/CookerSurfacePart", PlayScript::End::OwnFoot);
	room.child.Drag("Pot", "Fire/CookerSurfacePart", PlayScript::End::OwnFoot);
	room.world.Run(1);
	REQUIRE(room["Bacon"].Object().IsBelow(room["Fire"].Object()));
	CHECK_FALSE(room["Pot"].GetFblComponent<FblCookware>()->CanCook());
	room.child.Tap("Fire");
	room.world.Run(1);
	CHECK(room["Pot"].GetFblComponent<FblCookware>()->CanCook());
	CHECK_FALSE(room["Bacon"].Trashed); // it only got brown
}

TEST_CASE("knife and scissors cut what they can cut") {
	Kitchen kitchen;
	auto cut = [&](const char* tool, const char* food, const std::string& piece) {
		kitchen.child.Drag(tool, food);
		kitchen.world.Run(1);
		CHECK(kitchen[food].Trashed);
		return std::ranges::count_if(kitchen.On("Floor/FloorSurface"), [&](auto& name) {
			auto* path = kitchen[name].Object().template Get<PrefabPath>();
			return path && path->m_path == piece;
		});
	};
	CHECK(cut("Knife", "Carrot", "Foods/CarrotSticks") == 2);
	CHECK(cut("Scissors", "Potato", "Foods/PotatoSlice") == 3); // nothing says what they make of it: as the knife
	kitchen.child.Drag("Knife", "Ball");
	CHECK_FALSE(kitchen["Ball"].Trashed);
}

// ---- Ovens, toaster, pizza, plates

namespace {

// What lies on a surface or in a place, by its pictures.
std::string Pictures(RoomTest::Room& room, const std::string& part) {
	std::string all;
	for (auto& name : room.On(part))
		all +=
			(all.empty() ? "" : " ") + room[name].Object().Find("Parts/Picture")->Get<SpriteRenderer>()->sprite->name;
	return all;
}
float Alpha(RoomTest::Room& room, const std::string& picture) {
	return room.world.Find(picture)->Get<SpriteRenderer>()->color.a;
}

} // namespace

TEST_CASE("an oven bakes behind its door, and what came in a dish stays in it") {
	RoomTest::Room room(R"(
		{ "name": "Stove", "like": "Prefabs/Objects/Kitchen/StoveWide", "at": [0, -2.5] },
		{ "name": "Plate", "like": "Prefabs/Objects/Kitchen/Plate", "at": [7, -3.8] },
		{ "name": "Potato", "like": "Prefabs/Objects/Foods/Potato", "at": [-6, -3.5] },
		{ "name": "Egg", "like": "Prefabs/Objects/Foods/Egg", "at": [-8, -3.5] })");
	room.child.Drag("Potato", "Plate/Top", PlayScript::End::OwnFoot);
	room.Drop("Egg", {7.7f, -3});
	room.child.Tap("OvenDoor/Shut");
	room.world.Run(0.5f);
	room.child.Drag("Plate", "StoveOven/CookerSurfacePart", PlayScript::End::OwnFoot);
	room.world.Run(1);
	REQUIRE(room.On("StoveOven/CookerSurfacePart") == RoomTest::List{"Plate"});
	room.child.Tap("OvenKnob");
	room.world.Run(1);
	CHECK(Pictures(room, "Plate/Top") == "potato-baked omelette");
	FblObject& omelette = room[room.On("Plate/Top").back()]; // larger than the egg, which lay at the edge
	float edge = omelette.RootTransform().LocalPos().x + omelette.Bottom()->Box2D()->size.x / 2;
	CHECK(edge <= room.world.Find("Plate/Top")->Get<BoxCollider2D>()->size.x / 2 + 0.01f);
	room.child.Tap("OvenKnob"); // it is busy
	CHECK_FALSE(room.world.Find("OvenDoor/Open")->Get<FblTapArea>()->IsActive());
	room.world.Run(3.5f);
	CHECK(room.world.Find("OvenDoor/Open")->Get<FblTapArea>()->IsActive());
	CHECK(room.world.Find("OvenKnob")->LocalAngle() == doctest::Approx(0));
	CHECK(Pictures(room, "Plate/Top") == "potato-baked omelette");
}

TEST_CASE("a toaster toasts what is in it, and moves for nothing else") {
	RoomTest::Room room(R"(
		{ "name": "Toaster", "like": "Prefabs/Objects/Kitchen/ToasterWide", "at": [0, -3] },
		{ "name": "Slice", "like": "Prefabs/Objects/Foods/BreadSlice", "at": [-6, -3.5] })");
	room.child.Tap("Lever");
	room.world.Run(0.3f);
	CHECK(room.world.Find("Lever")->LocalAngle() == 0);
	room.child.Drag("Slice", "BreadPlaceRight", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	room.child.Tap("Lever");
	room.world.Run(3);
	CHECK(Pictures(room, "BreadPlaceRight") == "toast-plain");
	CHECK(room["Slice"].Trashed);
}

TEST_CASE("whole food that is only carried past a pizza stays in the hand; let go there, it's on it") {
	RoomTest::Room room(R"(
		{ "name": "Dough", "like": "Prefabs/Objects/Foods/PizzaDough", "at": [0, -3.5] },
		{ "name": "Pineapple", "like": "Prefabs/Objects/Foods/Pineapple", "at": [4, -3.3] },
		{ "name": "Bread", "like": "Prefabs/Objects/Foods/Bread", "at": [-4, -3.5] })");
	room.Take("Pineapple");
	room.Carry({0, -3.3f});
	CHECK_FALSE(room["Pineapple"].Trashed);
	room.Release();
	room.Drop("Bread", {0, -3});
	CHECK(room["Pineapple"].Trashed);
	CHECK(Alpha(room, "Dough/Parts/PizzaPineapple") == 1);
	CHECK(room.On("FloorSurface") == RoomTest::List{"Bread"});
}

TEST_CASE("a pizza takes one topping of each kind, is baked, and is the same tomorrow") {
	RoomTest::Room room("");
	AddTextResource("Locations/natural5", R"({ "children": [
		{ "name": "TapAreaCameraMover", "BoxCollider2D": { "size": [40, 12] } },
		{ "name": "GameplayGroup", "children": [
			{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
				{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] } },
			{ "name": "Oven", "like": "Prefabs/Objects/Kitchen/PizzaOven", "at": [0, -1] },
			{ "name": "Dough", "like": "Prefabs/Objects/Foods/PizzaDough", "at": [6, -3.5] },
			{ "name": "Slice", "like": "Prefabs/Objects/Foods/TomatoSlice", "at": [-6, -3.5] },
			{ "name": "Slice2", "like": "Prefabs/Objects/Foods/TomatoSlice", "at": [-8, -3.5] },
			{ "name": "Olives", "like": "Prefabs/Objects/Foods/Olives", "at": [-10, -3.5] } ] } ] })");
	room.Enter("natural5");
	for (const char* topping : {"nt5Slice", "nt5Slice2", "nt5Olives"}) {
		room.child.Drag(topping, "nt5Dough");
		room.world.Run(0.5f);
	}
	CHECK(room["nt5Slice"].Trashed);
	CHECK_FALSE(room["nt5Slice2"].Trashed);
	CHECK(room["nt5Olives"].Trashed);
	room.child.Drag("nt5Dough", "Oven/CookerSurfacePart", PlayScript::End::OwnFoot);
	room.world.Run(1);
	room.child.Tap("FireKnob"); // lights it, and bakes when the door is shut
	room.child.Tap("Oven");
	room.world.Run(0.5f);
	CHECK(Pictures(room, "Oven/CookerSurfacePart") == "pizza-dough"); // no fire
	room.child.Tap("FireKnob");
	room.world.Run(0.5f);
	room.child.Tap("OvenDoor/Open");
	room.world.Run(1);
	room.Leave(); // in the middle of it

	room.Enter("natural5");
	CHECK(Pictures(room, "Oven/CookerSurfacePart") == "pizza-dough-baked");
	CHECK(Alpha(room, "nt5Dough/Parts/PizzaTomato") == 1);
	CHECK(Alpha(room, "nt5Dough/Parts/PizzaOlive") == 1);
	CHECK(Alpha(room, "nt5Dough/Parts/PizzaCheese") == 0);
	CHECK(Alpha(room, "Oven/Parts/Fire") == 1);
}

TEST_CASE("food on a skewer cooks over the coals") {
	RoomTest::Room room(R"(
		{ "name": "Grill", "like": "Prefabs/Objects/Kitchen/Grill", "at": [0, -2.5] },
		{ "name": "Skewer", "like": "Prefabs/Objects/Kitchen/Skewer", "at": [7, -3.8] },
		{ "name": "Tomato", "like": "Prefabs/Objects/Foods/TomatoSlice", "at": [-6, -3.5] },
		{ "name": "Sausage", "like": "Prefabs/Objects/Foods/Sausage", "at": [-9, -3.5] })");
	room.child.Drag("Tomato", "SkewedPlace2", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	room.child.Drag("Skewer", "SkewerPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	REQUIRE(Pictures(room, "SkewedPlace2") == "tomato-grilled");
	CHECK(room.world.Find("Skewer/Steam")->Get<ParticleSystem>()->IsPlaying());
	CHECK(room[room.On("SkewedPlace2")[0]].RootTransform().LocalScale() == Vector2{1, 1});
	room.child.Drag("Sausage", "SkewedPlace1", PlayScript::End::OwnMiddle); // takes nothing more here: the coals do
	room.world.Run(1);
	CHECK(room.On("SkewedPlace1") == RoomTest::List());
	CHECK(Pictures(room, "Grill/CookerSurfacePart") == "sausage-fried");
}

TEST_CASE("plates pile up, and only empty ones stand in the rack") {
	RoomTest::Room room(R"(
		{ "name": "Rack", "like": "Prefabs/Objects/Kitchen/PlateRack", "at": [0, 1] },
		{ "name": "Low", "like": "Prefabs/Objects/Kitchen/Plate", "at": [5, -3.8] },
		{ "name": "High", "like": "Prefabs/Objects/Kitchen/Plate", "at": [8, -3.8] },
		{ "name": "Apple", "like": "Prefabs/Objects/Foods/Apple", "at": [-6, -3.5] },
		{ "name": "Loaf", "like": "Prefabs/Objects/Foods/Baguette", "at": [-9, -3], "children": [{ "name": "Parts", "angle": 62 }] })");
	auto onto = [&](const char* what, const char* where) {
		room.child.Drag(what, where, PlayScript::End::OwnFoot);
		room.world.Run(1);
	};
	onto("High", "Low/Top");
	CHECK(room.On("Low/Top") == RoomTest::List{"High"});
	onto("Apple", "High/Top");
	CHECK(room.On("High/Top") == RoomTest::List{"Apple"});
	room.child.Drag("High", "300,600");
	room.world.Run(1);
	onto("Low", "High/Top");
	CHECK(room.On("High/Top") == RoomTest::List{"Apple"});
	room.child.Drag("Low", "900,600");
	room.child.Drag("High", "Rack");
	room.Drop("Low", {0.9f, 1.5f});
	room.world.Run(1);
	CHECK_FALSE(room["High"].Object().IsBelow(room["Rack"].Object()));
	CHECK(room.On("VerticalPlatePlacePart4") == RoomTest::List{"Low"});
	room.Drop("Low", {-0.8f, 1.5f});
	CHECK(room.On("VerticalPlatePlacePart1") == RoomTest::List{"Low"});
	auto angleAfterTap = [&](const char* thing) {
		room.child.Tap(thing);
		room.world.Run(1);
		return room[thing].Parts().Trans()->LocalAngle();
	};
	CHECK(angleAfterTap("Low") == doctest::Approx(90));
	CHECK(angleAfterTap("Loaf") == doctest::Approx(62)); // as it was made
	room.Drop("Loaf", {-8, -3});
	CHECK(angleAfterTap("Loaf") == doctest::Approx(0));
}

TEST_CASE("magnets, and nothing else, stay where they are put on the fridge, also behind its open door") {
	RoomTest::Room room(R"(
		{ "name": "Fridge", "like": "Prefabs/Objects/Kitchen/Fridge", "at": [0, -1.5] },
		{ "name": "Star", "at": [-4, -3.5], "Movable": { "picture": "Sprites/Cooking/magnet-star", "type": ["Toy"] }, "FblMagnet": {} },
		{ "name": "Ball", "at": [4, -3.5], "Movable": { "size": [0.6, 0.6], "type": ["Toy"] } })");
	room.Drop("Star", {0.5f, -0.5f});
	room.Drop("Ball", {-0.5f, -0.5f});
	room.world.Run(1);
	CHECK(room.On("FridgeDoor/Shut/DoorFront/FreePlace") == RoomTest::List{"Star"});
	CHECK(room.On("FloorSurface") == RoomTest::List{"Ball"});
	for (const char* leaf : {"FridgeDoor/Shut", "FridgeDoor/Open"}) {
		room.child.Tap(leaf);
		room.world.Run(1);
	}
	Vector2 star = room["Star"].Object().Position().XY();
	CHECK(Distance(star, {0.5f, -0.5f}) < 0.1f);
}

TEST_CASE("what is cut on a full block stays there") {
	RoomTest::Room room(R"(
		{ "name": "Block", "like": "Prefabs/Objects/Kitchen/ChoppingBlock", "at": [0, -2], "children": [{ "name": "Board", "children": [
			{ "name": "Cucumber", "like": "Prefabs/Objects/Foods/Cucumber", "at": [-0.5, 0.4] },
			{ "name": "Bread", "like": "Prefabs/Objects/Foods/Bread", "at": [0.3, 0.6] }
		] }] },
		{ "name": "Knife", "like": "Prefabs/Objects/Kitchen/KitchenKnife", "at": [6, -3.5] })");
	room.Take("Knife");
	room.Carry(room["Bread"].Object().Position().XY());
	room.world.Run(2);
	CHECK(room["Bread"].Trashed);
	CHECK(room.On("FloorSurface") == RoomTest::List());
}

TEST_CASE("the sun shines into the kitchen by day, while the blind is up") {
	RoomTest::Room room(
		R"({ "name": "KitchenWindow", "like": "Prefabs/Objects/Kitchen/KitchenWindow", "at": [0, 2] })");
	SceneObject& patch = *room.world.Find("KitchenWindow/Sunlight");
	auto shines = [&] {
		return patch.LocalScale().y > 0.5f && patch.FindChild("Picture")->Get<SpriteRenderer>()->color.a > 0.5f;
	};
	std::string found;
	for (const char* tapped : {"KitchenBlind", "KitchenWindow", "KitchenBlind", "KitchenWindow"}) {
		room.child.Tap(tapped);
		room.world.Run(1);
		found += shines() ? "sun " : "dim ";
	}
	CHECK(found == "dim dim dim sun ");
}

TEST_CASE("who leaves while the pizza bakes finds it baked, and the oven open") {
	RoomTest::Room room("");
	room.Enter("homestyle1");
	room.child.Drag("hm1Basil", "PizzaOven/CookerSurfacePart");
	room.world.Run(1);
	room.child.Tap("PizzaOven");
	room.world.Run(0.1f);
	auto isOpen = [&] { return room["PizzaOven"].GetFblComponent<FblDoor>()->m_doorDatas[0].m_isOpen; };
	CHECK_FALSE(isOpen());
	room.Leave();
	room.Enter("homestyle1");
	CHECK(isOpen());
	CHECK(room["hm1Basil"].Parts().Sprites()[0]->color == ToColor(Color32{166, 95, 0, 255}));
}
