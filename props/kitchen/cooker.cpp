#include "props/kitchen/cooker.h"
#include "engine/particles.h"
#include "props/constants.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

void FblCooker::Authored(Fields& f) { f("m_type", m_type), f("m_smokeParticles", m_smokeParticles); }

void FblCooker::InitComponent() {
	SetSmokeActive(false);
	SceneObject* surface = Owner()->Object().Find("Parts/CookerSurfacePart"); // so that it wobbles with the pictures
	if (!surface) surface = Owner()->Object().FindChild(Constants::CookerSurface);
	m_cookerSurface = surface ? surface->Get<FblSurfacePart>() : nullptr;
}

void FblCooker::SetSmokeActive(bool on) {
	for (ParticleSystem* smoke : m_smokeParticles)
		if (smoke) on ? smoke->Play() : smoke->Stop();
}

void FblCooker::SetCanCook(bool canCook) {
	m_canCook = canCook;
	CheckIfCanCook();
}

void FblCooker::CheckIfCanCook() {
	SetSmokeActive(CanCook());
	if (CanCook()) CookAll(*Owner());
}

void FblCooker::CheckIfCanCookOnStartOnly(bool canCook) {
	m_canCook = canCook;
	SetSmokeActive(canCook);
}

void FblCooker::OnObjectLanded(IGravityable& landed) {
	if (auto* food = CanCook() ? landed.Owner()->GetFblComponent<ICookable>() : nullptr) food->Cook(m_type, *this);
}

// All are found before the first is cooked, since that one turns into something else. What lies in a pot that cooks is
// the pot's.
void FblCooker::CookAll(FblObject& top) {
	std::vector<Ref<ICookable>> foods;
	auto add = [&](FblObject& thing) {
		auto* food = thing.GetFblComponent<ICookable>();
		auto* pot = thing.Object().GetAbove<FblCooker>();
		if (food && (!pot || pot == this || !pot->CanCook())) foods.push_back(food);
	};
	add(top);
	top.Parenting().TraverseChilds(add);
	for (ICookable* food : foods)
		if (food) food->Cook(m_type, *this);
}

} // namespace Kestrane::Fablion
