/*
 * Turns a few numbers into keyframes for an object's position, scale or rotation. The base
 * constructor reads the rest pose first, and the motions are laid out around it. Each constructor
 * fills two lists: TweenPlay with the looping motion, by AddPlay, and TweenStop with a single step
 * that ends it, by AddStop. Nothing is started here.
 */
#include "tween/auto_tweens.h"
#include "framework/transform_ext.h"

namespace Kestrane {

CAutoTweenBase::CAutoTweenBase(SceneObject& targetObj, std::string autoTweenID)
	: m_initialPos(TransformExt::LocalPos(targetObj)), m_initialScale(TransformExt::GetScale(targetObj)),
	  m_initialRotation(TransformExt::LocalRotation(targetObj)), m_target(&targetObj),
	  m_autoTweenID(std::move(autoTweenID)) {}

// The first and last steps take half the time because they cover half a swing. Four steps at 0.2 s
// go to one side in 0.1, across in 0.2, back across in 0.2 and to rest in 0.1. The delay belongs
// to the first swing alone.
std::vector<RotationData> CAutoTweenBase::Wiggle(
	float rotation, float rotationSpeed, int totalRotation, float delay) const {
	std::vector<RotationData> nodes;
	for (int i = 0; i < totalRotation - 1; i++) {
		if (i == 0) nodes.emplace_back(rotation, rotationSpeed / 2, Easing::Linear, delay);
		else nodes.emplace_back(i % 2 ? -rotation : rotation, rotationSpeed);
	}
	if (totalRotation > 0) nodes.emplace_back(m_initialRotation, rotationSpeed / 2);
	return nodes;
}

// Longer than the wiggle by half a step: four steps at 0.2 s give 0.7, while Wiggle takes 0.6.
// Callers use it as the delay before the way back, so that the object stays out until the wiggle
// is over.
static float WiggleTime(float rotationSpeed, int totalRotation) {
	return rotationSpeed / 2 + float(totalRotation - 1) * rotationSpeed;
}

CAutoTweenFloat::CAutoTweenFloat(float deltaVertical, float floatSpeed, SceneObject& targetObject, LoopData loopData)
	: CAutoTweenBase(targetObject, "float") {
	Vector2 p = m_initialPos;
	// floatSpeed is the time of a whole round, split into a quarter, a half and a quarter. Ending
	// at p lets the next round start without a jump.
	AddPlay<CTweenMove>({{{p.x, p.y + deltaVertical / 2}, floatSpeed / 4}, {{p.x, p.y - deltaVertical}, floatSpeed / 2},
							{p, floatSpeed / 4}},
		loopData);
	AddStop<CTweenMove>({p, 0.1f});
}

// Six times out to the left and back.
CAutoTweenShake::CAutoTweenShake(
	float shakeDeltaX, float shakeDeltaY, float speed, SceneObject& targetObject, LoopData loopData)
	: CAutoTweenBase(targetObject, "shake") {
	std::vector<MoveData> nodes;
	// Only the height varies; x goes to the same side each time. One round lasts 9 times speed, as
	// each way back takes half as long as the way out.
	for (float y : {-1, 0, 1, -1, 0, 1}) {
		nodes.emplace_back(m_initialPos + Vector2{-shakeDeltaX, y * shakeDeltaY}, speed);
		nodes.emplace_back(m_initialPos, speed / 2);
	}
	AddPlay<CTweenMove>(nodes, loopData);
	AddStop<CTweenMove>({m_initialPos, speed, TweenType::To, Easing::InQuad});
}

// Wide and flat, high and thin, in ever shorter steps.
CAutoTweenSquishy::CAutoTweenSquishy(bool isHorizontalSquish, float deltaSquishX, float deltaSquishY, float squishSpeed,
	int totalSquishTime, float delay, SceneObject& targetObject, LoopData loopData)
	: CAutoTweenBase(targetObject, "squishy") {
	Vector2 squish = isHorizontalSquish ? Vector2{-deltaSquishX, deltaSquishY} : Vector2{deltaSquishX, -deltaSquishY};
	std::vector<ScaleData> nodes;
	for (int i = 0; i < totalSquishTime; i++) {
		bool isLast = i == totalSquishTime - 1;
		// Four steps from 0.4 s take 0.4, 0.3, 0.2 and 0.1. The squish changes sign after each,
		// and the last step goes to the rest scale instead.
		float duration = squishSpeed - float(i) * squishSpeed / float(totalSquishTime);
		nodes.emplace_back(
			isLast ? m_initialScale : m_initialScale + squish, duration, Easing::Linear, i == 0 ? delay : 0);
		squish = -squish;
	}
	AddPlay<CTweenScale>(nodes, loopData);
	AddStop<CTweenScale>({m_initialScale, 0.0f});
}

CAutoTweenPhoneRing::CAutoTweenPhoneRing(float jump, float jumpSpeed, float rotation, float rotationSpeed,
	int totalRotation, float delay, SceneObject& targetObject, LoopData loopData)
	: CAutoTweenBase(targetObject, "phonering") {
	Vector2 up = m_initialPos + Vector2{0, jump};
	AddPlay<CTweenMove>(
		{{up, jumpSpeed, TweenType::To, Easing::InQuad, delay},
			{m_initialPos, jumpSpeed, TweenType::To, Easing::InQuad, WiggleTime(rotationSpeed, totalRotation)}},
		loopData);
	// The wiggle starts half a step before the jump is up. With a jump of 0.3 s, four steps of 0.2
	// s and no delay, it runs from 0.2 to 0.8, and the fall begins at 1.0.
	AddPlay<CTweenRotation>(
		Wiggle(rotation, rotationSpeed, totalRotation, jumpSpeed - rotationSpeed / 2 + delay), loopData);
	AddStop<CTweenMove>({m_initialPos, jumpSpeed / 2, TweenType::To, Easing::InQuad});
	AddStop<CTweenRotation>({0, rotationSpeed / 2, Easing::InQuad}); // upright, whatever the rest angle
}

CAutoTweenScaleRotate::CAutoTweenScaleRotate(Vector2 scaleTo, float scaleSpeed, float rotation, float rotationSpeed,
	int totalRotation, float delay, SceneObject& targetObject, LoopData loopData)
	: CAutoTweenBase(targetObject, "scalerotate") {
	AddPlay<CTweenScale>({{scaleTo, scaleSpeed, Easing::InQuad, delay},
							 {m_initialScale, scaleSpeed, Easing::InQuad, WiggleTime(rotationSpeed, totalRotation)}},
		loopData);
	// Timed like the ringing phone, with the growth in place of the jump.
	AddPlay<CTweenRotation>(
		Wiggle(rotation, rotationSpeed, totalRotation, scaleSpeed - rotationSpeed / 2 + delay), loopData);
	AddStop<CTweenScale>({m_initialScale, scaleSpeed / 2, Easing::InQuad});
	AddStop<CTweenRotation>({0, rotationSpeed / 2, Easing::InQuad});
}

} // namespace Kestrane
