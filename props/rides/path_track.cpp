#include "props/rides/path_track.h"
#include "engine/classes.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

void CharScalingCheck(FblObject& rider) {
	auto& root = rider.RootTransform();
	root.SetLocalScale({1, 1});
	if (root.Scale().x < 0) root.SetLocalScale({-1, 1});
}

// ---- FblPathTrack

void FblPathTrack::Authored(Fields& f) {
	f("m_pathMode", m_pathMode), f("m_path", m_path), f("m_speedModifier", m_speedModifier);
	f("m_defaultReverse", m_defaultReverse), f("m_sortParent", m_sortParent);
	f("m_changeSiblingIndex", m_changeSiblingIndex);
}

void FblPathTrack::InitComponent() {
	SortableSetup();
	m_movers.clear();
	if (Count() < 2) return ReportProblem("has a track with fewer than two nodes", &Object());
	for (FblPathMover* mover : Object().GetAllBelow<FblPathMover>(Search::ActiveOnly))
		if (mover->Owner() == Owner()) m_movers.push_back(mover);
	for (FblPathMover* mover : m_movers) mover->Setup(this);
}

void FblPathTrack::UpdateComponent(float dt) {
	KeepApart();
	for (auto& mover : std::vector(m_movers))
		if (mover) mover->Simulate(dt);
	Owner()->Parenting().Loop([](FblObject& rider) {
		if (rider.GetFblComponent<FblCharacter>()) CharScalingCheck(rider);
	});
}

// On a line with two ends nobody drives through anybody: who comes from behind waits, and two that meet turn back. Near
// an end one of them has just done so.
void FblPathTrack::KeepApart() {
	if (!PathIsPingPong()) return;
	constexpr float room = 3.4f; // a cart and its rider, who leans in the bends
	std::erase_if(m_movers, [](FblPathMover* mover) { return !mover; });
	auto inTurn = m_movers;
	std::ranges::stable_sort(inTurn, {}, [](auto& mover) { return mover->WayFromStart(); });
	for (auto& mover : inTurn) mover->m_isWaiting = false;
	for (size_t i = 1; i < inTurn.size(); i++) {
		FblPathMover &left = *inTurn[i - 1], &right = *inTurn[i];
		if (right.WayFromStart() - left.WayFromStart() >= room) continue;
		bool isLeftForward = left.MovingDirection() > 0, isRightForward = right.MovingDirection() > 0;
		if (isLeftForward == isRightForward) (isLeftForward ? left : right).m_isWaiting = true;
		if (!isLeftForward || isRightForward) continue;
		if (left.WayFromStart() > room) left.TurnBack();
		if (right.WayToEnd() > room) right.TurnBack();
	}
}

void FblPathTrack::LateUpdateComponent(float) {
	std::erase_if(m_sortables, [](FblPathTrackSortable* sortable) { return !sortable; });
	if (m_hasSortableUpdate) SortableUpdate();
	SortProgress();
}

void FblPathTrack::AddObject(SceneObject& object) {
	auto* mover = object.Get<FblPathMover>();
	if (mover && Count() > 1 && !std::ranges::count(m_movers, mover, &Ref<FblPathMover>::Get)) {
		mover->InitComponent();
		mover->Setup(this);
		m_movers.push_back(mover);
	}
	auto* sortable = object.Get<FblPathTrackSortable>();
	if (!sortable || std::ranges::count(m_sortables, sortable, &Ref<FblPathTrackSortable>::Get)) return;
	sortable->Init();
	m_sortables.push_back(sortable);
	m_hasSortableUpdate = true;
}

void FblPathTrack::RemoveObject(SceneObject& object) {
	auto* mover = object.Get<FblPathMover>();
	if (mover && std::erase(m_movers, mover)) mover->Setup(nullptr);
	auto* sortable = object.Get<FblPathTrackSortable>();
	if (sortable && std::erase(m_sortables, sortable)) m_hasSortableUpdate = true;
}

// ---- The line

static float Length(Vector3 way, bool useZ) { return std::hypot(way.x, way.y, useZ ? way.z : 0); }

float FblPathTrack::GetPathDistance(int index, bool useZ) const {
	return GetRelatedDistance(Node(Next(index)), index, useZ);
}

float FblPathTrack::GetRelatedDistance(Vector3 pos, int index, bool useZ) const {
	return Length(pos - Node(index), useZ);
}

