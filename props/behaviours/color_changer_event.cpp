#include "engine/classes.h"
#include "engine/random.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Fades a picture to the next colour, or any, when an event arrives.
class FblColorChangerEvent : public FblComponentActive {
	std::vector<BaseReceiverEv> m_eventTrigger;
	Ref<SpriteRenderer> m_spriteRenderer;
	std::vector<Color> m_possibleColor;
	float m_beforeChangeDelay = 0;
	bool m_randomOrder = true;
	int m_currentIndex = -1;
	RoutineHandle m_fade;

public:
	void Authored(Fields& f) override {
		f("m_eventTrigger", m_eventTrigger), f("m_spriteRenderer", m_spriteRenderer),
			f("m_possibleColor", m_possibleColor);
		f("m_beforeChangeDelay", m_beforeChangeDelay), f("m_randomOrder", m_randomOrder),
			f("m_currentIndex", m_currentIndex);
	}

	void OnStartGame() override {
		if (m_spriteRenderer && HasColor(m_currentIndex)) m_spriteRenderer->color = m_possibleColor[m_currentIndex];
	}

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!FirstMatch(m_eventTrigger, ev, scope)) return false;
		ChangeColor();
		return true;
	}

	void ChangeColor() {
		int count = int(m_possibleColor.size());
		if (!count || !m_spriteRenderer) return;
		m_currentIndex = m_randomOrder ? RandomInt(0, count) : (m_currentIndex + 1) % count;
		Restart(m_fade, ChangeColorProgress());
	}

	void Saved(Fields& f) override { f("m_index", m_currentIndex); }
	void OnLoaded() override {
		if (!HasColor(m_currentIndex)) m_currentIndex = -1;
	}

private:
	bool HasColor(int index) const { return index >= 0 && index < int(m_possibleColor.size()); }

	Routine ChangeColorProgress() {
		if (m_beforeChangeDelay > 0) co_await Seconds(m_beforeChangeDelay);
		if (!m_spriteRenderer) co_return;
		co_await Glide(m_spriteRenderer->color, m_possibleColor[m_currentIndex], 1, [this](Color color) {
			if (m_spriteRenderer) m_spriteRenderer->color = color;
		});
	}
};

COMPONENT(FblColorChangerEvent)

} // namespace Kestrane::Fablion
