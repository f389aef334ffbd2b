// The salon: hair, the spa, and hats that are sewn anew.

#include "roleplay/characters/character.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

struct Salon : RoomTest::Room {
	explicit Salon(const std::string& things)
		: Room(R"(
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] },
			{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] },)" +
			  things) {}
	int HairOf(const std::string& person) {
		auto* view = (*this)[person].GetFblComponent<FblCharacter>()->View();
		return view->FindCharacterComponentBySaveID("hair")->TypeIndex();
	}
	std::string PlaceOf(const std::string& name) { return (*this)[name].Object().Parent()->name; }
	void Press(const std::string& button, int times = 1) {
		while (times--) child.Tap("HairMachine/Parts/" + button), world.Run(0.3f);
	}
};
const char* hairMachine = R"({ "name": "HairMachine", "like": "Prefabs/Objects/Salon/HairMachine", "at": [0, 0] })";

} // namespace

TEST_CASE("under the hood people get the hairdo on the screen; grown-ups and children have their own") {
	Salon salon(
		hairMachine + std::string(R"(, { "name": "Toy", "like": "Prefabs/Objects/Test/ToyA", "at": [5, -3.7] })"));
	int annsHair = salon.HairOf("Ann");
	salon.Press("ButtonScissors"); // nobody is there
	salon.child.Drag("Ann", "HairMachine/ChairPlaceColliderPart", PlayScript::End::OwnMiddle);
	salon.world.Run(0.5f);
	CHECK(salon.HairOf("Ann") == annsHair);
	salon.child.Drag("Toy", "200,420"); // past her
	salon.Press("ButtonPrevious");      // before the first comes the last
	salon.Press("ButtonScissors");
	salon.Press("ButtonNext"); // it's busy
	salon.child.Drag("Ann", "300,600");
	CHECK(salon.PlaceOf("Ann") == "ChairPlaceColliderPart");
	salon.world.Run(3);
	CHECK(salon.HairOf("Ann") == 14);
	salon.Press("ButtonNext", 2);
	salon.Press("ButtonScissors");
	salon.world.Run(3);
	CHECK(salon.HairOf("Ann") == 2);
	salon.Drop("Ann", {-8, -2});
	CHECK(salon.PlaceOf("Ann") != "ChairPlaceColliderPart");

	salon.child.Drag("Tim", "HairMachine/ChairPlaceColliderPart", PlayScript::End::OwnMiddle);
	salon.world.Run(0.5f);
	salon.Press("ButtonScissors");
	salon.world.Run(4);
	CHECK(salon.HairOf("Tim") == 1);
}

TEST_CASE("whoever's hair is washed has the head in the basin") {
	Salon salon(R"({ "name": "Lounger", "like": "Prefabs/Objects/Salon/WashLounger", "at": [0, -3] })");
	Bounds basin = salon.world.Find("Lounger/Parts/Basin")->Get<SpriteRenderer>()->WorldBounds();
	for (std::string person : {"Ann", "Tim"}) {
		salon.child.Drag(person, "Lounger/BedHorRightPlaceColliderPartBasin", PlayScript::End::OwnMiddle);
		salon.world.Run(0.5f);
		float eyes = salon.world.Find(person + "/Parts/Head/Eyes")->Position().x;
		CHECK_MESSAGE((basin.Min().x < eyes && eyes < basin.Max().x), person);
		salon.Drop(person, {-8, -2});
	}
}

TEST_CASE("whoever is let go in front of the back of a seat sits down") {
	for (std::string seat : {"BarberChair", "WaitingChair"}) {
		Salon salon(R"({ "name": "Seat", "like": "Prefabs/Objects/Salon/)" + seat + R"(", "at": [0, -0.4] })");
		for (std::string person : {"Ann", "Tim"}) {
			salon.Drop(person, {0.2f, 1.8f});
			CHECK_MESSAGE(salon.PlaceOf(person) == "ChairPlaceColliderPart", person, " on ", seat);
			salon.Drop(person, {-8, -2});
		}
	}
}

