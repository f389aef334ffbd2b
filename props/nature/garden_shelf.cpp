#include "engine/classes.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// A tall shelf behind a window: arrows scroll it by a row. Only what is in view takes things.
class FblGardenShelf : public FblComponentActive, public IUnmoveColliderDisabler {
	static constexpr float m_scrollDuration = 0.4f;
	std::vector<BaseReceiverEv> m_eventReceiver;    // events that end in "_up" or "_down"
	std::vector<Ref<SceneObject>> m_transColliders; // the rows' places and surfaces
	Ref<SceneObject> m_content;
	float m_yBetween = 1; // rows
	int m_currentIndex = 0;
	RoutineHandle m_moveCoroutine;

public:
	void Authored(Fields& f) override {
		f("m_eventReceiver", m_eventReceiver), f("m_transColliders", m_transColliders), f("m_content", m_content);
		f("m_yBetween", m_yBetween);
	}
	void AfterInitComponent() override { // a save knows better
		if (m_content) m_currentIndex = int(std::nearbyint(m_content->LocalPosition().y / m_yBetween));
	}
	void Saved(Fields& f) override { f("m_currentIndex", m_currentIndex); }
	void OnStartGame() override {
		if (!m_content || m_transColliders.empty()) return;
		m_currentIndex = std::clamp(m_currentIndex, 0, int(m_transColliders.size()) - 1);
		MoveTo(float(m_currentIndex));
		ShowRows(m_currentIndex);
		SetRows(true);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!m_content || m_moveCoroutine.IsRunning() || !FirstMatch(m_eventReceiver, ev, scope)) return false;
		int way = ev.m_eventId.ends_with("_up") ? -1 : ev.m_eventId.ends_with("_down") ? 1 : 0;
		int next = m_currentIndex + way;
		if (way == 0 || next < 0 || next >= int(m_transColliders.size())) return false;
		PlaySound("handle_move", true);
		m_moveCoroutine = Start(MoveShelf(std::exchange(m_currentIndex, next)));
		return false;
	}

private:
	Routine MoveShelf(int previous) {
		SetRows(false);
		ShowRows(previous);
		co_await Glide(float(previous), float(m_currentIndex), m_scrollDuration, [this](float row) { MoveTo(row); });
		ShowRows(m_currentIndex);
		SetRows(true);
	}
	// The frame hides a row beside the window, not those further away.
	void ShowRows(int previous) {
		for (int i = 0; i < int(m_transColliders.size()); i++)
			if (m_transColliders[i]) m_transColliders[i]->SetActive(i == m_currentIndex || i == previous);
	}
	void MoveTo(float row) { m_content->SetLocalPosition({m_content->LocalPosition().x, row * m_yBetween}); }

	// All are blocked; then the row in view, and whatever stands on the shelf, is free again.
	void SetRows(bool isAtRest) {
		BlockPlaces(*Owner(), *this, true);
		BlockHeldPlaces(*Owner(), *this, !isAtRest);
		for (auto* collider : Object().GetAllBelow<FblUnmoveCollider>())
			if (isAtRest && collider->Owner() == Owner() && &collider->Object() == m_transColliders[m_currentIndex])
				collider->RemoveDisabler(*this);
	}
};

COMPONENT(FblGardenShelf)

} // namespace Kestrane::Fablion
