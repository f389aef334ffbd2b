/*
 * Keeps saves and deletions in a waiting list until the disk has taken them; an entry without a
 * text is a deletion. A single Put writes at once, while a group raises the depth so that its
 * files go out as one batch. Read and Exists ask the list first and so see what still waits.
 */
#include "framework/data_serializer.h"
#include "engine/log.h"
#include <algorithm>

namespace Kestrane {

static bool WriteNew(FileContents files) {
	// Drops what the disk already holds, including deletions of files that aren't there. It works
	// on a copy, so the caller's list stays whole if writing fails.
	std::erase_if(files, [](auto& file) { return ReadFile(file.first) == file.second; });
	return files.empty() || WriteFilesTogether(files);
}

std::optional<std::string>* JsonDataSerializer::Waiting(const std::string& path) {
	auto found = std::ranges::find(m_waiting, path, [](auto& file) { return file.first; });
	return found == m_waiting.end() ? nullptr : &found->second;
}

bool JsonDataSerializer::Exists(const std::string& path) {
	auto* waiting = Waiting(path);
	return waiting ? waiting->has_value() : FileExists(path);
}

void JsonDataSerializer::Delete(const std::string& path) { Put(path, std::nullopt); }

void JsonDataSerializer::DeleteAllIn(const std::string& folder) {
	SaveTogether([&] {
		// Files that only wait may not be on the disk yet, so the listing below could miss them.
		for (auto& [path, text] : m_waiting)
			if (path.starts_with(folder)) text.reset();
		// Names are joined on directly, so the folder must end with its slash.
		for (auto& name : ListFiles(folder)) Delete(folder + name);
	});
}

void JsonDataSerializer::SaveTogether(const std::function<void()>& saving) {
	m_depth++;
	saving();
	m_depth--;
	WriteWaiting();
}

// All of it still waits afterwards: the next save sees what has arrived.
void JsonDataSerializer::SaveWhilePlaying(const std::function<void()>& saving) {
	m_depth++;
	saving();
	m_depth--;
	// The work gets its own copy, since the game may change the list meanwhile.
	StartFileWork([files = m_waiting] { WriteNew(files); });
}

void JsonDataSerializer::Write(const std::string& path, std::string text) { Put(path, std::move(text)); }

void JsonDataSerializer::Put(const std::string& path, std::optional<std::string> text) {
	if (!IsInnerPath(path)) return LogError("not a name for a file: " + path);
	// Each path has one entry, and the latest save or deletion counts.
	if (auto* waiting = Waiting(path)) *waiting = std::move(text);
	else m_waiting.emplace_back(path, std::move(text));
	WriteWaiting();
}

// What the disk doesn't take now counts all the same, and goes with the next save.
void JsonDataSerializer::WriteWaiting() {
	if (m_depth == 0 && WriteNew(m_waiting)) m_waiting.clear();
}

std::optional<std::string> JsonDataSerializer::Read(const std::string& path) {
	if (auto* waiting = Waiting(path)) return *waiting;
	return ReadFile(path);
}

void JsonDataSerializer::SetAside(const std::string& path) { SetFileAside(path); }

} // namespace Kestrane
