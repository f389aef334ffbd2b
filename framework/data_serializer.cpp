#include "framework/data_serializer.h"
#include "engine/files.h"
#include "engine/log.h"
#include <algorithm>

namespace Kestrane {

std::string* JsonDataSerializer::Waiting(const std::string& path) {
	auto found = std::ranges::find(m_waiting, path, [](auto& file) { return file.first; });
	return found == m_waiting.end() ? nullptr : &found->second;
}

bool JsonDataSerializer::Exists(const std::string& path) { return Waiting(path) || FileExists(path); }

void JsonDataSerializer::Delete(const std::string& path) {
	std::erase_if(m_waiting, [&](auto& file) { return file.first == path; });
	DeleteFile(path);
}

void JsonDataSerializer::SaveTogether(const std::function<void()>& saving) {
	m_depth++;
	saving();
	m_depth--;
	WriteWaiting();
}

void JsonDataSerializer::Write(const std::string& path, const std::string& text) {
	if (!IsInnerPath(path)) return LogError("not a name for a file: " + path);
	if (std::string* waiting = Waiting(path)) *waiting = text;
	else m_waiting.emplace_back(path, text);
	WriteWaiting();
}

// What the disk doesn't take now counts all the same, and goes with the next save.
void JsonDataSerializer::WriteWaiting() {
	if (m_depth == 0 && !m_waiting.empty() && WriteFilesTogether(m_waiting)) m_waiting.clear();
}

std::optional<std::string> JsonDataSerializer::Read(const std::string& path) {
	if (std::string* waiting = Waiting(path)) return *waiting;
	return ReadFile(path);
}

void JsonDataSerializer::SetAside(const std::string& path) { SetFileAside(path); }

} // namespace Kestrane
