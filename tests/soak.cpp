// Plays at random, for as long as ./soak says: here a few rounds, there hundreds.

#include "engine/random.h"
#include "engine/resources.h"
#include "props/home/game_navigation.h"
#include "props/nature/pest.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/places/colliders.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/locations.h"
#include "roleplay/scene/trash_persister.h"
#include "tests/support/device.h"
#include "tests/support/disk.h"
#include <csignal>
#include <doctest/doctest.h>
#include <filesystem>
#include <iostream>
#include <random>
#include <set>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

namespace SoakTest {
using namespace Kestrane;
using namespace Kestrane::Fablion;

int Setting(const char* name, int otherwise) {
	const char* text = std::getenv(name);
	return text ? std::atoi(text) : otherwise;
}
const int rounds = Setting("SOAK_ROUNDS", 1), seed = Setting("SOAK_SEED", 1);

struct Game : Device {
	void Start() { StartIn("Menu"); }
	void Close() {
		world->PutAway();
		world.reset();
	}
	void Enter(const std::string& place) { // at once
		Persister<FblPersister>().GameSceneName = place;
		world->LoadScene("Gameplay");
		world->Run(0.1f);
	}
	void GoTo(const std::string& place) {
		static const std::map<std::string, std::string> onlyWayIn{{"homestyle1", "homenew"},
			{"preschool2", "preschool1"}, {"preschool3", "natural1"}, {"airport2", "airport1"}};
		auto door = onlyWayIn.find(place);
		if (door != onlyWayIn.end()) Play("leave " + door->second);
		Play("leave " + place);
	}
	SceneObject& Content() { return *world->Find("GameContent"); }
	std::vector<Ref<FblObject>> Things() { return ObjectProgressSaver::MoveableObjects(Content()); }
};

template <class T> T AnyOf(const std::vector<T>& all) { return all[size_t(RandomInt(0, int(all.size())))]; }

std::vector<std::string> FilesOf(const std::string& folder) { // in data/, without ending
	std::vector<std::string> names;
	for (auto& scene : Constants::Scenes())
		if (!ResourceFile(folder + "/" + scene.m_name, ".json").empty()) names.push_back(scene.m_name);
	return names;
}

// Not everything can be reached.
std::string PlayOrGiveUp(Game& game, std::string action) {
	try {
		game.Play(action);
	} catch (const PlayError& error) {
		game.world->touches.Cancel();
		action += "   # " + std::string(error.what());
	}
	game.world->Run(RandomFloat(0, 0.5f));
	return action + "\n";
}

// Something that a child may do.
std::string PlayAtRandom(Game& game) {
	auto things = game.Things();
	auto objects = game.Content().GetAllBelow<FblObject>(Search::ActiveOnly);
	std::erase_if(objects, [](auto* object) { return object->Object().template GetBelow<IWayOut>(); });
	auto targets = game.Content().GetAllBelow<FblUnmoveColliderPart>(Search::ActiveOnly);
	std::string thing = AnyOf(things)->Object().Path();
	std::string point = std::to_string(RandomInt(10, 1270)) + "," + std::to_string(RandomInt(10, 710));
	std::string place = AnyOf(targets)->Object().Path();
	std::string action;
	switch (RandomInt(0, 5)) {
	case 0: action = "tap " + AnyOf(objects)->Object().Path(); break;
	case 1: action = "drag " + thing + " to " + point; break;
	case 2: action = "drag " + thing + " to " + place; break;
	case 3: action = "drag " + thing + " into " + place; break;
	case 4: action = "background"; break;
	}
	return PlayOrGiveUp(game, action);
}

std::string SpritesOf(FblObject& object) {
	std::string names;
	// These begin every visit as they did the first, or change all the time. The press is lit
	// again when its batteries come back from the bin.
	for (const char* name : {"Bulb", "CarMud", "Carousel", "DayPlan", "DepartureBoard", "Dome", "HauntedHouse",
			 "LampString", "LightChain", "LuggageScale", "NoteCabinet", "RacingCabinet", "ShirtPress", "StreetMud",
			 "TicketSnail", "barFoalScratch", "gr1Checkout", "hl1FairOrgan", "hm2CarSponge", "hmsShavingBrush",
			 "hs1DinoBump", "hs1DinoScratch", "hs1RabbitSpots", "hs1TeddyTear", "hs1WaitingTicket", "nt3AirBalloon"})
		if (object.Object().name.starts_with(name)) return names;
	for (const char* in : {"/LightLock/", "/LuggageScale/"})
		if (object.Object().Path().find(in) != std::string::npos) return names;
	for (auto* renderer : object.Object().GetAllBelow<SpriteRenderer>(Search::ActiveOnly)) {
		bool isSeen = renderer->IsEnabled() && renderer->sprite && renderer->color.a > 0.5f;
		if (!isSeen || renderer->Object().GetAbove<FblObject>() != &object) continue;
		std::string name = renderer->sprite->name;
		if (name == "wave" || name == "tap-sign") continue; // around what floats; blinks where a ride waits
		if (size_t blink = name.find("-eyes-closed"); blink != name.npos) name.erase(blink);
		names += name + " ";
	}
	return names;
}

std::string WhereIs(FblObject& object) { // what hangs in the front comes back in the group
	std::string in = object.Object().Parent()->Path();
	return in == "GameContent/FrontGroup" ? "GameContent/GameplayGroup" : in;
}

// People who wait keep what they hold.
bool IsInPanel(Game& game, const std::string& name) {
	FblObject* object = game.Location().GetObjectById(name);
	auto* person = object ? object->Object().GetAbove<FblCharacter>() : nullptr;
	return person && person->IsInsidePanel();
}

// Where something is and what it shows, for a while: some things bob or flutter, or still go elsewhere.
struct Sight {
	std::string in;
	std::set<std::string> sprites;
	Vector2 low, high, scale;

