#pragma once

// A room with nothing but a floor, and what a test puts into it:
//
//	Room room(Thing("Ball", "[0, -3.7]", R"(, "Ear": {})"));
//	room.child.Drag("Ball", "PegPlace");
//	CHECK(heard == List{"start", "end"});

#include "engine/play_script.h"
#include "roleplay/game_controller.h"
#include <doctest/doctest.h>

namespace RoomTest {
using namespace Kestrane;
using namespace Kestrane::Fablion;

using List = std::vector<std::string>;
// What happened to objects with an "Ear": events ("Bell Sibling ev_ring") and drags. A "Probe" hears every call.
extern List heard;

struct Room {
	explicit Room(const std::string& objects);
	Room(const std::string& scene, const std::string& objects); // one of data/Scenes, and what it's to have besides
	~Room();                                                    // nothing may have been wrong with the content

	FblObject& operator[](const std::string& name);
	FblGameController& Game();
	SfxManager& Sfx();
	List On(const std::string& part);                             // what lies on a surface or in a place
	void Send(const std::string& from, const std::string& event); // to everybody
	std::string Sounds();                                         // those that began since the last question

	// The finger, exactly: it takes a thing and carries its root to a point of the room.
	void Take(const std::string& thing);
	void Move(Vector2 way); // in pixels
	void Carry(Vector2 to); // until it is there and stays: the view may scroll, and the thing glides in the hand
	void Release();
	void Drop(const std::string& thing, Vector2 at);
	FblMainCameraController& View() { return Game().GetMainCameraController(); }
	Vector2 OnScreen(Vector2 at) { return Game().m_mainCamera->WorldToScreen(at); }
	Ref<FblObject> held;
	Vector2 finger;

	// A location that remembers, unlike the room.
	void Enter(const std::string& location);
	void Leave();

	std::string folder;
	World world;
	PlayScript child{world};

private:
	Routine PutAwayAgainAndAgain();
};

// One of the templates in Prefabs/Objects/Test, with further fields.
std::string Thing(const std::string& name, const std::string& at, const std::string& more = "");

} // namespace RoomTest

// So that a failed check shows what a list holds.
template <> struct doctest::StringMaker<RoomTest::List> {
	static String convert(const RoomTest::List& list) {
		std::string text = "{";
		for (auto& entry : list) text += (text.size() > 1 ? ", " : "") + entry;
		return (text + "}").c_str();
	}
};
