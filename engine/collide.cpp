/*
 * Finds which colliders overlap, tells the components on both sides when a touch begins, lasts and
 * ends, and answers point and box queries. A collider that is switched on holds a slot, whose box
 * caches its convex parts in world space. Step and the queries start with Refresh, which measures
 * again what has changed. Step then sorts the pairs into ended, begun and lasting before it tells
 * anybody, because the components it calls may change the very boxes it reads.
 */
#include "engine/collide.h"
#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/layers.h"
#include "engine/world.h"
#include <cstring>
#include <limits>
#include <map>

using Polygon = std::vector<Vector2>; // convex and counter-clockwise, unless said otherwise

static float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
static float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }

// Adds up a fan of triangles from the first point: above 0 when counter-clockwise, below 0 when
// clockwise, and 0 for fewer than three points.
static float Area(const Polygon& points) {
	float area = 0;
	for (size_t i = 1; i + 1 < points.size(); i++) area += Cross(points[i] - points[0], points[i + 1] - points[0]);
	return area / 2;
}

// Above 0 when a point lies left of an edge. The same edge the other way round gives exactly the opposite, so that no
// point falls through the seam between two parts.
static float SideOf(Vector2 from, Vector2 to, Vector2 point) {
	// Both directions measure from the same end, the one with the smaller x (then y), so rounding
	// is identical and only the sign differs.
	if (from.x > to.x || (from.x == to.x && from.y > to.y)) return -Cross(from - to, point - to);
	return Cross(to - from, point - from);
}

// A point on an edge counts as inside. An empty polygon would hold every point, so callers sort
// out parts without area first.
static bool IsInside(Vector2 point, const Polygon& polygon) {
	for (size_t i = 0, last = polygon.size() - 1; i < polygon.size(); last = i++)
		if (SideOf(polygon[last], polygon[i], point) < 0) return false;
	return true;
}

// Whether an edge of a has all of b on its outer side.
static bool HasEdgeBetween(const Polygon& a, const Polygon& b) {
	// Starts with the edge that closes the outline, from the last point to the first. Corners that
	// lie exactly on the edge don't count as outside, so boxes from 0 to 1 and from 1 to 2 do
	// touch.
	for (size_t i = 0, last = a.size() - 1; i < a.size(); last = i++) {
		Vector2 edge = a[i] - a[last];
		if (std::ranges::all_of(b, [&](Vector2 point) { return Cross(edge, point - a[last]) < 0; })) return true;
	}
	return false;
}

// Two convex parts that are apart always have an edge of one or the other between them, so testing
// the edges of both is enough.
static bool DoOverlap(const std::vector<Polygon>& a, const std::vector<Polygon>& b) {
	for (auto& partA : a)
		for (auto& partB : b)
			if (!HasEdgeBetween(partA, partB) && !HasEdgeBetween(partB, partA)) return true;
	return false;
}

// ---- Shapes

void Collider2D::Authored(Fields& f) {
	f("offset", offset);
	f("isTrigger", isTrigger);
}

std::vector<Vector2> Collider2D::ToWorld(std::vector<Vector2> points) const {
	const Matrix& place = Object().ToWorld();
	for (Vector2& point : points) point = place.Apply(point + offset);
	// A mirrored object, such as one with scale -1 by 1, turns the corners clockwise. Reversing
	// them keeps the order that the tests rely on.
	if (place.xx * place.yy < place.xy * place.yx) std::ranges::reverse(points);
	return points;
}

Bounds Collider2D::WorldBounds() const {
	float z = Object().Position().z;
	auto parts = Parts();
	// Without parts there is no first corner to start from, so the place of the offset is used.
	if (parts.empty()) return {Vector3(Object().PointToWorld(offset), z), {}};
	Vector2 min = parts[0][0], max = min;
	for (auto& part : parts) {
		for (Vector2 point : part) {
			min = {std::min(min.x, point.x), std::min(min.y, point.y)};
			max = {std::max(max.x, point.x), std::max(max.y, point.y)};
		}
	}
	return Bounds::FromMinMax({min, z}, {max, z});
}

bool Collider2D::Contains(Vector2 worldPoint) const {
	// Works on parts computed on the spot, not on the cached box.
	return std::ranges::any_of(Parts(), [&](auto& part) { return Area(part) > 0 && IsInside(worldPoint, part); });
}

