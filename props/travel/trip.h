#pragma once

#include "props/travel/comes_home.h"
#include "roleplay/ground/gravityable.h"

namespace Kestrane::Fablion {

// What all have in common that drive or fly by their tweens. On the way the engine is heard, and shakes the vehicle.
class MakesTrips : public ComesHome {
protected:
	bool IsAway() const override { return m_isAnimating; }

	using Tweens = std::vector<std::string>;

	// The trip goes by stretches, with the engine on; then the vehicle settles.
	Routine Trip(SfxData engine, Tweens stretches, Tweens settling, std::string shaking = "tw_idle") {
		m_isAnimating = true;
		OnDepart();
		StartEngine(engine, shaking);
		for (auto& stretch : stretches) {
			if (stretch != stretches.front()) OnWayBack();
			co_await Way(stretch);
		}
		StopEngine(engine, shaking);
		for (auto& last : settling) co_await Way(last);
		m_isAnimating = false;
		StepInFrontOf(*Owner());
		OnHome();
	}
	virtual void OnDepart() {}
	virtual void OnWayBack() {} // it's out of the picture
	virtual void OnHome() {}

	Wait Way(const std::string& tween) { return Owner()->Tweener().Played(tween); }
	void StartEngine(const SfxData& engine, const std::string& shaking = "tw_idle") {
		Owner()->Tweener().PlayTween(shaking);
		PlaySounds({engine}, true);
	}
	void StopEngine(const SfxData& engine, const std::string& shaking = "tw_idle") {
		Owner()->Tweener().StopTween(shaking);
		StopSound(engine.m_sfxName, true);
	}

	bool m_isAnimating = false; // on its way
};

} // namespace Kestrane::Fablion
