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
// | Nothing jumps up into what it isn't aimed at     | a cup, put down below a hook              | WouldJumpInto    |
// | A hand takes what comes from above or to the palm| a ball, put down before a girl's feet     | IsGivenTo        |
// | A hand takes what will be seen in it             | a cake, given to who stands behind a table| HoldIn           |
// | It hides no face; perhaps the other hand doesn't | a pillow, given to who has a lamb beside  | HandFor          |
// | Nobody gets what their cabin would hide          | a cat or a tall hat, given to a pilot     | IsCutOff         |
// | No toy on a head or seat hides a face            | a book, given to a cat before a boy       | StandsBadly      |
// | It sticks or floats only where there is something| a ball, let go beside a felt cloth        | IsTaker          |
// | From below it comes only into an opening         | a carrot, let go under a basket           | LandsIn          |
// | Off a board it flies only where the finger points| a knife on a table, with a hook above it  | StandsOn         |
//
// Of the others the best one takes it: who drinks from it, then the panel, which lies over all else, what doesn't just
// take the rest, where somebody stands or nearly sits already, what the finger points at, what is made for it if it's
// held into that, what is in front (but of people who is nearest), where it will be seen, and the nearest (Best).

namespace Kestrane::Fablion {

namespace {

using Contact = DragCollisionWithOtherData;

bool IsHand(const Contact& contact) { return Fablion::IsHand(contact.m_colliderPart2->Object().name); }
bool IsSeat(const Contact& contact) { return Fablion::IsSeat(contact.m_colliderPart2->Object().name); }
bool IsOverSurface(const Contact& contact) { return contact.m_colliderPart2->IsOverSurface(); }
FblObject* OwnerOf(const Contact& contact) { return contact.m_colliderPart2->OwnerObject(); }
bool IsPanel(const Contact& contact) { return contact.m_colliderPart2->Object().name == Constants::ColliderCharPanel; }

// Hands and tables take everything, and a meadow only what nothing else does.
bool IsMadeForIt(const Contact& contact) { return !IsHand(contact) && !IsOverSurface(contact); }
bool TakesTheRest(const Contact& contact) { return OwnerOf(contact)->ComponentSystem().IsLowPrioUnmoveCollider(); }

// There it sticks right where it is let go.
bool IsFree(const Contact& contact) { return contact.m_colliderPart2->Object().name == "FreePlace"; }

// Small things hang above the finger, and a child aims with either: from the thing's middle or from the finger. What
// lands on a surface falls from where it is seen, and what sticks stays there.
std::array<Vector2, 2> Aims(const Contact& contact, Vector2 finger) {
	Vector2 middle = Collider2DExtensions::Pos(*contact.m_colliderPart1->GetCollider2D());
	return {middle, IsOverSurface(contact) || IsFree(contact) ? middle : finger};
}

// One thing, about to be let go.
class Choice {
public:
	Choice(FblObject& thing, Vector2 finger, Vector2 outOfBGOffset)
		: m_thing(thing), m_finger(finger), m_outOfBGOffset(outOfBGOffset) {}
	std::optional<Contact> Best(std::vector<Contact> contacts) const;
	FblPlaceColliderPart* HandFor(Contact contact) const;

private:
	bool IsTaker(const Contact& contact) const;
	bool IsBroughtTo(const Contact& contact) const;
	bool IsThrownInto(const Contact& bin) const;
	bool WouldJumpInto(const Contact& contact) const;
	bool IsGivenTo(const Contact& hand, float up) const;
	bool WouldBeFoundIn(const Contact& contact) const;
	enum class Hold { Hidden, BeforeAFace, Good };
	Hold HoldIn(const Contact& hand) const;
	bool StandsBadly(const Contact& contact) const;
	bool LandsIn(const Contact& contact) const;

	bool IsHidden(const SceneObject& group, Vector2 point) const;
	bool IsRightThere(const Contact& contact) const;
	bool IsPointedAt(const Contact& contact) const;
	bool StandsIn(const Contact& contact) const;
	bool SitsDown(const Contact& contact) const;

	bool IsDrunkFrom(const Contact& contact) const;
	void KeepOnBoard(std::vector<Contact>& contacts) const;
	FblObject* StandsOn() const;
	bool WouldFlyAway(const Contact& contact) const;

	bool IsHeldInto(const Contact& contact) const;
	float HowFar(const Contact& contact) const;
	std::optional<Vector2> RestIn(const Contact& contact) const;

