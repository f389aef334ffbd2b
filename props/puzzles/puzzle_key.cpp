#include "engine/classes.h"
#include "props/home/door.h"
#include "props/puzzles/gem_slot.h"
#include <sstream>

namespace Kestrane::Fablion {

// Opens its doors when the gems of the slots beside it are in the right order.
class FblPuzzleKey : public FblComponentActive {
	std::vector<BaseReceiverEv> m_openReciever, m_closeReciever;
	Ref<FblDoor> m_door;
	bool m_autoOpenWhenCorrect = true; // or only unlocks
	std::vector<int> m_doorIndex{0};
	bool m_hasCombinationOrder = true;
	std::string m_order; // "star,heart": a part of each gem's name
	Ref<FblGemSlot> m_slot;

public:
	void Authored(Fields& f) override {
		f("m_openReciever", m_openReciever), f("m_closeReciever", m_closeReciever), f("m_door", m_door);
		f("m_autoOpenWhenCorrect", m_autoOpenWhenCorrect), f("m_doorIndex", m_doorIndex);
		f("m_hasCombinationOrder", m_hasCombinationOrder), f("m_order", m_order);
	}
	void OnStartGame() override {
		m_slot = Object().Get<FblGemSlot>();
		if (m_slot) m_slot->FindGems(); // it may start after this one
		SetDoorLock(!m_slot || !m_slot->CheckAllSlotFilled() || !IsCorrectPosition());
	}
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (FirstMatch(m_openReciever, ev, scope)) {
			if (IsCorrectPosition()) Open();
		} else if (FirstMatch(m_closeReciever, ev, scope)) Close();
		else return false;
		return true;
	}

private:
	bool IsCorrectPosition() const {
		if (!m_hasCombinationOrder) return true;
		std::stringstream order(m_order);
		std::string wanted;
		for (FblGemShape* gem : m_slot ? m_slot->Attached() : std::vector<Ref<FblGemShape>>()) {
			if (!gem || !std::getline(order, wanted, ',')) return false;
			if (!StringExt::Contains(gem->Owner()->Object().name, wanted)) return false;
		}
		return true;
	}
	void Open() {
		SetDoorLock(false);
		if (!m_autoOpenWhenCorrect) return PlaySound("door_unlock");
		for (int index : m_doorIndex)
			if (m_door) m_door->OpenDoor(index);
	}
	void Close() {
		for (int index : m_doorIndex)
			if (IsDoor(index) && m_door->m_doorDatas[index].m_isOpen) m_door->CloseDoor(index);
		SetDoorLock(true);
	}
	bool IsDoor(int index) const { return m_door && index >= 0 && index < int(m_door->m_doorDatas.size()); }
	void SetDoorLock(bool isLocked) {
		for (int index : m_doorIndex)
			if (IsDoor(index)) m_door->m_doorDatas[index].IsLock = isLocked;
	}
};

COMPONENT(FblPuzzleKey)

} // namespace Kestrane::Fablion