std::vector<Polygon> BoxCollider2D::Parts() const {
	// One negative side would otherwise make the corners run clockwise.
	float x = std::abs(size.x) / 2, y = std::abs(size.y) / 2;
	return {ToWorld({{-x, -y}, {x, -y}, {x, y}, {-x, y}})};
}

void BoxCollider2D::Authored(Fields& f) {
	Collider2D::Authored(f);
	f("size", size);
}

std::vector<Polygon> CircleCollider2D::Parts() const {
	const Matrix& place = Object().ToWorld();
	// The greater stretch counts, so the shape stays round under uneven scale: radius 0.5 at scale
	// 2 by 3 becomes 1.5.
	float worldRadius = std::abs(radius) * std::max(std::hypot(place.xx, place.xy), std::hypot(place.yx, place.yy));
	Vector2 center = place.Apply(offset);
	Polygon round;
	// 24 corners, 15 degrees apart, all lie on the circle, so the sides between them run slightly
	// inside it.
	for (int i = 0; i < 24; i++) {
		float angle = ToRadians(i * 15.0f);
		round.push_back(center + Vector2{std::cos(angle), std::sin(angle)} * worldRadius);
	}
	return {round};
}

void CircleCollider2D::Authored(Fields& f) {
	Collider2D::Authored(f);
	f("radius", radius);
}

// Any outline into convex parts: corners are cut off until the rest is convex.
static std::vector<Polygon> ToConvex(Polygon outline) {
	if (Area(outline) < 0) std::ranges::reverse(outline);
	std::vector<Polygon> parts;
	// Each round takes off one corner, so this ends. The L with corners (0,0) (2,0) (2,1) (1,1)
	// (1,2) (0,2) first loses (2,0), then (2,1), and the four corners left are convex: two
	// triangles of area 1 and 0.5 and a rest of 1.5, together 3.
	while (outline.size() > 3) {
		size_t count = outline.size();
		auto triangleAt = [&](size_t i) -> Polygon {
			return {outline[(i + count - 1) % count], outline[i], outline[(i + 1) % count]};
		};
		size_t cut = count, fallback = 0; // an outline that crosses itself may have no corner that is free
		bool isConvex = true;
		for (size_t i = 0; i < count; i++) {
			Polygon triangle = triangleAt(i);
			float area = Area(triangle);
			if (area < 0) isConvex = false;
			// The first free corner is taken, but the loop goes on, since a later corner may still
			// show that the outline isn't convex.
			if (area < 0 || cut < count) continue;
			fallback = i;
			auto isInTheWay = [&](Vector2 p) { return !std::ranges::count(triangle, p) && IsInside(p, triangle); };
			// A corner on a straight line can go at once. Its triangle has no area and is dropped
			// at the end.
			if (area == 0 || std::ranges::none_of(outline, isInTheWay)) cut = i;
		}
		if (isConvex) break;
		if (cut == count) cut = fallback;
		parts.push_back(triangleAt(cut));
		outline.erase(outline.begin() + cut);
	}
	parts.push_back(outline);
	// Written as a negation so that an area that isn't a number is dropped too.
	std::erase_if(parts, [](auto& part) { return !(Area(part) > 0); });
	return parts;
}

void PolygonCollider2D::Cut() const {
	Polygon seen;
	if (points.empty()) {
		auto* picture = Object().Get<SpriteRenderer>();
		if (picture && picture->sprite) {
			Rect r = picture->sprite->visible;
			seen = {{r.x, r.y}, {r.x + r.width, r.y}, {r.x + r.width, r.y + r.height}, {r.x, r.y + r.height}};
		}
	}
	const Polygon& outline = points.empty() ? seen : points;
	// Refresh gets here through Shape for each polygon, so the costly cutting is done only when
	// the outline differs from the last one.
	if (outline == m_outline) return;
	m_outline = outline;
	m_convex = ToConvex(outline);
	m_cuts++;
}

// The count stands for the outline: when it has risen, Refresh sees another shape and measures
// again.
Vector2 PolygonCollider2D::Shape() const {
	Cut();
	return {float(m_cuts), 0};
}

