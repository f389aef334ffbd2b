#include "props/clinic/baby.h"
#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/draggable.h"

namespace Kestrane::Fablion {

void Baby::Authored(Fields& f) {
	f("m_sprites", m_sprites), f("m_tweenFloat", m_tweenFloat), f("m_isJustBirth", m_isJustBirth);
}

void Baby::Saved(Fields& f) {
	f.Flag("m_isMasked", m_isMasked), f.Flag("m_isFloating", m_isFloating), f.Flag("m_isJustBirth", m_isJustBirth);
}

void Baby::InitComponent() {
	if (m_tweenFloat) m_tweenFloat->InitAutoTween(*Owner());
}

void Baby::OnLoaded() { ToggleMask(m_isMasked); }

void Baby::OnStartGame() {
	if (!m_isJustBirth) return;
	Owner()->Tweener().ShowEnd("tw_show");
	ToggleAutoTweenFloat(true);
	ToggleBabyBlock(true, Bed());
}

void Baby::Settle() {
	if (m_isFloating && m_tweenFloat) m_tweenFloat->Object().SetLocalPosition({});
}

void Baby::UpdateComponent(float dt) {
	if (m_tweenFloat) m_tweenFloat->UpdateAutoTween(dt);
}

void Baby::OnStartDrag() {
	m_isJustBirth = false;
	if (!m_isFloating) return;
	ToggleAutoTweenFloat(false);
	ToggleMask(false);
}

void Baby::ShowBaby(SceneObject& place, std::function<void()> onDoneShow) {
	m_isJustBirth = true;
	GameController()->GetLayerController().ChangeParent(*Owner(), place, 0);
	Owner()->Tweener().PlayOrGoOn("tw_show", [this, onDoneShow = std::move(onDoneShow)] {
		onDoneShow();
		ToggleAutoTweenFloat(true);
		ToggleBabyBlock(true, Bed());
	});
}

IUnmoveColliderDisabler* Baby::Bed() const { return Object().Parent()->GetAbove<IUnmoveColliderDisabler>(); }

void Baby::ToggleMask(bool isOn) {
	m_isMasked = isOn;
	for (SpriteRenderer* sprite : m_sprites)
		if (sprite) sprite->mask = isOn ? MaskInteraction::VisibleInside : MaskInteraction::None;
}

void Baby::ToggleBabyBlock(bool isFree, IUnmoveColliderDisabler* disabler) {
	if (!disabler) return;
	HoldStill(*Owner(), *disabler, !isFree);
	BlockHeldPlaces(*Owner(), *disabler, !isFree);
}

void Baby::ToggleAutoTweenFloat(bool isOn) {
	m_isFloating = isOn;
	if (!m_tweenFloat) return;
	if (isOn) m_tweenFloat->PlayAutoTween();
	else m_tweenFloat->StopAutoTween();
}

COMPONENT(Baby)

} // namespace Kestrane::Fablion
