// What is sown, watered, picked and chased away in the garden.

#include "props/nature/pest.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

namespace GardenTest {
using namespace RoomTest;

std::string Garden(const std::string& name, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Garden/)" + name + R"(" )" + more + " }";
}

struct Plot : Room {
	explicit Plot(const std::string& soil, const std::string& more = "")
		: Room(Garden(soil, R"(, "at": [0, -3])") + "," + Garden("TomatoSeeds", R"(, "at": [-8, -3.4])") + "," +
			  Garden("WateringCan", R"(, "at": [-5, -3.2])") + "," + Garden("HandSpade", R"(, "at": [6, -3.3])") +
			  more),
		  soil(*(*this)[soil].GetFblComponent<FblSoil>()) {}

	// Over the soil for a while, and away.
	void Use(const std::string& tool, float seconds) {
		Vector2 home = (*this)[tool].RootTransform().Pos();
		Take(tool);
		Carry(soil.DropArea().Position().XY() + Vector2{0, 1.2f});
		world.Run(seconds);
		Carry(home + Vector2{0, 0.5f});
		Release();
		world.Run(0.5f);
	}
	void SowAndWater() {
		Use("TomatoSeeds", 1);
		Use("WateringCan", 0.6f);
		world.Run(5);
	}
	void Pick() {
		FblObject& fruit = *soil.Plant()->Items().front()->Owner();
		Take(fruit.Object().name);
		Carry({8, -2});
		Release();
		world.Run(0.1f);
	}
	void ThrowAwayAll() { // a pest may sit in front of one
		for (auto& fruit : std::vector(soil.Plant()->Items()))
			Game().GetDestructionController().ToTrash(*fruit->Owner());
	}
	FblSoil& soil;
};

TEST_CASE("a seed sleeps below its sign until it's watered; the plant goes when all was picked") {
	for (std::string place : {"Bed", "BigPot"}) {
		CAPTURE(place);
		Plot plot(place);
		CHECK(plot.soil.IsGround() == (place == "Bed"));
		plot.Use("WateringCan", 1);
		CHECK_FALSE(plot.soil.Plant());
		plot.Use("TomatoSeeds", 1);
		REQUIRE(plot.soil.IsThirsty());
		SceneObject& sign = *plot.soil.Object().FindChild("Sign");
		CHECK(sign.IsActive());
		CHECK(sign.Get<SpriteRenderer>()->sprite->path == "Sprites/Garden/sign-tomato");

		plot.Use("WateringCan", 0.6f);
		REQUIRE(plot.soil.Plant());
		CHECK_FALSE(sign.IsActive());
		plot.world.Run(5);
		REQUIRE(plot.soil.Plant()->Items().size() == 3);
		Ref<FblObject> fruit = plot.soil.Plant()->Items().front()->Owner();
		CHECK(fruit->RootTransform().LocalScale() == Vector2{1, 1});
		plot.Pick();
		plot.Pick();
		CHECK(plot.soil.Plant()->State() == FblPlant::GrowState::none);
		plot.Pick();
		plot.world.Run(2);
		CHECK_FALSE(plot.soil.Plant());
		CHECK(plot.soil.Seed() == "");
		CHECK(plot.soil.CanBePlanted());
		CHECK_FALSE(fruit->Trashed);
	}
}

TEST_CASE(
	"seeds that are only dropped on a pot are sown; the packet falls in front of it, where no plant will hide it") {
	Plot plot("BigPot");
	plot.child.Drag("TomatoSeeds", "BigPot");
	plot.world.Run(1);
	CHECK(plot.soil.Seed() == "Tomato");
	CHECK(plot["TomatoSeeds"].WorldBottomPos().y < plot["BigPot"].WorldBottomPos().y);
}

TEST_CASE("a plant that was written into a bed makes way for a grown one") {
	Room room(Garden("Bed", R"(, "at": [0, -3], "FblSoil": { "m_defaultTree": "SoilPlace/Written" }, "children": [
		{ "name": "SoilPlace", "children": [{ "name": "Written", "like": "Prefabs/Objects/SeedPlant/Tomato" }] }])"));
	CHECK(room["Written"].Trashed);
	CHECK(room.On("Bed/SoilPlace").size() == 1);
	CHECK(room["Bed"].GetFblComponent<FblSoil>()->Plant()->Items().size() == 3);
}

TEST_CASE("a sprout becomes a young plant, and that the whole one") {
	Plot plot("Bed");
	plot.soil.SetPlantSeed("Tomato");
	plot.soil.Poured();
	SceneObject& picture = *plot.soil.Plant()->Object().Find("Parts/Picture");
	std::vector<std::string> ages;
	for (int i = 0; i < 20; i++) {
		std::string age = picture.Get<SpriteRenderer>()->sprite->path;
		if (ages.empty() || ages.back() != age) ages.push_back(age);
		plot.world.Run(0.1f);
	}
	std::string grown = "Sprites/Garden/tomato-plant";
	CHECK(ages == std::vector{grown + "-1", grown + "-2", grown});
	CHECK(picture.LocalScale().x == doctest::Approx(1));
	CHECK(picture.LocalPosition().y == doctest::Approx(1.74));
}

TEST_CASE("a bucket keeps its water for a seed, and gives it all at once") {
	Plot plot("Bed",
		R"(, { "name": "WaterBucket", "like": "Prefabs/Objects/Farm/WellBucket", "at": [9, -3], "FblWateringBucket": { "m_fillWithWater": true } })");
	SceneObject& water = *plot["WaterBucket"].Object().Find("Parts/Water");
	plot.Use("WaterBucket", 1);
	CHECK(water.IsActive());
	for (bool isFull : {true, false}) {
		plot.soil.SetPlantSeed("Cabbage");
		plot.Use("WaterBucket", 1);
		CHECK(bool(plot.soil.Plant()) == isFull);
		CHECK_FALSE(water.IsActive());
		if (isFull) plot.ThrowAwayAll();
		plot.world.Run(2);
	}
}

TEST_CASE("a can or a full bucket that is only dropped on a seed waters it") {
	Plot plot("Bed",
		R"(, { "name": "WaterBucket", "like": "Prefabs/Objects/Farm/WellBucket", "at": [9, -3], "FblWateringBucket": { "m_fillWithWater": true } })");
	for (std::string tool : {"WateringCan", "WaterBucket"}) {
		CAPTURE(tool);
		plot.soil.SetPlantSeed("Cabbage");
		plot.child.Drag(tool, "Bed");
		plot.world.Run(1);
		REQUIRE(plot.soil.Plant());
		plot.ThrowAwayAll();
		plot.world.Run(2);
	}
}

TEST_CASE("what was let go on a bed hides neither its sign nor its plant") {
	Room room("");
	room.Enter("natural1");
	for (const char* tool : {"nt1StarSeeds", "nt1WateringCan"}) {
		room.child.Drag(tool, "FlowerBed");
		room.world.Run(1);
		CHECK(std::fabs(room[tool].RootTransform().X() - room["FlowerBed"].RootTransform().X()) > 0.5f);
	}
}

TEST_CASE("butterflies stay in their place, and fly on in the next one") {
	Room room(R"({ "name": "Air", "Fixture": { "visible": false }, "Places": { "parts": [
		{ "name": "ButterflyPlace1", "at": [-6, 1], "size": [6, 4] }, { "name": "ButterflyPlace2", "at": [6, 1], "size": [6, 4] } ] },
		"children": [{ "name": "ButterflyPlace1", "children": [{ "name": "Butterfly", "like": "Prefabs/Objects/Garden/Butterfly" }] }] })");
	auto check = [&](float middle) {
		float way = 0;
		for (int i = 0; i < 100; i++) {
			Vector2 before = room["Butterfly"].RootTransform().Pos();
			room.world.Run(0.1f);
			Vector2 now = room["Butterfly"].RootTransform().Pos();
			way += Distance(before, now);
			CHECK(std::abs(now.x - middle) < 3);
			CHECK(std::abs(now.y - 1) < 2);
		}
		CHECK(way > 10);
	};
	check(-6);
	room.Drop("Butterfly", {6, 1});
	room.world.Run(0.5f);
	check(6);
}

