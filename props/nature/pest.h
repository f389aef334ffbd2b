#pragma once

#include "props/nature/soil.h"

namespace Kestrane::Fablion {

// Sits on a plant until it's sprayed or the plant goes.
class FblPest : public FblComponentActive {
public:
	std::function<void(FblPest&)> OnKilled;

	void Authored(Fields& f) override;
	void InitComponent() override;
	virtual void Spawn();
	virtual void Dismiss();
	void Kill();
	bool IsDead() const { return m_isDead; }

protected:
	RoutineHandle m_flight;

private:
	Routine FallOver();
	Routine Remove(std::string tween);

	static constexpr float m_afterKillDelay = 1.2f;
	std::string m_spawnTween = "tw_spawn", m_dismissTween = "tw_dismiss", m_diedTween = "tw_died";
	bool m_isDead = false;
};

// On a plant in a bed that was dug: brings one pest after the other.
class FblPestSpawner : public FblComponentActive {
public:
	struct PestToSpawn {
		Ref<FblPest> m_object; // the template
		Ref<FblPlaceColliderPart> m_place;
		void List(Fields& f) { f("m_object", m_object), f("m_place", m_place); }
	};

	Ref<FblAdvanceSoil> CurrentSoil;

	void Authored(Fields& f) override;
	void InitComponent() override { InitSpawnCtr(); }
	void Simulate(float dt); // each step, by the soil
	void Dismiss();
	FblPest* Pest() const { return m_pest; }

private:
	void InitSpawnCtr();
	Routine SpawnPest();

	static constexpr float m_minSpawnDelay = 5, m_maxSpawnDelay = 15;
	std::vector<PestToSpawn> m_pestToSpawn;
	Ref<FblPest> m_pest;
	float m_spawnCtr = 0;
	RoutineHandle m_spawnProgress;
};

} // namespace Kestrane::Fablion
