// What swims, and the dolphins' show.

#include "props/nature/dolphin.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

namespace PoolTest {
using namespace RoomTest;

std::string Lake(const std::string& name, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Lake/)" + name + R"(" )" + more + " }";
}

std::string Water(const std::string& name, Vector2 at, Vector2 size, const std::string& inside = "") {
	auto point = [](Vector2 v) { return "[" + std::to_string(v.x) + ", " + std::to_string(v.y) + "]"; };
	return R"({ "name": ")" + name + R"(", "at": )" + point(at) +
		R"(, "Fixture": { "visible": false }, "Places": { "parts": [{ "name": "DeepWaterPlaceColliderPart", "size": )" +
		point(size) + R"(, "m_isWaterSurface": true, "m_waterColor": "#a8d4f0" }] }, "children": [
			{ "name": "DeepWaterPlaceColliderPart", "children": [)" +
		inside + "] }] }";
}

Material::Kind Look(FblObject& fish) {
	return fish.Object().Find("Parts/FishContainer/Body/Picture")->Get<SpriteRenderer>()->material->kind;
}

TEST_CASE("fish swim to and fro in their water, look where they swim, and rest on land") {
	Room room(Water("Sea", {-6, 0}, {8, 3}, Lake("Clownfish")) + "," + Water("Tank", {5, 0}, {4, 3}) + "," +
		Lake("Shark", R"(, "at": [10, -3.4])"));
	FblObject& fish = room["Clownfish"];
	SceneObject& body = *fish.Object().Find("Parts/FishContainer/Body");
	auto watch = [&](float middle, float room_) {
		float way = 0, least = 99, most = -99;
		for (int i = 0; i < 400; i++) {
			float before = fish.RootTransform().X();
			room.world.Run(0.1f);
			float step = fish.RootTransform().X() - before;
			if (std::abs(step) > 0.04f) CHECK((step > 0) == (body.LocalScale().x > 0));
			way += std::abs(step);
			least = std::min(least, fish.RootTransform().X()), most = std::max(most, fish.RootTransform().X());
		}
		CHECK(way > 3);
		CHECK(least > middle - room_ / 2 + 0.8f);
		CHECK(most < middle + room_ / 2 - 0.8f);
	};
	watch(-6, 8);
	CHECK(Look(fish) == Material::DeepWater);

	room.Drop("Clownfish", {0, -3});
	room.world.Run(3);
	float there = fish.RootTransform().X();
	room.world.Run(5);
	CHECK(fish.RootTransform().X() == there);
	CHECK(std::abs(body.LocalPosition().y) < 0.001f);
	CHECK(Look(fish) != Material::DeepWater);

	room.Sounds();
	room.Drop("Clownfish", {5, 0});
	CHECK(room.Sounds().find("fish_to_water") != std::string::npos);
	room.world.Run(1);
	watch(5, 4);
	CHECK(Look(fish) == Material::DeepWater);

	float shark = room["Shark"].RootTransform().X();
	room.world.Run(4);
	CHECK(room["Shark"].RootTransform().X() == shark);
}

struct Show : Room {
	explicit Show(const std::string& dolphins)
		: Room(Lake("Pool",
				   R"(, "at": [0, -3.6], "children": [{ "name": "DeepWaterPlaceColliderPart", "children": [)" +
					   dolphins + "] }]") +
			  "," + Lake("ShowButton", R"(, "at": [10, -3.2], "FblBlinkingButton": { "m_triggerObject": "Pool" })")) {}
	FblPoolShow& Pool() { return *(*this)["Pool"].GetFblComponent<FblPoolShow>(); }
	FblDolphin& Dolphin(const std::string& name) { return *(*this)[name].GetFblComponent<FblDolphin>(); }
	bool Blinks() {
		SceneObject& lights = *(*this)["ShowButton"].Object().Find("Parts/Lights");
		bool before = lights.IsActive();
		for (int i = 0; i < 9; i++) {
			world.Run(0.1f);
			if (lights.IsActive() != before) return true;
		}
		return false;
	}
};

TEST_CASE("all dolphins jump when the button blinks, and come back to where they jumped") {
	Show show(Lake("Dolphin", R"(, "at": [-4, 0.1])") + "," + Lake("DolphinRose", R"(, "at": [3, -0.1])"));
	CHECK(show.Blinks());
	show.Sounds();
	for (int round = 0; round < 3; round++) {
		float top = -99;
		show.child.Tap("ShowButton");
		CHECK_FALSE(show.Pool().GetActiveTrigger());
		for (int i = 0; i < 80; i++) {
			show.world.Run(0.1f);
			top = std::max(top, show["Dolphin"].RootTransform().LocalPos().y);
		}
		CHECK(top > 4);
		CHECK(top < 5);
		for (std::string name : {"Dolphin", "DolphinRose"}) {
			CHECK(show[name].RootTransform().LocalPos().y == (name == "Dolphin" ? 0.1f : -0.1f));
			CHECK(show[name].Object().Find("Parts/FishContainer/Body")->LocalAngle() == 0);
			CHECK_FALSE(show.world.Find("wave_" + name));
		}
		CHECK(show.Pool().GetActiveTrigger());
	}
}

TEST_CASE("a dolphin that is let go above the pool dives into it, and joins the show") {
	Show show(Lake("Dolphin", R"(, "at": [-4, 0.1])"));
	show.Drop("Dolphin", {1, 3});
	show.world.Run(3);
	CHECK(show["Dolphin"].Object().Parent()->name == "DeepWaterPlaceColliderPart");
	CHECK(Look(show["Dolphin"]) == Material::DeepWater);
	CHECK(show.Pool().GetActiveTrigger());
}

TEST_CASE("who is saved in the air is in the water tomorrow, and jumps again") {
	Room room("");
	room.Enter("natural2");
	room.world.Run(1);
	auto ready = [&] { return room["Pool"].GetFblComponent<FblPoolShow>()->GetActiveTrigger(); };
	auto height = [&] { return room["nt2Dolphin"].RootTransform().LocalPos().y; };
	REQUIRE(ready());
	float before = height();
	room.child.Tap("ShowButton");
	for (int i = 0; i < 100 && height() < 3; i++) room.world.Run(0.1f);
	REQUIRE(height() > 3);
	room.Leave();
	room.Enter("natural2");
	room.world.Run(0.1f);
	CHECK(std::abs(height() - before) < 0.001f);
	CHECK(ready());
}

TEST_CASE("fish food runs over water only") {
	Room room(Water("Sea", {5, 0}, {4, 3}) + "," + Lake("FishFood", R"(, "at": [-5, -3.4])"));
	auto& flakes = *room["FishFood"].Object().Find("Parts/Flakes")->Get<ParticleSystem>();
	room.Take("FishFood");
	room.Carry({-3, 0});
	CHECK_FALSE(flakes.IsPlaying());
	room.Carry({5, 0});
	room.world.Run(0.5f);
	CHECK(flakes.IsPlaying());
	room.Carry({-3, 0});
	CHECK_FALSE(flakes.IsPlaying());
	room.Carry({5, 0});
	room.world.Run(0.5f);
	room.Release();
	room.world.Run(1);
	CHECK_FALSE(flakes.IsPlaying());
}

} // namespace PoolTest
