#pragma once

// Reads field lists from JSON: records leniently, scene files strictly.

#include "engine/json_value.h"
#include "engine/object.h"

class FieldReader : public Fields {
public:
	// For a scene file: where the fields belong to, so that paths are found and mistakes are named.
	FieldReader(JsonValue value, SceneObject* owner = nullptr, std::string place = {});
	bool HadWrongType() const { return m_hadWrongType; }
	void CheckUnknown(); // reports keys that no field asked for

	using Fields::Value;
	void Value(bool&) override;
	void Value(int&) override;
	void Value(float&) override;
	void Value(double&) override;
	void Value(std::string&) override;
	void Value(Vector2&) override;
	void Value(Vector3&) override;
	void Value(Color&) override;
	void Value(Color32&) override;
	void Value(SpritePtr&) override;
	void Value(MaterialPtr&) override;
	void Value(AudioClipPtr&) override;
	void Value(RefField&&) override;
	bool Enter(const char* name) override;
	void Leave() override;
	void BeginRecord() override;
	void EndRecord() override;
	size_t BeginList(size_t size) override;
	void Entry(size_t index) override;
	void Named(int& value, std::span<const char* const> names) override;

private:
	struct Level {
		JsonValue value;
		std::vector<std::string> asked;
	};
	const JsonValue& At() const { return m_levels.back().value; }
	void WrongType(const char* wanted);
	void Problem(const std::string& what);
	bool ReadNumbers(float* numbers, size_t least, size_t most, const char* names);
	SceneObject* FindObject(const std::string& path) const;
	template <class T, class Loader> void Load(T& v, Loader load, const std::string& kind);

	std::vector<Level> m_levels;
	std::string m_field; // the last one entered, for messages
	SceneObject* m_owner;
	std::string m_place;
	bool m_hadWrongType = false;
};
