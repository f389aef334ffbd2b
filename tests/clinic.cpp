// The clinic's waiting room, the cloud chair and the giraffe's bed.

#include "engine/draw.h"
#include "engine/resources.h"
#include "tests/support/room.h"

namespace ClinicTest {
using namespace RoomTest;

std::string Clinic(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Clinic/)" + name + R"(", "at": )" + at + more +
		" }";
}

std::string Person(const std::string& name, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/People/Adult", "at": [-7, -2.5])" + more + " }";
}

TEST_CASE("tickets come one after the other; one that was on its way when the child left hangs out of the slot") {
	Room room("");
	AddTextResource("Locations/natural5",
		R"({ "children": [{ "name": "GameplayGroup", "children": [)" + Clinic("TicketSnail", "[0, 0]") +
			R"(, { "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true }] } }] }] })");
	room.Enter("natural5");
	auto ticket = [&](int number) { return "nt5WaitingTicket" + std::to_string(number); };
	auto seen = [&] {
		List names;
		for (auto& object : room.world.Find("TicketSnail/Tickets")->Children())
			if (object->Get<FblObject>() && object->IsSelfActive()) names.push_back(object->name);
		return names;
	};
	auto print = [&] { room.child.Tap("TicketSnail/Parts"), room.world.Run(1.2f); };

	room.child.Tap("TicketSnail/Parts"), room.child.Tap("TicketSnail/Parts");
	CHECK(seen() == List{ticket(1)});
	CHECK(room[ticket(1)].IsInAction);
	room.Leave();
	room.Enter("natural5");
	CHECK(seen() == List{ticket(1)});
	CHECK(room[ticket(1)].Object().LocalPosition().y < -0.4f);
	room.Drop(ticket(1), {4, -3});
	print();
	CHECK(seen() == List{ticket(2)});
	print(), room.world.Run(1);
	CHECK(seen() == List{ticket(3)}); // and pushes the last one off
	CHECK(room.On("FloorSurface").size() == 2);

	room.Leave(); // nobody took the third one
	room.Enter("natural5");
	CHECK(seen() == List());
	for (int number = 3; number <= 8; number++) {
		CAPTURE(number);
		print();
		REQUIRE(seen() == List{ticket(number)});
		room.Drop(ticket(number), {-4, -3});
	}
	print();
	CHECK(seen() == List());
	CHECK(room.On("FloorSurface").size() == 8);
}

TEST_CASE("the scale counts up to what things, children and grown-ups may weigh, and down when they leave") {
	const std::string person = R"(, "at": [-7, -2.5], "like": "Prefabs/Objects/People/)";
	const struct {
		std::string name, thing;
		float min, max;
	} cases[] = {{"Ball", Thing("Ball", "[-7, -3.7]"), 20, 100},
		{"Ann", R"({ "name": "Ann")" + person + R"(Adult", "FblCharacter": { "m_charId": "adult1" } })", 100, 200},
		{"Tom", R"({ "name": "Tom")" + person + R"(Child", "FblCharacter": { "m_charId": "Kid1" } })", 80, 120}};
	for (auto& [name, thing, min, max] : cases) {
		CAPTURE(name);
		Room room(Clinic("TurtleScale", "[0, -4]") + "," + thing);
		auto shown = [&] { return std::stof(room.world.Find("TurtleScale/Parts/Weight")->Get<Text>()->text); };
		CHECK(shown() == 0);
		room.Drop(name, {0.3f, -3}); // the feet needn't be lifted above the shell
		REQUIRE(room.On("Shell") == List{name});
		float weight = shown();
		CHECK((weight >= min && weight <= max));
		room.world.Run(0.5f);
		CHECK(shown() == weight);
		room.Take(name);
		CHECK((shown() > 0 && shown() <= weight));
		room.Carry({7, -2.5f}), room.Release();
		room.world.Run(0.6f);
		CHECK(shown() == 0);
	}
}

