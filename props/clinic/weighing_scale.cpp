#include "engine/classes.h"
#include "engine/clock.h"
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
	RoutineHandle m_scaleCoroutine;

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_text", m_text);
	}

	void OnStartGame() override {
		Kind kind = m_object;
		bool isEmpty = true;
		Owner()->Parenting().Loop([&](FblObject& thing) {
			if (!isEmpty || thing.GetFblComponent<FblGiftBox>()) return;
			isEmpty = false;
			kind = KindOf(&thing);
			DrawWeight(kind);
		});
		ShowWeight(m_weightCtr, kind);
	}

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		m_scaleCoroutine.Stop();
		m_scaleCoroutine = Start(CountUp(KindOf(landed.Owner())));
	}
	void OnObjectRemoved(IGravityable*) override {
		m_scaleCoroutine.Stop();
		m_scaleCoroutine = Start(CountDown());
	}

private:
	static Kind KindOf(const FblObject* thing) {
		auto* person = thing ? thing->GetFblComponent<FblCharacter>() : nullptr;
		if (!person) return m_object;
		return StringExt::ToLower(person->m_charId).find("kid") != std::string::npos ? m_kid : m_adult;
	}
	void DrawWeight(Kind kind) { m_weightCtr = RandomFloat(kind.m_minWeight / kind.m_maxWeight, 1); }
	void ShowWeight(float weight, Kind kind) {
		int tenths = int(std::clamp(weight, 0.0f, 1.0f) * kind.m_maxWeight * 10);
		if (m_text) m_text->text = std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
	}

	Routine CountUp(Kind kind) {
		DrawWeight(kind);
		for (float shown = 0; shown < m_weightCtr;) {
			shown = std::min(shown + m_speed * StepTime, m_weightCtr);
			ShowWeight(shown, kind);
			co_await NextStep();
		}
	}
	Routine CountDown() { // as a thing, whoever it was
		for (float shown = m_weightCtr; shown > 0;) {
			shown = std::max(shown - m_speed * StepTime, 0.0f);
			ShowWeight(shown, m_object);
			co_await NextStep();
		}
	}
};

COMPONENT(FblAllScaleMachine)

} // namespace Kestrane::Fablion
