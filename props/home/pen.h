#pragma once

#include "engine/draw.h"
#include "roleplay/interaction/common_object_collisions.h"

namespace Kestrane::Fablion {

// Takes the colour of the ink that its tip touches and shows it. It doesn't draw yet.
class FblPen : public FblComponentActive, public IPen {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void ChangeColor(Color newColor) override;

	// Its state is the bare colour, "#RRGGBBAA".
	std::string ComponentSave(
		IDataSerializer& serializer, GameDataModel::ObjectData& ownerData, bool isEditorSave) override;
	void ComponentJsonRead(const std::string& text, IDataSerializer& serializer) override;

	bool m_changeableColor = false;
	Color m_color;
	bool HasColor = false;

private:
	void ChangeColorIndicator(bool playSfx);
	std::vector<Ref<SpriteRenderer>> m_colorIndicator;
};

} // namespace Kestrane::Fablion
