#pragma once

#include "engine/particles.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Swims to and fro in deep water, bobs, and takes the water's colour. Elsewhere it rests. "Fish" builds its parts.
class FblFish : public FblComponentActive,
				public IUpdateableComponent,
				public IStartDragListener,
				public IMoveColliderTrigger,
				public ILandedListener,
				public ISwimmer {
public:
	using Range = FloatRange;
	struct Fin { // or a tail, or arms
		Ref<SceneObject> m_part;
		float m_swing = 12; // degrees to each side
		void List(Fields& f) { f("m_part", m_part), f("m_swing", m_swing); }
	};

	void Authored(Fields& f) override;
	void InitComponent() override;
	void AfterInitComponent() override;
	void OnStartGame() override;
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;
	void UpdateComponent(float dt) override;
	void Settle() override;

	void OnStartDrag() override;
	void OnPlaceSubmit(const ColliderTriggerData& contact) override;
	void OnExitPlace(const ColliderTriggerData& contact) override;
	void OnLanded(FblSurfacePart& surface) override;

	BoxCollider2D* DeepWaterArea() const { return m_deepWaterArea; }
	void SetDeepWaterArea(BoxCollider2D* area);
	void PlayBubble() { SetPlaying(m_bubbles, true); }
	void StopBubble() { SetPlaying(m_bubbles, false); }

	Ref<SceneObject> m_bodyPart; // turns round and bobs
	std::vector<Ref<ParticleSystem>> m_bubbles;
	std::vector<Fin> m_fins;

protected:
	virtual void OnColDeepWater(FblUnmoveColliderPart& newDeepWaterArea);
	virtual void AfterDragCheck() {}
	virtual void AfterStickToWater() {}
	virtual void MoveUpdate(float dt);
	virtual void PulseUpdate(float dt);
	virtual void TargetingUpdate(float dt);

	void LookAlong(float way);
	float m_movementSpeed = 0.2f; // units a second

private:
	void LateUpdateComponent(float dt) override;
	void SetupBubbleCollider();
	void BeatFins(float dt, float way);

	bool m_allowHorizontal = true;
	Range m_reselectDelay{0, 1.8f}; // seconds between two ways
	float m_maxPulseRange = 0.3f, m_pulsePeriode = 1.5f;
	Ref<SceneObject> m_mouthPosition, m_realMouth;
	bool m_reverse = false; // drawn looking to the left

	bool m_enabled = true;
	Ref<BoxCollider2D> m_collisionArea, m_deepWaterArea;
	Ref<SceneObject> m_fishContainer;
	BaseReceiverEv m_stickedToDeepWaterArea;
	std::optional<Vector2> m_target;
	float m_ctr = 0, m_rad = 0, m_finRad = 0;
};

} // namespace Kestrane::Fablion
