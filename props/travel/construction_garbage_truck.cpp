#include "engine/classes.h"
#include "engine/random.h"
#include "props/travel/construction_vehicle.h"
#include "props/travel/rubbish.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// Drives across the site and back, and takes all rubbish along that lies near its bed.
class FblConstructionGarbageTruck : public ConstructionVehicle {
	static constexpr float m_leewayDistance = 10;
	Ref<SceneObject> m_gameplayGroup;                     // below which the rubbish lies
	Ref<FblPlaceColliderPart> m_rubbishPlaceColliderPart; // the bed
	SfxData m_truckSfx{"truck", ""};

	std::vector<Ref<FblRubbish>> m_rubbishOnTruck;
	bool m_startScan = false;

public:
	void Authored(Fields& f) override {
		f("m_gameplayGroup", m_gameplayGroup), f("m_rubbishPlaceColliderPart", m_rubbishPlaceColliderPart);
		f("m_truckSfx", m_truckSfx);
	}
	void UpdateComponent(float dt) override {
		ConstructionVehicle::UpdateComponent(dt);
		if (m_startScan && m_gameplayGroup && m_rubbishPlaceColliderPart) PickUp();
	}

private:
	Routine Work() override {
		StartEngine(m_truckSfx);
		co_await Finished(Start(VehicleIn()));
		co_await Drive("tw_rightend");
		m_startScan = true;
		FacingLeft = true;
		co_await Drive("tw_out");
		co_await Finished(Start(VehicleOut()));
		m_startScan = false;
		for (auto& rubbish : std::exchange(m_rubbishOnTruck, {}))
			if (rubbish) GameController()->GetDestructionController().ToTrash(*rubbish->Owner());
	}

	void PickUp() {
		Vector3 bed = m_rubbishPlaceColliderPart->Object().Position();
		for (FblRubbish* rubbish : m_gameplayGroup->GetAllBelow<FblRubbish>())
			if (rubbish->IsTakable() &&
				Distance(rubbish->Owner()->Object().Position().XY(), bed.XY()) <= m_leewayDistance)
				Take(*rubbish);
	}

	void Take(FblRubbish& rubbish) {
		FblObject& thing = *rubbish.Owner();
		auto* mover = thing.GetFblComponent<FblMoveCollider>();
		auto* stickable = thing.GetFblComponent<FblStickable>();
		if (!mover || !stickable) return;
		stickable->DoStick(*m_rubbishPlaceColliderPart, *mover->Part(), BaseSenderEv("ev_sticked_garbage_truck"));
		float width = m_rubbishPlaceColliderPart->GetCollider2D()->WorldBounds().size.x;
		float height = thing.Bottom() ? std::fabs(thing.Bottom()->NormalizedBottomPos().y) : 0;
		rubbish.OnTrashedRubbish({RandomFloat(-width / 2, width / 2), height});
		m_rubbishOnTruck.push_back(&rubbish);
	}
};

COMPONENT(FblConstructionGarbageTruck)

} // namespace Kestrane::Fablion
