// Spray cans and the paint roller.

#include "props/crafts/sprayable.h"
#include "props/travel/airplane.h"
#include "roleplay/model/particle_pool.h"
#include "tests/support/room.h"

namespace PaintingTest {
using namespace RoomTest;

struct Apron : Room {
	Apron() : Room("") { Enter("airport2"); }
	Color Body() { return world.Find("Airliner/Parts/Body")->Get<SpriteRenderer>()->color; }
};

TEST_CASE("can and roller paint the airliner, which is still so on the next visit") {
	Apron apron;
	Color yellow = apron.Body();
	apron.child.Drag("ar2SprayCanSky", "Airliner");
	Color sky = apron.Body();
	CHECK(sky != yellow);
	apron.Leave();
	apron.Enter("airport2");
	CHECK(apron.Body() == sky);
	apron.child.Drag("ar2PaintRoller", "Airliner");
	CHECK(apron.Body() == yellow);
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
	room.Take("Can");
	size_t before = clouds();
	room.Carry({3, 0});
	CHECK(look() == "house-roof-3");
	CHECK(clouds() == before + 2);
	room.Release();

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

} // namespace PaintingTest
