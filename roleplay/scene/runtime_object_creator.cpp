#include "roleplay/scene/runtime_object_creator.h"
#include "engine/classes.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/game_persister.h"
#include "roleplay/scene/particle_pool.h"
#include "roleplay/scene/persister.h"

namespace Kestrane::Fablion {

void FblRuntimeObjectCreator::Authored(Fields& f) { f("m_gameController", m_gameController); }

void FblRuntimeObjectCreator::Init(Fablion::FblPersister* persister) {
	m_persister = persister;
	m_pendingData.clear();
}

FblObject* FblRuntimeObjectCreator::CloneFblObject(
	const std::string& path, FblUnmoveColliderPart* place, Vector2 localPos, bool useParticle, bool autoRelease) {
	return CloneFblObject(
		LoadTemplate(Constants::ResourceObjects + path), place, localPos, "", useParticle, autoRelease);
}

FblObject* FblRuntimeObjectCreator::CloneFblObject(SceneObject* prefab, FblUnmoveColliderPart* place, Vector2 localPos,
	const std::string& nameTag, bool useParticle, bool autoRelease) {
	if (!prefab || !prefab->Get<FblObject>()) return nullptr;
	FblGameController& game = *m_gameController;
	if (!prefab->Get<PrefabPath>())
		ReportProblem("has no PrefabPath, so what is made from it goes with this visit", prefab);
	FblObject& object = *Clone(*prefab).Get<FblObject>();
	auto* origin = object.Object().Get<PrefabPath>();
	if (origin && origin->IsEmpty()) origin->SetResourcePath(TemplatePath(*prefab));
	NameAnew(object, nameTag);
	SetUp(object);

	auto& layers = game.GetLayerController();
	auto* hopper = autoRelease ? object.GetFblComponent<FblGravityable>() : nullptr;
	if (place && !hopper) layers.ChangeParent(object, place->Object(), FblLayerController::InFront);
	else layers.ToDragLayer(object);
	object.RootTransform().SetLocalPos(localPos);
	object.RootTransform().SetLocalRotation(0); // also in a place that is tilted now
	if (place && hopper) object.RootTransform().SetPos(place->Object().PointToWorld(localPos));
	if (useParticle && object.Parts().Data()) PuffAt(object);
	if (hopper) hopper->Jump();
	return &object;
}

void FblRuntimeObjectCreator::NameAnew(FblObject& object, const std::string& tag) {
	do object.Object().name = tag + m_persister->GenerateName();
	while (m_gameController->GetObjectById(object.Object().name)); // a number that was given before the last save
}

// With all that its template holds: it may hop at once, and who looks on asks what is in it.
void FblRuntimeObjectCreator::SetUp(FblObject& object) {
	FblGameController& game = *m_gameController;
	std::vector<Ref<FblObject>> all;
	for (FblObject* each : object.Object().GetAllBelow<FblObject>()) {
		if (each != &object && ObjectProgressSaver::IsMoveable(*each)) {
			NameAnew(*each, each->Object().name);
			each->Object().tag = Constants::UnsaveableTag; // the template brings another one tomorrow
		}
		game.FblObjSetup(*each);
		all.push_back(each);
	}
	game.GetWaterSurfaceController().RemoveDeepWaterMaterial(object); // a copy of something wet is dry
	for (FblObject* each : all)
		if (each) each->InitObject(*game.SceneStarter(), game);
	for (FblObject* each : all)
		if (each) each->AfterInit(game);
	for (FblObject* each : all)
		if (each) game.GetCollisionController().OnAddNewFblObject(*each);
}

void FblRuntimeObjectCreator::CreatePendingFblObject(SceneObject* prefab, FblUnmoveColliderPart* place,
	Vector2 localPos, const std::string& nameTag, bool useParticle, bool autoRelease, OnCreated onCreated) {
	m_pendingData.push_back({prefab, place, localPos, nameTag, useParticle, autoRelease, std::move(onCreated)});
}

void FblRuntimeObjectCreator::OnUpdateDone() {
	for (size_t i = 0; i < m_pendingData.size(); i++) { // a callback may ask for more
		PendingData data = m_pendingData[i];
		FblObject* created = CloneFblObject(
			data.m_prefab, data.m_place, data.m_localPos, data.m_nameTag, data.m_useParticle, data.m_autoRelease);
		if (data.m_onCreated) data.m_onCreated(created);
	}
	m_pendingData.clear();
}

bool FblRuntimeObjectCreator::IsPlenty(const std::function<bool(const std::string& path)>& isItsOwn) const {
	auto things = m_gameController->ObjectsRoot()->GetAllBelow<PrefabPath>();
	return std::ranges::count_if(things, [&](const PrefabPath* origin) {
		auto* thing = origin->Object().Get<FblObject>();
		bool isMadeHere = thing && thing->OriginalScene.empty() && !thing->IsInTrash();
		return isMadeHere && isItsOwn(origin->m_path);
	}) >= 40;
}

SceneObject& FblRuntimeObjectCreator::CloneObject(
	SceneObject& prefab, SceneObject* parent, const std::string& newName, int siblingIndex, bool isAdd) {
	SceneObject& clone = Clone(prefab, parent);
	clone.name = newName;
	clone.tag = Constants::UnsaveableTag; // puffs, waves and foam are gone tomorrow
	if (!isAdd) clone.SetSiblingIndex(siblingIndex);
	m_gameController->GetLayerController().AddNewObject(clone, siblingIndex, isAdd);
	return clone;
}

void FblRuntimeObjectCreator::DestroyObject(SceneObject& object, bool sortSortingGroup) {
	m_gameController->GetLayerController().RemoveObject(object, sortSortingGroup);
	object.Destroy();
}

MaterialPtr FblRuntimeObjectCreator::CloneMaterial(const MaterialPtr& material) const {
	return material ? material->Clone() : nullptr;
}

COMPONENT(FblRuntimeObjectCreator)

} // namespace Kestrane::Fablion
