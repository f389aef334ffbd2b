// The farm's animals, what they eat and wear, and the machines that care for them.

#include "props/kitchen/drink_pitcher.h"
#include "props/kitchen/drinkable.h"
#include "props/kitchen/milk_machine.h"
#include "props/nature/animal.h"
#include "roleplay/places/colliders.h"
#include "tests/support/room.h"

namespace AnimalsTest {
using namespace RoomTest;

// Writes the text of one object, whose name also picks its prefab. The text in `more` lands just
// before the closing brace, so it has to begin with its own comma. The result ends without one, so
// callers put a comma between two objects.
std::string Farm(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Farm/)" + name + R"(", "at": )" + at + more + " }";
}

TEST_CASE("an animal eats food that is put into its mouth, and nothing else") {
	Room room(Farm("Goat", "[0, -2.5]") + "," + Farm("Hay", "[-4, -3.8]") + "," + Farm("Oats", "[-6, -3.8]") + "," +
		Farm("EggGolden", "[4, -3.8]"));
	// Two ways to fail come first: the egg reaches the mouth but isn't food for the goat, and the
	// oats reach the belly instead of the mouth.
	room.child.Drag("EggGolden", "Goat/Parts/MouthEat");
	room.child.Drag("Oats", "Goat/Parts/Picture"); // its belly
	room.world.Run(2);
	CHECK_FALSE(room["EggGolden"].Trashed);
	CHECK_FALSE(room["Oats"].Trashed);
	// Reading the sounds also forgets them, so this drops what was heard so far, and the "eat"
	// below can only come from the hay.
	room.Sounds();
	room.child.Drag("Hay", "Goat/Parts/MouthEat");
	room.world.Run(2);
	CHECK(room.Sounds().find("eat") != std::string::npos);
	CHECK(room["Hay"].Trashed);
}

TEST_CASE("an animal drinks what is held to its mouth, for as long as it's there") {
	Room room(Farm("Lamb", "[0, -3]") + "," + Farm("MilkBottle", "[-5, -3.8]"));
	auto& bottle = *room["MilkBottle"].GetFblComponent<FblDrinkable>();
	auto holdTo = [&](Vector2 where, float seconds) { room.Carry(where), room.world.Run(seconds); };
	Vector2 mouth = room.world.Find("Lamb/Parts/MouthEat")->Position().XY();
	room.Sounds();
	room.Take("MilkBottle");
	holdTo(mouth, 0.5f);
	CHECK(room.Sounds().find("drink") != std::string::npos);
	// Eight seconds away from the mouth must not empty the bottle, while the same eight seconds at
	// the mouth do. So drinking stops when the bottle is taken away.
	holdTo({-5, 0}, 8);
	CHECK_FALSE(bottle.IsEmpty());
	holdTo(mouth, 8);
	CHECK(bottle.IsEmpty());
	room.Release();
	CHECK_FALSE(room["MilkBottle"].Trashed);
}

TEST_CASE("an animal that is let go on a machine's buttons gets onto its table") {
	for (std::string machine : {"CareMachine", "OutfitMachine"}) {
		CAPTURE(machine);
		Room room(Farm(machine, "[0, 0]") + "," + Farm("FoxCub", "[-7, -3.8]"));
		room.Drop("FoxCub", {machine == "CareMachine" ? 0 : -1.2f, -2.2f});
		room.world.Run(1);
		CHECK(room.On(machine + "/Table") == List{"FoxCub"});
	}
}

TEST_CASE("an animal wears a hat, glasses and a bow at once, and cries when it's tapped") {
	Room room(Farm("Cow", "[0, -2]") + "," + Farm("StrawHat", "[-4, -3.8]") + "," + Farm("Glasses", "[-6, -3.8]") +
		"," + Farm("Bow", "[4, -3.8]"));
	room.child.Drag("StrawHat", "Cow/Parts/HatPlace", PlayScript::End::OwnMiddle);
	room.child.Drag("Glasses", "Cow/Parts/EyeGlassPlace", PlayScript::End::OwnMiddle);
	room.child.Drag("Bow", "Cow/Parts/ScarfPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(room.On("Cow/Parts/HatPlace") == List{"StrawHat"});
	CHECK(room.On("Cow/Parts/EyeGlassPlace") == List{"Glasses"});
	CHECK(room.On("Cow/Parts/ScarfPlace") == List{"Bow"});
	room.Sounds();
	room.child.Tap("Cow");
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "cow");
}

TEST_CASE("an animal that is asked for its cry cries once, until it's reset") {
	Room room(Farm("Sheep", "[0, -2]"));
	auto& sheep = *room["Sheep"].GetFblComponent<FblAnimal>();
	// The equality below would fail on a second cry, so it shows that the second request in a row
	// is swallowed.
	sheep.TriggerAnimalSound(), sheep.TriggerAnimalSound();
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "cry_sheep");
	sheep.ResetAnimalSound(), sheep.TriggerAnimalSound();
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "cry_sheep");
}

