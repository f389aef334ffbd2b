#pragma once

#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

class FblGravityable;

// A fall, step by step: gravity counted per step, up to two bounces, a push up from under the scene, a dive in water.
class GravityFallMovement {
public:
	GravityFallMovement(FblObject& owner, FblGravityable& controller);
	void StartFall(Vector2 targetPos, Vector2 outOfBGOffset, const std::string& surfaceType);
	void OnMove(float dt);
	void StopFall();
	void OnLoad(Vector2 pos);
	void SetJumpFinalPos(Vector2 targetLandedPos, bool isWaterSurface);
	bool Moving() const { return m_moving; }
	Vector2 FinalPos() const { return m_finalPos; } // where the root comes to rest, in its parent's space

private:
	static constexpr float m_grav = 0.65f, m_initSpeedY = 0.1f, m_initForcingUpSpeedY = 0.1f, m_isForcingUpInc = 0.9f;
	static constexpr float m_minimumSpeedToBounce = 0.2f, m_bounceUpSpeedMultiplier = 18;
	static constexpr int m_maxBounce = 2;
	static constexpr float m_maxBounce1 = -0.17f, m_maxBounce2 = -0.06f;
	static constexpr float m_diveTargetYOffset = 0.1f, m_diveUpYOffset = 0, m_divePullUpSpeedRatio = 0.4f,
						   m_diveUpMaxSpeed = 0.1f;
	static constexpr float m_divePullDownSpeedRatio = 0.5f, m_diveDownMaxSpeed = 0.02f;

	void FallMovement(float dt);
	void ForcingUpMovement(float dt);
	void BouncingMovement(float dt);
	void DiveMovement(float dt);
	void FirstTouchCheck();
	bool IsWater() const;

	Ref<FblObject> m_owner;
	Ref<FblGravityable> m_controller;
	bool m_moving = false, m_isFirstTouchSurface = false, m_isFalling = false, m_isForcingUp = false;
	bool m_isBouncing = false, m_dive = false, m_diveUp = false;
	float m_speedY = 0; // downward, units per second
	float m_divePullUpSpeed = 0, m_divePullDownSpeed = 0;
	int m_bounceCounter = 0;
	std::string m_surfaceType;
	Vector2 m_finalPos, m_bottomTargetLanded, m_objectTargetPos, m_diveUpTargetPos, m_diveFinalTargetPos;
};

// Undo what a drag did to the object's size and tilt while it falls.
class GravityableScaleLogic {
public:
	explicit GravityableScaleLogic(FblObject& owner);
	void ScaleTween();
	bool IsScalingDown() const;
	Vector2 DefaultScale;

private:
	static constexpr float m_gravityScaleDownInterval = 0.05f;
	Ref<FblObject> Owner;
};
class GravityableRotateLogic {
public:
	explicit GravityableRotateLogic(FblObject& owner);
	void RotateTween();
	bool IsRotating() const;
	float DefaultRotation = 0;

private:
	static constexpr float m_gravityRotateInterval = 0.05f;
	Ref<FblObject> Owner;
};

} // namespace Kestrane::Fablion
