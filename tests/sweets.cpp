// The sweets kitchen: what goes into its machines, and what comes out.

#include "engine/resources.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/collision_controller.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

std::string Line(const std::string& name, const std::string& like, float x, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/)" + like + R"(", "at": [)" + std::to_string(x) +
		", -3.5]" + more + " }";
}

struct Sweets : RoomTest::Room {
	explicit Sweets(const std::string& machine, const std::vector<std::string>& foods, const std::string& more = "")
		: Room(Lines(machine, foods, more)) {}

	static std::string Lines(
		const std::string& machine, const std::vector<std::string>& foods, const std::string& more) {
		std::string lines =
			R"({ "name": "Machine", "like": "Prefabs/Objects/Cafe/)" + machine + R"(", "at": [0, -1])" + more + " }";
		float x = 4;
		for (auto& food : foods) lines += "," + Line(food.substr(food.find('/') + 1), food, x += 1.8f);
		return lines;
	}
	// The templates of what was made and lies on a part of the machine, or in a place.
	std::string Made(const std::string& part) {
		std::string all;
		for (auto& name : On(part)) {
			auto* made = (*this)[name].Object().Get<PrefabPath>();
			all += (all.empty() ? "" : " ") +
				(made && !made->IsEmpty() ? made->m_path.substr(made->m_path.find('/') + 1) : name);
		}
		return all;
	}
};

} // namespace

TEST_CASE("the pie house bakes the fruit's own pie, one at a time") {
	Sweets room("PieHouse", {"Foods/Strawberry", "Foods/Pear", "Foods/Bread"});
	room.child.Drag("Bread", "Machine/PieIntakePlace", PlayScript::End::OwnMiddle);
	room.child.Drag("Strawberry", "Machine/PieIntakePlace", PlayScript::End::OwnMiddle);
	room.child.Drag("Pear", "Machine/PieIntakePlace", PlayScript::End::OwnMiddle);
	CHECK(room.Made("Machine/Counter") == "Bread Pear"); // what it doesn't take just lies there
	room.world.Run(2);
	CHECK(room.Made("Machine/Counter") == "PieStrawberry"); // until the pie needs the room
	CHECK(room["Strawberry"].Trashed);
}

TEST_CASE("of a fruit that nothing was drawn for, each machine makes something in its colour") {
	struct {
		std::string machine, more, mouth;
		std::vector<std::string> taps;
	} cases[] = {
		{"Market/CakeOven", R"(, "FblStoveFruitCakeMaker": { "m_hasFlour": true, "m_producePath": "" })",
			"OvenIntakePlace", {}},
		{"Cafe/PieHouse", "", "PieIntakePlace", {}},
		{"Cafe/SundaeMachine", "", "IceFruitPlace", {"ButtonCone", "ButtonIce"}},
		{"Cafe/Mixer", R"(, "FblConverterMachine": { "m_allowedMaterial": ["fruit"],
			"m_combination": [{ "m_combination": ["fruit"], "m_result": "Foods/SwirlFruit" }] })",
			"MixerIntakePlace", {}},
		{"Drinks/CowMachine", "", "MilkBottleMachinePartIntakePlace", {}},
		{"Drinks/Blender", "", "InsideSurfaceCol", {"Machine"}},
		{"Cafe/Mixer", R"(, "FblConverterMachine": { "m_allowedMaterial": ["fruit"],
			"m_combination": [{ "m_combination": ["fruit"], "m_result": "Foods/SwirlFruit" }] })",
			"MixerIntakePlace", {}},
	};
	for (auto& known : cases) {
		CAPTURE(known.machine);
		RoomTest::Room room(Line("Machine", known.machine, 0, known.more) +
			R"(, { "name": "Papaya", "at": [-5, -3.5], "Movable": { "picture": "Sprites/Cooking/peach", "type": ["Fruit"] },
				"Fruit": { "kind": "papaya", "color": "#f08040" } })");
		room.child.Drag("Papaya", "Machine/" + known.mouth);
		for (auto& button : known.taps) room.world.Run(1), room.child.Tap(button);
		room.world.Run(5);
		CHECK(room["Papaya"].Trashed);
		auto pictures = room.Game().ObjectsRoot()->GetAllBelow<SpriteRenderer>(Search::ActiveOnly);
		CHECK(std::ranges::any_of(pictures, [](auto* one) {
			return ToColor32(one->color) == Color32{240, 128, 64, 255};
		}));
	}
}

