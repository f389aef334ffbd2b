// What a child expects of a room: whatever it touches answers, at once.

#include "engine/particles.h"
#include "props/home/door.h"
#include "props/home/game_navigation.h"
#include "roleplay/hand/draggable.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>
#include <sstream>

namespace PlayroomTest {
using namespace RoomTest;

// How an object looks now: its pictures, where they are, and what flies about.
std::string Look(const SceneObject& object) {
	std::ostringstream look;
	for (auto* picture : object.GetAllBelow<SpriteRenderer>(Search::ActiveOnly)) {
		Bounds bounds = picture->WorldBounds();
		look << picture->sprite.get() << ' ' << bounds.Min().x << ' ' << bounds.Min().y << ' ' << bounds.Max().x << ' '
			 << bounds.Max().y << ' ' << picture->Object().Angle() << ' ' << picture->color.a << ' ';
	}
	for (auto* particles : object.GetAllBelow<ParticleSystem>(Search::ActiveOnly)) look << particles->IsAlive(false);
	return look.str();
}

// From one end of the room to the other: less scrolling.
template <class T> void SortByPlace(std::vector<Ref<T>>& found) {
	std::ranges::stable_sort(found, {}, [](auto& one) { return one->Object().Position().x; });
}

// All that a finger can find, except the ways out; doors last, since they hide what is behind them.
std::vector<Ref<FblTapArea>> TapAreas(World& world) {
	std::vector<Ref<FblTapArea>> areas;
	for (FblTapArea* area : world.Find("GameContent/GameplayGroup")->GetAllBelow<FblTapArea>(Search::ActiveOnly))
		if (area->IsActive() && area->Object().Get<Collider2D>()->IsRunning() &&
			!area->Owner()->GetFblComponent<IWayOut>())
			areas.push_back(area);
	SortByPlace(areas);
	std::ranges::stable_partition(
		areas, [](auto& area) { return !area->Owner()->template GetFblComponent<FblDoor>(); });
	return areas;
}

static void CheckThatAllAnswersATap(const std::string& location) {
	Room room("");
	room.Enter(location);
	room.world.Run(1);
	auto areas = TapAreas(room.world);
	CHECK(areas.size() > 60);
	for (auto& area : areas) {
		if (!area || !area->Object().IsActive()) continue; // an earlier tap changed it
		std::string path = area->Object().Path();
		INFO(path);
		Ref<SceneObject> thing = &area->Owner()->Object(), carrier = thing->Parent(); // or what it's a button of
		std::string before, inTheWay;
		for (int attempt = 0; attempt < 2; attempt++) {
			before = Look(*thing) + Look(*carrier);
			room.Sounds();
			inTheWay.clear();
			try {
				room.child.Tap(path);
				break;
			} catch (const PlayError& error) { // perhaps a butterfly that flies on
				inTheWay = error.what();
				room.world.Run(3);
			}
		}
		if (!inTheWay.empty()) {
			FAIL_CHECK(inTheWay);
			continue;
		}
		room.world.Step();
		bool hasMoved = !thing || Look(*thing) + Look(*carrier) != before;
		CHECK_MESSAGE(hasMoved, "nothing moves");
		room.world.Run(2 * StepTime);
		CHECK_MESSAGE(room.Sounds() != "", "no sound");
		room.world.Run(0.4f);
	}
}

TEST_CASE("everything in the playroom answers a tap at once") { CheckThatAllAnswersATap("preschool1"); }
TEST_CASE("everything in the garden answers a tap at once") { CheckThatAllAnswersATap("natural1"); }

TEST_CASE("the playroom has plenty to pick up, and every drop is heard") {
	Room room("");
	room.Enter("preschool1");
	std::vector<Ref<FblObject>> things;
	for (auto* draggable : room.world.Find("GameContent/GameplayGroup")->GetAllBelow<FblDraggable>(Search::ActiveOnly))
		if (draggable->Owner()->Parts().TapArea()->IsRunning()) things.push_back(draggable->Owner());
	CHECK(things.size() >= 40);
	SortByPlace(things);
	int spot = 0, dropped = 0; // on the floor, each on another spot
	for (auto& thing : things) {
		std::string path = thing->Object().Path();
		INFO(path);
		Vector2 before = thing->RootTransform().Pos();
		spot = (spot + 370) % 1000;
		try {
			room.child.Drag(path, std::to_string(140 + spot) + "," + std::to_string(600 + spot % 90));
		} catch (const PlayError&) {
			continue; // by now another one lies on it
		}
		if (thing && thing->RootTransform().Pos() == before) continue; // it lay on its spot, and was hardly touched
		dropped++;
		double released = room.world.time - StepTime;
		room.world.Run(2 * StepTime);
		auto& sounds = room.world.sound.played;
		CHECK_MESSAGE((!sounds.empty() && sounds.back().time > released - StepTime / 2), "no sound");
		room.world.Run(0.5f);
	}
	CHECK(dropped >= 50);
}

// The teddy hears of the place on its head, and would fit into such a place itself.
TEST_CASE("whoever gets a hat stays where it is") {
	Room room("");
	room.Enter("preschool1");
	for (std::string who : {"ps1Teddy", "ps1Dino", "ps1Duck"}) {
		Vector2 place = room[who].RootTransform().Pos();
		room.child.Drag("ps1HeartBlock", who + "/Parts/Head", PlayScript::End::OwnMiddle);
		room.world.Run(1);
		CHECK(room.On(who + "/Parts/Head/HatPlace") == List{"ps1HeartBlock"});
		CHECK(Distance(room[who].RootTransform().Pos(), place) < 0.2f); // the duck bobs
	}
}

TEST_CASE("the magic hat gives back what went in, whenever the child leaves") {
	Room room("");
	room.Enter("preschool1");
	room.child.Drag("ps1Marble1", "ps1MagicHat");
	room.world.Run(1);
	room.child.Tap("ps1MagicHat");
	room.world.Run(0.8f);
	CHECK_FALSE(room["ps1Marble1"].Object().IsActive()); // hidden by magic
	room.Leave();
	room.Enter("preschool1");
	CHECK(room["ps1Marble1"].Object().IsActive());

	room["ps1MagicHat"].Object().Find("ChestPlace")->SetLocalScale({0.2f, 0.2f, 1}); // as older games left it
	room.child.Tap("ps1MagicHat");
	room.world.Run(3);
	CHECK(room.On("ps1MagicHat/ChestPlace") == List{"ps1Marble1"});
	CHECK(room["ps1Marble1"].Object().IsActive());
	CHECK(room["ps1Marble1"].Object().Scale().x == doctest::Approx(1));
}

TEST_CASE("the mouse takes food from other places, but no toys, and gives something for it") {
	Room room(R"({ "name": "MouseHole", "like": "Prefabs/Objects/Playroom/MouseHole", "at": [0, -2] },
		{ "name": "Cheese", "like": "Prefabs/Objects/Foods/Cheese", "at": [4, -3.7] },
		{ "name": "Ball", "like": "Prefabs/Objects/Playroom/Ball", "at": [-4, -3.7] })");
	for (std::string thing : {"Ball", "Cheese"}) {
		room.child.Drag(thing, "MouseHole");
		room.world.Run(1);
		CHECK(room[thing].Trashed == (thing == "Cheese"));
	}
	room.child.Tap("MouseHole");
	CHECK(room.On("MouseHole/Doorstep") == List{"Crown"});
}

TEST_CASE("the toy chest swallows armfuls, and closes over them") {
	Room room("");
	room.Enter("preschool1");
	room.child.Tap("ToyChest");
	List toys{"ps1Teddy", "ps1Rabbit", "ps1Ball", "ps1SunBlock", "ps1Dino", "ps1Rings"};
	for (auto& toy : toys) {
		room.child.Drag(toy, "ToyChest", PlayScript::End::OwnMiddle);
		room.world.Run(0.5f);
		CHECK_MESSAGE(room[toy].Object().IsBelow(room["ToyChest"].Object()), toy);
	}
	room.child.Tap("ToyChest");
	for (auto& toy : toys) CHECK_FALSE(room[toy].Object().IsActive());
	room.Leave();
	room.Enter("preschool1");
	room.child.Tap("ToyChest");
	for (auto& toy : toys) CHECK(room[toy].Object().IsActive());
}

TEST_CASE("the lamps of the wall of buttons go on tomorrow where they were today") {
	Room room("");
	room.Enter("preschool1");
	auto lit = [&] {
		room.world.Run(1.2f);
		int count = 0;
		for (const char* bulb : {"Bulb1", "Bulb2", "Bulb3"})
			count += room.world.Find(std::string(bulb) + "/Parts/Lit")->Get<SpriteRenderer>()->color.a > 0.5f;
		return count;
	};
	room.child.Tap("HeartButton");
	CHECK(lit() == 1);
	room.Leave();
	room.Enter("preschool1");
	CHECK(lit() == 1);
	for (int count : {2, 3, 0, 1}) {
		room.child.Tap("HeartButton");
		CHECK(lit() == count);
	}
}

TEST_CASE("the window and the switch change one light") {
	Room room("");
	room.Enter("preschool1");
	auto isNight = [&] {
		return room.world.Find("GameContent/GameplayGroup/Night")->Get<SpriteRenderer>()->sprite != nullptr;
	};
	room.child.Tap("Switch");
	CHECK(isNight());
	room.Leave();
	room.Enter("preschool1");
	CHECK(isNight());
	room.child.Tap("Window");
	CHECK_FALSE(isNight());
	room.child.Tap("Switch");
	CHECK(isNight());
}

TEST_CASE("a balloon that is let go at the end of the room comes out from behind the buttons there") {
	Room room(R"({ "name": "Air", "like": "Prefabs/Objects/Playroom/Air", "children": [
		{ "name": "AirPlace", "BoxCollider2D": { "size": [20, 12] }, "children": [
			{ "name": "Balloon", "like": "Prefabs/Objects/Playroom/Balloon" }] }] })");
	for (float end : {-1.0f, 1.0f}) {
		room.Drop("Balloon", {9.5f * end, 3});
		CHECK(std::abs(room["Balloon"].RootTransform().X()) <= 8);
		CHECK(room.On("Air/AirPlace") == List{"Balloon"});
	}
}

} // namespace PlayroomTest
