// What a child does with things: picks them up, drops, stacks, hangs, floats and throws them away. Most of it in the
// test room (data/Scenes/TestRoom.json), where everything has its place.

#include "engine/log.h"
#include "engine/particles.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "props/crafts/pen.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/model/game_data_model.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

namespace InteractionTest {
using namespace RoomTest;

// The test room, and a finger that holds things at exact points of it.
struct TestRoom : Room {
	explicit TestRoom(const std::string& more = "")
		: Room("TestRoom", more + R"({ "name": "Floor", "children": [
			{ "name": "FloorSurface", "children": [ { "name": "Ball", "Probe": {} } ] } ] })") {
		heard.clear();
	}

	Vector2 InRoom(Vector2 screen) { return Game().m_mainCamera->ScreenToWorld(screen).XY(); }
	Vector2 At(const std::string& thing) { return (*this)[thing].RootTransform().Pos(); }
	std::string In(const std::string& thing) { return (*this)[thing].RootTransform().GetParent()->name; }
	Material::Kind Tint(const std::string& thing) {
		MaterialPtr material = (*this)[thing].Parts().Trans()->GetBelow<SpriteRenderer>()->material;
		return material ? material->kind : Material::Default;
	}
};

struct Nearness {
	bool isNear;
	std::string where; // for a failed check
	explicit operator bool() const { return isNear; }
	friend std::ostream& operator<<(std::ostream& out, const Nearness& it) { return out << it.where; }
};
Nearness IsNear(Vector2 is, Vector2 wanted, float tolerance = 0.01f) {
	auto text = [](Vector2 at) { return "(" + std::to_string(at.x) + ", " + std::to_string(at.y) + ")"; };
	return {Distance(is, wanted) <= tolerance, text(is) + ", not " + text(wanted)};
}
Nearness IsNear(float is, float wanted, float tolerance = 0.01f) {
	return {std::fabs(is - wanted) <= tolerance, std::to_string(is) + ", not " + std::to_string(wanted)};
}

float Drift(TestRoom& room, const std::string& thing) { // up and down
	float low = room.At(thing).y, high = low;
	for (int step = 0; step < 240; step++) {
		room.world.Step();
		low = std::min(low, room.At(thing).y), high = std::max(high, room.At(thing).y);
	}
	return high - low;
}

List Lines(const std::string& with) { // of what was heard
	List lines;
	for (auto& line : heard)
		if (line.find(with) != std::string::npos) lines.push_back(line);
	return lines;
}

// ---- The order in which everybody hears of it

TEST_CASE("a thing that its shelf puts onto another board has left the first one") {
	TestRoom room(
		R"({ "name": "Shelf", "at": [0, 2], "Fixture": { "visible": false }, "Probe": {}, "Surfaces": { "parts": [
		{ "name": "Upper", "at": [0, 1], "size": [4, 0.1] }, { "name": "Lower", "size": [4, 0.1] }
	] } },)");
	for (const char* board : {"Upper", "Lower"})
		room.Game().GetGravityController().ForceAddToSurface(
			room["Ball"], *room.world.Find(std::string("Shelf/") + board)->Get<FblSurfacePart>());
	CHECK(Lines("Shelf") == List{"Shelf OnObjectRemoved Ball"});
}

class Latecomer : public FblComponentActive {
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope) override {
		return heard.push_back("late " + ev.m_eventId), false;
	}
};

TEST_CASE("a component that joins its object later hears events, too") {
	TestRoom room;
	auto& late = room["Ball"].Object().Add<Latecomer>();
	room["Ball"].ComponentSystem().AddComponent(room["Ball"].Object(), late);
	room.Send("Floor", "ev_ring");
	CHECK(Lines("late") == List{"late ev_ring"});
}

TEST_CASE("a scene comes up object by object, pass by pass") {
	LoggedErrors().clear();
	Room room("TestRoom", R"({ "name": "Ghost", "active": false, "Fixture": {}, "Probe": {} },
		{ "name": "Twin", "Fixture": {}, "Probe": {} },
		{ "name": "Corner", "children": [ { "name": "Twin", "Fixture": {}, "Probe": {} } ] })");
	CHECK(heard ==
		List{"Ghost InitComponent", "Twin InitComponent", "Ghost AfterInitComponent", "Twin AfterInitComponent",
			"Ghost Global ev_start", "Twin Global ev_start", "Ghost OnStartGame", "Twin OnStartGame",
			"Ghost UpdateComponent", "Twin UpdateComponent"}); // the second of two with one name stays dead
	CHECK(LoggedErrors() == List{"fbl object with game object name = Twin already exists"});
	CHECK(room.world.Find("RackFull")->Get<FblSurfacePart>()->FblObjectCount() == 1);
	CHECK(IsNear(room.world.Find("RackCentre")->Get<BoxCollider2D>()->size.y, 0.01f, 0));
}

