#include "engine/classes.h"
#include "props/behaviours/auto_tween.h"
#include "props/behaviours/spawner_pool.h"
#include "props/constants.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// The capsule machine: a coin makes it ready, its handle shakes out a toy.
class FblGachaMachine : public FblComponentActive,
						public IPlaceColliderTrigger,
						public IUserInputTap,
						public IObjStickIntoPlaceColChecker {
	std::string m_tweenIndicatorOn = "tw_on", m_tweenIndicatorOff = "tw_off";
	std::string m_tweenTapSwitch = "tw_tap", m_tweenTapNormalize = "tw_normalize";
	Ref<FblTapArea> m_tapArea; // the handle
	Ref<FblAutoTween> m_tweenShake;
	SpawnerPool m_toys;
	Ref<FblSurfacePart> m_spawnPlace;
	SfxData m_coinSound, m_indicatorSound;
	bool m_isReady = false; // paid, until the toy is out: whoever leaves before that shakes again tomorrow
	bool m_isShaking = false;

public:
	void Authored(Fields& f) override {
		f("m_tweenIndicatorOn", m_tweenIndicatorOn), f("m_tweenIndicatorOff", m_tweenIndicatorOff);
		f("m_tweenTapSwitch", m_tweenTapSwitch), f("m_tweenTapNormalize", m_tweenTapNormalize);
		f("m_tapArea", m_tapArea), f("m_tweenShake", m_tweenShake), f("m_poolObject", m_toys.m_gameObjectPool);
		f("m_spawnPlace", m_spawnPlace), f("m_coinSound", m_coinSound), f("m_indicatorSound", m_indicatorSound);
	}
	void Saved(Fields& f) override { f.Flag("m_isReady", m_isReady); }
	void InitComponent() override {
		if (m_tweenShake) m_tweenShake->InitAutoTween(*Owner());
	}
	void OnStartGame() override {
		m_toys.Initialize();
		Owner()->Tweener().ShowEnd(m_isReady ? m_tweenIndicatorOn : m_tweenIndicatorOff);
	}

	bool IsValidStickingObj(FblObject&) override { return !m_isReady; }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* slot = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
		bool isCoin = StringExt::Contains(data.mover.Object().name, "coin");
		if (!isCoin || !slot || data.place != Constants::ColliderGachaCoin) return;
		m_isReady = true;
		Owner()->Tweener().PlayTween(m_tweenIndicatorOn);
		PlaySounds({m_coinSound});
		PlaySounds({m_indicatorSound}, true);
		GameController()->GetDestructionController().StickAndDestroy(*data.collidedPart1, *slot, {});
	}

	void OnTap(Collider2D& pressed) override {
		if (!m_isReady || m_isShaking || !IsOf(pressed, m_tapArea) || !m_spawnPlace) return;
		Ref<FblObject> toy = m_toys.TakeAny();
		if (!toy) return;
		m_isShaking = true;
		Owner()->Tweener().StopTween(m_tweenIndicatorOn);
		Owner()->Tweener().PlayTween(m_tweenIndicatorOff);
		Owner()->Tweener().PlayTween(m_tweenTapSwitch);
		Owner()->Tweener().PlayOrGoOn(m_tweenShake ? m_tweenShake->GetAutoTweenID() : "", [this, toy] {
			m_isReady = m_isShaking = false;
			Owner()->Tweener().PlayTween(m_tweenTapNormalize);
			if (toy) Serve(*toy, *m_spawnPlace);
		});
	}
};

COMPONENT(FblGachaMachine)

} // namespace Kestrane::Fablion
