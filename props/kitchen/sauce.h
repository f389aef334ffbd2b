#pragma once

#include "engine/draw.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

struct KetchupSauceData {
	std::string m_name; // as the bottle's
	SpritePtr m_sprite;
	void List(Fields& f) { f("m_name", m_name), f("m_sprite", m_sprite); }
};

// Shows the sauce of the bottle that was last carried over it.
class FblSauceKetchupReceiver : public FblComponentActive, public IPlaceColliderTrigger {
public:
	void Authored(Fields& f) override;
	void OnItemDragged(const ColliderTriggerData& data) override;
	void Saved(Fields& f) override { f("m_selectedSauce", m_selectedSauce); }
	void OnLoaded() override;

private:
	Ref<SpriteRenderer> m_ketchupSauceSprite;
	std::vector<KetchupSauceData> m_ketchupSauceData;
	int m_selectedSauce = -1; // none
};

} // namespace Kestrane::Fablion
