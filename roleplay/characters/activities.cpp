#include "roleplay/characters/activities.h"
#include "roleplay/characters/character.h"
#include "roleplay/model/constants.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

// ---- BodyPose

BodyPose::BodyPose(FblCharacter& character, std::initializer_list<Part> parts) : m_character(character) {
	SceneObject* body = character.Owner()->Parts().Trans();
	for (auto& [path, angle, length] : parts)
		if (SceneObject* part = body ? body->Find(path) : nullptr)
			m_parts.push_back({part, angle, length, part->LocalAngle()});
}

void BodyPose::Take() {
	FblObjectMotion& motion = m_character.Owner()->Motion();
	for (auto& held : m_parts) {
		motion.SetEnableMotionPart(*held.m_part, false);
		motion.SetPartLocked(*held.m_part, true);
		held.m_part->SetLocalAngle(held.m_angle);
		held.m_part->SetLocalScale({1, held.m_length, 1});
	}
}

void BodyPose::GiveBack() {
	FblObjectMotion& motion = m_character.Owner()->Motion();
	for (auto& held : m_parts) {
		held.m_part->SetLocalAngle(held.m_restAngle);
		held.m_part->SetLocalScale({1, 1, 1});
		motion.SetPartLocked(*held.m_part, false);
		motion.OverrideMotionPart(*held.m_part); // or it swings back to the pose in which they were picked up
		motion.SetEnableMotionPart(*held.m_part, true);
	}
}

// ---- FblCharacterGameController

FblCharacterGameController::FblCharacterGameController(FblCharacter& character)
	: m_character(character),
	  // The thighs point at the viewer.
	  m_sit(character,
		  {{"LegLeft", -25, 0.7f}, {"LegLeft/FootLeft", 30, 1.35f}, {"LegRight", 25, 0.7f},
			  {"LegRight/FootRight", -30, 1.35f}}),
	  // Under a blanket nothing sticks out, not even a teddy: the hands lie on the belly, and what they hold
	  // lies along, with its wider side up.
	  m_sleepLeft(character,
		  {{"Body", 0}, {"ArmRightGroup", -25}, {"ArmLeftGroup", 25}, {"ArmRightGroup/HandRight", -40},
			  {"ArmLeftGroup/HandLeft", 40}, {"ArmRightGroup/HandRight/HandRightCollider", 65},
			  {"ArmLeftGroup/HandLeft/HandLeftCollider", 115}, {"LegRight", 2}, {"LegLeft", 8},
			  {"LegRight/FootRight", 0}, {"LegLeft/FootLeft", 0}}),
	  m_sleepRight(character,
		  {{"Body", 0}, {"ArmRightGroup", -25}, {"ArmLeftGroup", 25}, {"ArmRightGroup/HandRight", -40},
			  {"ArmLeftGroup/HandLeft", 40}, {"ArmRightGroup/HandRight/HandRightCollider", -115},
			  {"ArmLeftGroup/HandLeft/HandLeftCollider", -65}, {"LegRight", -8}, {"LegLeft", -2},
			  {"LegRight/FootRight", 0}, {"LegLeft/FootLeft", 0}}),
	  m_sleepUpright(
		  character, {{"Body", 0}, {"ArmRightGroup", 0}, {"ArmLeftGroup", 0}, {"LegRight", 0}, {"LegLeft", 0}}),
	  m_yogaStand(character,
		  {{"LegRight", 80}, {"LegRight/FootRight", -140}, {"LegLeft", -3}, {"LegLeft/FootLeft", 0},
			  {"ArmRightGroup", 90}, {"ArmLeftGroup", -90}}),
	  m_yogaSit(character, // cross-legged
		  {{"LegRight", -72, 1.1f}, {"LegRight/FootRight", -85}, {"LegLeft", 72, 1.1f}, {"LegLeft/FootLeft", 85}}),
	  m_run(character, {{"ArmLeftGroup", 0}, {"ArmRightGroup", 0}, {"LegLeft", 0}, {"LegRight", 0}}),
	  m_float(character, {{"LegRight", 30}, {"LegLeft", -30}}),
	  m_holdLeft(character,
		  {{"ArmLeftGroup", -53}, {"ArmLeftGroup/HandLeft", -80}, {"ArmLeftGroup/HandLeft/HandLeftCollider", 133}}),
	  m_holdRight(character,
		  {{"ArmRightGroup", 53}, {"ArmRightGroup/HandRight", 80},
			  {"ArmRightGroup/HandRight/HandRightCollider", -133}}),
	  m_running(character) {
	FblTween& tweener = character.Owner()->Tweener();
	SceneObject* body = character.Owner()->Parts().Trans();
	for (auto& [leg, near, far] : {std::tuple{"LegRight", 10.0f, 30.0f}, std::tuple{"LegLeft", -10.0f, -30.0f}})
		if (SceneObject* part = body ? body->FindChild(leg) : nullptr)
			tweener.AddTween(CTweenRotation("tw_floating_space", TargetType::Transform, *part,
				{{near, 1, Easing::InOutQuad}, {far, 1, Easing::InOutQuad}}, -1));
}

