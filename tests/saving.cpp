#include "engine/classes.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/model/needs.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/constants.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/moveable_object_persister.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "roleplay/scene/scene_object_creator.h"
#include "roleplay/scene/trash_persister.h"
#include "roleplay/scene/unbuilt.h"
#include "tests/support/device.h"
#include "tests/support/disk.h"
#include "tween/auto_tweens.h"
#include <doctest/doctest.h>
#include <filesystem>

namespace SavingTest {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// Keeps a number, as props keep their state.
class Counter : public FblComponentActive, public IHasNeeds {
public:
	int m_number = 0;
	bool m_isWhole = true;
	bool HasAllItNeeds() const override { return m_isWhole; }
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f), f("m_number", m_number), f("m_isWhole", m_isWhole);
	}
	std::string ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool) override {
		return std::to_string(m_number);
	}
	void ComponentJsonRead(const std::string& json, IDataSerializer&) override { m_number = std::atoi(json.c_str()); }
};
COMPONENT(Counter)

// Is saved as it will lean then.
class Leaning : public FblComponentActive {
	std::string ComponentSave(IDataSerializer&, GameDataModel::ObjectData& owner, bool) override {
		owner.m_partsData->m_rotation = 30;
		return "";
	}
};
COMPONENT(Leaning)

class Wanderer : public Component {
public:
	void Step(float dt) override { Object().SetLocalPosition(Object().LocalPosition() + Vector3(dt, 0)); }
	void Settle() override { Object().SetLocalPosition({-1, 0}); }
};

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
	Game() {
		ForgetTemplates();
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

// Everything in the location, and where it is.
std::string Picture(const SceneObject& object, const std::string& indent = "") {
	if (object.Get<FblUnbuilt>()) return "";
	auto number = [](float value) { return std::to_string(std::lround(value * 100) / 100.0).substr(0, 5) + " "; };
	std::string text = indent + object.name + " " + number(object.Position().x) + number(object.Position().y) +
		number(object.Angle()) + number(object.Scale().x);
	for (auto* counter : object.GetAll<Counter>()) text += std::to_string(counter->m_number) + " ";
	text += "\n";
	for (size_t i = 0; i < object.ChildCount(); i++) text += Picture(object.Child(i), indent + " ");
	return text;
}

} // namespace SavingTest
using namespace SavingTest;

TEST_CASE("a location's own file tells what lies where on the first visit") {
	Game game;
	game.Enter("barn");
	CHECK(game.Find("barCup").Object().Path() == "GameContent/GameplayGroup/Room/Floor/barCart/barTray/barCup");
	CHECK(game.Find("barBall").Object().Position() == Vector3(1, -2.4f));
	CHECK(game.Find("barBall").OriginalScene == "barn");
	CHECK(game.Location().GroundSurface()->Object().name == "Floor");
	CHECK(game.world->Find("TapAreaCameraMover")->Get<BoxCollider2D>()->size == Vector2{20, 8});

	auto parents = [&](const std::string& name) {
		for (auto& record : game.Persister<FblGamePersister>().GetMoveableObjs())
			if (record.m_objectName == name) return record.m_parent;
		return std::string("no record");
	};
	CHECK(parents("barBall") == "Room/Floor/");
	CHECK(parents("barCup") == "barCart/barTray");
	CHECK(Problems() == std::vector<std::string>());
}

TEST_CASE("what belongs on the screen is left out of a place, and reported") {
	Game game;
	game.Write("barn", R"({ "children": [ { "name": "GameplayGroup", "children": [ { "name": "Lamp", "Fixture": {},
		"FblGameController": {}, "KesEngine": {}, "CharacterPanelUIScrollRect": {}, "MapsPlane": {} } ] } ] })");
	game.Enter("barn");
	game.world->Run(0.1f);
	game.world->PutAway();
	CHECK(game.Has("Lamp"));
	CHECK(Problems().size() == 4);
	ForgetProblems();
}

TEST_CASE("a slip of the pen in a place's file doesn't end the game") {
	Game game;
	game.Write("barn", R"({ "children": [ { "name": "GameplayGroup", "children": [
		{ "name": "Room", "Fixture": {}, "FblSurface": { "m_unmoveCollideableData": [
			{ "m_unmoveColliderPart": "Flor", "m_isBottomScreenBorder": true } ] } },
		{ "name": "Hook", "Fixture": {}, "Places": { "parts": [ { "name": "PegPlace", "m_maxFblObjectChild": -1 } ] } },
		{ "name": "Ball", "at": [2, 0], "Movable": { "size": [1, 1], "type": ["Toy"] } } ] } ] })");
	game.Enter("barn");
	ForgetProblems();
	game.Play("drag barBall into Hook/PegPlace\n wait 1");
	CHECK(game.Find("barBall").Object().Parent()->name == "PegPlace");
}

TEST_CASE("everything is where it was left, visit after visit") {
	Game game;
	game.Enter("barn");
	FblObject& lamp = game.Find("Lamp");
	lamp.Object().GetAll<Counter>()[0]->m_number = 7;
	lamp.Object().GetAll<Counter>()[1]->m_number = 8;
	lamp.Object().Child(lamp.Object().ChildCount() - 1).SetLocalAngle(30);
	game.Find("barTray").Object().Get<Counter>()->m_number = 9;

	auto& layers = game.Location().GetLayerController();
	FblObject& ball = game.Find("barBall");
	ball.Object().SetPosition({3, 1});
	layers.OnNoDestination(ball); // there was no place for it
	FblObject& kite = game.Find("barKite");
	kite.Object().SetPosition({0, 2});
	layers.OnNoDestination(kite);
	FblObject& cup = game.Find("barCup");
	cup.Object().SetPosition({-3, 2});
	layers.ToDragLayer(cup); // a prop holds it at this moment
	CHECK(game.MakePaper({1, 1}).ObjectId() == "0");

	game.Leave();
	game.Enter("barn");
	CHECK(game.Find("barBall").Object().Path() == "GameContent/GameplayGroup/barBall");
	CHECK(game.Find("barBall").Object().Position() == Vector3(3, 1));
	CHECK(game.Find("barKite").Object().Position() == Vector3(0, 2));
	CHECK(game.Find("barCup").Object().Position() == Vector3(-3, 2));
	CHECK(game.Find("0").Object().Position() == Vector3(1, 1));
	CHECK(game.Find("Lamp").Object().GetAll<Counter>()[0]->m_number == 7);
	CHECK(game.Find("Lamp").Object().GetAll<Counter>()[1]->m_number == 8);
	CHECK(game.Find("barTray").Object().Get<Counter>()->m_number == 9);

	std::string before = Picture(*game.world->Find("GameplayGroup"));
	for (int visit = 0; visit < 3; visit++) {
		game.world->Run(0.2f);
		game.Leave();
		if (visit == 1) game.Restart();
		game.Enter("barn");
		CHECK(Picture(*game.world->Find("GameplayGroup")) == before);
	}

	// A counter that fell behind gives no name twice, nor does a lost one: things elsewhere have theirs.
	game.Persister<FblPersister>().SetRuntimeObjectCount(0);
	CHECK(game.MakePaper().ObjectId() == "1");
	game.Leave();
	WriteFile("fbldata.txt", "damaged");
	game.Restart();
	game.Enter("grocery");
	CHECK(game.MakePaper().ObjectId() == "2");
	CHECK(Problems() == std::vector<std::string>());
}

