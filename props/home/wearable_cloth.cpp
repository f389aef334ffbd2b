#include "engine/classes.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// Clothes that dress whoever they are dropped on: a top and a bottom for grown-ups, an outfit in one for children.
class FblWearableCloth : public FblComponentActive, public IMoveColliderTrigger, public IMoveColliderChecker {
	bool m_isForAdultCharacter = true;
	int m_topIndex = 0, m_bottomIndex = 0;
	int m_coatIndex = 0; // over all the rest
	int m_shoesIndex = 0;
	bool m_bottomIsSkirt = false;

public:
	void Authored(Fields& f) override {
		f("m_isForAdultCharacter", m_isForAdultCharacter), f("m_topIndex", m_topIndex);
		f("m_bottomIndex", m_bottomIndex), f("m_bottomIsSkirt", m_bottomIsSkirt);
		f("m_coatIndex", m_coatIndex), f("m_shoesIndex", m_shoesIndex);
	}

	bool IsValidToCollide(FblPlaceColliderPart& place) override {
		if (place.Object().name == Constants::ColliderSpecialSuitPlace) return m_shoesIndex == 0; // a stand has no feet
		if (!StringExt::Contains(place.Object().name, "body")) return true;
		auto* wearer = place.OwnerObject() ? place.OwnerObject()->Object().Get<FblCharacter>() : nullptr;
		return wearer && wearer->m_isAdult == m_isForAdultCharacter;
	}

	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		auto* wearer = data.placeOwner.GetFblComponent<FblCharacter>();
		if (data.place != "Body" || !wearer || !wearer->View() || wearer->m_isAdult != m_isForAdultCharacter) return;
		if (m_coatIndex > 0) Change(*wearer->View(), "coat", m_coatIndex);
		else if (m_shoesIndex > 0) Change(*wearer->View(), "shoes", m_shoesIndex);
		else if (m_isForAdultCharacter) DressAdult(*wearer->View());
		else Change(*wearer->View(), "cloth", m_topIndex);
		PuffAt(data.placeOwner);
		GameController()->GetDestructionController().ToTrash(*Owner());
	}

private:
	void DressAdult(FblCharacterView& view) {
		if (m_topIndex > 0) Change(view, "shirt", m_topIndex);
		if (m_bottomIndex <= 0) return; // a pullover leaves the trousers on
		Change(view, m_bottomIsSkirt ? "skirt" : "pants", m_bottomIndex);
		if (auto* other = view.FindCharacterComponentBySaveID(m_bottomIsSkirt ? "pants" : "skirt"))
			other->HideComponent(true);
	}
	static void Change(FblCharacterView& view, const char* slotId, int type) {
		if (auto* slot = view.FindCharacterComponentBySaveID(slotId)) slot->ChangeType(type, true);
	}
};

// Notes of an author on the pieces of clothes. What people wear is up to the numbers above.
class WearableClothTop : public Component {
	std::string m_adultShirtPath, m_adultSuffix, m_kidShirtPath;
	Ref<SpriteRenderer> m_sprite;

public:
	void Authored(Fields& f) override {
		f("m_adultShirtPath", m_adultShirtPath), f("m_adultSuffix", m_adultSuffix);
		f("m_kidShirtPath", m_kidShirtPath), f("m_sprite", m_sprite);
	}
};
class WearableClothBottom : public Component {
	std::string m_pantsPath, m_skirtPath, m_suffix;
	Ref<FblWearableCloth> m_controller;
	Ref<SpriteRenderer> SpriteRender;

public:
	void Authored(Fields& f) override {
		f("m_pantsPath", m_pantsPath), f("m_skirtPath", m_skirtPath), f("m_suffix", m_suffix);
		f("m_controller", m_controller), f("SpriteRender", SpriteRender);
	}
};

COMPONENT(FblWearableCloth)
COMPONENT(WearableClothTop)
COMPONENT(WearableClothBottom)

} // namespace Kestrane::Fablion
