/*
 * Plays sets of tweens and reports when a set is over. CTweenChainer picks registered tweens by id
 * and hands them as a TweenChunk to its TweenPlayer, which starts them on entry and advances them
 * in UpdateContainer. A chunk in which nothing runs any more calls its callback and leaves the
 * list. Callbacks may add, stop or drop things in the midst of this, so the walks hold copies and
 * look places up again.
 */
#include "tween/tween_chainer.h"
#include "engine/log.h"
#include "framework/string_ext.h"
#include "tween/tween_components.h"
#include <ranges>

namespace Kestrane {

// Idle and endless tweens count as over here, so that nobody waits for them.
static bool WillEnd(const TweenRef& tween) { return tween && tween->IsPlaying() && !tween->IsEndless(); }

// ---- TweenChunk

// Callbacks run in the midst of a walk: whoever is stopped by them leaves an empty place.
void TweenChunk::Start() {
	for (auto& tween : m_tweens)
		if (tween) tween->Play();
}

void TweenChunk::FastForward() {
	for (auto& tween : m_tweens)
		if (tween) tween->FastForward();
}

void TweenChunk::Stop() {
	for (auto& tween : m_tweens)
		if (tween) tween->Stop();
}

void TweenChunk::Stop(const std::string& tweenId) {
	for (auto& tween : m_tweens) {
		if (!tween || !StringExt::IsEqual(tween->TweenId(), tweenId)) continue;
		tween->Stop();
		tween = {};
	}
}

bool TweenChunk::UpdateChunk(float dt) {
	bool isRunning = false;
	for (size_t i = 0; i < m_tweens.size(); i++)
		if (TweenRef tween = m_tweens[i]) isRunning |= tween->UpdateTween(dt);
	// These are only watched: updating them here too would advance them twice in one step.
	for (auto& tween : m_awaited) isRunning |= WillEnd(tween);
	if (isRunning) return true;
	// Emptied before the call, so the callback can't come a second time.
	if (auto callback = std::exchange(m_callback, {})) callback();
	return false;
}

// ---- TweenPlayer

void TweenPlayer::Add(TweenChunk chunk) {
	// Step by step or not, the tweens are told to play right here; only their updates wait for
	// their turn.
	chunk.Start();
	m_chunks->push_back(std::make_shared<TweenChunk>(std::move(chunk)));
}

// Chunks that callbacks start are advanced in the same pass.
bool TweenPlayer::UpdateContainer(float dt) {
	// The callbacks in UpdateChunk may destroy this player, so the loop works on its own hold of
	// the list and on a copy of the type, and touches no member afterwards.
	auto chunks = m_chunks;
	bool isStepByStep = m_type == TweenerType::StepByStep;
	// How many of the chunks from before this pass are still listed; newer ones lie behind them.
	// With A and B listed, A ends and its callback adds C: A is erased, old falls to 1, B runs at
	// place 0 and C gets its first step at place 1. If C ends at once, 1 >= 1 breaks the loop.
	size_t old = chunks->size();
	for (size_t i = 0; i < chunks->size();) {
		auto chunk = (*chunks)[i];
		if (chunk->UpdateChunk(dt)) {
			if (isStepByStep) break;
			i++;
			continue;
		}
		auto place = std::ranges::find(*chunks, chunk);
		if (place == chunks->end()) { // its callback has emptied the list: all that is there now is new
			i = old = 0;
			continue;
		}
		chunks->erase(place);
		if (i >= old) break; // it began and ended in this pass; one that starts its like must not do so for ever
		old--;
	}
	return !chunks->empty();
}

void TweenPlayer::Stop() {
	// The list is emptied first, so a chunk added while these are being stopped stays in the
	// player.
	for (auto& chunk : std::exchange(*m_chunks, {})) chunk->Stop();
}

void TweenPlayer::FastForward() {
	for (auto& chunk : std::exchange(*m_chunks, {})) chunk->FastForward();
}

void TweenPlayer::Remove(const std::string& tweenId) {
	// The chunks stay listed even when nothing is left in them; the next update that reaches such
	// a chunk ends it and calls its callback.
	for (auto& chunk : *m_chunks) chunk->Stop(tweenId);
}

// ---- CTweenChainer

static bool HasId(const TweenRef& tween, const std::string& id) {
	return tween && StringExt::IsEqual(tween->TweenId(), id);
}

CTweenChainer& CTweenChainer::Add(TweenRef node) {
	if (!node) return *this;
	node->Setup();
	m_tweens.push_back(std::move(node));
	return *this;
}

CTweenChainer& CTweenChainer::Add(const std::vector<TweenRef>& nodes) {
	for (auto& node : nodes) Add(node);
	return *this;
}

CTweenChainer& CTweenChainer::Add(SceneObject& obj, bool includeChildren) {
	if (!m_firstObject) m_firstObject = &obj;
	for (ITween* tween : includeChildren ? obj.GetAllBelow<ITween>() : obj.GetAll<ITween>()) Add(Ref(tween));
	return *this;
}

CTweenChainer& CTweenChainer::Add(const std::vector<Ref<SceneObject>>& objs, bool includeChildren) {
	for (auto& obj : objs)
		if (obj) Add(*obj, includeChildren);
	return *this;
}

void CTweenChainer::Remove(const TweenRef& node) {
	// Compares the objects themselves, not their ids, and takes out the first match only. Chunks
	// have lists of their own, so a tween that plays goes on.
	auto place = std::ranges::find(m_tweens, node.Get(), &TweenRef::Get);
	if (node && place != m_tweens.end()) m_tweens.erase(place);
}

bool CTweenChainer::PlayExistingTween(const std::vector<std::string>& tweenIds, OnCompleteCallback callback) {
	std::vector<TweenRef> idle;
	for (auto& id : tweenIds)
		for (auto& tween : GetExistingTweens(id))
			if (!tween->IsPlaying()) idle.push_back(tween);
	// Tweens that play already were left out above, as another chunk may be driving them.
	if (idle.empty()) return false;
	PlayOnly(std::move(idle), std::move(callback));
	return true;
}

void CTweenChainer::PlayOrGoOn(const std::string& tweenId, OnCompleteCallback callback) {
	auto tweens = GetExistingTweens(tweenId);
	if (tweens.empty()) ReportProblem("there is no tween \"" + tweenId + "\"", m_firstObject);
	// Two chunks: this one drives the idle tweens, the next one drives nothing and waits for all
	// with the id. It stands behind the first, so it sees the end in the same pass. With nothing
	// to wait for, it is over at the first update that reaches it.
	PlayExistingTween({tweenId});
	m_tweener.Add({{}, std::move(callback), std::move(tweens)}); // not now: the caller may set its busy flag after this
}

// Takes running tweens too, unlike PlayExistingTween, and adds a chunk even when there are no
// tweens, so the callback still comes.
void CTweenChainer::PlayExistingAll(OnCompleteCallback callback) { PlayOnly(m_tweens, std::move(callback)); }

void CTweenChainer::PlayAllThatEnd(OnCompleteCallback callback) {
	auto ending = m_tweens;
	std::erase_if(ending, [](auto& tween) { return tween && tween->IsEndless(); });
	PlayOnly(std::move(ending), std::move(callback));
}

void CTweenChainer::PlayOnly(std::vector<TweenRef> tweens, OnCompleteCallback callback) {
	m_tweener.Add({std::move(tweens), std::move(callback)});
}

bool CTweenChainer::IsTweenPlaying(const std::string& id) const {
	return std::ranges::any_of(m_tweens, [&](auto& tween) { return HasId(tween, id) && tween->IsPlaying(); });
}

bool CTweenChainer::WillEnd(const std::string& id) const {
	// The member hides the free function of the same name, hence the qualifier.
	return std::ranges::any_of(m_tweens, [&](auto& tween) { return HasId(tween, id) && Kestrane::WillEnd(tween); });
}

bool CTweenChainer::IsTweensPlaying(const std::vector<std::string>& ids) const {
	return std::ranges::any_of(ids, [&](auto& id) { return IsTweenPlaying(id); });
}

TweenRef CTweenChainer::GetExistingTween(const std::string& id) const {
	auto place = std::ranges::find_if(m_tweens, [&](auto& tween) { return HasId(tween, id); });
	return place == m_tweens.end() ? TweenRef() : *place;
}

std::vector<TweenRef> CTweenChainer::GetExistingTweens(const std::string& id) const {
	std::vector<TweenRef> found;
	for (auto& tween : m_tweens)
		if (HasId(tween, id)) found.push_back(tween);
	return found;
}

void CTweenChainer::AtRest(const std::function<void()>& action) const {
	// A copy, so that the action may register or remove tweens and the same ones are still put
	// back. They leave in reverse order: if A and B share an object, B, which came to rest last,
	// leaves first.
	auto tweens = m_tweens;
	for (auto& tween : tweens)
		if (tween) tween->ShowRest();
	action();
	for (auto& tween : tweens | std::views::reverse)
		if (tween) tween->LeaveRest();
}

// The class decides; a tween of none of these classes comes out as Color.
TweenAnimationType CTweenChainer::GetTweenType(const ITween* tween) {
	if (dynamic_cast<const TweenMove*>(tween)) return TweenAnimationType::Move;
	if (dynamic_cast<const TweenRotation*>(tween)) return TweenAnimationType::Rotation;
	if (dynamic_cast<const TweenScale*>(tween)) return TweenAnimationType::Scale;
	if (dynamic_cast<const TweenFade*>(tween)) return TweenAnimationType::Fade;
	if (dynamic_cast<const TweenSpriteAnim*>(tween)) return TweenAnimationType::SpriteAnim;
	return TweenAnimationType::Color;
}

std::vector<Ref<SceneObject>> CTweenChainer::GetPartsByTweenID(const std::string& tweenId) const {
	std::vector<Ref<SceneObject>> parts;
	for (auto& tween : m_tweens)
		if (tween && tween->TweenId() == tweenId) parts.push_back(tween->TweenObject());
	return parts;
}

// One entry for all tweens of the same id and type.
std::vector<CTweenInfo> CTweenChainer::Report(const std::function<bool(const ITween&)>& isWanted) const {
	std::vector<CTweenInfo> report;
	for (auto& tween : m_tweens) {
		if (!tween || !isWanted(*tween)) continue;
		auto& id = tween->TweenId();
		auto type = GetTweenType(tween);
		if (std::ranges::any_of(report, [&](auto& info) { return info.tweenId == id && info.tweenType == type; }))
			continue;
		// The parts are gathered by id alone: a move and a fade that are both called "open" give
		// two entries, and each lists both objects. Whether it plays is taken from the first tween
		// of the entry.
		report.push_back({id, type, GetPartsByTweenID(id), tween->IsPlaying()});
	}
	return report;
}

std::vector<CTweenInfo> CTweenChainer::GetAllTweenInfo() const {
	return Report([](auto&) { return true; });
}
std::vector<CTweenInfo> CTweenChainer::GetAllPlayingTweenInfo() const {
	return Report([](auto& tween) { return tween.IsPlaying(); });
}
std::vector<CTweenInfo> CTweenChainer::GetListTweenInfo(const std::string& tweenId) const {
	return Report([&](auto& tween) { return tween.TweenId() == tweenId; });
}
std::vector<CTweenInfo> CTweenChainer::GetListTweenInfo(TweenAnimationType type) const {
	return Report([&](auto& tween) { return GetTweenType(&tween) == type; });
}
std::vector<CTweenInfo> CTweenChainer::GetListTweenInfo(const SceneObject& obj) const {
	return Report([&](auto& tween) { return tween.TweenObject() == &obj; });
}

} // namespace Kestrane