TEST_CASE("the mixer makes what its two foods say, and gives back what doesn't go together") {
	Sweets room("Mixer",
		{"Foods/Banana", "Foods/Chocolate", "Foods/Apple", "Foods/Kiwi", "Foods/IceMint", "Foods/Milk"},
		R"(, "FblConverterMachine": { "m_combination": [
			{ "m_combination": ["banana", "chocolate"], "m_result": "Foods/ChocBanana" },
			{ "m_combination": ["fruit", "milk"], "m_result": "Foods/Milkshake" } ] })");
	auto throwIn = [&](const char* food) {
		room.child.Drag(food, "Machine/MixerIntakePlace", PlayScript::End::OwnMiddle, 0.1f);
	};
	throwIn("Banana");
	throwIn("Chocolate"); // while the banana still flies
	room.world.Run(4);
	CHECK(room.Made("Machine/Tray") == "ChocBanana");
	CHECK(room["Banana"].Trashed);
	CHECK(room["Chocolate"].Trashed);

	throwIn("Apple");
	throwIn("Kiwi"); // has no room beside another fruit
	CHECK(room["Kiwi"].Parenting().Parent() != &room["Machine"]);
	throwIn("IceMint");
	room.world.Run(4);
	CHECK(room.Made("Machine/Tray") == "ChocBanana Apple IceMint");
	CHECK(room["Apple"].RootTransform().LocalScale() == Vector2{1, 1});
	CHECK(room["Apple"].Parenting().GetUnmoveColliderPart()->Object().name == "Tray");

	throwIn("Kiwi"); // has no recipe of its own, but one for all fruit
	throwIn("Milk");
	room.world.Run(4);
	CHECK(room.Made("Machine/Tray").ends_with("Milkshake"));
}

TEST_CASE("a mixer that doesn't start by itself waits for a tap") {
	Sweets room("Mixer", {"Foods/Banana", "Foods/Chocolate"}, R"(, "FblConverterMachine": { "m_autoCreate": false })");
	for (const char* food : {"Banana", "Chocolate"}) {
		room.child.Tap("Machine"); // not all is in
		room.child.Drag(food, "Machine/MixerIntakePlace", PlayScript::End::OwnMiddle);
	}
	room.world.Run(4);
	CHECK(room.Made("Machine/Tray") == "");
	room.child.Tap("Machine");
	room.world.Run(4);
	CHECK(room.Made("Machine/Tray") == "ChocBanana");
}

TEST_CASE("popcorn goes into the bucket, also onto what is in it") {
	Sweets room("PopcornMachine", {"Foods/Corn", "Cafe/PopcornBucket", "Foods/PopcornHeap"});
	room.child.Drag("PopcornBucket", "Machine/Counter", PlayScript::End::OwnFoot);
	room.world.Run(1);
	REQUIRE(room["PopcornBucket"].Parenting().Parent() == &room["Machine"]);
	room.child.Drag("PopcornHeap", "PopcornBucket");
	room.world.Run(1);
	room.child.Drag("Corn", "Machine/CornPlace", PlayScript::End::OwnMiddle);
	room.world.Run(4);
	CHECK(room.Made("PopcornBucket/Inside") == "PopcornHeap PopcornHeap");
}

TEST_CASE("batter, a tap and a topping make a waffle") {
	Sweets room("WaffleIron",
		{"Cafe/BatterJug", "Cafe/SauceCaramel", "Foods/Strawberry", "Foods/DoughnutPlain", "Foods/IceMint"});
	room.child.Tap("Machine"); // empty: bakes nothing
	room.world.Run(2.5f);
	CHECK(room.On("Machine/Plate").empty());
	room.child.Drag("BatterJug", "Machine/WaffleMachineArea", PlayScript::End::OwnMiddle, 1.5f);
	room.child.Drag("BatterJug", "6,0");
	room.world.Run(0.5f);
	CHECK(room.Made("Machine/Pool") == "Waffle");
	room.child.Tap("Machine");
	room.world.Run(2.5f);
	REQUIRE(room.Made("Machine/Plate") == "Waffle");

	std::string waffle = room.On("Machine/Plate")[0];
	room.child.Drag("SauceCaramel", waffle);
	room.child.Drag("Strawberry", waffle);
	auto picture = [&](const char* part) {
		return room[waffle].Parts().Trans()->FindChild(part)->Get<SpriteRenderer>();
	};
	REQUIRE(picture("Sauce")->sprite);
	CHECK(picture("Sauce")->sprite->name == "waffle-sauce-caramel");
	CHECK(picture("Strawberries")->color.a == 1);
	CHECK(picture("Cream")->color.a == 0);
	CHECK(room["Strawberry"].Trashed);

	room.child.Drag("IceMint", waffle);
	CHECK(picture("MintIce")->color.a == 1);

	room.child.Drag("SauceCaramel", "DoughnutPlain");
	CHECK(room.world.Find("DoughnutPlain/Parts/Sauce")->Get<SpriteRenderer>()->sprite);

	room.child.Drag(waffle, "640,650");
	room.world.Run(1);
	CHECK(room.On("Machine/Plate").empty());
	room.child.Drag("BatterJug", "Machine"); // let go at once, over the open lid
	room.world.Run(1);
	CHECK(room.Made("Machine/Pool") == "Waffle");
	room.child.Drag(waffle, "Machine/Plate");
	room.world.Run(1);
	CHECK(room.On("Machine/Plate") == RoomTest::List{waffle});
}

