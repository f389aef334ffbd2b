#include "app/tlmrw_fbl_system.h"
#include "engine/classes.h"
#include "engine/interface.h"
#include "framework/scene_starter.h"

namespace Tollmarrow::FablionWorld {

// Makes room on the title for the strip with other games, when there is one.
class MainScreenController : public Component, public Kestrane::ISceneController {
public:
	std::vector<Ref<RectTransform>> m_bottomObjectLists; // what lies along the lower edge
	float m_elevationY = 70;

	void Authored(Fields& f) override {
		f("m_bottomObjectLists", m_bottomObjectLists), f("m_elevationY", m_elevationY);
	}

	void InitSceneController(Kestrane::ISceneStarter& starter) override {
		if (!starter.Engine()->GetSystem<Fablion::TlmrwFblSystem>()->BannerCrossPromoIsActive()) return;
		for (auto& rect : m_bottomObjectLists)
			if (rect) rect->SetAnchoredPosition(rect->AnchoredPosition() + Vector2(0, m_elevationY));
	}
};
COMPONENT(MainScreenController)

} // namespace Tollmarrow::FablionWorld