float FblPathTrack::GetSurfaceAngle(int index) const {
	if (PathIsOverride(index)) return m_path[size_t(index)].angle;
	Vector3 way = Node(Next(index)) - Node(index);
	if (PathIsReverse(index)) way = way * -1;
	return ToDegrees(std::atan2(way.y, way.x));
}

// Seen from the front: the depth follows from the place on the line.
Vector3 FblPathTrack::FindNearestPointOnLine(Vector3 origin, Vector3 end, Vector2 point) {
	Vector3 way = end - origin;
	float length = Length(way, true);
	Vector3 unit = length > 1e-5f ? way * (1 / length) : Vector3();
	Vector2 from = point - origin.XY();
	return origin + unit * std::clamp(from.x * unit.x + from.y * unit.y, 0.0f, length);
}

Vector3 FblPathTrack::FindNearestPoint(Vector3 point) const {
	Vector3 nearest = point;
	float least = std::numeric_limits<float>::max();
	for (int i = 0; i < Count(); i++) {
		Vector3 candidate = FindNearestPointOnLine(Node(i), Node(Next(i)), point.XY());
		float distance = Distance(candidate.XY(), point.XY());
		if (distance < least) least = distance, nearest = candidate;
	}
	return nearest;
}

// ---- Who is drawn in front of whom

void FblPathTrack::SortableSetup() {
	m_sortables.clear();
	if (!m_sortParent) return;
	m_sortables = SortablesIn(*m_sortParent);
	SortableUpdate();
}

void FblPathTrack::SortableUpdate() {
	m_hasSortableUpdate = false;
	m_lowestSortableIndex = LowestOrder(m_sortables, m_lowestSortableIndex);
	if (m_sortParent) KeepInFront(*m_sortParent, m_lowestSortableIndex, int(m_sortables.size()));
}

void FblPathTrack::SortProgress() {
	std::ranges::stable_sort(m_sortables, std::greater(), [](auto& sortable) { return sortable->m_position.z; });
	DrawInTurn(m_sortables, m_lowestSortableIndex, m_changeSiblingIndex);
}

// ---- FblPathMover

void FblPathMover::Authored(Fields& f) { f("m_enable", m_enable), f("m_moverData", m_moverData); }

void FblPathMover::InitComponent() {
	m_lastPosition = Object().LocalPosition().XY();
	m_motion = Object().Get<FblMotion>();
	if (!m_motion) return;
	m_motion->Init();
	m_motion->SetEnable(true, false);
}

// From wherever it stands it finds its place on the track.
void FblPathMover::Setup(FblPathTrack* track) {
	m_sortable = Object().Get<FblPathTrackSortable>();
	m_track = track;
	if (!m_track) return;
	if (auto text = m_moverData.empty() ? std::nullopt : LoadText(m_moverData))
		m_data = FromJson<FblPathMoverData>(*text).value_or(m_data);
	if (m_data.m_flipOnDirection && m_track->PathIsPingPong())
		m_direction = Object().LocalScale().x * m_data.m_defaultFacing >= 0 ? 1 : -1;
	Spot spot = NearestSpot();
	m_pathIndex = spot.index;
	m_pathCtr = m_track->GetRelatedDistance(spot.at, m_pathIndex, m_data.m_useZ) / Length();
	if (MovingDirection() < 0) m_pathCtr = 1 - m_pathCtr; // it comes from the stretch's other end
	SetMoverPosition();
	SetMoverRotation();
}

// The first node that is near enough, else the nearest point.
FblPathMover::Spot FblPathMover::NearestSpot() const {
	constexpr float near = 0.25f;
	Vector2 here = m_track->Object().PointToLocal(Object().Position().XY());
	Spot nearest;
	float least = std::numeric_limits<float>::max();
	int stretches = m_track->Count() - !m_track->PathIsLoop();
	for (int i = 0; i < stretches; i++) {
		Vector3 node = m_track->Node(i);
		if (Distance(node.XY(), here) <= near) return {node, i};
		Vector3 point = FblPathTrack::FindNearestPointOnLine(node, m_track->Node(m_track->Next(i)), here);
		float distance = Distance(point.XY(), here);
		if (distance < least) least = distance, nearest = {point, i};
	}
	return nearest;
}

void FblPathMover::Simulate(float dt) {
	if (m_enable && m_track && !m_isWaiting) {
		if (m_track->PathIsPingPong()) PingPongMoveUpdate(dt);
		else MovingUpdate(dt);
	}
	SetMotionRotation(dt);
	m_lastPosition = Object().LocalPosition().XY();
}

