// The fair at night: its games and rides.

#include "engine/draw.h"
#include "engine/random.h"
#include "roleplay/characters/character.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/user_input_controller.h"
#include "tests/support/room.h"

namespace FairTest {
using namespace RoomTest;

std::string Fair(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Fair/)" + name + R"(", "at": )" + at + more + " }";
}
const std::string people = R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] },
	{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] },)";
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
float Height(Room& room, const std::string& path) { return room.world.Find(path)->LocalPosition().y; }

TEST_CASE("the prize wheel gives what its pointer shows") {
	Room room(Fair("PrizeWheel", "[0, 1.2]"));
	SceneObject& wheel = *room.world.Find("PrizeWheel/Parts/Wheel");
	const char* const fields[] = {"Ghost", "Apple", "Balloon", "Star", "Lolly", "Ball", "Crown", "Heart"};
	std::map<std::string, std::string> fieldOf;
	for (const char* field : fields)
		for (SceneObject* prize : room.world.Find("PrizeWheel/Prizes/" + std::string(field))->Children())
			fieldOf[prize->name] = field;
	for (int spin = 0; spin < 5; spin++) {
		List before = room.On("PrizeTable/TableTop");
		room.child.Tap("PrizeWheel/Parts");
		room.world.Run(1);
		room.child.Tap("PrizeWheel/Parts"); // while it turns
		room.world.Run(5);
		float angle = std::fmod(wheel.LocalAngle(), 360.0f);
		List won;
		for (auto& thing : room.On("PrizeTable/TableTop"))
			if (!std::ranges::count(before, thing)) won.push_back(thing);
		std::string field = fields[int((angle < 0 ? angle + 360 : angle) / 45)];
		bool hasSome = std::ranges::any_of(fieldOf, [&](auto& prize) { return prize.second == field; });
		REQUIRE(won.size() == (hasSome ? 1 : 0));
		if (hasSome) CHECK(fieldOf[won[0]] == field);
		if (hasSome) fieldOf.erase(won[0]);
	}
}

TEST_CASE("quick strokes lift the bar up to the bell; slow ones don't") {
	Room room(Fair("StrengthTester", "[0, 1.3]"));
	auto strike = [&](int times, float pause) {
		for (int i = 0; i < times; i++) room.child.Tap("StrengthTester/Parts/Pad"), room.world.Run(pause);
	};
	float empty = Height(room, "StrengthTester/Parts/Window/Bar");
	strike(12, 0.9f);
	CHECK(Height(room, "StrengthTester/Parts/Window/Bar") < -0.5f);
	room.world.Run(5);
	CHECK(Height(room, "StrengthTester/Parts/Window/Bar") == doctest::Approx(empty));
	strike(14, 0.2f);
	CHECK(Height(room, "StrengthTester/Parts/Window/Bar") == doctest::Approx(0));
	room.world.Run(6);
	CHECK(Height(room, "StrengthTester/Parts/Window/Bar") == doctest::Approx(empty));
}

TEST_CASE("whoever is held into the ticket window looks out of it, big or small") {
	Room room(R"({ "name": "adult1", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] },
		{ "name": "kid1", "like": "Prefabs/Objects/People/Child", "at": [8, -2.5] },)" +
		Fair("TicketBooth", "[0, 0.45]"));
	for (const char* person : {"adult1", "kid1"}) {
		room.Drop(person, {0, 0});
		room.world.Run(1);
		CAPTURE(person);
		CHECK(PlaceOf(room, person).ends_with("Seller"));
		float face = room[person].Object().Find("Parts/Head")->Position().y;
		CHECK(face > room.world.Find("TicketBooth/Ledge")->Position().y);
	}
}

TEST_CASE("nine throws dunk anybody, who floats until somebody helps them out") {
	Room room(people + Fair("DunkTank", "[0, 1.1]"));
	float dry = Height(room, "DunkTank/Parts/Chair");
	auto throwNineTimes = [&] {
		for (int i = 0; i < 9; i++) room.child.Tap("DunkTank/Parts/Target/Board"), room.world.Run(0.7f);
	};
	throwNineTimes();
	CHECK(Height(room, "DunkTank/Parts/Chair") == dry); // nobody sits there
	room.child.Drag("Ann", "DunkTank/Parts/Chair");
	throwNineTimes();
	room.world.Run(2);
	CHECK(Height(room, "DunkTank/Parts/Chair") < dry - 1);
	CHECK(PlaceOf(room, "Ann") == "ChairPlaceColliderPart");
	room.Drop("Ann", {-8, -2});
	room.world.Run(2);
	CHECK(Height(room, "DunkTank/Parts/Chair") == doctest::Approx(dry));
}

