#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/random.h"
#include "framework/list_ext.h"
#include "props/games/game_machine.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Pops up to be shot at. Lying flat it is seen from its edge: not at all.
class FblGunGameTarget : public FblComponentActive {
	static constexpr float m_flipTime = 0.2f;
	Ref<SceneObject> m_hitArea;
	bool m_isHit = true; // it is down, or falls
	bool m_inTransition = false, m_inHitAnimation = false;
	float m_tilt = 0; // 1: it lies flat

public:
	static constexpr float m_radius = 0.5f;

	void Authored(Fields& f) override { f("m_hitArea", m_hitArea); }

	void SetAsTarget(bool value, bool instant) {
		if (!instant && m_isHit != value) return;
		m_isHit = !value;
		if (instant) Tilt(value ? 0 : 1);
		else Start(ChangeTargetView(value ? 0 : 1));
	}
	void ForceToHide() {
		m_isHit = true;
		StopRoutines();
		m_inHitAnimation = false;
		Start(ChangeTargetView(1));
	}
	void SetHit() {
		m_isHit = true;
		Start(HitProgress());
	}
	bool IsHit() const { return m_isHit; }
	bool CanBeShot() const { return !m_isHit || m_inTransition; }
	bool CanRestore() const { return !m_inHitAnimation; }
	Vector2 HitPoint() const { return (m_hitArea ? *m_hitArea : Object()).Position().XY(); }

private:
	Routine ChangeTargetView(float to) {
		m_inTransition = true;
		co_await Glide(m_tilt, to, m_flipTime, [this](float tilt) {
			if (!m_inHitAnimation) Tilt(tilt);
		});
		m_inTransition = false;
	}
	Routine HitProgress() {
		m_inHitAnimation = true;
		co_await Glide(m_tilt, 1, m_flipTime, [this](float tilt) { Tilt(tilt); });
		m_inHitAnimation = false;
	}
	void Tilt(float tilt) {
		m_tilt = tilt;
		Object().SetLocalScale({1, std::cos(tilt * Pi / 2)});
	}
};

class FblGunGameBullet : public Component {
	float m_ctr = 0; // the rest of its life
	float m_speed = 0;

public:
	void Shoot(float speed) { m_ctr = 1, m_speed = speed; }
	void SetHit() { m_ctr = 0; }
	bool IsObsolate() const { return m_ctr <= 0; }
	void SimulateMoving(float dt) { // towards where it points
		float angle = ToRadians(Object().LocalAngle());
		Vector2 way{-std::sin(angle) * m_speed * dt, std::cos(angle) * m_speed * dt};
		Object().SetLocalPosition(Object().LocalPosition() + way);
		m_ctr -= dt;
	}
};

