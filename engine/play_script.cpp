#include "engine/play_script.h"
#include "engine/log.h"
#include "engine/particles.h"
#include <fstream>
#include <sstream>

std::function<bool(const Collider2D&)> PlayScript::takesTouches = [](const Collider2D&) { return true; };
std::function<Collider2D*(Vector2)> PlayScript::touchedAt = [](Vector2 point) {
	auto colliders = CollidersAt(point);
	return colliders.empty() ? nullptr : colliders.back();
};
std::string PlayScript::picturesPath, PlayScript::touchAreaPath;
std::map<std::string, std::function<void(PlayScript&, const std::string&)>> PlayScript::commands;

PlayScript::PlayScript(World& world) : step([&world] { world.Step(); }), m_world(world) {}
PlayScript::~PlayScript() = default;

// ---- The text

static std::string Trim(const std::string& text) {
	size_t from = text.find_first_not_of(" \t\r"), to = text.find_last_not_of(" \t\r");
	return from == std::string::npos ? std::string() : text.substr(from, to - from + 1);
}

static std::optional<float> ReadNumber(const std::string& text) {
	std::istringstream in(text);
	float number;
	if (in >> number && in.eof()) return number;
	return std::nullopt;
}

static float Seconds(const std::string& text) {
	constexpr float day = 24 * 60 * 60;
	auto seconds = ReadNumber(text);
	if (!seconds || *seconds < 0 || *seconds > day) throw PlayError("\"" + text + "\" is no number of seconds");
	return *seconds;
}

// What follows the last such word goes out of the text.
static std::optional<std::string> TakeAfter(std::string& text, const std::string& word) {
	size_t at = text.rfind(word);
	if (at == std::string::npos) return std::nullopt;
	std::string after = Trim(text.substr(at + word.size()));
	text = Trim(text.substr(0, at));
	return after;
}

void PlayScript::Run(const std::string& text) {
	std::istringstream lines(text);
	int number = 0;
	size_t known = Problems().size();
	for (std::string line; std::getline(lines, line);) {
		number++;
		line = Trim(line.substr(0, line.find('#')));
		if (line.empty()) continue;
		try {
			Obey(line);
			if (Problems().size() > known) throw PlayError(Problems()[known]);
		} catch (const PlayError& error) {
			throw PlayError("line " + std::to_string(number) + ", " + line + ": " + error.what());
		}
	}
}

void PlayScript::Obey(const std::string& line) {
	size_t space = std::min(line.find(' '), line.size());
	std::string word = line.substr(0, space), rest = Trim(line.substr(space));
	if (word == "background" && rest.empty()) return Background();
	if (rest.empty()) throw PlayError("something is missing");
	if (word == "wait") return Wait(Seconds(rest));
	if (word == "tap") return Tap(rest);
	if (word == "drag") return ObeyDrag(rest);
	if (word == "shot") return Shot(rest);
	if (word == "film") return Film(rest);
	if (word == "tell") return void(std::printf("%s\n", Tell(rest).c_str()));
	if (auto added = commands.find(word); added != commands.end()) return added->second(*this, rest);
	if (word != "hold") throw PlayError("there is no command \"" + word + "\"");
	auto seconds = TakeAfter(rest, " ");
	Hold(rest, Seconds(seconds.value_or("")));
}

void PlayScript::ObeyDrag(std::string rest) {
	float seconds = 0.4f;
	std::string withoutTime = rest;
	if (auto time = TakeAfter(withoutTime, " in "); time && ReadNumber(*time))
		seconds = Seconds(*time), rest = withoutTime;
	if (auto target = TakeAfter(rest, " into ")) return Drag(rest, *target, End::OwnMiddle, seconds);
	if (auto target = TakeAfter(rest, " onto ")) return Drag(rest, *target, End::OwnFoot, seconds);
	if (auto target = TakeAfter(rest, " to ")) return Drag(rest, *target, End::Finger, seconds);
	throw PlayError("it isn't said where to");
}

// ---- The commands

void PlayScript::Wait(float seconds) {
	for (long left = std::lround(seconds / StepTime); left > 0; left--) step();
}

void PlayScript::Tap(const std::string& what) { Hold(what, 0.1f); }

void PlayScript::Hold(const std::string& what, float seconds) {
	Press(PointOn(what));
	Wait(seconds);
	Release();
}

