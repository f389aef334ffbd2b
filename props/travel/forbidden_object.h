#pragma once

#include "engine/draw.h"
#include "roleplay/model/component.h"
#include "roleplay/model/see_through.h"

namespace Kestrane::Fablion {

// Mustn't fly along: scanners sound the alarm.
class FblForbiddenObject : public FblComponentActive, public ISeeThroughObject {
public:
	bool CanSeeThrough() const override { return false; }
	Color GetSeeThroughColor() const override { return ForbiddenColor; }
};

// On a single picture of a thing: what the screen shows in its place, with the alarm.
class FblXrayForbidden : public Component {
public:
	void Authored(Fields& f) override { f("m_forbiddenReplacement", m_forbiddenReplacement); }
	SpritePtr m_forbiddenReplacement;
};

// Paints a picture all in one colour.
MaterialPtr SilhouetteMaterial();

} // namespace Kestrane::Fablion