	bool Holds(const Sight& o) const {
		if (high.y > 20) return true; // a balloon that flew away: it is back at its post
		// They fly and swim all over it, or ride, or grow, or sit on somebody who looks about.
		for (const char* roamed :
			{"/ButterflyPlace", "/DeepWaterPlace", "/FrogMachine/Parts/Pond", "/Carousel/", "/FerrisWheel/",
				"/HauntedHouse/", "/SoilPlace/", "/SwingShip/", "/Coaster/", "/PlayTrain/", "/Parts/Head/"})
			if (in.find(roamed) != in.npos) return in == o.in;
		if (high.y - low.y > 1 && o.low.y <= low.y) return in == o.in; // it still fell
		const float fine = low == high ? 0.01f : 0.07f;                // nothing bobs as high every time
		return in == o.in && std::ranges::includes(sprites, o.sprites) && Distance(scale, o.scale) < fine &&
			o.low.x > low.x - fine && o.low.y > low.y - fine && o.high.x < high.x + fine && o.high.y < high.y + fine;
	}
	void Add(FblObject& object) {
		in = WhereIs(object);
		Vector2 at = object.Object().Position().XY();
		low = {std::min(low.x, at.x), std::min(low.y, at.y)};
		high = {std::max(high.x, at.x), std::max(high.y, at.y)};
		// People blink. And while they wait elsewhere, what they hold is switched off.
		bool isSwitchedOff = object.GetFblComponent<IOnEnterCharPanel>() && object.Object().GetAbove<FblCharacter>();
		if (!object.GetFblComponent<FblCharacter>() && !isSwitchedOff) sprites.insert(SpritesOf(object));
	}
};
std::ostream& operator<<(std::ostream& out, const Sight& o) {
	out << o.in << " " << o.low.x << "," << o.low.y << " to " << o.high.x << "," << o.high.y << " scale " << o.scale.x;
	for (auto& names : o.sprites) out << " shows " << names;
	return out;
}
using Picture = std::map<std::string, Sight>;

Picture Watch(Game& game, float seconds) {
	Picture picture;
	for (auto* object : game.Content().GetAllBelow<FblObject>()) {
		SceneObject& at = object->Object();
		std::string in = WhereIs(*object);
		if (in.starts_with("GameContent/CharacterPool")) continue; // who waits there may lose a hat elsewhere
		if (object->GetFblComponent<FblPest>()) continue;          // goes with the visit
		CHECK_MESSAGE(!picture.contains(at.name), at.name, " is there twice");
		Vector2 place = at.Position().XY();
		picture[at.name] = {in, {}, place, place, at.Scale().XY()};
	}
	FblGameController& location = game.Location();
	for (; seconds > 0; seconds -= 0.1f) {
		game.world->Run(0.1f);
		for (auto& [name, sight] : picture) sight.Add(*location.GetObjectById(name));
	}
	return picture;
}

FblObject* OwnerOf(Collider2D* area) { return area ? area->Object().GetAbove<FblObject>() : nullptr; }

bool CanBeMovedAway(Collider2D* area, FblObject& from) {
	FblObject* cover = OwnerOf(area);
	return cover && cover->GetFblComponent<FblDraggable>() && !from.Object().IsBelow(cover->Object());
}

// What a finger gets that is after the thing: itself, or else what can be moved away, or else what covers its middle.
Collider2D* TouchFor(Game& game, FblObject& thing) {
	auto& input = game.Location().GetUserInputController();
	Bounds view = game.Content().FindChild("TapAreaCameraMover")->Get<Collider2D>()->WorldBounds();
	auto touch = [&](Vector2 point) -> Collider2D* {
		constexpr Vector2 peopleButton{1.5f, 0.8f}; // covers the view's right end
		bool isBelowButton = point.x > view.Max().x - peopleButton.x && std::abs(point.y) < peopleButton.y;
		bool isInView =
			point.x > view.Min().x && point.x < view.Max().x && point.y > view.Min().y && point.y < view.Max().y;
		return isInView && !isBelowButton ? input.TouchedAt(point) : nullptr;
	};
	Bounds bounds = thing.Parts().TapArea()->WorldBounds();
	Collider2D *cover = touch(bounds.center.XY()), *movable = nullptr;
	constexpr int fineness = 12;
	for (int i = 0; i < fineness * fineness && OwnerOf(cover) != &thing; i++) {
		Vector2 share{(i % fineness + 0.5f) / fineness, (i / fineness + 0.5f) / fineness};
		Collider2D* touched = touch(bounds.Min().XY() + Vector2{share.x * bounds.size.x, share.y * bounds.size.y});
		if (OwnerOf(touched) == &thing) return touched;
		if (CanBeMovedAway(touched, thing)) movable = touched;
	}
	return OwnerOf(cover) != &thing && movable ? movable : cover;
}

// What keeps something from being taken up when all before it was opened or moved away. It may also lie in something
// that can be taken up.
std::string CoverOf(Game& game, Ref<FblObject> thing, std::string& played) {
	std::vector<Ref<Collider2D>> movedAway;
	std::string name;
	for (int taps = 0; taps < 3;) {
		name = "";
		if (!thing || !thing->Object().IsActive() || !thing->Parts().TapArea()) break;
		Collider2D* touched = TouchFor(game, *thing);
		if (OwnerOf(touched) == thing) break;
		name = touched ? touched->Object().Path() : "the people's button";
		if (!touched) break;
		if (CanBeMovedAway(touched, *thing)) {
			touched->SetEnabled(false);
			movedAway.push_back(touched);
			continue;
		}
		taps++;
		std::string tap = "tap " + name + "\nwait 1\n";
		played += tap;
		try {
			game.Play(tap);
		} catch (const PlayError&) {
			game.world->touches.Cancel();
		}
	}
	for (Collider2D* area : movedAway)
		if (area) area->SetEnabled(true);
	if (name.empty()) return "";
	auto* holder = thing->Object().Parent()->GetAbove<FblObject>();
	while (holder && !holder->GetFblComponent<FblDraggable>())
		holder = holder->Object().Parent()->GetAbove<FblObject>();
	return holder && CoverOf(game, holder, played).empty() ? "" : name;
}

// What was put down and can't be taken up again.
std::string OutOfReach(Game& game, const Picture& first, std::string& played) {
	std::string lost;
	for (auto& thing : game.Things()) {
		if (!thing || !thing->GetFblComponent<FblDraggable>()) continue;
		auto known = first.find(thing->Object().name);
		if (known != first.end() && Distance(known->second.low, thing->Object().Position().XY()) < 0.1f) continue;
		std::string path = thing->Object().Path();
		// A robot's head stays on. What rides or flies comes out again, and so does what a machine has swallowed.
		auto isIn = [&](const char* place) { return path.find(place) != path.npos; };
		if (isIn("/ps1Robot/") || isIn("/SecurityBelt/") || isIn("/HauntedHouse/") || isIn("Firefly")) continue;
		if (thing->RootTransform().Scale().x < 0.01f) continue;
		auto* view = game.Content().FindChild("TapAreaCameraMover")->Get<Collider2D>();
		if (!view->Contains(thing->Object().Position().XY())) continue; // it flew or rode away, and comes back
		std::string cover = CoverOf(game, thing, played);
		if (!cover.empty()) lost += path + " behind " + cover + "\n";
	}
	return lost;
}

// A child who likes people: takes them out of the panel, seats them, gives them things, and carries off what they sit
// on and who holds something.
std::string PlayWithPeople(Game& game) {
	std::vector<FblObject*> people, carriers;
	for (FblCharacter* person : game.Location().AllCharactersInScene()) {
		if (person->IsInsidePanel()) continue;
		people.push_back(person->Owner());
		for (FblObject* at = person->Owner()->Parenting().Parent(); at; at = at->Parenting().Parent())
			if (at->GetFblComponent<FblDraggable>()) carriers.push_back(at);
	}
	std::vector<FblUnmoveColliderPart*> seats, spots;
	for (auto* part : game.Content().GetAllBelow<FblUnmoveColliderPart>(Search::ActiveOnly)) {
		const std::string& name = part->Object().name;
		spots.push_back(part);
		if (IsSeat(name) || IsBed(name)) seats.push_back(part);
	}
	std::string point = std::to_string(RandomInt(60, 1000)) + "," + std::to_string(RandomInt(400, 700)), action;
	auto drag = [](FblObject& thing, FblUnmoveColliderPart& to) {
		return "drag " + thing.Object().Path() + " into " + to.Object().Path();
	};
	int kind = RandomInt(0, 4);
	if (people.size() < 4) action = "tap PeopleButton\nwait 1\ndrag 1065,110 to " + point + "\nwait 1\ntap ClosePanel";
	else if (kind == 0 && !carriers.empty()) action = drag(*AnyOf(carriers), *AnyOf(spots));
	else if (kind == 1)
		action = drag(*AnyOf(game.Things()), *AnyOf(AnyOf(people)->ComponentSystem().UnmoveColliderPart()));
	else action = drag(*AnyOf(people), *AnyOf(seats));
	return PlayOrGiveUp(game, action);
}

// Everybody does what the place is for in which they are, and all that there is in the town is there once.
std::string WrongInTown(Game& game) {
	std::map<std::string, int> found;
	std::string wrong;
	JsonDataSerializer serializer;
	for (auto& place : FilesOf("Locations"))
		if (auto data = serializer.Load<FblGamePersisterData>("SceneData/" + place + ".json"))
			for (auto& record : data->m_moveableObjects) found[record.m_objectName]++;
	auto saved = serializer.Load<CharacterPersisterData>(FblCharacterPersister::GetPath());
	for (auto& [id, person] : saved->savedCharacterData)
		for (auto& held : person.m_objectsOnChar)
			for (auto& record : held.m_objectData) found[record.m_objectName]++;
	for (auto* person : game.world->Top().GetAllBelow<FblCharacter>()) {
		if (!person->View() || person->View()->m_isForUI) continue;
		found[person->m_charId]++;
		SceneObject& in = *person->Object().Parent();
		auto activity = person->CharacterController().Activity();
		bool isAsleep = IsBed(in.name) && !in.Get<FblSurfacePart>(); // a truck's bed is none
		if ((activity == CharacterActivity::Sleep) != isAsleep ||
			(activity == CharacterActivity::Sit) != IsSeat(in.name))
			wrong += person->Object().Path() + " does " + std::to_string(int(activity)) + "\n";
	}
	for (auto& [name, count] : found)
		if (count != 1) wrong += name + " is there " + std::to_string(count) + " times\n";
	return wrong;
}

// What the location's file says of each thing: its place and its state.
std::map<std::string, std::string> Saved(const std::string& place) {
	std::map<std::string, std::string> records;
	auto data = JsonDataSerializer().Load<FblGamePersisterData>("SceneData/" + place + ".json");
	REQUIRE(data);
	for (auto& record : data->m_moveableObjects) {
		CHECK_MESSAGE(!records.contains(record.m_objectName), record.m_objectName, " is saved twice");
		records[record.m_objectName] = ToJson(record);
	}
	records["the rest"] = ToJson(data->m_mainData);
	return records;
}

// From where two texts differ on.
std::string Difference(const std::string& a, const std::string& b) {
	size_t from = std::ranges::mismatch(a, b).in1 - a.begin();
	from -= std::min<size_t>(from, 60);
	return a.substr(from, 160) + "\n   now: " + (from < b.size() ? b.substr(from, 160) : b);
}

std::string Differences(const Picture& left, const Picture& found) {
	std::ostringstream text;
	for (auto& [name, lies] : left) {
		auto now = found.find(name);
		// Put down on the ground, they rise on the next visit.
		bool isButterfly = name.find("Butterfly") != name.npos || name.find("Firefly") != name.npos;
		auto isPartOf = [path = lies.in + "/" + name](const char* ride) { return path.find(ride) != path.npos; };
		bool isRiding = isPartOf("Belt") || isPartOf("/StreetCar") || isPartOf("/FarAway") || isPartOf("/Stock/") ||
			isPartOf("/Prizes/") || isPartOf("/BigSlide/") || isPartOf("/gr1Checkout/") ||
			lies.high.x - lies.low.x > 3; // on, or back home
		if (now == found.end()) text << name << " is gone\n";
		else if (isRiding || (isButterfly && lies.in == now->second.in)) continue;
		else if (!lies.Holds(now->second)) text << name << " was in " << lies << "\n   now: " << now->second << "\n";
	}
	return text.str();
}

std::string Differences(const std::map<std::string, std::string>& before, std::map<std::string, std::string> after) {
	std::string text;
	for (auto& [name, record] : before)
		if (after[name] != record) text += name + ": " + Difference(record, after[name]) + "\n";
	return text;
}

// What a bad disk, a bad program or a curious father may do to a file.
std::string Damage(std::string text) {
	size_t at = size_t(RandomInt(0, int(text.size())));
	int kind = RandomInt(0, 10);
	if (kind == 0) return "";
	if (kind == 3) return R"({"m_mainData":{"m_objectName":"GameplayGroup"},"m_items":[],"m_movedList":[]})";
	if (kind == 4) { // one bit, in a name if there is one
		const std::string key = "Name\":\"";
		if (size_t name = text.find(key, at); name != std::string::npos)
			at = name + key.size() + size_t(RandomInt(0, 6));
		text[at] ^= char(1 << RandomInt(0, 7));
		return text;
	}
	if (kind == 1) return text.substr(0, at);
	if (kind == 2) {
		for (int i = 0; i < 20 && at < text.size(); i++) text[at++] = char(RandomInt(0, 256));
		return text;
	}
	const std::vector<std::string> values{"1e300", "-1e300", "-1", "99999999999999999999", "true", "null", "[]", "{}",
		"[[{}]]", R"("")", R"("Nowhere")", R"("../../x")"};
	size_t from = text.find(':', at) + 1; // of the first field when there is none behind
	if (from == 0) from = text.find(':') + 1;
	size_t to = text[from] == '"' ? text.find('"', from + 1) + 1 : text.find_first_of(",}]", from);
	return text.replace(from, to - from, AnyOf(values));
}

// A gift that has become a chick stays away as long as the chick is there.
bool HasTurnedInto(Game& game, const std::string& name) {
	return std::ranges::any_of(game.Persister<FblTrashPersister>().PastTrash().m_items,
		[&](auto& item) { return item.m_itemName == name && !item.m_relatedItem.empty(); });
}

// What is made in play has a number for a name: a tomato that somebody ate doesn't come back. Nor does Grandpa's hat:
// the studio has another one.
bool IsGoneForGood(const std::string& name) {
	bool isPersons = name.starts_with("adult") || name.starts_with("kid");
	return std::ranges::all_of(name, ::isdigit) || (isPersons && !std::isdigit(name.back()));
}

// Every thing that belongs to one of the places: is it in one of them, or in something that is, or has it turned into
// such a thing?
std::string Lost(Game& game, const std::vector<std::string>& places, const std::set<std::string>& found) {
	auto& trash = game.Persister<FblTrashPersister>();
	JsonDataSerializer serializer;
	std::string lost;
	for (auto& place : places) {
		auto defaults = FblGamePersister::LoadDefaultSceneData(serializer, place);
		for (auto& record : defaults->m_moveableObjects) {
			auto& items = trash.PastTrash().m_items;
			auto item = std::ranges::find(items, record.m_objectName, &TrashItemData::m_itemName);
			bool hasTurned = item != items.end() &&
				std::ranges::any_of(item->m_relatedItem, [&](auto& name) { return found.contains(name); });
			if (!hasTurned && !found.contains(record.m_objectName)) lost += record.m_objectName + " ";
		}
	}
	return lost;
}

// As somebody does who takes it along.
void Carry(const std::string& thing, const std::string& from, const std::string& to) {
	JsonDataSerializer serializer;
	auto home = *serializer.Load<FblGamePersisterData>(from), away = *serializer.Load<FblGamePersisterData>(to);
	auto record = std::ranges::find(home.m_moveableObjects, thing, &GameDataModel::ObjectData::m_objectName);
	REQUIRE(record != home.m_moveableObjects.end());
	record->m_parent = "";
	away.m_moveableObjects.push_back(*record);
	home.m_moveableObjects.erase(record);
	serializer.Save(home, from);
	serializer.Save(away, to);
}

using Files = std::map<std::string, std::string>;
Files ReadAll() {
	Files files;
	for (auto& name : ListFiles("")) files[name] = *ReadFile(name);
	return files;
}

// Saves for ever, and each time the ball is somewhere else: in the playroom after an odd number of saves, in the bin
// after an even one.
[[noreturn]] void SaveUntilKilled(Game& game) {
	prctl(PR_SET_PDEATHSIG, SIGKILL); // also when the test itself has ended
	if (!TakeDataFolder()) pause();   // another game plays there
	game.Start();
	for (int count = game.Persister<FblPersister>().RuntimeObjectCount() + 1;; count++) {
		game.Enter("preschool1"); // brings the ball home
		if (count % 2 == 0)
			game.Location().GetDestructionController().ToTrash(*game.Location().GetObjectById("ps1Ball"));
		game.Persister<FblPersister>().SetRuntimeObjectCount(count);
		auto save = [&] { game.Location().Save(); };
		if (count % 3 == 0) save();
		else game.System<GamePersisters>().Serializer().SaveWhilePlaying(save);
	}
}

} // namespace SoakTest
using namespace SoakTest;

