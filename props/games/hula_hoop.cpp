#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/characters/character_panel.h"

namespace Kestrane::Fablion {

// Turns round whoever wears it. In the panel it holds still.
class Hulahoop : public FblComponentActive,
				 public IStickedDoneListener,
				 public IMoveColliderTrigger,
				 public IOnEnterCharPanel,
				 public IOnExitCharPanel {
	SpritePtr m_hulahoopMask; // its front half, drawn over the body
	Ref<FblCharacter> m_character;

public:
	void Authored(Fields& f) override { f("m_hulahoopMask", m_hulahoopMask); }

	void AfterInitComponent() override {
		FblObject* wearer = Owner()->Parenting().Parent();
		m_character = wearer ? wearer->GetFblComponent<FblCharacter>() : nullptr;
		if (!IsWorn()) return;
		if (m_character->IsInsidePanel()) m_character->ShowHula(m_hulahoopMask);
		else m_character->PlayHulaHoop(m_hulahoopMask);
	}

	void OnEnterCharPanel() override {
		if (IsWorn()) m_character->StopHulaHoop(false);
	}
	void OnExitCharPanel() override {
		if (IsWorn()) m_character->PlayHulaHoop(m_hulahoopMask);
	}

	void OnSticked(FblPlaceColliderPart& place) override {
		m_character = place.OwnerObject() ? place.OwnerObject()->GetFblComponent<FblCharacter>() : nullptr;
		if (m_character && IsHoopPlace(place.Object())) m_character->PlayHulaHoop(m_hulahoopMask);
	}

	void OnExitPlace(const ColliderTriggerData& data) override {
		if (!m_character || !IsHoopPlace(data.collidedPart2->Object())) return;
		m_character->StopHulaHoop();
		m_character = nullptr;
	}

private:
	bool IsWorn() const { return m_character && IsHoopPlace(*Object().Parent()); }
	static bool IsHoopPlace(const SceneObject& place) { return place.name.starts_with("HulaHoopPlacePart"); }
};

COMPONENT(Hulahoop)

} // namespace Kestrane::Fablion
