#include "roleplay/ground/landing_spot.h"
#include "engine/interface.h"
#include "framework/rect_ext.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/surroundings.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/places/who_carries_whom.h"
#include "roleplay/scene/gameplay_ui.h"
#include <map>

// A child looks for a thing where it was let go. There it lies, unless one of these rules moves it:
//
// | Rule                                           | For example                       | In          |
// |------------------------------------------------|-----------------------------------|-------------|
// | In a basket it comes up until it's seen        | a paper ball in the toy chest     | Rise        |
// | On a seat behind a rim, too                    | a fox in a balloon                | Rise        |
// | It stands before furniture, not in the air     | a teddy, let go over a car's door | HangsBefore |
// | It lies before what it's for                   | a comb, let go at a sheep         | InTheWay    |
// | It hides nothing of what it was just used on   | seeds, let go on a bed            | FindItsUse  |
// | It lies before what would hide it, or its face | a marble behind a vase            | InTheWay    |
// | It lies behind what it would hide, if as near  | a pillow, let go on a marble      | SpotAt      |
// | It goes aside where it hides less, and no face | a suitcase, let go before a doll  | CountHidden |
// | On a board it goes aside until two are seen    | a coin, let go on a coin          | RoomAt      |
// | In a bag it lies between the sides             | a pear in a backpack              | RoomAside   |
// | No face ends behind the people button          | who is let go right above it      | CandidateAt |
// | Who or what hops off stays in the picture      | the fifth at a crowded picnic     | CandidateAt |
// | In a full one it lies on, or behind, the others| a third plaster, or baby          | PileUp      |
// | From a full one hops off what it would bury    | a lamp behind a teddy             | Buried      |
// | So does whose face it would hide               | a cat, where a dog sits down      | Buried      |
// | But no animal for a toy, which lies below      | a hair dryer, let go at a kitten  | Find        |
// | People on a board hide no face, or stand below | a third one on a full bench       | MayHide     |
// | Nor does a thing there hide a person's         | a teddy, given to who sits there  | MayHide     |
// | What hops off covers nothing, not a button     | what a full machine gives out     | MayHide     |
// | ... rather what a shut door hides than a thing | a used key before the key boxes   | CountHidden |

namespace Kestrane::Fablion {

namespace {

constexpr float Nearer = FblLayerController::AsHigh + 0.01f; // than what it stands in front of
constexpr float Beside = 1.8f, OffAFace = 4.5f, FarOff = 8;  // so far it goes aside, or hops, if need be
constexpr int Thing = 100;                                   // counts as that many behind shut doors
constexpr int Face = 1000 * Thing, PersonsFace = 100 * Face;
constexpr float Step = 0.05f; // so it rises in a basket

struct Candidate {
	LandingSpot spot;
	int hidden;
	float room; // to the next thing on either side

	bool IsBetterThan(const Candidate& other) const {
		if (spot.isFound != other.spot.isFound) return spot.isFound;
		if (hidden != other.hidden) return hidden < other.hidden;
		return room > other.room + 0.01f;
	}
};

// One thing, about to come to rest on one surface or in one place.
class Landing {
public:
	Landing(FblObject& thing, Vector2 letGo, const FblUnmoveColliderPart& there, Fall fall);
	LandingSpot Find();

private:
	void FindItsUse();
	void AddArm();
	bool IsThere(Vector2 fromFoot) const;
	Vector2 Middle() const; // of its picture, from its foot
	void Rise();
	void Lift(float way);

	const Neighbour* HangsBefore(Vector2 foot) const;
	const Neighbour* InTheWay(LandingSpot& spot) const;
	bool Takes(const std::vector<Vector2>& points, const Neighbour& from, const LandingSpot& spot) const;
	int Hides(Neighbour& other, const LandingSpot& spot) const;
	int IndexAt(float height);
	LandingSpot SpotAt(Vector2 foot);
	LandingSpot SpotInFrontOf(const Neighbour& other, Vector2 foot);
	LandingSpot BestSpot(Vector2 foot);

