#include "tests/support/room.h"
#include "engine/classes.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "game.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/persister.h"
#include <doctest/doctest.h>
#include <filesystem>

namespace RoomTest {

List heard;

class Ear : public FblComponentActive,
			public IStartDragListener,
			public IEndDragListener,
			public IOtherStartDragListener {
public:
	void OnStartDrag() override { heard.push_back("start"); }
	void OnEndDrag() override { heard.push_back("end"); }
	void OnOtherObjectDrag(FblObject& other) override { heard.push_back("other " + other.Object().name); }
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		heard.push_back(Owner()->Object().name + " " + NamesOf(scope)[size_t(scope)] + " " + ev.m_eventId);
		return false;
	}
};
COMPONENT(Ear)

Room::Room(const std::string& objects)
	: Room("Gameplay", objects + (objects.empty() ? "" : ",") + R"(
		{ "name": "Floor", "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "FloorSurface", "at": [0, -5], "size": [40, 2], "m_isBottomScreenBorder": true } ] } })") {}

Room::Room(const std::string& scene, const std::string& objects)
	: folder(std::filesystem::temp_directory_path() / ("room-" + std::to_string(getpid()))) {
	static const bool isRegistered = (RegisterGame(), true);
	(void)isRegistered;
	std::filesystem::remove_all(folder);
	SetDataFolder(folder);
	ForgetProblems();
	AddTextResource("Scenes/Room",
		R"({ "like": "Scenes/)" + scene + R"(", "children": [ { "name": "GameContent", "children": [
			{ "name": "GameplayGroup", "children": [ )" +
			objects + "] } ] } ] }");
	AddTextResource("JSON/Characters/DefaultCharDesign", R"({ "keyData": [], "valueData": [] })"); // nobody lives here
	heard.clear();
	world.LoadScene("Room");
	if (std::getenv("PUT_AWAY")) world.routines.Start(PutAwayAgainAndAgain());
	world.Run(0.1f);
}

// The room is no location, but is saved like one.
Routine Room::PutAwayAgainAndAgain() {
	auto& persister = *KesEngine::Instance()->GetSystem<GamePersisters>()->GetPersister<FblGamePersister>();
	SceneObject* content = world.Find("GameContent");
	persister.SetScene("room", content, content->FindChild("GameplayGroup"));
	persister.SetGamecontroller(&Game());
	persister.SetCamMover(0, 0);
	for (float pause = 0.1f;; pause *= 1.1f) { // ever more rarely, or long tests would take for ever
		co_await Seconds(pause);
		if (!world.touches.Current()) world.PutAway();
	}
}

Room::~Room() {
	CHECK(Problems() == List());
	WaitForFileWork(); // a save may be on its way
	std::filesystem::remove_all(folder);
}

FblObject& Room::operator[](const std::string& name) {
	SceneObject* object = world.Find(name);
	REQUIRE_MESSAGE((object && object->Get<FblObject>()), name);
	return *object->Get<FblObject>();
}

void Room::Take(const std::string& thing) {
	held = &(*this)[thing];
	View().SetPos({held->RootTransform().X(), View().Pos3().y, View().Pos3().z});
	finger = child.WhereIs(thing);
	world.touches.Press(finger);
	world.Step();
	FblObject* touched = Game().GetUserInputController().GetCurrentActive();
	REQUIRE_MESSAGE(touched == held, thing, " is covered by ", touched ? touched->Object().name : "nothing");
	Move({0, 21}); // a drag begins after 20 pixels
}

void Room::Move(Vector2 way) {
	world.touches.Move(finger += way);
	world.Step();
}

// Until its root is there and stays: the thing glides in the hand. The view looks there first, or it would come by
// itself to what is held still at its edge.
void Room::Carry(Vector2 to) {
	Vector3 hand = Game().m_mainCamera->ScreenToWorld(finger);
	View().SetPos({to.x, View().Pos3().y, View().Pos3().z});
	finger = OnScreen(hand.XY());
	for (int still = 0, steps = 0; still < 15; steps++) {
		REQUIRE_MESSAGE(steps < 300, held->Object().name, " doesn't follow the finger");
		Vector2 missing = to - held->RootTransform().Pos();
		still = missing.Length() < 0.002f ? still + 1 : 0;
		Vector2 way = (OnScreen(missing) - OnScreen({})) * 0.5f;
		Move(way * std::min(60 / std::max(way.Length(), 1.0f), 1.0f)); // it brushes what is on its way
	}
}

void Room::Release() {
	Sounds();
	heard.clear();
	world.touches.Release(finger);
	world.Step();
}

void Room::Drop(const std::string& thing, Vector2 at) {
	Take(thing), Carry(at), Release();
	world.Run(1.2f);
}

FblGameController& Room::Game() { return *world.Top().GetBelow<FblGameController>(); }
SfxManager& Room::Sfx() { return *KesEngine::Instance()->GetSystem<AudioSystem>()->GetManager<SfxManager>(); }

List Room::On(const std::string& part) {
	SceneObject* at = world.Find(part);
	REQUIRE_MESSAGE(at, part);
	List names;
	for (auto& object : at->Children())
		if (object->Get<FblObject>()) names.push_back(object->name);
	return names;
}

void Room::Send(const std::string& from, const std::string& event) {
	BaseSenderEv ev(event);
	ev.SetSenderID(from);
	Game().BroadcastEvent((*this)[from], ev);
}

std::string Room::Sounds() {
	std::string names;
	for (auto& played : std::exchange(world.sound.played, {})) names += (names.empty() ? "" : " ") + played.clip;
	return names;
}

void Room::Enter(const std::string& location) {
	KesEngine::Instance()->GetSystem<GamePersisters>()->GetPersister<FblPersister>()->GameSceneName = location;
	world.LoadScene("Gameplay");
	world.Run(0.1f);
}

void Room::Leave() {
	Game().FinishMotion();
	Game().Save();
}

std::string Thing(const std::string& name, const std::string& at, const std::string& more) {
	return R"({ "name": ")" + name + R"(", "like": "Prefabs/Objects/Test/)" + name + R"(", "at": )" + at + more + " }";
}

} // namespace RoomTest
