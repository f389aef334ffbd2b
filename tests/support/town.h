#pragma once

// The whole game on a disk of its own, with a barn that a test can look over, and an empty place beside it.

#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/model/constants.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tests/support/device.h"
#include <doctest/doctest.h>

namespace SavingTest {
using namespace Kestrane;
using namespace Kestrane::Fablion;

const char* const Barn = R"({ "children": [
	{ "name": "TapAreaCameraMover", "BoxCollider2D": { "size": [20, 8] } },
	{ "name": "GameplayGroup", "children": [
		{ "name": "Room", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "Floor", "at": [0, -3], "size": [20, 0.2], "m_isBottomScreenBorder": true } ] }, "children": [
			{ "name": "Floor", "children": [
				{ "name": "Ball", "at": [1, 0.6], "Movable": { "size": [1, 1], "type": ["Toy"] } },
				{ "name": "Post", "at": [6, 1], "Fixture": { "size": [0.5, 2] }, "FblMoveCollider": {} },
				{ "name": "Kite", "at": [-1, 4], "like": "Prefabs/Objects/Test/Kite" },
				{ "name": "Cart", "at": [-4, 0.6], "Movable": { "size": [2, 1], "type": ["Toy"] }, "children": [
					{ "name": "Tray", "at": [0, 0.5], "Fixture": { "visible": false }, "Counter": {}, "children": [
						{ "name": "Cup", "at": [0.3, 0], "Movable": { "size": [0.5, 0.5], "type": ["Toy"] } } ] } ] } ] },
			{ "name": "Lamp", "at": [2, 3], "Fixture": { "size": [1, 1] }, "Counter": {}, "Counter 2": { "m_number": 5 },
			  "children": [ { "name": "Leg", "at": [-1, 0] }, { "name": "Leg", "at": [1, 0] } ] } ] } ] }
] })";

struct Game : Device {
	explicit Game(bool hasPeople = false) {
		ForgetTemplates();
		ForgetAddedTexts();
		if (!hasPeople) AddTextResource(Constants::CharacterDefaultJSONLoadPath, "{}");
		WantProblem("no sound \"vo_"); // nobody has spoken the praises yet
		AddTextResource("Locations/barn", Barn);
		AddTextResource("Locations/grocery", R"({ "children": [ { "name": "GameplayGroup" } ] })");
		AddTextResource("Prefabs/Objects/Test/Paper",
			R"({ "Movable": { "size": [1, 1] }, "PrefabPath": { "m_path": "Test/Paper" } })");
		Restart();
	}

	void Restart() { StartIn("Gameplay"); }
	void Enter(const std::string& location) {
		Persister<FblPersister>().GameSceneName = location;
		world->LoadScene("Gameplay");
	}
	void Leave() {
		Location().FinishMotion();
		Location().Save();
	}
	void Write(const std::string& location, const std::string& text) { // its own file, which a new start reads
		ForgetTemplates();
		AddTextResource("Locations/" + location, text);
		AddTextResource("JSON/SceneData/" + location, "");
		LoadTemplate("Prefabs/ClonedGameObjects/" + location + "/GameplayGroup", Missing::IsFine);
	}

	FblObject& MakePaper(Vector2 at = {}) { // while playing
		return *Location().m_runtimeObjectCreator->CloneFblObject("Test/Paper", nullptr, at, false, false);
	}
	FblObject& Find(const std::string& name) {
		FblObject* object = Location().GetObjectById(name);
		REQUIRE_MESSAGE(object, name);
		return *object;
	}
	bool Has(const std::string& name) { return Location().GetObjectById(name); }
};
struct Town : Game { // where everybody lives: each start takes ten times as long
	Town() : Game(true) {}
};

} // namespace SavingTest
