// What a child draws: on the playroom's easel, on paper and on boards.

#include "engine/files.h"
#include "framework/color_ext.h"
#include "props/crafts/pen.h"
#include "roleplay/model/game_data_model.h"
#include "roleplay/places/collision_controller.h"
#include "tests/support/room.h"

namespace DrawingTest {
using namespace RoomTest;

// The colour of a drawing at a point of the world: "F25C4BFF"; "" where nobody drew.
std::string DrawnAt(World& world, const std::string& drawing, Vector2 at) {
	auto& renderer = *world.Find(drawing)->Get<SpriteRenderer>();
	Texture& t = *renderer.sprite->texture;
	Vector2 local = renderer.Object().PointToLocal(at) * 100;
	int x = int(std::lround(local.x)) + t.width / 2, y = int(std::lround(local.y)) + t.height / 2;
	bool isInside = x >= 0 && y >= 0 && x < t.width && y < t.height;
	Color32 pixel = isInside ? t.pixels[size_t(y) * size_t(t.width) + size_t(x)] : Color32{0, 0, 0, 0};
	return pixel.a ? ColorExt::ColorToHex(ToColor(pixel)) : "";
}

// Where the tip is, seen from the pen's own place, once it has been picked up and grown.
Vector2 TakeByTip(Room& room, const std::string& pen) {
	room.Take(pen);
	room.world.Run(0.3f);
	return room[pen].GetFblComponent<FblPen>()->PointingPosition()->Position().XY() - room[pen].RootTransform().Pos();
}

// ---- The playroom's easel

struct Playroom : Room {
	Playroom() : Room("") { Enter("preschool1"), world.Run(1); }
	Vector2 Easel(Vector2 from = {}) { return world.Find("Easel/Parts/Paper")->Position().XY() + from; }
	std::string At(Vector2 from) { return DrawnAt(world, "Easel/Parts/Paper/Drawing", Easel(from)); }
	std::string Painting() {
		SpritePtr shown = world.Find("Easel/Parts/Paper/Painting")->Get<SpriteRenderer>()->sprite;
		return shown ? shown->name : "";
	}
};

const char *const sky = "5BB1E8FF", *const tomato = "F25C4BFF";

TEST_CASE("a brush draws once it's dipped; the drawing is there next week, and one tap takes it away") {
	Playroom room;
	Vector2 tip = TakeByTip(room, "ps1Brush");
	room.Carry({17.5f, 3}); // not through the paints
	room.Carry(room.Easel({-1, 0.5f}) - tip), room.Carry(room.Easel({1, 0.5f}) - tip);
	CHECK(room.At({0, 0.5f}) == "");
	Vector2 blue = room.world.Find("Easel/Blue/PenColorChangerCollider")->Position().XY();
	room.Carry({17.5f, 3});
	for (float x : {17.5f, blue.x}) room.Carry(Vector2{x, blue.y - 1.2f} - tip);
	for (int i = 0; i < 30; i++) room.Move({0, -6}); // through the paint, without a stop
	room.Carry(Vector2{blue.x, room.Easel({0, 0.5f}).y} - tip);
	room.Carry(room.Easel({-1, 0.5f}) - tip);
	CHECK(room.At({0, 0.5f}) == sky);
	CHECK(room.At({0, -0.5f}) == "");

	room.Leave(); // with the brush in the hand
	room.Enter("preschool1");
	CHECK(room.At({0, 0.5f}) == sky);
	room.child.Tap("Easel");
	CHECK(room.At({0, 0.5f}) == "");
	CHECK(room.Painting() == "painting-1");
	room.world.Run(3);
	CHECK(!room.world.Find("Easel/Parts/Discard_Easel"));
	room.child.Tap("Easel");
	CHECK(room.Painting() == "");
	room.Leave();
	room.Enter("preschool1");
	CHECK(room.At({0, 0.5f}) == "");
	CHECK(room.Painting() == "");
}

TEST_CASE("crayons come in six colours; a game that is killed after it was put away has the drawing so far") {
	Playroom room;
	room.child.Drag("BlueCrayon", "Easel/Parts/Paper");
	room.child.Drag("RedCrayon", "Easel/Parts/Paper");
	auto count = [&](const std::string& color) {
		auto& drawing = *room.world.Find("Easel/Parts/Paper/Drawing")->Get<SpriteRenderer>()->sprite->texture;
		return std::ranges::count(drawing.pixels, ToColor32(ColorExt::HexToColor(color)));
	};
	auto blue = count(sky), red = count(tomato);
	CHECK(blue > 100);
	CHECK(red > 100);
	room.world.PutAway();
	room.child.Drag("BlueCrayon", "Easel/Parts/Paper");
	room.Enter("preschool1");
	CHECK(count(sky) == blue);
	CHECK(count(tomato) == red);
}

// ---- Boards, and what belongs to them

std::string School(const std::string& name, const std::string& at) {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/School/)" + name + R"(", "at": )" + at + " }";
}

struct Lesson : Room {
	Lesson()
		: Room(School("ChalkBoard", "[0, 2]") + "," + School("ChalkRose", "[-5, -3]") + "," +
			  School("Sponge", "[5, -3]")) {}
	std::string At(Vector2 at) { return DrawnAt(world, "ChalkBoard/Parts/Field/Drawing", at); }
	Texture& Drawing() { return *world.Find("ChalkBoard/Parts/Field/Drawing")->Get<SpriteRenderer>()->sprite->texture; }
	size_t Marks() {
		return size_t(std::ranges::count_if(Drawing().pixels, [](Color32 pixel) { return pixel.a > 0; }));
	}
};

TEST_CASE("the line follows the fastest finger, up to the edges of the board and over them") {
	Lesson room;
	room.child.Tap("ChalkBoard");
	CHECK(room.Marks() == 0);
	CHECK(room.Drawing().width == 580);
	CHECK(room.Drawing().height == 337);
	room.Take("ChalkRose"), room.Carry({-2.5f, 3});
	size_t before = room.Marks();
	SceneObject& tip = *room["ChalkRose"].GetFblComponent<FblPen>()->PointingPosition();
	Vector2 from = tip.Position().XY();
	room.Move({300, -60}); // in one step
	Vector2 way = tip.Position().XY() - from;
	CHECK(way.x > 3);
	CHECK(room.Marks() > before + 300);
	for (int i = 0; i <= 100; i++) CHECK(room.At(from + way * (float(i) / 100)) != "");
	room.Move({900, 0});
	CHECK(room.At({2.85f, tip.Position().y}) != "");
	room.Release();
	before = room.Marks();
	room.world.Run(1);
	CHECK(room.Marks() == before);
}

TEST_CASE("a sponge wipes where it's moved, and what the last lesson left doesn't come back") {
	Lesson room;
	JsonDataSerializer files;
	GameDataModel::ObjectData data;
	auto& board = dynamic_cast<FblComponentActive&>(*room["ChalkBoard"].GetFblComponent<IPlaceColliderTrigger>());
	room["ChalkBoard"].OriginalScene = "school";
	size_t first = room.Marks();
	CHECK(first > 1000);
	CHECK(board.ComponentSave(files, data, true) == ""); // what a first visit reads
	board.ComponentJsonRead("", files);
	CHECK(room.Marks() == first);

	room.Take("Sponge"), room.Carry({-2, 2}), room.Carry({2, 2}), room.Release();
	size_t rest = room.Marks();
	CHECK(rest < first * 4 / 5);
	CHECK(rest > 500);
	std::string name = board.ComponentSave(files, data, false);
	room.child.Tap("ChalkBoard");
	CHECK(room.Marks() == 0);
	board.ComponentJsonRead(name, files);
	CHECK(room.Marks() == rest);
	room.child.Tap("ChalkBoard");
	std::string wiped = board.ComponentSave(files, data, false);
	CHECK(!files.Exists("Canvas/" + name));
	board.ComponentJsonRead(wiped, files);
	CHECK(room.Marks() == 0);
}

TEST_CASE("a rolled canvas opens on the easel; each colour brings out its picture while the brush moves") {
	Room room(School("EaselStand", "[0, -1.5]") + "," + School("Palette", "[5, -2.8]") + "," +
		School("CanvasRolled", "[-5, -3.5]") + "," + School("Brush", "[-7, -3]"));
	room.Drop("CanvasRolled", {0, -1.3f});
	List there = room.On("EaselStand/CanvasPlace");
	REQUIRE(there.size() == 1);
	CHECK(room["CanvasRolled"].Trashed);
	CHECK(room["CanvasRolled"].PuffInto == there);

	auto& painting = *room.world.Find(there[0] + "/Parts/Painting")->Get<SpriteRenderer>();
	Vector2 tip = TakeByTip(room, "Brush");
	auto dip = [&](const std::string& well) {
		room.Carry({5, 2}), room.Carry(room.world.Find(well + "/PenColorChangerCollider")->Position().XY() - tip);
	};
	auto brush = [&](int steps) {
		for (int i = 0; i < steps; i++) room.Move({i % 20 < 10 ? 3.0f : -3.0f, 0});
	};
	room.Carry({0, -0.5f}), brush(30);
	CHECK(painting.color.a == 0); // dry
	dip("PaletteWellSun"), room.Carry({0, -0.5f});
	CHECK(painting.sprite->name == "painting-sun");
	float begun = painting.color.a;
	room.world.Run(1);
	CHECK(painting.color.a == begun);
	brush(30);
	CHECK(painting.color.a > begun + 0.2f);
	brush(120);
	CHECK(painting.color.a == 1);
	dip("PaletteWellTomato");
	for (int i = 0; i < 40; i++) room.Move({4, 0}); // over the other wells, without a stop
	room.Carry({5, 2}), room.Carry({0, -0.5f});
	CHECK(painting.sprite->name == "painting-tomato");
	CHECK(painting.color.a < 1);
}

// A rolled canvas that opens on the easel moves the painted one right beside it.
TEST_CASE("a brush that came over the next canvas, too, goes on painting the first") {
	Room room(School("EaselStand", "[0, -1.5]") + "," + School("Palette", "[5, -2.8]") + "," +
		School("Canvas", "[2.2, -2.1]") + "," + School("CanvasRolled", "[-5, -3.5]") + "," +
		School("Brush", "[-7, -3]"));
	room.Drop("CanvasRolled", {0, -1.3f});
	auto& painting = *room.world.Find(room.On("EaselStand/CanvasPlace")[0] + "/Parts/Painting")->Get<SpriteRenderer>();
	Vector2 tip = TakeByTip(room, "Brush");
	room.Carry({5, 2}), room.Carry(room.world.Find("PaletteWellSun/PenColorChangerCollider")->Position().XY() - tip);
	room.Carry({5, 4}), room.Carry({-0.5f, 4}), room.Carry({-0.5f, -1.5f});
	room.Carry({1, -1.5f}), room.Carry({0, -1.5f});
	float begun = painting.color.a;
	for (int i = 0; i < 20; i++) room.Move({i % 20 < 10 ? 3.0f : -3.0f, 0});
	CHECK(painting.color.a > begun + 0.1f);
}

TEST_CASE("a brush that is no pen takes its colour from the well that it's carried over") {
	Room room(School("Palette", "[5, -2.8]") + R"(, { "name": "Wand", "at": [-5, -3], "Movable": { "size": [0.4, 0.4] },
		"FblMoveCollider": { "m_collisionTriggers": [{ "m_colliderId": "ColPart", "m_otherColliderId": "PenColorChangerCollider" }] },
		"FblPaintBrush": {}, "FblPaintBrushChanger": { "m_spriteRenderer": "Parts/Tip", "m_colorId": [
			{ "m_colorId": "tomato", "m_sprite": "Sprites/School/brush-tip-tomato" }] },
		"children": [{ "name": "Parts", "children": [{ "name": "Tip", "tag": "NonPart", "SpriteRenderer": {} }] }] })");
	room.Drop("Wand", room.world.Find("PaletteWellTomato/PenColorChangerCollider")->Position().XY());
	SpritePtr tip = room.world.Find("Wand/Parts/Tip")->Get<SpriteRenderer>()->sprite;
	REQUIRE(tip);
	CHECK(tip->name == "brush-tip-tomato");
}

} // namespace DrawingTest
