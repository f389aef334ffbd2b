#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// What paints on the brick wall: it tells the wall that it touches each movement of its tip.
class IBrickWallDrawingTool : public virtual IComponent {
public:
	virtual Color SelectedColor() const = 0;
	virtual SceneObject* PointingPosition() const = 0; // the tip
	virtual bool CanDraw() const = 0;
	virtual void OnStartDraw(const std::string& drawableName) = 0; // it has begun to touch that wall

	std::function<void(Vector2 way)> OnMove; // the wall's, while it is touched
	std::function<void(Color32)> OnColorChange;

protected:
	void TellMove() {
		if (!PointingPosition()) return;
		Vector2 way = PointingPosition()->Position().XY() - LastPosition;
		LastPosition += way;
		if (way != Vector2() && OnMove) OnMove(way);
	}
	Vector2 LastPosition;
};

} // namespace Kestrane::Fablion
