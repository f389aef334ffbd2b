#pragma once

// Values that change over time and are handed to listeners; nothing else is touched. The owner runs them:
//
//	m_fade = std::make_shared<InterpolationFloat>(0, 1, 0.3f);
//	m_fade->OnLerp([this](float alpha) { SetAlpha(alpha); });
//	m_fade->OnDone([this] { m_fade = nullptr; }); // comes before the last OnLerp
//	...
//	if (m_fade) m_fade->Run(dt);

#include "framework/observable.h"
#include "tween/tween_data.h"

namespace Kestrane::inline Tween {

class Interpolation {
public:
	explicit Interpolation(Timing timing) : _timing(timing) {}
	virtual ~Interpolation() = default;

	void Start();
	bool Update(float dt); // true while it runs, and once more for the end
	bool IsRunning() const { return _timer.has_value(); }
	void OnDone(std::function<void()> listener) { m_onDone.Subscribe(std::move(listener)); } // at every end

	WObservable<float> Time; // eased progress; some curves leave 0 to 1
	WObservable<int> Percent;

protected:
	enum class State { Idle, Runs, Ends };
	State Advance(float dt);
	Event<> m_onDone; // a listener may drop this interpolation

private:
	State Finish();
	bool GoesOn();

	Timing _timing;
	std::optional<Timer> _timer, _delay;
	int _counter = 0;
};

template <class T> class InterpolationBase : public Interpolation {
public:
	InterpolationBase(Timing timing, T f, T t, bool autoPlay) : Interpolation(timing), _from(f), _to(t) {
		if (autoPlay) Start();
	}
	InterpolationBase(T f, T t, float duration) : InterpolationBase(Timing(duration), f, t, true) {}
	void OnLerp(std::function<void(T)> listener) { m_onLerp.push_back(std::move(listener)); }
	T Lerp() const { return T(_from + (_to - _from) * std::clamp(Time.Value(), 0.0f, 1.0f)); }

	// Advances it and tells the listeners. False once it is over.
	bool Run(float dt) {
		State state = Advance(dt);
		if (state == State::Idle) return false;
		T value = Lerp();
		auto listeners = m_onLerp;
		if (state == State::Ends) m_onDone.Tell();
		for (auto& listener : listeners) listener(value);
		return true;
	}

private:
	T _from, _to;
	std::vector<std::function<void(T)>> m_onLerp;
};
using InterpolationFloat = InterpolationBase<float>;
using InterpolationInt = InterpolationBase<int>; // cut off, not rounded
using InterpolationVec2 = InterpolationBase<Vector2>;
using InterpolationVec3 = InterpolationBase<Vector3>;
using InterpolationColor = InterpolationBase<Color>;

// A throw: moves a point along a curve that the extra points pull towards them.
class BazierMovement {
public:
	BazierMovement(Vector2 currentPos, Vector2 targetPos, const std::vector<Vector2>& additionalPoints = {});
	void UpdateBazierMovement(float dt);
	float BazierCtr() const { return m_bazierCtr; } // progress; -1: over
	static Vector2 GetPosition(std::vector<Vector2> path, float value);

	std::function<void(Vector2)> OnLerp;
	std::function<void()> OnDone; // on the update after the last step
	float m_curveLength = 0.4f;   // seconds, for the whole way

private:
	std::vector<Vector2> m_bazierPath;
	float m_bazierCtr = 0;
};

} // namespace Kestrane::inline Tween
