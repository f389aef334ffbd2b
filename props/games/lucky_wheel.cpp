#include "engine/classes.h"
#include "engine/log.h"
#include "engine/random.h"
#include "props/behaviours/saved_angle.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// The prize wheel: a tap spins it, and the field that stops below the pointer gives one of its prizes.
class FblLuckyWheel : public FblComponentActive, public IUpdateableComponent, public IUserInputTap {
	static constexpr float m_timeToMaxSpeed = 0.5f;
	static constexpr int m_numberSeparation = 8; // fields, clockwise from the top
	Ref<SceneObject> m_wheel;
	Ref<SceneObject> m_prizeParent; // with a group of prizes for each field
	Ref<FblSurfacePart> m_prizeSurface;
	float m_currentRps = 0, m_speedReduction = 0; // turns per second, and how many of them it loses in a second
	std::vector<SpawnerPool> m_prizeList;
	RoutineHandle m_spinningRoutine;

public:
	void Authored(Fields& f) override {
		f("m_wheel", m_wheel), f("m_prizeParent", m_prizeParent), f("m_prizeSurface", m_prizeSurface);
	}
	void Saved(Fields& f) override { SavedAngle(f, m_wheel); }
	void OnStartGame() override { InitPrize(); }

	void OnTap(Collider2D&) override {
		if (m_spinningRoutine.IsRunning() || !m_wheel) return;
		PlaySound("button");
		PlaySound("wheel_spinner", true);
		m_spinningRoutine = Start(InitiateSpinning(RandomFloat(5, 8)));
	}
	void UpdateComponent(float dt) override {
		if (!m_wheel || m_currentRps == 0) return;
		m_wheel->SetLocalAngle(m_wheel->LocalAngle() + m_currentRps * 360 * dt);
		m_currentRps -= std::min(m_currentRps, m_speedReduction * dt);
	}

private:
	void InitPrize() {
		m_prizeList.clear();
		if (!m_prizeParent) return;
		for (SceneObject* field : m_prizeParent->Children()) {
			SpawnerPool& prizes = m_prizeList.emplace_back();
			prizes.m_gameObjectPool = field;
			prizes.Initialize();
		}
	}

	Routine InitiateSpinning(float maxSpeed) {
		co_await Glide(m_currentRps, maxSpeed, m_timeToMaxSpeed, [this](float speed) { m_currentRps = speed; });
		m_speedReduction = maxSpeed / RandomFloat(2, 3);
		co_await Until([this] { return m_currentRps <= 0; });
		m_speedReduction = 0;
		co_await Seconds(0.1f);
		StopSound("wheel_spinner", true);
		co_await Finished(Start(GetPrize(FieldAtPointer())));
		co_await Seconds(0.25f);
	}
	int FieldAtPointer() const {
		float angle = std::fmod(m_wheel->LocalAngle(), 360.0f);
		return int((angle < 0 ? angle + 360 : angle) / 360 * m_numberSeparation);
	}

	Routine GetPrize(int index) {
		if (index >= int(m_prizeList.size())) co_return;
		auto& prizes = m_prizeList[index];
		if (!prizes.HasMore()) co_return LogInfo("You got nothing because the all prize was taken");
		PlaySound("jackpot_hit", true);
		co_await Owner()->Tweener().Played("tw_prize");
		StopSound("jackpot_hit", true);
		prizes.ServeNext(m_prizeSurface);
	}
};

COMPONENT(FblLuckyWheel)

} // namespace Kestrane::Fablion
