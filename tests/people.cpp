// People: what they hold, eat and wear, where they sit and sleep, and what is left of it on the next visit.

#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/ground/surroundings.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/hand/user_input_controller.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>
#include <map>

using namespace Kestrane;
using namespace Kestrane::Fablion;

namespace {

struct PeopleRoom : RoomTest::Room {
	PeopleRoom()
		: Room(R"(
			{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] },
			{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [5, -2.5] },
			{ "name": "Ball", "at": [-6, -3], "Movable": { "size": [0.8, 0.8], "type": ["Toy"] } },
			{ "name": "Cap", "like": "Prefabs/Objects/Wardrobe/Hat1", "at": [-2.5, -3] },
			{ "name": "Crown", "like": "Prefabs/Objects/Wardrobe/Hat14", "at": [2.5, -3] },
			{ "name": "Bun", "at": [-4, -3], "Movable": { "size": [0.8, 0.6], "type": ["Food"] } },
			{ "name": "Chair", "at": [10, -3], "Fixture": { "size": [2, 2] },
			  "Places": { "parts": [{ "name": "ChairPlaceColliderPart", "size": [1.6, 1.6] }] } },
			{ "name": "Horse", "at": [-10, -3], "Movable": { "size": [6, 2], "type": ["Holdable"] },
			  "Surfaces": { "parts": [{ "name": "Back", "at": [0, 0.9], "size": [5.8, 0.1] }] },
			  "Places": { "parts": [{ "name": "ChairPlaceColliderPart", "at": [2, 0], "size": [1.6, 3.6] }] } },
			{ "name": "Bin", "at": [-15, -3], "Fixture": { "size": [1, 1] },
			  "Places": { "parts": [{ "name": "GarbageColliderPart" }] } },
			{ "name": "Bed", "at": [15, -3], "Fixture": { "size": [4, 1.6] },
			  "Places": { "parts": [{ "name": "BedHorLeftPlaceColliderPart", "size": [3, 1.4] }] } })") {}
	FblCharacter& Person(const std::string& name) { return *(*this)[name].GetFblComponent<FblCharacter>(); }
	std::string Face(const std::string& name) {
		return Person(name).View()->m_animationBehaviour->m_animator->ClipName();
	}
};

} // namespace

TEST_CASE("a mouth opens for food, and chews it") {
	PeopleRoom room;
	SceneObject& mouth = *room["Tim"].Object().Find("Parts/Head/MouthEat");
	room.Take("Bun");
	room.Carry(mouth.Position().XY());
	room.world.Run(0.3f);
	CHECK(room.Face("Tim") == "AnimationMouthEat");
	room.Release();
	room.world.Run(0.8f);
	CHECK(room.Face("Tim") == "AnimationEating");
	room.world.Run(1.5f);
	CHECK(room.Face("Tim") == "AnimationHappy");
	CHECK(room["Bun"].Trashed);
}

TEST_CASE("the finger tells whether a toy goes onto the head or into a hand") {
	const struct {
		const char* who;
		Vector2 finger; // from the figure's middle
		const char* place;
	} cases[] = {{"Tim", {0, 1.2f}, "HatPlace"}, {"Tim", {0, 0.7f}, "HatPlace"},
		{"Tim", {0.6f, -0.7f}, "HandRightCollider"}, {"Tim", {-0.1f, 0}, "HandLeftCollider"},
		{"Ann", {0, 1.5f}, "HatPlace"}, {"Ann", {-0.1f, 0.5f}, "HandLeftCollider"}};
	for (auto& [who, finger, place] : cases) {
		PeopleRoom room;
		room.Take("Ball");
		Vector2 to = room[who].Object().Position().XY() + finger;
		room.View().SetPos({to.x, 0, room.View().Pos3().z});
		for (int i = 0; i < 40; i++) room.Move((room.OnScreen(to) - room.finger) * 0.3f);
		room.Release();
		room.world.Run(0.5f);
		CHECK_MESSAGE(room["Ball"].Object().Parent()->name == place, who, " ", finger.x, ", ", finger.y);
	}
}

