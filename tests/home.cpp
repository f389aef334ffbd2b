// A day in the family home: what its things do, and how they are found again.

#include "engine/clock.h"
#include "engine/particles.h"
#include "engine/resources.h"
#include "framework/bgm_manager.h"
#include "props/home/door.h"
#include "props/home/garbage_filter.h"
#include "props/home/gift_box.h"
#include "props/home/safe_box.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/bgm_controller.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

namespace HomeTest {
using namespace RoomTest;

std::string Home(const std::string& name, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Home/)" + name + R"(" )" + more + " }";
}

std::string Shown(Room& room, const std::string& part) {
	return room.world.Find(part)->Get<SpriteRenderer>()->sprite->path;
}

TEST_CASE("the television goes through its channels, one sound at a time; the remote control does the same") {
	Room room(Home("Tv") + "," + Home("RemoteControl", R"(, "at": [5, -3])"));
	auto channels = [&] {
		std::string heardNow;
		for (std::string sound : {"tv1", "tv2", "tv3"})
			if (room.Sfx().IsSoundPlaying(sound)) heardNow += sound;
		return heardNow;
	};
	std::string found = channels();
	for (std::string thing : {"Tv", "RemoteControl", "Tv", "RemoteControl"}) {
		room.child.Tap(thing);
		room.world.Run(0.1f);
		found += " " + channels();
	}
	CHECK(found == "tv1 tv2 tv3  tv1");
	CHECK(room["Tv"].Object().Find("Parts/Screen")->IsActive());
}

TEST_CASE("a lamp is heard going on, not off") {
	Room room(Home("FloorLamp"));
	room.Sounds();
	room.child.Run("tap FloorLamp\n wait 0.2\n tap FloorLamp\n wait 0.2");
	CHECK(room.Sounds() == "tap_light");
}

TEST_CASE("the radios of a place go through the music, and are deaf while a piece fades") {
	Room room(Home("Radio"));
	auto& bgm = *KesEngine::Instance()->GetSystem<AudioSystem>()->GetManager<BgmManager>();
	auto* notes = room["Radio"].Object().GetBelow<ParticleSystem>();
	List pieces;
	for (int tap = 0; tap < 5; tap++) {
		room.child.Tap("Radio");
		if (room.Game().GetBGMController().Transition()) room.child.Tap("Radio");
		room.world.Run(1.5f);
		pieces.push_back(bgm.CurrentBGM() + (notes->IsPlaying() ? " with notes" : ""));
	}
	CHECK(pieces == List{"radio1 with notes", "radio2 with notes", "radio3 with notes", "", "radio1 with notes"});

	// Another one is brought in when the music is off.
	for (int tap = 0; tap < 3; tap++) room.child.Tap("Radio"), room.world.Run(1.5f);
	notes->Play();
	room["Radio"].GetFblComponent<IOnExitCharPanel>()->OnExitCharPanel();
	CHECK_FALSE(notes->IsPlaying());
}

TEST_CASE("the telephone rings once at a time, again and again") {
	Room room(R"({ "name": "Telephone", "like": "Prefabs/Objects/Playroom/Telephone" })");
	room.Sounds();
	room.child.Tap("Telephone");
	room.child.Tap("Telephone");
	CHECK(room.Sounds() == "phone");
	room.world.Run(4);
	room.child.Tap("Telephone");
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "phone");
}

TEST_CASE("clocks show the time of the device") {
	Room room(
		R"({ "name": "Clock", "Fixture": { "visible": false }, "FblClock": { "m_hour": "Hour", "m_minute": "Minute", "m_hoursOffset": 3, "m_minutesOffset": 30 },
		"children": [{ "name": "Hour" }, { "name": "Minute" }] },
		{ "name": "Digital", "Fixture": { "visible": false }, "FblClock": { "m_text": "Digits", "m_hoursOffset": 3 }, "children": [{ "name": "Digits", "Text": {} }] })");
	auto angle = [&](const char* hand) { return std::remainder(room.world.Find(hand)->LocalAngle(), 360.0f); };
	REQUIRE(LocalTime().hour == 10);
	CHECK(angle("Clock/Hour") == doctest::Approx(-45)); // half past one
	CHECK(std::fabs(angle("Clock/Minute")) == doctest::Approx(180));
	CHECK(room.world.Find("Digital/Digits")->Get<Text>()->text == "10:00");
	room.world.Run(61);
	CHECK(room.world.Find("Digital/Digits")->Get<Text>()->text == "10:01");
}

