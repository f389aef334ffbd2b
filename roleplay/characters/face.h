#pragma once

#include "framework/timer.h"
#include "roleplay/characters/animation_base.h"
#include "roleplay/characters/character_data.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/events.h"

namespace Kestrane::Fablion {

class FblCharacterView;

// The face: shows what somebody feels, blinks, opens the mouth for food and drink, chews, sleeps.
class CharacterAnimationBehaviour : public Component {
public:
	void Authored(Fields& f) override;
	void InitAnimationBehaviour(FblCharacterView& view);
	void UpdateAnimationBehaviour(float dt);
	void OnEventReceive(const BaseSenderEv& ev, EventScope scope);

	void ChangeEmotion(CharacterEmotion emotion); // a fright and a surprise pass by themselves
	void ChangeEmotion(const std::string& word);  // in any case; an unknown one surprises
	CharacterEmotion Emotion() const { return m_emotion; }
	void PlayEmotion();
	void ShowForAMoment(const std::string& animation, float seconds); // and then again what they feel
	void Laugh();                                                     // then whoever was cross, sad or afraid is happy
	static std::string AnimationOf(CharacterEmotion emotion);
	bool Notices(const SceneObject& thing) const; // awake and near enough to be moved by what happens there

	bool IsSleeping() const;
	bool IsEating() const;
	void SetSleep(bool isSleeping);
	void Run(bool isRunning);
	void OpenMouth();
	void CloseMouth();
	void Eat();
	void OnDoneEat() { CloseMouth(); }
	void Drink();
	void StopDrinkSfx();

	Ref<FblAnimationBase> m_animationBase;
	Ref<Animator> m_animator;
	Ref<SceneObject> m_eyeClosed;
	// What the face answers; the feeling's name follows the first one's id.
	BaseReceiverEv m_testEmotion, m_testSleep, m_testAwake, m_testMouthEat, m_testEat, m_testRunning, m_testStopRunning;

private:
	void ShowClosedEyes(bool isClosed);
	void Play(const std::string& animation, float from = 0);
	void CalmDown();
	void WaitToBlink();
	bool Feels(const BaseSenderEv& ev) const;

	CharacterEmotion m_emotion = CharacterEmotion::Default;
	SfxData m_eatSfx{Constants::DefaultEatSound, ""}, m_drinkSfx{Constants::DefaultDrinkSound, ""};
	bool m_isBlink = false;
	std::optional<Timer> m_blinkTimer; // none while asleep
	std::optional<Timer> m_momentTimer;
	std::optional<Timer> m_passTimer; // of a fright or a surprise
	Ref<FblCharacterView> m_characterView;
};

} // namespace Kestrane::Fablion
