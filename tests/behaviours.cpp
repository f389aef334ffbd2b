// What props are assembled from: small components that answer taps, drops and events.

#include "engine/classes.h"
#include "engine/log.h"
#include "engine/particles.h"
#include "engine/resources.h"
#include "props/behaviours/surface_triggers.h"
#include "roleplay/characters/animation_base.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"
#include "tests/support/room.h"
#include <doctest/doctest.h>

using namespace RoomTest;

namespace BehavioursTest {

// Shows its saved state as many props do: it jumps all that its object plays to the end.
class Poser : public FblComponentActive {
public:
	void ComponentJsonRead(const std::string&, IDataSerializer&) override { Owner()->Tweener().FastForward(); }
};
COMPONENT(Poser)

} // namespace BehavioursTest

TEST_CASE("idle motions begin, stop and return to rest") {
	const std::string kinds[] = {"Float", "PhoneRing", "ScaleRotate", "Shake", "Squishy"};
	std::string objects;
	for (auto& kind : kinds)
		objects += (objects.empty() ? R"({ "name": ")" : R"(, { "name": ")") + kind +
			R"(", "at": [1, 1], "Fixture": {}, "FblAutoTween)" + kind +
			R"(": { "m_loopData": { "m_loopCount": -1 } }, "FblAudioVisual": { "m_audioVisualEvs": [
				{ "m_eventId": "ev_go", "m_autoTween": "." },
				{ "m_eventId": "ev_stop", "m_autoTween": ".", "m_stopAllTweens": true } ] } })";
	Room room(objects);
	for (auto& kind : kinds) {
		CAPTURE(kind);
		SceneObject& object = room[kind].Object();
		auto isAtRest = [&] {
			return object.LocalPosition() == Vector3(1, 1) && object.LocalAngle() == 0 &&
				object.LocalScale() == Vector3(1, 1, 1);
		};
		room.Send(kind, "ev_go");
		room.world.Run(0.4f);
		CHECK_FALSE(isAtRest());
		room.Send(kind, "ev_stop");
		room.world.Run(0.4f);
		CHECK(isAtRest());
	}
}

TEST_CASE("one wrong line in a place's file doesn't end the game: what can't work is left out and reported") {
	const std::string classes[] = {"CharacterPanelUI", "FblLuggage", "FblMicroscopeDisplay", "FblPaperPhoto",
		"FblPhotoMachine", "FblPrintablePaper", "FblPrintableShirt", "FblPrintedPaper", "FblShredder", "FblStamp",
		"FblWeightScale", "OperationKnife"};
	std::string objects =
		R"({ "name": "Both", "Fixture": {}, "Movable": {} }, { "name": "Case", "Fixture": {}, "Luggage": {} })";
	for (auto& name : classes) objects += R"(, { "name": ")" + name + R"(", "Fixture": {}, ")" + name + R"(": {} })";
	Room room(objects);
	CHECK(Problems().size() == std::size(classes) + 2);
	for (auto& name : classes) {
		INFO(name);
		CHECK(room[name].Object().Components().size() == 2);
		CHECK(std::ranges::any_of(
			Problems(), [&](auto& problem) { return problem.find("/" + name + ": ") != problem.npos; }));
	}
	ForgetProblems();
}

TEST_CASE("a tapped table moves at once, with all that stands on it") {
	for (bool isLaden : {false, true}) {
		CAPTURE(isLaden);
		Room room(R"({ "name": "Table", "at": [0, -1], "Fixture": { "size": [3, 1], "sound": "boing" },
			"Surfaces": { "parts": [ { "name": "Top", "at": [0, 0.45], "size": [3, 0.1] } ] }, "children": [
			{ "name": "Top", "children": [)" +
			(isLaden ? Thing("Cup", "[-1.2, 0.3]") : "") + "] } ] }");
		SceneObject &table = room["Table"].Object(), &picture = *table.Find("Parts/Picture");
		Vector2 left{-1.2f, 0.5f},
			before = picture.PointToWorld(left); // a point of the upper edge, where the cup stands
		float moved = 0;
		room.child.Tap("Table");
		for (int step = 0; step < 50; step++) {
			room.world.Step();
			Vector2 edge = picture.PointToWorld(left);
			if (step < 4) moved = std::max(moved, Distance(edge, before));
			if (isLaden) CHECK(Distance(room["Cup"].WorldBottomPos(), edge) < 0.001f);
		}
		CHECK(moved > 0.03f); // two pixels
		CHECK(Distance(picture.PointToWorld(left), before) < 0.001f);
	}
}

TEST_CASE("a float that was stopped before it began doesn't begin") {
	Room room(
		R"({ "name": "Cloud", "at": [1, 1], "Fixture": {}, "FblAutoTweenFloat": { "m_delay": 0.5 }, "FblAudioVisual": {
		"m_audioVisualEvs": [ { "m_eventId": "ev_go", "m_autoTween": "." },
			{ "m_eventId": "ev_stop", "m_autoTween": ".", "m_stopAllTweens": true } ] } })");
	room.Send("Cloud", "ev_go");
	room.world.Run(0.2f);
	room.Send("Cloud", "ev_go");
	room.Send("Cloud", "ev_stop");
	room.world.Run(0.7f);
	CHECK_FALSE(room["Cloud"].Tweener().IsTweenPlaying("tw_auto_float"));
}

