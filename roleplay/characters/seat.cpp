#include "engine/classes.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

// What it's like to sit down there, when that is more than sitting:
//
//	"FblSeat": { "m_sound": "enter_car" }
class FblSeat : public FblComponentBase, public IRide {
	std::string m_sound;
	bool m_takesHands = false;

public:
	void Authored(Fields& f) override { f("m_sound", m_sound), f("m_takesHands", m_takesHands); }
	std::string BoardingSound() const override { return m_sound; }
	bool TakesHands() const override { return m_takesHands; }
};

COMPONENT(FblSeat)

} // namespace Kestrane::Fablion
