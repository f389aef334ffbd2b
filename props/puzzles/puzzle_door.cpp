#include "engine/classes.h"
#include "props/home/door.h"

namespace Kestrane::Fablion {

// Opens and closes entries of a door by events.
class FblPuzzleDoor : public FblComponentActive {
	std::vector<BaseReceiverEv> m_openReciever, m_closeReciever;
	Ref<FblDoor> m_door;
	std::vector<int> m_doorIndex{0};

public:
	void Authored(Fields& f) override {
		f("m_openReciever", m_openReciever), f("m_closeReciever", m_closeReciever), f("m_door", m_door),
			f("m_doorIndex", m_doorIndex);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		bool opens = FirstMatch(m_openReciever, ev, scope);
		if (!opens && !FirstMatch(m_closeReciever, ev, scope)) return false;
		for (int index : m_doorIndex) {
			if (m_door && opens) m_door->OpenDoor(index);
			else if (m_door) m_door->CloseDoor(index);
		}
		return true;
	}
};

COMPONENT(FblPuzzleDoor)

} // namespace Kestrane::Fablion
