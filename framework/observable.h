#pragma once

#include <functional>
#include <utility>
#include <vector>

namespace Kestrane {

// A value with listeners. SetValue is silent; Next tells them, also when the value is the same.
template <class T> class WObservable {
public:
	explicit WObservable(T v = T()) : m_value(std::move(v)) {}

	const T& Value() const { return m_value; }
	void SetValue(T v) { m_value = std::move(v); }

	// Each subscription has an id of its own, by which it ends.
	int Subscribe(std::function<void(T)> callback) {
		m_observers.push_back({++m_lastId, std::move(callback)});
		return m_lastId;
	}
	void Unsubscribe(int id) {
		std::erase_if(m_observers, [&](auto& observer) { return observer.id == id; });
	}

	void Next(T v) {
		m_value = std::move(v);
		Broadcast();
	}
	void Broadcast() {
		T value = m_value;
		auto observers = m_observers; // a listener may end its own subscription, or this whole value
		for (auto& observer : observers) observer.callback(value);
	}
	void Clear() { m_observers.clear(); }

private:
	struct Observer {
		int id;
		std::function<void(T)> callback;
	};
	T m_value;
	std::vector<Observer> m_observers;
	int m_lastId = 0;
};

// Something that happens, with listeners: OnPressed.Subscribe([this] { ... }) there, OnPressed.Tell() here.
template <class... Args> class Event {
public:
	void Subscribe(std::function<void(Args...)> listener) { m_listeners.push_back(std::move(listener)); }
	void Tell(Args... args) const {
		auto listeners = m_listeners; // one of them may end whoever tells
		for (auto& listener : listeners) listener(args...);
	}

private:
	std::vector<std::function<void(Args...)>> m_listeners;
};

} // namespace Kestrane