// The shooting gallery: a drag across it aims, a tap or the drag's end shoots.
class FblGunGameMachine : public FblGameMachine,
						  public IUserInputTap,
						  public IUserInputDrag,
						  public IUpdateableComponent {
	static constexpr float m_maxDistanceTreshold = 256, m_maxAngleTreshold = 75, m_bulletSpeed = 8;
	static constexpr float m_referenceHeight = 720; // of the screen on which those pixels were counted
	Ref<SceneObject> m_gunAnchor, m_bulletArea, m_bulletSpawnPosition;
	std::vector<Ref<FblGunGameBullet>> m_bullets; // kinds
	float m_holdX = 0, m_holdAngle = 0;           // when the drag began
	float m_reshuffleCtr = 0;
	std::vector<Ref<FblGunGameBullet>> m_spawnedBullet;
	std::vector<Ref<FblGunGameTarget>> m_targets;

public:
	void Authored(Fields& f) override {
		FblGameMachine::Authored(f);
		f("m_gunAnchor", m_gunAnchor), f("m_bulletArea", m_bulletArea);
		f("m_bulletSpawnPosition", m_bulletSpawnPosition), f("m_bullets", m_bullets);
	}
	void AfterInitComponent() override {
		for (FblGunGameTarget* target : Object().GetAllBelow<FblGunGameTarget>()) m_targets.push_back(target);
	}
	void OnStartGame() override {
		FblGameMachine::OnStartGame();
		ShowTargets(true);
	}
	void TurnMachine(bool value) override {
		FblGameMachine::TurnMachine(value);
		ShowTargets(false);
	}

	void OnStartSDrag(SwipeEventData ev) override {
		m_holdX = ev.Pos.x;
		m_holdAngle = m_gunAnchor ? std::remainder(m_gunAnchor->LocalAngle(), 360.0f) : 0;
	}
	void OnDrag(SwipeEventData ev) override {
		float way = (ev.Pos.x - m_holdX) * m_referenceHeight / ScreenSize().y;
		float angle = m_holdAngle + way / m_maxDistanceTreshold * m_maxAngleTreshold;
		if (m_gunAnchor) m_gunAnchor->SetLocalAngle(std::clamp(angle, -m_maxAngleTreshold, m_maxAngleTreshold));
	}
	void OnEndDrag(SwipeEventData) override { SimulateShoot(); }
	void OnTap(Collider2D&) override { SimulateShoot(); }
	bool BlockBGMovement() override { return true; }

	void UpdateComponent(float dt) override {
		BulletAndTargetMovement(dt);
		if (m_isOn) ReshuffleSimulation(dt);
	}

private:
	void BulletAndTargetMovement(float dt) {
		for (FblGunGameBullet* bullet : m_spawnedBullet) {
			bullet->SimulateMoving(dt);
			HitTargetCheck(*bullet);
		}
		RemoveSpentBullets();
	}
	void SimulateShoot() {
		FblGunGameBullet* kind = ListExt::PickRandom(m_bullets);
		if (!m_isOn || !m_bulletArea || !m_bulletSpawnPosition || !kind) return;
		SceneObject& made = GameController()->m_runtimeObjectCreator->CloneObject(
			kind->Object(), m_bulletArea, kind->Object().name, 0, true);
		made.SetPosition(m_bulletSpawnPosition->Position());
		made.SetAngle(m_bulletSpawnPosition->Angle());
		made.SetActive(true);
		made.Get<FblGunGameBullet>()->Shoot(m_bulletSpeed);
		m_spawnedBullet.push_back(made.Get<FblGunGameBullet>());
		PlaySound("canon", true);
	}
	void HitTargetCheck(FblGunGameBullet& bullet) {
		bool hasHit = false;
		for (FblGunGameTarget* target : m_targets) {
			bool isNear = Distance(target->HitPoint(), bullet.Object().Position().XY()) < target->m_radius;
			if (!isNear || !target->CanBeShot()) continue;
			target->SetHit();
			hasHit = true;
		}
		if (!hasHit) return;
		bullet.SetHit();
		PlaySound("arcade_correct", true);
	}
	void RemoveSpentBullets() {
		for (FblGunGameBullet* bullet : m_spawnedBullet)
			if (bullet->IsObsolate()) GameController()->m_runtimeObjectCreator->DestroyObject(bullet->Object(), true);
		std::erase_if(m_spawnedBullet, [](FblGunGameBullet* bullet) { return !bullet || bullet->IsObsolate(); });
	}

	// ---- Targets

	void ShowTargets(bool instant) { m_isOn ? ShuffleAvailableTarget(instant) : HideAllTarget(instant); }
	void HideAllTarget(bool instant) {
		for (FblGunGameTarget* target : m_targets) {
			if (instant) target->SetAsTarget(false, true);
			else if (target->CanBeShot()) target->ForceToHide();
		}
	}
	int GenerateRandomShow() const { // at least one, and seldom all
		int total = int(m_targets.size()), shown = 0;
		while (shown < total && RandomFloat(0, 1) > float(shown) / float(total)) shown++;
		return shown;
	}
	void ShuffleAvailableTarget(bool instant) {
		int shown = GenerateRandomShow();
		if (!std::ranges::all_of(m_targets, [](FblGunGameTarget* target) { return target->CanRestore(); })) return;
		auto targets = m_targets;
		ListExt::Shuffle(targets);
		for (int i = 0; i < int(targets.size()); i++) targets[i]->SetAsTarget(i < shown, instant);
		m_reshuffleCtr = 3 * float(shown) + 3;
	}
	void ReshuffleSimulation(float dt) {
		bool hasTarget = std::ranges::any_of(m_targets, [](FblGunGameTarget* target) { return !target->IsHit(); });
		if (hasTarget && m_reshuffleCtr > 0) m_reshuffleCtr -= dt;
		else ShuffleAvailableTarget(false);
	}
};

COMPONENT(FblGunGameTarget)
COMPONENT(FblGunGameBullet)
COMPONENT(FblGunGameMachine)

} // namespace Kestrane::Fablion
