// The farm's animals, what they eat and wear, and the machines that care for them.

#include "props/nature/animal.h"
#include "roleplay/interaction/colliders.h"
#include "tests/support/room.h"

namespace AnimalsTest {
using namespace RoomTest;

std::string Farm(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Farm/)" + name + R"(", "at": )" + at + more + " }";
}

TEST_CASE("an animal eats food that is put into its mouth, and nothing else") {
	Room room(Farm("Goat", "[0, -2.5]") + "," + Farm("Hay", "[-4, -3.8]") + "," + Farm("Oats", "[-6, -3.8]") + "," +
		Farm("EggGolden", "[4, -3.8]"));
	room.child.Drag("EggGolden", "Goat/Parts/MouthEat");
	room.child.Drag("Oats", "Goat/Parts/Picture"); // its belly
	room.world.Run(2);
	CHECK_FALSE(room["EggGolden"].Trashed);
	CHECK_FALSE(room["Oats"].Trashed);
	room.Sounds();
	room.child.Drag("Hay", "Goat/Parts/MouthEat");
	room.world.Run(2);
	CHECK(room.Sounds().find("eat") != std::string::npos);
	CHECK(room["Hay"].Trashed);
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
	sheep.TriggerAnimalSound(), sheep.TriggerAnimalSound();
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "cry_sheep");
	sheep.ResetAnimalSound(), sheep.TriggerAnimalSound();
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "cry_sheep");
}

} // namespace AnimalsTest
