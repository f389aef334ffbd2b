#include "engine/classes.h"
#include "props/behaviours/tappable.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// A cuckoo is deaf to taps while it calls: its FblTappable starts inactive, and events switch it. This lets it hear
// again when the child left in the middle of a call.
class FblCuckoo : public FblComponentActive {
	std::string m_tweenCheck; // the call
	bool m_hasSaveData = false, m_wasCalling = false;

public:
	void Authored(Fields& f) override { f("m_tweenCheck", m_tweenCheck); }
	void Saved(Fields& f) override {
		m_wasCalling = Owner()->Tweener().IsTweenPlaying(m_tweenCheck);
		f.Flag("m_tweened", m_wasCalling);
	}
	void OnLoaded() override { m_hasSaveData = true; }
	void OnStartGame() override {
		auto* tappable = Owner()->GetFblComponent<FblTappable>();
		if (tappable && (!m_hasSaveData || m_wasCalling)) tappable->SetIsActive(true);
	}
};

COMPONENT(FblCuckoo)

} // namespace Kestrane::Fablion
