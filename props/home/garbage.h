#pragma once

#include "roleplay/places/common_object_collisions.h"

namespace Kestrane::Fablion {

// A bin. What is dropped into its place "GarbageColliderPart" flies in and is gone; then the bin hops.
class FblGarbage : public FblComponentBase, public ITrashBin {
public:
	void InitComponent() override;
	void OnTrashed() override;

private:
	static constexpr const char* m_twGarbage = "tw_garbage";
	static constexpr float m_interval = 0.2f;
	Ref<SceneObject> m_part;
	Vector2 m_defaultPos, m_defaultScale;
	Ref<SfxManager> m_sfxManager;
};

} // namespace Kestrane::Fablion
