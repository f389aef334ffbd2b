#include "app/map/maps_controller.h"
#include "app/word_game/minigame_word.h"
#include "app/word_game/minigame_word_persister.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/model/object.h"

namespace Tollmarrow::FablionWorld {

// On the first visit the map is locked until a word is typed.
class MinigameWordMap : public FblComponentActive {
public:
	std::string m_template;   // the game: read only when it is offered
	Ref<FblObject> m_mapMain; // its "tw_scrollto" leads to where the child begins

	void Authored(Fields& f) override { f("m_template", m_template), f("m_mapMain", m_mapMain); }

	void InitComponent() override {
		m_controller = dynamic_cast<MapsController*>(SceneController());
		m_persister = Engine()->GetSystem<GamePersisters>()->GetPersister<MinigameWordPersister>();
		if (m_controller && m_persister && m_persister->m_isEnabled && m_persister->IsFirstTimeMap()) Show();
	}

private:
	void Show() {
		m_controller->SetCanInteract(false);
		m_wordGame = Clone(*LoadTemplate(m_template), &Object()).GetBelow<MinigameWord>();
		ToggleLock(true);
		m_wordGame->InitMinigameWord([this] { OnDone(); });
		m_wordGame->PlayTween("tw_show", [this] { m_wordGame->PlayIntro(); });
	}

	void OnDone() {
		if (!m_mapMain) return Unlock();
		m_mapMain->Tweener().PlayOrGoOn("tw_scrollto", [this] { Unlock(); });
	}

	void Unlock() {
		PlaySounds({SfxData("cling", false, 2.2f, ""), SfxData("minigame_unlock", false, 0.3f, "")});
		m_persister->DisableFirstTimeMap();
		m_wordGame->PlayTween("tw_unlock", [this] {
			m_controller->SetCanInteract(true);
			Object().SetActive(false);
		});
	}

	void ToggleLock(bool isShown) {
		if (SceneObject* lock = m_wordGame->Object().FindChild("Lock")) lock->SetActive(isShown);
	}

	Ref<MapsController> m_controller;
	Ref<MinigameWordPersister> m_persister;
	Ref<MinigameWord> m_wordGame;
};
COMPONENT(MinigameWordMap)

} // namespace Tollmarrow::FablionWorld
