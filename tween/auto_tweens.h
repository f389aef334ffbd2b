#pragma once

// Small looping motions around a rest pose, made from a few numbers: bobbing, shaking, squishing, ringing, pulsing.

#include "tween/tween_chainer.h"

namespace Kestrane::Fablion {
class FblObject;
}

namespace Kestrane::inline Tween {

class IAutoTweenBase {
public:
	virtual ~IAutoTweenBase() = default;
	virtual std::string TweenPlayID() const = 0;
	virtual std::string TweenStopID() const = 0;
};

// Built from the pose that the target has at that moment: the motions always return there.
class CAutoTweenBase : public IAutoTweenBase {
public:
	explicit CAutoTweenBase(SceneObject& targetObj, std::string autoTweenID = "base");
	std::string TweenPlayID() const override { return m_tweenPrefix + m_autoTweenID; }
	std::string TweenStopID() const override { return TweenPlayID() + "_stop"; }

	std::vector<TweenRef> TweenPlay, TweenStop; // to be registered, in this order

protected:
	template <class Kind> void AddPlay(std::vector<typename Kind::Node> nodes, LoopData loop) {
		Add<Kind>(TweenPlay, TweenPlayID(), nodes, loop);
	}
	template <class Kind> void AddStop(typename Kind::Node node) { Add<Kind>(TweenStop, TweenStopID(), {node}, {}); }

	// To one side and the other, and back to the rest angle.
	std::vector<RotationData> Wiggle(float rotation, float rotationSpeed, int totalRotation, float delay) const;

	Vector2 m_initialPos, m_initialScale;
	float m_initialRotation;

private:
	template <class Kind>
	void Add(std::vector<TweenRef>& list, const std::string& id, const std::vector<typename Kind::Node>& nodes,
		LoopData loop) {
		list.push_back(std::make_shared<Kind>(id, TargetType::Transform, *m_target, nodes, loop));
	}

	static constexpr const char* m_tweenPrefix = "tw_auto_";
	Ref<SceneObject> m_target;
	std::string m_autoTweenID;
};

// A component that runs one of the motions on the tweener of its scene object.
class IAutoTween {
public:
	virtual ~IAutoTween() = default;
	virtual void InitAutoTween(Fablion::FblObject& owner) = 0;
	virtual void UpdateAutoTween(float dt) = 0;
	virtual void PlayAutoTween(const std::string& tweenID, OnCompleteCallback onDonePlay) = 0;
	virtual void StopAutoTween(const std::string& tweenID, OnCompleteCallback onDoneStop) = 0;
	virtual void SetupTween(CAutoTweenBase& tweenAuto) = 0;
};

class CAutoTweenFloat : public CAutoTweenBase {
public:
	CAutoTweenFloat(float deltaVertical, float floatSpeed, SceneObject& targetObject, LoopData loopData);
};

class CAutoTweenShake : public CAutoTweenBase {
public:
	CAutoTweenShake(float shakeDeltaX, float shakeDeltaY, float speed, SceneObject& targetObject, LoopData loopData);
};

class CAutoTweenSquishy : public CAutoTweenBase {
public:
	CAutoTweenSquishy(bool isHorizontalSquish, float deltaSquishX, float deltaSquishY, float squishSpeed,
		int totalSquishTime, float delay, SceneObject& targetObject, LoopData loopData);
};

class CAutoTweenPhoneRing : public CAutoTweenBase {
public:
	CAutoTweenPhoneRing(float jump, float jumpSpeed, float rotation, float rotationSpeed, int totalRotation,
		float delay, SceneObject& targetObject, LoopData loopData);
};

class CAutoTweenScaleRotate : public CAutoTweenBase {
public:
	CAutoTweenScaleRotate(Vector2 scaleTo, float scaleSpeed, float rotation, float rotationSpeed, int totalRotation,
		float delay, SceneObject& targetObject, LoopData loopData);
};

} // namespace Kestrane::inline Tween
