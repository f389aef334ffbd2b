#pragma once

#include "props/kitchen/liquid.h"

namespace Kestrane::Fablion {

enum class PourDirection { PourLeft, PourRight };
inline std::span<const char* const> NamesOf(PourDirection) {
	static const char* const names[] = {"PourLeft", "PourRight"};
	return names;
}

// A glass, cup or carton that people drink from. It is refillable, or holds what is drunk in two seconds.
class FblDrinkable : public FblDrinkBaseRefillable {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void UpdateComponent(float dt) override;

	bool SetDrink(bool isDrink); // whether somebody drinks from it now
	bool IsEmpty() const override;
	void DoneRefill() override;
	void TakeOver(const FblDrinkable& other); // what is in it, and how much

	bool m_isRefillable = false;

protected:
	void Refilling(bool isRefill) override;

private:
	void Drink(float dt);
	bool NeverRunsDry() const;
	void DoneDrink();
	Routine FadeToppings();
	void SetToppingsAlpha(float alpha);
	void Tilt(bool isToMouth);

	static constexpr float m_drinkRotation = 40, m_drinkRotateInterval = 0.2f, m_drinkSpeed = 0.3f,
						   m_drinkTimerTarget = 2, m_toppingsFadeOutInterval = 0.5f;
	PourDirection m_pourDirection = PourDirection::PourLeft;
	std::vector<Ref<SpriteRenderer>> m_additionalToppings; // gone with the first sip
	bool m_toppingsDone = false, m_isDrinking = false;
	float m_drinkTimer = 0;
};

} // namespace Kestrane::Fablion