TEST_CASE("a book is open for as long as a hand holds it") {
	Room room(
		R"({ "name": "Hand", "at": [3, 0], "Fixture": { "visible": false }, "Places": { "parts": [{ "name": "HandLeftCollider" }] } },
		{ "name": "Book", "at": [0, -3.6], "Movable": { "picture": "Sprites/Home/album", "type": ["Toy"] },
		  "FblBook": { "m_mainRenderer": "Parts/Picture", "m_openSprite": "Sprites/Home/album-open" } })");
	room.child.Drag("Book", "HandLeftCollider", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(Shown(room, "Book/Parts/Picture") == "Sprites/Home/album-open");
	room.child.Drag("Book", "FloorSurface");
	room.world.Run(1);
	CHECK(Shown(room, "Book/Parts/Picture") == "Sprites/Home/album");
}

TEST_CASE("a tap opens and shuts a book, too, but in a bag it is meant for the bag") {
	Room room(
		R"({ "name": "Hand", "at": [3, 0], "Fixture": { "visible": false }, "Places": { "parts": [{ "name": "HandLeftCollider" }] } },
		{ "name": "Bag", "like": "Prefabs/Objects/Airport/SportsBag", "at": [-3, -3.6] },
		{ "name": "Book", "at": [0, -3.6], "Movable": { "picture": "Sprites/Playroom/book", "type": ["Toy"] },
		  "Pages": { "open": "Sprites/Playroom/book-open" }, "FblBook": {} })");
	auto isOpen = [&](const std::string& thing) { return room.world.Find(thing + "/Open")->IsSelfActive(); };
	auto tap = [&](const std::string& thing) { room.child.Tap(thing), room.world.Run(1); };
	auto bring = [&](const std::string& place) { room.child.Drag("Book", place), room.world.Run(1); };
	tap("Book");
	CHECK(isOpen("Book"));
	tap("Book");
	CHECK_FALSE(isOpen("Book"));
	bring("HandLeftCollider");
	CHECK(isOpen("Book"));
	tap("Book");
	CHECK_FALSE(isOpen("Book"));
	tap("Book");
	bring("FloorSurface");
	CHECK_FALSE(isOpen("Book"));
	tap("Bag");
	bring("Bag/InsideSurfaceCol");
	REQUIRE(room.On("Inside") == List{"Book"});
	tap("Book");
	CHECK_FALSE(isOpen("Book"));
	CHECK_FALSE(isOpen("Bag"));
}

TEST_CASE("an open book covers no neighbour on a shelf, and is as wet as it was when it floats") {
	auto book = [](const std::string& name, const std::string& at) {
		return R"({ "name": ")" + name + R"(", "at": )" + at + R"(,
			"Movable": { "picture": "Sprites/Playroom/book", "type": ["Toy"] }, "Pages": { "open": "Sprites/Playroom/book-open" } })";
	};
	Room room(R"({ "name": "Shelf", "at": [-5, -2], "Fixture": { "visible": false },
		  "Surfaces": { "parts": [{ "name": "Board", "size": [4, 0.1] }] }, "children": [{ "name": "Board", "children": [)" +
		Thing("Ball", "[-0.8, 0.4]") + "," + book("Book", "[0, 0.6]") + R"(] }] },
		{ "name": "WaterTable", "like": "Prefabs/Objects/Playroom/WaterTable", "at": [3, -2] },)" +
		book("Wet", "[3, 1]"));
	auto back = [&](const std::string& name) { return room.world.Find(name + "/Open/Back")->Get<SpriteRenderer>(); };
	room.child.Tap("Book");
	REQUIRE(back("Book")->Object().IsActive());
	auto isCovered = [&] { return !room["Ball"].Parts().Sprites().front()->IsInFrontOf(room["Book"].Object()); };
	CHECK_FALSE(isCovered());
	room.Drop("Book", {0, -3.6f});
	room.Drop("Book", {-5, -1});
	REQUIRE(room.On("Board").size() == 2);
	CHECK_FALSE(isCovered());

	room.Drop("Wet", {2.5f, 0});
	REQUIRE(room.On("Water") == List{"Wet"});
	room.child.Tap("Wet");
	auto shutSide = room["Wet"].Parts().Sprites().front();
	CHECK(back("Wet")->material == shutSide->material);
	room.Drop("Wet", {0, -3});
	CHECK(back("Wet")->material == shutSide->material);
}

TEST_CASE("the tree wears one decoration; taps while it changes are ignored") {
	Room room(Home("Tree"));
	auto worn = [&] {
		List found;
		for (const char* name : {"Baubles", "Candles", "Sweets"})
			if (room.world.Find(std::string("Tree/Parts/") + name)->Get<SpriteRenderer>()->color.a > 0.5f)
				found.push_back(name);
		return found;
	};
	CHECK(worn() == List{"Baubles"});
	for (const char* next : {"Candles", "Sweets", "Baubles"}) {
		room.child.Tap("Tree");
		room.child.Tap("Tree");
		room.world.Run(1);
		CHECK(worn() == List{next});
	}
}

