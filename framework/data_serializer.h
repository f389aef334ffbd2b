#pragma once

// Records as files in the game's data folder, and as texts inside other records.

#include "engine/files.h"
#include "engine/json.h"
#include <functional>

namespace Kestrane {

class IDataSerializer {
public:
	virtual ~IDataSerializer() = default;

	template <class T> void Save(const T& data, const std::string& path) { Write(path, ToJson(data)); }
	template <class T> std::string ToJson(const T& data, bool isPrettyPrint = false) {
		return ::ToJson(data, isPrettyPrint);
	}

	// None when there is no such file. One that can't be read is kept under another name and counts as missing.
	template <class T> std::optional<T> Load(const std::string& path) {
		auto text = Read(path);
		if (!text) return std::nullopt;
		auto data = LoadJsonText<T>(*text);
		if (!data) SetAside(path);
		return data;
	}
	// None for an empty or unreadable text.
	template <class T> std::optional<T> LoadJsonText(const std::string& jsonString) { return FromJson<T>(jsonString); }

	// What is no record, such as a picture.
	void SaveContent(const std::string& content, const std::string& path) { Write(path, content); }
	std::optional<std::string> LoadContent(const std::string& path) { return Read(path); }

	virtual bool Exists(const std::string& path) = 0;
	virtual void Delete(const std::string& path) = 0;
	virtual void DeleteAllIn(const std::string& folder) = 0; // "SceneData/"

	// What is saved and deleted inside belongs together: after a crash all of it has happened, or nothing.
	virtual void SaveTogether(const std::function<void()>& saving) = 0;
	// The same, but the game runs on while the disk takes it.
	virtual void SaveWhilePlaying(const std::function<void()>& saving) = 0;

protected:
	virtual void Write(const std::string& path, std::string text) = 0;
	virtual std::optional<std::string> Read(const std::string& path) = 0;
	virtual void SetAside(const std::string& path) = 0;
};

class JsonDataSerializer : public IDataSerializer {
public:
	~JsonDataSerializer() override { WaitForFileWork(); }
	bool Exists(const std::string& path) override;
	void Delete(const std::string& path) override;
	void DeleteAllIn(const std::string& folder) override;
	void SaveTogether(const std::function<void()>& saving) override;
	void SaveWhilePlaying(const std::function<void()>& saving) override;

protected:
	void Write(const std::string& path, std::string text) override;
	std::optional<std::string> Read(const std::string& path) override;
	void SetAside(const std::string& path) override;

private:
	std::optional<std::string>* Waiting(const std::string& path);
	void Put(const std::string& path, std::optional<std::string> text);
	void WriteWaiting();
	FileContents m_waiting; // not on the disk yet
	int m_depth = 0;
};

} // namespace Kestrane
