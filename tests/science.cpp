// The school's science room: flasks whose colours mix, the burner, the microscope and the balance.

#include "engine/particles.h"
#include "tests/support/room.h"

namespace ScienceTest {
using namespace RoomTest;

struct School : Room {
	School() : Room("") { Enter("school"); }
	SceneObject& Find(const std::string& path) { return *world.Find(path); }
	SpriteRenderer& Picture(const std::string& path) { return *Find(path).Get<SpriteRenderer>(); }
	Vector2 At(const std::string& path) { return Find(path).Position().XY(); }
	void ComeBack() {
		Leave();
		Enter("school");
		world.Run(1);
	}
	float freeSpot = -29;
	// Held over it, and then put down where nothing stands.
	void HoldOver(const std::string& flask, const std::string& place) {
		Take(flask);
		Carry(At(place));
		world.Run(0.8f);
		Carry({freeSpot += 1.4f, -3.2f});
		Release();
		world.Run(1);
	}
	std::string Mixed(const std::string& flask) { // empty: it has its own colour
		auto& liquid = Picture(flask + "/Parts/Liquid/Mixed");
		return liquid.color.a == 1 ? liquid.sprite->name : "";
	}
};

TEST_CASE("two colours make a third one, wherever they are poured") {
	struct Case {
		std::string poured, below, result;
	} cases[] = {{"Cone", "Round", "orange"}, {"Star", "Cone", "green"}, {"Tall", "Star", "pink"}, {"Tall", "Bird", ""},
		{"Snowman", "Heart", "green"}, {"Heart", "Square", "green"}};
	School school;
	for (auto& c : cases) {
		CAPTURE(c.below);
		std::string before = school.Mixed("schFlask" + c.poured);
		school.HoldOver("schFlask" + c.poured, "schFlask" + c.below + "/FlaskMixingColliderPlacePart");
		CHECK(school.Mixed("schFlask" + c.below) == c.result);
		CHECK(school.Mixed("schFlask" + c.poured) == before);
	}
	school.ComeBack();
	CHECK(school.Mixed("schFlaskCone") == "green");

	school.child.Run("drag schTestTubeSky to schTestTubeTomato\n wait 1"); // let go at once
	CHECK(school.Mixed("schTestTubeTomato") == "");
	school.HoldOver("schTestTubeSky", "schTestTubeTomato"); // and next to a third one
	CHECK(school.Mixed("schTestTubeTomato") == "pink");
	CHECK(school.Mixed("schTestTubeSun") == "");

	school.child.Run("tap Burner\n drag schFlaskCone into Burner/FlaskMixingCookPlace\n wait 2");
	CHECK(school.Find("schFlaskCone").IsBelow(school.Find("Burner")));
	CHECK(school.Mixed("schFlaskCone") == "green"); // no flame yet
	school.ComeBack();
	school.child.Run("tap Burner\n wait 2");
	CHECK(school.Mixed("schFlaskCone") == "");
	school.child.Run("drag schFlaskStar into Burner/FlaskMixingCookPlace\n wait 2");
	CHECK(school.Mixed("schFlaskStar") == "");
	school.Take("schFlaskTall");
	school.Carry(school.At("schFlaskStar/FlaskMixingColliderPlacePart"));
	school.world.Run(0.7f);
	CHECK(school.Picture("schFlaskStar/Parts/Liquid/Mixed").sprite->name == "pink");
	school.world.Run(2);
	CHECK(school.Mixed("schFlaskStar") == "");
}

TEST_CASE("the lab flask bubbles over the burner while that is lit") {
	School school;
	auto hold = [&] {
		school.Take("schLabFlask");
		school.Carry(school.At("Burner/FlaskMixingCookPlace"));
		bool isFrothing = school.Find("Burner/Froth").Get<ParticleSystem>()->IsPlaying();
		school.Carry({1.6f, -4});
		school.Release();
		school.world.Run(2);
		return isFrothing;
	};
	CHECK(hold());
	school.child.Run("tap Burner\n wait 0.5");
	CHECK_FALSE(hold());
	school.ComeBack();
	CHECK_FALSE(hold());
}

TEST_CASE("the microscope shows the slide on its stage, and nothing else fits there") {
	School school;
	auto shown = [&] {
		auto& view = school.Picture("Microscope/Parts/View");
		return view.sprite && view.color.a == 1 ? view.sprite->name : "";
	};
	CHECK(shown() == "view-leaf");
	school.child.Run("drag schSlidePond into Microscope/MicroscopeStagePlace\n wait 1"); // the one before hops off
	CHECK(shown() == "view-pond");
	CHECK(school.On("MicroscopeStagePlace") == List{"schSlidePond"});
	school.child.Run("drag schSlidePond to 640,600\n wait 0.5");
	CHECK(shown() == "");
	school.child.Run("drag schHandBell into Microscope/MicroscopeStagePlace\n wait 1");
	CHECK(school.On("MicroscopeStagePlace").empty());
	school.child.Run("drag schSlideSnow into Microscope/MicroscopeStagePlace\n wait 1");
	school.child.Run("drag schSlidePond to PlanetMobile/HookPlace1"); // past the stage
	CHECK(shown() == "view-snow");
	school.ComeBack();
	CHECK(shown() == "view-snow");
}

TEST_CASE("the heavier pan sinks, also by what lies in a basket there") {
	School school;
	auto tilt = [&] { // of the left pan, down
		school.world.Run(1);
		return int(std::round((school.At("schBalance/RightPan").y - school.At("schBalance/LeftPan").y) / 0.64f));
	};
	CHECK(tilt() == 0);
	school.child.Run("drag schWeightMiddle to schBalance/LeftPanSurfaceCol");
	CHECK(tilt() == 1);
	school.child.Run("drag schGoggles to schBalance/RightPanSurfaceCol");
	CHECK(tilt() == 1);
	school.ComeBack();
	CHECK(tilt() == 1);
	school.child.Run("drag schWeightSmall to schBalance/RightPanSurfaceCol");
	CHECK(tilt() == 0);
	school["schGoggles"].Object().SetParent(&school.Find("schWeightMiddle")); // as in a basket
	CHECK(tilt() == 1);
}

} // namespace ScienceTest
