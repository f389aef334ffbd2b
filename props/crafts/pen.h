#pragma once

#include "engine/draw.h"
#include "props/crafts/drawing_tool.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/common_object_collisions.h"

namespace Kestrane::Fablion {

// Pens, crayons, brushes and chalk draw on every FblDrawable; a sponge does, too, without colour. Some take the colour
// of the ink that their tip is dipped into, and are dry before that.
class FblPen : public FblComponentActive,
			   public IPen,
			   public IDrawingTool,
			   public IUpdateableComponent,
			   public IEndDragListener {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void UpdateComponent(float dt) override;
	void OnTouchInk(FblPlaceColliderPart& well) override;
	void OnLeaveInk(FblPlaceColliderPart& well) override;
	void ChangeColor(Color newColor) override;
	void OnEndDrag() override;

	SceneObject* PointingPosition() const override { return m_pointingPosition; }
	bool CanDraw() const override { return !m_changeableColor || HasColor; }
	void OnStartDraw(const std::string& drawableName) override;

	// Its state is the bare colour, "#RRGGBBAA".
	std::string ComponentSave(
		IDataSerializer& serializer, GameDataModel::ObjectData& ownerData, bool isEditorSave) override;
	void ComponentJsonRead(const std::string& text, IDataSerializer& serializer) override;

	bool m_changeableColor = false;
	Color m_color;
	Vector2 m_tipSize{3, 3}; // of its mark, in hundredths of a unit
	bool HasColor = false;

private:
	static constexpr float m_dipInterval = 0.15f; // so long it stays where it's dipped
	void Dip();
	void ChangeColorIndicator(bool playSfx);
	Ref<SceneObject> m_pointingPosition;
	std::vector<Ref<SpriteRenderer>> m_colorIndicator;
	std::vector<Ref<FblPlaceColliderPart>> m_touchedWells;
	Vector2 m_stayPosition; // of the tip, which has been near it
	float m_stayed = 0;     // for so long
};

} // namespace Kestrane::Fablion
