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

// Takes a sauce, and one of each topping that is carried over it.
class FblWaffleBase : public FblSauceKetchupReceiver {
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
		auto* topping = data.IsMover(ObjectType::Topping) ? data.mover.GetFblComponent<FblFoodTopping>() : nullptr;
		if (topping && data.place == m_wafflePlace) ShowTopping(*topping);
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
	void ShowTopping(FblFoodTopping& food) {
		auto entry = std::ranges::find_if(
			m_toppingData, [&](auto& known) { return StringExt::IsEqual(known.m_toppingID, food.m_toppingID); });
		if (entry == m_toppingData.end() || entry->m_isActive) return;
		entry->m_isActive = true;
		entry->Show();
		PlaySound(Constants::DefaultStickedSound);
		GameController()->GetDestructionController().ToTrash(*food.Owner());
	}
};

COMPONENT(FblWaffleBase)

} // namespace Kestrane::Fablion
