#include "engine/classes.h"
#include "engine/random.h"
#include "props/behaviours/surface_triggers.h"
#include "props/behaviours/tap_switch.h"
#include "props/nature/soil.h"

namespace Kestrane::Fablion {

// Waters the beds and pots below the shower on its object for as long as that runs.
class FblWaterShower : public FblComponentActive, public IUpdateableComponent {
	static constexpr float m_minGrowDelay = 0.8f, m_maxGrowDelay = 1.2f;
	std::vector<Ref<FblSoil>> m_staticSoils; // always below it
	std::vector<Ref<FblSurfaceTriggerSender>> m_surfaceTriggers;
	Ref<FblTapSwitch> m_shower;
	std::vector<Ref<FblSoil>> m_delayedSoil; // will be watered in a moment
	bool m_lastOn = false;

public:
	void Authored(Fields& f) override { f("m_staticSoils", m_staticSoils), f("m_surfaceTriggers", m_surfaceTriggers); }
	void InitComponent() override { m_shower = Owner()->GetFblComponent<FblTapSwitch>(); }

	// It ran while nobody was there: all has grown.
	void OnStartGame() override {
		m_lastOn = m_shower && m_shower->IsOn();
		if (m_lastOn) WaterAll(true);
	}

	void UpdateComponent(float) override {
		bool isOn = m_shower && m_shower->IsOn();
		if (m_lastOn && !isOn) {
			StopRoutines();
			m_delayedSoil.clear();
		}
		m_lastOn = isOn;
		if (isOn) WaterAll(false);
	}

private:
	// What stands there now, whoever put it there.
	std::vector<Ref<FblSoil>> AffectedSoils() const {
		auto soils = m_staticSoils;
		for (FblSurfaceTriggerSender* surface : m_surfaceTriggers)
			if (surface)
				surface->Owner()->Parenting().TraverseChilds([&](FblObject& object) {
					for (FblSoil* soil : object.Object().GetAllBelow<FblSoil>())
						if (std::ranges::find(soils, soil, &Ref<FblSoil>::Get) == soils.end()) soils.push_back(soil);
				});
		return soils;
	}

	static bool Has(const std::vector<Ref<FblSoil>>& soils, const FblSoil* soil) {
		return std::ranges::find(soils, soil, &Ref<FblSoil>::Get) != soils.end();
	}

	void WaterAll(bool instant) {
		for (FblSoil* soil : AffectedSoils())
			if (soil && soil->IsThirsty() && !Has(m_delayedSoil, soil)) {
				m_delayedSoil.push_back(soil);
				Start(GrowSpecificPlant(soil, instant));
			}
	}

	Routine GrowSpecificPlant(Ref<FblSoil> soil, bool instant) {
		if (instant) co_await NextStep();
		else co_await Seconds(RandomFloat(m_minGrowDelay, m_maxGrowDelay));
		if (soil && Has(AffectedSoils(), soil)) instant ? soil->CreateInstantPlant() : soil->Poured();
		std::erase_if(m_delayedSoil, [&](auto& delayed) { return !delayed || delayed == soil; });
	}
};

COMPONENT(FblWaterShower)

} // namespace Kestrane::Fablion
