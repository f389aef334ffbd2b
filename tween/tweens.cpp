#include "tween/tweens.h"
#include "engine/log.h"

namespace Kestrane {

// ---- CTween

template <class T>
CTween<T>::CTween(TargetType type, SceneObject& go, std::string id)
	: m_id(std::move(id)), m_tweenObject(&go), m_target(TweenTargetFactory<T>::Create(type, go)) {
	if (!m_target) ReportProblem("the tween \"" + m_id + "\" can't animate this: its m_type doesn't fit", &go);
}

template <class T>
CTween<T>::CTween(std::shared_ptr<ITweenTarget<T>> target, std::string id)
	: m_id(std::move(id)), m_target(std::move(target)) {}

template <class T>
CTween<T>::CTween(std::shared_ptr<ITweenTarget<T>> target, std::vector<TweenLerpData> lerpData, LoopData loopData)
	: m_target(std::move(target)) {
	Play(std::move(lerpData), loopData);
}

template <class T> void CTween<T>::Play(std::vector<TweenLerpData> lerpData, LoopData loopData) {
	Stop();
	if (!lerpData.empty()) m_lerper = std::make_unique<TweenLerper>(*m_values, std::move(lerpData), loopData);
}

template <class T> void CTween<T>::FastForward() {
	if (!m_lerper) return;
	m_lerper->FastForward();
	Write();
	Stop();
}

template <class T> bool CTween<T>::UpdateTween(float dt) {
	if (m_isPaused) return true;
	if (!m_lerper) return false;
	bool isRunning = m_lerper->Lerping(dt);
	Write();
	if (!isRunning) Stop();
	return isRunning;
}

template <class T> void CTween<T>::Write() {
	if (m_target && !m_values->TargetData.empty()) m_target->SetTargetData(*m_values);
}

template <class T> Floats CTween<T>::Values() const {
	return m_target ? m_target->GetTargetData(*m_values).TargetData : Floats();
}

template <class T> void CTween<T>::SetValues(Floats values) {
	m_values->TargetData = std::move(values);
	Write();
}

// ---- CTweenBase

template <class T> bool CTweenBase<T>::UpdateTween(float dt) {
	if (m_tween.UpdateTween(dt)) return true;
	if (auto callback = m_callback) callback(); // a copy: it may set another one
	return false;
}

template <class T> void CTweenBase<T>::PlayNodes(std::vector<TweenLerpData> nodes) {
	m_rest.clear();
	bool comesBack = m_loop.m_loopType == Loop::Yoyo && m_loop.m_loopCount % 2 != 0;
	if (!nodes.empty()) m_rest = comesBack ? nodes.front().Start() : nodes.back().End();
	m_tween.Play(std::move(nodes), m_loop);
}

template <class T> void CTweenBase<T>::ShowRest() {
	if (!IsPlaying()) return;
	m_aside = m_tween.Values();
	m_tween.SetValues(m_rest);
}

// What was stopped meanwhile stays where it was put.
template <class T> void CTweenBase<T>::LeaveRest() {
	Floats aside = std::exchange(m_aside, {});
	if (!aside.empty() && IsPlaying()) m_tween.SetValues(std::move(aside));
}

// ---- Kinds

CTweenMove::CTweenMove(std::string id, TargetType type, SceneObject& go, std::vector<MoveData> moveData, LoopData loop)
	: CTweenBase(std::move(id), type, go, loop), m_data(std::move(moveData)) {}
CTweenMove::CTweenMove(std::string id, SceneObject& go, Vector2 pos, float duration, Easing ease, TargetType type)
	: CTweenMove(std::move(id), type, go, {{pos, duration, TweenType::To, ease}}) {}
CTweenMove::CTweenMove(SceneObject& go, Vector2 pos, RangeData range, Easing ease, TargetType type)
	: CTweenMove(type, go, {pos, range, TweenType::To, ease}) {}
CTweenMove::CTweenMove(SceneObject& go, Vector2 pos, float duration, Easing ease, TargetType type)
	: CTweenMove(go.name, go, pos, duration, ease, type) {}
CTweenMove::CTweenMove(SceneObject& go, std::vector<MoveData> moves, TargetType type)
	: CTweenMove(go.name, type, go, std::move(moves)) {}
CTweenMove::CTweenMove(TargetType type, SceneObject& go, MoveData moveData)
	: CTweenMove(go.name, type, go, std::vector{moveData}) {}
void CTweenMove::Play() { PlayNodes(Chain(m_tween.Values(), m_data)); }

CTweenRotation::CTweenRotation(
	std::string id, TargetType type, SceneObject& go, std::vector<RotationData> data, LoopData loop)
	: CTweenBase(std::move(id), type, go, loop), m_data(std::move(data)) {}
CTweenRotation::CTweenRotation(std::string id, TargetType type, SceneObject& go, RotationData data)
	: CTweenRotation(std::move(id), type, go, std::vector{data}) {}
CTweenRotation::CTweenRotation(TargetType type, SceneObject& go, RotationData data)
	: CTweenRotation(go.name, type, go, data) {}
CTweenRotation::CTweenRotation(SceneObject& go, float rotation, float duration, Easing ease, TargetType type)
	: CTweenRotation(type, go, {rotation, duration, ease}) {}

// Angles above 180 degrees start one turn lower.
void CTweenRotation::Play() {
	std::vector<TweenLerpData> nodes;
	float current = 0;
	if (Floats values = m_tween.Values(); !values.empty()) current = values[0];
	for (auto& node : m_data) {
		float end = node.m_tween.m_tweenType == TweenType::To ? node.m_rotation : current + node.m_rotation;
		nodes.emplace_back(current > 180 ? current - 360 : current, end, node.m_tween);
		current = end;
	}
	PlayNodes(std::move(nodes));
}

CTweenScale::CTweenScale(std::string id, TargetType type, SceneObject& go, std::vector<ScaleData> data, LoopData loop)
	: CTweenBase(std::move(id), type, go, loop), m_data(std::move(data)) {}
CTweenScale::CTweenScale(std::string id, TargetType type, SceneObject& go, ScaleData data)
	: CTweenScale(std::move(id), type, go, std::vector{data}) {}
CTweenScale::CTweenScale(
	std::string id, SceneObject& go, Vector2 scale, float duration, float delay, Easing ease, TargetType type)
	: CTweenScale(std::move(id), type, go, ScaleData(scale, duration, ease, delay)) {}
CTweenScale::CTweenScale(SceneObject& go, Vector2 scale, float duration, float delay, Easing ease, TargetType type)
	: CTweenScale(go.name, go, scale, duration, delay, ease, type) {}
CTweenScale::CTweenScale(TargetType type, SceneObject& go, ScaleData data) : CTweenScale(go.name, type, go, data) {}
void CTweenScale::Play() { PlayNodes(Chain(m_tween.Values(), m_data)); }

CTweenFade::CTweenFade(std::string id, TargetType type, SceneObject& go, std::vector<FadeData> fadeData,
	LoopData loopData, bool shouldFlipOnStart)
	: CTweenBase(std::move(id), type, go, loopData), m_data(std::move(fadeData)),
	  m_shouldFlipOnStart(shouldFlipOnStart) {}
CTweenFade::CTweenFade(
	std::string id, TargetType type, SceneObject& go, std::vector<FadeData> fadeData, bool shouldFlipOnStart)
	: CTweenFade(std::move(id), type, go, std::move(fadeData), {}, shouldFlipOnStart) {}
CTweenFade::CTweenFade(TargetType type, SceneObject& go, std::vector<FadeData> fadeData, bool shouldFlipOnStart)
	: CTweenFade(go.name, type, go, std::move(fadeData), shouldFlipOnStart) {}
CTweenFade::CTweenFade(TargetType type, SceneObject& go, FadeData fadeData)
	: CTweenFade(type, go, std::vector{fadeData}, false) {}
CTweenFade::CTweenFade(SceneObject& go, float alpha, float duration, float delay, Easing ease, TargetType type)
	: CTweenFade(type, go, {alpha, duration, ease, delay}) {}
CTweenFade::CTweenFade(SceneObject& go, float alpha, float duration, TargetType type, bool shouldFlipOnStart)
	: CTweenFade(type, go, std::vector{FadeData(alpha, duration)}, shouldFlipOnStart) {}

void CTweenFade::Init(std::vector<FadeData> fadeData, LoopData loopData, bool flipOnStart) {
	m_data = std::move(fadeData);
	m_loop = loopData;
	m_shouldFlipOnStart = flipOnStart;
}

void CTweenFade::Play() {
	if (m_shouldFlipOnStart && !m_data.empty()) m_tween.SetValues({m_data.back().m_alpha >= 1 ? 0.0f : 1.0f});
	PlayNodes(Chain(m_tween.Values(), m_data));
}

#define INSTANCES(T)                                                                                                   \
	template class CTween<T>;                                                                                          \
	template class CTweenBase<T>;
INSTANCES(TweenMoveData)
INSTANCES(TweenRotationData)
INSTANCES(TweenScaleData)
INSTANCES(TweenFadeData)
INSTANCES(TweenColorData)
INSTANCES(TweenNumberData)
template class CTween<TweenAnimData>;
#undef INSTANCES

} // namespace Kestrane
