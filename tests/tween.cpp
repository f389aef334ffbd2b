#include "engine/log.h"
#include "engine/resources.h"
#include "engine/world.h"
#include "game.h"
#include "tween/auto_tweens.h"
#include "tween/interpolation.h"
#include "tween/tween_components.h"
#include "unused/more_tweens.h"
#include <doctest/doctest.h>

using namespace Kestrane;

namespace TweenTest {

using Track = std::vector<float>;
constexpr float Quarter = 0.25f;
constexpr auto Transform = TargetType::Transform;

float X(const SceneObject& object) { return object.LocalPosition().x; }

// Where an object is after each quarter of a second, until its tween ends.
Track Follow(ITween& tween, float (*value)(const SceneObject&) = X, size_t most = 40) {
	Track track;
	tween.Play();
	for (bool isRunning = true; isRunning && track.size() < most;) {
		isRunning = tween.UpdateTween(Quarter);
		track.push_back(value(*tween.TweenObject()));
	}
	return track;
}

} // namespace TweenTest
using namespace TweenTest;

TEST_CASE("easing curves") {
	struct {
		Easing easing;
		float early, late; // at 0.2 and 0.7
	} curves[] = {
		{Easing::Linear, 0.2f, 0.7f},
		{Easing::InQuad, 0.04f, 0.49f},
		{Easing::OutQuad, 0.36f, 0.91f},
		{Easing::InOutQuad, 0.08f, 0.82f},
		{Easing::InCubic, 0.008f, 0.343f},
		{Easing::OutCubic, 0.488f, 0.973f},
		{Easing::InOutCubic, 0.032f, 0.892f},
		{Easing::InQuart, 0.0016f, 0.2401f},
		{Easing::OutQuart, 0.5904f, 0.9919f},
		{Easing::InOutQuart, 0.0128f, 0.9352f},
		{Easing::InExpo, 0.00391f, 0.125f},
		{Easing::OutExpo, 0.75f, 0.99219f},
		{Easing::InOutExpo, 0.00781f, 0.96875f},
		{Easing::InCirc, 0.0202f, 0.28586f},
		{Easing::OutCirc, 0.6f, 0.95394f},
		{Easing::InOutCirc, 0.04174f, 0.9f},
		{Easing::InQuint, 0.00032f, 0.16807f},
		{Easing::OutQuint, 0.67232f, 0.99757f},
		{Easing::InOutQuint, 0.00512f, 0.96112f},
		{Easing::InBounce, 0.06f, 0.31937f},
		{Easing::OutBounce, 0.3025f, 0.93063f},
		{Easing::InOutBounce, 0.11375f, 0.955f},
		{Easing::InBack, -0.04645f, 0.09287f},
		{Easing::OutBack, 0.7058f, 1.0802f},
		{Easing::InOutBack, -0.09256f, 1.07883f},
		{Easing(25), 0.2f, 0.7f},
	};
	for (auto& [easing, early, late] : curves) {
		CAPTURE(int(easing));
		CHECK(CEasings::GetEasing(0, easing) == doctest::Approx(0));
		CHECK(CEasings::GetEasing(0.2f, easing) == doctest::Approx(early).epsilon(0.0001));
		CHECK(CEasings::GetEasing(0.7f, easing) == doctest::Approx(late).epsilon(0.0001));
		CHECK(CEasings::GetEasing(1, easing) == doctest::Approx(1));
	}
	CHECK(NamesOf(Easing()).size() == 25);
}

TEST_CASE("a tween runs its nodes, waits before each, and loops") {
	World world;
	auto& object = CreateObject("object");
	auto follow = [&](std::vector<MoveData> nodes, LoopData loop, size_t most = 40) {
		object.SetLocalPosition({0, 0});
		CTweenMove tween("", Transform, object, std::move(nodes), loop);
		return Follow(tween, X, most);
	};
	std::vector<MoveData> there{{{1, 0}, 0.5f}}, on{{{1, 0}, 0.25f}, {{2, 0}, 0.25f}};
	// The first update of each node only ends its delay, the last one reaches its end.
	CHECK(follow({{{1, 0}, 1.0f}}, 0) == Track{0, 0.25f, 0.5f, 0.75f, 1, 1});
	CHECK(follow({{{1, 0}, 0.25f, TweenType::To, Easing::Linear, 0.5f}}, 0) == Track{0, 0, 0, 1, 1});
	CHECK(follow(there, 1) == Track{0, 0.5f, 1, 1, 0, 0.5f, 1, 1});
	CHECK(follow(on, {1, Loop::Yoyo}) == Track{0, 1, 1, 1, 2, 2, 2, 1, 1, 1, 0, 0});
	CHECK(follow(there, -1, 100).size() == 100);
	CHECK(follow({}, 0) == Track{0});

	auto back = follow({{{10, 0}, 2, TweenType::To, Easing::OutBack}}, 0);
	CHECK(*std::ranges::max_element(back) == 10); // no overshooting
}

