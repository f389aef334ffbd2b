#pragma once

// Records as compact JSON, by their field lists. Absent keys keep defaults, unknown ones are ignored.

#include "engine/fields.h"
#include <optional>

class JsonWriter {
public:
	JsonWriter();
	~JsonWriter();
	Fields& List();
	std::string Finish(bool pretty = false); // the text: one line unless pretty

private:
	struct Body;
	std::unique_ptr<Body> m_body;
};

class JsonReader {
public:
	explicit JsonReader(const std::string& text);
	~JsonReader();
	bool IsReadable() const; // false for an empty or broken text, or one that is no record
	Fields& List();

private:
	struct Body;
	std::unique_ptr<Body> m_body;
};

template <class T> std::string ToJson(const T& record, bool pretty = false) {
	JsonWriter writer;
	const_cast<T&>(record).List(writer.List()); // a writer only reads the fields
	return writer.Finish(pretty);
}

// None for an empty or unreadable text, never a record of zeros.
template <class T> std::optional<T> FromJson(const std::string& text) {
	JsonReader reader(text);
	if (!reader.IsReadable()) return std::nullopt;
	T record;
	record.List(reader.List());
	if (!reader.IsReadable()) return std::nullopt; // a value of another type: this isn't the text of a T
	return record;
}
