#include "props/crafts/spray_paint.h"
#include "engine/classes.h"
#include "props/constants.h"
#include "props/crafts/sprayable.h"
#include "props/travel/airplane.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderSprayPaint = "SprayPaintColliderPart";

void FblSprayPaint::Authored(Fields& f) {
	f("m_sprayIndex", m_sprayIndex), f("m_sprayObjectTarget", m_sprayObjectTarget);
	f("m_particleSpray", m_particleSpray), f("m_sprayColor", m_sprayColor);
}

void FblSprayPaint::InitComponent() {
	if (m_particleSpray) TintSpray(*m_particleSpray, m_sprayColor);
}

void FblSprayPaint::OnStartDrag() {
	if (m_particleSpray) m_particleSpray->Play();
	PlaySounds({SfxData("spray", true, 0, "")});
}

void FblSprayPaint::OnEndDrag() {
	StopSound("spray");
	if (m_particleSpray) m_particleSpray->Stop();
}

void FblSprayPaint::OnDragged(const ColliderTriggerData& data) {
	if (!data.IsMover(ObjectType::PaintSpray)) return;
	if (data.place.starts_with(ColliderSprayPaint)) {
		if (auto* sprayable = data.placeOwner.GetFblComponent<FblSprayable>()) sprayable->ChangeColor(*this);
	} else if (data.place.starts_with(Constants::ColliderAirplane)) {
		auto* airplane = data.placeOwner.GetFblComponent<FblAirplane>();
		if (airplane) airplane->ChangeColor(m_sprayColor, {0.7f, 0.6f}, *Owner()->Parts().Trans());
	}
}

COMPONENT(FblSprayPaint)

} // namespace Kestrane::Fablion
