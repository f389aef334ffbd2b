#pragma once

#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

// Passes on what happens on its object's surfaces to whoever sets its hooks.
class FblSurfaceTriggerSender : public FblComponentActive,
								public ISurfaceColliderTrigger,
								public ISurfaceColliderRemoved,
								public IObjFallIntoSurfaceChecker {
public:
	using Hook = std::function<void(FblObject&)>;
	using GetValidFall = std::function<bool(FblObject&)>;
	std::vector<Hook> OnLanded, OnSurfaceSelected, OnRemoved;
	GetValidFall OnValidCheck; // none: takes everything

	bool IsValidFallingObj(FblObject& fallingObj) override { return !OnValidCheck || OnValidCheck(fallingObj); }
	void OnObjectLanded(IGravityable& landed) override { Call(OnLanded, landed.Owner()); }
	void OnSelectedSurface(IGravityable& fallingObj) override { Call(OnSurfaceSelected, fallingObj.Owner()); }
	void OnObjectRemoved(IGravityable* removedObj) override {
		Call(OnRemoved, removedObj ? removedObj->Owner() : nullptr);
	}

private:
	static void Call(const std::vector<Hook>& hooks, FblObject* object) {
		if (object)
			for (auto& hook : std::vector(hooks)) hook(*object);
	}
};

} // namespace Kestrane::Fablion
