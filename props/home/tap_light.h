#pragma once

#include "engine/draw.h"
#include "props/behaviours/tap_switch.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// A lamp, candle or fire: its glow fades in and out.
class FblTapLight : public FblTapSwitch, public IUpdateableComponent {
public:
	void Authored(Fields& f) override;
	void UpdateComponent(float dt) override;

protected:
	void Switch() override;
	void ShowAtOnce() override { SetAlpha(m_isOn ? 1 : 0); }

private:
	bool IsFlame() const;
	void SetAlpha(float alpha);

	std::vector<Ref<SpriteRenderer>> m_sprites;
	std::shared_ptr<InterpolationFloat> m_interFade;
};

} // namespace Kestrane::Fablion
