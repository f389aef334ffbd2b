// Playing shop: money, goods and what the machines give for them.

#include "engine/draw.h"
#include "engine/resources.h"
#include "props/home/gift_box.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/colliders.h"
#include "tests/support/room.h"

namespace MarketTest {
using namespace RoomTest;

std::string Market(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Market/)" + name + R"(", "at": )" + at + more +
		" }";
}
std::string Food(const std::string& name, const std::string& at) {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Foods/)" + name + R"(", "at": )" + at + " }";
}
bool IsShown(Room& room, const std::string& path) { return room.world.Find(path)->IsSelfActive(); }
SceneObject* ParentOf(Room& room, const std::string& thing) { return room[thing].Object().Parent(); }
FblGiftBox* BoxOn(Room& room, const std::string& place) {
	List held = room.On(place);
	return held.size() == 1 ? room[held[0]].GetFblComponent<FblGiftBox>() : nullptr;
}

TEST_CASE("the pig blinks, pays one piece at a time, and nothing once it's empty") {
	Room room(Market("CashPig", "[0, -2]", R"(, "children": [{ "name": "Stock", "children": [
		{ "name": "CoinSilver", "active": false }, { "name": "CoinGold", "active": false } ] }])"));
	size_t stock = room.world.Find("CashPig/Stock")->ChildCount();
	room.child.Tap("CashPig/Parts");
	room.child.Tap("CashPig/Parts"); // while it blinks
	room.world.Run(1);
	CHECK(room.On("CashPig/Tray").size() == 1);
	for (size_t i = 0; i < stock + 1; i++) room.child.Tap("CashPig/Parts"), room.world.Run(0.6f);
	CHECK(room.world.Find("CashPig/Stock")->ChildCount() == 0);
	CHECK(room.On("FloorSurface").size() + room.On("CashPig/Tray").size() == stock);
}

TEST_CASE("a coin switches the penguin on, a fruit brings its drink, and the row goes dark with the last one") {
	Room room(Market("DrinksPenguin", "[0, 0]") + "," + Market("CoinGold", "[-5, -3.8]") + "," +
		Market("CoinSilver", "[5, -3.8]"));
	auto order = [&](const char* button) {
		room.child.Tap(std::string("DrinksPenguin/") + button);
		room.world.Run(0.5f);
		List out = room.On("FloorSurface"); // what was on the tray hops off for the next
		std::erase(out, "CoinSilver");
		return room.On("DrinksPenguin/Tray").size() + out.size();
	};
	CHECK(order("TapAreaDrink1") == 0); // it's off
	room.child.Drag("CoinGold", "GachaCoinPlaceCollider");
	room.child.Drag("CoinSilver", "GachaCoinPlaceCollider"); // it's on already
	room.world.Run(1);
	CHECK(room["CoinGold"].Trashed);
	CHECK_FALSE(room["CoinSilver"].Trashed);
	for (size_t drinks = 1; drinks <= 3; drinks++) {
		CHECK(order("TapAreaDrink1") == drinks);
		CHECK(IsShown(room, "DrinksPenguin/Parts/Row1") == (drinks < 3));
		room.child.Tap("DrinksPenguin/Parts/Wing/TapAreaOn");
	}
	CHECK(order("TapAreaDrink1") == 3);
	CHECK(order("TapAreaDrink2") == 3); // an empty row switches it off, too
}