TEST_CASE("who comes back finds everything as it was left" * doctest::test_suite("each place")) {
	SeedRandom(uint64_t(seed));
	Game game;
	game.Start();
	std::map<std::string, Picture> first, left;
	std::map<std::string, std::string> played;
	Disk disk;
	std::minstd_rand chance(unsigned(seed) + 1); // its own: a thread asks, while the game draws lots for the play
	auto fails = [&] { return chance() % 5 == 0; };
	const char* only = std::getenv("PLACE");
	const auto tour = only ? std::vector<std::string>{only} : FilesOf("Locations");
	const std::string again = only ? "PLACE=" + tour[0] + " ./soak " : "./soak ";
	const int stops = int(tour.size());
	for (int visit = 0; visit < stops * (1 + rounds); visit++) {
		std::string place = tour[size_t(visit % stops)];
		Disk::isFull = fails;
		Disk::isHeld = [&](auto&) { return fails(); };
		game.Play("leave Menu"); // from there the map is always seen alike
		game.GoTo(place);
		INFO(again, rounds, " ", seed, ", visit ", visit, " to ", place, ", after\n", played[place]);
		game.world->Run(1); // the giraffe giggles when somebody comes in
		if (left.contains(place)) {
			Picture found = Watch(game, 0.1f);
			CHECK(Differences(left[place], found) == "");
			for (auto& [name, sight] : first[place])
				CHECK_MESSAGE(
					(found.contains(name) || HasTurnedInto(game, name) || IsGoneForGood(name) || IsInPanel(game, name)),
					name, " is lost");

			// The disk is well again. Who closes the app without having played changes nothing.
			Disk::Mend();
			game.Play("background");
			auto before = Saved(place);
			game.Close();
			CHECK(Differences(before, Saved(place)) == "");
			game.Start();
			game.Play("leave preschool1");
			if (place != "preschool1") game.GoTo(place);
		} else first[place] = Watch(game, 0.1f);

		played[place].clear();
		for (int i = 0; i < 8; i++) played[place] += PlayAtRandom(game);
		game.world->Run(2);
		std::string lost = OutOfReach(game, first[place], played[place]);
		CHECK_MESSAGE(lost == "", again, rounds, " ", seed, ", visit ", visit, " to ", place, ":\n", lost);
		left[place] = Watch(game, 5);
	}
	CHECK(Problems() == std::vector<std::string>());
}

