#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Covers whoever sleeps in a bed: over a grown-up it reaches higher, and over who lies behind another one higher still.
// Toys may lie on it, but not on a sleeper's face.
class FblBlanket : public FblComponentActive, public IPlaceColliderTrigger, public IObjFallIntoSurfaceChecker {
	Ref<SceneObject> m_cover;         // its origin stays where it is
	Ref<FblPlaceColliderPart> m_back; // where the second one lies, if there is room for two
	float m_heightOverAdult = 1.35f, m_heightOverBack = 1.5f;

public:
	void Authored(Fields& f) override {
		f("m_cover", m_cover), f("m_back", m_back);
		f("m_heightOverAdult", m_heightOverAdult), f("m_heightOverBack", m_heightOverBack);
	}

	void OnStartGame() override { Cover(HeightOverAll()); }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		Cover(std::max(HeightOverAll(), HeightOver(data.mover, data.collidedPart2)));
	}
	void OnRemoveItem(const ColliderTriggerData&) override { Cover(HeightOverAll()); }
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
	void Cover(float height) {
		if (m_cover) m_cover->SetLocalScale({1, height, 1});
	}
	float HeightOver(const FblObject& sleeper, const FblUnmoveColliderPart* place) const {
		auto* person = sleeper.GetFblComponent<FblCharacter>();
		if (!person) return 1;
		return place == m_back ? m_heightOverBack : person->m_isAdult ? m_heightOverAdult : 1;
	}
	float HeightOverAll() const {
		float height = 1;
		Owner()->Parenting().Loop([&](FblObject& sleeper) {
			height = std::max(height, HeightOver(sleeper, sleeper.Parenting().GetUnmoveColliderPart()));
		});
		return height;
	}
};

COMPONENT(FblBlanket)

} // namespace Kestrane::Fablion
