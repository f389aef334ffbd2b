// Spray cans, the paint roller and its buckets, and the brick wall.

#include "props/crafts/spray_paint.h"
#include "props/crafts/sprayable.h"
#include "props/crafts/wall_tool.h"
#include "props/travel/airplane.h"
#include "roleplay/model/game_data_model.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"
#include "tests/support/room.h"

namespace PaintingTest {
using namespace RoomTest;

TEST_CASE("can and roller paint what flies and the hangar's car, which are still so on the next visit") {
	const struct {
		std::string target, body;
	} cases[] = {{"Hangar/Car/AirplaneColliderPart", "Hangar/Car/Body"}, // first: the way to the others leads over it
		{"Airliner", "Airliner/Parts/Body"}, {"Helicopter", "Helicopter/Parts/Body"},
		{"RedPlane", "RedPlane/Parts/Front/Paint"}};
	Room apron("");
	apron.Enter("airport2");
	for (auto& [target, body] : cases) {
		CAPTURE(target);
		auto colour = [&] { return apron.world.Find(body)->Get<SpriteRenderer>()->color; };
		Color first = colour();
		apron.child.Drag("ar2SprayCanSky", target);
		Color sky = colour();
		CHECK(sky != first);
		apron.Leave();
		apron.Enter("airport2");
		CHECK(colour() == sky);
		apron.child.Drag("ar2PaintRoller", target);
		CHECK(colour() != sky);
		CHECK(colour() != first); // or a first stroke would seem to do nothing
	}
}

// A hut that cans for huts give another look: the pictures are those of the new house on the street.
const std::string hut = R"({ "name": "Hut", "at": [3, 0], "Fixture": { "picture": "Sprites/Street/new-house" },
	"Places": { "parts": [{ "name": "SprayPaintColliderPart" }] },
	"FblSprayable": { "m_sprayableObjectId": "hut", "m_sprayList": [
		{ "m_spriteResourceFilePath": "Street/house-wall-", "m_sprite": "Parts/Wall" },
		{ "m_spriteResourceFilePath": "Street/house-roof-", "m_sprite": "Parts/Roof" } ] },
	"children": [{ "name": "Parts", "children": [
		{ "name": "Wall", "SpriteRenderer": { "sprite": "Sprites/Street/house-wall-1" } },
		{ "name": "Roof", "SpriteRenderer": { "sprite": "Sprites/Street/house-roof-1" } }] }] })";

std::string Can(const std::string& name, int x, const std::string& target, int look) {
	return R"(, { "name": ")" + name + R"(", "like": "Prefabs/Objects/Apron/SprayCan", "at": [)" + std::to_string(x) +
		R"(, -3.3], "FblSprayPaint": { "m_sprayObjectTarget": ")" + target + R"(", "m_sprayIndex": )" +
		std::to_string(look) + " } }";
}

TEST_CASE("a can gives what it's meant for another look, and a cloud for each picture") {
	Room room(hut + Can("Can", -6, "hut", 3) + Can("BoatCan", -4, "boat", 2) + Can("OddCan", -2, "hut", 77));
	auto look = [&] { return room.world.Find("Hut/Parts/Roof")->Get<SpriteRenderer>()->sprite->name; };
	auto clouds = [&] { return room.world.Top().GetAllBelow<FblParticleStopper>().size(); };
	auto& hut = *room["Hut"].GetFblComponent<FblSprayable>();
	room.Drop("BoatCan", {3, 0});
	CHECK(look() == "house-roof-1");
	room.Drop("OddCan", {3, 0});
	CHECK(look() == "house-roof-1");
	room.Drop("Can", {3, 0});
	CHECK(look() == "house-roof-3");
	size_t before = clouds();
	hut.ChangeColor(*room["Can"].GetFblComponent<FblSprayPaint>());
	CHECK(clouds() == before + 2);

	CHECK(hut.GetSprayID(4) == "SprayBig");
	CHECK(hut.GetSprayID(3.9f) == "SprayMed");
	CHECK(hut.GetSprayID(0.5f) == "Spray");
	hut.ResetColor();
	CHECK(look() == "house-roof-1");
}

TEST_CASE("what was sprayed and hidden is read again, also from the number that older saves hold") {
	Room room(hut);
	JsonDataSerializer serializer;
	GameDataModel::ObjectData data;
	auto look = [&] { return room.world.Find("Hut/Parts/Wall")->Get<SpriteRenderer>()->sprite->name; };
	auto& hut = *room["Hut"].GetFblComponent<FblSprayable>();
	std::string fresh = hut.ComponentSave(serializer, data, false);
	hut.ComponentJsonRead("3", serializer);
	CHECK(look() == "house-wall-3");
	hut.SetActive(false, false);
	std::string hidden = hut.ComponentSave(serializer, data, false);
	hut.ComponentJsonRead(fresh, serializer);
	CHECK(hut.Object().IsSelfActive());
	hut.ResetColor();
	hut.ComponentJsonRead(hidden, serializer);
	CHECK(look() == "house-wall-3");
	CHECK(!hut.Object().IsSelfActive());
}

