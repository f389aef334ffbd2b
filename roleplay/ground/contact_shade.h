#pragma once

#include "engine/draw.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

class FblGravityable;
class FblSurfacePart;

// The soft shade under a thing: there while the thing stands on solid ground, not while it is held, falls, hangs or
// swims. The ground gives it its colour.
class FblContactShade : public FblComponentBase, public IUpdateableComponent {
public:
	void InitComponent() override;
	void UpdateComponent(float dt) override;

private:
	bool IsStanding();
	FblSurfacePart* Ground() const;

	Ref<SpriteRenderer> m_picture;
	Ref<FblGravityable> m_gravityable;
	bool m_isFixture = false;
	Ref<SceneObject> m_parent; // what it was below when m_isSolid was found out
	bool m_isSolid = false;
};

} // namespace Kestrane::Fablion
