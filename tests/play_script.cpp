#include "engine/play_script.h"
#include "engine/log.h"
#include "engine/window.h"
#include <doctest/doctest.h>
#include <SDL.h>

namespace PlayScriptTest {

SceneObject* held = nullptr;

// Takes the finger that comes down on its box. A dragged thing rides above the finger and lags behind.
class Toy : public Component {
public:
	bool isFixed = false;
	int taps = 0, steps = 0;
	Vector2 lastFinger;

	void Step(float) override {
		auto touch = World::Current().touches.Current();
		if (!touch) return;
		Vector2 finger = Camera::Main()->ScreenToWorld(touch->position).XY();
		if (touch->phase == TouchPhase::Began) {
			auto under = CollidersAt(finger);
			if (under.empty() || &under.back()->Object() != &Object()) return;
			held = &Object();
			steps = 0;
		}
		if (held != &Object()) return;
		steps++;
		lastFinger = finger;
		if (touch->phase == TouchPhase::Ended) taps++, held = nullptr;
		Vector2 wanted = finger + Vector2{0, 0.8f}, position = Object().Position().XY();
		if (!isFixed && touch->phase == TouchPhase::Moved) Object().SetPosition(position + (wanted - position) * 0.3f);
	}
};

// The view follows a finger on the ground, and a thing that is held at its edge.
class Ground : public Component {
public:
	std::optional<float> last;

	void Step(float) override {
		auto touch = World::Current().touches.Current();
		SceneObject& camera = Camera::Main()->Object();
		float x = camera.Position().x;
		if (held && touch) {
			float place = Camera::Main()->WorldToViewport(held->Position()).x;
			if (place > 0.8f) x += 0.2f;
			if (place < 0.2f) x -= 0.2f;
		}
		if (!touch || held || touch->phase == TouchPhase::Began) last.reset();
		if (touch && !held) {
			float finger = Camera::Main()->ScreenToWorld(touch->position).x - x;
			if (last) x -= finger - *last;
			last = finger;
		}
		camera.SetPosition({std::clamp(x, -20.0f, 20.0f), 0});
	}
};

// Without what the game tells of its objects, once another test has started it.
struct EngineAlone {
	decltype(PlayScript::takesTouches) takesTouches =
		std::exchange(PlayScript::takesTouches, [](auto&) { return true; });
	decltype(PlayScript::touchedAt) touchedAt = std::exchange(PlayScript::touchedAt, [](Vector2 point) {
		auto under = CollidersAt(point);
		return under.empty() ? nullptr : under.back();
	});
	std::string picturesPath = std::exchange(PlayScript::picturesPath, "");
	std::string touchAreaPath = std::exchange(PlayScript::touchAreaPath, "");

	~EngineAlone() {
		PlayScript::takesTouches = takesTouches, PlayScript::touchedAt = touchedAt;
		PlayScript::picturesPath = picturesPath, PlayScript::touchAreaPath = touchAreaPath;
	}
};

struct Room {
	EngineAlone engine;
	World world;
	PlayScript play{world};

	Room() {
		held = nullptr;
		ForgetProblems();
		SetScreenSize({1280, 720});
		CreateObject("Camera").Add<Camera>();
		auto& ground = CreateObject("Ground");
		ground.Add<BoxCollider2D>().size = {60, 10};
		ground.Add<Ground>();
	}

	Toy& Add(const std::string& name, Vector2 at, Vector2 size = {1, 1}) {
		SceneObject& object = CreateObject(name);
		object.SetPosition(at);
		object.Add<BoxCollider2D>().size = size;
		return object.Add<Toy>();
	}

