#pragma once

// Files in the system's own folder for application data (or where --data says). Names are relative to that folder;
// one that leads out of it is refused. Whoever reads or writes first finishes what a crash cut short.

#include <functional>
#include <optional>
#include <string>
#include <vector>

std::string DataFolder();
void SetDataFolder(const std::string& folder);
bool IsInnerPath(const std::string& path); // relative, and without ".."

bool FileExists(const std::string& name);
std::optional<std::string> ReadFile(const std::string& name); // none, too, when it can't be read now: it stays as it is
bool DeleteFile(const std::string& name);
void SetFileAside(const std::string& name); // an unreadable save is kept under another name
std::vector<std::string> ListFiles(const std::string& folder); // with those in folders below: "inner/a.txt"

// Written beside the old file and renamed over it: a cut write never loses the old content. Makes missing folders.
bool WriteFile(const std::string& name, const std::string& content);
// Several files that belong together: after a crash either all have their new content or none. One without content is
// deleted. False: none has changed, as the disk is full or another program holds a file; later it may go.
using FileContents = std::vector<std::pair<std::string, std::optional<std::string>>>;
bool WriteFilesTogether(const FileContents& files);

// Work with files that a thread does while the game runs on. Whoever wants any file meanwhile waits for its end.
void StartFileWork(std::function<void()> work);
void WaitForFileWork();
inline bool hasThreads = true; // a page has none: such work is done at once

// Two games would overwrite each other's saves. False: another one has the folder, and was called to the front.
bool TakeDataFolder();
bool IsCalled(); // since it was last asked
