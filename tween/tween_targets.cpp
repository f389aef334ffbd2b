#include "tween/tween_targets.h"
#include "framework/color_ext.h"
#include "framework/rect_ext.h"
#include "framework/transform_ext.h"

namespace Kestrane {
namespace {

template <class T> T& ReadInto(T& data, Floats values) { return data.TargetData = std::move(values), data; }

class TargetTransform : public ITweenTarget<TweenMoveData>,
						public ITweenTarget<TweenRotationData>,
						public ITweenTarget<TweenScaleData> {
public:
	explicit TargetTransform(SceneObject& go) : m_transform(&go) {}
	bool IsUsable() const { return true; }

	TweenMoveData& GetTargetData(TweenMoveData& data) override {
		return m_transform ? ReadInto(data, Vector2Ext::ToFloats(TransformExt::LocalPos(*m_transform))) : data;
	}
	void SetTargetData(const TweenMoveData& data) override {
		if (m_transform) TransformExt::SetLocalPos(*m_transform, std::span(data.TargetData));
	}
	TweenRotationData& GetTargetData(TweenRotationData& data) override {
		return m_transform ? ReadInto(data, {TransformExt::LocalRotation(*m_transform)}) : data;
	}
	void SetTargetData(const TweenRotationData& data) override {
		if (m_transform) TransformExt::SetLocalRotation(*m_transform, data.TargetData[0]);
	}
	TweenScaleData& GetTargetData(TweenScaleData& data) override {
		return m_transform ? ReadInto(data, Vector3Ext::ToFloats(m_transform->LocalScale())) : data;
	}
	void SetTargetData(const TweenScaleData& data) override {
		if (m_transform) TransformExt::SetScale(*m_transform, std::span(data.TargetData));
	}

protected:
	Ref<SceneObject> m_transform;
};

// Moves by its anchored position.
class TargetRectTransform : public TargetTransform {
public:
	explicit TargetRectTransform(SceneObject& go) : TargetTransform(go), m_rect(go.Get<RectTransform>()) {}
	bool IsUsable() const { return m_rect; }

	using TargetTransform::GetTargetData;
	using TargetTransform::SetTargetData;
	TweenMoveData& GetTargetData(TweenMoveData& data) override {
		return m_rect ? ReadInto(data, Vector2Ext::ToFloats(m_rect->AnchoredPosition())) : data;
	}
	void SetTargetData(const TweenMoveData& data) override {
		if (m_rect) RectTransformExtensions::SetPos(*m_rect, std::span(data.TargetData));
	}
	void SetTargetData(const TweenScaleData& data) override {
		if (m_transform) m_transform->SetLocalScale({data.TargetData[0], data.TargetData[1], 0});
	}

private:
	Ref<RectTransform> m_rect;
};

// The colour of anything that is drawn.
class TargetColor : public ITweenTarget<TweenColorData>, public ITweenTarget<TweenFadeData> {
public:
	explicit TargetColor(Renderer* renderer) : m_renderer(renderer) {}
	bool IsUsable() const { return m_renderer; }

	TweenColorData& GetTargetData(TweenColorData& data) override {
		return m_renderer ? ReadInto(data, ColorExt::ToFloats(m_renderer->color)) : data;
	}
	void SetTargetData(const TweenColorData& data) override {
		if (m_renderer) m_renderer->color = ColorExt::WithChannels(m_renderer->color, data.TargetData);
	}
	TweenFadeData& GetTargetData(TweenFadeData& data) override {
		return m_renderer ? ReadInto(data, {m_renderer->color.a}) : data;
	}
	void SetTargetData(const TweenFadeData& data) override {
		if (m_renderer) m_renderer->color.a = data.TargetData[0];
	}

protected:
	Ref<Renderer> m_renderer;
};

template <class T> T* GetOrAdd(SceneObject& go) {
	T* found = go.Get<T>();
	return found ? found : &go.Add<T>();
}

class TargetSpriteRenderer : public TargetTransform, public TargetColor {
public:
	explicit TargetSpriteRenderer(SceneObject& go) : TargetTransform(go), TargetColor(GetOrAdd<SpriteRenderer>(go)) {}
	bool IsUsable() const { return true; }
};

class TargetImage : public TargetRectTransform, public TargetColor {
public:
	explicit TargetImage(SceneObject& go) : TargetRectTransform(go), TargetColor(go.Get<Image>()) {}
	bool IsUsable() const { return TargetRectTransform::IsUsable() && TargetColor::IsUsable(); }

	using TargetColor::SetTargetData;
	using TargetRectTransform::SetTargetData;
	void SetTargetData(const TweenFadeData& data) override {
		if (m_renderer) m_renderer->color.a = std::clamp(data.TargetData[0], 0.0f, 1.0f);
	}
};

class TargetText : public TargetColor, public ITweenTarget<TweenNumberData> {
public:
	explicit TargetText(SceneObject& go) : TargetColor(go.Get<Text>()) {}

	TweenNumberData& GetTargetData(TweenNumberData& data) override { return data; }
	void SetTargetData(const TweenNumberData& data) override {
		if (m_renderer) static_cast<Text&>(*m_renderer).text = std::to_string(std::lround(data.TargetData[0]));
	}
	using TargetColor::GetTargetData;
	using TargetColor::SetTargetData;
};

// Takes touches only when it is all there.
class TargetCanvasGroup : public ITweenTarget<TweenFadeData> {
public:
	explicit TargetCanvasGroup(SceneObject& go) : m_group(GetOrAdd<CanvasGroup>(go)) {}
	bool IsUsable() const { return true; }

	TweenFadeData& GetTargetData(TweenFadeData& data) override {
		return m_group ? ReadInto(data, {m_group->alpha}) : data;
	}
	void SetTargetData(const TweenFadeData& data) override {
		if (!m_group) return;
		m_group->alpha = data.TargetData[0];
		m_group->interactable = m_group->blocksInput = m_group->alpha >= 1;
	}

private:
	Ref<CanvasGroup> m_group;
};

template <class Target, class T> std::shared_ptr<ITweenTarget<T>> MakeTarget([[maybe_unused]] SceneObject& go) {
	if constexpr (std::is_base_of_v<ITweenTarget<T>, Target>)
		if (auto target = std::make_shared<Target>(go); target->IsUsable()) return target;
	return nullptr;
}

} // namespace

template <class T>
std::shared_ptr<ITweenTarget<T>> TweenTargetFactory<T>::Create(TargetType targetType, SceneObject& go) {
	switch (targetType) {
	case TargetType::Image: return MakeTarget<TargetImage, T>(go);
	case TargetType::SpriteRenderer: return MakeTarget<TargetSpriteRenderer, T>(go);
	case TargetType::CanvasGroup: return MakeTarget<TargetCanvasGroup, T>(go);
	case TargetType::RectTransform: return MakeTarget<TargetRectTransform, T>(go);
	case TargetType::Transform: return MakeTarget<TargetTransform, T>(go);
	case TargetType::Text: return MakeTarget<TargetText, T>(go);
	}
	return nullptr;
}

template struct TweenTargetFactory<TweenMoveData>;
template struct TweenTargetFactory<TweenRotationData>;
template struct TweenTargetFactory<TweenScaleData>;
template struct TweenTargetFactory<TweenFadeData>;
template struct TweenTargetFactory<TweenColorData>;
template struct TweenTargetFactory<TweenNumberData>;
template struct TweenTargetFactory<TweenAnimData>; // nothing has it but TweenSpriteAnim itself

} // namespace Kestrane