TEST_CASE("the home's things are found as they were left, the cuckoo even in the middle of its call") {
	Room room("");
	AddTextResource("Locations/natural4",
		R"({ "children": [ { "name": "GameplayGroup", "children": [
		{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] } }, )" +
			Home("CuckooClock", R"(, "at": [-6, 2])") + "," + Home("Tree", R"(, "at": [5, 0])") + "," +
			Home("WideWindow", R"(, "at": [0, 3], "FblTapToggleTween": { "m_alike": ["RoundWindow"] })") + "," +
			Home("RoundWindow", R"(, "at": [0, -1], "FblTapToggleTween": { "m_alike": ["WideWindow"] })") + "," +
			Home("PartyCake", R"(, "at": [-2, -3])") + "] } ] }");
	auto isNight = [&](const char* window) {
		return room.world.Find(std::string(window) + "/Parts/Night")->Get<SpriteRenderer>()->color.a > 0.5f;
	};
	room.Enter("natural4");
	for (const char* thing : {"Tree", "WideWindow", "nt4PartyCake"}) room.child.Tap(thing);
	room.world.Run(1);
	room.child.Tap("CuckooClock");
	room.Leave();
	room.Enter("natural4");
	CHECK((isNight("WideWindow") && isNight("RoundWindow")));
	CHECK(room.world.Find("Tree/Parts/Candles")->Get<SpriteRenderer>()->color.a == 1);
	CHECK(room.world.Find("nt4PartyCake/Parts/Wick/Flames")->Get<SpriteRenderer>()->color.a == 0);
	room.Sounds();
	room.child.Tap("CuckooClock");
	room.world.Run(0.1f);
	CHECK(room.Sounds().starts_with("cling"));
	room.child.Tap("RoundWindow");
	room.world.Run(1);
	CHECK_FALSE((isNight("WideWindow") || isNight("RoundWindow")));
}

// ---- Bathroom and beds

std::string HomeAt(const std::string& name, const std::string& at) { return Home(name, R"(, "at": )" + at); }

int SoundingNow(Room& room, const char* clip) {
	int count = 0;
	for (auto* source : room.Sfx().Object().GetAllBelow<AudioSource>())
		count += source->IsPlaying() && source->clip && source->clip->name == clip;
	return count;
}

TEST_CASE("each water is heard for itself, and still runs on the next visit") {
	Room room("");
	AddTextResource("Locations/natural4",
		R"({ "children": [ { "name": "GameplayGroup", "children": [
		{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] } }, )" +
			HomeAt("Shower", "[-4, 1]") + "," + HomeAt("Faucet", "[0, 1]") + "," + HomeAt("Fountain", "[4, -2.8]") +
			"] } ] }");
	room.Enter("natural4");
	for (const char* water : {"Shower", "Faucet", "nt4Fountain"}) room.child.Tap(water);
	room.world.Run(1);
	CHECK(SoundingNow(room, "bath_shower") == 2);
	CHECK(SoundingNow(room, "sink") == 1);
	room.child.Tap("Shower");
	room.world.Run(1);
	CHECK(SoundingNow(room, "bath_shower") == 1);
	room.Leave();
	room.Enter("natural4");
	room.world.Run(1);
	CHECK(SoundingNow(room, "bath_shower") == 1);
	CHECK(SoundingNow(room, "sink") == 1);
	CHECK(room["Faucet"].Object().Find("Parts/Water")->LocalScale().y > 0);
	CHECK(room["Shower"].Object().Find("Parts/Water")->LocalScale().y == 0);
	CHECK(room["nt4Fountain"].Object().Find("Parts/Water")->Get<SpriteRenderer>()->color.a == 1);
}