TEST_CASE("a roller that can also clean rubs a car's dirt away, dry or not") {
	Room room(R"({ "name": "Mud", "at": [0, 0], "Fixture": { "picture": "Sprites/Street/car-mud-1" },
			"Places": { "parts": [{ "name": "DirtColliderPart" }] }, "FblCarDirt": { "m_numberOfCollides": 2 } },
		{ "name": "PaintRoller", "like": "Prefabs/Objects/Street/PaintRoller", "at": [-5, -2.8],
			"FblMoveCollider": { "m_moveCollideableData": { "m_objectType": ["PaintRoller", "CleaningTool"] } },
			"FblPaintRoller": { "m_canAlsoClean": true } })");
	room.Drop("PaintRoller", {0, 0});
	CHECK_FALSE(room["Mud"].Trashed);
	room.Drop("PaintRoller", {-5, -2});
	room.Drop("PaintRoller", {0, 0});
	CHECK(room["Mud"].Trashed);
}

// ---- The wall

std::string Street(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Street/)" + name + R"(", "at": )" + at + more +
		" }";
}

struct Site : Room {
	Site()
		: Room(Street("BrickWall", "[0, 0]") + "," + Street("PaintRoller", "[-5, -2.8]") + "," +
			  Street("Trowel", "[-7, -3]") + "," + Street("Cement", "[5, -3.6]") + "," +
			  Street("SprayBottle", "[-8, -3]") + "," +
			  Street("PaintBucket", "[7, -3.4]", R"(, "FblPaintBucket": { "m_colorIndex": 4 })")) {}

	// What is on the wall at a point of the room.
	Color32 Paint(Vector2 at) {
		auto& layer = *world.Find("BrickWall/Parts/PaintLayer")->Get<SpriteRenderer>();
		Texture& paint = *layer.sprite->texture;
		Vector2 from = layer.WorldBounds().Min().XY(), size = layer.WorldBounds().size.XY();
		int x = int((at.x - from.x) / size.x * float(paint.width)),
			y = int((at.y - from.y) / size.y * float(paint.height));
		return paint.pixels[size_t(y) * size_t(paint.width) + size_t(x)];
	}
	// Its tip goes along the wall.
	void Stroke(const std::string& tool, float y) {
		SceneObject* pointer = (*this)[tool].GetFblComponent<IBrickWallDrawingTool>()->PointingPosition();
		Vector2 tip = pointer->Position().XY() - (*this)[tool].RootTransform().Pos();
		Take(tool), Carry(Vector2{-2, y} - tip), Carry(Vector2{2, y} - tip);
	}
};

TEST_CASE("roller and trowel paint the wall once they were dipped, the spray bottle at once") {
	Site site;
	site.Stroke("PaintRoller", 1);
	CHECK(site.Paint({0, 1}).a == 0);
	site.Release();
	site.Drop("PaintRoller", site["PaintBucket"].RootTransform().Pos());
	site.Stroke("PaintRoller", 1);
	CHECK(site.Paint({0, 1}) == Color32{0x45, 0xbd, 0xab, 255});
	CHECK(site.Paint({0, -1}).a == 0);
	site.Release();

	site.Stroke("Trowel", -1);
	CHECK(site.Paint({0, -1}).a == 0);
	site.Release();
	site.Drop("Trowel", site["Cement"].RootTransform().Pos());
	CHECK(site["Cement"].Trashed);
	site.Stroke("Trowel", -1);
	CHECK(site.Paint({0, -1}) == Color32{0xa9, 0xc3, 0xc4, 255});
	site.Release();

	site.Stroke("SprayBottle", 0);
	CHECK(site.Paint({0, 0}) == Color32{0xf2, 0x5c, 0x4b, 255});
}

TEST_CASE("a load of cement lasts for twelve seconds on the wall, and waits while it isn't there") {
	Site site;
	auto load = [&] { return site.world.Find("Trowel/Parts/Load")->Get<SpriteRenderer>()->color.a; };
	site.Drop("Trowel", site["Cement"].RootTransform().Pos());
	site.world.Run(13);
	CHECK(load() >= 1);
	site.Take("Trowel"), site.Carry({0, 0});
	site.world.Run(5);
	float left = load();
	CHECK(left < 0.6f);
	CHECK(left > 0.4f);

	// A save keeps the rest; one made right after loading holds 255.
	JsonDataSerializer serializer;
	GameDataModel::ObjectData data;
	auto* trowel = dynamic_cast<FblComponentActive*>(site["Trowel"].GetFblComponent<IBrickWallDrawingTool>());
	site.Release();
	site.world.Run(2);
	std::string saved = trowel->ComponentSave(serializer, data, false);
	trowel->ComponentJsonRead(R"({"m_indicatorAlpha":255,"m_timer":0})", serializer);
	CHECK(load() == 1);
	trowel->ComponentJsonRead(saved, serializer);
	CHECK(load() == doctest::Approx(left).epsilon(0.1));
	site.Take("Trowel"), site.Carry({0, 0});
	site.world.Run(7);
	CHECK(load() == 0);
}

