#include "engine/resources.h"
#include "engine/world.h"
#include <doctest/doctest.h>
#include <filesystem>
#include <thread>

namespace SoundTest {

// What would be heard in the next moments, on the left.
std::vector<float> Hear(World& world, int count) {
	std::vector<float> pairs(2 * count), left;
	world.sound.Mix(pairs.data(), count);
	for (int i = 0; i < count; i++) left.push_back(pairs[2 * i]);
	return left;
}

float Loudest(const std::vector<float>& sound) {
	float loudest = 0;
	for (float sample : sound) loudest = std::max(loudest, std::fabs(sample));
	return loudest;
}

AudioSource& PlayNew(const char* clip) {
	auto& source = CreateObject(clip).Add<AudioSource>();
	source.clip = LoadClip(clip);
	source.Play();
	return source;
}

} // namespace SoundTest
using namespace SoundTest;

TEST_CASE("without a device the steps end a sound, always in the same one") {
	World world;
	auto& source = CreateObject("source").Add<AudioSource>();
	source.Play(); // nothing to play
	CHECK(!source.IsPlaying());
	source.clip = LoadClip("Sfx/alarm");
	REQUIRE(source.clip);
	CHECK(source.clip->name == "alarm");
	int expected = int(std::ceil(source.clip->Length() * 60));
	for (int round = 0; round < 3; round++) {
		source.Play();
		int steps = 0;
		for (; source.IsPlaying() && steps < 1000; steps++) world.Step();
		CHECK(steps == expected);
	}
	CHECK(world.sound.played.size() == 3);

	source.Play();
	world.Step();
	source.Play(); // from the beginning
	world.Run(source.clip->Length() - 0.05f);
	CHECK(source.IsPlaying());
	source.Object().SetActive(false);
	CHECK(!source.IsPlaying());
	source.Play();
	CHECK(!source.IsPlaying());
	CHECK(!LoadClip("Sfx/no-such-sound", Missing::IsFine));
	CHECK(!LoadClip("../data/Sfx/alarm", Missing::IsFine));
}

TEST_CASE("sources are mixed with their volume and their group's") {
	World world;
	auto& mixer = CreateObject("mixer").Add<AudioMixer>();
	mixer.groups.push_back({"Music", "MusicVolume", 0});
	auto& source = PlayNew("Sfx/alarm");
	source.output = {&mixer, "Music"};
	world.Step();
	float full = Loudest(Hear(world, 4410));
	REQUIRE(full > 0.05f);

	auto loudnessAfter = [&](auto change) {
		change();
		source.Play();
		world.Step();
		return Loudest(Hear(world, 4410)) / full;
	};
	CHECK(loudnessAfter([&] { source.volume = 0.5f; }) == doctest::Approx(0.5).epsilon(0.01));
	CHECK(loudnessAfter([&] { mixer.SetParameter("MusicVolume", -6.0206f); }) == doctest::Approx(0.25).epsilon(0.01));
	CHECK(loudnessAfter([&] { mixer.SetParameter("MasterVolume", -80); }) == 0);
	CHECK(world.sound.played.back().volume == 0);
	CHECK(!mixer.SetParameter("NoSuchVolume", 0));
}

TEST_CASE("a stopped sound fades instead of clicking") {
	World world;
	auto& source = PlayNew("Sfx/alarm");
	world.Step();
	Hear(world, 4410);
	source.Stop();
	CHECK(!source.IsPlaying());
	world.sound.Step(0); // no time passes: the fade is still to be heard
	auto fade = Hear(world, 1000);
	CHECK(Loudest({fade.begin(), fade.begin() + 200}) > 0.01f);
	CHECK(Loudest({fade.end() - 10, fade.end()}) < 0.002f);
	CHECK(Loudest(Hear(world, 4410)) == 0);
}

TEST_CASE("the same sound from several sources is heard once, as long as one of them plays") {
	World world;
	auto& first = PlayNew("Sfx/alarm");
	world.sound.Step(0);
	float alone = Loudest(Hear(world, 4410));
	first.Stop();
	world.Step();

	auto& faint = PlayNew("Sfx/alarm");
	faint.volume = 0.1f;
	auto& near = PlayNew("Sfx/alarm");
	PlayNew("Sfx/alarm");
	world.sound.Step(0);
	CHECK(Loudest(Hear(world, 4410)) == doctest::Approx(alone).epsilon(0.01));
	near.Stop();
	world.sound.Step(0);
	Hear(world, 441);
	CHECK(Loudest(Hear(world, 13230)) > alone / 2); // the third takes over

	world.Run(0.1f);
	PlayNew("Sfx/alarm"); // later, it's another one
	world.Step();
	CHECK(world.sound.played.back().volume == 1);
}

TEST_CASE("many sounds at once don't clip") {
	World world;
	for (const char* clip : {"Sfx/ballHit", "Sfx/billiard", "Sfx/block", "Sfx/button", "Sfx/landed", "Sfx/tableHit"})
		PlayNew(clip);
	world.sound.Step(0);
	float loudest = Loudest(Hear(world, SoundRate / 5));
	CHECK(loudest > 0.8f);
	CHECK(loudest < 0.8913f); // -1 dB
}

TEST_CASE("every effect answers within 20 ms") {
	std::filesystem::path folder = std::filesystem::path(ResourceFile("Sfx/button", ".ogg")).parent_path();
	for (auto& file : std::filesystem::directory_iterator(folder)) {
		World world;
		std::string name = file.path().stem();
		PlayNew(("Sfx/" + name).c_str());
		world.sound.Step(0);
		CHECK_MESSAGE(Loudest(Hear(world, SoundRate / 50)) > 0.02f, name);
	}
}

TEST_CASE("a tune is decoded while it plays, to its very end") {
	World world;
	auto& source = PlayNew("Music/title");
	world.Step();
	CHECK(Loudest(Hear(world, 44100)) > 0.01f);
	int64_t left = source.clip->length - 44100 - 735;
	Hear(world, int(left) - 1);
	CHECK(source.IsPlaying());
	Hear(world, 1);
	CHECK(!source.IsPlaying());
}

// The steps follow no clock here, so this waits for the device's own.
TEST_CASE("a device plays by itself") {
	World world(true, true);
	auto& source = PlayNew("Sfx/button");
	for (int i = 0; i < 300 && source.IsPlaying(); i++) {
		world.Step();
		std::this_thread::sleep_for(std::chrono::milliseconds(10));
	}
	CHECK(!source.IsPlaying());
}

TEST_CASE("a sound that a page still fetches starts when it has come") {
	World world;
	auto before = std::exchange(isHere, [](auto&&...) { return false; });
	auto& source = PlayNew("Sfx/boing");
	world.Run(5);
	CHECK(source.IsPlaying());
	CHECK(world.sound.played.empty());
	isHere = before;
	world.Step();
	CHECK(Loudest(Hear(world, SoundRate / 10)) > 0);
	world.Run(5);
	CHECK(!source.IsPlaying());
}