void FblPathMover::MovingUpdate(float dt) {
	const float way = Speed() * dt;
	const bool isLoop = m_track->PathIsLoop(), isOnce = m_track->Mode() == FblPathTrack::PathMode::Once;
	float length = Length();
	if (!isLoop && m_track->Next(m_pathIndex) == 0) { // it has passed the last node
		m_pathCtr = m_rotationCtr = 0;
		if (isOnce) return;
		m_pathIndex = 0;
	}
	m_pathCtr += way / length;
	while (m_pathCtr >= 1) {
		int next = m_track->Next(m_pathIndex);
		if (next == 0 && !isLoop) {
			if (isOnce) return;
			m_rotationCtr = m_pathCtr = 0;
			m_pathIndex = 0;
			break;
		}
		Enter(next, length);
		length = Length();
	}
	TurnToSlope(way);
}

void FblPathMover::PingPongMoveUpdate(float dt) {
	const int count = m_track->Count();
	if (m_direction < 0) m_pathIndex = std::min(m_pathIndex, count - 2);
	else if (m_track->Next(m_pathIndex) == 0) m_direction = -1, m_pathIndex--;
	float length = Length();
	if (m_pathCtr < 1) m_pathCtr += Speed() * dt / length;
	while (m_pathCtr >= 1) {
		int next = m_pathIndex + (m_direction < 0 ? -1 : 1);
		if (next < 0 || next >= count) m_direction = -m_direction, next = m_pathIndex;
		Enter(next, length);
		length = Length();
	}
	TurnToSlope(m_data.m_speed * dt); // a stopped cart still finishes its turn
}

float FblPathMover::WayFromStart() const {
	float way = Length() * (m_direction < 0 ? 1 - m_pathCtr : m_pathCtr);
	for (int i = 0; i < m_pathIndex; i++) way += m_track->GetPathDistance(i, m_data.m_useZ);
	return way;
}

float FblPathMover::WayToEnd() const {
	float way = -WayFromStart();
	for (int i = 0; i < m_track->Count() - 1; i++) way += m_track->GetPathDistance(i, m_data.m_useZ);
	return way;
}

void FblPathMover::SetDirection(int value) {
	if (value != m_direction) TurnBack();
}

void FblPathMover::TurnBack() {
	m_direction = -m_direction;
	m_pathCtr = 1 - m_pathCtr;
}

// With the way that is left over from the stretch before.
void FblPathMover::Enter(int index, float lengthBefore) {
	m_pathIndex = index;
	float length = Length();
	m_pathCtr = length > 0 ? (m_pathCtr - 1) * lengthBefore / length : 0;
	m_pastAngle = Object().LocalAngle();
	m_rotationCtr = 1;
}

void FblPathMover::TurnToSlope(float way) {
	m_rotationCtr = std::max(m_rotationCtr - way, 0.0f);
	SetMoverPosition();
	SetMoverRotation();
}

void FblPathMover::SetMoverPosition() {
	Vector3 from = m_track->Node(m_pathIndex), to = m_track->Node(m_track->Next(m_pathIndex));
	if (MovingDirection() < 0) std::swap(from, to);
	Vector3 point = from + (to - from) * std::clamp(m_pathCtr, 0.0f, 1.0f);
	if (m_data.m_flipOnDirection) {
		int facing = m_track->PathIsReverse(m_pathIndex) ? -MovingDirection() : MovingDirection();
		Object().SetLocalScale({m_data.m_defaultFacing * float(facing), 1, 0});
	}
	Vector2 at = m_track->Object().PointToWorld(point.XY());
	if (SceneObject* parent = Object().Parent()) at = parent->PointToLocal(at);
	if (!m_sortable) return Object().SetLocalPosition(at);
	m_sortable->m_position = {at, point.z};
	m_sortable->FixPosition();
}

void FblPathMover::SetMoverRotation() {
	float slope = m_track->GetSurfaceAngle(m_pathIndex), turn = TurnOf(m_pastAngle - slope);
	float shown = slope + std::clamp(m_rotationCtr, 0.0f, 1.0f) * (turn > 180 ? turn - 360 : turn);
	if (m_motion) m_motion->SetOverride(shown);
	else Object().SetLocalAngle(shown);
}

void FblPathMover::SetMotionRotation(float dt) {
	if (!m_motion) return;
	float way = m_track ? Speed() * dt : 0;
	m_motion->Moved({Object().LocalPosition().x >= m_lastPosition.x ? way : -way, 0});
	m_motion->UpdateMotion(dt);
}

COMPONENT(FblPathTrack)
COMPONENT(FblPathMover)

} // namespace Kestrane::Fablion
