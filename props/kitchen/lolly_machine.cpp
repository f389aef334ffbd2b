#include "engine/classes.h"
#include "engine/draw.h"
#include "props/kitchen/ice_cream_cone.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

class ZorurIceCreamFlavor : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_flavorID", m_flavorID); }
	std::string m_flavorID; // "mint"
};

// Swallows a flavour and looks like it from then on. The button puts some of it on the cone that stands there.
class ZorurIceCreamMachine : public FblComponentActive,
							 public IPlaceColliderTrigger,
							 public IObjFallIntoSurfaceChecker,
							 public IObjStickIntoPlaceColChecker,
							 public IUserInputTap {
	struct ZorurIceCreamFlavorData {
		std::string m_flavorID, m_iceCreamPrefabPath; // below "Prefabs/Objects/"
		SpritePtr m_machineSprite, m_creamSprite;
		void List(Fields& f) {
			f("m_flavorID", m_flavorID), f("m_iceCreamPrefabPath", m_iceCreamPrefabPath);
			f("m_machineSprite", m_machineSprite), f("m_creamSprite", m_creamSprite);
		}
	};
	std::vector<ZorurIceCreamFlavorData> m_iceCreamSettings;
	Ref<SpriteRenderer> m_machineRenderer, m_flavorRenderer;
	Ref<FblTapArea> m_iceCreamButton;
	int m_currentIceCreamFlavor = 0;

public:
	void Authored(Fields& f) override {
		f("m_iceCreamSettings", m_iceCreamSettings), f("m_machineRenderer", m_machineRenderer);
		f("m_flavorRenderer", m_flavorRenderer), f("m_iceCreamButton", m_iceCreamButton);
	}
	void Saved(Fields& f) override { f("m_currentIceCreamFlavor", m_currentIceCreamFlavor); }
	void OnLoaded() override { ChangeFlavor(m_currentIceCreamFlavor); }
	void OnStartGame() override { Owner()->Tweener().PlayTween("tw_reset"); }

	bool IsValidFallingObj(FblObject& obj) override { return obj.GetFblComponent<FblIceCreamCone>(); }
	bool IsValidStickingObj(FblObject& obj) override { // a cone only over its stand
		return obj.GetFblComponent<ZorurIceCreamFlavor>() || IsValidFallingObj(obj);
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* flavor = data.mover.GetFblComponent<ZorurIceCreamFlavor>();
		auto* slot = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!flavor || !slot || !data.place.starts_with("IceCreamFlavorPlace")) return;
		auto found = std::ranges::find(m_iceCreamSettings, flavor->m_flavorID, &ZorurIceCreamFlavorData::m_flavorID);
		int index = found == m_iceCreamSettings.end() ? 0 : int(found - m_iceCreamSettings.begin());
		GameController()->GetDestructionController().StickAndDestroy(
			*data.collidedPart1, *slot, [machine = Ref(this), index] {
				if (!machine) return;
				machine->ChangeFlavor(index);
				PuffAt(*machine->Owner());
			});
	}
	void OnTap(Collider2D& pressed) override {
		auto* cone = IsOf(pressed, m_iceCreamButton) ? FirstOn<FblIceCreamCone>(*Owner()) : nullptr;
		if (cone && !m_iceCreamSettings.empty())
			AddIceCream(*cone, m_iceCreamSettings[size_t(m_currentIceCreamFlavor)].m_iceCreamPrefabPath, {0, 0.4f});
	}

private:
	void ChangeFlavor(int index) {
		bool isKnown = index >= 0 && index < int(m_iceCreamSettings.size());
		m_currentIceCreamFlavor = isKnown ? index : 0;
		if (!isKnown) return; // of another version: it looks as it was authored
		auto& flavor = m_iceCreamSettings[size_t(index)];
		if (m_machineRenderer) m_machineRenderer->sprite = flavor.m_machineSprite;
		if (m_flavorRenderer) m_flavorRenderer->sprite = flavor.m_creamSprite;
	}
};

COMPONENT(ZorurIceCreamFlavor)
COMPONENT(ZorurIceCreamMachine)

} // namespace Kestrane::Fablion
