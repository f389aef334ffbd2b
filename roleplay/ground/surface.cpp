#include "roleplay/ground/surface.h"
#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

void FblSurfacePart::InitCollideablePart(FblCollideable& collideable, CollideableData& collideableData) {
	FblUnmoveColliderPart::InitCollideablePart(collideable, collideableData);
	if (GetCollider2D())
		GetCollider2D()->size.y = std::max(GetCollider2D()->size.y, 0.01f); // a flat one couldn't be hit
}

bool FblSurfacePart::HasPlaceOver() const {
	return std::ranges::any_of(OwnerObject()->ComponentSystem().UnmoveColliderPart(), [&](auto* part) {
		auto* opening = dynamic_cast<FblPlaceColliderPart*>(part);
		return opening && opening->m_surfacePart == this;
	});
}

// People stand on things, not in them, nor on what they could hold in a hand.
bool FblSurfacePart::CarriesPeople() const {
	if (IsTakenChair()) return false;
	if (IsMadeForPeople()) return true;
	constexpr float handful = 2;
	auto* mover = OwnerObject()->GetFblComponent<FblMoveCollider>();
	Vector2 size = OwnerObject()->Parts().Size();
	bool fitsIntoAHand = mover && mover->HasType(ObjectType::Holdable) && size.x * size.y < handful;
	return !fitsIntoAHand && !RisesAround();
}

// The next one would stand on a lap; a bench has room beside it.
bool FblSurfacePart::IsTakenChair() const {
	return GetUnmoveCollideableData()->m_surfaceCenterLanded &&
		std::ranges::any_of(OwnerObject()->ComponentSystem().UnmoveColliderPart(),
			[](auto* part) { return IsSeat(part->Object().name) && !part->Held().empty(); });
}

// Where there is a seat or a bed, the next one may stand beside that.
bool FblSurfacePart::IsMadeForPeople() const {
	const UnmoveCollideableData& data = *GetUnmoveCollideableData();
	if (data.m_isForPeople || data.m_isWaterSurface || data.m_isBottomScreenBorder) return true;
	if (!data.m_onlyAccepted.empty()) return true; // it says itself who
	return std::ranges::any_of(OwnerObject()->ComponentSystem().UnmoveColliderPart(), [&](auto* part) {
		auto* place = dynamic_cast<FblPlaceColliderPart*>(part);
		if (!place) return false;
		const std::string& name = place->Object().name;
		return IsSeat(name) || IsBed(name) || (place->m_isSurfaceColForChar && place->m_surfacePart == this);
	});
}

bool FblSurfacePart::NeedsAll() const {
	return std::ranges::any_of(OwnerObject()->ComponentSystem().GetComponents<ISurfaceColliderTrigger>(),
		[](auto* listener) { return listener->NeedsAll(); });
}

// As a pot does, or a shelf behind its lower board: it would be seen behind their legs or heads.
bool FblSurfacePart::RisesAround() const {
	std::vector<const SpriteRenderer*> pictures;
	const FblSurfacePart* on = this;
	for (FblObject* thing = OwnerObject(); thing && !(on && on->IsMadeForPeople());
		 thing = thing->Parenting().Parent()) {
		for (auto& picture : thing->Parts().Sprites()) pictures.push_back(picture);
		on = dynamic_cast<FblSurfacePart*>(thing->Parenting().GetUnmoveColliderPart());
	}
	Bounds board = GetCollider2D()->WorldBounds();
	auto isBehind = [&](float aside, float height) {
		Vector2 point{board.center.x + aside, board.Max().y + height};
		return std::ranges::any_of(
			pictures, [&](auto* picture) { return picture && picture->CoverAt(point) != Cover::None; });
	};
	return std::ranges::any_of(std::array{0.4f, 0.8f, 1.2f, 1.8f},
		[&](float height) { return isBehind(-0.4f, height) && isBehind(0, height) && isBehind(0.4f, height); });
}

COMPONENT(FblSurface)
COMPONENT(FblSurfacePart)

} // namespace Kestrane::Fablion