TEST_CASE("sugar and a stick make candy of the sugar's kind") {
	Sweets room("CottonCandyMachine", {"Cafe/SugarStar", "Cafe/CandyStick"});
	room.child.Drag("CandyStick", "Machine/CottonCandyStickPlace", PlayScript::End::OwnMiddle);
	room.world.Run(0.5f);
	room.child.Tap("Machine/ButtonSpin");
	room.world.Run(2.5f);
	CHECK(room.On("CandyStick/CandyPlace").empty());
	room.child.Drag("SugarStar", "Machine/CottonCandyHole", PlayScript::End::OwnMiddle);
	for (int taps = 0; taps < 2; taps++) { // the second finds the stick full
		room.child.Tap("Machine/ButtonSpin");
		room.world.Run(2.5f);
	}
	CHECK(room.Made("CandyStick/CandyPlace") == "CandyC");
	CHECK(room["CandyStick"].Object().Find("Parts")->LocalScale().XY() == Vector2{1, 1});
}

TEST_CASE("each cone takes one helping, from whichever machine it stands on") {
	SUBCASE("a button for each flavour") {
		Sweets room("IglooMachine", {"Cafe/Cone", "Foods/Apple"});
		room.child.Tap("Machine/ButtonMint"); // onto nothing
		room.child.Drag("Cone", "Machine/StandSurfaceCol", PlayScript::End::OwnMiddle);
		room.child.Drag("Apple", "Machine/StandSurfaceCol", PlayScript::End::OwnMiddle);
		room.world.Run(1);
		CHECK(room.Made("Machine/Stand") == "Cone");
		room.child.Tap("Machine/ButtonMint");
		room.child.Tap("Machine/ButtonVanilla");
		CHECK(room.Made("Cone/IcePlace") == "IceMint");
	}
	SUBCASE("fruit turns into ice cream") {
		Sweets room("SundaeMachine", {"Foods/Kiwi"});
		room.child.Tap("Machine/ButtonCone");
		room.child.Tap("Machine/ButtonCone"); // there is one already
		CHECK(room.On("Machine/Stand").size() == 1);
		room.child.Tap("Machine/ButtonIce"); // no fruit yet
		room.child.Drag("Kiwi", "Machine/IceFruitPlace", PlayScript::End::OwnMiddle);
		room.world.Run(0.5f);
		room.child.Tap("Machine/ButtonIce");
		room.world.Run(2);
		CHECK(room["Kiwi"].Trashed);
		CHECK(room.Made(room.On("Machine/Stand")[0] + "/IcePlace") == "SwirlMint");
	}
	SUBCASE("the machine that takes flavours") {
		Sweets room("LollyMachine", {"Cafe/FlavourChocolate", "Cafe/Cone"});
		room.child.Drag("FlavourChocolate", "Machine/IceCreamFlavorPlace", PlayScript::End::OwnMiddle);
		room.child.Drag("Cone", "Machine/StandSurfaceCol", PlayScript::End::OwnMiddle);
		room.world.Run(1);
		room.child.Tap("Machine/ButtonIce");
		CHECK(room.Made("Cone/IcePlace") == "SwirlChocolate");
	}
}

TEST_CASE("the scoop carries a ball from its tub to a cone") {
	RoomTest::Room room(R"(
		{ "name": "Cart", "like": "Prefabs/Objects/Cafe/IceCart", "at": [0, -1.5], "children": [{ "name": "Tub2", "children": [
			{ "name": "IceBallA", "like": "Prefabs/Objects/Foods/IceMint", "at": [0, 0.52] },
			{ "name": "IceBallB", "like": "Prefabs/Objects/Foods/IceMint", "at": [0, 0.52] }
		] }] },)" +
		Line("Scoop", "Cafe/IceScoop", -6) + "," + Line("Cone", "Cafe/Cone", 6));
	room.child.Drag("Scoop", "Cart/ScoopArea2", PlayScript::End::OwnMiddle);
	CHECK(room.On("Scoop/ScoopPoint") == RoomTest::List{"IceBallA"});
	CHECK(room.On("Cart/Tub2") == RoomTest::List{"IceBallB"});
	room.child.Drag("IceBallA", "100,600");
	room.world.Run(1);
	CHECK(room.On("Scoop/ScoopPoint") == RoomTest::List{"IceBallA"});
	CHECK(room["Scoop"].RootTransform().X() < -7); // it came along
	room.child.Drag("Scoop", "Cone/IcePlace");
	room.world.Run(0.5f);
	CHECK(room.On("Cone/IcePlace") == RoomTest::List{"IceBallA"});
	room.child.Drag("IceBallA", "0,3"); // can be taken again
	room.world.Run(1);
	CHECK(room.On("Cone/IcePlace").empty());
}

