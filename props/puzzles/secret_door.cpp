#include "engine/classes.h"
#include "props/home/door.h"
#include "props/puzzles/combination_reader.h"

namespace Kestrane::Fablion {

// Opens with the right combination, and shuts with a wrong one.
class FblSecretDoor : public FblCombinationReader {
	Ref<FblDoor> m_door;
	float m_delay = 0;

public:
	void Authored(Fields& f) override { f("m_door", m_door), f("m_delay", m_delay); }
	void ReadCombination(bool isRight) override {
		if (m_delay > 0) Start(DelayOpen(isRight));
		else ToggleOpen(isRight);
	}
	void InstantReadCombination(bool isRight) override { ToggleOpen(isRight); }

private:
	Routine DelayOpen(bool isOpen) {
		co_await Seconds(m_delay);
		ToggleOpen(isOpen);
	}
	void ToggleOpen(bool isOpen) {
		if (m_door && isOpen) m_door->OpenDoor(0);
		else if (m_door) m_door->CloseDoor(0);
	}
};

COMPONENT(FblSecretDoor)

} // namespace Kestrane::Fablion
