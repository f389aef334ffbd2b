#include "roleplay/places/best_place.h"
#include "framework/renderer_ext.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/surroundings.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/stickable.h"
#include "roleplay/places/who_carries_whom.h"

// A child lets go, and several places are touched. Most take what is a little above them, too, and a head its hat from
// far above, but no hand, mouth or bin does (TouchPlacesBelow in collision_controller.cpp). What is full, shut, on the
// move or made for other things, as some bins are, isn't asked (OnColPlacePartValidToDrag there), nor a bin over which
// a baby is held. Then some don't want it:
//
// | Rule                                             | For example                               | In               |
// |--------------------------------------------------|-------------------------------------------|------------------|
// | The panel and its button want the finger on them | nobody who is put down below the button   | IsTaker          |
// | What is large must be brought there              | a rocking horse that brushes the bin      | IsBroughtTo      |
// | A bin takes what is held into it, and seen there | no suitcase that is put down before it    | IsThrownInto     |
// | From below it comes only into an opening         | a carrot, let go under a basket           | LandsIn          |
// | A hand takes what comes from above or to the palm| a ball, put down before a girl's feet     | IsGivenTo        |
// | Nothing jumps up into what it isn't aimed at     | a cup, put down below a hook              | WouldJumpInto    |
// | No toy on a head or seat hides a face            | a book, given to a cat before a boy       | StandsBadly      |
// | Nobody gets what their cabin would hide          | a cat or a tall hat, given to a pilot     | IsCutOff         |
// | It sticks or floats only where there is something| a ball, let go beside a felt cloth        | IsTaker          |
// | A hand takes what will be seen in it             | a cake, given to who stands behind a table| HoldIn           |
// | It hides no face; perhaps the other hand doesn't | a pillow, given to who has a lamb beside  | HandFor          |
// | Off a board it flies only where the finger points| a knife on a table, with a hook above it  | KeepOnBoard      |
//
// Of the others the best one takes it (BestPlace).