TEST_CASE("dipped food has its coating, and only what is unwrapped is eaten") {
	Sweets room(
		"ChocolateFountain", {"Foods/Marshmallow", "Cafe/DipStick", "Foods/Toffee", "Foods/IceLolly", "Foods/Orange"});
	room.child.Drag("IceLolly", "Machine/AddToppingPlace", PlayScript::End::OwnMiddle); // not in the others' way
	room.world.Run(0.5f);
	auto isCoated = [&] { return room["Marshmallow"].Object().Find("Parts/Coating")->IsActive(); };
	room.child.Drag("Marshmallow", "DipStick/AddToppingPlaceOnStick", PlayScript::End::OwnMiddle);
	room.world.Run(0.5f);
	CHECK(room["Marshmallow"].Parenting().Parent() == &room["DipStick"]);
	CHECK_FALSE(isCoated());
	room.child.Drag("DipStick", "Machine/AddToppingPlace");
	CHECK(isCoated());

	auto isOrangeCoated = [&] { return room["Orange"].Object().Find("Parts/Coating")->IsActive(); };
	room.Take("Orange");
	room.Carry({-5, -1.8f}); // past the chocolate
	CHECK_FALSE(isOrangeCoated());
	room.Carry({0, -1.8f});
	room.world.Run(1);
	CHECK(isOrangeCoated());
	room.Release();

	SceneObject mouth("MouthEat");
	auto& place = mouth.Add<FblPlaceColliderPart>();
	auto isEaten = [&] {
		return std::ranges::all_of(room["Toffee"].ComponentSystem().GetComponents<IMoveColliderChecker>(),
			[&](IMoveColliderChecker* checker) { return checker->IsValidToCollide(place); });
	};
	CHECK_FALSE(isEaten());
	room.child.Tap("Toffee");
	CHECK(isEaten());
}

TEST_CASE("whoever leaves in the middle finds everything done, and nothing twice") {
	RoomTest::Room room("");
	AddTextResource("Locations/natural4",
		R"({ "children": [ { "name": "GameplayGroup", "children": [
		{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] } },
		{ "name": "Mixer", "like": "Prefabs/Objects/Cafe/Mixer", "at": [-3, -1] },
		{ "name": "PieHouse", "like": "Prefabs/Objects/Cafe/PieHouse", "at": [3, -1] },
		{ "name": "WaffleIron", "like": "Prefabs/Objects/Cafe/WaffleIron", "at": [8, -1] },
		{ "name": "PineappleMachine", "like": "Prefabs/Objects/Drinks/PineappleMachine", "at": [15, -1],
		  "children": [{ "name": "Plate", "children": [{ "name": "Glass", "like": "Prefabs/Objects/Drinks/Tumbler" }] }] }, )" +
			Line("Jug", "Cafe/BatterJug", 11) + "," + Line("Strawberry", "Foods/Strawberry", -8) + "," +
			Line("Banana", "Foods/Banana", -10) + "," + Line("Milk", "Foods/Milk", -12) + "] } ] }");
	room.Enter("natural4");
	auto count = [&](const std::string& part, size_t expected) {
		CHECK_MESSAGE(room.On(part).size() == expected, part);
	};
	auto throwInto = [&](const char* food, const char* place) {
		room.child.Drag(food, place, PlayScript::End::OwnMiddle, 0.1f);
	};
	room.child.Drag("nt4Jug", "WaffleIron/WaffleMachineArea", PlayScript::End::OwnMiddle, 1.5f);
	throwInto("nt4Banana", "Mixer/MixerIntakePlace");
	room.world.Run(1);
	throwInto("nt4Milk", "Mixer/MixerIntakePlace");
	throwInto("nt4Strawberry", "PieHouse/PieIntakePlace");
	room.child.Tap("nt4PineappleMachine/Parts/ButtonCherry");
	room.world.Run(0.3f);
	auto stream = [&] { return room.world.Find("nt4PineappleMachine/Parts/Stream")->LocalScale().x; };
	CHECK(stream() == 1);
	room.world.PutAway(); // another app comes to the front, and the game goes on
	room.Leave();
	for (int visit = 0; visit < 2; visit++) {
		room.Enter("natural4");
		room.world.Run(3);
		count("Mixer/Tray", 1);
		count("PieHouse/Counter", 1);
		count("WaffleIron/Pool", 1);
		CHECK(room.world.Find("WaffleIron/Parts/Batter")->Get<SpriteRenderer>()->color.a == 1);
		CHECK(stream() == 0);
		room.Leave();
	}
}