TEST_CASE("whoever is taken along in the town, and with whatever, is there once and fits in") {
	SeedRandom(uint64_t(seed));
	Game game;
	game.Start();
	std::string played;
	for (int hop = 0; hop < 12 * rounds; hop++) {
		std::string place = AnyOf<std::string>({"preschool3", "homenew", "barn", "hospital1"});
		game.GoTo(place);
		game.world->Run(1);
		INFO("./soak ", rounds, " ", seed, ", hop ", hop, " to ", place, ", after\n", played);
		CHECK(WrongInTown(game) == "");
		played.clear();
		for (int i = 0; i < 10; i++) played += PlayWithPeople(game);
	}
}

TEST_CASE("who is called away in mid-play, and never comes back, finds all as it would have ended") {
	SeedRandom(uint64_t(seed));
	Game game;
	game.Start();
	for (int round = 0; round < 3 * rounds; round++) {
		const char* const tour[] = {"preschool1", "natural1", "homenew"};
		std::string place = tour[round % 3], played;
		game.Enter(place);
		game.world->Run(1);
		for (int i = 0; i < 4; i++) played += PlayAtRandom(game);
		INFO("./soak ", rounds, " ", seed, ", round ", round, " in ", place, ", after\n", played);
		game.Play("background");
		Files files = ReadAll();
		game.world->Run(3);
		Picture left = Watch(game, 5);
		// What a machine still has to give: it may have given it meanwhile.
		std::erase_if(left, [](auto& seen) { return seen.second.in.ends_with("/Stock"); });

		game.world.reset();
		for (auto& [name, text] : files) WriteFile(name, text);
		game.Start();
		game.Enter(place);
		game.world->Run(1);
		CHECK(Differences(left, Watch(game, 0.1f)) == "");
	}
}

