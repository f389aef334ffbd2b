#include "roleplay/interaction/landing_spot.h"
#include "engine/draw.h"
#include "framework/rect_ext.h"
#include "framework/renderer_ext.h"
#include "roleplay/characters/character.h"
#include "roleplay/interaction/draggable.h"
#include "roleplay/interaction/gravityable.h"
#include "roleplay/interaction/layer_controller.h"
#include "roleplay/interaction/user_input_controller.h"
#include "roleplay/interaction/water_area.h"
#include "roleplay/scene/game_controller.h"
#include <limits>

namespace Kestrane::Fablion {

namespace {

constexpr float Gap = 0.05f;   // so much nearer than what it stands in front of
constexpr float Beside = 1.2f; // so far it goes aside, if need be
constexpr float Apart = 0.3f;  // so far from the next thing's middle nobody takes two for one
constexpr int BehindAll = -1, InFrontOfAll = std::numeric_limits<int>::max();

// What stands around the thing, or hangs in front of all that.
struct Neighbour {
	int index;         // among those on the surface
	FblObject* object; // none: it stands nowhere
	float foot;
	std::vector<const SpriteRenderer*> pictures; // also of what it holds
	Vector2 way;                                 // that it still has to fall

	bool IsAt(Vector2 point, Cover least = Cover::Opaque) const {
		return std::ranges::any_of(pictures, [&](auto* picture) { return picture->CoverAt(point - way) >= least; });
	}
	bool CanBeMovedAway() const { return object && object->GetFblComponent<FblDraggable>(); }
};

// The surface with all that is seen there, and with the thing as it would stand.
class View {
public:
	View(FblObject& thing, Vector2 letGo, const FblUnmoveColliderPart& there, float reach);
	LandingSpot BestSpot(Vector2 letGo) const;
	int CountHiddenBy(const LandingSpot& spot) const;
	float RoomAt(Vector2 foot) const; // to the next thing on either side

private:
	void AddWithGuests(const SceneObject& child, int index);
	void Add(const SceneObject& child, int index);
	void AddForeground();

	bool IsThere(Vector2 point, Vector2 foot) const;
	Vector2 MiddleAt(Vector2 foot) const;
	const Neighbour* CoverAt(Vector2 point, int index) const;
	const Neighbour* HangsInFrontOf(Vector2 foot) const;
	const Neighbour* InTheWay(LandingSpot& spot) const;
	bool WouldHide(const Neighbour& other, const LandingSpot& spot) const;

	int IndexAt(float height) const;
	LandingSpot SpotAt(Vector2 foot) const;
	LandingSpot SpotInFrontOf(const Neighbour& other, Vector2 foot) const;

