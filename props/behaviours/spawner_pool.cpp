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
	float balance = 0, inTheWay = 99; // seen from the next thing: above 0 is on its right
	auto way = [&](FblObject& held) { return held.RootTransform().LocalPos().x - next.RootTransform().LocalPos().x; };
	place.OwnerObject()->Parenting().Loop([&](FblObject& held) {
		if (&held == &next || !held.Object().IsSelfActive() || held.Object().Parent() != &place.Object()) return;
		before.push_back(&held);
		balance += way(held);
		if (std::abs(way(held)) < std::abs(inTheWay)) inTheWay = way(held);
	});
	if (std::abs(inTheWay) > next.Parts().Size().x) return;
	constexpr float middle = 0.1f;
	bool isFull = before.size() > 2; // one falls off, on any side
	bool goesLeft = std::abs(inTheWay) > middle ? inTheWay < 0 : isFull ? RandomInt(0, 2) == 0 : balance > middle;
	float side = goesLeft ? -1 : 1;
	for (FblObject* held : before) {
		if (!held || way(*held) * side < -middle) continue;
		float aside = (held->Parts().Size().x + next.Parts().Size().x) / 2;
		Vector2 pos = held->RootTransform().LocalPos() + Vector2{side * (aside + further), 0};
		held->RootTransform().SetLocalPos(pos); // the smoke hides this step
		BoxCollider2D* tray = place.GetCollider2D();
		bool hasRoom = tray && std::abs(pos.x - tray->offset.x) + held->Parts().Size().x / 2 < tray->size.x / 2 + 0.1f;
		if (hasRoom) next.GameController()->GetGravityController().SetSurfaceFromCollision(tray);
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
