#include "engine/classes.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Sends events when the location starts.
class FblEventStarterSender : public FblComponentActive {
	std::vector<TapSenderEv> m_starterData;

public:
	void Authored(Fields& f) override { f("m_starterData", m_starterData); }

	void OnStartGame() override {
		for (auto& ev : m_starterData) {
			PlaySounds(ev.m_sfxs, ev.m_usingSfxTransform);
			BroadcastEvent(ev);
		}
	}
};

COMPONENT(FblEventStarterSender)

} // namespace Kestrane::Fablion
