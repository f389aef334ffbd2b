// What the food hall cooks, and of what.

#include "engine/resources.h"
#include "props/behaviours/tap_switch.h"
#include "props/constants.h"
#include "props/home/door.h"
#include "props/kitchen/food_marks.h"
#include "roleplay/ground/surface.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tests/support/room.h"
#include <regex>

namespace FoodHallTest {
using namespace RoomTest;

std::string Machine(const std::string& name, const std::string& at = "[0, 0]") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Market/)" + name + R"(", "at": )" + at + " }";
}
// Foods in a row on the floor, each under the name of its template and a number.
std::string Foods(const List& names) {
	std::string all;
	for (size_t i = 0; i < names.size(); i++)
		all += R"(, { "name": ")" + names[i] + std::to_string(i) + R"(", "like": "Prefabs/Objects/Foods/)" + names[i] +
			R"(", "at": [)" + std::to_string(4 + 1.5f * float(i)) + ", -3.8] }";
	return all;
}
// Which pictures lie there.
List Served(Room& room, const std::string& tray) {
	List pictures;
	for (auto& name : room.On(tray))
		pictures.push_back(room[name].Object().Find("Parts/Picture")->Get<SpriteRenderer>()->sprite->name);
	return pictures;
}

TEST_CASE("each button of the counter serves its own food, all at once, and goes on when there is none left") {
	Room room(Machine("FastFoodCounter"));
	for (const char* button : {"ButtonBurger", "ButtonFries", "ButtonNuggets", "ButtonFries"}) room.child.Tap(button);
	room.world.Run(0.5f);
	CHECK(Served(room, "TrayBurger") == List{"burger-box"});
	CHECK(Served(room, "TrayFries") == List{"fries-box"});
	CHECK(Served(room, "TrayNuggets") == List{"nuggets-box"});
	for (int i = 0; i < 7; i++) room.world.Run(1), room.child.Tap("ButtonFries");
	CHECK(room.world.Find("StockFries")->ChildCount() == 0);
	room.Sounds();
	room.world.Run(1), room.child.Tap("ButtonFries");
	CHECK(room.Sounds().ends_with("button machine_move"));
}

TEST_CASE("the hippo eats one food after the other, and has a biscuit for each") {
	Room room(Machine("HungryHippo", "[0, -2]") + Foods({"Flour", "Shrimp", "GlassTall"}));
	size_t biscuits = room.world.Find("HungryHippo/Biscuits")->ChildCount();
	room.child.Drag("GlassTall2", "HippoIntakePlace");
	CHECK_FALSE(room["GlassTall2"].Trashed);
	room.child.Drag("Flour0", "HippoIntakePlace");
	room.world.Run(0.5f);
	room.child.Drag("Shrimp1", "HippoIntakePlace"); // it still chews
	room.world.Run(1.5f);
	CHECK(room["Flour0"].Trashed);
	CHECK_FALSE(room["Shrimp1"].Trashed);
	CHECK(room.world.Find("HungryHippo/Biscuits")->ChildCount() == biscuits - 1);
	room.child.Drag("Shrimp1", "HippoIntakePlace"); // food that nobody cooks
	room.world.Run(1.5f);
	CHECK(room["Shrimp1"].Trashed);
}

TEST_CASE("a cake that is held to a mouth is eaten, though it brushes the table in front of it") {
	Room room(Machine("HungryHippo") + ", " + Machine("MixingTable", "[0, -2.7]") + Foods({"CakeKiwi"}));
	room.Drop("CakeKiwi0", {0, -0.3f});
	room.world.Run(1.5f);
	CHECK(room["CakeKiwi0"].Trashed);
	CHECK(room.On("MixingTop").empty());
}