TEST_CASE("one shower plays on while another is idle") {
	auto shower = [](const std::string& name, const std::string& at, const std::string& kind,
					  const std::string& more = "") {
		return R"({ "name": ")" + name + R"(", "at": )" + at + R"(, "Fixture": { "tap": true }, ")" + kind + R"(": {
			"m_tapAreas": ["Parts/TapArea"], "m_particlesToEmit": ["Drops"], "m_usingSfxTrans": true)" +
			more + R"( },
			"children": [ { "name": "Drops", "like": "Prefabs/Particles/WaterSplash" } ] })";
	};
	const std::string other = R"(, "m_particleSfx": { "m_sfxName": "fan", "m_loopCount": -1 })";
	Room room(shower("Left", "[-3, 0]", "FblTapEmitParticle") + "," + shower("Right", "[3, 0]", "FblTapEmitParticle") +
		"," + shower("Cannon1", "[0, 0]", "FblTapWaterCannon", other + R"(, "m_isPlaying": true)") + "," +
		shower("Cannon2", "[0, 3]", "FblTapWaterCannon", other));
	CHECK(room.Sfx().IsSoundPlaying("fan"));
	room.child.Tap("Left");
	room.world.Run(0.2f);
	CHECK(room.Sfx().IsSoundPlaying("bath_shower"));
	room.world.Run(1);
	CHECK_FALSE(room.Sfx().IsSoundPlaying("bath_shower"));
}

