#include "app/tlmrw_fbl_system.h"
#include "app/scene_transition_manager.h"
#include "engine/classes.h"
#include "engine/world.h"
#include "framework/game_persisters.h"
#include "roleplay/scene/game_controller.h"
#include "roleplay/scene/persister.h"

namespace Tollmarrow::Fablion {

using namespace Kestrane;

void TlmrwFblSystem::StartSystem(KesEngine& engine) {
	World::Current().onPutAway.push_back(SaveLocation);
	auto* persisters = engine.GetSystem<GamePersisters>();
	m_fblPersister = persisters ? persisters->GetPersister<Kestrane::Fablion::FblPersister>() : nullptr;
	auto* audio = engine.GetSystem<AudioSystem>();
	m_bgmManager = audio ? audio->GetManager<BgmManager>() : nullptr;
	m_sfxManager = audio ? audio->GetManager<SfxManager>() : nullptr;
	if (!m_fblPersister) return;
	if (m_bgmManager) m_bgmManager->SetVolume(m_fblPersister->BGMVolume());
	if (m_sfxManager) m_sfxManager->SetVolume(m_fblPersister->SoundVolume());
}

void TlmrwFblSystem::OnChangeScene(int index) {
	if (m_bgmManager) m_bgmManager->ChangeBGM(index, m_fblPersister ? m_fblPersister->GameSceneName : "");
}

// While a transition runs that save was just made.
void TlmrwFblSystem::SaveLocation() {
	auto* transitions = KesEngine::Instance()->GetSystem<SceneTransition::SceneTransitionManager>();
	auto* location = World::Current().Top().GetBelow<Kestrane::Fablion::FblGameController>();
	if (location && !(transitions && transitions->IsRunning())) {
		location->FinishMotion();
		location->Save();
	} else if (auto* persisters = KesEngine::Instance()->GetSystem<GamePersisters>()) {
		persisters->Serializer().SaveTogether([] {}); // perhaps the disk didn't take all of it then
	}
}

bool TlmrwFblSystem::IsSoundOn() const { return m_sfxManager && m_sfxManager->Volume() > 0; }
bool TlmrwFblSystem::IsBGMOn() const { return m_bgmManager && m_bgmManager->Volume() > 0; }
void TlmrwFblSystem::SetIsSoundOn(bool isOn) {
	if (m_sfxManager) m_sfxManager->SetVolume(isOn);
}
void TlmrwFblSystem::SetIsBGMOn(bool isOn) {
	if (m_bgmManager) m_bgmManager->SetVolume(isOn);
}

COMPONENT(TlmrwFblSystem)

} // namespace Tollmarrow::Fablion
