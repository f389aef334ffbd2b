#include "engine/classes.h"
#include "props/behaviours/auto_tween.h"
#include "roleplay/hand/user_input.h"

namespace Kestrane::Fablion {

// Rings when it's tapped, once at a time.
class FblTapPhone : public FblComponentActive, public IUserInputTap {
	Ref<FblAutoTween> m_phoneRing;

public:
	void Authored(Fields& f) override { f("m_phoneRing", m_phoneRing); }
	void InitComponent() override {
		if (m_phoneRing) m_phoneRing->InitAutoTween(*Owner());
	}
	void OnTap(Collider2D&) override {
		if (!IsActive() || (m_phoneRing && m_phoneRing->IsPlaying())) return;
		PlaySound("phone", true);
		if (m_phoneRing) m_phoneRing->PlayAutoTween();
	}
};

COMPONENT(FblTapPhone)

} // namespace Kestrane::Fablion