	int CountHidden(const LandingSpot& spot);
	float RoomAt(Vector2 foot) const;
	float RoomAside() const;
	Vector2 Aside(float way) const;
	bool IsBehindButton(Vector2 foot) const;
	Candidate CandidateAt(Vector2 foot);
	float ReachFrom(const Candidate& best) const;
	Candidate ThereOrAside();

	bool PilesUp() const;
	void PileUp(Candidate& best);
	bool IsOnBoard() const;
	std::vector<Ref<FblObject>> Buried(const LandingSpot& spot);
	bool MayHide(int hidden) const;

	FblObject& m_thing;
	const FblUnmoveColliderPart& m_there;
	Vector2 m_letGo, m_toRoot; // its foot, and the way from there to its root
	Neighbour m_shown;         // as it is in the finger's hand, with what it carries
	Neighbour m_arm;           // of who will hold it
	Sight m_shape;             // seen from its foot
	std::vector<Vector2> m_face;
	std::vector<Button*> m_buttons; // of the interface, which lies over all
	float m_apart;                  // so far from the next thing's middle nobody takes two for one
	float m_reach;                  // so far it may go aside,
	float m_front;                  // and so near it may come
	float m_rise = 0;               // it lies so high on what is below it
	float m_roomAside;
	bool m_hopsOff;
	Surroundings m_around;
	std::map<float, int> m_indices; // by height: most spots are as high
};

} // namespace

static bool IsPlace(const FblUnmoveColliderPart& part) { return dynamic_cast<const FblPlaceColliderPart*>(&part); }

static Vector2 FootOf(const FblObject& thing) { // seen from its root
	return thing.Bottom() ? thing.Bottom()->NormalizedBottomPos() : Vector2();
}

// A tall box: there a child sees what is in front of what.
static bool HasDepth(const FblUnmoveColliderPart& there) {
	const UnmoveCollideableData& data = *there.GetUnmoveCollideableData();
	return data.m_isBottomScreenBorder || (there.GetCollider2D()->size.y > 0.5f && !data.m_hasFront);
}

static float FrontOf(const FblUnmoveColliderPart& there, Vector2 letGo) {
	if (IsPlace(there)) return letGo.y;
	if (there.GetUnmoveCollideableData()->m_hasFront)
		return letGo.y - 0.25f; // a table's broad front is no place to lie
	return std::min(letGo.y, Collider2DExtensions::WorldBottomBorder(*there.GetCollider2D()) - 2 * Nearer);
}

static float ReachOn(const FblUnmoveColliderPart& there, const FblObject& thing, Fall fall) {
	bool isOneSpot = IsPlace(there) || there.GetUnmoveCollideableData()->m_surfaceCenterLanded;
	if (isOneSpot || there.IsFblObjectChildFull(&thing)) return 0;
	return fall == Fall::WithHop ? FarOff : OffAFace;
}

Landing::Landing(FblObject& thing, Vector2 letGo, const FblUnmoveColliderPart& there, Fall fall)
	: m_thing(thing), m_there(there), m_letGo(letGo),
	  m_toRoot(there.GetUnmoveCollideableData()->m_isWaterSurface ? Vector2() : FootOf(thing) * -1),
	  m_apart(HasDepth(there) ? 0 : there.GetUnmoveCollideableData()->m_apart), m_reach(ReachOn(there, thing, fall)),
	  m_front(FrontOf(there, letGo)), m_hopsOff(fall == Fall::WithHop),
	  m_around(thing, there, fall, letGo.x + Middle().x - thing.Parts().Size().x / 2 - m_reach,
		  letGo.x + Middle().x + thing.Parts().Size().x / 2 + m_reach) {
	m_roomAside = RoomAside();
	for (auto* picture : thing.Object().GetAllBelow<SpriteRenderer>(Search::ActiveOnly))
		m_shown.Add(*picture, picture->WorldBounds());
	m_shape.size = thing.Parts().Size();
	for (Vector2 point : PointsOf(Middle(), m_shape.size))
		if (IsThere(point)) m_shape.seen.push_back(point);
	m_shape.all = m_shape.seen.size();
	FindItsUse();
	for (auto* shown : thing.Object().GetAllBelow<FblObject>(Search::ActiveOnly)) { // a baby in somebody's arm, too
		Vector2 middle = m_toRoot + thing.Object().PointToLocal(shown->Object().Position().XY());
		for (Vector2 point : FaceOf(*shown))
			if (IsThere(middle + point)) m_face.push_back(middle + point);
	}
	FblGameplayUI* ui = m_face.empty() || IsPlace(there) ? nullptr : thing.GameController()->m_gameplayUI.Get();
	if (ui) m_buttons = ui->Object().GetAllBelow<Button>(Search::ActiveOnly);
	bool isOnSeat = IsSeat(there.Object().name) && !IsPerson(&thing); // people are tall enough
	if (IsPlace(there) ? Surroundings::IsInChest(there) || isOnSeat
					   : !there.GetUnmoveCollideableData()->m_isBottomScreenBorder)
		Rise();
	AddArm();
}

// Where it was just used as a tool: seeds on a pot, a comb on a sheep.
void Landing::FindItsUse() {
	FblMoveColliderPart* part = MovePartOf(m_thing);
	if (!part || m_hopsOff) return;
	for (auto& other : m_around.all) {
		if (!other.object || other.index == Neighbour::InFrontOfAll) continue;
		for (auto* place : other.object->Object().GetAllBelow<FblPlaceColliderPart>()) {
			CollisionData* rule = part->RuleFor(*place);
			if (!other.usedAt.empty() || !rule || !rule->m_isTrigger) continue;
			Bounds area = place->GetCollider2D()->WorldBounds();
			if (!BoundsExtensions::Intersects(part->GetCollider2D()->WorldBounds(), area)) continue;
			Vector2 middle = area.center.XY(), aside{0.4f, 0};
			other.usedAt = {middle - aside, middle, middle + aside};
		}
	}
}

// That holds it out: it hides others, too.
void Landing::AddArm() {
	SceneObject *body = m_there.OwnerObject()->Parts().Trans(), *arm = &m_there.Object();
	if (!body || !IsHand(arm->name) || !arm->IsBelow(*body)) return;
	while (arm->Parent() != body) arm = arm->Parent();
	for (auto* picture : arm->GetAllBelow<SpriteRenderer>(Search::ActiveOnly))
		m_arm.Add(*picture, picture->WorldBounds());
}

Vector2 Landing::Middle() const {
	PartData* parts = m_thing.Parts().Data();
	return parts ? m_toRoot - parts->m_partMidToObjectGap : m_toRoot;
}

// The thing is still in the hand: turned, and larger.
bool Landing::IsThere(Vector2 fromFoot) const {
	if (m_thing.Parts().Sprites().empty()) return false;
	SceneObject& parts = *m_thing.Parts().Trans();
	Vector2 seen = fromFoot - m_toRoot - parts.LocalPosition().XY();
	return m_arm.IsAt(m_letGo + fromFoot) ||
		m_shown.IsAt(parts.PointToWorld({seen.x / parts.LocalScale().x, seen.y / parts.LocalScale().y}));
}

// As if it lay on other things, behind the front of a basket, chest or bath.
void Landing::Rise() {
	constexpr float highest = 1.2f;
	std::optional<float> least; // perhaps a handle hides its face, however high it lies
	for (float rise = 0; rise < highest; rise += Step) {
		auto isHidden = [&](Vector2 point) {
			point = m_letGo + point + Vector2{0, rise};
			return std::ranges::any_of(m_around.rim, [&](auto& rim) { return rim.IsAt(point, Cover::Opaque); });
		};
		size_t hidden = size_t(std::ranges::count_if(m_shape.seen, isHidden));
		if (!m_shape.IsFound(m_shape.all - hidden, true)) continue;
		if (std::ranges::none_of(m_face, isHidden)) return Lift(rise);
		if (!least) least = rise;
	}
	if (least) Lift(*least);
}

void Landing::Lift(float way) {
	m_rise += way;
	m_toRoot.y += way;
	for (auto* points : {&m_shape.seen, &m_face})
		for (Vector2& point : *points) point.y += way;
}

// ---- One spot: there, or nearer

// Vehicles and furniture are drawn behind all that lies on the floor: what stands farther away would hang in the air.
const Neighbour* Landing::HangsBefore(Vector2 foot) const {
	float width = m_thing.Bottom() ? m_thing.Bottom()->Box2D()->size.x : m_shape.size.x, middle = Middle().x;
	for (auto& other : m_around.all) {
		if (other.index != Neighbour::BehindAll || !other.foot || std::max(*other.foot, m_front) >= foot.y) continue;
		auto isBefore = [&](Vector2 point) {
			return std::abs(point.x - middle) <= width / 2 && other.IsAt(foot + point);
		};
		if (std::ranges::any_of(m_shape.seen, isBefore)) return &other;
	}
	return nullptr;
}

// In front of whom it has to come: none if all is well there, or if only what is in front of all hides it.
const Neighbour* Landing::InTheWay(LandingSpot& spot) const {
	spot.isFound = false;
	if (auto* other = HangsBefore(spot.foot)) return other;
	for (auto& other : m_around.all)
		if (!other.usedAt.empty() && other.index >= spot.index) return &other;
	const Neighbour* hider = nullptr;
	auto coverAt = [&](Vector2 point) {
		const Neighbour* cover = m_around.CoverAt(spot.foot + point, spot.index);
		if (cover && cover->index != Neighbour::InFrontOfAll && (!hider || cover < hider)) hider = cover;
		return cover;
	};
	size_t seen = 0;
	bool canBeUncovered = true;
	for (Vector2 point : m_shape.seen) {
		const Neighbour* cover = coverAt(point);
		if (!cover) seen++;
		else canBeUncovered &= cover->canBeMovedAway;
	}
	spot.isFound = m_shape.IsFound(seen, canBeUncovered);
	for (Vector2 point : m_face)
		if (coverAt(point)) spot.isFound = false;
	return spot.isFound ? nullptr : hider;
}

// One of them was seen so far.
bool Landing::Takes(const std::vector<Vector2>& points, const Neighbour& from, const LandingSpot& spot) const {
	return std::ranges::any_of(
		points, [&](Vector2 point) { return IsThere(point - spot.foot) && !m_around.CoverAt(point, from.index + 1); });
}

// None of it, its face or where it was just used, or more of what is hardly found as it is.
int Landing::Hides(Neighbour& other, const LandingSpot& spot) const {
	if (Takes(other.face, other, spot) || Takes(other.usedAt, other, spot))
		return other.object && IsPerson(other.object) ? PersonsFace : Face; // rather a teddy's than a sleeper's
	float way = spot.foot.x + m_toRoot.x - m_thing.RootTransform().X();
	bool isFar = other.box.Max().x < m_shown.left + way || other.box.Min().x > m_shown.right + way; // as most are
	if (isFar || other.box.size.x == 0) return 0;
	const Sight& sight = m_around.SightOf(other);
	auto isCovered = [&](Vector2 point) { return IsThere(point - spot.foot); };
	auto hidden = size_t(std::ranges::count_if(sight.seen, isCovered));
	bool isLost = hidden && (m_hopsOff || !sight.IsFound(sight.seen.size() - hidden, false));
	return !isLost ? 0 : other.isShutIn ? 1 : Thing;
}

// Behind those that stand nearer.
int Landing::IndexAt(float height) {
	auto [known, isNew] = m_indices.try_emplace(height);
	if (!isNew) return known->second;
	auto& layers = m_thing.GameController()->GetLayerController();
	return known->second = m_there.GetUnmoveCollideableData()->m_isWaterSurface
		? layers.GetIndexInParentBasedOnWave(height, m_there.Object(), &m_thing)
		: layers.GetIndexInParentBasedOnBottom(height, m_there.Object(), &m_thing);
}

// Of those that stand as near, whom it would hide stays in front.
LandingSpot Landing::SpotAt(Vector2 foot) {
	LandingSpot spot{foot, IndexAt(foot.y)};
	if (m_hopsOff) return spot;
	for (auto& other : m_around.all) {
		bool isAsNear = other.index >= 0 && other.index < spot.index && other.foot &&
			*other.foot < foot.y + FblLayerController::AsHigh;
		if (!isAsNear || !Hides(other, spot)) continue;
		LandingSpot behind{foot, other.index};
		if (!InTheWay(behind)) return behind;
	}
	return spot;
}

LandingSpot Landing::SpotInFrontOf(const Neighbour& other, Vector2 foot) {
	if (other.foot) foot.y = std::max(m_front, std::min(foot.y, *other.foot - Nearer));
	return {foot, std::max(IndexAt(foot.y), other.index + 1)};
}

// There, or nearer.
LandingSpot Landing::BestSpot(Vector2 foot) {
	LandingSpot first = SpotAt(foot), spot = first;
	while (const Neighbour* other = InTheWay(spot)) spot = SpotInFrontOf(*other, spot.foot);
	return spot.isFound ? spot : first;
}

// ---- There, or aside

int Landing::CountHidden(const LandingSpot& spot) {
	int hidden = 0;
	bool countsAll = m_hopsOff || !HasDepth(m_there); // also a pile of patches on a table
	for (auto& other : m_around.all) {
		bool counts = other.canBeMovedAway || other.isToBeSeen || (m_hopsOff && other.isShutIn) ||
			!other.usedAt.empty() || (countsAll && other.index >= 0);
		if (counts && other.index < spot.index) hidden += Hides(other, spot);
	}
	return hidden;
}

float Landing::RoomAt(Vector2 foot) const {
	float room = m_apart;
	for (auto& other : m_around.all)
		if (other.canBeMovedAway)
			room = std::min(room, std::abs(other.object->WorldBottomPos().x + other.way.x - foot.x));
	return room;
}

// So far from the surface's middle its own may lie.
float Landing::RoomAside() const {
	float half = m_thing.Bottom() ? m_thing.Bottom()->Box2D()->size.x / 2 : 0, sides = 0;
	float end = m_there.GetCollider2D()->size.x / 2;
	for (auto& rim : m_around.rim)
		if (auto& sprite = rim.picture->sprite) sides = std::max(sides, sprite->visible.width / 2);
	auto* surface = dynamic_cast<const FblSurfacePart*>(&m_there);
	if (sides > 0.7f * end && surface && surface->HasPlaceOver()) end = std::min(end, sides); // or it's but an ornament
	return std::max(end - half, 0.0f);
}

// Along the surface, which may be tilted.
Vector2 Landing::Aside(float way) const {
	const BoxCollider2D& surface = *m_there.GetCollider2D();
	Vector2 there = surface.Object().PointToLocal(m_letGo);
	there.x = std::clamp(there.x + way, surface.offset.x - m_roomAside, surface.offset.x + m_roomAside);
	return surface.Object().PointToWorld(there);
}

bool Landing::IsBehindButton(Vector2 foot) const {
	return std::ranges::any_of(m_buttons, [&](const Button* button) {
		Rect area = button->Object().Get<RectTransform>()->LocalRect();
		return std::ranges::any_of(
			m_face, [&](Vector2 point) { return area.Contains(button->Object().PointToLocal(foot + point)); });
	});
}

Candidate Landing::CandidateAt(Vector2 foot) {
	LandingSpot spot = BestSpot(foot);
	auto& view = m_thing.GameController()->GetMainCameraController();
	auto isInPicture = [&](float x, float beside) {
		return x > view.LeftBorder() - beside && x < view.RightBorder() + beside;
	};
	bool isWatched = m_hopsOff && isInPicture(m_letGo.x, Beside);
	if (isWatched) spot.isFound &= isInPicture(foot.x, 0); // nothing goes astray
	spot.isFound &= !IsBehindButton(foot) && !IHider::IsInFrontOf(m_there, m_thing, foot.x);
	return {spot, CountHidden(spot), RoomAt(foot)};
}

// Farther off a face; and who hops off stays near, if need be before things.
float Landing::ReachFrom(const Candidate& best) const {
	bool looksOn = m_hopsOff && !(IsPerson(&m_thing) && best.spot.isFound);
	return looksOn || best.hidden >= Face ? m_reach : std::min(m_reach, Beside);
}

Candidate Landing::ThereOrAside() {
	Candidate best = CandidateAt(IsPlace(m_there) ? m_letGo : Aside(0));
	auto isFine = [&] { return best.spot.isFound && !best.hidden && best.room >= m_apart; };
	for (float way = 0.2f; way <= ReachFrom(best) && !isFine(); way += std::max(0.2f, way / 10))
		for (float aside : {way, -way}) {
			Candidate next = CandidateAt(Aside(aside));
			if (next.IsBetterThan(best)) best = next;
		}
	best.spot.rise = m_rise;
	return best;
}

// ---- Where it is full

// In a basket, not in a post box; but toothbrushes stand beside each other, and what fills a scanner hops off.
bool Landing::PilesUp() const {
	if (m_hopsOff || m_there.IsFblObjectChildFull(&m_thing)) return false;
	auto* surface = dynamic_cast<const FblSurfacePart*>(&m_there);
	bool isBasket = surface && surface->HasPlaceOver() && !m_around.rim.empty();
	return isBasket && m_shape.size.y < 2 * m_shape.size.x;
}

// Behind all that is in the basket, and so high that it looks out above them.
void Landing::PileUp(Candidate& best) {
	constexpr float highest = 1.5f; // above that it would hang in the air
	if (best.hidden < Face && Buried(best.spot).empty()) return;
	for (Vector2 foot : {Aside(0), best.spot.foot}) { // perhaps somebody stands before the first one
		Lift(best.spot.rise - m_rise);
		LandingSpot onTop{foot, 0};
		while (InTheWay(onTop) && m_rise < highest) Lift(Step);
		onTop.rise = m_rise;
		if (onTop.isFound) return void(best = {onTop, 0, 0});
	}
}

// Where it could have gone aside, had there been room: not in a basket, a post box or a tub of one kind of thing, nor
// where a machine needs all that lies there.
bool Landing::IsOnBoard() const {
	auto* surface = dynamic_cast<const FblSurfacePart*>(&m_there);
	if (!surface || !m_around.rim.empty() || HasDepth(m_there)) return false;
	if (!m_there.GetUnmoveCollideableData()->m_onlyAccepted.empty()) return false;
	return m_reach > 0 && !m_hopsOff && !surface->NeedsAll();
}

// Hardly anything of them looks out, or not their faces.
std::vector<Ref<FblObject>> Landing::Buried(const LandingSpot& spot) {
	std::vector<Ref<FblObject>> buried;
	for (auto& other : m_around.all) {
		if (!other.canBeMovedAway || other.index < 0 || other.index >= spot.index) continue;
		const auto& seen = m_around.SightOf(other).seen;
		auto left = std::ranges::count_if(seen, [&](Vector2 point) { return !IsThere(point - spot.foot); });
		bool isBuried = !seen.empty() && left <= std::ssize(seen) / 5;
		if (isBuried || Takes(other.face, other, spot)) buried.push_back(other.object);
	}
	return buried;
}

// What hops off covers nothing, who stands beside others no face, and a thing on a board no person's.
bool Landing::MayHide(int hidden) const {
	if (m_hopsOff) return hidden < Thing;
	if (IsPerson(&m_thing)) return hidden < Face || m_reach == 0;
	return hidden < PersonsFace || IsPlace(m_there);
}

LandingSpot Landing::Find() {
	Candidate best = ThereOrAside();
	if (best.hidden && PilesUp()) PileUp(best);
	LandingSpot& spot = best.spot;
	if (best.hidden && IsOnBoard()) spot.buried = Buried(spot);
	auto isAlive = [](const Ref<FblObject>& other) { return CarriesLife(*other); };
	bool wouldPushOff = std::ranges::any_of(spot.buried, isAlive) && !CarriesLife(m_thing);
	spot.isFound &= MayHide(best.hidden) && !wouldPushOff;
	spot.hidesFace = best.hidden >= Face;
	spot.foot.y += spot.rise;
	return spot;
}

LandingSpot FindLandingSpot(FblObject& thing, Vector2 letGo, const FblUnmoveColliderPart& there, Fall fall) {
	return Landing(thing, IsPlace(there) ? letGo + FootOf(thing) : letGo, there, fall).Find();
}

} // namespace Kestrane::Fablion
