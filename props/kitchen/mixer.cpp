#include "engine/classes.h"
#include "engine/routines.h"
#include "framework/string_ext.h"
#include "props/behaviours/spawner_pool.h"
#include "props/kitchen/food_marks.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"
#include <sstream>

namespace Kestrane::Fablion {

struct CombinationList {
	std::vector<std::string> m_combination; // a name for each slot, or its kind, for all that have no recipe before it
	std::string m_result;                   // below "Prefabs/Objects/"

	void List(Fields& f) { f("m_combination", m_combination), f("m_result", m_result); }
	bool ReadCombination(const std::vector<std::string>& names, const std::vector<std::string>& kinds) const {
		if (m_combination.size() != names.size()) return false;
		for (size_t i = 0; i < names.size(); i++)
			if (names[i].empty() || (!StringExt::IsEqual(m_combination[i], names[i]) && m_combination[i] != kinds[i]))
				return false;
		return true;
	}
};

// Keeps what is thrown in, one of each kind. When it has all kinds it makes what their recipe says, or gives them back:
// by itself with m_autoCreate, otherwise with the next tap.
class FblConverterMachine : public FblComponentActive,
							public IUserInputTap,
							public IPlaceColliderTrigger,
							public IObjStickIntoPlaceColChecker,
							public IObjFallIntoSurfaceChecker {
	std::vector<std::string> m_allowedMaterial; // a kind for each slot
	std::vector<std::string> m_tweenMaterial;   // show that the slot is filled
	std::string m_tweenOff;                     // shows all of them empty
	std::vector<CombinationList> m_combination;
	bool m_autoCreate = false, m_clearAfterCreate = true;
	Ref<FblSurfacePart> m_spawnSurface;
	Ref<SceneObject> m_materialSurface; // the inside, where things are kept

	std::vector<Ref<FblObject>> m_enteringMaterial, m_objectInside;
	std::vector<std::string> m_materialInside; // a name for each slot; empty: none
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_allowedMaterial", m_allowedMaterial), f("m_tweenMaterial", m_tweenMaterial), f("m_tweenOff", m_tweenOff);
		f("m_combination", m_combination), f("m_autoCreate", m_autoCreate);
		f("m_clearAfterCreate", m_clearAfterCreate), f("m_spawnSurface", m_spawnSurface);
		f("m_materialSurface", m_materialSurface);
	}
	void AfterInitComponent() override { m_materialInside.resize(m_allowedMaterial.size()); }
	void Saved(Fields& f) override {
		std::string slots;
		for (size_t i = 0; i < m_materialInside.size(); i++) slots += (i ? ";" : "") + m_materialInside[i];
		f("m_materialInside", slots);
		m_materialInside.clear();
		std::istringstream names(slots + ";");
		for (std::string name; std::getline(names, name, ';');) m_materialInside.push_back(name);
	}
	void OnLoaded() override { m_materialInside.resize(m_allowedMaterial.size()); }
	// What was still on its way when the game was left is in it now, too.
	void OnStartGame() override {
		for (FblObject* held : Owner()->Parenting().Childs())
			if (held && IsInside(*held)) Keep(*held);
		for (size_t i = 0; i < m_materialInside.size(); i++)
			if (!m_materialInside[i].empty() && i < m_tweenMaterial.size())
				Owner()->Tweener().ShowEnd(m_tweenMaterial[i]);
		if (!m_autoCreate || HasMissingMaterial()) return;
		if (Recipe()) SpawnItem(false);
		else SpawnMaterial();
	}

	void OnTap(Collider2D&) override {
		if (!m_autoCreate) ConvertItem();
	}
	void ConvertItem() {
		if (m_isBusy || !m_enteringMaterial.empty() || HasMissingMaterial()) return;
		m_isBusy = true;
		PlaySound("heavy_machine", true);
		Owner()->Tweener().PlayOrGoOn("tw_machineActive", [machine = Ref(this)] {
			if (machine) machine->Start(machine->Finish());
		});
	}

