#include "engine/classes.h"
#include "props/garage/cleaning.h"
#include "roleplay/hand/user_input.h"

namespace Tollmarrow::FablionWorld {
using namespace Kestrane;
using namespace Kestrane::Fablion;

// Its button sends the brushes over what stands in it, until that's clean.
class CarWash : public FblComponentActive, public IUserInputTap {
	static constexpr float m_halfWidth = 3, m_strokeTime = 0.6f;
	static constexpr int m_strokes = 5;
	Ref<FblTapArea> m_button;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override { f("m_button", m_button); }
	void OnTap(Collider2D& pressed) override {
		if (!m_isBusy && IsOf(pressed, m_button)) Start(Wash());
	}

private:
	Routine Wash() {
		m_isBusy = true;
		PlaySound("button");
		PlaySound("washing_machine", true);
		Owner()->Tweener().PlayTween("tw_wash");
		for (int i = 0; i < m_strokes; i++) {
			co_await Seconds(m_strokeTime);
			Scrub();
		}
		StopSound("washing_machine", true);
		m_isBusy = false;
	}
	void Scrub() {
		for (auto* stain : Object().Parent()->GetAllBelow<FblCleanable>(Search::ActiveOnly))
			if (std::fabs(stain->Object().Position().x - Object().Position().x) < m_halfWidth) stain->Clean();
	}
};

COMPONENT(CarWash)

} // namespace Tollmarrow::FablionWorld
