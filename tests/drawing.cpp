// What a child draws: on the playroom's easel, on paper and on boards.

#include "engine/files.h"
#include "props/crafts/pen.h"
#include "roleplay/model/particle_pool.h"
#include "tests/support/room.h"

namespace DrawingTest {
using namespace RoomTest;

// The colour of a drawing at a point of the world; transparent where nobody drew.
Color32 DrawnAt(World& world, const std::string& drawing, Vector2 at) {
	auto& renderer = *world.Find(drawing)->Get<SpriteRenderer>();
	Texture& t = *renderer.sprite->texture;
	Vector2 local = renderer.Object().PointToLocal(at) * 100;
	int x = int(std::lround(local.x)) + t.width / 2, y = int(std::lround(local.y)) + t.height / 2;
	bool isInside = x >= 0 && y >= 0 && x < t.width && y < t.height;
	return isInside ? t.pixels[size_t(y) * size_t(t.width) + size_t(x)] : Color32{};
}

// ---- The playroom's easel

struct Playroom : Room {
	Playroom() : Room("") { Enter("preschool1"); }
	Vector2 Easel(Vector2 from = {}) { return world.Find("Easel/Parts/Paper")->Position().XY() + from; }
	Color32 At(Vector2 from) { return DrawnAt(world, "Easel/Parts/Paper/Drawing", Easel(from)); }
	std::string Painting() {
		SpritePtr shown = world.Find("Easel/Parts/Paper/Painting")->Get<SpriteRenderer>()->sprite;
		return shown ? shown->name : "";
	}
	Vector2 TipOf(const std::string& pen) {
		return (*this)[pen].GetFblComponent<FblPen>()->PointingPosition()->Position().XY() -
			(*this)[pen].RootTransform().Pos();
	}
};

const Color32 sky{0x5b, 0xb1, 0xe8, 255}, tomato{0xf2, 0x5c, 0x4b, 255};

TEST_CASE("a brush draws once it's dipped; the drawing is there next week, and one tap takes it away") {
	Playroom room;
	room.Take("ps1Brush");
	Vector2 tip = room.TipOf("ps1Brush");
	room.Carry(room.Easel({-1, 0.5f}) - tip), room.Carry(room.Easel({1, 0.5f}) - tip);
	CHECK(room.At({0, 0.5f}).a == 0);
	Vector2 blue = room.world.Find("Easel/Blue/PenColorChangerCollider")->Position().XY();
	room.Carry(blue - tip), room.Carry(room.Easel({-1, 0.5f}) - tip), room.Carry(room.Easel({1, 0.5f}) - tip);
	CHECK(room.At({0, 0.5f}) == sky);
	CHECK(room.At({0, -0.5f}).a == 0);

	room.Leave(); // with the brush in the hand
	room.Enter("preschool1");
	CHECK(room.At({0, 0.5f}) == sky);
	room.child.Tap("Easel");
	CHECK(room.At({0, 0.5f}).a == 0);
	CHECK(room.Painting() == "painting-1");
	room.world.Run(3);
	CHECK(!room.world.Find("Easel/Parts/Discard_Easel"));
	room.child.Tap("Easel");
	CHECK(room.Painting() == "");
	room.Leave();
	room.Enter("preschool1");
	CHECK(room.At({0, 0.5f}).a == 0);
	CHECK(room.Painting() == "");
}

} // namespace DrawingTest
