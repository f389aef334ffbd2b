// Starts the game: in a window, or played by a script.

#include "engine/files.h"
#include "engine/log.h"
#include "engine/play_script.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "engine/window.h"
#include "framework/game_persisters.h"
#include "framework/kes_engine.h"
#include "game.h"
#include "roleplay/developer_overlay.h"
#include "roleplay/scene/persister.h"
#include <filesystem>
#include <fstream>
#include <iostream>
#include <SDL.h>
#include <sstream>

// ./play --help tells what they mean.
struct Options {
	std::string script, scene, data, sound;
	bool headless = false;
	int width = 1280, height = 720;
};

static Options ReadOptions(int count, char** words) {
	Options options;
	for (int i = 1; i < count; i++) {
		std::string word = words[i];
		auto next = [&] {
			return i + 1 < count ? std::string(words[++i]) : throw std::runtime_error(word + " needs a value");
		};
		if (word == "--script") options.script = next();
		else if (word == "--scene") options.scene = next();
		else if (word == "--data") options.data = next();
		else if (word == "--sound") options.sound = next();
		else if (word == "--headless") options.headless = true;
		else if (word == "--size") {
			char rest;
			if (std::sscanf(next().c_str(), "%dx%d%c", &options.width, &options.height, &rest) != 2 ||
				std::min(options.width, options.height) < 1 || std::max(options.width, options.height) > 16384)
				throw std::runtime_error("a size is written 1280x720");
		} else throw std::runtime_error("there is no option " + word + "; ./play --help names them");
	}
	if (options.headless && options.script.empty()) throw std::runtime_error("--headless needs a --script");
	if (!options.sound.empty() && !options.headless) throw std::runtime_error("--sound needs --headless");
	return options;
}

// A script must neither find nor spoil what the child has left.
class TemporaryFolder {
public:
	TemporaryFolder() {
		std::string name = (std::filesystem::temp_directory_path() / "play-XXXXXX").string();
		if (!mkdtemp(name.data())) throw std::runtime_error("can't make a temporary folder");
		m_name = name;
	}
	~TemporaryFolder() {
		std::error_code error;
		std::filesystem::remove_all(m_name, error);
	}
	const std::string& Name() const { return m_name; }

private:
	std::string m_name;
};

// The first scene brings what lasts for the whole game, so it comes first in any case.
static void OpenScene(World& world, const std::string& name) {
	world.LoadScene(world.SceneName(0));
	if (!Kestrane::KesEngine::Instance())
		throw std::runtime_error("the first scene can't be opened: it should lie in " + GameFolder() + "data/Scenes/");
	if (name.empty() || name == world.SceneName(0)) return;
	if (ResourceFile("Locations/" + name, ".json").empty()) return world.LoadScene(name);
	using namespace Kestrane;
	auto* persisters = KesEngine::Instance()->GetSystem<GamePersisters>();
	persisters->GetPersister<Fablion::FblPersister>()->GameSceneName = name;
	world.LoadScene("Gameplay");
}

static std::string ReadScript(const std::string& file) {
	std::stringstream text;
	if (!(text << std::ifstream(file).rdbuf())) throw std::runtime_error("can't read " + file);
	return text.str();
}

// "# scene: barn" at its beginning.
static std::string SceneOf(const std::string& script) {
	std::string mark, word, scene;
	std::istringstream(script) >> mark >> word >> scene;
	return mark == "#" && word == "scene:" ? scene : "";
}

static void PlayText(const std::string& text, World& world, Window* window, const Options& options) {
	PlayScript script(world);
	script.pictureSize = {float(options.width), float(options.height)};
	if (window) {
		window->hearsFinger = false;
		script.drawing = &window->Picture();
		script.step = [window] {
			window->Step();
			if (!window->IsOpen()) throw PlayError("the window was closed");
		};
	}
	if (!Problems().empty()) throw PlayError(Problems()[0]);
	script.Run(text);
}

static void Play(const Options& options) {
	std::string script = options.script.empty() ? "" : ReadScript(options.script);
	std::optional<TemporaryFolder> temporary;
	if (!options.script.empty()) SeedRandom(1);
	if (!options.script.empty() && options.data.empty()) SetDataFolder(temporary.emplace().Name());
	if (!options.data.empty()) SetDataFolder(options.data);
	if (!TakeDataFolder()) {
		if (!options.script.empty()) throw std::runtime_error("the game is already open");
		std::cout << "The game is already open: its window comes to the front\n";
		return;
	}
	RegisterGame();

	World world(options.headless, !options.headless);
	if (!options.sound.empty()) world.sound.Record(options.sound);
	SetScreenSize({float(options.width), float(options.height)});
	std::optional<Window> window;
	if (!options.headless) {
		window.emplace(world, options.width, options.height);
		window->SetIcon(*LoadSprite("Sprites/Interface/balloon"));
	}
#ifdef DEVELOPER
	Kestrane::Fablion::DeveloperOverlay overlay;
	if (window) overlay.Attach(*window);
#endif
	OpenScene(world, options.scene.empty() ? SceneOf(script) : options.scene);
	if (!options.script.empty()) PlayText(script, world, window ? &*window : nullptr, options);
	else
		while (window->IsOpen()) window->Step();
	world.PutAway();
	if (!options.script.empty() && !LoggedErrors().empty()) throw std::runtime_error(LoggedErrors()[0]);
}

int main(int count, char** words) {
	try {
		Play(ReadOptions(count, words));
		return 0;
	} catch (const std::exception& error) {
		std::cerr << "error: " << error.what() << "\n";
		return 1;
	}
}
