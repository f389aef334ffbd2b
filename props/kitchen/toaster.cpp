#include "engine/classes.h"
#include "props/kitchen/cooker.h"
#include "props/kitchen/knob.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// The lever lets the bread sink in, and it jumps up as toast.
class FblToaster : public FblCooker, public IUpdateableComponent, public IUserInputTap {
	Ref<FblTapArea> m_switchButton;
	std::vector<Ref<FblUnmoveColliderPart>> m_breadPlaces; // with the tweens "tw_hide" and "tw_show"
	CTweenChainer m_tweener;

public:
	void Authored(Fields& f) override {
		FblCooker::Authored(f);
		f("m_switchButton", m_switchButton), f("m_breadPlaces", m_breadPlaces);
	}
	void InitComponent() override {
		FblCooker::InitComponent();
		for (FblUnmoveColliderPart* slot : m_breadPlaces)
			if (slot) m_tweener.Add(slot->Object(), false);
	}
	void OnStartGame() override { // it may have been left while it toasted
		ShowKnob(m_switchButton, false);
		m_tweener.PlayExistingTween({"tw_show"});
		m_tweener.FastForward();
	}
	void OnTap(Collider2D& pressed) override {
		if (m_isBusy || !IsOf(pressed, m_switchButton) || Owner()->Parenting().Childs().empty()) return;
		m_isBusy = true;
		PlaySound("toaster_start");
		TurnKnob(m_switchButton, true);
		m_tweener.PlayOrGoOn("tw_hide", [this] { Toast(); });
	}
	void UpdateComponent(float dt) override { m_tweener.Update(dt); }

private:
	void Toast() {
		SetCanCook(true);
		m_tweener.PlayOrGoOn("tw_show", [this] { Done(); });
	}
	void Done() {
		PlaySound("toaster_end");
		SetCanCook(false);
		m_isBusy = false;
		TurnKnob(m_switchButton, false);
		Start(SmokeForAWhile());
	}
	Routine SmokeForAWhile() {
		SetSmokeActive(true);
		co_await Seconds(5);
		SetSmokeActive(false);
	}
};

COMPONENT(FblToaster)

} // namespace Kestrane::Fablion