namespace Kestrane::Fablion {

namespace {

// A thing that is about to be let go touches a place.
struct Contact {
	FblObject* thing;
	FblMoveColliderPart* part; // of the thing
	FblPlaceColliderPart* place;
	Vector2 finger = {}, outOfBGOffset = {};
	bool isTrigger = false; // the thing is only used there
};

// How near is near. The picture is 12 high: on a tablet, 1 is about as wide as a child's fingertip.
constexpr float RightThere = 0.4f;  // the finger to a palm, or the thing to where it would lie
constexpr float Cushion = 0.7f;     // the finger to a seat: they sit down, and don't stand before it
constexpr float Aim = 0.7f;         // the finger or thing to any place: that's meant, however high it hangs
constexpr float Jump = 0.8f;        // up into what the thing only touches
constexpr float HighJump = 1.7f;    // up into what it's held into
constexpr float NearlySits = 1;     // up or down to a seat: they don't mean the bed behind
constexpr float Glide = 0.5f;       // off a board on which it lies well
constexpr float RightBefore = 0.3f; // aside from somebody's middle: it's for them, whoever is beside
constexpr float Middle = 0.5f;      // on either side of a thing's middle: no more of it counts

bool IsHand(const Contact& contact) { return Fablion::IsHand(contact.place->Object().name); }
bool IsSeat(const Contact& contact) { return Fablion::IsSeat(contact.place->Object().name); }
bool IsOverSurface(const Contact& contact) { return contact.place->IsOverSurface(); }
bool IsPanel(const Contact& contact) { return contact.place->Object().name == Constants::ColliderCharPanel; }
FblObject* OwnerOf(const Contact& contact) { return contact.place->OwnerObject(); }

// There it sticks right where it is let go.
bool IsFree(const Contact& contact) { return contact.place->Object().name == "FreePlace"; }

// Small things hang above the finger, and a child aims with either: from the thing's middle or from the finger. What
// lands on a surface falls from where it is seen, and what sticks stays there.
std::array<Vector2, 2> Aims(const Contact& contact) {
	Vector2 middle = Collider2DExtensions::Pos(*contact.part->GetCollider2D());
	return {middle, IsOverSurface(contact) || IsFree(contact) ? middle : contact.finger};
}

float Distance(const Contact& contact) {
	Vector2 place = Collider2DExtensions::Pos(*contact.place->GetCollider2D());
	auto aims = Aims(contact);
	return std::min(::Distance(aims[0], place), ::Distance(aims[1], place));
}

// ---- Where it is, and where it would be

// With the finger or the thing's middle.
bool IsHeldInto(const Contact& contact) {
	const Collider2D& place = *contact.place->GetCollider2D();
	return std::ranges::any_of(Aims(contact), [&](Vector2 aim) { return place.Contains(aim); });
}

// Where its root would come to rest there; none: it would go in, or stay as it is.
std::optional<Vector2> RestIn(const Contact& contact) {
	auto* stickable = contact.thing->GetFblComponent<FblStickable>();
	CollisionData* rule = contact.part->RuleFor(*contact.place);
	if (!stickable || !rule) return std::nullopt;
	return stickable->RestIn(*contact.place, *contact.part, SubmitEvent(rule->m_senderEv.m_eventId));
}

// Something else is drawn in front of it there. Glass, a shade and light hide nothing; nor does a bottle before a bin,
// which can't be meant.
bool IsHidden(const FblObject& newcomer, const SceneObject& group, Vector2 point) {
	const SceneObject& thing = newcomer.Object();
	auto pictures = newcomer.GameController()->ObjectsRoot()->GetAllBelow<SpriteRenderer>(Search::ActiveOnly);
	return std::ranges::any_of(pictures, [&](const SpriteRenderer* picture) {
		if (picture->CoverAt(point) != Cover::Opaque || !picture->IsInFrontOf(group)) return false;
		if (picture->Object().IsBelow(group) || picture->Object().IsBelow(thing)) return false;
		auto* loose = picture->Object().GetAbove<FblDraggable>();
		return !loose || !loose->Owner()->ComponentSystem().UnmoveColliderPart().empty();
	});
}

// The finger is; or the thing is held just as it would lie there, like a hat over a small head. A hand's area reaches
// up over the arm: only the palm counts, and of a seat only the cushion.
bool IsRightThere(const Contact& contact) {
	const FblPlaceColliderPart& place = *contact.place;
	auto isInPalm = [&](Vector2 aim) { return ::Distance(aim, place.Object().Position().XY()) < RightThere; };
	bool isBeyond = IsSeat(contact) && !IsOnCushion(place.Object(), contact.finger);
	bool isFinger = IsHand(contact) ? std::ranges::any_of(Aims(contact), isInPalm)
									: place.GetCollider2D()->Contains(contact.finger) && !isBeyond;
	auto rest = RestIn(contact);
	return isFinger || (rest && ::Distance(*rest, contact.thing->RootTransform().Pos()) < RightThere);
}

// On a carousel, the horse may hide the moon that follows it.
const SceneObject& DrawnWith(const Contact& contact) {
	const FblPlaceColliderPart& place = *contact.place;
	const SceneObject& owner = OwnerOf(contact)->Object();
	if (!IsSeat(contact)) return owner;
	for (const SceneObject* at = place.Object().Parent(); at && at->IsBelow(owner); at = at->Parent())
		if (at->Get<SortingGroup>()) return *at;
	return owner;
}

// A thing hangs above the finger: perhaps before a board that nobody means. The air is everywhere: nobody points at it.
bool IsPointedAt(const Contact& contact) {
	const FblPlaceColliderPart& place = *contact.place;
	if (IsOverSurface(contact) || place.GetUnmoveCollideableData()->m_isOuterSpace) return false;
	return IsRightThere(contact) && !IsHidden(*contact.thing, DrawnWith(contact), contact.finger);
}

// ---- Who takes it at all, in the order of the table

// Of what is wide, only the middle counts, and what is big must cover the place, or lie in it with its middle; but a
// pet carrier hangs down from the finger. Nobody is too large for a seat.
bool IsBroughtTo(const Contact& contact) {
	using namespace Collider2DExtensions;
	if (IsPointedAt(contact) || (IsSeat(contact) && IsPerson(contact.thing))) return true;
	const Collider2D &thing = *contact.part->GetCollider2D(), &place = *contact.place->GetCollider2D();
	Vector2 way = Pos(thing) - Pos(place), size = contact.thing->Parts().Size();
	if (std::abs(way.x) > HalfSize(place).x + std::min(HalfSize(thing).x, Middle)) return false;
	float reach = std::max(HalfSize(thing).y, HalfSize(place).y);
	return size.x * size.y < Constants::BigObjectPartSize || std::abs(way.y) <= reach;
}

// With the finger or its middle, and not behind what is meant instead.
bool IsThrownInto(const Contact& bin) {
	auto isHidden = [&](Vector2 aim) { return IsHidden(*bin.thing, OwnerOf(bin)->Object(), aim); };
	return IsPointedAt(bin) || (IsHeldInto(bin) && std::ranges::none_of(Aims(bin), isHidden));
}

// What is held into a basket rises to its floor; what only brushes it from below stays there.
bool LandsIn(const Contact& contact) {
	FblSurfacePart* surface = contact.place->m_surfacePart;
	BoxCollider2D* floor = surface ? surface->GetCollider2D() : nullptr;
	if (!floor) return false;
	bool isBelow = contact.thing->WorldBottomPos().y < Collider2DExtensions::WorldBottomBorder(*floor) - 0.01f;
	if (isBelow && !IsHeldInto(contact)) return false;
	Vector2 landedPos;
	auto& gravity = contact.thing->GameController()->GetGravityController();
	return gravity.IsValidSurface(
		*contact.thing, surface, {.outOfBgOffset = contact.outOfBGOffset, .isSurfaceCheck = true}, landedPos);
}

// An arm rises with what it takes. So it comes from above, or is put right into the palm; and nothing flies up from
// before somebody's feet.
bool IsGivenTo(const Contact& hand, float up) {
	bool isAtTheirFeet = hand.thing->WorldBottomPos().y < OwnerOf(hand)->WorldBottomPos().y;
	return (up < 0 && !isAtTheirFeet) || IsRightThere(hand);
}

bool WouldJumpInto(const Contact& contact) {
	auto rest = RestIn(contact);
	if (!rest) return false;
	float up = rest->y - contact.thing->RootTransform().Y();
	if (IsHand(contact)) return !IsGivenTo(contact, up);
	if (Distance(contact) < Aim || (IsSeat(contact) && IsRightThere(contact))) return false;
	return IsHeldInto(contact) ? up >= HighJump : up > Jump;
}

// A toy stands high on a cat's head or a toy car: perhaps before who is behind it. Held to a face, it's no hat for who
// wears one. A hat is worn all the same, unless it would vanish behind the roof of a bus. So would a swimming ring,
// round who stands behind a counter.
bool StandsBadly(const Contact& contact) {
	const SceneObject& place = contact.place->Object();
	bool isOnHead = place.name == Constants::HatPlace, isThingOnSeat = IsSeat(contact) && !IsPerson(contact.thing);
	bool isRoundThem = place.name == Constants::ColliderOuterBodyName;
	auto rest = isOnHead || isRoundThem || isThingOnSeat ? RestIn(contact) : std::nullopt;
	if (!rest) return false;
	if (isOnHead && IsCutOff(*contact.thing, *rest, place)) return true;
	auto* mover = contact.thing->GetFblComponent<FblMoveCollider>();
	if (isOnHead && !(mover && mover->HasType(ObjectType::Toy))) return false;
	auto isBelow = [&](Vector2 aim) { return aim.y < place.Position().y; };
	if (isOnHead && !contact.place->Held().empty() && std::ranges::all_of(Aims(contact), isBelow)) return true;
	LandingSpot spot = FindLandingSpot(*contact.thing, *rest, *contact.place);
	if (isRoundThem) return !spot.isFound;
	return spot.hidesFace || (isOnHead && !spot.isFound);
}

enum class Hold { Hidden, BeforeAFace, Good };

// An arm rises with what it takes: perhaps out of the picture, or before somebody's face.
Hold HoldIn(const Contact& hand) {
	auto* person = OwnerOf(hand)->GetFblComponent<IPerson>();
	const FblPlaceColliderPart& place = *hand.place;
	bool rises = person && place.Held().empty();
	if (rises) person->SetHoldItem(true, place.Object().name);
	LandingSpot spot;
	spot.isFound = true;
	if (auto rest = RestIn(hand)) {
		float end = hand.thing->GameController()->GetMainCameraController().GetAreaHalfSize().x;
		spot = FindLandingSpot(*hand.thing, *rest, place);
		spot.isFound &= end <= 0 || std::abs(rest->x) + hand.thing->Parts().Size().x / 2 <= end;
		spot.isFound &= !IsCutOff(*hand.thing, *rest, place.Object());
	}
	if (rises) person->SetHoldItem(false, place.Object().name);
	return !spot.isFound ? Hold::Hidden : spot.hidesFace ? Hold::BeforeAFace : Hold::Good;
}

// The one that it touches, or the other one. What is let go right before somebody is for them, whoever sits beside.
FblPlaceColliderPart* HandFor(Contact contact) {
	FblPlaceColliderPart *touched = contact.place, *best = nullptr;
	bool isBeside = std::abs(contact.thing->RootTransform().X() - OwnerOf(contact)->RootTransform().X()) > RightBefore;
	Hold most = isBeside ? Hold::BeforeAFace : Hold::Hidden;
	for (auto* part : OwnerOf(contact)->ComponentSystem().UnmoveColliderPart()) {
		auto* hand = dynamic_cast<FblPlaceColliderPart*>(part);
		if (!hand || !Fablion::IsHand(hand->Object().name) || (hand != touched && !hand->Held().empty())) continue;
		contact.place = hand;
		Hold hold = HoldIn(contact);
		if (hold > most || (hold == most && best && hand == touched)) best = hand, most = hold;
	}
	return best;
}

bool IsTaker(const Contact& contact) {
	FblPlaceColliderPart& place = *contact.place;
	if (IsPanel(contact)) return place.GetCollider2D()->Contains(contact.finger);
	if (contact.isTrigger || !IsBroughtTo(contact)) return false;
	if (OwnerOf(contact)->Object().IsBelow(contact.thing->Object())) return false; // nothing goes into what it carries
	if (place.IsGarbage() && !IsThrownInto(contact)) return false;
	if (IsOverSurface(contact)) return LandsIn(contact);
	if (IHider::IsInFrontOf(place, *contact.thing, place.Object().Position().x)) return false;
	if (WouldJumpInto(contact) || StandsBadly(contact)) return false;
	if ((IsFree(contact) || place.GetUnmoveCollideableData()->m_isOuterSpace) && !IsHeldInto(contact)) return false;
	return !IsHand(contact) || HandFor(contact);
}

// ---- Who is preferred, in that order

// A mouth only sips: their hand holds on to the cup.
bool IsDrunkFrom(const Contact& contact) {
	bool isMouth = contact.place->Object().name == Constants::ColliderPlaceMouthEatName;
	return contact.isTrigger && isMouth && IsHeldInto(contact) &&
		!IsHidden(*contact.thing, OwnerOf(contact)->Object(), contact.finger);
}

// Not only what nothing else does, as a meadow.
bool TakesMore(const Contact& contact) { return !OwnerOf(contact)->ComponentSystem().IsLowPrioUnmoveCollider(); }

// In a foot bath or on a scale: they don't mean the seat behind it, which the finger touches.
bool StandsIn(const Contact& contact) {
	FblSurfacePart* surface = contact.place->m_surfacePart;
	if (!surface || !IsPerson(contact.thing) || !surface->GetUnmoveCollideableData()->m_hasFront) return false;
	auto isIn = [&](auto& part) { return part.GetCollider2D()->Contains(contact.thing->WorldBottomPos()); };
	return isIn(*surface) || isIn(*contact.place);
}

// Nor does who nearly sits there already mean the bed behind.
bool SitsDown(const Contact& contact) {
	auto rest = IsSeat(contact) && IsPerson(contact.thing) ? RestIn(contact) : std::nullopt;
	return rest && (std::abs(rest->y - contact.thing->RootTransform().Y()) < NearlySits || IsPointedAt(contact));
}

// Right on a board, or before its front, and before no face. People rather sit down than stand on a table.
FblObject* StandsOn(FblObject& thing) {
	auto& gravity = thing.GameController()->GetGravityController();
	LandingSpot spot;
	FblSurfacePart* board =
		gravity.GetGravityTargetSurface(thing, gravity.GetGravitySurfaceCandidates(thing, {}), {}, spot);
	if (board && IsPerson(&thing) && !board->IsMadeForPeople()) return nullptr;
	bool isThere = board && spot.isFound && !spot.hidesFace && board->IsBoard() &&
		std::abs(spot.foot.y - thing.WorldBottomPos().y) <= FblGravityable::BoardFront;
	return isThere ? board->OwnerObject() : nullptr;
}

bool WouldFlyAway(const Contact& contact) {
	if (IsOverSurface(contact)) return false;
	Vector2 rest = RestIn(contact).value_or(contact.place->Object().Position().XY());
	Vector2 way = rest - contact.thing->RootTransform().Pos();
	float length = IsHand(contact) ? std::abs(way.y) : way.Length(); // what is wide reaches out of a hand
	return length > Glide && !IsPointedAt(contact);
}

// The knife still goes to the bed where it's needed, and a mask to who stands before the board.
void KeepOnBoard(std::vector<Contact>& contacts, FblObject& thing, Vector2 finger) {
	FblObject* furniture = std::ranges::any_of(contacts, WouldFlyAway) ? StandsOn(thing) : nullptr;
	if (!furniture || IsHidden(thing, furniture->Object(), finger)) return;
	std::erase_if(contacts, [&](auto& contact) { return OwnerOf(contact) != furniture && WouldFlyAway(contact); });
}

// Hands and tables take everything. Nobody means what is behind whoever gets it.
bool IsMadeForIt(const Contact& contact) {
	return IsHeldInto(contact) && !IsHand(contact) && !IsOverSurface(contact) &&
		!IsHidden(*contact.thing, OwnerOf(contact)->Object(), contact.finger);
}

// Of people, what is let go before them is for the nearest one.
void KeepFront(std::vector<Contact>& contacts, const FblObject& thing) {
	std::vector<Ref<FblObject>> owners;
	for (auto& contact : contacts) owners.push_back(OwnerOf(contact));
	FblObject* front = thing.GameController()->GetLayerController().GetMostTopLayerObject(owners);
	auto isBehind = [&](auto& contact) { return OwnerOf(contact) != front && !(IsPerson(front) && IsHand(contact)); };
	if (front) std::erase_if(contacts, isBehind);
}

// They may stand behind a table, or sit in a car.
bool WouldBeFoundIn(const Contact& contact) {
	auto rest = RestIn(contact);
	return !rest || FindLandingSpot(*contact.thing, *rest, *contact.place).isFound;
}

// One's left hand hangs right beside the next one's right hand, and the slots of a rack share one area.
float HowFar(const Contact& contact) {
	float aside = std::abs(contact.thing->RootTransform().X() - OwnerOf(contact)->RootTransform().X());
	float toSlot = ::Distance(contact.finger, contact.place->Object().Position().XY());
	return Distance(contact) + (IsHand(contact) ? 2 * aside : 0.01f * toSlot);
}

// Drops all others if there are any such.
void Prefer(std::vector<Contact>& contacts, bool (*isSuch)(const Contact&)) {
	if (contacts.size() > 1 && std::ranges::any_of(contacts, isSuch)) std::erase_if(contacts, std::not_fn(isSuch));
}

} // namespace

std::optional<DragCollisionWithOtherData> BestPlace(
	const std::vector<DragCollisionWithOtherData>& touched, FblObject& thing, Vector2 finger, Vector2 outOfBGOffset) {
	std::vector<Contact> contacts;
	for (auto& touch : touched)
		contacts.push_back(
			{&thing, touch.m_colliderPart1, touch.m_colliderPart2, finger, outOfBGOffset, touch.m_isTrigger});
	auto sip = std::ranges::find_if(contacts, IsDrunkFrom);
	auto* hand = sip != contacts.end() ? HandFor(*sip) : nullptr;
	if (hand) return DragCollisionWithOtherData{sip->part, hand};
	std::erase_if(contacts, std::not_fn(IsTaker));

	// The order is the rule:
	Prefer(contacts, IsPanel);            // it lies over all else
	Prefer(contacts, TakesMore);          // a basket, not the meadow that it stands on
	Prefer(contacts, StandsIn);           // a foot bath that her feet are in, not the seat behind it
	Prefer(contacts, SitsDown);           // a bench that he nearly sits on, not the bed behind it
	Prefer(contacts, IsPointedAt);        // a hand under the finger, not the peg beside it
	KeepOnBoard(contacts, thing, finger); // a table that the knife lies on, not the hook above it
	Prefer(contacts, IsMadeForIt);        // a mouth that a cake is held to, not the table in front of it
	KeepFront(contacts, thing);           // a bin in front, not the one behind it
	Prefer(contacts, WouldBeFoundIn);     // a place in a chest where it's seen, not one behind the others

	auto nearest = std::ranges::min_element(contacts, {}, HowFar);
	if (nearest == contacts.end()) return std::nullopt;
	return DragCollisionWithOtherData{nearest->part, IsHand(*nearest) ? HandFor(*nearest) : nearest->place};
}

bool IsOnCushion(const SceneObject& place, Vector2 finger) {
	return IsSeat(place.name) && ::Distance(finger, place.Position().XY()) < Cushion;
}

FblPlaceColliderPart* HandFor(FblObject& thing, FblPlaceColliderPart& hand) {
	auto* mover = thing.GetFblComponent<FblMoveCollider>();
	return mover ? HandFor({&thing, mover->Part(), &hand}) : nullptr;
}

} // namespace Kestrane::Fablion
