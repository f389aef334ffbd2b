#include "engine/classes.h"
#include "engine/particles.h"
#include "engine/resources.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Foams and is heard for as long as it's held to a mouth. What else scrubs derives from it.
class FblToothbrush : public FblComponentActive, public IUpdateableComponent, public IMoveColliderTrigger {
	struct Scrubbed {
		Ref<FblUnmoveColliderPart> place;
		Ref<ParticleSystem> foam; // none without its template
	};
	std::vector<Scrubbed> m_scrubbed;

protected:
	std::string m_bubblePath;          // the foam's template
	Ref<SceneObject> m_bubblePosition; // the brush head, from where the foam comes
	std::optional<Timer> m_sfxTimer;   // until it's heard again

	virtual bool ColliderCheck(const ColliderTriggerData& contact) {
		return contact.place == Constants::ColliderPlaceMouthEatName;
	}
	virtual void PlaySfx() { PlaySound("brush"); }
	virtual void SetTimer() { m_sfxTimer.emplace(0.5f); }

public:
	void Authored(Fields& f) override { f("m_bubblePath", m_bubblePath), f("m_bubblePosition", m_bubblePosition); }

	void OnDragged(const ColliderTriggerData& contact) override {
		if (!ColliderCheck(contact)) return;
		m_scrubbed.push_back({contact.collidedPart2, AddCloneBubbles(contact.collidedPart2->Object())});
		m_sfxTimer.emplace(0.01f);
	}
	void OnExitPlace(const ColliderTriggerData& contact) override {
		for (auto& scrubbed : m_scrubbed)
			if (scrubbed.place == contact.collidedPart2 && scrubbed.foam) scrubbed.foam->Stop();
		std::erase_if(m_scrubbed, [&](auto& scrubbed) { return scrubbed.place == contact.collidedPart2; });
	}

	void UpdateComponent(float dt) override {
		if (!m_bubblePosition || m_scrubbed.empty()) return;
		if (m_sfxTimer && !m_sfxTimer->UpdateTimer(dt)) {
			PlaySfx();
			SetTimer();
		}
		for (auto& scrubbed : m_scrubbed)
			if (scrubbed.foam) scrubbed.foam->Object().SetPosition(m_bubblePosition->Position());
	}

private:
	// It removes itself when its last bubble has burst.
	ParticleSystem* AddCloneBubbles(SceneObject& place) {
		SceneObject* foam = m_bubblePath.empty() ? nullptr : LoadTemplate(m_bubblePath);
		if (!foam || !foam->Get<ParticleSystem>()) return nullptr;
		auto* creator = GameController()->m_runtimeObjectCreator.Get();
		SceneObject& clone = creator->CloneObject(*foam, &place, "Bubble_clone", 0, true);
		clone.Add<FblParticleStopper>().OnStopTrigger = [creator = Ref(creator)](SceneObject& ended) {
			if (creator) creator->DestroyObject(ended, true);
		};
		clone.Get<ParticleSystem>()->Play();
		return clone.Get<ParticleSystem>();
	}
};

// Foams on whoever is washed with it.
class FblBathSponge : public FblToothbrush {
	bool ColliderCheck(const ColliderTriggerData& contact) override {
		return contact.place == "Body" || contact.place == "FurPlace";
	}
	void PlaySfx() override { PlaySound("sponge_bubble"); }
	void SetTimer() override { m_sfxTimer.emplace(0.1f); }
};

// Dusts a face in the same way, from a brush or out of its box.
class FblPowder : public FblToothbrush {
public:
	FblPowder() { m_bubblePath = "Prefabs/Particles/SugarDust"; }
	void InitComponent() override {
		if (!m_bubblePosition) m_bubblePosition = Owner()->Object().FindChild("Bottom");
	}
};

COMPONENT(FblToothbrush)
COMPONENT(FblBathSponge)
COMPONENT(FblPowder)

} // namespace Kestrane::Fablion
