// What swims, and the dolphins' show.

#include "props/nature/fish.h"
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
			{ "name": "DeepWaterPlaceColliderPart", "children": [)" + inside + "] }] }";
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

} // namespace PoolTest
