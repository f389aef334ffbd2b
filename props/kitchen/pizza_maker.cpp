#include "engine/classes.h"
#include "props/kitchen/cooker.h"
#include "props/kitchen/food_marks.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderPizza = "PizzaColliderPart";

// Pizza dough: slices that are carried over it stay on it, and whole food that is let go there, one of each kind. Any
// cooker bakes it.
class FblPizzaMaker : public FblComponentActive,
					  public ICookable,
					  public IPlaceColliderTrigger,
					  public IObjStickIntoPlaceColChecker {
	Ref<SpriteRenderer> m_pizzaDough;
	SpritePtr m_cookedSprite;
	std::vector<Ref<SpriteRenderer>> m_toppings; // known by a word in their names; each has a tween "tw_pulse"
	bool m_isCooked = false;
	std::vector<std::string> m_shown; // the words of those that are on it

	static constexpr std::pair<const char*, const char*> m_savedKinds[] = {{"mushroom", "m_toppingMushroom"},
		{"peperoni", "m_toppingPeperoni"}, {"tomato", "m_toppingTomato"}, {"basil", "m_toppingBasil"},
		{"cheese", "m_toppingCheese"}};

public:
	void Authored(Fields& f) override {
		f("m_pizzaDough", m_pizzaDough), f("m_cookedSprite", m_cookedSprite), f("m_toppings", m_toppings);
	}
	// Some kinds have a key of their own, the others a list.
	void Saved(Fields& f) override {
		f.Flag("m_isCooked", m_isCooked);
		std::vector<std::string> shown, others = m_shown;
		for (auto [word, key] : m_savedKinds) {
			bool isOn = std::erase(others, word) > 0;
			f.Flag(key, isOn);
			if (isOn) shown.push_back(word);
		}
		f("m_moreToppings", others);
		shown.insert(shown.end(), others.begin(), others.end());
		m_shown = shown;
	}
	void OnLoaded() override {
		if (m_isCooked) ShowBaked();
		for (auto& word : m_shown)
			if (SpriteRenderer* topping = Find(word)) topping->color.a = 1;
	}

	void OnItemDragged(const ColliderTriggerData& data) override {
		if (data.place == ColliderPizza && data.IsMover(ObjectType::Topping)) ShowTopping(data.mover);
	}
	void OnSubmitItem(const ColliderTriggerData& data) override { ShowTopping(data.mover); }
	bool IsValidStickingObj(FblObject& thing) override { // other food comes to lie beside it; sauce goes on
		auto* mover = thing.GetFblComponent<FblMoveCollider>();
		return !mover || !mover->HasType(ObjectType::Food) || RoomFor(thing);
	}
	void Cook(CookerType, FblCooker& cooker) override {
		if (!cooker.CanCook() && m_isCooked) return;
		m_isCooked = true;
		ShowBaked();
		PuffAt(*Owner());
	}

private:
	SpriteRenderer* RoomFor(FblObject& food) const {
		auto* topping = food.GetFblComponent<FblFoodTopping>();
		SpriteRenderer* shown = topping ? Find(topping->m_toppingID) : nullptr;
		return shown && shown->color.a == 0 ? shown : nullptr;
	}
	void ShowTopping(FblObject& topping) {
		SpriteRenderer* shown = RoomFor(topping);
		if (!shown) return;
		m_shown.push_back(topping.GetFblComponent<FblFoodTopping>()->m_toppingID);
		GameController()->GetDestructionController().ToTrash(topping);
		shown->color.a = 1;
		auto pulses = Owner()->Tweener().GetExistingTweens("tw_pulse");
		std::erase_if(pulses, [&](auto& pulse) { return pulse->TweenObject() != &shown->Object(); });
		Owner()->Tweener().PlayOnly(pulses);
		PlaySound(Constants::DefaultStickedSound);
	}
	void ShowBaked() {
		if (m_pizzaDough) m_pizzaDough->sprite = m_cookedSprite;
	}
	SpriteRenderer* Find(const std::string& word) const {
		for (SpriteRenderer* topping : m_toppings)
			if (topping && StringExt::Contains(topping->Object().name, word)) return topping;
		return nullptr;
	}
};

COMPONENT(FblPizzaMaker)

} // namespace Kestrane::Fablion
