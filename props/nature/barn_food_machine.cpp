#include "engine/classes.h"
#include "engine/draw.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// What the feed machine makes feed of.
class BarnFoodIngredient : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_ingredientIndex", m_ingredientIndex); }
	int m_ingredientIndex = 0;
};

// A card: what one feed is made of, with a mark for what is in already.
class BarnFoodCombination : public FblComponentActive {
	std::vector<Ref<SpriteRenderer>> m_checkMarks;
	std::vector<int> m_ingredientIndex; // one for each mark

public:
	void Authored(Fields& f) override { f("m_checkMarks", m_checkMarks), f("m_ingredientIndex", m_ingredientIndex); }
	void Saved(Fields& f) override {
		std::vector<int> showing;
		for (SpriteRenderer* mark : m_checkMarks) showing.push_back(IsShown(mark));
		f("m_showing", showing);
		for (size_t i = 0; i < std::min(showing.size(), m_checkMarks.size()); i++) Show(m_checkMarks[i], showing[i]);
	}

	void AddIngredient(int ingredient) {
		for (size_t i = 0; i < std::min(m_checkMarks.size(), m_ingredientIndex.size()); i++)
			if (!IsShown(m_checkMarks[i]) && m_ingredientIndex[i] == ingredient) return Show(m_checkMarks[i], true);
	}
	bool IsComplete() const { return std::ranges::all_of(m_checkMarks, IsShown); }
	void Clear() {
		for (SpriteRenderer* mark : m_checkMarks) Show(mark, false);
	}

private:
	static bool IsShown(const SpriteRenderer* mark) { return !mark || mark->color.a != 0; }
	static void Show(SpriteRenderer* mark, bool isShown) {
		if (mark) mark->color.a = isShown ? 1 : 0;
	}
};

// The feed machine: swallows what its card asks for, and gives the animal's feed for it.
class BarnFoodMachine : public FblComponentActive,
						public IUserInputTap,
						public IPlaceColliderTrigger,
						public IObjStickIntoPlaceColChecker {
	int m_index = 0; // the card in view
	std::vector<Ref<BarnFoodCombination>> m_combinationList;
	std::vector<SpawnerPool> m_spawnerList; // one for each card
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	Ref<FblTapArea> m_spawnButton, m_nextButton, m_prevButton;
	SfxData m_buttonSound{"button", ""};

public:
	void Authored(Fields& f) override {
		f("m_index", m_index), f("m_combinationList", m_combinationList), f("m_spawnerList", m_spawnerList);
		f("m_spawnPlace", m_spawnPlace), f("m_spawnButton", m_spawnButton), f("m_nextButton", m_nextButton);
		f("m_prevButton", m_prevButton), f("m_buttonSound", m_buttonSound);
	}
	void Saved(Fields& f) override { f("m_index", m_index); }
	void OnLoaded() override { ShowCard(); }
	void OnStartGame() override {
		for (SpawnerPool& pool : m_spawnerList) pool.Initialize();
		ShowCard();
	}

	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_nextButton)) Page(1);
		else if (IsOf(pressed, m_prevButton)) Page(-1);
		else if (IsOf(pressed, m_spawnButton)) SpawnFood();
	}
	bool IsValidStickingObj(FblObject& object) override { return object.GetFblComponent<BarnFoodIngredient>(); }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* ingredient = data.mover.GetFblComponent<BarnFoodIngredient>();
		auto* funnel = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!ingredient || !funnel || !data.place.starts_with("BarnIngredientPlace")) return;
		if (BarnFoodCombination* card = Card(m_index)) {
			card->AddIngredient(ingredient->m_ingredientIndex);
			if (card->IsComplete()) SpawnFood();
		}
		GameController()->GetDestructionController().StickAndDestroy(*data.collidedPart1, *funnel, {});
	}

private:
	BarnFoodCombination* Card(int index) const {
		return index >= 0 && index < int(m_combinationList.size()) ? m_combinationList[index].Get() : nullptr;
	}
	void Page(int way) {
		int count = int(m_combinationList.size());
		if (!IsActive() || count == 0) return;
		m_index = (m_index + way + count) % count;
		PlaySounds({m_buttonSound});
		ShowCard();
	}
	void ShowCard() {
		if (!Card(m_index)) m_index = 0;
		for (int i = 0; IsActive() && i < int(m_combinationList.size()); i++)
			if (Card(i)) Card(i)->Object().SetActive(i == m_index);
	}
	void SpawnFood() {
		if (Card(m_index)) Card(m_index)->Clear();
		if (m_index < int(m_spawnerList.size())) m_spawnerList[m_index].ServeNext(m_spawnPlace);
	}
};

COMPONENT(BarnFoodIngredient)
COMPONENT(BarnFoodCombination)
COMPONENT(BarnFoodMachine)

} // namespace Kestrane::Fablion
