// The airport hall: money, tickets and their machines, the departures board, and luggage.

#include "engine/draw.h"
#include "engine/resources.h"
#include "tests/support/room.h"
#include <set>

namespace TicketsTest {
using namespace RoomTest;

std::string Airport(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Airport/)" + name + R"(", "at": )" + at + more +
		" }";
}
std::string Coins(int count) {
	std::string coins;
	for (int i = 1; i <= count; i++)
		coins += R"(, { "name": "Coin)" + std::to_string(i) +
			R"(", "like": "Prefabs/Objects/Market/CoinGold", "at": [)" + std::to_string(i) + ", -3.6] }";
	return coins;
}
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
std::string Picture(Room& room, const std::string& path) {
	auto& sprite = room.world.Find(path)->Get<SpriteRenderer>()->sprite;
	return sprite ? sprite->path : "";
}

// A location that remembers.
void Build(Room& room, const std::string& fixtures, const std::string& onTheFloor) {
	AddTextResource("Locations/natural5",
		R"({ "children": [{ "name": "GameplayGroup", "children": [
		{ "name": "Ground", "Fixture": { "visible": false }, "Surfaces": { "parts": [{ "name": "Floor", "size": [40, 3.4], "m_isBottomScreenBorder": true }] },
		  "children": [{ "name": "Floor", "BoxCollider2D": { "offset": [0, -4.15] }, "children": [)" +
			onTheFloor + "] } ] }," + fixtures + "] }] }");
	room.Enter("natural5");
}

TEST_CASE("four coins are worth a note; a fifth one counts for the next") {
	Room room(Airport("CashMachine", "[-3, 0]") + Coins(8) + "," + Thing("Ball", "[-7, -3.6]"));
	auto pull = [&] { room.child.Tap("CashMachine/Lever"), room.world.Run(1.5f); };
	auto lamps = [&] {
		int lit = 0;
		for (const char* lamp : {"1", "2", "3", "4"})
			lit += room.world.Find(std::string("CashMachine/Lamp") + lamp)->Get<SpriteRenderer>()->color.a > 0;
		return lit;
	};
	for (int coin = 1; coin <= 3; coin++) {
		room.child.Drag("Coin" + std::to_string(coin), "CashMachine/CashCoinPlaceCollider", PlayScript::End::OwnMiddle);
		room.world.Run(1);
		CHECK(lamps() == coin);
	}
	pull();
	CHECK(room.On("Tray") == List());
	auto insert = [&](std::initializer_list<const char*> coins) {
		for (const char* coin : coins) {
			room.child.Drag(coin, "CashMachine/CashCoinPlaceCollider", PlayScript::End::OwnMiddle);
			room.world.Run(1);
		}
	};
	insert({"Coin4", "Coin5"});
	pull();
	CHECK(room.On("Tray") == List{"BankNoteLeaf1"});
	CHECK(lamps() == 1);
	pull();
	CHECK(room.On("Tray").size() == 1);
	insert({"Coin6", "Coin7", "Coin8"});
	pull();
	CHECK(room.On("Tray") == List{"BankNoteRose1"}); // the first note has made room
}

TEST_CASE("without notes, the coins stay counted") {
	Room room(
		Airport("CashMachine", "[-3, 0]", R"(, "FblCashExchangeMachine": { "m_pool": "Lamp1", "m_itemCost": 1 })") +
		Coins(1));
	room.child.Drag("Coin1", "CashMachine/CashCoinPlaceCollider", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	for (int i = 0; i < 2; i++) {
		room.Sounds();
		room.child.Tap("CashMachine/Lever");
		room.world.Run(1);
		CHECK(room.Sounds().find("wrong") != std::string::npos);
	}
}

TEST_CASE("a number hangs out of the slot until it's taken, also on the next visit") {
	Room room("");
	Build(room, Airport("TicketDispenser", "[0, 0]"), Thing("Ball", "[6, -3.6]"));
	auto tap = [&] { room.child.Tap("TicketDispenser/Parts"), room.world.Run(1); };
	auto slot = [&] { return room.world.Find("TicketDispenser/Exit")->LocalPosition(); };
	Vector3 inside = slot();
	tap(), tap();
	CHECK(room.On("Exit") == List{"nt5QueueTicket1"});
	room.Leave();
	room.Enter("natural5");
	tap();
	REQUIRE(room.On("Exit") == List{"nt5QueueTicket1"});
	room.Drop("nt5QueueTicket1", {4, -2});
	CHECK(slot().y == inside.y);
	for (int number = 2; number <= 8; number++) {
		std::string next = "nt5QueueTicket" + std::to_string(number);
		tap();
		REQUIRE(room.On("Exit") == List{next});
		room.Drop(next, {-4, -2});
	}
	tap();
	CHECK(room.On("Exit") == List());
}

TEST_CASE("the counter reads a number and lets it drop, unless somebody takes it first") {
	Room room(Airport("TicketCounter", "[0, 0]") + R"(, { "name": "QueueTicket1", "at": [4, -3.5],
		"Movable": { "type": ["Holdable"] }, "ScannableTicket": { "m_placeColliderTarget": "TicketCounterPlace" } })");
	room.child.Drag("QueueTicket1", "TicketCounter/TicketCounterPlace", PlayScript::End::OwnMiddle);
	room.world.Run(0.8f);
	CHECK(PlaceOf(room, "QueueTicket1") == "TicketCounterPlace");
	CHECK(room.Sounds().find("scan") != std::string::npos);
	room.world.Run(2.5f);
	CHECK(PlaceOf(room, "QueueTicket1") == "FloorSurface");

	room.child.Drag("QueueTicket1", "TicketCounter/TicketCounterPlace", PlayScript::End::OwnMiddle);
	room.world.Run(0.6f);
	room.Take("QueueTicket1");
	room.world.Run(2);
	CHECK(room["QueueTicket1"].IsInAction);
	room.Release();
}

TEST_CASE("what lies on the counter isn't read") {
	Room room(Airport("TicketCounter", "[0, 0]",
		R"(, "Surfaces": { "parts": [{ "name": "Top", "at": [0, 2], "size": [3, 0.1] }] },
		"children": [{ "name": "Top", "children": [)" +
			Thing("Ball", "[0, 0.3]") + "] }]"));
	room.world.Run(3);
	CHECK(room.Sounds().find("scan") == std::string::npos);
}

TEST_CASE("a number that was being read as the child left drops on the next visit") {
	Room room("");
	room.Enter("airport1");
	room.child.Run("tap TicketDispenser\n wait 1\n drag ar1QueueTicket1 into TicketCounter/TicketCounterPlace");
	room.world.Run(0.8f);
	REQUIRE(PlaceOf(room, "ar1QueueTicket1") == "TicketCounterPlace");
	room.Leave();
	room.Enter("airport1");
	room.world.Run(3);
	CHECK(PlaceOf(room, "ar1QueueTicket1") == "FloorSurface");
}

TEST_CASE("the gate takes only tickets that the reader has stamped, and leaves a stub of their colour") {
	Room room(Airport("CheckInReader", "[-3, 0]") + "," + Airport("GateCutter", "[3, 0]") + "," +
		Airport("BoardingTicketRose", "[0, -3.6]"));
	auto give = [&](const std::string& place) {
		room.child.Drag("BoardingTicketRose", place, PlayScript::End::OwnMiddle);
		room.world.Run(0.5f);
	};
	give("GateCutter/AirportTicketCutterPlace");
	room.world.Run(1);
	CHECK(PlaceOf(room, "BoardingTicketRose") == "FloorSurface");
	give("CheckInReader/AirportTicketMachinePlace");
	CHECK(Picture(room, "CheckInReader/Parts/Sign").ends_with("checking"));
	room.world.Run(2.5f);
	CHECK(Picture(room, "BoardingTicketRose/Parts/Picture").ends_with("checked"));
	CHECK(Picture(room, "CheckInReader/Parts/Sign") == "");
	give("GateCutter/AirportTicketCutterPlace");
	CHECK(room["BoardingTicketRose"].IsInAction); // and can't be pulled out again
	room.world.Run(2);
	CHECK(room["BoardingTicketRose"].Trashed);
	auto onTheFloor = room.On("FloorSurface");
	REQUIRE(onTheFloor.size() == 1);
	CHECK(Picture(room, onTheFloor[0] + "/Parts/Picture").ends_with("stub-rose"));
}

TEST_CASE("a ticket that waits in the reader makes room for the next") {
	Room room(Airport("CheckInReader", "[0, 0]") + "," + Airport("BoardingTicketSun", "[-5, -3.6]") + "," +
		Airport("BoardingTicketSky", "[5, -3.6]"));
	auto give = [&](const std::string& ticket) {
		room.child.Drag(ticket, "CheckInReader/AirportTicketMachinePlace", PlayScript::End::OwnMiddle, 0.1f);
	};
	give("BoardingTicketSun");
	room.Drop("BoardingTicketSky", {0, 0}); // too early
	room.world.Run(2.5f);
	CHECK(room.On("AirportTicketMachinePlace") == List{"BoardingTicketSun"});
	give("BoardingTicketSky");
	room.world.Run(2.5f);
	CHECK(room.On("AirportTicketMachinePlace") == List{"BoardingTicketSky"});
	CHECK(PlaceOf(room, "BoardingTicketSun") == "FloorSurface");
}

TEST_CASE("who leaves while the reader has a ticket finds it stamped and outside") {
	Room room("");
	Build(room, Airport("CheckInReader", "[0, 0]"), Airport("BoardingTicketSun", "[4, -3.6]"));
	room.child.Drag("nt5BoardingTicketSun", "CheckInReader/AirportTicketMachinePlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	room.Leave();
	room.Enter("natural5");
	CHECK(PlaceOf(room, "nt5BoardingTicketSun") == "AirportTicketMachinePlace");
	CHECK(room["nt5BoardingTicketSun"].RootTransform().LocalPos().y == doctest::Approx(-0.55f));
	CHECK(Picture(room, "nt5BoardingTicketSun/Parts/Picture").ends_with("checked"));
}

TEST_CASE("the board shows its timetable page by page") {
	auto board = [](int flights) {
		std::string data;
		for (int i = 1; i <= flights; i++)
			data +=
				std::string(i > 1 ? "," : "") + R"({ "m_desitnation": "beach", "m_id": ")" + std::to_string(i) + "\" }";
		return Airport("DepartureBoard", "[0, 0]", R"(, "FblScheduleBoard": { "m_scheduleData": [)" + data + "] }");
	};
	auto shown = [](Room& room) {
		std::string numbers;
		for (const char* row : {"1", "2", "3", "4"})
			numbers += room.world.Find(std::string("DepartureBoard/Parts/Row") + row + "/Id")->Get<Text>()->text + ".";
		return numbers;
	};
	SUBCASE("the last page has empty rows") {
		Room room(board(6));
		std::string first = shown(room);
		room.child.Tap("DepartureBoard"), room.child.Tap("DepartureBoard"); // the second one is too early
		room.world.Run(2.5f);
		std::string second = shown(room);
		CHECK(std::set{first, second} == std::set<std::string>{"1.2.3.4.", "5.6..."});
		room.world.Run(12);
		CHECK(shown(room) == first);
	}
	SUBCASE("without flights it stays empty") {
		Room room(board(0));
		room.child.Tap("DepartureBoard");
		room.world.Run(11);
		CHECK(shown(room) == "....");
	}
}

TEST_CASE("what was packed is in the suitcase tomorrow") {
	Room room("");
	Build(room, Thing("Ball", "[6, 0]"),
		Airport("SuitcaseTomato", "[0, -3.4]") + "," + Airport("PassportCat", "[4, -3.6]"));
	auto tap = [&] { room.child.Tap("nt5SuitcaseTomato"), room.world.Run(0.5f); };
	tap();
	room.child.Drag("nt5PassportCat", "nt5SuitcaseTomato/InsideSurfaceCol", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	REQUIRE(PlaceOf(room, "nt5PassportCat") == "Inside");
	room.child.Tap("nt5SuitcaseTomato/Open"), room.world.Run(0.5f);
	CHECK_FALSE(room["nt5PassportCat"].Object().IsActive());
	room.Drop("nt5SuitcaseTomato", {-5, -3.4f});
	room.Leave();
	room.Enter("natural5");
	CHECK_FALSE(room["nt5PassportCat"].Object().IsActive());
	tap();
	CHECK(room["nt5PassportCat"].Object().IsActive());
	CHECK(PlaceOf(room, "nt5PassportCat") == "Inside");
}

} // namespace TicketsTest