TEST_CASE("a ball at the target dunks whoever sits there, and the chair brings them up again") {
	Room room(people + Fair("DunkTank", "[0, 1.1]") + "," + Thing("Ball", "[-5, -4]"));
	auto chair = [&] { return Height(room, "DunkTank/Parts/Chair"); };
	auto throwBall = [&] { room.child.Drag("Ball", "DunkTank/Parts/Target/Board"), room.world.Run(1); };
	float dry = chair();
	throwBall();
	CHECK(chair() == dry);
	room.child.Drag("Ann", "DunkTank/Parts/Chair");
	room.world.Run(1);
	throwBall();
	CHECK(chair() < dry - 1);
	room.world.Run(3);
	CHECK(chair() == doctest::Approx(dry));
	CHECK(PlaceOf(room, "Ann") == "ChairPlaceColliderPart");
}

TEST_CASE("whoever floats in the dunk tank stays there when a ball hits the target") {
	Room room(people + Fair("DunkTank", "[0, 1.1]") + "," + Thing("Ball", "[-5, -4]"));
	float dry = Height(room, "DunkTank/Parts/Chair");
	room.child.Drag("Ann", "DunkTank/Parts/Chair");
	for (int i = 0; i < 9; i++) room.child.Tap("DunkTank/Parts/Target/Board"), room.world.Run(0.7f);
	room.child.Drag("Ball", "DunkTank/Parts/Target/Board");
	for (int i = 0; i < 8; i++) {
		room.world.Run(0.5f);
		CHECK(Height(room, "DunkTank/Parts/Chair") < dry - 1);
	}
}

TEST_CASE("the hammer's blows add up on the strength tester") {
	Room room("");
	room.Enter("halloween1");
	float empty = Height(room, "StrengthTester/Parts/Window/Bar");
	for (int blow = 0; blow < 6; blow++)
		room.child.Drag("hl1BigHammer", "StrengthTester/Parts/Pad", PlayScript::End::Finger, 0.1f);
	CHECK(Height(room, "StrengthTester/Parts/Window/Bar") > empty + 1);
	room.world.Run(1);
	Vector2 pad = room.world.Find("StrengthTester/Parts/Pad")->Position().XY();
	CHECK(room.Game().GetUserInputController().TouchedAt(pad) == room["StrengthTester"].Parts().TapArea());
}

TEST_CASE("the ghost train runs while somebody sits in it, and ends where it began") {
	Room room(people + Fair("HauntedHouse", "[0, 1]"));
	SceneObject& wagon = *room.world.Find("HauntedHouse/Parts/Inside/Wagon");
	Vector2 station = wagon.LocalPosition().XY();
	room.child.Drag("Tim", "HauntedHouse/Parts/Inside/Wagon");
	room.world.Run(3);
	CHECK(Distance(wagon.LocalPosition().XY(), station) > 2);
	room.world.Run(20); // a second round begins
	Collider2D* tim = room["Tim"].Parts().TapArea();
	auto isSeen = [&] { return room.Game().GetUserInputController().TouchedAt(tim->WorldBounds().center.XY()) == tim; };
	while (!isSeen()) room.world.Step(); // the house hides him now and then
	room.Drop("Tim", {8, -3});
	room.world.Run(40);
	CHECK(Distance(wagon.LocalPosition().XY(), station) < 0.1f);
}

TEST_CASE("a toy rides on in the ghost train when somebody is only carried across its seat") {
	Room room(people + Fair("HauntedHouse", "[0, 1]") + "," + Thing("Ball", "[-5, -4]"));
	SceneObject& wagon = *room.world.Find("HauntedHouse/Parts/Inside/Wagon");
	room.child.Drag("Ball", "HauntedHouse/Parts/Inside/Wagon");
	room.Take("Ann");
	for (int i = 0; i < 60; i++)
		room.Move((room.OnScreen(wagon.Position().XY()) - room.OnScreen(room.held->WorldBottomPos())) * 0.3f);
	room.Carry({-8, -2}), room.Release();
	room.world.Run(40);
	Vector2 before = wagon.LocalPosition().XY();
	room.world.Run(2);
	CHECK(Distance(wagon.LocalPosition().XY(), before) > 1);
}

