// What happens on faces: shaving, lipstick, cream, masks and glasses; and the bottles that spray in the hand.

#include "engine/particles.h"
#include "props/kitchen/drinkable.h"
#include "roleplay/characters/character.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

std::string Salon(const std::string& name, const std::string& at, const std::string& more = "") {
	return R"(, { "name": ")" + name + R"(", "like": "Prefabs/Objects/Salon/)" + name + R"(", "at": )" + at + more +
		" }";
}

struct Salonful : RoomTest::Room {
	explicit Salonful(const std::string& things)
		: Room(R"(
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] },
			{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [5, -2.5] },
			{ "name": "Dog", "like": "Prefabs/Objects/Home/Dog", "at": [10, -3] })" +
			  things) {}

	CharacterComponent& Look(const std::string& who, const std::string& slot) {
		return *(*this)[who].GetFblComponent<FblCharacter>()->View()->FindCharacterComponentBySaveID(slot);
	}
	SpriteRenderer& Picture(const std::string& path) {
		SceneObject* at = world.Find(path);
		REQUIRE_MESSAGE((at && at->Get<SpriteRenderer>()), path);
		return *at->Get<SpriteRenderer>();
	}
	std::string Colour(const std::string& path) { return ColorExt::ColorToHex(Picture(path).color); }
	// Holds a thing there, with its own middle.
	void Hold(const std::string& thing, const std::string& at) {
		Take(thing);
		Move(at);
		Release();
		world.Run(0.6f);
	}
	void Move(const std::string& at) {
		SceneObject* place = world.Find(at);
		REQUIRE_MESSAGE(place, at);
		Carry(place->Position().XY());
	}
	using Room::Move;
};

} // namespace

TEST_CASE("a razor takes off foam and beard, but no dry beard") {
	Salonful room(Salon("Razor", "[-3, -3]") + Salon("ShavingBrush", "[-5, -3]"));
	const std::string chin = "Ann/Parts/Head/ShavingCreamPart";
	CharacterComponent& beard = room.Look("Ann", "beard");
	beard.ChangeType(3, true);
	float& foam = room.Picture(chin + "/Foam").color.a;
	room.Hold("Razor", chin);
	CHECK(beard.IsShowing());
	room.Hold("ShavingBrush", chin);
	CHECK(foam == 1);
	room.Hold("Razor", chin);
	CHECK(foam == 0);
	CHECK_FALSE(beard.IsShowing());
	CHECK(beard.TypeIndex() == 0);
}

TEST_CASE("a lipstick colours the lips, whatever they were like") {
	Salonful room(Salon("Lipstick", "[-3, -3]"));
	CharacterComponent& mouth = room.Look("Tim", "mouth");
	mouth.ChangeType(3, true);
	room.Hold("Lipstick", "Tim/Parts/Head/Mouth");
	CHECK(mouth.TypeIndex() == 1);
	CHECK(
		ToColor32(room.Picture("Tim/Parts/Head/Mouth/default/mouth-default-lips").color) == Color32{242, 92, 75, 255});
}

TEST_CASE("a brush carries the cream of one bowl to one mask") {
	Salonful room(Salon("MaskBrush", "[-3, -3]") + Salon("CreamMask", "[-6, -3]") + Salon("MaskBowl", "[-9, -3]") +
		R"(, { "name": "RoseBowl", "like": "Prefabs/Objects/Salon/MaskBowl", "at": [-12, -3],
			"Liquid": { "color": "#fa95a4" } })" +
		Salon("LotionBottle", "[-15, -3]", R"(, "Liquid": { "color": "#5bb1e8" })"));
	const std::string tip = "MaskBrush/Parts/Cream", mask = "CreamMask/Parts/Picture", white = "FFFFFFFF";
	auto& bowl = *room["MaskBowl"].GetFblComponent<FblDrinkable>();
	auto& roseBowl = *room["RoseBowl"].GetFblComponent<FblDrinkable>();

	room.Take("MaskBrush");
	room.Move("CreamMask");
	CHECK(room.Colour(mask) == white); // the brush is clean
	room.Move("MaskBowl/MaskerBowlBrushPart");
	CHECK(room.Colour(tip) == "8CC152FF");
	CHECK(bowl.IsEmpty());
	room.Move("RoseBowl/MaskerBowlBrushPart");
	CHECK(room.Colour(tip) == "FA95A4FF");
	CHECK(roseBowl.IsEmpty());
	room.Move("CreamMask");
	CHECK(room.Colour(mask) == "FA95A4FF");
	CHECK(room.Colour(tip) == white);
	room.Move("RoseBowl/MaskerBowlBrushPart");
	CHECK(room.Colour(tip) == white); // nothing is left in there
	room.Release();
	room.world.Run(1);
	CHECK(room["MaskBrush"].Object().Parent()->name == "MaskerBowlBrushPart"); // it stands in the bowl

	room.Take("LotionBottle");
	room.Move("MaskBowl/DrinkPlaceColliderPart");
	room.world.Run(3);
	CHECK(bowl.IsFull());
	CHECK(bowl.TextureColor() == Color32{91, 177, 232, 255});
	CHECK(bowl.m_texture->sprite->name == "mask-bowl-cream");
	room.Release();
}

