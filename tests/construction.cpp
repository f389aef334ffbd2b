// The street's building site: its booth, the vehicles that it calls, and the house that grows.

#include "props/travel/simple_task.h"
#include "tests/support/room.h"

namespace ConstructionTest {
using namespace RoomTest;

struct Site : Room {
	Site() : Room("") { Enter("homestyle2"); }
	SceneObject& Find(const std::string& path) { return *world.Find(path); }
	float X(const std::string& thing) { return Find(thing).Position().x; }
	void Call(int vehicle) {
		for (int i = 0; i < vehicle; i++) child.Tap("ConstructionBooth/Parts/ButtonNext");
		child.Tap("ConstructionBooth/Parts/ButtonGo");
	}
	bool Exists(const std::string& thing) { return Game().GetObjectById(thing) && !(*this)[thing].Trashed; }
};

TEST_CASE("the site's car passes the barrier, waits for a tap and drives home") {
	Site site;
	float home = site.X("SiteCar");
	site.Call(0);
	site.world.Run(6);
	float there = site.X("SiteCar");
	CHECK(there > home + 10);
	site.child.Tap("ConstructionBooth/Parts/ButtonGo"); // it is there already
	site.world.Run(3);
	CHECK(site.X("SiteCar") == there);
	site.child.Tap("SiteCar");
	site.world.Run(8);
	CHECK(site.X("SiteCar") == doctest::Approx(home));
	CHECK(std::remainder(site.Find("ConstructionBooth/Parts/Barrier").LocalAngle(), 360) == doctest::Approx(0));
}

TEST_CASE("who leaves while a vehicle is on the site finds it outside again") {
	Site site;
	for (int vehicle = 0; vehicle < 3; vehicle++) {
		std::string name = std::array{"SiteCar", "RubbishTruck", "CraneTruck"}[size_t(vehicle)];
		CAPTURE(name);
		float home = site.X(name);
		site.Call(vehicle);
		site.world.Run(6);
		CHECK(site.X(name) > home + 10);
		site.Leave();
		site.Enter("homestyle2");
		CHECK(site.X(name) == doctest::Approx(home));
	}
}

TEST_CASE("who rides along gets off at the gate") {
	Room site(R"({ "name": "SiteCar", "like": "Prefabs/Objects/Street/SiteCar", "at": [-9, -1.5],
		"children": [{ "name": "ChairPlaceColliderPart", "children": [{ "name": "Ann", "like": "Prefabs/Objects/People/Adult" }] }] })");
	auto place = [&] { return site["Ann"].Object().Parent()->name; };
	site.world.Run(1);
	CHECK(place() != "ChairPlaceColliderPart"); // as after a visit that ended on the way
	site["SiteCar"].GetFblComponent<FblSimpleTask>()->OnStartTask();
	site.world.Run(5);
	site.child.Drag("Ann", "SiteCar/ChairPlaceColliderPart", PlayScript::End::OwnMiddle);
	site.world.Run(1);
	CHECK(place() == "ChairPlaceColliderPart");
	site.world.Run(6);
	CHECK(place() != "ChairPlaceColliderPart");
}

TEST_CASE("the rubbish truck takes what lies about, but not from under the finger") {
	Site site;
	site.Call(1);
	site.world.Run(1);
	site.Take("hm2RubbishCan");
	site.world.Run(8);
	CHECK(site.Find("hm2RubbishBag").Parent()->name == "ShelfPlaceBed");
	CHECK(site.Find("hm2RubbishCan").Parent()->name != "ShelfPlaceBed");
	site.world.Run(6);
	site.Release();
	site.world.Run(1);
	CHECK(!site.Exists("hm2RubbishBag"));
	CHECK(site.Exists("hm2RubbishCan"));
}

TEST_CASE("what was on the rubbish truck when the child left is gone") {
	Site site;
	site.Call(1);
	for (int i = 0; i < 120 && site.Find("hm2RubbishBag").Parent()->name != "ShelfPlaceBed"; i++) site.world.Run(0.1f);
	site.world.Run(0.6f);
	site.Leave();
	site.Enter("homestyle2");
	site.world.Run(1);
	CHECK(!site.Exists("hm2RubbishBag"));
}

TEST_CASE("the crane lifts, then lowers, and a part of the house stands for good") {
	Site site;
	auto stands = [&] { return site.Find("NewHouse/HouseWall").IsSelfActive(); };
	float home = site.X("CraneTruck");
	site.Call(2);
	site.world.Run(8);
	site.child.Tap("CraneTruck/Parts/ButtonDown"); // too early
	site.world.Run(1);
	CHECK(!stands());
	site.child.Tap("CraneTruck/Parts/ButtonUp");
	site.world.Run(1.5f);
	site.child.Tap("CraneTruck/Parts/ButtonDown");
	site.world.Run(0.5f);
	CHECK(stands());
	CHECK(!site.Find("CraneTruck/Parts/Hook/Cargo").IsSelfActive());
	site.world.Run(11);
	CHECK(site.X("CraneTruck") == doctest::Approx(home));
	CHECK(site.Find("CraneTruck/Parts/Hook/Cargo").IsSelfActive());
	site.Leave();
	site.Enter("homestyle2");
	CHECK(stands());
}

TEST_CASE("the loose window goes into its hole in the wall, and nothing else does") {
	Site site;
	for (const char* thing : {"hm2SiteHelmetTomato", "hm2WindowFrame"}) {
		site.child.Drag(thing, "NewHouse/WindowHoleSurfaceCol");
		site.world.Run(1.5f);
	}
	CHECK(site.On("NewHouse/WindowHole") == List{"hm2WindowFrame"});
}

TEST_CASE("the cement truck pours as long as there is cement") {
	Site site;
	for (int heaps = 1; heaps <= 8; heaps++) {
		site.child.Tap("CementTruck/Parts/Button");
		site.child.Tap("CementTruck/Parts/Button");
		site.world.Run(4.5f);
		CHECK(site.Find("CementTruck/Stock").ChildCount() == size_t(8 - heaps));
	}
	site.Sounds();
	site.child.Tap("CementTruck/Parts/Button");
	site.world.Run(1);
	CHECK(site.Sounds().find("washing_machine") == std::string::npos);
}

} // namespace ConstructionTest
