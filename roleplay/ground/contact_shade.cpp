#include "roleplay/ground/contact_shade.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/draggable.h"

namespace Kestrane::Fablion {

void FblContactShade::InitComponent() {
	m_picture = Object().Get<SpriteRenderer>();
	m_gravityable = Owner()->Object().Get<FblGravityable>();
	m_isFixture = !Owner()->Object().Get<FblDraggable>();
}

void FblContactShade::UpdateComponent(float) {
	bool isStanding = IsStanding();
	if (m_picture && m_picture->IsEnabled() != isStanding) m_picture->SetEnabled(isStanding);
}

// Asked every step of every thing: looks at the ground only when it is another one.
bool FblContactShade::IsStanding() {
	if (m_gravityable && (m_gravityable->IsMoving() || m_gravityable->IsJumpReleasing)) return false;
	if (m_isFixture && std::fabs(Owner()->Object().LocalAngle()) > 1) return false; // a plane in the air
	SceneObject* parent = Owner()->Object().Parent();
	if (parent == m_parent) return m_isSolid;
	m_parent = parent;
	FblSurfacePart* ground = Ground();
	UnmoveCollideableData* data = ground ? ground->GetUnmoveCollideableData() : nullptr;
	if (data && m_picture) m_picture->color = ToColor(data->m_shadeColor);
	return m_isSolid = m_isFixture || (data && !data->m_isWaterSurface);
}

// A fixture against the wall lies in no surface: the floor in front of it counts.
FblSurfacePart* FblContactShade::Ground() const {
	if (!m_parent) return nullptr;
	if (!m_isFixture) return m_parent->Get<FblSurfacePart>();
	FblSurfacePart* ground = m_parent->GetAbove<FblSurfacePart>();
	FblGameController* game = Owner()->GameController();
	return ground || !game ? ground : game->GroundSurface();
}

COMPONENT(FblContactShade)

} // namespace Kestrane::Fablion
