#pragma once

// What lies in data/, by path without ending: "Sprites/Playroom/ball". A missing one is none, and is noted as a
// problem unless asked quietly. A path that leads out of data/ is refused.

#include "engine/fields.h"
#include <functional>
#include <optional>

const std::string& GameFolder(); // where the game itself lies, with data/ and pictures.dat beside it

enum class Missing { IsProblem, IsFine };

std::optional<std::string> LoadText(const std::string& path, Missing missing = Missing::IsProblem); // .json or .txt
SpritePtr LoadSprite(const std::string& path, Missing missing = Missing::IsProblem);
std::vector<SpritePtr> LoadSprites(const std::string& folder); // by name
AudioClipPtr LoadClip(const std::string& path, Missing missing = Missing::IsProblem);
MaterialPtr LoadMaterial(const std::string& path, Missing missing = Missing::IsProblem);  // shared: Clone to change
SceneObject* LoadTemplate(const std::string& path, Missing missing = Missing::IsProblem); // to read, or to Clone
SceneObject* KeepTemplate(const std::string& path);  // for who refers to it later on: others may go with the next scene
std::string TemplatePath(const SceneObject& object); // the path that LoadTemplate gave this object for, or empty

// A text or a picture as if it lay in data/.
void AddTextResource(const std::string& path, const std::string& text);
void AddSprite(const SpritePtr& sprite);                                      // under its own path
std::vector<SpritePtr> ReadPictureFile(const std::string& file, size_t from); // see engine/picture_file.h
void ForgetTemplates();
void ForgetAddedTexts();      // of AddTextResource
void ForgetUnusedResources(); // templates and made texts that nobody asked for since the last time

// Asked for whatever has no file of its own: it may add that text or template, made from something else.
void SetResourceMaker(std::function<void(const std::string& path)> maker);
void AddTemplate(const std::string& path, std::unique_ptr<SceneObject> object);

// A page fetches the larger files part by part, when they are needed. Its own start replaces these three: the first
// also asks for a part that isn't here yet. Elsewhere all lie on the disk.
constexpr uint64_t WholeFile = UINT64_MAX;
inline std::function<bool(const std::string& file, uint64_t begin, uint64_t bytes)> isHere =
	[](const std::string&, uint64_t, uint64_t) { return true; };
inline std::function<bool()> isWaitingForFiles = [] { return false; };
inline std::function<bool()> lacksFiles = [] { return false; }; // it waits, but there is no network, say

std::string ResourceFile(const std::string& path, const char* ending); // the full name of a file in data/, or empty
