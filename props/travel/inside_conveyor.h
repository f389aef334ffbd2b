#pragma once

#include "props/travel/conveyor_belt.h"

namespace Kestrane::Fablion {

// The dark inside of a machine: what comes in drops to its floor, and goes on from there on the main belt.
class FblInsideConveyor : public FblComponentActive, public IUpdateableComponent {
public:
	void Authored(Fields& f) override;
	void OnStartGame() override;
	void UpdateComponent(float dt) override;
	void AddObject(FblObject& object) { Start(NewObjectAdded(&object, object.RootTransform().GetParent())); }

private:
	Routine NewObjectAdded(Ref<FblObject> object, Ref<SceneObject> mouth);
	Routine MoveToMainConveyer(Ref<FblObject> object);
	FblSurfacePart* MainSurface() const;

	static constexpr float m_dropSpeed = 5;
	Ref<SceneObject> m_inside; // its floor
	Ref<FblConveyerBelt> m_conveyerBelt;
	std::vector<SfxData> m_dropSfx;
	std::vector<Ref<FblObject>> m_objectInside;
};

} // namespace Kestrane::Fablion
