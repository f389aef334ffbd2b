#include "engine/classes.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

// Turns for ever; its cabins stay upright.
class FblFerrisWheel : public FblComponentActive, public IUpdateableComponent {
	std::vector<Ref<SceneObject>> m_spinningObjects;
	std::vector<Ref<SceneObject>> m_unspinnableContent; // hold the cabins
	std::vector<Ref<SceneObject>> m_unspinnableObjects; // the cabins
	float m_rpm = 10;

public:
	void Authored(Fields& f) override {
		f("m_spinningObjects", m_spinningObjects), f("m_unspinnableContent", m_unspinnableContent), f("m_rpm", m_rpm);
	}
	void InitComponent() override {
		for (SceneObject* holder : m_unspinnableContent)
			if (holder) std::ranges::copy(holder->Children(), std::back_inserter(m_unspinnableObjects));
	}
	void UpdateComponent(float dt) override {
		for (SceneObject* wheel : m_spinningObjects)
			if (wheel) wheel->SetLocalAngle(wheel->LocalAngle() + dt * 360 * m_rpm / 60);
		for (SceneObject* cabin : m_unspinnableObjects)
			if (cabin) cabin->SetAngle(0);
	}
};

COMPONENT(FblFerrisWheel)

} // namespace Kestrane::Fablion
