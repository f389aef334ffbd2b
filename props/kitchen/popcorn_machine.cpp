#include "engine/classes.h"
#include "props/kitchen/hidden_product.h"

namespace Kestrane::Fablion {

// Corn flies in, and what pops out lands in the bucket that stands there, or on the machine's counter.
class FblPopcornMachine : public MakesHiddenProduct {
	std::string m_resultPath; // below "Prefabs/Objects/"

public:
	void Authored(Fields& f) override {
		MakesHiddenProduct::Authored(f);
		f("m_resultPath", m_resultPath);
	}
	void OnSubmitItem(const ColliderTriggerData& data) override { TakeIn(data, m_resultPath); }

private:
	Routine Work() override {
		PlaySound("heavy_machine", true);
		co_await Owner()->Tweener().Played("tw_machineActive");
		PutOutWithPuff();
		m_product = nullptr;
		co_await Seconds(1);
		if (!m_product) StopSound("heavy_machine", true);
	}

	// The bucket that came last; without one, the counter.
	FblSurfacePart* Exit() const override {
		FblSurfacePart *counter = Counter(), *surface = counter;
		for (FblObject* held : Owner()->Parenting().Childs()) {
			bool isOnCounter = held && counter && held->RootTransform().GetParent() == &counter->Object();
			auto* inside = isOnCounter ? held->GetFblComponent<FblSurface>() : nullptr;
			for (auto& data : inside ? inside->m_unmoveCollideableData : std::vector<UnmoveCollideableData>())
				if (auto* part = dynamic_cast<FblSurfacePart*>(data.m_unmoveColliderPart.Get())) surface = part;
		}
		return surface;
	}
};

COMPONENT(FblPopcornMachine)

} // namespace Kestrane::Fablion
