#include "props/nature/animal.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/object.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// ---- FblAnimal

void FblAnimal::Authored(Fields& f) { f("m_animalSound", m_animalSound); }

void FblAnimal::OnSubmitItem(const ColliderTriggerData& contact) {
	auto* mouth = dynamic_cast<FblPlaceColliderPart*>(contact.collidedPart2);
	if (!mouth || contact.place != Constants::ColliderPlaceMouthEatName || !contact.IsMover(ObjectType::Food)) return;
	GameController()->GetDestructionController().StickAndDestroy(*contact.collidedPart1, *mouth);
}

bool FblAnimal::IsAlive() const { return !Owner()->GetFblComponent<FblNotAnimal>(); }

void FblAnimal::TriggerAnimalSound() {
	if (std::exchange(m_isSound, true)) return;
	PlaySounds({m_animalSound});
}

// ---- FblMilkableAnimal

void FblMilkableAnimal::Authored(Fields& f) {
	FblDrinkBase::Authored(f);
	f("m_animalSound", m_animalSound), f("m_milkingSound", m_milkingSound);
	f("m_tweenMilking", m_tweenMilking), f("m_tweenStopMilking", m_tweenStopMilking);
}

void FblMilkableAnimal::StartMilking() {
	if (!m_isMilking) PlaySounds({m_animalSound}, true);
	PlaySounds({m_milkingSound}, true);
	m_isMilking = true;
	Owner()->Tweener().PlayTween(m_tweenMilking);
}

void FblMilkableAnimal::StopMilking() {
	m_isMilking = false;
	StopSound(m_milkingSound.m_sfxName, true);
	if (!Owner()->Tweener().IsTweenPlaying(m_tweenMilking)) return;
	Owner()->Tweener().StopTween(m_tweenMilking);
	Owner()->Tweener().PlayTween(m_tweenStopMilking);
}

COMPONENT(FblAnimal)
COMPONENT(FblMilkableAnimal)
COMPONENT(FblNotAnimal)
COMPONENT(FblBaby)

} // namespace Kestrane::Fablion
