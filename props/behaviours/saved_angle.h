#pragma once

#include "engine/object.h"

namespace Kestrane::Fablion {

// For a wheel that stops anywhere. Where nobody carries it about, its location's file would turn it back.
inline void SavedAngle(Fields& f, SceneObject* wheel) {
	float angle = wheel ? wheel->LocalAngle() : 0;
	f("m_angle", angle);
	if (wheel) wheel->SetLocalAngle(angle);
}

} // namespace Kestrane::Fablion
