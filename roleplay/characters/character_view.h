#pragma once

#include "roleplay/characters/face.h"
#include "roleplay/characters/monster_mode.h"
#include "roleplay/characters/special_costume.h"
#include "roleplay/characters/worn_props.h"

namespace Kestrane::Fablion {

class FblGamePersister;

// How somebody looks: gathers skin, look slots, worn things, costume, monster and face, and turns all of it into a
// record and back.
class FblCharacterView : public Component {
public:
	void Authored(Fields& f) override;
	void InitCharacterView(ISceneStarter& sceneStarter, FblCharacter& character);
	void UpdateView(float dt);
	void OnReceiveEvent(const BaseSenderEv& ev, EventScope scope);

	void LoadCharacterView(const std::string& characterId = {}); // empty: their own; another one's in the studio
	void ResetCharacterDesign() { LoadCharacterView(); }
	CharacterUnitData GetCharacterUnitData();
	std::vector<CharacterComponentData> GetListOfUnitData() const;
	std::vector<CharacterObjectData> GetListOfObjectData() const;
	void LoadState(); // when the location is there: pose, feelings, what the hands hold

	CharacterComponent* FindCharacterComponentBySaveID(const std::string& saveId) const;
	CharacterComponentObject* FindWornSlot(const std::string& saveId) const;
	void OnChangeRegularCostume(const std::string& saveId); // a garment under a costume takes the costume off
	void BecomeHuman();                                     // a monster, as soon as anything about it is new
	bool IsOnSleepingBag() const;

	void SetSleep(bool isSleeping);
	void Eating();
	void OnCollisionEnterWithFood(); // at the mouth
	void OnCollisionExitWithFood();
	void OnCollisionEnterWithDrink();
	void OnCollisionExitWithDrink();

	FblCharacter* Controller() const { return m_controller; }
	bool IsInitialize() const { return m_isInitialize; }
	void SetObjectSaver(FblGamePersister* persister);
	ObjectProgressSaver* GetObjectProgressSaver() const;

	Ref<CharacterSkinController> m_charSkinController;
	Ref<CharacterAnimationBehaviour> m_animationBehaviour;
	Ref<CharacterComponentSpecialCostume> m_specialCostumeHandler;
	Ref<CharacterMonsterification> m_monsterificationHandler;
	bool m_isForUI = false;      // shown on a screen: keeps where they are and what they feel
	bool m_canEdit = false;      // looks change by events
	bool m_isForBuilder = false; // a model: its look is its author's
	Ref<FblSceneObjectCreator> m_objectCreator;
	std::vector<Ref<CharacterComponent>> m_characterComponents;
	std::vector<Ref<CharacterComponentObject>> m_characterComponentsObject;

private:
	void LoadAllCharacterComponent();
	CharacterSceneData Placement();
	bool IsHere() const;

	std::optional<CharacterUnitData> m_unitData; // as it was loaded last
	bool m_isInitialize = false;
	Ref<FblCharacter> m_controller;
	Ref<FblGamePersister> m_gamePersister;
};

} // namespace Kestrane::Fablion
