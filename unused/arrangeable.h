#pragma once

#include "engine/interface.h"

namespace Kestrane {

// A unit of a row that is put in order by dragging. For puzzles on the screen.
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

// What trades places with another one: it hands over what it shows.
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

} // namespace Kestrane
