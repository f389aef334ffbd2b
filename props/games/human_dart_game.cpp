#include "engine/classes.h"
#include "engine/random.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"
#include "tween/tween_components.h"

namespace Kestrane::Fablion {

// The dunk tank: a tap throws at the target. Who sits above the water falls in sooner or later, and floats there until
// somebody helps them out.
class FblHumanDartGame : public FblComponentActive,
						 public IUpdateableComponent,
						 public IPlaceColliderTrigger,
						 public IUserInputTap {
	static constexpr float m_defaultChance = 20, m_chanceIncrement = 10; // percent
	Ref<SceneObject> m_sittingArea;                                      // the chair
	Ref<SceneObject> m_waterAnimationParent, m_splashArea;               // the water's pictures; its surface
	Color m_splashColor;
	std::vector<Ref<SceneObject>> m_waterParts;
	int m_waterIndexActive = 0;
	float m_ctr = 0; // until the next of them
	float m_currentChance = m_defaultChance;
	bool m_isDropping = false; // the chair is down
	bool m_isHit = false;      // the target still swings
	bool m_isOpen = false;     // the trap door is
	float m_lastSeatHeight = 0;

public:
	void Authored(Fields& f) override {
		f("m_sittingArea", m_sittingArea), f("m_waterAnimationParent", m_waterAnimationParent);
		f("m_splashArea", m_splashArea), f("m_splashColor", m_splashColor);
	}
	void Saved(Fields& f) override { f.Flag("m_dropState", m_isDropping); }

	void InitComponent() override {
		if (m_waterAnimationParent) m_waterParts = m_waterAnimationParent->Children();
		m_waterIndexActive = RandomInt(0, int(m_waterParts.size()));
		for (int i = 0; i < int(m_waterParts.size()); i++) m_waterParts[i]->SetActive(i == m_waterIndexActive);
	}
	void OnStartGame() override {
		m_isOpen = m_isDropping = m_isDropping && Sitter();
		if (m_isDropping) ShowDropped();
	}

	void OnTap(Collider2D&) override {
		if (m_isDropping || m_isHit || m_isOpen) return;
		PlaySound("punch");
		PlaySound("open_slide_door", true);
		m_isHit = true;
		Owner()->Tweener().PlayOrGoOn("tw_hit", [this] { m_isHit = false; });
		if (!Sitter()) return;
		if (m_currentChance > RandomFloat(0, 100)) DropCharacter();
		else m_currentChance += m_chanceIncrement;
	}
	void UpdateComponent(float dt) override {
		SplashCheck();
		AnimateWater(dt);
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (data.mover.GetFblComponent<FblCharacter>()) m_currentChance = m_defaultChance;
	}
	void OnRemoveItem(const ColliderTriggerData&) override {
		if (!m_isDropping || Sitter()) return; // a ball was thrown at the target
		m_isDropping = false;                  // first: a stopped fall would go on to float
		Owner()->Tweener().StopTween("tw_chairDrop");
		Owner()->Tweener().StopTween("tw_chairFloat");
		Owner()->Tweener().PlayOrGoOn("tw_refresh", [this] { m_isOpen = false; });
	}

private:
	FblCharacter* Sitter() const { return Object().GetBelow<FblCharacter>(); }

	void DropCharacter() {
		m_currentChance = m_defaultChance;
		PlaySound("open_wooden_door", true);
		m_isDropping = m_isOpen = true;
		TellDropped();
		m_lastSeatHeight = SeatHeight();
		Owner()->Tweener().PlayTween("tw_drop");
		Owner()->Tweener().PlayOrGoOn("tw_chairDrop", [this] { Float(); });
	}
	void TellDropped() { BroadcastEvent(BaseSenderEv("ev_dropped")); } // balls don't dunk who is in the water
	void Float() {
		if (m_isDropping) Owner()->Tweener().PlayTween("tw_chairFloat");
	}
	void ShowDropped() {
		TellDropped();
		Owner()->Tweener().ShowEnd("tw_drop");
		Owner()->Tweener().ShowEnd("tw_chairDrop");
		m_lastSeatHeight = SeatHeight();
		Float();
	}

	float SeatHeight() const { return m_sittingArea ? m_sittingArea->LocalPosition().y : 0; }
	void SplashCheck() {
		if (!m_isDropping || !m_splashArea) return;
		float surface = m_splashArea->LocalPosition().y;
		if (SeatHeight() < surface && m_lastSeatHeight >= surface) {
			GameController()->m_particlePool->PlayParticle("WaterSplash", {}, m_splashColor, m_splashArea, true);
			PlaySound("water_splash", true);
		}
		m_lastSeatHeight = SeatHeight();
	}
	void AnimateWater(float dt) {
		if (m_waterParts.empty() || (m_ctr -= dt) > 0) return;
		m_ctr = RandomFloat(0.5f, 0.8f);
		m_waterParts[m_waterIndexActive]->SetActive(false);
		m_waterIndexActive = (m_waterIndexActive + 1) % int(m_waterParts.size());
		m_waterParts[m_waterIndexActive]->SetActive(true);
	}
};

COMPONENT(FblHumanDartGame)

} // namespace Kestrane::Fablion
