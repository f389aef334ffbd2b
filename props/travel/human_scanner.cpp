#include "engine/classes.h"
#include "props/travel/forbidden_object.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"

namespace Kestrane::Fablion {

// A gate to walk through: it looks for forbidden things in hands, and in bags that it can see through.
class FblHumanScanner : public FblComponentActive, public ISurfaceColliderTrigger, public ISurfaceColliderRemoved {
	std::vector<SfxData> m_onScanSfx, m_acceptSfx, m_forbiddenSfx;
	bool m_blinkWhenForbiden = true; // after both results, and not only when all is well
	bool m_isScanning = false;       // somebody waits for the result

public:
	void Authored(Fields& f) override {
		f("m_onScanSfx", m_onScanSfx), f("m_acceptSfx", m_acceptSfx), f("m_forbiddenSfx", m_forbiddenSfx);
		f("m_blinkWhenForbiden", m_blinkWhenForbiden);
	}

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		m_isScanning = true;
		PlaySounds(m_onScanSfx, true);
		Owner()->Tweener().PlayTween("tw_scan", [this, person = Ref(landed.Owner())] {
			if (!m_isScanning || !person) return;
			bool isForbidden = HoldForbiddenItem(*person);
			PlaySounds(isForbidden ? m_forbiddenSfx : m_acceptSfx, true);
			ShowResult(isForbidden);
		});
	}
	void OnObjectRemoved(IGravityable*) override {
		m_isScanning = false;
		Owner()->Tweener().FastForward();
		Owner()->Tweener().PlayTween("tw_reset", [this] { Owner()->Tweener().PlayTween("tw_after_reset"); });
	}

	// Whoever stood there on leaving still does, and so does the result.
	void OnStartGame() override {
		auto inside = Owner()->Parenting().Childs();
		if (inside.empty() || !inside[0]) return;
		bool isForbidden = HoldForbiddenItem(*inside[0]);
		if (!isForbidden || m_blinkWhenForbiden)
			for (SceneObject* lamp : Owner()->Tweener().GetPartsByTweenID("tw_blink"))
				if (auto* picture = lamp ? lamp->Get<SpriteRenderer>() : nullptr) picture->color.a = 1;
		ShowResult(isForbidden);
	}

private:
	static bool HoldForbiddenItem(FblObject& object) {
		if (object.GetFblComponent<FblForbiddenObject>()) return true;
		auto* seeThrough = object.GetFblComponent<ISeeThroughObject>();
		bool isSeenThrough = seeThrough && seeThrough->CanSeeThrough();
		return std::ranges::any_of(object.Parenting().Childs(), [&](FblObject* held) {
			return held && (isSeenThrough || held->Object().IsActive()) && HoldForbiddenItem(*held);
		});
	}
	void ShowResult(bool isForbidden) {
		if (isForbidden) Owner()->Tweener().PlayTween("tw_forbidden");
		if (!isForbidden || m_blinkWhenForbiden) Owner()->Tweener().PlayTween("tw_blink");
	}
};

COMPONENT(FblHumanScanner)

} // namespace Kestrane::Fablion
