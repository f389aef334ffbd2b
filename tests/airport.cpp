// Through security: the belts, the X-ray screen and the body scanner.

#include "engine/draw.h"
#include "engine/resources.h"
#include "props/puzzles/button_light.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/collision_controller.h"
#include "tests/support/room.h"

namespace AirportTest {
using namespace RoomTest;

std::string Airport(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Airport/)" + name + R"(", "at": )" + at + more +
		" }";
}
std::string Belt(const std::string& more = "") { return Airport("SecurityBelt", "[0, -0.95]", more); }
std::string Case(const std::string& name, float x) {
	return R"({ "name": ")" + name + R"(", "at": [)" + std::to_string(x) +
		R"(, -4.4], "Movable": { "size": [0.9, 0.8], "type": ["Holdable"] }, "Surfaces": { "parts": [{ "name": "Top", "at": [0, 0.4], "size": [0.9, 0.1] }] } })";
}
std::string PlaceOf(Room& room, const std::string& thing) {
	SceneObject* place = room[thing].Object().Parent();
	return place ? place->name : "";
}
// What the screen shows, in its one colour each.
List Shown(Room& room, const std::string& group) {
	List pictures;
	for (auto& picture : room.world.Find("XrayMachine/Parts/Screen/" + group)->Children())
		if (picture->IsSelfActive()) pictures.push_back(picture->name);
	return pictures;
}
bool IsOpen(Room& room, const std::string& thing) {
	return room[thing].GetFblComponent<FblUnmoveCollider>()->IsAccessible();
}

TEST_CASE(
	"twenty suitcases pass the belts one after the other, and one that is lifted off at a border stays in the hand") {
	const List borders{"FeedTop", "Mouth", "TunnelFloor", "MainBelt", "Bend", "BendEnd", "Edge"};
	std::string cases;
	for (int i = 0; i < 20; i++) cases += "," + Case("Case" + std::to_string(i), float(i) - 10);
	Room room(Belt() + cases);
	room.world.Find("XrayMachine")->SetActive(false); // or no finger would reach what is behind it

	for (int i = 0; i < 20; i++) {
		std::string name = "Case" + std::to_string(i);
		CAPTURE(name);
		room.Drop(name, {-7, 0});
		CHECK(PlaceOf(room, name) == "FeedTop");
		CHECK_FALSE(IsOpen(room, name));
		if (i >= int(borders.size())) continue; // these go all the way
		const std::string& border = borders[size_t(i)];
		CAPTURE(border);
		for (int steps = 0; PlaceOf(room, name) != border; steps++) {
			REQUIRE(steps < 1500);
			room.world.Step();
		}
		room.Take(name);
		room.world.Run(0.5f);
		CHECK(room.Game().GetCollisionController().DraggedObj() == &room[name]);
		room.Carry({-13, -4.5f}), room.Release();
		room.world.Run(1);
		CHECK(PlaceOf(room, name) == "FloorSurface");
	}
	room.world.Run(20);
	for (int i = 0; i < 20; i++) {
		std::string name = "Case" + std::to_string(i);
		CAPTURE(name);
		CHECK(PlaceOf(room, name) == "FloorSurface");
		CHECK(IsOpen(room, name)); // again
		float x = room[name].RootTransform().X();
		CHECK((x > 0) == (i >= int(borders.size())));
		for (int other = int(borders.size()); other < i; other++) // none buries another one
			CHECK(std::abs(x - room["Case" + std::to_string(other)].RootTransform().X()) > 0.5f);
	}
}

TEST_CASE("one of the two buttons is lit, the other one can be pressed, and the belt hums once while it runs") {
	Room room(Belt() + "," + Case("Case", -7));
	auto isLit = [&](const char* button) { return room[button].GetFblComponent<FblButtonLight>()->IsOn(); };
	auto hums = [&] {
		std::string sounds = room.Sounds();
		return sounds.find("conveyor") != std::string::npos;
	};
	CHECK(isLit("BeltSwitchOn"));
	CHECK_FALSE(isLit("BeltSwitchOff"));
	hums();
	room.Drop("Case", {-7, 0});
	room.child.Tap("BeltSwitchOn"); // it runs already
	CHECK_FALSE(hums());

	room.child.Tap("BeltSwitchOff");
	room.world.Run(0.3f);
	CHECK(isLit("BeltSwitchOff"));
	CHECK_FALSE(isLit("BeltSwitchOn"));
	CHECK_FALSE(room.Sfx().IsSoundPlaying("conveyor"));
	float x = room["Case"].RootTransform().X();
	room.world.Run(1);
	CHECK(room["Case"].RootTransform().X() == x);

	room.child.Tap("BeltSwitchOn");
	room.world.Run(1);
	CHECK(hums());
	CHECK(room["Case"].RootTransform().X() > x);
}

TEST_CASE("a belt stands and runs as it was left, with what lies on it") {
	Room room("");
	AddTextResource("Locations/natural5",
		R"({ "children": [{ "name": "GameplayGroup", "children": [)" + Belt() +
			R"(, { "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true }] },
				"children": [{ "name": "FloorSurface", "children": [{ "name": "Case", "at": [-12, 0.5], "Movable": { "size": [0.9, 0.8], "type": ["Holdable"] } }] }] }] }] })");
	room.Enter("natural5");
	room.Drop("nt5Case", {-7, 0});
	room.child.Tap("BeltSwitchOff");
	room.world.Run(0.5f);
	float x = room["nt5Case"].RootTransform().X();
	room.Leave();
	room.Enter("natural5");
	room.world.Run(1);
	CHECK(room["nt5Case"].RootTransform().X() == doctest::Approx(x).epsilon(0.01));
	CHECK_FALSE(room.Sfx().IsSoundPlaying("conveyor"));

	room.child.Tap("BeltSwitchOn");
	for (const char* place : {"MainBelt", "Bend", "BendEnd"}) {
		CAPTURE(place);
		for (int steps = 0; PlaceOf(room, "nt5Case") != place && steps < 1500; steps++) room.world.Step();
		room.Leave();
		room.Enter("natural5");
		CHECK(PlaceOf(room, "nt5Case") == place);
	}
	room.world.Run(5);
	CHECK(PlaceOf(room, "nt5Case") == "FloorSurface");
}

