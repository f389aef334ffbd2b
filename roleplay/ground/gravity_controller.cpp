#include "roleplay/ground/gravity_controller.h"
#include "engine/layers.h"
#include "framework/rect_ext.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/making_room.h"
#include "roleplay/ground/surroundings.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/prefab_path.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/who_carries_whom.h"
#include <ranges>

// What no place has taken falls onto the first surface below it that would have it (GetGravityTargetSurface). A surface
// refuses (IsValidSurface):
//
// | What                                        | For example                             | In                      |
// |---------------------------------------------|-----------------------------------------|-------------------------|
// | comes to a full one                         | a third cup on a tray for two           | TakesOneMore            |
// | is too wide, or is more than half beside it | a ball on a saucer, or at a tray's edge | HasRoom, IsHalfBeside   |
// | would slide off                             | a ball on a steep slide                 | IsTooSteep              |
// | would be behind its door                    | a jar, let go before a shut cupboard    | IHider                  |
// | is or carries somebody, and it carries none | a child on a shelf                      | MayCarry                |
// | is of the wrong kind                        | a shoe on a burger                      | IsOfItsKind             |

namespace Kestrane::Fablion {

FblGravityController::FblGravityController(FblGameController& gameController)
	: m_controller(&gameController), m_castLayer(LayerOf(Constants::LayerSurface)),
	  m_ignoreCastLayer(LayerOf(Constants::LayerIgnoreRaycast)) {}

void FblGravityController::RetainComponent(IComponent& item) {
	if (auto* checker = dynamic_cast<ISurfaceTargetChecker*>(&item)) m_surfaceChecker[item.Owner()].push_back(checker);
	if (auto* checker = dynamic_cast<IObjFallIntoSurfaceChecker*>(&item))
		m_objFallIntoSurfaceChecker[item.Owner()].push_back(checker);
}

// ---- Falls

// Landing listeners may start other falls: those join the next pass.
void FblGravityController::UpdateController(float dt) {
	std::vector<Ref<IGravityable>> falling;
	for (auto& entry : m_gravityables) falling.push_back(entry.key);
	for (IGravityable* gravityable : falling)
		if (gravityable && m_gravityables.Has(gravityable)) gravityable->OnMove(dt);
	for (auto& done : std::exchange(m_gravityablesDone, {})) m_gravityables.Erase(done);
}

// The one that it was let go over; if it would be hidden there, perhaps not further below.
static FblSurfacePart* TargetOf(
	FblGravityController& gravity, FblObject& obj, FblSurfacePart* onto, Descent how, LandingSpot& spot) {
	if (!onto)
		return gravity.GetGravityTargetSurface(
			obj, gravity.GetGravitySurfaceCandidates(obj, how.outOfBgOffset), how, spot);
	FblSurfacePart* target = gravity.GetGravityTargetSurface(obj, {onto->GetCollider2D()}, how, spot);
	if (!target || how.isForceMode || spot.isFound) return target;
	how.isSurfaceCheck = false;
	LandingSpot below;
	Vector2 hand = obj.RootTransform().Pos();
	if (float rise = spot.foot.y - obj.WorldBottomPos().y; rise > 0) { // from there the floor before it is below
		obj.RootTransform().SetY(hand.y + rise);
		how.outOfBgOffset.y = 0;
	}
	auto candidates = gravity.GetGravitySurfaceCandidates(obj, how.outOfBgOffset);
	std::ranges::stable_partition(candidates, // first on the same piece of furniture
		[&](BoxCollider2D* box) { return box->Object().GetAbove<FblObject>() == target->OwnerObject(); });
	FblSurfacePart* other = gravity.GetGravityTargetSurface(obj, candidates, how, below);
	obj.RootTransform().SetPos(hand);
	bool isOverboard = other && how.fall == Fall::WithHop && other->GetUnmoveCollideableData()->m_isWaterSurface;
	if (!other || !below.isFound || isOverboard) return target;
	spot = below;
	return other;
}

bool FblGravityController::InitFall(
	FblObject& fallObj, Vector2 outOfBgOffset, bool isForceMode, FblSurfacePart* onto, Fall fall) {
	LandingSpot spot;
	const Descent how{outOfBgOffset, onto != nullptr, isForceMode, fall};
	FblSurfacePart* target = TargetOf(*this, fallObj, onto, how, spot);
	if (!target) return false;
	m_controller->GetLayerController().ChangeParent(fallObj, target->Object(), spot.index);

	Ref<IGravityable> gravityable = fallObj.GetFblComponent<IGravityable>();
	Ref<FblSurfacePart> part = target;
	for (IGravityTrigger* trigger : fallObj.ComponentSystem().GetComponents<IGravityTrigger>()) trigger->OnInitFall();
	for (auto* trigger : target->OwnerObject()->ComponentSystem().GetComponents<ISurfaceColliderTrigger>())
		if (gravityable) trigger->OnSelectedSurface(*gravityable);
	if (part && part->GetUnmoveCollideableData()->m_makesRoom) FreeAPlace(*part, fallObj);
	for (FblObject* buried : spot.buried) // but what is cut on a full block stays there
		if (buried && !isForceMode && MayBePushedAside(*buried, fallObj)) GiveWay(*buried, fallObj);

	auto* own = fallObj.Object().Get<FblGravityable>();
	if (!own || !part) return true;
	// A surface that moves takes the landing point along while the object still hops.
	auto setFall = [this, own = Ref(own), part, onPart = target->Object().PointToLocal(spot.foot), outOfBgOffset] {
		if (own && part) SetFall(*own, *part, part->Object().PointToWorld(onPart), outOfBgOffset);
	};
	bool isWater = target->GetUnmoveCollideableData()->m_isWaterSurface;
	if (fall == Fall::WithHop) own->JumpRelease(isWater, spot.foot, setFall);
	else setFall();
	return true;
}

// Boards are looked for from a little above the foot: there a carpet may end, but not the floor around it.
static void PutCarpetFirst(std::vector<BoxCollider2D*>& candidates, Vector2 foot) {
	auto part = [](BoxCollider2D* box) { return box->Object().Get<FblSurfacePart>(); };
	auto first = std::ranges::find_if(candidates, [&](auto* box) { return part(box) && part(box)->IsFloor(); });
	if (first == candidates.end()) return;
	std::stable_partition(first, candidates.end(), [&, &floor = (*first)->Object()](auto* box) {
		return part(box) && !part(box)->IsBoard() && !box->Object().IsBelow(floor) && box->Contains(foot);
	});
}

std::vector<BoxCollider2D*> FblGravityController::GetGravitySurfaceCandidates(FblObject& obj, Vector2 outOfBgOffset) {
	std::vector<BoxCollider2D*> candidates;
	auto* gravityable = obj.GetFblComponent<IGravityable>();
	if (!gravityable) return candidates;
	for (auto& hit : gravityable->GetLandedAreaCandidates(m_castLayer, m_ignoreCastLayer, outOfBgOffset))
		if (auto* box = dynamic_cast<BoxCollider2D*>(hit.collider.Get())) candidates.push_back(box);
	PutCarpetFirst(candidates, obj.WorldBottomPos());
	return candidates;
}

static bool IsOver(const FblObject& thing, const FblObject& other) {
	Collider2D* area = other.Parts().TapArea();
	return area && BoundsExtensions::Intersects(area->WorldBounds(), {thing.WorldBottomPos(), {}});
}

// The first surface below on which a finger would find it. What stands on the floor catches what comes down from above
// the floor, unless it's full, and what is let go over it; people walk behind it.
FblSurfacePart* FblGravityController::GetGravityTargetSurface(
	FblObject& obj, const std::vector<BoxCollider2D*>& candidates, const Descent& how, LandingSpot& spot) {
	bool fallsToFloor = false;
	FblSurfacePart* target = nullptr;
	for (BoxCollider2D* candidate : candidates) {
		auto* part = candidate->Object().Get<FblSurfacePart>();
		Vector2 landedPos;
		if (!part || !IsValidSurface(obj, part, how, landedPos)) continue;
		bool isCaught = (fallsToFloor && !part->IsFblObjectChildFull(&obj)) ||
			(how.fall == Fall::Straight && IsOver(obj, *part->OwnerObject()));
		if (target && target->IsFloor() && !(isCaught && part->Object().IsBelow(target->Object()))) continue;
		LandingSpot there = FindLandingSpot(obj, landedPos, *part, how.fall);
		if (target && !there.isFound) continue;
		target = part;
		spot = there;
		if (spot.isFound && (!part->IsFloor() || IsPerson(&obj))) break;
		fallsToFloor = part->IsFloor() && obj.WorldBottomPos().y > landedPos.y + 0.01f;
	}
	return target;
}

static bool ContainsAny(const std::string& name, const std::vector<std::string>& words) {
	return std::ranges::any_of(
		words, [&](auto& word) { return !word.empty() && name.find(StringExt::ToLower(word)) != std::string::npos; });
}

// What was made while playing has only a number, or a word that all of its pile share. Its template tells what it is.
static std::string NamesOf(const FblObject& obj) {
	auto* origin = obj.Object().Get<PrefabPath>();
	return StringExt::ToLower(obj.Object().name + (origin ? " " + origin->m_path : ""));
}

static bool IsFood(FblObject& obj) {
	auto* mover = obj.GetFblComponent<FblMoveCollider>();
	return mover && mover->HasType(ObjectType::Food);
}

static bool IsFoodStacker(FblObject* obj) {
	auto* gravityable = obj ? obj->GetFblComponent<FblGravityable>() : nullptr;
	return gravityable && gravityable->IsFoodStacker();
}

// Where a thing meets a surface. All of it is seen from the surface, which may be tilted and on its way.
struct Footing {
	float left, right, bottom, top; // of the surface
	Vector2 foot;                   // the middle of the thing's lower edge, before it moves
	Vector2 down;                   // the way that it falls
	float width;                    // of its lower edge, at its own size and not the hand's
	bool isUpperEdge;               // what is let go in it comes up, and before a board's front, too