TEST_CASE("the chef cooks as soon as all is in, and uses it up for every dish") {
	Room room(Machine("FoodChef") + Foods({"Corn", "Lettuce", "Carrot", "Kiwi"}));
	auto ticks = [&] {
		std::string shown;
		for (const char* tick : {"Tick1", "Tick2", "Tick3"}) shown += room.world.Find(tick)->IsActive() ? "x" : "-";
		return shown;
	};
	CHECK(ticks() == "xx-");
	room.Sounds();
	room.child.Tap("ButtonCook");
	room.world.Run(0.1f);
	CHECK(room.Sounds().ends_with("wrong"));
	room.child.Drag("Kiwi3", "ChefIntakePlace");
	room.child.Drag("Corn0", "ChefIntakePlace");
	room.world.Run(4);
	CHECK_FALSE(room["Kiwi3"].Trashed);
	CHECK(Served(room, "ChefTray") == List{"taco"});
	CHECK(ticks() == "---");
	for (int i = 0; i < 3; i++) room.child.Tap("FoodChef/Parts/ButtonNext");
	CHECK(ticks() == "---"); // the taco's tomato isn't there for the salad
	room.child.Drag("Lettuce1", "ChefIntakePlace");
	room.child.Drag("Carrot2", "ChefIntakePlace");
	room.world.Run(1);
	CHECK(ticks() == "x-x");
}

TEST_CASE("the chef cooks one dish of what is in, though told twice") {
	Room room(R"({ "name": "Chef", "like": "Prefabs/Objects/Market/FoodChef", "FblFoodRecipe": { "m_recipeData": [
		{ "m_id": "Taco", "m_materialData": ["corn"], "CurrentMaterial": [1] } ] } })");
	room.Send("Chef", "ev_material_update"), room.Send("Chef", "ev_material_update");
	room.world.Run(4);
	CHECK(Served(room, "ChefTray") == List{"taco"});
	CHECK(Served(room, "Floor/FloorSurface").empty());
}

TEST_CASE("the burger machine's food slides down the cheese, unless somebody takes it") {
	Room room(Machine("BurgerMachine"));
	room.child.Tap("ButtonPrevious");
	room.child.Tap("ButtonNext");
	room.child.Tap("ButtonSell");
	room.world.Run(2);
	CHECK(Served(room, "Floor/FloorSurface") == List{"burger"});
}

TEST_CASE("with 40 things of its own about, the burger machine gives no more until one is thrown away") {
	Room room(Machine("BurgerMachine"));
	auto& floor = *room.world.Find("FloorSurface")->Get<FblSurfacePart>();
	for (int i = 0; i < 39; i++)
		room.Game().m_runtimeObjectCreator->CloneFblObject(
			i % 2 ? "Foods/Fries" : "Foods/Egg", &floor, {}, false, false);
	room.Game().m_runtimeObjectCreator->CloneFblObject("Foods/Flour", &floor, {}, false, false); // not its own
	auto sell = [&] {
		room.Sounds();
		room.child.Tap("ButtonSell");
		room.world.Run(2);
		return room.On("FloorSurface").size();
	};
	CHECK(sell() == 41);
	CHECK(sell() == 41);
	CHECK(room.Sounds().ends_with("wrong"));
	room.Game().GetDestructionController().ToTrash(room[room.On("FloorSurface")[0]]);
	CHECK(sell() == 41);
}

TEST_CASE("an ear of corn is ground to flour, and only then the next one") {
	Room room(Machine("FlourMill") + Foods({"Corn", "Corn"}));
	for (const char* corn : {"Corn0", "Corn1"}) room.child.Drag(corn, "MillIntakePlace");
	CHECK_FALSE(room["Corn1"].Trashed);
	room.world.Run(3);
	CHECK(Served(room, "MillTray") == List{"flour"});
	room.child.Drag("Corn1", "MillIntakePlace");
	room.world.Run(1);
	CHECK(room["Corn1"].Trashed);
}