TEST_CASE("a tween starts from where its object is") {
	World world;
	auto& object = CreateObject("object");
	auto corners = [&](ITween& tween, float (*value)(const SceneObject&)) {
		Track track = Follow(tween, value);
		track.erase(std::unique(track.begin(), track.end()), track.end());
		return track;
	};
	object.SetLocalPosition({5, 5, 3});
	CTweenMove move("", Transform, object, {{{1, 0}, 0.25f}, {{0, 2}, 0.25f, TweenType::By}, {{0, 0}, 0.25f}});
	CHECK(corners(move, [](auto& o) { return o.LocalPosition().y; }) == Track{5, 0, 2, 0});
	CHECK(object.LocalPosition().z == 3);

	auto angle = [](const SceneObject& o) { return o.LocalAngle(); };
	object.SetLocalAngle(350);
	CTweenRotation shortWay("", Transform, object, {10, 0.5f});
	CHECK(corners(shortWay, angle) == Track{350, 0, 10});
	object.SetLocalAngle(90);
	CTweenRotation longWay("", Transform, object, {350, 0.5f});
	CHECK(corners(longWay, angle) == Track{90, 220, 350});

	auto alpha = [](const SceneObject& o) { return o.Get<SpriteRenderer>()->color.a; };
	for (auto [to, first] : {std::pair(1.0f, 0.0f), {0.5f, 1.0f}}) {
		CTweenFade fade("", TargetType::SpriteRenderer, object, {{to, 0.25f}}, true); // adds the renderer
		CHECK(corners(fade, alpha) == Track{first, to});
	}
}

TEST_CASE("what a tween can animate") {
	ForgetProblems();
	World world;
	auto& object = CreateObject("object");
	object.SetLocalScale({1, 1, 5});
	CTweenScale("", object, {2, 3}, 0.5f).Start().FastForward();
	CHECK(object.LocalScale() == Vector3(2, 3, 1));

	CTweenFade half(object, 0.99f, 1, 0, Easing::Linear, TargetType::CanvasGroup);
	half.Start().FastForward();
	auto& group = *object.Get<CanvasGroup>();
	CHECK(group.alpha == 0.99f);
	CHECK(!group.blocksInput);
	CTweenFade(object, 1, 1, 0, Easing::Linear, TargetType::CanvasGroup).Start().FastForward();
	CHECK(group.interactable);

	auto& text = object.Add<Text>();
	CTweenNumber count("", TargetType::Text, object, {0, 10, Easing::Linear, 1});
	count.Play();
	for (int i = 0; i < 3; i++) count.UpdateTween(0.13f);
	CHECK(text.text == "3"); // 2.6

	CHECK(Problems().empty());
	CTweenMove useless("tw_useless", object, {1, 1}, 0.5f, Easing::Linear, TargetType::CanvasGroup);
	CHECK(Problems().size() == 1);
	CHECK(Follow(useless) == Track{0, 0, 0, 0}); // takes its time all the same

	CTweenMove orphan("", object, {1, 1}, 0.5f);
	orphan.Play();
	object.Destroy();
	CHECK(orphan.UpdateTween(Quarter));
	ForgetProblems();
}

