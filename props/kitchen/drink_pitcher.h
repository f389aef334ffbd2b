#pragma once

#include "props/kitchen/drinkable.h"

namespace Kestrane::Fablion {

// A jug that pours into the glasses that it's held over. Those who refill may fill it, too.
class FblDrinkRefillPitcher : public FblDrinkBaseRefillable {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void SetPouring(bool isPouring) override;
	bool CanFill() const override { return m_isUnlimited || !IsEmpty(); }

	bool m_isUnlimited = false, m_isRefillable = true;

protected:
	float PourSpeed() const override { return m_isUnlimited ? 0 : FblDrinkBaseRefillable::PourSpeed(); }
	void Refilling(bool statement) override;

private:
	static constexpr float m_pourRotation = 40, m_pourRotateInterval = 0.2f, m_straightenInterval = 0.1f;
	PourDirection m_pourDirection = PourDirection::PourLeft;
	RoutineHandle m_standUp;
};

} // namespace Kestrane::Fablion