TEST_CASE("the screen shows everything as a flat outline, and what mustn't fly in red, with an alarm") {
	const struct {
		const char* name;
		std::string thing;
		bool isForbidden;
	} cases[] = {{"Case", Case("Case", -12), false},
		{"Ann", R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-12, -2.5] })", false},
		{"ToyCrocodile", Airport("ToyCrocodile", "[-12, -4.4]"), true},
		{"CactusPot", Airport("CactusPot", "[-12, -4.4]"), true},
		{"Present",
			R"({ "name": "Present", "at": [-12, -4.4], "Movable": { "size": [1, 1], "type": ["Holdable"] }, "FblGiftBox": {},
			"children": [{ "name": "Hidden", "active": false, "children": [)" +
				Airport("StinkyCheese", "[0, 0]") + "] }] }",
			true}};
	for (auto& [name, thing, isForbidden] : cases) {
		CAPTURE(name);
		Room room(Belt() + "," + thing);
		room.Drop(name, {0, 1});
		CHECK(PlaceOf(room, name) == "MainBelt");
		CHECK(room.Sfx().IsSoundPlaying("alarm") == isForbidden);
		CHECK(Shown(room, "ForbiddenThings").empty() == !isForbidden);
		for (const char* group : {"Things", "ForbiddenThings"})
			for (auto& picture : room.world.Find("XrayMachine/Parts/Screen/" + std::string(group))->Children()) {
				auto& renderer = *picture->Get<SpriteRenderer>();
				bool isReplaced = !renderer.material;
				CHECK((isReplaced || renderer.material->kind == Material::Silhouette));
				CHECK(renderer.mask == MaskInteraction::VisibleInside);
			}
		while (PlaceOf(room, name) == "MainBelt") room.world.Step();
		CHECK_FALSE(room.Sfx().IsSoundPlaying("alarm")); // it's past the window
		room.world.Run(6);
		CHECK((Shown(room, "Things").empty() && Shown(room, "ForbiddenThings").empty()));
	}
}