TEST_CASE("a chainer plays tweens by id and tells when all are over") {
	World world;
	auto& object = CreateObject("object");
	std::string heard;
	auto hear = [&](const char* what) { return [&heard, what] { heard += what; }; };
	CTweenChainer tweener;
	tweener.Add(CTweenMove("tw_open", object, {1, 0}, 0.25f)); // three updates
	tweener.Add(CTweenScale("tw_grow", object, {2, 2}, 1.0f)); // six

	CHECK(!tweener.PlayExistingTween({}, hear("none")));
	CHECK(!tweener.PlayExistingTween({"tw_close"}, hear("none")));
	CHECK(tweener.PlayExistingTween({"TW_OPEN"}, hear("a")));
	CHECK(!tweener.PlayExistingTween({"tw_open"}, hear("none"))); // it plays already
	CHECK(tweener.PlayExistingTween({"tw_open", "tw_grow"}, hear("b")));
	for (int i = 0; i < 3; i++) CHECK(tweener.Update(Quarter));
	CHECK(heard == "a");
	CHECK(tweener.IsTweensPlaying({"tw_open", "tw_grow"}));
	for (int i = 0; i < 2; i++) CHECK(tweener.Update(Quarter));
	CHECK(!tweener.Update(Quarter));
	CHECK(heard == "ab");

	// Stopping by id brings the callback forward; stopping or jumping all drops it.
	tweener.PlayExistingTween({"tw_grow"}, hear("c"));
	tweener.StopTween("tw_grow");
	CHECK(heard == "ab");
	tweener.Update(Quarter);
	CHECK(heard == "abc");
	object.SetLocalPosition({0, 0});
	tweener.PlayExistingAll(hear("none"));
	tweener.FastForward();
	CHECK(X(object) == 1);
	tweener.PlayExistingAll(hear("none"));
	tweener.Stop();
	CHECK(!tweener.Update(Quarter));
	CHECK(heard == "abc");

	tweener.PlayExistingTween({"tw_grow"});
	tweener.Clear();
	CHECK(!tweener.IsPlaying());
	CHECK(tweener.IsTweenPlaying("tw_grow"));
}

TEST_CASE("step by step, a set waits for the one before it") {
	World world;
	auto& object = CreateObject("object");
	CTweenChainer tweener(TweenerType::StepByStep);
	tweener.PlayOnly({CTweenMove("", object, {1, 0}, 0.25f)});
	tweener.PlayOnly({CTweenMove("", object, {4, 0}, 0.5f)});
	Track track;
	do track.push_back((tweener.Update(Quarter), X(object)));
	while (tweener.IsPlaying());
	CHECK(track == Track{0, 1, 0, 2, 4, 4}); // from the place the object had when it was added
}

TEST_CASE("callbacks may do anything to the chainer that calls them") {
	World world;
	auto& object = CreateObject("object");
	auto tweener = std::make_unique<CTweenChainer>();
	auto move = [&](float x) { return CTweenMove("tw_move", object, {x, 0}, 0.25f); };
	auto update = [&](int times) {
		while (times--) tweener->Update(Quarter);
	};
	int calls = 0;

	SUBCASE("play the same tween again") {
		tweener->Add(move(1));
		tweener->PlayExistingTween(
			{"tw_move"}, [&] { CHECK(tweener->PlayExistingTween({"tw_move"}, [&] { calls++; })); });
		update(5);
		CHECK(calls == 1);
	}
	SUBCASE("clear everything and start anew") {
		tweener->PlayOnly({move(1)}, [&] {
			tweener->Stop();
			tweener->PlayOnly({move(2)}, [&] { calls++; });
		});
		tweener->PlayOnly({move(3)}, [&] { calls += 100; });
		update(6);
		CHECK(calls == 1);
		CHECK(X(object) == 2);
	}
	SUBCASE("stop a tween of the running walk") {
		auto first = std::make_shared<CTweenMove>(move(1));
		first->SetCompleteCallback([&] { tweener->StopTween("tw_move"); });
		auto& other = CreateObject("other");
		tweener->PlayOnly({first, CTweenMove("tw_other", other, {1, 0}, 0.5f)}, [&] { calls++; });
		update(3);
		CHECK(calls == 0);
		update(1);
		CHECK(calls == 1);
		CHECK(X(other) == 1);
	}
	SUBCASE("drop the chainer") {
		tweener->PlayOnly({move(1)}, [&] { tweener = std::make_unique<CTweenChainer>(); });
		tweener->PlayOnly({move(2)}, [&] { calls++; });
		update(5);
		CHECK(calls == 0);
	}
	SUBCASE("start its like though there is nothing to play") {
		std::function<void()> again = [&] {
			calls++;
			tweener->PlayOnly({}, again);
		};
		tweener->PlayOnly({}, again);
		update(1);
		CHECK(calls < 3);
	}
}

