#include "engine/interface.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "game.h"
#include <doctest/doctest.h>

namespace MapTrafficTest {

const char* const Land = R"({ "children": [
	{ "name": "Camera", "Camera": {} },
	{ "name": "Land", "RectTransform": { "sizeDelta": [1000, 500] }, "children": [
		{ "name": "Farm", "RouteBase": { "m_nextPossibleDestinations": [{ "m_route": "Town", "m_duration": 1 }] } },
		{ "name": "Town", "at": [200, 10], "RouteBase": {
			"m_nextPossibleDestinations": [{ "m_route": "Hill", "m_duration": 1 }], "m_stayTime": { "m_min": 1, "m_max": 1 } } },
		{ "name": "Hill", "at": [200, 300], "RouteBase": {} },
		{ "name": "Sky", "RectTransform": { "sizeDelta": [1000, 100] }, "MapsCloud": { "m_content": "Clouds", "m_multiplier": 10 },
		  "children": [{ "name": "Clouds" }] },
		{ "name": "Plane", "RectTransform": { "anchoredPosition": [-500, 0], "sizeDelta": [100, 50] },
		  "MapsPlane": { "m_speedMultiplier": 100, "m_delayTime": { "m_min": 1, "m_max": 1 } } },
		{ "name": "Trail" },
		{ "name": "Tail", "MapsPlaneParticle": { "m_template": "Puff", "m_particlePlace": "Trail",
			"m_particleSprites": ["Sprites/Interface/trail-puff"], "m_delay": { "m_min": 1, "m_max": 1 } }, "children": [
			{ "name": "Puff", "active": false, "Image": {}, "TweenScale": { "m_tweenData": { "m_id": "tw_para" },
				"m_scaleData": [{ "m_scale": [0, 0], "m_tween": { "m_duration": 0.5 } }] } } ] }
	] }
] })";

struct Map {
	Map() {
		static const bool isRegistered = (RegisterGame(), true);
		(void)isRegistered;
		ForgetProblems();
		AddTextResource("Scenes/Land", Land);
		world.LoadScene("Land");
	}
	SceneObject& AddBus(const char* place) {
		AddTextResource("Prefabs/Bus", R"({ "name": "Bus", "VehicleBase": { "m_targetImage": "Picture", "m_images": {
			"m_horizontalImage": "Sprites/Interface/bus", "m_upImage": "Sprites/Interface/bus-back", "m_downImage": "Sprites/Interface/bus-front" } },
			"children": [{ "name": "Picture", "Image": {} }] })");
		return Clone(*LoadTemplate("Prefabs/Bus"), world.Find(place));
	}
	float X(const char* name) { return world.Find(name)->LocalPosition().x; }
	World world;
};

} // namespace MapTrafficTest
using namespace MapTrafficTest;

TEST_CASE("cars wait at a place, drive on, and show the side that is seen") {
	Map map;
	auto shows = [&] { return map.world.Find("Bus/Picture")->Get<Image>()->sprite->name; };
	SceneObject& waiting = map.AddBus("Town");
	map.world.Step();
	CHECK(shows() == "bus-back");
	waiting.Destroy();
	SceneObject& bus = map.AddBus("Farm");
	map.world.Run(0.5f);
	CHECK(map.world.Find("Town/Bus") == &bus);
	CHECK(bus.LocalPosition().x == doctest::Approx(-100).epsilon(0.05));
	CHECK(shows() == "bus");
	map.world.Run(1); // it has arrived, and waits
	CHECK(map.world.Find("Town/Bus") == &bus);
	CHECK(bus.LocalPosition() == Vector3());
	map.world.Run(1);
	CHECK(map.world.Find("Hill/Bus") == &bus);
	CHECK(shows() == "bus-back");
	map.world.Run(3); // nothing leads on from there
	CHECK(bus.LocalPosition() == Vector3());
	CHECK(Problems() == std::vector<std::string>());
}

TEST_CASE("nobody drives into whoever waits on the road") {
	Map map;
	SceneObject &waiting = map.AddBus("Town"), &behind = map.AddBus("Farm");
	map.world.Run(0.8f);
	CHECK(behind.Parent()->name == "Farm");
	map.world.Run(0.5f);
	CHECK(waiting.Parent()->name == "Hill");
	CHECK(behind.Parent()->name == "Town");
}

TEST_CASE("clouds and planes come again from the other side") {
	Map map;
	map.world.Run(1.2f); // 1000 a second: it is over, and waits beyond the edge
	CHECK(map.X("Plane") < -500);
	map.world.Run(0.5f);
	CHECK(map.X("Plane") < -500);
	map.world.Run(0.6f);
	CHECK(map.X("Plane") > -400);

	map.world.Run(6.7f);
	CHECK(map.X("Clouds") == doctest::Approx(900).epsilon(0.01));
	CHECK(map.world.Find("Sky")->Child(1).LocalPosition().x == doctest::Approx(-100).epsilon(0.05));
	map.world.Run(2);
	CHECK(map.X("Clouds") == doctest::Approx(-900).epsilon(0.01));
}

TEST_CASE("each picture of a plane's trail goes when its tween is over") {
	Map map;
	SceneObject& trail = *map.world.Find("Trail");
	map.world.Run(1.25f);
	REQUIRE(trail.ChildCount() == 1);
	CHECK(trail.Child(0).LocalScale().x == doctest::Approx(0.5).epsilon(0.1));
	map.world.Run(0.5f);
	CHECK(trail.ChildCount() == 0);
	CHECK(Problems() == std::vector<std::string>());
}
