#include "engine/classes.h"
#include "props/behaviours/spray.h"

namespace Kestrane::Fablion {

class FblParfume : public HeldSpray {};

// Its bubbles pop one after the other, also when it's put down.
class FblBubbleSpray : public HeldSpray {
public:
	FblBubbleSpray() { m_sound = {}; }
	void OnStartDrag() override {
		Emit();
		for (int bubble = 0; bubble < 8; bubble++) PlaySounds({{"sponge_bubble", false, float(bubble) * 0.02f, ""}});
	}
};

COMPONENT(FblBubbleSpray)
COMPONENT(FblParfume)

} // namespace Kestrane::Fablion
