#include "roleplay/model/components_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

FblObjectComponentsController::FblObjectComponentsController(FblObject& owner, bool allowDuplicate)
	: CComponentable(allowDuplicate), m_owner(&owner) {}

bool FblObjectComponentsController::AddComponent(SceneObject& go, IComponent& comp) {
	bool isNew = CComponentable::AddComponent(go, comp);
	if (!isNew) return false;
	if (auto* collider = dynamic_cast<FblUnmoveCollider*>(&comp)) {
		m_unmoveCollider.push_back(collider);
		auto* place = dynamic_cast<FblPlaceCollider*>(collider);
		if (place && place->m_lowPriority) m_isLowPrioUnmoveCollider = true;
	}
	if (auto* tap = dynamic_cast<FblUserInputTapWithDisabler*>(&comp)) m_tapInputWithDisabler.push_back(tap);
	if (auto* active = dynamic_cast<IActiveComponent*>(&comp)) {
		m_activeComps[&go].push_back(active);
		m_listeners.push_back(active);
	}
	return true;
}

std::vector<Ref<IActiveComponent>> FblObjectComponentsController::ActiveCompsAt(SceneObject& part) const {
	auto* components = m_activeComps.Find(&part);
	return components ? *components : std::vector<Ref<IActiveComponent>>();
}

std::vector<FblUnmoveColliderPart*> FblObjectComponentsController::UnmoveColliderPart() const {
	std::vector<FblUnmoveColliderPart*> parts;
	for (FblUnmoveCollider* collider : m_unmoveCollider)
		if (collider)
			for (auto& data : collider->m_unmoveCollideableData)
				if (data.m_unmoveColliderPart) parts.push_back(data.m_unmoveColliderPart);
	return parts;
}

} // namespace Kestrane::Fablion