TEST_CASE("a toy in the hand goes to bed, too, and doesn't hang out of it") {
	PeopleRoom room;
	room.child.Drag("Ball", "Ann/Parts/ArmLeftGroup/HandLeft");
	room.world.Run(0.5f);
	room.child.Drag("Ann", "BedHorLeftPlaceColliderPart", PlayScript::End::OwnMiddle);
	room.world.Run(1);
	CHECK(room["Ball"].Object().Parent()->name == "HandLeftCollider");
	CHECK(std::fabs(room["Ball"].RootTransform().Y() - room["Bed"].RootTransform().Y()) < 0.8f);
	CHECK(std::fabs(std::remainder(room["Ball"].Object().Angle() - 90, 180)) < 1); // along with who sleeps
}

TEST_CASE("what happens near by moves people, whatever it lies on") {
	PeopleRoom room;
	CharacterAnimationBehaviour& ann = *room.Person("Ann").View()->m_animationBehaviour;
	room.Drop("Ann", {-3, -2});
	room.Drop("Cap", {1, -3});
	room.Send("Cap", "ev_emotion_sad"); // from their own floor
	CHECK((room.Face("Ann") == "AnimationSad" && room.Face("Tim") == "AnimationSad"));
	room.Send("Chair", "ev_emotion_angry"); // from elsewhere; too far for Ann
	CHECK((room.Face("Ann") == "AnimationSad" && room.Face("Tim") == "AnimationAngry"));
	room.child.Tap("Ann"); // tickles
	room.world.Run(1.5f);
	CHECK((room.Face("Ann") == "AnimationHappy" && room.Face("Tim") == "AnimationAngry"));

	room.Send("Cap", "ev_emotion_scared");
	CHECK(ann.Emotion() == CharacterEmotion::Scared);
	room.world.Run(4.5f);
	CHECK(ann.Emotion() == CharacterEmotion::Default); // what is saved
	CHECK(room.Face("Ann") != "AnimationScared");

	room.Send("Ball", "ev_fall_asleep");
	CHECK(ann.IsSleeping());
	room.Send("Cap", "ev_emotion_scared");
	CHECK(ann.Emotion() == CharacterEmotion::Default);
	room.Send("Ball", "ev_wake_up");
	CHECK_FALSE(ann.IsSleeping());
}

TEST_CASE("an arm comes up for what the hand holds, and hangs again without it") {
	PeopleRoom room;
	SceneObject& arm = *room["Ann"].Object().Find("Parts/ArmLeftGroup");
	SceneObject& hand = *arm.Find("HandLeft/HandLeftCollider");
	float atRest = arm.LocalAngle();
	room.Drop("Ball", hand.Position().XY());
	CHECK(room["Ball"].Object().Parent() == &hand);
	CHECK(arm.LocalAngle() == doctest::Approx(360 - 53));
	CHECK(std::fabs(std::remainder(room["Ball"].Object().Angle(), 360)) < 1);
	room.Drop("Ball", {-8, 0});
	CHECK(arm.LocalAngle() == doctest::Approx(atRest));
}

TEST_CASE("what is wide reaches outwards from either hand, and the fist is taken for it") {
	RoomTest::Room room(R"({ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [0, -2] },
		{ "name": "Board", "at": [-6, -3], "Movable": { "size": [3, 1.5], "type": ["Toy"] } },
		{ "name": "Marble", "at": [6, -3], "Movable": { "size": [0.3, 0.3], "type": ["Toy"] } })");
	for (const char* arm : {"Tim/Parts/ArmLeftGroup/HandLeft", "Tim/Parts/ArmRightGroup/HandRight"}) {
		CAPTURE(arm);
		room.child.Drag("Board", arm);
		room.world.Run(0.5f);
		CHECK(room["Board"].Object().IsBelow(room["Tim"].Object()));
		Vector2 face = room["Tim"].Object().Find("Parts/Head/MouthEat")->Position().XY();
		CHECK(std::fabs(room["Board"].RootTransform().X() - face.x) > 1.7f);
		room.Drop("Board", {-6, -3});
	}
	SceneObject& fist = *room["Tim"].Object().Find("Parts/ArmLeftGroup/HandLeft");
	auto touched = [&] {
		Collider2D* area = room.Game().GetUserInputController().TouchedAt(fist.PointToWorld({-0.05f, -0.1f}));
		return area->Object().GetAbove<FblObject>();
	};
	CHECK(touched() == &room["Tim"]);
	room.Drop("Marble", fist.Find("HandLeftCollider")->Position().XY() + Vector2{0, 0.3f}); // just above the palm
	room.world.Run(0.5f);
	CHECK(touched() == &room["Marble"]);
}