TEST_CASE("what stands on the basin in front of the faucet is taken, and opens no water") {
	Room room(HomeAt("Basin", "[0, -2]") + "," + Thing("Ball", "[-6, -3.7]"));
	room.child.Drag("Ball", "Faucet", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	REQUIRE(room["Ball"].Object().Parent()->name == "BasinRim");
	Vector2 middle = room.OnScreen(room["Ball"].Object().Position().XY());
	CHECK(Distance(room.child.WhereIs("Ball"), middle) < 8);
}

TEST_CASE("a fan runs down when it's off, and is silent in the bin while another one hums") {
	Room room(HomeAt("Fan", "[0, -2.2]") + "," +
		R"({ "name": "Other", "like": "Prefabs/Objects/Home/Fan", "at": [4, -2.2] },)" +
		HomeAt("KitchenBin", "[-4, -3.4]"));
	SceneObject& blades = *room["Fan"].Object().Find("Parts/Blades");
	room.child.Tap("Fan");
	room.child.Tap("Other");
	room.world.Run(4);
	CHECK(SoundingNow(room, "fan") == 2);
	room.child.Tap("Fan");
	CHECK(SoundingNow(room, "fan") == 1);
	float angle = blades.LocalAngle();
	room.world.Run(0.5f);
	CHECK(blades.LocalAngle() != angle);
	room.world.Run(1);
	angle = blades.LocalAngle();
	room.world.Run(0.5f);
	CHECK(blades.LocalAngle() == angle);
	room.child.Tap("Fan");
	room.child.Drag("Fan", "KitchenBin/GarbageColliderPart", PlayScript::End::OwnMiddle);
	room.world.Run(1.5f);
	CHECK(room["Fan"].Trashed);
	CHECK(SoundingNow(room, "fan") == 1);
}

TEST_CASE("bins sort") {
	Room room(HomeAt("SortingBin", "[0, -3]") + "," + R"(
		{ "name": "KitchenBin", "like": "Prefabs/Objects/Home/KitchenBin", "at": [3, -3],
		  "FblFilterableGarbage": { "m_notAllowed": ["paper", "food"] } },
		{ "name": "Paper", "Movable": {}, "FblGarbageFilter": { "m_garbageID": "PAPER" } },
		{ "name": "Core", "Movable": {}, "FblGarbageFilter": { "m_garbageID": "food" } },
		{ "name": "Sheet", "Movable": {}, "FblGarbageFilter": { "m_garbageID": "sheet" } },
		{ "name": "Toy", "Movable": {} })");
	const struct {
		const char* thing;
		bool isForPaperBin, isForKitchenBin;
	} cases[] = {{"Paper", true, false}, {"Core", false, false}, {"Sheet", false, true}, {"Toy", false, true}};
	auto takes = [&](const char* bin, const char* thing) {
		return room[bin].GetFblComponent<IObjStickIntoPlaceColChecker>()->IsValidStickingObj(room[thing]);
	};
	for (auto& thrown : cases) {
		CAPTURE(thrown.thing);
		CHECK(takes("SortingBin", thrown.thing) == thrown.isForPaperBin);
		CHECK(takes("KitchenBin", thrown.thing) == thrown.isForKitchenBin);
	}
	room["Sheet"].GetFblComponent<FblGarbageFilter>()->CanTrash = false;
	CHECK_FALSE(takes("KitchenBin", "Sheet"));
}

TEST_CASE("a toothbrush foams and is heard for as long as it's at a mouth") {
	Room room(R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] },)" +
		HomeAt("Toothbrush", "[3, -3.4]"));
	SceneObject& mouth = *room["Ann"].Object().Find("Parts/Head/MouthEat");
	room.Take("Toothbrush");
	room.Carry(mouth.Position().XY());
	room.Sounds();
	room.world.Run(1.1f);
	CHECK(room.Sounds() == "brush brush brush");
	auto* foam = mouth.GetBelow<ParticleSystem>();
	REQUIRE(foam);
	CHECK(foam->Count() > 0);
	room.Carry({4, 0});
	room.Sounds();
	room.world.Run(1.5f);
	CHECK(room.Sounds() == "");
	CHECK_FALSE(mouth.GetBelow<ParticleSystem>());
}

TEST_CASE("a bath sponge foams on who is washed") {
	Room room(
		R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] },)" + HomeAt("Sponge", "[3, -3.4]"));
	SceneObject& body = *room["Ann"].Object().Find("Parts/Body");
	room.Take("Sponge");
	room.Carry(body.Position().XY());
	room.Sounds();
	room.world.Run(0.35f);
	CHECK(room.Sounds().starts_with("sponge_bubble sponge_bubble"));
	room.Carry({5, 0});
	room.Sounds();
	room.world.Run(0.5f);
	CHECK(room.Sounds() == "");
}

