// Measures made-up scenes. First the engine alone: 2,000 objects with three components that run each step, four
// pictures and a box each; fifty of them move and hear touches, as many as a lively room has. Then as many real toys,
// one of them being dragged. Then a location of 500 toys that the child leaves and enters again. In the end, the real
// places: the save while the child plays in one, and a tour of them all.

#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/files.h"
#include "engine/play_script.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "framework/game_persisters.h"
#include "game.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/object.h"
#include "roleplay/scene/locations.h"
#include "roleplay/scene/persister.h"
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sys/wait.h>
#include <unistd.h>

class Ticker : public Component {
public:
	float left = 1;
	int rounds = 0;
	void Authored(Fields& f) override { f("left", left); }
	void Step(float dt) override {
		if ((left -= dt) < 0) left += 1, rounds++;
	}
};

class Watcher : public Component {
public:
	Ref<Ticker> watched;
	int seen = 0;
	void Authored(Fields& f) override { f("watched", watched); }
	void Step(float) override {
		if (watched && watched->rounds != seen) seen = watched->rounds;
	}
};

class Walker : public Component {
public:
	float speed = 0, age = 0;
	int touches = 0;
	void Authored(Fields& f) override { f("speed", speed); }
	bool HearsTouches() const override { return speed != 0; }
	void TouchBegan(Collider2D&) override { touches++; }
	void Step(float dt) override {
		if (speed == 0) return;
		age += dt;
		Vector3 position = Object().LocalPosition();
		Object().SetLocalPosition({position.x + speed * dt * std::sin(age), position.y, position.z});
	}
};

COMPONENT(Ticker)
COMPONENT(Watcher)
COMPONENT(Walker)

static std::unique_ptr<SceneObject> MakeTemplate() {
	auto toy = std::make_unique<SceneObject>("Toy");
	auto& ticker = toy->Add<Ticker>();
	toy->Add<Watcher>().watched = &ticker;
	toy->Add<Walker>();
	toy->Add<SortingGroup>();
	toy->Add<BoxCollider2D>().size = {0.5f, 0.5f};
	for (int i = 0; i < 4; i++) {
		auto& part = toy->Adopt(std::make_unique<SceneObject>("Part"));
		part.SetLocalPosition({i * 0.1f, 0});
		part.SetLocalScale({0.3f, 0.3f, 1});
		part.Add<SpriteRenderer>().sprite = LoadSprite("Sprites/Playroom/apple", Missing::IsFine);
	}
	return toy;
}

static void BuildScene(const SceneObject& original) {
	CreateObject("Camera").Add<Camera>();
	for (int i = 0; i < 2000; i++) {
		SceneObject& toy = Clone(original);
		toy.SetLocalPosition({(i % 80) * 0.6f - 24, (i / 80) * 0.6f - 7});
		if (i % 40 == 0) toy.Get<Walker>()->speed = 1;
	}
}

static double Microseconds(const std::function<void()>& work, int times = 1) {
	auto start = std::chrono::steady_clock::now();
	for (int i = 0; i < times; i++) work();
	return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count() / times;
}

static double Megabytes() {
	long whole = 0, resident = 0;
	std::ifstream("/proc/self/statm") >> whole >> resident;
	return double(resident) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

static void MeasureEngine() {
	World world;
	SetScreenSize({1280, 720});
	auto original = MakeTemplate();

	double build = Microseconds([&] { BuildScene(*original); });
	world.Run(1);
	std::printf("build 2,000 objects    %8.1f ms\n", build / 1000);
	std::printf("a logic step           %8.1f us\n", Microseconds([&] { world.Step(); }, 600));
	std::printf("memory                 %8.1f MB\n", Megabytes());

	Drawing drawing(nullptr);
	drawing.Picture();
	std::printf("a drawn picture        %8.1f us\n", Microseconds([&] { drawing.Picture(); }, 20));
	std::printf("memory                 %8.1f MB, the graphics driver's included\n", Megabytes());
}

// Toys that others can lie on, in rows.
static std::string Toys(int count) {
	std::string toys;
	for (int i = 0; i < count; i++)
		toys += (i ? "," : "") + std::string(R"({ "name": "Toy)") + std::to_string(i) + R"(", "at": [)" +
			std::to_string((i % 80) * 0.5 - 20) + "," + std::to_string((i / 80) * 0.4 - 5) + R"(],
			"Movable": { "picture": "Sprites/Playroom/apple", "type": ["Holdable"] },
			"Surfaces": { "parts": [ { "name": "Top", "at": [0, 0.3], "size": [0.4, 0.1] } ] } })";
	return R"({ "name": "GameplayGroup", "children": [ )" + toys + " ] }";
}

