#include "roleplay/characters/running.h"
#include "roleplay/characters/character.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

static constexpr const char *TwRun = "tw_run", *TwStopRun = "tw_stoprun";
static constexpr const char *TwLeftArm = "tw_handleftwithouthold", *TwRightArm = "tw_handrightwithouthold";
static constexpr float RunningSpeed = 0.08f, StopSpeed = 0.1f; // seconds of a step

// How far each part goes up and down, or turns to and fro, in one step. The right leg goes against the left one.
struct RunningPart {
	const char* path; // below the figure's parts
	const char* tween;
	float up, turn;
};
static const RunningPart RunningParts[] = {
	{"Head", TwRun, -0.03f, 0},
	{"Head/HairBack1", TwRun, 0, -3},
	{"Head/HairFront", TwRun, 0, 1},
	{"Body", TwRun, -0.02f, 0},
	{"Body/Skirt", TwRun, 0, -2},
	{"ArmLeftGroup", TwLeftArm, 0, -16},
	{"ArmRightGroup", TwRightArm, 0, -16},
	{"LegLeft", TwRun, -0.13f, 0},
	{"LegRight", TwRun, 0.13f, 0},
};

FblCharacterRun::FblCharacterRun(FblCharacter& character) : m_character(character) {
	FblTween& tweener = character.Owner()->Tweener();
	SceneObject* body = character.Owner()->Parts().Trans();
	if (!body) return;
	constexpr float step = RunningSpeed;
	for (auto& [path, tween, up, turn] : RunningParts) {
		SceneObject* part = body->Find(path);
		if (!part) continue;
		Vector2 at = part->LocalPosition().XY();
		float angle = part->LocalAngle();
		if (up != 0) {
			std::vector<MoveData> bob{{{at.x, at.y + up}, step}, {{at.x, at.y - up}, 2 * step}, {at, step}};
			tweener.AddTween(CTweenMove(tween, TargetType::Transform, *part, bob, -1));
			tweener.AddTween(CTweenMove(TwStopRun, TargetType::Transform, *part, {{at, StopSpeed}}));
		}
		if (turn != 0) {
			std::vector<RotationData> swing{{angle + turn, step}, {angle - turn, 2 * step}, {angle, step}};
			tweener.AddTween(CTweenRotation(tween, TargetType::Transform, *part, swing, -1));
			if (tween == TwRun)
				tweener.AddTween(CTweenRotation(TwStopRun, TargetType::Transform, *part, {{angle, StopSpeed}}));
		}
	}
}

void FblCharacterRun::StartRunning(bool isLeftHold, bool isRightHold) {
	std::vector<std::string> tweens{TwRun};
	if (!isLeftHold) tweens.push_back(TwLeftArm);
	if (!isRightHold) tweens.push_back(TwRightArm);
	m_character.Owner()->Tweener().PlayExistingTween(tweens);
	if (auto* face = m_character.View()->m_animationBehaviour.Get()) face->Run(true);
}

void FblCharacterRun::StopRunning() {
	FblTween& tweener = m_character.Owner()->Tweener();
	for (const char* id : {TwRun, TwLeftArm, TwRightArm}) tweener.StopTween(id);
	tweener.PlayTween(TwStopRun);
	if (auto* face = m_character.View()->m_animationBehaviour.Get()) face->Run(false);
}

} // namespace Kestrane::Fablion
