// What is poured, filled and drunk.

#include "engine/resources.h"
#include "props/kitchen/drink_machine.h"
#include "props/kitchen/drink_pitcher.h"
#include "roleplay/characters/character.h"
#include "roleplay/model/prefab_path.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

struct Bar : RoomTest::Room {
	Bar()
		: Room(R"(
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-10, -2] },
			{ "name": "Glass", "like": "Prefabs/Objects/Drinks/Tumbler", "at": [0, -3.4] },
			{ "name": "Jug", "like": "Prefabs/Objects/Drinks/Pitcher", "at": [4, -3] },
			{ "name": "Barrel", "like": "Prefabs/Objects/Drinks/LemonadeBarrel", "at": [10, -2] })") {}
	template <class T> T& The(const std::string& name) { return *(*this)[name].GetFblComponent<T>(); }
	FblDrinkable& Glass() { return The<FblDrinkable>("Glass"); }
	float Level(const std::string& name) {
		return (*this)[name].Object().Find("Parts/Liquid/Level")->LocalPosition().y;
	}
	void Hold(const std::string& thing, Vector2 at) { Take(thing), Carry(at); }
};

} // namespace

TEST_CASE("a jug fills the glass below it, and both keep what they have") {
	Bar bar;
	CHECK(bar.Glass().IsEmpty());
	bar.Hold("Jug", {0, -2});
	bar.world.Run(1);
	CHECK(bar.The<FblDrinkRefillPitcher>("Jug").IsPouring);
	bar.world.Run(4);
	CHECK(bar.Glass().IsFull());
	CHECK(bar.Glass().m_drinkID == "orange");
	CHECK(bar.Glass().TextureColor() == Color32{255, 158, 78, 255});
	CHECK_FALSE(bar.The<FblDrinkRefillPitcher>("Jug").IsPouring); // the glass is full
	float left = bar.Level("Jug");
	CHECK(left < -0.2f);
	bar.Release();
	bar.world.Run(1);
	CHECK(bar.Level("Jug") == left);
	CHECK(std::fabs(std::remainder(bar["Jug"].Parts().Trans()->LocalAngle(), 360)) < 1);
}

TEST_CASE("a jug that is let go while it pours pours no longer") {
	Bar bar;
	bar.Hold("Jug", {0, -2});
	bar.world.Run(1);
	bar.Release();
	bar.world.Run(0.5f);
	float inJug = bar.Level("Jug"), inGlass = bar.Level("Glass");
	bar.world.Run(1);
	CHECK(bar.Level("Jug") == inJug);
	CHECK(bar.Level("Glass") == inGlass);
	CHECK_FALSE(bar.Glass().IsFull());
}

TEST_CASE("a jug over two glasses pours until both are full") {
	RoomTest::Room room(R"(
		{ "name": "Empty", "like": "Prefabs/Objects/Drinks/Tumbler", "at": [-0.5, -3.4] },
		{ "name": "Half", "like": "Prefabs/Objects/Drinks/Tumbler", "at": [0.5, -3.4], "Liquid": { "level": 0.5 } },
		{ "name": "Jug", "like": "Prefabs/Objects/Drinks/Pitcher", "at": [4, -3] })");
	auto isFull = [&](const char* glass) { return room[glass].GetFblComponent<FblDrinkBase>()->IsFull(); };
	auto& jug = *room["Jug"].GetFblComponent<FblDrinkRefillPitcher>();
	room.Take("Jug"), room.Carry({0, -2});
	while (!isFull("Half")) room.world.Step();
	CHECK_FALSE(isFull("Empty"));
	CHECK(jug.IsPouring);
	room.world.Run(3);
	CHECK(isFull("Empty"));
	CHECK_FALSE(jug.IsPouring);
}

TEST_CASE("a barrel fills what is held under its tap, until it's taken away") {
	Bar bar;
	bar.Hold("Glass", bar["Barrel"].Object().Position().XY() + Vector2{0, -1.2f});
	bar.world.Run(1);
	CHECK(bar.The<FblDrinkRefillMachine>("Barrel").IsPouring);
	bar.Release();
	CHECK_FALSE(bar.The<FblDrinkRefillMachine>("Barrel").IsPouring);
	float level = bar.Level("Glass");
	CHECK(level > -0.8f);
	bar.world.Run(1);
	CHECK(bar.Level("Glass") == level);
}

