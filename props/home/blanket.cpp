#include "engine/classes.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

// Covers whoever sleeps in a bed: over a grown-up it reaches higher.
class FblBlanket : public FblComponentActive, public IUpdateableComponent {
	Ref<SceneObject> m_cover; // its origin stays where it is
	Vector2 m_sizeOverAdult{1, 1.35f};

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_cover", m_cover), f("m_sizeOverAdult", m_sizeOverAdult);
	}

	// Not when somebody comes or goes: what else the bed does may want to hear of that, and only one can.
	void UpdateComponent(float) override {
		if (m_cover) m_cover->SetLocalScale({IsOverAdult() ? m_sizeOverAdult : Vector2{1, 1}, 1});
	}

private:
	bool IsOverAdult() const {
		bool isOverAdult = false;
		Owner()->Parenting().TraverseChilds([&](FblObject& sleeper) {
			auto* person = sleeper.GetFblComponent<FblCharacter>();
			isOverAdult |= person && person->m_isAdult;
		});
		return isOverAdult;
	}
};

COMPONENT(FblBlanket)

} // namespace Kestrane::Fablion
