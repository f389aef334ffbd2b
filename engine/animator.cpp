#include "engine/animator.h"
#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/field_reader.h"
#include "engine/log.h"
#include "engine/resources.h"
#include <cfloat>
#include <map>

namespace {

// ---- The controller as it's written

struct SpriteKey {
	float time = 0;
	SpritePtr sprite;
	void List(Fields& f) { f("time", time), f("sprite", sprite); }
};

struct PartRecord {
	std::string part; // a path below the animator; empty for its own object
	std::vector<Vector3> position, scale, angle, alpha, active;
	std::vector<SpriteKey> sprite;
	bool isLinear = false;
	void List(Fields& f) {
		f("part", part), f("position", position), f("scale", scale), f("angle", angle);
		f("alpha", alpha), f("active", active), f("sprite", sprite), f("isLinear", isLinear);
	}
};

struct ClipRecord {
	std::string name;
	float length = 0; // 0: up to its last key
	bool loops = false;
	std::vector<PartRecord> parts;
	void List(Fields& f) { f("name", name), f("length", length), f("loops", loops), f("parts", parts); }
};

struct Parameter {
	std::string name;
	ParameterKind kind = ParameterKind::Bool;
	float value = 0;
	void List(Fields& f) { f("name", name), f("kind", kind), f("value", value); }
};

struct State {
	std::string name, clip, tag;
	float speed = 1;
	void List(Fields& f) { f("name", name), f("clip", clip), f("tag", tag), f("speed", speed); }
};

struct Condition {
	std::string parameter;
	bool isOn = true;
	float above = -FLT_MAX, below = FLT_MAX;
	void List(Fields& f) { f("parameter", parameter), f("isOn", isOn), f("above", above), f("below", below); }
};

struct Transition {
	std::string from, to;
	std::vector<Condition> when;
	float blend = 0; // seconds
	float exit = -1; // the share of the clip after which it may come
	void List(Fields& f) { f("from", from), f("to", to), f("when", when), f("blend", blend), f("exit", exit); }
};

struct ControllerRecord {
	std::vector<Parameter> parameters;
	std::vector<ClipRecord> clips;
	std::vector<State> states;
	std::vector<Transition> transitions;
	void List(Fields& f) {
		f("parameters", parameters), f("clips", clips), f("states", states), f("transitions", transitions);
	}
};

// ---- The controller as it's played: each clip has a track for everything that some clip moves

enum class Property { Position, Scale, Angle, Alpha, Active, Sprite };

struct Look {
	float x = 0, y = 0;
	SpritePtr sprite;
};

struct Track {
	std::vector<std::pair<float, Look>> keys; // none: it rests
	bool isLinear = false;
};

struct Clip {
	std::string name;
	float length = 1;
	bool loops = false;
	std::vector<Track> tracks;
};

struct Controller : ControllerRecord {
	struct Channel {
		std::string part;
		Property property;
	};
	std::vector<Channel> channels;
	std::vector<Clip> playable;

	Track& TrackOf(Clip& clip, const std::string& part, Property property);
	void Prepare(const ClipRecord& record);
	void Check(const std::string& path) const;
	template <class T> static const T* Find(const std::vector<T>& list, const std::string& name) {
		auto found = std::ranges::find(list, name, &T::name);
		return found == list.end() ? nullptr : &*found;
	}
};

Track& Controller::TrackOf(Clip& clip, const std::string& part, Property property) {
	auto isIt = [&](const Channel& channel) { return channel.part == part && channel.property == property; };
	size_t index = std::ranges::find_if(channels, isIt) - channels.begin();
	if (index == channels.size()) channels.push_back({part, property});
	if (clip.tracks.size() <= index) clip.tracks.resize(index + 1);
	return clip.tracks[index];
}

void Controller::Prepare(const ClipRecord& record) {
	Clip& clip = playable.emplace_back();
	clip.name = record.name;
	clip.loops = record.loops;
	float lastKey = 0;
	for (auto& part : record.parts) {
		auto add = [&](Property property, float time, Look look) {
			Track& track = TrackOf(clip, part.part, property);
			track.isLinear = part.isLinear;
			track.keys.push_back({time, look});
			lastKey = std::max(lastKey, time);
		};
		for (auto& key : part.position) add(Property::Position, key.x, {key.y, key.z, {}});
		for (auto& key : part.scale) add(Property::Scale, key.x, {key.y, key.z, {}});
		for (auto& key : part.angle) add(Property::Angle, key.x, {key.y, 0, {}});
		for (auto& key : part.alpha) add(Property::Alpha, key.x, {key.y, 0, {}});
		for (auto& key : part.active) add(Property::Active, key.x, {key.y, 0, {}});
		for (auto& key : part.sprite) add(Property::Sprite, key.time, {0, 0, key.sprite});
	}
	clip.length = record.length > 0 ? record.length : lastKey > 0 ? lastKey : 1;
}

void Controller::Check(const std::string& path) const {
	auto check = [&](bool isKnown, const char* kind, const std::string& name) {
		if (!isKnown) ReportProblem(path + ": there is no " + kind + " \"" + name + "\"");
	};
	for (auto& state : states) check(Find(playable, state.clip), "clip", state.clip);
	for (auto& transition : transitions) {
		check(transition.from.empty() || Find(states, transition.from), "state", transition.from);
		check(Find(states, transition.to), "state", transition.to);
		for (auto& condition : transition.when)
			check(Find(parameters, condition.parameter), "parameter", condition.parameter);
	}
}

std::shared_ptr<const Controller> LoadController(const std::string& path) {
	static std::map<std::string, std::pair<std::string, std::shared_ptr<const Controller>>> known;
	auto text = LoadText(path);
	if (!text) return nullptr;
	auto& [knownText, shared] = known[path];
	if (shared && knownText == *text) return shared;

	std::string error;
	JsonValue value = JsonValue::Parse(*text, &error);
	if (!value.IsObject()) return ReportProblem(path + ": " + error), nullptr;
	auto controller = std::make_shared<Controller>();
	FieldReader reader(value, nullptr, path);
	controller->List(reader);
	reader.CheckUnknown();
	for (auto& state : controller->states)
		if (state.clip.empty()) state.clip = state.name;
	for (auto& clip : controller->clips) controller->Prepare(clip);
	for (auto& clip : controller->playable) clip.tracks.resize(controller->channels.size());
	controller->Check(path);
	knownText = *text;
	return shared = controller;
}

Look Between(const Look& a, const Look& b, float share, Property property) {
	if (property >= Property::Active) return a;
	return {a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share, {}};
}

Look At(const Track& track, float time, Property property) {
	auto next = std::ranges::find_if(track.keys, [&](auto& key) { return key.first > time; });
	if (next == track.keys.begin()) return next->second;
	auto last = std::prev(next);
	if (next == track.keys.end()) return last->second;
	float share = (time - last->first) / (next->first - last->first);
	if (!track.isLinear) share = share * share * (3 - 2 * share);
	return Between(last->second, next->second, share, property);
}

// ---- What is moved

struct Mover {
	Ref<SceneObject> object;
	Property property;
	Look rest, old; // before the animator moved it, and when the present blending began

