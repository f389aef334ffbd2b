// The arcade's cabinets.

#include "engine/draw.h"
#include "engine/log.h"
#include "tests/support/room.h"

namespace ArcadeTest {
using namespace RoomTest;

std::string Arcade(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Arcade/)" + name + R"(", "at": )" + at + more +
		" }";
}
const std::string withGame =
	R"(, "children": [{ "name": "GameSlot", "children": [{ "name": "Game", "like": "Prefabs/Objects/Arcade/CartridgeCat" }] }])";
std::string PlaceOf(Room& room, const std::string& thing) { return room[thing].Object().Parent()->name; }
Vector2 At(Room& room, const std::string& path) { return room.world.Find(path)->LocalPosition().XY(); }

TEST_CASE("the game machine shows the game in its slot, tomorrow, too, and another takes its place") {
	Room room("");
	room.Enter("toycandy");
	auto shown = [&] {
		List games;
		for (SceneObject* game : room.world.Find("GameMachine/Parts/On/Games")->Children())
			if (game->IsActive()) games.push_back(game->name);
		return games;
	};
	CHECK(shown() == List{"Rocket"});
	room.child.Tap("GameMachine");
	room.world.Run(0.2f);
	CHECK(At(room, "GameMachine/Parts/On/Heroes").x < -0.5f); // it flies where the stick points
	room.child.Drag("toyCartridgeRocket", "640,650");
	room.world.Run(1);
	CHECK(shown().empty());
	for (const char* game : {"toyCartridgeRocket", "toyCartridgeGhost"}) {
		room.child.Drag(game, "GameMachine/GameSlot");
		room.world.Run(2);
		CHECK(room.On("GameMachine/GameSlot") == List{game}); // the other made room
	}
	room.Take("toyCartridgeRocket"); // carried past
	room.Carry(room.world.Find("GameMachine/GameSlot")->Position().XY());
	room.Carry({0, -3});
	room.Release();
	CHECK(shown() == List{"Ghost"});
	room.Leave();
	room.Enter("toycandy");
	CHECK(shown() == List{"Ghost"});
}

TEST_CASE("the crane runs while a game is in its slot, and brings what its claw finds") {
	Room room(Arcade("ClawCrane", "[0, 1.35]", withGame));
	room.child.Hold("ClawCrane/ButtonLeft", 0.75f);
	CHECK(At(room, "ClawCrane/Parts/Rail/Claw").x == doctest::Approx(-1.5f).epsilon(0.1));
	room.child.Tap("ClawCrane/ButtonGrab");
	room.world.Run(7);
	CHECK(room.On("ClawCrane/Tray") == List{"CranePrize2"}); // the only one there
	CHECK(At(room, "ClawCrane/Parts/Rail/Claw").x == 0);

	// The game is taken out in the middle of a grab, which ends all the same.
	room.child.Hold("ClawCrane/ButtonRight", 0.75f);
	room.child.Tap("ClawCrane/ButtonGrab");
	room.world.Run(0.5f);
	room.Drop("Game", {8, -3});
	room.world.Run(7);
	CHECK(room.On("ClawCrane/Tray") == List{"CranePrize3"}); // the other made room
	room.child.Hold("ClawCrane/ButtonLeft", 0.5f);           // it is off
	CHECK(At(room, "ClawCrane/Parts/Rail/Claw").x == 0);
}

TEST_CASE("a grab that the child leaves behind is over on the next visit") {
	Room room("");
	room.Enter("toycandy");
	room.child.Hold("ClawCrane/ButtonLeft", 0.75f);
	room.child.Tap("ClawCrane/ButtonGrab");
	room.world.Run(0.5f);
	room.Leave();
	room.Enter("toycandy");
	CHECK(At(room, "ClawCrane/Parts/Rail/Claw").x == 0);
	CHECK(At(room, "ClawCrane/Parts/Rail/Claw/Hand").y == doctest::Approx(-0.2));
}

TEST_CASE("a crane whose author forgot the claw does nothing") {
	Room room(Arcade("ClawCrane", "[0, 1.35]", R"(, "FblClawGameMachine": { "m_claw": "" })" + withGame));
	WantProblem("FblClawGameMachine lacks what it needs");
	for (const char* button : {"ButtonLeft", "ButtonGrab"}) room.child.Tap(std::string("ClawCrane/") + button);
	room.world.Run(3);
	CHECK(room.On("ClawCrane/Tray").empty());
}

TEST_CASE("a button held while the crane is switched on doesn't leave the claw drifting") {
	Room room(Arcade("ClawCrane", "[0, 1.35]") + "," + Arcade("CartridgeCat", "[8, -3]"));
	room.child.Hold("ClawCrane/ButtonLeft", 0.3f);
	room.child.Drag("CartridgeCat", "ClawCrane/GameSlot", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(At(room, "ClawCrane/Parts/Rail/Claw").x == 0);
	room.child.Hold("ClawCrane/ButtonLeft", 0.3f);
	float x = At(room, "ClawCrane/Parts/Rail/Claw").x;
	CHECK(x < 0);
	room.world.Run(1);
	CHECK(At(room, "ClawCrane/Parts/Rail/Claw").x == x);
	room.child.Tap("ClawCrane/ButtonLeft"); // goes far enough to be seen
	room.world.Run(1);
	CHECK(At(room, "ClawCrane/Parts/Rail/Claw").x < x - 0.4f);
}

TEST_CASE("the gallery's targets fall when they are shot, and others come") {
	Room room(Arcade("BallGallery", "[0, 1.35]", withGame));
	auto standing = [&] {
		int count = 0;
		for (int i = 1; i <= 6; i++)
			count += room.world.Find("BallGallery/Parts/Target" + std::to_string(i))->LocalScale().y > 0.9f;
		return count;
	};
	CHECK(standing() > 0);
	room.Sounds();
	bool hasHit = false;
	for (int shot = 0; shot < 100 && !hasHit; shot++) { // the targets come and go at random
		room.world.Find("BallGallery/Parts/Side/Gun")->SetLocalAngle(float(shot % 19 - 9) * 7.5f);
		room.child.Tap("BallGallery");
		room.world.Run(1.1f);
		hasHit = room.Sounds().find("arcade_correct") != std::string::npos;
	}
	CHECK(hasHit);
	room.world.Run(30);
	CHECK(standing() > 0);
	room.Drop("Game", {8, -3});
	room.world.Run(1);
	CHECK(standing() == 0);
}

TEST_CASE("the button below a note catches it") {
	const std::pair<std::string, List> cabinets[] = {
		{"Arcade/NoteCabinet", {"Heart", "Star", "Clover", "Drop"}}, {"Fair/FairOrgan", {"Heart", "Drop", "Clover"}}};
	for (auto& [cabinet, lanes] : cabinets) {
		CAPTURE(cabinet);
		Room room(R"({ "name": "Cabinet", "like": "Prefabs/Objects/)" + cabinet + R"(", "at": [0, 1.35] })");
		int caught = 0;
		for (int half = 0; half < 40; half++) {
			for (auto& lane : lanes) {
				std::string path = "Cabinet/Parts/Note" + lane;
				SceneObject* note = room.world.Find(path + "_clone");
				if (!note || note->LocalPosition().y < At(room, path).y - 1)
					continue; // it might be gone before the tap
				room.Sounds();
				room.child.Tap("Cabinet/Button" + lane);
				room.world.Run(0.05f);
				CHECK(room.Sounds().find("arcade_correct") != std::string::npos);
				caught++;
			}
			room.world.Run(0.5f);
		}
		CHECK(caught > 3);
	}
}

TEST_CASE("the frog catches what flies above it, and it comes back") {
	Room room(Arcade("FrogMachine", "[0, 1.35]"));
	room.Sounds();
	bool hasCaught = false;
	for (int shot = 0; shot < 20 && !hasCaught; shot++) {
		room.child.Drag("FrogMachine/Parts/Pond/Frog", "FrogMachine/Parts/Pond/Bee");
		room.world.Run(0.8f);
		hasCaught = room.Sounds().find("arcade_correct") != std::string::npos;
	}
	CHECK(hasCaught);
	room.world.Run(5);
	for (const char* bug : {"Fly", "Bee", "Moth"})
		CHECK(room.world.Find("FrogMachine/Parts/Pond/" + std::string(bug) + "/Parts")->LocalScale().y ==
			doctest::Approx(1));
}

TEST_CASE("the frog's tongue is as long on every visit") {
	Room room("");
	auto tongue = [&] {
		room.Enter("toycandy");
		return room.world.Find("FrogMachine/Parts/Pond/Frog/Parts/Mouth/Tongue")->LocalPosition();
	};
	Vector3 first = tongue();
	room.Leave();
	CHECK(tongue() == first);
}

TEST_CASE("a ball gives its speed to the one that it meets, and all come to rest") {
	auto ball = [](const std::string& name, float x) {
		return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Arcade/BilliardBall", "at": [)" +
			std::to_string(x) + ", 0.47] }";
	};
	Room room(Arcade("BilliardTable", "[0, -2]",
		R"(, "children": [{ "name": "Cloth", "children": [)" + ball("One", -3) + "," + ball("Two", 0) + "," +
			ball("Three", 0.9f) + "] }]"));
	room.child.Tap("BilliardTable");
	room.world.Run(12);
	float rest = At(room, "One").x + At(room, "Two").x + At(room, "Three").x;
	CHECK(rest != doctest::Approx(-2.1f));
	List order{"One", "Two", "Three"};
	for (size_t i = 0; i + 1 < order.size(); i++) CHECK(At(room, order[i + 1]).x - At(room, order[i]).x > 0.7f);
	room.world.Run(2);
	CHECK(At(room, "One").x + At(room, "Two").x + At(room, "Three").x == rest);
	room.child.Tap("One"); // rolls, or hands its speed on
	room.world.Run(0.1f);
	CHECK(At(room, "One").x + At(room, "Two").x + At(room, "Three").x != rest);
}

TEST_CASE("a cue sends the ball away that it's moved against") {
	Room room(Arcade("BilliardTable", "[0, -2]", R"(, "children": [{ "name": "Cloth", "children": [
			{ "name": "Ball", "like": "Prefabs/Objects/Arcade/BilliardBall", "at": [0, 0.47] }] }])") +
		R"(, { "name": "Cue", "at": [-6, -3.5], "Movable": { "size": [1, 0.2], "type": ["Toy"], "touches": ["BallPlace"] } })");
	room.Take("Cue");
	room.Carry({-0.7f, -0.9f});
	room.world.Run(0.1f);
	CHECK(At(room, "Ball").x > 0.2f);
}

