#pragma once

#include "props/nature/fish.h"
#include "props/nature/pool_show.h"

namespace Kestrane::Fablion {

// In a pool with a show it also jumps: fast to the launch point, through the air, a dive, and upright again.
class FblDolphin : public FblFish {
public:
	void Authored(Fields& f) override;
	void OnStartGame() override;
	std::string ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool) override;
	void ComponentJsonRead(const std::string& text, IDataSerializer&) override;

	void DoAttract();
	bool CanAttract() const { return m_attractionCooldown <= 0 && m_currentAttraction.empty(); }

protected:
	void OnColDeepWater(FblUnmoveColliderPart& newDeepWaterArea) override;
	void AfterDragCheck() override;
	void AfterStickToWater() override { m_attractionCooldown = 0; }
	void MoveUpdate(float dt) override;
	void PulseUpdate(float dt) override;
	void TargetingUpdate(float dt) override;

private:
	static constexpr float m_runToAttractMod = 10, m_attractMod = 5, m_gravity = 9.8f, m_waveDelay = 0.8f;

	void JoinShow(FblUnmoveColliderPart* water);
	void AttractionUpdate(float dt);
	void Run(Vector2 at, float launch, float drop, float top, float dt);
	Vector2 Fly(Vector2 at, float launch, float drop, float dt);
	float Dive(float height, float dt);
	void MakeWave(Vector2 at);
	void PlaySplash();
	Routine TurnUpright();
	Wait Righted();
	Wait BackAtLaunchHeight();

	Range m_reselectAttraction{0.5f, 1.2f}; // seconds of rest between two shows
	Ref<FblPoolShow> m_poolShow;
	std::vector<AttractAttribute> m_currentAttraction;
	bool m_isAttract = false;
	float m_attractionCooldown = 0, m_attractionProgress = 0, m_attractionTime = 0;
	float m_verticalSpeed = 0, m_launchYPos = 0, m_waveCtr = 0;
	Ref<SceneObject> m_currentWave;
	RoutineHandle m_afterAttractFixing;
};

} // namespace Kestrane::Fablion