TEST_CASE("one drag from end to end") {
	Room room(R"({ "name": "Stand", "Fixture": { "size": [3, 0.1] }, "Probe": {},
		"Places": { "parts": [ { "name": "PegPlace", "at": [2, 2] } ] },
		"Surfaces": { "parts": [ { "name": "Top", "size": [3, 0.1] } ] },
		"children": [ { "name": "Top", "children": [)" +
		Thing("Chick", "[0, 0.35]", R"(, "Probe": {}, "FblDraggable": {
			"m_hasBeginEv": true, "m_beginEv": { "m_eventId": "ev_begin" },
			"m_hasEndEv": true, "m_endEv": { "m_eventId": "ev_end" } })") +
		"] } ] }");
	auto drag = [&](const char* where, PlayScript::End end) {
		heard.clear();
		room.child.Drag("Chick", where, end);
		room.world.Run(0.6f);
		std::string lines = "\n";
		for (auto& line : heard) lines += line + "\n";
		return lines;
	};
	CHECK(drag("PegPlace", PlayScript::End::OwnMiddle) == R"(
Chick OnStartPress
Chick OnPress
Stand Sibling ev_begin
Chick Internal ev_begin
Stand OnObjectRemoved Chick
Chick OnStartDrag
Stand OnOtherObjectDrag Chick
Chick OnPress
Stand IsValidStickingObj Chick
Chick IsValidToCollide PegPlace
Chick OnDragged PegPlace
Stand OnItemDragged PegPlace
Stand Global ev_col_ColPart_PegPlace_drag
Chick Internal ev_col_ColPart_PegPlace_drag
Stand Internal ev_col_ColPart_PegPlace_drag
Chick OnPress
Chick OnReleasePress
Chick OnPlaceSubmit PegPlace
Stand OnSubmitItem PegPlace
Stand Global ev_col_ColPart_PegPlace_submit
Chick Internal ev_col_ColPart_PegPlace_submit
Stand Internal ev_col_ColPart_PegPlace_submit
Chick OnEndDrag
Stand Sibling ev_end
Chick Internal ev_end
Chick OnSticked PegPlace
Stand Sibling ev_sticked_ColPart_PegPlace
Chick Internal ev_sticked_ColPart_PegPlace
)");
	std::string back = drag("Top", PlayScript::End::Finger);
	CHECK(back.starts_with(R"(
Chick OnStartPress
Chick OnPress
Stand Sibling ev_begin
Chick Internal ev_begin
Chick OnExitPlace PegPlace
Stand OnRemoveItem PegPlace
Stand Global ev_col_ColPart_PegPlace_exit
Chick Internal ev_col_ColPart_PegPlace_exit
Stand Internal ev_col_ColPart_PegPlace_exit
Chick OnStartDrag
)"));
	CHECK(back.ends_with(R"(
Chick OnReleasePress
Chick IsValidSurface Top
Stand IsValidFallingObj Chick
Chick OnInitFall
Stand OnSelectedSurface Chick
Chick OnEndDrag
Stand Sibling ev_end
Chick Internal ev_end
Chick OnLanded Top
Stand OnObjectLanded Chick
)"));
}

TEST_CASE("a horn is heard when it's pressed, held and let go") {
	TestRoom room(R"({ "name": "Horn", "Ear": {} },)");
	room.child.Hold("Horn", 1);
	const std::string held = "Horn Internal ev_horn_held";
	CHECK(Lines("Horn ") == List{"Horn Internal ev_horn", held, held, held, "Horn Internal ev_horn_released"});
}

// ---- The view and the hand

TEST_CASE("the view follows the background, and stops at the room's ends") {
	TestRoom room;
	room.child.Drag("640,500", "440,300");
	CHECK(room.View().Pos().x > 2.5f);
	for (float end : {7.11f, -7.11f}) {
		for (int swipe = 0; swipe < 3; swipe++)
			end > 0 ? room.child.Drag("1200,650", "100,300") : room.child.Drag("100,650", "1200,300");
		CHECK(IsNear(room.View().Pos(), {end, 0}));
	}
}

TEST_CASE("a thing in the hand grows, hangs above the finger, and pulls the view along") {
	TestRoom room;
	SceneObject &ball = room["Ball"].Object(), &tail = *ball.Find("Parts/Tail");
	room.Take("Ball");
	room.world.Run(13 * StepTime);
	CHECK(IsNear(ball.Scale().XY(), {1.15f, 1.15f}));
	CHECK(IsNear(room["Ball"].WorldBottomPos().y - room.InRoom(room.finger).y, 0.5f, 0.05f));
	CHECK(tail.LocalAngle() == 0);

	room.Move({ScreenSize().x * 0.9f - room.finger.x, 0});
	CHECK(tail.LocalAngle() != 0);
	room.world.Run(1.6f);
	float before = room.View().Pos().x;
	room.world.Step();
	CHECK(IsNear((room.View().Pos().x - before) / StepTime, 12.5f, 0.1f)); // at 90 %
	CHECK(IsNear(ball.Position().x, room.InRoom(room.finger).x, 0.01f));   // and it doesn't lag behind
	room.world.Run(3);
	CHECK(IsNear(room.View().Pos().x, 7.11f));
	CHECK(tail.LocalAngle() == 0);
}

TEST_CASE("the view comes to who holds a thing still at its edge, not to who carries or shakes one there") {
	TestRoom room;
	float middle = room["Ball"].RootTransform().X();
	for (float side : {-1.0f, 1.0f}) {
		CAPTURE(side);
		room.View().SetPos({middle - side * 0.8f * room.View().CameraHalfSize().x, 0, room.View().Pos3().z});
		float before = room.View().Pos().x;
		auto moved = [&] { return (room.View().Pos().x - before) * side; };
		room.finger = room.OnScreen(room["Ball"].Parts().TapArea()->WorldBounds().center.XY());
		room.world.touches.Press(room.finger);
		for (int i = 0; i < 60; i++) room.Move({0, i / 10 % 2 ? -12.0f : 12.0f});
		CHECK(moved() == 0);
		room.world.Run(0.4f); // a look before it's let go
		CHECK(moved() == 0);
		room.world.Run(0.6f);
		CHECK(moved() > 0);
		for (int i = 0; i < 10; i++) { // no finger is quite still
			float last = moved();
			room.Move({i % 4 < 2 ? 15.0f : -15.0f, 0});
			CHECK(moved() > last);
		}
		room.Release();
		float last = moved();
		room.world.Run(0.2f);
		CHECK(moved() == last);
		room.Drop("Ball", {middle, -3.7f});
	}
}

// ---- Falls

TEST_CASE("a fall is as fast and as loud as its height and its ground say") {
	TestRoom room;
	const struct {
		Vector2 at;
		const char *part, *sounds;
		std::vector<int> touches; // the steps in which it meets the ground
		float bounce;
	} falls[] = {
		{{-1.45f, 0.8f}, "RackCentre", "landed", {14}, 0},
		{{0, -0.2f}, "FloorSurface", "landed landed_low", {22, 36, 43}, 0.25f},
		{{-14.5f, -0.1f}, "MudSurface", "mud", {22, 36, 43}, 0.25f},
		{{-12, -0.1f}, "WaterShallowSurface", "water_splash", {22, 36, 43}, 0.25f},
	};
	for (auto& fall : falls) {
		CAPTURE(fall.part);
		room.Take("Ball"), room.Carry(fall.at), room.Release();
		std::vector<float> heights{fall.at.y, room.At("Ball").y}; // by step
		while (heights.size() < 70) room.world.Step(), heights.push_back(room.At("Ball").y);
		std::vector<int> touches;
		float ground = heights.back(), bounce = 0;
		for (int step = 1; step < 70; step++) {
			if (heights[step] == ground && heights[step - 1] != ground) touches.push_back(step);
			if (!touches.empty()) bounce = std::max(bounce, heights[step] - ground);
		}
		CHECK(touches == fall.touches);
		CHECK(IsNear(bounce, fall.bounce));
		CHECK(room.In("Ball") == fall.part);
		CHECK(room.Sounds() == fall.sounds);
	}
}

TEST_CASE("things come to rest where they may") {
	TestRoom room;
	const struct {
		const char* thing;
		Vector2 at;
		const char* part;
		float x; // where it ends
	} drops[] = {
		{"Ball", {-7.5f, 0.5f}, "CrateTop", -7.5f}, // the vase has that shelf for itself
		{"Ball", {-5.5f, 0.5f}, "RackBall", -5.5f},
		{"Vase", {-5.5f, 0.5f}, "FloorSurface", -5.5f},
		{"Ball", {-7.5f, 0.5f}, "RackFull", -7.5f},
		{"Ball", {-3.5f, 0.5f}, "FloorSurface", -3.5f},
		{"Vase", {-3.5f, 0.5f}, "RackNoBall", -3.5f},
		{"Ball", {-4.75f, 0.5f}, "RackBall", -5}, // by a hair less than half of it over the edge
		{"Ball", {-4.65f, 0.5f}, "FloorSurface", -4.65f},
		{"Bun", {-3.2f, -2.5f}, "PlateTop", -3.4f},
		{"Roll", {-2.9f, -2.5f}, "FloorSurface", -2.9f}, // the plate holds one
		{"Bun", {0, -1}, "FloorSurface", 0},
		{"Roll", {-2.9f, -2.5f}, "PlateTop", -3.4f},
		{"Duck", {11, 2}, "NestTop", 11},
		{"Ball2", {11, 2}, "PoolWater", 11},
	};
	for (auto& drop : drops) {
		CAPTURE(drop.thing);
		CAPTURE(drop.at.x);
		room.Drop(drop.thing, drop.at);
		CHECK(room.In(drop.thing) == drop.part);
		CHECK(IsNear(room.At(drop.thing).x, drop.x));
	}
}

TEST_CASE("nothing is lost beyond the edges, nor hangs in the hand's size") {
	TestRoom room;
	room.Drop("Crate", {-15.5f, -1});
	CHECK(IsNear(room.At("Crate"), {-14.2f, -2}, 0.3f)); // it was larger in the hand
	room.Drop("Crate", {-8, -4.7f});
	CHECK(IsNear(room.At("Crate"), {-8, -4}));
	room.Take("Kite");
	room.Move({0, ScreenSize().y - 1 - room.finger.y}); // it hangs above the finger
	room.world.Run(0.3f);
	float top = room["Kite"].Parts().Trans()->GetBelow<SpriteRenderer>()->WorldBounds().Max().y;
	CHECK(IsNear(top, room.View().TopBorder()));
	room.Release();
	for (Vector2 flung : {Vector2{0, -2000}, {9000, 0}, {-9000, 9000}}) { // or held while the window grew
		room.Take("Kite"), room.Move(flung), room.Release();
		Vector2 edge = room.View().GetAreaHalfSize() - Vector2{0.49f, 0.49f}, at = room.At("Kite");
		CHECK(std::fabs(at.x) < edge.x);
		CHECK(std::fabs(at.y) < edge.y);
	}
	room.Drop("Kite", {5, 1});
	SceneObject& kite = room["Kite"].Object();
	CHECK(&kite == room.world.Find("FrontGroup")->Children().back());
	CHECK(IsNear(kite.Position().XY(), {5, 1}));
	CHECK(kite.Scale() == Vector3(1, 1, 1));
	room.child.Drag("Kite", "640,360", PlayScript::End::Finger, 0.05f);
	room.world.Run(0.5f);
	CHECK(kite.Scale() == Vector3(1, 1, 1)); // though it hadn't grown up
}

TEST_CASE("things float, and are dry as soon as they are lifted") {
	TestRoom room;
	CHECK(room.Tint("Boat") == Material::WaterSurface);
	CHECK(room.Tint("Cup") == Material::WaterSurface);
	CHECK(room.Tint("Duck") == Material::DeepWater);
	CHECK(room.world.Find("wave_Boat")->GetBelow<ParticleSystem>()->Count() == 0); // it was there before
	CHECK(IsNear(Drift(room, "Boat"), 0.11f, 0.031f));

	room.Take("Ball"), room.Carry({11.2f, -1.5f}), room.Release();
	float deepest = 0;
	int steps = 1;
	for (; Lines("OnLanded").empty() && steps < 100; steps++) {
		room.world.Step();
		deepest = std::min(deepest, room.At("Ball").y);
	}
	CHECK(steps == 36);
	CHECK(IsNear(deepest, -2.9f));
	CHECK(room.Sounds() == "water_splash");
	CHECK(room.Tint("Ball") == Material::WaterSurface);
	CHECK(IsNear(Drift(room, "Ball"), 0.11f, 0.031f));
	room.Take("Ball");
	CHECK(room.Tint("Ball") == Material::Default);
	CHECK_FALSE(room.world.Find("wave_Ball"));
	room.Release();

	room.Take("Cup");
	CHECK(room.Tint("Cup") == Material::Default);
	CHECK(room.Tint("Boat") == Material::WaterSurface);
}

// ---- Places

TEST_CASE("each place has its way to hold a thing") {
	TestRoom room;
	const struct {
		Vector2 at;
		const char* place;
		Vector2 end;
	} drops[] = {
		{{0.7f, 3.1f}, "Pegboard/FreePlace", {0.7f, 3.1f}}, {{1.6f, 3.1f}, "Pegboard/PegPlace", {2, 3}},
		{{3.7f, 3.1f}, "Pegboard/NestPlace", {3.5f, 3}}, {{5.2f, 3.1f}, "Pegboard/ShelfPlace", {5, 3.3f}},
		{{6.7f, 3.1f}, "Pegboard/HookPlace", {6.5f, 3.1f}}, {{8.4f, 3.2f}, "Pegboard/TrayPlace", {8.255f, 3}},
		{{2.2f, 3}, "PegFront/PegPlace", {2.5f, 3}},         // nearer to the other one, but this one is in front
		{{0.2f, 3}, "Pegboard/FreePlace", {0.2f, 3}},        // the one in front comes last
		{{0.5f, 1.2f}, "Floor/FloorSurface", {0.5f, -2.7f}}, // only touched
		{{2, 1.2f}, "Pegboard/NearPlace", {2, 1.2f}},
		{{2.4f, 1.2f}, "Floor/FloorSurface", {2.4f, -3.29f}}, // in front of the jug
		{{9.3f, 1.2f}, "Bar/BarTop", {8.9f, 0.35f}}, {{5.4f, 1.2f}, "Pegboard/OnePlace", {5.4f, 1.2f}},
		{{-4.2f, -2.9f}, "Doll/HandRightCollider", {-4.2f, -3.2f}}, // by its loop
	};
	for (auto& drop : drops) {
		CAPTURE(drop.place);
		room.Take("Ball"), room.Carry(drop.at), room.Release();
		room.world.Run(14 * StepTime);
		CHECK_FALSE(room["Ball"].IsInAction);
		room.world.Run(1);
		CHECK(room["Ball"].Object().Parent()->Path().ends_with(drop.place));
		CHECK(IsNear(room.At("Ball"), drop.end));
	}
	room.Drop("Ball2", {6.8f, 1.2f});
	CHECK(IsNear(Drift(room, "Ball2"), 0.2f, 0.031f));
}

TEST_CASE("a doll sits on chairs, and goes into the panel") {
	TestRoom room;
	auto& pose = room["Doll"].GetFblComponent<FblCharacter>()->CharacterController();
	room.Take("Doll");
	const std::pair<Vector2, bool> ways[] = {{{3.4f, 1.9f}, true}, {{4.1f, 1.9f}, true}, {{4.1f, 3}, false}};
	for (auto& [at, isSitting] : ways) {
		CAPTURE(at.y);
		room.Carry(at);
		CHECK((pose.Activity() == CharacterActivity::Sit) == isSitting);
	}
	room.Release();
	room.child.Drag("Doll", "300,500"); // the panel would lie over it
	room.Game().CharacterPanel()->Show(true, false);
	room.child.Drag("Doll", "CharPanelPlaceColliderPart");
	CHECK(room.Game().CharacterPanel()->Characters().size() == 1);
}

TEST_CASE("ink colours a pen; a jug meets cups and kegs") {
	TestRoom room;
	room.Drop("Pen", {12, 3});
	auto& pen = *room["Pen"].GetFblComponent<FblPen>();
	CHECK(pen.m_color == ToColor(Color32{0x3a, 0x86, 0xff, 255}));
	GameDataModel::ObjectData record;
	JsonDataSerializer serializer;
	CHECK(pen.ComponentSave(serializer, record, false) == "#3A86FFFF");
	for (const char* saved : {"#FF0000FF", "", "no colour"}) pen.ComponentJsonRead(saved, serializer);
	CHECK(pen.m_color == Color{1, 0, 0, 1});
	heard.clear();
	room.Take("Jug"), room.Carry({10.5f, 3}), room.Carry({13.7f, -1.8f}), room.Carry({13, 3});
	CHECK(Lines("_Drink") ==
		List{"Ball Global ev_col_ColPart_DrinkRefillerMachine_drag",
			"Ball Global ev_col_ColPart_DrinkRefillerMachine_exit",
			"Ball Global ev_col_ColPart_DrinkPlaceColliderPart_drag",
			"Ball Global ev_col_ColPart_DrinkPlaceColliderPart_exit"});
}

TEST_CASE("the bin takes things in an arc, or at once when the child leaves") {
	TestRoom room;
	room.Take("Ball"), room.Carry({9.6f, -2.2f}), room.Release();
	room.world.Run(22 * StepTime);
	CHECK_FALSE(room["Ball"].Trashed);
	room.world.Run(4 * StepTime);
	CHECK(room["Ball"].Trashed);
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "stickable garbage garbage_jump");

	room.Take("Ball2"), room.Carry({9.6f, -2.2f}), room.Release();
	room.world.Run(0.2f);
	room.Game().GetDestructionController().TrashAllProgressing();
	CHECK(room["Ball2"].Trashed);
	room.world.Run(1);
	CHECK(room.In("Ball2") == "TrashedPool");
	CHECK(room.Sounds() == "stickable garbage garbage_jump"); // the bin waited for it
	CHECK(room.At("Ball2") == Vector2());
}

// ---- Two things at once

TEST_CASE("what is held isn't let go by what others do") {
	TestRoom room(R"({ "name": "Pegboard", "Probe": {} },)");
	auto& game = room.Game();
	room.Take("Ball"), room.Carry({2, 3});
	FblObject* chick = game.m_runtimeObjectCreator->CloneFblObject("Test/Chick", nullptr, {0, 1}, false, true);
	game.GetDestructionController().ToTrash(room["Vase"]);
	room.world.Run(2);
	CHECK(room.In("Ball") == "DragLayer");
	CHECK(chick->Object().Parent()->name == "FloorSurface");
	room.Release();
	room.world.Run(1);
	CHECK(room.In("Ball") == "PegPlace");
	room.Drop("Ball", {5.4f, 1.2f}); // can be lifted again
	CHECK(room.In("Ball") == "OnePlace");
	room.Drop("Ball2", {5.4f, 1.2f});
	CHECK(room.In("Ball2") == "FloorSurface");
}

TEST_CASE("what left its place by itself is no part of the next drop") {
	TestRoom room(R"({ "name": "Pegboard", "Probe": {} },)");
	FblObject& ball = room["Ball"];
	room.Drop("Ball", {1.6f, 3});
	auto* part = room.world.Find("ShelfPlace")->Get<FblPlaceColliderPart>();
	auto* ownPart = ball.GetFblComponent<FblMoveCollider>()->Part();
	ball.GetFblComponent<FblStickable>()->DoStick(*part, *ownPart, BaseSenderEv("ev_moved"));
	room.world.Run(1);
	Vector2 at = room.At("Ball");
	room.Drop("Vase", {0, -1});
	CHECK(room.In("Vase") == "FloorSurface");
	CHECK(room.In("Ball") == "ShelfPlace");
	CHECK(room.At("Ball") == at);

	room.Take("Ball"), room.Carry({5.4f, 1.2f});
	room.Game().GetDestructionController().ToTrash(ball);
	CHECK(Lines("OnRemoveItem OnePlace").size() == 1);
	room.Release();
	room.Drop("Ball2", {0, -1});
	CHECK(Lines("OnePlace") == List());
	CHECK(room.In("Ball2") == "FloorSurface");
}

TEST_CASE("what hops or falls and is put somewhere meanwhile stays there") {
	TestRoom room;
	FblObject& ball = room["Ball"];
	auto& peg = *room.world.Find("Pegboard/PegPlace")->Get<FblPlaceColliderPart>();
	auto& shelf = *room.world.Find("RackCentre")->Get<FblSurfacePart>();
	auto& part = *ball.GetFblComponent<FblMoveCollider>()->Part();
	for (float pause : {0.5f, 0.1f}) { // it falls, and the next time it hops
		CAPTURE(pause);
		ball.GetFblComponent<FblGravityable>()->Jump();
		room.world.Run(pause);
		StickableEv toMiddle("", "", {}, 0, StickMode::ObjectCenterToParent, false);
		ball.GetFblComponent<FblStickable>()->DoStick(toMiddle, peg, part);
		room.world.Run(1);
		CHECK(IsNear(room.At("Ball"), {2, 3}));
		CHECK_FALSE(ball.Motion().IsinMotion()); // or its own places would take nothing

		LetGo(ball);
		room.world.Run(pause);
		room.Game().GetGravityController().ForceAddToSurface(ball, shelf);
		room.world.Run(1);
		CHECK(IsNear(ball.WorldBottomPos(), {-1.5f, -0.495f}));
		CHECK_FALSE(ball.Motion().IsinMotion());
	}
}

TEST_CASE("a fall is told of, though all movements were jumped to their end") {
	TestRoom room;
	room.Take("Ball"), room.Carry({0, -1}), room.Release();
	room["Ball"].Tweener().FastForward();
	room.world.Run(1);
	CHECK(Lines("OnLanded") == List{"Ball OnLanded FloorSurface"});
}

TEST_CASE("things are drawn in the order in which they are touched") {
	TestRoom room;
	auto check = [&](const char* after) {
		int last = 0;
		for (auto& child : room.world.Find("FloorSurface")->Children()) {
			INFO(after, ": ", child->name);
			int order = child->Get<SortingGroup>()->order;
			CHECK(order >= last);
			last = order;
		}
	};
	room.Take("Ball");
	check("Ball was lifted");
	room.Release();
	for (const char* thing : {"RobotArm", "Coin"}) {
		room[thing].GetFblComponent<FblGravityable>()->Jump(); // falls onto the surface on which it lies
		room.world.Run(1.5f);
		check(thing);
	}
}

TEST_CASE("a finger gets what is seen under it") {
	Room room(R"(
		{ "name": "Lost", "at": [-5, -2], "Movable": { "picture": "Sprites/Playroom/ball", "type": ["Toy"] } },
		{ "name": "Wall", "Fixture": { "size": [12, 6], "tap": true } },
		{ "name": "Ball", "at": [-4, 0], "Fixture": { "picture": "Sprites/Playroom/ball", "tap": true } },
		{ "name": "Balloon", "at": [8, 0], "Fixture": { "picture": "Sprites/Playroom/ball", "tap": true } },
		{ "name": "Box", "at": [-2, 0], "Fixture": { "tap": true }, "children": [
			{ "name": "Parts", "children": [ { "name": "Picture", "SpriteRenderer": { "order": 2 } } ] },
			{ "name": "Doll", "Fixture": { "size": [0.5, 0.5], "tap": true } } ] },
		{ "name": "Stage", "Fixture": { "visible": false }, "children": [
			{ "name": "Curtain", "Fixture": { "tap": true }, "SortingGroup": { "order": 3 } },
			{ "name": "Mouse", "Fixture": { "size": [0.5, 2], "tap": true } },
			{ "name": "Pane", "at": [2, 0], "Fixture": { "color": "#ffffff80", "tap": true }, "SortingGroup": { "order": 3 } },
			{ "name": "Prize", "at": [2, 0], "Fixture": { "size": [0.5, 0.5], "tap": true } },
			{ "name": "Folded", "at": [4, 0], "scale": [0, 1], "Fixture": { "tap": true }, "SortingGroup": { "order": 3 } },
			{ "name": "Coat", "at": [4, 0], "Fixture": { "size": [0.5, 0.5], "tap": true } } ] },
		{ "name": "Glass", "at": [0, 2], "Fixture": { "color": "#ffffff80", "tap": true } },
		{ "name": "Toy", "at": [-4, 2], "Movable": { "picture": "Sprites/Playroom/ball", "type": ["Toy"] } })");
	struct Touch {
		Vector2 at;
		const char* gets;
	};
	for (auto [at, gets] : {
			 Touch{{-4, 0}, "Ball"}, {{-3.52f, 0.48f}, "Wall"}, // beside the round picture
			 {{8.48f, 0.48f}, "Balloon"},                       // there is nothing else
			 {{-2, 0}, "Doll"}, {{-2.4f, 0}, "Box"},            // in a box it is found through the front
			 {{0, 0}, "Curtain"}, {{0, 0.8f}, "Mouse"},         // drawn behind it, though later in the tree
			 {{2, 0}, "Prize"}, {{4, 0}, "Coat"},               // glass and folded doors hide nothing
			 {{0, 2}, "Glass"},                                 // but glass is touched itself
		 }) {
		Collider2D* area = room.Game().GetUserInputController().TouchedAt(at);
		REQUIRE(area);
		CHECK(area->Object().GetAbove<FblObject>()->ObjectId() == gets);
	}
	// The wall is touched, but only the toy before it can be taken, not the one behind it.
	for (auto [at, takes] : {std::pair{Vector2{-3.52f, 2.48f}, &room["Toy"]}, {{-5, -2}, nullptr}}) {
		room.world.touches.Press(room.OnScreen(at));
		room.world.Step();
		room.world.touches.Move(room.OnScreen(at) + Vector2{0, 30});
		room.world.Step();
		CHECK(room.Game().GetCollisionController().DraggedObj() == takes);
		room.world.touches.Release(room.OnScreen(at));
		room.world.Run(1);
	}
}

TEST_CASE("whatever is dragged where, nothing hangs, gets lost or out of order") {
	SeedRandom(1); // before the room, whose props draw lots, too
	TestRoom room;
	SceneObject& content = *room.world.Find("GameContent");
	auto anyOf = [](const auto& all) { return all[size_t(RandomInt(0, int(all.size())))]; };
	for (int drag = 1; drag <= 42; drag++) {
		std::string thing = anyOf(content.GetAllBelow<FblDraggable>(Search::ActiveOnly))->Object().Path();
		std::string place = anyOf(content.GetAllBelow<FblUnmoveColliderPart>(Search::ActiveOnly))->Object().Path();
		std::string point = std::to_string(RandomInt(0, 1280)) + "," + std::to_string(RandomInt(0, 720));
		CAPTURE(thing + " to " + (drag % 2 ? place : point));
		try {
			room.child.Drag(thing, drag % 2 ? place : point, PlayScript::End::Finger, RandomFloat(0.1f, 0.4f));
		} catch (const PlayError&) { // something covers it
		}
		if (drag % 6) continue; // the next one comes while this one still falls
		room.world.Run(3);
		for (auto* draggable : room.world.Top().GetAllBelow<FblDraggable>(Search::ActiveOnly)) {
			SceneObject& object = draggable->Object();
			INFO(object.Path());
			CHECK(object.Parent()->name != "DragLayer");
			CHECK_FALSE(draggable->Owner()->IsInAction);
			CHECK(IsNear(object.LocalScale().XY(), {1, 1}));
			CHECK(std::fabs(object.Position().x) < 16);
			CHECK(std::fabs(object.Position().y) < 5);
			auto* group = object.Get<SortingGroup>();
			int index = object.SiblingIndex();
			auto* before = index > 0 ? object.Parent()->Child(index - 1).Get<SortingGroup>() : nullptr;
			CHECK((!group || !before || before->order <= group->order));
		}
	}
}

TEST_CASE("what glides or hops is saved where it will rest") {
	Room room("");
	AddTextResource("Locations/natural4",
		R"({ "children": [ { "name": "GameplayGroup", "children": [
		{ "name": "Peg", "at": [2, 1], "Fixture": { "size": [0.2, 0.2] }, "Places": { "parts": [ { "name": "PegPlace" } ] } },
		{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] },
		  "children": [ { "name": "FloorSurface", "children": [)" +
			Thing("ToyA", "[0, 1.3]") + "," + Thing("ToyB", "[3, 1.3]") + "] } ] } ] } ] }");
	room.Enter("natural4");
	room.child.Drag("nt4ToyA", "PegPlace");
	room.world.Run(0.05f);
	room["nt4ToyB"].GetFblComponent<FblGravityable>()->Jump();
	room.world.Run(0.1f);
	room.Leave();
	CHECK_FALSE(IsNear(room["nt4ToyB"].RootTransform().Pos(), {3, -3.7f}));
	room.Enter("natural4");
	for (auto& [toy, at] : std::map<std::string, Vector2>{{"nt4ToyA", {2, 1}}, {"nt4ToyB", {3, -3.7f}}}) {
		SceneObject& object = room[toy].Object();
		CHECK(IsNear(object.Position().XY(), at));
		CHECK(object.LocalScale() == Vector3(1, 1, 1));
		CHECK(object.FindChild("Parts")->LocalAngle() == 0);
	}
}

TEST_CASE("the shade under a thing has the colour of the ground") {
	Room room(R"(
		{ "name": "Bench", "at": [-4, -2], "Fixture": { "picture": "Sprites/Garden/bench", "stands": true } },
		{ "name": "Hill", "at": [3, -2], "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "Lawn", "size": [3, 0.1], "m_shadeColor": "#00ff00" } ] } },
		{ "name": "Ball", "Movable": { "picture": "Sprites/Playroom/ball" } })");
	const Color brown = ToColor(UnmoveCollideableData().m_shadeColor);
	auto shadeOf = [&](const std::string& name) {
		return room[name].Object().FindChild("Shade")->Get<SpriteRenderer>();
	};
	CHECK(shadeOf("Bench")->IsEnabled());
	CHECK(shadeOf("Bench")->color == brown);
	CHECK_FALSE(shadeOf("Ball")->IsEnabled()); // in the air

	room.Drop("Ball", {3, 0});
	room.world.Run(2);
	CHECK(shadeOf("Ball")->IsEnabled());
	CHECK(shadeOf("Ball")->color == Color{0, 1, 0, 1});
	room.Drop("Ball", {0, 0});
	room.world.Run(2);
	CHECK(shadeOf("Ball")->color == brown);
}

} // namespace InteractionTest
