#pragma once

// Tweens of a colour, and of a number in a text: for authors whose pictures change colour, or whose texts count up.

#include "tween/tween_components.h"

namespace Kestrane::inline Tween {

struct ColorData {
	Color m_color;
	TweenData m_tween;

	ColorData() = default;
	ColorData(Color color, TweenData tween) : m_color(color), m_tween(tween) {}
	Floats Value() const { return {m_color.r, m_color.g, m_color.b, m_color.a}; }
	void List(Fields& f) { f("m_color", m_color), f("m_tween", m_tween); }
};

struct NumberData {
	float m_from = 0, m_to = 0;
	Easing m_easeType = Easing::Linear;
	TimeData m_timeData;

	NumberData() = default;
	NumberData(float fr, float to, Easing easeType, TimeData time)
		: m_from(fr), m_to(to), m_easeType(easeType), m_timeData(time) {}
	void List(Fields& f) {
		f("m_from", m_from), f("m_to", m_to), f("m_easeType", m_easeType), ListTimes(f, m_timeData);
	}
};

class CTweenColor : public CTweenBase<TweenColorData> {
public:
	using Node = ColorData;
	CTweenColor(std::string id, TargetType type, SceneObject& go, std::vector<ColorData> data, LoopData loop = {});
	CTweenColor(SceneObject& go, Color color, float duration, float delay, Easing ease, TargetType type);
	void Play() override;

private:
	std::vector<ColorData> m_data;
};

class CTweenNumber : public CTweenBase<TweenNumberData> {
public:
	CTweenNumber(std::string id, TargetType type, SceneObject& go, NumberData data, LoopData loop = {});
	void Play() override;

private:
	NumberData m_data;
};

class TweenColor : public TweenComponent {
public:
	TweenColor() : TweenComponent(TargetType::SpriteRenderer) {}
	void Authored(Fields& f) override;
	std::vector<ColorData> m_colorData;

protected:
	std::unique_ptr<ITween> MakeTween(SceneObject& target) const override;
};

class TweenNumber : public TweenComponent {
public:
	TweenNumber() : TweenComponent(TargetType::Text) {}
	void Authored(Fields& f) override;
	NumberData m_numData;

protected:
	std::unique_ptr<ITween> MakeTween(SceneObject& target) const override;
};

} // namespace Kestrane::inline Tween