void PlayScript::Drag(const std::string& what, const std::string& where, End end, float seconds) {
	auto point = ReadPoint(where);
	Ref<SceneObject> thing = ReadPoint(what) ? nullptr : &Get(what), target = point ? nullptr : &Get(where);
	if (end != End::Finger && !(thing && target)) throw PlayError("only an object can be dragged into or onto another");

	Press(PointOn(what));
	Wait(0.05f);
	if (!point) ScrollTo(target);
	Glide(point ? *point : MiddleOnScreen(target), seconds);
	if (!point) Follow(target);
	if (end != End::Finger) BringTo(thing, target, end);
	Wait(0.05f);
	Release();
}

// Rounded, and never "-0.000".
static std::string ToText(float value) {
	char text[64];
	std::snprintf(text, sizeof text, "%.3f", std::round(value * 1000.0) / 1000 + 0.0);
	return text;
}

std::string PlayScript::Tell(const std::string& name) const {
	SceneObject* object = Find(name);
	if (!object) return "there is no object \"" + name + "\"";
	Vector3 position = object->Position(), scale = object->Scale();
	float angle = object->Angle() >= 359.9995f ? 0 : object->Angle();
	return object->name + (object->Parent() ? " in " + object->Parent()->Path() : "") + " at " + ToText(position.x) +
		", " + ToText(position.y) + " scale " + ToText(scale.x) + ", " + ToText(scale.y) + " angle " + ToText(angle);
}

void PlayScript::Shot(const std::string& file) {
	if (!drawing && !m_ownDrawing) m_ownDrawing = std::make_unique<Drawing>(nullptr);
	auto picture = (drawing ? drawing : m_ownDrawing.get())->Picture(int(pictureSize.x), int(pictureSize.y));
	std::ofstream out(file, std::ios::binary);
	if (picture) out << picture->ToPng();
	out.close();
	if (!picture || !out) throw PlayError("the picture can't be written");
}

void PlayScript::Background() {
	m_world.PutAway();
	m_world.TakeUp();
}

void PlayScript::Film(const std::string& file) {
	if (m_unfilmedStep) step = std::exchange(m_unfilmedStep, nullptr);
	if (file == "off") return;
	m_unfilmedStep = step;
	step = [this, file, steps = 0]() mutable {
		m_unfilmedStep();
		if (steps++ % 6) return;
		char number[16];
		std::snprintf(number, sizeof number, "%02d", steps / 6);
		Shot(file + number + ".png");
	};
}

// ---- Finding things

static void Collect(const SceneObject& below, const std::string& path, std::vector<SceneObject*>& found) {
	for (size_t i = 0; i < below.ChildCount(); i++) {
		SceneObject& child = below.Child(i);
		size_t slash = std::min(path.find('/'), path.size());
		if (child.name == path.substr(0, slash))
			if (SceneObject* match = child.Find(path.substr(slash))) found.push_back(match);
		Collect(child, path, found);
	}
}

// Those that can be seen come first: a pool may keep others of that name.
SceneObject* PlayScript::Find(const std::string& path) const {
	std::vector<SceneObject*> found;
	Collect(m_world.Top(), path, found);
	Collect(m_world.Kept(), path, found);
	for (SceneObject* object : found)
		if (object->IsActive()) return object;
	return found.empty() ? nullptr : found[0];
}

SceneObject& PlayScript::Get(const std::string& path) const {
	SceneObject* object = Find(path);
	if (!object) throw PlayError("there is no object \"" + path + "\"");
	if (!object->IsActive()) throw PlayError("\"" + path + "\" isn't active");
	return *object;
}

std::optional<Vector2> PlayScript::ReadPoint(const std::string& text) const {
	size_t comma = text.find(',');
	if (comma == std::string::npos) return std::nullopt;
	auto x = ReadNumber(Trim(text.substr(0, comma))), y = ReadNumber(Trim(text.substr(comma + 1)));
	if (!x || !y) return std::nullopt;
	Vector2 screen = ScreenSize();
	return Vector2{*x * screen.x / pictureSize.x, screen.y - *y * screen.y / pictureSize.y};
}

// ---- Where a finger goes

static Camera& View() {
	Camera* camera = Camera::Main();
	if (!camera) throw PlayError("there is no camera");
	return *camera;
}

static bool IsInView(Vector2 screen) { return Rect{0, 0, ScreenSize().x - 1, ScreenSize().y - 1}.Contains(screen); }

