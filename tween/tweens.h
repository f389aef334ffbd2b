#pragma once

// Tweens: movements of one property of one scene object, along a chain of nodes. Most are authored as components
// (tween/tween_components.h); these are for code:
//
//	owner.Tweener().Add(CTweenMove("tw_small_jump", object, {x, y}, 0.3f, Easing::OutQuad));
//	owner.Tweener().Add(CTweenMove("tw_bob", TargetType::Transform, object, {{{0, 1}, 0.5f}, {{0, 0}, 0.5f}}, -1));
//
// They start from where the object is when they are played.

#include "tween/tween_targets.h"

namespace Kestrane::inline Tween {

class ITween {
public:
	virtual ~ITween() = default;
	virtual const std::string& TweenId() const = 0;
	virtual SceneObject* TweenObject() const = 0;
	virtual bool IsPlaying() const = 0;
	virtual bool IsEndless() const { return false; }
	virtual void Setup() {} // once, before anything else
	virtual void Play() = 0;
	virtual void Stop() = 0;                // stays where it is
	virtual void FastForward() = 0;         // to its final values
	virtual bool UpdateTween(float dt) = 0; // true while it runs

	// Something that bobs, rings or opens shows for a moment where it will come to rest, and then goes on: see
	// CTweenChainer::AtRest.
	virtual void ShowRest() {}
	virtual void LeaveRest() {}
};

// A tween kept for later. One made in code is shared; an authored one belongs to its object and reads as none after it.
class TweenRef {
public:
	TweenRef() = default;
	TweenRef(std::nullptr_t) {}
	template <std::derived_from<ITween> T> TweenRef(std::shared_ptr<T> made) : m_made(std::move(made)) {}
	template <std::derived_from<ITween> T> TweenRef(T made) : m_made(std::make_shared<T>(std::move(made))) {}
	template <std::derived_from<ITween> T> TweenRef(const Ref<T>& authored) : m_authored(authored) {}

	ITween* Get() const { return m_made ? m_made.get() : m_authored.Get(); }
	operator ITween*() const { return Get(); }
	ITween* operator->() const { return Get(); }

private:
	std::shared_ptr<ITween> m_made;
	Ref<ITween> m_authored;
};

// The core that every kind of tween shares. Without a usable target it runs its time all the same.
template <class T> class CTween {
public:
	CTween(TargetType type, SceneObject& go, std::string id);
	CTween(std::shared_ptr<ITweenTarget<T>> target, std::string id);
	CTween(
		std::shared_ptr<ITweenTarget<T>> target, std::vector<TweenLerpData> lerpData, LoopData loopData = {}); // plays
	CTween(std::shared_ptr<ITweenTarget<T>> target, TweenLerpData lerpData)
		: CTween(std::move(target), std::vector{std::move(lerpData)}) {}

	void Play(std::vector<TweenLerpData> lerpData, LoopData loopData);
	void Play(TweenLerpData lerpData, LoopData loopData) { Play(std::vector{std::move(lerpData)}, loopData); }
	void Pause() { m_isPaused = true; }
	void Resume() { m_isPaused = false; }
	void Stop() { m_lerper.reset(); }
	void FastForward();
	bool UpdateTween(float dt);

	bool IsPlaying() const { return m_lerper != nullptr; }
	const std::string& Id() const { return m_id; }
	SceneObject* TweenObject() const { return m_tweenObject; }
	Floats Values() const; // the target's; none without a target
	void SetValues(Floats values);

private:
	void Write();

	std::string m_id;
	Ref<SceneObject> m_tweenObject;
	std::shared_ptr<ITweenTarget<T>> m_target;
	std::unique_ptr<T> m_values = std::make_unique<T>(); // the lerper points at it, also when this object is moved
	std::unique_ptr<TweenLerper> m_lerper;               // while it plays
	bool m_isPaused = false;
};

using OnCompleteCallback = std::function<void()>;

template <class T> class CTweenBase : public ITween {
public:
	CTweenBase(std::string id, TargetType type, SceneObject& go, LoopData loop = {})
		: m_tween(type, go, std::move(id)), m_loop(loop) {}

	const std::string& TweenId() const override { return m_tween.Id(); }
	SceneObject* TweenObject() const override { return m_tween.TweenObject(); }
	bool IsPlaying() const override { return m_tween.IsPlaying(); }
	bool IsEndless() const override { return m_loop.m_loopCount < 0; }
	void Stop() override { m_tween.Stop(); }
	void FastForward() override { m_tween.FastForward(); }
	bool UpdateTween(float dt) override;
	void ShowRest() override;
	void LeaveRest() override;

	CTweenBase& SetLoop(LoopData data) { return m_loop = data, *this; }
	CTweenBase& SetLoop(int count, Loop loop) { return SetLoop({count, loop}); }
	// Called on every update that finds the tween over: again and again while others of its set still run.
	CTweenBase& SetCompleteCallback(OnCompleteCallback callback) { return m_callback = std::move(callback), *this; }
	CTweenBase& Start() { return Play(), *this; }

protected:
	void PlayNodes(std::vector<TweenLerpData> nodes);

	CTween<T> m_tween;
	LoopData m_loop;

private:
	OnCompleteCallback m_callback;
	Floats m_rest;  // where it ends, or where each round of an endless one does
	Floats m_aside; // the values of the moment, while the rest pose is shown
};

// ---- Nodes

struct MoveData {
	Vector2 m_pos;
	TweenData m_tween;

