#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

class FblDrinkable;

// Opens its mouth for food, chews, drinks, and blinks now and then; as far as there are pictures for it.
class AnimalFace : public FblComponentActive, public IUpdateableComponent {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void UpdateComponent(float dt) override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;

	Ref<SpriteRenderer> m_picture;
	SpritePtr m_mouthOpen, m_eyesClosed;

private:
	void Show(const SpritePtr& face);
	bool Drink(FblDrinkable& bottle, const BaseSenderEv& ev);
	Routine Chew();

	SpritePtr m_usual;
	float m_untilBlink = 0;
	bool m_isBusy = false; // its mouth is open, or chews
	RoutineHandle m_chewing;
};

} // namespace Kestrane::Fablion