TEST_CASE("the painted wall is kept in a file, and no name leads to another one") {
	Site site;
	auto& wall = *site["BrickWall"].GetFblComponent<IPlaceColliderTrigger>();
	auto& saved = dynamic_cast<FblComponentActive&>(wall);
	site["BrickWall"].OriginalScene = "../barn"; // no place of ours, but a file may say so
	JsonDataSerializer files;
	GameDataModel::ObjectData data;
	CHECK(saved.ComponentSave(files, data, false).empty());
	saved.ComponentJsonRead("unreadable.png", files); // today
	CHECK(saved.ComponentSave(files, data, false) == "unreadable.png");
	site.Drop("PaintRoller", site["PaintBucket"].RootTransform().Pos());
	site.Stroke("PaintRoller", 1);
	site.Release();
	std::string name = saved.ComponentSave(files, data, false);
	CHECK(name == "___barn/Texture_Of_BrickWall.png");
	std::string picture = files.LoadContent("Canvas/" + name).value_or("");

	// The wall of the next visit.
	auto visit = [&](const std::string& text) {
		Texture& paint = *site.world.Find("BrickWall/Parts/PaintLayer")->Get<SpriteRenderer>()->sprite->texture;
		std::ranges::fill(paint.pixels, Color32{0, 0, 0, 0});
		saved.ComponentJsonRead(text, files);
		return site.Paint({0, 1}).a;
	};
	CHECK(visit(name) == 255);
	files.SaveContent(picture, "outside.png");
	CHECK(visit("../outside.png") == 0);
	CHECK(visit("") == 0);
	files.SaveContent(Texture(3, 2).ToPng(), "Canvas/small.png");
	CHECK(visit("small.png") == 0);
	saved.ComponentSave(files, data, false);
	CHECK(files.Exists("outside.png"));
}

TEST_CASE("the machine pours the colour in its window, and knows whether a bucket is there") {
	Room room(Street("PaintMachine", "[0, -1]",
				  R"(, "children": [{ "name": "PaintMachinePlace", "children": [)" + Street("PaintBucket", "[0, 0]") +
					  "] }]") +
		R"(, { "name": "Other", "like": "Prefabs/Objects/Street/PaintBucket", "at": [6, -3.4] })");
	auto color = [&](const char* bucket) {
		return room.world.Find(std::string(bucket) + "/Parts/Paint")->Get<SpriteRenderer>()->sprite->name;
	};
	auto press = [&](const char* button) {
		room.child.Tap(std::string("PaintMachine/Parts/Button") + button);
		room.world.Run(0.3f);
	};
	auto isLit = [&] { return room.world.Find("PaintMachine/Parts/LampLit")->Get<SpriteRenderer>()->color.a > 0.9f; };
	room.world.Run(0.3f);
	CHECK(isLit());
	press("Last"); // there is none before the first
	press("Next"), press("Next"), press("Pour");
	CHECK(color("PaintBucket") == "paint-bucket-3");

	room.Take("Other"), room.Carry({0, -2}), room.Carry({6, -3}), room.Release(); // past the one that stands there
	room.world.Run(1);
	CHECK(isLit());
	press("Next"), press("Pour");
	CHECK(color("PaintBucket") == "paint-bucket-4");

	room.Drop("PaintBucket", {-6, -3});
	CHECK(!isLit());
	press("Next"), press("Pour");
	CHECK(color("PaintBucket") == "paint-bucket-4");
	room.Drop("Other", room.world.Find("PaintMachine/PaintMachinePlace")->Position().XY());
	CHECK(isLit());
	press("Pour");
	CHECK(color("Other") == "paint-bucket-5");
}

TEST_CASE("a colour that isn't there any more leaves bucket, machine and roller as they were") {
	Room room(Street("PaintMachine", "[0, -1]") + "," + Street("PaintBucket", "[4, -3.4]") + "," +
		Street("PaintRoller", "[7, -2.8]"));
	JsonDataSerializer files;
	GameDataModel::ObjectData data;
	for (const char* name : {"PaintMachine", "PaintBucket", "PaintRoller"})
		for (auto* part : room[name].ComponentSystem().GetComponents<FblComponentActive>()) {
			if (!part->ComponentId().starts_with("FblPaint")) continue;
			std::string before = part->ComponentSave(files, data, false);
			for (const char* index : {"-1", "77"}) {
				part->ComponentJsonRead(R"({"m_colorIndex":)" + std::string(index) + "}", files);
				CHECK(part->ComponentSave(files, data, false) == before);
			}
		}
}

} // namespace PaintingTest
