#pragma once

#include "engine/interface.h"
#include "tween/tween_targets.h"

namespace Kestrane {
inline namespace Generic {

// Shows one of several pictures. For screens whose pictures change by number.
class SpriteListing : public Component {
public:
	std::vector<SpritePtr> m_availableSprite;
	int m_activeSprite = 0;
	TargetType m_renderMode = TargetType::Image; // or SpriteRenderer

	void Init(); // finds what shows the picture; whoever fills the list calls it once
	void UpdateSprite();

	void Authored(Fields& f) override;
	void SwitchedOn() override;

private:
	int m_lastActive = -1;
	Ref<SpriteRenderer> m_spriteRenderer;
	Ref<Image> m_image;
};

} // namespace Generic
} // namespace Kestrane