TEST_CASE("a fixture stays in what was made while playing, with all that lies on it") {
	Game game;
	AddTextResource(
		"Prefabs/Objects/Test/Box", R"({ "Movable": { "size": [1, 1] }, "PrefabPath": { "m_path": "Test/Box" } })");
	game.Enter("barn");
	auto* box = game.Location().m_runtimeObjectCreator->CloneFblObject("Test/Box", nullptr, {1, 1}, false, false);
	SceneObject& tray = game.Find("barTray").Object();
	tray.SetParent(&box->Object());
	tray.Get<Counter>()->m_number = 9;
	Vector3 place = game.Find("barCup").Object().Position();
	for (int visit = 0; visit < 3; visit++) {
		game.Leave();
		game.Enter("barn");
		CHECK(game.Find("barCup").Object().Path() == "GameContent/GameplayGroup/0/barTray/barCup");
		CHECK(game.Find("barCup").Object().Position() == place);
		CHECK(game.Find("barTray").Object().Get<Counter>()->m_number == 9);
		CHECK(game.Find("barCart").Object().FindChild("barTray") == nullptr);
	}
}

TEST_CASE("what hung out of reach is in the picture on the next visit") {
	Game game;
	game.Enter("barn");
	FblObject& kite = game.Find("barKite");
	game.Location().GetLayerController().OnNoDestination(kite);
	kite.Object().SetPosition({30, -9});
	game.Leave();
	game.Enter("barn");
	CHECK(game.Find("barKite").Object().Position() == Vector3(9.5f, -3.5f));
}

TEST_CASE("what still moves is saved where it will rest, and moves on") {
	Game game;
	game.Enter("barn");
	auto leg = [&]() -> SceneObject& { return *game.Find("Lamp").Object().FindChild("Leg"); };
	leg().Add<Wanderer>();
	game.world->Run(0.1f);
	FblObject& cup = game.Find("barCup");
	CAutoTweenFloat bob(0.3f, 1, cup.Object(), LoopData(-1));
	for (auto& tween : bob.TweenPlay) cup.Tweener().AddTween(tween);
	Vector3 rest = cup.Object().Position();
	cup.Tweener().PlayTween(bob.TweenPlayID());
	game.world->Run(0.4f);
	CHECK(cup.Object().Position() != rest);

	SceneObject& ball = game.Find("barBall").Object();
	auto screen = [](Vector2 at) { return Camera::Main()->WorldToScreen(at); };
	game.world->touches.Press(screen(ball.Position().XY()));
	game.world->Run(0.3f);
	game.world->touches.Move(screen({4, 2}));
	game.world->Run(0.5f);
	game.world->touches.Release(screen({4, 2}));
	game.world->Run(0.1f);
	float height = ball.Position().y;
	CHECK(height > -2);
	std::string before = Picture(game.world->Top());
	game.Location().Save();
	CHECK(Picture(game.world->Top()) == before);
	game.Leave();
	game.world->Run(3); // the old scene stays for a moment
	Vector3 landed = ball.Position();
	CHECK(landed.y < -2);

	game.Enter("barn");
	CHECK(Distance(game.Find("barCup").Object().Position().XY(), rest.XY()) < 0.002f);
	SceneObject& after = game.Find("barBall").Object();
	CHECK(Distance(after.Position().XY(), landed.XY()) < 0.002f);
	CHECK(leg().LocalPosition() == Vector3(-1, 0));
	CHECK(after.LocalScale().x == 1);
	CHECK(after.FindChild("Parts")->LocalAngle() == 0);
}

TEST_CASE("a component may change how the parts of its object are saved") {
	Game game;
	game.Write("grocery", R"({ "children": [ { "name": "GameplayGroup", "children": [
		{ "name": "Post", "Movable": { "size": [1, 1] }, "Leaning": {} } ] } ] })");
	game.Enter("grocery");
	CHECK(game.Find("grcPost").Parts().Trans()->LocalAngle() == 0);
	game.Leave();
	game.Enter("grocery");
	CHECK(game.Find("grcPost").Parts().Trans()->LocalAngle() == 30);
}

TEST_CASE("what is on its way into the trash is gone for the next visit, but flies on in this one") {
	Game game;
	game.Enter("barn");
	FblObject& cart = game.Find("barCart");
	game.Location().GetDestructionController().AddTrashProgressing(cart);
	game.world->PutAway();
	CHECK_FALSE(cart.Trashed);
	JsonDataSerializer serializer;
	auto barn = *serializer.Load<FblGamePersisterData>("SceneData/barn.json");
	for (auto& record : barn.m_moveableObjects) CHECK(record.m_objectName != "barCart");
	auto trash = *serializer.Load<FblTrashPersisterData>("trashlist.json");
	CHECK(trash.HasItem("barCart"));
	CHECK(trash.HasItem("barCup")); // lies in it
}

