#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Shows one of several backgrounds, named by the end of the event: "ev_bg_beach".
class FblBackgroudStageChanger : public FblComponentActive {
	struct StageBackgroundData {
		std::string m_bgId;
		Ref<SceneObject> m_bgGroup;
		void List(Fields& f) { f("m_bgId", m_bgId), f("m_bgGroup", m_bgGroup); }
	};
	std::vector<StageBackgroundData> m_backgroundData;
	std::vector<BaseReceiverEv> m_onInitEvent, m_onChangeEvent;

public:
	void Authored(Fields& f) override {
		f("m_backgroundData", m_backgroundData), f("m_onInitEvent", m_onInitEvent),
			f("m_onChangeEvent", m_onChangeEvent);
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		BaseReceiverEv* init = IsActive() ? FirstMatch(m_onInitEvent, ev, scope) : nullptr;
		BaseReceiverEv* change = IsActive() && !init ? FirstMatch(m_onChangeEvent, ev, scope) : nullptr;
		BaseReceiverEv* filter = init ? init : change;
		if (!filter) return false;
		size_t suffix = filter->m_eventId.size() + 1; // the filter's own id and one separator are cut off
		if (suffix <= ev.m_eventId.size()) SetBackground(ev.m_eventId.substr(suffix), init);
		return true;
	}

private:
	void SetBackground(const std::string& background, bool isInitialize) {
		for (auto& data : m_backgroundData)
			if (data.m_bgGroup)
				data.m_bgGroup->SetActive(StringExt::ToLower(data.m_bgId).ends_with(StringExt::ToLower(background)));
		if (!isInitialize && GameController() && GameController()->m_particlePool)
			GameController()->m_particlePool->PlayParticle("SmokePop", Owner());
	}
};

COMPONENT(FblBackgroudStageChanger)

} // namespace Kestrane::Fablion
