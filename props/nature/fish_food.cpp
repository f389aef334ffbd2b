#include "engine/classes.h"
#include "framework/string_ext.h"
#include "props/behaviours/tilt_in_hand.h"

namespace Kestrane::Fablion {

// Food flakes fall from it as long as it's held over deep water.
class FblFishFood : public TiltInHand {
	static constexpr const char* m_dropSpotID = "deepwaterplacecolliderpart";
	float m_dragRotation = -45, m_pourRotation = -120;
	std::vector<Ref<FblUnmoveColliderPart>> m_collidedList; // the waters it is over

	static bool IsWater(const ColliderTriggerData& contact) {
		return StringExt::ToLower(contact.place) == m_dropSpotID;
	}
	void FixAngle() override { Lean(m_dragRotation, m_pourRotation); }

	Routine Pour() {
		co_await Tilt(m_pourCtr, 1);
		if (m_pouringEffect) m_pouringEffect->Play();
	}

public:
	void Authored(Fields& f) override {
		f("m_pouringEffect", m_pouringEffect);
		f("m_dragRotation", m_dragRotation), f("m_pourRotation", m_pourRotation);
	}

	void OnDragged(const ColliderTriggerData& contact) override {
		if (!IsWater(contact)) return;
		bool isPouring = !m_collidedList.empty();
		if (std::ranges::find(m_collidedList, contact.collidedPart2, &Ref<FblUnmoveColliderPart>::Get) ==
			m_collidedList.end())
			m_collidedList.push_back(contact.collidedPart2);
		if (isPouring) return;
		m_pourCoroutine.Stop();
		PlaySounds({{"detergent_pour", true, 0, ""}});
		m_pourCoroutine = Start(Pour());
	}

	void OnExitPlace(const ColliderTriggerData& contact) override {
		if (!std::erase_if(m_collidedList, [&](auto& water) { return !water || water == contact.collidedPart2; }))
			return;
		if (!m_collidedList.empty()) return;
		m_pourCoroutine.Stop();
		StopSound("detergent_pour");
		m_pourCoroutine = Start(StopPour());
	}
};

COMPONENT(FblFishFood)

} // namespace Kestrane::Fablion