TEST_CASE("a place shows at once what was switched on, and what floats goes on floating") {
	Room room("");
	const std::string lamp = R"("Poser": {}, "FblTapToggleTween": {}, "TweenColor": {
		"m_tweenData": { "m_id": "tw_true", "m_otherTarget": "Parts/Picture" },
		"m_colorData": [ { "m_color": "#ff0000", "m_tween": { "m_duration": 0.2 } } ] })";
	AddTextResource("Locations/natural5",
		R"({ "children": [ { "name": "GameplayGroup", "children": [
		{ "name": "Lamp", "at": [4, 2], "Fixture": { "tap": true }, "FblAudioVisual": { "m_onStartTweenIds": ["tw_bob"] }, )" +
			lamp + R"(,
		  "TweenMove": { "m_tweenData": { "m_id": "tw_bob" }, "m_loopData": { "m_loopCount": -1, "m_loopType": "Yoyo" },
			"m_moveData": [ { "m_pos": [4, 2.1], "m_tween": { "m_duration": 0.5 } } ] } },
		{ "name": "Lake", "at": [-4, 0], "Fixture": { "visible": false }, "Surfaces": { "parts": [
			{ "name": "Water", "size": [4, 0.2], "m_isWaterSurface": true } ] }, "children": [ { "name": "Water", "children": [
			{ "name": "Lantern", "at": [0, 0.1], "Movable": { "type": ["Toy"] }, )" +
			lamp + R"( } ] } ] },
		{ "name": "Screen", "Fixture": {},
		  "TweenSpriteAnim": { "m_tweenData": { "m_id": "tw_film", "m_otherTarget": "Parts/Picture" }, "m_loopData": { "m_loopCount": -1 },
			"m_clips": [ { "m_sprite": "Sprites/Playroom/screen-1", "m_duration": 0.5 } ] },
		  "FblAudioVisual": { "m_audioVisualEvs": [ { "m_eventId": "ev_film", "m_tween": { "m_tweenId": "tw_film" } } ] } },
		)" + Thing("Board", "[0, 1]") +
			"] } ] }");
	room.Enter("natural5");
	room.Send("Screen", "ev_film");
	for (const char* touched : {"Lamp", "nt5Lantern", "Cycle", "Toggle", "Pictures", "Spray", "Cannon"})
		room.child.Tap(touched);
	room.world.Run(0.5f);
	room.Leave();
	room.Sounds();
	room.Enter("natural5");
	CHECK(room.Sounds() == "sink fan");
	struct {
		std::string name, floating;
	} lamps[] = {{"Lamp", "tw_bob"}, {"nt5Lantern", "tw_water_surface_floating"}};
	for (auto& [name, floating] : lamps) {
		CHECK(room[name].Object().GetBelow<SpriteRenderer>()->color == Color{1, 0, 0, 1});
		CHECK(room[name].Tweener().IsTweenPlaying(floating));
	}
	CHECK(room["Screen"].Tweener().IsTweenPlaying("tw_film"));
	SceneObject& board = room["Board"].Object();
	CHECK(board.FindChild("Toggle")->LocalScale().x == doctest::Approx(1.2));
	CHECK(board.FindChild("Pictures")->Get<SpriteRenderer>()->sprite->name == "button-sun");
	CHECK(board.Find("Spray/Drops")->Get<ParticleSystem>()->IsPlaying());
	CHECK(board.Find("Cannon/Drops")->Get<ParticleSystem>()->IsPlaying());
}

TEST_CASE("events are counted, drawn by lot and shown") {
	Room room(R"({ "name": "Desk", "at": [0, 1], "Fixture": {}, "Ear": {},
		"FblCounter": {
			"m_deltaEvs": [ { "m_eventId": "ev_up", "m_delta": 1 }, { "m_eventId": "ev_down", "m_delta": -1 },
				{ "m_eventId": "ev_reset", "m_resetFirst": true } ],
			"m_hasCountEv": true, "m_onCountedEv": { "m_eventId": "ev_count" },
			"m_maxEvs": [ { "m_eventId": "ev_more", "m_max": 9 } ],
			"m_hasMaxEv": true, "m_maxCounter": 2, "m_onExceedMaxEv": { "m_eventId": "ev_full" },
			"m_hasReachZeroEv": true, "m_onReachZeroEv": { "m_eventId": "ev_zero" } },
		"FblRandomNumber": { "m_randomNumberEvs": [
			{ "m_eventId": "ev_draw", "m_onRandomNumberEv": { "m_eventId": "ev_drawn", "m_minNumber": 7, "m_maxNumber": 7 } },
			{ "m_eventId": "ev_none", "m_onRandomNumberEv": { "m_eventId": "ev_drawn", "m_minNumber": 2, "m_maxNumber": 1 } } ] },
		"FblActivator": {
			"m_activateEvs": [ { "m_eventId": "ev_sleep" }, { "m_eventId": "ev_wake", "m_flag": true } ],
			"m_visibilityEv": [ { "m_eventId": "ev_hide" }, { "m_eventId": "ev_show", "m_flag": true } ] },
		"FblBackgroudStageChanger": {
			"m_onInitEvent": [ { "m_eventId": "ev_back", "m_compareEvType": "StartsWith" } ],
			"m_backgroundData": [ { "m_bgId": "atBeach", "m_bgGroup": "Beach" }, { "m_bgId": "atHill", "m_bgGroup": "Hill" } ] },
		"children": [ { "name": "Beach" }, { "name": "Hill" } ] })");
	FblObject& desk = room["Desk"];
	struct {
		std::string event, answers;
	} events[] = {{"ev_up", "ev_count1"}, {"ev_up", "ev_full ev_count2"}, {"ev_up", "ev_full ev_count3"},
		{"ev_more", ""}, {"ev_up", "ev_count4"}, {"ev_reset", "ev_zero ev_count0"}, {"ev_down", "ev_count-1"},
		{"ev_draw", "ev_drawn7"}, {"ev_none", ""}};
	for (auto& [event, answers] : events) {
		CAPTURE(event);
		heard.clear();
		room.Send("Desk", event);
		std::string said;
		for (size_t i = 1; i < heard.size(); i++) said += (i > 1 ? " " : "") + heard[i].substr(heard[i].rfind(' ') + 1);
		CHECK(said == answers);
	}
	auto isShownAfter = [&](const char* event, const SceneObject& object) {
		room.Send("Desk", event);
		return object.IsSelfActive();
	};
	SceneObject &beach = *desk.Object().FindChild("Beach"), &hill = *desk.Object().FindChild("Hill");
	CHECK_FALSE(isShownAfter("ev_hide", desk.Object()));
	CHECK(isShownAfter("ev_show", desk.Object()));
	room.Send("Desk", "ev_sleep");
	CHECK(isShownAfter("ev_hide", desk.Object()));
	CHECK_FALSE(isShownAfter("ev_back_hill", beach));
	CHECK(hill.IsSelfActive());
	CHECK_FALSE(isShownAfter("ev_back", beach));
	CHECK(isShownAfter("ev_back_", beach));
}

