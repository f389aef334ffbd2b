#include "engine/classes.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/gravityable.h"
#include "roleplay/model/particle_pool.h"

namespace Kestrane::Fablion {

// After each whole scan, its scanner lets a picture out, until there are none left.
class FblXrayPrinter : public FblComponentActive {
	Ref<SceneObject> m_pictures; // they wait below it
	std::vector<Ref<FblObject>> m_stock;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_pictures", m_pictures);
	}
	void OnStartGame() override { m_stock = HeldIn(m_pictures, *Owner()); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		FblComponentActive::OnReceiveEvent(ev, scope);
		FblObject* picture = scope == EventScope::Internal && ev.m_eventId == "ev_scanned" ? DrawLot(m_stock) : nullptr;
		if (!picture) return false;
		PlaySound("printer");
		PuffAt(*picture);
		LetGo(*picture);
		return true;
	}
};

COMPONENT(FblXrayPrinter)

} // namespace Kestrane::Fablion
