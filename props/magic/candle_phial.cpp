#include "props/magic/candle_phial.h"
#include "engine/classes.h"
#include "props/behaviours/saved_color.h"
#include "props/magic/witch_cauldron.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// A candle in the colour that its phial had.
class FblWitchCandle : public KeepsColor {
public:
	FblWitchCandle() : KeepsColor("m_sprite", "m_color", "#") {}
};

void FblCandlePhial::Authored(Fields& f) {
	FblDrinkBaseRefillable::Authored(f);
	f("m_candle", m_candle);
}

void FblCandlePhial::InitComponent() {
	FblDrinkBaseRefillable::InitComponent();
	if (m_texture) m_color = m_texture->color;
	ForceEmptyPosition();
}

void FblCandlePhial::Saved(Fields& f) {
	SavedColor(f, "m_color", m_color);
	m_filled = Level();
	f("m_filled", m_filled);
}

void FblCandlePhial::OnLoaded() {
	if (m_texture) m_texture->color = m_color;
	MoveTexture(std::clamp(m_filled, TextureEmptyTargetY(), 0.0f));
}

void FblCandlePhial::UpdateComponent(float dt) {
	FblDrinkBaseRefillable::UpdateComponent(dt);
	ChangeColor(ToColor32(m_color)); // one blend after the other, when it was dipped into two colours
}

void FblCandlePhial::OnDragged(const ColliderTriggerData& data) {
	auto* cauldron = data.placeOwner.GetFblComponent<FblWitchCauldron>();
	if (!cauldron) return;
	IsRefilling = true;
	m_color = cauldron->GetColor();
	PlaySound("pour", true);
}

void FblCandlePhial::OnTap(Collider2D&) {
	if (!IsFull() || !m_candle) return;
	Vector2 beside = Owner()->RootTransform().LocalPos() + Vector2{Owner()->Parts().Size().x, 0}; // or it would hide it
	FblObject* candle = GameController()->m_runtimeObjectCreator->CloneFblObject(
		m_candle, Owner()->Parenting().GetUnmoveColliderPart(), beside, "Candle", true, true);
	if (!candle) return;
	if (auto* wax = candle->GetFblComponent<FblWitchCandle>()) wax->SetColor(m_color);
	ForceEmptyPosition();
}

COMPONENT(FblCandlePhial)
COMPONENT(FblWitchCandle)

} // namespace Kestrane::Fablion