TEST_CASE("a movement in one line answers what it is told to") {
	Room room(R"({ "name": "Toy", "at": [0, 1], "Fixture": { "tap": true },
		"Moves": { "on": "tap", "sound": "boing", "ease": ["OutQuad", "InQuad"], "at": [[0.2, 0, 1], [0.2, 0, 0]], "angle": [[0.4, 90]] },
		"Moves 2": { "on": "ev_grow", "id": "tw_grow", "part": ".", "scale": [[0.1, 2]], "by": [[0.1, 1, 0], [0.1, 1, 0]] },
		"Moves 3": { "on": "start", "part": "Parts/Picture", "rounds": -1, "alpha": [[0.2, 0], [0.2, 1]] },
		"Moves 4": { "on": "ev_nod", "id": "tw_nod", "rounds": 2, "angle": [[0.2, 110], [0.2, 70]] } })");
	SceneObject &toy = room["Toy"].Object(), &parts = *toy.FindChild("Parts");
	float alpha = parts.GetBelow<SpriteRenderer>()->color.a;
	CHECK(alpha < 1);
	room.child.Tap("Toy");
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "boing");
	CHECK(parts.LocalPosition().y > 0.5f);
	room.world.Run(0.4f);
	CHECK(parts.LocalPosition().y == 0);
	CHECK(parts.LocalAngle() == 90);
	CHECK(toy.LocalPosition() == Vector3(0, 1));
	room.Send("Toy", "ev_grow");
	room.world.Run(0.3f);
	CHECK(toy.LocalPosition() == Vector3(2, 1));
	CHECK(toy.LocalScale().y == 2);

	// A new round begins where the last one has ended.
	room.Send("Toy", "ev_nod");
	float angle = 90, most = 0;
	for (int step = 0; step < 60; step++) {
		room.world.Step();
		most = std::max(most, std::fabs(parts.LocalAngle() - std::exchange(angle, parts.LocalAngle())));
	}
	CHECK(most < 5);
	CHECK(angle == 70);
	CHECK_FALSE(room["Toy"].Tweener().IsTweenPlaying("tw_nod"));
}

TEST_CASE("a finger finds what is seen of a picture, not all of its box") {
	Room room(R"({ "name": "Wheel", "Fixture": { "picture": "Sprites/Garden/garden-shower-wheel", "sound": "pop" } })");
	room.child.Tap("640,360");
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "");
	room.child.Tap("Wheel");
	room.world.Run(0.1f);
	CHECK(room.Sounds() == "pop");
}

TEST_CASE("events that go round in circles are stopped and named") {
	Room room(R"({ "name": "Desk", "Fixture": {}, "Ear": {}, "FblCounter": {
		"m_deltaEvs": [ { "m_eventId": "ev_up", "m_compareEvType": "StartsWith", "m_delta": 1 } ],
		"m_hasCountEv": true, "m_onCountedEv": { "m_eventId": "ev_up" } } })");
	room.Send("Desk", "ev_up");
	REQUIRE(Problems().size() == 1);
	CHECK(Problems()[0].find("Desk: \"ev_up") != std::string::npos);
	ForgetProblems();
	heard.clear();
	room.Send("Desk", "ev_other");
	CHECK(heard == List{"Desk Internal ev_other"});
}