	FblObject& m_thing;
	Vector2 m_finger, m_outOfBGOffset;
};

// ---- Who takes it at all

// Of what is wide, only the middle counts, and what is big must cover the place, or lie in it with its middle; but a
// pet carrier hangs down from the finger. Nobody is too large for a seat.
bool Choice::IsBroughtTo(const Contact& contact) const {
	using namespace Collider2DExtensions;
	if (IsPointedAt(contact) || (IsSeat(contact) && IsPerson(&m_thing))) return true;
	const Collider2D &thing = *contact.m_colliderPart1->GetCollider2D(),
					 &place = *contact.m_colliderPart2->GetCollider2D();
	Vector2 way = Pos(thing) - Pos(place), size = m_thing.Parts().Size();
	if (std::abs(way.x) > HalfSize(place).x + std::min(HalfSize(thing).x, 0.5f)) return false;
	float reach = std::max(HalfSize(thing).y, HalfSize(place).y);
	return size.x * size.y < Constants::BigObjectPartSize || std::abs(way.y) <= reach;
}

// With the finger or its middle, and not behind what is meant instead.
bool Choice::IsThrownInto(const Contact& bin) const {
	auto isHidden = [&](Vector2 aim) { return IsHidden(OwnerOf(bin)->Object(), aim); };
	return IsPointedAt(bin) || (IsHeldInto(bin) && std::ranges::none_of(Aims(bin, m_finger), isHidden));
}

bool Choice::WouldJumpInto(const Contact& contact) const {
	constexpr float reach = 0.8f, highest = 1.7f, aim = 0.7f;
	auto rest = RestIn(contact);
	if (!rest) return false;
	float up = rest->y - m_thing.RootTransform().Y();
	if (IsHand(contact)) return !IsGivenTo(contact, up);
	bool isOnSeat = IsSeat(contact) && IsRightThere(contact);
	bool isAimedAt = isOnSeat || contact.Distance(m_finger) < aim || (up < highest && IsHeldInto(contact));
	return up > reach && !isAimedAt;
}

// An arm rises with what it takes. So it comes from above, or is put right into the palm; and nothing flies up from
// before somebody's feet.
bool Choice::IsGivenTo(const Contact& hand, float up) const {
	bool isAtTheirFeet = m_thing.WorldBottomPos().y < OwnerOf(hand)->WorldBottomPos().y;
	return (up < 0 && !isAtTheirFeet) || IsRightThere(hand);
}

// They may stand behind a table, or sit in a car.
bool Choice::WouldBeFoundIn(const Contact& contact) const {
	auto rest = RestIn(contact);
	return !rest || FindLandingSpot(m_thing, *rest, *contact.m_colliderPart2).isFound;
}

// An arm rises with what it takes: perhaps out of the picture, or before somebody's face.
Choice::Hold Choice::HoldIn(const Contact& hand) const {
	auto* person = OwnerOf(hand)->GetFblComponent<IPerson>();
	const FblPlaceColliderPart& place = *hand.m_colliderPart2;
	bool rises = person && place.Held().empty();
	if (rises) person->SetHoldItem(true, place.Object().name);
	LandingSpot spot;
	spot.isFound = true;
	if (auto rest = RestIn(hand)) {
		float end = m_thing.GameController()->GetMainCameraController().GetAreaHalfSize().x;
		spot = FindLandingSpot(m_thing, *rest, place);
		spot.isFound &= end <= 0 || std::abs(rest->x) + m_thing.Parts().Size().x / 2 <= end;
		spot.isFound &= !IsCutOff(m_thing, *rest, place.Object());
	}
	if (rises) person->SetHoldItem(false, place.Object().name);
	return !spot.isFound ? Hold::Hidden : spot.hidesFace ? Hold::BeforeAFace : Hold::Good;
}

// The one that it touches, or the other one. What is let go right before somebody is for them, whoever sits beside.
FblPlaceColliderPart* Choice::HandFor(Contact contact) const {
	constexpr float beside = 0.3f;
	FblPlaceColliderPart *touched = contact.m_colliderPart2, *best = nullptr;
	bool isBeside = std::abs(m_thing.RootTransform().X() - OwnerOf(contact)->RootTransform().X()) > beside;
	Hold most = isBeside ? Hold::BeforeAFace : Hold::Hidden;
	for (auto* part : OwnerOf(contact)->ComponentSystem().UnmoveColliderPart()) {
		auto* hand = dynamic_cast<FblPlaceColliderPart*>(part);
		if (!hand || !Fablion::IsHand(hand->Object().name) || (hand != touched && !hand->Held().empty())) continue;
		contact.m_colliderPart2 = hand;
		Hold hold = HoldIn(contact);
		if (hold > most || (hold == most && best && hand == touched)) best = hand, most = hold;
	}
	return best;
}

// A toy stands high on a cat's head or a toy car: perhaps before who is behind it. A hat is worn all the same, unless
// it would vanish behind the roof of a bus.
bool Choice::StandsBadly(const Contact& contact) const {
	const SceneObject& place = contact.m_colliderPart2->Object();
	bool isOnHead = place.name == Constants::HatPlace, isThingOnSeat = IsSeat(contact) && !IsPerson(&m_thing);
	auto rest = isOnHead || isThingOnSeat ? RestIn(contact) : std::nullopt;
	if (!rest) return false;
	if (isOnHead && IsCutOff(m_thing, *rest, place)) return true;
	auto* mover = m_thing.GetFblComponent<FblMoveCollider>();
	if (isOnHead && !(mover && mover->HasType(ObjectType::Toy))) return false;
	LandingSpot spot = FindLandingSpot(m_thing, *rest, *contact.m_colliderPart2);
	return spot.hidesFace || (isOnHead && !spot.isFound);
}

// What is held into a basket rises to its floor; what only brushes it from below stays there.
bool Choice::LandsIn(const Contact& contact) const {
	FblSurfacePart* surface = contact.m_colliderPart2->m_surfacePart;
	BoxCollider2D* floor = surface ? surface->GetCollider2D() : nullptr;
	if (!floor) return false;
	bool isBelow = m_thing.WorldBottomPos().y < Collider2DExtensions::WorldBottomBorder(*floor) - 0.01f;
	if (isBelow && !IsHeldInto(contact)) return false;
	Vector2 landedPos;
	auto& gravity = m_thing.GameController()->GetGravityController();
	return gravity.IsValidSurface(
		m_thing, surface, {.outOfBgOffset = m_outOfBGOffset, .isSurfaceCheck = true}, landedPos);
}

bool Choice::IsTaker(const Contact& contact) const {
	FblPlaceColliderPart& place = *contact.m_colliderPart2;
	if (IsPanel(contact)) return place.GetCollider2D()->Contains(m_finger);
	if (contact.m_isTrigger || !IsBroughtTo(contact)) return false;
	if (OwnerOf(contact)->Object().IsBelow(m_thing.Object())) return false; // nothing goes into what it carries
	if (place.IsGarbage() && !IsThrownInto(contact)) return false;
	if (IsOverSurface(contact)) return LandsIn(contact);
	if (IHider::IsInFrontOf(place, m_thing, place.Object().Position().x)) return false;
	if (WouldJumpInto(contact) || StandsBadly(contact)) return false;
	if ((IsFree(contact) || place.GetUnmoveCollideableData()->m_isOuterSpace) && !IsHeldInto(contact)) return false;
	return !IsHand(contact) || HandFor(contact);
}

// ---- What the finger points at

// On a carousel, the horse may hide the moon that follows it.
const SceneObject& DrawnWith(const Contact& contact) {
	const FblPlaceColliderPart& place = *contact.m_colliderPart2;
	const SceneObject& owner = OwnerOf(contact)->Object();
	if (!IsSeat(contact)) return owner;
	for (const SceneObject* at = place.Object().Parent(); at && at->IsBelow(owner); at = at->Parent())
		if (at->Get<SortingGroup>()) return *at;
	return owner;
}

// Something else is drawn in front of it there. Glass, a shade and light hide nothing; nor does a bottle before a bin,
// which can't be meant.
bool Choice::IsHidden(const SceneObject& group, Vector2 point) const {
	const SceneObject& thing = m_thing.Object();
	auto pictures = m_thing.GameController()->ObjectsRoot()->GetAllBelow<SpriteRenderer>(Search::ActiveOnly);
	return std::ranges::any_of(pictures, [&](const SpriteRenderer* picture) {
		if (picture->CoverAt(point) != Cover::Opaque || !picture->IsInFrontOf(group)) return false;
		if (picture->Object().IsBelow(group) || picture->Object().IsBelow(thing)) return false;
		auto* loose = picture->Object().GetAbove<FblDraggable>();
		return !loose || !loose->Owner()->ComponentSystem().UnmoveColliderPart().empty();
	});
}

// The finger is; or the thing is held just as it would lie there, like a hat over a small head. A hand's area reaches
// up over the arm: only the palm counts, and of a seat only the cushion.
bool Choice::IsRightThere(const Contact& contact) const {
	constexpr float near = 0.4f;
	const FblPlaceColliderPart& place = *contact.m_colliderPart2;
	auto isInPalm = [&](Vector2 aim) { return ::Distance(aim, place.Object().Position().XY()) < near; };
	bool isBeyond = IsSeat(contact) && !IsOnCushion(place.Object(), m_finger);
	bool isFinger = IsHand(contact) ? std::ranges::any_of(Aims(contact, m_finger), isInPalm)
									: place.GetCollider2D()->Contains(m_finger) && !isBeyond;
	auto rest = RestIn(contact);
	return isFinger || (rest && ::Distance(*rest, m_thing.RootTransform().Pos()) < near);
}

// A thing hangs above the finger: perhaps before a board that nobody means. The air is everywhere: nobody points at it.
bool Choice::IsPointedAt(const Contact& contact) const {
	const FblPlaceColliderPart& place = *contact.m_colliderPart2;
	if (IsOverSurface(contact) || place.GetUnmoveCollideableData()->m_isOuterSpace) return false;
	return IsRightThere(contact) && !IsHidden(DrawnWith(contact), m_finger);
}

// In a foot bath or on a scale: they don't mean the seat behind it, which the finger touches.
bool Choice::StandsIn(const Contact& contact) const {
	FblSurfacePart* surface = contact.m_colliderPart2->m_surfacePart;
	if (!surface || !IsPerson(&m_thing) || !surface->GetUnmoveCollideableData()->m_hasFront) return false;
	auto isIn = [&](auto& part) { return part.GetCollider2D()->Contains(m_thing.WorldBottomPos()); };
	return isIn(*surface) || isIn(*contact.m_colliderPart2);
}

// Nor does who nearly sits there already mean the bed behind.
bool Choice::SitsDown(const Contact& contact) const {
	constexpr float near = 1;
	auto rest = IsSeat(contact) && IsPerson(&m_thing) ? RestIn(contact) : std::nullopt;
	return rest && (std::abs(rest->y - m_thing.RootTransform().Y()) < near || IsPointedAt(contact));
}

// A mouth only sips: their hand holds on to the cup.
bool Choice::IsDrunkFrom(const Contact& contact) const {
	bool isMouth = contact.m_colliderPart2->Object().name == Constants::ColliderPlaceMouthEatName;
	return contact.m_isTrigger && isMouth && IsHeldInto(contact) && !IsHidden(OwnerOf(contact)->Object(), m_finger);
}

// ---- What lies well already

// Right on a board, or before its front, and before no face. People rather sit down than stand on a table.
FblObject* Choice::StandsOn() const {
	auto& gravity = m_thing.GameController()->GetGravityController();
	LandingSpot spot;
	FblSurfacePart* board =
		gravity.GetGravityTargetSurface(m_thing, gravity.GetGravitySurfaceCandidates(m_thing, {}), {}, spot);
	if (board && IsPerson(&m_thing) && !board->IsMadeForPeople()) return nullptr;
	bool isThere = board && spot.isFound && !spot.hidesFace && board->IsBoard() &&
		std::abs(spot.foot.y - m_thing.WorldBottomPos().y) <= FblGravityable::BoardFront;
	return isThere ? board->OwnerObject() : nullptr;
}

bool Choice::WouldFlyAway(const Contact& contact) const {
	if (IsOverSurface(contact)) return false;
	Vector2 rest = RestIn(contact).value_or(contact.m_colliderPart2->Object().Position().XY());
	Vector2 way = rest - m_thing.RootTransform().Pos();
	return IsHand(contact) ? std::abs(way.y) > 0.5f : way.Length() > 0.5f; // what is wide reaches out of a hand
}

// The knife still goes to the bed where it's needed, and a mask to who stands before the board.
void Choice::KeepOnBoard(std::vector<Contact>& contacts) const {
	auto wouldFlyAway = [&](auto& contact) { return WouldFlyAway(contact); };
	FblObject* furniture = std::ranges::any_of(contacts, wouldFlyAway) ? StandsOn() : nullptr;
	if (!furniture || IsHidden(furniture->Object(), m_finger)) return;
	std::erase_if(contacts, [&](auto& contact) { return OwnerOf(contact) != furniture && wouldFlyAway(contact); });
}

// ---- The best of them

// With the finger or the thing's middle.
bool Choice::IsHeldInto(const Contact& contact) const {
	const Collider2D& place = *contact.m_colliderPart2->GetCollider2D();
	return std::ranges::any_of(Aims(contact, m_finger), [&](Vector2 aim) { return place.Contains(aim); });
}

// One's left hand hangs right beside the next one's right hand, and the slots of a rack share one area.
float Choice::HowFar(const Contact& contact) const {
	float aside = std::abs(m_thing.RootTransform().X() - OwnerOf(contact)->RootTransform().X());
	float toSlot = ::Distance(m_finger, contact.m_colliderPart2->Object().Position().XY());
	return contact.Distance(m_finger) + (IsHand(contact) ? 2 * aside : 0.01f * toSlot);
}

// Where its root would come to rest there; none: it would go in, or stay as it is.
std::optional<Vector2> Choice::RestIn(const Contact& contact) const {
	auto* stickable = m_thing.GetFblComponent<FblStickable>();
	CollisionData* rule = contact.m_colliderPart1->RuleFor(*contact.m_colliderPart2);
	if (!stickable || !rule) return std::nullopt;
	return stickable->RestIn(
		*contact.m_colliderPart2, *contact.m_colliderPart1, rule->m_senderEv.m_eventId + "_submit");
}

// Drops all others if there are any such contacts.
template <class T> bool Prefer(std::vector<Contact>& contacts, const T& isSuch) {
	bool isAny = std::ranges::any_of(contacts, isSuch);
	if (isAny) std::erase_if(contacts, std::not_fn(isSuch));
	return isAny;
}

// Where the middle of the thing is counts for more than what it only brushes: a cake that is held to a mouth is eaten,
// though the table in front of it is touched, too. Hands take everything, so they give way.
std::optional<Contact> Choice::Best(std::vector<Contact> contacts) const {
	auto sip = std::ranges::find_if(contacts, [&](auto& contact) { return IsDrunkFrom(contact); });
	auto* hand = sip != contacts.end() ? HandFor(*sip) : nullptr;
	if (hand) return Contact{sip->m_colliderPart1, hand};
	std::erase_if(contacts, [&](auto& contact) { return !IsTaker(contact); });
	Prefer(contacts, IsPanel);
	Prefer(contacts, std::not_fn(TakesTheRest));
	Prefer(contacts, [&](auto& contact) { return StandsIn(contact); });
	Prefer(contacts, [&](auto& contact) { return SitsDown(contact); });
	bool isPointedAt = Prefer(contacts, [&](auto& contact) { return IsPointedAt(contact); });
	if (!isPointedAt) KeepOnBoard(contacts);
	Prefer(contacts, [&](auto& contact) { return IsHeldInto(contact) && IsMadeForIt(contact); });
	std::vector<Ref<FblObject>> owners;
	for (auto& contact : contacts) owners.push_back(OwnerOf(contact));
	FblObject* front = m_thing.GameController()->GetLayerController().GetMostTopLayerObject(owners);
	bool isPerson = front && IsPerson(front); // then it's for the nearest one
	Prefer(contacts, [&](auto& contact) { return OwnerOf(contact) == front || (isPerson && IsHand(contact)); });
	if (contacts.size() > 1) // a chest has many
		Prefer(contacts, [&](auto& contact) { return WouldBeFoundIn(contact); });
	auto nearest = std::ranges::min_element(contacts, {}, [&](auto& contact) { return HowFar(contact); });
	if (nearest == contacts.end()) return std::nullopt;
	if (IsHand(*nearest)) nearest->m_colliderPart2 = HandFor(*nearest);
	return *nearest;
}

} // namespace

float DragCollisionWithOtherData::Distance(Vector2 finger) const {
	Vector2 place = Collider2DExtensions::Pos(*m_colliderPart2->GetCollider2D());
	auto aims = Aims(*this, finger);
	return std::min(::Distance(aims[0], place), ::Distance(aims[1], place));
}

std::optional<DragCollisionWithOtherData> BestPlace(
	std::vector<DragCollisionWithOtherData> contacts, FblObject& released, Vector2 finger, Vector2 outOfBGOffset) {
	return Choice(released, finger, outOfBGOffset).Best(std::move(contacts));
}

bool IsOnCushion(const SceneObject& place, Vector2 finger) {
	return IsSeat(place.name) && ::Distance(finger, place.Position().XY()) < 0.7f;
}

FblPlaceColliderPart* HandFor(FblObject& thing, FblPlaceColliderPart& hand) {
	auto* mover = thing.GetFblComponent<FblMoveCollider>();
	return mover ? Choice(thing, {}, {}).HandFor({mover->Part(), &hand}) : nullptr;
}

} // namespace Kestrane::Fablion
