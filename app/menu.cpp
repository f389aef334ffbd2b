#include "app/scene_transition_manager.h"
#include "app/tlmrw_fbl_system.h"
#include "app/word_game/minigame_word_persister.h"
#include "engine/classes.h"
#include "framework/game_persisters.h"
#include "framework/scene_starter.h"
#include "outreach/parental_gateway.h"
#include "roleplay/characters/character_persister.h"
#include "roleplay/model/constants.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/moveable_object_persister.h"
#include "roleplay/scene/persister.h"
#include "roleplay/scene/popup.h"
#include "roleplay/scene/trash_persister.h"

namespace Tollmarrow::Fablion {

using namespace Kestrane;
using namespace Kestrane::Fablion;

// The title menu. Its buttons call what is listed in Called. With a gateway only grown-ups come to the popup that
// resets everything, and to other games.
class TlmrwFblMenu : public Component, public ISceneController {
public:
	Ref<SceneObject> m_soundOffBtn, m_bgmOffBtn; // the pictures that say "off"
	Ref<SceneObject> m_moreGamesBtn;             // seen when there is a page for it
	Ref<FblPopup> m_popUp;                       // asks whether everything is to be reset
	Ref<ParentalGateway> m_parentalGateway;      // before that popup; without one a child opens it, too
	std::string m_defaultPlayScene;              // where the play button leads
	std::vector<SfxData> m_menuSfx;              // at the start

	void Authored(Fields& f) override {
		f("m_soundOffBtn", m_soundOffBtn), f("m_bgmOffBtn", m_bgmOffBtn);
		f("m_moreGamesBtn", m_moreGamesBtn), f("m_popUp", m_popUp), f("m_parentalGateway", m_parentalGateway);
		f("m_defaultPlayScene", m_defaultPlayScene), f("m_menuSfx", m_menuSfx);
	}

	void InitSceneController(ISceneStarter& starter) override {
		KesEngine& engine = *starter.Engine();
		m_fblSystem = engine.GetSystem<TlmrwFblSystem>();
		m_sfxManager = engine.GetSystem<AudioSystem>()->GetManager<SfxManager>();
		m_sceneTransitionManager = engine.GetSystem<SceneTransition::SceneTransitionManager>();
		m_gamePersisters = engine.GetSystem<GamePersisters>();
		m_gamePersisters->GetPersister<FblPersister>()->FromMenu = true;
		if (m_parentalGateway) m_parentalGateway->InitParentalGateway(engine);
	}

	void StartSceneController(ISceneStarter&) override {
		if (m_moreGamesBtn) m_moreGamesBtn->SetActive(!m_fblSystem->MoreGameLink().empty());
		RenderSoundBtn();
		Start(RenderMusicSoon());
		m_sfxManager->PlaySound(m_menuSfx);
		m_sceneTransitionManager->OnSceneReady();
		m_sfxManager->PlaySound(SfxData("vo_welcome_menu", true, 0.2f, ""));
	}

	void UpdateSceneController(float dt) override {
		if (m_parentalGateway) m_parentalGateway->UpdateParentalGateway(dt);
	}

	void Called(const std::string& what, const std::string&) override {
		if (what == "ToGame") ToGame();
		if (what == "ToggleSound") ToggleSound();
		if (what == "ToggleBgm") ToggleBgm();
		if (what == "OnMoreGames1") OnMoreGames1();
		if (what == "OpenResetDataPopup") OpenResetDataPopup();
		if (what == "CloseResetDataPopup") CloseResetDataPopup();
		if (what == "ConfirmResetDataPopup") ConfirmResetDataPopup();
	}

	void ToGame() {
		m_sfxManager->PlaySound("button_submit");
		m_sceneTransitionManager->ToScene(m_defaultPlayScene);
	}

	void ToggleSound() {
		m_fblSystem->SetIsSoundOn(!m_fblSystem->IsSoundOn());
		RenderSoundBtn();
	}

	void ToggleBgm() {
		m_fblSystem->SetIsBGMOn(!m_fblSystem->IsBGMOn());
		RenderBGMBtn();
	}

	// ---- For parents

	void OnMoreGames1() {
		AskForGrownUp([this] { KesEngine::OpenURLiOS(m_fblSystem->MoreGameLink()); });
	}

	void OpenResetDataPopup() {
		m_sfxManager->PlaySound(Constants::DefaultGameNavigatioTapSound);
		AskForGrownUp([this] {
			if (m_popUp) m_popUp->Open();
		});
	}

	void CloseResetDataPopup() {
		if (m_popUp) m_popUp->Close();
	}

	void ConfirmResetDataPopup() {
		m_sfxManager->PlaySound(Constants::DefaultGameNavigatioTapSound);
		ResetData();
		CloseResetDataPopup();
	}

private:
	void AskForGrownUp(std::function<void()> next) {
		if (!m_parentalGateway) return next();
		m_parentalGateway->ChangeConfirmValidAgeAction(std::move(next));
		m_parentalGateway->OpenParentalGateway();
	}

	// The locations go first: the people look there for what they wear on the first day.
	void ResetData() {
		m_gamePersisters->Serializer().SaveTogether([this] {
			m_gamePersisters->GetPersister<FblGamePersister>()->FlushSaveData();
			m_gamePersisters->GetPersister<FblCharacterPersister>()->FlushSaveData();
			m_gamePersisters->GetPersister<FblTrashPersister>()->FlushSaveData();
			m_gamePersisters->GetPersister<FblMoveableObjectPersister>()->FlushSaveData();
			m_gamePersisters->GetPersister<FablionWorld::MinigameWordPersister>()->FlushSaveData();
			ClearCanvas();
		});
	}

	// What was drawn and painted.
	void ClearCanvas() { m_gamePersisters->Serializer().DeleteAllIn("Canvas/"); }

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
	Ref<GamePersisters> m_gamePersisters;
};
COMPONENT(TlmrwFblMenu)

} // namespace Tollmarrow::Fablion
