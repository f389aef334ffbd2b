#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/random.h"
#include "props/home/gift_box.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

// Weighs anything and anybody: the number counts up while they stand on it, and back to 0 when one gets off.
class FblAllScaleMachine : public FblComponentActive, public ISurfaceColliderTrigger, public ISurfaceColliderRemoved {
	struct Kind {
		float m_minWeight, m_maxWeight;
	};
	static constexpr Kind m_object{20, 100}, m_adult{100, 200}, m_kid{80, 120};
	static constexpr float m_speed = 2; // full scales a second

	Ref<Text> m_text;
	float m_weightCtr = 0; // the last weight, as a part of its kind's highest
	RoutineHandle m_counting;

public:
	void Authored(Fields& f) override { f("m_text", m_text); }

	void OnStartGame() override {
		Kind kind = m_object;
		bool isEmpty = true;
		Owner()->Parenting().Loop([&](FblObject& thing) {
			if (!isEmpty || thing.GetFblComponent<FblGiftBox>()) return;
			isEmpty = false;
			kind = KindOf(&thing);
			RandomWeight(kind);
		});
		ShowWeight(m_weightCtr, kind);
	}

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override { Restart(m_counting, CountUp(KindOf(landed.Owner()))); }
	void OnObjectRemoved(IGravityable*) override { Restart(m_counting, CountDown()); }

private:
	static Kind KindOf(const FblObject* thing) {
		auto* person = thing ? thing->GetFblComponent<FblCharacter>() : nullptr;
		if (!person) return m_object;
		return StringExt::ToLower(person->m_charId).find("kid") != std::string::npos ? m_kid : m_adult;
	}
	void RandomWeight(Kind kind) { m_weightCtr = RandomFloat(kind.m_minWeight / kind.m_maxWeight, 1); }
	void ShowWeight(float weight, Kind kind) {
		int tenths = int(std::clamp(weight, 0.0f, 1.0f) * kind.m_maxWeight * 10);
		if (m_text) m_text->text = std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
	}

	Routine CountUp(Kind kind) {
		RandomWeight(kind);
		co_await Glide(0, m_weightCtr, m_weightCtr / m_speed, [=, this](float shown) { ShowWeight(shown, kind); });
	}
	Routine CountDown() { // as a thing, whoever it was
		co_await Glide(m_weightCtr, 0, m_weightCtr / m_speed, [this](float shown) { ShowWeight(shown, m_object); });
	}
};

COMPONENT(FblAllScaleMachine)

} // namespace Kestrane::Fablion
