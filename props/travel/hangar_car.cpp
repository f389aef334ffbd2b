#include "engine/classes.h"
#include "props/travel/trip.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// Comes when one button is pressed, and goes when the other one is. Nobody gets on or off while it's away or moves.
class FblHangarCar : public MakesTrips, public IUserInputTap, public IUnmoveColliderDisabler {
	Ref<SceneObject> m_car;
	std::vector<Ref<FblTapArea>> m_arrivalButton, m_departureButton;
	std::vector<SfxData> m_arrivalSfx, m_departureSfx;
	SfxData m_carMovingSfx;
	std::vector<Ref<FblUnmoveCollider>> m_disableWhenMoving;

	bool m_isArrive = false;

public:
	void Authored(Fields& f) override {
		f("m_car", m_car), f("m_arrivalButton", m_arrivalButton), f("m_departureButton", m_departureButton);
		f("m_arrivalSfx", m_arrivalSfx), f("m_departureSfx", m_departureSfx), f("m_carMovingSfx", m_carMovingSfx);
		f("m_disableWhenMoving", m_disableWhenMoving), f("m_isArrive", m_isArrive);
	}
	void Saved(Fields& f) override { f.Flag("m_isArrive", m_isArrive); }
	void OnStartGame() override {
		Owner()->Tweener().ShowEnd(m_isArrive ? "tw_arrive" : "tw_depart");
		Owner()->Tweener().ShowEnd("tw_deactivate");
		SetEnableCollider(m_isArrive);
		if (!m_isArrive) Owner()->Tweener().PlayTween("tw_activate");
	}

	void OnTap(Collider2D& pressed) override {
		if (m_isAnimating) return;
		if (!m_isArrive && IsOfAny(pressed, m_arrivalButton)) Arrive();
		else if (m_isArrive && IsOfAny(pressed, m_departureButton)) Depart();
	}

private:
	void Arrive() {
		m_isArrive = true;
		PlaySounds(m_arrivalSfx);
		Owner()->Tweener().StopTween("tw_activate");
		Owner()->Tweener().PlayTween("tw_deactivate");
		Start(Trip(m_carMovingSfx, {"tw_arrive"}, {}));
	}
	void Depart() {
		m_isArrive = false;
		PlaySounds(m_departureSfx);
		SetEnableCollider(false);
		Start(Trip(m_carMovingSfx, {"tw_depart"}, {}));
	}

	void OnHome() override {
		if (m_isArrive) SetEnableCollider(true);
		else Owner()->Tweener().PlayTween("tw_activate");
	}

	void SetEnableCollider(bool isOn) {
		for (auto& collider : m_disableWhenMoving)
			if (collider) BlockBehind(*collider, *this, !isOn);
	}
};

COMPONENT(FblHangarCar)

} // namespace Kestrane::Fablion
