/*
 * Plays the clips of a small dog and checks where its tail and lids end up, which state the
 * animator is in, and which mistakes in a controller get reported. Each test builds its own dog,
 * sets parameters or asks for a state, and lets the world run before it reads the results. The dog
 * forgets old problems when it is built and demands that none are left when it goes, so a test
 * that causes some must forget them itself.
 */
#include "engine/animator.h"
#include "engine/draw.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/world.h"
#include <doctest/doctest.h>

namespace AnimatorTest {

// A dog with a tail and closed lids.
struct Dog {
	World world;
	SceneObject& object = CreateObject("Dog");
	SceneObject& tail = CreateObject("Tail", &object);
	SceneObject& lids = CreateObject("Lids", &object);
	Animator* animator;

	Dog() {
		ForgetProblems();
		lids.Add<SpriteRenderer>();
		lids.SetActive(false);
		tail.SetLocalAngle(350);
		// The first state, Happy, is where the dog begins. Wag takes two seconds, so its exit of 2
		// means four; Bark takes half a second at half speed, so one whole second.
		AddTextResource("Animators/Dog", R"({
			"parameters": [{ "name": "IsSleeping" }, { "name": "bark", "kind": "Trigger" },
				{ "name": "boredom", "kind": "Float", "value": 1 }],
			"clips": [
				{ "name": "Wag", "loops": true, "parts": [
					{ "part": "Tail", "angle": [[0, 0], [1, 40], [2, 0]], "isLinear": true }] },
				{ "name": "Bark", "length": 0.5, "parts": [{ "part": "Tail", "position": [[0, 0, 2]] }] },
				{ "name": "Sleep", "parts": [{ "part": "Lids", "active": [[0, 1]], "alpha": [[0, 0], [1, 1]] }] }
			],
			"states": [{ "name": "Happy", "clip": "Wag", "tag": "awake" }, { "name": "Bark", "speed": 0.5 },
				{ "name": "Sleep" }],
			"transitions": [
				{ "from": "Happy", "to": "Bark", "when": [{ "parameter": "bark" }] },
				{ "from": "Bark", "to": "Happy" },
				{ "to": "Sleep", "when": [{ "parameter": "IsSleeping" }], "blend": 0.5 },
				{ "from": "Sleep", "to": "Happy", "when": [{ "parameter": "IsSleeping", "isOn": false }] },
				{ "from": "Happy", "to": "Bark", "when": [{ "parameter": "boredom", "below": 0 }], "exit": 2 }
			] })");
		animator = &object.Add<Animator>();
		animator->controller = "Animators/Dog";
	}
	~Dog() { CHECK(Problems().empty()); }
};

} // namespace AnimatorTest
using namespace AnimatorTest;

TEST_CASE("a clip moves its parts, and what the next one doesn't mention comes to rest") {
	Dog dog;
	dog.world.Run(0.5f);
	CHECK(dog.tail.LocalAngle() == doctest::Approx(20));
	dog.world.Run(2);
	CHECK(dog.tail.LocalAngle() == doctest::Approx(20).epsilon(0.01));
	// 2.5 seconds into a clip of two make 1.25, so whole rounds are counted and not dropped.
	CHECK(dog.animator->Progress() == doctest::Approx(1.25));
	CHECK(dog.animator->ClipName() == "Wag");
	CHECK(dog.animator->StateTag() == "awake");
	dog.animator->Settle();
	CHECK(dog.tail.LocalAngle() == 350);

	// Must be on before Sleep is played: Sleep leads back to Happy when IsSleeping is off, so it
	// wouldn't last.
	dog.animator->SetBool("IsSleeping", true);
	dog.animator->Play("Sleep", 0.5f);
	dog.world.Step();
	CHECK(dog.lids.IsSelfActive());
	CHECK(dog.lids.Get<SpriteRenderer>()->color.a == doctest::Approx(0.5).epsilon(0.1));
	CHECK(dog.tail.LocalAngle() == 350);

	dog.animator->advancesByStep = false;
	dog.animator->SetBool("IsSleeping", false);
	dog.animator->Play("Happy", 0.5f);
	dog.world.Run(1);
	// The lids still show, as the world's steps no longer move the animator. Even an Advance of
	// zero seconds applies the new pose.
	CHECK(dog.lids.IsSelfActive());
	dog.animator->Advance(0);
	CHECK(!dog.lids.IsSelfActive());
	CHECK(dog.tail.LocalAngle() == doctest::Approx(40));
}

TEST_CASE("parameters lead from state to state") {
	Dog dog;
	auto& animator = *dog.animator;
	CHECK(animator.HasParameter("bark", ParameterKind::Trigger));
	CHECK(!animator.HasParameter("bark", ParameterKind::Bool));

	animator.SetTrigger("bark");
	dog.world.Step();
	CHECK(animator.StateName() == "Bark");
	CHECK(dog.tail.LocalPosition().y == 2);
	dog.world.Run(0.9f); // half a second at half speed
	CHECK(animator.StateName() == "Bark");
	dog.world.Run(0.2f);
	CHECK(animator.StateName() == "Happy");
	CHECK(!animator.GetBool("bark")); // used up

	animator.SetBool("IsSleeping", true);
	dog.world.Step();
	CHECK(animator.StateName() == "Sleep");
	CHECK(animator.IsInTransition());
	animator.SetBool("IsSleeping", false);
	dog.world.Run(0.4f);
	CHECK(animator.StateName() == "Sleep"); // it blends to the end first
	dog.world.Run(0.2f);
	CHECK(animator.StateName() == "Happy");

	// Happy began about 0.1 seconds ago, when the half-second blend was over. Another 3.5 make
	// 3.6, short of the four that two rounds take, and the next half second passes them.
	animator.SetFloat("boredom", -1);
	dog.world.Run(3.5f);
	CHECK(animator.StateName() == "Happy"); // only after its second round
	dog.world.Run(0.5f);
	CHECK(animator.StateName() == "Bark");
}

TEST_CASE("blending turns the short way") {
	Dog dog;
	dog.animator->SetBool("IsSleeping", true);
	dog.animator->Play("Sleep");
	dog.world.Step();
	dog.animator->SetBool("IsSleeping", false);
	REQUIRE(dog.tail.LocalAngle() == 350);
	dog.animator->CrossFadeSeconds("Happy", 1, 0.25f); // 10 degrees
	dog.animator->speed = 0;
	dog.world.Step();
	CHECK(dog.tail.LocalAngle() == doctest::Approx(350));
	dog.animator->speed = 1;
	// The clip starts 0.25 seconds in, at 10 degrees, and is at 30 after another 0.5. Half of the
	// blend is done by then. Turning the long way, from 350 down to 30, would give 190 here.
	dog.world.Run(0.5f);
	float angle = dog.tail.LocalAngle(); // half way from -10 to 30
	CHECK(angle == doctest::Approx(10).epsilon(0.1));
}

TEST_CASE("mistakes in a controller are named") {
	Dog dog;
	AddTextResource("Animators/Bad", R"({ "states": [{ "name": "A", "colour": 1 }],
		"transitions": [{ "to": "B", "when": [{ "parameter": "p" }] }] })");
	dog.animator->controller = "Animators/Bad";
	dog.animator->SetBool("q", true);
	dog.world.Step();
	CHECK(Problems().size() == 5); // colour, clip A, state B, parameters p and q
	ForgetProblems();
}
