#include "props/behaviours/spawner_pool.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

void SpawnerPool::Initialize() {
	auto* holder = m_gameObjectPool ? m_gameObjectPool->GetAbove<FblObject>() : nullptr;
	ObjectsList = holder ? HeldIn(m_gameObjectPool, *holder) : std::vector<Ref<FblObject>>();
}

bool SpawnerPool::HasMore() const { return std::ranges::any_of(ObjectsList, &Ref<FblObject>::Get); }

FblObject* SpawnerPool::Take() {
	std::erase_if(ObjectsList, [](FblObject* object) { return !object; });
	if (ObjectsList.empty()) return nullptr;
	FblObject& object = *ObjectsList.front();
	ObjectsList.erase(ObjectsList.begin());
	object.Object().SetActive(true);
	return &object;
}

FblObject* SpawnerPool::TakeAny() {
	FblObject* object = DrawLot(ObjectsList);
	if (object) object->Object().SetActive(true);
	return object;
}

FblObject* SpawnerPool::PutOut(FblUnmoveColliderPart* tray) {
	auto* surface = dynamic_cast<FblSurfacePart*>(tray);
	FblObject* object = surface ? Take() : nullptr;
	if (object) object->GameController()->GetGravityController().ForceAddToSurface(*object, *surface);
	return object;
}

void SpawnerPool::ServeNext(FblUnmoveColliderPart* tray) {
	auto* surface = dynamic_cast<FblSurfacePart*>(tray);
	if (FblObject* next = surface ? Take() : nullptr) Serve(*next, *surface);
}

std::vector<Ref<FblObject>> HeldIn(const SceneObject* place, const FblObject& holder) {
	std::vector<Ref<FblObject>> held;
	holder.Parenting().Loop([&](FblObject& child) {
		if (place && child.Object().IsBelow(*place)) held.push_back(&child);
	});
	return held;
}

FblObject* DrawLot(std::vector<Ref<FblObject>>& stock) {
	std::erase_if(stock, [](FblObject* object) { return !object; });
	if (stock.empty()) return nullptr;
	auto drawn = stock.begin() + RandomInt(0, int(stock.size()));
	FblObject* object = *drawn;
	stock.erase(drawn);
	return object;
}

void Serve(FblObject& next, FblSurfacePart& tray, bool hasPuff) {
	next.GameController()->GetGravityController().ForceAddToSurface(next, tray);
	if (hasPuff) PuffAt(next);
	MakeRoomFor(next, tray);
}

COMPONENT(FblDragDropSpawnerUnit)

} // namespace Kestrane::Fablion
