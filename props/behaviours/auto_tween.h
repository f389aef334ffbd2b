#pragma once

// Idle motions that a host component switches on and off; they never start by themselves.

#include "roleplay/model/object.h"
#include "tween/auto_tweens.h"

namespace Kestrane::Fablion {

class FblAutoTween : public Component, public IAutoTween {
public:
	void Authored(Fields& f) override { f("m_targetObject", m_targetObject); }

	// Built from the settings and the target's pose at this moment.
	void InitAutoTween(FblObject& owner) override;
	void UpdateAutoTween(float) override {}
	void PlayAutoTween(OnCompleteCallback onDonePlay = {}) { PlayAutoTween("", std::move(onDonePlay)); }
	void PlayAutoTween(const std::string& tweenID, OnCompleteCallback onDonePlay) override; // no id: the motion itself
	void StopAutoTween(const std::string& tweenID = "", OnCompleteCallback onDoneStop = {}) override; // back to rest
	void SetupTween(CAutoTweenBase& tweenAuto) override;
	std::string GetAutoTweenID() const { return m_autoTween ? m_autoTween->TweenPlayID() : ""; }
	bool IsPlaying() const { return m_owner && m_owner->Tweener().IsTweenPlaying(GetAutoTweenID()); }

protected:
	virtual std::unique_ptr<CAutoTweenBase> MakeTween(SceneObject& target) = 0;

	Ref<SceneObject> m_targetObject; // none: the component's own object
	Ref<FblObject> m_owner;
	std::unique_ptr<CAutoTweenBase> m_autoTween;
};

// Bobs up and down.
class FblAutoTweenFloat : public FblAutoTween {
public:
	using FblAutoTween::PlayAutoTween;
	void Authored(Fields& f) override;
	void PlayAutoTween(const std::string& tweenID, OnCompleteCallback onDonePlay) override;
	void StopAutoTween(const std::string& tweenID = "", OnCompleteCallback onDoneStop = {}) override;

protected:
	std::unique_ptr<CAutoTweenBase> MakeTween(SceneObject& target) override;

private:
	Routine PlayLater(std::string tweenID, OnCompleteCallback onDonePlay);
	float m_deltaVertical = 0.1f, m_speed = 1, m_delay = 0;
	LoopData m_loopData;
};

} // namespace Kestrane::Fablion
