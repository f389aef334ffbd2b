#include "props/kitchen/drink_machine.h"
#include "engine/classes.h"
#include "roleplay/model/object.h"
#include "tween/auto_tweens.h"

namespace Kestrane::Fablion {

static constexpr const char* TwDrinkRefillName = "tw_drink_refill";
static constexpr const char* TwEndDrinkRefillName = "tw_end_drink_refill";

void FblDrinkRefillMachine::SetPictures(SpriteMask& mask, SpriteRenderer& stream) {
	FblDrinkBase::SetPictures(mask, stream);
	stream.Object().SetLocalPosition({0, mask.sprite->size.y, 0});
}

void FblDrinkRefillMachine::InitComponent() {
	FblDrinkBase::InitComponent();
	if (!m_texture || !m_textureMask || !m_texturePlace) return;
	SceneObject &stream = m_texture->Object(), &mask = m_textureMask->Object();
	m_initialTexturePos = stream.LocalPosition().XY();
	m_initialTextureMaskScale = {mask.LocalScale().x, mask.LocalScale().y};

	FblTween& tweener = Owner()->Tweener();
	tweener.AddTween(CTweenMove(TwDrinkRefillName, TargetType::Transform, stream, {MoveData({0, 0}, m_fillSpeed)}));
	tweener.AddTween(CTweenScale(TwEndDrinkRefillName, TargetType::Transform, mask,
		{ScaleData({0, m_initialTextureMaskScale.y}, m_normalizeSpeed)}));
	CAutoTweenShake shake(m_shakeDeltaX, m_shakeDeltaY, m_shakeSpeed, *m_texturePlace, LoopData(-1));
	tweener.Add(shake.TweenPlay).Add(shake.TweenStop);
	m_shakeId = shake.TweenPlayID(), m_shakeStopId = shake.TweenStopID();
}

void FblDrinkRefillMachine::SetPouring(bool isPouring) {
	IsPouring = isPouring;
	FblTween& tweener = Owner()->Tweener();
	for (const std::string& id :
		{std::string(TwDrinkRefillName), std::string(TwEndDrinkRefillName), m_shakeId, m_shakeStopId})
		tweener.StopTween(id);
	if (isPouring) {
		BackToStart(); // it may still have been running out
		tweener.PlayExistingTween({TwDrinkRefillName, m_shakeId});
		PlaySound("pour");
	} else {
		StopSound("pour");
		tweener.PlayExistingTween({TwEndDrinkRefillName, m_shakeStopId}, [this] { BackToStart(); });
	}
}

void FblDrinkRefillMachine::BackToStart() {
	if (m_textureMask) m_textureMask->Object().SetLocalScale({m_initialTextureMaskScale, 1});
	if (m_texture) m_texture->Object().SetLocalPosition(m_initialTexturePos);
}

COMPONENT(FblDrinkRefillMachine)

} // namespace Kestrane::Fablion
