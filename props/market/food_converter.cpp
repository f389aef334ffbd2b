#include "engine/classes.h"
#include "engine/routines.h"
#include "props/behaviours/spawner_pool.h"
#include "props/behaviours/tap_switch.h"
#include "props/home/door.h"
#include "props/kitchen/food_marks.h"
#include "props/kitchen/preview.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Takes so many ingredients, works, and puts out its product: three ears of corn, and the mill grinds flour.
class FblFoodConverterMachine : public FblComponentActive,
								public IPlaceColliderTrigger,
								public IObjStickIntoPlaceColChecker,
								public IObjFallIntoSurfaceChecker {
	int m_numberItem = 1;
	Ref<FblSurfacePart> m_spawnSurface;
	int m_entering = 0; // on their way in
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_materialID", m_materialID), f("m_numberItem", m_numberItem), f("m_producePath", m_producePath);
		f("m_spawnSurface", m_spawnSurface);
	}
	void Saved(Fields& f) override { f("m_numberItem", m_currentItem); }
	// Left while it worked: the product is there.
	void OnStartGame() override {
		if (ValidationCheck()) Start(SpawnItem(false));
	}

	bool IsValidStickingObj(FblObject& obj) override { return !m_isBusy && !ValidationCheck() && IsMaterial(obj); }
	bool IsValidFallingObj(FblObject& obj) override {
		auto* mover = obj.GetFblComponent<FblMoveCollider>();
		return mover && mover->HasType(ObjectType::Food);
	}
	// It counts from now on: whoever leaves while it flies finds it counted.
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!mouth) return;
		TakeIn(data.mover);
		m_entering++;
		PlaySound("garbage", true);
		GameController()->GetDestructionController().StickAndDestroy(
			*data.collidedPart1, *mouth,
			[machine = Ref(this)] {
				if (machine) machine->Enter();
			},
			"halo");
	}

protected:
	virtual bool IsMaterial(FblObject& obj) const { return MaterialOf(obj); }
	virtual void TakeIn(FblObject&) { m_currentItem++; }
	virtual bool ValidationCheck() const { return m_currentItem >= std::max(m_numberItem, 1); } // all is in
	virtual void BeforeProcessCheck() {}
	virtual void Decorate(FblObject& /*product*/) {}
	virtual void AfterSpawn() { m_currentItem = 0; }
	const MaterialData* MaterialOf(FblObject& obj) const {
		auto* food = obj.GetFblComponent<FblFoodMaterial>();
		return food ? food->GetMaterial(m_materialID) : nullptr;
	}

	std::string m_materialID;
	std::string m_producePath; // of the oven: none while no fruit is in

private:
	void Enter() {
		if (--m_entering > 0 || m_isBusy || !ValidationCheck()) return;
		m_isBusy = true;
		BeforeProcessCheck();
		Start(SpawnItem(true));
	}
	Routine SpawnItem(bool hasWorked) {
		if (hasWorked) {
			PlaySound("heavy_machine", true);
			co_await Owner()->Tweener().Played("tw_machineActive");
			StopSound("heavy_machine", true);
		}
		co_await NextStep();
		FblObject* product = m_spawnSurface
			? GameController()->m_runtimeObjectCreator->CloneFblObject(m_producePath, m_spawnSurface, {}, false, false)
			: nullptr;
		if (product) Decorate(*product), Serve(*product, *m_spawnSurface, hasWorked);
		AfterSpawn();
		m_isBusy = false;
	}

	int m_currentItem = 0;
};

// Sugar, flour and a fruit: the fruit says which cake is baked. A lamp for each shows what is in.
class FblStoveFruitCakeMaker : public FblFoodConverterMachine {
	Vector2 m_previewSize{0.75f, 0.75f};
	Ref<FblDoor> m_door;
	Ref<FblTapSwitch> m_fireplace;
	Ref<SpriteRenderer> m_fruitPreview;
	bool m_hasSugar = false, m_hasFlour = false;
	FruitLook m_fruit;

public:
	void Authored(Fields& f) override {
		FblFoodConverterMachine::Authored(f);
		f("m_previewSize", m_previewSize), f("m_door", m_door), f("m_fireplace", m_fireplace);
		f("m_fruitPreview", m_fruitPreview);
		f("m_hasSugar", m_hasSugar), f("m_hasFlour", m_hasFlour), m_fruit.List(f); // already in it at first
	}
	void Saved(Fields& f) override {
		f.Flag("m_hasSugar", m_hasSugar), f.Flag("m_hasFlour", m_hasFlour);
		f("m_cakePath", m_producePath), m_fruit.List(f);
	}
	void OnStartGame() override {
		if (m_fireplace) m_fireplace->SetOn(false); // left while it baked
		FblFoodConverterMachine::OnStartGame();
		ChangeFruitPreview();
		for (auto& lamp : Lamps()) Owner()->Tweener().ShowEnd(lamp);
	}

protected:
	bool IsMaterial(FblObject& obj) const override {
		return IsIngredient(obj, Sugar) || IsIngredient(obj, Flour) || MaterialOf(obj);
	}
	void TakeIn(FblObject& food) override {
		m_hasSugar |= IsIngredient(food, Sugar);
		m_hasFlour |= IsIngredient(food, Flour);
		if (auto* material = MaterialOf(food)) {
			m_producePath = material->m_convertPath;
			m_fruit.m_fruit = material->m_preview ? material->m_preview->sprite : nullptr;
			if (auto* fruit = food.GetFblComponent<FblFruit>()) m_fruit.m_fruitColor = fruit->GetColor();
			ChangeFruitPreview();
		}
		LightCheck();
	}
	bool ValidationCheck() const override { return m_hasSugar && m_hasFlour && !m_producePath.empty(); }
	void BeforeProcessCheck() override {
		if (m_door) m_door->CloseDoor(0), m_door->SetBusy(true);
		if (m_fireplace) m_fireplace->SetOn(true);
	}
	void Decorate(FblObject& cake) override { ShowFruit(cake, m_fruit); }
	void AfterSpawn() override {
		if (m_door) m_door->SetBusy(false), m_door->OpenDoor(0);
		if (m_fireplace) m_fireplace->SetOn(false);
		m_hasSugar = m_hasFlour = false;
		m_producePath.clear();
		m_fruit = {};
		ChangeFruitPreview();
		LightCheck();
	}

private:
	enum { Sugar, Flour };
	static bool IsIngredient(FblObject& obj, int index) {
		auto* ingredient = obj.GetFblComponent<FblIngredient>();
		return ingredient && ingredient->m_ingredientIndex == index;
	}
	void ChangeFruitPreview() {
		if (m_fruitPreview) ShowFitted(*m_fruitPreview, m_fruit.m_fruit, m_previewSize);
	}
	std::array<std::string, 3> Lamps() const {
		auto state = [](bool isIn) { return isIn ? "_active" : "_inactive"; };
		return {std::string("tw_sugar") + state(m_hasSugar), std::string("tw_flour") + state(m_hasFlour),
			std::string("tw_fruit") + state(!m_producePath.empty())};
	}
	void LightCheck() {
		for (auto& lamp : Lamps()) Owner()->Tweener().PlayTween(lamp);
	}
};

COMPONENT(FblFoodConverterMachine)
COMPONENT(FblStoveFruitCakeMaker)

} // namespace Kestrane::Fablion
