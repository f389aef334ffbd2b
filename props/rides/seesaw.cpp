#include "engine/classes.h"
#include "engine/random.h"
#include "props/nature/animal.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Tilts towards whoever sits on it; with somebody on both sides it rocks. People and toys take the seats, animals also
// stand on the plank.
class FblSeesaw : public FblComponentActive,
				  public IUnmoveColliderDisabler,
				  public ISurfaceColliderTrigger,
				  public ISurfaceColliderRemoved,
				  public IUpdateableComponent,
				  public IPlaceColliderTrigger,
				  public IObjFallIntoSurfaceChecker {
	struct Side {
		const char* tilt;
		Ref<SceneObject> content; // with its seats and surfaces
		std::vector<Ref<FblUnmoveCollider>> colliders;
		Ref<FblObject> rider;

		bool Has(const FblUnmoveColliderPart* part) const {
			return part &&
				std::ranges::find(colliders, part->GetFblUnmoveCollider(), &Ref<FblUnmoveCollider>::Get) !=
				colliders.end();
		}
	};
	Side m_left{"tw_leftWeight", {}, {}, {}}, m_right{"tw_rightWeight", {}, {}, {}};
	std::vector<Ref<SceneObject>> m_unrotatedObjects;
	std::string m_currentTween; // the last tilt
	bool m_isMoving = false;

public:
	void Authored(Fields& f) override {
		f("m_leftContent", m_left.content), f("m_rightContent", m_right.content);
		f("m_unrotatedObjects", m_unrotatedObjects);
	}
	void InitComponent() override {
		for (Side* side : {&m_left, &m_right})
			if (side->content)
				for (auto* collider : side->content->GetAllBelow<FblUnmoveCollider>())
					side->colliders.push_back(collider);
	}
	void OnStartGame() override {
		Owner()->Parenting().Loop(
			[this](FblObject& rider) { CollidebleAddCheck(rider, rider.Parenting().GetUnmoveColliderPart()); });
	}

	void UpdateComponent(float) override {
		if (m_isMoving) return;
		if (m_left.rider && m_right.rider && m_currentTween.empty()) return Tilt(RandomInt(0, 2) ? m_right : m_left);
		for (Side* side : {&m_left, &m_right})
			if (side->rider && m_currentTween != side->tilt) return Tilt(*side);
	}
	void LateUpdateComponent(float) override {
		for (SceneObject* seat : m_unrotatedObjects)
			if (seat) seat->SetAngle(0);
	}

	void OnSubmitItem(const ColliderTriggerData& data) override { CollidebleAddCheck(data.mover, data.collidedPart2); }
	void OnRemoveItem(const ColliderTriggerData& data) override { CollidebleRemoveCheck(data.mover); }

	bool IsValidFallingObj(FblObject& thing) override { return thing.GetFblComponent<FblAnimal>(); }
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		CollidebleAddCheck(*landed.Owner(), landed.Owner()->Parenting().GetUnmoveColliderPart());
	}
	void OnObjectRemoved(IGravityable* removed) override {
		if (removed) CollidebleRemoveCheck(*removed->Owner());
	}

private:
	// One rider is enough for a side.
	void CollidebleAddCheck(FblObject& rider, const FblUnmoveColliderPart* at) {
		for (Side* side : {&m_left, &m_right}) {
			if (!side->Has(at)) continue;
			side->rider = &rider;
			for (FblUnmoveCollider* collider : side->colliders)
				if (collider != at->GetFblUnmoveCollider()) collider->AddDisabler(*this, true);
		}
	}
	void CollidebleRemoveCheck(FblObject& rider) {
		for (Side* side : {&m_left, &m_right}) {
			if (side->rider != &rider) continue;
			side->rider = nullptr;
			for (FblUnmoveCollider* collider : side->colliders) collider->RemoveDisabler(*this);
		}
	}
	void Tilt(const Side& side) {
		PlaySound("seesaw", true);
		m_currentTween = side.tilt;
		m_isMoving = true;
		Owner()->Tweener().PlayOrGoOn(m_currentTween, [this] { m_isMoving = false; });
	}
};

COMPONENT(FblSeesaw)

} // namespace Kestrane::Fablion
