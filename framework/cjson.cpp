/*
 * Turns a flat object of texts into an ordered map in a single pass, without reporting errors. The
 * loop looks for a quote, reads key and value behind it, and moves on from the value's last quote.
 */
#include "framework/cjson.h"

namespace Kestrane {

namespace {

class CharReader {
public:
	explicit CharReader(const std::string& text) : m_text(text) {}
	bool IsAtEnd() const { return m_at >= m_text.size(); }
	// The zero at the end lets a text that is cut short run out without reading beyond it.
	char Peek() const { return IsAtEnd() ? '\0' : m_text[m_at]; }
	char Read() { return IsAtEnd() ? '\0' : m_text[m_at++]; }
	void SkipSpace() {
		while (!IsAtEnd() && std::isspace((unsigned char)Peek())) m_at++;
	}
	// Stops in front of the end character; the caller has to read past it.
	std::string ReadUntil(char end) {
		std::string text;
		while (!IsAtEnd() && Peek() != end) text += Read();
		return text;
	}

private:
	// Only a reference, so the text must outlive the reader.
	const std::string& m_text;
	size_t m_at = 0;
};

} // namespace

OrderedMap<std::string, std::string> CJson::Deserialize(const std::string& json) {
	static constexpr char Quotes = '"', KvSeparator = ':';
	OrderedMap<std::string, std::string> texts;
	CharReader reader(json);
	for (reader.Read(); !reader.IsAtEnd(); reader.Read()) { // past the brace, a separator or a text's last quote
		if (reader.Peek() != Quotes) continue;
		reader.Read();
		std::string key = reader.ReadUntil(Quotes);
		reader.Read();
		reader.SkipSpace();
		if (reader.Read() != KvSeparator) continue;
		reader.SkipSpace();
		reader.Read();
		texts[key] = reader.ReadUntil(Quotes);
	}
	return texts;
}

} // namespace Kestrane
