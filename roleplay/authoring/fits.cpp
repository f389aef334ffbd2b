#include "engine/classes.h"
#include "engine/log.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// A thing goes into the places whose names begin so, with its middle onto theirs. What the shared rules say of its type
// comes after that. A second place is a "Fits 2".
//
//	"Fits": { "into": "ArmPlace" }
//	"Fits": { "into": "Stove", "m_stickMode": "BottomCenterToParent", "m_offset": [0.33, 0] }
//	"Fits": { "into": "GameSlot", "m_handleOwnStick": true }    // the machine takes it in
class Fits : public Builder {
	std::string m_into, m_event; // and what the thing and the place hear of it; empty: as of shared rules
	ComparisonType m_comparison = ComparisonType::StartsWith;
	float m_usingBottomDistance = 0;
	bool m_handleOwnStick = false;
	StickableEv m_rest{"", "", {}, 0, StickMode::ObjectCenterToParent, false};

public:
	void Authored(Fields& f) override {
		f("into", m_into), f("event", m_event), f("m_comparisonOther", m_comparison);
		f("m_usingBottomDistance", m_usingBottomDistance), f("m_handleOwnStick", m_handleOwnStick);
		m_rest.List(f);
	}
	void Build(SceneObject& object) override {
		if (m_event.empty()) m_event = ContactEvent("ColPart", m_into);
		Its<FblMoveCollider>(object).m_collisionTriggers.emplace_back(
			"ColPart", m_into, m_event, m_comparison, "", m_usingBottomDistance, false);
		if (m_handleOwnStick) return;
		m_rest.m_eventId = SubmitEvent(m_event);
		Its<FblStickable>(object).m_stickEvs.push_back(m_rest);
	}
};

BUILDER(Fits)

} // namespace Kestrane::Fablion
