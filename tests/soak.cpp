// Plays at random, for as long as ./soak says: here a few rounds, there hundreds.

#include "app/game_navigation.h"
#include "engine/files.h"
#include "engine/log.h"
#include "engine/play_script.h"
#include "engine/random.h"
#include "game.h"
#include "roleplay/interaction/colliders.h"
#include "roleplay/interaction/surface.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/game_persister.h"
#include <doctest/doctest.h>
#include <filesystem>
#include <iostream>

namespace SoakTest {
using namespace Kestrane;
using namespace Kestrane::Fablion;

int Setting(const char* name, int otherwise) {
	const char* text = std::getenv(name);
	return text ? std::atoi(text) : otherwise;
}
const int rounds = Setting("SOAK_ROUNDS", 2), seed = Setting("SOAK_SEED", 1);

struct Game {
	std::string folder = std::filesystem::temp_directory_path() / ("soak-" + std::to_string(getpid()));
	std::unique_ptr<World> world;

	Game() {
		static const bool isRegistered = (RegisterGame(), true);
		(void)isRegistered;
		std::filesystem::remove_all(folder);
		SetDataFolder(folder);
		Restart();
	}
	~Game() {
		world.reset();
		std::filesystem::remove_all(folder);
	}
	void Restart() {
		world.reset();
		world = std::make_unique<World>();
		world->LoadScene("Menu");
	}
	void Play(const std::string& script) { PlayScript(*world).Run(script); }
	SceneObject& Content() { return *world->Find("GameContent"); }
	std::vector<Ref<FblObject>> Things() { return ObjectProgressSaver::MoveableObjects(Content()); }
};

template <class T> T AnyOf(const std::vector<T>& all) { return all[size_t(RandomInt(0, int(all.size())))]; }

// Something that a child may do. Not everything can be reached.
std::string PlayAtRandom(Game& game) {
	auto things = game.Things();
	auto objects = game.Content().GetAllBelow<FblObject>(Search::ActiveOnly);
	std::erase_if(objects, [](auto* object) { return object->Object().template GetBelow<FblGameNavigation>(); });
	auto targets = game.Content().GetAllBelow<FblUnmoveColliderPart>(Search::ActiveOnly);
	std::string thing = AnyOf(things)->Object().Path();
	std::string point = std::to_string(RandomInt(10, 1270)) + "," + std::to_string(RandomInt(10, 710));
	std::string place = AnyOf(targets)->Object().Path();
	std::string action;
	switch (RandomInt(0, 4)) {
	case 0: action = "tap " + AnyOf(objects)->Object().Path(); break;
	case 1: action = "drag " + thing + " to " + point; break;
	case 2: action = "drag " + thing + " to " + place; break;
	case 3: action = "drag " + thing + " into " + place; break;
	}
	try {
		game.Play(action);
	} catch (const PlayError& error) {
		game.world->touches.Cancel();
		action += "   # " + std::string(error.what());
	}
	game.world->Run(RandomFloat(0, 0.5f));
	return action + "\n";
}

// Where things are. What bobs is somewhere in between, and bobs a little higher or lower the next time.
struct Lying {
	std::string in;
	Vector2 low, high, scale;
	bool Holds(const Lying& o) const {
		const float fine = low == high ? 0.01f : 0.07f;
		return in == o.in && Distance(scale, o.scale) < fine && o.low.x > low.x - fine && o.low.y > low.y - fine &&
			o.high.x < high.x + fine && o.high.y < high.y + fine;
	}
};
std::ostream& operator<<(std::ostream& out, const Lying& o) {
	return out << o.in << " " << o.low.x << "," << o.low.y << " to " << o.high.x << "," << o.high.y << " scale "
			   << o.scale.x << "," << o.scale.y;
}
using Picture = std::map<std::string, Lying>;

Picture Watch(Game& game, float seconds) {
	Picture picture;
	for (auto& thing : game.Things()) {
		SceneObject& object = thing->Object();
		CHECK_MESSAGE(!picture.contains(object.name), object.name, " is there twice");
		Vector2 at = object.Position().XY();
		picture[object.name] = {object.Parent()->Path(), at, at, object.Scale().XY()};
	}
	for (; seconds > 0; seconds -= 0.05f) {
		for (auto& thing : game.Things()) {
			Vector2 at = thing->Object().Position().XY();
			Lying& lies = picture[thing->Object().name];
			lies.low = {std::min(lies.low.x, at.x), std::min(lies.low.y, at.y)};
			lies.high = {std::max(lies.high.x, at.x), std::max(lies.high.y, at.y)};
		}
		game.world->Run(0.05f);
	}
	return picture;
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
		if (now == found.end()) text << name << " is gone\n";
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

} // namespace SoakTest
using namespace SoakTest;

TEST_CASE("who comes back finds everything as it was left") {
	SeedRandom(uint64_t(seed));
	Game game;
	std::map<std::string, Picture> left;
	std::map<std::string, std::string> played;
	for (int visit = 0; visit < 2 * rounds; visit++) {
		std::string place = visit % 2 ? "natural1" : "preschool1";
		game.Play("leave " + place);
		INFO("./soak ", rounds, " ", seed, ", visit ", visit, " to ", place, ", after\n", played[place]);
		if (left.contains(place)) {
			CHECK(Differences(left[place], Watch(game, 0.1f)) == "");

			// Who closes the app without having played changes nothing.
			auto before = Saved(place);
			for (auto& call : game.world->onClosing) call();
			CHECK(Differences(before, Saved(place)) == "");
			game.Restart();
			game.Play("leave preschool1");
			if (place != "preschool1") game.Play("leave " + place);
		}

		played[place].clear();
		for (int i = 0; i < 8; i++) played[place] += PlayAtRandom(game);
		game.world->Run(2);
		left[place] = Watch(game, 5);
	}
	CHECK(Problems() == std::vector<std::string>());
}