TEST_CASE("whoever sits down has the face free, and hides nothing: what is in the way hops off the seat") {
	for (const char* order : {"1", "3"}) { // behind what is on the seat, and in front of it
		CAPTURE(order);
		RoomTest::Room room(R"({ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [-3, -2] },
			{ "name": "Box", "at": [-8, -3], "Movable": { "size": [1, 2], "type": ["Toy"] } },
			{ "name": "Comb", "at": [-6, -3], "Movable": { "size": [0.5, 0.8], "type": ["Toy"], "touches": ["MouthEat"] } },
			{ "name": "Sofa", "at": [4, -3], "Fixture": { "size": [6, 1.6] },
			  "Places": { "parts": [{ "name": "ChairPlaceColliderPart", "size": [1.6, 3], "order": )" +
			std::string(order) + R"( }] },
			  "Surfaces": { "parts": [{ "name": "Seat", "size": [5.6, 0.1], "order": 2 }] } })");
		room.Drop("Box", {4, 0});
		room.Drop("Tim", {4, -1});
		room.world.Run(1);
		CHECK(room.On("ChairPlaceColliderPart") == RoomTest::List{"Tim"});
		CHECK(std::fabs(room["Box"].RootTransform().X() - 4) > 0.9f);
		room.Drop("Comb", {4, -2.4f}); // right before him, and it's a tool for him
		room.world.Run(1);
		Collider2D* touched = room.Game().GetUserInputController().TouchedAt(room["Comb"].RootTransform().Pos());
		CHECK(touched->Object().IsBelow(room["Comb"].Object()));
	}
}

TEST_CASE("who makes room in a crowd hides toys rather than a face") {
	std::string others;
	for (int i = 0; i < 26; i++) { // people to the left, toys to the right
		std::string at = R"(", "at": [)" + std::to_string(-18.5 + 1.4 * i);
		others += R"({ "name": "Other)" + std::to_string(i) + at +
			(i < 15 ? R"(, -2], "like": "Prefabs/Objects/People/Adult" },)"
					: R"(, -4], "Movable": { "size": [0.6, 0.6], "type": ["Toy"] } },)");
	}
	RoomTest::Room room(others + R"({ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [-6, -2] },
		{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-6.2, -2.5] })");
	GiveWay(room["Ann"], room["Tim"]);
	room.world.Run(2);
	for (int i = 0; i < 15; i++) CHECK(!HidesFaceOf(room["Ann"], room["Other" + std::to_string(i)]));
}

TEST_CASE("people sit down on a swing for one where a toy lies, but not on each other") {
	RoomTest::Room room(R"({ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [-3, -2] },
		{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-6, -2] },
		{ "name": "Ball", "at": [-9, -3], "Movable": { "size": [0.6, 0.6], "type": ["Toy"] } },
		{ "name": "Swing", "at": [4, -3], "Fixture": { "size": [2, 1.6] }, "Places": { "parts": [
			{ "name": "ChairPlaceColliderPartForAll", "size": [1.6, 3], "m_maxFblObjectChild": 1 }] } })");
	for (const char* next : {"Ball", "Tim", "Ann"}) {
		room.Drop(next, {4, -1.5f});
		room.world.Run(1);
		bool isLast = next == std::string("Ann");
		CHECK(room.On("ChairPlaceColliderPartForAll") == RoomTest::List{isLast ? "Tim" : next});
	}
}

TEST_CASE("whoever stands up stays up when a hand lets something go") {
	PeopleRoom room;
	FblCharacterGameController& body = room.Person("Ann").CharacterController();
	SceneObject& leg = *room["Ann"].Object().Find("Parts/LegLeft");
	float atRest = leg.LocalAngle();
	body.SitPose();
	body.StandUp();
	body.SetHoldItem(true, "HandLeftCollider");
	body.SetHoldItem(false, "HandLeftCollider");
	CHECK(leg.LocalAngle() == doctest::Approx(atRest));
}