TEST_CASE("a mask fits whoever gets it") {
	Salonful room(Salon("MaskPanda", "[-3, -3]"));
	SceneObject& mask = room["MaskPanda"].Object();
	const struct {
		const char *place, *sound;
		float scale;
	} wearers[] = {{"Ann/Parts/Head/FaceMaskPlace", "giggle", 0.9f},
		{"Tim/Parts/Head/FaceMaskPlace", "giggle_kid", 0.84f}, {"Dog/Parts/FaceMaskPlace", "boing", 0.75f}};
	for (auto& [place, sound, scale] : wearers) {
		room.Take("MaskPanda");
		room.Move(place);
		room.Release();
		room.world.Run(1);
		CHECK_MESSAGE(room.Sounds().find(sound) != std::string::npos, place);
		CHECK(mask.Parent() == room.world.Find(place));
		CHECK_MESSAGE(mask.LocalScale().x == doctest::Approx(scale), place);
	}
	room.Drop("MaskPanda", {-3, -2});
	CHECK(mask.LocalScale().x == doctest::Approx(1));
}

TEST_CASE("glasses are open while they sit on the eyes") {
	Salonful room(Salon("GlassesStar", "[-3, -3]"));
	SpriteRenderer& picture = room.Picture("GlassesStar/Parts/Picture");
	for (const char* eyes : {"Tim/Parts/Head/EyeGlassPlace", "Dog/Parts/EyeGlassPlace"}) {
		room.Hold("GlassesStar", eyes);
		CHECK_MESSAGE(picture.sprite->name == "glasses-star-worn", eyes);
	}
	room.Drop("GlassesStar", {-3, -2});
	CHECK(picture.sprite->name == "glasses-star");
}

TEST_CASE("bottles spray for as long as they are in the hand") {
	Salonful room(Salon("PerfumeMoon", "[-3, -3]") + Salon("BubbleSpray", "[-6, -3]"));
	for (auto& [bottle, particles] : {std::pair{"PerfumeMoon", "Scent"}, std::pair{"BubbleSpray", "Bubbles"}}) {
		auto& cloud = *room[bottle].Object().Find(std::string("Parts/") + particles)->Get<ParticleSystem>();
		CHECK_FALSE(cloud.IsPlaying());
		room.Take(bottle);
		room.world.Run(0.3f);
		CHECK(cloud.IsPlaying());
		room.Release();
		room.world.Run(0.1f);
		CHECK_FALSE(cloud.IsPlaying());
	}
}

TEST_CASE("a mask keeps its colour, and who wears it; glasses stay open") {
	Salonful room("");
	room.Enter("salon");
	room.child.Drag("hmsMaskBrush", "640,300"); // out of the bowl that it stood in
	CHECK(room.Colour("hmsMaskBrush/Parts/Cream") == "FA95A4FF");
	room.child.Drag("hmsMaskBrush", "hmsCreamMask", PlayScript::End::OwnMiddle);
	std::string colour = room.Colour("hmsCreamMask/Parts/Picture");
	CHECK(colour != "FFFFFFFF");
	const std::string face = "hmsPoodleDog/Parts/";
	room.child.Drag("hmsCreamMask", face + "FaceMaskPlace", PlayScript::End::OwnMiddle);
	room.child.Drag("hmsGlassesStar", face + "EyeGlassPlace", PlayScript::End::OwnMiddle);
	room.world.Run(1);

	room.Leave();
	room.Enter("salon");
	CHECK(room.Colour("hmsCreamMask/Parts/Picture") == colour);
	CHECK(room["hmsCreamMask"].Object().Parent()->name == "FaceMaskPlace");
	CHECK(room["hmsCreamMask"].Object().LocalScale().x == doctest::Approx(0.75f));
	CHECK(room.Picture("hmsGlassesStar/Parts/Picture").sprite->name == "glasses-star-worn");
}
