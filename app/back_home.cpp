#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/component.h"

namespace Tollmarrow::Fablion {

using namespace Kestrane::Fablion;

// Leads from a location back to the map.
class BackHome : public FblComponentActive {
public:
	BaseReceiverEv m_backHomeEv;

	void Authored(Fields& f) override { f("m_backHomeEv", m_backHomeEv); }

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (m_backHomeEv.Matches(ev, scope)) Home();
		return false;
	}

	void Home() {
		if (GameController()) GameController()->ChangeScene("Map");
	}
};
COMPONENT(BackHome)

} // namespace Tollmarrow::Fablion
