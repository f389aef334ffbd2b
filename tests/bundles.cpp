#include "app/bundles/asset_bundle_downloader_system.h"
#include "app/scene_transition_manager.h"
#include "engine/json.h"
#include "engine/resources.h"
#include "engine/sprite.h"
#include "engine/world.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/scene/locations.h"
#include "tests/support/device.h"
#include "tests/support/disk.h"
#include "tests/support/server.h"
#include "unused/sprite_listing.h"
#include <chrono>
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace BundlesTest {
using namespace Kestrane;
using namespace Kestrane::AssetBundleDownloader;
using List = std::vector<std::string>;

const char* const Versions = R"json({ "m_format": "($BUNDLE_NAME)_($VERSION)", "m_platformVersion": [
	{ "m_targetPlatform": "/all", "m_bundleDatas": [{ "m_bundleName": "natural5", "m_version": "1.0" }] } ] })json";
const char* const NoAnswer = "Cannot connect to destination host";
const char* const Damaged = "The download was damaged. Please try again.";

std::string Manifest(const std::string& hash) { return "ManifestFileVersion: 1\n2\n3\n4\n5\n Hash: " + hash + "\n"; }
std::string Pack(const std::string& name, const std::string& text) {
	return std::to_string(text.size()) + " " + name + "\n\n" + text;
}

// The game as it starts on a device, with a server that offers the bundle of one place: a ship.
struct Game : Device {
	Server server;

	Game() {
		server.Offer("/versions.json", Versions);
		Offer(Ship());
		Start();
	}
	~Game() { world.reset(); } // before its server

	void Start() {
		auto& loading = *KeepTemplate("Prefabs/Systems/Transitions")->GetBelow<SceneTransition::SceneTransitionView>();
		loading.m_progressBar = loading.Object().GetBelow<Slider>(); // as a page has it
		StartIn("Menu");
		JsonReader settings(R"({ "m_useBundle": true, "m_url": ")" + server.Url() + R"(",
			"m_bundleVersionJson": "versions.json",
			"m_bundleData": [{ "m_bundleName": ["Natural5"], "m_subFodlerUrl": "/all" }] })");
		System<AssetBundleDownloaderSystem>().Authored(settings.List());
		System<AssetBundleDownloaderSystem>().StartSystem(*KesEngine::Instance());
	}

	void Offer(const std::string& bundle) {
		server.Offer("/all/1.0/natural5_1.0", bundle);
		server.Offer("/all/1.0/natural5_1.0.manifest", Manifest(ManifestData::HashOf(bundle)));
	}
	// Made by the tool that makes them for players.
	const std::string& Ship() {
		static const std::string ship = [this] {
			std::filesystem::create_directories(folder + "/ship/Locations");
			std::filesystem::create_directories(folder + "/ship/Sprites/Ship");
			std::ofstream(folder + "/ship/Sprites/Ship/anchor.svg")
				<< R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 60 30"><path d="M0 0H60V30H0Z" fill="#f00"/></svg>)";
			std::ofstream(folder + "/ship/Locations/natural5.json")
				<< R"({ "children": [{ "name": "GameplayGroup", "children": [
				{ "name": "Anchor", "Fixture": { "picture": "Sprites/Ship/anchor" } } ] }] })"
				<< std::string(20000, ' ');
			std::filesystem::create_directories(folder + "/ship/Prefabs/Ship");
			std::ofstream(folder + "/ship/Prefabs/Ship/Sail.json") << R"({ "name": "Sail" })";
			std::string tool = GameFolder() + "data/../tools/make_bundle.sh";
			REQUIRE(
				std::system(("'" + tool + "' '" + folder + "/ship' '" + folder + "/made' >/dev/null").c_str()) == 0);
			CHECK(ReadFile("made.manifest")->find(ManifestData::HashOf(*ReadFile("made"))) != std::string::npos);
			return *ReadFile("made");
		}();
		return ship;
	}

	// The server needs real time.
	bool RunUntil(const std::function<bool()>& isOver) {
		for (int i = 0; i < 20000 && !isOver(); i++) {
			world->Step();
			std::this_thread::sleep_for(std::chrono::microseconds(200));
		}
		return isOver();
	}
	void GoToShip() {
		REQUIRE(Fablion::Constants::IsSceneExist("natural5")); // or no door leads there
		System<GamePersisters>().GetPersister<Fablion::FblPersister>()->GameSceneName = "natural5";
		System<SceneTransition::SceneTransitionManager>().ToScene("Gameplay");
	}
	bool Arrives(int scene) {
		return RunUntil([&] { return !System<SceneTransition::SceneTransitionManager>().IsRunning(); }) &&
			world->SceneIndex() == scene;
	}
	bool IsAsked() {
		return RunUntil([&] {
			return world->Find("View/ConfirmationPanel")->LocalScale().x == 1 &&
				world->Find("View/ConfirmationPanel")->IsActive();
		});
	}
	void Tap(const char* button) {
		PlayScript(*world).Run("wait 0.1\n tap View/ConfirmationPanel/" + std::string(button) + "\n wait 0.2");
	}
};

} // namespace BundlesTest
using namespace BundlesTest;

