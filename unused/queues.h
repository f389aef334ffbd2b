#pragma once

#include <deque>
#include <vector>

namespace Kestrane {

// Waits for items in a given order. For locks and rhythms.
template <class T> class CSequence {
public:
	CSequence() = default;
	explicit CSequence(std::vector<T> sequences) { AddSequences(std::move(sequences)); }

	void AddSequence(T sequence) {
		m_initialSequences.push_back(sequence);
		m_sequences.push_back(std::move(sequence));
	}
	void AddSequences(std::vector<T> sequences) {
		m_initialSequences = std::move(sequences);
		ResetSequences();
	}
	const std::vector<T>& ResetSequences() {
		m_sequences.assign(m_initialSequences.begin(), m_initialSequences.end());
		return m_initialSequences;
	}

	// A wrong item starts the sequence over.
	bool IsMatchPeek(const T& seq) {
		if (m_sequences.empty()) return false;
		if (Compare(m_sequences.front(), seq)) return m_sequences.pop_front(), true;
		ResetSequences();
		return false;
	}
	T DequeueSequence() {
		if (m_sequences.empty()) return T();
		T next = std::move(m_sequences.front());
		m_sequences.pop_front();
		return next;
	}
	int Count() const { return int(m_sequences.size()); } // still expected
	const std::vector<T>& GetInitialSequences() const { return m_initialSequences; }
	void ClearAll() { m_initialSequences.clear(), m_sequences.clear(); }
	static bool Compare(const T& x, const T& y) { return x == y; }

private:
	std::vector<T> m_initialSequences;
	std::deque<T> m_sequences;
};

// What is taken from one queue goes into the other. For what comes round again.
template <class T> class CDoubleQueue {
public:
	CDoubleQueue() = default;
	explicit CDoubleQueue(const std::vector<T>& items) : m_first(items.begin(), items.end()) {}
	void Enqueue(T item) { m_first.push_back(std::move(item)); }
	T DequeueFirst() { return Move(m_first, m_second); }
	T DequeueSecond() { return Move(m_second, m_first); }
	int Count() const { return int(m_first.size() + m_second.size()); }

private:
	static T Move(std::deque<T>& from, std::deque<T>& to) {
		if (from.empty()) return T();
		to.push_back(std::move(from.front()));
		from.pop_front();
		return to.back();
	}
	std::deque<T> m_first, m_second;
};

} // namespace Kestrane
