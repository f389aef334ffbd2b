#include "engine/classes.h"
#include "props/travel/vehicle.h"
#include "roleplay/characters/character.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A tap on the vehicle's "StartVehicles" sets it off, and so may whoever gets in.
class FblVehiclesMover : public FblComponentActive, public IUserInputTap, public IPlaceColliderTrigger {
	Ref<FblVehiclesMove> m_vehicleMove;
	bool m_moveOnStart = false, m_moveOnAttachCharacter = true;
	bool m_canTapToStop = false;

public:
	void Authored(Fields& f) override {
		f("m_vehicleMove", m_vehicleMove), f("m_moveOnStart", m_moveOnStart);
		f("m_moveOnAttachCharacter", m_moveOnAttachCharacter), f("m_canTapToStop", m_canTapToStop);
	}
	void OnStartGame() override {
		if (m_moveOnStart && m_vehicleMove) m_vehicleMove->StartMove();
	}
	void OnTap(Collider2D& pressed) override {
		if (pressed.Object().name != "StartVehicles" || !m_vehicleMove) return;
		if (!m_vehicleMove->Moving()) return m_vehicleMove->StartMove();
		if (!m_canTapToStop) return;
		m_vehicleMove->StopEngine();
		m_vehicleMove->StopMove();
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (!m_moveOnAttachCharacter || !m_vehicleMove || m_vehicleMove->Moving()) return;
		if (data.mover.GetFblComponent<FblCharacter>()) m_vehicleMove->StartMove();
	}
};

COMPONENT(FblVehiclesMover)

} // namespace Kestrane::Fablion
