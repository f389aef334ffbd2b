#pragma once

#include "props/travel/vehicle.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// A tap lets people walk for a while; the street's vehicles wait until it's over.
class FblPedestrianTrafficLight : public FblComponentActive, public IUpdateableComponent, public IUserInputTap {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnTap(Collider2D& pressed) override;
	void UpdateComponent(float dt) override;

	bool IsWalking() const { return m_isWalk; }
	const BoxCollider2D* CarStop() const { return m_carStop; } // the crossing, which vehicles stay out of

private:
	static constexpr float m_walkTime = 7;

	void Show(bool isWalk);

	Ref<SceneObject> m_walk, m_stop; // the two signs
	Ref<BoxCollider2D> m_carStop;
	std::vector<Ref<FblVehiclesMove>> m_vehicles;

	bool m_isWalk = false;
	Timer m_timer{m_walkTime};
};

} // namespace Kestrane::Fablion