	Look Now() const;
	void Set(const Look& look) const;
};

Look Mover::Now() const {
	if (!object) return {};
	auto* renderer = object->Get<Renderer>();
	auto* picture = object->Get<SpriteRenderer>();
	switch (property) {
	case Property::Position: return {object->LocalPosition().x, object->LocalPosition().y, {}};
	case Property::Scale: return {object->LocalScale().x, object->LocalScale().y, {}};
	case Property::Angle: return {object->LocalAngle(), 0, {}};
	case Property::Alpha: return {renderer ? renderer->color.a : 1, 0, {}};
	case Property::Active: return {float(object->IsSelfActive()), 0, {}};
	case Property::Sprite: return {0, 0, picture ? picture->sprite : nullptr};
	}
	return {};
}

void Mover::Set(const Look& look) const {
	if (!object) return;
	switch (property) {
	case Property::Position: return object->SetLocalPosition({look.x, look.y, object->LocalPosition().z});
	case Property::Scale: return object->SetLocalScale({look.x, look.y, object->LocalScale().z});
	case Property::Angle: return object->SetLocalAngle(look.x);
	case Property::Active: return object->SetActive(look.x > 0.5f);
	case Property::Alpha:
		if (auto* renderer = object->Get<Renderer>()) renderer->color.a = look.x;
		return;
	case Property::Sprite:
		if (auto* picture = object->Get<SpriteRenderer>()) picture->sprite = look.sprite;
		return;
	}
}

} // namespace

// ---- The animator

struct Animator::Body {
	std::string path;
	std::shared_ptr<const Controller> controller;
	std::vector<Parameter> parameters;
	std::vector<Mover> movers; // one for each channel
	const State* state = nullptr;
	const Clip* clip = nullptr;                 // there is none for a state that lacks it
	float time = 0, blend = 0, blendLength = 0; // seconds

	void Load(const std::string& newPath, SceneObject& owner);
	void Enter(const State& next, float blendSeconds, float startSeconds);
	void TakeTransition();
	bool IsDue(const Transition& transition);
	void Show();

	Parameter* Find(const std::string& name) {
		auto found = std::ranges::find(parameters, name, &Parameter::name);
		return found == parameters.end() ? nullptr : &*found;
	}
	const Clip* ClipOf(const State& of) const { return Controller::Find(controller->playable, of.clip); }
	float Length() const { return clip ? clip->length : 1; }
};

void Animator::Body::Load(const std::string& newPath, SceneObject& owner) {
	*this = {};
	path = newPath;
	controller = path.empty() ? nullptr : LoadController(path);
	if (!controller) return;
	parameters = controller->parameters;
	for (auto& [part, property] : controller->channels) {
		SceneObject* object = owner.Find(part);
		if (!object) ReportProblem(path + ": there is no part \"" + part + "\"", &owner);
		auto& mover = movers.emplace_back(Mover{object, property, {}, {}});
		mover.rest = mover.Now();
	}
	if (!controller->states.empty()) Enter(controller->states.front(), 0, 0);
}

