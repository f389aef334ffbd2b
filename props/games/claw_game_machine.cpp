#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/draw.h"
#include "props/behaviours/spawner_pool.h"
#include "props/games/game_machine.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/model/needs.h"

namespace Kestrane::Fablion {

class FblClawButton;

// A strip of lamps on the crane.
struct ClawGameLightData {
	std::vector<Ref<SpriteRenderer>> m_renderer;
	bool m_turnOn = false, m_toggled = false; // toggled: in the dark half of its blinking
	float m_animateCtr = 0, m_speedMod = 1;

	void List(Fields& f) { f("m_renderer", m_renderer); }
	void TurnOn(float firstBlink) { m_turnOn = true, m_toggled = false, m_speedMod = 1, m_animateCtr = firstBlink; }
	void TurnOff(bool instant) {
		m_turnOn = false;
		for (SpriteRenderer* lamp : m_renderer)
			if (lamp && instant) lamp->color.a = 0;
	}
	void UpdateLight(float dt) {
		float change = (m_turnOn && !m_toggled ? dt : -dt) / 0.1f;
		for (SpriteRenderer* lamp : m_renderer)
			if (lamp) lamp->color.a = std::clamp(lamp->color.a + change, 0.0f, 1.0f);
		if (!m_turnOn || (m_animateCtr -= m_speedMod * dt) > 0) return;
		m_toggled = !m_toggled;
		m_animateCtr = 1;
	}
};

// The claw crane: two buttons slide the claw, the third lowers it onto a prize, which it drops down the chute.
class FblClawGameMachine : public FblGameMachine,
						   public IUpdateableComponent,
						   public IHasNeeds,
						   public IUnmoveColliderDisabler {
	static constexpr float m_clawSpeed = 2, m_distanceTreshold = 0.5f;
	Ref<SceneObject> m_claw; // its middle is at x 0, above the chute
	Ref<FblClawButton> m_leftButton, m_rightButton, m_pickButton;
	Ref<SceneObject> m_leftLimit, m_rightLimit;
	Ref<SceneObject> m_prizePool, m_pickRegion, m_dropRegion;
	Ref<FblSurfacePart> m_prizeSurface;
	std::vector<ClawGameLightData> m_lights;
	bool m_pickingProgress = false;
	std::vector<Ref<FblObject>> m_prizeList;

public:
	void Authored(Fields& f) override {
		FblGameMachine::Authored(f);
		f("m_claw", m_claw), f("m_leftButton", m_leftButton), f("m_rightButton", m_rightButton);
		f("m_pickButton", m_pickButton), f("m_leftLimit", m_leftLimit), f("m_rightLimit", m_rightLimit);
		f("m_prizePool", m_prizePool), f("m_pickRegion", m_pickRegion), f("m_dropRegion", m_dropRegion);
		f("m_prizeSurface", m_prizeSurface), f("m_lights", m_lights);
	}
	bool HasAllItNeeds() const override { return m_claw; }
	void InitComponent() override;
	void OnStartGame() override;
	void TurnMachine(bool value) override;
	void UpdateComponent(float dt) override;

	void StartPressedButton(FblClawButton& button);
	void ReleseButton(FblClawButton& button);

private:
	int Direction() const;
	void TurnOnAllLight(bool instant);
	void TurnOffAllLight(bool instant);
	void SetLightSpeed(float speed);
	void MovingClawCheck(float dt);
	void UpdateMoveSfx(bool isMoving);
	Routine Grab();
	FblObject* PickPrize();
	void MoveTo(FblObject& prize, SceneObject& region);
	Routine DropPrize(Ref<FblObject> prize);
};

// It takes the drag, too, so that the view stands still below the finger.
class FblClawButton : public FblComponentActive, public IUserInputPress, public IUserInputTap, public IUserInputDrag {
	static constexpr float m_leastSlide = 0.25f; // seconds
	Vector2 m_pressedScale{1, 1}, m_defaultScale{1, 1};
	float m_pressedFor = 0;
	RoutineHandle m_release;

public:
	void Authored(Fields& f) override { f("m_pressedScale", m_pressedScale); }
	void AfterInitComponent() override {
		if (SceneObject* parts = Owner()->Parts().Trans()) m_defaultScale = parts->LocalScale().XY();
	}
	void OnStartPress() override {
		Show(m_pressedScale);
		m_release.Stop();
		m_pressedFor = 0;
		if (m_clawMachine) m_clawMachine->StartPressedButton(*this);
	}
	void OnPress(float dt) override { m_pressedFor += dt; }
	void OnReleasePress() override {
		Show(m_defaultScale);
		m_release = Start(Release());
	}
	void OnTap(Collider2D&) override {}
	bool BlockBGMovement() override { return true; }
	void OnStartSDrag(SwipeEventData) override {}
	void OnDrag(SwipeEventData) override {}
	void OnEndDrag(SwipeEventData) override {}

