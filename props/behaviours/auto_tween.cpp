#include "props/behaviours/auto_tween.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblAutoTween::InitAutoTween(FblObject& owner) {
	m_owner = &owner;
	if (!m_targetObject) m_targetObject = &Object();
	m_autoTween = MakeTween(*m_targetObject);
	SetupTween(*m_autoTween);
}

void FblAutoTween::SetupTween(CAutoTweenBase& tweenAuto) {
	if (m_owner) m_owner->Tweener().Add(tweenAuto.TweenPlay).Add(tweenAuto.TweenStop);
}

void FblAutoTween::PlayAutoTween(const std::string& tweenID, OnCompleteCallback onDonePlay) {
	if (m_owner && m_autoTween)
		m_owner->Tweener().PlayTween(tweenID.empty() ? m_autoTween->TweenPlayID() : tweenID, std::move(onDonePlay));
}

// The callback comes when the way back to rest begins.
void FblAutoTween::StopAutoTween(const std::string&, OnCompleteCallback onDoneStop) {
	if (!m_owner || !m_autoTween) return;
	m_owner->Tweener().StopTween(m_autoTween->TweenPlayID());
	PlayAutoTween(m_autoTween->TweenStopID(), {});
	if (onDoneStop) onDoneStop();
}

// ---- The kinds

void FblAutoTweenFloat::Authored(Fields& f) {
	FblAutoTween::Authored(f);
	f("m_deltaVertical", m_deltaVertical), f("m_speed", m_speed), f("m_delay", m_delay), f("m_loopData", m_loopData);
}

std::unique_ptr<CAutoTweenBase> FblAutoTweenFloat::MakeTween(SceneObject& target) {
	return std::make_unique<CAutoTweenFloat>(m_deltaVertical, m_speed, target, m_loopData);
}

void FblAutoTweenFloat::PlayAutoTween(const std::string& tweenID, OnCompleteCallback onDonePlay) {
	if (m_owner && m_owner->Object().IsActive()) Start(PlayLater(tweenID, std::move(onDonePlay)));
}

Routine FblAutoTweenFloat::PlayLater(std::string tweenID, OnCompleteCallback onDonePlay) {
	if (m_delay > 0) co_await Seconds(m_delay);
	FblAutoTween::PlayAutoTween(tweenID, std::move(onDonePlay));
}

// One that hasn't begun yet doesn't begin any more.
void FblAutoTweenFloat::StopAutoTween(const std::string& tweenID, OnCompleteCallback onDoneStop) {
	StopRoutines();
	FblAutoTween::StopAutoTween(tweenID, std::move(onDoneStop));
}

// Jumps and wiggles like a ringing telephone.
class FblAutoTweenPhoneRing : public FblAutoTween {
	float m_jump = 1, m_jumpSpeed = 0.2f, m_rotation = 45, m_rotationSpeed = 0.15f;
	int m_totalRotation = 6;
	float m_delay = 0;
	LoopData m_loopData;

public:
	void Authored(Fields& f) override {
		FblAutoTween::Authored(f);
		f("m_jump", m_jump), f("m_jumpSpeed", m_jumpSpeed), f("m_rotation", m_rotation),
			f("m_rotationSpeed", m_rotationSpeed);
		f("m_totalRotation", m_totalRotation), f("m_delay", m_delay), f("m_loopData", m_loopData);
	}
	std::unique_ptr<CAutoTweenBase> MakeTween(SceneObject& target) override {
		return std::make_unique<CAutoTweenPhoneRing>(
			m_jump, m_jumpSpeed, m_rotation, m_rotationSpeed, m_totalRotation, m_delay, target, m_loopData);
	}
};

// Grows for a moment and wiggles.
class FblAutoTweenScaleRotate : public FblAutoTween {
	Vector2 m_scaleTo{1.1f, 1.1f};
	float m_scaleSpeed = 0.2f, m_rotation = 30, m_rotationSpeed = 0.15f;
	int m_totalRotation = 6;
	float m_delay = 0;
	LoopData m_loopData;

public:
	void Authored(Fields& f) override {
		FblAutoTween::Authored(f);
		f("m_scaleTo", m_scaleTo), f("m_scaleSpeed", m_scaleSpeed), f("m_rotation", m_rotation),
			f("m_rotationSpeed", m_rotationSpeed);
		f("m_totalRotation", m_totalRotation), f("m_delay", m_delay), f("m_loopData", m_loopData);
	}
	std::unique_ptr<CAutoTweenBase> MakeTween(SceneObject& target) override {
		return std::make_unique<CAutoTweenScaleRotate>(
			m_scaleTo, m_scaleSpeed, m_rotation, m_rotationSpeed, m_totalRotation, m_delay, target, m_loopData);
	}
};

class FblAutoTweenShake : public FblAutoTween {
	float m_shakeDeltaX = 0.1f, m_shakeDeltaY = 0, m_shakeSpeed = 0.15f;
	LoopData m_loopData;

public:
	void Authored(Fields& f) override {
		FblAutoTween::Authored(f);
		f("m_shakeDeltaX", m_shakeDeltaX), f("m_shakeDeltaY", m_shakeDeltaY), f("m_shakeSpeed", m_shakeSpeed),
			f("m_loopData", m_loopData);
	}
	std::unique_ptr<CAutoTweenBase> MakeTween(SceneObject& target) override {
		return std::make_unique<CAutoTweenShake>(m_shakeDeltaX, m_shakeDeltaY, m_shakeSpeed, target, m_loopData);
	}
};

class FblAutoTweenSquishy : public FblAutoTween {
	bool m_isHorizontalSquish = false;
	float m_deltaSquishX = 0.1f, m_deltaSquishY = 0.1f, m_squishSpeed = 0.2f;
	int m_totalSquishTime = 6;
	float m_delay = 0;
	LoopData m_loopData;

public:
	void Authored(Fields& f) override {
		FblAutoTween::Authored(f);
		f("m_isHorizontalSquish", m_isHorizontalSquish), f("m_deltaSquishX", m_deltaSquishX),
			f("m_deltaSquishY", m_deltaSquishY);
		f("m_squishSpeed", m_squishSpeed), f("m_totalSquishTime", m_totalSquishTime), f("m_delay", m_delay),
			f("m_loopData", m_loopData);
	}
	std::unique_ptr<CAutoTweenBase> MakeTween(SceneObject& target) override {
		return std::make_unique<CAutoTweenSquishy>(m_isHorizontalSquish, m_deltaSquishX, m_deltaSquishY, m_squishSpeed,
			m_totalSquishTime, m_delay, target, m_loopData);
	}
};

COMPONENT(FblAutoTweenFloat)
COMPONENT(FblAutoTweenPhoneRing)
COMPONENT(FblAutoTweenScaleRotate)
COMPONENT(FblAutoTweenShake)
COMPONENT(FblAutoTweenSquishy)

} // namespace Kestrane::Fablion