std::vector<Polygon> PolygonCollider2D::Parts() const {
	Cut();
	std::vector<Polygon> parts;
	for (auto& part : m_convex) parts.push_back(ToWorld(part));
	return parts;
}

void PolygonCollider2D::Authored(Fields& f) {
	Collider2D::Authored(f);
	f("points", points);
}

// ---- Contacts

struct Contacts::Body {
	// A touch is entered on both boxes, each naming the other's slot.
	struct Partner {
		int slot;
		bool isTold; // the components on this side know of the touch
	};
	struct Box {
		Collider2D* collider = nullptr; // none: a free slot
		// How it was when its parts were computed.
		Matrix place;
		Vector2 offset, shape;
		int componentChanges = 0; // of its object
		bool isHeard = false;     // some component there hears touches
		bool hasChanged = false;  // since the last step
		Vector2 min, max;
		std::vector<Polygon> parts;
		std::vector<Partner> partners;
	};
	using Pair = std::pair<int, int>;

	std::vector<Box> boxes;
	std::vector<int> free, freed; // a slot isn't used again in the step that freed it: its pairs may still be waiting

	// Boxes by the strips of the world that they reach into; the outer strips go on for ever.
	static constexpr int StripCount = 256;
	static constexpr float StripWidth = 1;
	std::vector<int> strips[StripCount];
	// World x 3.7 gives strip 131, and anything below -127 gives 0. The limit is applied before
	// the conversion, because a float too large for an int has no defined result.
	static int StripAt(float x) {
		float strip = x / StripWidth + StripCount / 2;
		return strip > 0 ? int(std::min(strip, StripCount - 1.0f)) : 0;
	}

	void Add(Collider2D& collider);
	void Remove(int slot);
	bool Refresh();
	void Measure(Box& box);
	void FillStrips();
	void FindNew(int slot, std::vector<Pair>& begun) const;
	static bool AreNear(const Box& a, const Box& b) {
		return a.min.x <= b.max.x && b.min.x <= a.max.x && a.min.y <= b.max.y && b.min.y <= a.max.y;
	}
	static bool Touch(const Box& a, const Box& b) { return AreNear(a, b) && DoOverlap(a.parts, b.parts); }

	Partner* Find(int slot, int other);
	void Begin(Pair pair);
	void Last(Pair pair);
	void End(Pair pair);
	using Hook = void (Component::*)(Collider2D&);
	static void Tell(Collider2D& told, Hook hook, Collider2D& other);
};

Contacts::Contacts() : m_body(std::make_unique<Body>()) {}
Contacts::~Contacts() = default;

// Takes the slots back from the colliders, so that switching one off later doesn't remove a
// stranger's box. No touch is told as ended.
void Contacts::Forget() {
	for (auto& box : m_body->boxes)
		if (box.collider) box.collider->m_slot = -1;
	m_body = std::make_unique<Body>();
}

void Collider2D::SwitchedOn() { World::Current().contacts.m_body->Add(*this); }

void Collider2D::SwitchedOff() {
	// The slot is given up before Remove calls any component, so being switched off again from
	// there does nothing.
	if (m_slot >= 0) World::Current().contacts.m_body->Remove(std::exchange(m_slot, -1));
}

void Contacts::Body::Add(Collider2D& collider) {
	if (free.empty()) {
		free.push_back(int(boxes.size()));
		// This may move all boxes in memory, so no reference to a box may be kept across a call to
		// a component.
		boxes.emplace_back();
	}
	collider.m_slot = free.back();
	free.pop_back();
	boxes[collider.m_slot].collider = &collider;
}

void Contacts::Body::Remove(int slot) {
	while (!boxes[slot].partners.empty()) End({slot, boxes[slot].partners.front().slot});
	// Only after the touches have ended, since End still needs the collider of this slot.
	boxes[slot] = {};
	freed.push_back(slot);
}

// Brings moved and reshaped boxes up to date. Everything else costs a comparison.
bool Contacts::Body::Refresh() {
	bool hasAnyChanged = false;
	for (Box& box : boxes) {
		if (!box.collider) continue;
		const SceneObject& object = box.collider->Object();
		const Matrix& place = object.ToWorld();
		int changes = object.ComponentChanges();
		Vector2 shape = box.collider->Shape();
		if (changes != box.componentChanges || shape != box.shape || box.collider->offset != box.offset ||
			std::memcmp(&place, &box.place, sizeof place)) {
			box.componentChanges = changes, box.shape = shape, box.offset = box.collider->offset, box.place = place;
			Measure(box);
			box.hasChanged = true;
		}
		// The mark stays until Step clears it. A query between two steps may refresh the box, and
		// Step must still learn that it moved.
		hasAnyChanged |= box.hasChanged;
	}
	return hasAnyChanged;
}

