#include "engine/classes.h"
#include "props/home/door.h"
#include "props/kitchen/food_marks.h"
#include "props/kitchen/hidden_product.h"

namespace Kestrane::Fablion {

// A fruit flies in, the door shuts, and its pie comes out.
class FblPieMachine : public MakesHiddenProduct {
	Ref<FblDoor> m_doorController;

public:
	void Authored(Fields& f) override {
		MakesHiddenProduct::Authored(f);
		f("m_doorController", m_doorController);
	}
	bool IsValidStickingObj(FblObject& fruit) override {
		return MakesHiddenProduct::IsValidStickingObj(fruit) && fruit.GetFblComponent<FblPieMaterial>();
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* material = data.mover.GetFblComponent<FblPieMaterial>();
		if (!material || !TakeIn(data, material->m_piePath)) return;
		data.mover.PuffInto.push_back(m_product->Object().name);
		if (auto* fruit = data.mover.GetFblComponent<FblFruit>()) ShowFruit(*m_product, fruit->Look());
		ShutDoor();
	}

private:
	FblSurfacePart* Exit() const override { return Counter(); }
	void ShutDoor() {
		if (!m_doorController) return;
		auto& doors = m_doorController->m_doorDatas;
		if (!doors.empty() && doors[0].m_isOpen) m_doorController->CloseDoor(0);
		m_doorController->SetBusy(true);
	}
	Routine Work() override {
		co_await Seconds(1.2f);
		PutOutWithPuff();
		co_await Seconds(0.2f);
		if (m_doorController) m_doorController->SetBusy(false);
		m_product = nullptr;
	}
};

COMPONENT(FblPieMachine)

} // namespace Kestrane::Fablion
