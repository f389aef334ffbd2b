#pragma once

#include "engine/ordered.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// What draws and paints. It tells all that it touches of each movement of its tip.
class IDrawingTool : public virtual IComponent {
public:
	virtual SceneObject* PointingPosition() const = 0;                // the tip
	virtual bool CanDraw() const = 0;                                 // there is colour on it
	virtual void OnStartDraw(const std::string& drawableName) = 0;    // it has begun to touch that surface
	OrderedMap<Ref<IComponent>, std::function<void(Vector2)>> OnMove; // by the surface: how far, in the world

	void TellMove() {
		if (!PointingPosition()) return;
		LastWay = PointingPosition()->Position().XY() - LastPosition;
		LastPosition += LastWay;
		if (LastWay == Vector2()) return;
		for (auto& [surface, draw] : OnMove)
			if (surface) draw(LastWay);
	}
	Vector2 LastWay; // in the latest step

protected:
	Vector2 LastPosition;
};

} // namespace Kestrane::Fablion