Collider2D* PlayScript::TouchArea(const SceneObject& object) const {
	for (const std::string& path : {touchAreaPath, std::string()})
		if (SceneObject* at = object.Find(path))
			for (Collider2D* collider : at->GetAll<Collider2D>())
				if (collider->IsRunning() && takesTouches(*collider)) return collider;
	return nullptr;
}

std::optional<Bounds> PlayScript::Pictures(const SceneObject& object) const {
	const SceneObject* pictures = object.Find(picturesPath);
	std::optional<Bounds> drawn;
	for (Renderer* renderer : (pictures ? pictures : &object)->GetAllBelow<Renderer>(Search::ActiveOnly)) {
		Bounds bounds = renderer->WorldBounds();
		if (!renderer->IsRunning() || bounds.size.XY() == Vector2() || dynamic_cast<ParticleSystem*>(renderer))
			continue;
		if (!drawn) drawn = bounds;
		Vector3 min = drawn->Min(), max = drawn->Max(), low = bounds.Min(), high = bounds.Max();
		drawn = Bounds::FromMinMax(
			{std::min(min.x, low.x), std::min(min.y, low.y)}, {std::max(max.x, high.x), std::max(max.y, high.y)});
	}
	return drawn;
}

Vector2 PlayScript::Middle(const SceneObject& object) const {
	if (Collider2D* area = TouchArea(object)) return area->WorldBounds().center.XY();
	auto drawn = Pictures(object);
	return drawn ? drawn->center.XY() : object.Position().XY();
}

Vector2 PlayScript::MiddleOnScreen(const SceneObject* object) const {
	if (!object) throw PlayError("it is gone");
	return View().WorldToScreen(Middle(*object));
}

// What a finger at this point would touch: the interface first.
SceneObject* PlayScript::TouchedAt(Vector2 screen) const {
	if (SceneObject* element = m_world.pointer.ElementAt(screen)) return element;
	Collider2D* touched = touchedAt(View().ScreenToWorld(screen).XY());
	return touched ? &touched->Object() : nullptr;
}

bool PlayScript::CanTouch(const SceneObject& object, Vector2 screen) const {
	if (!IsInView(screen)) return false;
	SceneObject* touched = TouchedAt(screen);
	if (Collider2D* area = TouchArea(object); area && touched == &area->Object()) return true;
	bool isElement = touched && touched == m_world.pointer.ElementAt(screen);
	if (isElement) return touched->IsBelow(object) || object.IsBelow(*touched);
	return !TouchArea(object);
}

Vector2 PlayScript::PointOn(const std::string& what) {
	if (auto point = ReadPoint(what)) return *point;
	PanTo(&Get(what));
	return FreePoint(Get(what));
}

// The middle, or the nearest point that nothing covers.
Vector2 PlayScript::FreePoint(const SceneObject& object) const {
	Vector2 middle = MiddleOnScreen(&object);
	Collider2D* area = TouchArea(object);
	if (CanTouch(object, middle)) return middle;

	std::optional<Vector2> nearest;
	constexpr int fineness = 20;
	for (int i = 1; area && i < fineness * fineness; i++) {
		Bounds bounds = area->WorldBounds();
		Vector2 share{(i % fineness + 0.5f) / fineness, (i / fineness + 0.5f) / fineness};
		Vector2 point = View().WorldToScreen(bounds.Min() + Vector3(share.x * bounds.size.x, share.y * bounds.size.y));
		if (nearest && Distance(point, middle) >= Distance(*nearest, middle)) continue;
		if (CanTouch(object, point)) nearest = point;
	}
	if (nearest) return *nearest;
	SceneObject* cover = TouchedAt(middle);
	throw PlayError(
		"\"" + object.name + "\" can't be touched" + (cover ? ": \"" + cover->Path() + "\" covers it" : ""));
}

// ---- What is out of view

void PlayScript::PanTo(Ref<SceneObject> object) {
	int missed = 0; // the finger took something along instead: a hat whose edge was there
	for (Vector2 at = MiddleOnScreen(object); !IsInView(at); at = MiddleOnScreen(object)) {
		Vector2 screen = ScreenSize(), way = screen * 0.5f - at;
		if (at.x >= 0 && at.x < screen.x - 1) way.x = 0;
		if (at.y >= 0 && at.y < screen.y - 1) way.y = 0;
		way = {
			std::clamp(way.x, -screen.x * 0.6f, screen.x * 0.6f), std::clamp(way.y, -screen.y * 0.6f, screen.y * 0.6f)};
		Vector2 hold = PointOfBackground(way);
		Press(hold);
		Glide(hold + way, 0.3f);
		Release();
		if (Distance(MiddleOnScreen(object), at) < 1 && ++missed == 3)
			throw PlayError("\"" + object->name + "\" is out of reach");
	}
}