TEST_CASE("a thing far from home is known, and comes home from the bin") {
	Game game;
	JsonDataSerializer serializer;
	game.Enter("barn");
	game.Enter("grocery");
	const std::string here = "SceneData/grocery.json", home = "SceneData/barn.json";
	auto barn = *serializer.Load<FblGamePersisterData>(home), grocery = *serializer.Load<FblGamePersisterData>(here);
	auto ball = std::ranges::find(barn.m_moveableObjects, "barBall", &GameDataModel::ObjectData::m_objectName);
	grocery.m_moveableObjects.push_back(*ball);
	barn.m_moveableObjects.erase(ball);
	serializer.Save(barn, home);
	serializer.Save(grocery, here);

	auto& moved = game.Persister<FblMoveableObjectPersister>();
	game.Enter("grocery");
	CHECK(game.Find("barBall").OriginalScene == "barn");
	game.Leave();
	CHECK(moved.HasName("barBall"));
	game.Enter("barn");
	CHECK_FALSE(game.Has("barBall"));
	WriteFile(home, "damaged");
	game.Enter("barn");
	CHECK(game.Has("barCup"));
	CHECK_FALSE(game.Has("barBall")); // there is only one

	game.Enter("grocery");
	game.Location().GetDestructionController().ToTrash(game.Find("barBall"));
	game.Leave();
	CHECK_FALSE(moved.HasName("barBall"));
	game.Restart();
	game.Enter("grocery");
	CHECK_FALSE(game.Has("barBall"));
	game.Enter("barn");
	CHECK(game.Find("barBall").Object().Path() == "GameContent/GameplayGroup/Room/Floor/barBall");
	CHECK(game.Find("barBall").Object().Position() == Vector3(1, -2.4f));
	game.Leave();
	CHECK(serializer.Load<FblTrashPersisterData>("trashlist.json")->m_items.empty());
}

TEST_CASE("what is nowhere comes home") {
	const std::string barn = "SceneData/barn.json", group = R"({"m_mainData":{"m_objectName":"GameplayGroup"})";
	const std::string ball = R"([{"m_objectName":"barBall","m_originalScene":"barn"}]})";
	const std::string person = R"({"savedCharacterData":{"keyData":["kid1"],"valueData":[{"m_objectsOnChar":[)";
	struct {
		std::string what, file, content;
		bool isBack = true;
	} cases[] = {
		{"one bit of its name is wrong", "", ""},
		{"nothing is in the barn's file", barn, group + "}"},
		{"nobody knows what was thrown away", "trashlist.json", "damaged"},
		{"it turned into what is nowhere", "trashlist.json",
			R"({"m_items":[{"m_itemName":"barBall","m_relatedItem":["7"]}]})"},
		{"it is elsewhere, says a list alone", "moveableList.json", R"({"m_movedList":["barBall"]})"},
		{"it was elsewhere", "SceneData/grocery.json", "damaged"},
		{"it is elsewhere", "SceneData/grocery.json", group + R"(,"m_moveableObjects":)" + ball, false},
		{"somebody has it", "charactersData.txt", person + R"({"m_objectData":)" + ball + "]}]}}", false},
	};
	for (auto& [what, file, content, isBack] : cases) {
		INFO(what);
		Game game;
		game.Enter("barn");
		game.Leave();
		std::string text = *ReadFile(barn);
		WriteFile(barn, text.replace(text.find("barBall"), 7, "barBalm"));
		if (!file.empty()) WriteFile(file, content);
		game.Restart();
		game.Enter("barn");
		CHECK(game.Has("barBall") == isBack);
		CHECK(game.Has("barCup"));
		CHECK(game.Persister<FblTrashPersister>().PastTrash().m_items.empty());
	}
	ForgetProblems();
}

TEST_CASE("what came back can be thrown away again, whatever it had turned into") {
	Game game;
	game.Enter("barn");
	game.Leave();
	WriteFile("trashlist.json", R"({"m_items":[{"m_itemName":"barBall","m_relatedItem":["barCup"]}]})");
	for (int visit = 0; visit < 3; visit++) {
		game.Enter("barn");
		game.Location().GetDestructionController().ToTrash(game.Find("barBall"));
		game.Leave();
	}
}

TEST_CASE("what comes home stands behind what is further in front") {
	Game game;
	game.Enter("barn");
	SceneObject& cup = game.Find("barCup").Object();
	cup.SetParent(game.Find("barBall").Object().Parent(), Keep::World);
	cup.SetPosition({1, -2.7f});
	game.Location().GetDestructionController().ToTrash(game.Find("barBall"));
	game.Leave();
	game.Enter("barn");
	SceneObject &front = game.Find("barCup").Object(), &back = game.Find("barBall").Object();
	CHECK(front.SiblingIndex() > back.SiblingIndex());
	CHECK(front.Get<SortingGroup>()->order > back.Get<SortingGroup>()->order);
}

