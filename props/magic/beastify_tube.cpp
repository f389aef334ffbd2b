#include "engine/classes.h"
#include "engine/particles.h"
#include "engine/world.h"
#include "props/magic/character_machine.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Sends whoever stands in it back to the panel, and lets a creature out in their place, as long as there are any.
class BeastifyTube : public CharacterMachine, public IObjStickIntoPlaceColChecker {
	Ref<SceneObject> m_monsterPool;
	Ref<FblPlaceColliderPart> m_spawnPlace;
	Ref<ParticleSystem> m_particleBurst;
	std::vector<SfxData> m_onBeastifySfx;
	std::vector<Ref<FblObject>> m_monsters; // not let out yet

public:
	void Authored(Fields& f) override {
		f("m_monsterPool", m_monsterPool), f("m_spawnPlace", m_spawnPlace);
		f("m_particleBurst", m_particleBurst), f("m_onBeastifySfx", m_onBeastifySfx);
	}

	void OnStartGame() override {
		CharacterMachine::OnStartGame();
		if (!m_monsterPool) return;
		for (FblObject* monster : m_monsterPool->GetAllBelow<FblObject>()) m_monsters.push_back(monster);
	}

	bool IsValidStickingObj(FblObject& object) override {
		return object.GetFblComponent<FblCharacter>() && !m_currentCharacter;
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		CharacterMachine::OnSubmitItem(data);
		PlaySound("standarea", true), PlaySound("pour", true);
	}

protected:
	void Run() override {
		if (m_particleBurst) m_particleBurst->Play();
		PlaySounds(m_onBeastifySfx, true);
		Owner()->Tweener().PlayOrGoOn("tw_on", [this] {
			std::erase(m_monsters, nullptr);
			bool isChanging = m_currentCharacter && !m_monsters.empty();
			Ref<FblCharacter> person = m_currentCharacter;
			Finish();
			if (!isChanging) return;
			Start(TransferBackToPanel(*person));
			Start(SpawnMonster());
		});
	}

private:
	// For a moment the panel opens by itself, or they would seem to be gone.
	Routine TransferBackToPanel(FblCharacter& person) {
		Ref<CharacterPanelUI> panel = GameController()->CharacterPanel();
		m_currentCharacter = nullptr;
		person.Owner()->Parenting().SelfRelease();
		bool wasShut = !panel->IsShow();
		if (wasShut) panel->Show(true, true);
		panel->AddChar(person);
		co_await Seconds(2.5f);
		while (World::Current().pointer.Touched()) co_await NextStep(); // somebody is taken out of it
		if (wasShut && panel->IsShow()) panel->Show(false, true);
	}

	Routine SpawnMonster() {
		co_await NextStep();
		if (m_monsters.empty() || !m_monsters.front() || !m_spawnPlace) co_return;
		FblObject& monster = *m_monsters.front();
		m_monsters.erase(m_monsters.begin());
		auto* mover = monster.GetFblComponent<FblMoveCollider>();
		auto* stickable = monster.GetFblComponent<FblStickable>();
		monster.Object().SetActive(true);
		StickableEv toMiddle(
			"", "ev_stick_" + m_spawnPlace->Object().name, {}, 0, StickMode::ObjectCenterToParent, false);
		if (mover && stickable) stickable->DoStick(toMiddle, *m_spawnPlace, *mover->Part());
		monster.RootTransform().SetLocalPos({});
		PuffAt(monster);
		for (FblObject* before : m_spawnPlace->Held(&monster)) GiveWay(*before, monster);
	}
};

COMPONENT(BeastifyTube)

} // namespace Kestrane::Fablion
