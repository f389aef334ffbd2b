#include "props/nature/soil.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "framework/string_ext.h"
#include "props/nature/pest.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// ---- FblSoil

void FblSoil::Authored(Fields& f) {
	f("m_currentPlantSeed", m_currentPlantSeed), f("m_dropArea", m_dropArea);
	f("m_defaultTree", m_defaultTree), f("m_seedSign", m_seedSign);
}

void FblSoil::AfterInitComponent() {
	SceneObject* above = Object().Parent();
	m_isGround = !above || !above->GetAbove<FblObject>();
}

// What was saved is read before the next step.
Routine FblSoil::Initialize() {
	co_await NextStep();
	if (m_loadedFromSave) co_return;
	LogInfo("FblSoil Load From Init, " + Object().name);
	ReplaceDefaultTree();
	ShowState();
}

void FblSoil::ReplaceDefaultTree() {
	FblPlant* tree = m_defaultTree;
	if (FblPlant* plant = tree ? CreatePlant(&tree->Object(), false) : nullptr) plant->InitDefaultItem(true);
	RemoveDefaultTree();
}

void FblSoil::RemoveDefaultTree() {
	FblObject* standing = m_defaultTree ? m_defaultTree->Owner() : nullptr; // none: it's a template
	m_defaultTree = nullptr;
	if (standing) GameController()->GetDestructionController().ToTrash(*standing);
}

FblPlant* FblSoil::CreatePlant(SceneObject* prefab, bool useParticle) {
	FblObject* created =
		GameController()->m_runtimeObjectCreator->CloneFblObject(prefab, m_dropArea, {}, "", useParticle, false);
	m_currentTree = created ? created->GetFblComponent<FblPlant>() : nullptr;
	ListenToPlant();
	return m_currentTree;
}

void FblSoil::ListenToPlant() {
	if (!m_currentTree) return;
	m_currentTree->OnDestroy = [soil = Ref(this)](FblPlant& plant) {
		if (soil) soil->OnTreeDestroyed(plant);
	};
}

static SceneObject* SeedPlant(const std::string& seed) { return LoadTemplate("Prefabs/Objects/SeedPlant/" + seed); }

void FblSoil::Poured() {
	if (!IsThirsty()) return;
	if (FblPlant* plant = CreatePlant(SeedPlant(m_currentPlantSeed), true)) plant->Grow();
	SeedSignCheck();
}

void FblSoil::CreateInstantPlant() {
	if (!IsThirsty()) return;
	if (FblPlant* plant = CreatePlant(SeedPlant(m_currentPlantSeed), false)) plant->InitDefaultItem(true);
	ShowState();
}

void FblSoil::SetPlantSeed(const std::string& plantId) {
	m_currentPlantSeed = plantId;
	SeedSignCheck();
}

void FblSoil::SeedSignCheck() {
	if (!m_seedSign) return;
	m_seedSign->SetActive(IsThirsty());
	auto* picture = m_seedSign->Get<SpriteRenderer>();
	if (!picture || !IsThirsty()) return;
	if (auto sprite = LoadSprite("Sprites/Garden/sign-" + StringExt::ToLower(m_currentPlantSeed)))
		picture->sprite = sprite;
}

void FblSoil::OnTreeDestroyed(FblPlant& target) {
	if (m_currentTree != &target) return;
	m_currentTree = nullptr;
	m_currentPlantSeed.clear();
}

void FblSoil::Saved(Fields& f) {
	m_savedTree = m_currentTree ? m_currentTree->Object().name : "";
	m_isDefault = m_defaultTree;
	f("m_currentTree", m_savedTree), f("m_currentPlantSeed", m_currentPlantSeed), f.Flag("m_isDefault", m_isDefault);
}

void FblSoil::OnLoaded() {
	LogInfo("FblSoil Load JSon, " + Object().name);
	m_loadedFromSave = true;
	if (m_isDefault) ReplaceDefaultTree();
	RemoveDefaultTree();
	SceneObject* tree = m_savedTree.empty() || !m_dropArea ? nullptr : DropArea().FindChild(m_savedTree);
	if (!m_currentTree && tree) m_currentTree = tree->Get<FblPlant>();
	ListenToPlant();
	ShowState();
}

// ---- FblAdvanceSoil

void FblAdvanceSoil::Authored(Fields& f) {
	FblSoil::Authored(f);
	f("m_pestParent", m_pestParent);
}

const char* FblAdvanceSoil::DigTween() const { return m_isDug || Plant() ? m_dug : m_undug; }

void FblAdvanceSoil::ShowState() {
	FblSoil::ShowState();
	Owner()->Tweener().ShowEnd(DigTween());
	CheckCurrentTree();
}

void FblAdvanceSoil::CheckCurrentTree() {
	if (!Plant()) return;
	m_pestSpawner = Plant()->Owner()->GetFblComponent<FblPestSpawner>();
	if (m_pestSpawner) m_pestSpawner->CurrentSoil = this;
	Plant()->OnStartDestroy = [soil = Ref(this)](FblPlant&) {
		if (soil) soil->OnTreeStartDestroyed();
	};
}

void FblAdvanceSoil::Poured() {
	FblSoil::Poured();
	CheckCurrentTree();
}

void FblAdvanceSoil::DugProgress(float dt) {
	if (m_dugCtr >= m_dugTime) return;
	m_dugCtr += dt;
	if (m_dugCtr < m_dugTime) return;
	m_isDug = true;
	m_isDugProgress = false;
	Owner()->Tweener().PlayTween(DigTween());
}

// What is left half dug slowly fills in again.
void FblAdvanceSoil::UpdateComponent(float dt) {
	if (!m_isDug && !m_isDugProgress) m_dugCtr = std::max(m_dugCtr - m_dugRestoreMod * dt, 0.0f);
	if (m_pestSpawner) m_pestSpawner->Simulate(dt);
}

void FblAdvanceSoil::OnTreeStartDestroyed() {
	if (m_pestSpawner) m_pestSpawner->Dismiss();
	m_pestSpawner = nullptr;
}

void FblAdvanceSoil::OnTreeDestroyed(FblPlant& target) {
	if (Plant() != &target) return;
	FblSoil::OnTreeDestroyed(target);
	m_dugCtr = 0;
	m_isDug = false;
	Owner()->Tweener().PlayTween(DigTween());
}

void FblAdvanceSoil::Saved(Fields& f) {
	FblSoil::Saved(f);
	f.Flag("m_isDug", m_isDug);
}

// ---- PottedPlant

// It has its earth already, so it takes no seeds; but it's watered.
//
//	"Movable": { "picture": "Sprites/Home/cactus", "type": ["Toy"] }, "PottedPlant": {}
class PottedPlant : public Builder {
public:
	void Authored(Fields&) override {}
	void Build(SceneObject& object) override {
		SceneObject* picture = object.Find("Parts/Picture");
		if (!picture) return;
		AddPlace(object, "PlantPlace", picture->LocalPosition().XY(), picture->Get<SpriteRenderer>()->sprite->size);
		object.Add<FblSoil>();
	}
};

COMPONENT(FblSoil)
COMPONENT(FblAdvanceSoil)
BUILDER(PottedPlant)

} // namespace Kestrane::Fablion
