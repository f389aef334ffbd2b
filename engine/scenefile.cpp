#include "engine/scenefile.h"
#include "engine/classes.h"
#include "engine/field_reader.h"
#include "engine/layers.h"
#include "engine/log.h"
#include "engine/resources.h"
#include <set>

namespace {

// Each is read because of the one before it. What is in one of them can't be like that one.
std::vector<std::string> filesBeingRead;

// The tree is built first, with its builders; then fields are read, so that references find everything.
class ObjectFile {
public:
	explicit ObjectFile(std::string file) : m_file(std::move(file)) {}

	std::unique_ptr<SceneObject> Read(const JsonValue& json) {
		filesBeingRead.push_back(m_file);
		auto object = Make(json);
		Refine(*object, json);
		for (auto& [component, fields] : m_unread) {
			FieldReader reader(fields, &component->Object(), Place(component->Object(), ClassName(*component)));
			component->AllAuthored(reader);
			reader.CheckUnknown();
			if (auto enabled = fields["enabled"]) component->SetEnabled(enabled.Bool());
		}
		for (auto& [builder, built] : m_builders) builder->Finish(*built);
		filesBeingRead.pop_back();
		return object;
	}

private:
	struct Unread {
		Component* component;
		JsonValue fields;
	};

	std::string Place(SceneObject& object, const std::string& part) const {
		return m_file + ": " + object.Path() + ": " + part;
	}

	std::unique_ptr<SceneObject> Make(const JsonValue& json) const {
		std::string like = json["like"].Text(), start = m_file + ": \"" + json["name"].Text() + "\"";
		if (like.empty()) return std::make_unique<SceneObject>();
		if (like == m_file) ReportProblem(start + " is like itself");
		else if (std::ranges::find(filesBeingRead, like) != filesBeingRead.end())
			ReportProblem(start + " is like \"" + like + "\", which is made of it");
		else if (SceneObject* original = LoadTemplate(like, Missing::IsFine)) return CopyForLater(*original);
		else ReportProblem(start + ": no template \"" + like + "\"");
		return std::make_unique<SceneObject>();
	}

	void Refine(SceneObject& object, const JsonValue& json) {
		if (auto name = json["name"]) object.name = name.Text();
		for (auto& key : json.Keys()) {
			if (std::isupper(static_cast<unsigned char>(key[0]))) ReadComponent(object, key, json[key.c_str()]);
			else ReadProperty(object, key, json[key.c_str()]);
		}
	}

	void ReadProperty(SceneObject& object, const std::string& key, const JsonValue& value) {
		if (key == "name" || key == "like") return;
		if (key == "children" && value.IsList()) return ReadChildren(object, value);
		if (key == "tag" && value.IsText()) object.tag = value.Text();
		else if (key == "active" && value.IsBool()) object.SetActive(value.Bool());
		else if (key == "angle" && value.IsNumber()) object.SetLocalAngle(float(value.Number()));
		else if (key == "layer") object.layer = value.IsText() ? LayerOf(value.Text()) : int(value.Number());
		else if (key == "at" && value.IsList())
			object.SetLocalPosition({float(value[0].Number()), float(value[1].Number()), float(value[2].Number())});
		else if (key == "scale" && value.IsList())
			object.SetLocalScale({float(value[0].Number()), float(value[1].Number()), 1});
		else if (key == "scale" && value.IsNumber())
			object.SetLocalScale({float(value.Number()), float(value.Number()), 1});
		else if (key == "wanted")
			for (size_t i = 0; i < value.Size(); i++) WantProblem(value[i].Text());
		else ReportProblem(Place(object, "there is no property \"" + key + "\", or not with such a value"));
		if (object.layer < 0)
			object.layer = 0, ReportProblem(Place(object, "there is no layer \"" + value.Text() + "\""));
	}

	void ReadChildren(SceneObject& object, const JsonValue& children) {
		std::set<SceneObject*> refined;
		size_t brought = object.ChildCount();
		for (size_t i = 0; i < children.Size(); i++) {
			auto complain = [&](const char* what) {
				ReportProblem(Place(object, "child " + std::to_string(i + 1) + what));
			};
			if (!children[i].IsObject()) {
				complain(" should be a record { ... }");
				continue;
			}
			SceneObject* child = nullptr;
			for (size_t c = 0; !child && c < brought; c++)
				if (object.Child(c).name == children[i]["name"].Text() && !refined.contains(&object.Child(c)))
					child = &object.Child(c);
			if (!child) child = &object.Adopt(Make(children[i]));
			refined.insert(child);
			Refine(*child, children[i]);
			if (child->name.empty()) complain(" has no name");
		}
	}

	// "FblTappable 2" is the second of its class on the object.
	void ReadComponent(SceneObject& object, const std::string& key, const JsonValue& fields) {
		size_t space = key.find(' ');
		std::string name = key.substr(0, space);
		int number = space == std::string::npos ? 1 : std::atoi(key.c_str() + space);
		const ClassInfo* info = FindClass(name);
		if (!info) return ReportProblem(Place(object, "there is no class \"" + name + "\""));
		if (!fields.IsObject()) return ReportProblem(Place(object, "\"" + key + "\" should be a record { ... }"));
		if (info->makeBuilder) return Build(object, *info, fields);

		Component* component = nullptr;
		for (auto& present : object.Components())
			if (ClassName(*present) == name && --number == 0) component = present.get();
		if (!component) component = &object.Attach(info->make());
		m_unread.push_back({component, fields});
	}

	void Build(SceneObject& object, const ClassInfo& info, const JsonValue& fields) {
		auto builder = info.makeBuilder();
		FieldReader reader(fields, &object, Place(object, info.name));
		builder->Authored(reader);
		reader.CheckUnknown();
		builder->Build(object);
		m_builders.emplace_back(std::move(builder), &object);
	}

	std::string m_file;
	std::vector<Unread> m_unread;
	std::vector<std::pair<std::unique_ptr<Builder>, SceneObject*>> m_builders;
};

} // namespace

std::unique_ptr<SceneObject> ReadObjectFile(const std::string& text, const std::string& file) {
	std::string error;
	JsonValue json = JsonValue::Parse(text, &error);
	if (!json.IsObject()) {
		ReportProblem(file + ": " + (error.empty() ? "an object file is a record { ... }" : error));
		return nullptr;
	}
	return ObjectFile(file).Read(json);
}