TEST_CASE("a seat says itself what is heard there, and whether the hands are free") {
	const struct {
		const char *name, *seat, *sound;
		bool isHandFree;
	} cases[] = {{"FishCart", "", "", true}, {"Throne", R"(, "FblSeat": { "m_sound": "toilet" })", "toilet", true},
		{"Gondola", R"(, "FblSeat": { "m_takesHands": true })", "", false}};
	for (auto& [name, seat, sound, isHandFree] : cases) {
		CAPTURE(name);
		RoomTest::Room room(R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] }, { "name": ")" +
			std::string(name) + R"(", "at": [6, -3], "Fixture": { "size": [2, 2] }, "Places": { "parts": [
				{ "name": "ChairPlaceColliderPart", "size": [1.6, 1.6] }] })" +
			seat + "}");
		room.Drop("Ann", {6, -1.5f});
		std::string heard = room.Sounds();
		CHECK((heard.find("toilet") != std::string::npos) == (std::string(sound) == "toilet"));
		CHECK(heard.find("enter_car") == std::string::npos);
		CHECK(room["Ann"].GetFblComponent<FblPlaceCollider>()->IsAccessible() == isHandFree);
	}
}

TEST_CASE("people sit on chairs and sleep in beds until they are taken away") {
	PeopleRoom room;
	FblCharacter& ann = room.Person("Ann");
	room.Drop("Ann", {10, -1.5f});
	CHECK(ann.CharacterController().Activity() == CharacterActivity::Sit);
	SceneObject& leg = *room["Ann"].Object().Find("Parts/LegLeft");
	room.world.Run(1);
	room.Drop("Ann", {0, 0});
	room.world.Run(1);
	CHECK(std::fabs(std::remainder(leg.LocalAngle(), 360)) < 2);
	room.Drop("Ann", {15, -2});
	CHECK(ann.CharacterController().Activity() == CharacterActivity::Sleep);
	CHECK(ann.View()->m_animationBehaviour->IsSleeping());
	room.Drop("Ann", {0, 0});
	CHECK(ann.CharacterController().Activity() == CharacterActivity::Nothing);
	CHECK_FALSE(ann.View()->m_animationBehaviour->IsSleeping());
	room.world.Run(1);
	CHECK(std::fabs(std::remainder(leg.LocalAngle(), 360)) < 2);

	room.Drop("Ann", {10, -1.5f});
	CHECK(std::fabs(std::remainder(leg.LocalAngle(), 360)) > 20);
	room.Drop("Ann", {0, 0}); // straight from the chair
	room.world.Run(1);
	CHECK(std::fabs(std::remainder(leg.LocalAngle(), 360)) < 2);
}

TEST_CASE("whoever sleeps in a bed has the face free, the skirt under the blanket, and their baby on it") {
	const char* beds[] = {"Home/BigBed", "Home/SmallBed", "Playroom/SmallBed", "Clinic/GiraffeBed", "Witch/CobwebBed"};
	for (std::string bed : beds)
		for (std::string who : {"Adult", "Child"}) {
			CAPTURE(bed);
			CAPTURE(who);
			const std::string like = R"(", "like": "Prefabs/Objects/)";
			RoomTest::Room room(R"({ "name": "Bed)" + like + bed + R"(", "at": [0, -1] }, { "name": "Ann)" + like +
				"People/" + who + R"(", "at": [8, -2] },
				{ "name": "Baby)" +
				like + R"(Clinic/Baby", "at": [6, -2] },
				{ "name": "Toy", "at": [-8, -2], "Movable": { "size": [0.8, 0.8] } })");
			room.child.Drag("Baby", "Ann/Parts/ArmLeftGroup/HandLeft/HandLeftCollider", PlayScript::End::OwnMiddle);
			room.world.Run(0.5f);
			REQUIRE(room.On("HandLeftCollider") == RoomTest::List{"Baby"});
			room.child.Drag("Ann", "Bed/BedHorLeftPlaceColliderPart", PlayScript::End::OwnMiddle);
			room.world.Run(1);
			REQUIRE(room.On("BedHorLeftPlaceColliderPart") == RoomTest::List{"Ann"});
			auto seenAt = [&](const std::string& part, Vector2 beside = {}) { // what a finger gets there
				Vector2 at = room["Ann"].Object().Find("Parts/" + part)->Position().XY() + beside;
				Collider2D* touched = PlayScript::touchedAt(at);
				return touched ? touched->Object().GetAbove<FblObject>()->Object().name : "";
			};
			CHECK(seenAt("Head/MouthEat") == "Ann");
			CHECK(seenAt("Head/EyeGlassPlace") == "Ann");
			CHECK(PlayScript::touchedAt(room["Baby"].Object().Position().XY())->Object().GetAbove<FblObject>() ==
				&room["Baby"]);
			CHECK(room["Baby"].Parenting().Parent() == &room["Bed"]);
			room.Drop("Baby", {6, -2});
			room.Drop("Toy", room["Ann"].Object().Find("Parts/Head/EyeGlassPlace")->Position().XY());
			CHECK(seenAt("Head/EyeGlassPlace") == "Ann");
			if (who == "Adult") CHECK(seenAt("Hips", {0.3f, 0.75f}) == "Bed"); // a skirt is that wide
		}
}

