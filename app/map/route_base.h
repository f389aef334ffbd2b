#pragma once

#include "engine/interface.h"
#include "framework/value_records.h"

namespace Tollmarrow::FablionWorld {

class RouteBase;

struct Destination {
	Ref<RouteBase> m_route;
	float m_duration = 1;      // seconds
	bool m_isBackward = false; // who drives there looks back
	void List(Fields& f) { f("m_route", m_route), f("m_duration", m_duration), f("m_isBackward", m_isBackward); }
};

// A place on the map's roads, and where one can go on from there.
class RouteBase : public Component {
public:
	std::vector<Destination> m_nextPossibleDestinations;
	Kestrane::RangeData m_stayTime; // seconds

	void Authored(Fields& f) override {
		f("m_nextPossibleDestinations", m_nextPossibleDestinations), f("m_stayTime", m_stayTime);
	}
	const Destination* GetRandomNextDestination() const; // none at a dead end
};

// Whoever is on the road: waits at a place, drives to the next, and so on. It begins below its first place.
class RoadUser : public Component {
public:
	void Started() override;

protected:
	virtual void DirectTo(Vector2 way) = 0; // turns its picture, before it drives

private:
	Routine Drive();
	Wait DriveToNextDestination(const Destination& next);
	Vector2 GetDirectionByDestination(const Destination& next) const;

	Ref<RouteBase> CurrentRoute;
};

} // namespace Tollmarrow::FablionWorld
