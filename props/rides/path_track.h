#pragma once

// Things that ride along a line: a coaster's carts, a little train, animals that walk round their pen.
//
//	"FblPathTrack": { "m_pathMode": "PingPong", "m_path": [{ "node": [-5, 2] }, { "node": [0, 0] }] },
//	"children": [{ "name": "Cart", "FblPathMover": {} }]

#include "props/rides/depth_order.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

class FblPathMover;

class FblPathTrack : public FblComponentActive, public IUpdateableComponent, public IUnmoveColliderDisabler {
public:
	enum class PathMode { Loop, PingPong, Teleport, Once }; // what happens at the line's end

	// Each node begins a stretch; the last one's leads back to the first.
	struct Path {
		Vector3 node;                // z: how far back it is
		bool reverseSurface = false; // this stretch is faced the other way
		bool overrideAngle = false;  // it has this angle instead of its slope
		float angle = 0;
		void List(Fields& f) {
			f("node", node), f("reverseSurface", reverseSurface), f("overrideAngle", overrideAngle), f("angle", angle);
		}
	};

	void Authored(Fields& f) override;
	void InitComponent() override;
	void UpdateComponent(float dt) override;
	void LateUpdateComponent(float dt) override;

	// What gets onto the track while it runs, and off it.
	void AddObject(SceneObject& object);
	void RemoveObject(SceneObject& object);

	PathMode Mode() const { return m_pathMode; }
	bool PathIsLoop() const { return m_pathMode == PathMode::Loop; }
	bool PathIsPingPong() const { return m_pathMode == PathMode::PingPong; }
	bool PathIsOverride(int index) const { return m_path[size_t(index)].overrideAngle; }
	bool PathIsReverse(int index) const { return m_path[size_t(index)].reverseSurface != m_defaultReverse; }
	float SpeedModifier() const { return m_speedModifier; }
	void SetSpeedModifier(float value) { m_speedModifier = value; }

	// In the track's own space.
	int Count() const { return int(m_path.size()); }
	int Next(int index) const { return (index + 1) % Count(); }
	Vector3 Node(int index) const { return m_path[size_t(index)].node; }
	float GetPathDistance(int index, bool useZ) const; // the length of a stretch
	float GetRelatedDistance(Vector3 pos, int index, bool useZ) const;
	float GetSurfaceAngle(int index) const; // degrees
	static Vector3 FindNearestPointOnLine(Vector3 origin, Vector3 end, Vector2 point);
	Vector3 FindNearestPoint(Vector3 point) const;

private:
	void KeepApart();
	void SortableSetup();
	void SortableUpdate();
	void SortProgress();

	PathMode m_pathMode = PathMode::Loop;
	std::vector<Path> m_path;
	float m_speedModifier = 1; // 0: all stand still
	bool m_defaultReverse = false;
	Ref<SceneObject> m_sortParent; // its sortable children are drawn from back to front
	bool m_changeSiblingIndex = true;

	std::vector<Ref<FblPathMover>> m_movers;
	Sortables m_sortables;
	int m_lowestSortableIndex = -1;
	bool m_hasSortableUpdate = false;
};
inline std::span<const char* const> NamesOf(FblPathTrack::PathMode) {
	static const char* const names[] = {"Loop", "PingPong", "Teleport", "Once"};
	return names;
}

// How movers ride; a file that several of them share.
struct FblPathMoverData {
	float m_speed = 2; // units per second
	bool m_flipOnDirection = false;
	float m_defaultFacing = 1; // -1: it is drawn looking left
	bool m_useZ = false;       // its speed counts the way into the picture, too
	void List(Fields& f) {
		f("m_speed", m_speed), f("m_flipOnDirection", m_flipOnDirection);
		f("m_defaultFacing", m_defaultFacing), f("m_useZ", m_useZ);
	}
};

// Rides along a track, which moves it.
class FblPathMover : public FblComponentActive {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void Setup(FblPathTrack* track); // none: it leaves its track
	void Simulate(float dt);
	int MovingDirection() const { return m_track && m_track->PathIsPingPong() ? m_direction : 1; }
	void SetDirection(int value); // it stays where it is
	float WayFromStart() const;   // along the line
	float WayToEnd() const;
	void TurnBack();

	bool m_enable = true;     // otherwise it stays where it is
	bool m_isWaiting = false; // for the one before it

private:
	struct Spot {
		Vector3 at;
		int index = 0;
	};
	Spot NearestSpot() const;
	void MovingUpdate(float dt);
	void PingPongMoveUpdate(float dt);
	void Enter(int index, float lengthBefore);
	void TurnToSlope(float way);
	void SetMoverPosition();
	void SetMoverRotation();
	void SetMotionRotation(float dt);
	float Speed() const { return std::fabs(m_data.m_speed * m_track->SpeedModifier()); }
	float Length() const { return m_track->GetPathDistance(m_pathIndex, m_data.m_useZ); }

	std::string m_moverData; // path of the file; none: as below
	FblPathMoverData m_data{5, true, -1, false};
	Ref<FblPathTrack> m_track;
	int m_pathIndex = 0;
	float m_pathCtr = 0;     // how much of the stretch it has behind it: 0 to 1
	float m_pastAngle = 0;   // before the last node
	float m_rotationCtr = 0; // how much of that angle is still to be seen
	int m_direction = 1;
	Ref<FblMotion> m_motion;
	Vector2 m_lastPosition;
	Ref<FblPathTrackSortable> m_sortable;
};

// People look out of the picture's right side whichever way their seat is turned.
void CharScalingCheck(FblObject& rider);

} // namespace Kestrane::Fablion
