#pragma once

// Files in the system's own folder for application data (or where --data says). Names are relative to that folder;
// one that leads out of it is refused.

#include <optional>
#include <string>
#include <vector>

std::string DataFolder();
void SetDataFolder(const std::string& folder);
bool FileExists(const std::string& name);
std::optional<std::string> ReadFile(const std::string& name);
// Written beside the old file and renamed over it: a cut write never loses the old content. Makes missing folders.
bool WriteFile(const std::string& name, const std::string& content);
bool DeleteFile(const std::string& name);
void SetFileAside(const std::string& name); // an unreadable save is kept under another name
std::vector<std::string> ListFiles(const std::string& folder);
bool IsInnerPath(const std::string& path); // relative, and without ".."

// Several files that belong together: after a crash either all have their new content or none.
bool WriteFilesTogether(const std::vector<std::pair<std::string, std::string>>& files);
void FinishWriting(); // at the start: completes what a crash cut short
