#include "engine/classes.h"
#include "engine/draw.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// A cash dispenser, like the market's pig: it blinks, and pays out one piece of money at each tap, until none is left.
class FblTapAtm : public FblComponentActive, public IUserInputTap {
	SpawnerPool m_money;
	Ref<SpriteRenderer> m_indicator;
	Ref<FblSurfacePart> m_atmSurface;
	bool m_isBlinking = false;

public:
	void Authored(Fields& f) override {
		f("m_moneyPlace", m_money.m_gameObjectPool), f("m_indicator", m_indicator), f("m_atmSurface", m_atmSurface);
	}
	void OnStartGame() override { m_money.Initialize(); }

	void OnTap(Collider2D&) override {
		if (!IsActive() || m_isBlinking || !m_money.HasMore()) return;
		m_isBlinking = true;
		PlaySounds({SfxData("atm", ""), SfxData("atm", false, 0.2f, "")}, true);
		Start(PayOut());
	}

private:
	Routine PayOut() {
		for (int i = 0; i < 3; i++) {
			co_await Seconds(0.05f);
			SetLight(0.5f);
			co_await Seconds(0.05f);
			SetLight(0);
		}
		m_isBlinking = false;
		m_money.ServeNext(m_atmSurface);
	}
	void SetLight(float alpha) {
		if (m_indicator) m_indicator->color.a = alpha;
	}
};

COMPONENT(FblTapAtm)

} // namespace Kestrane::Fablion
