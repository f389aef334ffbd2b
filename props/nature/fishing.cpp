#include "props/nature/fishing.h"
#include "engine/classes.h"
#include "framework/list_ext.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

void FblFishingPond::Authored(Fields& f) {
	f("m_possibleCaught", m_possibleCaught), f("m_caughtParticle", m_caughtParticle);
}

std::string FblFishingPond::GetRandomCaught() const { return ListExt::PickRandom(m_possibleCaught); }

void FblFishingPond::Caught(FblObject& source) {
	if (!m_caughtParticle) return;
	m_caughtParticle->Object().SetPosition({source.RootTransform().Pos(), 0});
	m_caughtParticle->Play();
	PlaySound(m_splash, true);
}

void FblCaughtOrientation::Authored(Fields& f) {
	f("m_range", m_range), f("m_caughtAngle", m_caughtAngle);
	f("m_flipAffectAngle", m_flipAffectAngle), f("m_canFlip", m_canFlip);
}

float FblCaughtOrientation::GetOrientation() const {
	bool isFlipped = Owner()->Object().LocalScale().x < 0;
	return m_flipAffectAngle && isFlipped ? -m_caughtAngle : m_caughtAngle;
}

Vector2 FblCaughtOrientation::GetRange() const {
	Vector3 scale = Owner()->Object().Scale();
	return {scale.x < 0 ? -m_range.x : m_range.x, scale.y < 0 ? -m_range.y : m_range.y};
}

void FblFishingHook::Deattach() { LetGo(*Owner()); }

COMPONENT(FblFishingPond)
COMPONENT(FblCaughtOrientation)
COMPONENT(FblFishingHook)

} // namespace Kestrane::Fablion