TEST_CASE("a new version of a location moves nothing that lies in it") {
	Game game;
	game.Enter("barn");
	Vector3 place = game.Find("barCup").Object().Position();
	game.Leave();
	std::string tray = "\"Tray\"", newer = Barn;
	game.Write("barn", newer.replace(newer.find(tray), tray.size(), "\"Rack\""));
	for (int visit = 0; visit < 3; visit++) {
		game.Enter("barn");
		CHECK(game.Find("barCup").Object().Position() == place);
		CHECK(game.Find("barCup").Object().IsBelow(game.Find("barCart").Object()));
		game.Leave();
	}

	// What stands fast is where it has it, and as wide as it has it. What lies there comes along.
	auto replace = [&](const std::string& old, const std::string& now) {
		newer.replace(newer.find(old), old.size(), now);
	};
	game.Enter("barn");
	game.Find("barCart").Object().SetLocalPosition({-3, 0.6});
	Vector3 ball = game.Find("barBall").Object().Position();
	game.Find("Lamp").Object().SetLocalPosition({-9, 0}); // drove away
	game.Leave();
	replace("\"at\": [0, -3]", "\"at\": [0, -2]");     // the floor
	replace("\"at\": [-1, 0]", "\"at\": [-2, 0]");     // a leg
	replace("\"size\": [20, 8]", "\"size\": [30, 8]"); // how far the camera goes
	replace("\"name\": \"Post\", \"at\": [6, 1]", "\"name\": \"Post\", \"at\": [7, 1]");
	game.Write("barn", newer);
	game.Enter("barn");
	CHECK(Distance(game.Find("barBall").Object().Position().XY(), ball.XY() + Vector2{0, 1}) < 0.002f);
	CHECK(game.Find("barCart").Object().LocalPosition() == Vector3(-3, 0.6f));
	CHECK(game.Find("Lamp").Object().LocalPosition() == Vector3(2, 3));
	CHECK(game.Find("Lamp").Object().FindChild("Leg")->LocalPosition() == Vector3(-2, 0));
	CHECK(game.Find("barPost").Object().LocalPosition() == Vector3(7, 1));
	CHECK(game.world->Find("TapAreaCameraMover")->Get<BoxCollider2D>()->size.x == 30);
	game.Leave();

	// A toy that it brings is there, too, from the next start.
	game.Write("barn", newer.replace(newer.find("\"Kite\""), 6, "\"Drum\""));
	game.Restart();
	game.Enter("barn");
	CHECK(game.Has("barDrum"));

	// Nothing falls out of what stood on a floor that is gone.
	game.Write("barn", newer.replace(newer.find("\"Room\""), 6, "\"Hall\""));
	for (int visit = 0; visit < 2; visit++) {
		game.Enter("barn");
		CHECK(game.Find("barCup").Object().IsBelow(game.Find("barCart").Object()));
		game.Leave();
	}

	// Who was there before it was built finds what belongs there, and what they brought.
	game.Enter("pharmacy");
	game.Leave();
	CHECK_FALSE(FileExists("SceneData/pharmacy.json"));
	game.MakePaper();
	game.Leave();
	game.Write("pharmacy", Barn);
	game.Enter("pharmacy");
	CHECK(game.Has("phrBall"));
	CHECK(game.Has("0"));
}

TEST_CASE("what lay beyond the end of a place that is narrower now is within reach, and not on one heap") {
	Game game;
	game.Enter("barn");
	for (int i = 0; i < 3; i++) {
		SceneObject& paper = game.MakePaper().Object();
		paper.SetParent(game.world->Find("Floor"), Keep::Local);
		paper.SetLocalPosition({9, 0.6f});
	}
	game.Leave();
	std::string narrower = Barn;
	for (const char* width : {"20, 8]", "20, 0.2]"}) narrower.replace(narrower.find(width), 2, "10");
	game.Write("barn", narrower);
	game.Enter("barn");
	for (const char* paper : {"0", "1", "2"}) {
		CHECK(game.Find(paper).Object().Position().x <= 4.5f);
		game.Play(std::string("drag ") + paper + " to 400,300");
	}
}

TEST_CASE("what can't be built today is there tomorrow, as it was left") {
	const std::string ball = R"("name": "Ball")", lamp = R"("name": "Lamp")", counter = R"("Counter": {})",
					  newer = Barn;
	struct {
		std::string what, file;
	} cases[] = {
		{"a slip of the pen", newer.substr(0, 900)},
		{"an empty file", ""},
		{"another place's", R"({ "children": [{ "name": "GameplayGroup", "children": [
			{ "name": "Room", "Fixture": {}, "children": [ { "name": "Floor" }, { "name": "Counter", "Fixture": {} } ] },
			{ "name": "Cheese", "Movable": {} } ] }] })"},
		{"another name for some",
			std::string(newer)
				.replace(newer.find(ball), ball.size(), R"("name": "Bell")")
				.replace(newer.find(lamp), lamp.size(), R"("name": "Lump")")},
		{"components that lack what they need, or are misspelled",
			std::string(newer)
				.replace(newer.rfind(counter), counter.size(), R"("Counter": { "m_isWhole": false })")
				.replace(newer.find(counter), counter.size(), R"("Countr": {})")},
	};
	for (auto& [what, file] : cases) {
		INFO(what);
		Game game;
		game.Enter("barn");
		game.Find("Lamp").Object().GetAll<Counter>()[0]->m_number = 7;
		game.Find("barTray").Object().Get<Counter>()->m_number = 9;
		game.Find("barBall").Object().SetLocalPosition({2, 0.6f});
		game.MakePaper().Object().SetParent(game.world->Find("Floor"), Keep::Local);
		game.MakePaper().Object().SetParent(&game.Find("barTray").Object(), Keep::Local);
		game.Leave();
		JsonDataSerializer serializer; // somebody takes the kite to the grocery
		game.Enter("grocery");
		auto barn = *serializer.Load<FblGamePersisterData>("SceneData/barn.json");
		auto grocery = *serializer.Load<FblGamePersisterData>("SceneData/grocery.json");
		auto kite = std::ranges::find(barn.m_moveableObjects, "barKite", &GameDataModel::ObjectData::m_objectName);
		kite->m_parent = "";
		grocery.m_moveableObjects.push_back(*kite);
		barn.m_moveableObjects.erase(kite);
		serializer.Save(barn, "SceneData/barn.json");
		serializer.Save(grocery, "SceneData/grocery.json");

		auto look = [&] {
			std::string picture;
			for (const char* place : {"grocery", "barn"}) {
				game.Enter(place);
				game.world->Run(0.1f);
				picture += Picture(*game.world->Find("GameplayGroup"));
				game.Leave();
			}
			return picture;
		};
		std::string before = look();
		game.Write("barn", file);
		for (int start = 0; start < 2; start++) game.Restart(), look();
		game.MakePaper().Object().SetPosition({5, 2}); // brought along
		game.Leave();

		game.Write("barn", Barn);
		game.Restart();
		look();
		CHECK(game.Find("2").Object().Position() == Vector3(5, 2));
		game.Location().GetDestructionController().ToTrash(game.Find("2"));
		game.Leave();
		CHECK(look() == before);
	}
	ForgetProblems();
}

TEST_CASE("what was turned into other things comes home when those are gone, too") {
	Game game;
	game.Enter("barn");
	auto trash = [&](const std::string& name) { game.Location().GetDestructionController().ToTrash(game.Find(name)); };
	game.Find("barBall").PuffInto = {"barCup"};
	trash("barBall");
	game.Leave();
	game.Enter("barn");
	CHECK_FALSE(game.Has("barBall"));
	trash("barCup");
	game.Leave();
	game.Enter("barn");
	CHECK(game.Has("barBall"));
	CHECK(game.Has("barCup"));
}

