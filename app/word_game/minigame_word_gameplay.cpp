#include "app/word_game/minigame_word.h"
#include "app/word_game/minigame_word_persister.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input_controller.h"

namespace Tollmarrow::FablionWorld {

using namespace Kestrane::Fablion;

// In each location a word is asked for until one was typed there.
class MinigameWordGameplay : public FblComponentActive {
public:
	std::string m_template; // the game: read only when it is offered

	void Authored(Fields& f) override { f("m_template", m_template); }

	void InitComponent() override {
		m_persister = Engine()->GetSystem<Kestrane::GamePersisters>()->GetPersister<MinigameWordPersister>();
		if (!GameController() || !m_persister || !m_persister->m_isEnabled) return;
		m_sceneName = GameController()->GameSceneName();
		if (m_persister->GameplaySceneIsFirstTime(m_sceneName)) Show();
	}

private:
	void Show() {
		LogInfo("SHOW");
		m_wordGame = Clone(*LoadTemplate(m_template), &Object()).GetBelow<MinigameWord>();
		m_wordGame->InitMinigameWord([this] { OnDone(); });
		GameController()->GetUserInputController().SetUIPointerDown(true); // the location takes no touches
		m_wordGame->PlayTween("tw_show", [this] { m_wordGame->PlayIntro(); });
	}

	void OnDone() {
		m_persister->SetScenePlayed(m_sceneName);
		m_wordGame->PlayTween("tw_hide", [this] {
			GameController()->GetUserInputController().SetUIPointerDown(false);
			Object().SetActive(false);
		});
	}

	std::string m_sceneName;
	Ref<MinigameWordPersister> m_persister;
	Ref<MinigameWord> m_wordGame;
};
COMPONENT(MinigameWordGameplay)

} // namespace Tollmarrow::FablionWorld
