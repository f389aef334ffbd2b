#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "roleplay/scene/trash_persister.h"

namespace Kestrane::Fablion {

static CharacterComponentSpecialCostume* CostumeOf(FblObject& person) {
	auto* character = person.GetFblComponent<FblCharacter>();
	return character && character->View() ? character->View()->m_specialCostumeHandler.Get() : nullptr;
}

// A stand that takes its own costume back from whoever is put there, and holds it again as a thing.
class FblSpecialCostumeSpawner : public FblComponentActive, public IPlaceColliderTrigger, public ICostumePlace {
	int m_costumeIndex = 1; // 1 to 26
	std::string m_filePath; // of the things, without the letter that ends their names: "A" for costume 1

public:
	void Authored(Fields& f) override { f("m_costumeIndex", m_costumeIndex), f("m_filePath", m_filePath); }

	bool TakesCostumeOf(const FblCharacter& character) const override {
		auto* costume = character.View() ? character.View()->m_specialCostumeHandler.Get() : nullptr;
		return costume && costume->TypeIndex() == m_costumeIndex;
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* costume = CostumeOf(data.mover);
		if (m_costumeIndex < 1 || m_costumeIndex > 26 || !costume || costume->TypeIndex() != m_costumeIndex) return;
		costume->ChangeType(0);
		FblObject* made = GameController()->m_runtimeObjectCreator->CloneFblObject(
			m_filePath + CharExtensions::IntToAlphabet(m_costumeIndex), data.collidedPart2, {}, true, false);
		if (made) GameController()->TrashPersister()->TurnInto(data.mover.ObjectId(), {made->ObjectId()});
	}
};

// A costume as a thing: whoever it is dropped on wears it, unless they do already. It comes home when what their stand
// makes of it is gone, too: there is one of each.
class FblWearableSpecialCostume : public FblComponentActive, public IMoveColliderTrigger, public IMoveColliderChecker {
	int m_specialCostumeIndex = 1;

public:
	void Authored(Fields& f) override { f("m_specialCostumeIndex", m_specialCostumeIndex); }

	bool IsValidToCollide(FblPlaceColliderPart& place) override {
		auto* costume = place.Object().name == "Body" ? CostumeOf(*place.OwnerObject()) : nullptr;
		return !costume || costume->TypeIndex() != m_specialCostumeIndex;
	}

	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		if (data.place != "Body" || Object().Parent()->name == Constants::ColliderSpecialSuitPlace) return;
		auto* costume = CostumeOf(data.placeOwner);
		if (!costume || costume->TypeIndex() == m_specialCostumeIndex) return;
		costume->ChangeType(m_specialCostumeIndex);
		auto* hat = data.placeOwner.GetFblComponent<FblCharacter>()->View()->FindWornSlot("hat");
		if (hat && costume->CoversHead()) hat->LetFall();
		PuffAt(data.placeOwner);
		GameController()->TrashPersister()->TurnInto(data.placeOwner.ObjectId(), {}); // what they wore before is gone
		Owner()->PuffInto.push_back(data.placeOwner.ObjectId());
		GameController()->GetDestructionController().ToTrash(*Owner());
	}
};

COMPONENT(FblWearableSpecialCostume)
COMPONENT(FblSpecialCostumeSpawner)

} // namespace Kestrane::Fablion
