#include "engine/resources.h"
#include "engine/world.h"
#include "framework/bgm_manager.h"
#include "framework/sfx_manager.h"
#include "game.h"
#include <doctest/doctest.h>

namespace AudioTest {
using namespace Kestrane;

// The game's own sound system, in a scene with nothing but a camera.
struct Room {
	World world;
	AudioSystem* audio;
	SfxManager* sfx;
	BgmManager* bgm;

	Room() {
		RegisterGame();
		AddTextResource(
			"Scenes/Quiet", R"({ "children": [{ "like": "Prefabs/Engine" }, { "name": "Camera", "Camera": {} }] })");
		world.LoadScene("Quiet");
		audio = KesEngine::Instance()->GetSystem<AudioSystem>();
		sfx = audio->GetManager<SfxManager>();
		bgm = audio->GetManager<BgmManager>();
	}
	int Played(const std::string& clip) const {
		return int(std::ranges::count_if(world.sound.played, [&](auto& sound) { return sound.clip == clip; }));
	}
};

} // namespace AudioTest
using namespace AudioTest;

TEST_CASE("a sound waits, plays as often as asked, and says when it's over") {
	Room room;
	float length = LoadClip("Sfx/button")->Length();
	int ended = 0;
	double start = room.world.time;
	room.sfx->PlaySound("button", nullptr, 2, 0.5f, false, 0, "", [&] {
		ended++;
		room.sfx->PlaySound("cling"); // the next sound may begin right there
	});
	room.world.Run(0.5f);
	CHECK(room.Played("button") == 0);
	room.world.Run(0.1f);
	REQUIRE(room.Played("button") == 1);
	CHECK(room.world.sound.played.front().time - start > 0.5);
	CHECK(ended == 0);
	room.world.Run(2 * length + 0.3f);
	CHECK(room.Played("button") == 2);
	CHECK(ended == 1);
	CHECK(room.Played("cling") == 1);

	bool isOver = false;
	room.sfx->PlaySound("alarm", nullptr, 0, 0, false, 0, "", [&] { isOver = true; });
	room.world.Run(0.1f);
	CHECK(isOver);
	CHECK(room.Played("alarm") == 0);
}

TEST_CASE("authored sounds count their repeats, not their plays") {
	Room room;
	float length = LoadClip("Sfx/button")->Length();
	struct {
		int loopCount, plays;
	} cases[] = {{0, 1}, {2, 3}, {-1, 4}};
	for (auto& [loopCount, plays] : cases) {
		room.world.sound.played.clear();
		room.sfx->PlaySound(SfxData("button", loopCount, ""));
		room.world.Run(4 * (length + 0.02f));
		CHECK(std::min(room.Played("button"), 4) == plays);
	}

	SfxData again("button", true, 0, ""), stop("button", "");
	room.world.sound.played.clear();
	room.sfx->PlaySound(again);
	room.world.Run(0.1f);
	stop.m_shouldStop = true;
	room.sfx->PlaySound(stop);
	CHECK(!room.sfx->IsSoundPlaying("button"));
	room.world.Run(2 * length);
	CHECK(room.Played("button") == 0);
}

TEST_CASE("there are so many sounds at once, and no more") {
	Room room;
	auto inUse = [](auto& sounds) {
		return std::ranges::count_if(sounds, [](auto& sound) { return sound->Object().IsSelfActive(); });
	};
	size_t pool = room.sfx->m_sources.size();
	for (size_t i = 0; i <= pool; i++) room.sfx->PlaySound("button", nullptr, -1, 0, false, i == pool ? 5.0f : 0);
	CHECK(inUse(room.sfx->m_sources) == long(pool));
	room.sfx->StopAudioByName("button");
	CHECK(inUse(room.sfx->m_sources) == 0);
	room.sfx->PlaySound("button", nullptr, 1, 0, false, 5); // the dropped one has blocked nothing
	CHECK(inUse(room.sfx->m_sources) == 1);

	auto& toy = CreateObject("Toy");
	for (int i = 0; i < 11; i++) room.sfx->PlaySound("alarm", &toy, -1, 0, false, 0, "toy");
	room.world.Run(0.1f);
	CHECK(room.Played("alarm") == 10);
	room.sfx->StopAudioByTag("toy", &CreateObject("Another")); // any object means all objects
	room.world.Run(0.1f);
	CHECK(!room.sfx->IsSoundPlaying("alarm"));
	room.sfx->PlaySound("alarm", &toy);
	room.world.Run(0.1f);
	CHECK(room.Played("alarm") == 11);
}

TEST_CASE("a name is refused until its interval is over") {
	Room room;
	auto request = [&] { room.sfx->PlaySound("button", nullptr, 1, 0, false, 0.4f); };
	request();
	room.world.Run(0.2f);
	request();
	room.world.Run(0.3f);
	CHECK(room.Played("button") == 1);
	request();
	room.world.Run(0.1f);
	CHECK(room.Played("button") == 2);
}

