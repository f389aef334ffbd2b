#include "engine/resources.h"
#include "engine/files.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/scenefile.h"
#include "engine/sprite.h"
#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>

namespace {

std::map<std::string, std::string>& AddedTexts() {
	static std::map<std::string, std::string> texts;
	return texts;
}

// Templates live as long as the program; broken ones are there as none.
std::map<std::string, std::unique_ptr<SceneObject>>& Templates() {
	static std::map<std::string, std::unique_ptr<SceneObject>> templates;
	return templates;
}

std::function<void(const std::string& path)>& Maker() {
	static std::function<void(const std::string& path)> maker = [](auto&) {};
	return maker;
}

struct MaterialRecord {
	Material::Kind kind = Material::Default;
	Color color;
	void List(Fields& f) { f("kind", kind), f("color", color); }
};

void ReportMissing(const char* kind, const std::string& path, Missing missing) {
	if (missing == Missing::IsProblem) ReportProblem(std::string("no ") + kind + " \"" + path + "\"");
}

} // namespace

std::string ResourceFile(const std::string& path, const char* ending) {
	if (!IsInnerPath(path)) return {};
	std::string file = std::string(DATA_FOLDER) + "/" + path + ending;
	std::error_code error; // such as a name that is too long
	return std::filesystem::is_regular_file(file, error) ? file : std::string();
}

std::optional<std::string> LoadText(const std::string& path, Missing missing) {
	auto added = AddedTexts().find(path);
	if (added != AddedTexts().end()) return added->second;
	std::string file = ResourceFile(path, ".json");
	if (file.empty()) file = ResourceFile(path, ".txt");
	if (file.empty()) {
		Maker()(path);
		added = AddedTexts().find(path);
		if (added != AddedTexts().end()) return added->second;
		return ReportMissing("text", path, missing), std::nullopt;
	}
	std::ostringstream text;
	text << std::ifstream(file, std::ios::binary).rdbuf();
	return text.str();
}

SceneObject* LoadTemplate(const std::string& path, Missing missing) {
	auto known = Templates().find(path);
	if (known != Templates().end()) {
		if (!known->second) ReportMissing("template", path, missing); // broken
		return known->second.get();
	}
	auto text = LoadText(path, Missing::IsFine);
	if (!text) {
		known = Templates().find(path); // made meanwhile
		if (known != Templates().end()) return known->second.get();
		return ReportMissing("template", path, missing), nullptr;
	}
	Templates()[path] = nullptr;
	auto object = ReadObjectFile(*text, path);
	if (object && object->name.empty()) object->name = path.substr(path.rfind('/') + 1);
	return (Templates()[path] = std::move(object)).get();
}

std::string TemplatePath(const SceneObject& object) {
	for (auto& [path, read] : Templates())
		if (read.get() == &object) return path;
	return {};
}

MaterialPtr LoadMaterial(const std::string& path, Missing missing) {
	static std::map<std::string, MaterialPtr> materials;
	auto& material = materials[path];
	if (material) return material;
	auto text = LoadText(path, Missing::IsFine);
	auto record = text ? FromJson<MaterialRecord>(*text) : std::nullopt;
	if (!record) return ReportMissing("material", path, missing), nullptr;
	material = std::make_shared<Material>();
	material->kind = record->kind;
	material->color = record->color;
	material->path = path;
	return material;
}

void AddTextResource(const std::string& path, const std::string& text) { AddedTexts()[path] = text; }
void AddTemplate(const std::string& path, std::unique_ptr<SceneObject> object) {
	Templates()[path] = std::move(object);
}
void ForgetTemplates() { Templates().clear(); }
void SetResourceMaker(std::function<void(const std::string& path)> maker) { Maker() = std::move(maker); }
