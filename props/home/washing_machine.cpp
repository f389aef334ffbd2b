#include "engine/classes.h"
#include "engine/draw.h"
#include "framework/timer.h"
#include "props/behaviours/auto_tween.h"
#include "props/home/door.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/who_carries_whom.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A short wash: the doors shut, the machine shakes and counts down, and its main door opens again. What turns and foams
// meanwhile plays "tw_wash". That and the shake end by themselves: they are authored as long as the wash, six seconds.
class FblWashingMachine : public FblComponentActive,
						  public IUserInputTap,
						  public IPlaceColliderTrigger,
						  public IObjStickIntoPlaceColChecker,
						  public IUpdateableComponent {
	Ref<FblDoor> m_doorController;
	int m_indexMainDoor = 0;
	Ref<Text> m_text;
	Ref<FblAutoTween> m_shaker;
	std::optional<Timer> m_timer; // of the second that is shown; none: it doesn't wash
	int m_countDown = 0;

public:
	void Authored(Fields& f) override {
		f("m_doorController", m_doorController), f("m_indexMainDoor", m_indexMainDoor);
		f("m_text", m_text), f("m_shaker", m_shaker);
	}

	void InitComponent() override {
		if (m_text) m_text->Object().SetActive(false);
		if (m_shaker) m_shaker->InitAutoTween(*Owner());
	}

	void OnTap(Collider2D& pressed) override {
		if (pressed.Object().name == "TapOn" && !m_timer) StartWash();
	}

	bool IsValidStickingObj(FblObject& thing) override { return !CarriesLife(thing); }
	void OnSubmitItem(const ColliderTriggerData& washing) override { Start(ShowBeforeOthers(&washing.mover)); }

	void UpdateComponent(float dt) override {
		if (!m_timer || m_timer->UpdateTimer(dt)) return;
		if (m_countDown == 0) EndWash();
		else ShowSecond(m_countDown - 1);
	}

private:
	// Socks would vanish behind a towel.
	Routine ShowBeforeOthers(Ref<FblObject> washing) {
		co_await NextStep(); // it's in the drum then
		if (washing) GameController()->GetLayerController().SetLastSibling(*washing);
	}

	void StartWash() {
		if (m_doorController) {
			for (size_t i = 0; i < m_doorController->m_doorDatas.size(); i++)
				if (m_doorController->m_doorDatas[i].m_isOpen) m_doorController->CloseDoor(int(i));
			m_doorController->SetBusy(true);
		}
		PlaySound("washing_machine", true);
		if (m_shaker) m_shaker->PlayAutoTween();
		Owner()->Tweener().PlayTween("tw_wash");
		if (m_text) m_text->Object().SetActive(true);
		ShowSecond(5);
	}

	void ShowSecond(int second) {
		m_countDown = second;
		m_timer = Timer(1);
		if (m_text) m_text->text = "0:0" + std::to_string(second);
	}

	void EndWash() {
		m_timer.reset();
		if (m_text) m_text->Object().SetActive(false);
		if (m_doorController) {
			m_doorController->OpenDoor(m_indexMainDoor);
			m_doorController->SetBusy(false);
		}
		if (GameController() && GameController()->m_particlePool)
			GameController()->m_particlePool->PlayParticle("WhiteBlink", Owner());
	}
};

COMPONENT(FblWashingMachine)

} // namespace Kestrane::Fablion
