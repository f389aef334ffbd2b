#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Colours the lips that it's drawn across.
class FblLipstick : public FblComponentActive, public IMoveColliderTrigger {
	Color32 m_color;

public:
	void Authored(Fields& f) override { f("m_color", m_color); }

	void OnDragged(const ColliderTriggerData& contact) override {
		auto* character = contact.placeOwner.GetFblComponent<FblCharacter>();
		if (contact.place != Constants::ColliderPlaceMouthName || !character || !character->View()) return;
		CharacterComponent* mouth = character->View()->FindCharacterComponentBySaveID("mouth");
		if (!mouth) return;
		mouth->ChangeType(m_fullLips, true);
		mouth->ChangeColor(m_color, false);
		Spray(*character->Owner()->Parts().Trans(), contact.collidedPart2->Object());
	}

private:
	static constexpr int m_fullLips = 1; // a type of mouth

	void Spray(SceneObject& parts, const SceneObject& mouth) {
		Vector2 at = parts.PointToLocal(mouth.Position().XY());
		GameController()->m_particlePool->PlayParticle("Spray", at, ToColor(m_color), &parts, true);
	}
};

COMPONENT(FblLipstick)

} // namespace Kestrane::Fablion
