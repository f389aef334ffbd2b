#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/files.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/ordered.h"
#include "engine/resources.h"
#include "engine/scenefile.h"
#include "engine/world.h"
#include <doctest/doctest.h>
#include <filesystem>
#include <fstream>

namespace CoreTest {

std::vector<std::string> notes;

struct Entry {
	int number = 0;
	std::string text;
	void List(Fields& f) { f("number", number), f("text", text); }
};

// Notes every hook, and carries one field of each sort that copies and files must get right.
class Noter : public Component {
public:
	std::string word;
	Vector2 spot;
	Color tint;
	std::vector<Entry> entries;
	Ref<SceneObject> friendly;
	Ref<Noter> other;
	int runTime = 0;
	std::function<void()> onStep, onOff, onDestroyed;

	void Authored(Fields& f) override {
		f("word", word), f("spot", spot), f("tint", tint), f("entries", entries), f("friendly", friendly),
			f("other", other);
	}
	void Note(const char* hook) { notes.push_back(Object().name + " " + hook); }
	void Created() override { Note("created"); }
	void SwitchedOn() override { Note("on"); }
	void SwitchedOff() override {
		Note("off");
		if (onOff) onOff();
	}
	void Started() override { Note("started"); }
	void Destroyed() override {
		Note("destroyed");
		if (onDestroyed) onDestroyed();
	}
	void Step(float) override {
		if (onStep) onStep();
	}

	Routine WaitTwice(float seconds) {
		Note("first");
		co_await Seconds(seconds);
		Note("second");
		if (stopItself) handle.Stop();
		co_await NextStep();
		Note("third");
	}
	RoutineHandle handle;
	bool stopItself = false;
};
COMPONENT(Noter)

std::vector<std::string> Noted() { return std::exchange(notes, {}); }
using List = std::vector<std::string>;

} // namespace CoreTest
using namespace CoreTest;

TEST_CASE("placement under turned, scaled and mirrored parents") {
	World world;
	auto& parent = CreateObject("parent");
	auto& child = CreateObject("child", &parent);
	parent.SetLocalPosition({10, 0, 1});
	parent.SetLocalAngle(90);
	child.SetLocalPosition({2, 0, 3});
	CHECK(child.Position().x == doctest::Approx(10));
	CHECK(child.Position().y == doctest::Approx(2));
	CHECK(child.Position().z == 4);

	struct {
		Vector2 scale;
		float angle;
	} parents[] = {{{-1, 1}, 0}, {{-2, 2}, 0}, {{1, -1}, 90}, {{-1, -1}, 30}, {{0, 0}, 0}};
	for (auto& [scale, angle] : parents) {
		CAPTURE(scale.x);
		auto& mover = CreateObject("mover");
		mover.SetLocalPosition({1, 2});
		mover.SetLocalAngle(30);
		auto& target = CreateObject("target");
		target.SetLocalScale({scale.x, scale.y, 1});
		target.SetLocalAngle(angle);
		mover.SetParent(&target);
		if (scale.x != 0) {
			CHECK(mover.Position().x == doctest::Approx(1));
			CHECK(mover.Scale().x == doctest::Approx(1));
			CHECK(mover.Angle() == doctest::Approx(30));
			Vector2 tip = mover.PointToWorld({1, 0}) - mover.Position().XY(); // the picture itself didn't turn
			CHECK(ToDegrees(std::atan2(tip.y, tip.x)) == doctest::Approx(30));
		}
		CHECK(std::isfinite(mover.LocalScale().x));
	}
	child.SetLocalAngle(-90);
	CHECK(child.LocalAngle() == 270);
}

