// The airliner and all that serves it, the hangar, and the small planes on the runway.

#include "props/home/door.h"
#include "props/travel/airplane.h"
#include "props/travel/simple_task.h"
#include "roleplay/places/colliders.h"
#include "tests/support/room.h"

namespace ApronTest {
using namespace RoomTest;

struct Apron : Room {
	Apron() : Room("") { Enter("airport2"); }
	// Runs in steps of 0.1 seconds, for six at most, and stops at the first bag in the hold. The
	// exact count of one thus catches the moment when one bag is in and the other isn't yet.
	bool BagsReachHold() {
		for (int i = 0; i < 60 && Find("Airliner/Parts/Hold").ChildCount() == 0; i++) world.Run(0.1f);
		return Find("Airliner/Parts/Hold").ChildCount() == 1;
	}
	SceneObject& Find(const std::string& path) { return *world.Find(path); }
};

TEST_CASE("the tower sends each truck once, then the airliner as often as one likes") {
	Apron apron;
	Vector3 gate = apron.Find("Airliner").Position(), home = apron.Find("FuelTruck").Position();
	apron.child.Tap("ControlTower/Parts/TakeOffButton"); // nothing is done yet
	apron.world.Run(1);
	CHECK(apron.Find("Airliner").Position() == gate);

	apron.child.Tap("ControlTower/Parts/FuelButton");
	apron.world.Run(4);
	apron.child.Tap("FuelTruck/Parts/FuelButton");
	// The second tap follows at once and must not upset the service or the truck's way home.
	apron.child.Tap("FuelTruck/Parts/FuelButton");
	apron.world.Run(6);
	CHECK(Distance(apron.Find("FuelTruck").Position().XY(), home.XY()) < 0.01f);
	CHECK(apron.Find("ControlTower/Parts/FuelDone").IsSelfActive());
	CHECK(!apron.Find("ControlTower/Parts/Ready").IsSelfActive());
	// The fuel is done, so the truck must stay where it is; a second later it would otherwise be
	// under way.
	apron.child.Tap("ControlTower/Parts/FuelButton");
	apron.world.Run(1);
	CHECK(Distance(apron.Find("FuelTruck").Position().XY(), home.XY()) < 0.01f);

	List bags = apron.On("LuggageTruck/Bed");
	CHECK(bags.size() == 2);
	apron.child.Tap("ControlTower/Parts/LuggageButton");
	CHECK(apron.BagsReachHold());
	// The app is put away halfway through the loading. The bags must still end up on the truck,
	// and in the same order, as the lists are compared whole.
	apron.world.PutAway(); // and goes on
	apron.world.Run(6);
	CHECK(apron.On("LuggageTruck/Bed") == bags);
	CHECK(apron.Find("LuggageTruck/Bed").LocalScale().x == 1);
	CHECK(apron.Find("ControlTower/Parts/Ready").IsSelfActive());

	for (int flight = 0; flight < 2; flight++) {
		apron.child.Tap("ControlTower/Parts/TakeOffButton");
		apron.world.Run(4);
		CHECK(apron.Find("Airliner").Position().x > gate.x + 10);
		// Four seconds take it more than ten units away, and nine more bring it back to the gate
		// for the second flight.
		apron.world.Run(9);
		CHECK(Distance(apron.Find("Airliner").Position().XY(), gate.XY()) < 0.01f);
	}
}

TEST_CASE("who leaves while the bags are in the hold finds them on the truck") {
	Apron apron;
	apron.child.Tap("ControlTower/Parts/LuggageButton");
	CHECK(apron.BagsReachHold());
	// Leaves with one bag in the hold. Coming back must put things in order: both bags on the bed
	// and the hatch closed.
	apron.Leave();
	apron.Enter("airport2");
	CHECK(apron.On("LuggageTruck/Bed").size() == 2);
	CHECK(apron.Find("LuggageTruck/Bed").LocalScale().x == 1);
	CHECK_FALSE(apron.Find("LuggageHatch").Get<FblDoor>()->m_doorDatas[0].m_isOpen);
}

TEST_CASE("bags that are fixed to the truck vanish in the hold, and are on it again at home") {
	Room room(R"({ "name": "LuggageTruck", "like": "Prefabs/Objects/Apron/LuggageTruck",
		"FblAirplaneLuggageTruck": { "m_bagItems": [{ "m_itemObject": "Bed/Bag" }] },
		"children": [{ "name": "Bed", "children": [{ "name": "Bag", "at": [0.5, 0.25] }] }] })");
	SceneObject& bag = *room.world.Find("LuggageTruck/Bed/Bag");
	room["LuggageTruck"].GetFblComponent<FblSimpleTask>()->OnStartTask();
	room.world.Run(3);
	bag.SetLocalPosition({3, 2, 0}); // as a tween of its own would leave it
	room.world.Run(1);
	CHECK_FALSE(bag.IsSelfActive());
	// The place from the text is restored while the bag is hidden, so it is right when the bag
	// shows up again.
	CHECK(bag.LocalPosition() == Vector3{0.5f, 0.25f, 0});
	room.world.Run(4);
	CHECK(bag.IsSelfActive());
}

