#include "engine/classes.h"
#include "props/behaviours/saved_color.h"
#include "props/kitchen/drinkable.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A white mask for the face, which takes the colour of the cream that is brushed on.
class LotionMaskChangeableColor : public KeepsColor {
public:
	LotionMaskChangeableColor() : KeepsColor("m_spriteRenderer", "m_colorHex", "") {}
	void ChangeColor(Color color) {
		SetColor(color);
		GameController()->m_particlePool->PlayParticle("smokePop", Owner());
	}
};

// A bowl of cream, enough for one brush.
class MaskerBowl : public FblComponentActive {
	Ref<FblDrinkable> m_drinkable;

public:
	void Authored(Fields& f) override { f("m_drinkable", m_drinkable); }

	bool IsEmpty() const { return !m_drinkable || m_drinkable->IsEmpty(); }
	Color GetColor() const { return ToColor(m_drinkable->TextureColor()); }

	void ApplyLiquidToBrush() {
		if (IsEmpty()) return;
		m_drinkable->ForceEmptyPosition();
		GameController()->m_particlePool->PlayParticle("smokePop", Owner());
	}
};

// Carries the cream of a bowl to a mask. White means clean.
class MaskerBrush : public KeepsColor, public IMoveColliderTrigger {
public:
	MaskerBrush() : KeepsColor("m_brushLiquid", "m_colorHex", "") {}
	void OnLoaded() override {
		if (m_picture) m_picture->color.a = 1;
	}

	void OnExitPlace(const ColliderTriggerData& contact) override { DipInto(contact); } // it stood in the bowl
	void OnDragged(const ColliderTriggerData& contact) override {
		if (!m_picture) return;
		DipInto(contact);
		auto* mask = contact.placeOwner.GetFblComponent<LotionMaskChangeableColor>();
		if (mask && contact.place.starts_with("MaskerBrushPlacePart")) Paint(*mask);
	}

private:
	static constexpr Color m_clean{1, 1, 1, 1};

	void DipInto(const ColliderTriggerData& contact) {
		auto* bowl = contact.placeOwner.GetFblComponent<MaskerBowl>();
		if (!bowl || bowl->IsEmpty() || !m_picture || !contact.place.starts_with("MaskerBowlBrushPart")) return;
		m_picture->color = bowl->GetColor();
		m_picture->color.a = 1;
		bowl->ApplyLiquidToBrush();
	}
	void Paint(LotionMaskChangeableColor& mask) {
		if (ToColor32(m_picture->color) == ToColor32(m_clean)) return;
		mask.ChangeColor(std::exchange(m_picture->color, m_clean));
	}
};

COMPONENT(LotionMaskChangeableColor)
COMPONENT(MaskerBowl)
COMPONENT(MaskerBrush)

} // namespace Kestrane::Fablion
