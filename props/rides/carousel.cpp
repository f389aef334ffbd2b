#include "props/rides/carousel.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblCarousel::Authored(Fields& f) {
	f("m_isRotatedChair", m_isRotatedChair), f("m_spiningObjects", m_spiningObjects);
	f("m_sortingPart", m_sortingPart), f("m_rpm", m_rpm), f("m_rangeX", m_rangeX), f("m_rangeY", m_rangeY);
	f("m_center", m_center), f("m_changeSiblingIndex", m_changeSiblingIndex), f("m_mover", m_mover);
}

void FblCarousel::InitComponent() {
	UpdateSpinningObjectPosition();
	if (m_mover) m_mover->Init(*this);
	if (!m_sortingPart) return;
	m_sortableData = SortablesIn(*m_sortingPart);
	m_lowestSortableIndex = LowestOrder(m_sortableData, -1);
	KeepInFront(*m_sortingPart, m_lowestSortableIndex, int(m_sortableData.size()));
}

void FblCarousel::OnStartGame() { PlaySounds({SfxData("carousel", -1, "")}, true); }

void FblCarousel::UpdateComponent(float dt) {
	m_angle += dt * m_rpm / 60 * 360;
	UpdateSpinningObjectPosition();
	if (m_mover) m_mover->Simulate(dt);
}

void FblCarousel::UpdateSpinningObjectPosition() {
	if (m_spiningObjects.empty()) return;
	int apart = 360 / int(m_spiningObjects.size()); // whole degrees
	for (int seat = 0; seat < int(m_spiningObjects.size()); seat++) {
		if (!m_spiningObjects[seat]) continue;
		float rad = ToRadians(m_angle + float(seat * apart));
		m_spiningObjects[seat]->m_position = {m_center.x + std::cos(rad) * m_rangeX,
			m_center.y + std::sin(rad) * m_rangeY, m_center.z - std::sin(rad) * m_rangeX};
		m_spiningObjects[seat]->FixPosition();
		if (m_mover) m_mover->SetRadian(seat, rad);
	}
}

void FblCarousel::LateUpdateComponent(float) {
	std::erase_if(m_sortableData, [](auto& seat) { return !seat; });
	std::ranges::stable_sort(m_sortableData, {}, [](auto& seat) { return seat->m_position.z; });
	DrawInTurn(m_sortableData, m_lowestSortableIndex, m_changeSiblingIndex);
}

COMPONENT(FblCarouselSortable)
COMPONENT(FblCarousel)

} // namespace Kestrane::Fablion