TEST_CASE("another object may show a piece of somebody's look") {
	RoomTest::Room room(
		R"({ "name": "Hair", "CharacterComponent": { "m_folderPath": "adult/hair", "m_units": ["Fringe"] },
		"children": [{ "name": "Picture", "SpriteRenderer": {} },
			{ "name": "Fringe", "CharacterComponentUnit": { "m_filenameSuffix": "front", "m_spriteRenderer": "Picture" } }] })");
	auto& hair = *room.world.Find("Hair");
	hair.Get<CharacterComponent>()->ChangeType(3, false);
	CHECK(hair.GetBelow<SpriteRenderer>()->sprite);
}

TEST_CASE("two sleep in the big bed, and both are seen") {
	RoomTest::Room room(R"({ "name": "Bed", "like": "Prefabs/Objects/Home/BigBed", "at": [0, -1] },
		{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [8, -2] },
		{ "name": "Tom", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] })");
	for (const char* who : {"Ann", "Tom"}) {
		room.child.Drag(who, "Bed");
		room.world.Run(1);
	}
	for (const char* who : {"Ann", "Tom"}) {
		CAPTURE(who);
		CHECK(room[who].GetFblComponent<FblCharacter>()->CharacterController().Activity() == CharacterActivity::Sleep);
		Collider2D* touched =
			PlayScript::touchedAt(room[who].Object().Find("Parts/Head/EyeGlassPlace")->Position().XY());
		CHECK(touched->Object().GetAbove<FblObject>() == &room[who]);
	}
}

TEST_CASE("whoever takes a costume off stands there, and doesn't vanish when the stands change") {
	RoomTest::Room room(R"(
		{ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [-8, -2] },
		{ "name": "RightStand", "like": "Prefabs/Objects/Gym/RightStand", "at": [0, -1] },
		{ "name": "Board", "like": "Prefabs/Objects/Gym/CostumeBoard", "at": [8, 3],
		  "FblCostumeDisplay": { "m_costumePools": ["RightStand"] } })");
	room["Ann"].GetFblComponent<FblCharacter>()->View()->m_specialCostumeHandler->ChangeType(5);
	room.child.Drag("Ann", "RightE/SpecialSuitPlace");
	room.world.Run(2);
	CHECK(room["Ann"].Object().Parent()->name == "FloorSurface");
	float x = room["Ann"].Object().Position().x;
	CHECK(std::abs(x - room.world.Find("RightE/SpecialSuitPlace")->Position().x) < 0.1f);
	room.child.Tap("Board/Next");
	room.world.Run(2);
	CHECK(room["Ann"].Object().IsActive());
}

TEST_CASE("whoever is pulled out of bed by a foot hangs from it") {
	PeopleRoom room;
	room.Drop("Ann", {15, -2});
	SceneObject& foot = *room["Ann"].Object().Find("Parts/LegLeft/FootLeft");
	Vector2 finger = room.OnScreen(foot.Position().XY());
	room.world.touches.Press(finger);
	room.world.Step();
	for (int i = 0; i < 60; i++) {
		room.world.touches.Move(finger += {-2, -3});
		room.world.Step();
	}
	CHECK(std::fabs(std::remainder(room["Ann"].Parts().Trans()->LocalAngle(), 360)) < 1); // upright again
	CHECK(Distance(room.OnScreen(foot.Position().XY()), finger) < 40);
	room.world.touches.Release(finger);
}

