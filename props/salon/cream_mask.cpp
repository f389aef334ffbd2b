#include "engine/classes.h"
#include "props/behaviours/saved_color.h"
#include "props/kitchen/drinkable.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/model/particle_pool.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

// A white mask for the face, which takes the colour of the cream that is brushed on.
class LotionMaskChangeableColor : public FblComponentActive {
	Ref<SpriteRenderer> m_spriteRenderer;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_spriteRenderer", m_spriteRenderer);
	}
	void Saved(Fields& f) override {
		if (m_spriteRenderer) SavedColor(f, "m_colorHex", m_spriteRenderer->color, "");
	}

	void ChangeColor(Color color) {
		if (m_spriteRenderer) m_spriteRenderer->color = color;
		GameController()->m_particlePool->PlayParticle("smokePop", Owner());
	}
};

// A bowl of cream, enough for one brush.
class MaskerBowl : public FblComponentActive {
	Ref<FblDrinkable> m_drinkable;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_drinkable", m_drinkable);
	}

	bool IsEmpty() const { return !m_drinkable || m_drinkable->IsEmpty(); }
	Color GetColor() const { return ToColor(m_drinkable->TextureColor()); }

	void ApplyLiquidToBrush() {
		if (IsEmpty()) return;
		m_drinkable->MoveTexture(m_drinkable->TextureEmptyTargetY());
		GameController()->m_particlePool->PlayParticle("smokePop", Owner());
	}
};

// Carries the cream of a bowl to a mask. White means clean.
class MaskerBrush : public FblComponentActive, public IMoveColliderTrigger {
	Ref<SpriteRenderer> m_brushLiquid;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_brushLiquid", m_brushLiquid);
	}
	void Saved(Fields& f) override {
		if (m_brushLiquid) SavedColor(f, "m_colorHex", m_brushLiquid->color, "");
	}
	void OnLoaded() override {
		if (m_brushLiquid) m_brushLiquid->color.a = 1;
	}

	void OnExitPlace(const ColliderTriggerData& contact) override { DipInto(contact); } // it stood in the bowl
	void OnDragged(const ColliderTriggerData& contact) override {
		if (!m_brushLiquid) return;
		DipInto(contact);
		auto* mask = contact.placeOwner.GetFblComponent<LotionMaskChangeableColor>();
		if (mask && contact.place.starts_with("MaskerBrushPlacePart")) Paint(*mask);
	}

private:
	static constexpr Color m_clean{1, 1, 1, 1};

	void DipInto(const ColliderTriggerData& contact) {
		auto* bowl = contact.placeOwner.GetFblComponent<MaskerBowl>();
		if (!bowl || bowl->IsEmpty() || !m_brushLiquid || !contact.place.starts_with("MaskerBowlBrushPart")) return;
		m_brushLiquid->color = bowl->GetColor();
		m_brushLiquid->color.a = 1;
		bowl->ApplyLiquidToBrush();
	}
	void Paint(LotionMaskChangeableColor& mask) {
		if (ToColor32(m_brushLiquid->color) == ToColor32(m_clean)) return;
		mask.ChangeColor(std::exchange(m_brushLiquid->color, m_clean));
	}
};

COMPONENT(LotionMaskChangeableColor)
COMPONENT(MaskerBowl)
COMPONENT(MaskerBrush)

} // namespace Kestrane::Fablion
