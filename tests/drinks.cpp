// What is poured, filled and drunk.

#include "props/kitchen/drink_machine.h"
#include "props/kitchen/drink_pitcher.h"
#include "roleplay/characters/character.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

struct Bar : RoomTest::Room {
	Bar()
		: Room(R"(
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-10, -2] },
			{ "name": "Glass", "like": "Prefabs/Objects/Drinks/Tumbler", "at": [0, -3.4] },
			{ "name": "Jug", "like": "Prefabs/Objects/Drinks/Pitcher", "at": [4, -3] },
			{ "name": "Barrel", "like": "Prefabs/Objects/Drinks/LemonadeBarrel", "at": [10, -2] })") {}
	template <class T> T& The(const std::string& name) { return *(*this)[name].GetFblComponent<T>(); }
	FblDrinkable& Glass() { return The<FblDrinkable>("Glass"); }
	float Level(const std::string& name) {
		return (*this)[name].Object().Find("Parts/Liquid/Level")->LocalPosition().y;
	}
	void Hold(const std::string& thing, Vector2 at) { Take(thing), Carry(at); }
};

} // namespace

TEST_CASE("a jug fills the glass below it, and both keep what they have") {
	Bar bar;
	CHECK(bar.Glass().IsEmpty());
	bar.Hold("Jug", {0, -2});
	bar.world.Run(1);
	CHECK(bar.The<FblDrinkRefillPitcher>("Jug").IsPouring);
	bar.world.Run(4);
	CHECK(bar.Glass().IsFull());
	CHECK(bar.Glass().m_drinkID == "orange");
	CHECK(bar.Glass().TextureColor() == Color32{255, 158, 78, 255});
	CHECK_FALSE(bar.The<FblDrinkRefillPitcher>("Jug").IsPouring); // the glass is full
	float left = bar.Level("Jug");
	CHECK(left < -0.2f);
	bar.Release();
	bar.world.Run(1);
	CHECK(bar.Level("Jug") == left);
	CHECK(std::fabs(std::remainder(bar["Jug"].Parts().Trans()->LocalAngle(), 360)) < 1);
}

TEST_CASE("a barrel fills what is held under its tap, until it's taken away") {
	Bar bar;
	bar.Hold("Glass", bar["Barrel"].Object().Position().XY() + Vector2{0, -1.2f});
	bar.world.Run(1);
	CHECK(bar.The<FblDrinkRefillMachine>("Barrel").IsPouring);
	bar.Release();
	CHECK_FALSE(bar.The<FblDrinkRefillMachine>("Barrel").IsPouring);
	float level = bar.Level("Glass");
	CHECK(level > -0.8f);
	bar.world.Run(1);
	CHECK(bar.Level("Glass") == level);
}

TEST_CASE("a glass is drunk at a mouth until it's empty, and an empty one isn't") {
	Bar bar;
	bar.Glass().MoveTexture(-0.2f);
	SceneObject& mouth = *bar["Ann"].Object().Find("Parts/Head/MouthEat");
	bar.Hold("Glass", mouth.Position().XY());
	bar.world.Run(1);
	auto& face = *bar.The<FblCharacter>("Ann").View()->m_animationBehaviour->m_animator;
	CHECK(face.ClipName() == "AnimationMouthEat");
	bar.world.Run(3);
	CHECK(bar.Glass().IsEmpty());
	CHECK(face.ClipName() != "AnimationMouthEat");
	CHECK_FALSE(bar.Glass().SetDrink(true));
}