	bool IsValidStickingObj(FblObject& obj) override {
		auto material = MaterialOf(obj);
		return !m_isBusy && material && m_materialInside[material->slot].empty();
	}
	bool IsValidFallingObj(FblObject& obj) override {
		auto* mover = obj.GetFblComponent<FblMoveCollider>();
		return mover && mover->HasType(ObjectType::Food);
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto material = MaterialOf(data.mover);
		auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!material || !mouth) return;
		m_materialInside[material->slot] = material->name;
		m_enteringMaterial.push_back(&data.mover);
		PlaySound("garbage", true);
		GameController()->GetDestructionController().StickAndSwallow(
			*data.collidedPart1, *mouth,
			[machine = Ref(this), food = Ref(&data.mover), slot = material->slot] {
				if (machine && food) machine->EnterMaterial(*food, slot);
			},
			"halo");
	}

private:
	struct Material {
		size_t slot;
		std::string name;
	};
	std::optional<Material> MaterialOf(FblObject& obj) const {
		auto* food = obj.GetFblComponent<FblCombineMaterial>();
		if (!food) return std::nullopt;
		for (auto& data : food->m_materialData) {
			auto kind = std::ranges::find(m_allowedMaterial, data.m_materialID);
			if (kind != m_allowedMaterial.end())
				return Material{size_t(kind - m_allowedMaterial.begin()), data.m_materialName};
		}
		return std::nullopt;
	}
	bool HasMissingMaterial() const { return std::ranges::any_of(m_materialInside, &std::string::empty); }
	const CombinationList* Recipe() const {
		for (auto& recipe : m_combination)
			if (recipe.ReadCombination(m_materialInside, m_allowedMaterial)) return &recipe;
		return nullptr;
	}

	// ---- In

	void EnterMaterial(FblObject& food, size_t slot) {
		std::erase_if(m_enteringMaterial, [&](auto& entering) { return !entering || entering == &food; });
		Keep(food);
		if (slot < m_tweenMaterial.size()) Owner()->Tweener().PlayTween(m_tweenMaterial[slot]);
		if (m_autoCreate) ConvertItem();
	}
	void Keep(FblObject& food) {
		if (m_materialSurface)
			GameController()->GetLayerController().ChangeParent(food, *m_materialSurface, FblLayerController::InFront);
		food.RootTransform().SetLocalScale({});
		m_objectInside.push_back(&food);
	}
	bool IsInside(const FblObject& held) const { // or on its way in
		SceneObject& at = *held.RootTransform().GetParent();
		return at.Get<FblPlaceColliderPart>() || (m_materialSurface && at.IsBelow(*m_materialSurface));
	}

	// ---- Out

	Routine Finish() {
		co_await NextStep();
		if (Recipe()) {
			SpawnItem(true);
		} else {
			PlaySound("wrong", true);
			SpawnMaterial();
		}
		m_isBusy = false;
		co_await Seconds(1);
		if (!m_isBusy) StopSound("heavy_machine", true);
	}
	void SpawnItem(bool hasPuff) {
		FblObject* product = m_spawnSurface ? GameController()->m_runtimeObjectCreator->CloneFblObject(
												  Recipe()->m_result, m_spawnSurface, {}, false, false)
											: nullptr;
		if (!product) return SpawnMaterial();
		for (FblObject* food : std::exchange(m_objectInside, {})) {
			if (!food) continue;
			if (auto* fruit = food->GetFblComponent<FblFruit>()) ShowFruit(*product, fruit->Look());
			GameController()->GetDestructionController().ToTrash(*food);
		}
		Serve(*product, *m_spawnSurface, hasPuff);
		if (m_clearAfterCreate) ClearMaterial();
	}
	void SpawnMaterial() {
		for (FblObject* food : std::exchange(m_objectInside, {})) {
			if (!food) continue;
			food->RootTransform().SetLocalScale({1, 1});
			PutOut(*food);
		}
		if (m_clearAfterCreate) ClearMaterial();
	}
	void PutOut(FblObject& food) {
		if (m_spawnSurface) GameController()->GetGravityController().ForceAddToSurface(food, *m_spawnSurface);
	}
	void ClearMaterial() {
		Owner()->Tweener().PlayTween(m_tweenOff);
		for (auto& name : m_materialInside) name.clear();
	}
};

COMPONENT(FblConverterMachine)

} // namespace Kestrane::Fablion
