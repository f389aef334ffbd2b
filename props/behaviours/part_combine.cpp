#include "engine/classes.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

class IPartCombinedListener : public virtual IComponent {
public:
	virtual void OnCombined() = 0;
};

static void SetTouchable(FblObject& object, bool isTouchable) {
	if (object.Parts().TapArea()) object.Parts().TapArea()->SetEnabled(isTouchable);
}

// Counts the parts that are stuck onto its object. When all are in, the object is whole: it can be touched, and says
// so.
class FblPartCombine : public FblComponentActive {
	std::string m_combinedSfx = "toy_sound_magical";
	int m_totalPart = 0;
	std::vector<BaseReceiverEv> m_onStickPart;
	int m_totalStick = 0;

public:
	void Authored(Fields& f) override {
		f("m_combinedSfx", m_combinedSfx), f("m_totalPart", m_totalPart), f("m_onStickPart", m_onStickPart);
	}

	void InitComponent() override { SetTouchable(*Owner(), false); }

	void OnStartGame() override;

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!FirstMatch(m_onStickPart, ev, scope)) return false;
		if (++m_totalStick != m_totalPart) return true;
		PuffAt(*Owner());
		Combined(true);
		return true;
	}

private:
	void Combined(bool playSfx) {
		for (auto* listener : Owner()->ComponentSystem().GetComponents<IPartCombinedListener>()) listener->OnCombined();
		if (playSfx) PlaySound(m_combinedSfx);
		BroadcastEvent(BaseSenderEv("ev_part_combined"));
		SetTouchable(*Owner(), true);
	}
};

// A part that can't be touched any more once it sits.
class FblPartCombinePart : public FblComponentActive, public IMoveColliderTrigger {
public:
	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		if (data.placeOwner.GetFblComponent<FblPartCombine>()) OnStick();
	}
	void OnStick() { SetTouchable(*Owner(), false); }
};

// Parts that sit already at the start make the object whole without a word.
void FblPartCombine::OnStartGame() {
	m_totalStick = 0;
	Owner()->Parenting().Loop([&](FblObject& child) {
		auto* part = child.GetFblComponent<FblPartCombinePart>();
		if (!part) return;
		part->OnStick();
		m_totalStick++;
	});
	if (m_totalStick == m_totalPart) Combined(false);
}

// Shows the look of the finished object in place of its parts.
class FblPartCombinedShowInnerSprite : public FblComponentActive, public IPartCombinedListener {
	std::vector<Ref<SpriteRenderer>> m_allSprites;

public:
	void Authored(Fields& f) override { f("m_allSprites", m_allSprites); }
	void AfterInitComponent() override { Show(false); }
	void OnCombined() override {
		Show(true);
		Owner()->Parenting().Loop([](FblObject& child) {
			if (auto* part = child.GetFblComponent<FblPartCombinePart>()) part->Object().SetActive(false);
		});
	}

private:
	void Show(bool isShown) {
		for (SpriteRenderer* sprite : m_allSprites)
			if (sprite) sprite->Object().SetActive(isShown);
	}
};

COMPONENT(FblPartCombine)
COMPONENT(FblPartCombinePart)
COMPONENT(FblPartCombinedShowInnerSprite)

} // namespace Kestrane::Fablion
