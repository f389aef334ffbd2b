#include "unused/arrangeable.h"
#include "framework/rect_ext.h"

namespace Kestrane {

CArrangeable::CArrangeable(std::vector<Ref<IArrangeable>> units) : m_arrangeUnits(std::move(units)) {
	ForgetGone();
	if (m_arrangeUnits.empty()) return;
	const RectTransform& first = m_arrangeUnits[0]->ArrangeTransform();
	m_anchorPos = first.AnchoredPosition() - Vector2{first.Size().x / 2, 0};
}

void CArrangeable::ForgetGone() {
	if (!std::erase_if(m_arrangeUnits, [](auto& unit) { return !unit; })) return;
	for (size_t i = 0; i < m_arrangeUnits.size(); i++) m_arrangeUnits[i]->SetArrangeIndex(int(i));
}

Vector2 CArrangeable::GetToPos(int idx) const {
	auto width = [&](int i) { return m_arrangeUnits.at(i)->ArrangeTransform().Size().x; };
	Vector2 position = m_anchorPos + Vector2{width(idx) / 2, 0};
	for (int i = 0; i < idx; i++) position.x += width(i);
	return position;
}

void CArrangeable::OnArrangeStart(IArrangeable& unit) {
	ForgetGone();
	const int index = unit.ArrangeIndex();
	for (int aside : {-1, 1}) {
		auto isNeighbour = [=](IArrangeable* other) { return other->ArrangeIndex() == index + aside; };
		auto found = std::ranges::find_if(m_arrangeUnits, isNeighbour);
		if (found == m_arrangeUnits.end() || (*found)->IsArranging()) continue;
		IArrangeable& neighbour = **found;
		float way = RectTransformExtensions::X(unit.ArrangeTransform()) -
			RectTransformExtensions::X(neighbour.ArrangeTransform());
		if (way * aside <= 0) continue; // not past it
		neighbour.SetArrangeIndex(unit.ArrangeIndex());
		unit.SetArrangeIndex(index + aside);
		neighbour.SetIsArranging(true);
	}
	std::ranges::stable_sort(m_arrangeUnits, {}, [](IArrangeable* at) { return at->ArrangeIndex(); });
}

void CArrangeable::UpdateArrangeable(float dt) {
	ForgetGone();
	for (IArrangeable* unit : m_arrangeUnits) {
		if (!unit->IsArranging()) continue;
		unit->SetDeltaArrange(unit->DeltaArrange() + 2 * dt);
		if (unit->DeltaArrange() < 1) {
			RectTransform& rect = unit->ArrangeTransform();
			Vector2 way = GetToPos(unit->ArrangeIndex()) - rect.AnchoredPosition();
			rect.SetAnchoredPosition(rect.AnchoredPosition() + way * std::max(unit->DeltaArrange(), 0.0f));
		} else {
			unit->SetIsArranging(false);
			unit->SetDeltaArrange(0);
		}
	}
}

} // namespace Kestrane
