#include "app/scene_transition_manager.h"
#include "app/tlmrw_fbl_system.h"
#include "engine/classes.h"
#include "framework/game_persisters.h"
#include "framework/scene_starter.h"
#include "roleplay/scene/persister.h"

namespace Tollmarrow::Fablion {

using namespace Kestrane;

// The title menu. Its buttons call ToGame, ToStudio, ToggleSound and ToggleBgm.
class TlmrwFblMenu : public Component, public ISceneController {
public:
	Ref<SceneObject> m_soundOffBtn, m_bgmOffBtn; // the pictures that say "off"
	std::string m_defaultPlayScene;              // where the play button leads
	std::vector<SfxData> m_menuSfx;              // at the start

	void Authored(Fields& f) override {
		f("m_soundOffBtn", m_soundOffBtn), f("m_bgmOffBtn", m_bgmOffBtn);
		f("m_defaultPlayScene", m_defaultPlayScene), f("m_menuSfx", m_menuSfx);
	}

	void InitSceneController(ISceneStarter& starter) override {
		KesEngine& engine = *starter.Engine();
		m_fblSystem = engine.GetSystem<TlmrwFblSystem>();
		m_sfxManager = engine.GetSystem<AudioSystem>()->GetManager<SfxManager>();
		m_sceneTransitionManager = engine.GetSystem<SceneTransition::SceneTransitionManager>();
		m_fblPersister = engine.GetSystem<GamePersisters>()->GetPersister<Kestrane::Fablion::FblPersister>();
		m_fblPersister->FromMenu = true;
	}

	void StartSceneController(ISceneStarter&) override {
		RenderSoundBtn();
		Start(RenderMusicSoon());
		m_sfxManager->PlaySound(m_menuSfx);
		m_sceneTransitionManager->OnSceneReady();
	}

	void Called(const std::string& what, const std::string&) override {
		if (what == "ToGame") ToGame();
		if (what == "ToStudio") ToStudio();
		if (what == "ToggleSound") ToggleSound();
		if (what == "ToggleBgm") ToggleBgm();
	}

	void ToGame() {
		m_sfxManager->PlaySound("button_submit");
		m_sceneTransitionManager->ToScene(m_defaultPlayScene);
	}

	void ToStudio() {
		m_sfxManager->PlaySound("button_submit");
		m_sceneTransitionManager->ToScene("CharacterCustomization");
	}

	void ToggleSound() {
		m_fblSystem->SetIsSoundOn(!m_fblSystem->IsSoundOn());
		RenderSoundBtn();
	}

	void ToggleBgm() {
		m_fblSystem->SetIsBGMOn(!m_fblSystem->IsBGMOn());
		RenderBGMBtn();
	}

private:
	void RenderSoundBtn() {
		if (m_soundOffBtn) m_soundOffBtn->SetActive(!m_fblSystem->IsSoundOn());
	}
	void RenderBGMBtn() {
		if (m_bgmOffBtn) m_bgmOffBtn->SetActive(!m_fblSystem->IsBGMOn());
	}

	// The music fades in: in the first moment it can't be told from music that is off.
	Routine RenderMusicSoon() {
		co_await Seconds(0.1f);
		RenderBGMBtn();
	}

	Ref<TlmrwFblSystem> m_fblSystem;
	Ref<SfxManager> m_sfxManager;
	Ref<SceneTransition::SceneTransitionManager> m_sceneTransitionManager;
	Ref<Kestrane::Fablion::FblPersister> m_fblPersister;
};
COMPONENT(TlmrwFblMenu)

} // namespace Tollmarrow::Fablion