TEST_CASE("who is busy with a tween gets free again: it is waited for when it runs, and not when it can't end") {
	ForgetProblems();
	World world;
	SceneObject& door = CreateObject("Door");
	CTweenChainer tweener;
	tweener.Add(door, true)
		.Add(CTweenMove("tw_open", door, {1, 0}, 1))
		.Add(CTweenMove("tw_bob", TargetType::Transform, door, {{{0, 1}, 1}}, -1));
	auto busySteps = [&](const char* id) {
		bool isBusy = false;
		tweener.PlayOrGoOn(id, [&] { isBusy = false; });
		isBusy = true;
		int steps = 0;
		for (; isBusy && steps < 9; steps++) tweener.Update(Quarter);
		return steps;
	};
	CHECK(busySteps("tw_missing") == 1);
	CHECK(busySteps("tw_missing") == 1);
	CHECK(busySteps("tw_bob") == 1);
	tweener.PlayExistingTween({"tw_open"});
	tweener.Update(Quarter);
	tweener.Update(Quarter);
	int rest = busySteps("tw_open");
	CHECK(rest > 1);
	CHECK(busySteps("tw_open") == rest + 2);
	CHECK(Problems() == std::vector<std::string>{"Door: there is no tween \"tw_missing\""});
	ForgetProblems();
}

TEST_CASE("authored tweens") {
	ForgetProblems();
	RegisterGame();
	World world;
	AddTextResource("Prefabs/tweened", R"({
		"name": "Door",
		"TweenMove": { "m_tweenData": { "m_id": "tw_open" }, "m_moveData": [
			{ "m_pos": [1, 0], "m_tween": { "m_duration": 0.25, "m_delay": 0.5, "m_easeType": "OutQuad" } } ] },
		"TweenMove 2": { "m_tweenData": { "m_id": "tw_open", "m_otherTarget": "Sign" }, "m_moveData": [
			{ "m_pos": [2, 0], "m_tween": { "m_timeData": { "m_duration": { "m_min": 0.25, "m_max": 0.5 } } } } ] },
		"children": [ { "name": "Sign", "active": false, "SpriteRenderer": {}, "TweenSpriteAnim": {
			"m_tweenData": { "m_id": "tw_flip" }, "m_loopData": { "m_loopCount": 1 },
			"m_clips": [ { "m_duration": 0.25 }, { "m_duration": 0.25 } ], "m_clipPositions": [ [7, 0], [8, 0] ] } } ]
	})");
	auto& door = Clone(*LoadTemplate("Prefabs/tweened"));
	auto& sign = door.Child(0);
	CTweenChainer tweener;
	tweener.Add(door, true);

	auto& range = door.GetAll<TweenMove>()[1]->m_moveData[0].m_tween.m_timeData.m_duration;
	CHECK(range.m_max == 0.5f);
	tweener.PlayExistingTween({"tw_open"});
	for (int i = 0; i < 4; i++) tweener.Update(Quarter);
	CHECK(X(door) == 1);
	CHECK(X(sign) == 2);
	CHECK(tweener.GetListTweenInfo(TweenAnimationType::Move)[0].tweenObject.size() == 2);
	tweener.Stop();

	auto& flip = *sign.Get<TweenSpriteAnim>();
	CHECK(Follow(flip) == Track{7, 7, 8, 8, 8, 7, 7, 7, 8, 8, 8, 8});

	// Another chainer may take them in while they play.
	tweener.PlayExistingAll();
	CTweenChainer().Add(door, true);
	CHECK(tweener.IsTweensPlaying({"tw_open"}));
	CHECK(tweener.IsTweensPlaying({"tw_flip"}));
	tweener.Stop();

	tweener.PlayExistingTween({"tw_open"});
	door.Destroy();
	CHECK(!tweener.Update(Quarter)); // its tweens went with it
	CHECK(!tweener.GetExistingTween("tw_open"));
	CHECK(Problems().empty());
}

