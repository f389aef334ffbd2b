#pragma once

#include "roleplay/ground/surface.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include "tween/tween_chainer.h"

namespace Kestrane::Fablion {

// Whatever lands on it bounces until somebody takes it off: the surface goes up and down, and the rider with it.
class FblTrampoline : public FblComponentActive,
					  public IUpdateableComponent,
					  public ISurfaceColliderTrigger,
					  public IPlaceColliderTrigger,
					  public IOtherStartDragListener,
					  public IUnmoveColliderDisabler,
					  public ITappableDisabler {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartGame() override;
	void UpdateComponent(float dt) override;
	void OnSubmitItem(const ColliderTriggerData& data) override;
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override;
	void OnOtherObjectDrag(FblObject& dragged) override;

private:
	void StartJump(FblObject& rider);
	void PlayTween(const std::string& tweenName);
	void Stomp();

	static constexpr float m_height = 2, m_time = 0.4f, m_stompTime = 0.1f;
	Ref<SpriteRenderer> m_renderer; // the sheet
	SpritePtr m_normal, m_stomped;
	Ref<FblSurfacePart> m_surfacePart;
	Ref<FblObject> m_stickedObj;
	Vector2 m_bottomPos;
	std::shared_ptr<CTweenChainer> m_tweener; // the bounce
	std::optional<Timer> m_stompedTimer;
};

} // namespace Kestrane::Fablion