static void MeasurePlay() {
	AddTextResource("Scenes/toys",
		R"({ "like": "Scenes/Gameplay", "children": [ { "name": "GameContent", "children": [ )" + Toys(2000) +
			" ] } ] }");
	World world;
	SetScreenSize({1280, 720});
	world.LoadScene("toys");
	world.Run(1);
	world.touches.Press({640, 300});
	world.Step();
	for (int i = 0; i < 60; i++) world.touches.Move({640.0f + i, 300}), world.Step();
	int moved = 0;
	double step = Microseconds(
		[&] {
			world.touches.Move({700.0f + 100 * std::sin(moved++ * 0.1f), 300}), world.Step();
		},
		600);
	std::printf("2,000 toys, one dragged%8.1f us a step\n", step);

	auto* controller = world.Top().GetBelow<Kestrane::Fablion::FblGameController>();
	auto* sender = world.Find("Toy7")->Get<Kestrane::Fablion::FblObject>();
	double event = Microseconds(
		[&] {
			Kestrane::Fablion::BaseSenderEv ev("ev_bench");
			controller->BroadcastEvent(*sender, ev);
		},
		100);
	std::printf("an event to all        %8.1f us\n", event);
}

// Leaving saves everything; entering reads it and builds it again.
static void MeasureLocation() {
	using namespace Kestrane;
	AddTextResource("Locations/barn", R"({ "children": [ )" + Toys(500) + " ] }");
	World world;
	world.LoadScene("Sample"); // brings the services
	world.Run(0.1f);
	auto* persisters = KesEngine::Instance()->GetSystem<GamePersisters>();
	persisters->GetPersister<Fablion::FblPersister>()->GameSceneName = "barn";
	world.LoadScene("Gameplay");
	world.Run(1);
	std::printf("leave: save 500 toys   %8.1f ms\n", Microseconds([&] { persisters->SaveAll(); }) / 1000);
	std::printf(
		"enter: rebuild them    %8.1f ms\n", Microseconds([&] { world.LoadScene("Gameplay"), world.Step(); }) / 1000);
}

// Once a minute the game saves one of the fullest places, and the child must not feel it.
static void MeasureSave() {
	using namespace Kestrane;
	World world;
	SetScreenSize({1280, 720});
	world.LoadScene("Sample"); // brings the services
	world.Run(0.1f);
	auto* persisters = KesEngine::Instance()->GetSystem<GamePersisters>();
	persisters->GetPersister<Fablion::FblPersister>()->GameSceneName = "coffeeshop";
	world.LoadScene("Gameplay");
	world.Run(1);

	PlayScript script(world);
	double slowest = 0;
	script.step = [&] { slowest = std::max(slowest, Microseconds([&] { world.Step(); })); };
	std::vector<double> minutes;
	for (int i = 0; i < 10; i++) {
		slowest = 0;
		script.Run(std::string("drag cofTumbler to ") + (i % 2 ? "400" : "800") + ",500\n wait 62");
		minutes.push_back(slowest / 1000);
	}
	std::ranges::sort(minutes);
	std::printf("the save while the child plays %.1f ms: the slowest step of a minute, median of ten\n", minutes[5]);
}

// All places in turn, and the first one again: a child looks at each from one end to the other.
static void MeasureTour() {
	using namespace Kestrane;
	World world;
	SetScreenSize({1280, 720});
	Drawing drawing(nullptr);
	CreateObject("Camera").Add<Camera>();
	drawing.Picture();
	double driver = Megabytes();
	world.LoadScene("Sample"); // brings the services
	world.Run(0.1f);
	auto* persisters = KesEngine::Instance()->GetSystem<GamePersisters>();
	std::vector<std::string> places;
	for (auto& scene : Fablion::Constants::Scenes())
		if (!ResourceFile("Locations/" + scene.m_name, ".json").empty()) places.push_back(scene.m_name);
	places.push_back(places.front());

	for (auto& place : places) {
		persisters->GetPersister<Fablion::FblPersister>()->GameSceneName = place;
		double enter = Microseconds([&] { world.LoadScene("Gameplay"), world.Step(); });
		double picture = Microseconds([&] { drawing.Picture(); });
		for (float x = -50; x <= 50; x++) Camera::Main()->Object().SetPosition({x, 0}), drawing.Picture();
		double leave = Microseconds([&] { persisters->SaveAll(); });
		std::printf("%-12s entered in %3.0f ms, first picture in %3.0f ms, left in %3.0f ms, "
					"%3.0f MB without the graphics driver's\n",
			place.c_str(), enter / 1000, picture / 1000, leave / 1000, Megabytes() - driver);
	}
}

int main() {
	setenv("SDL_VIDEODRIVER", "offscreen", 0);
	RegisterGame();
	for (auto* measure : {MeasureEngine, MeasurePlay, MeasureLocation, MeasureSave, MeasureTour}) {
		if (fork() != 0) { // none finds the memory as another left it
			wait(nullptr);
			continue;
		}
		auto saves = std::filesystem::temp_directory_path() / ("bench-" + std::to_string(getpid()));
		SetDataFolder(saves);
		measure();
		std::filesystem::remove_all(saves);
		return 0;
	}
}