TEST_CASE("hooks come in order, and destroyed objects read as none") {
	ForgetProblems();
	World world;
	AddTextResource("Scenes/hooks", R"({ "children": [
		{ "name": "a", "Noter": {}, "children": [ { "name": "b", "Noter": {} } ] },
		{ "name": "c", "active": false, "Noter": {} } ] })");
	world.onSceneLoaded.push_back([](int) { notes.push_back("loaded"); });
	world.LoadScene("hooks");
	CHECK(Noted() == List{"a created", "b created", "c created", "a on", "b on", "loaded", "a started", "b started"});

	Ref<SceneObject> b = world.Find("a/b");
	Ref<Noter> noter = b->Get<Noter>();
	noter->onStep = [&] {
		world.Find("a")->Destroy(); // its own object, in the middle of its step
		CHECK(!b);
	};
	world.Step();
	CHECK(!noter);
	CHECK(Noted() == List{"a off", "a destroyed", "b off", "b destroyed"});
	SceneObject& c = *world.Find("c");
	c.SetActive(true), c.SetActive(false);
	world.Step();
	CHECK(Noted() == List{"c on", "c off"});
	c.SetActive(true);
	world.Step();
	CHECK(Noted() == List{"c on", "c started"});

	// A scene that is asked for while another one is opened comes after it.
	AddTextResource("Scenes/next", R"({ "children": [ { "name": "d" } ] })");
	c.Get<Noter>()->onDestroyed = [&] { world.LoadScene("next"); };
	world.LoadScene("hooks");
	CHECK(Noted().back() == "b started");
	world.Step();
	CHECK(world.Top().ChildCount() == 1);
	CHECK(world.Find("d"));
	Noted();
}

TEST_CASE("who hears that an object goes may take things out of it and put others in") {
	World world;
	auto& box = CreateObject("box");
	Ref<SceneObject> saved = &CreateObject("saved", &box), lost = &CreateObject("lost"), late;
	int steps = 0;
	saved->Add<Noter>().onStep = [&] { steps++; };
	saved->Add<BoxCollider2D>();
	lost->Add<BoxCollider2D>();
	box.Add<Noter>().onDestroyed = [&] {
		saved->SetParent(nullptr);
		lost->SetParent(&box);
		late = &CreateObject("late", &box);
		late->Add<BoxCollider2D>();
	};
	box.Destroy();
	CHECK(!lost);
	CHECK(!late);
	lost = &CreateObject("too late", &box);
	lost->Add<BoxCollider2D>();
	world.Run(0.1f);
	CHECK(steps == 6);
	CHECK(CollidersAt({}).size() == 1);

	auto& noter = *saved->Get<Noter>();
	noter.onOff = [&] { noter.DestroyComponent(); };
	saved->SetActive(false);
	CHECK(!saved->Get<BoxCollider2D>()->IsRunning()); // the next one heard of it all the same
	Noted();
}

TEST_CASE("a copy has the authored fields, and its references stay inside") {
	World world;
	auto& original = CreateObject("original");
	auto& part = CreateObject("part", &original);
	auto& outside = CreateObject("outside");
	auto& noter = original.Add<Noter>();
	noter.word = "hello", noter.spot = {1, 2}, noter.tint = {2, 0, -1, 1}, noter.entries = {{1, "x"}, {2, "y"}};
	noter.friendly = &part, noter.other = &outside.Add<Noter>(), noter.runTime = 7;
	part.SetLocalPosition({3, 4, 5});

	auto& copy = Clone(original, &outside);
	auto& twin = *copy.Get<Noter>();
	CHECK(twin.word == "hello");
	CHECK(twin.tint == noter.tint);
	CHECK(twin.entries.size() == 2);
	CHECK(twin.entries[1].text == "y");
	CHECK(twin.friendly == copy.FindChild("part"));
	CHECK(twin.other == noter.other);
	CHECK(twin.runTime == 0);
	CHECK(copy.FindChild("part")->LocalPosition() == Vector3(3, 4, 5));
	Noted();
}

