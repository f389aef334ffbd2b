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
protected:
	virtual FblUnmoveColliderPart* Seat() const { return nullptr; } // none: any place
	FblCharacter* Rider() const { return (Seat() ? Seat()->Object() : Object()).GetBelow<FblCharacter>(); }

	// Off: the rider stays in, and can't be given anything.
	void CharacterEnable(bool isOn) {
		if (FblCharacter* rider = Rider()) rider->SetFree(isOn, *this);
	}
};

} // namespace Kestrane::Fablion