TEST_CASE("an unpacked present stays away for as long as its gift is about, after a new start, too") {
	Game game;
	AddTextResource("Locations/barn", R"({ "children": [{ "name": "GameplayGroup", "children": [
		{ "name": "Room", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "Floor", "at": [0, -3], "size": [20, 0.2], "m_isBottomScreenBorder": true } ] } },
		{ "name": "Box", "like": "Prefabs/Objects/Home/PresentBig", "children": [{ "name": "Gift", "children": [
			{ "name": "Ball", "Movable": { "size": [1, 1], "type": ["Toy"] } } ] }] } ] }] })");
	auto comeBack = [&] {
		game.Leave();
		game.Restart();
		game.Enter("barn");
		game.world->Run(0.2f);
	};
	game.Enter("barn");
	comeBack();
	CHECK_FALSE(game.Find("barBall").Object().IsActive());
	PlayScript(*game.world).Tap("barBox");
	for (int visit = 0; visit < 2; visit++) {
		comeBack();
		CHECK_FALSE(game.Has("barBox"));
		CHECK(game.Find("barBall").Object().IsActive());
	}
	game.Location().GetDestructionController().ToTrash(game.Find("barBall"));
	comeBack();
	CHECK(game.Find("barBall").Object().IsBelow(game.Find("barBox").Object()));
	CHECK_FALSE(game.Find("barBall").Object().IsActive());
}

TEST_CASE("there is one of each costume of a stand: worn, hanging or lying about") {
	Game game;
	const std::string hanger = "CostumeStand/LeftD/SpecialSuitPlace";
	auto comeBack = [&] {
		game.Leave();
		game.Restart();
		game.Enter("salon");
		game.world->Run(0.5f);
	};
	auto dresses = [&] {
		std::vector<std::string> all;
		for (auto* thing : game.world->Find("GameContent")->GetAllBelow<FblObject>()) {
			auto* origin = thing->Object().Get<PrefabPath>();
			bool isOne = thing->Object().name.ends_with("CostumeD") || (origin && origin->m_path == "Gym/CostumeD");
			if (isOne && !thing->Trashed) all.push_back(thing->Object().name);
		}
		return all;
	};
	auto worn = [&] {
		return game.Find("adult1").GetFblComponent<FblCharacter>()->View()->m_specialCostumeHandler->TypeIndex();
	};
	game.Enter("salon");
	game.world->Run(0.5f);
	for (bool goesHomeInIt : {false, true, true, false}) {
		REQUIRE(dresses().size() == 1);
		PlayScript(*game.world).Drag(dresses()[0], "adult1/Parts/Body/Body");
		game.world->Run(1);
		if (goesHomeInIt) comeBack();
		CHECK(worn() == 4);
		CHECK(dresses().empty());
		PlayScript(*game.world).Drag("adult1", hanger, PlayScript::End::OwnMiddle);
		game.world->Run(1);
		CHECK(worn() == 0);
		PlayScript(*game.world).Drag("adult1", "250,560");
		comeBack();
	}
}

TEST_CASE("people are found as they were left, with what they hold") {
	Game game;
	game.Enter("preschool1");
	PlayScript child(*game.world);
	child.Wait(0.5f);
	child.Drag("ps1Teddy", "adult3/Parts/ArmLeftGroup/HandLeft/HandLeftCollider", PlayScript::End::OwnMiddle);
	child.Wait(0.5f);
	child.Drag("adult3", "Armchair/ChairPlaceColliderPart");
	child.Wait(1);
	auto look = [&] {
		FblObject &adult = game.Find("adult3"), &teddy = game.Find("ps1Teddy");
		FblCharacter& person = *adult.GetFblComponent<FblCharacter>();
		CHECK(person.CharacterController().Activity() == CharacterActivity::Sit);
		CHECK(person.CharacterController().IsLeftHold());
		CHECK(adult.Object().Parent()->name == "ChairPlaceColliderPart");
		CHECK(teddy.Object().Parent()->name == "HandLeftCollider");
		return std::pair(adult.Object().Position(), teddy.Object().Position());
	};
	auto before = look();
	const std::string file = *LoadText("Locations/preschool1");
	for (int visit = 0; visit < 3; visit++) {
		game.Leave();
		game.Restart();
		if (visit == 1) { // for a day there was a slip of the pen
			game.Write("preschool1", file.substr(0, file.size() / 2));
			game.Restart();
			for (const char* place : {"preschool1", "natural1"}) game.Enter(place), game.world->Run(0.5f), game.Leave();
			game.Write("preschool1", file);
			game.Restart();
			ForgetProblems();
		}
		game.Enter("natural1"); // she isn't there, and takes the bear along
		game.Leave();
		game.Enter("preschool1");
		game.world->Run(0.5f);
		auto after = look();
		CHECK(Distance(after.first.XY(), before.first.XY()) < 0.01f);
		CHECK(Distance(after.second.XY(), before.second.XY()) < 0.05f);
	}
}

TEST_CASE("people float at the same height, visit after visit") {
	for (std::string location : {"natural2", "preschool2"}) {
		CAPTURE(location);
		Game game;
		game.Enter(location);
		PlayScript child(*game.world);
		child.Run("tap PeopleButton\n wait 1\n drag adult4 to 650,300\n wait 1");
		if (location == "preschool2") child.Drag("adult4", "SpaceTent/OuterSpacePart");
		float height = 0;
		for (int visit = 0; visit < 4; visit++) {
			game.world->Run(1.3f);
			std::string place = game.Find("adult4").Object().Parent()->name;
			REQUIRE(place == (location == "natural2" ? "Water" : "OuterSpacePart"));
			game.Leave();
			game.Enter(location);
			float now = game.Find("adult4").Object().LocalPosition().y;
			if (visit > 0) CHECK(now == doctest::Approx(height));
			height = now;
		}
	}
}

