#include "engine/classes.h"
#include "engine/log.h"
#include "engine/particles.h"
#include "engine/resources.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tween/tween_components.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderCottonCandyHole = "CottonCandyHole";

// Tips over while it is held over the machine's funnel.
class FblCottonCandyJar : public FblComponentActive, public IMoveColliderTrigger, public IEndDragListener {
	static constexpr const char *m_pourTween = "tw_pour", *m_donePourTween = "tw_done_pour";

public:
	int m_cottonCandyIndex = 1; // 1 to 26
	Ref<ParticleSystem> m_particle;

	void Authored(Fields& f) override { f("m_cottonCandyIndex", m_cottonCandyIndex), f("m_particle", m_particle); }
	void OnDragged(const ColliderTriggerData& data) override {
		if (data.place.starts_with(ColliderCottonCandyHole)) SetPour(true);
	}
	void OnExitPlace(const ColliderTriggerData& data) override {
		if (data.place.starts_with(ColliderCottonCandyHole)) SetPour(false);
	}
	void OnEndDrag() override { SetPour(false); }

private:
	void SetPour(bool on) {
		if (on == m_isPouring) return;
		if (on) PlaySound("detergent_pour");
		AnimatePouring(on);
	}
	void AnimatePouring(bool on) {
		m_isPouring = on;
		if (m_particle) m_particle->Stop();
		FblTween& tweener = Owner()->Tweener();
		tweener.StopTween(on ? m_donePourTween : m_pourTween);
		tweener.PlayOrGoOn(on ? m_pourTween : m_donePourTween, [jar = Ref(this)] {
			if (jar && jar->m_isPouring && jar->m_particle) jar->m_particle->Play();
		});
	}
	bool m_isPouring = false;
};

class FblCottonCandyStick : public FblComponentActive {
public:
	Ref<FblUnmoveColliderPart> m_spawnPlace;

	void Authored(Fields& f) override { f("m_spawnPlace", m_spawnPlace); }
	void OnStartGame() override { // the game may have been left while it spun
		if (SceneObject* parts = Owner()->Parts().Trans()) parts->SetLocalScale({1, 1, 1});
	}
	void EnableDrag(bool on) {
		if (auto* draggable = Owner()->GetFblComponent<FblDraggable>()) draggable->SetIsActive(on);
	}
};

// Sugar goes in, a stick is put up, and a tap spins the candy of that sugar around it.
class FblCottonCandyMachine : public FblComponentActive, public IPlaceColliderTrigger, public IUserInputTap {
	std::string m_cottonCandyPath; // below "Prefabs/Objects/"; the kind's letter follows
	Ref<FblTapArea> m_candyButton;
	Ref<ParticleSystem> m_dustParticle;
	std::vector<Gradient> m_particleGradients; // by kind
	Ref<TweenScale> m_tweenSpin;               // turns the stick
	int m_candyIndex = 0;                      // 0: no sugar yet
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_cottonCandyPath", m_cottonCandyPath), f("m_candyButton", m_candyButton), f("m_candyIndex", m_candyIndex);
		f("m_dustParticle", m_dustParticle), f("m_particleGradients", m_particleGradients);
		f("m_tweenSpin", m_tweenSpin);
	}
	void Saved(Fields& f) override { f("m_lastCandyIndex", m_candyIndex); }
	void OnLoaded() override {
		if (m_candyIndex < 0 || m_candyIndex > int(m_particleGradients.size())) m_candyIndex = 0;
		if (m_candyIndex > 0 && m_dustParticle)
			m_dustParticle->startColor = m_particleGradients[size_t(m_candyIndex) - 1];
	}

	void OnItemDragged(const ColliderTriggerData& data) override {
		auto* jar = m_isBusy ? nullptr : JarOver(data);
		if (!jar) return;
		m_candyIndex = jar->m_cottonCandyIndex;
		if (!m_dustParticle) return;
		if (jar->m_particle) m_dustParticle->startColor = jar->m_particle->startColor;
		m_dustParticle->Play();
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (!m_isBusy && JarOver(data) && m_dustParticle) m_dustParticle->Stop();
	}

	void OnTap(Collider2D& pressed) override {
		auto* stick = Stick();
		bool isReady = stick && stick->m_spawnPlace && !stick->m_spawnPlace->IsFblObjectChildFull();
		if (!IsOf(pressed, m_candyButton) || m_isBusy || !isReady || m_candyIndex == 0) return;
		m_isBusy = true;
		PlaySound("button");
		PlaySound("blender", true);
		stick->EnableDrag(false);
		if (m_dustParticle) m_dustParticle->Play();
		auto makeCandy = [machine = Ref(this), stick = Ref(stick)] {
			if (machine) machine->MakeCandy(stick);
		};
		if (!m_tweenSpin) return makeCandy();
		m_tweenSpin->m_tweenData.m_otherTarget = stick->Owner()->Parts().Trans();
		m_tweenSpin->Setup();
		Owner()->Tweener().PlayOrGoOn(m_tweenSpin->TweenId(), makeCandy);
	}

private:
	static FblCottonCandyJar* JarOver(const ColliderTriggerData& data) {
		bool isOver = data.place == ColliderCottonCandyHole && data.IsMover(ObjectType::CottonCandyJar);
		return isOver ? data.mover.GetFblComponent<FblCottonCandyJar>() : nullptr;
	}
	FblCottonCandyStick* Stick() const {
		for (FblObject* held : Owner()->Parenting().Childs())
			if (auto* stick = held ? held->GetFblComponent<FblCottonCandyStick>() : nullptr) return stick;
		return nullptr;
	}

	void MakeCandy(Ref<FblCottonCandyStick> stick) {
		SceneObject* candy =
			LoadTemplate(Constants::ResourceObjects + m_cottonCandyPath + char('A' + m_candyIndex - 1));
		if (stick && candy)
			GameController()->m_runtimeObjectCreator->CreatePendingFblObject(
				candy, stick->m_spawnPlace, {}, "", true, false, [](FblObject* created) {
					if (created) LogInfo("new candy name : " + created->Object().name);
					if (created && created->Bottom())
						created->RootTransform().SetLocalPos(
							{0, std::fabs(created->Bottom()->NormalizedBottomPos().y)});
				});
		if (m_dustParticle) m_dustParticle->Stop();
		if (stick) stick->EnableDrag(true);
		StopSound("blender", true);
		m_isBusy = false;
	}
};

COMPONENT(FblCottonCandyJar)
COMPONENT(FblCottonCandyStick)
COMPONENT(FblCottonCandyMachine)

} // namespace Kestrane::Fablion
