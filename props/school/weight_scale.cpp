#include "engine/classes.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/model/needs.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Heavier than other things, which weigh 1.
class FblWeight : public FblComponentActive {
public:
	int m_weightValue = 5;
	void Authored(Fields& f) override { f("m_weightValue", m_weightValue); }
};

// Two pans: the heavier one sinks. All counts that lies there, also what is in a basket.
class FblWeightScale : public FblComponentActive, public IHasNeeds, public IUpdateableComponent {
	Ref<SceneObject> m_leftSurface, m_rightSurface, m_hand;
	float m_balanceOffset = 0.32f;
	Vector2 m_originLeft, m_originRight;
	float m_sunk = 0;  // the left pan: from -1, up, to 1
	int m_heavier = 0; // the side where it ends: 1 is the left one
	RoutineHandle m_tilting;

public:
	void Authored(Fields& f) override {
		f("m_leftSurface", m_leftSurface), f("m_rightSurface", m_rightSurface), f("m_hand", m_hand);
		f("m_balanceOffset", m_balanceOffset);
	}
	bool HasAllItNeeds() const override { return m_leftSurface && m_rightSurface; }
	void AfterInitComponent() override {
		m_originLeft = m_leftSurface->LocalPosition().XY(), m_originRight = m_rightSurface->LocalPosition().XY();
	}
	void OnStartGame() override { Tilt(float(m_heavier = HeavierSide())); }

	void UpdateComponent(float) override {
		int heavier = HeavierSide();
		if (heavier == std::exchange(m_heavier, heavier)) return;
		Restart(m_tilting, Glide(m_sunk, float(heavier), 0.5f, [this](float sunk) { Tilt(sunk); }));
	}

private:
	static int GetWeightValue(const FblObject& thing) {
		auto* known = thing.GetFblComponent<FblWeight>();
		return known ? known->m_weightValue : 1;
	}
	static int WeightOn(const SceneObject& pan) {
		int weight = 0;
		for (auto* thing : pan.GetAllBelow<FblObject>(Search::ActiveOnly))
			if (thing->GetFblComponent<FblDraggable>() && !thing->IsInAction) // who hops weighs nothing
				weight += GetWeightValue(*thing);
		return weight;
	}
	int HeavierSide() const {
		int left = WeightOn(*m_leftSurface), right = WeightOn(*m_rightSurface);
		return (left > right) - (left < right);
	}

	void Tilt(float sunk) {
		m_sunk = sunk;
		m_leftSurface->SetLocalPosition(m_originLeft - Vector2{0, sunk * m_balanceOffset});
		m_rightSurface->SetLocalPosition(m_originRight + Vector2{0, sunk * m_balanceOffset});
		if (m_hand) m_hand->SetLocalAngle(sunk * 30);
	}
};

COMPONENT(FblWeight)
COMPONENT(FblWeightScale)

} // namespace Kestrane::Fablion