TEST_CASE("a glass is drunk at a mouth until it's empty, and an empty one isn't") {
	Bar bar;
	bar.Glass().MoveTexture(-0.2f);
	SceneObject& mouth = *bar["Ann"].Object().Find("Parts/Head/MouthEat");
	bar.Hold("Glass", mouth.Position().XY());
	bar.world.Run(1);
	auto& face = *bar.The<FblCharacter>("Ann").View()->m_animationBehaviour->m_animator;
	CHECK(face.ClipName() == "AnimationMouthEat");
	bar.world.Run(3);
	CHECK(bar.Glass().IsEmpty());
	CHECK(face.ClipName() != "AnimationMouthEat");
	CHECK_FALSE(bar.Glass().SetDrink(true));
}

TEST_CASE("an empty cup is empty on the next visit") {
	RoomTest::Room room("");
	room.Enter("homestyle1");
	CHECK(room["hm1CupBlue"].GetFblComponent<FblDrinkable>()->IsEmpty());
}

// ---- The café's machines

namespace {

struct Cafe : RoomTest::Room {
	Cafe()
		: Room(R"(
			{ "name": "Blender", "like": "Prefabs/Objects/Drinks/Blender", "at": [-9, -2.5] },
			{ "name": "Strawberry", "like": "Prefabs/Objects/Foods/Strawberry", "at": [-7, -3.5] },
			{ "name": "Banana", "like": "Prefabs/Objects/Foods/Banana", "at": [-6, -3.5] },
			{ "name": "Kiwi", "like": "Prefabs/Objects/Foods/Kiwi", "at": [-5, -3.5] },
			{ "name": "Plum", "like": "Prefabs/Objects/Foods/Plum", "at": [-4.3, -3.5] },
			{ "name": "Tumbler", "like": "Prefabs/Objects/Drinks/Tumbler", "at": [-3.5, -3.4] },
			{ "name": "Jug", "like": "Prefabs/Objects/Drinks/Pitcher", "at": [-1.5, -3] },
			{ "name": "JuiceMachine", "like": "Prefabs/Objects/Drinks/JuiceMachine", "at": [2, -2] },
			{ "name": "CowMachine", "like": "Prefabs/Objects/Drinks/CowMachine", "at": [6, -2] },
			{ "name": "BottlePress", "like": "Prefabs/Objects/Drinks/BottlePress", "at": [10, -2], "children": [{ "name": "LabelPlace", "children": [
				{ "name": "Bottle", "like": "Prefabs/Objects/Drinks/Bottle", "Liquid": { "level": 0.6 }, "FblDrinkable": { "m_drinkID": "apple" } }
			] }] },
			{ "name": "SodaGlass", "like": "Prefabs/Objects/Drinks/SodaGlass", "at": [-12, -3.1] },
			{ "name": "SodaBottle", "like": "Prefabs/Objects/Drinks/SodaBottle", "at": [-9.5, -2.8] },
			{ "name": "Candy", "like": "Prefabs/Objects/Drinks/Mint", "at": [-14, -3.7] })") {}
	FblDrinkBaseRefillable& Drink(const std::string& name) {
		return *(*this)[name].GetFblComponent<FblDrinkBaseRefillable>();
	}
	std::string Made(const std::string& part) { // the template of what lies there last
		auto all = On(part);
		auto* path = all.empty() ? nullptr : (*this)[all.back()].Object().Get<PrefabPath>();
		return path ? path->m_path : "";
	}
	void Blend(const std::string& fruit) {
		child.Drag(fruit, "Blender/InsideSurfaceCol");
		world.Run(1);
		child.Tap("Blender");
		world.Run(1.5f);
		CHECK((*this)[fruit].Trashed);
	}
};

} // namespace

TEST_CASE("the blender's juice has the mean colour of all fruit since it was last empty") {
	Cafe cafe;
	cafe.Blend("Strawberry");
	CHECK(cafe.Drink("Blender").IsFull());
	CHECK(cafe.Drink("Blender").TextureColor() == Color32{242, 92, 75, 255});
	cafe.Blend("Banana");
	cafe.Blend("Kiwi");
	CHECK(cafe.Drink("Blender").TextureColor() == Color32{212, 175, 105, 255});
	CHECK(cafe.Drink("Blender").m_drinkID == "kiwi");
	cafe.child.Drag("Jug", "Blender/InsideSurfaceCol"); // no fruit
	cafe.world.Run(1);
	CHECK(cafe.On("Blender/Inside").empty());
}