void FblCharacterGameController::Begin(CharacterActivity activity, BodyPose* pose) {
	StandUp();
	m_activity = activity;
	m_pose = pose;
	m_pose->Take();
	HoldArms();
	if (activity == CharacterActivity::Sleep || activity == CharacterActivity::Yoga)
		BlockPlaces(*m_character.Owner(), m_character, true);
	if (activity != CharacterActivity::Sleep) return;
	m_character.Say("yawn");
	m_character.View()->SetSleep(true);
}

void FblCharacterGameController::End(CharacterActivity activity) {
	if (m_activity == CharacterActivity::Nothing || m_activity != activity) return;
	m_activity = CharacterActivity::Nothing;
	if (activity == CharacterActivity::Run) m_running.StopRunning();
	if (activity == CharacterActivity::FloatingSpace) m_character.Owner()->Tweener().StopTween("tw_floating_space");
	std::exchange(m_pose, nullptr)->GiveBack();
	HoldArms();
	if (activity == CharacterActivity::Sleep || activity == CharacterActivity::Yoga)
		BlockPlaces(*m_character.Owner(), m_character, false);
	if (activity == CharacterActivity::Run) m_character.ToggleCharacterDisabler(true, m_character);
	if (activity == CharacterActivity::Sleep) m_character.View()->SetSleep(false);
}

void FblCharacterGameController::CheckSitToStandPose(const std::vector<Ref<Collider2D>>& subPartColList) {
	auto isChair = [](Collider2D* collider) { return collider && IsSeat(collider->Object().name); };
	if (std::ranges::none_of(subPartColList, isChair)) SitToStandPose();
}

void FblCharacterGameController::RunAnim() {
	Begin(CharacterActivity::Run, &m_run);
	m_character.ToggleCharacterDisabler(false, m_character);
	m_running.StartRunning(m_isLeftHold, m_isRightHold);
}

void FblCharacterGameController::FloatingOuterSpace() {
	Begin(CharacterActivity::FloatingSpace, &m_float);
	m_character.Owner()->Tweener().PlayTween("tw_floating_space");
}

// ---- Hands

void FblCharacterGameController::SetHoldItem(bool isHold, const std::string& placeName) {
	bool isLeft = placeName == Constants::ColliderLeftHandName;
	if (!isLeft && placeName != Constants::ColliderRightHandName) return;
	bool& holds = isLeft ? m_isLeftHold : m_isRightHold;
	if (holds == isHold) return;
	holds = isHold;
	if (!isHold) (isLeft ? m_holdLeft : m_holdRight).GiveBack();
	if (!isHold && m_pose) m_pose->Take();
	HoldArms();
}

void FblCharacterGameController::HoldArms() {
	if (m_pose == &m_sleepLeft || m_pose == &m_sleepRight) return;
	if (m_isLeftHold) m_holdLeft.Take();
	if (m_isRightHold) m_holdRight.Take();
}

} // namespace Kestrane::Fablion