TEST_CASE("a clean sheet makes the bed anew, a used one doesn't") {
	Room room("");
	AddTextResource("Locations/natural4",
		R"({ "children": [ { "name": "GameplayGroup", "children": [ )" + HomeAt("BigBed", "[0, -2.5]") + "," +
			HomeAt("SheetTomato", "[-6, -3.6]") + "," + HomeAt("SheetLeaf", "[6, -3.6]") + "," +
			HomeAt("SheetPile", "[9, -3.6]") + R"(,
		{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] } } ] } ] })");
	room.Enter("natural4");
	auto blanket = [&] {
		return room["BigBed"].Object().Find("Parts/Cover/Blanket")->Get<SpriteRenderer>()->sprite->path;
	};
	auto bring = [&](const char* sheet) {
		room.child.Drag(sheet, "BigBed/BedSheetPlace", PlayScript::End::OwnMiddle);
		room.world.Run(2);
	};
	const std::string tomato = "Sprites/Home/big-blanket-tomato", leaf = "Sprites/Home/big-blanket-leaf";
	CHECK(room.On("Hidden") == List{"nt4BigBedSheet"});
	bring("nt4SheetTomato"); // it has that colour
	CHECK(room.On("Hidden") == List{"nt4BigBedSheet"});
	bring("nt4SheetLeaf");
	CHECK(blanket() == leaf);
	CHECK(room.On("Hidden") == List{"nt4SheetLeaf"});
	bring("nt4BigBedSheet"); // crumpled
	CHECK(blanket() == leaf);
	CHECK(room["nt4BigBedSheet"].GetFblComponent<FblGarbageFilter>()->CanTrash);
	CHECK_FALSE(room["nt4SheetTomato"].GetFblComponent<FblGarbageFilter>()->CanTrash);
	room.Leave();
	room.Enter("natural4");
	CHECK(blanket() == leaf);
	CHECK(room["nt4BigBedSheet"].GetFblComponent<FblGarbageFilter>()->CanTrash);
	bring("nt4SheetTomato");
	CHECK(blanket() == tomato);
	CHECK(room.On("Hidden") == List{"nt4SheetTomato"});
	room.Game().GetDestructionController().ToTrash(room["nt4BigBedSheet"]);
	room.Leave();
	room.Enter("natural4");
	CHECK(blanket() == tomato); // though the first one has come home
	for (const char* pile : {"nt4SheetPile", "nt4SheetPileSky"}) room.child.Drag(pile, "BigBed"), room.world.Run(2);
	CHECK(room.On("BlanketTop").empty()); // the old ones jump off, also one from the pile
}

TEST_CASE("a shut chest hides what is in it and takes nothing, and is found as it was left") {
	Room room("");
	AddTextResource("Locations/natural3",
		R"({ "children": [ { "name": "GameplayGroup", "children": [
			{ "name": "Chest", "like": "Prefabs/Objects/Playroom/ToyChest", "at": [0, -2] },
			{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
				{ "name": "FloorSurface", "at": [0, -4.5], "size": [30, 1], "m_isBottomScreenBorder": true } ] },
			  "children": [ { "name": "FloorSurface", "children": [
				{ "name": "Ball", "at": [4, 0.5], "Movable": { "size": [0.5, 0.5], "type": ["Toy"] } },
				{ "name": "Cube", "at": [-4, 0.5], "Movable": { "size": [0.5, 0.5], "type": ["Toy"] } } ] } ] } ] } ] })");
	room.Enter("natural3");
	auto isIn = [&](const char* thing) { return room[thing].Object().IsBelow(room["Chest"].Object()); };
	auto drop = [&](const char* thing) {
		room.child.Drag(thing, "Chest/ChestPlaceMiddle", PlayScript::End::OwnMiddle);
		room.world.Run(0.5f);
	};
	room.child.Tap("Chest");
	room.child.Tap("Chest"); // the lid is on its way: not heard
	room.world.Run(0.5f);
	CHECK(room["Chest"].GetFblComponent<FblSafeBox>()->m_isOpen);
	drop("nt3Ball");
	CHECK(isIn("nt3Ball"));
	room.child.Tap("Chest");
	room.world.Run(0.5f);
	CHECK_FALSE(room["nt3Ball"].Object().IsActive());
	room.child.Drag("nt3Cube", "Chest");
	room.world.Run(1);
	CHECK_FALSE(isIn("nt3Cube"));

	room.Leave();
	room.Enter("natural3");
	CHECK_FALSE(room["nt3Ball"].Object().IsActive());
	room.child.Tap("Chest");
	room.Leave(); // before the lid is open
	room.Enter("natural3");
	CHECK(isIn("nt3Ball"));
	CHECK(room["nt3Ball"].Object().IsActive());
	CHECK(room["Chest"].GetFblComponent<FblSafeBox>()->m_isOpen);
}

TEST_CASE("a pet carrier that was left open is seen open the next day") {
	Room room("");
	AddTextResource("Locations/natural3",
		R"({ "children": [ { "name": "GameplayGroup", "children": [ { "name": "Floor", "Fixture": { "visible": false },
			"Surfaces": { "parts": [ { "name": "FloorSurface", "at": [0, -4.5], "size": [30, 1], "m_isBottomScreenBorder": true } ] },
			"children": [ { "name": "FloorSurface", "children": [
				{ "name": "Carrier", "like": "Prefabs/Objects/Airport/PetCarrier", "at": [0, 1.5] } ] } ] } ] } ] })");
	room.Enter("natural3");
	auto shutBars = [&] { return room["nt3Carrier"].Object().FindChild("Bars")->FindChild("Shut")->LocalScale().x; };
	CHECK(shutBars() == 1);
	room.child.Tap("nt3Carrier/Bars");
	room.world.Run(1);
	CHECK(shutBars() == 0);
	room.Leave();
	room.Enter("natural3");
	CHECK(shutBars() == 0);
}

