#pragma once

// A web server on this machine.

#include <atomic>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class Server {
public:
	Server();
	~Server();
	std::string Url() const { return "http://127.0.0.1:" + std::to_string(m_port); }
	void Offer(const std::string& path, const std::string& content, const std::string& status = "200 OK");
	std::vector<std::string> Asked(); // the paths since the last question

	std::atomic<bool> isOff = false;      // takes nobody's request
	std::atomic<bool> isSlow = false;     // sends half of what is large, and waits
	std::atomic<size_t> drips = SIZE_MAX; // what is longer comes drop by drop, 20 a second
	std::atomic<size_t> drop = 1;         // bytes

private:
	void Serve();
	void Answer(int connection);
	int m_socket, m_port;
	std::mutex m_mutex;
	std::map<std::string, std::string> m_answers;
	std::vector<std::string> m_asked;
	std::atomic<bool> m_isClosed = false;
	std::thread m_thread;
};
