#include "engine/classes.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

// The owl: it looks through whoever is put into it, and only then lets them go.
class MriMachine : public FblComponentActive, public IPlaceColliderTrigger, public IUnmoveColliderDisabler {
	std::string m_tweenScan = "tw_scan";

public:
	void Authored(Fields& f) override { f("m_tweenScan", m_tweenScan); }

	void OnSubmitItem(const ColliderTriggerData& data) override {
		Ref<FblCharacter> patient = data.mover.GetFblComponent<FblCharacter>();
		if (!patient) return;
		patient->SetFree(false, *this);
		PlaySounds({SfxData("machine_move", false, 0.4f, ""), SfxData("robot_on", false, 2.5f, "")});
		Owner()->Tweener().PlayOrGoOn(m_tweenScan, [this, patient] {
			if (patient) patient->SetFree(true, *this);
		});
	}
};

COMPONENT(MriMachine)

} // namespace Kestrane::Fablion