TEST_CASE("a wash takes six seconds, shakes as long, and keeps the door shut") {
	Room room(R"({ "name": "Machine", "like": "Prefabs/Objects/Home/WashingMachine", "at": [0, 0] },)" +
		Thing("ToyA", "[-3, -3.7]"));
	FblDoor& door = *room["Machine"].GetFblComponent<FblDoor>();
	SceneObject& countdown = *room.world.Find("Machine/Countdown");
	door.OpenDoor(0);
	room.child.Drag("ToyA", "DrumPlace", PlayScript::End::OwnMiddle);
	room.world.Run(0.5f);
	REQUIRE(room.On("DrumPlace") == List{"ToyA"});
	room.Sounds();

	room.child.Tap("TapOn");
	CHECK(countdown.Get<Text>()->text == "0:05");
	room.world.Run(2.5f);
	CHECK(countdown.Get<Text>()->text == "0:03");
	room.child.Tap("TapOn");
	room.child.Tap("Window/Shut");
	CHECK_FALSE(door.m_doorDatas[0].m_isOpen);
	CHECK(room.Sounds() == "close_fridge washing_machine");
	room.world.Run(3.2f);
	CHECK(countdown.IsActive());
	CHECK_FALSE(door.m_doorDatas[0].m_isOpen);
	room.world.Run(0.5f);
	CHECK_FALSE(countdown.IsActive());
	CHECK(door.m_doorDatas[0].m_isOpen);
	CHECK(room["Machine"].Object().LocalPosition().XY() == Vector2());
	CHECK(room.On("DrumPlace") == List{"ToyA"});
	room.world.Run(0.5f);
	room.child.Tap("Window/Open");
	CHECK_FALSE(door.m_doorDatas[0].m_isOpen);
}

TEST_CASE("what is put into the washing machine last is in front of the rest") {
	Room room(R"({ "name": "Machine", "like": "Prefabs/Objects/Home/WashingMachine", "at": [0, 0] },)" +
		Thing("ToyA", "[-3, -3.7]") + "," + Thing("ToyB", "[3, -3.7]"));
	room["Machine"].GetFblComponent<FblDoor>()->OpenDoor(0);
	room.Drop("ToyA", {0, -0.8f});
	room.Drop("ToyB", {0, -0.3f});
	CHECK(room.On("DrumPlace") == List{"ToyA", "ToyB"});
}

TEST_CASE("detergent pours while it is held over its tray") {
	Room room(R"({ "name": "Machine", "like": "Prefabs/Objects/Home/WashingMachine", "at": [0, 0] },
		{ "name": "Bottle", "like": "Prefabs/Objects/Home/Detergent", "at": [-4, -3.2] })");
	SceneObject& parts = *room.world.Find("Bottle/Parts");
	auto tray = room.world.Find("DetergentPlace")->Position().XY();
	room.Take("Bottle");
	room.Carry(tray);
	room.world.Run(0.3f);
	CHECK(parts.LocalAngle() == doctest::Approx(40));
	CHECK(room.Sounds().find("detergent_pour") != std::string::npos);
	room.Carry(tray + Vector2{4, 0});
	room.world.Run(0.3f);
	CHECK(std::remainder(parts.LocalAngle(), 360.0f) == doctest::Approx(0));
	room.Carry(tray);
	room.Release();
	room.world.Run(1);
	CHECK(std::remainder(parts.LocalAngle(), 360.0f) == doctest::Approx(0));
	CHECK(room["Bottle"].Object().Position().y < -1); // it doesn't stay there
}

// ---- Presents and parties

TEST_CASE("a present leaves what was in it where it lay, and nothing when it was empty") {
	Room room(
		Home("PresentTall",
			R"(, "at": [-3, -3.5], "children": [{ "name": "Gift", "children": [)" + Thing("Ball", "[0, 0]") + "] }]") +
		"," + Home("PresentBig", R"(, "at": [3, -3.5])"));
	CHECK_FALSE(room["Ball"].Object().IsActive());
	for (const char* present : {"PresentTall", "PresentBig"}) {
		room.child.Tap(present);
		CHECK(room[present].Trashed);
		room.world.Run(2);
	}
	CHECK(room["PresentTall"].PuffInto == List{"Ball"});
	CHECK(room["Ball"].Object().Position().x == doctest::Approx(-3).epsilon(0.2));
	CHECK(room.On("FloorSurface") == List{"Ball"});
}