TEST_CASE("what was thrown away falls silent and hears nothing, and so does what it holds") {
	auto radio = [](const char* name, const char* sound) {
		return std::string(R"({ "name": ")") + name +
			R"(", "at": [0, 0.3], "Movable": {}, "Ear": {}, "FblAudioVisual": {
			"m_audioVisualEvs": [ { "m_eventId": "ev_on", "m_type": "Global", "m_senderId": "Floor", "m_sfxs": [ { "m_sfxName": ")" +
			sound + R"(", "m_loopCount": -1 } ] } ] } })";
	};
	Room room(radio("Radio", "fan") + R"(, { "name": "Tray", "at": [0, -2], "Movable": {},
		"Surfaces": { "parts": [ { "name": "Top" } ] }, "children": [ { "name": "Top", "children": [ )" +
		radio("Old", "sink") + " ] } ] }");
	room.Send("Floor", "ev_on");
	room.world.Run(0.1f);
	CHECK(room.Sfx().IsSoundPlaying("sink"));
	room.Game().GetDestructionController().ToTrash(room["Tray"]);
	room.world.Run(0.1f);
	heard.clear();
	room.Send("Floor", "ev_on");
	CHECK(heard == List{"Radio Global ev_on"});
	CHECK(room.Sfx().IsSoundPlaying("fan"));
	CHECK_FALSE(room.Sfx().IsSoundPlaying("sink"));
}

TEST_CASE("a picture fades from colour to colour") {
	Room room(
		R"({ "name": "Lamp", "Fixture": {}, "FblColorChangerEvent": { "m_eventTrigger": [ { "m_eventId": "ev_next" } ],
		"m_spriteRenderer": "Parts/Picture", "m_possibleColor": ["#ff0000", "#0000ff"], "m_randomOrder": false,
		"m_beforeChangeDelay": 0.5 } })");
	Color& shown = room["Lamp"].Object().GetBelow<SpriteRenderer>()->color;
	room.Send("Lamp", "ev_next");
	room.world.Run(0.4f);
	CHECK(shown == Color{1, 1, 1, 1});
	room.world.Run(0.6f);
	CHECK(shown.g == doctest::Approx(0.5f).epsilon(0.1));
	room.Send("Lamp", "ev_next"); // now from half way to the next one
	room.world.Run(1.6f);
	CHECK(shown == Color{0, 0, 1, 1});
	room.Send("Lamp", "ev_next");
	room.world.Run(1.6f);
	CHECK(shown == Color{1, 0, 0, 1});
}

TEST_CASE("effects take the size and the colour of what they are played at") {
	Room room(R"({ "name": "Tower", "Fixture": { "size": [2, 3] } })");
	FblGeneralParticlePool& pool = *room.Game().m_particlePool;
	ParticleSystem* puff = pool.PlayParticle("SMOKEPOP", &room["Tower"]);
	CHECK(puff->Object().LocalScale() == Vector3(3, 3, 1));
	CHECK(puff->Object().Parent() == room["Tower"].Object().Parent());

	FblParticleColor& tint =
		*pool.PlayParticle("WhiteBlink", {}, {0, 1, 0, 1}, nullptr, false)->Object().Get<FblParticleColor>();
	struct {
		std::string text;
		size_t keys;
		Color last;
	} tints[] = {{"no colour", 1, {0, 1, 0, 1}}, {"#ff0000", 1, {1, 0, 0, 1}}, {"#ff0000,#0000ff", 2, {0, 0, 1, 1}},
		{"#00ff00,,none", 1, {0, 1, 0, 1}}};
	for (auto& [text, keys, last] : tints) {
		CAPTURE(text);
		tint.ChangeColor(text);
		Gradient& shown = tint.Object().Get<ParticleSystem>()->startColor;
		CHECK(shown.size() == keys);
		CHECK(shown.back().color == last);
	}
	WantProblem("no effect \"Nothing\"");
	CHECK_FALSE(pool.PlayParticle("Nothing", &room["Tower"]));
	room.world.Run(2);
	CHECK_FALSE(room.world.Find("Particle")); // each removes itself
}

