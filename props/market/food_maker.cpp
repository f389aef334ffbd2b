#include "engine/classes.h"
#include "engine/routines.h"
#include "props/behaviours/spawner_pool.h"
#include "props/kitchen/preview.h"
#include "props/market/food_recipe.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

struct FoodMakerData {
	std::string m_id; // of its recipe, too
	SpritePtr m_sprite;
	std::string m_path; // of its template, below "Prefabs/Objects/"
	SpawnerPool m_pool; // without it, and without a recipe, each one is made from its template
	bool IsReady = false;

	void List(Fields& f) {
		f("m_id", m_id), f("m_sprite", m_sprite), f("m_path", m_path), f("m_pool", m_pool.m_gameObjectPool);
	}
};

// Two buttons choose a food in the window, the third makes it. With a recipe beside it, it makes what it has all
// ingredients for: by itself, if it is told to.
class FblFoodMakerBase : public FblComponentActive, public IUserInputTap {
	Ref<FblTapArea> m_buttonCreate, m_buttonNext, m_buttonPrev;
	Ref<SpriteRenderer> m_preview;
	Vector2 m_previewSize{1, 1};
	std::vector<FoodMakerData> m_foodData;
	std::vector<SfxData> m_switchPageSfx{{"button", ""}}, m_failedSfx{{"wrong", ""}};
	std::vector<Ref<SceneObject>> m_checkmarks; // in the order of the ingredients
	bool m_alwaysReady = true;
	int m_selected = 0;

public:
	void Authored(Fields& f) override {
		f("m_buttonCreate", m_buttonCreate), f("m_buttonNext", m_buttonNext), f("m_buttonPrev", m_buttonPrev);
		f("m_preview", m_preview), f("m_previewSize", m_previewSize), f("m_foodData", m_foodData);
		f("m_switchPageSfx", m_switchPageSfx), f("m_failedSfx", m_failedSfx), f("m_checkmarks", m_checkmarks);
		f("m_alwaysReady", m_alwaysReady);
	}
	void AfterInitComponent() override {
		m_recipe = Owner()->GetFblComponent<FblFoodRecipe>();
		for (SceneObject* mark : m_checkmarks)
			if (mark) mark->SetActive(false);
	}
	void Saved(Fields& f) override { f("m_selected", m_selected); }
	void OnLoaded() override { m_selected = std::clamp(m_selected, 0, std::max(int(m_foodData.size()) - 1, 0)); }
	void OnStartGame() override {
		for (auto& food : m_foodData) food.m_pool.Initialize();
		UpdateFoodReady();
		UpdatePreview();
	}

	void OnTap(Collider2D& pressed) override {
		if (m_foodData.empty()) return;
		if (IsOf(pressed, m_buttonNext)) Browse(1);
		else if (IsOf(pressed, m_buttonPrev)) Browse(-1);
		else if (IsOf(pressed, m_buttonCreate) && (!Selected().IsReady || !CreateFood(Selected())))
			PlaySounds(m_failedSfx);
	}
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (scope != EventScope::Internal || ev.m_eventId != "ev_material_update") return false;
		UpdatePreview();
		UpdateFoodReady();
		if (m_recipe && m_recipe->m_autoCreateRecipe && !m_foodData.empty() &&
			m_recipe->IsEnoughMaterial(Selected().m_id))
			Start(GenerateFoodDelay(Selected()));
		return true;
	}

protected:
	virtual void BeforeCreateProcess() {} // of what is made by itself
	virtual void AfterCreate(FblObject& food) = 0;

	Ref<FblFoodRecipe> m_recipe;
	bool m_isBusy = false;