TEST_CASE("the spa gives one treatment at a time; its button ends it") {
	Salon salon(R"({ "name": "Spa", "like": "Prefabs/Objects/Salon/SpaMachine", "at": [0, 0] })");
	auto shown = [&] {
		std::string found;
		for (std::string part : {"ButtonSteam", "ButtonMassage", "ButtonLight"})
			found += salon.world.Find("Spa/Parts/" + part + "/Lit")->Get<SpriteRenderer>()->color.a > 0.5f ? "+" : "-";
		return found;
	};
	auto press = [&](const std::string& button) { salon.child.Tap("Spa/Parts/" + button); };
	CHECK(shown() == "---");
	press("ButtonSteam");
	press("ButtonLight"); // the hood is still on its way
	salon.world.Run(1);
	CHECK(shown() == "+--");
	press("ButtonMassage");
	salon.world.Run(1);
	CHECK(shown() == "-+-");
	salon.child.Tap("Spa"); // no button
	press("ButtonMassage");
	press("ButtonMassage"); // and once more while it goes away
	salon.world.Run(1);
	CHECK(shown() == "-+-");
	CHECK(salon.world.Find("Spa/Parts/Massage")->LocalPosition().x == doctest::Approx(0));
	press("ButtonMassage");
	salon.world.Run(1);
	CHECK(shown() == "---");
}

TEST_CASE("a save that knows more treatments than the spa has shows none") {
	Salon salon(R"({ "name": "Spa", "like": "Prefabs/Objects/Salon/SpaMachine",
		"SpaMachine": { "m_currentSelectedIndex": 7 } })");
	salon.child.Tap("Spa/Parts/ButtonLight");
	salon.world.Run(1);
	CHECK(salon.world.Find("Spa/Parts/Beam")->Get<SpriteRenderer>()->color.a > 0.5f);
}

TEST_CASE("a hat, a jumper, or cloth, is sewn in the colour of the thread") {
	Salon salon(R"(
		{ "name": "Machine", "like": "Prefabs/Objects/Salon/SewingMachine", "at": [0, -2] },
		{ "name": "Cap", "like": "Prefabs/Objects/Salon/Cap", "at": [-4, -3.5] },
		{ "name": "Jumper", "like": "Prefabs/Objects/Salon/PetJumper", "at": [4, -3.7] },
		{ "name": "Cloth", "like": "Prefabs/Objects/Salon/FabricRollStripes", "at": [6, -3.7] },
		{ "name": "Sky", "at": [-2.6, -3.5], "like": "Prefabs/Objects/Salon/Spool" },
		{ "name": "Gold", "at": [2.6, -3.5], "like": "Prefabs/Objects/Salon/Spool", "FblThread": { "m_colorID": "gold" } }
	)");
	auto cap = [&] { return salon.world.Find("Cap/Parts/Picture")->Get<SpriteRenderer>()->sprite->path; };
	auto sew = [&] {
		salon.child.Tap("Machine");
		salon.world.Run(0.5f);
		return cap().substr(cap().rfind('-') + 1);
	};
	salon.Drop("Cap", salon.world.Find("Machine/SewingPlace")->Position().XY());
	salon.world.Run(0.5f);
	REQUIRE(salon.PlaceOf("Cap") == "SewingPlace");
	CHECK(sew() == "tomato"); // there's no thread yet
	Vector2 pin = salon.world.Find("Machine/SpoolPlace")->Position().XY();
	salon.Drop("Gold", pin);
	salon.world.Run(0.5f);
	CHECK(sew() == "tomato"); // nobody drew a golden cap
	salon.Drop("Sky", pin);
	salon.world.Run(0.5f);
	REQUIRE(salon.PlaceOf("Sky") == "SpoolPlace");
	CHECK(salon.PlaceOf("Gold") != "SpoolPlace"); // it has made room
	CHECK(sew() == "sky");
	for (auto [thing, sewn] : {std::pair{"Jumper", "pet-jumper-sky"}, {"Cloth", "fabric-roll-stripes-sky"}}) {
		salon.Drop(thing, salon.world.Find("Machine/SewingPlace")->Position().XY());
		salon.world.Run(0.5f);
		sew();
		auto& picture = *salon[thing].Parts().Trans()->FindChild("Picture")->Get<SpriteRenderer>();
		CHECK(picture.sprite->path.ends_with(sewn));
	}
}
