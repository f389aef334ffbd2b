#include "engine/classes.h"
#include "engine/particles.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A wand that blows bubbles as long as no cap is on it. Waved about, it leaves a trail of them.
class FblBubbleToys : public FblComponentActive,
					  public IPlaceColliderTrigger,
					  public IUpdateableComponent,
					  public IOnEnterCharPanel,
					  public IOnExitCharPanel {
	Ref<ParticleSystem> m_bubble;
	FloatRange m_defaultStartSize;
	std::vector<Ref<FblObject>> m_cover; // what lies over the opening
	int m_particleCount = 0;
	std::optional<Vector2> m_lastPos;

public:
	void Authored(Fields& f) override { f("m_bubble", m_bubble); }

	void AfterInitComponent() override {
		SceneObject* parts = Owner()->Parts().Trans();
		SceneObject* opening = parts ? parts->FindChild("BubblePlace") : nullptr;
		if (!m_bubble || !opening) return;
		m_defaultStartSize = m_bubble->startSize;
		for (auto& child : opening->Children())
			if (auto* cap = child->Get<FblObject>()) m_cover.push_back(cap);
		SetBubble(!Object().GetAbove<CharacterPanelUI>());
	}

	void UpdateComponent(float dt) override {
		if (!m_bubble) return;
		float size = std::fabs(std::min(m_bubble->Object().Scale().x, 1.0f)); // a small wand blows small bubbles
		m_bubble->startSize = {m_defaultStartSize.min * size, m_defaultStartSize.max * size};
		Sweep(dt);
		if (m_bubble->Count() > m_particleCount) PlaySound("sponge_bubble", true);
		m_particleCount = m_bubble->Count();
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (std::ranges::find(m_cover, &data.mover, &Ref<FblObject>::Get) == m_cover.end())
			m_cover.push_back(&data.mover);
		SetBubble(true);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		std::erase_if(m_cover, [&](auto& cap) { return !cap || cap == &data.mover; });
		SetBubble(true);
	}
	void OnEnterCharPanel() override { SetBubble(false); }
	void OnExitCharPanel() override { SetBubble(true); }

private:
	void SetBubble(bool isAllowed) { SetPlaying({m_bubble}, isAllowed && m_cover.empty()); }

	// The bubbles go along with the hand. A leap to another place isn't a wave of it.
	void Sweep(float dt) {
		Vector2 pos = Owner()->RootTransform().Pos();
		float way = m_lastPos ? pos.x - m_lastPos->x : 0;
		m_lastPos = pos;
		m_bubble->emitterVelocity = {dt > 0 && std::fabs(way) <= 10 ? way / dt : 0, 0};
	}
};

COMPONENT(FblBubbleToys)

} // namespace Kestrane::Fablion
