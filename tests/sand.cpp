// What children dig and bathe with: bag, bowl, moulds, shovel, buckets and the monster.

#include "engine/draw.h"
#include "roleplay/hand/draggable.h"
#include "tests/support/room.h"

namespace SandTest {
using namespace RoomTest;

std::string Toy(const std::string& name, const std::string& at) {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Playground/)" + name + R"(", "at": )" + at + " }";
}
std::string Heap(const std::string& name, const std::string& at) {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Misc/SandBase", "at": )" + at + " }";
}
bool HasSand(Room& room, const std::string& toy) {
	return room.world.Find(toy + "/Parts/Sand")->Get<SpriteRenderer>()->color.a == 1;
}
float Level(Room& room) { return room.world.Find("SandBowl/Parts/Sand")->Get<SpriteRenderer>()->color.a; }

TEST_CASE("a bag fills the bowl with one heap; what is poured too short sinks again") {
	Room room(Toy("SandBowl", "[0, -3.4]") + "," + Toy("SandBag", "[4, -3]"));
	room.Take("SandBag");
	room.Carry({0, -1.6f});
	room.world.Run(0.1f);
	float level = Level(room);
	CHECK(level > 0.1f);
	room.Carry({5, -1});
	room.world.Run(1);
	CHECK(Level(room) == 0);
	room.Carry({0, -1.6f});
	room.world.Run(4); // it is held there longer than the bowl takes
	CHECK(room.On("SandBowl/BowlPlace").size() == 1);
	CHECK(Level(room) == 0);
	room.Carry({5, -1}), room.Release();
	room.world.Run(1);
	List heap = room.On("SandBowl/BowlPlace");
	REQUIRE(heap.size() == 1);
	room.Drop(heap[0], {-5, -3});
	CHECK(room.On("SandBowl/BowlPlace").empty());
	room.child.Drag(heap[0], "SandBowl/BowlPlace"); // back again
	room.Take("SandBag"), room.Carry({0, -1.6f});
	room.world.Run(2);
	room.Carry({5, -1}), room.Release();
	CHECK(room.On("SandBowl/BowlPlace") == heap);
	room.Drop(heap[0], {-5, -3});
	room.Take("SandBag"), room.Carry({0, -1.6f});
	room.world.Run(2);
	CHECK(room.On("SandBowl/BowlPlace").size() == 1);
	room.Release();
}

TEST_CASE("a mould takes one heap and turns it out") {
	Room room(Toy("MouldFlower", "[0, -3.4]") + "," + Heap("One", "[3, -3.5]") + "," + Heap("Two", "[5, -3.5]"));
	room.child.Tap("MouldFlower"); // nothing in it yet
	room.child.Drag("One", "MouldFlower/MouldPlace");
	room.world.Run(1);
	CHECK(HasSand(room, "MouldFlower"));
	CHECK(room["One"].IsInTrash());
	room.child.Drag("Two", "MouldFlower/MouldPlace");
	room.world.Run(1);
	CHECK(!room["Two"].IsInTrash());
	size_t before = room.On("FloorSurface").size();
	room.child.Tap("MouldFlower");
	room.world.Run(1.5f);
	CHECK(!HasSand(room, "MouldFlower"));
	CHECK(room.On("FloorSurface").size() == before + 1);
	room.child.Drag("MouldFlower", "Two"); // pressed onto it
	CHECK(HasSand(room, "MouldFlower"));
	CHECK(room["Two"].IsInTrash());
}

TEST_CASE("heap, shovel, bucket, castle") {
	Room room(Toy("SandShovel", "[-4, -3]") + "," + Toy("BucketCastle", "[0, -3.2]") + "," + Heap("One", "[4, -3.5]") +
		"," + Heap("Two", "[6, -3.5]"));
	room.Drop("BucketCastle", {0, -3});
	room.Drop("SandShovel", {4, -3.2f});
	CHECK(HasSand(room, "SandShovel"));
	CHECK(room["One"].IsInTrash());
	room.Drop("SandShovel", {6, -3.2f}); // full: the second heap stays
	CHECK(!room["Two"].IsInTrash());
	room.Drop("SandShovel", {0, -2.8f});
	CHECK(HasSand(room, "BucketCastle"));
	CHECK(!HasSand(room, "SandShovel"));
	room.Drop("SandShovel", {-6, -3});
	room.Drop("Two", {6, -3.6f});
	size_t before = room.On("FloorSurface").size();
	room.child.Tap("BucketCastle");
	room.child.Tap("BucketCastle"); // one castle all the same
	room.world.Run(4);
	CHECK(!HasSand(room, "BucketCastle"));
	CHECK(room.On("FloorSurface").size() == before + 1);
	CHECK(room.On("FloorSurface").back() == "Two"); // nearer than the castle
	room.Drop("BucketCastle", {6, -3.2f});          // can be carried again, and scoops by itself
	CHECK(HasSand(room, "BucketCastle"));
	room.Drop("BucketCastle", {0, -3.2f}); // before the first castle, which stays
	room.child.Tap("BucketCastle");
	room.world.Run(4);
	CHECK(room.On("FloorSurface").size() == before + 1); // the heap is used up
}

TEST_CASE("a bucket that was being turned over can be carried on the next visit, and stands beside its castle") {
	Room room("");
	room.Enter("natural2");
	room.child.Drag("nt2SandBucket", "nt2SandHill");
	room.world.Run(1);
	room.child.Tap("nt2SandBucket");
	auto isDraggable = [&] { return room["nt2SandBucket"].GetFblComponent<FblDraggable>()->IsActive(); };
	room.world.Run(1.7f);
	REQUIRE_FALSE(isDraggable());
	float castle = room["nt2SandBucket"].RootTransform().X();
	room.Leave();
	room.Enter("natural2");
	CHECK(isDraggable());
	CHECK(room["nt2SandBucket"].RootTransform().X() > castle + 1);
}

TEST_CASE("the monster has the colour of deep water and bobs there, and nowhere else") {
	Room room(Toy("LagoonPond", "[0, -3]") + "," + Toy("MonsterToy", "[7, -3]"));
	auto& picture = *room.world.Find("MonsterToy/Parts/Picture")->Get<SpriteRenderer>();
	auto bobs = [&] {
		float lowest = 99, highest = -99;
		for (int i = 0; i < 30; i++) {
			room.world.Run(0.1f);
			float y = picture.Object().LocalPosition().y;
			lowest = std::min(lowest, y), highest = std::max(highest, y);
		}
		return highest - lowest > 0.05f;
	};
	auto isWet = [&] { return picture.material && picture.material->kind == Material::DeepWater; };
	CHECK(!isWet());
	CHECK(!bobs());
	room.child.Drag("MonsterToy", "LagoonPond/DeepWaterPlaceColliderPart", PlayScript::End::OwnMiddle);
	CHECK(room["MonsterToy"].Object().Parent()->name == "DeepWaterPlaceColliderPart");
	CHECK(isWet());
	CHECK(bobs());
	room.Drop("MonsterToy", {7, -3});
	CHECK(!isWet());
	CHECK(!bobs());
}

TEST_CASE("what finds no room in the boat floats in front of it, where a finger gets it") {
	Room room(R"({ "name": "LagoonPond", "like": "Prefabs/Objects/Playground/LagoonPond", "at": [0, -3], "children": [
		{ "name": "Water", "children": [{ "name": "RowingBoat", "like": "Prefabs/Objects/Playground/RowingBoat" }] } ] },)" +
		Thing("Ball", "[7, -3.7]") + "," + Thing("Cup", "[-7, -3.7]"));
	room.child.Drag("Ball", "RowingBoat/ChairPlaceColliderPartForAll", PlayScript::End::OwnMiddle);
	room.child.Drag("Cup", "LagoonPond/Water", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(room.On("Water") == List{"RowingBoat", "Cup"});
	room.child.Drag("Cup", "200,650");
	CHECK(room.On("FloorSurface") == List{"Cup"});
}

} // namespace SandTest
