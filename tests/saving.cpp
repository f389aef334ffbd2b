#include "engine/classes.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/model/needs.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/moveable_object_persister.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "roleplay/scene/trash_persister.h"
#include "roleplay/scene/unbuilt.h"
#include "tests/support/town.h"
#include "tween/auto_tweens.h"
#include <doctest/doctest.h>

namespace SavingTest {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// Keeps a number, as props keep their state.
class Counter : public FblComponentActive, public IHasNeeds {
public:
	int m_number = 0;
	bool m_isWhole = true;
	bool HasAllItNeeds() const override { return m_isWhole; }
	void Authored(Fields& f) override { f("m_number", m_number), f("m_isWhole", m_isWhole); }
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
