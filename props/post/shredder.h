#pragma once

#include "roleplay/model/needs.h"
#include "roleplay/places/colliders.h"
#include "tween/auto_tweens.h"

namespace Kestrane::Fablion {

// Shakes while a sheet sinks into it, and drops the shreds.
class FblShredder : public FblComponentActive, public IHasNeeds {
public:
	void Authored(Fields& f) override;
	bool HasAllItNeeds() const override;
	void InitComponent() override;
	void StartShake();
	void StopShake();
	void TrashPaper(FblObject& paper);

private:
	Ref<SceneObject> m_container;        // what shakes
	Ref<SceneObject> m_shredderedPapper; // the template of the shreds,
	Ref<FblSurfacePart> m_surfacePart;   // and where they fall
	std::unique_ptr<CAutoTweenShake> m_tweenShake;
};

} // namespace Kestrane::Fablion
