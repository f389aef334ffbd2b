#pragma once

// How a movement runs: its steps (nodes), their timing and their repetition.

#include "framework/timer.h"
#include "framework/value_records.h"
#include "tween/easing.h"
#include <optional>

namespace Kestrane::inline Tween {

enum class TweenType { To, By }; // a node's value is absolute, or added to where the node starts
inline std::span<const char* const> NamesOf(TweenType) {
	static const char* const names[] = {"To", "By"};
	return names;
}

enum class Loop { Restart, Yoyo };
inline std::span<const char* const> NamesOf(Loop) {
	static const char* const names[] = {"Restart", "Yoyo"};
	return names;
}

// Authored as { "m_easeType": "OutQuad", "m_duration": 0.3, "m_delay": 1 }, or with ranges in "m_timeData".
struct TweenData {
	TweenType m_tweenType = TweenType::To;
	Easing m_easeType = Easing::Linear;
	TimeData m_timeData;

	TweenData() = default;
	TweenData(TweenType tweenType, Easing easeType, TimeData timeData)
		: m_tweenType(tweenType), m_easeType(easeType), m_timeData(timeData) {}
	TweenData(Easing easeType, TimeData timeData) : TweenData(TweenType::To, easeType, timeData) {}
	TweenData(TimeData timeData) : TweenData(Easing::Linear, timeData) {}
	void List(Fields& f);
};
void ListTimes(Fields& f, TimeData& times); // "m_timeData", or just "m_duration" and "m_delay"

struct LoopData {
	int m_loopCount = 0; // further passes; negative: without end
	Loop m_loopType = Loop::Restart;

	LoopData() = default;
	LoopData(int count, Loop loopType = Loop::Restart) : m_loopCount(count), m_loopType(loopType) {}
	void List(Fields& f) { f("m_loopCount", m_loopCount), f("m_loopType", m_loopType); }
};

// The timing of an interpolation (tween/interpolation.h).
struct Timing {
	float dur, dly = 0;
	Easing easing = Easing::Linear;
	int repeat = 0; // further runs; negative: without end

	Timing(float duration, float delay, Easing eas, int rep) : dur(duration), dly(delay), easing(eas), repeat(rep) {}
	Timing(float duration, float delay, Easing easing) : Timing(duration, delay, easing, 0) {}
	Timing(float duration, Easing easing) : Timing(duration, 0, easing) {}
	Timing(float duration, float delay) : Timing(duration, delay, Easing::Linear) {}
	Timing(float duration, int repeat) : Timing(duration, 0, Easing::Linear, repeat) {}
	explicit Timing(float duration) : Timing(duration, Easing::Linear) {}
};

using Floats = std::vector<float>;

// The values of one animated property, between its element (tween/tween_targets.h) and the nodes.
struct ITweenTargetData {
	Floats TargetData;
	int CurIdx = 0; // the node that runs
};
struct TweenMoveData : ITweenTargetData {};     // x, y
struct TweenRotationData : ITweenTargetData {}; // degrees
struct TweenScaleData : ITweenTargetData {};    // x, y, and perhaps z
struct TweenFadeData : ITweenTargetData {};     // alpha
struct TweenColorData : ITweenTargetData {};    // r, g, b, a
struct TweenAnimData : ITweenTargetData {};     // only CurIdx matters: the frame
struct TweenNumberData : ITweenTargetData {};   // the number

// One node: waits, then runs from its start to its end values.
class TweenLerpData {
public:
	TweenLerpData(Floats start, Floats end, TweenData tweenData);
	TweenLerpData(Floats start, Floats end, float duration, float delay)
		: TweenLerpData(std::move(start), std::move(end), TimeData(duration, delay)) {}
	TweenLerpData(Vector2 start, Vector2 end, float duration, float delay)
		: TweenLerpData({start.x, start.y}, {end.x, end.y}, TimeData(duration, delay)) {}
	TweenLerpData(float start, float end, TweenData tweenData) : TweenLerpData(Floats{start}, Floats{end}, tweenData) {}
	TweenLerpData(float start, float end, float duration, float delay)
		: TweenLerpData(start, end, TimeData(duration, delay)) {}

	bool Lerping(float dt); // false once it is over
	void Replay();
	void Done();
	void Swap() { std::swap(m_start, m_end); }
	const Floats& Values() const { return m_values; }
	const Floats& Start() const { return m_start; }
	const Floats& End() const { return m_end; }

private:
	void Lerp(float p);

	Floats m_start, m_end, m_values;
	TweenData m_tweenData;
	std::optional<Timer> m_delayTimer, m_lerpTimer;
};

// Each node starts where the one before it ends, the first one at the object's present values.
template <class Node> std::vector<TweenLerpData> Chain(Floats current, const std::vector<Node>& data) {
	std::vector<TweenLerpData> nodes;
	for (auto& node : data) {
		Floats end = node.Value();
		current.resize(end.size());
		if (node.m_tween.m_tweenType != TweenType::To)
			for (size_t i = 0; i < end.size(); i++) end[i] += current[i];
		nodes.emplace_back(current, end, node.m_tween);
		current = end;
	}
	return nodes;
}

// Runs the nodes of a tween one after the other, and again.
class TweenLerper {
public:
	TweenLerper(ITweenTargetData& target, std::vector<TweenLerpData> nodes, LoopData loopData); // at least one node
	void Replay();
	bool Lerping(float dt); // false once the last pass is over
	void SetDone();
	void FastForward();

private:
	bool ShouldLoop();

	ITweenTargetData& m_target;
	std::vector<TweenLerpData> m_nodes;
	LoopData m_loopData;
	int m_curLoop = 0;
	int m_delta = 1;
};

float Progress(const Timer& timer); // 0 for one that hasn't begun, whatever its length

} // namespace Kestrane::inline Tween