TEST_CASE("the sound of an object fades with its distance") {
	Room room;
	auto& toy = CreateObject("Toy");
	room.sfx->PlaySound("alarm", &toy, -1);
	float halfView = Camera::Main()->ViewSize().x / 2;
	auto& source = *room.sfx->Object().FindChild("AudioSource_Toy")->Get<AudioSource>();
	struct {
		float distance, volume;
	} cases[] = {{0, 1}, {halfView, 1}, {halfView + 2.5f, 0.5f}, {halfView + 5, 0}, {-halfView - 9, 0}};
	for (auto& [distance, volume] : cases) {
		toy.SetPosition({distance, 0});
		room.world.Run(0.1f);
		CHECK(source.volume == doctest::Approx(volume));
	}

	// What belongs to an object ends with its scene; the pool plays on.
	room.sfx->PlaySound("bubble", nullptr, -1);
	room.world.LoadScene("Quiet");
	room.world.Run(0.1f);
	CHECK(!room.sfx->IsSoundPlaying("alarm"));
	CHECK(room.sfx->IsSoundPlaying("bubble"));
}

TEST_CASE("a fade ends in silence, also for a sound that repeats or hasn't begun") {
	Room room;
	room.sfx->PlaySound("button", nullptr, 50, 0, true);
	room.sfx->PlaySound("cling", nullptr, 1, 0.5f);
	room.world.Run(2.5f);
	room.sfx->PlaySound("alarm", nullptr, 1, 0.2f);
	room.sfx->StopAudioByName("button", nullptr, true, 1);
	room.sfx->StopAudioByName("alarm", nullptr, true, 1);
	room.world.Run(1.1f);
	CHECK(!room.sfx->IsSoundPlaying("button"));
	CHECK(room.Played("alarm") == 0);
}

TEST_CASE("what repeats fades in once, and then flows on") {
	Room room;
	room.sfx->PlaySound("sink", nullptr, -1, 0, true);
	room.world.Step();
	REQUIRE(room.Played("sink") == 1); // no time is lost before it
	CHECK(room.sfx->m_sources[0]->Volume() < 0.1f);
	room.world.Run(0.25f);
	float length = LoadClip("Sfx/sink")->Length(), faintest = 1;
	for (float time = 0; time < 2 * length; time += StepTime) {
		room.world.Step();
		faintest = std::min(faintest, room.sfx->m_sources[0]->Volume());
	}
	CHECK(room.Played("sink") == 3);
	CHECK(faintest == 1);

	// It fades out across its end, too.
	room.world.Run(length - 0.5f);
	room.sfx->StopAudioByName("sink", nullptr, true, 1);
	room.world.Run(0.8f);
	CHECK(room.sfx->IsSoundPlaying("sink"));
	room.world.Run(0.3f);
	CHECK(!room.sfx->IsSoundPlaying("sink"));
}

TEST_CASE("music changes with the place, one piece after the other") {
	Room room;
	room.bgm->ChangeBGM(-1, "");
	CHECK(room.bgm->CurrentBGM() == ""); // the scene has none

	room.world.LoadScene("Gameplay");
	int gameplay = room.world.SceneIndex();
	room.bgm->ChangeBGM(gameplay, "PRESCHOOL1");
	room.world.Run(0.5f);
	CHECK(room.bgm->CurrentBGM() == "playroom");
	CHECK(room.bgm->Volume() == doctest::Approx(0.5f).epsilon(0.1));
	room.world.Run(1);
	CHECK(room.bgm->Volume() == doctest::Approx(1).epsilon(0.05));

	room.bgm->ChangeBGM(gameplay, "nowhere");
	room.world.Run(0.5f);
	CHECK(room.bgm->Volume() == doctest::Approx(1).epsilon(0.05));

	room.bgm->ChangeBGM(gameplay, "natural1");
	room.world.Run(0.9f);
	CHECK(room.bgm->CurrentBGM() == "playroom");
	room.world.Run(0.3f);
	CHECK(room.bgm->CurrentBGM() == "garden");

	// The radio: out, and the next piece from the callback.
	room.world.Run(1);
	room.bgm->Stop(5, [&] { room.bgm->Play(room.bgm->AllBGM().front()); });
	room.world.Run(0.5f);
	CHECK(room.bgm->CurrentBGMIndex() == 0);

	int silences = 0;
	for (int speed : {-1, -1, 5}) room.bgm->Stop(speed, [&] { silences++; });
	CHECK(silences == 3);
	CHECK(room.bgm->CurrentBGMIndex() == -1);
}

TEST_CASE("group volumes are decibels in the mixer and stay as set for the others") {
	Room room;
	auto* mixer = room.audio->Object().GetBelow<AudioMixer>();
	struct {
		float value, decibels;
	} cases[] = {{0, -80}, {0.5f, -6.0206f}, {1.5f, 0}};
	for (auto& [value, expected] : cases) {
		float decibels = 1;
		room.audio->SetVolume(value);
		CHECK(mixer->GetParameter("MasterVolume", decibels));
		CHECK(decibels == doctest::Approx(expected));
		CHECK(room.audio->GetVolume() == value);
	}
	room.audio->SetGroupVolume(0.5f, "NoSuchVolume");
	CHECK(room.audio->GetGroupVolume("NoSuchVolume") == 1);
}
