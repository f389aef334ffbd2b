#pragma once

#include "props/travel/trip.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Drives or flies out of the picture and comes back, with whoever sits in it.
class RideInVehicle : public MakesTrips,
					  public IUserInputTap,
					  public IPlaceColliderTrigger,
					  public IUnmoveColliderDisabler {
public:
	void OnStartGame() override {
		auto* seat = Seat();
		auto riders = (seat ? seat->Object() : Owner()->Object()).GetAllBelow<FblCharacter>();
		m_attachedCharacter = riders.empty() ? nullptr : riders.front();
		ComesHome::OnStartGame();
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (IsSeat(data)) m_attachedCharacter = data.mover.GetFblComponent<FblCharacter>();
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (IsSeat(data)) m_attachedCharacter = nullptr;
	}

protected:
	virtual FblUnmoveColliderPart* Seat() const { return nullptr; } // none: any place
	bool IsSeat(const ColliderTriggerData& data) const { return !Seat() || Seat() == data.collidedPart2; }

	// Off: the rider stays in, and can't be given anything.
	void CharacterEnable(bool isOn) {
		if (m_attachedCharacter) m_attachedCharacter->SetFree(isOn, *this);
	}

	Ref<FblCharacter> m_attachedCharacter;
};

} // namespace Kestrane::Fablion