TEST_CASE("a place whose own file can't be read for a day is as it was left") {
	SeedRandom(uint64_t(seed));
	Game game;
	game.Start();
	for (int round = 0; round < rounds; round++) {
		std::string place = AnyOf(FilesOf("Locations")), file = *LoadText("Locations/" + place), played;
		auto write = [&](const std::string& text) {
			game.world.reset();
			ForgetTemplates();
			AddTextResource("Locations/" + place, text);
			AddTextResource("JSON/SceneData/" + place, "");
			LoadTemplate("Prefabs/ClonedGameObjects/" + place + "/GameplayGroup", Missing::IsFine);
			game.Start();
		};
		game.Enter(place);
		game.world->Run(1);
		for (int i = 0; i < 8; i++) played += PlayAtRandom(game);
		game.world->Run(2);
		Picture left = Watch(game, 5);
		game.Location().Save();
		write(file.substr(0, size_t(RandomInt(0, int(file.size()) - 10))));
		game.Enter(place);
		game.world->Run(1);
		game.Location().Save();
		write(file);
		game.Enter(place);
		game.world->Run(1);
		INFO("./soak ", rounds, " ", seed, ", round ", round, " in ", place, ", after\n", played);
		CHECK(Differences(left, Watch(game, 0.1f)) == "");
	}
	ForgetProblems();
}

