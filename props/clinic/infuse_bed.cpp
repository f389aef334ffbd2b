#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// With a patient in bed and a drip on the hook, the drip is used up, whichever of them came first.
class InfuseBed : public FblComponentActive, public IPlaceColliderTrigger {
	Ref<FblUnmoveColliderPart> m_infusePlace, m_characterPlace; // the hook and the bed
	Ref<FblObject> m_currentInfuse;
	Ref<FblCharacter> m_currentCharacter;

public:
	void Authored(Fields& f) override { f("m_infusePlace", m_infusePlace), f("m_characterPlace", m_characterPlace); }

	void OnStartGame() override {
		if (m_infusePlace) m_currentInfuse = m_infusePlace->Object().GetBelow<FblObject>();
		if (m_characterPlace) m_currentCharacter = m_characterPlace->Object().GetBelow<FblCharacter>();
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (data.collidedPart2 == m_infusePlace) m_currentInfuse = &data.mover;
		else if (data.collidedPart2 == m_characterPlace)
			m_currentCharacter = data.mover.GetFblComponent<FblCharacter>();
		CheckDrainInfuse();
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (data.collidedPart2 == m_infusePlace) m_currentInfuse = nullptr;
		if (data.collidedPart2 == m_characterPlace) m_currentCharacter = nullptr;
	}

private:
	void CheckDrainInfuse() {
		auto* hook = dynamic_cast<FblPlaceColliderPart*>(m_infusePlace.Get());
		if (!m_currentInfuse || !m_currentCharacter || !hook) return;
		auto* mover = m_currentInfuse->GetFblComponent<FblMoveCollider>();
		m_currentInfuse = nullptr; // it drains once
		if (mover) GameController()->GetDestructionController().StickAndDestroy(*mover->Part(), *hook);
	}
};

COMPONENT(InfuseBed)

} // namespace Kestrane::Fablion
