#include "engine/fetch.h"
#include "engine/log.h"
#include <curl/curl.h>

// They share their connections. It stays until the game has ended: to clean it up would mean to wait.
static CURLM* Requests() {
	static CURLM* const requests = curl_multi_init();
	return requests;
}

static bool IsThisMachine(const std::string& url) {
	CURLU* address = curl_url();
	char* host = nullptr; // what stands before an "@" is none
	curl_url_set(address, CURLUPART_URL, url.c_str(), 0);
	curl_url_get(address, CURLUPART_HOST, &host, 0);
	bool isIt = host && std::string(host) == "127.0.0.1";
	curl_free(host);
	curl_url_cleanup(address);
	return isIt;
}

Fetch::Fetch(const std::string& url, float longest) : m_request(curl_easy_init()) {
	if (!url.starts_with("https://") && !(url.starts_with("http://") && IsThisMachine(url))) {
		LogError("not an address to ask: " + url);
		m_isDone = true;
		m_failure = FetchFailure::NoAnswer;
		return;
	}
	curl_easy_setopt(m_request, CURLOPT_URL, url.c_str());
	curl_easy_setopt(m_request, CURLOPT_PRIVATE, this);
	curl_easy_setopt(m_request, CURLOPT_WRITEDATA, this);
	curl_easy_setopt(m_request, CURLOPT_WRITEFUNCTION, &Fetch::Receive);
	curl_easy_setopt(m_request, CURLOPT_FAILONERROR, 1L);
	curl_easy_setopt(m_request, CURLOPT_FOLLOWLOCATION, 1L);
#if LIBCURL_VERSION_NUM >= 0x075500
	curl_easy_setopt(m_request, CURLOPT_REDIR_PROTOCOLS_STR, "https");
#else
	curl_easy_setopt(m_request, CURLOPT_REDIR_PROTOCOLS, CURLPROTO_HTTPS);
#endif
	curl_easy_setopt(m_request, CURLOPT_CONNECTTIMEOUT, 10L);
	curl_easy_setopt(m_request, CURLOPT_LOW_SPEED_LIMIT, 10000L); // bytes a second
	curl_easy_setopt(m_request, CURLOPT_LOW_SPEED_TIME, patience);
	curl_easy_setopt(m_request, CURLOPT_TIMEOUT_MS, long(longest * 1000));
	curl_easy_setopt(m_request, CURLOPT_NOSIGNAL, 1L);
#if LIBCURL_VERSION_NUM >= 0x075700
	curl_easy_setopt(m_request, CURLOPT_QUICK_EXIT, 1L); // older ones wait for the name of a server that is given up
#endif
	curl_multi_add_handle(Requests(), m_request);
}

Fetch::~Fetch() {
	curl_multi_remove_handle(Requests(), m_request);
	curl_easy_cleanup(m_request);
}

size_t Fetch::Receive(const char* bytes, size_t size, size_t count, Fetch* fetch) {
	constexpr size_t largest = 256 << 20;
	if (fetch->m_content.size() + size * count > largest) return 0; // ends it
	fetch->m_content.append(bytes, size * count);
	return size * count;
}

static FetchFailure KindOf(CURLcode result) {
	if (result == CURLE_OK) return FetchFailure::None;
	return result == CURLE_COULDNT_RESOLVE_HOST ? FetchFailure::NoNetwork : FetchFailure::NoAnswer;
}

bool Fetch::IsDone() {
	int count;
	curl_multi_perform(Requests(), &count);
	while (CURLMsg* message = curl_multi_info_read(Requests(), &count)) {
		Fetch* fetch = nullptr;
		char* url = nullptr;
		curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &fetch);
		curl_easy_getinfo(message->easy_handle, CURLINFO_EFFECTIVE_URL, &url);
		CURLcode result = message->data.result;
		fetch->m_isDone = true;
		fetch->m_failure = KindOf(result);
		if (result != CURLE_OK) LogError(std::string("can't fetch ") + url + ": " + curl_easy_strerror(result));
	}
	return m_isDone;
}

size_t Fetch::Size() const {
	curl_off_t size = 0;
	curl_easy_getinfo(m_request, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &size);
	return size_t(std::max<curl_off_t>(size, 0));
}

std::string ToUrlPart(const std::string& text) {
	char* escaped = curl_easy_escape(nullptr, text.c_str(), int(text.size()));
	std::string part = escaped ? escaped : "";
	curl_free(escaped);
	return part;
}
