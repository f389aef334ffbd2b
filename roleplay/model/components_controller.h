#pragma once

#include "engine/ordered.h"
#include "framework/componentable.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

class FblUnmoveCollider;
class FblUnmoveColliderPart;
class FblUserInputTapWithDisabler;

// All components of one scene object, and sorted out those that others ask for all the time.
class FblObjectComponentsController : public CComponentable<IComponent> {
public:
	FblObjectComponentsController(FblObject& owner, bool allowDuplicate);

	bool AddComponent(SceneObject& go, IComponent& comp) override; // go: the object that the component sits on
	std::vector<FblUnmoveColliderPart*> UnmoveColliderPart() const;

	const std::vector<Ref<FblUnmoveCollider>>& UnmoveCollider() const { return m_unmoveCollider; }
	const std::vector<Ref<FblUserInputTapWithDisabler>>& TapInputWithDisabler() const { return m_tapInputWithDisabler; }
	bool IsLowPrioUnmoveCollider() const { return m_isLowPrioUnmoveCollider; }
	std::vector<Ref<IActiveComponent>> ActiveCompsAt(SceneObject& part) const;
	const std::vector<Ref<IActiveComponent>>& Listeners() const { return m_listeners; } // the same in one row
	FblObject* Owner() const { return m_owner; }

private:
	std::vector<Ref<FblUnmoveCollider>> m_unmoveCollider;
	std::vector<Ref<FblUserInputTapWithDisabler>> m_tapInputWithDisabler;
	bool m_isLowPrioUnmoveCollider = false;
	OrderedMap<Ref<SceneObject>, std::vector<Ref<IActiveComponent>>> m_activeComps;
	std::vector<Ref<IActiveComponent>> m_listeners;
	Ref<FblObject> m_owner;
};

} // namespace Kestrane::Fablion
