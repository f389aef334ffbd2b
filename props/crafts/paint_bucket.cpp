#include "props/crafts/paint_bucket.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

void FblPaintBucket::Authored(Fields& f) {
	f("m_colorIndex", m_colorIndex), f("m_colorSprite", m_colorSprite);
	f("m_bucketColorResourcesPathPrefix", m_bucketColorResourcesPathPrefix);
}

void FblPaintBucket::Saved(Fields& f) {
	int index = m_colorIndex;
	f("m_colorIndex", index);
	if (index != m_colorIndex) ShowPaint(index);
}

void FblPaintBucket::ChangeColor(int index) {
	ShowPaint(index);
	PuffAt(*Owner());
}

// A colour that isn't there any more leaves the bucket as it is.
void FblPaintBucket::ShowPaint(int index) {
	SpritePtr paint = LoadSprite(
		Constants::ResourcesSprite + m_bucketColorResourcesPathPrefix + std::to_string(index + 1), Missing::IsFine);
	if (!paint || !m_colorSprite) return;
	m_colorIndex = index;
	m_colorSprite->sprite = paint;
}

COMPONENT(FblPaintBucket)

} // namespace Kestrane::Fablion
