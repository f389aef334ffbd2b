#include "engine/files.h"
#include "engine/log.h"
#include <algorithm>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <future>
#include <map>
#include <SDL.h>
#include <sstream>
#include <sys/file.h>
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

// What can't be read today stays as it is on the disk. What is written in its place lasts until the game ends, and the
// next start tries again.
static std::map<std::string, std::optional<std::string>> standIns;

static std::optional<std::string>* StandIn(const std::string& name) {
	auto found = standIns.find(name);
	return found == standIns.end() ? nullptr : &found->second;
}

// ---- Work beside the running game

static std::future<void> fileWork;
static thread_local bool doesFileWork = false;

void WaitForFileWork() {
	if (!doesFileWork && fileWork.valid()) fileWork.get();
}

void StartFileWork(std::function<void()> work) {
	if (!hasThreads) return work();
	WaitForFileWork();
	fileWork = std::async(std::launch::async, [work = std::move(work)] {
		doesFileWork = true;
		work();
	});
}

// ---- Names

void SetDataFolder(const std::string& folder) {
	WaitForFileWork();
	Folder() = folder;
	standIns.clear();
	std::error_code error;
	fs::create_directories(folder, error);
}

bool IsInnerPath(const std::string& path) {
	fs::path parts(path);
	if (path.empty() || parts.is_absolute() || parts.has_root_name()) return false;
	return std::none_of(parts.begin(), parts.end(), [](const auto& part) { return part == ".."; }) &&
		path.find('\\') == std::string::npos;
}

// Empty for a name that leads out of the folder.
static fs::path PathOf(const std::string& name) {
	if (IsInnerPath(name)) return fs::path(DataFolder()) / name;
	LogError("not a name for a file: " + name);
	return {};
}

static bool IsFile(const fs::path& path) {
	std::error_code error;
	return fs::is_regular_file(path, error);
}

// The whole file or nothing. What fails may go a moment later: too many files were open.
static std::optional<std::string> ReadText(const fs::path& path) {
	for (int tries = 5; tries > 0 && IsFile(path); tries--) {
		std::error_code error;
		uintmax_t size = fs::file_size(path, error);
		std::string content(error ? 0 : size, '\0');
		if (!error && std::ifstream(path, std::ios::binary).read(content.data(), std::streamsize(size))) return content;
		SDL_Delay(20);
	}
	return std::nullopt;
}

void SetFileAside(const std::string& name) {
	WaitForFileWork();
	fs::path path = PathOf(name);
	std::error_code error;
	int number = 1;
	auto aside = [&] { return path.string() + ".damaged" + std::to_string(number); };
	while (fs::exists(aside(), error)) number++;
	fs::rename(path, aside(), error);
	LogError("an unreadable file was set aside: " + name);
}

// ---- Writing: first beside the old file, then over it

static const char* const Beside = ".new";
// Names the files of a save that belong together, and wait beside their old ones. Once it's there, the new ones count.
static const char* const Pending = "pending-save.txt";
static const char Deleted = '/'; // before the names of those that are to go: no name begins with it

// A folder where a file belongs is in the way, and a file where a folder does.
static void ClearWay(const fs::path& name) {
	std::error_code error;
	fs::path folder;
	for (const auto& part : name.parent_path())
		if (IsFile(PathOf(folder /= part))) SetFileAside(folder);
	for (const std::string& file : {name.string(), name.string() + Beside})
		if (fs::is_directory(PathOf(file), error)) SetFileAside(file);
}

// When the battery dies, a file that was renamed but has not reached the disk would be empty.
static bool Flush(const std::string& path) {
	int file = open(path.c_str(), O_RDONLY);
	bool isFlushed = file >= 0 && fsync(file) == 0;
	if (file >= 0) close(file);
	return isFlushed;
}

static bool WriteBeside(const std::string& name, const std::string& content) {
	fs::path path = PathOf(name);
	if (path.empty()) return false;
	ClearWay(name);
	std::error_code error;
	fs::create_directories(path.parent_path(), error);
	std::ofstream file(path.string() + Beside, std::ios::binary | std::ios::trunc);
	file << content;
	file.close();
	bool isWritten = file && Flush(path.string() + Beside);
	if (!isWritten) LogError("can't write " + path.string());
	return isWritten;
}

