#include "engine/classes.h"
#include "engine/clock.h"
#include "props/home/door.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

// A tray of the chickens' feeder. Food stays on it while it is in view.
class FblChickenFoodPlace : public FblComponentActive,
							public IUnmoveColliderDisabler,
							public IObjFallIntoSurfaceChecker {
	Ref<FblUnmoveCollider> m_unmoveCollider;
	std::vector<ObjectType> m_allowedObjectType; // empty: everything

public:
	void Authored(Fields& f) override {
		f("m_unmoveCollider", m_unmoveCollider), f("m_allowedObjectType", m_allowedObjectType);
	}
	bool IsValidFallingObj(FblObject& falling) override {
		auto* mover = falling.GetFblComponent<FblMoveCollider>();
		return m_allowedObjectType.empty() ||
			(mover && std::ranges::any_of(m_allowedObjectType, [&](ObjectType type) { return mover->HasType(type); }));
	}
	void SetSurfaceEnable(bool value) { SetSurfaceEnable(value, *this); }
	void SetSurfaceEnable(bool value, IUnmoveColliderDisabler& disabler) {
		if (!m_unmoveCollider) return;
		if (value) m_unmoveCollider->RemoveDisabler(disabler);
		else m_unmoveCollider->AddDisabler(disabler, true);
	}
};

// The chickens' feeder: events name the tray that slides down into view.
class FblChickenFoodMachine : public FblComponentActive, public IUnmoveColliderDisabler {
	std::vector<BaseReceiverEv> m_eventReceiver; // the buttons', and the door's
	Ref<FblDoor> m_door;                         // shut, nothing lands on the trays
	Vector2 m_showPosition, m_hidePosition;
	std::vector<Ref<FblChickenFoodPlace>> m_foodPlaces;
	std::vector<std::string> m_switchEventId; // how the event for each of them ends
	int m_activeIndex = 0;
	RoutineHandle m_changeModeCoroutine;

public:
	void Authored(Fields& f) override {
		f("m_eventReceiver", m_eventReceiver), f("m_door", m_door), f("m_showPosition", m_showPosition);
		f("m_hidePosition", m_hidePosition), f("m_foodPlaces", m_foodPlaces), f("m_switchEventId", m_switchEventId);
		f("m_activeIndex", m_activeIndex);
	}
	void Saved(Fields& f) override { f("m_activeIndex", m_activeIndex); }
	void OnLoaded() override {
		if (!Tray(m_activeIndex)) m_activeIndex = 0;
	}
	void OnStartGame() override {
		for (int i = 0; i < int(m_foodPlaces.size()); i++) {
			if (!Tray(i)) continue;
			Place(*Tray(i), i == m_activeIndex ? 0 : 1);
			Tray(i)->SetSurfaceEnable(i == m_activeIndex);
		}
		DoorCheck();
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!FirstMatch(m_eventReceiver, ev, scope)) return false;
		for (int i = 0; i < int(m_switchEventId.size()); i++) {
			if (!ev.m_eventId.ends_with(StringExt::ToLower(m_switchEventId[i])) || !Tray(i)) continue;
			m_activeIndex = i;
			Restart(m_changeModeCoroutine, SwitchMode());
			break;
		}
		DoorCheck();
		return false;
	}

private:
	FblChickenFoodPlace* Tray(int index) const {
		return index >= 0 && index < int(m_foodPlaces.size()) ? m_foodPlaces[index].Get() : nullptr;
	}
	void DoorCheck() {
		if (!m_door || m_door->m_doorDatas.empty()) return;
		for (FblChickenFoodPlace* tray : m_foodPlaces)
			if (tray) tray->SetSurfaceEnable(m_door->m_doorDatas.front().m_isOpen, *this);
	}

	Routine SwitchMode() {
		for (FblChickenFoodPlace* tray : m_foodPlaces)
			if (tray) tray->SetSurfaceEnable(false);
		co_await Slide(m_foodPlaces, 1); // also one that an earlier switch has left half way
		co_await Seconds(0.1f);
		std::vector<Ref<FblChickenFoodPlace>> chosen(1, m_foodPlaces[m_activeIndex]);
		co_await Slide(chosen, 0);
		co_await Seconds(0.1f);
		if (Tray(m_activeIndex)) Tray(m_activeIndex)->SetSurfaceEnable(true);
	}
	// 0: into view, 1: out of it
	Wait Slide(std::vector<Ref<FblChickenFoodPlace>> trays, float to) {
		return {[this, trays, to](float dt) {
			if (m_showPosition == m_hidePosition) return true; // there is no way to go
			bool isThere = true;
			for (FblChickenFoodPlace* tray : trays) {
				if (!tray) continue;
				float hidden = Hidden(*tray);
				Place(*tray, std::clamp(to, hidden - 2 * dt, hidden + 2 * dt));
				isThere &= std::abs(hidden - to) <= 2 * dt;
			}
			return isThere;
		}};
	}
	float Hidden(const FblChickenFoodPlace& tray) const {
		return Distance(tray.Owner()->RootTransform().LocalPos(), m_showPosition) /
			Distance(m_showPosition, m_hidePosition);
	}
	void Place(FblChickenFoodPlace& tray, float hidden) {
		tray.Owner()->RootTransform().SetLocalPos(m_showPosition + (m_hidePosition - m_showPosition) * hidden);
	}
};

COMPONENT(FblChickenFoodPlace)
COMPONENT(FblChickenFoodMachine)

} // namespace Kestrane::Fablion
