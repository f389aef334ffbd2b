#include "roleplay/scene/game_voice_over.h"
#include "engine/random.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/locations.h"
#include "roleplay/scene/persister.h"

namespace Kestrane::Fablion {

FblGameVoiceOver::FblGameVoiceOver(FblGameController& gameController, SfxManager* sfxManager, FblPersister* persister)
	: m_gameController(&gameController), m_sfxManager(sfxManager), m_persister(persister) {}
FblGameVoiceOver::~FblGameVoiceOver() = default;

void FblGameVoiceOver::Play() {
	if (m_sceneChange || !m_sfxManager || !m_persister) return;
	auto scene =
		std::ranges::find(Constants::Scenes(), m_gameController->GameSceneName(), &Constants::SceneData::m_name);
	if (scene == Constants::Scenes().end()) return;
	std::string name = scene->m_voiceOver;
	if (m_persister->ToGameCount % 5 == 0) {
		static const char* const praises[] = {"vo_enjoying_neighborhood", "vo_energetic_explorer", "vo_good_explorer"};
		name = praises[RandomInt(0, 3)];
	}
	if (!name.empty()) m_sfxManager->PlaySound(SfxData(name, true, 1, ""));
}

} // namespace Kestrane::Fablion
