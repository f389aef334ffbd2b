#include "engine/classes.h"
#include "framework/bgm_manager.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Silences the unplaced sounds when an event arrives, except those that are spared.
class FblStopAllSfx : public FblComponentActive {
	BaseReceiverEv m_onStopAllSfx;
	bool m_isFiltered = false;
	std::vector<std::string> m_filteredSounds;
	Ref<BgmManager> m_bgmManager;

public:
	void Authored(Fields& f) override {
		f("m_onStopAllSfx", m_onStopAllSfx), f("m_isFiltered", m_isFiltered), f("m_filteredSounds", m_filteredSounds);
	}

	void InitComponent() override { m_bgmManager = AudioSystem::ManagerOf<BgmManager>(Engine()); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!IsActive() || !m_onStopAllSfx.Matches(ev, scope)) return false;
		StopAllSound();
		return true;
	}

	void StopAllSound() {
		if (!Sfx()) return;
		std::string music = m_bgmManager ? m_bgmManager->CurrentBGM() : "";
		for (CSound* sound : std::vector(Sfx()->m_sources)) {
			if (!sound) continue;
			std::string name = sound->GetAudioName();
			bool isSpared = m_isFiltered && std::ranges::find(m_filteredSounds, name) != m_filteredSounds.end();
			if (!isSpared && (music.empty() || name != music)) sound->StopSoundImmediate();
		}
	}
};

COMPONENT(FblStopAllSfx)

} // namespace Kestrane::Fablion
