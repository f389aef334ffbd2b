#pragma once

// Tweens that are authored on scene objects and played by id, by the object's tweener as a rule:
//
//	"TweenMove": {
//		"m_tweenData": { "m_id": "tw_open" },
//		"m_moveData": [ { "m_pos": [0, 1], "m_tween": { "m_duration": 0.3, "m_easeType": "OutQuad" } } ]
//	}

#include "tween/tween_chainer.h"

namespace Kestrane::inline Tween {

struct TweenCommonData {
	std::string m_id;
	Ref<SceneObject> m_otherTarget; // moves instead of the component's own object

	SceneObject& GetTweenObject(SceneObject& go) const { return m_otherTarget ? *m_otherTarget : go; }
	void List(Fields& f) { f("m_id", m_id), f("m_otherTarget", m_otherTarget); }
};

// What the kinds share: each builds the tween that does the work.
class TweenComponent : public Component, public ITween {
public:
	void Authored(Fields& f) override { f("m_tweenData", m_tweenData), f("m_type", m_type); }

	const std::string& TweenId() const override { return m_tweenData.m_id; }
	SceneObject* TweenObject() const override { return m_tween ? m_tween->TweenObject() : nullptr; }
	bool IsPlaying() const override { return m_tween && m_tween->IsPlaying(); }
	bool IsEndless() const override { return m_loopData.m_loopCount < 0; }
	void Setup() override {
		if (!IsPlaying()) m_tween = MakeTween(m_tweenData.GetTweenObject(Object())); // a second chainer ends nothing
	}
	void Play() override { Inner().Play(); }
	void Stop() override { Inner().Stop(); }
	void FastForward() override { Inner().FastForward(); }
	bool UpdateTween(float dt) override { return Inner().UpdateTween(dt); }
	void ShowRest() override { Inner().ShowRest(); }
	void LeaveRest() override { Inner().LeaveRest(); }

	TweenCommonData m_tweenData;
	TargetType m_type;
	LoopData m_loopData;

protected:
	explicit TweenComponent(TargetType type) : m_type(type) {}
	virtual std::unique_ptr<ITween> MakeTween(SceneObject& target) const = 0;

private:
	ITween& Inner() {
		if (!m_tween) Setup(); // played without being registered anywhere
		return *m_tween;
	}
	std::unique_ptr<ITween> m_tween;
};

class TweenMove : public TweenComponent {
public:
	TweenMove() : TweenComponent(TargetType::Transform) {}
	void Authored(Fields& f) override;
	std::vector<MoveData> m_moveData;

protected:
	std::unique_ptr<ITween> MakeTween(SceneObject& target) const override;
};

class TweenRotation : public TweenComponent {
public:
	TweenRotation() : TweenComponent(TargetType::Transform) {}
	void Authored(Fields& f) override;
	std::vector<RotationData> m_rotationData;

protected:
	std::unique_ptr<ITween> MakeTween(SceneObject& target) const override;
};

class TweenScale : public TweenComponent {
public:
	TweenScale() : TweenComponent(TargetType::Transform) {}
	void Authored(Fields& f) override;
	std::vector<ScaleData> m_scaleData;

protected:
	std::unique_ptr<ITween> MakeTween(SceneObject& target) const override;
};

class TweenFade : public TweenComponent {
public:
	TweenFade() : TweenComponent(TargetType::SpriteRenderer) {}
	void Authored(Fields& f) override;
	std::vector<FadeData> m_fadeData;
	bool m_shouldFlipOnStart = false;

protected:
	std::unique_ptr<ITween> MakeTween(SceneObject& target) const override;
};

struct SpriteAnimData {
	SpritePtr m_sprite;
	float m_duration = 0; // seconds
	float m_maxSize = 0;  // of an image's larger side; 0: the image keeps its size
	void List(Fields& f) { f("m_sprite", m_sprite), f("m_duration", m_duration), f("m_maxSize", m_maxSize); }
};

// A flip-book: shows one sprite after another.
class TweenSpriteAnim : public Component, public ITween, public ITweenTarget<TweenAnimData> {
public:
	void Authored(Fields& f) override;

	const std::string& TweenId() const override { return m_tweenData.m_id; }
	SceneObject* TweenObject() const override { return &m_tweenData.GetTweenObject(Object()); }
	bool IsPlaying() const override { return m_tween && m_tween->IsPlaying(); }
	bool IsEndless() const override { return m_loopData.m_loopCount < 0; }
	void Setup() override;
	void Play() override;
	void Replay();
	void Stop() override;
	void FastForward() override;
	bool UpdateTween(float dt) override { return m_tween && m_tween->UpdateTween(dt); }

	TweenAnimData& GetTargetData(TweenAnimData& data) override;
	void SetTargetData(const TweenAnimData& data) override;

	TweenCommonData m_tweenData;
	TargetType m_targetType = TargetType::SpriteRenderer; // or Image
	std::vector<SpriteAnimData> m_clips;
	std::vector<Vector2> m_clipPositions; // of the first frames; may be empty
	LoopData m_loopData;

private:
	std::unique_ptr<CTween<TweenAnimData>> m_tween;
	Ref<SpriteRenderer> m_spriteRenderer;
	Ref<Image> m_image;
};

// Plays the tweens of its object and everything below it, without any code: buttons call Play, Stop, FastForward,
// Replay.
class TweenChainer : public Component {
public:
	void Authored(Fields& f) override;
	void Started() override;
	void Step(float dt) override;
	void Called(const std::string& what, const std::string& with) override;

	void Play(const std::string& tweenId);
	void Stop();
	void FastForward();
	void Replay();

private:
	TweenerType m_tweenerType = TweenerType::Simultaneous;
	std::vector<std::string> m_playOnAwake;
	std::unique_ptr<CTweenChainer> m_tweener;
};

} // namespace Kestrane::inline Tween
