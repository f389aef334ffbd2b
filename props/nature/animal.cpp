#include "props/nature/animal.h"
#include "engine/classes.h"
#include "framework/rect_ext.h"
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

// A car has only its seat. On a chair or picnic blanket they lie where things lie, beside those and before people, and
// so do cuddly toys on a rocking horse. A cat rides on a reindeer, another reindeer doesn't.
bool FblAnimal::IsValidToCollide(FblPlaceColliderPart& place) {
	if (!IsSeat(place.Object().name)) return true;
	FblObject& furniture = *place.OwnerObject();
	bool isMount = furniture.GetFblComponent<FblAnimal>();
	if (isMount && Owner()->Parts().Size().y >= furniture.Parts().Size().y) return false;
	if (furniture.Bottom() && place.Object().Position().y < furniture.WorldBottomPos().y) return false;
	Bounds seat = place.GetCollider2D()->WorldBounds();
	return std::ranges::none_of(furniture.ComponentSystem().UnmoveColliderPart(), [&](auto* part) {
		bool isForThings = dynamic_cast<FblSurfacePart*>(part) || (!IsAlive() && part->Object().name == "NestPlace");
		return isForThings && BoundsExtensions::Intersects(seat, part->GetCollider2D()->WorldBounds());
	});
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