// The background is the largest thing that takes touches.
Vector2 PlayScript::PointOfBackground(Vector2 way) const {
	Vector2 screen = ScreenSize(), best = screen * 0.5f - way * 0.5f;
	float largest = 0;
	for (int i = 0; i < 15 * 9; i++) {
		Vector2 point{screen.x * (i % 15 + 0.5f) / 15, screen.y * (i / 15 + 0.5f) / 9};
		if (!IsInView(point + way)) continue;
		SceneObject* touched = TouchedAt(point);
		auto* area = touched ? touched->Get<Collider2D>() : nullptr; // the interface has none
		Vector3 size = area ? area->WorldBounds().size : Vector3();
		if (size.x * size.y > largest) largest = size.x * size.y, best = point;
	}
	return best;
}

// Holds the dragged thing at the edge of the view until the target comes in.
void PlayScript::ScrollTo(Ref<SceneObject> target) {
	if (IsInView(MiddleOnScreen(target))) return;
	Vector2 screen = ScreenSize(), at = MiddleOnScreen(target);
	Glide({std::clamp(at.x, screen.x * 0.03f, screen.x * 0.97f), std::clamp(at.y, screen.y * 0.03f, screen.y * 0.97f)},
		0.4f);
	Vector3 before = View().Object().Position();
	for (int still = 0; !IsInView(MiddleOnScreen(target)); still++) { // the view comes after a moment
		if (still == 60) throw PlayError("\"" + target->name + "\" is out of reach");
		step();
		Vector3 now = View().Object().Position();
		if (now != before) still = 0;
		before = now;
	}
}

// The view may go on scrolling while the finger is on its way.
void PlayScript::Follow(Ref<SceneObject> target) {
	for (int left = 120; left > 0 && Distance(MiddleOnScreen(target), m_finger) > 0.5f; left--)
		Move(MiddleOnScreen(target));
}

Vector2 PlayScript::WayTo(Ref<SceneObject> target, Ref<SceneObject> thing, End end) const {
	Vector2 way = MiddleOnScreen(target) - MiddleOnScreen(thing);
	if (end != End::OwnFoot) return way;
	auto edges = [](Collider2D* box, const std::optional<Bounds>& pictures, const SceneObject& object) {
		return box ? box->WorldBounds() : pictures.value_or(Bounds{object.Position(), {}});
	};
	auto own = Pictures(*thing);
	float foot = edges(own ? nullptr : TouchArea(*thing), own, *thing).Min().y;
	float edge = edges(target->Get<Collider2D>(), Pictures(*target), *target).Max().y; // a board is a box
	way.y = View().WorldToScreen({0, edge}).y - View().WorldToScreen({0, foot}).y;
	return way;
}

// A dragged thing doesn't lie under the finger, and it lags behind.
void PlayScript::BringTo(Ref<SceneObject> thing, Ref<SceneObject> target, End end) {
	int arrived = 0;
	for (int left = 300; arrived < 6; left--) {
		if (left == 0) throw PlayError("\"" + thing->name + "\" doesn't follow the finger there");
		Vector2 missing = WayTo(target, thing, end);
		arrived = missing.Length() < 1 ? arrived + 1 : 0;
		Move(m_finger + missing * 0.2f);
	}
}

// ---- The finger

void PlayScript::Press(Vector2 point) {
	m_finger = point;
	m_world.touches.Press(point);
	step();
}

void PlayScript::Move(Vector2 point) {
	m_finger = point;
	m_world.touches.Move(point);
	step();
}

// Starts and ends slowly, as a hand does.
void PlayScript::Glide(Vector2 to, float seconds) {
	Vector2 from = m_finger;
	int steps = std::max(1, int(std::lround(seconds / StepTime)));
	for (int i = 1; i <= steps; i++) {
		float share = float(i) / steps;
		Move(from + (to - from) * (share * share * (3 - 2 * share)));
	}
}

void PlayScript::Release() {
	m_world.touches.Release(m_finger);
	step();
}
