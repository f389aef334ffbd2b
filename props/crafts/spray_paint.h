#pragma once

#include "engine/particles.h"
#include "props/crafts/wall_tool.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// A spray can. It sprays while it is in the hand, and what it's carried over changes its look or colour.
class FblSprayPaint : public FblComponentActive,
					  public IMoveColliderTrigger,
					  public IStartDragListener,
					  public IEndDragListener,
					  public IUpdateableComponent,
					  public IBrickWallDrawingTool {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void OnStartDrag() override;
	void OnEndDrag() override;
	void OnDragged(const ColliderTriggerData& data) override;
	void UpdateComponent(float) override { TellMove(); }

	// For the wall.
	Color SelectedColor() const override { return m_sprayColor; }
	SceneObject* PointingPosition() const override { return m_particleSpray ? &m_particleSpray->Object() : nullptr; }
	bool CanDraw() const override { return true; }
	void OnStartDraw(const std::string&) override {}

	int m_sprayIndex = 0;            // which of its looks a thing takes
	std::string m_sprayObjectTarget; // what it is meant for
	Color m_sprayColor;

private:
	Ref<ParticleSystem> m_particleSpray; // at the nozzle
};

} // namespace Kestrane::Fablion