TEST_CASE("airliner and trucks begin where their start position says") {
	for (auto& [name, type] : {std::pair{"Airliner", "FblAirplane"}, {"FuelTruck", "FblAirplaneFuelTruck"},
			 {"LuggageTruck", "FblAirplaneLuggageTruck"}}) {
		CAPTURE(name);
		Room room(R"({ "name": ")" + std::string(name) + R"(", "like": "Prefabs/Objects/Apron/)" + name + R"(", ")" +
			type + R"(": { "m_startPos": [3, -1] } })");
		// The text has no "at", so the position has to come from m_startPos.
		CHECK(room[name].RootTransform().Pos() == Vector2{3, -1});
	}
}

TEST_CASE("the airliner keeps its paint") {
	Apron apron;
	auto plane = [&] { return apron["Airliner"].GetFblComponent<FblAirplane>(); };
	plane()->ChangeColor({1, 0, 0, 1}, {0, 0}, apron.Find("Airliner/Parts"));
	apron.world.Run(0.1f);
	apron.Leave();
	apron.Enter("airport2");
	CHECK(apron.Find("Airliner/Parts/Body").Get<SpriteRenderer>()->color == Color{1, 0, 0, 1});
}

TEST_CASE("the hangar's car stays away until it's called, and nobody gets on then") {
	Apron apron;
	auto x = [&] { return apron.Find("Hangar/Car").Position().x; };
	auto canBoard = [&] { return apron.Find("Hangar/Car").Get<FblPlaceCollider>()->IsAccessible(); };
	float home = x();
	CHECK(canBoard());
	apron.child.Tap("Hangar/Parts/GoButton");
	// The second tap must neither stop the car nor call it back; it is beyond 40 four seconds
	// later.
	apron.child.Tap("Hangar/Parts/GoButton");
	CHECK(!canBoard());
	apron.world.Run(4);
	CHECK(x() > 40);
	// The car's absence has to last over leaving and coming back, and so does the ban on boarding.
	apron.Leave();
	apron.Enter("airport2");
	CHECK(x() > 40);
	CHECK(!canBoard());
	apron.child.Tap("Hangar/Parts/ComeButton");
	apron.world.Run(4);
	CHECK(x() == doctest::Approx(home));
	CHECK(canBoard());
}

TEST_CASE("a small plane flies when every car has been there, and then it all begins again") {
	Apron apron;
	float stand = apron.Find("RedPlane").Position().x;
	// Answers whether the take-off button had an effect: more than three units in 1.6 seconds, to
	// either side.
	auto fly = [&] {
		float from = apron.Find("RedPlane").Position().x;
		apron.child.Tap("TakeOffPost/Parts/TakeOff");
		apron.world.Run(1.6f);
		return std::fabs(apron.Find("RedPlane").Position().x - from) > 3;
	};
	auto serve = [&](const char* name) {
		apron.child.Tap(std::string("RunwayBoard/Parts/") + name + "Button");
		apron.world.Run(6);
	};
	serve("Meal"); // no plane yet
	CHECK(!fly());
	for (int round = 0; round < 2; round++) {
		apron.child.Tap("PlanePanel/Parts/Screen"); // beside the buttons
		apron.child.Tap("PlanePanel/Parts/RedButton");
		apron.world.Run(1.5f);
		auto isPending = [&] {
			return apron.Find("RunwayBoard/Parts/MealPicture").Get<SpriteRenderer>()->color.a == 1;
		};
		CHECK(isPending());
		serve("Meal"), serve("Brush");
		CHECK(!isPending());
		// Two of the three cars have been there, which isn't enough.
		CHECK(!fly());
		serve("Wash");
		CHECK(fly());
		apron.world.Run(7);
		CHECK(apron.Find("RedPlane").Position().x == doctest::Approx(stand));
		// A meal ordered now mustn't count for the next plane: the second round begins by checking
		// that it is pending again.
		serve("Meal"); // dark until a plane is chosen
	}
}

TEST_CASE("whichever plane is chosen comes to where the cars serve it, though it was still in the air") {
	Apron apron;
	auto choose = [&](const std::string& plane) {
		apron.child.Tap("PlanePanel/Parts/" + plane + "Button");
		apron.world.Run(2);
		return apron.Find(plane + "Plane").Position().x;
	};
	float served = choose("Red");
	// Both planes must be at the same x two seconds after they are chosen, and the red one is
	// called back although it left just before.
	CHECK(choose("Whale") == doctest::Approx(served));
	CHECK(choose("Red") == doctest::Approx(served));
}

TEST_CASE("who leaves while a car serves the small plane finds it at its place") {
	Apron apron;
	float home = apron.Find("MealTruck").Position().x;
	apron.child.Tap("PlanePanel/Parts/RedButton");
	apron.world.Run(1.5f);
	apron.child.Tap("RunwayBoard/Parts/MealButton");
	apron.world.Run(2.2f);
	// Makes sure that the truck is really on its way, for otherwise finding it at home would prove
	// nothing.
	CHECK(apron.Find("MealTruck").Position().x > home + 3);
	apron.Leave();
	apron.Enter("airport2");
	CHECK(apron.Find("MealTruck").Position().x == doctest::Approx(home));
}

} // namespace ApronTest
