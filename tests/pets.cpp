// The pet corner of the salon: its bath and its dryer.

#include "engine/particles.h"
#include "roleplay/places/colliders.h"
#include "tests/support/room.h"

namespace PetsTest {
using namespace RoomTest;

std::string Salon(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Salon/)" + name + R"(", "at": )" + at + more + " }";
}
std::string Animal(const std::string& name, const std::string& at) {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Salon/GingerCat", "at": )" + at + " }";
}

TEST_CASE("bath and dryer take small animals, and no cuddly toys") {
	for (std::string machine : {"PetBath/Tub", "PetDryer/Drum"}) {
		CAPTURE(machine);
		Room room(Salon("PetBath", "[-6, -1]") + "," + Salon("PetDryer", "[2, -1]") + "," +
			Animal("StuffedDogToy", "[10, -3]") + "," + Animal("Hamster", "[12, -3]") + "," +
			Animal("ToyBird", "[14, -3]") + "," + Animal("Puppy", "[16, -3]"));
		if (machine == "PetDryer/Drum") room.child.Tap("PetDryer/Window/Shut"), room.world.Run(0.5f);
		for (std::string visitor : {"StuffedDogToy", "Hamster", "ToyBird", "Puppy"}) {
			CAPTURE(visitor);
			room.Drop(visitor, room.world.Find(machine)->Position().XY() + Vector2{0, 1.5f});
			bool isPet = visitor == "ToyBird" || visitor == "Puppy";
			CHECK(room.On(machine) == (isPet ? List{visitor} : List{}));
			room.Drop(visitor, {10, -3});
		}
	}
}

struct Dryer : Room {
	Dryer() : Room(Salon("PetDryer", "[0, -1]") + "," + Animal("Cat", "[6, -3]")) {
		child.Tap("PetDryer/Window/Shut");
		world.Run(0.5f);
		Drop("Cat", {-0.5f, -1});
		REQUIRE(On("PetDryer/Drum") == List{"Cat"});
		Sounds();
	}
	bool IsShut() { return world.Find("PetDryer/Window/Open")->LocalScale().x == 0; }
	std::string Display() { return world.Find("PetDryer/Countdown")->Get<Text>()->text; }
	bool CanBeDressed() { return (*this)["Cat"].GetFblComponent<FblPlaceCollider>()->IsAccessible(); }
};

TEST_CASE("the dryer shuts, counts down and opens again; meanwhile nobody gets at the pet") {
	Dryer dryer;
	List shown;
	dryer.child.Tap("PetDryer/Parts/ButtonStart");
	for (int i = 0; i < 32; i++) {
		dryer.world.Run(0.1f);
		if (shown.empty() || shown.back() != dryer.Display()) shown.push_back(dryer.Display());
		if (i == 10) dryer.child.Tap("PetDryer/Parts/ButtonStart"), dryer.child.Tap("PetDryer/Window/Shut");
		if (i < 4) continue;
		CHECK(dryer.IsShut());
		CHECK_FALSE(dryer.CanBeDressed());
	}
	CHECK(shown == List{"0:03", "0:02", "0:01", "0:00"});
	dryer.world.Run(1);
	CHECK_FALSE(dryer.IsShut());
	CHECK(dryer.CanBeDressed());
	CHECK(dryer.Display() == "0:03");
	dryer.Sounds();
	dryer.world.Run(1);
	CHECK(dryer.Sounds() == ""); // it has stopped ticking
	dryer.Drop("Cat", {6, -3});
	CHECK(dryer.On("PetDryer/Drum") == List{});
}

TEST_CASE("the dryer doesn't start with its door shut") {
	Dryer dryer;
	dryer.child.Tap("PetDryer/Window/Open");
	dryer.world.Run(0.5f);
	dryer.child.Tap("PetDryer/Parts/ButtonStart");
	dryer.world.Run(1.2f);
	CHECK(dryer.Display() == "0:03");
	CHECK(dryer.IsShut());
}

TEST_CASE("bubbles and brushes finish before they begin again; the shower runs on while the child is away") {
	Room room("");
	room.Enter("salon");
	auto sounds = [&](const char* button) {
		room.Sounds();
		room.child.Tap(std::string("PetBath/Parts/Button") + button);
		room.world.Run(0.2f);
		return room.Sounds();
	};
	CHECK(sounds("Bubbles") == "sponge_bubble");
	CHECK(sounds("Bubbles") == "");
	CHECK(sounds("Brushes") == "brush");
	CHECK(sounds("Brushes") == "");
	room.world.Run(5);
	CHECK(sounds("Bubbles") == "sponge_bubble");
	CHECK(sounds("Shower") == "bath_shower");

	auto isRaining = [&] { return room.world.Find("PetBath/Drops")->Get<ParticleSystem>()->IsPlaying(); };
	room.Leave();
	room.Enter("salon");
	room.world.Run(0.5f);
	CHECK(isRaining());
	CHECK(room.Sounds().find("bath_shower") != std::string::npos);
	room.child.Tap("PetBath/Parts/ButtonShower");
	CHECK_FALSE(isRaining());
}

TEST_CASE("a collar is a ring until a pet wears it, also after the child was away") {
	Room room("");
	room.Enter("salon");
	auto picture = [&] {
		return room.world.Find("hmsCollarTomato/Parts/Picture")->Get<SpriteRenderer>()->sprite->path;
	};
	CHECK(picture() == "Sprites/Salon/collar-tomato");
	room.child.Drag("hmsCollarTomato", "hmsPoodleDog/Parts/ScarfPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(picture() == "Sprites/Salon/collar-tomato-worn");
	room.Leave();
	room.Enter("salon");
	CHECK(room.On("hmsPoodleDog/Parts/ScarfPlace") == List{"hmsCollarTomato"});
	CHECK(picture() == "Sprites/Salon/collar-tomato-worn");
	room.child.Drag("hmsBowTie", "hmsPoodleDog/Parts/ScarfPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(room.On("hmsPoodleDog/Parts/ScarfPlace") == List{"hmsBowTie"});
	CHECK(picture() == "Sprites/Salon/collar-tomato");
}

TEST_CASE("a pet wears its lead, people hold it") {
	Room room(R"(
		{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-3, -2.5] },
		{ "name": "Dog", "like": "Prefabs/Objects/Salon/PoodleDog", "at": [3, -3.5] },
		{ "name": "Lead", "like": "Prefabs/Objects/Salon/DogLead", "at": [0, -3.5] })");
	room.child.Drag("Lead", "Ann/Parts/ScarfPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(room.On("Ann/Parts/ScarfPlace") == List());
	room.child.Drag("Lead", "Dog/Parts/ScarfPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(room.On("Dog/Parts/ScarfPlace") == List{"Lead"});
}

} // namespace PetsTest