TEST_CASE("scene files: likeness, refinement, references and named mistakes") {
	ForgetProblems();
	World world;
	AddTextResource("Prefabs/toy", R"({ // a comment
		"at": [1, 1], "Noter": { "word": "toy", "friendly": "Parts/Eye" },
		"children": [ { "name": "Parts", "children": [ { "name": "Eye" } ] } ] })");
	AddTextResource("Prefabs/ring", R"({ "like": "Prefabs/ring" })");
	auto object = ReadObjectFile(R"({ "name": "room", "children": [
		{ "name": "bear", "like": "Prefabs/toy", "at": [5, 0], "Noter": { "spot": [1, 2] }, "Noter 2": { "other": "bear#1" },
		  "children": [ { "name": "Parts", "angle": 30 } ] } ] })",
		"test");
	SceneObject* bear = object->FindChild("bear");
	auto noters = bear->GetAll<Noter>();
	REQUIRE(noters.size() == 2);
	CHECK(noters[0]->word == "toy");
	CHECK(noters[0]->spot == Vector2{1, 2});
	CHECK(noters[0]->friendly == bear->Find("Parts/Eye"));
	CHECK(noters[1]->other == noters[0]);
	CHECK(bear->ChildCount() == 1);
	CHECK(bear->Find("Parts")->LocalAngle() == 30);
	CHECK(Problems().empty());

	AddTextResource("Locations/barn", R"({ "children": [ { "name": "hen", "like": "Prefabs/hen" } ] })");
	AddTextResource("Prefabs/hen", R"({ "like": "Locations/barn" })");
	std::string deep = R"({"name":"m","tag":)" + std::string(80000, '[') + std::string(80000, ']') + R"(,"at":[0,0]})";
	const std::string mistakes[] = {R"({"name":"m","Missing":{}})", R"({"name":"m","Noter":{"wrod":"x"}})",
		R"({"name":"m","Noter":{"friendly":"nobody"}})", R"({"name":"m","Noter":{"spot":"x"}})",
		R"({"name":"m","like":"Prefabs/none"})", R"({"name":"m","like":"Prefabs/ring"})", R"({"name":"m","scale":"2"})",
		R"({"name":"m","Noter":{"spot":["1","2"]}})", R"({"name":"m",)", R"({"name":"m","Noter":3})",
		R"({"name":"m","children":[3]})", R"({"name":"m","children":[{}]})", R"({"name":"m","like":"Prefabs/hen"})",
		deep};
	for (auto& mistake : mistakes) {
		CAPTURE(mistake.substr(0, 80));
		ForgetProblems();
		ReadObjectFile(mistake, "test");
		CHECK(Problems().size() == 1);
	}
	ForgetProblems();
}

TEST_CASE("routines wait, stop themselves and end with their component") {
	World world;
	auto& noter = CreateObject("r").Add<Noter>();
	Noted();
	noter.handle = noter.Start(noter.WaitTwice(0.1f));
	CHECK(Noted() == List{"r first"});
	world.Run(0.1f);
	CHECK(Noted() == List{"r started", "r second"});
	world.Step();
	CHECK(Noted() == List{"r third"});
	CHECK(!noter.handle.IsRunning());

	noter.stopItself = true;
	noter.handle = noter.Start(noter.WaitTwice(0.05f));
	world.Run(1);
	CHECK(Noted() == List{"r first", "r second"});
	noter.Start(noter.WaitTwice(0.05f));
	noter.Object().Destroy();
	world.Run(1);
	CHECK(Noted() == List{"r first", "r off", "r destroyed"});
}