TEST_CASE("the simple screen's lamp answers only pictures that are marked") {
	const std::string screen = R"({ "name": "OldScanner", "at": [0, -3], "Fixture": { "size": [6, 1] },
		"Surfaces": { "parts": [{ "name": "Plate", "at": [0, 0.5], "size": [6, 0.1] }] },
		"FblSecurityCheckMachine": { "m_scanParent": "Screen/Things", "m_forbiddenScanParent": "Screen/Window", "m_light": "Lamp" },
		"children": [
			{ "name": "Screen", "SortingGroup": { "order": 5 }, "children": [
				{ "name": "Things" }, { "name": "Window", "SpriteMask": { "sprite": "Sprites/Airport/xray-mask" } } ] },
			{ "name": "Plate", "children": [{ "name": "Old", "at": [-1, 0.4], "Movable": { "size": [0.9, 0.8] } }] },
			{ "name": "Lamp", "at": [0, 3], "SpriteRenderer": { "sprite": "Sprites/Airport/alarm-light-lit" } } ] })";
	Room room(screen + "," + Case("Case", -8) + "," + Airport("CactusPot", "[-6, -4.4]"));
	auto pictures = [&](const char* group) {
		return room.world.Find(std::string("OldScanner/Screen/") + group)->ChildCount();
	};
	float& lamp = room.world.Find("OldScanner/Lamp")->Get<SpriteRenderer>()->color.a;
	CHECK(pictures("Things") == 1); // what lay there already
	room.Drop("Case", {-2, -1});
	CHECK(pictures("Things") == 2);
	CHECK(lamp == 0);
	room.Drop("CactusPot", {1, -1});
	room.world.Run(1);
	CHECK(pictures("Window") == 1);
	CHECK(lamp >= 0.6f);
	CHECK(room.Sfx().IsSoundPlaying("alarm"));
	room.Drop("CactusPot", {8, -4.4f}), room.Drop("Case", {-8, -4.4f}), room.Drop("Old", {5, -4.4f});
	room.world.Run(1);
	CHECK(pictures("Window") + pictures("Things") == 0);
	CHECK(lamp == 0);
	CHECK_FALSE(room.Sfx().IsSoundPlaying("alarm"));
}

TEST_CASE("the luggage scale's lamp warns of a cactus, and a cat stands on the plate") {
	Room room(Airport("LuggageScale", "[0, -2]") + "," + Airport("CactusPot", "[-6, -4.4]") +
		R"(, { "name": "Cat", "like": "Prefabs/Objects/Farm/Kitten", "at": [6, -4.4] })");
	Vector2 plate = room.world.Find("LuggageScale/Plate")->Position().XY();
	float& lamp = room.world.Find("LuggageScale/Screen/AlarmLit")->Get<SpriteRenderer>()->color.a;
	room.Drop("CactusPot", plate + Vector2{0, 1});
	room.world.Run(1);
	CHECK(lamp >= 0.6f);
	room.Drop("Cat", plate + Vector2{0, 1});
	room.world.Run(1);
	CHECK(lamp == 0);
	CHECK(room["Cat"].Object().Position().y - plate.y < 0.5f); // not in the air, to show its face
}

TEST_CASE("the gate finds what mustn't fly in a hand, and in a shut bag that it can see through") {
	const std::string hidden =
		R"("children": [{ "name": "Hidden", "active": false, "children": [)" + Airport("Slingshot", "[0, 0]") + "] }]";
	const struct {
		std::string what;
		std::string held;
		bool isForbidden;
	} cases[] = {{"nothing", "", false}, {"a slingshot", Airport("Slingshot", "[0, 0]"), true},
		{"a present", R"({ "name": "Bag", "Movable": { "size": [1, 1] }, "FblGiftBox": {}, )" + hidden + "}", true},
		{"a pot", R"({ "name": "Bag", "Movable": { "size": [1, 1] }, )" + hidden + "}", false}};
	for (auto& [what, held, isForbidden] : cases) {
		CAPTURE(what);
		Room room(Airport("BodyScanner", "[0, -1.3]") +
			R"(, { "name": "Ann_adult", "like": "Prefabs/Objects/People/Adult", "at": [-6, -2.5],
			"children": [{ "name": "Parts", "children": [{ "name": "ArmLeftGroup", "children": [{ "name": "HandLeft", "children": [
				{ "name": "HandLeftCollider", "children": [)" +
			held + "] } ] } ] } ] } ] }");
		auto alpha = [&](const char* lamp) {
			return room.world.Find(std::string("BodyScanner/") + lamp)->Get<SpriteRenderer>()->color.a;
		};
		room.Drop("Ann_adult", {0, -1.5f});
		CHECK(PlaceOf(room, "Ann_adult") == "Gate");
		room.world.Run(2);
		CHECK(alpha("Alarm") == (isForbidden ? 1 : 0));
		CHECK(alpha("Ok") == (isForbidden ? 0 : 1));
		room.Drop("Ann_adult", {-6, -2.5f});
		CHECK(alpha("Alarm") + alpha("Ok") == 0);
		room.Sounds();
		room.Take("Ann_adult"), room.Carry({0, -1.5f}), room.Release();
		room.world.Run(0.6f);
		room.Take("Ann_adult"), room.Carry({6, -2.5f}), room.Release(); // before the result
		room.world.Run(2);
		CHECK(alpha("Alarm") + alpha("Ok") == 0);
	}
}

} // namespace AirportTest
