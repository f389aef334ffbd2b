#include "props/behaviours/spawner_pool.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/gravity_controller.h"
#include "roleplay/model/particle_pool.h"
#include "roleplay/scene/game_controller.h"

namespace Kestrane::Fablion {

void SpawnerPool::Initialize() {
	ObjectsList.clear();
	if (!m_gameObjectPool) return;
	for (FblObject* object : m_gameObjectPool->GetAllBelow<FblObject>()) ObjectsList.push_back(object);
}

FblObject* SpawnerPool::Take() {
	std::erase_if(ObjectsList, [](FblObject* object) { return !object; });
	if (ObjectsList.empty()) return nullptr;
	FblObject& object = *ObjectsList.front();
	ObjectsList.erase(ObjectsList.begin());
	object.Object().SetActive(true);
	return &object;
}

FblObject* SpawnerPool::PutOut(FblGameController& game, FblUnmoveColliderPart* place, bool isFirst) {
	auto* surface = dynamic_cast<FblSurfacePart*>(place);
	FblObject* object = surface ? Take() : nullptr;
	if (object) game.GetGravityController().ForceAddToSurface(*object, *surface, isFirst ? "first" : "last", true);
	return object;
}

void MakeRoomFor(FblObject& next, FblUnmoveColliderPart& place, float further) {
	std::vector<Ref<FblObject>> before;
	place.OwnerObject()->Parenting().Loop([&](FblObject& held) {
		if (&held != &next && held.Object().IsSelfActive() && held.Object().Parent() == &place.Object())
			before.push_back(&held);
	});
	for (FblObject* held : before) {
		if (!held) continue;
		float aside = (held->Parts().Size().x + next.Parts().Size().x) / 2; // the smoke hides this step
		held->RootTransform().SetLocalPos(held->RootTransform().LocalPos() + Vector2{aside + further, 0});
		LetGo(*held, DragColliderExitType::ForceExit);
	}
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

void Serve(FblObject& next, FblSurfacePart& tray) {
	next.GameController()->GetGravityController().ForceAddToSurface(next, tray, "last", true);
	PuffAt(next);
	MakeRoomFor(next, tray);
}

COMPONENT(FblDragDropSpawnerUnit)

} // namespace Kestrane::Fablion
