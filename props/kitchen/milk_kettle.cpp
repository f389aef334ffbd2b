#include "engine/classes.h"
#include "props/constants.h"
#include "props/kitchen/drink_pitcher.h"
#include "props/kitchen/milk_machine.h"
#include "props/nature/animal.h"
#include "roleplay/hand/drag_listeners.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderAnimalMilkingPart = "AnimalMilkingPart";

// Is filled under a cow, and emptied into a milk machine. It is a jug, too.
class FblMilkKettle : public FblComponentActive,
					  public IMoveColliderTrigger,
					  public IEndDragListener,
					  public IUpdateableComponent {
	static constexpr const char *m_machinePart = Constants::ColliderMilkBottleMachinePart,
								*m_milkingPart = ColliderAnimalMilkingPart;
	Ref<FblMilkBottleMachine> m_milkBottleMachine; // it's held over
	Ref<FblDrinkRefillPitcher> m_drinkRefillPitcher;
	bool m_isPouring = false; // into the machine

public:
	void InitComponent() override { m_drinkRefillPitcher = Object().Get<FblDrinkRefillPitcher>(); }

	void OnDragged(const ColliderTriggerData& contact) override {
		if (!m_drinkRefillPitcher) return;
		if (contact.place.starts_with(m_machinePart))
			m_milkBottleMachine = contact.placeOwner.GetFblComponent<FblMilkBottleMachine>();
		auto* animal = contact.placeOwner.GetFblComponent<FblMilkableAnimal>();
		if (contact.place == m_milkingPart && animal && !m_drinkRefillPitcher->IsFull()) Milk(*animal);
	}

	void OnExitPlace(const ColliderTriggerData& contact) override {
		if (contact.place.starts_with(m_machinePart)) StopPouring();
		auto* animal = contact.placeOwner.GetFblComponent<FblMilkableAnimal>();
		if (contact.place.starts_with(m_milkingPart) && animal) StopMilking(*animal);
	}

	void OnEndDrag() override { StopPouring(); }

	// As long as it has milk and the machine takes it. It asks every step: a bottle that stands in the machine may end
	// the pouring, too, when it's full or left behind.
	void UpdateComponent(float) override {
		if (!m_milkBottleMachine || !m_drinkRefillPitcher) return;
		FblMilkBottleMachine& machine = *m_milkBottleMachine;
		bool isTaken = !machine.CanPour() && !machine.IsBusy && !machine.IsPouring;
		bool wasPouring = std::exchange(m_isPouring, isTaken && !m_drinkRefillPitcher->IsEmpty());
		if (m_isPouring) {
			m_drinkRefillPitcher->SetPouring(true);
			machine.FillMilk();
		} else if (wasPouring) {
			StopSound("pour");
			m_drinkRefillPitcher->SetPouring(false);
			machine.StopFillMilk();
		}
	}

private:
	void StopPouring() {
		if (m_drinkRefillPitcher) m_drinkRefillPitcher->SetPouring(false);
		if (m_milkBottleMachine) m_milkBottleMachine->StopFillMilk();
		m_milkBottleMachine = nullptr;
		m_isPouring = false;
	}

	void Milk(FblMilkableAnimal& animal) {
		animal.StartMilking();
		PlaySound("pour", true);
		m_drinkRefillPitcher->SetRefilling(animal, true);
		m_drinkRefillPitcher->OnGlassFull = [cow = Ref(&animal)] { // nobody milks into a full kettle
			if (cow) cow->StopMilking();
		};
	}
	void StopMilking(FblMilkableAnimal& animal) {
		animal.StopMilking();
		StopSound("pour", true);
		if (!m_drinkRefillPitcher) return;
		m_drinkRefillPitcher->OnGlassFull = nullptr;
		m_drinkRefillPitcher->StopRefilling();
	}
};

COMPONENT(FblMilkKettle)

} // namespace Kestrane::Fablion