TEST_CASE("Grandpa's mohawk and a hat's new colour are there tomorrow") {
	Game game;
	game.Enter("salon");
	PlayScript child(*game.world);
	child.Run(R"(
		tap PeopleButton
		wait 1
		drag adult4 to 300,600
		wait 0.5
		tap ClosePanel
		wait 0.5
		drag adult4 into HairMachine/ChairPlaceColliderPart
		wait 0.5)");
	for (int i = 0; i < 6; i++) child.Tap("HairMachine/Parts/ButtonPrevious"), child.Wait(0.3f);
	child.Tap("HairMachine/Parts/ButtonScissors");
	child.Wait(3);
	child.Tap("SewingMachine");
	child.Wait(1);
	game.Leave();
	game.Restart();
	game.Enter("salon");
	auto* grandpa = game.Find("adult4").GetFblComponent<FblCharacter>()->View();
	CHECK(grandpa->FindCharacterComponentBySaveID("hair")->TypeIndex() == 9);
	SceneObject* hat = game.Find("hmsSummerHatRose").Object().Find("Parts/Picture");
	CHECK(hat->Get<SpriteRenderer>()->sprite->path == "Sprites/Salon/summer-hat-sky");
}

TEST_CASE("people are drawn in front of what they stood in front of") {
	Game game;
	game.Enter("natural3");
	PlayScript child(*game.world);
	child.Wait(0.5f);
	child.Drag("kid7", "620,330"); // the balloon's home, which nobody carries, finds its place later
	child.Wait(1);
	auto order = [&] {
		std::string names;
		int last = -1;
		for (auto& thing : game.world->Find("Floor/FloorSurface")->Children()) {
			names += thing->name + " ";
			CHECK_MESSAGE(std::exchange(last, thing->Get<SortingGroup>()->order) < last, thing->name);
		}
		return names;
	};
	std::string before = order();
	game.Leave();
	game.Enter("natural3");
	CHECK(order() == before);
}

TEST_CASE("when the people's file is damaged or older than the room's, a bag that was put down isn't worn as well") {
	Game game;
	game.Enter("preschool1");
	game.Leave();
	const std::string older = *ReadFile("charactersData.txt");
	PlayScript child(*game.world);
	child.Wait(0.5f);
	child.Drag("kid1Bag", "300,560");
	child.Wait(1);
	game.Leave();
	for (const std::string& people : {std::string("{"), older}) {
		WriteFile("charactersData.txt", people);
		game.Restart();
		game.Enter("preschool1");
		int bags = 0;
		for (auto* object : game.world->Top().GetAllBelow<FblObject>()) bags += object->Object().name == "kid1Bag";
		CHECK(bags == 1);
		CHECK(game.Find("kid1Bag").Object().Parent()->name == "FloorSurface");
		ForgetProblems();
	}
}

TEST_CASE("whoever was once saved as a thing in somebody's hand is there once, and so is what they had on") {
	const std::string hand = "handright";
	auto record = [](const std::string& name, const std::string& parent, const std::string& path = "") {
		GameDataModel::ObjectData record;
		record.m_objectName = name, record.m_parent = parent, record.m_prefabPath = path;
		return record;
	};
	for (bool hasSeenAnotherPlaceSince : {false, true}) {
		CAPTURE(hasSeenAnotherPlaceSince);
		Game game;
		game.Enter("barn");
		game.Leave();
		JsonDataSerializer serializer;
		auto barn = *serializer.Load<FblGamePersisterData>("SceneData/barn.json");
		auto people = *serializer.Load<CharacterPersisterData>("charactersData.txt");
		auto cart = std::ranges::find(barn.m_moveableObjects, "barCart", &GameDataModel::ObjectData::m_objectName);
		auto &holder = people.savedCharacterData["adult1"], &sitter = people.savedCharacterData["adult5"];
		cart->m_parent = "";
		if (hasSeenAnotherPlaceSince)
			holder.m_objectsOnChar = {{{*cart}, hand}, {{record("adult5Hat", "", "Wardrobe/Hat10")}, hand}};
		else
			holder.m_objectsOnChar = {{{*cart, record("adult5", "barCart/barTray"),
										   record("adult5Hat", "adult5/Parts/Head/HatPlace", "Wardrobe/Hat10")},
				hand}};
		barn.m_moveableObjects.erase(cart);
		holder.m_sceneData.m_currentScene = sitter.m_sceneData.m_currentScene = "barn";
		holder.m_sceneData.m_parent = "Room/Floor/", sitter.m_sceneData.m_parent = "barCart/barTray";
		serializer.Save(barn, "SceneData/barn.json");
		serializer.Save(people, "charactersData.txt");

		game.Restart();
		for (const char* place : {"grocery", "barn", "grocery", "barn"}) {
			CAPTURE(place);
			game.Enter(place);
			game.world->Run(1);
			std::set<std::string> names;
			for (auto* object : game.world->Top().GetAllBelow<FblObject>())
				CHECK_MESSAGE(names.insert(object->Object().name).second, object->Object().name);
			CHECK(game.Find("barCart").Object().IsBelow(game.Find("adult1").Object()));
			CHECK(game.Find("adult5Hat").Object().IsBelow(game.Find("adult5").Object()));
			CHECK(game.Find("adult5").IsInCharPanel);
			game.Leave();
		}

		// If somebody sits there all the same, they stay in the room when the holder leaves it.
		FblObject &one = game.Find("adult5"), &other = game.Find("adult1");
		game.Play("tap PeopleButton\n wait 0.5\n drag " + one.Object().Parent()->Path() + " to 500,400\n wait 1");
		one.Object().SetParent(&game.Find("barTray").Object());
		game.Location().CharacterPanel()->AddChar(*other.GetFblComponent<FblCharacter>());
		game.world->Run(1);
		CHECK(other.IsInCharPanel);
		CHECK(one.Object().Parent()->name == "Floor");
	}
	ForgetProblems();
}

TEST_CASE("whose seat is gone waits in the panel") {
	Game game;
	game.Enter("natural2");
	game.Leave();
	std::string people = *ReadFile("charactersData.txt");
	size_t seat = people.find("nt2IceCreamCart");
	REQUIRE(seat != std::string::npos);
	WriteFile("charactersData.txt", people.replace(seat, 3, "old"));
	game.Restart();
	game.Enter("natural2");
	CHECK(game.Find("adult6").IsInCharPanel);
}