void Contacts::Body::Measure(Box& box) {
	constexpr float Far = std::numeric_limits<float>::infinity();
	// Can be kept until the next measuring, because a change of the object's components is one of
	// the things Refresh compares.
	box.isHeard = std::ranges::any_of(box.collider->Object().Components(), [](auto& c) { return c->HearsTouches(); });
	box.parts = box.collider->Parts();
	std::erase_if(box.parts, [](auto& part) { return !(Area(part) > 0); });
	// A box without parts keeps these reversed limits, so nothing is near it and no point lies in
	// it.
	box.min = {Far, Far}, box.max = {-Far, -Far};
	for (auto& part : box.parts) {
		for (Vector2 point : part) {
			box.min = {std::min(box.min.x, point.x), std::min(box.min.y, point.y)};
			box.max = {std::max(box.max.x, point.x), std::max(box.max.y, point.y)};
		}
	}
}

void Contacts::Body::FillStrips() {
	for (auto& strip : strips) strip.clear();
	for (int slot = 0; slot < int(boxes.size()); slot++) {
		const Box& box = boxes[slot];
		if (box.parts.empty()) continue;
		// A box from -0.5 to 1.2 goes into strips 127, 128 and 129.
		for (int i = StripAt(box.min.x), last = StripAt(box.max.x); i <= last; i++) strips[i].push_back(slot);
	}
}

void Contacts::Body::FindNew(int slot, std::vector<Pair>& begun) const {
	const Box& box = boxes[slot];
	if (box.parts.empty()) return;
	int first = StripAt(box.min.x), last = StripAt(box.max.x);
	for (int strip = first; strip <= last; strip++) {
		for (int otherSlot : strips[strip]) {
			const Box& other = boxes[otherSlot];
			if (!AreNear(box, other) || (!box.isHeard && !other.isHeard)) continue;
			// Only the first strip that both reach counts: with 130 to 133 and 132 to 135 the pair
			// is looked at in 132 alone.
			if (strip != std::max(first, StripAt(other.min.x))) continue; // they share several strips
			if (other.hasChanged && otherSlot <= slot) continue;          // itself, or found from the other side
			if (&box.collider->Object() == &other.collider->Object()) continue;
			if (std::ranges::find(box.partners, otherSlot, &Partner::slot) != box.partners.end()) continue;
			// The smaller slot goes first, as in the pairs that Step collects.
			if (DoOverlap(box.parts, other.parts)) begun.emplace_back(std::minmax(slot, otherSlot));
		}
	}
}

void Contacts::Step() {
	Body& body = *m_body;
	std::vector<Body::Pair> ended, begun, lasting;
	// The pairs of the last step have all been told by now, so its freed slots can be given out
	// again.
	body.free.insert(body.free.end(), body.freed.begin(), body.freed.end());
	body.freed.clear();

	bool hasAnyChanged = body.Refresh();
	for (int slot = 0; slot < int(body.boxes.size()); slot++) {
		const Body::Box& box = body.boxes[slot];
		for (auto& partner : box.partners) {
			// Each touch is stored on both sides and is taken from the smaller slot.
			if (partner.slot < slot) continue;
			const Body::Box& other = body.boxes[partner.slot];
			// If neither box has changed they still touch, and the costly test is skipped.
			bool isOver = (box.hasChanged || other.hasChanged) && !Body::Touch(box, other);
			(isOver ? ended : lasting).emplace_back(slot, partner.slot);
		}
	}
	if (hasAnyChanged) {
		body.FillStrips();
		for (int slot = 0; slot < int(body.boxes.size()); slot++)
			if (body.boxes[slot].hasChanged) body.FindNew(slot, begun);
		for (auto& box : body.boxes) box.hasChanged = false;
		// Makes the order of telling depend on the slots and not on the strips.
		std::ranges::sort(begun);
	}

	// From here on anybody may disable, move, create or destroy anything.
	for (auto& pair : ended) body.End(pair);
	// Pairs hold slot numbers, so one that has become stale shows by an empty slot or a missing
	// partner. Slots freed meanwhile aren't given out before the next step.
	for (auto& pair : begun) body.Begin(pair);
	for (auto& pair : lasting) body.Last(pair);
}

