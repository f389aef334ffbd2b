/*
 * Connects components authored on scene objects with the tweens that do the work. The move,
 * rotation, scale and fade kinds only list their fields and build a tween from them, which the
 * base class keeps and drives. TweenSpriteAnim is the target of its own tween, whose running node
 * picks the sprite to show. TweenChainer collects the tweens from its object downwards and plays
 * them when it starts or is called by name.
 */
#include "tween/tween_components.h"
#include "engine/classes.h"
#include "framework/rect_ext.h"
#include "framework/scene_object_ext.h"
#include "framework/transform_ext.h"

namespace Kestrane {

// ---- The kinds

void TweenMove::Authored(Fields& f) {
	TweenComponent::Authored(f);
	f("m_moveData", m_moveData), f("m_loopData", m_loopData);
}
std::unique_ptr<ITween> TweenMove::MakeTween(SceneObject& target) const {
	return std::make_unique<CTweenMove>(m_tweenData.m_id, m_type, target, m_moveData, m_loopData);
}

void TweenRotation::Authored(Fields& f) {
	TweenComponent::Authored(f);
	f("m_rotationData", m_rotationData), f("m_loopData", m_loopData);
}
std::unique_ptr<ITween> TweenRotation::MakeTween(SceneObject& target) const {
	return std::make_unique<CTweenRotation>(m_tweenData.m_id, m_type, target, m_rotationData, m_loopData);
}

void TweenScale::Authored(Fields& f) {
	TweenComponent::Authored(f);
	f("m_scaleData", m_scaleData), f("m_loopData", m_loopData);
}
std::unique_ptr<ITween> TweenScale::MakeTween(SceneObject& target) const {
	return std::make_unique<CTweenScale>(m_tweenData.m_id, m_type, target, m_scaleData, m_loopData);
}

void TweenFade::Authored(Fields& f) {
	TweenComponent::Authored(f);
	f("m_fadeData", m_fadeData), f("m_loopData", m_loopData), f("m_shouldFlipOnStart", m_shouldFlipOnStart);
}
std::unique_ptr<ITween> TweenFade::MakeTween(SceneObject& target) const {
	return std::make_unique<CTweenFade>(m_tweenData.m_id, m_type, target, m_fadeData, m_loopData, m_shouldFlipOnStart);
}

// ---- TweenSpriteAnim

void TweenSpriteAnim::Authored(Fields& f) {
	f("m_tweenData", m_tweenData), f("m_targetType", m_targetType);
	f("m_clips", m_clips), f("m_clipPositions", m_clipPositions), f("m_loopData", m_loopData);
}

void TweenSpriteAnim::Setup() {
	if (IsPlaying()) return; // a second chainer ends nothing
	if (m_targetType == TargetType::SpriteRenderer) m_spriteRenderer = TweenObject()->Get<SpriteRenderer>();
	if (m_targetType == TargetType::Image) m_image = TweenObject()->Get<Image>();
	// Shares no ownership, so letting go of it never deletes this component. The pointer stays
	// valid because the tween is a member and goes when the component goes.
	std::shared_ptr<ITweenTarget<TweenAnimData>> self(std::shared_ptr<void>(), this); // not owned
	m_tween = std::make_unique<CTween<TweenAnimData>>(self, m_tweenData.m_id);
}

void TweenSpriteAnim::Play() {
	if (!m_tween) Setup();
	std::vector<TweenLerpData> nodes;
	// One node for each clip, for its duration only: the values from 0 to 1 are never read, as
	// SetTargetData goes by the node's index.
	for (auto& frame : m_clips) nodes.emplace_back(0.0f, 1.0f, frame.m_duration, 0.0f);
	m_tween->Play(std::move(nodes), m_loopData);
}

void TweenSpriteAnim::Replay() {
	Stop();
	Play();
}

void TweenSpriteAnim::Stop() {
	if (m_tween) m_tween->Stop();
}

void TweenSpriteAnim::FastForward() {
	if (m_tween) m_tween->FastForward();
}

TweenAnimData& TweenSpriteAnim::GetTargetData(TweenAnimData& data) {
	// One number, to match the single value of the nodes made in Play.
	data.TargetData = {0};
	return data;
}

void TweenSpriteAnim::SetTargetData(const TweenAnimData& data) {
	// A negative index turns into a huge one here and is caught by the same check.
	size_t index = data.CurIdx;
	if (index >= m_clips.size()) return;
	const SpriteAnimData& frame = m_clips[index];
	// With four clips and two positions, frames 2 and 3 stay where frame 1 was put.
	bool hasPosition = index < m_clipPositions.size();
	if (m_spriteRenderer) {
		m_spriteRenderer->sprite = frame.m_sprite;
		if (hasPosition) TransformExt::SetLocalPos(m_spriteRenderer->Object(), m_clipPositions[index]);
	}
	if (m_image) {
		m_image->sprite = frame.m_sprite;
		if (frame.m_maxSize > 0) ImageExtensions::SetMaxSize(*m_image, frame.m_maxSize);
		if (hasPosition) ImageExtensions::SetPos(*m_image, m_clipPositions[index]);
	}
}

// ---- TweenChainer

void TweenChainer::Authored(Fields& f) { f("m_tweenerType", m_tweenerType), f("m_playOnAwake", m_playOnAwake); }

// The methods below use the chainer without a check, so this has to come before them; Called alone
// may come earlier and then does nothing.
void TweenChainer::Started() {
	m_tweener = std::make_unique<CTweenChainer>(m_tweenerType);
	m_tweener->Add(Object(), true);
	Replay();
}

void TweenChainer::Step(float dt) { m_tweener->Update(dt); }

void TweenChainer::Called(const std::string& what, const std::string& with) {
	if (!m_tweener) return;
	if (what == "Play") Play(with);
	if (what == "Stop") Stop();
	if (what == "FastForward") FastForward();
	if (what == "Replay") Replay();
}

void TweenChainer::Play(const std::string& tweenId) { m_tweener->PlayExistingTween({tweenId}); }
void TweenChainer::Stop() { m_tweener->Stop(); }
void TweenChainer::FastForward() { m_tweener->FastForward(); }
void TweenChainer::Replay() {
	// PlayExistingTween passes over whatever still plays, so running tweens are brought to their
	// ends first. At the start there are none.
	FastForward();
	m_tweener->PlayExistingTween(m_playOnAwake);
}

COMPONENT(TweenMove)
COMPONENT(TweenRotation)
COMPONENT(TweenScale)
COMPONENT(TweenFade)
COMPONENT(TweenSpriteAnim)
COMPONENT(TweenChainer)

} // namespace Kestrane
