#include "engine/classes.h"
#include "props/nature/soil.h"

namespace Kestrane::Fablion {

// Digs the beds that it's held against.
class FblGardeningTool : public FblComponentActive, public IMoveColliderTrigger, public IUpdateableComponent {
	static constexpr const char *m_digging = "tw_digging", *m_stopdigging = "tw_stopdigging";
	std::vector<Ref<FblAdvanceSoil>> m_soilList;

public:
	void OnDragged(const ColliderTriggerData& contact) override {
		auto* soil = contact.placeOwner.GetFblComponent<FblAdvanceSoil>();
		if (!soil || soil->Dug() || soil->Plant()) return;
		if (std::ranges::find(m_soilList, soil, &Ref<FblAdvanceSoil>::Get) == m_soilList.end()) {
			m_soilList.push_back(soil);
			soil->SetDug(true);
		}
		PlayDigging();
	}
	void OnExitPlace(const ColliderTriggerData& contact) override {
		auto* soil = contact.placeOwner.GetFblComponent<FblAdvanceSoil>();
		if (!soil || !std::erase_if(m_soilList, [&](auto& dug) { return dug == soil; })) return;
		soil->SetDug(false);
		if (m_soilList.empty()) StopDigging();
	}

	void UpdateComponent(float dt) override {
		for (FblAdvanceSoil* soil : m_soilList)
			if (soil) soil->DugProgress(dt);
		if (std::erase_if(m_soilList, [](auto& soil) { return !soil || soil->Dug(); }) && m_soilList.empty())
			StopDigging();
	}

private:
	void PlayDigging() {
		FblTween& tweener = Owner()->Tweener();
		if (m_soilList.empty() || tweener.IsTweenPlaying(m_digging)) return;
		SfxData twice("clean_dirt", "");
		twice.m_loopCount = 1;
		PlaySounds({twice}, true);
		tweener.PlayTween(m_digging, [this] { PlayDigging(); });
	}
	void StopDigging() {
		StopSound("clean_dirt", true);
		Owner()->Tweener().StopTween(m_digging);
		Owner()->Tweener().PlayTween(m_stopdigging);
	}
};

COMPONENT(FblGardeningTool)

} // namespace Kestrane::Fablion