TEST_CASE("a floating lamp stays at its height, and alight") {
	Game game;
	game.Start();
	game.Play("leave preschool1\n drag ps1Lamp into WaterWheel\n wait 3\n tap ps1Lamp\n wait 1");
	auto glow = [&] { return game.world->Find("ps1Lamp/Parts/Glow")->Get<SpriteRenderer>()->color.a; };
	Sight first = Watch(game, 2)["ps1Lamp"];
	CHECK(first.in.ends_with("/Water"));
	for (int visit = 0; visit < 2 * std::min(rounds, 5); visit++) {
		game.Play("leave Menu\n leave preschool1");
		Sight lamp = Watch(game, 2)["ps1Lamp"];
		CHECK(lamp.high.y == doctest::Approx(first.high.y).epsilon(0.001)); // it bobs downwards
		CHECK(lamp.high.y - lamp.low.y > 0.05f);
		CHECK(glow() == 1);
	}
}

TEST_CASE("who is killed while saving starts again with the old state or the new one") {
	SeedRandom(uint64_t(seed));
	Game game;
	int cutShort = 0;
	const std::string beside = "SceneData/preschool1.json.new";
	auto isWritingNow = [&] { return std::filesystem::exists(game.folder + "/" + beside); };
	for (int round = 0; round < 3 * rounds; round++) {
		pid_t players[2]; // only one of them gets to play
		for (pid_t& player : players)
			if ((player = fork()) == 0) SaveUntilKilled(game);
		int saves = RandomInt(1, 4);
		auto hasCrashed = [](pid_t player) { return waitpid(player, nullptr, WNOHANG) == player; };
		bool isPlaying = true;
		for (bool isWriting = false; saves > 0 && isPlaying; usleep(100)) {
			isPlaying = std::ranges::none_of(players, hasCrashed);
			bool now = isWritingNow();
			saves -= now && !isWriting;
			isWriting = now;
		}
		usleep(RandomInt(0, 20000));
		for (pid_t player : players) kill(player, SIGKILL);
		for (pid_t player : players) waitpid(player, nullptr, 0);
		REQUIRE(isPlaying);
		cutShort += isWritingNow();
		CHECK(IsCalled());

		game.Start();
		int count = game.Persister<FblPersister>().RuntimeObjectCount();
		INFO("./soak ", rounds, " ", seed, ", round ", round, ", after ", count, " saves");
		auto trash = JsonDataSerializer().Load<FblTrashPersisterData>("trashlist.json");
		if (count > 0) {
			CHECK(Saved("preschool1").contains("ps1Ball") == (count % 2 == 1));
			CHECK(trash->HasItem("ps1Ball") == (count % 2 == 0));
		}
		game.world.reset();
		DeleteFile(beside);
	}
	MESSAGE(cutShort, " of ", 3 * rounds, " saves were cut short");
	for (auto& file : ListFiles("")) CHECK(file.find("damaged") == std::string::npos);
}

