#pragma once

#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/places/who_carries_whom.h"

class ParticleSystem;

namespace Kestrane::Fablion {

enum class CookerType { Grill, Pot, Pan, Toaster, Oven, FoodConveyer };
inline std::span<const char* const> NamesOf(CookerType) {
	static const char* const names[] = {"Grill", "Pot", "Pan", "Toaster", "Oven", "FoodConveyer"};
	return names;
}

class FblCooker;

// What can be cooked decides itself what becomes of it.
class ICookable : public virtual IComponent {
public:
	virtual void Cook(CookerType type, FblCooker& cooker) = 0;
};

// While it can cook, it cooks what lands on it. When it begins to, it cooks all that it holds.
class FblCooker : public FblComponentActive, public ISurfaceColliderTrigger, public IObjFallIntoSurfaceChecker {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override;
	bool IsValidFallingObj(FblObject& thing) override { return !CarriesLife(thing); }

	virtual bool CanCook() const { return m_canCook; }
	void SetCanCook(bool canCook);                // cooks at once
	void CheckIfCanCook();                        // if it can, it cooks all that it holds
	void CheckIfCanCookOnStartOnly(bool canCook); // as it was left: nothing is cooked twice
	void SetSmokeActive(bool on);
	FblSurfacePart* CookerSurface() const { return m_cookerSurface; } // "CookerSurfacePart", where the cooked food lies

protected:
	void CookAll(FblObject& top); // with what it holds

	CookerType m_type = CookerType::Grill;
	Ref<FblSurfacePart> m_cookerSurface;
	bool m_isBusy = false; // of those that take their time

private:
	std::vector<Ref<ParticleSystem>> m_smokeParticles;
	bool m_canCook = false;
};

} // namespace Kestrane::Fablion
