#include "engine/classes.h"
#include "engine/interface.h"

namespace Tollmarrow::Fablion {

// Enlarges a picture as far as it takes to cover the rectangle around it, whatever the screen's shape. Its anchor and
// its pivot are the same point of both: that point stays where it is.
class CoversScreen : public Component {
public:
	void Started() override { Fit(); }
	void LateStep(float) override { Fit(); }

private:
	void Fit() {
		auto* picture = Object().Get<RectTransform>();
		auto* screen = Object().Parent() ? Object().Parent()->Get<RectTransform>() : nullptr;
		if (!picture || !screen) return;
		Vector2 size = picture->Size(), needed = screen->Size();
		float scale = std::max({1.0f, needed.x / size.x, needed.y / size.y});
		Object().SetLocalScale({scale, scale, 1});
	}
};
COMPONENT(CoversScreen)

} // namespace Tollmarrow::Fablion
