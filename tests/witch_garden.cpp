// The garden of the witch's house, and the machine that makes seeds for it.

#include "engine/draw.h"
#include "props/nature/soil.h"
#include "tests/support/room.h"

namespace WitchGardenTest {
using namespace RoomTest;

std::string Witch(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Witch/)" + name + R"(", "at": )" + at + more + " }";
}
std::string Tool(const std::string& face, const std::string& at) {
	return R"({ "name": "Tool", "at": )" + at + R"(, "Movable": { "picture": "Sprites/Witch/carving-tool-)" + face +
		R"(", "type": ["Scluptor"] }, "FblScluptor": { "m_scluptingImagePath": "Witch/pumpkin-face-)" + face +
		R"(" } })";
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

// ---- The seed maker

const std::string dust =
	R"({ "name": "Dust", "at": [8, -3.5], "Movable": { "picture": "Sprites/Witch/star-dust", "type": ["Toy"] },
	"FblWitchcraftMaterial": { "m_materialData": [{ "m_materialID": "MiracleSeedMaker", "m_color": "#ffcb45", "m_prefabChangePath": "Witch/StarSeeds" }] } })";
std::string Bottle(const std::string& name, const std::string& at) {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Witch/SeedBottle", "at": )" + at + " }";
}
std::string InNiche(Room& room) {
	List held = room.On("SeedMaker/ShelfPlace");
	return held.empty() ? "" : Picture(room, "SeedMaker/ShelfPlace/" + held.back() + "/Parts/Picture");
}

TEST_CASE("an ingredient is enough for three bottles of seeds") {
	Room room(Witch("SeedMaker", "[0, -1]") + "," + dust + "," + Bottle("Bottle1", "[4, -3.5]") + "," +
		Bottle("Bottle2", "[5, -3.5]") + "," + Bottle("Bottle3", "[6, -3.5]") + "," + Bottle("Bottle4", "[7, -3.5]"));
	auto fill = [&](const std::string& bottle) {
		room.child.Drag(bottle, "SeedMaker/ShelfPlace");
		room.world.Run(0.5f);
		room.child.Tap("SeedMaker");
		room.world.Run(2.5f);
		return InNiche(room);
	};
	CHECK(fill("Bottle1") == "seed-bottle"); // of what?
	room.child.Drag("Dust", "SeedMakerFunnel");
	room.world.Run(1);
	CHECK(room["Dust"].Trashed);
	room.child.Tap("SeedMaker");
	room.child.Drag("Bottle2", "SeedMaker/ShelfPlace"); // it's full
	room.world.Run(2.5f);
	CHECK(InNiche(room) == "miracle-seeds");
	for (const char* next : {"Bottle2", "Bottle3", "Bottle4"}) {
		room.Drop(room.On("SeedMaker/ShelfPlace").back(), {-6, -3.5f});
		CHECK(fill(next) == (next == std::string("Bottle4") ? "seed-bottle" : "miracle-seeds"));
	}
}

// ---- Tomorrow

TEST_CASE("what was done in the witch's garden is there tomorrow") {
	Room room("");
	room.Enter("halloween2");
	room.child.Tap("CandyScarecrow");
	room.child.Tap("CandyBush3");
	room.child.Drag("hl2CarvingToolSilly", "hl2CarvingPumpkin2");
	room.child.Drag("StarDustStock", "SeedMakerFunnel");
	room.world.Run(1);
	room.child.Tap("SeedMaker");
	room.world.Run(1); // left while it fills the bottle
	for (int day = 0; day < 2; day++) {
		CAPTURE(day);
		room.Leave();
		room.Enter("halloween2");
		CHECK(Picture(room, "CandyScarecrow/Parts/Mask") == "mask-cat");
		CHECK(Picture(room, "CandyBush3/Parts/Picture") == "candy-bush-cat");
		CHECK(room.On("CandyBush3/Sweets").size() == 5);
		CHECK(Picture(room, "hl2CarvingPumpkin/Parts/Face/Picture") == "pumpkin-face-happy"); // as it was authored
		CHECK(Picture(room, "hl2CarvingPumpkin2/Parts/Face/Picture") == "pumpkin-face-silly");
		CHECK(InNiche(room) == "miracle-seeds");
	}
}

TEST_CASE("a saved mask that is no more leaves the scarecrow its own") {
	Room room("");
	room.Enter("halloween2");
	JsonDataSerializer serializer;
	for (auto* component : room["CandyScarecrow"].ComponentSystem().GetComponents<FblComponentActive>())
		if (component->ComponentId() == "CandyField")
			component->ComponentJsonRead(R"({ "m_maskIndex": 9 })", serializer);
	room.child.Tap("CandyScarecrow");
	CHECK(Picture(room, "CandyScarecrow/Parts/Mask") == "mask-cat");
}

// ---- Miracle plants

TEST_CASE("miracle seeds need no water, and a picked plant makes room for the next") {
	Room room(Witch("SongSeeds", "[6, -3.5]") +
		R"(, { "name": "Pot", "like": "Prefabs/Objects/Garden/BigPot", "at": [0, -3.5] })");
	room.Take("SongSeeds");
	room.Carry({0, -2.3f});
	room.world.Run(1);
	room.Carry({6, -3.5f});
	room.Release();
	room.world.Run(5);
	auto* soil = room["Pot"].GetFblComponent<FblSoil>();
	REQUIRE(soil->Plant());
	REQUIRE(soil->Plant()->Items().size() == 1);
	room.Drop(soil->Plant()->Items()[0]->Object().name, {-6, -3.5f});
	room.world.Run(2);
	CHECK_FALSE(soil->Plant());
}

} // namespace WitchGardenTest
