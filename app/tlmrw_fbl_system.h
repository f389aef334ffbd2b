#pragma once

#include "framework/bgm_manager.h"
#include "framework/sfx_manager.h"

namespace Kestrane::Fablion {
class FblPersister;
}

namespace Tollmarrow::Fablion {

// The app's own service: the saved volumes, the music of each scene, and the save when the app is put away.
class TlmrwFblSystem : public Component, public Kestrane::ISystem {
public:
	void StartSystem(Kestrane::KesEngine& engine) override;
	void OnChangeScene(int index) override;
	void StartInterstititalTimer() {} // there are no advertisements

	// Until the game ends: what was saved comes back with the next start.
	bool IsSoundOn() const;
	void SetIsSoundOn(bool isOn);
	bool IsBGMOn() const;
	void SetIsBGMOn(bool isOn);

private:
	static void SaveLocation();

	Ref<Kestrane::BgmManager> m_bgmManager;
	Ref<Kestrane::SfxManager> m_sfxManager;
	Ref<Kestrane::Fablion::FblPersister> m_fblPersister;
};

} // namespace Tollmarrow::Fablion