TEST_CASE("juice that a machine has filled into the blender stays there, and blends with the fruit") {
	Cafe cafe;
	cafe.Drink("Blender").SetRefilling(true, {100, 0, 255, 255}, nullptr, "grape");
	cafe.world.Run(8);
	cafe.child.Drag("Strawberry", "Blender/InsideSurfaceCol");
	cafe.world.Run(1);
	cafe.child.Tap("Blender");
	cafe.world.Run(0.3f);
	CHECK(cafe.Drink("Blender").IsFull());
	cafe.world.Run(1.5f);
	CHECK(cafe.Drink("Blender").TextureColor() == Color32{171, 46, 165, 255});
}

TEST_CASE("who leaves while the blender runs finds it off, with its juice, and new fruit beside it") {
	RoomTest::Room room("");
	room.Enter("coffeeshop");
	room.child.Drag("cofStrawberry", "cofBlender/InsideSurfaceCol");
	room.world.Run(1);
	room.child.Tap("cofBlender");
	room.world.Run(0.3f);
	room.Leave();
	room.Enter("coffeeshop");
	CHECK(room.world.Find("cofBlender/Parts/Switch")->LocalAngle() == 0);
	CHECK(room["cofBlender"].GetFblComponent<FblDrinkBaseRefillable>()->IsFull());
	CHECK(room["cofStrawberry"].Object().Parent()->name == "Board1");
}

TEST_CASE("who leaves while the blender runs without fruit finds no more juice in it") {
	RoomTest::Room room("");
	room.Enter("coffeeshop");
	auto blender = [&]() -> auto& { return *room["cofBlender"].GetFblComponent<FblDrinkBaseRefillable>(); };
	blender().MoveTexture(blender().TextureEmptyTargetY() * 0.7f);
	room.child.Tap("cofBlender");
	room.world.Run(0.3f);
	room.Leave();
	room.Enter("coffeeshop");
	CHECK_FALSE(blender().IsFull());
}

TEST_CASE("who leaves while a machine fills a glass finds it full of the new drink") {
	RoomTest::Room room("");
	room.Enter("coffeeshop");
	auto glass = [&]() -> auto& { return *room["cofTumbler2"].GetFblComponent<FblDrinkable>(); };
	for (float moment : {0.2f, 1.2f}) { // before the old drink fades, and meanwhile
		CAPTURE(moment);
		glass().m_texture->sprite = LoadSprite("Sprites/DefaultTextures/liquid-cream");
		glass().MoveTexture(glass().TextureEmptyTargetY() * 0.8f);
		room.child.Drag("cofTumbler2", "JuiceMachine/PlateSurfaceCol");
		room.world.Run(1);
		room.child.Tap("JuiceMachine/Parts/ButtonApple");
		room.world.Run(moment);
		room.Leave();
		room.Enter("coffeeshop");
		CHECK(glass().IsFull());
		CHECK(glass().TextureColor() == Color32{140, 193, 82, 255});
		CHECK(glass().TexturePattern()->name == "common_drink_texture");
	}
}

TEST_CASE("fruit that is still falling when the blender starts waits in it for the next time") {
	Cafe cafe;
	cafe.child.Drag("Strawberry", "Blender/InsideSurfaceCol");
	cafe.child.Tap("Blender");
	cafe.world.Run(2);
	CHECK(cafe.On("Blender/Inside") == std::vector<std::string>{"Strawberry"});
	cafe.child.Tap("Strawberry"); // a tap on what is in the jug is one on the jug
	cafe.world.Run(1.5f);
	CHECK(cafe["Strawberry"].Trashed);
	CHECK(cafe.Drink("Blender").IsFull());
}

TEST_CASE("a machine fills the glass on its plate, and holds it fast until it's full") {
	Cafe cafe;
	cafe.child.Drag("Tumbler", "JuiceMachine/PlateSurfaceCol");
	cafe.world.Run(1);
	cafe.child.Tap("JuiceMachine/Parts/ButtonApple");
	cafe.world.Run(0.5f);
	auto* draggable = cafe["Tumbler"].GetFblComponent<FblDraggable>();
	CHECK_FALSE(draggable->IsActive());
	cafe.child.Drag("Jug", "Tumbler/DrinkPlaceColliderPart"); // a jug that comes and goes doesn't end it
	cafe.world.Run(4);
	CHECK(cafe.Drink("Tumbler").IsFull());
	CHECK(cafe.Drink("Tumbler").m_drinkID == "apple");
	CHECK(draggable->IsActive());
}