TEST_CASE("content that has changed or is missing does no harm") {
	Room room(Thing("Board", "[-3, 1]", R"(, "Ear": {})") + "," + Thing("Swallower", "[2, 1]") + "," +
		R"({ "name": "Egg", "at": [5, -3.7], "Movable": { "size": [0.6, 0.6] }, "FblTapPuff": { "m_changeInto": "Test/Nothing" } })");
	JsonDataSerializer serializer;
	for (auto* component : room["Board"].ComponentSystem().GetComponents<IComponentSaveable>())
		component->ComponentJsonRead(
			R"({ "m_tapIndex": 3, "m_index": 9, "m_spriteIndexs": [-1, 5], "m_isTrue": 7 })", serializer);
	for (auto* component : room["Swallower"].ComponentSystem().GetComponents<IComponentSaveable>())
		component->ComponentJsonRead(R"({ "m_objectToSpawnIndex": 4 })", serializer);
	room.child.Tap("Give");
	CHECK(room.On("Swallower/Tray") == List());
	heard.clear();
	room.child.Tap("Cycle");
	CHECK(heard[0] == "Board Internal ev_a");

	WantProblem("Test/Nothing");
	room.child.Tap("Egg");
	CHECK_FALSE(room["Egg"].Trashed);
}

TEST_CASE("a ball that hops on its peg can't be taken before it has finished") {
	Room room(
		R"({ "name": "Wall", "at": [0, 1], "Fixture": {}, "Places": { "parts": [ { "name": "PegPlace" } ] } }, )" +
		Thing("Ball", "[-3, -3.7]"));
	room.child.Drag("Ball", "PegPlace", PlayScript::End::OwnMiddle);
	FblObject& ball = room["Ball"];
	while (!ball.Tweener().IsTweenPlaying("tw_hop") && room.world.time < 9) room.world.Step();
	room.child.Drag("Ball", "640,600");
	CHECK(room.On("PegPlace") == List{"Ball"});
	room.world.Run(0.5f);
	room.child.Drag("Ball", "640,600");
	CHECK(room.On("PegPlace") == List());
}

TEST_CASE("a silencer spares the music and what it is told to") {
	Room room(R"({ "name": "Ear", "Fixture": {}, "FblStopAllSfx": {
		"m_onStopAllSfx": { "m_eventId": "ev_hush" }, "m_isFiltered": true, "m_filteredSounds": ["comb"] } })");
	for (const char* sound : {"fan", "comb", "sink"}) room.Sfx().PlaySound(sound, nullptr, -1);
	room.Sfx().PlaySound("sink", &room["Ear"].Object(), -1);
	room.world.Run(0.1f);
	room.Send("Ear", "ev_hush");
	CHECK_FALSE(room.Sfx().IsSoundPlaying("fan"));
	CHECK(room.Sfx().IsSoundPlaying("comb"));
	CHECK(room.Sfx().IsSoundPlaying("sink")); // at an object
}

TEST_CASE("a cannon's wheel spins up and down") {
	for (float most : {1.0f, -2.0f}) {
		CAPTURE(most);
		Room room(
			R"({ "name": "Cannon", "Fixture": { "tap": true }, "FblTapWaterCannon": { "m_tapAreas": ["Parts/TapArea"],
			"m_wheel": "Parts/Picture", "m_rpsIncrement": 1, "m_maxRPS": )" +
			std::to_string(most) + " } }");
		SceneObject& wheel = room["Cannon"].Object().GetBelow<SpriteRenderer>()->Object();
		auto turned = [&] { // in one step, in turns a second
			float before = wheel.LocalAngle();
			room.world.Step();
			return std::remainder(wheel.LocalAngle() - before, 360.0f) / 6;
		};
		CHECK(turned() == 0);
		room.child.Tap("Cannon");
		room.world.Run(0.5f);
		CHECK(std::fabs(turned()) == doctest::Approx(0.5).epsilon(0.1));
		room.world.Run(2);
		CHECK(turned() == doctest::Approx(most).epsilon(0.01));
		room.child.Tap("Cannon");
		room.world.Run(2.1f);
		CHECK(turned() == 0);
	}
}

TEST_CASE("a reaction says when its tween is over") {
	Room room(R"({ "name": "Door", "Fixture": {}, "Ear": {},
		"TweenMove": { "m_tweenData": { "m_id": "tw_open" }, "m_moveData": [ { "m_pos": [1, 0], "m_tween": { "m_duration": 0.5 } } ] },
		"FblAudioVisual": { "m_audioVisualEvs": [
			{ "m_eventId": "ev_open", "m_tween": { "m_tweenId": "tw_open" }, "m_onDoneTweenEv": { "m_eventId": "ev_done" } },
			{ "m_eventId": "ev_halt", "m_tweensToStop": ["tw_open"] }, { "m_eventId": "ev_freeze", "m_stopAllTweens": true } ] } })");
	struct {
		std::string then;
		List after;
	} cases[] = {{"ev_x", {}}, {"ev_halt", {"Door Internal ev_done"}}, {"ev_freeze", {}}};
	for (auto& [then, after] : cases) {
		CAPTURE(then);
		room.Send("Door", "ev_open");
		room.world.Run(0.2f);
		room.Send("Door", then);
		heard.clear();
		room.world.Run(0.1f);
		CHECK(heard == after);
		room.world.Run(0.3f);
		CHECK(heard.size() == (then == "ev_freeze" ? 0 : 1));
	}
}

