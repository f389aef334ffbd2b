#include "engine/classes.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Shows something, and frees a place, while a condition holds.
class FblItemPlaceReader : public FblComponentActive, public IUnmoveColliderDisabler {
	Ref<FblPlaceCollider> m_place;
	Ref<FblTapArea> m_tapBlocker; // in the way while it doesn't
	std::string m_tweenOnShow, m_tweenOnHide;

public:
	void Authored(Fields& f) override {
		f("m_place", m_place), f("m_tapBlocker", m_tapBlocker), f("m_tweenOnShow", m_tweenOnShow);
		f("m_tweenOnHide", m_tweenOnHide);
	}
	void ToggleQuickCheck(bool isShown) {
		ToggleBlocker(isShown);
		Owner()->Tweener().ShowEnd(isShown ? m_tweenOnShow : m_tweenOnHide);
	}
	void ToggleCheck(bool isShown) {
		if (!isShown) ToggleBlocker(false);
		Owner()->Tweener().PlayOrGoOn(isShown ? m_tweenOnShow : m_tweenOnHide, [this, isShown] {
			if (m_place && isShown) m_place->RemoveDisabler(*this);
			else if (m_place) m_place->AddDisabler(*this, true);
			ToggleBlocker(isShown);
		});
	}
	void ToggleBlocker(bool isShown) {
		if (m_tapBlocker) m_tapBlocker->SetIsActive(!isShown);
	}
};

// The condition: each of the watched places holds one thing.
class FblItemPlaceChecker : public FblComponentActive, public IPlaceColliderTrigger {
	Ref<FblItemPlaceReader> m_reader;
	Ref<FblPlaceCollider> m_placeToCheck;
	std::string m_placePartNameStartWith;
	bool m_toggle = false;

public:
	void Authored(Fields& f) override {
		f("m_reader", m_reader), f("m_placeToCheck", m_placeToCheck);
		f("m_placePartNameStartWith", m_placePartNameStartWith);
	}
	void OnStartGame() override {
		m_toggle = Checking();
		if (m_reader) m_reader->ToggleQuickCheck(m_toggle);
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (data.place.starts_with(m_placePartNameStartWith)) Start(DelayToggleCheck());
	}
	void OnItemDragged(const ColliderTriggerData&) override { ToggleCheck(); }
	void OnRemoveItem(const ColliderTriggerData&) override { ToggleCheck(); }

private:
	bool Checking() const {
		return !m_placeToCheck || std::ranges::all_of(m_placeToCheck->m_unmoveCollideableData, [](auto& place) {
			return place.m_unmoveColliderPart && place.m_unmoveColliderPart->FblObjectCount() == 1;
		});
	}
	Routine DelayToggleCheck() { // the dropped thing has to be counted first
		co_await Seconds(0.1f);
		ToggleCheck();
	}
	void ToggleCheck() {
		bool isFull = Checking();
		if (isFull != std::exchange(m_toggle, isFull) && m_reader) m_reader->ToggleCheck(isFull);
	}
};

COMPONENT(FblItemPlaceReader)
COMPONENT(FblItemPlaceChecker)

} // namespace Kestrane::Fablion