TEST_CASE("clothes lie in a heap where they are dropped, hang from hands and pegs, and stick out of what holds them") {
	RoomTest::Room room("");
	room.Enter("preschool1");
	SpriteRenderer& scarf = *room["ps1Scarf"].Object().Find("Parts/Picture")->Get<SpriteRenderer>();
	CHECK(scarf.sprite->name == "scarf");
	auto shownAt = [&](const char* where, PlayScript::End end = PlayScript::End::Finger) {
		room.child.Drag("ps1Scarf", where, end);
		room.world.Run(1);
		return scarf.sprite->name;
	};
	CHECK(shownAt("330,520") == "scarf-lying");
	CHECK(shownAt("Peg3/HookPlace", PlayScript::End::OwnMiddle) == "scarf");
	CHECK(shownAt("ps1PictureMachine/ChestPlaceRight") == "scarf-lying"); // on its top
	CHECK(shownAt("ps1MagicHat") == "scarf");
	CHECK(shownAt("ps1Basket/InsideSurfaceCol") == "scarf");
}

TEST_CASE("a coat that was left in a heap lies on the ground when it's put elsewhere the next day") {
	RoomTest::Room room("");
	room.Enter("preschool1");
	auto drop = [&](const char* where) {
		room.child.Drag("ps1Raincoat", where);
		room.world.Run(2);
		return room["ps1Raincoat"].Object().Position().y;
	};
	drop("920,600");
	float ground = drop("970,600");
	room.Leave();
	room.Enter("preschool1");
	CHECK(drop("920,600") == doctest::Approx(ground));
}

TEST_CASE("a towel lies in a heap on somebody's head, too, but not behind them") {
	RoomTest::Room room(R"({ "name": "Towel", "like": "Prefabs/Objects/Home/Towel", "at": [-6, 0] },
		{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [4, -2] })");
	SpriteRenderer& towel = *room["Towel"].Object().Find("Parts/Picture")->Get<SpriteRenderer>();
	room.child.Drag("Tim", "640,620");
	room.world.Run(1);
	room.child.Drag("Towel", "640,460");
	room.world.Run(2);
	CHECK(towel.sprite->name == "towel-sun-lying");
	CHECK(room["Towel"].WorldBottomPos().y < room["Tim"].WorldBottomPos().y);
	room.child.Drag("Towel", "Tim/Parts/Head/HatPlace");
	room.world.Run(1);
	CHECK(room.On("HatPlace") == RoomTest::List{"Towel"});
	CHECK(towel.sprite->name == "towel-sun-lying");
}

TEST_CASE("nobody is thrown away with the seat they sit on") {
	PeopleRoom room;
	FblCharacter& tim = room.Person("Tim");
	room.Drop("Tim", room["Horse"].Object().Position().XY() + Vector2{2, 0});
	REQUIRE(tim.CharacterController().Activity() == CharacterActivity::Sit);
	room.Drop("Horse", room["Bin"].Object().Position().XY());
	room.world.Run(2);
	CHECK(room["Horse"].Trashed);
	CHECK(tim.Object().Parent()->name == "FloorSurface");
	CHECK(tim.CharacterController().Activity() == CharacterActivity::Nothing);
}

namespace {

// Twenty guests in the panel, which is open.
struct CrowdedRoom : RoomTest::Room {
	CrowdedRoom() : Room(Crowd()) {
		panel.Show(true, false);
		panel.AddChar(Guest(1));
		for (int i = 20; i > 1; i--) panel.AddChar(Guest(i)); // each goes in behind the first
		world.Run(0.3f);
	}
	static std::string Crowd() {
		std::string crowd;
		for (int i = 1; i <= 20; i++)
			crowd += (i > 1 ? ", " : "") + ("{ \"name\": \"Guest" + std::to_string(i)) +
				R"(", "at": [0, -2.5], "like": "Prefabs/Objects/People/Adult" })";
		return crowd;
	}
	FblCharacter& Guest(int i) { return *(*this)["Guest" + std::to_string(i)].GetFblComponent<FblCharacter>(); }
	int Place(int i) { // in the list; -1: not there
		auto all = panel.Characters();
		auto at = std::ranges::find(all, &Guest(i));
		return at == all.end() ? -1 : int(at - all.begin());
	}
	void Pull(int i, const std::string& to) {
		child.Drag(Guest(i).Object().Parent()->Path(), to);
		world.Run(1);
	}
	CharacterPanelUI& panel = *Game().CharacterPanel();
};

} // namespace

