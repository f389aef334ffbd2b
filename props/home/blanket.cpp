#include "engine/classes.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

// Covers whoever sleeps in a bed: over a grown-up it reaches higher.
class FblBlanket : public FblComponentActive, public IPlaceColliderTrigger {
	Ref<SceneObject> m_cover; // its origin stays where it is
	Vector2 m_sizeOverAdult{1, 1.3f};

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_cover", m_cover), f("m_sizeOverAdult", m_sizeOverAdult);
	}

	void OnStartGame() override {
		Owner()->Parenting().TraverseChilds([&](FblObject& sleeper) { Cover(sleeper, true); });
	}
	void OnSubmitItem(const ColliderTriggerData& data) override { Cover(data.mover, true); }
	void OnRemoveItem(const ColliderTriggerData& data) override { Cover(data.mover, false); }

private:
	void Cover(FblObject& sleeper, bool isInBed) {
		auto* person = sleeper.GetFblComponent<FblCharacter>();
		if (!person || !person->m_isAdult || !m_cover) return;
		Vector2 size = isInBed ? m_sizeOverAdult : Vector2{1, 1};
		m_cover->SetLocalScale({size, 1});
	}
};

COMPONENT(FblBlanket)

} // namespace Kestrane::Fablion
