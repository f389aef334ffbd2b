#include "unused/more_tweens.h"
#include "engine/classes.h"

namespace Kestrane {

CTweenColor::CTweenColor(std::string id, TargetType type, SceneObject& go, std::vector<ColorData> data, LoopData loop)
	: CTweenBase(std::move(id), type, go, loop), m_data(std::move(data)) {}
CTweenColor::CTweenColor(SceneObject& go, Color color, float duration, float delay, Easing ease, TargetType type)
	: CTweenColor(go.name, type, go, {{color, {ease, {duration, delay}}}}) {}
void CTweenColor::Play() { PlayNodes(Chain(m_tween.Values(), m_data)); }

CTweenNumber::CTweenNumber(std::string id, TargetType type, SceneObject& go, NumberData data, LoopData loop)
	: CTweenBase(std::move(id), type, go, loop), m_data(data) {}
void CTweenNumber::Play() {
	PlayNodes({{m_data.m_from, m_data.m_to, TweenData(m_data.m_easeType, m_data.m_timeData)}});
}

void TweenColor::Authored(Fields& f) {
	TweenComponent::Authored(f);
	f("m_colorData", m_colorData), f("m_loopData", m_loopData);
}
std::unique_ptr<ITween> TweenColor::MakeTween(SceneObject& target) const {
	return std::make_unique<CTweenColor>(m_tweenData.m_id, m_type, target, m_colorData, m_loopData);
}

void TweenNumber::Authored(Fields& f) {
	TweenComponent::Authored(f);
	f("m_numData", m_numData), f("m_loopData", m_loopData);
}
std::unique_ptr<ITween> TweenNumber::MakeTween(SceneObject& target) const {
	return std::make_unique<CTweenNumber>(m_tweenData.m_id, m_type, target, m_numData, m_loopData);
}

COMPONENT(TweenColor)
COMPONENT(TweenNumber)

} // namespace Kestrane
