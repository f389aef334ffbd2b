#include "engine/classes.h"
#include "props/behaviours/display.h"
#include "roleplay/model/object.h"

namespace Tollmarrow::FablionWorld {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// A row of planes: the one whose picture is shown flies a round.
class AirplanePanel : public FblComponentActive, public IUserInputTap {
	Ref<FblDisplay> m_display;
	std::vector<Ref<FblObject>> m_airplanes; // in the order of the pictures
	Ref<FblTapArea> m_flyButton;
	SfxData m_planeStartSound{"plane_start", ""}, m_planeFlySound{"plane", ""};
	std::string m_tweenFly = "tw_fly";

public:
	void Authored(Fields& f) override {
		f("m_display", m_display), f("m_airplanes", m_airplanes), f("m_flyButton", m_flyButton);
		f("m_planeStartSound", m_planeStartSound), f("m_planeFlySound", m_planeFlySound), f("m_tweenFly", m_tweenFly);
	}
	void OnTap(Collider2D& pressed) override {
		if (!m_display || !IsOf(pressed, m_flyButton)) return;
		size_t shown = size_t(m_display->m_imageNum - 1);
		FblObject* plane = shown < m_airplanes.size() ? m_airplanes[shown].Get() : nullptr;
		if (!plane || plane->Tweener().IsPlaying()) return;
		plane->Tweener().PlayTween(m_tweenFly);
		PlaySounds({m_planeStartSound, m_planeFlySound});
	}
};

COMPONENT(AirplanePanel)

} // namespace Tollmarrow::FablionWorld