TEST_CASE("records survive their JSON, and a broken text is no record") {
	Entry entry{-3, "a \"quote\" é"};
	CHECK(ToJson(entry) == R"({"number":-3,"text":"a \"quote\" é"})");
	CHECK(FromJson<Entry>(ToJson(entry))->text == entry.text);
	CHECK(FromJson<Entry>(R"({"text":"x","new":[1]})")->number == 0);
	CHECK(FromJson<Entry>(R"({"number":1e99})")->number == std::numeric_limits<int>::max());
	for (auto* broken : {"", "   ", "nothing", "[]", "3", R"({"number":1)", R"({"number":"x"})"})
		CHECK(!FromJson<Entry>(broken));

	struct Place {
		Vector2 at{1, 2};
		std::vector<float> list{3, 4};
		void List(Fields& f) { f("at", at), f("list", list); }
	};
	CHECK(ToJson(Place()) == R"({"at":{"x":1.0,"y":2.0},"list":[3.0,4.0]})");
	for (auto* nothing : {R"({"at":null,"list":null})", R"({"at":{"x":null}})", R"({"at":{}})"}) {
		auto place = FromJson<Place>(nothing);
		REQUIRE_MESSAGE(place, nothing);
		CHECK(place->at == Vector2{1, 2});
		CHECK(place->list == std::vector<float>{3, 4});
	}
	CHECK(!FromJson<Place>(R"({"at":{"x":"far","y":0}})"));
	for (auto* far : {R"({"at":{"x":0,"y":1e300}})", R"({"at":[0,1e300]})"})
		CHECK(FromJson<Place>(far)->at == Vector2{0, std::numeric_limits<float>::max()});

	struct Note {
		TextAlign align = TextAlign::Center;
		void List(Fields& f) { f("align", align); }
	};
	CHECK(FromJson<Note>(R"({"align":2})")->align == TextAlign::Right);
	for (auto* unknown : {R"({"align":3})", R"({"align":-1})"})
		CHECK(FromJson<Note>(unknown)->align == TextAlign::Center);
}

TEST_CASE("files: no way out of the folder, and a group is written whole") {
	auto folder = std::filesystem::temp_directory_path() / "game-core-test";
	std::filesystem::remove_all(folder);
	SetDataFolder(folder.string());
	CHECK(WriteFile("SceneData/a.json", "one"));
	CHECK(ReadFile("SceneData/a.json") == "one");
	for (auto* outside : {"../x", "/tmp/x", "a/../../x", ""}) CHECK(!WriteFile(outside, "x"));
	CHECK(!LoadText(std::string(300, 'x'), Missing::IsFine)); // too long for a file

	CHECK(WriteFilesTogether({{"a", "1"}, {"b", "2"}, {"gone", "x"}, {"later", "x"}}));
	CHECK(WriteFilesTogether({{"gone", std::nullopt}, {"never", std::nullopt}}));
	// A crash after the list was written, before the renames: the next look completes them.
	WriteFile("a.new", "3"), WriteFile("b.new", "4");
	std::ofstream(folder / "pending-save.txt") << "a\nb\n/later\n";
	CHECK(ReadFile("a") == "3");
	CHECK(ReadFile("b") == "4");
	CHECK(ListFiles("") == std::vector<std::string>{"SceneData/a.json", "a", "b"});
	SetFileAside("a");
	CHECK(!FileExists("a"));
	CHECK(ReadFile("a.damaged1") == "3");
	LoggedErrors().clear();
	std::filesystem::remove_all(folder);
}

TEST_CASE("ordered maps: references stay, dead keys are never mistaken for new ones") {
	OrderedMap<std::string, int> map;
	int& first = map["b"];
	map["a"] = 2, first = 1;
	for (int i = 0; i < 100; i++) map[std::to_string(i)] = i;
	CHECK(first == 1);
	map.Erase("a");
	CHECK(map.begin()->key == "b");
	CHECK(std::next(map.begin())->key == "0");

	World world;
	OrderedMap<Ref<SceneObject>, int> byObject;
	for (int i = 0; i < 50; i++) {
		auto& object = CreateObject("x");
		CHECK(!byObject.Has(&object));
		byObject[&object] = i;
		object.Destroy();
		world.Step();
	}
	CHECK(byObject.Size() == 50);
}