TEST_CASE("whoever is taken out of the panel moves house; the others are at home on the next visit") {
	Game game;
	auto homeOfGardener = [&](const std::string& place) { // as seen there; empty: the panel
		game.Enter(place);
		game.world->Run(0.5f);
		FblObject& gardener = game.Find("adult5");
		CHECK(gardener.IsInCharPanel == !gardener.Object().IsBelow(*game.world->Find("GameplayGroup")));
		return gardener.IsInCharPanel ? "" : place;
	};
	CHECK(homeOfGardener("preschool1") == "");
	game.Leave();
	CHECK(homeOfGardener("natural1") == "natural1");
	game.Leave();
	CHECK(homeOfGardener("preschool1") == "");
	PlayScript child(*game.world);
	child.Tap("PeopleButton");
	child.Wait(0.5f);
	child.Drag(game.Find("adult5").Object().Parent()->Path(), "500,400");
	child.Wait(1);
	game.Leave();
	CHECK(homeOfGardener("natural1") == "");
	game.Leave();
	game.Restart();
	CHECK(homeOfGardener("preschool1") == "preschool1");
	game.Location().CharacterPanel()->AddChar(*game.Find("adult5").GetFblComponent<FblCharacter>());
	game.Leave();
	CHECK(homeOfGardener("preschool1") == "");
}

TEST_CASE("a bucket that was left while it was turned over stands on the sand again") {
	Game game;
	game.Enter("preschool3");
	float height = game.Find("ps3BucketCastle").Object().Position().y;
	game.Play("drag ps3SandShovel into ps3SandHeap2 in 1");
	game.Play("drag ps3SandShovel into ps3BucketCastle/SandBucketCollider in 1");
	game.Play("tap ps3BucketCastle\nwait 0.7");
	game.Leave();
	game.Enter("preschool3");
	game.Play("tap ps3BucketCastle\nwait 4");
	CHECK(std::fabs(game.Find("ps3BucketCastle").Object().Position().y - height) < 0.01f);
}

TEST_CASE("a file that is another location's is set aside") {
	Game game;
	game.Enter("barn");
	game.Leave();
	std::string barn = *ReadFile("SceneData/barn.json");
	WriteFile("SceneData/grocery.json", barn);
	game.Enter("grocery");
	CHECK_FALSE(game.Has("barBall"));
	CHECK(FileExists("SceneData/grocery.json.damaged1"));

	// Earlier versions didn't say whose it is.
	const std::string word = "\"m_sceneId\":\"barn\",";
	WriteFile("SceneData/barn.json", barn.erase(barn.find(word), word.size()));
	game.Enter("barn");
	CHECK(game.Has("barBall"));
	CHECK_FALSE(FileExists("SceneData/barn.json.damaged1"));
	ForgetProblems();
}

TEST_CASE("a damaged file is set aside, and nothing else is lost") {
	const std::string strange =
		R"({"m_mainData":{"m_objectName":"GameplayGroup","m_childData":[{"m_objectName":"../x","m_parent":"y"}]},
		"m_tapSize":{"x":-1e99,"y":0},"m_moveableObjects":[{"m_objectName":"../../x","m_prefabPath":"../x"},
		{"m_objectName":"barBall","m_position":[1e300,0],"m_scale":[1e300,1e300],"m_rotation":1e99},{"m_objectName":"barBall"}]})";
	for (std::string file : {"SceneData/barn.json", "trashlist.json", "moveableList.json", "fbldata.txt"})
		for (std::string content :
			{std::string(), std::string("{\"m_items\": [{"), std::string("\x01\xff\x00noise", 8), std::string("{}"),
				std::string(R"({"m_mainData":3,"m_items":3,"m_movedList":3,"m_bgmVolume":"loud"})"), strange}) {
			INFO(file, " ", content);
			Game game;
			game.Enter("barn");
			game.Leave();
			WriteFile(file, content);
			game.Restart();
			game.Enter("barn");
			game.world->Run(0.1f);
			CHECK(std::fabs(game.Find("barBall").Object().Position().x) < 10);
			CHECK(game.Has("barCup"));
			bool isAside = FileExists(file + ".damaged1");
			CHECK(isAside == (content != strange && (content != "{}" || file == "SceneData/barn.json")));
			game.Leave();
		}
	ForgetProblems();
}

TEST_CASE("a file that can't be read now is tried again, and on the next good start all is as it was") {
	const Color32 green{0, 255, 0, 255};
	for (std::string file : {"SceneData/barn.json", "charactersData.txt", "trashlist.json", "moveableList.json",
			 "fbldata.txt", "charactersHumanizationData.txt"}) {
		INFO(file);
		Game game;
		Disk disk;
		auto ballAt = [&](bool isNewStart) {
			if (isNewStart) SetDataFolder(game.folder), game.Restart();
			game.Enter("barn");
			return game.Find("barBall").Object().Position().x;
		};
		auto skin = [&]() -> Color32 {
			return game.Find("adult2").GetFblComponent<FblCharacter>()->View()->m_charSkinController->SkinColor();
		};
		ballAt(true);
		Color32 first = skin();
		game.Find("barBall").Object().SetPosition({3, -2.4f});
		game.Find("adult2").GetFblComponent<FblCharacter>()->View()->m_charSkinController->SetSkinColor(green);
		game.Leave();
		const std::string left = *ReadFile(file);

		int failures = 1;
		Disk::isUnreadable = [&](auto& name) { return name.ends_with(file) && failures-- > 0; };
		CHECK(ballAt(true) == 3);
		CHECK(skin() == green);
		CHECK(failures <= 0);

		failures = 1000;
		bool isBarn = file == "SceneData/barn.json", isPeople = file == "charactersData.txt";
		CHECK(ballAt(true) == (isBarn ? 1 : 3));
		CHECK(skin() == (isPeople ? first : green));
		game.Find("barBall").Object().SetPosition({5, -2.4f});
		game.Leave();
		CHECK(ballAt(false) == 5);
		CHECK(failures > 0);

		disk.Mend();
		SetDataFolder(game.folder);
		CHECK((ReadFile(file) == left));
		CHECK(ballAt(true) == (isBarn ? 3 : 5));
		CHECK(skin() == green);
		CHECK_FALSE(FileExists(file + ".damaged1"));
	}
	ForgetProblems();
}