	MoveData() = default;
	MoveData(Vector2 pos, TweenData tween) : m_pos(pos), m_tween(tween) {}
	MoveData(
		Vector2 pos, float duration, TweenType tweenType = TweenType::To, Easing ease = Easing::Linear, float delay = 0)
		: m_pos(pos), m_tween(tweenType, ease, {duration, delay}) {}
	MoveData(Vector2 pos, RangeData range, TweenType tweenType, Easing ease)
		: m_pos(pos), m_tween(tweenType, ease, {range}) {}
	Floats Value() const { return {m_pos.x, m_pos.y}; }
	void List(Fields& f) { f("m_pos", m_pos), f("m_tween", m_tween); }
};

struct RotationData {
	float m_rotation = 0; // degrees
	TweenData m_tween;

	RotationData() = default;
	RotationData(float rot, TweenData tween) : m_rotation(rot), m_tween(tween) {}
	RotationData(float rot, float duration, Easing ease = Easing::Linear, float delay = 0)
		: m_rotation(rot), m_tween(ease, {duration, delay}) {}
	Floats Value() const { return {m_rotation}; }
	void List(Fields& f) { f("m_rotation", m_rotation), f("m_tween", m_tween); }
};

struct ScaleData {
	Vector2 m_scale;
	TweenData m_tween;

	ScaleData() = default;
	ScaleData(Vector2 scale, TweenData tween) : m_scale(scale), m_tween(tween) {}
	ScaleData(Vector2 scale, float duration, Easing ease = Easing::Linear, float delay = 0)
		: m_scale(scale), m_tween(ease, {duration, delay}) {}
	Floats Value() const { return {m_scale.x, m_scale.y}; }
	void List(Fields& f) { f("m_scale", m_scale), f("m_tween", m_tween); }
};

struct FadeData {
	float m_alpha = 0;
	TweenData m_tween;

	FadeData() = default;
	FadeData(float alpha, TweenData tween) : m_alpha(alpha), m_tween(tween) {}
	FadeData(float alpha, float duration, Easing ease = Easing::Linear, float delay = 0)
		: m_alpha(alpha), m_tween(ease, {duration, delay}) {}
	Floats Value() const { return {m_alpha}; }
	void List(Fields& f) { f("m_alpha", m_alpha), f("m_tween", m_tween); }
};

// ---- Kinds. Those that are given no id have the name of their object.

class CTweenMove : public CTweenBase<TweenMoveData> {
public:
	using Node = MoveData;
	CTweenMove(std::string id, TargetType type, SceneObject& go, std::vector<MoveData> moveData, LoopData loop = {});
	CTweenMove(std::string id, SceneObject& go, Vector2 pos, float duration, Easing ease = Easing::Linear,
		TargetType type = TargetType::Transform);
	CTweenMove(SceneObject& go, Vector2 pos, RangeData range, Easing ease = Easing::Linear,
		TargetType type = TargetType::Transform);
	CTweenMove(SceneObject& go, Vector2 pos, float duration, Easing ease = Easing::Linear,
		TargetType type = TargetType::Transform);
	CTweenMove(SceneObject& go, std::vector<MoveData> moves, TargetType type = TargetType::Transform);
	CTweenMove(TargetType type, SceneObject& go, MoveData moveData);
	void Play() override;

private:
	std::vector<MoveData> m_data;
};

class CTweenRotation : public CTweenBase<TweenRotationData> {
public:
	using Node = RotationData;
	CTweenRotation(
		std::string id, TargetType type, SceneObject& go, std::vector<RotationData> data, LoopData loop = {});
	CTweenRotation(std::string id, TargetType type, SceneObject& go, RotationData data);
	CTweenRotation(TargetType type, SceneObject& go, RotationData data);
	CTweenRotation(SceneObject& go, float rotation, float duration, Easing ease = Easing::Linear,
		TargetType type = TargetType::Transform);
	void Play() override;

private:
	std::vector<RotationData> m_data;
};

class CTweenScale : public CTweenBase<TweenScaleData> {
public:
	using Node = ScaleData;
	CTweenScale(std::string id, TargetType type, SceneObject& go, std::vector<ScaleData> data, LoopData loop = {});
	CTweenScale(std::string id, TargetType type, SceneObject& go, ScaleData data);
	CTweenScale(std::string id, SceneObject& go, Vector2 scale, float duration, float delay = 0,
		Easing ease = Easing::Linear, TargetType type = TargetType::Transform);
	CTweenScale(SceneObject& go, Vector2 scale, float duration, float delay = 0, Easing ease = Easing::Linear,
		TargetType type = TargetType::Transform);
	CTweenScale(TargetType type, SceneObject& go, ScaleData data);
	void Play() override;

private:
	std::vector<ScaleData> m_data;
};

// With shouldFlipOnStart it first shows the opposite of its last node: hidden when it fades in.
class CTweenFade : public CTweenBase<TweenFadeData> {
public:
	using Node = FadeData;
	CTweenFade(std::string id, TargetType type, SceneObject& go, std::vector<FadeData> fadeData, LoopData loopData,
		bool shouldFlipOnStart);
	CTweenFade(
		std::string id, TargetType type, SceneObject& go, std::vector<FadeData> fadeData, bool shouldFlipOnStart);
	CTweenFade(TargetType type, SceneObject& go, std::vector<FadeData> fadeData, bool shouldFlipOnStart);
	CTweenFade(TargetType type, SceneObject& go, FadeData fadeData);
	CTweenFade(SceneObject& go, float alpha, float duration, float delay, Easing ease, TargetType type);
	CTweenFade(SceneObject& go, float alpha, float duration, TargetType type, bool shouldFlipOnStart);
	void Init(std::vector<FadeData> fadeData, LoopData loopData, bool flipOnStart);
	void Play() override;

private:
	std::vector<FadeData> m_data;
	bool m_shouldFlipOnStart = false;
};

} // namespace Kestrane::inline Tween