TEST_CASE("a toggle that was halted on its way can be tapped again") {
	Room room(R"({ "name": "Lamp", "Fixture": { "tap": true }, "FblTapToggleTween": {},
		"TweenScale": { "m_tweenData": { "m_id": "tw_true" }, "m_scaleData": [ { "m_scale": [2, 2], "m_tween": { "m_duration": 0.5 } } ] },
		"TweenScale 2": { "m_tweenData": { "m_id": "tw_false" }, "m_scaleData": [ { "m_scale": [1, 1], "m_tween": { "m_duration": 0.5 } } ] },
		"FblAudioVisual": { "m_audioVisualEvs": [ { "m_eventId": "ev_freeze", "m_stopAllTweens": true } ] } })");
	room.child.Tap("Lamp");
	room.world.Run(0.1f);
	room.Send("Lamp", "ev_freeze");
	room.child.Tap("Lamp");
	room.world.Run(1);
	CHECK(room["Lamp"].Object().LocalScale().x == 1);
}

TEST_CASE("a surface passes on what lands on it, and may refuse it") {
	Room room(
		R"({ "name": "Shelf", "Fixture": { "visible": false }, "FblSurfaceTriggerSender": {}, "Surfaces": { "parts": [
		{ "name": "Board", "at": [0, -1], "size": [8, 0.1] } ] } }, )" +
		Thing("ToyA", "[-5, -3.7]") + ", " + Thing("ToyB", "[5, -3.7]"));
	auto& sender = *room["Shelf"].GetFblComponent<FblSurfaceTriggerSender>();
	std::string notes;
	sender.OnValidCheck = [](FblObject& object) { return object.Object().name != "ToyB"; };
	sender.OnSurfaceSelected.push_back([&](FblObject& object) { notes += object.Object().name + " comes, "; });
	sender.OnLanded.push_back([&](FblObject& object) { notes += object.Object().name + " lands, "; });
	sender.OnRemoved.push_back([&](FblObject& object) { notes += object.Object().name + " goes, "; });
	for (const char* toy : {"ToyA", "ToyB"}) {
		room.child.Drag(toy, "640,300");
		room.world.Run(2);
	}
	room.child.Drag("ToyA", "300,600");
	CHECK(notes == "ToyA comes, ToyA lands, ToyA goes, ");
}

TEST_CASE("a host drives its animator by hand") {
	Room room(
		R"({ "name": "Cat", "Animator": { "controller": "Animations/Test/Nod" }, "FblAnimationBase": { "m_animator": "." } })");
	auto& animation = *room.world.Find("Cat")->Get<FblAnimationBase>();
	auto& animator = *room.world.Find("Cat")->Get<Animator>();
	animator.advancesByStep = false;
	animation.InitAnimation();
	animation.SetDefaultAnim("Still");
	animation.PlayAnimation("Nod", 0);
	room.world.Run(1);
	CHECK(animator.Progress() == 0);
	animation.UpdateAnimation(0.2f);
	CHECK(animator.Object().LocalAngle() == doctest::Approx(25));
	animation.PlayFromFrame("Nod", 0.1f); // in seconds, for the clip that is showing
	animation.UpdateAnimation(0);
	CHECK(animator.Progress() == doctest::Approx(0.25));
	animation.Stop();
	CHECK(animator.StateName() == "Still");
	animation.PlayAnimation("Nod", 0); // it is switched off
	CHECK(animator.StateName() == "Still");
}

TEST_CASE("a window that grows shows nothing beyond the room's end") {
	Room room("TestRoom", "");
	auto& view = room.Game().GetMainCameraController();
	view.SetPos({99, 0});
	CHECK(view.RightBorder() == doctest::Approx(16));
	SetScreenSize({1600, 720});
	room.world.Step();
	CHECK(view.RightBorder() == doctest::Approx(16));
	SetScreenSize({1280, 720});
}
