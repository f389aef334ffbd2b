#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/draw.h"
#include "engine/random.h"
#include "framework/observable.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// Walks to and fro until the tongue touches it; then it lies flat for a while.
class FblFrogTarget : public FblComponentActive, public IUpdateableComponent {
	static constexpr float m_moveSpeed = 0.5f;
	Ref<SceneObject> m_hitBox, m_content;
	float m_hitRadius = 0.42f;
	bool m_isFalling = false, m_onSwap = false;
	int m_direction = 1;

public:
	void Authored(Fields& f) override {
		f("m_hitBox", m_hitBox), f("m_hitRadius", m_hitRadius), f("m_content", m_content);
	}
	void InitComponent() override { m_direction = RandomInt(0, 2) ? 1 : -1; }
	void UpdateComponent(float dt) override {
		if (m_isFalling || m_onSwap) return;
		Object().SetLocalScale({float(m_direction), 1});
		Object().SetLocalPosition(Object().LocalPosition() + Vector2{m_moveSpeed * float(m_direction) * dt, 0});
		OnTargetMove.Tell(*this, m_direction);
	}

	bool IsCollide(Vector2 tongue) const {
		if (m_isFalling || !m_hitBox) return false;
		Vector2 away = tongue - m_hitBox->Position().XY();
		return std::abs(away.x) <= m_hitRadius && (away.y > 0 || away.Length() <= m_hitRadius); // or it has passed
	}
	void Hit() {
		if (m_isFalling) return;
		PlaySound("arcade_correct");
		m_isFalling = true;
		Start(FallingAnimation());
	}
	void SwapDirection() { Start(Swap()); }

	Event<FblFrogTarget&, int> OnTargetMove; // and its direction

private:
	Routine FallingAnimation() {
		co_await Glide(0, 1, 0.2f, [this](float tilt) { Tilt(tilt); });
		co_await Seconds(RandomFloat(2.7f, 3.3f));
		co_await Glide(1, 0, 0.4f, [this](float tilt) { Tilt(tilt); });
		m_isFalling = false;
	}
	void Tilt(float tilt) { // over its lower edge: 1 is seen from its edge, not at all
		if (m_content) m_content->SetLocalScale({1, std::cos(tilt * Pi / 2)});
	}
	Routine Swap() {
		m_onSwap = true;
		float side = float(m_direction);
		co_await Glide(side, -side, 0.8f, [this](float width) { Object().SetLocalScale({width, 1}); });
		m_direction = -m_direction;
		m_onSwap = false;
	}
};

// The frog: a drag slides it, and when it ends, or at a tap, the tongue shoots up.
class FblFrogGun : public FblComponentActive, public IUserInputDrag, public IUserInputPress {
	Ref<SceneObject> m_tounge, m_hitBox; // its tip
	float m_hDifference = 0;             // from the finger to the frog
	float m_toungeInitialPosition = 0, m_shootSpeed = 0;
	bool m_canDrag = true, m_isDragging = false;

public:
	void Authored(Fields& f) override { f("m_tounge", m_tounge), f("m_hitBox", m_hitBox); }
	void InitComponent() override { // the mask hides the tongue, and is as long as its way
		auto* mask = m_tounge ? m_tounge->Parent()->Get<SpriteMask>() : nullptr;
		if (!mask || !mask->sprite) return;
		float height = mask->sprite->size.y;
		m_shootSpeed = height / 0.2f;
		m_toungeInitialPosition = -height;
		MoveTongue(m_toungeInitialPosition);
	}

	void OnStartSDrag(SwipeEventData ev) override {
		if (!m_canDrag) return;
		PlaySounds({SfxData("frog", true, 0, "")});
		m_isDragging = true;
		m_hDifference = Object().LocalPosition().x - FingerX(ev);
	}
	void OnDrag(SwipeEventData ev) override {
		if (!m_isDragging) return;
		Object().SetLocalPosition({FingerX(ev) + m_hDifference, Object().LocalPosition().y});
		OnGunMove.Tell();
	}
	void OnEndDrag(SwipeEventData) override {
		if (m_isDragging) Start(Shoot());
		m_isDragging = false;
	}
	void OnStartPress() override {}
	void OnPress(float) override {}
	void OnReleasePress() override {
		if (!m_isDragging && m_canDrag) Start(Shoot());
	}

	Event<> OnGunMove;
	Event<Vector2> OnCheckHitBox; // with the tip

private:
	float FingerX(const SwipeEventData& ev) const {
		return Object().Parent()->PointToLocal(GameController()->m_mainCamera->ScreenToWorld(ev.Pos).XY()).x;
	}
	void MoveTongue(float y) { m_tounge->SetLocalPosition({m_tounge->LocalPosition().x, y}); }

	Routine Shoot() {
		PlaySound("cute_button");
		PlaySound("dolphin_jump");
		if (m_shootSpeed <= 0) co_return;
		m_canDrag = false;
		for (float y = m_toungeInitialPosition; y < 0;) {
			co_await NextStep();
			MoveTongue(y = std::min(y + m_shootSpeed * StepTime, 0.0f));
			if (m_hitBox) OnCheckHitBox.Tell(m_hitBox->Position().XY());
		}
		co_await Seconds(0.3f);
		for (float y = 0; y > m_toungeInitialPosition;) {
			co_await NextStep();
			MoveTongue(y = std::max(y - m_shootSpeed * StepTime, m_toungeInitialPosition));
		}
		m_canDrag = true;
	}
};

// Keeps the frog and what it catches between two limits.
class FblFrogMachine : public FblComponentActive {
	Ref<FblFrogGun> m_frogGun;
	Ref<SceneObject> m_leftLimit, m_rightLimit;
	std::vector<Ref<FblFrogTarget>> m_availableTarget;

public:
	void Authored(Fields& f) override {
		f("m_frogGun", m_frogGun), f("m_leftLimit", m_leftLimit), f("m_rightLimit", m_rightLimit);
		f("m_availableTarget", m_availableTarget);
	}
	void InitComponent() override {
		std::erase_if(m_availableTarget, [](FblFrogTarget* target) { return !target; });
		if (!m_frogGun || !m_leftLimit || !m_rightLimit) return;
		float left = m_leftLimit->LocalPosition().x, right = m_rightLimit->LocalPosition().x;
		m_frogGun->OnGunMove.Subscribe([this, left, right] {
			Vector3 at = m_frogGun->Object().LocalPosition();
			m_frogGun->Object().SetLocalPosition({std::clamp(at.x, left, right), at.y});
		});
		m_frogGun->OnCheckHitBox.Subscribe([this](Vector2 tip) {
			for (FblFrogTarget* target : m_availableTarget)
				if (target->IsCollide(tip)) target->Hit();
		});
		for (FblFrogTarget* target : m_availableTarget)
			target->OnTargetMove.Subscribe([left, right](FblFrogTarget& moved, int direction) {
				float x = moved.Object().LocalPosition().x;
				if (direction < 0 ? x < left : x > right) moved.SwapDirection();
			});
	}
};

COMPONENT(FblFrogTarget)
COMPONENT(FblFrogGun)
COMPONENT(FblFrogMachine)

} // namespace Kestrane::Fablion
