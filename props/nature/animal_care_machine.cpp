#include "engine/classes.h"
#include "framework/timer.h"
#include "props/nature/animal.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

class FblAnimalCareMachine;

// Its table tells the machine who lies there.
class FblAnimalCareMachineSurface : public FblComponentBase,
									public ISurfaceColliderTrigger,
									public IOtherStartDragListener {
public:
	Ref<FblAnimalCareMachine> m_animalCareMachine;

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override;
	void OnOtherObjectDrag(FblObject& dragged) override;
};

// Massages, trims or brushes the animal on its table. The movements are the object's own answers to the button's event;
// the last of them sends the event that ends the treatment.
class FblAnimalCareMachine : public FblComponentActive, public IUserInputTap, public IUpdateableComponent {
	static constexpr float m_lightInterval = 0.6f;
	struct Treatment {
		const char *button, *event, *sound;
		std::vector<float> at; // seconds
	};

	Ref<FblAnimalCareMachineSurface> m_surface;
	Ref<SceneObject> m_light; // over an animal
	std::vector<Ref<SceneObject>> m_indicator;
	BaseReceiverEv m_done;
	Ref<FblObject> m_activeAnimal;
	bool m_isAnimating = false;
	std::optional<Timer> m_heartTimer, m_particleTimer, m_lightTimer;

public:
	void Authored(Fields& f) override {
		f("m_surface", m_surface), f("m_light", m_light), f("m_indicator", m_indicator), f("m_done", m_done);
	}

	void InitComponent() override {
		if (m_surface) m_surface->m_animalCareMachine = this;
		SetAnimal(nullptr);
	}
	void AfterInitComponent() override {
		Owner()->Parenting().Loop([this](FblObject& held) {
			if (held.GetFblComponent<FblAnimal>()) SetAnimal(&held);
		});
	}

	FblObject* CurrentAnimal() const { return m_activeAnimal; }
	void SetAnimal(FblObject* animal) {
		m_activeAnimal = animal;
		if (m_light) m_light->SetActive(animal);
		if (!animal || !m_isAnimating) Invite(animal);
	}

	void OnTap(Collider2D& pressed) override {
		static const Treatment treatments[] = {{"ButtonMassage", "ev_massage", "petting_pet", {0.2f, 1.2f, 2.2f}},
			{"ButtonCut", "ev_cut", "scissors", {0.2f, 0.7f, 1.2f, 1.7f}},
			{"ButtonBrush", "ev_brush", "comb", {0.2f, 1.2f, 2.2f}}};
		auto chosen = std::ranges::find(treatments, pressed.Object().name, &Treatment::button);
		if (m_isAnimating || chosen == std::end(treatments)) return;
		PlayMachineAnim();
		BroadcastEvent(BaseSenderEv(chosen->event));
		PlaySound("button");
		for (float delay : chosen->at) PlaySounds({{chosen->sound, false, delay, ""}}, true);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!m_done.Matches(ev, scope)) return false;
		m_isAnimating = false;
		Invite(m_activeAnimal);
		return true;
	}

	void UpdateComponent(float dt) override {
		if (HasRunOut(m_heartTimer, dt)) PlayOnAnimal("HeartBlink");
		if (HasRunOut(m_particleTimer, dt)) PlayOnAnimal("HairEffect"), PlayOnAnimal("SmokeHairEffect");
		if (!HasRunOut(m_lightTimer, dt)) return;
		m_lightTimer.emplace(m_lightInterval);
		SetIndicators(!m_indicator.empty() && m_indicator[0] && !m_indicator[0]->IsSelfActive());
	}

private:
	void PlayMachineAnim() {
		m_heartTimer.emplace(2.0f);
		m_particleTimer.emplace(0.2f);
		Invite(false);
		m_isAnimating = true;
	}

	void Invite(bool isInviting) {
		SetIndicators(isInviting);
		if (isInviting) m_lightTimer.emplace(m_lightInterval);
		else m_lightTimer.reset();
	}
	void SetIndicators(bool isShown) {
		for (SceneObject* light : m_indicator)
			if (light) light->SetActive(isShown);
	}

	static bool HasRunOut(std::optional<Timer>& timer, float dt) {
		if (!timer || timer->UpdateTimer(dt)) return false;
		timer.reset();
		return true;
	}
	void PlayOnAnimal(const char* particle) {
		if (m_activeAnimal) GameController()->m_particlePool->PlayParticle(particle, m_activeAnimal);
	}
};

void FblAnimalCareMachineSurface::OnObjectLanded(IGravityable& landed) {
	if (m_animalCareMachine && landed.Owner()->GetFblComponent<FblAnimal>())
		m_animalCareMachine->SetAnimal(landed.Owner());
}
void FblAnimalCareMachineSurface::OnOtherObjectDrag(FblObject& dragged) {
	if (m_animalCareMachine && m_animalCareMachine->CurrentAnimal() == &dragged)
		m_animalCareMachine->SetAnimal(nullptr);
}

COMPONENT(FblAnimalCareMachineSurface)
COMPONENT(FblAnimalCareMachine)

} // namespace Kestrane::Fablion