TEST_CASE("the belt brings one thing after another to the scanner, and waits while one lies there") {
	Room room(Market("Checkout", "[0, -2]") + "," + Food("Apple", "[-6, -3.8]") + "," + Food("Pear", "[6, -3.8]") +
		"," + Market("ShoppingBasket", "[8, -3.8]"));
	SceneObject *belt = room.world.Find("Checkout/Belt"), *scanner = room.world.Find("Checkout/Scanner");
	room.Drop("Apple", {3.5f, -0.5f});
	CHECK(ParentOf(room, "Apple") == belt);
	CHECK(room.Sfx().IsSoundPlaying("conveyor"));
	room.Drop("Pear", {4, -0.5f});
	room.world.Run(0.5f); // the belt's sound begins anew
	room.Sounds();
	room.world.Run(5);
	CHECK(ParentOf(room, "Apple") == scanner);
	CHECK(room["Apple"].RootTransform().LocalPos().x == doctest::Approx(0));
	CHECK(ParentOf(room, "Pear") == belt);
	CHECK(room.Sounds() == "scan");
	CHECK_FALSE(room.Sfx().IsSoundPlaying("conveyor"));

	room.Drop("Apple", {-6, -3.8f});
	room.world.Run(1);
	CHECK(ParentOf(room, "Pear") == scanner);
	room.Drop("Apple", {-1.4f, 0}); // the pear makes room for it
	room.world.Run(1);
	CHECK(ParentOf(room, "Apple") == scanner);
	CHECK(ParentOf(room, "Pear") == belt);
	room.Drop("Apple", {-6, -3.8f});
	room.world.Run(4);
	CHECK(ParentOf(room, "Pear") == scanner);
	room.Drop("Pear", {6, -3.8f});
	CHECK(room.Sfx().IsSoundPlaying("conveyor"));

	room.Drop("ShoppingBasket", {3, 0});
	room.world.Run(0.5f);
	auto isOpen = [&] { return room["ShoppingBasket"].GetFblComponent<FblPlaceCollider>()->IsAccessible(); };
	CHECK_FALSE(isOpen());
	room.Drop("ShoppingBasket", {7, -3.8f});
	CHECK(isOpen());
	CHECK(room.Sfx().IsSoundPlaying("conveyor"));
}

