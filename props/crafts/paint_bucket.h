#pragma once

#include "engine/draw.h"
#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Paint for the roller. The paint machine fills it with another colour.
class FblPaintBucket : public FblComponentActive {
public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void ChangeColor(int index);

	int m_colorIndex = 0; // counts from 0, its pictures from 1

private:
	void ShowPaint(int index);

	Ref<SpriteRenderer> m_colorSprite; // the paint inside
	std::string m_bucketColorResourcesPathPrefix;
};

} // namespace Kestrane::Fablion