TEST_CASE("a damaged file costs nothing but itself") {
	SeedRandom(uint64_t(seed));
	Game game;
	game.Start();
	std::map<std::string, Picture> left;
	const std::vector<std::string> places{"preschool1", "natural1"};
	for (auto& place : places) game.Enter(place), game.Location().Save();
	Carry("ps1Ball", "SceneData/preschool1.json", "SceneData/natural1.json");
	for (auto& place : places) {
		game.Enter(place);
		for (int i = 0; i < 8; i++) PlayAtRandom(game);
		game.world->Run(2);
		game.Location().Save();
		game.Enter(place); // brings back what was thrown away
		left[place] = Watch(game, 2);
		game.Location().Save();
	}
	game.world.reset();
	const Files whole = ReadAll();
	for (int round = 0; round < rounds; round++)
		for (auto& [damaged, content] : whole) {
			std::filesystem::remove_all(game.folder);
			for (auto& [name, text] : whole) WriteFile(name, text);
			std::string damage = Damage(content);
			WriteFile(damaged, damage);
			INFO("./soak ", rounds, " ", seed, ", round ", round, ", ", damaged, ": ", Difference(content, damage));
			size_t errors = LoggedErrors().size();

			game.Start();
			std::set<std::string> things;
			for (auto& place : places) {
				game.Enter(place);
				Picture found = Watch(game, 0.1f);
				if (damaged != "SceneData/" + place + ".json" && damaged != FblCharacterPersister::GetPath())
					CHECK(Differences(left[place], found) == "");
				for (auto& [name, sight] : found) {
					CHECK_MESSAGE(sight.low.Length() + sight.high.Length() < 200, name, " is at ", sight);
					things.insert(name);
				}
			}
			CHECK(Lost(game, places, things) == "");
			auto aside = ReadFile(damaged + ".damaged1");
			CHECK(aside.value_or(damage) == damage);
			const std::string isAside = "an unreadable file was set aside: " + damaged, isTwice = "with a second ";
			int timesAside = 0;
			for (size_t i = errors; i < LoggedErrors().size(); i++) {
				const std::string& error = LoggedErrors()[i];
				timesAside += error == isAside;
				CHECK_MESSAGE((error == isAside || error.find(isTwice) != error.npos), error);
			}
			CHECK(timesAside == aside.has_value());
			game.Close();
		}
	ForgetProblems();
}
