#include "app/tlmrw_fbl_system.h"
#include "engine/resources.h"
#include "framework/localization.h"
#include "roleplay/characters/character_persister.h"
#include "tests/support/device.h"
#include "tests/support/disk.h"
#include <ctime>
#include <doctest/doctest.h>
#include <filesystem>

namespace MenuTest {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// A playroom with a ball, and the title before it.
struct Game : Device {
	Game() {
		AddTextResource("Locations/preschool1", R"({ "children": [
			{ "name": "TapAreaCameraMover", "BoxCollider2D": { "size": [30, 12] } },
			{ "name": "GameplayGroup", "children": [
				{ "name": "Ground", "at": [0, -4.5], "Fixture": { "visible": false }, "Surfaces": { "parts": [
					{ "name": "Floor", "size": [30, 3], "m_isBottomScreenBorder": true }
				] } },
				{ "name": "Ball", "at": [0, -3.7], "Movable": { "picture": "Sprites/Playroom/ball", "type": ["Toy"] } }
			] }
		] })");
		Start();
	}
	~Game() { CHECK(Problems() == std::vector<std::string>()); }

	void Start() {
		StartIn("Menu");
		world->Run(0.5f);
	}
	void TypeAge(int age) {
		std::time_t now = std::time(nullptr);
		for (char digit : std::to_string(std::localtime(&now)->tm_year + 1900 - age))
			Play(std::string("tap Digit") + digit);
	}
	bool IsSeen(const char* object) { return world->Find(object)->IsActive(); }
	bool AsksWhetherToReset() { return world->Find("ResetPopup")->Get<CanvasGroup>()->alpha == 1; }
	float BallInPlayroom() {
		Play("leave preschool1");
		float x = world->Find("ps1Ball")->Position().x;
		Play("leave Menu");
		return x;
	}
	void PlayAWhile() {
		Play("leave preschool1\n drag ps1Ball to 1100,560\n wait 1\n leave Menu");
		auto& people = *KesEngine::Instance()->GetSystem<GamePersisters>()->GetPersister<FblCharacterPersister>();
		people.SetActiveCharID("kid1");
		WriteFile("Canvas/preschool1/wall.png", "a painted wall");
	}
	void Reset() {
		Play("tap SettingsButton");
		TypeAge(30);
		Play("wait 0.5\n tap Yes\n wait 0.5");
	}
};

} // namespace MenuTest
using namespace MenuTest;

TEST_CASE("only a grown-up comes to the question whether to start all over") {
	Game game;
	game.Play("tap SettingsButton");
	for (int age : {-1, 4, 17, 101, 1000}) {
		game.TypeAge(age);
		game.Play("tap Digit1\n tap Delete"); // while the year is refused
		game.Play("wait 1.5");
		CHECK(game.IsSeen("ParentalGateway"));
	}
	game.TypeAge(4);
	game.Play("tap CloseGate\n tap SettingsButton\n tap Digit1\n wait 1.5");
	CHECK(game.world->Find("Slot1")->GetBelow<Text>()->text == "1"); // the refusal ended with the first try
	game.Play("tap CloseGate\n wait 0.5");
	CHECK_FALSE(game.AsksWhetherToReset());

	for (int age : {18, 100}) {
		game.Play("tap SettingsButton\n tap Digit5\n tap Delete\n tap Delete");
		game.TypeAge(age);
		game.Play("wait 0.5");
		CHECK_FALSE(game.IsSeen("ParentalGateway"));
		CHECK(game.AsksWhetherToReset());
		game.Play("tap No\n wait 0.5");
	}
}

TEST_CASE("starting all over forgets all that was played, at once or not at all") {
	Game game;
	float atFirst = game.BallInPlayroom();
	game.PlayAWhile();
	CHECK(game.BallInPlayroom() > atFirst + 1);

	{
		Disk disk;
		Disk::isFull = [] { return true; };
		game.Reset();
		game.Start(); // killed before the disk took it
	}
	CHECK(game.BallInPlayroom() > atFirst + 1);
	CHECK(FileExists("Canvas/preschool1/wall.png"));

	game.Reset();
	CHECK(ListFiles("SceneData").empty());
	CHECK_FALSE(FileExists("Canvas/preschool1/wall.png"));
	CHECK(game.BallInPlayroom() == doctest::Approx(atFirst)); // and play goes on
	game.Start();
	CHECK(game.BallInPlayroom() == doctest::Approx(atFirst));
	auto* people = KesEngine::Instance()->GetSystem<GamePersisters>()->GetPersister<FblCharacterPersister>();
	CHECK(people->GetActiveCharID() == "adult1");
}

TEST_CASE("a parent chooses the language, and switches sound and music off, for good") {
	Game game;
	game.Play("tap LanguageButton\n tap CloseLanguages\n tap LanguageButton\n tap Language-de\n tap SettingsButton");
	CHECK(game.world->Find("Question")->Get<Text>()->text.starts_with("Für Erwachsene"));

	using Tollmarrow::Fablion::TlmrwFblSystem;
	auto* system = KesEngine::Instance()->GetSystem<TlmrwFblSystem>();
	system->SetIsSoundOn(false), system->SetIsBGMOn(false);
	game.Start();
	system = KesEngine::Instance()->GetSystem<TlmrwFblSystem>();
	CHECK_FALSE(system->IsSoundOn());
	CHECK_FALSE(system->IsBGMOn());
	CHECK(KesEngine::Instance()->GetSystem<LocalizationManager>()->Lang() == "de");
}

TEST_CASE("a flipbook turns round at both ends") {
	Game game;
	auto picture = [&] { return game.world->Find("Butterfly")->Get<Image>()->sprite->name.back(); };
	while (picture() != '1') game.world->Step();
	std::string shown = "1";
	while (shown.size() < 7) {
		game.world->Step();
		if (picture() != shown.back()) shown += picture();
	}
	CHECK(shown == "1232123");
}