Contacts::Body::Partner* Contacts::Body::Find(int slot, int other) {
	auto& partners = boxes[slot].partners;
	auto found = std::ranges::find(partners, other, &Partner::slot);
	return found == partners.end() ? nullptr : &*found;
}

void Contacts::Body::Begin(Pair pair) {
	auto [a, b] = pair;
	if (!boxes[a].collider || !boxes[b].collider) return;
	// Both sides are entered before anybody is told, so that a component that switches its
	// collider off in TouchBegan ends the touch in the usual way.
	boxes[a].partners.push_back({b, false});
	boxes[b].partners.push_back({a, false});
	for (auto [slot, other] : {Pair(a, b), Pair(b, a)}) {
		Partner* partner = Find(slot, other);
		if (!partner) return; // the first one told has ended the touch
		// Set before the call, since the touch may end within it and this side must then hear
		// TouchEnded.
		partner->isTold = true;
		Tell(*boxes[slot].collider, &Component::TouchBegan, *boxes[other].collider);
	}
}

void Contacts::Body::Last(Pair pair) {
	// Looks the partner up again for the second side, as the first one told may have ended the
	// touch.
	for (auto [slot, other] : {pair, Pair(pair.second, pair.first)})
		if (Find(slot, other)) Tell(*boxes[slot].collider, &Component::TouchLasts, *boxes[other].collider);
}

void Contacts::Body::End(Pair pair) {
	auto [a, b] = pair;
	if (!Find(a, b)) return;
	bool isTold = Find(a, b)->isTold, isOtherTold = Find(b, a)->isTold;
	// Both entries go before anybody is told, so an End for the same pair from inside a call
	// returns at once, and the loop in Remove comes to an end.
	std::erase_if(boxes[a].partners, [&](auto& partner) { return partner.slot == b; });
	std::erase_if(boxes[b].partners, [&](auto& partner) { return partner.slot == a; });
	Collider2D &first = *boxes[a].collider, &second = *boxes[b].collider; // their memory outlives the calls
	if (isTold) Tell(first, &Component::TouchEnded, second);
	if (isOtherTold) Tell(second, &Component::TouchEnded, first);
}

void Contacts::Body::Tell(Collider2D& told, Hook hook, Collider2D& other) {
	auto& components = told.Object().Components();
	// Goes by index, because a hook may add or remove components and so invalidate iterators.
	for (size_t i = 0; i < components.size(); i++) {
		Component* component = components[i].get();
		if (!component->HearsTouches()) continue;
		(component->*hook)(other);
		// Steps back so that the component that moved into this place isn't passed over. At 0 the
		// index wraps round, and the loop's i++ brings it back to 0.
		if (i < components.size() && components[i].get() != component) i--; // it removed itself, or one before it
	}
}

// ---- Queries

// By place in the tree: parents before children, the components of an object in their order.
static std::vector<Collider2D*> InTreeOrder(const std::vector<Collider2D*>& colliders) {
	std::vector<std::pair<std::vector<int>, Collider2D*>> places;
	for (Collider2D* collider : colliders) {
		const SceneObject& object = collider->Object();
		auto at = std::ranges::find(object.Components(), collider, [](auto& component) { return component.get(); });
		// Built from the inside out and reversed below. A component 1 on child 2 of root 0 gets 0,
		// 0, 2, -1, 1; one on that child's first child gets 0, 0, 2, 0, -1, 0. The -1 is smaller
		// than any sibling index and so puts the parent first.
		std::vector<int> place{int(at - object.Components().begin()), -1};
		for (const SceneObject* above = &object; above; above = above->Parent()) place.push_back(above->SiblingIndex());
		// Objects that aren't below Top get a 1 here and come after all others.
		place.push_back(!object.IsBelow(World::Current().Top()));
		std::ranges::reverse(place);
		places.emplace_back(std::move(place), collider);
	}
	std::ranges::sort(places);
	std::vector<Collider2D*> sorted;
	for (auto& [place, collider] : places) sorted.push_back(collider);
	return sorted;
}

