#include "engine/json.h"
#include "engine/field_reader.h"
#include "engine/sound.h"
#include "engine/sprite.h"
#include <charconv>
#include <nlohmann/json.hpp> // only here: it costs seconds in every file that includes it

using Json = nlohmann::ordered_json;

// ---- Reading

JsonValue JsonValue::Parse(const std::string& text, std::string* error) {
	// The library copies what it has read level by level, and a scene is walked like that, too: more brackets within
	// each other than anybody writes would overflow the stack.
	auto checkDepth = [](int depth, Json::parse_event_t, Json&) {
		if (depth > 200) throw std::length_error("there are more than 200 brackets within each other");
		return true;
	};
	auto whole = std::make_shared<Json>();
	try {
		*whole = Json::parse(text, checkDepth, true, true);
	} catch (const std::exception& problem) {
		if (error) *error = problem.what();
		return {};
	}
	JsonValue value;
	value.m_at = whole.get();
	value.m_whole = std::move(whole);
	return value;
}

static const Json& At(const void* at) { return *static_cast<const Json*>(at); }

bool JsonValue::IsObject() const { return m_at && At(m_at).is_object(); }
bool JsonValue::IsList() const { return m_at && At(m_at).is_array(); }
bool JsonValue::IsText() const { return m_at && At(m_at).is_string(); }
bool JsonValue::IsNumber() const { return m_at && At(m_at).is_number(); }
bool JsonValue::IsBool() const { return m_at && At(m_at).is_boolean(); }
bool JsonValue::IsNull() const { return m_at && At(m_at).is_null(); }
std::string JsonValue::Text() const { return IsText() ? At(m_at).get<std::string>() : std::string(); }
double JsonValue::Number() const { return IsNumber() ? At(m_at).get<double>() : 0; }
bool JsonValue::Bool() const { return IsBool() && At(m_at).get<bool>(); }
size_t JsonValue::Size() const { return m_at ? At(m_at).size() : 0; }

JsonValue JsonValue::operator[](const char* key) const {
	JsonValue value;
	if (!IsObject()) return value;
	auto found = At(m_at).find(key);
	if (found == At(m_at).end()) return value;
	value.m_whole = m_whole;
	value.m_at = &*found;
	return value;
}

JsonValue JsonValue::operator[](size_t index) const {
	JsonValue value;
	if (!IsList() || index >= Size()) return value;
	value.m_whole = m_whole;
	value.m_at = &At(m_at)[index];
	return value;
}

std::vector<std::string> JsonValue::Keys() const {
	std::vector<std::string> keys;
	if (IsObject())
		for (auto& [key, value] : At(m_at).items()) keys.push_back(key);
	return keys;
}

struct JsonReader::Body {
	JsonValue whole;
	FieldReader reader;
	explicit Body(const std::string& text) : whole(JsonValue::Parse(text)), reader(whole) {}
};

JsonReader::JsonReader(const std::string& text) : m_body(std::make_unique<Body>(text)) {}
JsonReader::~JsonReader() = default;
bool JsonReader::IsReadable() const { return m_body->whole.IsObject() && !m_body->reader.HadWrongType(); }
Fields& JsonReader::List() { return m_body->reader; }

// ---- Writing

// Straight into the text, value by value: a place has twenty thousand, and is saved while the child plays.
struct JsonWriter::Body : Fields {
	std::string text = "{";

	void Put(const Json& v) { text += v.dump(-1, ' ', false, Json::error_handler_t::replace); }
	void Next() {
		if (text.back() != '{' && text.back() != '[') text += ',';
	}

	// The shortest text that reads back as the same float: 0.15, not 0.15000000596046448.
	static double Short(float v) {
		if (!std::isfinite(v)) return 0;
		char text[32] = {};
		std::to_chars(text, text + sizeof text, v);
		return std::strtod(text, nullptr);
	}

	using Fields::Value;
	void Value(bool& v) override { Put(v); }
	void Value(int& v) override { text += std::to_string(v); }
	void Value(float& v) override {
		double number = Short(v);
		Value(number);
	}
	void Value(double& v) override {
		char digits[64]; // as dump() writes them, without a tree around each
		text.append(digits, nlohmann::detail::to_chars(digits, std::end(digits), std::isfinite(v) ? v : 0));
	}
	void Value(std::string& v) override {
		bool isPlain = std::ranges::all_of(v, [](char c) { return c >= ' ' && c <= '~' && c != '"' && c != '\\'; });
		if (isPlain) text.append("\"").append(v).append("\"");
		else Put(v);
	}
	void Value(Vector2& v) override { Put({{"x", Short(v.x)}, {"y", Short(v.y)}}); }
	void Value(Vector3& v) override { Put({{"x", Short(v.x)}, {"y", Short(v.y)}, {"z", Short(v.z)}}); }
	void Value(Color& v) override { Put({{"r", Short(v.r)}, {"g", Short(v.g)}, {"b", Short(v.b)}, {"a", Short(v.a)}}); }
	void Value(Color32& v) override { Put({{"r", v.r}, {"g", v.g}, {"b", v.b}, {"a", v.a}}); }
	void Value(SpritePtr& v) override { Put(v ? v->path : ""); }
	void Value(MaterialPtr& v) override { Put(v ? v->path : ""); }
	void Value(AudioClipPtr& v) override { Put(v ? v->path : ""); }
	void Value(RefField&&) override { Put(nullptr); } // a record outlives the scene: it names objects
	void Named(int& v, std::span<const char* const>) override { Value(v); }

	bool Enter(const char* name) override { return Next(), text.append("\"").append(name).append("\":"), true; }
	void Leave() override {}
	void BeginRecord() override { text += '{'; }
	void EndRecord() override { text += '}'; }
	size_t BeginList(size_t size) override { return text += '[', size; }
	void EndList() override { text += ']'; }
	void Entry(size_t) override { Next(); }
};

JsonWriter::JsonWriter() : m_body(std::make_unique<Body>()) {}
JsonWriter::~JsonWriter() = default;
Fields& JsonWriter::List() { return *m_body; }
std::string JsonWriter::Finish(bool pretty) {
	m_body->text += '}';
	return pretty ? Json::parse(m_body->text).dump(4) : std::move(m_body->text);
}