TEST_CASE("milk goes from the cow into the kettle, the machine and a bottle") {
	Room room(Farm("Cow", "[-6, -2]") + "," + Farm("MilkKettle", "[0, -3.6]") + "," + Farm("MilkMachine", "[5, 0]") +
		"," + Farm("MilkBottle", "[2.5, -3.6]", R"(, "Liquid": { "level": 0 })"));
	auto& kettle = *room["MilkKettle"].GetFblComponent<FblDrinkRefillPitcher>();
	auto& machine = *room["MilkMachine"].GetFblComponent<FblMilkBottleMachine>();
	auto over = [&](const char* path) { return room.world.Find(path)->Position().XY(); };
	room.Sounds();
	// The kettle isn't let go here: it stays in the hand through the milking and both pours, until
	// the Release further down.
	room.Take("MilkKettle"), room.Carry(over("Cow/Parts/AnimalMilkingPart"));
	room.world.Run(1);
	CHECK(room.Sounds().find("cow milking") != std::string::npos);
	CHECK(room["Cow"].Tweener().IsTweenPlaying("tw_milking"));
	room.world.Run(4);
	CHECK(kettle.IsFull());
	CHECK_FALSE(room["Cow"].Tweener().IsTweenPlaying("tw_milking")); // not into a full one

	// The kettle pours for 1.6 seconds, is carried away, and comes back for another 1.6. After the
	// second go it stays over the machine, so the checks that follow see a kettle that stopped
	// pouring by itself and still holds some milk.
	for (int pour = 0; pour < 2; pour++) { // in two goes
		room.Carry(over("MilkMachine/MilkBottleMachinePart"));
		if (!pour) CHECK_FALSE(machine.CanPour());
		room.world.Run(1.6f);
		if (!pour) room.Carry({0, 0});
	}
	CHECK(machine.CanPour());
	CHECK_FALSE(kettle.IsPouring);
	CHECK_FALSE(kettle.IsEmpty());
	room.Carry({0, -3}), room.Release();
	room.world.Run(1);
	CHECK(room["MilkKettle"].Parts().Trans()->LocalAngle() == doctest::Approx(0));

	// Without a bottle the button must not use up the milk, so the machine can still pour
	// afterwards.
	room.child.Tap("MilkMachine/Parts/Button"); // no bottle
	CHECK(machine.CanPour());
	room.Drop("MilkBottle", over("MilkMachine/BottlePlaceSurfaceCol") + Vector2{0, 0.5f});
	CHECK(room.On("MilkMachine/BottlePlace") == List{"MilkBottle"});
	room.Drop("MilkKettle", over("MilkMachine/MilkBottleMachinePart"));
	CHECK(room.On("MilkMachine/Lid") == List{"MilkKettle"});
	room.child.Tap("MilkMachine/Parts/Button");
	CHECK_FALSE(machine.CanPour());
	room.world.Run(4);
	CHECK(room["MilkBottle"].GetFblComponent<FblDrinkable>()->IsFull());

	// Leaves the kettle just 0.05 above its empty mark. Four seconds of pouring then empty it, yet
	// the machine doesn't have enough for another bottle.
	kettle.MoveTexture(kettle.TextureEmptyTargetY() + 0.05f); // too little to fill it once more
	room.Take("MilkKettle"), room.Carry(over("MilkMachine/MilkBottleMachinePart"));
	room.world.Run(4);
	CHECK(kettle.IsEmpty());
	CHECK_FALSE(machine.CanPour());
	room.Release();
}