static bool RenameOver(const std::string& name) {
	fs::path path = PathOf(name);
	std::error_code error;
	ClearWay(name);
	fs::rename(path.string() + Beside, path, error);
	if (error) LogError("can't replace " + path.string() + ": " + error.message());
	return !error;
}

static bool Finish(const std::string& line) {
	bool isDeleted = line.starts_with(Deleted);
	std::string name = line.substr(isDeleted);
	fs::path path = PathOf(name);
	std::error_code error;
	if (isDeleted) return !IsFile(path) || fs::remove(path, error);
	return path.empty() || !IsFile(path.string() + Beside) || RenameOver(name);
}

// False as long as another program holds one of the files, or the list can't be read. Then no new save may begin: it
// would write over what waits.
static bool FinishWriting() {
	auto names = ReadText(PathOf(Pending));
	if (!names) return !IsFile(PathOf(Pending));
	std::istringstream lines(*names);
	bool isDone = true;
	for (std::string line; std::getline(lines, line);) isDone &= Finish(line);
	std::error_code error;
	return isDone && fs::remove(PathOf(Pending), error);
}

bool WriteFilesTogether(const FileContents& files) {
	WaitForFileWork();
	if (!FinishWriting()) return false;
	std::string names;
	bool isWritten = true;
	for (auto& [name, content] : files) {
		if (auto* standIn = StandIn(name)) {
			*standIn = content;
			continue;
		}
		isWritten = isWritten && (!content || WriteBeside(name, *content));
		names += (content ? "" : std::string(1, Deleted)) + name + "\n";
	}
	if (isWritten && WriteBeside(Pending, names) && RenameOver(Pending)) {
		FinishWriting();
		return true;
	}
	std::error_code error; // half a file takes up room that may be short
	for (auto& [name, content] : files)
		if (IsInnerPath(name)) fs::remove(PathOf(name + Beside), error);
	fs::remove(PathOf(std::string(Pending) + Beside), error);
	return false;
}

bool WriteFile(const std::string& name, const std::string& content) { return WriteFilesTogether({{name, content}}); }

// ---- What is there now

// The newest state: that of a save whose last renames are still to come.
static fs::path Newest(const std::string& name) {
	fs::path path = PathOf(name), beside = path.string() + Beside;
	bool isWaiting = !path.empty() && !FinishWriting() && IsFile(beside);
	return isWaiting ? beside : path;
}

std::optional<std::string> ReadFile(const std::string& name) {
	WaitForFileWork();
	if (auto* standIn = StandIn(name)) return *standIn;
	fs::path path = Newest(name);
	auto text = ReadText(path);
	if (text || !IsFile(path)) return text;
	LogError("can't read " + path.string() + ": it stays as it is");
	return standIns[name];
}

bool FileExists(const std::string& name) {
	WaitForFileWork();
	auto* standIn = StandIn(name);
	return standIn ? standIn->has_value() : IsFile(Newest(name));
}

bool DeleteFile(const std::string& name) {
	WaitForFileWork();
	standIns.erase(name);
	std::error_code error;
	fs::path newest = Newest(name), path = newest.empty() ? newest : PathOf(name);
	bool isRemoved = fs::remove(newest, error);
	return fs::remove(path, error) || isRemoved;
}

std::vector<std::string> ListFiles(const std::string& folder) {
	WaitForFileWork();
	std::vector<std::string> names;
	std::error_code error;
	fs::path top = folder.empty() ? fs::path(DataFolder()) : PathOf(folder);
	for (auto& entry : fs::recursive_directory_iterator(top, fs::directory_options::skip_permission_denied, error))
		if (entry.is_regular_file()) names.push_back(entry.path().lexically_relative(top).generic_string());
	std::ranges::sort(names);
	return names;
}

// ---- One game at a time

static const char* const Call = "come-to-front.txt";

bool TakeDataFolder() {
	constexpr int tries = 20;
	IsCalled();                                                    // takes away a call that an earlier game has left
	int folder = open(DataFolder().c_str(), O_RDONLY | O_CLOEXEC); // stays open, and so locked, until the game ends
	for (int i = 0; flock(folder, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; i++) {
		if (i == 0) std::ofstream(PathOf(Call)).put('\n');
		if (i == tries) return close(folder), false;
		SDL_Delay(50); // the other one may just be closing
	}
	return true;
}

bool IsCalled() {
	std::error_code error;
	return fs::remove(PathOf(Call), error);
}
