#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// A door or lid with several entries, each open or closed. Only the entries' state is kept yet. A door
// that leads to another place is an FblGameNavigation (app/).
class FblDoor : public FblComponentActive {
public:
	void OpenDoor(int indexDoorData) { SetOpen(indexDoorData, true); }
	void CloseDoor(int indexDoorData) { SetOpen(indexDoorData, false); }
	bool IsOpen(int indexDoorData) const { return indexDoorData < int(m_isOpen.size()) && m_isOpen[indexDoorData]; }

private:
	void SetOpen(int index, bool isOpen) {
		if (index < 0) return;
		if (index >= int(m_isOpen.size())) m_isOpen.resize(index + 1);
		m_isOpen[index] = isOpen;
	}
	std::vector<bool> m_isOpen;
};

} // namespace Kestrane::Fablion