	std::string ErrorOf(const std::string& text) {
		try {
			play.Run(text);
			return "none";
		} catch (const PlayError& error) {
			return error.what();
		}
	}
};

TEST_CASE_FIXTURE(Room, "a script moves the finger as a child does") {
	Toy& ball = Add("Ball", {-3, 0});
	Toy& shelf = Add("Shelf", {4, 2});
	shelf.isFixed = true;

	SUBCASE("a tap is short, a hold lasts") {
		play.Run("tap Ball  # a remark\n\nhold Shelf 1.5");
		CHECK(ball.taps == 1);
		CHECK(ball.steps < 13);
		CHECK(shelf.steps >= 90);
	}
	SUBCASE("to: the finger ends on the target") {
		play.Run("drag Ball to Shelf");
		CHECK(Distance(ball.lastFinger, {4, 2}) < 0.05f);
	}
	SUBCASE("into: the thing itself ends there") {
		play.Run("drag Ball into Shelf in 0.2");
		CHECK(Distance(ball.Object().Position().XY(), {4, 2}) < 0.05f);
	}
	SUBCASE("onto: its lower edge ends on the upper one") {
		play.Run("drag Ball onto Shelf");
		CHECK(Distance(ball.Object().Position().XY(), {4, 3}) < 0.05f);
	}
	SUBCASE("points count from the top left corner of the picture") {
		play.pictureSize = {640, 360};
		play.Run("drag 212,180 to 320,0 in 0.5");
		CHECK(Distance(ball.lastFinger, {0, 5}) < 0.05f);
	}
	SUBCASE("a covered middle is touched beside its cover") {
		Toy& cup = Add("Cup", {4.1f, 2}, {0.6f, 2});
		play.Run("tap Shelf");
		CHECK(shelf.taps == 1);
		CHECK(cup.taps == 0);
	}
	SUBCASE("what is out of view is panned to, or scrolled to with the thing in hand") {
		Toy& far = Add("Far", {20, -2});
		far.isFixed = true;
		play.Run("tap Far");
		CHECK(far.taps == 1);
		play.Run("drag Ball to Far");
		CHECK(Distance(ball.lastFinger, {20, -2}) < 0.1f);
		CHECK(ball.taps == 1);
	}
}

TEST_CASE_FIXTURE(Room, "what can't be played ends the script and says why") {
	Add("Ball", {0, 0});
	Add("Hidden", {3, 0}).Object().SetActive(false);
	Add("Mouse", {-3, 0}, {0.5f, 0.5f});
	Add("Box", {-3, 0}, {2, 2});
	Add("Moon", {100, 0});

	const std::pair<const char*, const char*> cases[] = {
		{"wait 0.1\ntap Bell", "line 2, tap Bell: there is no object \"Bell\""},
		{"drag Ball to Bell", "line 1, drag Ball to Bell: there is no object \"Bell\""},
		{"tap Hidden", "line 1, tap Hidden: \"Hidden\" isn't active"},
		{"tap Mouse", "line 1, tap Mouse: \"Mouse\" can't be touched: \"Box\" covers it"},
		{"tap Moon", "line 1, tap Moon: \"Moon\" is out of reach"},
		{"drag Ball to Moon", "line 1, drag Ball to Moon: \"Moon\" is out of reach"},
		{"wait long", "line 1, wait long: \"long\" is no number of seconds"},
		{"wait 1e30", "line 1, wait 1e30: \"1e30\" is no number of seconds"},
		{"jump Ball", "line 1, jump Ball: there is no command \"jump\""},
		{"drag Ball", "line 1, drag Ball: it isn't said where to"},
	};
	for (auto& [text, error] : cases) CHECK(ErrorOf(text) == error);

	play.step = [this] { world.Step(), ReportProblem("no sound \"boing\""); };
	CHECK(ErrorOf("wait 0.1") == "line 1, wait 0.1: no sound \"boing\"");
	ForgetProblems();
}

TEST_CASE_FIXTURE(Room, "tell says where a thing is") {
	auto& board = CreateObject("Board");
	auto& bell = CreateObject("Bell", &CreateObject("Door", &board));
	board.SetPosition({1, 2});
	bell.SetLocalPosition({-0.00001f, 0.5f});
	bell.SetLocalScale({-2, 1, 1});
	bell.SetLocalAngle(-0.0001f);
	CHECK(play.Tell("Door/Bell") == "Bell in Board/Door at 1.000, 2.500 scale -2.000, 1.000 angle 0.000");
	bell.SetPosition({-0.0001f, 0});
	CHECK(play.Tell("Bell") == "Bell in Board/Door at 0.000, 0.000 scale -2.000, 1.000 angle 0.000");
	CHECK(play.Tell("Board/Bell") == "there is no object \"Board/Bell\"");
}

TEST_CASE("the pace is one step a picture at 60 pictures a second, and whole steps again otherwise") {
	Pace pace;
	const double waver[] = {0.003, -0.003, 0, 0.001, -0.002, 0.0015, -0.0005};
	for (int i = 0; i < 7000; i++) REQUIRE(pace.Steps(1 / 59.94 + waver[i % 7]) == 1);

	for (double rate : {20.0, 30.0, 50.0, 144.0}) {
		int steps = 0;
		for (int i = 0; i < int(rate) * 10; i++) steps += pace.Steps(1 / rate);
		CHECK(std::abs(steps - 600) <= 1);
	}
	CHECK(pace.Steps(3) == 5);
	CHECK(pace.Steps(1 / 60.0) == 1); // what was lost isn't made up for
}

TEST_CASE("the window hears the latest finger, and ends the touch when it loses the focus") {
	World world;
	Window window(world, 1000, 500);
	auto send = [&](uint32_t type) {
		SDL_Event event{};
		event.type = type;
		if (type == SDL_WINDOWEVENT) event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
		SDL_PushEvent(&event);
	};
	auto isTouched = [&](TouchPhase phase) {
		for (int i = 0; i < 10; i++) {
			window.Step();
			auto touch = world.touches.Current();
			if (touch && touch->phase == phase && Distance(touch->position, {10, 480}) < 1) return true;
		}
		return false;
	};
	SDL_Event thumb{}, finger{};
	thumb.tfinger.type = finger.tfinger.type = SDL_FINGERDOWN;
	thumb.tfinger.fingerId = 1, thumb.tfinger.x = 0.9f;
	finger.tfinger.fingerId = 2, finger.tfinger.x = 0.01f, finger.tfinger.y = 0.04f;
	SDL_PushEvent(&thumb);
	for (int i = 0; i < 20; i++) window.Step(); // two that come together are a pinch
	SDL_PushEvent(&finger);
	CHECK(isTouched(TouchPhase::Began));
	send(SDL_WINDOWEVENT);
	CHECK(isTouched(TouchPhase::Ended));

	// A phone may end the game as soon as it has told of the background.
	int saves = 0;
	world.onPutAway.push_back([&] { saves++; });
	send(SDL_APP_WILLENTERBACKGROUND);
	CHECK(saves == 1);
	send(SDL_APP_DIDENTERFOREGROUND);
	window.Step();
	send(SDL_QUIT);
	for (int i = 0; i < 10 && window.IsOpen(); i++) window.Step();
	CHECK(!window.IsOpen());
}

} // namespace PlayScriptTest
