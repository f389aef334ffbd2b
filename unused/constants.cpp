#include "unused/constants.h"

namespace Kestrane::Fablion::Constants {

const OrderedMap<std::string, Color32>& FruitDictionary() {
	static const OrderedMap<std::string, Color32> colors = [] {
		OrderedMap<std::string, Color32> map;
		map["RedApple"] = {255, 34, 66, 255};
		map["GreenApple"] = {156, 211, 75, 255};
		map["Orange"] = {254, 184, 63, 255};
		map["Strawberry"] = {255, 85, 85, 255};
		map["Watermelon"] = {255, 8, 8, 255};
		map["Kiwi"] = {164, 115, 68, 255};
		map["Lemon"] = {255, 238, 78, 255};
		map["Dragonfruit"] = {235, 47, 102, 255};
		map["Banana"] = {255, 250, 35, 255};
		map["Pear"] = {255, 190, 0, 255};
		map["Cherry"] = {204, 26, 2, 255};
		map["Mango"] = {255, 217, 0, 255};
		map["Pumpkin"] = {238, 159, 65, 255};
		map["Tomato"] = {255, 95, 64, 255};
		map["Peach"] = {255, 198, 31, 255};
		map["Raspberries"] = {227, 32, 40, 255};
		map["Grape"] = {186, 50, 160, 255};
		map["Corn"] = {252, 211, 36, 255};
		map["Olive"] = {131, 145, 11, 255};
		map["Lecttuce"] = {188, 243, 49, 255};
		map["Broccoli"] = {57, 127, 40, 255};
		map["Carrot"] = {245, 137, 5, 255};
		map["Onion"] = {254, 58, 191, 255};
		map["Mushroom"] = {255, 239, 216, 255};
		map["Pepper"] = {225, 42, 25, 255};
		map["Basil"] = {140, 196, 80, 255};
		return map;
	}();
	return colors;
}

const std::vector<MusicInstrumentData>& MusicInstruments() {
	static const std::vector<MusicInstrumentData> instruments{{"guitaracoustic", false}, {"guitarelectric", false},
		{"harp", false}, {"saxophone", true}, {"trumpet", true}, {"clarinet", true}, {"triangle", false},
		{"xylophone", false}};
	return instruments;
}

const std::vector<AnimalsData>& Animals() {
	static const std::vector<AnimalsData> animals{{"Dog", true, false}, {"Fish", false, true}, {"Cat", true, false},
		{"Bird", false, false}, {"Rabbit", true, true}, {"Mouse", false, false}, {"Bug", false, true},
		{"Mantis", false, true}, {"Worm", false, true}, {"Snail", false, true}, {"Butterfly", false, true},
		{"Hedgehog", false, true}, {"Chicken", false, false}, {"Duck", false, false}, {"Octopus", false, true},
		{"Pig", true, false}, {"Hamster", false, true}, {"Iguana", false, true}, {"Squirrel", false, true},
		{"Mole", true, false}, {"Sloth", true, true}, {"Bee", false, true}, {"Camel", true, true},
		{"Horse", true, false}, {"Cow", true, false}, {"Goat", true, false}, {"Deer", true, true},
		{"Turtle", false, true}, {"Spider", false, true}, {"Ant", false, true}, {"Fly", false, true},
		{"Swan", false, true}, {"MonsterCreepy", false, false}, {"MonsterMagical", false, false},
		{"Unicorn", false, false}, {"Rhino", true, true}, {"Monkey", true, false}, {"Elephant", true, false},
		{"Lion", true, true}, {"Zebra", true, false}, {"Gorilla", true, false}, {"Snake", false, true},
		{"Ostrich", false, true}, {"Giraffe", true, true}, {"Fox", false, true}, {"Bear", true, true},
		{"Racoon", true, true}, {"Skunk", false, true}, {"Frog", false, false}};
	return animals;
}

} // namespace Kestrane::Fablion::Constants
