#pragma once

#include "engine/ref.h"

namespace Kestrane {
class SfxManager;
}

namespace Kestrane::Fablion {

class FblGameController;
class FblPersister;

// Greets the child in a location, and praises it now and then for going about.
class FblGameVoiceOver {
public:
	FblGameVoiceOver(FblGameController& gameController, SfxManager* sfxManager, FblPersister* persister);
	~FblGameVoiceOver();
	void Play();
	void OnChangeScene() { m_sceneChange = true; }

private:
	Ref<FblGameController> m_gameController;
	Ref<SfxManager> m_sfxManager;
	Ref<FblPersister> m_persister;
	bool m_sceneChange = false;
};

} // namespace Kestrane::Fablion