	Footing(BoxCollider2D& surface, IGravityable& thing)
		: left(surface.offset.x - surface.size.x / 2), right(surface.offset.x + surface.size.x / 2),
		  bottom(surface.offset.y - surface.size.y / 2), top(surface.offset.y + surface.size.y / 2) {
		FblObject& owner = *thing.Owner();
		Vector2 world = owner.WorldBottomPos();
		foot = surface.Object().PointToLocal(world);
		down = surface.Object().PointToLocal(world - Vector2{0, 1}) - foot;
		width = thing.BottomPart().Box2D()->size.x * owner.RootTransform().DefaultScale().x;
		auto* part = surface.Object().Get<FblSurfacePart>();
		bool isBoard = part && part->IsBoard();
		isUpperEdge =
			isBoard || (part && part->GetUnmoveCollideableData() && part->GetUnmoveCollideableData()->m_hasFront);
		if (isBoard) bottom = top - FblGravityable::BoardFront;
	}
	bool IsTooSteep() const { return down.y > -0.5f * down.Length(); }
	bool IsBelow() const { return foot.y < bottom - 0.01f; }
	bool HasRoom() const { return width <= right - left; }
	bool IsHalfBeside(bool isPushedUp) const {
		float middle = Landing(isPushedUp).x;
		return middle < left || middle > right;
	}
	// Straight down to the upper edge; what is inside already stays at its height, unless it floats up.
	Vector2 Landing(bool isPushedUp) const {
		float y = isUpperEdge ? top : isPushedUp ? bottom : std::clamp(foot.y, bottom, top);
		return {foot.x + (y - foot.y) / down.y * down.x, y};
	}
};

static bool IsOfItsKind(const FblSurfacePart& part, FblObject& obj, const GravityBottomData& bottom) {
	const UnmoveCollideableData& data = *part.GetUnmoveCollideableData();
	if (ContainsAny(StringExt::ToLower(part.OwnerObject()->Object().name), bottom.m_ignoreSurfaceType)) return false;
	std::string name = NamesOf(obj);
	return (data.m_onlyAccepted.empty() || ContainsAny(name, data.m_onlyAccepted)) &&
		!ContainsAny(name, data.m_notAccepted);
}

bool FblGravityController::IsValidSurface(
	FblObject& obj, FblSurfacePart* part, const Descent& how, Vector2& landedPos) {
	UnmoveCollideableData* data = part ? part->GetUnmoveCollideableData() : nullptr;
	auto* gravityable = obj.GetFblComponent<IGravityable>();
	BoxCollider2D* bottom = gravityable ? gravityable->BottomPart().Box2D() : nullptr;
	if (!data || !bottom || !part->GetCollider2D() || !part->GetFblUnmoveCollider()->IsAccessible()) return false;
	FblObject& owner = *part->OwnerObject();
	bool isLeaving = how.fall == Fall::WithHop; // perhaps to make room here
	if (isLeaving ? part->IsFblObjectChildFull(&obj) : !TakesOneMore(*part, &obj)) return false;
	if (&owner == &obj || owner.Object().IsBelow(obj.Object())) return false; // nor on what it carries
	if (IHider::IsInFrontOf(*part, obj, obj.WorldBottomPos().x) || !MayCarry(*part, obj)) return false;
	if (auto* checkers = m_surfaceChecker.Find(&obj))
		for (ISurfaceTargetChecker* checker : *checkers)
			if (checker && !checker->IsValidSurface(*part)) return false;
	if (auto* checkers = m_objFallIntoSurfaceChecker.Find(&owner))
		for (IObjFallIntoSurfaceChecker* checker : *checkers)
			if (checker && !checker->IsValidFallingObj(obj)) return false;
	bool stacksFood = IsFoodStacker(&owner) && obj.GetFblComponent<FblMoveCollider>();
	if (stacksFood && (!IsFood(obj) || !part->Held(&obj).empty())) return false;
	Footing footing(*part->GetCollider2D(), *gravityable);
	bool isPushedUp = how.outOfBgOffset.y < 0;
	if (footing.IsTooSteep() || !footing.HasRoom()) return false;
	if (footing.IsBelow() && !isPushedUp && !how.isSurfaceCheck) return false; // into an opening it rises
	if (!IsOfItsKind(*part, obj, gravityable->BottomPart())) return false;
	bool isForced = how.isSurfaceCheck || (how.isForceMode && data->m_isBottomScreenBorder);
	if (!isForced && how.outOfBgOffset.x == 0 && footing.IsHalfBeside(isPushedUp)) return false;
	bool isCentered = data->m_surfaceCenterLanded || stacksFood;
	landedPos = GetLandedPos(*part->GetCollider2D(), *gravityable, how.outOfBgOffset, isCentered);
	return true;
}

Vector2 FblGravityController::GetLandedPos(
	BoxCollider2D& surface, IGravityable& fallingObj, Vector2 offset, bool forceCenter) const {
	Footing footing(surface, fallingObj);
	Vector2 landing = footing.Landing(offset.y < 0);
	float first = footing.left + footing.width / 2, last = footing.right - footing.width / 2;
	if (forceCenter) landing.x = 0;
	else if (offset.x < 0) landing.x = first;
	else if (offset.x > 0) landing.x = last;
	else landing.x = std::max(first, std::min(landing.x, last));
	return surface.Object().PointToWorld(landing);
}

void FblGravityController::SetFall(
	IGravityable& gravityable, FblSurfacePart& part, Vector2 targetPos, Vector2 outOfBGOffset) {
	auto& collisions = m_controller->GetCollisionController();
	if (gravityable.Owner() == collisions.DraggedObj() || !collisions.DraggedObj())
		collisions.SubpartCollisionController().ClearSubPartCol();
	std::erase_if(m_gravityablesDone, [&](auto& done) { return done == &gravityable; });
	m_gravityables[&gravityable] = &part;
	bool isWater = part.GetUnmoveCollideableData()->m_isWaterSurface;
	gravityable.SetFall(targetPos, outOfBGOffset, isWater ? Constants::SurfaceWater : part.Object().name);
	if (isWater) m_controller->GetWaterSurfaceController().AddToSurface(*gravityable.Owner(), part);
}

void FblGravityController::OnFallDone(IGravityable& fallingObj, bool isCanceled) {
	auto* entry = m_gravityables.Find(&fallingObj);
	if (!entry) return;
	Ref<FblSurfacePart> part = *entry;
	Ref<IGravityable> landed = &fallingObj;
	m_gravityablesDone.push_back(landed); // before the listeners: one of them may start the next fall
	if (isCanceled || !part) return;
	for (ILandedListener* listener : fallingObj.Owner()->ComponentSystem().GetComponents<ILandedListener>())
		if (part) listener->OnLanded(*part);
	if (!part || !part->OwnerObject()) return;
	for (auto* trigger : part->OwnerObject()->ComponentSystem().GetComponents<ISurfaceColliderTrigger>())
		if (landed) trigger->OnObjectLanded(*landed);
}

void FblGravityController::OnObjectStartDrag(FblObject& draggedObj) {
	if (auto* gravityable = draggedObj.GetFblComponent<FblGravityable>()) gravityable->OnObjectStartDrag();
}

static bool IsHeap(const FblUnmoveColliderPart& part) {
	auto* surface = dynamic_cast<const FblSurfacePart*>(&part);
	return surface ? surface->HasPlaceOver() : Surroundings::IsInChest(part);
}

// What lay on the one that was taken out comes down: a robot at the back of a chest. It never left, so nobody hears
// that it lands: a stove would cook it again.
void FblGravityController::SinkIn(const FblObject& basket) {
	for (FblUnmoveColliderPart* part : std::views::reverse(basket.ComponentSystem().UnmoveColliderPart())) {
		if (!IsHeap(*part)) continue;
		bool isSurface = dynamic_cast<FblSurfacePart*>(part);
		float floor =
			isSurface ? Collider2DExtensions::WorldTopBorder(*part->GetCollider2D()) : part->Object().Position().y;
		for (FblObject* thing : std::views::reverse(part->Held())) { // the foremost ones lie below
			auto* gravityable = thing->GetFblComponent<FblGravityable>();
			if (!gravityable || (gravityable->IsMoving() && m_gravityables[gravityable])) continue; // lands first
			Vector2 way = gravityable->WayToRest(), foot = thing->WorldBottomPos() + way; // perhaps it still sinks
			Vector2 from = isSurface ? foot : thing->RootTransform().Pos() + way;
			if (foot.y < floor + 0.1f) continue;
			LandingSpot spot = FindLandingSpot(*thing, from - Vector2{0, foot.y - floor}, *part);
			if (spot.foot.y > foot.y - 0.1f) continue;
			m_controller->GetLayerController().SetSiblingIndex(*thing, spot.index);
			gravityable->SetFall(spot.foot, {}, part->Object().name);
			m_gravityables[gravityable] = nullptr; // no surface that hears of it
		}
	}
}

FblSurfacePart* FblGravityController::GetSurfacePart(const FblObject& obj) const {
	return dynamic_cast<FblSurfacePart*>(obj.Parenting().GetUnmoveColliderPart());
}

void FblGravityController::ForceAddToSurface(FblObject& obj, FblSurfacePart& part, int index, bool isForceXCenter) {
	if (auto* gravityable = obj.GetFblComponent<FblGravityable>()) gravityable->ForceStop();
	BoxCollider2D& box = *part.GetCollider2D();
	Vector2 edge{0, box.offset.y + box.size.y / 2}; // seen from the part, above its middle
	auto& layers = m_controller->GetLayerController();
	if (index == FblLayerController::ByHeight)
		index = layers.GetIndexInParentBasedOnBottom(part.Object().PointToWorld(edge).y, part.Object(), &obj);
	layers.ChangeParent(obj, part.Object(), index);
	if (!isForceXCenter) return;
	obj.RootTransform().SetLocalRotation(0);
	obj.RootTransform().SetLocalPos(edge - (obj.Bottom() ? obj.Bottom()->NormalizedBottomPos() : Vector2()));
}

} // namespace Kestrane::Fablion
