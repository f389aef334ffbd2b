#include "roleplay/ground/surroundings.h"
#include "framework/rect_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/user_input_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/who_carries_whom.h"

namespace Kestrane::Fablion {

// ---- How much of it is seen

std::array<Vector2, 64> PointsOf(Vector2 middle, Vector2 size) {
	std::array<Vector2, 64> points;
	for (int i = 0; i < 64; i++)
		points[i] = middle + Vector2{size.x * ((i % 8 + 0.5f) / 8 - 0.5f), size.y * ((i / 8 + 0.5f) / 8 - 0.5f)};
	return points;
}

// A third of it is enough to know it again, half where it can't be uncovered. Of something small a finger needs more.
bool Sight::IsFound(size_t points, bool canBeUncovered) const {
	float least = canBeUncovered ? 0.3f : 0.5f, finger = 0.6f * 64 / (size.x * size.y);
	return float(points) >= std::max(float(all) * least, std::min(finger, float(all) * 0.75f));
}

// People and animals eat; a toy that wears a hat looks out below it. Who can't be fed has a child "Mouth". A fish is
// held, put down and covered like a thing.
std::vector<Vector2> FaceOf(const FblObject& thing) {
	if (thing.GetFblComponent<ISwimmer>()) return {};
	std::optional<Vector2> eyes, mouth, hat;
	for (auto* part : thing.ComponentSystem().UnmoveColliderPart()) {
		const std::string& name = part->Object().name;
		Vector2 at = thing.Object().PointToLocal(part->Object().Position().XY());
		if (name == Constants::ColliderEyeGlassPlace) eyes = at;
		if (name == Constants::ColliderPlaceMouthEatName) mouth = at;
		if (name == Constants::HatPlace) hat = at;
	}
	if (auto* marked = thing.Object().FindChild("Mouth")) mouth = marked->LocalPosition().XY();
	if (!mouth && hat) mouth = *hat - Vector2{0, 0.65f};
	if (!mouth) return {};
	if (!eyes) eyes = *mouth + Vector2{0, 0.3f};
	bool isPerson = IsPerson(&thing);
	Vector2 aside{isPerson ? 0.4f : 0.25f, 0}, lips = *mouth - Vector2{0, isPerson ? 0.13f : 0}; // food is held higher
	return {*eyes - aside, *eyes, *eyes + aside, lips - aside / 2, lips + aside / 2};
}

using Pictures = std::vector<SpriteRenderer*>;

// Of all that it holds, too.
static Pictures PicturesOf(const FblObject& object, const SceneObject* before = nullptr) {
	Pictures pictures = object.Object().GetAllBelow<SpriteRenderer>(Search::ActiveOnly);
	if (before) std::erase_if(pictures, [&](auto* picture) { return !picture->IsInFrontOf(*before); });
	return pictures;
}

static bool IsSeenAt(const Pictures& pictures, Vector2 point) {
	return std::ranges::any_of(pictures, [&](auto* picture) { return picture->CoverAt(point) == Cover::Opaque; });
}

bool IsBehindPeopleOn(const FblObject& seat, const FblObject& thing) {
	PartData* parts = thing.Parts().Data();
	if (!parts) return false;
	Pictures own = PicturesOf(thing), before = PicturesOf(seat, &thing.Object());
	std::erase_if(before, [](SpriteRenderer* picture) { return !picture->Object().GetAbove<IPerson>(); });
	Sight sight{{}, 0, parts->m_size};
	size_t seen = 0;
	for (Vector2 point : PointsOf(thing.RootTransform().Pos() - parts->m_partMidToObjectGap, parts->m_size)) {
		if (!IsSeenAt(own, point)) continue;
		sight.all++;
		if (!IsSeenAt(before, point)) seen++;
	}
	return seen < sight.all && !sight.IsFound(seen, true);
}

// Or that of whom they carry: somebody may sit in a swimming ring.
bool HidesFaceOf(const FblObject& cover, const FblObject& person) {
	return std::ranges::any_of(person.Object().GetAllBelow<FblObject>(Search::ActiveOnly), [&](FblObject* shown) {
		auto face = FaceOf(*shown);
		if (face.empty()) return false;
		Pictures own = PicturesOf(*shown), before = PicturesOf(cover, &shown->Object());
		return std::ranges::any_of(face, [&](Vector2 point) {
			Vector2 at = shown->Object().PointToWorld(point);
			return IsSeenAt(own, at) && IsSeenAt(before, at); // small ones have narrow faces
		});
	});
}

static const SpriteMask* CabinAround(const SceneObject& there) {
	for (const SceneObject* at = &there; at; at = at->Parent())
		for (auto& child : at->Children())
			if (auto* cabin = child->Get<SpriteMask>(); cabin && cabin->limitsOthers && cabin->sprite) return cabin;
	return nullptr;
}

bool IsCutOff(const FblObject& thing, Vector2 rest, const SceneObject& holder) {
	PartData* parts = thing.Parts().Data();
	const SpriteMask* cabin = parts ? CabinAround(holder) : nullptr;
	if (!cabin) return false;
	auto points = PointsOf(rest - parts->m_partMidToObjectGap, parts->m_size);
	auto isOutside = [&](Vector2 point) {
		return cabin->sprite->CoverAt(cabin->Object().PointToLocal(point)) == Cover::None;
	};
	return std::ranges::count_if(points, isOutside) > std::ssize(points) / 2;
}

// ---- Who is there

bool SeenPicture::IsAt(Vector2 point, Cover least) const {
	point = point - way;
	Vector3 low = box.Min(), high = box.Max();
	return point.x >= low.x && point.x <= high.x && point.y >= low.y && point.y <= high.y &&
		picture->CoverAt(point) >= least;
}

bool Neighbour::IsAt(Vector2 point, Cover least) const {
	Vector2 now = point - way;
	return now.x >= left && now.x <= right &&
		std::ranges::any_of(pictures, [&](auto& seen) { return seen.IsAt(now, least); });
}

void Neighbour::Add(const SpriteRenderer& picture, const Bounds& box) {
	left = pictures.empty() ? box.Min().x : std::min(left, box.Min().x);
	right = pictures.empty() ? box.Max().x : std::max(right, box.Max().x);
	pictures.push_back({&picture, box});
}

Surroundings::Surroundings(
	const FblObject& newcomer, const FblUnmoveColliderPart& there, Fall fall, float left, float right)
	: m_newcomer(newcomer), m_surface(there.Object()), m_left(left), m_right(right) {
	const std::string& place = there.Object().name;
	bool isHeld = IsHand(place) || IsSeat(place) || place == Constants::HatPlace;
	auto* surface = dynamic_cast<const FblSurfacePart*>(&there);
	if (isHeld || (surface && surface->IsFloor())) AddAllBehind(there.OwnerObject()->Object(), isHeld);
	else if (surface) AddBehindBoard(there.OwnerObject()->Object(), fall);
	AddSitters(*there.OwnerObject(), Neighbour::BehindAll);
	int index = 0;
	for (auto& child : m_surface.Children())
		if (child != &newcomer.Object()) AddWithGuests(*child, index++);
	AddSitters(*there.OwnerObject(), Neighbour::InFrontOfAll);
	AddForeground(IsInChest(there) ? there.Object().Parent() : nullptr);
}

// Who holds something may sit on something.
void Surroundings::AddAllBehind(const SceneObject& object, bool isInHand) {
	for (auto* at = &object; at->Parent(); at = at->Parent()) {
		for (auto& child : at->Parent()->Children()) {
			if (child == at) break;
			AddWithGuests(*child, Neighbour::BehindAll);
		}
		if (!isInHand) break;
	}
}

// Who stands on a table may hide who sits on the sofa behind it; what hops off onto a counter, what stands in the
// machine there.
void Surroundings::AddBehindBoard(const SceneObject& furniture, Fall fall) {
	AddAllBehind(furniture, true);
	if (fall == Fall::Straight) std::erase_if(all, [](auto& other) { return other.face.empty(); });
	for (auto& other : all) {
		other.isToBeSeen = std::exchange(other.canBeMovedAway, false); // nobody needs room beside them
		if (fall == Fall::Straight) other.box = {};
		other.foot.reset();
	}
}

// By name, or by the tag of the picture or its fixture: a name that is in saves stays as it is.
static bool IsButton(const SpriteRenderer* picture) {
	const SceneObject& object = picture->Object();
	auto* owner = object.GetAbove<FblObject>();
	return object.name.starts_with("Button") || object.tag == "Button" || (owner && owner->Object().tag == "Button");
}

// A machine's buttons, who sits on a chair, and what stands on a shelf, are to be seen, too.
void Surroundings::AddWithGuests(const SceneObject& child, int index) {
	Add(child, index);
	if (index >= 0)
		for (auto* picture : child.GetAllBelow<SpriteRenderer>(Search::ActiveOnly))
			if (IsButton(picture)) AddButton(*picture, index);
	if (child.Get<FblDraggable>()) return;
	for (auto* guest : child.GetAllBelow<FblDraggable>(Search::ActiveOnly)) Add(guest->Object(), index);
}

// On the same bench, but not on its boards.
void Surroundings::AddSitters(const FblObject& furniture, int index) {
	for (FblUnmoveColliderPart* part : furniture.ComponentSystem().UnmoveColliderPart())
		for (FblObject* sitter : part->Held(&m_newcomer)) {
			if (&part->Object() == &m_surface || !IsPerson(sitter)) continue;
			bool isInFront = sitter->Parts().Sprites().front()->IsInFrontOf(m_surface);
			if (isInFront != (index == Neighbour::InFrontOfAll)) continue;
			size_t before = all.size();
			Add(sitter->Object(), index);
			if (all.size() > before) all.back().foot.reset();
		}
}

static Vector2 WayToRest(const FblObject& object) {
	auto* faller = object.GetFblComponent<FblGravityable>();
	return faller ? faller->WayToRest() : Vector2();
}

static bool IsShutIn(const FblObject& object) {
	auto* there = object.Parenting().GetUnmoveColliderPart();
	return there && IHider::IsInFrontOf(*there, object, object.RootTransform().X());
}

// Through the bars of a pet carrier, and a cupboard's glass, a face is seen.
bool Surroundings::IsBehindDoor(const FblObject& object, Vector2 face) const {
	if (!IsShutIn(object)) return false;
	auto pictures = m_newcomer.GameController()->ObjectsRoot()->GetAllBelow<SpriteRenderer>(Search::ActiveOnly);
	return std::ranges::any_of(pictures, [&](const SpriteRenderer* picture) {
		return picture->CoverAt(face) == Cover::Opaque && picture->IsInFrontOf(object.Object()) &&
			!picture->Object().IsBelow(object.Object()) && !picture->Object().IsBelow(m_newcomer.Object());
	});
}

void Surroundings::Add(const SceneObject& child, int index) {
	if (child.IsBelow(m_newcomer.Object())) return; // it's on its way from there
	Neighbour other;
	other.index = index;
	auto* itself = child.Get<FblObject>();
	float way = itself && itself->IsSetUp() ? WayToRest(*itself).x : 0; // it may come from afar
	for (auto* picture : child.GetAllBelow<SpriteRenderer>(Search::ActiveOnly)) {
		if (picture->Object().tag == Constants::DrinkTextureTag) continue; // wider than the glass: a mask cuts it
		Bounds box = picture->WorldBounds();
		if (box.Max().x + way < m_left || box.Min().x + way > m_right) continue;
		other.Add(*picture, box);
	}
	if (other.pictures.empty()) return;
	auto& water = m_newcomer.GameController()->GetWaterSurfaceController();
	for (auto* object : child.GetAllBelow<FblObject>(Search::ActiveOnly)) { // perhaps on something invisible
		bool floats = water.IsOnWaterSurface(*object);
		if (!floats && !object->Bottom()) continue;
		other.object = object;
		other.isShutIn = IsShutIn(*object);
		other.canBeMovedAway = object->GetFblComponent<FblDraggable>() && !other.isShutIn;
		other.way = WayToRest(*object);
		other.foot = floats ? water.WavePos(*object).y : object->WorldBottomPos().y + other.way.y;
		if (PartData* parts = object->Parts().Data())
			other.box = {object->RootTransform().Pos() + other.way - parts->m_partMidToObjectGap, parts->m_size};
		break;
	}
	for (auto* object : child.GetAllBelow<FblObject>(Search::ActiveOnly)) // it may carry somebody
		for (Vector2 point : FaceOf(*object)) {
			Vector2 at = object->Object().PointToWorld(point) + other.way;
			if (other.IsAt(at) && !IsBehindDoor(*object, at)) other.face.push_back(at); // small ones have narrow faces
		}
	if (other.object || index >= 0) all.push_back(std::move(other));
}

void Surroundings::AddButton(const SpriteRenderer& picture, int index) {
	if (!picture.sprite) return;
	Bounds box = BoundsOf(picture.Object(), picture.sprite->visible); // its sheet may be as large as the machine
	Neighbour button;
	button.index = index;
	button.isToBeSeen = true;
	button.box = box;
	button.Add(picture, box);
	all.push_back(std::move(button));
}

bool Surroundings::IsInChest(const FblUnmoveColliderPart& there) {
	return there.Object().name.starts_with("ChestPlace");
}

// What is fixed in front of a surface is part of the furniture, unless it's a curtain. A hand may be anywhere: behind a
// table, too, or in a car.
void Surroundings::AddForeground(const SceneObject* chest) {
	Neighbour foreground;
	foreground.index = Neighbour::InFrontOfAll;
	auto* person = m_surface.GetAbove<IPerson>(); // whose scarf may hang over what they hold
	for (auto* picture : m_newcomer.GameController()->ObjectsRoot()->GetAllBelow<SpriteRenderer>(Search::ActiveOnly)) {
		const SceneObject& object = picture->Object();
		Bounds box = picture->WorldBounds();
		if (box.Max().x < m_left || box.Min().x > m_right) continue;
		if (object.IsBelow(m_surface) || object.IsBelow(m_newcomer.Object())) continue;
		if (IsButton(picture) && !picture->IsInFrontOf(m_surface)) AddButton(*picture, Neighbour::BehindAll);
		auto* owner = object.GetAbove<FblObject>();
		bool isOpen = owner && IsOpenTo(*owner, m_surface);
		bool isLoose = object.tag == "Curtain" || (owner && owner->GetFblComponent<FblDraggable>());
		if (!isOpen && (person ? object.IsBelow(person->Owner()->Object()) : !isLoose)) continue;
		if (!picture->IsInFrontOf(m_surface)) continue;
		if (owner && owner->GetFblComponent<ISwimmer>()) continue; // it swims on
		bool isRim = isOpen && !IsButton(picture);                 // nothing rises above those of a machine
		if (isRim || (chest && object.IsBelow(*chest)))
			rim.push_back({picture, box, owner ? WayToRest(*owner) : Vector2()});
		if (!isRim) foreground.Add(*picture, box);
	}
	all.push_back(std::move(foreground));
}

// ---- What hides what

// A jar does, but neither the glow of a fire nor the night.
const Neighbour* Surroundings::CoverAt(Vector2 point, int index) const {
	auto cover = std::ranges::find_if(all, [&](auto& other) {
		return other.index >= index && other.IsAt(point, other.object ? Cover::Glass : Cover::Opaque);
	});
	return cover == all.end() ? nullptr : &*cover;
}

const Sight& Surroundings::SightOf(Neighbour& other) const {
	if (other.sight) return *other.sight;
	Sight& sight = other.sight.emplace();
	sight.size = other.box.size.XY();
	for (Vector2 point : PointsOf(other.box.center.XY(), sight.size)) {
		if (!other.IsAt(point)) continue;
		sight.all++;
		if (!CoverAt(point, other.index + 1)) sight.seen.push_back(point);
	}
	return sight;
}

} // namespace Kestrane::Fablion
