#pragma once

// Rides that go off into the distance with whoever sits in them, and come back.

#include "engine/log.h"
#include "props/travel/comes_home.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"

namespace Kestrane::Fablion {

// What such a ride belongs to at home, and while it passes by far away. It lies in the location for the ride to find:
// a ride is saved by itself, so it can't refer to anything around it.
class FblFarRideController : public Component {
public:
	void Authored(Fields& f) override {
		f("m_objectOriginalPlace", m_objectOriginalPlace), f("m_transformOriginalPlace", m_transformOriginalPlace);
		f("m_objectBackgroundPlace", m_objectBackgroundPlace);
		f("m_transformBackgroundPlace", m_transformBackgroundPlace);
	}
	void BringHome(FblObject& ride) const { Move(ride, m_objectOriginalPlace, m_transformOriginalPlace); }
	void SendFarAway(FblObject& ride) const { Move(ride, m_objectBackgroundPlace, m_transformBackgroundPlace); }

private:
	void Move(FblObject& ride, FblObject* object, SceneObject* transform) const {
		if (!object || !transform) return ReportProblem("a ride has no place to go to", &Object());
		ride.GameController()->GetLayerController().ChangeParent(ride, *transform, 0);
	}

	Ref<FblObject> m_objectOriginalPlace, m_objectBackgroundPlace;
	Ref<SceneObject> m_transformOriginalPlace, m_transformBackgroundPlace;
};

// Its seats say who rides. On the way nobody gets on or is handed anything.
class FblFarRide : public ComesHome,
				   public IUserInputTap,
				   public IPlaceColliderTrigger,
				   public IUnmoveColliderDisabler {
public:
	// Whoever left in the middle of a ride finds it at home.
	void OnStartGame() override {
		m_places = FindPlaces(*GameController()->ObjectsRoot());
		if (!m_places) return ReportProblem("this ride finds no places in its location", &Object());
		m_places->BringHome(*Owner());
		Owner()->Tweener().ShowEnd("tw_reset");
		ComesHome::OnStartGame();
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (IsSeat(data.place) && data.mover.GetFblComponent<FblCharacter>()) Start(SetOffWithRider(&data.mover));
	}

protected:
	bool IsAway() const override { return m_isBusy; }
	virtual FblFarRideController* FindPlaces(SceneObject& location) const = 0;
	virtual void SetOff() = 0; // if it can
	virtual void OnReturned() {}

	std::vector<FblObject*> Riders() const {
		std::vector<FblObject*> riders;
		for (FblObject* held : Owner()->Parenting().Childs())
			if (held && held->GetFblComponent<FblCharacter>()) riders.push_back(held);
		return riders;
	}

	void Travel(const std::string& leave, const std::string& passBy) {
		if (m_places) Start(Round(leave, passBy));
	}

	bool m_isBusy = false;

private:
	Routine SetOffWithRider(Ref<FblObject> rider) {
		do co_await NextStep();
		while (rider && rider->IsInAction); // is sitting down
		SetOff();
	}
	Routine Round(std::string leave, std::string passBy) {
		SetUnderWay(true);
		co_await Owner()->Tweener().Played(leave);
		m_places->SendFarAway(*Owner());
		co_await Owner()->Tweener().Played(passBy);
		m_places->BringHome(*Owner());
		co_await Owner()->Tweener().Played("tw_return");
		SetUnderWay(false);
		StepInFrontOf(*Owner()); // who took its place meanwhile
		OnReturned();
	}
	void SetUnderWay(bool isUnderWay) {
		m_isBusy = isUnderWay;
		BlockPlaces(*Owner(), *this, isUnderWay);
		BlockHeldPlaces(*Owner(), *this, isUnderWay);
		if (SceneObject* shade = Object().FindChild("Shade")) shade->SetActive(!isUnderWay);
	}

	Ref<FblFarRideController> m_places;
};

} // namespace Kestrane::Fablion