TEST_CASE("the ghost train that was left on its way sets out from its station tomorrow, also with a toy") {
	Room room("");
	room.Enter("halloween1");
	SceneObject* wagon = room.world.Find("Inside/Wagon");
	Vector2 station = wagon->LocalPosition().XY();
	room.child.Drag("hl1PlushOwl", "Inside/Wagon");
	room.world.Run(8);
	REQUIRE(Distance(wagon->LocalPosition().XY(), station) > 2);
	room.Leave();
	room.Enter("halloween1");
	CHECK(PlaceOf(room, "hl1PlushOwl") == "ChairPlaceColliderPartForAll");
	wagon = room.world.Find("Inside/Wagon");
	CHECK(Distance(wagon->LocalPosition().XY(), station) < 0.1f);
	room.world.Run(8);
	CHECK(Distance(wagon->LocalPosition().XY(), station) > 2);
}

TEST_CASE("the carousel carries its riders round, and draws the far ones first") {
	Room room(people + Fair("Carousel", "[0, 2]"));
	for (auto [near, far] : {std::pair{"Pig", "Moon"}, {"Horse", "Pumpkin"}}) {
		CAPTURE(near);
		SceneObject& seats = *room.world.Find("Carousel/Parts/Seats");
		auto wayFromFar = [&] { return (seats.Find(near)->Position() - seats.Find(far)->Position()).XY(); };
		while (wayFromFar().y > 0 || std::abs(wayFromFar().x) > 0.5f) room.world.Step(); // until it hides the far one
		room.Drop("Tim", seats.Find(near + std::string("/Ride/Seat"))->Position().XY() - Vector2{0, 0.3f});
		CHECK(room["Tim"].Object().IsBelow(*seats.Find(near)));
	}
	float leftmost = 99, rightmost = -99;
	for (int second = 0; second < 18; second++) {
		room.world.Run(1);
		float x = room["Tim"].Object().Position().x;
		leftmost = std::min(leftmost, x), rightmost = std::max(rightmost, x);
		std::map<int, float> heights; // by the order in which they are drawn
		for (const char* seat : {"Horse", "Pumpkin", "Frog", "Tiger", "Moon", "Pig"}) {
			SceneObject& object = *room.world.Find("Carousel/Parts/Seats/" + std::string(seat));
			heights[object.Get<SortingGroup>()->order] = object.LocalPosition().y;
		}
		REQUIRE(heights.size() == 6);
		CHECK(std::ranges::is_sorted(heights, std::greater(), [](auto& seat) { return seat.second; }));
	}
	CHECK(rightmost - leftmost > 8);
}

TEST_CASE("the swing ship takes nobody on while it swings, and ends level, though its flag waves on") {
	Room room(people + Fair("SwingShip", "[0, 1]", R"(, "Moves": { "on": "start", "part": "Parts/Flag", "rounds": -1,
		"angle": [[0.5, 20], [0.5, 0]] }, "children": [{ "name": "Parts", "children": [{ "name": "Flag" }] }])"));
	room.child.Drag("Ann", "SwingShip/Parts/Hull/ChairPlaceColliderPartForAll3");
	CHECK(PlaceOf(room, "Ann") == "ChairPlaceColliderPartForAll3");
	room.child.Tap("SwingShip");
	room.world.Run(2);
	CHECK(room.world.Find("SwingShip/Parts/Hull")->LocalAngle() != 0);
	room.Drop("Tim", room.world.Find("SwingShip/Parts/Hull/ChairPlaceColliderPartForAll")->Position().XY());
	CHECK(PlaceOf(room, "Tim") == "FloorSurface");
	room.world.Run(18);
	CHECK(room.world.Find("SwingShip/Parts/Hull")->LocalAngle() == doctest::Approx(0));
	float flag = room.world.Find("SwingShip/Parts/Flag")->LocalAngle();
	room.world.Run(0.2f);
	CHECK(room.world.Find("SwingShip/Parts/Flag")->LocalAngle() != flag);
	room.child.Drag("Tim", "SwingShip/Parts/Hull/ChairPlaceColliderPartForAll");
	CHECK(PlaceOf(room, "Tim") == "ChairPlaceColliderPartForAll");
}