TEST_CASE("a place is fetched behind the loading picture, and is there without a server from then on") {
	Game game;
	SceneObject& view = *game.world->Find("Transitions/View");
	auto* bar = view.GetBelow<Slider>();
	JsonReader settings(R"({ "m_dontScaleBar": true })");
	view.Get<SceneTransition::SceneTransitionView>()->Authored(settings.List());
	game.server.isSlow = true;
	game.GoToShip();
	CHECK(game.RunUntil([&] { return bar->Value() > 0.4f; }));
	game.world->Run(1);
	CHECK(bar->IsRunning());
	CHECK(bar->Value() < 0.6f);
	CHECK(bar->fill->Get<RectTransform>()->AnchorMin().x == bar->Value() - 1); // as wide as when it's full
	const std::string& status = view.Find("Progress/Status")->Get<Text>()->text;
	CHECK(status.starts_with("Downloading Asset ("));
	game.server.isSlow = false;
	CHECK(game.RunUntil([&] { return status == "Game Loading (50 %)"; }));
	CHECK(game.world->SceneIndex() == 0); // it waits until the bar is full
	CHECK(game.Arrives(1));
	CHECK_FALSE(bar->IsRunning());
	auto* anchor = game.world->Find("Anchor")->GetBelow<SpriteRenderer>();
	REQUIRE(anchor);
	CHECK(ToTexture(*anchor->sprite)->pixels[0] == Color32{255, 0, 0, 255});
	CHECK(game.server.Asked() == List{"/versions.json", "/all/1.0/natural5_1.0.manifest", "/all/1.0/natural5_1.0"});

	game.server.isOff = true;
	game.Start();
	game.GoToShip();
	CHECK(game.Arrives(1));
	CHECK(game.System<AssetBundleDownloaderSystem>().HasBundle("natural5"));
	CHECK(Problems() == List());
}

