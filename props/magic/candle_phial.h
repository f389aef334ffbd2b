#pragma once

#include "props/kitchen/liquid.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Fills up while it is held over a cauldron. Once it is full, a tap makes a candle of that colour.
class FblCandlePhial : public FblDrinkBaseRefillable, public IMoveColliderTrigger, public IUserInputTap {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void UpdateComponent(float dt) override;

	void OnDragged(const ColliderTriggerData& data) override;
	void OnExitPlace(const ColliderTriggerData&) override { IsRefilling = false; }
	void OnTap(Collider2D&) override;

private:
	Ref<SceneObject> m_candle; // the template
	Color m_color;             // of the next candle
	float m_filled = 0;        // the level, as it is saved
};

} // namespace Kestrane::Fablion
