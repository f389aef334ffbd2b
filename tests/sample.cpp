#include "engine/log.h"
#include "engine/world.h"
#include "framework/bgm_manager.h"
#include "framework/sfx_manager.h"
#include "game.h"
#include <doctest/doctest.h>
#include <set>

using namespace Kestrane;

TEST_CASE("the sample scene plays, speaks all languages and has no problems") {
	RegisterGame();
	ForgetProblems();
	World world;
	world.LoadScene("Sample");
	auto* audio = KesEngine::Instance()->GetSystem<AudioSystem>();
	world.Run(0.5f);
	CHECK(audio->GetManager<BgmManager>()->CurrentBGM() == "playroom");
	CHECK(audio->GetManager<BgmManager>()->Volume() < 1);

	std::set<std::string> greetings;
	std::set<float> volumes;
	for (int second = 0; second < 25; second++) {
		world.Run(1);
		greetings.insert(world.Find("Texts/Welcome")->Get<Text>()->text);
		volumes.insert(
			audio->GetManager<SfxManager>()->Object().FindChild("AudioSource_Plane")->Get<AudioSource>()->volume);
	}
	CHECK(greetings.size() == 12);
	CHECK(*volumes.begin() < 0.01f);
	CHECK(*volumes.rbegin() == 1);
	CHECK(world.Find("Curves")->ChildCount() == 25);
	CHECK(Problems().empty());
}
