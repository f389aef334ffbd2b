#include "engine/resources.h"
#include "engine/files.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/scenefile.h"
#include "engine/sprite.h"
#include <filesystem>
#include <fstream>
#include <map>
#include <SDL.h>
#include <sstream>

namespace {

// What can be had again goes when nobody asked for it during a whole scene. What was made together goes together.
struct Use {
	bool isRecent = true, isForEver = false;
};
template <class T> struct Resource {
	T value;
	std::shared_ptr<Use> use;
};
template <class T> using Resources = std::map<std::string, Resource<T>>;

Resources<std::string>& AddedTexts() {
	static Resources<std::string> texts;
	return texts;
}

// Those that are being read are there as none, which ends a circle.
Resources<std::unique_ptr<SceneObject>>& Templates() {
	static Resources<std::unique_ptr<SceneObject>> templates;
	return templates;
}

template <class T> T* Find(Resources<T>& resources, const std::string& path) {
	auto found = resources.find(path);
	if (found == resources.end()) return nullptr;
	found->second.use->isRecent = true;
	return &found->second.value;
}

template <class T> void ForgetUnused(Resources<T>& resources) {
	std::erase_if(resources, [](auto& resource) {
		const Use& use = *resource.second.use;
		return !use.isRecent && !use.isForEver;
	});
}

std::function<void(const std::string& path)>& Maker() {
	static std::function<void(const std::string& path)> maker = [](auto&) {};
	return maker;
}

std::shared_ptr<Use> made; // of all that is added while the maker is at work

void Make(const std::string& path) {
	auto before = std::exchange(made, std::make_shared<Use>());
	Maker()(path);
	made = before;
}

std::shared_ptr<Use> UseOfAdded() { return made ? made : std::make_shared<Use>(Use{true, true}); }

struct MaterialRecord {
	Material::Kind kind = Material::Default;
	Color color;
	void List(Fields& f) { f("kind", kind), f("color", color); }
};

void ReportMissing(const char* kind, const std::string& path, Missing missing) {
	if (missing == Missing::IsProblem) ReportProblem(std::string("no ") + kind + " \"" + path + "\"");
}

} // namespace

const std::string& GameFolder() {
	static const std::string folder = [] {
		char* path = SDL_GetBasePath();
		std::string found = path ? path : "./";
		SDL_free(path);
		return found;
	}();
	return folder;
}

std::string ResourceFile(const std::string& path, const char* ending) {
	if (!IsInnerPath(path)) return {};
	std::string file = GameFolder() + "data/" + path + ending;
	std::error_code error; // such as a name that is too long
	return std::filesystem::is_regular_file(file, error) ? file : std::string();
}

std::optional<std::string> LoadText(const std::string& path, Missing missing) {
	if (auto* added = Find(AddedTexts(), path)) return *added;
	std::string file = ResourceFile(path, ".json");
	if (file.empty()) file = ResourceFile(path, ".txt");
	if (file.empty()) {
		Make(path);
		if (auto* added = Find(AddedTexts(), path)) return *added;
		return ReportMissing("text", path, missing), std::nullopt;
	}
	std::ostringstream text;
	text << std::ifstream(file, std::ios::binary).rdbuf();
	return text.str();
}

SceneObject* LoadTemplate(const std::string& path, Missing missing) {
	if (auto* known = Find(Templates(), path)) {
		if (!*known) ReportMissing("template", path, missing); // broken, or made from itself
		return known->get();
	}
	auto text = LoadText(path, Missing::IsFine);
	if (!text) {
		if (auto* known = Find(Templates(), path)) return known->get(); // made meanwhile
		return ReportMissing("template", path, missing), nullptr;
	}
	Templates()[path].use = std::make_shared<Use>();
	auto object = ReadObjectFile(*text, path);
	if (object && object->name.empty()) object->name = path.substr(path.rfind('/') + 1);
	return (Templates()[path].value = std::move(object)).get();
}

SceneObject* KeepTemplate(const std::string& path) {
	SceneObject* object = LoadTemplate(path);
	if (object) Templates()[path].use->isForEver = true;
	return object;
}

std::string TemplatePath(const SceneObject& object) {
	for (auto& [path, read] : Templates())
		if (read.value.get() == &object) return path;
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

void AddTextResource(const std::string& path, const std::string& text) { AddedTexts()[path] = {text, UseOfAdded()}; }
void AddTemplate(const std::string& path, std::unique_ptr<SceneObject> object) {
	Templates()[path] = {std::move(object), UseOfAdded()};
}
void ForgetTemplates() { Templates().clear(); }
void ForgetAddedTexts() { AddedTexts().clear(); }

void ForgetUnusedResources() {
	ForgetUnused(Templates());
	ForgetUnused(AddedTexts());
	for (auto& [path, known] : Templates()) known.use->isRecent = false;
	for (auto& [path, known] : AddedTexts()) known.use->isRecent = false;
}

void SetResourceMaker(std::function<void(const std::string& path)> maker) { Maker() = std::move(maker); }
