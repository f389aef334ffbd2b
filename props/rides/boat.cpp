#include "engine/classes.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Lies at its mooring again on each visit, and rocks.
class FblBoat : public FblComponentActive {
	Vector2 m_initialPosition;
	std::string m_tweenStart;

public:
	void Authored(Fields& f) override { f("m_initialPosition", m_initialPosition), f("m_tweenStart", m_tweenStart); }
	void OnStartGame() override {
		Owner()->RootTransform().SetLocalPos(m_initialPosition);
		if (!m_tweenStart.empty()) Owner()->Tweener().PlayTween(m_tweenStart);
	}
};

COMPONENT(FblBoat)

} // namespace Kestrane::Fablion