TEST_CASE("a belt that stands at first shows it") {
	Room room(Market("Checkout", "[0, -2]",
		R"(, "FblCashierConveyor": { "m_turnOffTween": ["tw_stand"] },
		"Moves": { "id": "tw_stand", "part": "Till", "angle": [[0.1, 20]] },
		"children": [{ "name": "Scanner", "children": [)" +
			Food("Apple", "[0, 0.5]") + "] }]"));
	room.world.Run(0.2f);
	CHECK(room.world.Find("Checkout/Till")->LocalAngle() == doctest::Approx(20));
}

TEST_CASE("what is let go in front of a table's broad front lies on its top") {
	for (std::string top :
		{"GiftTable/TableTop", "GiftCart/TableTop", "MixingTable/MixingTop", "DrinksCooler/CoolerTop"}) {
		std::string table = top.substr(0, top.find('/'));
		CAPTURE(table);
		Room room(Market(table, "[0, -3]") + "," + Food("Apple", "[-6, -3.8]"));
		room.Drop("Apple", {0, -3});
		room.world.Run(1);
		CHECK(room.On(top) == List{"Apple"});
	}
}

TEST_CASE("what falls from high above comes down on the table that stands on the floor") {
	Room room(R"({ "name": "Ground", "Fixture": { "visible": false }, "Surfaces": { "parts": [
		{ "name": "GroundFloor", "at": [0, -4], "size": [30, 3], "m_isBottomScreenBorder": true } ] }, "children": [
		{ "name": "GroundFloor", "children": [)" +
		Market("MixingTable", "[0, -0.4]") + "] }] }," + Food("Apple", "[-6, -3.8]"));
	room.Drop("Apple", {0, 3});
	room.world.Run(2);
	CHECK(room.On("MixingTable/MixingTop") == List{"Apple"});
}

TEST_CASE("what the cooler gives stands side by side on it") {
	Room room(Market("DrinksCooler", "[0, -2]"));
	for (int i = 0; i < 3; i++) room.child.Tap("DrinksCooler/Parts/Window"), room.world.Run(1.5f);
	List glasses = room.On("DrinksCooler/CoolerTop");
	REQUIRE(glasses.size() == 3);
	std::vector<float> at;
	for (auto& glass : glasses) at.push_back(room[glass].RootTransform().LocalPos().x);
	std::ranges::sort(at);
	CHECK(at[1] - at[0] > 0.35f);
	CHECK(at[2] - at[1] > 0.35f);
}

TEST_CASE("the scale weighs and packs food, only weighs what is packed, and takes nothing else") {
	Room room(Market("WrappingScale", "[0, -2]") + "," + Food("Apple", "[-6, -3.8]") + "," +
		Market("TinyCar", "[-4, -3.8]") + "," + Market("GiftHearts", "[5, -3.6]") + "," +
		Market("CapsuleSky", "[7, -3.8]"));
	Text& display = *room.world.Find("WrappingScale/Parts/Display")->Get<Text>();
	CHECK(display.text == "0.0");
	for (const char* thing : {"TinyCar", "CapsuleSky"}) {
		room.Drop(thing, {0, 0});
		room.world.Run(1);
		CHECK(room.On("WrappingScale/Plate").empty());
	}
	room.Drop("Apple", {0, 0});
	room.world.Run(2);
	REQUIRE(BoxOn(room, "WrappingScale/Plate"));
	CHECK(BoxOn(room, "WrappingScale/Plate")->m_giftID == "bag");
	CHECK(room["Apple"].Object().IsBelow(BoxOn(room, "WrappingScale/Plate")->Object()));
	CHECK(std::stof(display.text) >= 20);
	room.Drop(room.On("WrappingScale/Plate")[0], {8, -3});
	room.world.Run(1);
	CHECK(display.text == "0.0");
	room.Drop("GiftHearts", {0, 0});
	room.world.Run(1.5f);
	CHECK(room.On("WrappingScale/Plate") == List{"GiftHearts"});
	CHECK(std::stof(display.text) >= 20);
}

TEST_CASE("what was packed hops off beside the scale, not behind the next bag") {
	Room room(Market("WrappingScale", "[0, -2]") + "," + Food("Apple", "[-6, -3.8]") + "," + Food("Pear", "[5, -3.8]") +
		"," + Food("Orange", "[7, -3.8]"));
	std::vector<FblObject*> bags;
	for (const char* food : {"Apple", "Pear", "Orange"}) {
		room.Drop(food, {0, 0});
		room.world.Run(3);
		for (FblObject* bag : bags)
			CHECK(std::abs(bag->RootTransform().X()) > 1.4f + bag->Parts().Size().x / 2 - 0.01f);
		REQUIRE(BoxOn(room, "WrappingScale/Plate"));
		bags.push_back(BoxOn(room, "WrappingScale/Plate")->Owner());
	}
}

TEST_CASE("a thing and a paper make a present of the newest paper, and the older one stays for the next") {
	Room room(Market("GiftTable", "[0, -2]") + "," + Market("PaperDots", "[-6, -3.8]") + "," +
		Market("PaperWaves", "[-4, -3.8]") + "," + Market("PaperHearts", "[-7.5, -3.8]") + "," +
		Market("TinyCar", "[4, -3.8]") + "," + Food("Apple", "[5.5, -3.8]"));
	room.Drop("PaperDots", {-1.5f, 0}), room.Drop("PaperWaves", {1.5f, 0});
	room.world.Run(1);
	for (const char* thing : {"TinyCar", "Apple"}) room.Drop(thing, {0, 0.3f}), room.world.Run(2);
	CHECK(room["PaperDots"].Trashed);
	CHECK(room["PaperWaves"].Trashed);
	List presents = room.On("GiftTable/TableTop");
	REQUIRE(presents.size() == 2);
	for (auto& [thing, kind] : {std::pair{"TinyCar", "waves"}, std::pair{"Apple", "dots"}}) {
		auto* box = room[thing].Object().Parent()->GetAbove<FblGiftBox>();
		REQUIRE(box);
		CHECK(box->m_giftID == kind);
	}

	room.Drop("PaperHearts", {0, 0.3f}), room.world.Run(1);
	room.child.Tap(presents[0]);
	room.world.Run(2);
	CHECK_FALSE(room["PaperHearts"].Trashed); // what was in it isn't wrapped again
}

TEST_CASE("the gift cart wraps only what is marked, and forgets what was taken off") {
	Room room(Market("GiftCart", "[0, -2]") + "," + Market("PaperDots", "[-6, -3.8]") + "," +
		Market("SweetHeart", "[4, -3.8]") + "," + Food("Apple", "[5.5, -3.8]"));
	room.Drop("SweetHeart", {-1, 0}), room.world.Run(1);
	room.Drop("SweetHeart", {4, -3.8f}), room.world.Run(1);
	room.Drop("Apple", {1, 0}), room.world.Run(1);
	room.Drop("PaperDots", {0, 0}), room.world.Run(1);
	CHECK(room.On("GiftCart/TableTop").size() == 2);
	room.Drop("SweetHeart", {-1, 0.5f}), room.world.Run(1);
	CHECK(room["PaperDots"].Trashed);
	CHECK(room["SweetHeart"].Object().GetAbove<FblGiftBox>());
}

TEST_CASE("the bear eats a coin and shows a sweet until it's taken; without sweets it shuts again") {
	Room room(Market("CandyBear", "[0, 0]", R"(, "FblCandyBear": { "m_pool": "Belly" })") + "," +
		Market("CoinGold", "[-5, -3.8]") + "," + Market("CoinSilver", "[5, -3.8]"));
	auto& lid = *room.world.Find("CandyBear/BellyLid")->Get<SpriteRenderer>();
	room.child.Drag("CoinGold", "CoinPlaceCollider");
	room.world.Run(0.9f);
	CHECK(room["CoinGold"].Trashed);
	CHECK(lid.color.a < 1);
	room.world.Run(2);
	CHECK(lid.color.a == 1);
	room.child.Drag("CoinSilver", "CoinPlaceCollider");
	room.world.Run(1);
	CHECK(room["CoinSilver"].Trashed);
}

TEST_CASE("the sweets machines give one thing at a time") {
	Room room(Market("SweetsGlobe", "[-5, 0]") + "," + Market("CapsuleHen", "[0, 0]") + "," +
		Market("CandyBear", "[5, 0]") + "," + Market("CoinGold", "[-3, -3.8]") + "," +
		Market("CoinSilver", "[3, -3.8]"));
	room.child.Tap("SweetsGlobe"), room.child.Tap("SweetsGlobe");
	room.world.Run(2);
	CHECK(room.On("SweetsGlobe/Tray").size() == 1);

	room.child.Tap("CapsuleHen/Knob/TapArea"), room.child.Tap("CapsuleHen/Knob/TapArea");
	room.world.Run(1.5f);
	REQUIRE(room.On("CapsuleHen/Nest").size() == 1);
	std::string capsule = room.On("CapsuleHen/Nest")[0];
	room.child.Tap(capsule);
	CHECK_FALSE(room[capsule].Trashed); // it opens outside
	room.Drop(capsule, {1, -3.5f});
	room.world.Run(1);
	room.child.Tap(capsule);
	CHECK(room[capsule].Trashed);
	room.child.Tap("CapsuleHen/Knob/TapArea");
	room.world.Run(1.5f);
	CHECK(room.On("CapsuleHen/Nest").size() == 1);

	room.child.Drag("CoinGold", "CoinPlaceCollider");
	room.world.Run(1.5f);
	REQUIRE(room.On("CandyBear/Belly").size() == 1);
	room.child.Drag("CoinSilver", "CoinPlaceCollider");
	room.world.Run(1.5f);
	CHECK_FALSE(room["CoinSilver"].Trashed); // a sweet is waiting
	room.Drop(room.On("CandyBear/Belly")[0], {7, -3.5f});
	room.world.Run(1);
	CHECK(room.world.Find("CandyBear/BellyLid")->Get<SpriteRenderer>()->color.a == 1);
}

TEST_CASE("the boat brings what its picture shows, and the belt takes it and other food to the water") {
	Room room(Market("FishBoat", "[0, 0]") + "," + Food("Apple", "[-6, -3.8]") + "," + Market("TinyCar", "[6, -3.8]"));
	auto preview = [&] { return room.world.Find("FishBoat/Parts/Preview")->Get<SpriteRenderer>()->sprite->path; };
	std::string first = preview();
	room.child.Tap("FishBoat/Left");
	CHECK(preview() == "Sprites/Market/shrimp"); // the last one
	room.child.Tap("FishBoat/Right");
	CHECK(preview() == first);

	room.child.Tap("FishBoat/Lever/TapArea"), room.child.Tap("FishBoat/Lever/TapArea");
	room.world.Run(1);
	REQUIRE(room.On("FishBoat/Belt").size() == 1);
	std::string crab = room.On("FishBoat/Belt")[0];
	room.Drop("TinyCar", {-1.2f, 0.5f});
	room.world.Run(0.5f);
	CHECK(room.On("FishBoat/Belt").size() == 1);
	room.Drop("Apple", {-1, 0.5f});
	room.world.Run(6);
	CHECK(room.On("FishBoat/Basin").size() == 2);
	CHECK(IsShown(room, "FishBoat/Bubbles"));
	for (const std::string& piece : {crab, std::string("Apple")}) room.Drop(piece, {6, -3.5f});
	room.world.Run(0.5f);
	CHECK_FALSE(IsShown(room, "FishBoat/Bubbles"));
}

TEST_CASE("who leaves in the middle of it finds everything tomorrow") {
	Room room("");
	AddTextResource("Locations/natural5",
		R"({ "children": [
		{ "name": "TapAreaCameraMover", "BoxCollider2D": { "size": [40, 12] } },
		{ "name": "GameplayGroup", "children": [
			{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
				{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] } },)" +
			Market("CashPig", "[-7, -2]") + "," + Market("WrappingScale", "[-3, -2]") + "," +
			Market("FishBoat", "[2, 1]") + "," + Market("DrinksPenguin", "[8, 0]") + "," + Food("Apple", "[-3, -3.8]") +
			"," + Food("Pear", "[0, -3.8]") + "," +
			R"({ "name": "MyCoin", "like": "Prefabs/Objects/Market/CoinGold", "at": [5, -3.8] })" + "] } ] }");
	room.Enter("natural5");
	room.child.Tap("nt5CashPig/Parts/Coin");
	room.child.Drag("nt5Pear", "FishBoat/Belt", PlayScript::End::OwnFoot);
	for (int i = 0; i < 100 && room.On("FishBoat/Basin").empty(); i++) room.world.Run(0.1f);
	room.child.Drag("nt5Apple", "nt5WrappingScale/Plate", PlayScript::End::OwnFoot);
	room.child.Drag("nt5MyCoin", "GachaCoinPlaceCollider");
	room.Leave();

	room.Enter("natural5");
	room.world.Run(1);
	CHECK(BoxOn(room, "nt5WrappingScale/Plate"));
	CHECK(room["nt5Apple"].Object().GetAbove<FblGiftBox>());
	CHECK(room.On("FishBoat/Basin") == List{"nt5Pear"});
	CHECK(ParentOf(room, "nt5MyCoin")->name == "GameplayGroup"); // eaten, and home again
	CHECK(room.On("nt5CashPig/Tray").size() == 1);
	room.child.Tap("DrinksPenguin/TapAreaDrink3"); // it's still on
	room.world.Run(1);
	CHECK(room.On("DrinksPenguin/Tray").size() == 1);
}

} // namespace MarketTest
