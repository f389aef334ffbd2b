#include "props/travel/vehicle.h"
#include "framework/string_ext.h"
#include "props/travel/pedestrian_light.h"
#include "roleplay/characters/character.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/making_room.h"

namespace Kestrane::Fablion {

void FblVehiclesMove::Authored(Fields& f) {
	f("m_maxSpeed", m_maxSpeed), f("m_reShowDelay", m_reShowDelay);
	f("m_rightBorder", m_rightBorder), f("m_leftBorder", m_leftBorder), f("m_wheel", m_wheel);
	f("m_defaultPos", m_defaultPos), f("m_isInitXUseDefaultPos", m_isInitXUseDefaultPos);
	f("m_moveRight", m_moveRight);
}

void FblVehiclesMove::InitComponent() {
	m_initX = m_isInitXUseDefaultPos ? m_defaultPos.x : Owner()->RootTransform().LocalPos().x;
}

void FblVehiclesMove::OnStartGame() {
	Owner()->RootTransform().SetLocalPos(m_defaultPos);
	Owner()->RootTransform().SetLocalScale({1, 1});
	ComesHome::OnStartGame();
}

void FblVehiclesMove::UpdateComponent(float dt) {
	if (m_isMoving && !m_isTrafficLightStop) {
		Drive(m_speed * dt);
		m_speed = std::min(m_speed + m_accel, m_maxSpeed);
	}
	KeepRidersUnmirrored();
	if (!m_reShowTimer || m_reShowTimer->UpdateTimer(dt)) return;
	m_reShowTimer.reset();
	ReShow();
}

void FblVehiclesMove::Drive(float way) {
	FblObjectTransform& root = Owner()->RootTransform();
	float side = m_moveRight ? 1.0f : -1.0f;
	if (root.LocalScale().x != side) {
		root.SetLocalScale({side, 1});
		KeepRidersUnmirrored();
		HoldAside(*Owner());
	}
	root.SetLocalX(root.LocalPos().x + side * way);
	for (SceneObject* wheel : m_wheel)
		if (wheel) wheel->SetLocalAngle(wheel->LocalAngle() - way * 50);
	PassBehindNearer();
}

void FblVehiclesMove::PassBehindNearer() {
	for (FblVehiclesMove* other : m_nearer) {
		if (!other || other->m_isMoving) continue;
		float apart = std::abs(other->Owner()->RootTransform().X() - Owner()->RootTransform().X());
		other->SetInFront(m_isMoving && apart < (other->Owner()->Parts().Size().x + Owner()->Parts().Size().x) / 2);
	}
}

void FblVehiclesMove::KeepRidersUnmirrored() {
	float side = Owner()->RootTransform().Scale().x < 0 ? -1.0f : 1.0f;
	for (FblObject* held : Owner()->Parenting().Childs())
		if (!held->IsInAction && held->GetFblComponent<FblCharacter>()) held->RootTransform().SetLocalScale({side, 1});
}

// ---- Off and on

void FblVehiclesMove::StartMove() {
	struct Engine {
		const char *word, *sound;
		bool isEndless;
	};
	static constexpr Engine engines[] = {// the first word that is in its name decides
		{"car", "car", true}, {"bus", "bus", true}, {"motorbike", "motorbike", false}, {"sled", "santa_bell", false}};

	StopEngine();
	m_reShowTimer.reset();
	SetMoving(true);
	const std::string& name = Owner()->Object().name;
	auto engine = std::ranges::find_if(engines, [&](auto& each) { return StringExt::Contains(name, each.word); });
	if (engine == std::end(engines)) return;
	if (engine->isEndless) PlaySounds({SfxData(engine->sound, -1, name)}, true);
	else PlaySound(engine->sound);
}

void FblVehiclesMove::Stop() {
	m_speed = m_initialSpeed;
	SetMoving(false);
	StopEngine();
}

void FblVehiclesMove::StopMove() {
	if (!m_isTrafficLightStop) SetMoving(false);
}

// Driving, it passes in front of what lies there; standing, it hides none of it, and whoever waited steps in front of
// it. Its place among the others may have changed on the way.
void FblVehiclesMove::SetMoving(bool isMoving) {
	if (isMoving == m_isMoving) return;
	m_isMoving = isMoving;
	SetInFront(isMoving);
	if (!isMoving) {
		PassBehindNearer();
		return StepInFrontOf(*Owner());
	}
	m_nearer.clear();
	for (auto* other : Owner()->GameController()->ObjectsRoot()->GetAllBelow<FblVehiclesMove>())
		if (other->Owner()->WorldBottomPos().y < Owner()->WorldBottomPos().y) m_nearer.push_back(other);
}

void FblVehiclesMove::SetInFront(bool isInFront) {
	Owner()->SetLayerSortingOrder(Owner()->RootTransform().GetSiblingIndex() + (isInFront ? 1000 : 0));
}

void FblVehiclesMove::StopEngine() {
	if (Sfx()) Sfx()->StopAudioByTag(Owner()->Object().name, &Owner()->Object());
}

void FblVehiclesMove::ReShowLater() {
	if (m_reShowDelay > 0) m_reShowTimer.emplace(m_reShowDelay);
	else ReShow();
}

void FblVehiclesMove::SetStopArea(FblPedestrianTrafficLight& light) { m_pedestrianTrafficLight = &light; }

// Only where its nose has just reached the crossing: who is on it already clears it.
void FblVehiclesMove::WaitAtCrossing(const FblPedestrianTrafficLight* light) {
	if (!light || !light->IsWalking() || !light->CarStop()) return;
	Bounds crossing = light->CarStop()->WorldBounds();
	float x = Owner()->RootTransform().X(), half = Owner()->Parts().Size().x / 2;
	float entered = m_moveRight ? x + half - crossing.Min().x : crossing.Max().x - (x - half);
	if (entered <= 0 || entered >= 0.5f) return;
	m_isTrafficLightStop = true;
	m_speed = m_initialSpeed;
}

} // namespace Kestrane::Fablion