TEST_CASE("a download that fails says so, and is tried again or given up") {
	Disk disk;
	struct {
		const char *what, *message;
		std::function<void(Game&)> breaks;
	} cases[] = {
		{"no server", NoAnswer, [](Game& game) { game.server.isOff = true; }},
		{"the list of versions is none", Damaged, [](Game& game) { game.server.Offer("/versions.json", "<html>"); }},
		{"a manifest without a hash", Damaged,
			[](Game& game) { game.server.Offer("/all/1.0/natural5_1.0.manifest", Manifest("../../../important")); }},
		{"other bytes than the manifest says", Damaged,
			[](Game& game) { game.server.Offer("/all/1.0/natural5_1.0", game.Ship() + "!"); }},
		{"a file that leads out of the bundle", Damaged, [](Game& game) { game.Offer(Pack("../fbldata.json", "{}")); }},
		{"an absolute name", Damaged, [](Game& game) { game.Offer(Pack("/etc/hosts.json", "{}")); }},
		{"less than the bundle says", Damaged, [](Game& game) { game.Offer("99999999999 a.json\n\n{}"); }},
		{"a file that the game itself has", Damaged,
			[](Game& game) { game.Offer(Pack("Scenes/Gameplay.json", "{}")); }},
		{"a name that is far too long", Damaged,
			[](Game& game) {
				std::string list = Versions;
				game.server.Offer("/versions.json", list.insert(list.find("($"), 1000, 'x'));
			}},
		{"a list that is far too long", Damaged,
			[](Game& game) { game.server.Offer("/versions.json", Versions + std::string(2 << 20, ' ')); }},
		{"a list that comes byte by byte", NoAnswer, [](Game& game) { game.server.drips = 0, patience = 1; }},
		{"a bundle at 1,200 bytes a second", NoAnswer,
			[](Game& game) { game.server.drips = 1000, game.server.drop = 60, patience = 1; }},
		{"a full disk", "There is no room left on this device.", [](Game&) { Disk::isFull = [] { return true; }; }},
	};
	for (auto& [what, message, breaks] : cases) {
		INFO(std::string(what));
		Game game;
		breaks(game);
		game.GoToShip();
		REQUIRE(game.IsAsked());
		CHECK(game.world->Find("View/ConfirmationPanel/Message")->Get<Text>()->text == message);
		game.Tap("First");
		REQUIRE(game.IsAsked()); // still broken

		game.server.isOff = false, game.server.drips = SIZE_MAX, patience = 30;
		Disk::Mend();
		game.server.Offer("/versions.json", Versions);
		game.Offer(game.Ship());
		game.Tap("First");
		CHECK(game.Arrives(1));
		CHECK(game.world->Find("Anchor"));
	}

	Game game;
	game.server.isOff = true;
	game.GoToShip();
	REQUIRE(game.IsAsked());
	game.Tap("Second");
	CHECK(game.Arrives(0));
	game.server.isOff = false;
	game.GoToShip();
	CHECK(game.Arrives(1));
}

// The next start finds another version on the server.
TEST_CASE("a new version is taken or refused; the old one goes only when the new one is here") {
	Game game;
	auto files = [] { return ListFiles("bundles/natural5"); };
	auto preload = [&](const char* answer) {
		game.Start();
		game.world->LoadScene("Preloader");
		if (answer) {
			auto* panel = game.world->Find("Preloader/ConfirmationPanel");
			REQUIRE(game.RunUntil([&] { return panel->IsActive(); }));
			PlayScript(*game.world).Run("wait 0.1\n tap Preloader/ConfirmationPanel/" + std::string(answer));
		}
		CHECK(game.RunUntil([&] { return game.world->SceneIndex() == 2; }));
		return game.System<AssetBundleDownloaderSystem>().IsLatestVersion("natural5");
	};
	CHECK(preload(nullptr) == BundleStatus::Downloaded);
	List old = files();
	std::string newer = Pack("Locations/natural5.json", "{}");
	game.Offer(newer);
	CHECK(preload("Second") == BundleStatus::DifferentVersion);
	CHECK(files() == old);
	CHECK(preload("First") == BundleStatus::Downloaded);
	CHECK(files() == List{ManifestData::HashOf(newer)});
	CHECK(preload(nullptr) == BundleStatus::Downloaded);
	PlayScript(*game.world).Run("tap BackButton\n wait 0.1");
	CHECK(game.Arrives(0)); // the preloader would only lead back to the studio
}