TEST_CASE("idle motions end at rest, and are saved there") {
	World world;
	auto& phone = CreateObject("phone");
	phone.SetLocalPosition({3, 4});
	phone.SetLocalAngle(30);
	auto isAtRest = [&] {
		return phone.LocalPosition() == Vector3(3, 4) && phone.LocalAngle() == 30 && phone.LocalScale().x == 1;
	};

	CAutoTweenFloat bob(0.2f, 2, phone, -1);
	CAutoTweenPhoneRing ring(1, 0.5f, 45, 0.5f, 4, 0, phone, 0);
	CAutoTweenScaleRotate pulse({2, 2}, 0.5f, 45, 0.5f, 4, 0, phone, 0);
	CAutoTweenShake shake(0.5f, 0.5f, 0.5f, phone, 0);
	CAutoTweenSquishy squish(true, 0.5f, 0.5f, 1, 4, 0, phone, 0);
	for (CAutoTweenBase* motion : std::initializer_list<CAutoTweenBase*>{&bob, &ring, &pulse, &shake, &squish}) {
		CAPTURE(motion->TweenPlayID());
		CTweenChainer tweener;
		tweener.Add(motion->TweenPlay).Add(motion->TweenStop);
		tweener.PlayExistingTween({motion->TweenPlayID()});
		bool hasMoved = false;
		for (int i = 0; i < 6; i++) {
			tweener.Update(Quarter);
			hasMoved |= !isAtRest();
			Vector3 position = phone.LocalPosition();
			tweener.AtRest([&] { CHECK(isAtRest()); });
			CHECK(phone.LocalPosition() == position);
		}
		CHECK(hasMoved);
		if (motion != &bob)
			while (tweener.Update(Quarter)) {
			}
		tweener.StopTween(motion->TweenPlayID());
		if (motion == &bob) {
			tweener.PlayExistingTween({"tw_auto_float_stop"});
			while (tweener.Update(Quarter)) {
			}
		}
		CHECK(isAtRest());
	}
}

TEST_CASE("what is stopped while it shows its rest stays where it's put then") {
	World world;
	auto& bags = CreateObject("bags");
	CTweenChainer tweener;
	tweener.Add(CTweenMove("tw_lift", bags, {0, 4}, 1));
	tweener.PlayExistingTween({"tw_lift"});
	tweener.Update(Quarter);
	tweener.AtRest([&] {
		tweener.StopTween("tw_lift");
		bags.SetLocalPosition({7, 0});
	});
	CHECK(bags.LocalPosition() == Vector3(7, 0));
}

TEST_CASE("an interpolation tells its end before its last step") {
	std::string told;
	auto value = std::make_unique<InterpolationFloat>(0, 10, 0.5f);
	value->OnLerp([&](float f) { told += std::to_string(int(f)) + " "; });
	value->OnDone([&] { told += "done "; });
	value->OnDone([&] { value = nullptr; }); // what props do
	while (value && value->Run(Quarter)) {
	}
	CHECK(told == "5 10 done 10 ");

	InterpolationFloat again(0, 1, 0.5f);
	int ends = 0;
	again.OnDone([&] { ends++; });
	for (int i = 0; i < 2; i++, again.Start())
		while (again.Run(Quarter)) {
		}
	CHECK(ends == 2);

	auto updates = [](Timing timing) {
		InterpolationInt count(timing, 0, 3, true);
		std::vector<int> values;
		count.OnLerp([&](int i) { values.push_back(i); });
		for (int i = 0; i < 12 && count.Run(Quarter); i++) {
		}
		return values;
	};
	using Values = std::vector<int>;
	CHECK(updates(Timing(0.5f)) == Values{1, 3, 3});
	CHECK(updates(Timing(0.5f, 1)) == Values{1, 3, 0, 1, 3, 3});
	CHECK(updates(Timing(0.5f, 0.25f)) == Values{0, 0, 1, 3, 3});
	CHECK(updates(Timing(0.5f, 0.25f, Easing::Linear, -1)) == Values{0, 0, 1, 3, 0, 0, 0, 1, 3, 0, 0, 0});
}

TEST_CASE("a thrown thing follows its curve") {
	BazierMovement movement({0, 0}, {2, 0}, {{1, 2}});
	std::vector<Vector2> points;
	bool isDone = false;
	movement.OnLerp = [&](Vector2 point) { points.push_back(point); };
	movement.OnDone = [&] { isDone = true; };
	for (int i = 0; i < 2; i++) movement.UpdateBazierMovement(0.2f);
	CHECK(points == std::vector<Vector2>{{1, 1}, {2, 0}});
	CHECK(!isDone);
	movement.UpdateBazierMovement(0.2f);
	CHECK(isDone);
	CHECK(movement.BazierCtr() == -1);
}
