#pragma once

// Who is drawn in front of whom on a ride: its seats and carts go behind each other and come round again.

#include "engine/draw.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Whatever has a drawing order that its ride looks after: seats, carts, and the scenery between them.
class FblPathTrackSortable : public Component {
public:
	void Authored(Fields& f) override { f("m_position", m_position); }
	void Init();
	int SortIndex() const;
	void SetSortIndex(int value);
	void FixPosition() { Object().SetLocalPosition({m_position.x, m_position.y, 0}); }

	Vector3 m_position; // z: how far back it is

private:
	Ref<SortingGroup> m_group;
	Ref<SpriteRenderer> m_spriteRenderer;
};
using Sortables = std::vector<Ref<FblPathTrackSortable>>;

Sortables SortablesIn(const SceneObject& parent);        // its children
int LowestOrder(const Sortables& sortables, int lowest); // or the one given; -1: none yet
// The other children that were drawn in front of the lowest of them stay in front of all of them.
void KeepInFront(const SceneObject& parent, int lowest, int count);
void DrawInTurn(const Sortables& sortables, int lowest, bool changesSiblingIndex);

} // namespace Kestrane::Fablion
