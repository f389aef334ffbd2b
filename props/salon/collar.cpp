#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

// A ring as long as it lies about. On a neck, its back half is out of sight.
class FblCollar : public FblComponentActive, public IMoveColliderTrigger, public IMoveColliderChecker {
	static constexpr const char* m_neck = "ScarfPlace";
	Ref<SpriteRenderer> m_renderer;
	SpritePtr m_wornSprite, m_ring;
	bool m_isHeldByPeople = false; // a lead: only others wear it

public:
	void Authored(Fields& f) override {
		f("m_renderer", m_renderer), f("m_wornSprite", m_wornSprite);
		f("m_isHeldByPeople", m_isHeldByPeople);
	}

	void InitComponent() override {
		if (m_renderer) m_ring = m_renderer->sprite;
	}
	void OnStartGame() override { Show(Object().Parent()->name == m_neck); }
	void OnPlaceSubmit(const ColliderTriggerData& contact) override { Show(contact.place == m_neck); }
	void OnExitPlace(const ColliderTriggerData&) override { Show(false); }
	bool IsValidToCollide(FblPlaceColliderPart& place) override {
		return !m_isHeldByPeople || place.Object().name != m_neck || !place.OwnerObject()->GetFblComponent<IPerson>();
	}

private:
	void Show(bool isWorn) {
		if (m_renderer) m_renderer->sprite = isWorn ? m_wornSprite : m_ring;
	}
};

COMPONENT(FblCollar)

} // namespace Kestrane::Fablion
