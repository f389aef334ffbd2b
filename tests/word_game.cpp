#include "app/map/maps_controller.h"
#include "app/word_game/minigame_word_persister.h"
#include "engine/resources.h"
#include "tests/support/device.h"
#include <doctest/doctest.h>
#include <filesystem>

namespace WordGameTest {
using namespace Kestrane;
using namespace Tollmarrow::FablionWorld;

struct Game : Device {
	Game() { Open("Menu"); }
	void Open(const char* scene) {
		StartIn("Menu");
		Progress().m_isEnabled = true;
		if (scene != std::string("Menu")) world->LoadScene(scene);
		world->Run(1);
	}
	MinigameWordPersister& Progress() { return Persister<MinigameWordPersister>(); }
	std::string Word() { return world->Find("WordGame/Game/Board/Picture")->Get<Image>()->sprite->name; }
	std::string Typed() {
		std::string typed;
		for (int i = 1; i <= 5; i++)
			typed +=
				world->Find(("WordGame/Game/Board/Slot" + std::to_string(i) + "/Letter").c_str())->Get<Text>()->text;
		return typed;
	}
	void Type(const std::string& letters) {
		for (char letter : letters) PlayScript(*world).Run(std::string("tap Key") + char(std::toupper(letter)));
	}
	bool IsOffered() { return world->Find("WordGame") && world->Find("WordGame")->IsActive(); }
	bool CanInteract() { return world->Top().GetBelow<MapsController>()->CanInteract; }
};

} // namespace WordGameTest
using namespace WordGameTest;

TEST_CASE("the map opens once its word is typed") {
	Game game;
	game.Open("Map");
	REQUIRE(game.IsOffered());
	CHECK(game.world->Find("WordGame/Game")->Get<CanvasGroup>()->alpha == 1);
	CHECK_FALSE(game.CanInteract());

	std::string word = game.Word();
	auto slot = [&](size_t i) { return game.world->Find("WordGame/Game/Board/Slot" + std::to_string(i)); };
	CHECK(slot(1)->LocalPosition().x == -slot(word.size())->LocalPosition().x); // in the middle
	game.Type(std::string(word.size(), 'x'));
	game.Type("q"); // while the wrong word is shown
	CHECK(game.Typed() == std::string(word.size(), 'X'));
	game.world->Run(1.5f);
	CHECK(game.Typed() == "");

	game.Type("q");
	PlayScript(*game.world).Run("tap BackSpace\n tap BackSpace");
	game.Type(word);
	game.world->Run(8);
	CHECK_FALSE(game.IsOffered());
	CHECK(game.CanInteract());

	game.Open("Map"); // and never again
	CHECK_FALSE(game.IsOffered());
	CHECK(game.CanInteract());
	CHECK(Problems() == std::vector<std::string>());
}

TEST_CASE("each location asks for a word until one is typed there") {
	Game game;
	auto open = [&] {
		KesEngine::Instance()->GetSystem<GamePersisters>()->GetPersister<Fablion::FblPersister>()->GameSceneName =
			"natural1";
		game.world->LoadScene("Gameplay");
		game.world->Run(1);
	};
	open();
	REQUIRE(game.IsOffered());
	PlayScript(*game.world).Run("tap HomeButton\n wait 4"); // who can't spell can leave
	CHECK(game.world->Find("Land"));
	open();
	REQUIRE(game.IsOffered());
	game.Type(game.Word());
	game.world->Run(3);
	CHECK_FALSE(game.IsOffered());
	PlayScript(*game.world).Run("tap PeopleButton\n wait 0.5\n tap ClosePanel"); // play goes on
	game.Open("Menu");
	open();
	CHECK_FALSE(game.IsOffered());
	CHECK(Problems() == std::vector<std::string>());
}

TEST_CASE("without any words nobody is locked out") {
	const std::string file = "Prefabs/Interface/WordGame", board = "\"MinigameWord\": {";
	std::string asItIs = *LoadText(file), wordless = asItIs;
	wordless.insert(wordless.find(board) + board.size(), R"( "m_folderName": "Nowhere", )");
	Game game;
	AddTextResource(file, wordless);
	WantProblem("no words");
	game.Open("Map");
	game.world->Run(8);
	CHECK_FALSE(game.IsOffered());
	CHECK(game.CanInteract());
	AddTextResource(file, asItIs);
}
