#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Counts up to the weight of all that stands on it. Large things are heavy, and so is a suitcase with much in it.
class FblLuggageScale : public FblComponentActive, public IUpdateableComponent {
	Ref<Text> m_text;
	int m_shown = 0;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_text", m_text);
	}
	void UpdateComponent(float) override {
		int weight = Weight();
		if (m_shown == weight || !m_text) return;
		m_shown += m_shown < weight ? 1 : -1;
		m_text->text = std::to_string(m_shown);
	}

private:
	int Weight() const {
		float weight = 0;
		Owner()->Parenting().TraverseChilds([&](FblObject& thing) {
			Vector2 size = thing.Parts().Size();
			weight += 4 * size.x * size.y;
		});
		return int(std::lround(weight));
	}
};

COMPONENT(FblLuggageScale)

} // namespace Kestrane::Fablion
