#pragma once

// How components hear the finger: presses, taps and drags.

#include "engine/collide.h"
#include "framework/timer.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

struct SwipeEventData {
	Vector2 Delta; // screen pixels since the last position
	Vector2 Pos;

	int Axis() const { return std::fabs(Delta.x) > std::fabs(Delta.y) ? 0 : 1; }
	int Direction() const;
};

class IUserInputTap {
public:
	virtual ~IUserInputTap() = default;
	virtual void OnTap(Collider2D& pressedCol2D) = 0;
	virtual bool BlockBGMovement() { return false; }
};

class IUserInputDrag {
public:
	virtual ~IUserInputDrag() = default;
	virtual void OnStartSDrag(SwipeEventData ev) = 0;
	virtual void OnDrag(SwipeEventData ev) = 0;
	virtual void OnEndDrag(SwipeEventData ev) = 0;
};

class IUserInputPress {
public:
	virtual ~IUserInputPress() = default;
	virtual void OnStartPress() = 0;
	virtual void OnPress(float dt) = 0; // every step while held
	virtual void OnReleasePress() = 0;
};

// Marks props that block another object's taps.
class ITappableDisabler {
public:
	virtual ~ITappableDisabler() = default;
};

// Makes the collider on its object a place that a finger can touch.
class FblTapArea : public FblComponentActive {
public:
	void Authored(Fields& f) override;
	void InitTapArea();
	Collider2D* GetCollider2D() const { return m_collider2D; }
	FblComponentActive* TapOwner() const { return m_owner; } // who alone hears taps here, on any object

private:
	Ref<FblComponentActive> m_owner;
	Ref<Collider2D> m_collider2D;
};

// Whether a tap hit this area; an area that isn't there is never hit.
inline bool IsOf(const Collider2D& pressed, const FblTapArea* area) {
	return area && area->GetCollider2D() == &pressed;
}
inline bool IsOfAny(const Collider2D& pressed, const std::vector<Ref<FblTapArea>>& areas) {
	return std::ranges::any_of(areas, [&](const FblTapArea* area) { return IsOf(pressed, area); });
}

// Sends events when it is pressed, held for a while, and released.
class FblPressable : public FblComponentActive, public IUserInputPress {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartPress() override;
	void OnPress(float dt) override;
	void OnReleasePress() override;

private:
	float m_duration = 0;
	bool m_hasStartPressEv = false;
	BaseSenderEv m_startPressEv;
	bool m_hasHoldEv = false;
	BaseSenderEv m_holdEv;
	bool m_hasReleaseEv = false;
	BaseSenderEv m_releaseEv;
	bool m_isAdditive = false; // counts the time held over several presses, and tells it once
	std::optional<Timer> m_timer;
};

// The base of tap components that others can block for a while.
class FblUserInputTapWithDisabler : public FblComponentActive, public IUserInputTap {
public:
	struct DisablerData {
		Ref<ITappableDisabler> m_disabler;
		bool m_clearWhenStartDrag;
	};

	void InitComponent() override;
	void OnTap(Collider2D&) override {}
	void AddDisabler(ITappableDisabler& disabler, bool clearWhenStartDrag);
	void RemoveDisabler(ITappableDisabler& disabler);
	void ClearOnStartDrag();
	bool IsAccessible() const; // asked first in each OnTap

private:
	std::vector<DisablerData> m_disablers;
};

} // namespace Kestrane::Fablion
