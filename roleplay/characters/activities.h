#pragma once

// What people do with their bodies: sit, sleep, do yoga, run, float.

#include "engine/collide.h"
#include "roleplay/characters/character_data.h"
#include "roleplay/characters/running.h"

namespace Kestrane::Fablion {

class FblCharacter;

// Parts of the body, held at fixed angles. Given back, they swing again.
class BodyPose {
public:
	struct Part {
		const char* m_path; // below the figure's parts
		float m_angle;      // degrees
		float m_length = 1; // foreshortened, for a leg that points at the viewer
	};
	BodyPose(FblCharacter& character, std::initializer_list<Part> parts);
	void Take();
	void GiveBack();

private:
	struct Held {
		Ref<SceneObject> m_part;
		float m_angle, m_length, m_restAngle;
	};
	FblCharacter& m_character;
	std::vector<Held> m_parts;
};

class FblCharacterGameController {
public:
	explicit FblCharacterGameController(FblCharacter& character);

	void SitPose() { Begin(CharacterActivity::Sit, &m_sit); }
	void SitToStandPose() { End(CharacterActivity::Sit); }
	void CheckSitToStandPose(const std::vector<Ref<Collider2D>>& subPartColList); // stands up unless one is a chair's
	void SleepHorinzontalPose(bool isLeft) { Begin(CharacterActivity::Sleep, isLeft ? &m_sleepLeft : &m_sleepRight); }
	void SleepVerticalPose() { Begin(CharacterActivity::Sleep, &m_sleepUpright); }
	void SleepToStandPose() { End(CharacterActivity::Sleep); }
	void YogaSitPose() { Begin(CharacterActivity::Yoga, &m_yogaSit); }
	void YogaStandPose() { Begin(CharacterActivity::Yoga, &m_yogaStand); }
	void YogaToStandPose() { End(CharacterActivity::Yoga); }
	void RunAnim();
	void RunToStandPose() { End(CharacterActivity::Run); }
	void FloatingOuterSpace();
	void FloatingOuterSpaceToStandPose() { End(CharacterActivity::FloatingSpace); }
	void StandUp() { End(m_activity); }

	void SetHoldItem(bool isHold, const std::string& placeName); // the arm takes its pose at once, or drops it
	bool IsLeftHold() const { return m_isLeftHold; }
	bool IsRightHold() const { return m_isRightHold; }
	CharacterActivity Activity() const { return m_activity; }

private:
	void Begin(CharacterActivity activity, BodyPose* pose);
	void End(CharacterActivity activity);
	void HoldArms();

	FblCharacter& m_character;
	CharacterActivity m_activity = CharacterActivity::Nothing;
	bool m_isLeftHold = false, m_isRightHold = false;
	BodyPose m_sit, m_sleepLeft, m_sleepRight, m_sleepUpright, m_yogaStand, m_yogaSit, m_run, m_float;
	BodyPose m_holdLeft, m_holdRight;
	BodyPose* m_pose = nullptr; // the one taken now
	FblCharacterRun m_running;
};

} // namespace Kestrane::Fablion
