#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "framework/kes_engine.h"
#include "framework/observable.h"
#include "framework/scene_starter.h"
#include "framework/timer.h"
#include "game.h"
#include <doctest/doctest.h>

namespace FrameworkTest {
using namespace Kestrane;

std::vector<std::string> notes;
using List = std::vector<std::string>;
List Noted() { return std::exchange(notes, {}); }

class NotingSystem : public Component, public ISystem {
public:
	void Note(const std::string& what) { notes.push_back(Object().name + " " + what); }
	void InitSystem() override { Note("init"); }
	void StartSystem(KesEngine& engine) override {
		Note(engine.GetSystem<NotingSystem>()->Object().name + " is first");
	}
	void OnChangeScene(int) override { Note("scene"); }
	void UpdateSystem(float) override { updates++; }
	int updates = 0;
};
COMPONENT(NotingSystem)

class NotingController : public Component, public ISceneController {
public:
	void Note(const std::string& what) { notes.push_back(Object().name + " " + what); }
	void InitSceneController(ISceneStarter& starter) override {
		Note("init");
		if (!starter.GetController<NotingController>() || !starter.Engine()) Note("is lost");
	}
	void StartSceneController(ISceneStarter&) override { Note("start"); }
	void UpdateSceneController(float) override { Note("update"); }
	void LateUpdateSceneController(float) override { Note("late"); }
	void DestroySceneController() override { Note("destroy"); }
};
COMPONENT(NotingController)

class Ear : public Component, public IObserver<int>, public IObserver<std::string> {
public:
	void ReceiveMessage(const int& ev) override {
		notes.push_back("heard " + std::to_string(ev));
		if (leaves) KesEngine::Instance()->RemoveGlobalObserver(this);
	}
	void ReceiveMessage(const std::string& ev) override { notes.push_back("heard " + ev); }
	bool leaves = false;
};

const char* const Scene = R"({ "children": [
	{ "name": "Engine", "KesEngine": { "m_systemPrefabs": ["template:Test/First", "template:Test/Second"] } },
	{ "name": "A", "NotingController": {} },
	{ "name": "Plain" },
	{ "name": "Starter", "SceneStarter": { "m_sceneControllerObjs": ["B", "Plain", "A", "B"] } },
	{ "name": "B", "NotingController": {} }
] })";

} // namespace FrameworkTest
using namespace FrameworkTest;

TEST_CASE("the engine runs its systems in order, and before the controllers of every scene") {
	RegisterGame();
	AddTextResource("Test/First", R"({ "NotingSystem": {} })");
	AddTextResource("Test/Second", R"({ "NotingSystem": {} })");
	AddTextResource("Scenes/Test", Scene);
	LoggedErrors().clear();

	World world;
	world.LoadScene("Test");
	CHECK(Noted() ==
		List{"First init", "Second init", "First First is first", "Second First is first", "First scene",
			"Second scene", "B init", "A init", "B start", "A start"});
	CHECK(LoggedErrors() == List{"scene controller objects Plain is not a scene controller"});

	world.Step();
	CHECK(Noted() == List{"B update", "A update", "B late", "A late"});
	auto* first = KesEngine::Instance()->GetSystem<NotingSystem>();
	CHECK(first->updates == 1);

	// The same scene again: its engine gives way, the old systems stay and hear of it.
	world.LoadScene("Test");
	CHECK(Noted() ==
		List{"B destroy", "A destroy", "First scene", "Second scene", "B init", "A init", "B start", "A start"});
	CHECK(KesEngine::Instance()->GetSystem<NotingSystem>() == first);
	CHECK(!world.Top().FindChild("Engine"));
	CHECK(world.Kept().ChildCount() == 1);
}

TEST_CASE("global messages reach those who observe their type") {
	World world;
	CreateObject("Engine").Add<KesEngine>();
	KesEngine* engine = KesEngine::Instance();
	auto& ear = CreateObject("Ear").Add<Ear>();
	engine->AddGlobalObserver(&ear);
	engine->AddGlobalObserver(&ear);
	notes.clear();

	engine->BroadcastGlobalEvent(1);
	engine->BroadcastGlobalEvent(std::string("word"));
	engine->BroadcastGlobalEvent(2.5f);
	ear.leaves = true;
	engine->BroadcastGlobalEvent(2);
	engine->BroadcastGlobalEvent(3);
	CHECK(Noted() == List{"heard 1", "heard word", "heard 2"});

	engine->AddGlobalObserver(&ear);
	ear.Object().Destroy();
	engine->BroadcastGlobalEvent(4);
	CHECK(Noted().empty());
}

TEST_CASE("an observable value tells its listeners, also when it stays the same") {
	WObservable<int> value(5);
	std::vector<int> heard;
	auto hear = [&](int v) { heard.push_back(v); };
	int first = value.Subscribe(hear);
	int second = 0;
	second = value.Subscribe([&](int v) {
		heard.push_back(-v);
		value.Unsubscribe(second);
	});
	value.Next(5);
	value.SetValue(6);
	value.Broadcast();
	value.Unsubscribe(first);
	value.Next(7);
	CHECK(heard == std::vector{5, -5, 6});
	CHECK(value.Value() == 7);
}

TEST_CASE("a timer runs out when it has passed its maximum, not when it reaches it") {
	struct {
		float max, factor;
		std::vector<float> steps;
		bool isRunning;
		float left;
	} cases[] = {
		{1, 1, {0.5f, 0.5f}, true, 0},
		{1, 1, {0.5f, 0.5f, 0.5f}, false, -0.5f},
		{0, 1, {0}, true, 0},
		{0, 1, {0.25f}, false, -0.25f},
		{1, 2, {0.25f, 0.25f}, true, 0},
	};
	for (auto& [max, factor, steps, isRunning, left] : cases) {
		TimerData data(max, factor);
		Timer timer(data);
		bool answer = false;
		for (float step : steps) answer = timer.UpdateTimer(step);
		CHECK(answer == isRunning);
		CHECK(timer.GetDeltaTime() == left);
		CHECK(data.Cur == 0);
	}

	struct {
		float counted, given, then;
	} returns[] = {{0.2f, 0.3f, 0}, {2.5f, 1, 1.5f}, {1.5f, -1, 2}};
	for (auto& [counted, given, then] : returns) {
		Timer timer(2.0f);
		timer.UpdateTimer(counted);
		timer.AddTime(given);
		CHECK(timer.GetCurrentTime() == then);
	}
}

TEST_CASE("only pages and stores are opened") {
	KesEngine::OpenedURLs().clear();
	World world;
	for (auto* url : {"https://example.org/privacy", "market://details?id=game", "amzn://apps/android?p=game",
			 "file:///etc/passwd", "--help", "javascript:alert(1)"})
		KesEngine::OpenURLiOS(url);
	CHECK(KesEngine::OpenedURLs() ==
		List{"https://example.org/privacy", "market://details?id=game", "amzn://apps/android?p=game"});
}
