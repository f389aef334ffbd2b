#include "tests/support/server.h"
#include <arpa/inet.h>
#include <chrono>
#include <poll.h>
#include <sstream>
#include <sys/socket.h>
#include <unistd.h>
#include <utility>

Server::Server() : m_socket(socket(AF_INET, SOCK_STREAM, 0)) {
	sockaddr_in address{};
	socklen_t size = sizeof address;
	address.sin_family = AF_INET;
	address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
	bind(m_socket, reinterpret_cast<sockaddr*>(&address), size);
	getsockname(m_socket, reinterpret_cast<sockaddr*>(&address), &size);
	m_port = ntohs(address.sin_port);
	listen(m_socket, 16);
	m_thread = std::thread([this] { Serve(); });
}

Server::~Server() {
	m_isClosed = true;
	m_thread.join();
	close(m_socket);
}

void Server::Offer(const std::string& path, const std::string& content, const std::string& status) {
	std::lock_guard lock(m_mutex);
	m_answers[path] = "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(content.size()) +
		"\r\nConnection: close\r\n\r\n" + content;
}

std::vector<std::string> Server::Asked() {
	std::lock_guard lock(m_mutex);
	return std::exchange(m_asked, {});
}

void Server::Serve() {
	while (!m_isClosed) {
		pollfd waiting{m_socket, POLLIN, 0};
		if (poll(&waiting, 1, 10) <= 0) continue;
		int connection = accept(m_socket, nullptr, nullptr);
		if (!isOff) Answer(connection);
		close(connection);
	}
}

void Server::Answer(int connection) {
	char request[4096];
	ssize_t size = recv(connection, request, sizeof request, 0);
	std::istringstream line(std::string(request, size_t(std::max<ssize_t>(size, 0))));
	std::string method, path, answer = "HTTP/1.1 404 Not Found\r\nContent-Length: 0\r\nConnection: close\r\n\r\n";
	line >> method >> path;
	path = path.substr(0, path.find('?'));
	{
		std::lock_guard lock(m_mutex);
		m_asked.push_back(path);
		if (auto known = m_answers.find(path); known != m_answers.end()) answer = known->second;
	}
	while (answer.size() > drips && !m_isClosed && send(connection, answer.data(), drop, MSG_NOSIGNAL) > 0) {
		answer.erase(0, drop);
		std::this_thread::sleep_for(std::chrono::milliseconds(50));
	}
	size_t half = answer.size() > 1000 ? answer.size() / 2 : 0;
	send(connection, answer.data(), half, MSG_NOSIGNAL);
	while (half && isSlow && !m_isClosed) std::this_thread::sleep_for(std::chrono::milliseconds(1));
	send(connection, answer.data() + half, answer.size() - half, MSG_NOSIGNAL);
}
