#include "roleplay/characters/face.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "roleplay/characters/character.h"
#include "roleplay/scene_controller.h"

namespace Kestrane::Fablion {

static constexpr const char* MouthEatAnimation = "AnimationMouthEat";
static constexpr const char* MouthEatingAnimation = "AnimationEating";

void CharacterAnimationBehaviour::Authored(Fields& f) {
	f("m_animationBase", m_animationBase), f("m_animator", m_animator), f("m_eyeClosed", m_eyeClosed);
	f("m_testEmotion", m_testEmotion), f("m_testSleep", m_testSleep), f("m_testAwake", m_testAwake);
	f("m_testMouthEat", m_testMouthEat), f("m_testEat", m_testEat);
	f("m_testRunning", m_testRunning), f("m_testStopRunning", m_testStopRunning);
	f("m_eatSfx", m_eatSfx), f("m_drinkSfx", m_drinkSfx);
}

std::string CharacterAnimationBehaviour::AnimationOf(CharacterEmotion emotion) {
	return std::string("Animation") + NamesOf(emotion)[size_t(emotion)];
}

void CharacterAnimationBehaviour::InitAnimationBehaviour(FblCharacterView& view) {
	m_characterView = &view;
	if (!m_animationBase) m_animationBase = Object().Get<FblAnimationBase>();
	if (m_animationBase) {
		m_animationBase->InitAnimation();
		m_animationBase->SetDefaultAnim(AnimationOf(CharacterEmotion::Default));
	}
	m_isBlink = false;
	ShowClosedEyes(false);
	WaitToBlink();
}

void CharacterAnimationBehaviour::ShowClosedEyes(bool isClosed) {
	if (m_eyeClosed) m_eyeClosed->SetActive(isClosed);
}

void CharacterAnimationBehaviour::Play(const std::string& animation, float from) {
	m_momentTimer.reset();
	if (m_animationBase) m_animationBase->Play(animation, from, 0);
}

void CharacterAnimationBehaviour::UpdateAnimationBehaviour(float dt) {
	if (m_animationBase) m_animationBase->UpdateAnimation(dt);
	if (m_momentTimer && !m_momentTimer->UpdateTimer(dt)) PlayEmotion();
	if (m_passTimer && !m_passTimer->UpdateTimer(dt)) CalmDown();
	if (!m_blinkTimer || m_blinkTimer->UpdateTimer(dt)) return;
	m_isBlink = !m_isBlink;
	ShowClosedEyes(m_isBlink);
	if (m_isBlink) m_blinkTimer.emplace(0.1f);
	else WaitToBlink();
}

void CharacterAnimationBehaviour::WaitToBlink() { m_blinkTimer.emplace(RandomFloat(2, 6)); }

// ---- Feelings

// "ev_emotion_happy" for a filter "ev_emotion_"; when the event says nothing more, its sender does.
static std::string WordOf(const BaseReceiverEv& filter, const BaseSenderEv& ev) {
	if (ev.m_eventId.size() > filter.m_eventId.size()) return ev.m_eventId.substr(filter.m_eventId.size());
	return ev.m_senderId.size() > filter.m_senderId.size() ? ev.m_senderId.substr(filter.m_senderId.size()) : "";
}

// Whatever the thing lies on.
bool CharacterAnimationBehaviour::Feels(const BaseSenderEv& ev) const {
	if (!m_testEmotion.Matches(ev, m_testEmotion.m_type)) return false;
	FblObject* cause = m_characterView->Controller()->Owner()->SceneController()->GetObjectById(ev.m_senderId);
	return cause && Notices(cause->Object());
}

bool CharacterAnimationBehaviour::Notices(const SceneObject& thing) const {
	constexpr float near = 10; // half a picture
	const FblCharacter& person = *m_characterView->Controller();
	return !IsSleeping() && !person.IsInsidePanel() &&
		Distance(person.Object().Position().XY(), thing.Position().XY()) < near;
}

void CharacterAnimationBehaviour::OnEventReceive(const BaseSenderEv& ev, EventScope scope) {
	auto is = [&](const BaseReceiverEv& filter) { return !filter.m_eventId.empty() && filter.Matches(ev, scope); };
	if (Feels(ev)) ChangeEmotion(WordOf(m_testEmotion, ev)), PlayEmotion();
	if (is(m_testSleep)) SetSleep(true);
	if (is(m_testAwake)) SetSleep(false);
	if (is(m_testMouthEat)) OpenMouth();
	if (is(m_testEat)) Eat();
	if (is(m_testRunning)) Run(true);
	if (is(m_testStopRunning)) Run(false);
}

void CharacterAnimationBehaviour::ChangeEmotion(const std::string& word) {
	auto emotion = CharacterEmotion::Surprised;
	auto names = NamesOf(emotion);
	for (size_t i = 0; i < names.size(); i++)
		if (StringExt::IsEqual(word, names[i])) emotion = CharacterEmotion(i);
	ChangeEmotion(emotion);
}

void CharacterAnimationBehaviour::ChangeEmotion(CharacterEmotion emotion) {
	m_emotion = emotion;
	m_passTimer.reset();
	if (emotion == CharacterEmotion::Scared || emotion == CharacterEmotion::Surprised) m_passTimer.emplace(4.0f);
}

void CharacterAnimationBehaviour::CalmDown() {
	bool isShown = m_animator && m_animator->ClipName() == AnimationOf(m_emotion);
	ChangeEmotion(m_emotion == CharacterEmotion::Surprised ? CharacterEmotion::Happy : CharacterEmotion::Default);
	if (isShown) PlayEmotion();
}

void CharacterAnimationBehaviour::PlayEmotion() { Play(AnimationOf(m_emotion)); }

void CharacterAnimationBehaviour::ShowForAMoment(const std::string& animation, float seconds) {
	if (IsSleeping()) return;
	Play(animation);
	m_momentTimer.emplace(seconds);
}

void CharacterAnimationBehaviour::Laugh() {
	if (!IsSleeping() && m_emotion != CharacterEmotion::Default) ChangeEmotion(CharacterEmotion::Happy);
	ShowForAMoment("AnimationLaughing", 1);
}

// ---- Sleep, food and drink

bool CharacterAnimationBehaviour::IsSleeping() const { return m_animator && m_animator->GetBool("IsSleeping"); }

bool CharacterAnimationBehaviour::IsEating() const {
	return m_animator && m_animator->ClipName() == MouthEatingAnimation;
}

void CharacterAnimationBehaviour::SetSleep(bool isSleeping) {
	m_blinkTimer.reset();
	if (!isSleeping) WaitToBlink();
	if (IsEating()) {
		CloseMouth();
		m_characterView->Controller()->CharacterStopSound(m_eatSfx);
	}
	m_momentTimer.reset();
	m_isBlink = isSleeping;
	if (m_animator) m_animator->SetBool("IsSleeping", isSleeping);
	ShowClosedEyes(isSleeping);
}

void CharacterAnimationBehaviour::Run(bool isRunning) {
	if (m_animator) m_animator->SetBool("IsRunning", isRunning);
}

void CharacterAnimationBehaviour::OpenMouth() {
	if (!IsSleeping()) Play(MouthEatAnimation);
}

void CharacterAnimationBehaviour::CloseMouth() {
	if (!IsSleeping()) Play(AnimationOf(m_emotion), 1);
}

void CharacterAnimationBehaviour::Eat() {
	if (IsSleeping()) return;
	ChangeEmotion(CharacterEmotion::Happy);
	Play(MouthEatingAnimation);
	m_characterView->Controller()->CharacterStopSound(m_eatSfx);
	m_characterView->Controller()->CharacterPlaySound(m_eatSfx);
}

void CharacterAnimationBehaviour::Drink() {
	if (IsSleeping()) return;
	Play(MouthEatAnimation);
	StopDrinkSfx();
	m_characterView->Controller()->CharacterPlaySound(m_drinkSfx);
}

void CharacterAnimationBehaviour::StopDrinkSfx() { m_characterView->Controller()->CharacterStopSound(m_drinkSfx); }

// A number that begins anew with each state of the animator and runs down while that plays, for little idle movements:
// the controller's transitions ask it. The first time is shorter, or everybody in a room would fidget at once.
class AnimationCounter : public Component {
	Ref<Animator> m_animator;
	std::string m_state, m_param = "ctr";
	float m_minCounter = 2, m_maxCounter = 3;
	float m_mod = 1;

public:
	void Authored(Fields& f) override {
		f("m_animator", m_animator), f("m_param", m_param);
		f("m_minCounter", m_minCounter), f("m_maxCounter", m_maxCounter);
	}
	void SwitchedOn() override { m_mod = RandomFloat(0, 0.4f), m_state.clear(); }
	void Step(float dt) override {
		if (!m_animator) return;
		std::string state = m_animator->StateName();
		if (state == m_state) return m_animator->SetFloat(m_param, m_animator->GetFloat(m_param) - dt);
		m_state = state;
		m_animator->SetFloat(m_param, RandomFloat(m_minCounter, m_maxCounter) * std::exchange(m_mod, 1.0f));
	}
};

COMPONENT(CharacterAnimationBehaviour)
COMPONENT(AnimationCounter)

} // namespace Kestrane::Fablion
