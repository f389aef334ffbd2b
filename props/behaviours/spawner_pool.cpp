#include "props/behaviours/spawner_pool.h"
#include "engine/classes.h"
#include "engine/layers.h"
#include "engine/random.h"
#include "framework/renderer_ext.h"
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

static bool IsFree(const FblObject& thing, float aside) {
	const BoxCollider2D* bottom = thing.Bottom() ? thing.Bottom()->Box2D() : nullptr;
	if (!bottom) return true;
	Vector2 foot = Collider2DExtensions::Pos(*bottom) + Vector2{aside, 0}, size = Collider2DExtensions::Size(*bottom);
	auto below = BoxCast(foot, size, {0, -1}, 20, Constants::LayerSurfaceIndex);
	if (!below.empty()) foot.y -= below.front().distance;
	return BoxCast(foot, size, {0, -1}, 0, IgnoreRaycastLayer).empty();
}

// How far a thing goes that falls off: to either side, and farther and farther, until it lands where nothing stands
// yet.
static float WayOff(const FblObject& thing, float nearest) {
	float width = std::copysign(thing.Parts().Size().x, nearest);
	for (int i = 0; i < 16; i++) {
		float aside = (nearest + width * float(i / 2)) * (i % 2 == 0 ? 1.0f : -1.0f);
		if (IsFree(thing, aside)) return aside;
	}
	return nearest;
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
		float aside = side * ((held->Parts().Size().x + next.Parts().Size().x) / 2 + further);
		float x = held->RootTransform().LocalPos().x;
		BoxCollider2D* tray = place.GetCollider2D();
		bool hasRoom =
			tray && std::abs(x + aside - tray->offset.x) + held->Parts().Size().x / 2 < tray->size.x / 2 + 0.1f;
		if (hasRoom) next.GameController()->GetGravityController().SetSurfaceFromCollision(tray);
		else aside = WayOff(*held, aside);
		held->RootTransform().SetLocalPos({x + aside, held->RootTransform().LocalPos().y}); // the smoke hides this step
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
