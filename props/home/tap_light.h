#pragma once

#include "engine/draw.h"
#include "props/behaviours/tap_switch.h"

namespace Kestrane::Fablion {

// A lamp, candle or fire: its glow fades in and out.
class FblTapLight : public FblTapSwitch {
public:
	void Authored(Fields& f) override;

protected:
	void Switch() override;
	void ShowAtOnce() override { SetAlpha(m_isOn ? 1 : 0); }

private:
	bool IsFlame() const;
	void SetAlpha(float alpha);

	std::vector<Ref<SpriteRenderer>> m_sprites;
	RoutineHandle m_fade;
};

} // namespace Kestrane::Fablion