TEST_CASE("a new hat takes the place of the old one") {
	PeopleRoom room;
	SceneObject& head = *room["Ann"].Object().Find("Parts/Head/HatPlace");
	for (const char* hat : {"Cap", "Crown"}) {
		room.Drop(hat, head.Position().XY());
		room.world.Run(1);
		CHECK(room[hat].Object().Parent() == &head);
	}
	CHECK(room["Cap"].Object().Parent()->name == "FloorSurface");
}

TEST_CASE("a pirate's own hat is gone as long as another one is worn") {
	PeopleRoom room;
	SceneObject& head = *room["Ann"].Object().Find("Parts/Head");
	auto& own = *head.FindChild("costume-hat")->Get<SpriteRenderer>();
	room.Person("Ann").View()->m_specialCostumeHandler->ChangeType(3);
	for (bool isWorn : {true, false}) {
		room.Drop("Cap", isWorn ? head.FindChild("HatPlace")->Position().XY() : Vector2{-3, -3});
		room.world.Run(1);
		CHECK((own.sprite && own.IsEnabled() != isWorn));
	}
}

TEST_CASE("people are pulled out of the panel, and put back beside whom they are dropped on") {
	CrowdedRoom room;
	FblObject& guest = room["Guest3"];
	room.Pull(3, "500,400");
	CHECK(room.Place(3) == -1);
	CHECK_FALSE(guest.IsInCharPanel);
	CHECK(guest.Object().Parent()->name == "FloorSurface");
	CHECK(guest.Object().Scale().x == doctest::Approx(1));
	CHECK((room.Place(2) == 1 && room.Place(4) == 2 && room.Place(20) == 18)); // nobody leaves a gap

	room.Guest(3).CharacterController().SleepHorinzontalPose(true);
	room.child.Drag("Guest3", "Guest6", PlayScript::End::OwnMiddle);
	room.world.Run(0.5f);
	CHECK((room.Place(6) == 4 && room.Place(3) == 5 && room.Place(7) == 6 && room.Place(20) == 19));
	CHECK(room.Guest(3).CharacterController().Activity() == CharacterActivity::Nothing);
	CHECK(guest.IsInCharPanel);
	CHECK(room.Guest(3).CurrentScene == "");

	room.Pull(1, "500,400");
	room.child.Drag("Guest1", room.panel.Characters()[7]->Object().Path()); // the last one in view
	room.world.Run(0.5f);
	CHECK(room.Place(1) == 8);
	CHECK(room.OnScreen(room.Guest(1).Object().Position().XY()).y > 0); // the list went down to it
}

TEST_CASE("nothing vanishes behind the panel or its button") {
	RoomTest::Room room(R"({ "name": "Ann", "like": "Prefabs/Objects/People/Adult", "at": [0, -2] },
		{ "name": "Tim", "like": "Prefabs/Objects/People/Child", "at": [5, -2.5] },
		{ "name": "Eve", "like": "Prefabs/Objects/People/Child", "at": [-3, -2.5] },
		{ "name": "Ball", "at": [-6, -3], "Movable": { "size": [0.8, 0.8], "type": ["Toy"] } },
		{ "name": "SeatBehindButton", "at": [9.8, 0], "Fixture": { "size": [2, 1.6] },
		  "Places": { "parts": [{ "name": "ChairPlaceColliderPart", "size": [1.6, 3] }] } })");
	CharacterPanelUI& panel = *room.Game().CharacterPanel();
	room.child.Drag("Ann", "PeopleButton");
	room.world.Run(0.5f);
	CHECK(room["Ann"].IsInCharPanel);
	CHECK(panel.IsShow());
	room.child.Drag("Eve", "ClosePanel");
	room.world.Run(0.5f);
	CHECK(room["Eve"].IsInCharPanel);
	room.child.Drag("Ball", "1100,500"); // it slides away
	CHECK_FALSE(panel.IsShow());
	room.world.Run(0.5f);
	CHECK(room.OnScreen(room["Ball"].Object().Position().XY()).x > 1000);
	room.child.Drag("Tim", "1232,450"); // below the button
	CHECK_FALSE(room["Tim"].IsInCharPanel);
}