TEST_CASE("a present that is opened in a basket leaves there what was in it") {
	Room room(
		R"({ "name": "Bike", "like": "Prefabs/Objects/Post/PostBike", "at": [0, -4], "children": [{ "name": "BikeBox",
		"children": [{ "name": "Parcel", "like": "Prefabs/Objects/Post/ParcelStar", "at": [0, 0.75], "children": [
		{ "name": "Gift", "children": [)" +
		Thing("Ball", "[0, 0]") + "] }] }] }] }");
	room.child.Tap("Parcel");
	room.world.Run(2);
	CHECK(room.On("Bike/BikeBox") == List{"Ball"});
}

TEST_CASE("what a wrapping table puts into a present comes out again") {
	Room room(Thing("ToyA", "[3, -3.7]"));
	FblObject& box =
		*room.Game().m_runtimeObjectCreator->CloneFblObject("Home/PresentFlat", nullptr, {0, -2}, false, true);
	room.world.Run(1);
	box.GetFblComponent<FblGiftBox>()->InsertGift(room["ToyA"]);
	CHECK_FALSE(room["ToyA"].Object().IsActive());
	room.child.Tap(box.Object().name);
	room.world.Run(2);
	CHECK(room.On("FloorSurface") == List{"ToyA"});
}

TEST_CASE("a surprise box becomes something else in its place, or stays when there is nothing") {
	Room room(Home("SurpriseBox", R"(, "at": [-3, -3.5])") + R"(, { "name": "Nothing", "like":
		"Prefabs/Objects/Home/SurpriseBox", "at": [3, -3.5], "FblRandomGiftBox": { "m_possibleGiftPath": [] } })");
	room.child.Tap("SurpriseBox");
	room.child.Tap("Nothing");
	room.world.Run(2);
	CHECK_FALSE(room["Nothing"].Trashed);
	REQUIRE(room["SurpriseBox"].PuffInto.size() == 1);
	CHECK(room[room["SurpriseBox"].PuffInto[0]].Object().Position().x == doctest::Approx(-3).epsilon(0.2));
}

TEST_CASE("the gas bottle blows up one balloon at a time, which rises to the ceiling") {
	Room room(Home("GasBottle", R"(, "at": [0, -2])") + "," + Home("FlatBalloonSky", R"(, "at": [-4, -3.6])"));
	auto sounds = [&] {
		room.Sounds();
		room.child.Tap("GasBottle");
		room.world.Run(0.1f);
		return room.Sounds();
	};
	CHECK(sounds() == "button_switch");
	room.world.Run(0.5f);
	room.child.Drag("FlatBalloonSky", "NozzlePlace", PlayScript::End::OwnMiddle);
	room.world.Run(0.5f);
	CHECK(room.On("NozzlePlace") == List{"FlatBalloonSky"});
	auto* draggable = room["FlatBalloonSky"].GetFblComponent<FblDraggable>();
	CHECK(sounds() == "button_switch spray");
	CHECK_FALSE(draggable->IsActive());
	CHECK(sounds() == "button_switch spray");
	room.world.Run(1.2f);
	CHECK(room["FlatBalloonSky"].Trashed);
	CHECK(draggable->IsActive());
	CHECK(room["FlatBalloonSky"].PuffInto == List{"SkyBalloon"});
	room.world.Run(5);
	float ceiling = room.View().GetAreaHalfSize().y;
	CHECK(room["SkyBalloon"].Parts().Data()->WorldTopBorder() == doctest::Approx(ceiling));
	CHECK(room["SkyBalloon"].Object().Scale().x == doctest::Approx(1));
	CHECK(room["GasBottle"].Object().Find("NozzlePlace")->Scale().x == doctest::Approx(1));
}

TEST_CASE("two balloons that rise from one spot hang side by side") {
	Room room("");
	room.Enter("homenew");
	room.Drop("homBalloonSun", {0, 2});
	room.Drop("homBalloonRose", {0, 2});
	room.world.Run(5);
	float apart = std::fabs(room["homBalloonSun"].RootTransform().X() - room["homBalloonRose"].RootTransform().X());
	CHECK(apart > room["homBalloonSun"].Parts().Size().x * 0.7f);
}

TEST_CASE("the frog blows bubbles of its bottle's colour, and none without one") {
	Room room(Home("BubbleFrog",
				  R"(, "at": [0, -3.2], "children": [{ "name": "BottlePlace", "children": [)" +
					  Home("BubbleBottleRose") + "] }]") +
		"," + Home("BubbleBottleSky", R"(, "at": [5, -3.5])"));
	auto* bubbles = room["BubbleFrog"].Object().GetBelow<ParticleSystem>();
	auto isBlowing = [&] {
		room.world.Run(0.1f);
		return bubbles->IsPlaying() && room.Sfx().IsSoundPlaying("cauldron");
	};
	room.child.Tap("BubbleFrog");
	CHECK(isBlowing());
	room.child.Drag("BubbleBottleSky", "100,560"); // past it
	CHECK(isBlowing());
	room.child.Drag("BubbleBottleRose", "200,600");
	CHECK_FALSE(isBlowing());
	room.child.Tap("BubbleFrog");
	CHECK_FALSE(isBlowing());
	room.child.Drag("BubbleBottleSky", "BottlePlace", PlayScript::End::OwnMiddle);
	room.world.Run(0.5f);
	CHECK_FALSE(isBlowing());
	room.child.Tap("BubbleFrog");
	CHECK(isBlowing());
	CHECK(bubbles->sprites.front()->path == "Sprites/Home/bubble-sky");
}

TEST_CASE("the wand bubbles quietly without its cap, and sweeps its bubbles along") {
	Room room(Home("BubbleWand",
		R"(, "at": [0, -3], "children": [{ "name": "Parts", "children": [{ "name": "BubblePlace", "children": [)" +
			Home("BubbleWandCap") + "] }] }]"));
	auto* bubbles = room["BubbleWand"].Object().GetBelow<ParticleSystem>();
	room.world.Run(1);
	CHECK(bubbles->Count() == 0);
	room.child.Drag("BubbleWandCap", "200,600");
	room.world.Run(1);
	CHECK(bubbles->Count() > 0);
	room.Sounds();
	room.world.Run(5);
	CHECK(room.Sounds() == ""); // it isn't heard for ever
	auto& root = room["BubbleWand"].RootTransform();
	auto sweepAfter = [&](float way) {
		root.SetX(root.X() + way);
		room.world.Step();
		return bubbles->emitterVelocity.x;
	};
	CHECK(sweepAfter(0.1f) == doctest::Approx(6));
	CHECK(sweepAfter(-11) == 0);
	root.SetX(root.X() + 0.1f);
	room["BubbleWand"].UpdateObject(0); // a step that takes no time
	CHECK(bubbles->emitterVelocity.x == 0);
	room.child.Drag("BubbleWandCap", "BubblePlace", PlayScript::End::OwnMiddle);
	room.world.Run(4);
	CHECK(bubbles->Count() == 0);
}

TEST_CASE("the toilet flushes away what lies in its bowl, but nobody who lives, nor who sits there") {
	Room room(HomeAt("Toilet", "[0, -2]") + R"(, { "name": "Duck", "at": [4, -3.7], "Movable": { "type": ["Toy"] } },
		{ "name": "Baby", "like": "Prefabs/Objects/Clinic/Baby", "at": [6, -3.5] },
		{ "name": "Hamster", "like": "Prefabs/Objects/Farm/Hamster", "at": [8, -3.7] },
		{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-4, -2] })");
	for (const char* who : {"Baby", "Hamster"}) {
		CAPTURE(who);
		room.child.Drag(who, "Toilet/ChestPlaceBowl");
		room.world.Run(1);
		REQUIRE(room.On("ChestPlaceBowl") == List{who});
		room.child.Tap("Toilet/Parts/Flush");
		room.world.Run(1);
		CHECK_FALSE(room[who].Trashed);
		room.Drop(who, {-9, -3});
	}
	room.child.Drag("Duck", "Toilet/ChestPlaceBowl");
	room.world.Run(1);
	CHECK(room.On("ChestPlaceBowl") == List{"Duck"});
	room.child.Drag("Ann", "Toilet/ChairPlaceColliderPart", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	room.Send("Toilet", "ev_flush"); // she covers the button
	CHECK(room["Duck"].Trashed);
	CHECK(room.On("ChairPlaceColliderPart") == List{"Ann"});
}

TEST_CASE("slices that an older save has in the party cake are none too many") {
	Room room(Home("PartyCake", R"(, "at": [0, -3], "children": [{ "name": "Pieces", "children": [
		{ "name": "Slice", "like": "Prefabs/Objects/Foods/PartyCakeSlice" }] }])"));
	CHECK(room["Slice"].IsInTrash());
}

TEST_CASE("the cake stand holds one cake, and under its dome nobody gets at it") {
	Room room(HomeAt("CakeStand", "[0, 0]") + R"(, { "name": "Bun", "at": [4, -3.7], "Movable": { "type": ["Food"] } },
		{ "name": "Roll", "at": [-4, -3.7], "Movable": { "type": ["Food"] } })");
	auto drop = [&](const std::string& cake) {
		room.child.Drag(cake, "CakeStand/Plate");
		room.world.Run(1);
		return room[cake].Object().Parent()->name == "Plate";
	};
	CHECK_FALSE(drop("Bun"));
	room.child.Tap("CakeStand/Dome");
	CHECK(drop("Bun"));
	CHECK_FALSE(drop("Roll"));
	room.child.Tap("CakeStand");
	CHECK(room.world.Find("CakeStand/Dome")->IsActive());
}

} // namespace HomeTest
