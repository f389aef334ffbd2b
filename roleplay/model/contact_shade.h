#pragma once

#include "engine/draw.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

class FblGravityable;

// The soft shade under a thing: there while the thing stands on solid ground, not while it is held, falls, hangs or
// swims. On a surface with "Grass" in its name it is green.
class FblContactShade : public FblComponentBase, public IUpdateableComponent {
public:
	void InitComponent() override;
	void UpdateComponent(float dt) override;

private:
	bool IsStanding();

	Ref<SpriteRenderer> m_picture;
	SpritePtr m_onFloor;
	Ref<FblGravityable> m_gravityable;
	const SceneObject* m_ground = nullptr; // only compared: what it was below when m_isSolid was found out
	bool m_isSolid = false;
};

} // namespace Kestrane::Fablion