TEST_CASE("after a day on which a file couldn't be read nothing is there twice") {
	Game game;
	Disk disk;
	auto take = [&](const std::string& name, const std::string& from, const std::string& to) {
		game.Enter(from);
		FblObject& thing = game.Find(name);
		auto records = game.Persister<FblGamePersister>().ObjectProgressSaver()->GetObjectHeldData(thing, false);
		thing.Object().Destroy();
		game.Leave();
		game.Enter(to);
		FblSceneObjectCreator& creator = *game.Location().m_sceneObjectCreator;
		creator.CreateObject(records.front(), *game.world->Find("GameplayGroup"));
		game.Leave();
	};
	auto places = [&](const std::string& name) {
		std::string found;
		for (const char* place : {"barn", "grocery"}) {
			game.Enter(place);
			if (game.Has(name)) found += place;
			game.Leave();
		}
		return found;
	};
	auto startWithout = [&](const std::string& file) {
		Disk::isUnreadable = [file](auto& name) { return !file.empty() && name.ends_with(file); };
		SetDataFolder(game.folder);
		game.Restart();
	};
	take("barKite", "barn", "grocery");

	startWithout("SceneData/barn.json");
	take("barBall", "barn", "grocery");
	startWithout("");
	CHECK(places("barBall") == "grocery");

	startWithout("SceneData/grocery.json");
	CHECK(places("barKite") == "barn"); // nobody knows where it is
	startWithout("");
	CHECK(places("barKite") == "barn");

	game.Enter("barn");
	game.Find("barCup").Object().SetPosition({3, -2.4f});
	game.Leave();
	WriteFile("moveableList.json", R"({"m_movedList":["barCup"]})"); // an older one
	game.Restart();
	game.Enter("barn");
	CHECK(game.Find("barCup").Object().Position().x == 3);

	startWithout("fbldata.txt");
	game.Enter("barn");
	std::string made = game.MakePaper().ObjectId();
	game.Leave();
	startWithout("");
	game.Enter("grocery");
	CHECK(game.MakePaper().ObjectId() != made);

	game.Enter("barn");
	game.Find("barCup").Object().SetParent(
		game.world->Find("adult1")->Find("Parts/ArmLeftGroup/HandLeft/HandLeftCollider"));
	game.Leave();
	WriteFile("trashlist.json", R"({"m_items":[{"m_itemName":"barCup"}]})"); // of the day before
	ForgetProblems();
	game.Restart();
	game.Enter("barn");
	CHECK(game.Find("barCup").Object().GetAbove<FblCharacter>());
	CHECK(LoggedErrors().empty());
	ForgetProblems();
}

TEST_CASE("whose human look was lost looks as on the first day when the monster goes") {
	Game game;
	game.Enter("preschool1");
	auto view = [&]() -> FblCharacterView& { return *game.Find("kid1").GetFblComponent<FblCharacter>()->View(); };
	auto look = [&] {
		return ToJson(CharacterHumanData{view().m_charSkinController->SkinColor(), view().GetListOfUnitData()});
	};
	const std::string first = look();
	view().m_monsterificationHandler->Monsterify(1, false, false);
	CHECK(look() != first);
	game.Leave();
	WriteFile("charactersHumanizationData.txt", "damaged");
	game.Restart();
	game.Enter("preschool1");
	view().m_monsterificationHandler->Monsterify(0, false, false);
	CHECK(look() == first);
	ForgetProblems();
}

TEST_CASE("whoever was left under the salon's hood is free again") {
	Game game;
	game.Enter("salon");
	PlayScript child(*game.world);
	child.Drag("adult1", "HairMachine/ChairPlaceColliderPart", PlayScript::End::OwnMiddle);
	child.Wait(0.5f);
	child.Tap("HairMachine/Parts/ButtonScissors");
	child.Wait(0.5f);
	auto isSitting = [&] { return game.Find("adult1").Object().Parent()->name == "ChairPlaceColliderPart"; };
	CHECK_FALSE(game.Find("adult1").GetFblComponent<FblDraggable>()->IsActive());
	game.Leave();
	game.Enter("salon");
	CHECK(isSitting());
	child.Drag("adult1", "300,600");
	CHECK_FALSE(isSitting());
}

TEST_CASE("whose own hat was thrown away wears it again on the next visit") {
	Game game;
	game.Enter("barn");
	game.Location().GetDestructionController().ToTrash(game.Find("adult2Hat"));
	game.Leave();
	game.Enter("barn");
	CHECK(game.Find("adult2Hat").Object().GetAbove<FblCharacter>() == game.Find("adult2").Object().Get<FblCharacter>());

	// If another one took its place, it lies beside them.
	game.Enter("homenew");
	game.Location().GetDestructionController().ToTrash(game.Find("adult2Hat"));
	auto hats = [&] { return game.Find("adult2").GetFblComponent<FblCharacter>()->View()->FindWornSlot("hat"); };
	hats()->ChangeType(1);
	game.Leave();
	game.Enter("homenew");
	game.world->Run(2);
	CHECK(hats()->Object().Get<FblUnmoveColliderPart>()->FblObjectCount() == 1);
	CHECK_FALSE(game.Find("adult2Hat").Object().GetAbove<FblCharacter>());
	CHECK(game.Find("adult2Hat").Object().IsBelow(*game.world->Find("GameplayGroup")));

	// In the panel only one is seen. The other falls off where they are put down.
	game.Location().GetDestructionController().ToTrash(game.Find("adult2Hat"));
	game.Location().CharacterPanel()->AddChar(*game.Find("adult2").GetFblComponent<FblCharacter>());
	game.Leave();
	game.Enter("homenew");
	CHECK(game.Find("adult2Hat").Object().GetAbove<FblCharacter>());
	CHECK_FALSE(game.Find("adult2Hat").Object().IsSelfActive());
	game.Play(
		"tap PeopleButton\n wait 0.5\n drag " + game.Find("adult2").Object().Parent()->Path() + " to 500,400\n wait 2");
	CHECK(hats()->Object().Get<FblUnmoveColliderPart>()->FblObjectCount() == 1);
	CHECK(game.Find("adult2Hat").Object().IsActive());
	CHECK(game.Find("adult2Hat").Object().IsBelow(*game.world->Find("GameplayGroup")));
}
