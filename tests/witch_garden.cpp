// The garden of the witch's house, and the machine that makes seeds for it.

#include "engine/draw.h"
#include "tests/support/room.h"

namespace WitchGardenTest {
using namespace RoomTest;

std::string Witch(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Witch/)" + name + R"(", "at": )" + at + more + " }";
}
std::string Tool(const std::string& face, const std::string& at) {
	return R"({ "name": "Tool", "at": )" + at + R"(, "Movable": { "picture": "Sprites/Witch/carving-tool-)" + face +
		R"(", "type": ["Scluptor"] }, "FblScluptor": { "m_scluptingImagePath": "Witch/pumpkin-face-)" + face + R"(" } })";
}
std::string Picture(Room& room, const std::string& path) {
	auto& sprite = room.world.Find(path)->Get<SpriteRenderer>()->sprite;
	return sprite ? sprite->name : "";
}

TEST_CASE("a tool that is held against a pumpkin carves its face, once") {
	Room room(Witch("CarvingPumpkin", "[0, -3]") + "," + Tool("owl", "[5, -3]"));
	const std::string face = "CarvingPumpkin/Parts/Face/Picture";
	CHECK(Picture(room, face) == "");
	room.Sounds();
	room.Take("Tool");
	room.Carry({0, -3});
	CHECK(Picture(room, face) == "pumpkin-face-owl");
	CHECK(room.Sounds().find("puff") != std::string::npos);
	room.Carry({5, -3});
	room.Sounds();
	room.Carry({0, -3});
	CHECK(room.Sounds().find("puff") == std::string::npos);
	room.Release();
}

TEST_CASE("taps go through the giant pumpkin's faces, and on from a carved one") {
	Room room(Witch("GiantPumpkin", "[0, -1]") + "," + Tool("silly", "[7, -3]"));
	const std::string face = "GiantPumpkin/Parts/Face/Picture";
	auto tap = [&] { room.child.Tap("GiantPumpkin"), room.world.Run(0.8f); };
	tap();
	CHECK(Picture(room, face) == "pumpkin-face-wink");
	room.Take("Tool");
	room.Carry({0, -1});
	CHECK(Picture(room, face) == "pumpkin-face-silly");
	room.Carry({7, -3});
	room.Release();
	for (const char* next : {"owl", "love", "happy"}) {
		tap();
		CHECK(Picture(room, face) == std::string("pumpkin-face-") + next);
	}
}

} // namespace WitchGardenTest