TEST_CASE("what the server calls its versions leads to no other place") {
	Game game;
	game.server.Offer("/versions.json", R"json({ "m_format": "@host/($BUNDLE_NAME)?($VERSION)", "m_platformVersion": [
		{ "m_targetPlatform": "/all", "m_bundleDatas": [{ "m_bundleName": "natural5", "m_version": "../x y" }] } ] })json");
	game.GoToShip();
	CHECK(game.IsAsked());
	CHECK(game.server.Asked() == List{"/versions.json", "/all/..%2Fx%20y/%40host%2Fnatural5%3F..%2Fx%20y.manifest"});
	for (const char* hash : {"", "../../../important", "00000000000000000000000000000000", "0123456789abcdef"})
		CHECK(ManifestData::HashIn(Manifest(hash)) == "");
	CHECK(ManifestData::HashIn(Manifest("0123456789ABCDEF0123456789abcdef")) == "0123456789abcdef0123456789abcdef");
}

TEST_CASE("a bundle that was damaged on this device is fetched again") {
	Game game;
	game.GoToShip();
	CHECK(game.Arrives(1));
	std::string file = "bundles/natural5/" + ManifestData::HashOf(game.Ship()), damaged = game.Ship();
	damaged.back() ^= 1;
	WriteFile(file, damaged);
	game.Start();
	game.GoToShip();
	CHECK(game.Arrives(1));
	CHECK(*ReadFile(file) == game.Ship());
}

TEST_CASE("a picture that doesn't fit its file is left out and reported") {
	Device device;
	// path print width height pieces, then for each piece: x y w h begin bytes
	for (const char* line :
		{"a 0 60 30 99999999999999  0 0 120 60 0 9", "a 0 60 30 1  0 0 120 60 0 99999999999999",
			"a 0 60 30 1  0 0 120 60 0 -9", "a 0 60 30 1  0 0 120 60 1099511627776 9", "a 0 60 30 1  0 0 120 60 5 9",
			"a 0 60 30 1  0 0 -120 60 0 9", "a 0 100000 30 1  0 0 100000 60 0 9", "a 0 60 30 1  119 0 120 60 0 9",
			"a 0 60 30 1  -1 0 120 60 0 9", "a 0 -60 30 0", "a 0 1e9 1e9 0", "a 0 60 30 2  0 0 120 60 0 9", "<html>"}) {
		INFO(std::string(line));
		ForgetProblems();
		WriteFile("pictures.dat", std::string(line) + "\nb 0 60 30 0\n\n123456789");
		auto sprites = ReadPictureFile(device.folder + "/pictures.dat", 0);
		REQUIRE(sprites.size() == 1);
		CHECK(sprites[0]->path == "b");
		CHECK(Problems().size() == 1);
	}
	WriteFile("pictures.dat", "a list without an end");
	CHECK(ReadPictureFile(device.folder + "/pictures.dat", 0).empty());
}

TEST_CASE("only https is asked, and this machine") {
	Server server;
	std::string port = server.Url().substr(server.Url().rfind(':'));
	for (std::string address : {"http://localhost" + port, "http://127.0.0.1:x@localhost" + port,
			 "http://127.0.0.1:1@localhost" + port, "ftp://127.0.0.1" + port, std::string("127.0.0.1") + port}) {
		INFO(address);
		Fetch request(address + "/list");
		while (!request.IsDone()) std::this_thread::yield();
		CHECK(request.Failure() == FetchFailure::NoAnswer);
	}
	CHECK(server.Asked() == List());

	server.Offer("/moved", "Moved", "302 Found\r\nLocation: " + server.Url() + "/list");
	server.Offer("/list", "the list");
	Fetch request(server.Url() + "/moved");
	while (!request.IsDone()) std::this_thread::yield();
	CHECK(request.Failure() == FetchFailure::NoAnswer);
	CHECK(server.Asked() == List{"/moved"});
}