TEST_CASE("a token buys one capsule") {
	Room room(Arcade("CapsuleMachine", "[0, 0.6]") + "," + Arcade("CoinStar", "[5, -3]") + "," +
		Arcade("CoinHeart", "[7, -3]"));
	room.child.Tap("CapsuleMachine/Handle");
	room.world.Run(2);
	CHECK(room.On("CapsuleMachine/Tray").empty());
	room.child.Drag("CoinStar", "CapsuleMachine/GachaCoinPlaceCollider", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	room.child.Drag("CoinHeart", "CapsuleMachine/GachaCoinPlaceCollider", PlayScript::End::OwnMiddle);
	CHECK(PlaceOf(room, "CoinHeart") != "GachaCoinPlaceCollider"); // one at a time
	room.child.Tap("CapsuleMachine/Handle");
	room.child.Tap("CapsuleMachine/Handle");
	room.world.Run(3);
	CHECK(room.On("CapsuleMachine/Tray").size() == 1);
}

TEST_CASE("the racing cabinet drives while it is held, and steers with the finger") {
	Room room(Arcade("RacingCabinet", "[0, 1.35]"));
	auto scenery = [&] {
		float sum = 0;
		for (SceneObject* piece : room.world.Find("RacingCabinet/Parts/Screen/Roadside")->Children())
			if (piece->IsSelfActive()) sum += piece->LocalPosition().y * piece->LocalScale().y;
		return sum;
	};
	float before = scenery();
	room.world.Run(1);
	CHECK(scenery() == before);
	room.child.Hold("RacingCabinet", 1);
	CHECK(scenery() != before);
	room.child.Drag("640,300", "900,300");
	CHECK(At(room, "RacingCabinet/Parts/Screen/Car").x > 0.05f);
}

TEST_CASE("each tile of the musical floor has its tone") {
	Room room(Arcade("MusicFloor", "[0, -4.6]") +
		R"(, { "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [8, -2] },)" + Thing("Ball", "[-8, -3.7]"));
	room.Sounds();
	room.child.Tap("MusicFloor/Tile3");
	room.world.Run(0.05f);
	CHECK(room.Sounds().find("tone_3") != std::string::npos);
	room.child.Drag("Ball", "MusicFloor/Tile1", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(room.Sounds().find("tone_") != std::string::npos);
	Vector2 middle = room.OnScreen(room["Ball"].Object().Position().XY());
	CHECK(Distance(room.child.WhereIs("Ball"), middle) < 8); // the tile leaves it to the finger
	const float foot = room["Tim"].WorldBottomPos().y - room["Tim"].RootTransform().Y();
	for (float below : {0.05f, 0.2f, 0.3f, 0.6f}) { // the tile's upper edge
		CAPTURE(below);
		room.Drop("Tim", {1.2f, -4.607f - below - foot});
		CHECK(PlaceOf(room, "Tim") == "Tone7");
	}
}

} // namespace ArcadeTest
