#include "engine/classes.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/model/object.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderVerticalPlatePlace = "VerticalPlatePlacePart";

// Plates pile up: what falls onto a pile lands on the upper one. Empty ones stand upright in a rack.
class FblPlate : public FblComponentActive,
				 public IMoveColliderTrigger,
				 public IMoveColliderChecker,
				 public ISurfaceTargetChecker,
				 public ISurfaceColliderTrigger,
				 public ISurfaceColliderRemoved,
				 public IUnmoveColliderDisabler {
	static constexpr float m_rotationToVerticalPlace = 90;
	static constexpr const char* m_verticalPlace = ColliderVerticalPlatePlace;
	Ref<FblStickable> m_stickable;
	Ref<FblSurface> m_fblSurface;
	float m_halfWidth = 0;

public:
	void InitComponent() override {
		m_stickable = Owner()->GetFblComponent<FblStickable>();
		m_fblSurface = Owner()->GetFblComponent<FblSurface>();
		m_halfWidth = Owner()->Parts().Data()->m_halfSize.x;
	}
	void AfterInitComponent() override {
		Owner()->Parenting().Loop([&](FblObject& held) { Cover(held.GetFblComponent<FblPlate>(), true); });
	}
	void OnStartGame() override {
		SceneObject* place = Owner()->RootTransform().GetParent();
		if (!place || !IsVertical(*place)) return;
		Owner()->RootTransform().SetLocalPos(GetOffsetInVerticalPlace(*place));
		Owner()->Parts().Trans()->SetLocalAngle(m_rotationToVerticalPlace);
		BlockPlaces(*Owner(), *this, true);
	}

	// ---- In the rack

	bool IsValidToCollide(FblPlaceColliderPart& place) override {
		return !IsVertical(place.Object()) || Owner()->Parenting().Childs().empty();
	}
	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		auto* place = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		if (!place || !m_stickable || !data.place.starts_with(m_verticalPlace)) return;
		StickableEv upright("", "ev_stick_VerticalPlatePlacePart", GetOffsetInVerticalPlace(place->Object()),
			m_rotationToVerticalPlace, StickMode::ObjectCenterToParent, false);
		m_stickable->DoStick(upright, *place, *data.collidedPart1);
		BlockPlaces(*Owner(), *this, true); // nothing lies on a plate that stands upright
	}
	void OnExitPlace(const ColliderTriggerData&) override { BlockPlaces(*Owner(), *this, false); }

	// ---- In a pile

	bool IsValidSurface(FblSurfacePart& surface) override {
		return !surface.OwnerObject()->GetFblComponent<FblPlate>() || surface.FblObjectCount() == 0;
	}
	void OnSelectedSurface(IGravityable& falling) override {
		Cover(falling.Owner()->GetFblComponent<FblPlate>(), true);
	}
	void OnObjectLanded(IGravityable&) override {}
	void OnObjectRemoved(IGravityable* removed) override {
		if (removed) Cover(removed->Owner()->GetFblComponent<FblPlate>(), false);
	}

private:
	static bool IsVertical(const SceneObject& place) {
		return StringExt::ToLower(place.name).starts_with(StringExt::ToLower(m_verticalPlace));
	}
	// Its lower edge rests on the place's.
	Vector2 GetOffsetInVerticalPlace(const SceneObject& place) const {
		auto& box = *place.Get<BoxCollider2D>();
		return {0, box.offset.y - box.size.y / 2 + m_halfWidth};
	}
	void Cover(FblPlate* upper, bool isCovered) {
		if (!upper || !m_fblSurface) return;
		if (isCovered) m_fblSurface->AddDisabler(*upper, false);
		else m_fblSurface->RemoveDisabler(*upper);
	}
};

COMPONENT(FblPlate)

} // namespace Kestrane::Fablion
