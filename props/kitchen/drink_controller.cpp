#include "props/kitchen/drink_controller.h"
#include "engine/log.h"
#include "props/kitchen/drink_machine.h"
#include "props/kitchen/drink_pitcher.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

static bool IsIn(const FblDrinkController::Objects& objects, const FblObject& object) {
	return std::ranges::find(objects, &object, &Ref<FblObject>::Get) != objects.end();
}

// ---- Machines fill glasses and jugs

void FblDrinkController::OnEnterMachineRefiller(FblObject& draggedObj, FblObject& refiller, bool) {
	auto* drinkable = draggedObj.GetFblComponent<FblDrinkable>();
	if (drinkable && !drinkable->m_isRefillable) return;
	Objects& machines = m_activeMachineRefiller[&draggedObj];
	if (!IsIn(machines, refiller)) {
		if (!machines.empty() && machines.back()) SetRefill(draggedObj, *machines.back(), false);
		machines.push_back(&refiller);
	}
	SetRefill(draggedObj, refiller, true);
}

void FblDrinkController::OnExitMachineRefiller(FblObject& draggedObj, FblObject& refiller, bool) {
	Objects* machines = m_activeMachineRefiller.Find(&draggedObj);
	if (!machines) return;
	bool wasPouring = machines->back() == &refiller;
	if (wasPouring) SetRefill(draggedObj, refiller, false);
	std::erase(*machines, &refiller);
	if (machines->empty()) m_activeMachineRefiller.Erase(&draggedObj);
	else if (wasPouring && machines->back()) SetRefill(draggedObj, *machines->back(), true);
}

void FblDrinkController::OnObjectEndDrag(FblObject& releasedObj) {
	Objects* machines = m_activeMachineRefiller.Find(&releasedObj);
	if (!machines) return;
	if (machines->back()) SetRefill(releasedObj, *machines->back(), false);
	m_activeMachineRefiller.Clear(); // so that contacts that end later find nothing
}

void FblDrinkController::SetRefill(FblObject& draggedObj, FblObject& refiller, bool isRefilling) {
	auto* machine = refiller.GetFblComponent<FblDrinkRefillMachine>();
	if (!machine) return;
	machine->SetPouring(isRefilling);
	if (auto* drinkable = draggedObj.GetFblComponent<FblDrinkable>()) {
		if (!isRefilling) LogInfo(draggedObj.Object().name);
		drinkable->SetRefilling(*machine, isRefilling);
	}
	auto* pitcher = draggedObj.GetFblComponent<FblDrinkRefillPitcher>();
	if (pitcher && !pitcher->m_isUnlimited && pitcher->m_isRefillable) pitcher->SetRefilling(*machine, isRefilling);
}

// ---- Jugs fill glasses

void FblDrinkController::OnEnterPictherCollidedDrink(FblObject& pitcher, FblObject& drinkObj) {
	auto* jug = pitcher.GetFblComponent<FblDrinkRefillPitcher>();
	auto* drinkable = drinkObj.GetFblComponent<FblDrinkable>();
	if (!jug || !drinkable) return;
	Objects& glasses = m_pitcherPouringList[&pitcher];
	if (!IsIn(glasses, drinkObj)) glasses.push_back(&drinkObj);
	if (!drinkable->m_isRefillable || drinkable->IsFull() || drinkable->IsFilledByMachine()) return;
	if (jug->IsEmpty() || jug->IsPourDisabled) return;
	jug->SetPouring(true);
	drinkable->SetRefilling(*jug, true);
}

void FblDrinkController::OnExitPictherCollidedDrink(FblObject& pitcher, FblObject& drinkObj) {
	Objects* glasses = m_pitcherPouringList.Find(&pitcher);
	if (!glasses) return;
	std::erase(*glasses, &drinkObj);
	bool isLast = glasses->empty();
	if (isLast) m_pitcherPouringList.Erase(&pitcher);

	auto* jug = pitcher.GetFblComponent<FblDrinkRefillPitcher>();
	auto* drinkable = drinkObj.GetFblComponent<FblDrinkable>();
	if (!jug) return;
	if (isLast) jug->SetPouring(false);
	if (drinkable && drinkable->m_isRefillable) drinkable->SetRefilling(*jug, false);
}

void FblDrinkController::StopFilling(FblDrinkBase& refiller) {
	auto* jug = dynamic_cast<FblDrinkRefillPitcher*>(&refiller);
	if (!jug) return;
	for (FblObject* glass : GetPitcherPouringList(*jug->Owner())) {
		auto* drinkable = glass ? glass->GetFblComponent<FblDrinkable>() : nullptr;
		if (drinkable && drinkable->IsFilledBy(jug)) return; // another one isn't full yet
	}
	jug->SetPouring(false);
}

FblDrinkController::Objects FblDrinkController::GetPitcherPouringList(FblObject& obj) const {
	const Objects* glasses = m_pitcherPouringList.Find(&obj);
	return glasses ? *glasses : Objects();
}

// ---- People drink

void FblDrinkController::OnStartDrink(FblObject& drinkObj, FblCharacter& character) {
	auto* drinkable = drinkObj.GetFblComponent<FblDrinkable>();
	if (!drinkable || !drinkable->SetDrink(true)) return;
	m_drinkCharList[drinkable].push_back(&character);
	if (character.View()) character.View()->OnCollisionEnterWithDrink();
}

void FblDrinkController::OnStopDrink(FblObject& drinkObj, FblCharacter& character) {
	auto* drinkable = drinkObj.GetFblComponent<FblDrinkable>();
	if (!drinkable) return;
	drinkable->SetDrink(false);
	auto* drinkers = m_drinkCharList.Find(drinkable);
	if (!drinkers) return;
	auto drinker = std::ranges::find(*drinkers, &character, &Ref<FblCharacter>::Get);
	if (drinker == drinkers->end()) return;
	drinkers->erase(drinker);
	if (drinkers->empty()) m_drinkCharList.Erase(drinkable);
	if (character.View()) character.View()->OnCollisionExitWithDrink();
}

void FblDrinkController::OnDoneDrink(FblDrinkable& drinkable) {
	auto* drinkers = m_drinkCharList.Find(&drinkable);
	if (!drinkers) return;
	for (FblCharacter* drinker : *drinkers)
		if (drinker && drinker->View()) drinker->View()->OnCollisionExitWithDrink();
	m_drinkCharList.Erase(&drinkable);
}

} // namespace Kestrane::Fablion
