#include "engine/classes.h"
#include "engine/log.h"
#include "props/home/door.h"

namespace Kestrane::Fablion {

// Two buttons open and shut the door of their object, which no longer hears taps itself. The one that can be used is
// lit.
class FblHangarDoor : public FblComponentActive, public IUserInputTap {
	std::vector<Ref<FblTapArea>> m_buttonOpen, m_buttonClose;
	Ref<FblDoor> m_door;

public:
	void Authored(Fields& f) override { f("m_buttonOpen", m_buttonOpen), f("m_buttonClose", m_buttonClose); }
	void AfterInitComponent() override {
		m_door = Owner()->GetFblComponent<FblDoor>();
		if (!HasDoor())
			return ReportProblem("FblHangar " + Owner()->ObjectId() + " has no FblDoor attached", &Object());
		m_door->m_isControlledViaOtherScript = true;
	}
	void OnStartGame() override {
		Owner()->Tweener().ShowEnd("tw_buttonCloseOff");
		Owner()->Tweener().ShowEnd("tw_buttonOpenOff");
		Start(AfterDoorUpdateCheck());
	}

	void OnTap(Collider2D& pressed) override {
		if (!HasDoor() || Door().m_isAnimating) return;
		if (!Door().m_isOpen && IsOfAny(pressed, m_buttonOpen)) Use("tw_buttonOpen", &FblDoor::OpenDoor);
		else if (Door().m_isOpen && IsOfAny(pressed, m_buttonClose)) Use("tw_buttonClose", &FblDoor::CloseDoor);
	}

private:
	bool HasDoor() const { return m_door && !m_door->m_doorDatas.empty(); }
	DoorData& Door() { return m_door->m_doorDatas[0]; }

	void Use(const std::string& button, void (FblDoor::*move)(int)) {
		Owner()->Tweener().StopTween(button + "On");
		Owner()->Tweener().PlayTween(button + "Off");
		(m_door.Get()->*move)(0);
		Start(AfterDoorUpdateCheck());
	}

	Routine AfterDoorUpdateCheck() {
		co_await Until([this] { return !HasDoor() || !Door().m_isAnimating; });
		if (HasDoor()) Owner()->Tweener().PlayTween(Door().m_isOpen ? "tw_buttonCloseOn" : "tw_buttonOpenOn");
	}
};

COMPONENT(FblHangarDoor)

} // namespace Kestrane::Fablion
