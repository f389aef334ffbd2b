#include "engine/classes.h"
#include "engine/resources.h"
#include "framework/game_persisters.h"
#include "props/home/door.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tests/support/room.h"

namespace TomorrowTest {
using namespace RoomTest;

const char* const File = "SceneData/natural5.json";

// Works with what it holds when the visit begins.
class Machine : public FblComponentActive {
public:
	void OnStartGame() override {
		for (FblObject* held : Owner()->Parenting().Childs()) m_held.push_back(held->Object().name);
	}
	List m_held;
};
COMPONENT(Machine)

// What the child leaves in the middle of things, and how it's found on the next visit.
struct Place : Room {
	Place() : Room("") {
		AddTextResource("Locations/natural5",
			R"({ "children": [{ "name": "GameplayGroup", "children": [
			{ "name": "Pond", "at": [-5, -1], "Fixture": { "visible": false }, "Surfaces": { "parts": [
				{ "name": "Water", "size": [4, 0.2], "m_isWaterSurface": true } ] } },
			{ "name": "Wall", "at": [0, 1], "Fixture": { "visible": false }, "Machine": {}, "Places": { "parts": [
				{ "name": "PegPlace", "size": [1, 1], "m_maxFblObjectChild": 1 } ] }, "children": [
				{ "name": "PegPlace", "children": [)" +
				Thing("Ball", "[0, 0]") + R"(] } ] },
			{ "name": "Fridge", "like": "Prefabs/Objects/Kitchen/Fridge", "at": [9, 0], "children": [
				{ "name": "FridgeDoor", "children": [ { "name": "Shut", "children": [ { "name": "DoorFront", "children": [
					{ "name": "FreePlace", "children": [)" +
				Thing("Coin", "[0, 0]") + R"(] } ] } ] } ] } ] },
			{ "name": "Spinner", "like": "Prefabs/Objects/Fair/Spinner", "at": [6, 0] },
			{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
				{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] },
			  "children": [ { "name": "FloorSurface", "children": [
				{ "name": "Booth", "at": [-8, 2.2], "Fixture": { "picture": "Sprites/Playroom/table", "stands": true } },
				{ "name": "Ruler", "at": [3, 1.2], "Movable": { "size": [1, 0.2], "type": ["Toy"] } },)" +
				Thing("Cup", "[0, 1.3]") + "," + Thing("ToyA", "[5, 1.3]") + "] } ] } ] }] }");
		Enter("natural5");
	}
	void Sleep() {
		Leave();
		Enter("natural5");
	}
	SceneObject& Part(const std::string& path) {
		SceneObject* part = world.Find(path);
		REQUIRE_MESSAGE(part, path);
		return *part;
	}
	// As an older version left it.
	void Rewrite(const std::function<void(GameDataModel::ObjectData&)>& change) {
		JsonDataSerializer serializer;
		auto saved = *serializer.Load<FblGamePersisterData>(File);
		for (auto& record : saved.m_moveableObjects) change(record);
		serializer.Save(saved, File);
		Enter("natural5");
	}
};

TEST_CASE("what floated over night floats as high the next day, and lies on the floor when it's put there") {
	Place place;
	auto raised = [&] { return place.Part("nt5Ruler/Parts").LocalPosition().y; };
	place.Drop("nt5Ruler", {-5, 0});
	place.world.Run(2);
	REQUIRE(place.On("Pond/Water") == List{"nt5Ruler"});
	float afloat = raised();
	CHECK(afloat > 0); // or its wave would hide it
	for (int night = 0; night < 3; night++) {
		place.Sleep();
		CHECK(raised() == doctest::Approx(afloat));
	}
	place.Drop("nt5Ruler", {2, -3});
	CHECK(raised() == 0);

	place.Leave(); // in older saves it hangs above its shade
	place.Rewrite([](auto& record) {
		for (auto& part : record.m_childData)
			if (record.m_objectName == "nt5Ruler" && part.m_objectName == "Parts") part.m_position = {0, 0.4};
	});
	CHECK(raised() == 0);
}

TEST_CASE("a cup that an older version has saved shows its drink where it's drawn now, and stands on its foot") {
	Room room("");
	room.Enter("homestyle1");
	auto at = [&](const char* part) { return room.world.Find("hm1Cup")->Find(part)->LocalPosition().XY(); };
	const char* const parts[] = {"Parts/Liquid", "Parts/GripLeft", "Bottom"};
	std::vector<Vector2> drawn;
	for (auto* part : parts) drawn.push_back(at(part)), room.world.Find("hm1Cup")->Find(part)->SetLocalPosition({0, 2});
	room.Leave();
	room.Enter("homestyle1");
	for (size_t i = 0; i < drawn.size(); i++) CHECK(at(parts[i]) == drawn[i]);
}

TEST_CASE("small animals wear small clothes, also where an older version has saved them") {
	Room room("");
	room.Enter("salon");
	auto neck = [&] { return room.world.Find("hmsGingerCat")->Find("Parts/ScarfPlace"); };
	Vector3 drawn = neck()->LocalScale();
	CHECK(drawn.x < 1);
	neck()->SetLocalScale({1, 1, 1});
	room.Leave();
	room.Enter("salon");
	CHECK(neck()->LocalScale() == drawn);
}

TEST_CASE("what comes home from the bin lies beside what took its place") {
	Place place;
	auto& bin = place.Game().GetDestructionController();
	bin.ToTrash(place["nt5Ball"]);
	bin.ToTrash(place["nt5Cup"]);
	bin.ToTrash(place["nt5Coin"]);
	place["Fridge"].GetFblComponent<FblDoor>()->OpenDoor(0);
	place.Drop("nt5ToyA", {0, 1});
	place.Drop("nt5Ruler", {0, -3.7f});
	place.Sleep();
	CHECK(place["Wall"].GetFblComponent<Machine>()->m_held == List{"nt5ToyA"}); // a machine doesn't take it for its own
	place.world.Run(2);
	CHECK(place.On("Wall/PegPlace") == List{"nt5ToyA"});
	CHECK(place["nt5Ball"].Parenting().GetUnmoveColliderPart());
	place.child.Drag("nt5Cup", "640,400");           // a finger finds both
	CHECK(place["nt5Coin"].Object().Scale().x == 1); // not on the narrow side of an open door
	place.child.Drag("nt5Ruler", "300,400");

	place.Leave(); // in older saves two share a place
	place.Rewrite([](auto& record) {
		if (record.m_objectName == "nt5Ball" || record.m_objectName == "nt5ToyA")
			record.m_parent = "Wall/PegPlace/", record.m_position = {0, 0};
	});
	place.world.Run(2);
	CHECK(place.On("Wall/PegPlace").size() == 1);
}

TEST_CASE("what comes home when its basket was carried off stands on the ground") {
	Room room("");
	room.Enter("natural1");
	room.Game().GetDestructionController().ToTrash(room["nt1JuiceCarton"]);
	room["nt1PicnicBasket"].Object().tag = Constants::UnsaveableTag; // it's in another place tomorrow
	room.Leave();
	room.Enter("natural1");
	FblObject& carton = room["nt1JuiceCarton"];
	Bounds lawn = carton.Parenting().GetUnmoveColliderPart()->GetCollider2D()->WorldBounds();
	CHECK(carton.WorldBottomPos().y < lawn.Max().y + 0.01f);
	CHECK(carton.WorldBottomPos().y > lawn.Min().y);
}

TEST_CASE("what comes home doesn't lie on top of what fills its bucket now") {
	Room room("");
	room.Enter("coffeeshop");
	room.Game().GetDestructionController().ToTrash(room["cofPopcornHeap"]);
	auto* bucket = room.world.Find("cofPopcornBucket/Inside")->Get<FblSurfacePart>();
	room.Game().m_runtimeObjectCreator->CloneFblObject("Foods/PopcornHeap", bucket, {0, 0.48f}, false, false);
	room.Leave();
	room.Enter("coffeeshop");
	CHECK(room.On("cofPopcornBucket/Inside").size() == 1);
	CHECK(room["cofPopcornHeap"].Parenting().GetUnmoveColliderPart());
}

TEST_CASE("what lay before a booth does so the next day, also when something lies out of line") {
	Place place;
	place.Drop("nt5Cup", {-8, -4.5f});
	FblObject& thrown = place["nt5ToyA"];
	thrown.RootTransform().SetPos({-8, -3.5f});
	place.Game().GetLayerController().SetLastSibling(thrown);
	List evening = place.On("FloorSurface");
	place.Sleep();
	CHECK(place.On("FloorSurface") == evening);
}

TEST_CASE("what a machine held still when the child left can be taken the next day") {
	Place place;
	place["nt5Cup"].GetFblComponent<FblDraggable>()->SetIsActive(false);
	place.Sleep();
	CHECK(place["nt5Cup"].GetFblComponent<FblDraggable>()->IsActive());
}

TEST_CASE("a wheel stays as it was left, and a puff is gone") {
	Place place;
	place.Part("nt5Spinner/Parts/Wheel").SetLocalAngle(130);
	PuffAt(place["nt5Ball"]);
	CHECK(place.Part("Wall/PegPlace").ChildCount() == 3);
	place.Sleep();
	CHECK(place.Part("nt5Spinner/Parts/Wheel").LocalAngle() == 130);
	CHECK(place.Part("Wall/PegPlace").ChildCount() == 1);
}

} // namespace TomorrowTest
