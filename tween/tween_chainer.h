#pragma once

// Plays tweens by id. Everything that moves by tweens has a chainer somewhere that its owner updates every step.

#include "tween/tweens.h"

namespace Kestrane::inline Tween {

enum class TweenerType { Simultaneous, StepByStep }; // all sets at once, or one after the other
inline std::span<const char* const> NamesOf(TweenerType) {
	static const char* const names[] = {"Simultaneous", "StepByStep"};
	return names;
}

// Tweens that were started together, with one callback when the last of them is over.
class TweenChunk {
public:
	TweenChunk(std::vector<TweenRef> tweens, OnCompleteCallback callback, std::vector<TweenRef> awaited = {})
		: m_tweens(std::move(tweens)), m_awaited(std::move(awaited)), m_callback(std::move(callback)) {}
	void Start();
	void FastForward();
	void Stop();
	void Stop(const std::string& tweenId); // and takes them out
	bool UpdateChunk(float dt);            // false once it is over

private:
	std::vector<TweenRef> m_tweens;  // those taken out are none
	std::vector<TweenRef> m_awaited; // others drive them
	OnCompleteCallback m_callback;
};

class TweenPlayer {
public:
	explicit TweenPlayer(TweenerType type) : m_type(type) {}
	~TweenPlayer() { Clear(); }
	TweenPlayer(const TweenPlayer&) = delete;
	TweenPlayer& operator=(const TweenPlayer&) = delete;

	size_t Count() const { return m_chunks->size(); }
	void Add(TweenChunk chunk); // starts it
	bool UpdateContainer(float dt);
	void Stop();
	void FastForward();
	void Clear() { m_chunks->clear(); }
	void Remove(const std::string& tweenId);

private:
	using Chunks = std::vector<std::shared_ptr<TweenChunk>>;
	std::shared_ptr<Chunks> m_chunks = std::make_shared<Chunks>(); // outlives a player that a callback drops
	TweenerType m_type;
};

enum class TweenAnimationType { Move, Rotation, Scale, Fade, SpriteAnim, Color };

struct CTweenInfo {
	std::string tweenId;
	TweenAnimationType tweenType;
	std::vector<Ref<SceneObject>> tweenObject;
	bool tweenIsPlaying;
};

struct CTweenPart {
	std::string tweenId;
	Ref<SceneObject> tweenObject;
};

class CTweenChainer {
public:
	explicit CTweenChainer(TweenerType type = TweenerType::Simultaneous) : m_tweener(type) {}

	// Registers tweens, authored ones or those made in code. Nothing is checked for being there already.
	CTweenChainer& Add(TweenRef node);
	CTweenChainer& Add(const std::vector<TweenRef>& nodes);
	CTweenChainer& Add(SceneObject& obj, bool includeChildren); // its tween components
	CTweenChainer& Add(const std::vector<Ref<SceneObject>>& objs, bool includeChildren = false);
	void Remove(const TweenRef& node);

	// Starts the idle tweens with these ids (in any case) together. False, and no callback ever, when there are none.
	bool PlayExistingTween(const std::vector<std::string>& tweenIds, OnCompleteCallback callback = {});
	// For steps that must go on, and busy flags: the callback comes in every case. A tween that runs already is waited
	// for; one that is missing or never ends isn't.
	void PlayOrGoOn(const std::string& tweenId, OnCompleteCallback callback);
	bool WillEnd(const std::string& id) const; // it plays, and not for ever
	void PlayExistingAll(OnCompleteCallback callback = {});
	void PlayAllThatEnd(OnCompleteCallback callback); // a flag that waves for ever is left alone
	void PlayOnly(std::vector<TweenRef> tweens, OnCompleteCallback callback = {}); // registered or not

	bool Update(float dt) { return m_tweener.UpdateContainer(dt); } // true while something plays
	bool IsPlaying() const { return m_tweener.Count() > 0; }
	void Stop() { m_tweener.Stop(); }               // where they are, without callbacks
	void FastForward() { m_tweener.FastForward(); } // to their ends, without callbacks
	void Clear() { m_tweener.Clear(); }             // beware: the tweens count as playing until they are stopped
	void StopTween(const std::string& id) { m_tweener.Remove(id); } // brings its callback forward
	TweenPlayer& Player() { return m_tweener; }

	bool IsTweenPlaying(const std::string& id) const;
	bool IsTweensPlaying(const std::vector<std::string>& ids) const;
	TweenRef GetExistingTween(const std::string& id) const;
	std::vector<TweenRef> GetExistingTweens(const std::string& id) const;

	// Runs an action, such as a save, while everything that bobs, shakes or rings stands at its rest pose. Saved in
	// mid-swing it would swing around that place on the next visit, and sink with every one.
	void AtRest(const std::function<void()>& action) const;

	// For inspection; here ids are compared exactly.
	static TweenAnimationType GetTweenType(const ITween* tween);
	std::vector<Ref<SceneObject>> GetPartsByTweenID(const std::string& tweenId) const;
	std::vector<CTweenInfo> GetAllTweenInfo() const;
	std::vector<CTweenInfo> GetAllPlayingTweenInfo() const;
	std::vector<CTweenInfo> GetListTweenInfo(const std::string& tweenId) const;
	std::vector<CTweenInfo> GetListTweenInfo(TweenAnimationType type) const;
	std::vector<CTweenInfo> GetListTweenInfo(const SceneObject& obj) const;

private:
	std::vector<CTweenInfo> Report(const std::function<bool(const ITween&)>& isWanted) const;

	std::vector<TweenRef> m_tweens;
	TweenPlayer m_tweener;
	Ref<SceneObject> m_firstObject; // for messages
};

} // namespace Kestrane::inline Tween