std::vector<Collider2D*> CollidersAt(Vector2 point) {
	auto& body = *World::Current().contacts.m_body;
	// Counts what has moved since the last step.
	body.Refresh();
	std::vector<Collider2D*> found;
	for (auto& box : body.boxes) {
		if (point.x < box.min.x || point.x > box.max.x || point.y < box.min.y || point.y > box.max.y) continue;
		if (!box.collider || !box.collider->IsRunning() || box.collider->Object().layer == IgnoreRaycastLayer) continue;
		if (std::ranges::any_of(box.parts, [&](auto& part) { return IsInside(point, part); }))
			found.push_back(box.collider);
	}
	return InTreeOrder(found);
}

// How far a box with these corners can move until it meets a part; less than 0 when it doesn't.
static float WayTo(const Polygon& part, const Polygon& box, Vector2 direction, float length) {
	// On each axis the box overlaps the part during one stretch of the way. They meet where all
	// stretches overlap, so the latest enter and the earliest leave are kept. A part from x 5 to 6
	// and a box from -0.5 to 0.5 moving right give 4.5 and 6.5.
	float enter = 0, leave = length;
	auto cut = [&](Vector2 axis) {
		auto byAxis = [&](Vector2 a, Vector2 b) { return Dot(axis, a) < Dot(axis, b); };
		auto [partMin, partMax] = std::ranges::minmax_element(part, byAxis);
		auto [boxMin, boxMax] = std::ranges::minmax_element(box, byAxis);
		float speed = Dot(axis, direction);
		float toEnter = Dot(axis, *partMin - *boxMax), toLeave = Dot(axis, *partMax - *boxMin);
		// Without movement along this axis they either overlap on it all the way or never, and a
		// leave of -1 rules the hit out.
		if (speed == 0) {
			if (toEnter > 0 || toLeave < 0) leave = -1;
			return;
		}
		if (speed < 0) std::swap(toEnter, toLeave);
		// The axis needn't have length 1, as its length is in both numbers and cancels out.
		enter = std::max(enter, toEnter / speed);
		leave = std::min(leave, toLeave / speed);
	};
	// The moving box's sides lie along x and y, so these two axes and those across the part's
	// edges are enough.
	cut({1, 0});
	cut({0, 1});
	for (size_t i = 0, last = part.size() - 1; i < part.size(); last = i++) {
		Vector2 edge = part[i] - part[last];
		cut({edge.y, -edge.x});
	}
	// A box that overlaps the part from the start gives 0.
	return enter <= leave ? enter : -1;
}

std::vector<CastHit> BoxCast(Vector2 center, Vector2 size, Vector2 direction, float length, int layer) {
	auto& body = *World::Current().contacts.m_body;
	body.Refresh();
	// With length 1, distances come out in world units. A zero direction stays zero, and only what
	// the box already overlaps is hit, at distance 0.
	if (direction != Vector2{}) direction = direction / direction.Length();
	float x = std::abs(size.x) / 2, y = std::abs(size.y) / 2;
	Polygon corners{center + Vector2{-x, -y}, center + Vector2{x, -y}, center + Vector2{x, y}, center + Vector2{-x, y}};

	std::vector<Collider2D*> met;
	std::map<Collider2D*, float> ways;
	for (auto& box : body.boxes) {
		if (!box.collider || !box.collider->IsRunning() || box.collider->Object().layer != layer) continue;
		float nearest = -1;
		for (auto& part : box.parts) {
			float way = WayTo(part, corners, direction, length);
			if (way >= 0 && (nearest < 0 || way < nearest)) nearest = way;
		}
		if (nearest < 0) continue;
		met.push_back(box.collider);
		ways[box.collider] = nearest;
	}
	std::vector<CastHit> hits;
	for (Collider2D* collider : InTreeOrder(met)) hits.push_back({collider, ways[collider]});
	// Stable, so hits at the same distance stay in tree order.
	std::ranges::stable_sort(hits, {}, &CastHit::distance);
	return hits;
}

COMPONENT(BoxCollider2D)
COMPONENT(CircleCollider2D)
COMPONENT(PolygonCollider2D)
