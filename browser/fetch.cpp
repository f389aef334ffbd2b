// engine/fetch.h for a page, where the browser asks. What has come is there at the end, all at once.

#include "engine/fetch.h"
#include "engine/log.h"
#include <emscripten/fetch.h>

Fetch::Fetch(const std::string& url, float longest) : m_request(nullptr) {
	bool isThisMachine = url.starts_with("http://127.0.0.1:") && url.find('@') == std::string::npos;
	if (!url.starts_with("https://") && !isThisMachine) {
		LogError("not an address to ask: " + url);
		m_isDone = true;
		m_failure = FetchFailure::NoAnswer;
		return;
	}
	emscripten_fetch_attr_t how;
	emscripten_fetch_attr_init(&how);
	how.attributes = EMSCRIPTEN_FETCH_LOAD_TO_MEMORY;
	how.timeoutMSecs = uint32_t(longest * 1000);
	m_request = emscripten_fetch(&how, url.c_str());
}

Fetch::~Fetch() {
	if (m_request) emscripten_fetch_close(static_cast<emscripten_fetch_t*>(m_request));
}

bool Fetch::IsDone() {
	constexpr int over = 4;
	auto* request = static_cast<emscripten_fetch_t*>(m_request);
	if (m_isDone || request->readyState != over) return m_isDone;
	m_isDone = true;
	if (request->status == 200) m_content.assign(request->data, size_t(request->numBytes));
	else m_failure = request->status ? FetchFailure::NoAnswer : FetchFailure::NoNetwork;
	if (m_failure != FetchFailure::None) LogError(std::string("can't fetch ") + request->url);
	return true;
}

size_t Fetch::Size() const { return m_request ? size_t(static_cast<emscripten_fetch_t*>(m_request)->totalBytes) : 0; }

std::string ToUrlPart(const std::string& text) {
	std::string part;
	for (unsigned char byte : text) {
		bool isPlain = (byte < 128 && std::isalnum(byte)) || std::string("-._~").find(char(byte)) != std::string::npos;
		constexpr char digits[] = "0123456789ABCDEF";
		if (isPlain) part += char(byte);
		else part += {'%', digits[byte / 16], digits[byte % 16]};
	}
	return part;
}
