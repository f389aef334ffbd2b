#pragma once

#include "props/behaviours/auto_tween.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Waits unseen for its birth, then bobs above the bed until it is picked up for the first time.
class Baby : public FblComponentActive, public IUpdateableComponent, public IStartDragListener {
public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void InitComponent() override;
	void OnLoaded() override;
	void OnStartGame() override;
	void Settle() override;
	void UpdateComponent(float dt) override;
	void OnStartDrag() override;

	void ShowBaby(SceneObject& place, std::function<void()> onDoneShow);
	void ToggleMask(bool isOn); // seen only inside a sprite mask
	void ToggleBabyBlock(bool isFree, IUnmoveColliderDisabler* disabler);

private:
	void ToggleAutoTweenFloat(bool isOn);
	IUnmoveColliderDisabler* Bed() const; // above which it hangs; none elsewhere

	std::vector<Ref<SpriteRenderer>> m_sprites;
	Ref<FblAutoTweenFloat> m_tweenFloat;
	bool m_isMasked = false, m_isFloating = false;
	bool m_isJustBirth = false; // and not yet picked up
};

} // namespace Kestrane::Fablion
