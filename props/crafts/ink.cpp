#include "engine/classes.h"
#include "roleplay/places/common_object_collisions.h"

namespace Kestrane::Fablion {

// The colour that a pen takes from its object.
class FblInk : public FblComponentActive, public IInk {
	Color m_color;

public:
	void Authored(Fields& f) override { f("m_color", m_color); }
	void OnDip(FblObject& pen, FblPlaceColliderPart&) override { pen.GetFblComponent<IPen>()->ChangeColor(m_color); }
};

COMPONENT(FblInk)

} // namespace Kestrane::Fablion
