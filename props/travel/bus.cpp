#include "engine/classes.h"
#include "props/home/door.h"
#include "props/travel/pedestrian_light.h"

namespace Kestrane::Fablion {

// Stops once on its way, opens its door for a while and drives on. Then it waits at the lane's left end to be called.
class FblBusMoveRight : public FblVehiclesMove {
	float m_busStopXPosition = 0;
	float m_busStopDelayTime = 5; // in half seconds
	Ref<FblDoor> m_door;
	std::vector<Ref<FblPedestrianTrafficLight>> m_trafficLights;

	std::optional<Timer> m_busStopTimer;
	bool m_hasStopInBusStop = false;

public:
	std::function<void()> m_onResetActions;

	void Authored(Fields& f) override {
		FblVehiclesMove::Authored(f);
		f("m_busStopXPosition", m_busStopXPosition), f("m_busStopDelayTime", m_busStopDelayTime);
		f("m_door", m_door), f("m_trafficLights", m_trafficLights);
	}
	void OnStartGame() override {
		FblVehiclesMove::OnStartGame();
		CloseDoor();
	}
	void StartMove() override { // a tap may hurry it on
		m_busStopTimer.reset();
		CloseDoor();
		FblVehiclesMove::StartMove();
	}
	void UpdateComponent(float dt) override {
		FblVehiclesMove::UpdateComponent(dt);
		WaitAtStop(dt);
		if (!Moving()) return;
		float x = Owner()->RootTransform().LocalPos().x;
		if (!m_hasStopInBusStop && int(x) == int(m_busStopXPosition)) return Arrive();
		if (m_pedestrianTrafficLight)
			for (FblPedestrianTrafficLight* light : m_trafficLights) WaitAtCrossing(light);
		if (x <= m_rightBorder) return;
		Owner()->RootTransform().SetLocalX(m_rightBorder);
		Stop();
		ReShowLater();
	}

private:
	void Arrive() {
		Stop();
		if (m_door) m_door->OpenDoor(0);
		m_hasStopInBusStop = true;
		m_busStopTimer.emplace(m_busStopDelayTime);
	}
	void WaitAtStop(float dt) {
		if (!m_busStopTimer) return;
		bool isTimeLeft = m_busStopTimer->UpdateTimer(2 * dt);
		if (m_busStopTimer->GetDeltaTime() <= 0.5f) CloseDoor();
		if (!isTimeLeft) StartMove();
	}
	void CloseDoor() {
		if (m_door && !m_door->m_doorDatas.empty() && m_door->m_doorDatas[0].m_isOpen) m_door->CloseDoor(0);
	}
	void ReShow() override {
		m_hasStopInBusStop = false;
		Owner()->RootTransform().SetLocalX(m_leftBorder);
		if (m_onResetActions) m_onResetActions();
	}
};

// The button at the stop. It's pressed until the bus has come and gone.
class FblBusCall : public FblComponentActive, public IUserInputTap {
	Ref<FblTapArea> m_tapArea;
	Ref<FblBusMoveRight> m_busMoveRight;
	std::string m_tweenIdle = "tw_idle", m_tweenStop = "tw_stop", m_buttonSfx = "cute_button";
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_tapArea", m_tapArea), f("m_busMoveRight", m_busMoveRight);
		f("m_tweenIdle", m_tweenIdle), f("m_tweenStop", m_tweenStop), f("m_buttonSfx", m_buttonSfx);
	}
	void InitComponent() override {
		BeReady();
		if (m_busMoveRight) m_busMoveRight->m_onResetActions = [this] { BeReady(); };
	}
	void OnTap(Collider2D& pressed) override {
		if (!IsOf(pressed, m_tapArea) || m_isBusy || !m_busMoveRight) return;
		m_isBusy = true;
		PlaySound(m_buttonSfx);
		Owner()->Tweener().StopTween(m_tweenIdle);
		Owner()->Tweener().PlayTween(m_tweenStop);
		m_busMoveRight->StartMove();
	}

private:
	void BeReady() {
		m_isBusy = false;
		Owner()->Tweener().PlayTween(m_tweenIdle);
	}
};

COMPONENT(FblBusMoveRight)
COMPONENT(FblBusCall)

} // namespace Kestrane::Fablion
