#include "app/tlmrw_fbl_system.h"
#include "engine/classes.h"
#include "engine/interface.h"
#include "framework/scene_starter.h"

namespace Tollmarrow::FablionWorld {

// Makes room on the title for the strip with other games, when there is one, and fits a background to the screen.
class MainScreenController : public Component, public Kestrane::ISceneController {
public:
	Ref<RectTransform> m_main, m_bg; // the screen and its background; none: that covers it by itself
	std::vector<Ref<RectTransform>> m_bottomObjectLists; // what lies along the lower edge
	float m_elevationY = 70;

	void Authored(Fields& f) override {
		f("m_main", m_main), f("m_bg", m_bg);
		f("m_bottomObjectLists", m_bottomObjectLists), f("m_elevationY", m_elevationY);
	}

	void InitSceneController(Kestrane::ISceneStarter& starter) override {
		if (!starter.Engine()->GetSystem<Fablion::TlmrwFblSystem>()->BannerCrossPromoIsActive()) return;
		for (auto& rect : m_bottomObjectLists)
			if (rect) rect->SetAnchoredPosition(rect->AnchoredPosition() + Vector2(0, m_elevationY));
	}

	void StartSceneController(Kestrane::ISceneStarter&) override {
		if (!m_main || !m_bg) return;
		float height = m_main->Size().y, missing = std::trunc(height - m_bg->Size().y);
		float scale = ScreenSize().x / ScreenSize().y > 2.2f ? 0.9f : 1.05f + missing / height;
		m_bg->Object().SetLocalScale({scale, scale, 1});
	}
};
COMPONENT(MainScreenController)

} // namespace Tollmarrow::FablionWorld
