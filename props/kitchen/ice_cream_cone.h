#pragma once

#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

// Takes one helping of ice cream. Bowls do, too.
class FblIceCreamCone : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_iceCreamPlace", m_iceCreamPlace); }
	virtual bool IceCreamExisted() const { return m_iceCreamPlace && m_iceCreamPlace->IsFblObjectChildFull(); }

	Ref<FblUnmoveColliderPart> m_iceCreamPlace;
};

// Makes a helping on a cone that has none yet, at a point of its place.
FblObject* AddIceCream(FblIceCreamCone& cone, const std::string& path, Vector2 at);

// The first of a kind that stands on a machine or sticks in it. Its hidden stock doesn't count.
template <class T> T* FirstOn(const FblObject& machine) {
	for (FblObject* held : machine.Parenting().Childs())
		if (T* found = held && held->Object().IsActive() ? held->GetFblComponent<T>() : nullptr) return found;
	return nullptr;
}

} // namespace Kestrane::Fablion