private:
	FoodMakerData& Selected() { return m_foodData[size_t(m_selected)]; }
	void Browse(int step) {
		int count = int(m_foodData.size());
		m_selected = (m_selected + step + count) % count;
		PlaySounds(m_switchPageSfx);
		UpdatePreview();
	}
	void UpdateFoodReady() {
		for (auto& food : m_foodData)
			food.IsReady = !m_recipe || m_alwaysReady || m_recipe->IsEnoughMaterial(food.m_id);
	}
	void UpdatePreview() {
		if (!m_preview || m_foodData.empty()) return;
		ShowFitted(*m_preview, Selected().m_sprite, m_previewSize);
		if (!m_recipe) return;
		const RecipeData* recipe = m_recipe->GetRecipe(Selected().m_id);
		for (size_t i = 0; i < m_checkmarks.size(); i++)
			if (m_checkmarks[i])
				m_checkmarks[i]->SetActive(
					recipe && i < recipe->CurrentMaterial.size() && recipe->CurrentMaterial[i] > 0);
	}

	Routine GenerateFoodDelay(FoodMakerData& food) {
		co_await NextStep();
		BeforeCreateProcess();
		while (m_isBusy) co_await NextStep();
		CreateFood(food);
	}
	FblObject* CreateFood(FoodMakerData& data) {
		bool isCooked = m_recipe && m_recipe->IsEnoughMaterial(data.m_id);
		bool isMadeAnew = isCooked || (!m_recipe && !data.m_pool.m_gameObjectPool);
		if (isMadeAnew && !isCooked && IsPlenty()) return nullptr;
		FblObject* food = isMadeAnew ? Clone(data.m_path) : data.m_pool.Take();
		if (!food) return nullptr;
		AfterCreate(*food);
		if (isCooked) m_recipe->ConsumeMaterial(data.m_id);
		UpdateFoodReady();
		UpdatePreview();
		return food;
	}
	bool IsPlenty() const {
		return GameController()->m_runtimeObjectCreator->IsPlenty([this](const std::string& path) {
			return std::ranges::find(m_foodData, path, &FoodMakerData::m_path) != m_foodData.end();
		});
	}
	FblObject* Clone(const std::string& path) {
		return GameController()->m_runtimeObjectCreator->CloneFblObject(path, nullptr, {}, false, false);
	}
};

// Puts the food onto its tray.
class FblFoodMaker : public FblFoodMakerBase {
	Ref<FblSurfacePart> m_spawnSurface;

public:
	void Authored(Fields& f) override {
		FblFoodMakerBase::Authored(f);
		f("m_spawnSurface", m_spawnSurface);
	}

protected:
	void AfterCreate(FblObject& food) override {
		if (m_spawnSurface) Serve(food, *m_spawnSurface);
	}
};

// Shakes while it cooks. The food slides out of it, and falls.
class FblFoodMakerWithTween : public FblFoodMakerBase {
	std::string m_onProcessTween = "tw_shake";
	Ref<SceneObject> m_spawnSpot, m_dropPos;
	float m_dropSpeed = 0.8f; // seconds for the whole slide
	bool m_releaseAtEndPos = true;

public:
	void Authored(Fields& f) override {
		FblFoodMakerBase::Authored(f);
		f("m_onProcessTween", m_onProcessTween), f("m_spawnSpot", m_spawnSpot), f("m_dropPos", m_dropPos);
		f("m_dropSpeed", m_dropSpeed), f("m_releaseAtEndPos", m_releaseAtEndPos);
	}
	void OnStartGame() override {
		FblFoodMakerBase::OnStartGame();
		Owner()->Parenting().Loop([this](FblObject& child) {
			if (IsInside(child)) Start(DropObject(&child)); // left in the middle of its slide
		});
	}

protected:
	void BeforeCreateProcess() override {
		if (!Owner()->Tweener().GetExistingTween(m_onProcessTween)) return;
		PlaySound("heavy_machine", true);
		SetBusy(true);
		Owner()->Tweener().PlayOrGoOn(m_onProcessTween, [this] {
			SetBusy(false);
			StopSound("heavy_machine", true);
		});
	}
	void AfterCreate(FblObject& food) override {
		if (!m_spawnSpot) return;
		GameController()->GetLayerController().ChangeParent(food, *m_spawnSpot, 0);
		food.RootTransform().SetLocalPos({});
		PuffAt(food);
		Start(DropObject(&food));
	}

private:
	void SetBusy(bool isBusy) {
		m_isBusy = isBusy;
		if (m_recipe) m_recipe->IsBusy = isBusy;
	}
	bool IsInside(const FblObject& food) const { return m_spawnSpot && food.Object().IsBelow(*m_spawnSpot); }
	Routine DropObject(Ref<FblObject> food) {
		Vector2 to = m_dropPos ? m_dropPos->LocalPosition().XY() : Vector2();
		float way = to.Length(), gone = way > 0 ? food->RootTransform().LocalPos().Length() / way : 1;
		co_await Glide(to * gone, to, m_dropSpeed * (1 - gone), [&](Vector2 at) {
			if (food && IsInside(*food)) food->RootTransform().SetLocalPos(at);
		});
		if (m_releaseAtEndPos && food && IsInside(*food)) Release(*food);
	}
	// Onto its own tray, which makes room for it, or off the slide to the next free spot.
	void Release(FblObject& food) {
		if (auto* tray = Object().GetBelow<FblSurfacePart>()) LetFall(food, tray);
		else LetGo(food);
	}
};

COMPONENT(FblFoodMaker)
COMPONENT(FblFoodMakerWithTween)

} // namespace Kestrane::Fablion
