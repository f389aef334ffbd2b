#include "engine/classes.h"
#include "roleplay/characters/character.h"

namespace Kestrane::Fablion {

// Cabins with a closed front: their riders' legs are hidden whole, or grown-ups' shoes would stick out below.
class FblClosedCabins : public FblComponentActive, public IUpdateableComponent {
	std::vector<Ref<SceneObject>> m_seats;
	std::vector<Ref<FblCharacter>> m_riders; // as m_seats

public:
	void Authored(Fields& f) override { f("m_seats", m_seats); }
	void InitComponent() override { m_riders.resize(m_seats.size()); }
	void UpdateComponent(float) override {
		for (size_t i = 0; i < m_seats.size(); i++) {
			Ref<FblCharacter> rider = m_seats[i] ? m_seats[i]->GetBelow<FblCharacter>() : nullptr;
			if (rider == m_riders[i]) continue;
			ShowLegs(m_riders[i], true);
			ShowLegs(rider, false);
			m_riders[i] = rider;
		}
	}

private:
	static void ShowLegs(FblCharacter* rider, bool isShown) {
		for (const char* leg : {"Parts/LegLeft", "Parts/LegRight"})
			if (SceneObject* part = rider ? rider->Object().Find(leg) : nullptr) part->SetActive(isShown);
	}
};

COMPONENT(FblClosedCabins)

} // namespace Kestrane::Fablion