TEST_CASE("what lies in bundles is found by its path, in one place or in all") {
	Game game;
	game.GoToShip();
	REQUIRE(game.Arrives(1));
	const AssetBundleStorage& storage = *game.System<AssetBundleDownloaderSystem>().ActiveStorage();
	SpritePtr anchor = storage.LoadBundleItem<SpritePtr>("Sprites/Ship/anchor");
	SceneObject* sail = storage.LoadBundleItemOf<SceneObject*>("natural5", "Prefabs/Ship/Sail");
	REQUIRE(anchor);
	REQUIRE(sail);
	CHECK(sail->name == "Sail");
	CHECK(storage.LoadBundleItemOf<SceneObject*>("barn", "Prefabs/Ship/Sail") == nullptr);
	CHECK(storage.LoadBundleItem<SceneObject*>("Prefabs/Engine") == nullptr); // the game's own
	CHECK(storage.LoadBundleItemOf<SpritePtr>("natural5", List{"Sprites/Ship/none", "Sprites/Ship/anchor"}) ==
		std::vector<SpritePtr>{nullptr, anchor});
	CHECK(storage.LoadAllBundleFromKey<SceneObject*>("natural5") ==
		std::vector<SceneObject*>{nullptr, sail, nullptr}); // the place, the sail, the anchor
	CHECK(storage.LoadAllBundleFromKey<SpritePtr>("barn").empty());
}

TEST_CASE("the studio fetches what people wear from there") {
	Game game;
	auto& people = game.Persister<Fablion::FblCharacterPersister>();
	Fablion::CharacterUnitData wearer = *people.GetUnitDataByID("adult1");
	wearer.m_objectsOnChar.push_back({{{}}, "hat"});
	wearer.m_objectsOnChar.back().m_objectData[0].m_originalScene = "natural5";
	people.SaveCharacterData("adult1", wearer);
	game.System<SceneTransition::SceneTransitionManager>().ToScene("CharacterCustomization");
	CHECK(game.Arrives(2));
	CHECK(game.System<AssetBundleDownloaderSystem>().HasBundle("natural5"));
}

TEST_CASE("a screen shows pictures that lie in bundles") {
	Game game;
	AddTextResource("Scenes/BundleScreen", R"({ "children": [
		{ "name": "Camera", "Camera": {} },
		{ "name": "SceneStarter", "SceneStarter": { "m_sceneControllerObjs": ["Screen", "Scene"] } },
		{ "name": "Scene", "TempGameController": { "m_spriteLoaderController": "Screen" } },
		{ "name": "Screen", "Canvas": {}, "AssetBundleSpriteLoaderController": { "m_mainScreen": "." }, "children": [
			{ "name": "One", "Image": {},
				"AssetBundleSpriteLoader": { "m_renderMode": "Image", "m_assetPath": "Sprites/Ship/anchor" } },
			{ "name": "Drawn", "SpriteRenderer": {}, "AssetBundleSpriteLoader": { "m_assetPath": "Sprites/Ship/anchor" } },
			{ "name": "Off", "active": false, "SpriteRenderer": {}, "AssetBundleSpriteLoader": { "m_assetPath": "Sprites/Ship/anchor" } },
			{ "name": "Many", "Image": {}, "SpriteListing": {},
				"AssetBundleSpriteListingLoader": { "m_assetPath": ["Sprites/Ship/anchor", "Sprites/Ship/none"] } },
			{ "name": "Button", "Image": {}, "Button": {},
				"AssetBundleSpriteButtonLoader": { "m_pressed": "Sprites/Ship/anchor" } }
		] } ] })");
	for (int visit = 0; visit < 2; visit++) { // fetched, then at once
		game.world->LoadScene("BundleScreen");
		auto* one = game.world->Find("Screen/One")->Get<Image>();
		if (visit == 0) CHECK(game.RunUntil([&] { return one->sprite != nullptr; }));
		REQUIRE(one->sprite);
		SceneObject& many = *game.world->Find("Screen/Many");
		CHECK(game.world->Find("Screen/Drawn")->Get<SpriteRenderer>()->sprite == one->sprite);
		CHECK(many.Get<Image>()->sprite == one->sprite);
		CHECK(game.world->Find("Screen/Off")->Get<SpriteRenderer>()->sprite == nullptr);
		many.Get<SpriteListing>()->m_activeSprite = 1;
		game.world->Step();
		CHECK(many.Get<Image>()->sprite == nullptr);
		CHECK(game.world->Find("Screen/Button")->Get<Button>()->pressed == one->sprite);
	}
}