TEST_CASE("the care machine lights up for an animal, and treats it once at a time") {
	Room room(Farm("CareMachine", "[0, 0]") + "," + Farm("FarmDog", "[-5, -3.6]") + "," + Farm("Hay", "[5, -3.6]"));
	SceneObject &light = *room.world.Find("CareMachine/Parts/Light"),
				&lamps = *room.world.Find("CareMachine/Parts/Lamps");
	CHECK_FALSE(light.IsSelfActive());
	room.Drop("Hay", {0, 0});
	CHECK(room.On("CareMachine/Table").empty());
	room.Drop("FarmDog", {0, 0});
	CHECK(room.On("CareMachine/Table") == List{"FarmDog"});
	CHECK(light.IsSelfActive());
	room.Drop("FarmDog", {-5, -3});
	room.Drop("FarmDog", {0, -0.7f}); // its feet are a little too low
	CHECK(room.On("CareMachine/Table") == List{"FarmDog"});
	room.Sounds();
	room.child.Tap("CareMachine/Parts/ButtonCut");
	room.world.Run(0.05f);
	CHECK(room["CareMachine"].Object().LocalScale().y == 1); // only the button gives way
	CHECK(room.world.Find("CareMachine/Parts/ButtonCut")->LocalScale().y < 1);
	CHECK(room.Sounds().find("boing") == std::string::npos);
	// The cut is still going on, so this tap must have no effect: two seconds later there is still
	// no combing to be heard.
	room.child.Tap("CareMachine/Parts/ButtonBrush"); // it's busy
	room.world.Run(2);
	CHECK(room.Sounds().find("comb") == std::string::npos);
	CHECK_FALSE(lamps.IsSelfActive());
	room.world.Run(2);
	// Either state is fine here, since the blink is proved by the change 0.65 seconds later.
	bool wasLit = lamps.IsSelfActive();
	room.world.Run(0.65f);
	CHECK(lamps.IsSelfActive() != wasLit); // blinks again
	// Taking the dog away puts out the light and ends the treatment. The brush button, ignored
	// before, therefore works now, even with no animal put back.
	room.Drop("FarmDog", {-5, -3});
	CHECK_FALSE(light.IsSelfActive());
	room.child.Tap("CareMachine/Parts/ButtonBrush");
	room.world.Run(1);
	CHECK(room.Sounds().find("comb") != std::string::npos);
}

TEST_CASE("the outfit machine dresses an animal in what its screen shows, one piece at a time") {
	Room room(Farm("OutfitMachine", "[0, 0]") + "," + Farm("Goat", "[-5, -3.4]") + "," + Farm("Bow", "[5, -3.6]"));
	// Gives the picture name of the piece at the scarf place, or an empty text when there is none
	// or more than one. Comparing with a name thus also proves that the former piece is gone.
	auto worn = [&] {
		List worn = room.On("Goat/Parts/ScarfPlace");
		return worn.size() == 1 ? room[worn[0]].Object().Find("Parts/Picture")->Get<SpriteRenderer>()->sprite->name
								: "";
	};
	auto press = [&](const char* button) {
		room.child.Tap(std::string("OutfitMachine/Parts/Button") + button);
		room.world.Run(0.6f);
	};
	press("Submit"); // nobody is there
	room.child.Drag("Bow", "Goat/Parts/ScarfPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	room.Drop("Goat", {-1.2f, 0.2f});
	// The presses show the order on the screen. It starts on the bow, and Next leads to the scarf.
	// Two Prev go back over the bow to the pullover, and one Next from there is the bow again.
	press("Next"), press("Submit");
	CHECK(worn() == "outfit-scarf");
	CHECK_FALSE(room["Bow"].Trashed); // the child's own falls off
	room.Sounds();
	press("Submit"); // it wears that already
	CHECK(room.Sounds().find("button") == std::string::npos);
	press("Prev"), press("Prev"), press("Submit");
	CHECK(worn() == "outfit-pullover");
	press("Next"), press("Submit");
	CHECK(worn() == "outfit-bow");
	room.Drop("Goat", {-5, -2});
	press("Next"), press("Submit");
	CHECK(worn() == "outfit-bow");
}

TEST_CASE("the tractor takes its driver and its load along") {
	Room room(Farm("Tractor", "[0, -2.4]") + "," + Farm("Hay", "[-7, -3.8]") +
		R"(, { "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [7, -2] })");
	room.child.Drag("Hay", "Tractor/Parts/Trailer/LoadSurfaceCol");
	room.world.Run(1);
	CHECK(room.On("Tractor/Parts/Trailer/Load") == List{"Hay"});
	float from = room["Hay"].Object().Position().x;
	room.child.Tap("Tractor/Parts/TapArea");
	room.world.Run(2.4f);
	CHECK(room["Hay"].Object().Position().x > from + 3);
	room.world.Run(3);
	// doctest's epsilon is relative: 0.01 allows a hundredth of one plus the larger of the two
	// values, so the hay needn't return to the very same spot.
	CHECK(room["Hay"].Object().Position().x == doctest::Approx(from).epsilon(0.01));
}

TEST_CASE("a bandage heals without any ointment") {
	Room room(Farm("Bandage", "[6, -3.5]") +
		R"(, { "name": "Scratch", "like": "Prefabs/Objects/Clinic/Wound", "at": [0, -2.5] })");
	room.Take("Bandage");
	for (int stroke = 0; stroke < 3; stroke++) {
		// Looks before each stroke, so the wound must still be there after none, one and two
		// strokes. Carrying the bandage off to x 6 in between makes separate strokes of them.
		CHECK(room["Scratch"].Object().IsActive());
		room.Carry({0, -2.5f});
		room.Carry({6, -2.5f});
	}
	room.Release();
	CHECK_FALSE(room["Scratch"].Object().IsActive());
}

} // namespace AnimalsTest
