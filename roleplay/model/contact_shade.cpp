#include "roleplay/model/contact_shade.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/interaction/gravityable.h"

namespace Kestrane::Fablion {

void FblContactShade::InitComponent() {
	m_picture = Object().Get<SpriteRenderer>();
	if (m_picture) m_onFloor = m_picture->sprite;
	m_gravityable = Owner()->Object().Get<FblGravityable>();
}

void FblContactShade::UpdateComponent(float) {
	bool isStanding = IsStanding();
	if (m_picture && m_picture->IsEnabled() != isStanding) m_picture->SetEnabled(isStanding);
}

// Asked every step of every thing: looks at the ground only when it is another one.
bool FblContactShade::IsStanding() {
	if (m_gravityable && (m_gravityable->IsMoving() || m_gravityable->IsJumpReleasing)) return false;
	const SceneObject* ground = Owner()->Object().Parent();
	if (ground == m_ground) return m_isSolid;
	m_ground = ground;
	auto* surface = ground ? ground->Get<FblSurfacePart>() : nullptr;
	UnmoveCollideableData* data = surface ? surface->GetUnmoveCollideableData() : nullptr;
	if (m_picture && surface)
		m_picture->sprite =
			ground->name.find("Grass") == std::string::npos ? m_onFloor : LoadSprite("Sprites/Garden/shade");
	return m_isSolid = data && !data->m_isWaterSurface;
}

COMPONENT(FblContactShade)

} // namespace Kestrane::Fablion
