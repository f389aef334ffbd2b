#include "props/kitchen/drinkable.h"
#include "engine/classes.h"
#include "props/kitchen/drink_controller.h"
#include "props/kitchen/drink_pitcher.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

void FblDrinkable::Authored(Fields& f) {
	FblDrinkBaseRefillable::Authored(f);
	f("m_pourDirection", m_pourDirection), f("m_isRefillable", m_isRefillable);
	f("m_additionalToppings", m_additionalToppings);
}

void FblDrinkable::InitComponent() {
	FblDrinkBaseRefillable::InitComponent();
	m_toppingsDone = m_additionalToppings.empty();
	if (!m_part) return;
	float tilt = m_pourDirection == PourDirection::PourLeft ? m_drinkRotation : -m_drinkRotation;
	auto add = [&](const char* id, float angle) {
		Owner()->Tweener().AddTween(
			CTweenRotation(id, TargetType::Transform, *m_part, {RotationData(angle, m_drinkRotateInterval)}));
	};
	add(Constants::TwDrinkRotationName, tilt);
	add(Constants::TwEndDrinkRotationName, m_part->LocalAngle());
}

void FblDrinkable::Saved(Fields& f) {
	FblDrinkBaseRefillable::Saved(f);
	f("m_toppingsDone", m_toppingsDone), f("m_drinkTimer", m_drinkTimer);
}

void FblDrinkable::OnLoaded() {
	FblDrinkBaseRefillable::OnLoaded();
	SetToppingsAlpha(m_toppingsDone ? 0 : 1);
}

void FblDrinkable::UpdateComponent(float dt) {
	FblDrinkBaseRefillable::UpdateComponent(dt);
	if (m_isDrinking) Drink(dt);
}

bool FblDrinkable::IsEmpty() const {
	return m_isRefillable ? FblDrinkBaseRefillable::IsEmpty() : m_drinkTimer >= m_drinkTimerTarget;
}

bool FblDrinkable::SetDrink(bool isDrink) {
	if (isDrink && IsEmpty()) return false;
	m_isDrinking = isDrink;
	Tilt(isDrink);
	if (isDrink && !m_toppingsDone) Start(FadeToppings());
	else StopSound(Constants::DefaultDrinkSound);
	return m_isDrinking;
}

void FblDrinkable::Tilt(bool isToMouth) {
	Owner()->Tweener().StopTween(Constants::TwDrinkRotationName);
	Owner()->Tweener().StopTween(Constants::TwEndDrinkRotationName);
	Owner()->Tweener().PlayTween(isToMouth ? Constants::TwDrinkRotationName : Constants::TwEndDrinkRotationName);
}

void FblDrinkable::Drink(float dt) {
	if (m_isRefillable) {
		float level = std::max(Level() - m_drinkSpeed * dt, TextureEmptyTargetY());
		MoveTexture(level);
	} else if (!NeverRunsDry()) {
		m_drinkTimer = std::min(m_drinkTimer + dt, m_drinkTimerTarget);
	}
	if (IsEmpty()) DoneDrink();
}

bool FblDrinkable::NeverRunsDry() const { // a carton that pours, too
	auto* jug = Owner()->GetFblComponent<FblDrinkRefillPitcher>();
	return jug && jug->m_isUnlimited;
}

void FblDrinkable::DoneDrink() {
	SetDrink(false);
	if (GameController()) GameController()->GetDrinkController().OnDoneDrink(*this);
}

Routine FblDrinkable::FadeToppings() {
	m_toppingsDone = true;
	co_await Glide(1, 0, m_toppingsFadeOutInterval, [this](float alpha) { SetToppingsAlpha(alpha); });
}

void FblDrinkable::SetToppingsAlpha(float alpha) {
	for (SpriteRenderer* topping : m_additionalToppings)
		if (topping) topping->color.a = alpha;
}

void FblDrinkable::TakeOver(const FblDrinkable& other) {
	m_drinkID = other.m_drinkID;
	float drunk = other.Level() / other.TextureEmptyTargetY();
	if (!m_texture) {
		m_drinkTimer = drunk * m_drinkTimerTarget;
		return;
	}
	Show(*m_texture, other.TexturePattern());
	SetTextureColor(other.TextureColor());
	MoveTexture(drunk * TextureEmptyTargetY());
}

// A colour that blends in goes on when the glass is full before it.
void FblDrinkable::Refilling(bool isRefill) {
	IsRefilling = isRefill;
	m_isDrinking = false;
	Tilt(false);
}

void FblDrinkable::DoneRefill() {
	FblDrinkBaseRefillable::DoneRefill();
	if (m_refiller && GameController()) GameController()->GetDrinkController().StopFilling(*m_refiller);
}

COMPONENT(FblDrinkable)

} // namespace Kestrane::Fablion
