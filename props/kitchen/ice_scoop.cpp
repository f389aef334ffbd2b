#include "engine/classes.h"
#include "framework/string_ext.h"
#include "props/kitchen/ice_cream_cone.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// Tubs full of balls, each with a place for the scoop.
class FblIceCreamTray : public FblComponentActive {
	struct IceCreamTrayItem {
		Ref<SceneObject> m_scoopArea, m_pool;
		void List(Fields& f) { f("m_scoopArea", m_scoopArea), f("m_pool", m_pool); }
	};
	std::vector<IceCreamTrayItem> m_items;

public:
	void Authored(Fields& f) override { f("m_items", m_items); }
	// The first ball that is still in that tub.
	FblObject* Scoop(const FblUnmoveColliderPart& place) const {
		auto tub = std::ranges::find(m_items, &place.Object(), [](auto& item) { return item.m_scoopArea.Get(); });
		if (tub == m_items.end() || !tub->m_pool) return nullptr;
		for (auto& child : tub->m_pool->Children())
			if (auto* ball = child->Get<FblObject>()) return ball;
		return nullptr;
	}
};

// Takes a ball out of a tub, and puts it on the cone that it's carried over next.
class FblIceCreamScoop : public FblComponentActive, public IMoveColliderTrigger {
	Ref<FblPlaceColliderPart> m_scoopPoint;
	std::string m_scoopAreaID = "ScoopArea", m_placeAreaID = "IcePlace"; // how the names of the places begin

public:
	void Authored(Fields& f) override {
		f("m_scoopPoint", m_scoopPoint), f("m_scoopAreaID", m_scoopAreaID), f("m_placeAreaID", m_placeAreaID);
	}
	void OnStartGame() override {
		FblObject* ball = Scooped();
		if (!ball) return;
		ball->RootTransform().SetLocalPos({});
		EnableDrag(*ball, false);
	}
	void OnDragged(const ColliderTriggerData& data) override {
		if (BeginsWith(data.place, m_scoopAreaID)) Take(data);
		if (BeginsWith(data.place, m_placeAreaID)) PutDown(data);
	}

private:
	static bool BeginsWith(const std::string& place, const std::string& id) {
		return StringExt::ToLower(place).starts_with(StringExt::ToLower(id));
	}
	FblObject* Scooped() const {
		for (FblObject* held : Owner()->Parenting().Childs())
			if (held && m_scoopPoint && held->Object().IsBelow(m_scoopPoint->Object())) return held;
		return nullptr;
	}
	static void EnableDrag(FblObject& ball, bool on) {
		if (auto* draggable = ball.GetFblComponent<FblDraggable>()) draggable->SetIsActive(on);
	}

	void Take(const ColliderTriggerData& data) {
		auto* tray = data.placeOwner.GetFblComponent<FblIceCreamTray>();
		FblObject* ball = tray && m_scoopPoint && !Scooped() ? tray->Scoop(*data.collidedPart2) : nullptr;
		auto* stickable = ball ? ball->GetFblComponent<FblStickableCore>() : nullptr;
		if (!stickable || !MovePartOf(*ball)) return;
		EnableDrag(*ball, false);
		stickable->DoStick(*m_scoopPoint, *MovePartOf(*ball), BaseSenderEv("hello"));
		ball->RootTransform().SetLocalPos({});
	}

	void PutDown(const ColliderTriggerData& data) {
		FblObject* ball = Scooped();
		auto* stickable = ball ? ball->GetFblComponent<FblStickableCore>() : nullptr;
		auto* cone = data.placeOwner.GetFblComponent<FblIceCreamCone>();
		auto* place = cone ? dynamic_cast<FblPlaceColliderPart*>(cone->m_iceCreamPlace.Get()) : nullptr;
		if (!stickable || !place || cone->IceCreamExisted() || !MovePartOf(*ball)) return;
		auto stick = std::ranges::find(stickable->m_stickEvs, "ev_stick_IcePlace_submit", &StickableEv::m_eventId);
		if (stick == stickable->m_stickEvs.end()) return;
		stickable->DoStick(*stick, *place, *MovePartOf(*ball));
		EnableDrag(*ball, true);
	}
};

COMPONENT(FblIceCreamTray)
COMPONENT(FblIceCreamScoop)

} // namespace Kestrane::Fablion
