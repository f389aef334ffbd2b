#pragma once

// Small pieces that nothing uses yet.

#include "engine/interface.h"
#include "framework/timer.h"
#include <deque>
#include <optional>

namespace Kestrane {

// Waits for items in a given order.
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

// What is taken from one queue goes into the other.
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

template <class T> class ISwappable {
public:
	virtual ~ISwappable() = default;
	virtual T SwapData() const = 0;
	virtual void SetSwapData(T data) = 0;
};

template <class T> struct CSwapper {
	static void SetSwap(ISwappable<T>& swapUnit1, ISwappable<T>& swapUnit2) {
		if (&swapUnit1 == &swapUnit2) return;
		T first = swapUnit1.SwapData();
		swapUnit1.SetSwapData(swapUnit2.SwapData());
		swapUnit2.SetSwapData(std::move(first));
	}
};

// A point on its way from one place to another.
class CLerp {
public:
	CLerp(Vector2 start, Vector2 end, float duration) : m_start(start), m_end(end), m_duration(duration) { Replay(); }
	void Replay() { m_timer.emplace(m_duration); }
	bool IsLerping(float dt, Vector2& cur); // still true when it arrives

private:
	Vector2 m_start, m_end;
	float m_duration;
	std::optional<Timer> m_timer;
};

// Shows texts character by character, each text after the one before.
class CTypeWriter {
public:
	explicit CTypeWriter(float duration) : m_timer(duration) {}
	void SetDuration(float duration) { m_timer = Timer(duration); } // of one character
	void AddText(const std::string& text) { m_texts.push_back(text); }
	bool IsTyping() const { return !m_texts.empty() || !m_curChars.empty(); }
	bool Write(float dt, std::string& txt); // false, and no text, when nothing is left to type
	void Clear();

private:
	std::deque<std::string> m_texts, m_curChars;
	Timer m_timer;
	std::string m_curText;
};

// A unit of a row that is put in order by dragging.
class IArrangeable {
public:
	virtual ~IArrangeable() = default;
	virtual int ArrangeIndex() const = 0; // its slot
	virtual void SetArrangeIndex(int index) = 0;
	virtual bool IsArranging() const = 0; // it slides to its slot
	virtual void SetIsArranging(bool isArranging) = 0;
	virtual float DeltaArrange() const = 0; // how far it has slid, from 0 to 1
	virtual void SetDeltaArrange(float delta) = 0;
	virtual RectTransform& ArrangeTransform() = 0;
};

class CArrangeable {
public:
	explicit CArrangeable(std::vector<Ref<IArrangeable>> units);
	Vector2 GetToPos(int idx) const;         // of a slot
	void OnArrangeStart(IArrangeable& unit); // each step while it's dragged
	void UpdateArrangeable(float dt);
	void OnArrangeEnd(IArrangeable& unit) { unit.SetIsArranging(true); }

private:
	void ForgetGone();
	std::vector<Ref<IArrangeable>> m_arrangeUnits;
	Vector2 m_anchorPos; // the row's left end
};

namespace CommonUtilities {

float AspectRatioScaler(Vector2 referenceResolution); // the reference's shape against the screen's
int GetCurrentSecond();                               // since 1970
inline void EditorOnly(const std::function<void()>& /*callback*/) {}

template <class T, class F> auto CheckNull(T* obj, const F& ifNotNull) -> decltype(ifNotNull(obj)) {
	if (obj) return ifNotNull(obj);
	return {};
}

template <class TOut, class TIn>
void TryCastTo(TIn* t, const std::type_identity_t<std::function<void(TOut&)>>& success) {
	if (auto* found = dynamic_cast<TOut*>(t)) success(*found);
}

} // namespace CommonUtilities

} // namespace Kestrane
