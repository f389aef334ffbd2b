#include "engine/classes.h"
#include "engine/json.h"
#include "framework/string_ext.h"
#include "props/kitchen/food_marks.h"
#include "props/kitchen/sauce.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

struct WaffleToppingData {
	std::string m_toppingID;
	Ref<SpriteRenderer> m_spriteRenderer;
	bool m_isActive = false;

	void List(Fields& f) { f("m_toppingID", m_toppingID), f("m_spriteRenderer", m_spriteRenderer); }
	void Show() const {
		if (m_spriteRenderer) m_spriteRenderer->color.a = m_isActive ? 1 : 0;
	}
};

// Takes a sauce, and one of each topping that is carried over it, or ice that is let go there.
class FblWaffleBase : public FblSauceKetchupReceiver, public IObjStickIntoPlaceColChecker {
	static constexpr const char* m_wafflePlace = "WafflePlaceArea";
	std::vector<WaffleToppingData> m_toppingData;

public:
	void Authored(Fields& f) override {
		FblSauceKetchupReceiver::Authored(f);
		f("m_toppingData", m_toppingData);
	}
	void InitComponent() override { ShowToppings(); }
	void OnStartGame() override { ShowToppings(); }
	void OnItemDragged(const ColliderTriggerData& data) override {
		FblSauceKetchupReceiver::OnItemDragged(data);
		if (data.place == m_wafflePlace && data.IsMover(ObjectType::Topping)) ShowTopping(data.mover);
	}
	void OnSubmitItem(const ColliderTriggerData& data) override { ShowTopping(data.mover); }
	bool IsValidStickingObj(FblObject& thing) override { // other food comes to lie beside it; sauce goes on
		auto* mover = thing.GetFblComponent<FblMoveCollider>();
		return !mover || !mover->HasType(ObjectType::Food) || RoomFor(thing);
	}

	void Saved(Fields& f) override {
		std::string sauce = ToJson(Sauce{*this}), toppings;
		for (auto& topping : m_toppingData) toppings += topping.m_isActive ? '1' : '0';
		f("m_base", sauce), f("m_toppingActive", toppings);
		if (JsonReader read(sauce); read.IsReadable()) FblSauceKetchupReceiver::Saved(read.List());
		for (size_t i = 0; i < std::min(toppings.size(), m_toppingData.size()); i++)
			if (std::isdigit(static_cast<unsigned char>(toppings[i]))) m_toppingData[i].m_isActive = toppings[i] != '0';
	}
	void OnLoaded() override {
		FblSauceKetchupReceiver::OnLoaded();
		ShowToppings();
	}

private:
	struct Sauce {
		FblWaffleBase& waffle;
		void List(Fields& f) { waffle.FblSauceKetchupReceiver::Saved(f); }
	};

	void ShowToppings() {
		for (auto& topping : m_toppingData) topping.Show();
	}
	WaffleToppingData* RoomFor(const FblObject& food) {
		auto* topping = food.GetFblComponent<FblFoodTopping>();
		for (auto& known : m_toppingData)
			if (topping && !known.m_isActive && StringExt::IsEqual(known.m_toppingID, topping->m_toppingID))
				return &known;
		return nullptr;
	}
	void ShowTopping(FblObject& food) {
		WaffleToppingData* topping = RoomFor(food);
		if (!topping) return;
		topping->m_isActive = true;
		topping->Show();
		PlaySound(Constants::DefaultStickedSound);
		GameController()->GetDestructionController().ToTrashParentOnly(food);
	}
};

COMPONENT(FblWaffleBase)

} // namespace Kestrane::Fablion
