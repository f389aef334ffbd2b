#pragma once

// A parsed JSON text, for those who need to see its shape; records are read with FromJson (engine/json.h).

#include <memory>
#include <string>
#include <vector>

class JsonValue {
public:
	// Comments are allowed. None and a message for a broken text.
	static JsonValue Parse(const std::string& text, std::string* error = nullptr);

	explicit operator bool() const { return m_at; }
	bool IsObject() const;
	bool IsList() const;
	bool IsText() const;
	bool IsNumber() const;
	bool IsBool() const;
	bool IsNull() const;

	std::string Text() const;
	double Number() const;
	bool Bool() const;
	size_t Size() const;
	JsonValue operator[](const char* key) const; // none when it's missing
	JsonValue operator[](size_t index) const;
	JsonValue operator[](int index) const { return (*this)[size_t(index)]; }
	std::vector<std::string> Keys() const; // in order

private:
	std::shared_ptr<const void> m_whole;
	const void* m_at = nullptr;
};