TEST_CASE("fruit becomes milk, a filled bottle gets its label, soda and mint spurt") {
	Cafe cafe;
	cafe.child.Drag("Kiwi", "CowMachine/MilkBottleMachinePartIntakePlace");
	cafe.world.Run(2);
	CHECK(cafe.Made("CowMachine/Plate") == "Drinks/MilkKiwi");
	cafe.child.Drag("Banana", "CowMachine/MilkBottleMachinePartIntakePlace");
	cafe.world.Run(2);
	CHECK(cafe.On("CowMachine/Plate").size() == 1); // the first bottle hopped off
	CHECK(cafe.Made("CowMachine/Plate") == "Drinks/MilkBanana");
	cafe.child.Drag("Plum", "CowMachine/MilkBottleMachinePartIntakePlace"); // has no bottle of its own
	cafe.world.Run(2);
	CHECK(cafe.Drink(cafe.On("CowMachine/Plate").back()).TextureColor() == Color32{131, 95, 186, 255});

	cafe.child.Tap("BottlePress/Parts/ButtonLabel");
	cafe.world.Run(2);
	CHECK(cafe["Bottle"].Trashed);
	CHECK(cafe.Made("BottlePress/LabelPlace") == "Drinks/BottleApple");

	float level = cafe["SodaGlass"].Object().Find("Parts/Liquid/Level")->LocalPosition().y;
	cafe.child.Drag("Candy", "SodaGlass/MintPlace");
	cafe.world.Run(4);
	CHECK(cafe["Candy"].Trashed);
	CHECK(cafe["SodaGlass"].Object().Find("Parts/Liquid/Level")->LocalPosition().y < level - 0.5f);
}

TEST_CASE("a glass whose soda was drunk doesn't spurt, and takes the next bottle") {
	Cafe cafe;
	cafe.Drink("SodaGlass").ForceEmptyPosition();
	cafe.child.Drag("Candy", "SodaGlass/MintPlace");
	cafe.world.Run(1);
	CHECK(cafe.Drink("SodaGlass").IsEmpty());
	cafe.child.Drag("SodaBottle", "SodaGlass/SodaGlassPlaceColliderPart");
	cafe.world.Run(1);
	CHECK_FALSE(cafe.Drink("SodaGlass").IsEmpty());
}

TEST_CASE("a drink without a label of its own gets the one with the drop, which shows its colour") {
	RoomTest::Room room(
		R"({ "name": "BottlePress", "like": "Prefabs/Objects/Drinks/BottlePress", "children": [{ "name": "LabelPlace", "children": [
		{ "name": "Bottle", "like": "Prefabs/Objects/Drinks/Bottle", "Liquid": { "color": "#d23f52", "level": 0.1 }, "FblDrinkable": { "m_drinkID": "cherry" } }
	] }] })");
	room.child.Tap("BottlePress/Parts/ButtonLabel");
	room.world.Run(2);
	auto& drink = *room[room.On("BottlePress/LabelPlace").back()].GetFblComponent<FblDrinkBase>();
	CHECK(drink.m_drinkID == "cherry");
	CHECK(drink.TextureColor() == Color32{210, 63, 82, 255});
	CHECK(drink.m_texture->Object().Parent()->LocalPosition().y == doctest::Approx(0.9f * drink.TextureEmptyTargetY()));
}

TEST_CASE("the cold cupboard gives one fruit, and shuts when it's taken") {
	RoomTest::Room room(R"({ "name": "ColdCupboard", "like": "Prefabs/Objects/Cafe/ColdCupboard", "at": [0, -1] })");
	room.child.Tap("ColdCupboard/Parts/Next");
	room.child.Tap("ColdCupboard/Parts/Door");
	room.world.Run(1);
	CHECK(room.On("ColdCupboard/Inside") == RoomTest::List{"ColdStrawberryA"});
	CHECK_FALSE(room["ColdCupboard"].Object().Find("Parts/Door")->IsSelfActive());
	room.Drop("ColdStrawberryA", {5, -3});
	CHECK(room["ColdCupboard"].Object().Find("Parts/Door")->IsSelfActive());
	room.child.Tap("ColdCupboard/Parts/Door");
	room.world.Run(1);
	CHECK(room.On("ColdCupboard/Inside") == RoomTest::List{"ColdStrawberryB"});
}
