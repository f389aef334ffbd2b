#include "engine/classes.h"
#include "engine/interface.h"
#include "framework/scene_starter.h"

namespace Kestrane::Fablion {

// Cuts the interface off at its mask. That all of it fits, also on very wide screens, is the canvas's own work. For a
// scene whose interface has something to hide beside it.
class FblScreenController : public Component, public ISceneController {
	Ref<ClipArea> m_mainMask;

public:
	void Authored(Fields& f) override { f("m_mainMask", m_mainMask); }
	void InitSceneController(ISceneStarter&) override {
		if (m_mainMask) m_mainMask->SetEnabled(true);
	}
};

COMPONENT(FblScreenController)

} // namespace Kestrane::Fablion
