#include "app/map/route_base.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "tween/glide.h"

namespace Tollmarrow::FablionWorld {

const Destination* RouteBase::GetRandomNextDestination() const {
	size_t count = m_nextPossibleDestinations.size();
	return count ? &m_nextPossibleDestinations[RandomInt(0, int(count))] : nullptr;
}

void RoadUser::Started() {
	CurrentRoute = Object().Parent() ? Object().Parent()->Get<RouteBase>() : nullptr;
	if (CurrentRoute) Start(Drive());
}

Routine RoadUser::Drive() {
	const Destination* next = CurrentRoute->GetRandomNextDestination();
	// It has no picture before, and may wait first.
	if (next && next->m_route) DirectTo(GetDirectionByDestination(*next));
	for (; next; next = CurrentRoute->GetRandomNextDestination()) {
		if (float stay = CurrentRoute->m_stayTime.GetRand(); stay > 0) co_await Seconds(stay);
		if (!next->m_route) co_return;
		std::function<bool()> isFree = [next] { return !next->m_route->Object().GetBelow<RoadUser>(); };
		if (!isFree()) co_await Until(isFree); // or it would drive into whoever waits there
		co_await DriveToNextDestination(*next);
	}
}

Wait RoadUser::DriveToNextDestination(const Destination& next) {
	DirectTo(GetDirectionByDestination(next));
	CurrentRoute = next.m_route;
	Object().SetParent(&CurrentRoute->Object());
	auto move = [this](Vector2 at) { Object().SetLocalPosition(at); };
	return Kestrane::Glide(Object().LocalPosition().XY(), {}, next.m_duration, move);
}

Vector2 RoadUser::GetDirectionByDestination(const Destination& next) const {
	Vector3 way = next.m_route->Object().Position() - CurrentRoute->Object().Position();
	return next.m_isBackward ? way.XY() * -1 : way.XY();
}

COMPONENT(RouteBase)

} // namespace Tollmarrow::FablionWorld
