#pragma once

#include "framework/timer.h"
#include "props/travel/comes_home.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

class FblPedestrianTrafficLight;

// Drives along its lane of the street. What it does at the ends, its kinds decide: bus.cpp, vehicle_round_trip.cpp and
// vehicle_there_and_back.cpp. Each visit finds it where it belongs.
class FblVehiclesMove : public ComesHome, public IUpdateableComponent {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartGame() override;
	void UpdateComponent(float dt) override;

	virtual void StartMove();
	void StopMove(); // not while it waits at a crossing; the engine runs on
	void StopEngine();
	bool Moving() const { return m_isMoving; }

	void SetStopArea(FblPedestrianTrafficLight& light);
	void OnWalkOff() { m_isTrafficLightStop = false; }

protected:
	bool IsAway() const override { return Distance(Owner()->RootTransform().LocalPos(), m_defaultPos) > 0.1f; }
	void SetMoving(bool isMoving); // the engine is as it was
	void Stop();                   // with its engine
	void WaitAtCrossing(const FblPedestrianTrafficLight* light);
	void ReShowLater();
	virtual void ReShow() {} // comes back into the lane

	float m_rightBorder = 0, m_leftBorder = 0; // the lane's ends
	bool m_moveRight = true;
	float m_initX = 0;
	Ref<FblPedestrianTrafficLight> m_pedestrianTrafficLight;

private:
	static constexpr float m_initialSpeed = 10, m_accel = 1; // units per second, and more of them with each step

	void Drive(float way);
	void PassBehindNearer();
	void SetInFront(bool isInFront); // of all that lies on the pavement
	void KeepRidersUnmirrored();

	float m_maxSpeed = 25;
	float m_reShowDelay = 0;
	std::vector<Ref<SceneObject>> m_wheel;
	Vector2 m_defaultPos;
	bool m_isInitXUseDefaultPos = false;

	bool m_isMoving = false, m_isTrafficLightStop = false;
	std::vector<Ref<FblVehiclesMove>> m_nearer; // those in the lanes before its own, while it drives
	float m_speed = m_initialSpeed;
	std::optional<Timer> m_reShowTimer;
};

} // namespace Kestrane::Fablion