	FblObject& m_thing;
	SceneObject& m_surface;
	FblGameController& m_game;
	Vector2 m_size, m_toRoot;        // from its foot
	float m_left, m_right;           // its borders, as far aside as it may go
	float m_front;                   // it can't come nearer than there
	bool m_isWater, m_hopsOff;       // it may as well go elsewhere: it covers nothing at all
	std::vector<Neighbour> m_others; // from the farthest to the nearest
};

} // namespace

static bool IsPlace(const FblUnmoveColliderPart& part) { return dynamic_cast<const FblPlaceColliderPart*>(&part); }
static bool HopsOff(const FblObject& thing) {
	auto* hopper = thing.GetFblComponent<FblGravityable>();
	return hopper && hopper->IsJumpReleasing;
}
static Vector2 WayToFall(const FblObject& thing) {
	auto* faller = thing.GetFblComponent<FblGravityable>();
	if (!faller || !(faller->IsMoving() || faller->IsJumpReleasing)) return {};
	return thing.RootTransform().GetParent()->PointToWorld(faller->FinalPos()) - thing.RootTransform().Pos();
}
static Vector2 FootOf(const FblObject& thing) { // seen from its root
	return thing.Bottom() ? thing.Bottom()->NormalizedBottomPos() : Vector2();
}

// ---- What is seen there

View::View(FblObject& thing, Vector2 letGo, const FblUnmoveColliderPart& there, float reach)
	: m_thing(thing), m_surface(there.Object()), m_game(*thing.GameController()), m_size(thing.Parts().Size()),
	  m_hopsOff(HopsOff(thing)) {
	const UnmoveCollideableData& data = *there.GetUnmoveCollideableData();
	m_isWater = data.m_isWaterSurface;
	if (!m_isWater) m_toRoot = FootOf(thing) * -1;
	m_left = MiddleAt(letGo).x - m_size.x / 2 - reach, m_right = m_left + m_size.x + 2 * reach;
	m_front = Collider2DExtensions::WorldBottomBorder(*there.GetCollider2D()) - 2 * Gap; // of what stands there
	if (data.m_hasFront) m_front = letGo.y - 0.25f; // a table's broad front is no place to lie
	m_front = IsPlace(there) ? letGo.y : std::min(m_front, letGo.y);

	SceneObject& ground = there.OwnerObject()->Object();
	if (data.m_isBottomScreenBorder)
		for (auto& child : ground.Parent()->Children()) {
			if (child == &ground) break;
			AddWithGuests(*child, BehindAll);
		}
	int index = 0;
	for (auto& child : m_surface.Children())
		if (child != &thing.Object()) AddWithGuests(*child, index++);
	AddForeground();
}

// Who sits on a chair, and what stands on a shelf, is to be seen, too.
void View::AddWithGuests(const SceneObject& child, int index) {
	Add(child, index);
	if (child.Get<FblDraggable>()) return;
	for (auto* guest : child.GetAllBelow<FblDraggable>(Search::ActiveOnly)) Add(guest->Object(), index);
}

void View::Add(const SceneObject& child, int index) {
	Neighbour other{index, nullptr, 0, {}, {}};
	for (auto* picture : child.GetAllBelow<SpriteRenderer>(Search::ActiveOnly)) {
		Bounds bounds = picture->WorldBounds();
		if (bounds.Max().x > m_left && bounds.Min().x < m_right) other.pictures.push_back(picture);
	}
	if (other.pictures.empty()) return;
	auto& water = m_game.GetWaterSurfaceController();
	for (auto* object : child.GetAllBelow<FblObject>(Search::ActiveOnly)) { // perhaps on something invisible
		bool floats = water.IsOnWaterSurface(*object);
		if (!floats && !object->Bottom()) continue;
		other.object = object;
		other.way = WayToFall(*object);
		other.foot = floats ? water.WavePos(*object).y : object->WorldBottomPos().y + other.way.y;
		break;
	}
	if (other.object || index >= 0) m_others.push_back(std::move(other));
}

// What is fixed in front of a surface is part of the furniture. A hand may be anywhere: behind a table, too, or in a
// car.
void View::AddForeground() {
	Neighbour foreground{InFrontOfAll, nullptr, 0, {}, {}};
	auto* person = m_surface.GetAbove<FblCharacter>(); // whose scarf may hang over what they hold
	for (auto* picture : m_game.ObjectsRoot()->GetAllBelow<SpriteRenderer>(Search::ActiveOnly)) {
		const SceneObject& object = picture->Object();
		Bounds bounds = picture->WorldBounds();
		if (bounds.Max().x < m_left || bounds.Min().x > m_right) continue;
		if (object.IsBelow(m_surface) || object.IsBelow(m_thing.Object())) continue;
		auto* owner = object.GetAbove<FblObject>();
		if (owner && IsOpenTo(*owner, m_surface)) continue;
		if (person ? object.IsBelow(person->Object()) : !owner || !owner->GetFblComponent<FblDraggable>()) continue;
		if (picture->IsInFrontOf(m_surface)) foreground.pictures.push_back(picture);
	}
	m_others.push_back(std::move(foreground));
}

// ---- Would a finger find it there?

static std::array<Vector2, 64> PointsOf(Vector2 middle, Vector2 size) {
	std::array<Vector2, 64> points;
	for (int i = 0; i < 64; i++)
		points[i] = middle + Vector2{size.x * ((i % 8 + 0.5f) / 8 - 0.5f), size.y * ((i / 8 + 0.5f) / 8 - 0.5f)};
	return points;
}

// A third of it is enough to know it again, half where it can't be uncovered. Of something small a finger needs more.
template <class IsThere, class CoverAt>
static bool IsFound(Vector2 middle, Vector2 size, const IsThere& isThere, const CoverAt& coverAt) {
	float all = 0, seen = 0, least = 0.3f, finger = 0.6f * 64 / (size.x * size.y);
	for (Vector2 point : PointsOf(middle, size)) {
		if (!isThere(point)) continue;
		all++;
		const Neighbour* cover = coverAt(point);
		if (!cover) seen++;
		else if (!cover->CanBeMovedAway()) least = 0.5f;
	}
	return seen >= std::max(all * least, std::min(finger, all * 0.75f));
}

Vector2 View::MiddleAt(Vector2 foot) const {
	PartData* parts = m_thing.Parts().Data();
	return foot + m_toRoot - (parts ? parts->m_partMidToObjectGap : Vector2());
}

// The thing is still in the hand: turned, and larger.
bool View::IsThere(Vector2 point, Vector2 foot) const {
	if (m_thing.Parts().Sprites().empty()) return false;
	SceneObject& parts = *m_thing.Parts().Trans();
	Vector2 seen = point - foot - m_toRoot - parts.LocalPosition().XY();
	Vector2 inHand = parts.PointToWorld({seen.x / parts.LocalScale().x, seen.y / parts.LocalScale().y});
	return std::ranges::any_of(
		m_thing.Parts().Sprites(), [&](auto& picture) { return picture && picture->CoverAt(inHand) == Cover::Opaque; });
}

const Neighbour* View::CoverAt(Vector2 point, int index) const {
	auto cover = std::ranges::find_if(
		m_others, [&](auto& other) { return other.index >= index && other.IsAt(point, Cover::Glass); });
	return cover == m_others.end() ? nullptr : &*cover;
}

// ---- Would it seem to stand there?

// Vehicles and furniture are drawn behind all that lies on the floor: what stands farther away would hang in the air.
const Neighbour* View::HangsInFrontOf(Vector2 foot) const {
	float width = m_thing.Bottom() ? m_thing.Bottom()->Box2D()->size.x : m_size.x;
	for (auto& other : m_others) {
		if (other.index != BehindAll || std::max(other.foot, m_front) >= foot.y) continue;
		for (Vector2 point : PointsOf(MiddleAt(foot), {std::min(width, m_size.x), m_size.y}))
			if (other.IsAt(point) && IsThere(point, foot)) return &other;
	}
	return nullptr;
}

// Seeds are for a pot, a comb is for a sheep.
static bool IsToolFor(const FblObject& thing, const FblObject& other) {
	auto* mover = thing.GetFblComponent<FblMoveCollider>();
	FblMoveColliderPart* part = mover ? mover->m_moveCollideableData.m_moveColliderPart : nullptr;
	return part && std::ranges::any_of(other.Object().GetAllBelow<FblPlaceColliderPart>(), [&](auto* place) {
		CollisionData* rule = mover->FirstMatchingRule(
			{mover, part->GetMoveCollideableData(), place->GetFblUnmoveCollider(), place->GetUnmoveCollideableData()});
		return rule && rule->m_isTrigger &&
			BoundsExtensions::Intersects(part->GetCollider2D()->WorldBounds(), place->GetCollider2D()->WorldBounds());
	});
}

// In front of whom it has to come: none if all is well there, or if only what is in front of all hides it.
const Neighbour* View::InTheWay(LandingSpot& spot) const {
	spot.isFound = false;
	if (auto* other = HangsInFrontOf(spot.foot)) return other;
	for (auto& other : m_others)
		if (other.index >= spot.index && other.object && IsToolFor(m_thing, *other.object)) return &other;
	const Neighbour* hider = nullptr;
	auto coverAt = [&](Vector2 point) {
		const Neighbour* cover = CoverAt(point, spot.index);
		if (cover && cover->index != InFrontOfAll && (!hider || cover < hider)) hider = cover;
		return cover;
	};
	spot.isFound = IsFound(
		MiddleAt(spot.foot), m_size, [&](Vector2 point) { return IsThere(point, spot.foot); }, coverAt);
	return spot.isFound ? nullptr : hider;
}

// Or would cover more of what is hardly found as it is.
bool View::WouldHide(const Neighbour& other, const LandingSpot& spot) const {
	static const Neighbour me{0, nullptr, 0, {}, {}};
	PartData* parts = other.object ? other.object->Parts().Data() : nullptr;
	if (!parts) return false;
	Vector2 middle = other.object->RootTransform().Pos() + other.way - parts->m_partMidToObjectGap;
	Vector2 apart = middle - MiddleAt(spot.foot), reach = (parts->m_size + m_size) / 2;
	if (std::abs(apart.x) > reach.x || std::abs(apart.y) > reach.y) return false; // quick: most are far away
	bool coversIt = false;
	auto coverAt = [&](Vector2 point) {
		const Neighbour* cover = CoverAt(point, other.index + 1);
		if (cover || !IsThere(point, spot.foot)) return cover;
		coversIt = true;
		return &me;
	};
	bool isFound = IsFound(
		middle, parts->m_size, [&](Vector2 point) { return other.IsAt(point); }, coverAt);
	return coversIt && (m_hopsOff || !isFound);
}

int View::CountHiddenBy(const LandingSpot& spot) const {
	return int(std::ranges::count_if(m_others, [&](auto& other) {
		bool isToBeSeen = other.CanBeMovedAway() || (m_hopsOff && other.index >= 0); // a machine's buttons, too
		return isToBeSeen && other.index < spot.index && WouldHide(other, spot);
	}));
}

float View::RoomAt(Vector2 foot) const {
	float room = Apart;
	for (auto& other : m_others)
		if (other.CanBeMovedAway())
			room = std::min(room, std::abs(other.object->WorldBottomPos().x + other.way.x - foot.x));
	return room;
}

// ---- Spots

// Behind those that stand nearer.
int View::IndexAt(float height) const {
	auto& layers = m_game.GetLayerController();
	return m_isWater ? layers.GetIndexInParentBasedOnWave(height, m_surface, &m_thing)
					 : layers.GetIndexInParentBasedOnBottom(height, m_surface, &m_thing);
}

// Of those that stand as near, whom it would hide stays in front.
LandingSpot View::SpotAt(Vector2 foot) const {
	LandingSpot spot{foot, IndexAt(foot.y)};
	if (m_hopsOff) return spot;
	for (auto& other : m_others) {
		bool isAsNear = other.index >= 0 && other.index < spot.index && other.foot < foot.y + 2 * Gap;
		if (!isAsNear || !WouldHide(other, spot)) continue;
		LandingSpot behind{foot, other.index};
		if (!InTheWay(behind)) return behind;
	}
	return spot;
}

LandingSpot View::SpotInFrontOf(const Neighbour& other, Vector2 foot) const {
	foot.y = std::max(m_front, std::min(foot.y, other.foot - Gap));
	return {foot, std::max(IndexAt(foot.y), other.index + 1)};
}

// There, or nearer.
LandingSpot View::BestSpot(Vector2 letGo) const {
	LandingSpot first = SpotAt(letGo), spot = first;
	while (const Neighbour* other = InTheWay(spot)) spot = SpotInFrontOf(*other, spot.foot);
	return spot.isFound ? spot : first;
}

// Along the surface, which may be tilted, and no farther than to its end.
static Vector2 Aside(const FblObject& thing, Vector2 foot, const BoxCollider2D& surface, float way) {
	float half = thing.Bottom() ? thing.Bottom()->Box2D()->size.x / 2 : 0;
	float room = std::max(surface.size.x / 2 - half, 0.0f);
	Vector2 there = surface.Object().PointToLocal(foot);
	there.x = std::clamp(there.x + way, surface.offset.x - room, surface.offset.x + room);
	return surface.Object().PointToWorld(there);
}

static float ReachOn(const FblUnmoveColliderPart& there, const FblObject& thing) {
	if (there.GetUnmoveCollideableData()->m_surfaceCenterLanded || there.IsFblObjectChildFull(&thing)) return 0;
	return HopsOff(thing) ? there.GetCollider2D()->size.x : Beside;
}

// A tall box: there a child sees what is in front of what.
static bool HasDepth(const FblUnmoveColliderPart& there) {
	const UnmoveCollideableData& data = *there.GetUnmoveCollideableData();
	return data.m_isBottomScreenBorder || (there.GetCollider2D()->size.y > 0.5f && !data.m_hasFront);
}

LandingSpot FindLandingSpot(FblObject& thing, Vector2 letGo, const FblUnmoveColliderPart& there) {
	if (IsPlace(there)) return View(thing, letGo + FootOf(thing), there, 0).BestSpot(letGo + FootOf(thing));
	const BoxCollider2D& surface = *there.GetCollider2D();
	float reach = ReachOn(there, thing), apart = HasDepth(there) ? 0 : Apart;

	View view(thing, letGo, there, reach);
	LandingSpot best = view.BestSpot(letGo);
	int hidden = view.CountHiddenBy(best);
	float room = view.RoomAt(letGo);
	for (float way = 0.2f; way <= reach && (!best.isFound || hidden || room < apart); way += 0.2f)
		for (float aside : {way, -way}) {
			Vector2 foot = Aside(thing, letGo, surface, aside);
			LandingSpot spot = view.BestSpot(foot);
			int count = view.CountHiddenBy(spot);
			float roomThere = view.RoomAt(foot);
			bool isBetter = spot.isFound != best.isFound ? spot.isFound
				: count != hidden                        ? count < hidden
														 : room < apart && roomThere > room + 0.01f;
			if (isBetter) best = spot, hidden = count, room = roomThere;
		}
	best.isFound &= !hidden || !HopsOff(thing);
	return best;
}

} // namespace Kestrane::Fablion
