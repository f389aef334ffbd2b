#include "props/travel/pedestrian_light.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblPedestrianTrafficLight::Authored(Fields& f) {
	f("m_walk", m_walk), f("m_stop", m_stop), f("m_carStop", m_carStop), f("m_vehicles", m_vehicles);
}

void FblPedestrianTrafficLight::InitComponent() {
	Show(false);
	for (FblVehiclesMove* vehicle : m_vehicles)
		if (vehicle) vehicle->SetStopArea(*this);
}

void FblPedestrianTrafficLight::OnTap(Collider2D&) {
	if (!IsActive() || m_isWalk) return;
	Show(true);
	m_timer.Reset();
	PlaySound("pedestrian_start", true);
	PlaySounds({SfxData("pedestrian_loop", -1, "")}, true);
}

void FblPedestrianTrafficLight::UpdateComponent(float dt) {
	if (!m_isWalk || m_timer.UpdateTimer(dt)) return;
	Show(false);
	StopSound("pedestrian_loop", true);
	for (FblVehiclesMove* vehicle : m_vehicles)
		if (vehicle) vehicle->OnWalkOff();
}

void FblPedestrianTrafficLight::Show(bool isWalk) {
	m_isWalk = isWalk;
	if (m_walk) m_walk->SetActive(isWalk);
	if (m_stop) m_stop->SetActive(!isWalk);
}

COMPONENT(FblPedestrianTrafficLight)

} // namespace Kestrane::Fablion
