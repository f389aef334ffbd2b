#pragma once

#include "props/kitchen/liquid.h"

namespace Kestrane::Fablion {

// A tap or barrel whose stream fills what is held under it, and never runs dry. Its picture is the stream, which falls
// out from behind the mask.
class FblDrinkRefillMachine : public FblDrinkBase {
public:
	void SetPictures(SpriteMask& mask, SpriteRenderer& stream) override; // it waits above the mask
	void InitComponent() override;
	void UpdateComponent(float) override {}
	SpritePtr TexturePattern() const override { return nullptr; } // a stream is no pattern for what stands in a glass
	void SetPouring(bool isPouring) override;

private:
	void BackToStart();

	static constexpr float m_fillSpeed = 0.2f, m_normalizeSpeed = 0.2f, m_shakeDeltaX = 0.01f, m_shakeDeltaY = 0,
						   m_shakeSpeed = 0.05f;
	Vector2 m_initialTexturePos, m_initialTextureMaskScale;
	std::string m_shakeId, m_shakeStopId;
};

} // namespace Kestrane::Fablion
