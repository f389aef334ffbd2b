#include "engine/files.h"
#include "engine/log.h"
#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <SDL.h>
#include <sstream>
#include <unistd.h>

namespace fs = std::filesystem;

static std::string& Folder() {
	static std::string folder;
	return folder;
}

std::string DataFolder() {
	if (!Folder().empty()) return Folder();
	char* path = SDL_GetPrefPath("Kestrane", "Fablion");
	Folder() = path ? path : ".";
	SDL_free(path);
	return Folder();
}

void SetDataFolder(const std::string& folder) {
	Folder() = folder;
	std::error_code error;
	fs::create_directories(folder, error);
}

bool IsInnerPath(const std::string& path) {
	fs::path parts(path);
	if (parts.is_absolute() || parts.has_root_name()) return false;
	return std::none_of(parts.begin(), parts.end(), [](auto& part) { return part == ".."; }) &&
		path.find('\\') == std::string::npos;
}

// Empty for a name that leads out of the folder.
static fs::path PathOf(const std::string& name) {
	if (!name.empty() && IsInnerPath(name)) return fs::path(DataFolder()) / name;
	LogError("not a name for a file: " + name);
	return {};
}

bool FileExists(const std::string& name) {
	std::error_code error;
	return fs::is_regular_file(PathOf(name), error);
}

std::optional<std::string> ReadFile(const std::string& name) {
	if (!FileExists(name)) return std::nullopt;
	std::ifstream file(PathOf(name), std::ios::binary);
	std::ostringstream content;
	if (file.peek() != EOF) content << file.rdbuf();
	return content.str();
}

static const char* const Beside = ".new";

// When the battery dies, a file that was renamed but has not reached the disk would be empty.
static bool Flush(const std::string& path) {
	int file = open(path.c_str(), O_RDONLY);
	bool isFlushed = file >= 0 && fsync(file) == 0;
	if (file >= 0) close(file);
	return isFlushed;
}

static bool WriteBeside(const fs::path& path, const std::string& content) {
	std::error_code error;
	fs::create_directories(path.parent_path(), error);
	std::ofstream file(path.string() + Beside, std::ios::binary | std::ios::trunc);
	file << content;
	file.close();
	bool isWritten = file && Flush(path.string() + Beside);
	if (!isWritten) LogError("can't write " + path.string());
	return isWritten;
}

static bool RenameOver(const fs::path& path) {
	std::error_code error;
	fs::rename(path.string() + Beside, path, error);
	if (error) LogError("can't replace " + path.string() + ": " + error.message());
	return !error;
}

bool WriteFile(const std::string& name, const std::string& content) {
	fs::path path = PathOf(name);
	return !path.empty() && WriteBeside(path, content) && RenameOver(path);
}

bool DeleteFile(const std::string& name) {
	std::error_code error;
	fs::path path = PathOf(name);
	return !path.empty() && fs::remove(path, error);
}

void SetFileAside(const std::string& name) {
	fs::path path = PathOf(name);
	std::error_code error;
	int number = 1;
	auto aside = [&] { return path.string() + ".damaged" + std::to_string(number); };
	while (fs::exists(aside(), error)) number++;
	fs::rename(path, aside(), error);
	LogError("an unreadable file was set aside: " + name);
}

std::vector<std::string> ListFiles(const std::string& folder) {
	std::vector<std::string> names;
	std::error_code error;
	for (auto& entry : fs::directory_iterator(folder.empty() ? fs::path(DataFolder()) : PathOf(folder), error))
		if (entry.is_regular_file()) names.push_back(entry.path().filename().string());
	std::ranges::sort(names);
	return names;
}

// One small file names those that wait beside their old ones. Once it's there, the new contents count.
static const char* const Pending = "pending-save.txt";

bool WriteFilesTogether(const std::vector<std::pair<std::string, std::string>>& files) {
	std::string names;
	for (auto& [name, content] : files) {
		fs::path path = PathOf(name);
		if (path.empty() || !WriteBeside(path, content)) return false;
		names += name + "\n";
	}
	if (!WriteFile(Pending, names)) return false;
	FinishWriting();
	return true;
}

void FinishWriting() {
	auto names = ReadFile(Pending);
	if (!names) return;
	std::istringstream lines(*names);
	bool isDone = true;
	for (std::string name; std::getline(lines, name);) {
		std::error_code error;
		fs::path path = PathOf(name);
		if (!path.empty() && fs::exists(path.string() + Beside, error)) isDone &= RenameOver(path);
	}
	if (isDone) DeleteFile(Pending); // otherwise the next start tries again
}
