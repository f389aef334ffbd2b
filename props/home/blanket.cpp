#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Covers whoever sleeps in a bed: over a grown-up it reaches higher. Toys may lie on it, but not on a sleeper's face.
class FblBlanket : public FblComponentActive, public IPlaceColliderTrigger, public IObjFallIntoSurfaceChecker {
	Ref<SceneObject> m_cover; // its origin stays where it is
	Vector2 m_sizeOverAdult{1, 1.35f};

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_cover", m_cover), f("m_sizeOverAdult", m_sizeOverAdult);
	}

	void OnStartGame() override { Cover(IsOverAdult()); }
	void OnSubmitItem(const ColliderTriggerData& data) override { Cover(IsAdult(data.mover) || IsOverAdult()); }
	void OnRemoveItem(const ColliderTriggerData&) override { Cover(IsOverAdult()); }
	bool IsValidFallingObj(FblObject& toy) override {
		constexpr float halfFace = 0.8f;
		bool isOnFace = false;
		Owner()->Parenting().TraverseChilds([&](FblObject& sleeper) {
			SceneObject* glasses = sleeper.Object().Find("Parts/Head/EyeGlassPlace");
			isOnFace |= glasses && std::abs(glasses->Position().x - toy.WorldBottomPos().x) < halfFace;
		});
		return !isOnFace;
	}

private:
	void Cover(bool isAdult) {
		if (m_cover) m_cover->SetLocalScale({isAdult ? m_sizeOverAdult : Vector2{1, 1}, 1});
	}
	static bool IsAdult(const FblObject& sleeper) {
		auto* person = sleeper.GetFblComponent<FblCharacter>();
		return person && person->m_isAdult;
	}
	bool IsOverAdult() const {
		bool isOverAdult = false;
		Owner()->Parenting().TraverseChilds([&](FblObject& sleeper) { isOverAdult |= IsAdult(sleeper); });
		return isOverAdult;
	}
};

COMPONENT(FblBlanket)

} // namespace Kestrane::Fablion
