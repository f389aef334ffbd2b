#include "engine/classes.h"
#include "props/clinic/first_aid.h"
#include "props/nature/animal.h"

namespace Kestrane::Fablion {

// Gives a pad medicine, whichever of them is rubbed over the other.
class FblWoundOintment : public FblComponentActive, public IMoveColliderTrigger, public IPlaceColliderTrigger {
public:
	void OnDragged(const ColliderTriggerData& contact) override { GiveTo(contact.placeOwner); }
	void OnItemDragged(const ColliderTriggerData& contact) override { GiveTo(contact.mover); }

private:
	static void GiveTo(FblObject& pad) { // or tweezers that hold one
		if (auto* cotton = pad.Object().GetBelow<FblCotton>()) cotton->ToggleMeds(true, true);
	}
};

// Animals cry out when they are rubbed with it.
class FblCommonOintment : public FblComponentActive, public IMoveColliderTrigger {
	SfxData m_appliedSfx{"applymed", true, 0, ""};
	bool m_canBeUseOnce = false; // on each visit
	bool m_isUsed = false;

public:
	void Authored(Fields& f) override { f("m_appliedSfx", m_appliedSfx), f("m_canBeUseOnce", m_canBeUseOnce); }
	void OnDragged(const ColliderTriggerData& contact) override {
		auto* animal = contact.placeOwner.GetFblComponent<FblAnimal>();
		if (!animal || (m_canBeUseOnce && m_isUsed)) return;
		PlaySounds({m_appliedSfx});
		animal->TriggerAnimalSound();
		m_isUsed = true;
	}
	void OnExitPlace(const ColliderTriggerData& contact) override {
		if (auto* animal = contact.placeOwner.GetFblComponent<FblAnimal>()) animal->ResetAnimalSound();
	}
};

COMPONENT(FblWoundOintment)
COMPONENT(FblCommonOintment)

} // namespace Kestrane::Fablion
