#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A slide with a mat, which glides down with its rider and comes back up when they are taken off.
class FblSlide : public FblComponentActive, public IPlaceColliderTrigger, public IOtherStartDragListener {
	static constexpr float m_time = 1;
	Ref<FblPlaceColliderPart> m_chairPart; // the mat
	Vector2 m_moverTarget, m_chairInitialPos;
	Ref<FblObject> m_stickedObj;
	RoutineHandle m_glide;

public:
	void Authored(Fields& f) override { f("m_chairPart", m_chairPart), f("m_moverTarget", m_moverTarget); }
	void InitComponent() override {
		if (m_chairPart) m_chairInitialPos = m_chairPart->Object().LocalPosition().XY();
	}

	// Whoever was left on it has slid down.
	void OnStartGame() override {
		Owner()->Parenting().Loop([this](FblObject& rider) { m_stickedObj = &rider; });
		if (m_stickedObj) PutSeat(m_moverTarget);
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		PlaySounds({{"slide", false, 0.2f, ""}}, true);
		m_stickedObj = &data.mover;
		Restart(m_glide, SlideDown());
	}
	void OnRemoveItem(const ColliderTriggerData& data) override { // taken off, or making room for the next one
		if (&data.mover != m_stickedObj) return;
		m_glide.Stop();
		PutSeat(m_chairInitialPos);
	}
	void OnOtherObjectDrag(FblObject& dragged) override {
		if (&dragged != m_stickedObj) return;
		m_stickedObj = nullptr;
		if (auto* character = dragged.GetFblComponent<FblCharacter>())
			character->CharacterController().SitToStandPose();
	}

private:
	Routine SlideDown() {
		Vector2 from = m_chairPart->Object().LocalPosition().XY();
		auto move = [this](Vector2 at) { PutSeat(at); };
		co_await Glide(from, m_moverTarget, m_time, move, Easing::InOutQuad);
		if (m_stickedObj) ClearSeat(*Owner(), *m_stickedObj); // perhaps the last one stands there
	}
	void PutSeat(Vector2 at) {
		SceneObject& seat = m_chairPart->Object();
		m_chairPart->GetCollider2D()->offset += seat.LocalPosition().XY() - at; // the next one gets on at the top
		seat.SetLocalPosition(at);
	}
};

COMPONENT(FblSlide)

} // namespace Kestrane::Fablion
