#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/hand/drag_listeners.h"

namespace Kestrane::Fablion {

// A finger holds people by their middle, and their legs hang below the seat that it aims at. So for them the seats
// reach farther down than they look; not so for toys, or what is put on the ground below would hop in.
class FblLegRoom : public FblComponentActive, public IOtherStartDragListener {
	float m_depth = 3; // puts the box's middle, by which people are aimed, on the seat
	float m_depthNow = 0;

public:
	void Authored(Fields& f) override { f("m_depth", m_depth); }
	void OnOtherObjectDrag(FblObject& dragged) override {
		float depth = dragged.GetFblComponent<FblCharacter>() ? m_depth : 0;
		for (FblUnmoveColliderPart* part : Owner()->ComponentSystem().UnmoveColliderPart())
			if (IsSeat(part->Object().name)) Deepen(*part->GetCollider2D(), depth - m_depthNow);
		m_depthNow = depth;
	}

private:
	static void Deepen(BoxCollider2D& seat, float by) {
		seat.size.y += by;
		seat.offset.y -= by / 2;
	}
};

COMPONENT(FblLegRoom)

} // namespace Kestrane::Fablion
