#include "engine/classes.h"
#include "roleplay/model/object.h"
#include "roleplay/places/destruction.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

// Remembers where its object stood, so that it could come back after being destroyed. Nothing
// does so yet.
class FblRespawnable : public FblComponentBase, public IRespawnable {
	float m_respawnTime = 0;
	bool m_hasRespawnPos = false;
	Vector2 m_respawnPos;
	bool m_hasRespawnTween = false;
	std::string m_respawnTweenId;

	Vector2 m_originPos;
	float m_originRotation = 0;
	Ref<SceneObject> m_originTrasformParent;
	Ref<FblObject> m_originParent;
	TweenRef m_tween;
	bool m_hasRespawned = false;

public:
	void Authored(Fields& f) override {
		f("m_respawnTime", m_respawnTime), f("m_hasRespawnPos", m_hasRespawnPos), f("m_respawnPos", m_respawnPos);
		f("m_hasRespawnTween", m_hasRespawnTween), f("m_respawnTweenId", m_respawnTweenId);
	}

	void InitComponent() override { CacheInitialState(); }

	void CacheInitialState() {
		m_originPos = Owner()->RootTransform().Pos();
		m_originRotation = Owner()->RootTransform().LocalRotation();
		m_originTrasformParent = Owner()->RootTransform().GetParent();
		m_originParent = Owner()->Parenting().Parent();
	}

	bool HasRespawned() const override { return m_hasRespawned; }
	void SetHasRespawned(bool flag) override { m_hasRespawned = flag; }
	bool Respawn(float dt) override {
		if (!m_tween) return false;
		if (m_tween->UpdateTween(dt)) return true;
		m_tween = nullptr;
		return false;
	}
};

COMPONENT(FblRespawnable)

} // namespace Kestrane::Fablion
