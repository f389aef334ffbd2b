#include "engine/classes.h"
#include "props/puzzles/gem_slot.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/hand/draggable.h"

namespace Kestrane::Fablion {

// Hides somebody until an event lets them appear. Then they are like everybody else.
class FblUnicornSpawn : public FblComponentActive {
	Ref<FblGemSlot> m_gemSlot; // complete already: out at once
	std::vector<BaseReceiverEv> m_eventReciever;
	Ref<SceneObject> m_spawnParent;
	Ref<FblSurfacePart> m_dropSurface;
	std::string m_tween;
	std::vector<SfxData> m_onAppearSfx;
	Ref<FblObject> m_objectInside;

public:
	void Authored(Fields& f) override {
		f("m_gemSlot", m_gemSlot), f("m_eventReciever", m_eventReciever), f("m_spawnParent", m_spawnParent);
		f("m_dropSurface", m_dropSurface), f("m_tween", m_tween), f("m_onAppearSfx", m_onAppearSfx);
	}
	void OnStartGame() override {
		if (!m_spawnParent) m_spawnParent = &Object();
		for (FblObject* held : Owner()->Parenting().Childs())
			if (!m_objectInside && held && held->Object().IsBelow(*m_spawnParent)) m_objectInside = held;
		m_spawnParent->SetActive(false);
		if (m_gemSlot) m_gemSlot->FindGems();
		if (m_objectInside && m_gemSlot && m_gemSlot->CheckAllSlotFilled()) Release();
	}
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!FirstMatch(m_eventReciever, ev, scope)) return false;
		if (m_objectInside && !Owner()->Tweener().IsTweenPlaying(m_tween)) AnimateSpawn();
		return true;
	}

private:
	void AnimateSpawn() {
		PlaySounds(m_onAppearSfx);
		PreventDrag(true);
		Start(DelayVisible());
		Owner()->Tweener().PlayOrGoOn(m_tween, [this] { Release(); });
	}
	Routine DelayVisible() {
		co_await Seconds(0.1f);
		m_spawnParent->SetActive(true);
	}
	void Release() {
		m_spawnParent->SetActive(true);
		if (!m_objectInside) return;
		PreventDrag(false);
		Ref<FblObject> released = std::exchange(m_objectInside, nullptr);
		if (m_dropSurface)
			GameController()->GetGravityController().ForceAddToSurface(*released, *m_dropSurface, 0, false);
	}
	void PreventDrag(bool value) {
		if (auto* draggable = m_objectInside->GetFblComponent<FblDraggable>()) draggable->SetIsActive(!value);
	}
};

COMPONENT(FblUnicornSpawn)

} // namespace Kestrane::Fablion
