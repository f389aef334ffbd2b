#include "engine/animator.h"
#include "engine/classes.h"
#include "engine/random.h"

namespace Tollmarrow::FablionWorld {

// Says a word now and then: one in four rounds of the idle clip.
class MinigameWordRandomIdle : public Component {
public:
	Ref<Animator> m_animator;

	void Authored(Fields& f) override { f("m_animator", m_animator); }

	void Step(float) override {
		if (!m_animator) return;
		int round = int(m_animator->Progress());
		if (std::exchange(m_round, round) < round) RandomIdle();
	}

private:
	void RandomIdle() {
		if (RandomInt(1, 5) == 3) m_animator->SetTrigger("IsTalk");
	}

	int m_round = 0;
};
COMPONENT(MinigameWordRandomIdle)

} // namespace Tollmarrow::FablionWorld