	Ref<FblClawGameMachine> m_clawMachine;
	int m_direction = 0; // in which this press moves the claw

private:
	// After a tap the claw slides on for a moment, or nobody would see it go.
	Routine Release() {
		if (m_direction != 0 && m_pressedFor < m_leastSlide) co_await Seconds(m_leastSlide - m_pressedFor);
		if (m_clawMachine) m_clawMachine->ReleseButton(*this);
	}
	void Show(Vector2 scale) {
		if (SceneObject* parts = Owner()->Parts().Trans()) parts->SetLocalScale(scale);
	}
};

void FblClawGameMachine::InitComponent() {
	for (FblClawButton* button : {m_leftButton.Get(), m_rightButton.Get(), m_pickButton.Get()})
		if (button) button->m_clawMachine = this;
}

void FblClawGameMachine::OnStartGame() {
	FblGameMachine::OnStartGame();
	m_prizeList = HeldIn(m_prizePool, *Owner());
	for (FblObject* prize : m_prizeList) BlockPlaces(*prize, *this, true); // nobody puts a hat on them through the glass
	// Perhaps it was left in the middle of a grab.
	for (SceneObject* region : {m_pickRegion.Get(), m_dropRegion.Get()})
		for (FblObject* prize : HeldIn(region, *Owner()))
			if (m_prizeSurface) Serve(*prize, *m_prizeSurface);
	for (const char* end : {"tw_return", "tw_release"}) Owner()->Tweener().ShowEnd(end);
	m_claw->SetLocalPosition({0, m_claw->LocalPosition().y});
	m_isOn ? TurnOnAllLight(true) : TurnOffAllLight(true);
}

void FblClawGameMachine::TurnMachine(bool value) {
	FblGameMachine::TurnMachine(value);
	value ? TurnOnAllLight(false) : TurnOffAllLight(false);
	for (FblClawButton* button : {m_leftButton.Get(), m_rightButton.Get()})
		if (button && !value) ReleseButton(*button);
}

void FblClawGameMachine::UpdateComponent(float dt) {
	MovingClawCheck(dt);
	for (auto& light : m_lights) light.UpdateLight(dt);
}

void FblClawGameMachine::MovingClawCheck(float dt) {
	if (m_pickingProgress || Direction() == 0 || !m_leftLimit || !m_rightLimit) return;
	Vector3 at = m_claw->LocalPosition();
	float x = at.x + m_clawSpeed * dt * float(Direction());
	m_claw->SetLocalPosition({std::clamp(x, m_leftLimit->LocalPosition().x, m_rightLimit->LocalPosition().x), at.y});
}

// ---- Buttons

void FblClawGameMachine::StartPressedButton(FblClawButton& button) {
	PlaySound("button");
	if (!m_isOn || &button == m_pickButton) return;
	button.m_direction = &button == m_leftButton ? -1 : 1;
	if (!m_pickingProgress) UpdateMoveSfx(Direction() != 0);
}

void FblClawGameMachine::ReleseButton(FblClawButton& button) {
	button.m_direction = 0;
	if (m_pickingProgress) return;
	if (&button == m_pickButton && m_isOn) Start(Grab());
	else UpdateMoveSfx(Direction() != 0);
}

int FblClawGameMachine::Direction() const {
	int left = m_leftButton ? m_leftButton->m_direction : 0, right = m_rightButton ? m_rightButton->m_direction : 0;
	return left + right;
}

void FblClawGameMachine::UpdateMoveSfx(bool isMoving) {
	StopSound("machine_move", true);
	if (isMoving) PlaySound("machine_move", true);
}

// ---- A grab

Routine FblClawGameMachine::Grab() {
	FblTween& tweener = Owner()->Tweener();
	m_pickingProgress = true;
	UpdateMoveSfx(true);
	co_await tweener.Played("tw_pick");
	UpdateMoveSfx(false);
	co_await tweener.Played("tw_grab");
	Ref<FblObject> prize = PickPrize();
	UpdateMoveSfx(true);
	co_await tweener.Played("tw_return");

	UpdateMoveSfx(true);
	Vector2 from = m_claw->LocalPosition().XY();
	float seconds = std::max(std::abs(from.x) / m_clawSpeed, 0.1f);
	co_await Glide(from, {0, from.y}, seconds, [this](Vector2 at) { m_claw->SetLocalPosition(at); });
	UpdateMoveSfx(false);
	Start(DropPrize(prize));
	co_await tweener.Played("tw_release");
	m_pickingProgress = false;
	UpdateMoveSfx(Direction() != 0);
}

FblObject* FblClawGameMachine::PickPrize() {
	if (!m_pickRegion) return nullptr;
	std::vector<Ref<FblObject>> below;
	for (FblObject* prize : m_prizeList)
		if (prize && std::abs(prize->RootTransform().Pos().x - m_pickRegion->Position().x) <= m_distanceTreshold)
			below.push_back(prize);
	FblObject* prize = DrawLot(below);
	if (prize) MoveTo(*prize, *m_pickRegion);
	return prize;
}

void FblClawGameMachine::MoveTo(FblObject& prize, SceneObject& region) {
	GameController()->GetLayerController().ChangeParent(prize, region, FblLayerController::InFront);
}

Routine FblClawGameMachine::DropPrize(Ref<FblObject> prize) {
	co_await Seconds(0.1f);
	if (!prize || !m_dropRegion || !m_prizeSurface) co_return;
	std::erase_if(m_prizeList, [&](FblObject* left) { return left == prize; });
	MoveTo(*prize, *m_dropRegion);
	float half = prize->Parts().Size().y / 2;
	for (float speed = 0; prize && prize->RootTransform().LocalPos().y > half; speed += 9.8f * StepTime) {
		prize->RootTransform().SetLocalPos(prize->RootTransform().LocalPos() - Vector2{0, speed * StepTime});
		co_await NextStep();
	}
	if (!prize) co_return;
	Serve(*prize, *m_prizeSurface);
	SetLightSpeed(10);
	co_await Seconds(2.5f);
	SetLightSpeed(1);
}

// ---- Lights

void FblClawGameMachine::TurnOnAllLight(bool instant) {
	for (int i = 0; i < int(m_lights.size()); i++) m_lights[i].TurnOn(float(i) + (instant ? 0 : 0.8f));
}

void FblClawGameMachine::TurnOffAllLight(bool instant) {
	for (auto& light : m_lights) light.TurnOff(instant);
}

void FblClawGameMachine::SetLightSpeed(float speed) {
	for (auto& light : m_lights) light.m_speedMod = speed;
}

COMPONENT(FblClawButton)
COMPONENT(FblClawGameMachine)

} // namespace Kestrane::Fablion
