#pragma once

#include "props/kitchen/liquid.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

// Marks an animal: some surfaces and machines take only those. It eats food that is put into its mouth.
class FblAnimal : public FblComponentActive,
				  public IPlaceColliderTrigger,
				  public IMoveColliderChecker,
				  public IAnimal {
public:
	void Authored(Fields& f) override;
	void OnSubmitItem(const ColliderTriggerData& contact) override;
	bool IsValidToCollide(FblPlaceColliderPart& place) override;
	bool IsAlive() const override;

	void TriggerAnimalSound(); // once, until it's reset
	void ResetAnimalSound() { m_isSound = false; }

	SfxData m_animalSound;

private:
	bool m_isSound = false;
};

// Gives milk, or whatever its liquid is, to a kettle that is held below it.
class FblMilkableAnimal : public FblDrinkBase {
public:
	void Authored(Fields& f) override;
	void StartMilking();
	void StopMilking();

private:
	SfxData m_animalSound{"cow", true, 0, ""}, m_milkingSound{"milking", true, 0, ""};
	std::string m_tweenMilking = "tw_milking", m_tweenStopMilking = "tw_stop_milking";
	bool m_isMilking = false;
};

// Marks what eats as an animal does, but counts as a thing: a cuddly toy, a fish.
class FblNotAnimal : public FblComponentBase {};

// Marks a baby: neither it nor what holds it goes into the bin.
class FblBaby : public FblComponentActive, public IIgnoreTrash {};

} // namespace Kestrane::Fablion