TEST_CASE("what is put down below a seat stays there; people get on with their legs below it") {
	Room room(people + Thing("Ball", "[6, -2]") + "," + Fair("WingedHorse", "[0, 0]"));
	Vector2 seat = room.world.Find("WingedHorse/Parts/Horse/ChairPlaceColliderPartForAll")->Position().XY();
	auto dropped = [&](const char* who, float below) {
		room.Drop(who, seat - Vector2{0, below});
		room.world.Run(1);
		return PlaceOf(room, who);
	};
	CHECK(dropped("Ball", 1.2f) == "FloorSurface");
	CHECK(dropped("Ann", 0.5f) == "ChairPlaceColliderPartForAll");
	room.Drop("Ann", {-8, -2});
	CHECK(dropped("Ball", 1.2f) == "FloorSurface"); // also after somebody was carried
	CHECK(dropped("Ball", 0) == "ChairPlaceColliderPartForAll");
}

TEST_CASE("the winged horse doesn't land in front of what was put down below it") {
	Room room("");
	room.Enter("halloween1");
	auto foot = [&](const char* thing) { return room[thing].WorldBottomPos(); };
	room.child.Tap("WingedHorse");
	room.world.Run(3);
	room.Drop("hl1PumpkinLantern2", foot("WingedHorse") + Vector2{0.7f, 1.6f});
	room.world.Run(1);
	CHECK(foot("hl1PumpkinLantern2").y > foot("WingedHorse").y);
	room.world.Run(9);
	CHECK(foot("hl1PumpkinLantern2").y < foot("WingedHorse").y);
}

TEST_CASE("the Ferris wheel's cabins stay upright") {
	Room room(Fair("FerrisWheel", "[0, 0]"));
	for (int i = 0; i < 5; i++) {
		room.world.Run(1.3f);
		CHECK(
			std::remainder(room.world.Find("FerrisWheel/Parts/Wheel/Cabins/Sky")->Angle(), 360) == doctest::Approx(0));
	}
}

TEST_CASE("no foot shows below a closed cabin") {
	Room room(people + Fair("FerrisWheel", "[0, 0]"));
	SceneObject& leg = *room["Ann"].Object().Find("Parts/LegLeft");
	room.child.Drag("Ann", "FerrisWheel/Parts/Wheel/Cabins/Sky/Cabin");
	room.world.Run(1);
	REQUIRE(PlaceOf(room, "Ann").starts_with("ChairPlaceColliderPartForAll"));
	CHECK(!leg.IsActive());
	room.Drop("Ann", {-8, -3});
	room.world.Run(0.1f);
	CHECK(leg.IsActive());
}

TEST_CASE("who leaves while a balloon flies away misses it the next time, and finds a new one the time after") {
	Room room("");
	room.Enter("halloween1");
	Vector2 home = room["hl1BalloonStar"].RootTransform().Pos();
	room.child.Tap("hl1BalloonStar");
	room.world.Run(1);
	for (bool isThere : {false, true}) {
		room.Leave();
		room.Enter("halloween1");
		CHECK(room["hl1BalloonStar"].Trashed != isThere);
	}
	CHECK(room["hl1BalloonStar"].RootTransform().Pos() == home);
	CHECK(room["hl1BalloonStar"].GetFblComponent<FblDraggable>()->IsActive());
}

TEST_CASE("a balloon flies away for good, also from where it floats") {
	Room room(Fair("BalloonGhost", "[-6, 0]") + "," + Fair("BalloonMoon", "[6, 0]") +
		R"(, { "name": "SpaceTent", "like": "Prefabs/Objects/Gym/SpaceTent" })");
	room.child.Drag("BalloonMoon", "SpaceTent");
	room.world.Run(1);
	REQUIRE(PlaceOf(room, "BalloonMoon") == "OuterSpacePart");
	for (auto* balloon : {"BalloonGhost", "BalloonMoon"}) {
		room.child.Tap(balloon);
		room.world.Run(1);
		CHECK(room[balloon].Object().Position().y > 2);
		room.world.Run(7);
		CHECK(PlaceOf(room, balloon) == "TrashedPool");
	}
}

TEST_CASE("a bench that was put before the ghost house isn't behind it the next day") {
	Room room("");
	room.Enter("halloween1");
	auto isBefore = [&] {
		return room["hl1Bench"].Object().SiblingIndex() > room["HauntedHouse"].Object().SiblingIndex();
	};
	room.child.Drag(
		"hl1Bench", "HauntedHouse/Parts/Inside/Wagon/ChairPlaceColliderPartForAll", PlayScript::End::OwnMiddle);
	room.world.Run(2);
	CHECK(isBefore());
	room.Leave();
	room.Enter("halloween1");
	CHECK(isBefore());
}

} // namespace FairTest
