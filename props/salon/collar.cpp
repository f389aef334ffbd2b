#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A ring as long as it lies about. On a neck, its back half is out of sight.
class FblCollar : public FblComponentActive, public IMoveColliderTrigger {
	static constexpr const char* m_neck = "ScarfPlace";
	Ref<SpriteRenderer> m_renderer;
	SpritePtr m_wornSprite, m_ring;

public:
	void Authored(Fields& f) override { f("m_renderer", m_renderer), f("m_wornSprite", m_wornSprite); }

	void InitComponent() override {
		if (m_renderer) m_ring = m_renderer->sprite;
	}
	void OnStartGame() override { Show(Object().Parent()->name == m_neck); }
	void OnPlaceSubmit(const ColliderTriggerData& contact) override { Show(contact.place == m_neck); }
	void OnExitPlace(const ColliderTriggerData&) override { Show(false); }

private:
	void Show(bool isWorn) {
		if (m_renderer) m_renderer->sprite = isWorn ? m_wornSprite : m_ring;
	}
};

COMPONENT(FblCollar)

} // namespace Kestrane::Fablion
