#pragma once

// Messages of any type, handed to whoever observes that type.

#include "engine/ordered.h"

namespace Kestrane {

template <class T = void> class IObserver;

// What a messenger keeps. Observers are components (or other Referables): one that is gone hears nothing.
template <> class IObserver<void> {
public:
	virtual ~IObserver() = default;
};

// A class may observe several types.
template <class T> class IObserver : public virtual IObserver<> {
public:
	virtual void ReceiveMessage(const T& ev) = 0;
};

class CMessenger {
public:
	void AddObserver(IObserver<>* observer) { m_observers.Add(observer); }
	bool RemoveObserver(IObserver<>* observer) { return m_observers.Erase(observer); }
	void Clear() { m_observers.Clear(); }

	// Every taker has handled it when this returns.
	template <class T> void BroadcastMessage(const T& msg) {
		auto observers = m_observers; // one may leave while it hears
		for (auto& observer : observers)
			if (auto* taker = dynamic_cast<IObserver<T>*>(observer.Get())) taker->ReceiveMessage(msg);
	}

private:
	OrderedSet<Ref<IObserver<>>> m_observers;
};

} // namespace Kestrane
