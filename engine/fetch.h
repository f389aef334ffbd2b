#pragma once

// Asks a server for a page or a file, while the game goes on:
//
//	Fetch list("https://example.org/list.json");
//	co_await Until([&] { return list.IsDone(); });
//	if (list.Failure() == FetchFailure::None) Read(list.Content());
//
// Whoever goes first gives it up; nothing waits for a server, not even the end of the game. Only https is asked, and
// this machine itself.

#include <functional>
#include <string>

inline long patience = 30; // seconds; a server that sends next to nothing for so long has failed

enum class FetchFailure { None, NoNetwork, NoAnswer };

class Fetch {
public:
	explicit Fetch(const std::string& url, float longest = 600); // seconds in all
	Fetch(const Fetch&) = delete;
	~Fetch();
	bool IsDone(); // to be asked once a step: this moves it on
	FetchFailure Failure() const { return m_failure; }
	const std::string& Content() const { return m_content; } // what has come so far
	size_t Size() const;                                     // of the whole; 0 when the server doesn't tell

private:
	static size_t Receive(const char* bytes, size_t size, size_t count, Fetch* fetch);
	void* m_request;
	std::string m_content;
	FetchFailure m_failure = FetchFailure::None;
	bool m_isDone = false;
};

std::string ToUrlPart(const std::string& text); // any text, for one part of an address: without a slash of its own

// What is fetched costs money. A phone's own start says when; other machines never do.
inline std::function<bool()> usesMobileData = [] { return false; };