TEST_CASE("who was on the scale when the child left is weighed at once; a present isn't") {
	for (bool isPresent : {false, true}) {
		CAPTURE(isPresent);
		Room room(Clinic("TurtleScale", "[0, -4]",
			R"(, "children": [{ "name": "Shell", "children": [)" +
				Thing("Ball", "[0, 0.4]", isPresent ? R"(, "FblGiftBox": {})" : "") + "] }]"));
		CHECK((std::stof(room.world.Find("TurtleScale/Parts/Weight")->Get<Text>()->text) == 0) == isPresent);
	}
}

TEST_CASE(
	"the cloud's mask comes to the mouth of whoever sits down, is there at once the next day, and goes up again") {
	auto maskMisses = [](Room& room) {
		return std::abs(room.world.Find("CloudChair/Parts/Air/Mask")->Position().y -
			room.world.Find("Ann/Parts/Head/MouthEat")->Position().y);
	};
	auto lever = [](Room& room) { return room.world.Find("CloudChair/Parts/Lever")->LocalPosition().y; };
	{
		Room room(Clinic("CloudChair", "[0, 0]",
			R"(, "children": [{ "name": "ChairPlaceColliderPart", "children": [)" + Person("Ann", R"(, "at": [0, 0])") +
				"] }]"));
		CHECK(maskMisses(room) < 0.01f);
		CHECK(lever(room) == doctest::Approx(0.7f));
		CHECK(room.Sounds() == "");
	}
	Room room(Clinic("CloudChair", "[0, 0]") + "," + Person("Ann") + "," + Thing("ToyA", "[7, -3.7]"));
	float rest = room.world.Find("CloudChair/Parts/Air/Mask")->LocalPosition().y;
	room.child.Drag("Ann", "CloudChair/ChairPlaceColliderPart", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	REQUIRE(room.On("ChairPlaceColliderPart") == List{"Ann"});
	CHECK(maskMisses(room) < 0.01f);
	CHECK(lever(room) == doctest::Approx(0.7f));
	room.child.Drag("ToyA", "100,260"); // past her
	room.world.Run(1);
	CHECK(maskMisses(room) < 0.01f);
	room.Take("Ann");
	room.world.Run(0.25f);
	CHECK((lever(room) > 0.1f && lever(room) < 0.6f));
	room.world.Run(0.4f);
	CHECK(room.world.Find("CloudChair/Parts/Air/Mask")->LocalPosition().y == doctest::Approx(rest));
	CHECK(lever(room) == doctest::Approx(0));
	room.Release();
}

TEST_CASE("a drip is used up once there is a patient in the giraffe's bed, whichever came first") {
	const std::string drip = R"({ "name": "Drip", "like": "Prefabs/Objects/Clinic/Drip", "at": [6, -3.2] })";
	for (bool isPatientFirst : {false, true}) {
		CAPTURE(isPatientFirst);
		Room room(Clinic("GiraffeBed", "[0, 0]") + "," + drip + "," + Person("Ann"));
		auto layDown = [&] {
			room.child.Drag("Ann", "GiraffeBed/BedHorLeftPlaceColliderPart", PlayScript::End::OwnMiddle);
		};
		auto hang = [&] { room.child.Drag("Drip", "GiraffeBed/InfusionPlace", PlayScript::End::OwnMiddle); };
		isPatientFirst ? layDown() : hang();
		room.world.Run(1);
		CHECK_FALSE(room["Drip"].Trashed);
		isPatientFirst ? hang() : layDown();
		FblObject& bag = room["Drip"];
		float farthest = 0; // in one step
		for (int step = 0; step < 60; step++) {
			Vector2 before = bag.RootTransform().Pos();
			room.world.Step();
			if (!bag.Trashed) farthest = std::max(farthest, Distance(before, bag.RootTransform().Pos()));
		}
		CHECK(farthest < 0.3f); // it doesn't jump on its way
		CHECK(bag.Trashed);
		CHECK(room.On("BedHorLeftPlaceColliderPart") == List{"Ann"});
	}
}

} // namespace ClinicTest