void Animator::Body::Enter(const State& next, float blendSeconds, float startSeconds) {
	state = &next;
	clip = ClipOf(next);
	time = startSeconds;
	blend = 0;
	blendLength = blendSeconds;
	for (auto& mover : movers) mover.old = mover.Now();
}

bool Animator::Body::IsDue(const Transition& transition) {
	if (transition.from.empty() ? transition.to == state->name : transition.from != state->name) return false;
	float exit = transition.exit < 0 && transition.when.empty() ? 1 : transition.exit;
	return time / Length() >= exit && std::ranges::all_of(transition.when, [&](auto& condition) {
		Parameter* parameter = Find(condition.parameter);
		if (!parameter) return false;
		if (parameter->kind != ParameterKind::Float) return (parameter->value != 0) == condition.isOn;
		return parameter->value > condition.above && parameter->value < condition.below;
	});
}

void Animator::Body::TakeTransition() {
	if (blend < blendLength) return;
	auto due = std::ranges::find_if(controller->transitions, [&](auto& transition) { return IsDue(transition); });
	if (due == controller->transitions.end()) return;
	for (auto& condition : due->when)
		if (auto* used = Find(condition.parameter); used->kind == ParameterKind::Trigger) used->value = 0;
	if (auto* next = Controller::Find(controller->states, due->to)) Enter(*next, due->blend, 0);
}

void Animator::Body::Show() {
	float at = clip && clip->loops ? std::fmod(time, clip->length) : std::min(time, Length());
	for (size_t i = 0; i < movers.size(); i++) {
		auto& mover = movers[i];
		bool rests = !clip || clip->tracks[i].keys.empty();
		Look look = rests ? mover.rest : At(clip->tracks[i], at, mover.property);
		if (blend < blendLength && mover.property < Property::Active) {
			Look old = mover.old;
			if (mover.property == Property::Angle)
				old.x = look.x - std::remainder(look.x - old.x, 360.0f); // the short way
			look = Between(old, look, blend / blendLength, mover.property);
		}
		mover.Set(look);
	}
}

Animator::Animator() : m_body(std::make_unique<Body>()) {}
Animator::~Animator() = default;
void Animator::Authored(Fields& f) {
	f("controller", controller), f("advancesByStep", advancesByStep), f("speed", speed);
}

Animator::Body& Animator::Ready() const {
	if (m_body->path != controller) m_body->Load(controller, Object());
	return *m_body;
}

void Animator::Created() { Ready(); }

void Animator::LateStep(float dt) {
	if (advancesByStep) Advance(dt);
}

void Animator::Advance(float dt) {
	Body& body = Ready();
	if (!body.state) return;
	body.time += dt * speed * body.state->speed;
	body.blend += dt * speed;
	body.TakeTransition();
	body.Show();
}

void Animator::Settle() {
	for (auto& mover : m_body->movers)
		if (mover.property <= Property::Angle) mover.Set(mover.rest);
}

void Animator::Play(const std::string& state, float start) { CrossFade(state, 0, start); }

void Animator::CrossFade(const std::string& state, float blend, float start) {
	Body& body = Ready();
	const State* next = body.controller ? Controller::Find(body.controller->states, state) : nullptr;
	const Clip* clip = next ? body.ClipOf(*next) : nullptr;
	float length = clip ? clip->length : 1;
	CrossFadeSeconds(state, blend * length, start * length);
}

void Animator::CrossFadeSeconds(const std::string& state, float blend, float start) {
	Body& body = Ready();
	const State* next = body.controller ? Controller::Find(body.controller->states, state) : nullptr;
	if (next) body.Enter(*next, blend, start);
	else ReportProblem("the animator has no state \"" + state + "\"", &Object());
}

// ---- Parameters

void Animator::SetFloat(const std::string& name, float value) {
	if (Parameter* parameter = Ready().Find(name)) parameter->value = value;
	else ReportProblem("the animator has no parameter \"" + name + "\"", &Object());
}

float Animator::GetFloat(const std::string& name) const {
	Parameter* parameter = Ready().Find(name);
	return parameter ? parameter->value : 0;
}

void Animator::SetBool(const std::string& name, bool value) { SetFloat(name, value); }
void Animator::SetTrigger(const std::string& name) { SetFloat(name, 1); }
bool Animator::GetBool(const std::string& name) const { return GetFloat(name) != 0; }

bool Animator::HasParameter(const std::string& name, ParameterKind kind) const {
	Parameter* parameter = Ready().Find(name);
	return parameter && parameter->kind == kind;
}

// ---- What plays

std::string Animator::StateName() const { return Ready().state ? m_body->state->name : std::string(); }
std::string Animator::StateTag() const { return Ready().state ? m_body->state->tag : std::string(); }
std::string Animator::ClipName() const { return Ready().clip ? m_body->clip->name : std::string(); }
float Animator::Progress() const { return Ready().time / m_body->Length(); }
bool Animator::IsInTransition() const { return Ready().blend < m_body->blendLength; }

COMPONENT(Animator)
