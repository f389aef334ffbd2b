#include "engine/classes.h"
#include "engine/random.h"
#include "props/behaviours/tap_puff.h"

namespace Kestrane::Fablion {

// A surprise: nobody knows what it turns into.
class FblRandomGiftBox : public FblTapPuff {
	std::vector<std::string> m_possibleGiftPath; // templates below "Prefabs/Objects/"

public:
	void Authored(Fields& f) override { f("m_possibleGiftPath", m_possibleGiftPath); }
	void OnTap(Collider2D& pressed) override {
		if (!m_possibleGiftPath.empty()) FblTapPuff::OnTap(pressed);
	}

protected:
	std::string Next() const override {
		return m_possibleGiftPath[size_t(RandomInt(0, int(m_possibleGiftPath.size())))];
	}
};

COMPONENT(FblRandomGiftBox)

} // namespace Kestrane::Fablion
