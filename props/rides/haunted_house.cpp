#include "props/rides/haunted_house.h"
#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/log.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// What happens at a way point: "ChangeLayer" to m_index, "FirstMove", or "Triggered" and "Untrigger" of a scare.
struct HauntedHouseCall {
	std::string m_call;
	int m_index = 0;
	Ref<FblHauntedHouseSpawner> m_spawner;
	void List(Fields& f) { f("m_call", m_call), f("m_index", m_index), f("m_spawner", m_spawner); }
};

struct HauntedHousePath {
	Vector2 m_destination; // seen from the row that the wagon is in
	float m_delay = 0;
	std::vector<HauntedHouseCall> m_onStartTrigger, m_onEndTrigger;
	void List(Fields& f) {
		f("m_destination", m_destination), f("m_delay", m_delay);
		f("m_onStartTrigger", m_onStartTrigger), f("m_onEndTrigger", m_onEndTrigger);
	}
};

// The ghost train: while something sits in its wagon it goes round through the rows of the house.
class FblHauntedHouse : public FblComponentActive, public IUpdateableComponent, public IPlaceColliderTrigger {
	Ref<SceneObject> m_wagon;
	Ref<SceneObject> m_sortables; // its children are drawn in their order, the wagon among them
	float m_wagonSpeed = 2;
	std::vector<HauntedHousePath> m_path;
	std::vector<Ref<SceneObject>> m_wagonLayers; // the rows; the wagon is drawn just behind its own
	std::vector<Ref<FblHauntedHouseSpawner>> m_spawners;
	Ref<SceneObject> m_activeLayer;
	int m_desIndex = -1; // the way point ahead; -1: the wagon stands
	float m_ctr = 0;     // until it goes on

public:
	void Authored(Fields& f) override {
		f("m_wagon", m_wagon), f("m_sortables", m_sortables), f("m_wagonSpeed", m_wagonSpeed), f("m_path", m_path);
		f("m_wagonLayers", m_wagonLayers), f("m_spawners", m_spawners);
	}
	void InitComponent() override {
		if (!m_wagonLayers.empty()) m_activeLayer = m_wagonLayers.front();
	}
	void OnStartGame() override {
		if (IsTaken()) StartDestination(0);
	}

	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (IsWagon(data) && m_desIndex < 0) StartDestination(0);
	}
	void UpdateComponent(float dt) override {
		if (!m_wagon) return;
		UpdateMovement(dt);
		for (auto& spawner : m_spawners)
			if (spawner) SpawnerCheck(*spawner);
	}

private:
	bool IsWagon(const ColliderTriggerData& data) const {
		return m_wagon && data.collidedPart2 && data.collidedPart2->Object().IsBelow(*m_wagon);
	}
	bool IsTaken() const { return m_wagon && m_wagon->GetBelow<FblObject>(); }
	void StartDestination(int index) {
		m_desIndex = index;
		if (index >= int(m_path.size())) return;
		m_ctr = m_path[index].m_delay;
		Call(m_path[index].m_onStartTrigger);
	}

	void UpdateMovement(float dt) {
		if (m_desIndex < 0 || m_desIndex >= int(m_path.size()) || !m_activeLayer) return;
		if (m_ctr > 0) {
			m_ctr -= dt;
			return;
		}
		Vector2 at = m_wagon->LocalPosition().XY(),
				target = m_wagon->Parent()->PointToLocal(m_activeLayer->PointToWorld(m_path[m_desIndex].m_destination));
		float step = m_wagonSpeed * dt, left = Distance(at, target);
		bool isThere = left <= step;
		m_wagon->SetLocalPosition(isThere ? target : at + (target - at) * (step / left));
		if (isThere) ReachDestination();
	}
	void ReachDestination() {
		Call(m_path[m_desIndex].m_onEndTrigger);
		bool isRound = m_desIndex + 1 >= int(m_path.size());
		if (!isRound) StartDestination(m_desIndex + 1);
		else if (IsTaken()) StartDestination(0);
		else m_desIndex = -1;
	}

	void Call(const std::vector<HauntedHouseCall>& calls) {
		for (auto& call : calls) {
			if (call.m_call == "ChangeLayer") ChangeLayer(call.m_index);
			else if (call.m_call == "FirstMove") PlaySounds({SfxData("handle_move", false, 0.25f, "")}, true);
			else if (call.m_call == "Triggered" && call.m_spawner) call.m_spawner->Triggered();
			else if (call.m_call == "Untrigger" && call.m_spawner) call.m_spawner->Untrigger();
			else ReportProblem("can't do \"" + call.m_call + "\" at a way point", &Object());
		}
	}
	void ChangeLayer(int index) {
		if (index < 0 || index >= int(m_wagonLayers.size()) || !m_wagonLayers[index]) return;
		m_activeLayer = m_wagonLayers[index];
		m_wagon->SetSiblingIndex(int(m_wagon->Parent()->ChildCount()));
		m_wagon->SetSiblingIndex(m_activeLayer->SiblingIndex());
		if (!m_sortables) return;
		for (SceneObject* piece : m_sortables->Children()) {
			if (auto* group = piece->Get<SortingGroup>()) group->order = piece->SiblingIndex();
			else if (auto* picture = piece->Get<SpriteRenderer>()) picture->order = piece->SiblingIndex();
		}
	}

	void SpawnerCheck(FblHauntedHouseSpawner& spawner) {
		if (!IsInRange(spawner)) {
			if (!spawner.CanTrigger) spawner.Untrigger();
		} else if (spawner.CanTrigger) {
			spawner.TriggerSpawner();
			if (!spawner.m_onStayTrigger) spawner.Triggered();
		}
	}
	bool IsInRange(const FblHauntedHouseSpawner& spawner) const {
		if (spawner.m_parentTrigger && spawner.m_parentTrigger != m_activeLayer) return false;
		if (!spawner.m_parentTrigger || spawner.m_distanceTrigger < 0) return true;
		return Distance(spawner.SpawnPosition(), m_wagon->LocalPosition().XY()) <= spawner.m_distanceTrigger;
	}
};

COMPONENT(FblHauntedHouse)

} // namespace Kestrane::Fablion
