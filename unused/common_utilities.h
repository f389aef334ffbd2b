#pragma once

#include "engine/clock.h"
#include "engine/draw.h"

namespace Kestrane::CommonUtilities {

// The reference's shape against the screen's.
inline float AspectRatioScaler(Vector2 referenceResolution) {
	return (referenceResolution.x / referenceResolution.y) / (ScreenSize().x / ScreenSize().y);
}
inline int GetCurrentSecond() { return int(UtcSeconds()); } // since 1970
inline void EditorOnly(const std::function<void()>& /*callback*/) {}

template <class T, class F> auto CheckNull(T* obj, const F& ifNotNull) -> decltype(ifNotNull(obj)) {
	if (obj) return ifNotNull(obj);
	return {};
}

template <class TOut, class TIn>
void TryCastTo(TIn* t, const std::type_identity_t<std::function<void(TOut&)>>& success) {
	if (auto* found = dynamic_cast<TOut*>(t)) success(*found);
}

} // namespace Kestrane::CommonUtilities