TEST_CASE("what was cut is as good as the whole") {
	for (auto [machine, food] : {std::pair("CakeOven", "OrangeSlice"), {"FoodChef", "CarrotSlice"}}) {
		Room room(Machine(machine) + Foods({food}));
		room.child.Drag(food + std::string("0"), machine);
		room.world.Run(2);
		CHECK(room[food + std::string("0")].Trashed);
	}
}

TEST_CASE("the dragon bakes what is on its tail or in its fire, and its tongue brings it out") {
	Room room(Machine("DragonOven", "[0, -2]") + Foods({"Potato", "Fish", "GlassTall", "Sausage"}));
	for (const char* thing : {"Potato0", "Fish1", "GlassTall2"}) room.child.Drag(thing, "RoastPlace");
	room.world.Run(0.5f);
	CHECK(room.On("RoastPlace").size() == 2);
	CHECK(room["Fish1"].RootTransform().LocalPos().x != doctest::Approx(room["Potato0"].RootTransform().LocalPos().x));
	room.child.Tap("DragonOven/Parts");
	room.child.Tap("DragonOven/Parts");
	room.world.Run(8);
	CHECK(room.On("RoastPlace").empty());
	CHECK(room["Potato0"].Trashed);
	REQUIRE(room.On("Tongue").size() == 2);
	room.child.Drag("Sausage3", "CookerSurfacePartSurfaceCol");
	room.world.Run(8);
	CHECK(room["Sausage3"].Trashed);
	List baked = room.On("Tongue");
	REQUIRE(baked.size() == 3);
	room.child.Drag(baked[0], "TongueSurfaceCol"); // back onto it: it's done, and only rides along
	room.world.Run(4);
	CHECK(room.On("Tongue").size() == 3);
	std::vector<float> spots; // none vanishes behind another one
	for (auto& name : baked) {
		CHECK(!room[name].Trashed);
		spots.push_back(room[name].RootTransform().LocalPos().x);
	}
	std::ranges::sort(spots);
	CHECK(spots[1] - spots[0] > 0.3f);
	CHECK(spots[2] - spots[1] > 0.3f);
	CHECK(spots[2] > 0.9f);
}

TEST_CASE("what has no room on the dragon's tongue waits in its fire") {
	Room room(Machine("DragonOven", "[0, -2]") + Foods({"Potato", "Potato", "Potato", "Potato", "Potato"}));
	for (int i = 0; i < 5; i++) room.child.Drag("Potato" + std::to_string(i), "RoastPlace");
	room.world.Run(0.5f);
	room.child.Tap("DragonOven/Parts");
	room.world.Run(12);
	List out = room.On("Tongue"), inside = room.On("CookerSurfacePart");
	REQUIRE(out.size() > 1);
	REQUIRE(inside.size() == 5 - out.size());
	for (size_t i = 1; i < out.size(); i++)
		CHECK(room[out[i - 1]].RootTransform().X() - room[out[i]].RootTransform().X() > 0.3f);
	room.child.Drag(out[0], "100,600");
	room.world.Run(5);
	CHECK(room.On("Tongue").size() == out.size());
	CHECK(room.On("CookerSurfacePart").size() == inside.size() - 1);
}

TEST_CASE("what lies on the mixing table becomes the first dish of the book that it is enough for") {
	Room room(Machine("MixingTable", "[0, -2]") + Foods({"Flour", "Sugar", "WhippedCream", "Pumpkin", "Apple"}));
	for (const char* food : {"Flour0", "Sugar1", "WhippedCream2", "Apple4"})
		room.child.Drag(food, "MixingTopSurfaceCol");
	room.world.Run(1);
	CHECK(room.On("MixingTop").size() == 4);
	room.child.Drag("Pumpkin3", "MixingTopSurfaceCol");
	room.world.Run(1);
	List left = Served(room, "MixingTop");
	std::ranges::sort(left);
	CHECK(left == List{"apple", "pumpkin-pie", "whipped-cream"});
}

