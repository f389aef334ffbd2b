#include "props/rides/carousel.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblCarousel::Authored(Fields& f) {
	FblComponentActive::Authored(f);
	f("m_isRotatedChair", m_isRotatedChair), f("m_spiningObjects", m_spiningObjects);
	f("m_sortingPart", m_sortingPart), f("m_rpm", m_rpm), f("m_rangeX", m_rangeX), f("m_rangeY", m_rangeY);
	f("m_center", m_center), f("m_changeSiblingIndex", m_changeSiblingIndex), f("m_mover", m_mover);
}

void FblCarousel::InitComponent() {
	UpdateSpinningObjectPosition();
	SetupDepth();
	if (m_mover) m_mover->Init(*this);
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

// What was authored in front of the seats stays in front of all of them.
void FblCarousel::SetupDepth() {
	if (!m_sortingPart) return;
	std::vector<SortingGroup*> scenery;
	for (SceneObject* child : m_sortingPart->Children()) {
		if (auto* seat = child->Get<FblCarouselSortable>()) {
			seat->Init();
			m_sortableData.push_back(seat);
			int index = seat->SortIndex();
			m_lowestSortableIndex = m_lowestSortableIndex < 0 ? index : std::min(m_lowestSortableIndex, index);
		} else if (auto* group = child->Get<SortingGroup>()) {
			scenery.push_back(group);
		}
	}
	std::ranges::stable_sort(scenery, std::greater(), &SortingGroup::order);
	int next = m_lowestSortableIndex + int(m_sortableData.size());
	for (SortingGroup* group : scenery)
		if (group->order > m_lowestSortableIndex) group->order = next++;
}

void FblCarousel::LateUpdateComponent(float) {
	std::erase_if(m_sortableData, [](FblCarouselSortable* seat) { return !seat; });
	std::ranges::stable_sort(m_sortableData, {}, [](auto& seat) { return seat->m_position.z; });
	for (int i = 0; i < int(m_sortableData.size()); i++) {
		m_sortableData[i]->SetSortIndex(m_lowestSortableIndex + i);
		if (m_changeSiblingIndex) m_sortableData[i]->Object().SetSiblingIndex(m_lowestSortableIndex + i);
	}
}

COMPONENT(FblCarouselSortable)
COMPONENT(FblCarousel)

} // namespace Kestrane::Fablion
