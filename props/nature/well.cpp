#include "engine/classes.h"
#include "engine/draw.h"
#include "props/nature/watering_can.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A part of the crank. Seen from the side, turning is going up and down, and getting flat while it points at the
// viewer.
struct WellHandle {
	Ref<SceneObject> m_part;
	float m_nearestPos = 0, m_nearestScale = 1; // its height and its flatness then
	float m_originalPos = 0;

	void List(Fields& f) { f("m_part", m_part), f("m_nearestPos", m_nearestPos), f("m_nearestScale", m_nearestScale); }
	void Turn(float angle) {
		if (!m_part) return;
		float c = std::cos(ToRadians(angle));
		m_part->SetLocalPosition({m_part->LocalPosition().x, std::lerp(m_nearestPos, m_originalPos, c)});
		m_part->SetLocalScale({m_part->LocalScale().x, m_nearestScale + std::abs(c * (1 - m_nearestScale))});
	}
};

// The well: a tap lets the hook down to the water and up again, with the bucket that hangs on it.
class FblWell : public FblComponentActive,
				public IUpdateableComponent,
				public IObjStickIntoPlaceColChecker,
				public IPlaceColliderTrigger,
				public IUserInputTap,
				public IUnmoveColliderDisabler {
	static constexpr float m_rps = 1.5f;       // turns of the crank per second
	static constexpr float m_depthest = 0.34f; // the hook's height at the water
	static constexpr float m_bucketSpeed = 0.5f;
	std::vector<WellHandle> m_handles;
	Ref<SceneObject> m_bucket; // the hook
	Ref<SceneObject> m_rope;   // its lower end
	Ref<SceneObject> m_ropeExtension;
	float m_angle = 0;
	bool m_animated = false;   // the crank turns
	int m_bucketDirection = 0; // -1: down, 1: up, 0: it waits for a tap
	float m_ropeDistance = 0, m_ropeExtensionLength = 0, m_originBucketPos = 0;
	Ref<FblWateringBucket> m_currentBucket;

public:
	void Authored(Fields& f) override {
		f("m_handles", m_handles), f("m_bucket", m_bucket), f("m_rope", m_rope), f("m_ropeExtension", m_ropeExtension);
	}
	void AfterInitComponent() override {
		for (WellHandle& handle : m_handles)
			if (handle.m_part) handle.m_originalPos = handle.m_part->LocalPosition().y;
		if (!m_bucket) return;
		m_originBucketPos = m_bucket->LocalPosition().y;
		if (m_rope) m_ropeDistance = m_rope->LocalPosition().y - m_originBucketPos;
		auto* picture = m_ropeExtension ? m_ropeExtension->GetBelow<SpriteRenderer>() : nullptr;
		if (picture && picture->sprite) m_ropeExtensionLength = picture->sprite->size.y;
	}
	void OnStartGame() override {
		if (m_bucket) StretchRope();
		for (FblObject* held : Owner()->Parenting().Childs())
			if (auto* bucket = held ? held->GetFblComponent<FblWateringBucket>() : nullptr) Hang(*bucket);
	}

	bool IsValidStickingObj(FblObject& object) override { return object.GetFblComponent<FblWateringBucket>(); }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (auto* bucket = data.mover.GetFblComponent<FblWateringBucket>()) Hang(*bucket);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (data.mover.GetFblComponent<FblWateringBucket>() == m_currentBucket) m_currentBucket = nullptr;
	}

	void OnTap(Collider2D&) override {
		if (m_bucketDirection != 0 || !m_bucket) return;
		SetDisabler(true);
		PlaySounds({SfxData("handle_move", -1, "")}, true);
		Move(-1);
	}
	void UpdateComponent(float dt) override {
		if (!m_animated) return;
		m_angle = std::fmod(m_angle + dt * 360 * m_rps * float(m_bucketDirection) + 360, 360.0f);
		for (WellHandle& handle : m_handles) handle.Turn(m_angle);
		UpdateBucket(dt);
	}

private:
	void Hang(FblWateringBucket& bucket) {
		m_currentBucket = &bucket;
		bucket.SetDraggable(m_bucketDirection == 0);
	}
	void Move(int direction) {
		m_bucketDirection = direction;
		m_animated = direction != 0;
	}

	void UpdateBucket(float dt) {
		Vector3 at = m_bucket->LocalPosition();
		float target = m_bucketDirection < 0 ? m_depthest : m_originBucketPos, step = m_bucketSpeed * dt;
		bool isThere = std::abs(target - at.y) <= step;
		m_bucket->SetLocalPosition({at.x, isThere ? target : at.y + step * float(m_bucketDirection)});
		StretchRope();
		if (!isThere) return;
		StopSound("handle_move", true);
		if (m_bucketDirection < 0) Start(Fill());
		else {
			Move(0);
			SetDisabler(false);
		}
	}
	Routine Fill() {
		m_animated = false;
		if (m_currentBucket) m_currentBucket->SetFillWithWater(true);
		co_await Seconds(0.8f);
		PlaySounds({SfxData("handle_move", 1, "")}, true);
		Move(1);
	}
	void StretchRope() {
		if (!m_rope) return;
		m_rope->SetLocalPosition({m_rope->LocalPosition().x, m_bucket->LocalPosition().y + m_ropeDistance});
		if (!m_ropeExtension || m_ropeExtensionLength <= 0) return;
		float length = std::max(m_ropeExtension->LocalPosition().y - m_rope->LocalPosition().y, 0.0f);
		m_ropeExtension->SetLocalScale({1, length / m_ropeExtensionLength});
	}

	// While the hook moves, nothing is hung on it, taken off or put into the bucket.
	void SetDisabler(bool isBlocked) {
		BlockPlaces(*Owner(), *this, isBlocked);
		BlockHeldPlaces(*Owner(), *this, isBlocked);
		if (m_currentBucket) m_currentBucket->SetDraggable(!isBlocked);
	}
};

COMPONENT(FblWell)

} // namespace Kestrane::Fablion
