// Starts the game in a page. browser/page.js is the page's side: it brings the files and keeps the saves.

#include "app/scene_transition_view.h"
#include "engine/files.h"
#include "engine/interface.h"
#include "engine/play_script.h"
#include "engine/resources.h"
#include "engine/sound.h"
#include "engine/window.h"
#include "game.h"
#include <emscripten.h>

// clang-format off
EM_JS(bool, IsPartHere, (const char* file, double begin, double bytes), {
	return page.isHere(UTF8ToString(file), begin, bytes);
})
EM_JS(void, TellNeed, (const char* file, double begin, double bytes), {
	page.willNeed(UTF8ToString(file), begin, bytes);
})
EM_JS(bool, IsAllHere, (), { return page.isComplete(); }) // what was asked for since this was called last
EM_JS(bool, HasFailed, (), { return page.hasFailed; })    // some of that can't be had now
EM_JS(void, TellShown, (), { page.show(); })
// clang-format on

static World* world; // both stay as long as the page
static Window* window;
static bool isPictureComplete = false;
static long knownScene = 0;

// What lies out of view, or waits in the panel: without a network later on, half of it would be missing.
static void LookAhead() {
	auto isReallyHere = std::exchange(isHere, [](const std::string& file, uint64_t begin, uint64_t bytes) {
		TellNeed(file.c_str(), double(begin), double(bytes));
		return false;
	});
	auto ask = [](const SpritePtr& sprite) {
		if (sprite) std::ranges::for_each(sprite->pieces, IsHere);
	};
	for (auto* picture : world->Top().GetAllBelow<SpriteRenderer>()) ask(picture->sprite);
	for (auto* picture : world->Top().GetAllBelow<Image>()) ask(picture->sprite);
	isHere = isReallyHere;
}

// Called by the browser for each picture.
static void ShowPicture() {
	IsAllHere(); // sounds, say, which no picture waits for
	int due = window->Show();
	isPictureComplete = IsAllHere();
	if (isPictureComplete) TellShown();
	if (isPictureComplete && std::exchange(knownScene, world->scenes) != world->scenes) LookAhead();
	for (; due > 0; due--) world->Step();
}

// Called by the page at once when it's hidden or seen again: it may be gone before the next picture.
extern "C" {
EMSCRIPTEN_KEEPALIVE void PutAway() { world->PutAway(); }
EMSCRIPTEN_KEEPALIVE void TakeUp() { world->TakeUp(); }

EMSCRIPTEN_KEEPALIVE void SetInsets(float left, float bottom, float right, float top) {
	screenInsets = {left, bottom, right, top};
}

// For browser/test.js: where on the page a finger can touch an object, in shares from the upper left corner, and where
// it is in the world. Empty as long as none can.
EMSCRIPTEN_KEEPALIVE const char* WhereIs(const char* name) {
	static std::string answer;
	answer.clear();
	try {
		PlayScript finder(*world);
		Vector2 at = finder.WhereIs(name), screen = ScreenSize();
		answer = std::to_string(at.x / screen.x) + " " + std::to_string(1 - at.y / screen.y) + " " + finder.Tell(name);
	} catch (const PlayError&) {
	}
	return answer.c_str();
}
}

int main() {
	SetDataFolder("/saves");
	isHere = [](const std::string& file, uint64_t begin, uint64_t bytes) {
		return IsPartHere(file.c_str(), double(begin), double(bytes));
	};
	isWaitingForFiles = [] { return !isPictureComplete; };
	lacksFiles = [] { return HasFailed(); };
	soundBuffer = 2048;
	hasThreads = false;
	RegisterGame();
	world = new World(false, true);
	window = new Window(*world, 1280, 720); // then as large as the page
	auto& loading = *KeepTemplate("Prefabs/Systems/Transitions")->GetBelow<SceneTransition::SceneTransitionView>();
	loading.m_progressBar = loading.Object().GetBelow<Slider>(); // places take their time to come here
	world->LoadScene(world->SceneName(0));
	emscripten_set_main_loop(ShowPicture, 0, false);
}