TEST_CASE("the panel slides out of the picture whole, also beside a notch") {
	CrowdedRoom room;
	auto& tab = *room.world.Find("ClosePanel")->Get<RectTransform>();
	screenInsets = {0.07f, 0, 0.07f, 0};
	float left = 0; // when it was last seen
	for (room.panel.Show(false, true); room.panel.Object().IsActive(); room.world.Step())
		left = room.OnScreen(tab.WorldCorners()[0].XY()).x;
	screenInsets = {};
	CHECK(left > ScreenSize().x);
}

TEST_CASE("the panel scrolls, and shows only whom it has room for") {
	CrowdedRoom room;
	CHECK((room.Guest(1).Object().IsActive() && !room.Guest(20).Object().IsActive()));
	for (int i = 0; i < 3; i++) room.child.Drag("1070,600", "1070,60"), room.world.Run(1);
	CHECK((!room.Guest(1).Object().IsActive() && room.Guest(20).Object().IsActive()));
	CHECK(room.Place(20) == 19);

	for (int i = 20; i > 17; i--) room.Pull(i, "500,400"); // the finger lets go over a place that is gone
	CHECK(room.panel.Characters().size() == 17);
	CHECK(room.Guest(17).Object().IsActive()); // the list came down with its end
	room.child.Tap(room.Guest(17).Object().Parent()->Path());
	room.child.Drag("990,300", "500,300"); // from beside them all
	CHECK(room.panel.Characters().size() == 17);

	room.panel.AddChar(room.Guest(20)); // a machine sends them there, behind the first
	room.world.Run(0.5f);
	CHECK(room.Guest(20).Object().IsActive());
}

TEST_CASE("a finger at the very rim, where the panel ends, takes nobody out of it") {
	CrowdedRoom room;
	for (int i = 0; i < 2; i++) room.child.Drag("1070,600", "1070,500"), room.world.Run(1); // somebody at the rim
	for (const char* rim : {"1065,1", "1190,1", "1065,719", "1190,719"}) room.child.Drag(rim, "500,400");
	CHECK(room.panel.Characters().size() == 20);
	for (FblCharacter* guest : room.panel.Characters()) CHECK(guest->Owner()->IsInCharPanel);
	CHECK(room.On("FloorSurface").empty());

	room.panel.AddChar(room.Guest(5)); // who is there already
	CHECK(room.panel.Characters().size() == 20);
}

TEST_CASE("people look about, smile and yawn, each in their own time, but nobody yawns when the panel opens") {
	CrowdedRoom room;
	room.panel.Show(false, false);
	room.world.Run(30);
	room.panel.Show(true, false);
	std::map<std::string, int> most; // that did the same at once
	int here = 0;
	for (int i = 0; i < 1200; i++) {
		std::map<std::string, int> now;
		here = 0;
		for (FblCharacter* guest : room.panel.Characters())
			if (guest->Object().IsActive()) here++, now[guest->View()->m_animationBehaviour->m_animator->ClipName()]++;
		for (auto& [clip, count] : now) most[clip] = std::max(most[clip], count);
		if (i < 80) CHECK(now["Yawn"] == 0);
		room.world.Run(0.1f);
	}
	for (const char* clip : {"Glance", "Smile", "Yawn"})
		CHECK_MESSAGE((most[clip] > 0 && most[clip] < here), clip, " ", most[clip], " of ", here);
}

TEST_CASE("of twenty people in one heap, each can be taken") {
	CrowdedRoom room;
	room.Pull(1, "300,400");
	for (int i = 2; i <= 20; i++) room.Pull(i, "300,400");
	CHECK(room.panel.Characters().empty());
	room.panel.Show(false, false);
	for (int i = 20; i > 0; i--) { // the last one came to stand in front
		room.child.Drag("Guest" + std::to_string(i), "1000,400");
		room.world.Run(1);
	}
	for (int i = 1; i <= 20; i++) CHECK(room.Guest(i).Object().Position().x > 0);
}