TEST_CASE("hard earth is dug first, and again after each plant") {
	Plot plot("WildBed");
	auto& bed = dynamic_cast<FblAdvanceSoil&>(plot.soil);
	plot.Use("TomatoSeeds", 1);
	CHECK(bed.Seed() == "");
	plot.Use("HandSpade", 0);
	CHECK_FALSE(bed.Dug());
	plot.world.Run(8); // it fills in
	plot.Use("HandSpade", 0);
	CHECK_FALSE(bed.Dug());
	plot.Use("HandSpade", 1.5f);
	REQUIRE(bed.Dug());
	plot.SowAndWater();
	REQUIRE(bed.Plant());
	plot.ThrowAwayAll();
	plot.world.Run(2);
	CHECK_FALSE(bed.Dug());
}

TEST_CASE("the sand shovel digs, too, and tools move while they do") {
	Plot plot(
		"WildBed", R"(, { "name": "SandShovel", "like": "Prefabs/Objects/Playground/SandShovel", "at": [9, -3.3] })");
	for (std::string tool : {"HandSpade", "SandShovel"}) {
		CAPTURE(tool);
		plot.Take(tool);
		plot.Carry(plot.soil.DropArea().Position().XY() + Vector2{0, 1.2f});
		plot.world.Run(0.1f);
		CHECK(plot[tool].Object().Find("Parts/Picture")->Angle() != 0);
		plot.Carry({9, -2});
		plot.Release();
	}
	plot.Use("SandShovel", 1.5f);
	CHECK(dynamic_cast<FblAdvanceSoil&>(plot.soil).Dug());
}

