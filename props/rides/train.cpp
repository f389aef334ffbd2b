#include "engine/classes.h"
#include "framework/observable.h"
#include "props/games/game_machine.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// Calls the train while the token is in.
class FblTrainButtonTrigger : public FblGameMachine, public IUserInputPress, public IUserInputDrag {
	Ref<SceneObject> m_button;
	Vector2 m_onPressScale{1, 0.8f}, m_defaultScale{1, 1};

public:
	Event<> OnPressTrigger;

	void Authored(Fields& f) override {
		FblGameMachine::Authored(f);
		f("m_button", m_button), f("m_onPressScale", m_onPressScale);
	}
	void AfterInitComponent() override {
		if (m_button) m_defaultScale = m_button->LocalScale().XY();
	}

	void OnStartPress() override { Show(m_onPressScale); }
	void OnPress(float) override {}
	void OnReleasePress() override {
		PlaySound("button");
		Show(m_defaultScale);
		if (!m_isOn) return;
		OnPressTrigger.Tell();
	}

	// The token hops back into its slot, if it's in there.
	void TakeTokenOutOf(SceneObject& place) {
		SceneObject* slot = Owner()->Object().FindChild("GameSlot");
		auto* part = slot ? slot->Get<FblPlaceColliderPart>() : nullptr;
		for (FblObject* thing : place.GetAllBelow<FblObject>()) {
			auto* mover = thing->GetFblComponent<FblMoveCollider>();
			if (!part || part->IsFblObjectChildFull() || !mover || !IsToken(*mover)) continue;
			thing->Parenting().SelfRelease();
			OnSubmitItem({*thing, *Owner(), slot->name, mover->Part(), part,
				GameController()->GetCollisionController().CommonObjectColDataChecker()});
		}
	}

	// A finger that slides a little still presses: without these the view would take it over, and no release came.
	void OnStartSDrag(SwipeEventData) override {}
	void OnDrag(SwipeEventData) override {}
	void OnEndDrag(SwipeEventData) override {}

private:
	static bool IsToken(const FblMoveCollider& mover) {
		return std::ranges::any_of(
			mover.m_collisionTriggers, [](auto& rule) { return rule.m_otherColliderId == "GameSlot"; });
	}
	void Show(Vector2 scale) {
		if (m_button) m_button->SetLocalScale({scale.x, scale.y, 0});
	}
};

// Waits out of sight until it's called, stops at the station, at x 0, and drives on to the far end. People get on and
// off only at the station. Its token never goes along: nobody could call it any more.
class FblTrainPlayground : public FblComponentActive, public IUpdateableComponent, public IUnmoveColliderDisabler {
	static constexpr float m_moveSpeed = 5, m_standbyTime = 5;
	Ref<FblTrainButtonTrigger> m_button;
	Ref<SceneObject> m_train, m_wheelParent;
	float m_startPosition = 0, m_endPosition = 0;

	float m_direction = 1;
	bool m_isMoving = false, m_isLeaving = false;
	float m_standbyCtr = 0;                                   // seconds left at the station
	std::vector<std::pair<Ref<SceneObject>, float>> m_wheels; // with their sizes

public:
	void Authored(Fields& f) override {
		f("m_button", m_button), f("m_train", m_train), f("m_wheelParent", m_wheelParent);
		f("m_startPosition", m_startPosition), f("m_endPosition", m_endPosition);
	}
	void AfterInitComponent() override {
		m_direction = m_endPosition >= m_startPosition ? 1 : -1;
		if (m_button) m_button->OnPressTrigger.Subscribe([this] { PressedTrigger(); });
	}
	void OnStartGame() override {
		m_wheels.clear();
		for (auto& wheel : m_wheelParent ? m_wheelParent->Children() : std::vector<Ref<SceneObject>>())
			if (auto* picture = wheel->Get<SpriteRenderer>()) {
				Vector3 size = picture->WorldBounds().size;
				m_wheels.push_back({wheel, (size.x + size.y) / 2});
			}
		SetX(m_startPosition);
		Close();
	}

	void PressedTrigger() {
		if (m_isMoving) return;
		m_isMoving = true;
		m_isLeaving = false;
		m_standbyCtr = m_standbyTime;
		PlaySound("truck", true);
	}

	void UpdateComponent(float dt) override {
		if (!m_train || !m_isMoving) return;
		if (!m_isLeaving) MovingCheck(dt);
		if (m_isLeaving) LeavingCheck(dt);
	}

private:
	void MovingCheck(float dt) {
		if (X() * m_direction < 0) {
			if (DriveTo(0, dt)) SetSeatsOpen(true);
			return;
		}
		if (m_standbyCtr > 0) m_standbyCtr -= dt;
		if (m_standbyCtr > 0) return;
		m_isLeaving = true;
		Close();
		PlaySound("truck", true);
	}

	void LeavingCheck(float dt) {
		if ((m_endPosition - X()) * m_direction > 0) {
			DriveTo(m_endPosition, dt);
			return;
		}
		m_isMoving = false;
		SetX(m_startPosition);
	}

	// True when it's there.
	bool DriveTo(float target, float dt) {
		float rest = (target - X()) * m_direction, way = std::min(rest, m_moveSpeed * dt);
		for (auto& [wheel, size] : m_wheels)
			if (wheel) wheel->SetLocalAngle(wheel->LocalAngle() - way / (Pi * size) * m_direction * 360);
		SetX(way < rest ? X() + way * m_direction : target);
		return way == rest;
	}

	float X() const { return m_train->LocalPosition().x; }
	void SetX(float x) {
		if (m_train) m_train->SetLocalPosition({x, m_train->LocalPosition().y, m_train->LocalPosition().z});
	}
	void Close() {
		if (m_train && m_button) m_button->TakeTokenOutOf(*m_train);
		SetSeatsOpen(false);
	}
	void SetSeatsOpen(bool isOpen) {
		BlockPlaces(*Owner(), *this, !isOpen);
		BlockHeldPlaces(*Owner(), *this, !isOpen);
	}
};

COMPONENT(FblTrainButtonTrigger)
COMPONENT(FblTrainPlayground)

} // namespace Kestrane::Fablion
