#include "engine/field_reader.h"
#include "engine/log.h"
#include "engine/resources.h"
#include <limits>

FieldReader::FieldReader(JsonValue value, SceneObject* owner, std::string place)
	: m_levels{{value, {}}}, m_owner(owner), m_place(std::move(place)) {}

void FieldReader::Problem(const std::string& what) {
	if (!m_place.empty()) ReportProblem(m_place + ": " + what);
}

void FieldReader::WrongType(const char* wanted) {
	if (!At() || At().IsNull()) return; // nothing given: the default stays
	m_hadWrongType = true;
	Problem("\"" + m_field + "\" should be " + wanted);
}

void FieldReader::CheckUnknown() {
	auto& [value, asked] = m_levels.back();
	for (auto& key : value.Keys())
		if (key != "enabled" && std::ranges::find(asked, key) == asked.end())
			Problem("there is no field \"" + key + "\"");
}

bool FieldReader::Enter(const char* name) {
	m_levels.back().asked.push_back(name);
	JsonValue value = At()[name];
	if (!value) return false;
	m_field = name;
	m_levels.push_back({value, {}});
	return true;
}

void FieldReader::Leave() { m_levels.pop_back(); }

void FieldReader::BeginRecord() {
	if (!At().IsObject()) WrongType("a record");
}
void FieldReader::EndRecord() {
	if (!m_place.empty()) CheckUnknown();
}

size_t FieldReader::BeginList(size_t size) {
	if (At().IsList()) return At().Size();
	WrongType("a list");
	return size;
}

void FieldReader::Entry(size_t index) { m_levels.push_back({At()[index], {}}); }

void FieldReader::Value(bool& v) {
	if (At().IsBool()) v = At().Bool();
	else if (At().IsNumber()) v = At().Number() != 0;
	else WrongType("true or false");
}

void FieldReader::Value(int& v) {
	constexpr double least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
	if (At().IsNumber()) v = int(std::clamp(At().Number(), least, most));
	else if (At().IsBool()) v = At().Bool();
	else WrongType("a whole number");
}

void FieldReader::Value(double& v) {
	if (At().IsNumber()) v = At().Number();
	else WrongType("a number");
}

void FieldReader::Value(float& v) {
	constexpr double most = std::numeric_limits<float>::max();
	if (At().IsNumber()) v = float(std::clamp(At().Number(), -most, most));
	else WrongType("a number");
}

void FieldReader::Value(std::string& v) {
	if (At().IsText()) v = At().Text();
	else WrongType("a text");
}

// Numbers as a list, [1, 2], or by name, {"x": 1, "y": 2}.
bool FieldReader::ReadNumbers(float* numbers, size_t least, size_t most, const char* names) {
	bool isList = At().IsList() && At().Size() >= least && At().Size() <= most;
	if (!isList && !At().IsObject()) return false;
	for (size_t i = 0; i < most; i++) {
		m_levels.push_back({isList ? At()[i] : At()[std::string(1, names[i]).c_str()], {}});
		Value(numbers[i]);
		m_levels.pop_back();
	}
	return true;
}

void FieldReader::Value(Vector2& v) {
	float n[] = {v.x, v.y};
	if (ReadNumbers(n, 2, 2, "xy")) v = {n[0], n[1]};
	else WrongType("two numbers [x, y]");
}

void FieldReader::Value(Vector3& v) {
	float n[] = {v.x, v.y, v.z};
	if (ReadNumbers(n, 2, 3, "xyz")) v = {n[0], n[1], n[2]};
	else WrongType("three numbers [x, y, z]");
}

static bool ReadHex(const std::string& text, Color32& color) {
	if (text.empty() || text[0] != '#' || (text.size() != 7 && text.size() != 9)) return false;
	if (text.find_first_not_of("0123456789abcdefABCDEF", 1) != std::string::npos) return false;
	auto byte = [&](size_t at) { return uint8_t(std::stoi(text.substr(at, 2), nullptr, 16)); };
	color = {byte(1), byte(3), byte(5), text.size() == 9 ? byte(7) : uint8_t(255)};
	return true;
}

void FieldReader::Value(Color& v) {
	Color32 hex;
	float n[] = {v.r, v.g, v.b, v.a};
	if (At().IsText() && ReadHex(At().Text(), hex)) v = ToColor(hex);
	else if (ReadNumbers(n, 3, 4, "rgba")) v = {n[0], n[1], n[2], n[3]};
	else WrongType("a colour \"#rrggbb\"");
}

void FieldReader::Value(Color32& v) {
	float n[] = {float(v.r), float(v.g), float(v.b), float(v.a)};
	auto byte = [](float f) { return uint8_t(std::clamp(f, 0.0f, 255.0f)); };
	if (At().IsText() && ReadHex(At().Text(), v)) return;
	if (ReadNumbers(n, 3, 4, "rgba")) v = {byte(n[0]), byte(n[1]), byte(n[2]), byte(n[3])};
	else WrongType("a colour \"#rrggbb\"");
}

// What is missing is reported here, not by the loaders: they don't know who wants it.
template <class T, class Loader> void FieldReader::Load(T& v, Loader load, const std::string& kind) {
	if (!At().IsText()) return WrongType(("the path of a " + kind).c_str());
	std::string path = At().Text();
	v = path.empty() ? nullptr : load(path, Missing::IsFine);
	if (!v && !path.empty()) Problem("no " + kind + " \"" + path + "\"");
}
void FieldReader::Value(SpritePtr& v) { Load(v, LoadSprite, "picture"); }
void FieldReader::Value(MaterialPtr& v) { Load(v, LoadMaterial, "material"); }
void FieldReader::Value(AudioClipPtr& v) { Load(v, LoadClip, "sound"); }

void FieldReader::Named(int& v, std::span<const char* const> names) {
	if (!At().IsText()) {
		int number = v;
		Value(number);
		if (number >= 0 && size_t(number) < names.size()) v = number;
		else Problem("\"" + m_field + "\" has no value " + std::to_string(number));
		return;
	}
	for (size_t i = 0; i < names.size(); i++)
		if (At().Text() == names[i]) {
			v = int(i);
			return;
		}
	Problem("\"" + m_field + "\" has no value \"" + At().Text() + "\"");
}

// A path is looked for below the owner itself, then below each object above it. The uppermost has its name, too.
SceneObject* FieldReader::FindObject(const std::string& path) const {
	if (path == ".") return m_owner;
	for (SceneObject* at = m_owner; at; at = at->Parent()) {
		if (SceneObject* found = at->Find(path)) return found;
		if (!at->Parent() && at->name == path) return at;
	}
	return nullptr;
}

void FieldReader::Value(RefField&& v) {
	if (!m_owner) return; // records name objects, they don't point at them
	if (!At().IsText()) return WrongType("the path of an object");
	std::string path = At().Text();
	if (path.empty()) return void(v.Set(nullptr));

	int number = 0;
	if (size_t mark = path.rfind('#'); mark != std::string::npos) {
		number = std::max(0, std::atoi(path.c_str() + mark + 1) - 1);
		path.resize(mark);
	}
	constexpr const char* prefix = "template:";
	SceneObject* object =
		path.starts_with(prefix) ? KeepTemplate(path.substr(std::string(prefix).size())) : FindObject(path);
	if (!object) return Problem("\"" + m_field + "\": there is no object \"" + path + "\"");
	if (!v.Set(v.FindOn(*object, number)) || !v.Get()) Problem("\"" + m_field + "\": nothing on \"" + path + "\" fits");
}