TEST_CASE("pests come to plants in beds that were dug, one at a time, until they are sprayed") {
	Plot plot("WildBed", "," + Garden("PestSpray", R"(, "at": [9, -3.2])"));
	plot.Use("HandSpade", 1.6f);
	plot.SowAndWater();
	REQUIRE(plot.soil.Plant());
	auto& spawner = *plot.soil.Plant()->Owner()->GetFblComponent<FblPestSpawner>();
	for (int i = 0; i < 2; i++) {
		plot.world.Run(18);
		Ref<FblPest> pest = spawner.Pest();
		REQUIRE(pest);
		plot.Take("PestSpray");
		plot.Carry(pest->Object().Position().XY());
		plot.world.Run(0.1f);
		CHECK(pest->IsDead());
		CHECK_FALSE(spawner.Pest());
		plot.Carry({9, -2});
		plot.Release();
		plot.world.Run(3);
		CHECK(pest->Owner()->Trashed);
	}
	plot.world.Run(18);
	Ref<FblPest> last = spawner.Pest();
	REQUIRE(last);
	plot.ThrowAwayAll();
	plot.world.Run(2);
	CHECK(last->Owner()->Trashed);
}

TEST_CASE("a shower grows what stands below it, unless it's turned off at once") {
	Room room(Garden("Shower", R"(, "at": [0, -1], "children": [{ "name": "Grate", "children": [
		{ "name": "BigPot", "like": "Prefabs/Objects/Garden/BigPot", "at": [0, 0.8], "children": [{ "name": "Parts", "children": [
			{ "name": "Earth", "FblSoil": { "m_currentPlantSeed": "Corn" } }] }] }] }])"));
	auto& soil = *room["BigPot"].GetFblComponent<FblSoil>();
	room.child.Tap("Shower");
	room.world.Run(0.3f);
	room.child.Tap("Shower");
	room.world.Run(2);
	CHECK_FALSE(soil.Plant());
	room.child.Tap("Shower");
	room.world.Run(2);
	CHECK(soil.Plant());
}

TEST_CASE("what grows in the garden is there tomorrow, and the day after") {
	Room room("");
	room.Enter("natural1");
	auto fruit = [&](const std::string& soil) {
		FblPlant* plant = room[soil].GetFblComponent<FblSoil>()->Plant();
		return plant ? int(plant->Items().size()) : -1;
	};
	CHECK(fruit("TomatoBed") == 3);
	CHECK(fruit("nt1ShowerPot") == -1);
	room["nt1ShowerPot"].GetFblComponent<FblSoil>()->Poured();
	room["FlowerBed"].GetFblComponent<FblSoil>()->Poured();
	room.world.Run(0.5f); // left while they grow
	for (int day = 0; day < 3; day++) {
		CAPTURE(day);
		room.Leave();
		room.Enter("natural1");
		CHECK(fruit("TomatoBed") == 3 - std::min(day, 1));
		CHECK(fruit("nt1ShowerPot") == 3);
		CHECK(fruit("FlowerBed") == 1);
		CHECK(room["FlowerBed"].GetFblComponent<FblSoil>()->Plant()->Object().Find("Parts")->LocalScale().x == 1);
		if (day) continue;
		FblPlant& tomatoes = *room["TomatoBed"].GetFblComponent<FblSoil>()->Plant();
		room.Game().GetDestructionController().ToTrash(*tomatoes.Items().front()->Owner());
	}
}

TEST_CASE("a bird sits in the tree where it was let go, and is taken down again") {
	Room room("");
	room.Enter("natural1");
	for (float height : {4.0f, 2.8f, 1.6f}) {
		CAPTURE(height);
		room.Drop("nt1Bird", {10.7f, height});
		CHECK(room["nt1Bird"].Object().Parent()->Parent()->name == "Branches");
		room.child.Drag("nt1Bird", "nt1PicnicBasket");
		room.world.Run(1);
		CHECK(room["nt1Bird"].Object().Parent()->name == "Inside");
	}
}

TEST_CASE("nothing gets into the shed through its shut door") {
	Room room("");
	room.Enter("natural1");
	room.child.Tap("Shed/Leaf/Open");
	room.world.Run(1);
	room.Drop("nt1Pumpkin", {18.4f, -0.5f});
	CHECK(room["nt1Pumpkin"].Object().Parent()->name != "Floor");
	room.child.Tap("Shed/Leaf/Shut");
	room.world.Run(1);
	room.Drop("nt1Pumpkin", {18.4f, -0.5f});
	CHECK(room["nt1Pumpkin"].Object().Parent()->name == "Floor");
}

} // namespace GardenTest
