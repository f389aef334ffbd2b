#pragma once

// What a tween animates: adapters that read and write one property of one kind of element as plain numbers.

#include "engine/interface.h"
#include "tween/tween_data.h"

namespace Kestrane {

enum class TargetType { Image, SpriteRenderer, CanvasGroup, RectTransform, Transform, Text };
inline std::span<const char* const> NamesOf(TargetType) {
	static const char* const names[] = {"Image", "SpriteRenderer", "CanvasGroup", "RectTransform", "Transform", "Text"};
	return names;
}

inline namespace Tween {

template <class T> class ITweenTarget {
public:
	virtual ~ITweenTarget() = default;
	virtual T& GetTargetData(T& data) = 0;
	virtual void SetTargetData(const T& data) = 0;
};

template <class T> struct TweenTargetFactory {
	// None when the object lacks the element, or when that kind of element has no such property.
	static std::shared_ptr<ITweenTarget<T>> Create(TargetType targetType, SceneObject& go);
};

} // namespace Tween
} // namespace Kestrane