// Each ingredient that the market shows or sells: its template.
std::map<int, std::string> IngredientsOfTheMarket() {
	std::map<int, std::string> names;
	std::string there = *LoadText("Locations/grocery1") + *LoadText("Prefabs/Objects/Market/BurgerMachine") +
		*LoadText("Prefabs/Objects/Market/DrinksCooler");
	static const std::regex food("Foods/(\\w+)\"");
	for (std::sregex_iterator found(there.begin(), there.end(), food), end; found != end; ++found) {
		std::string name = (*found)[1];
		auto* ingredient = LoadTemplate("Prefabs/Objects/Foods/" + name)->GetBelow<FblIngredient>();
		if (ingredient) names[ingredient->m_ingredientIndex] = name;
	}
	return names;
}

TEST_CASE("each dish of the book can be made of what there is in the market") {
	auto ingredients = IngredientsOfTheMarket();
	for (auto& recipe : Constants::RecipesBook()) {
		CAPTURE(recipe.GetPath());
		List names;
		for (int index : recipe.m_listOfIngredients) names.push_back(ingredients[index]);
		REQUIRE(std::ranges::find(names, "") == names.end());
		Room room(Machine("MixingTable", "[0, -2]") + Foods(names));
		for (size_t i = 0; i < names.size(); i++) room.child.Drag(names[i] + std::to_string(i), "MixingTopSurfaceCol");
		room.world.Run(1);
		List made = room.On("MixingTop");
		REQUIRE(made.size() == 1);
		CHECK(room[made[0]].Object().Get<PrefabPath>()->m_path == recipe.GetPath());
	}
}

TEST_CASE("the recipe board turns from the last page to the empty one, and on to the first") {
	Room room(Machine("RecipeBoard"));
	auto page = [&] {
		auto& sprite = room.world.Find("Page")->Get<SpriteRenderer>()->sprite;
		return sprite ? sprite->name : "";
	};
	CHECK(page() == "recipe1");
	room.child.Tap("Previous");
	CHECK(page() == "");
	room.child.Tap("Previous");
	CHECK(page() == "recipe25");
	room.child.Tap("Next"), room.child.Tap("Next");
	CHECK(page() == "recipe1");
}

TEST_CASE("a cake that was left in the oven is seen in there, and the fire is out") {
	Room room("");
	room.Enter("grocery1");
	auto fire = [&] { return room.world.Find("OvenFire/Parts/Flames")->Get<SpriteRenderer>()->color.a; };
	room.child.Drag("gr1Flour2", "OvenIntakePlace");
	room.world.Run(1.5f);
	CHECK(fire() == 1);
	room.Leave();
	room.Enter("grocery1");
	room.world.Run(0.5f);
	CHECK(fire() == 0);
	CHECK(room["CakeOven"].GetFblComponent<FblDoor>()->m_doorDatas[0].m_isOpen);
	CHECK(Served(room, "OvenShelf") == List{"cake-strawberry"});
	FblObject& cake = room[room.On("OvenShelf")[0]];
	Bounds shelf = room.world.Find("OvenShelf")->Get<BoxCollider2D>()->WorldBounds();
	CHECK(cake.WorldBottomPos().y == doctest::Approx(shelf.Max().y).epsilon(0.01));
}

TEST_CASE("a plum cake is as purple the next day") {
	Room room("");
	room.Enter("grocery1");
	room.child.Drag("gr1Plum", "OvenIntakePlace");
	room.child.Drag("gr1Flour2", "OvenIntakePlace");
	room.world.Run(5);
	auto cream = [&] {
		return room.world.Find("OvenShelf/" + room.On("OvenShelf")[0] + "/Parts/Cream")->Get<SpriteRenderer>()->color;
	};
	Color fresh = cream();
	room.Leave();
	room.Enter("grocery1");
	CHECK(ToColor32(cream()) == ToColor32(fresh));
	CHECK(fresh.g < 0.7f);
}

} // namespace FoodHallTest
