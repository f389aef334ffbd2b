// A post whose card makes the weather.

#include "engine/particles.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

namespace WeatherTest {
using namespace RoomTest;

struct Lake : Room {
	Lake() : Room("") { Come(); }
	void Come() {
		Enter("natural2");
		world.Run(2);
	}
	void Put(const std::string& card) { child.Drag("nt2WeatherCard" + card, "WeatherPost/OnePlace"); }
	bool Shows(const std::string& sight) {
		return (*this)["Weather"].Object().Find("InTheSky/" + sight)->IsSelfActive();
	}
	bool Falls(const std::string& what) { return world.Find(what)->Get<ParticleSystem>()->IsPlaying(); }
	Color Light() { return world.Find("Background1")->Get<SpriteRenderer>()->color; }
	List InFrame() {
		List cards;
		SceneObject& frame = *(*this)["WeatherPost"].Object().FindChild("OnePlace");
		for (size_t i = 0; i < frame.ChildCount(); i++) cards.push_back(frame.Child(i).name);
		return cards;
	}
};

TEST_CASE("the card in the post makes the weather, also tomorrow, and the one before hops out") {
	Lake lake;
	CHECK(lake.Shows("Sunshine"));
	CHECK_FALSE(lake.Shows("Moon"));
	Color daylight = lake.Light();

	lake.Put("Rain");
	lake.world.Run(2);
	CHECK(lake.InFrame() == List{"nt2WeatherCardRain"});
	CHECK(lake.Falls("Rain"));
	CHECK_FALSE(lake.Shows("Sunshine"));
	CHECK(lake.Light().r < daylight.r);

	lake.Drop("nt2WeatherCardRain", {10, -3}); // taken out, it still rains
	lake.world.Run(1);
	CHECK(lake.Falls("Rain"));

	lake.Leave();
	lake.Come();
	CHECK(lake.Falls("Rain"));
	CHECK_FALSE(lake.Shows("Sunshine"));

	lake.Put("Rainbow");
	lake.world.Run(1);
	CHECK(lake.Shows("Rainbow"));
	CHECK(lake.Shows("FairClouds"));
	CHECK(lake.world.Find("Rain")->Get<ParticleSystem>()->Count() == 0);
	CHECK(lake.Light().r == daylight.r);
}

TEST_CASE("the garden has its weather, and its sun goes with it") {
	Room room("");
	room.Enter("natural1");
	room.world.Run(2);
	SceneObject& sun = room["LaughingSun"].Object();
	CHECK(sun.IsActive());
	room.child.Drag("nt1WeatherCardNight", "WeatherPost/OnePlace");
	room.world.Run(2);
	CHECK_FALSE(sun.IsActive());
	room.Leave();
	room.Enter("natural1");
	room.world.Run(2);
	CHECK_FALSE(room["LaughingSun"].Object().IsActive());
	room.child.Drag("nt1WeatherCardSun", "WeatherPost/OnePlace");
	room.world.Run(2);
	CHECK(room["LaughingSun"].Object().IsActive());
}

TEST_CASE("nothing but weather cards goes into the post") {
	Lake lake;
	lake.child.Drag("nt2Megaphone", "WeatherPost/OnePlace");
	lake.world.Run(1);
	CHECK(lake.InFrame() == List{"nt2WeatherCardSun"});
	CHECK(lake.Shows("Sunshine"));
}

} // namespace WeatherTest
