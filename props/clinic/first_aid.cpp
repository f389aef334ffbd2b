#include "props/clinic/first_aid.h"
#include "engine/classes.h"
#include "engine/draw.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// ---- FblCotton

void FblCotton::Authored(Fields& f) {
	f("m_medicineSprite", m_medicineSprite);
	f("m_isMedApplied", IsMedApplied); // a bandage has some from the start
	f("m_lasts", m_lasts);
}

void FblCotton::Saved(Fields& f) { f.Flag("m_isOverused", m_isOverused), f.Flag("m_isMedApplied", IsMedApplied); }

void FblCotton::OnLoaded() {
	if (m_isOverused) UseUp();
	else ToggleMeds(IsMedApplied, false);
}

void FblCotton::ToggleMeds(bool statement, bool withSound) {
	if (m_isOverused) return;
	IsMedApplied = statement;
	if (m_medicineSprite) m_medicineSprite->color.a = statement ? 1 : 0;
	if (withSound) PlaySound("applymed");
}

void FblCotton::UseUp() {
	m_isOverused = !m_lasts;
	if (m_isOverused && m_medicineSprite) m_medicineSprite->color.a = 0.5f;
}

void FblCotton::OnDragged(const ColliderTriggerData& contact) {
	if (!HoldsMedicine()) return;
	if (auto* wound = contact.placeOwner.GetFblComponent<FblWound>()) wound->Heal(*this);
	if (auto* appliance = contact.placeOwner.GetFblComponent<FblMedAppliance>()) appliance->Apply(*this);
}

// ---- What is healed

void HealedByStrokes::Authored(Fields& f) {
	RubbedByStrokes::Authored(f);
	f("m_appliedSfx", m_appliedSfx), f("m_cureSfx", m_cureSfx);
}

bool HealedByStrokes::TakeStroke(FblCotton& cotton) {
	bool isTaken = RubbedByStrokes::TakeStroke([this, cotton = Ref(&cotton)] {
		PlaySounds({m_cureSfx});
		if (OnDoneHeal) OnDoneHeal();
		GameController()->m_particlePool->PlayParticle("CleanSparkle", Owner());
		OnHealed(cotton);
	});
	if (isTaken) PlaySounds({m_appliedSfx});
	return isTaken;
}

void FblWound::InitComponent() {
	HealedByStrokes::InitComponent();
	for (SpriteRenderer* sprite : Object().GetAllBelow<SpriteRenderer>()) m_sprites.push_back(sprite);
}

void FblWound::Heal(FblCotton& cotton) {
	if (TakeStroke(cotton)) GameController()->m_particlePool->PlayParticle("Sparkle", Owner());
}

void FblWound::Show(float progress) {
	for (SpriteRenderer* sprite : m_sprites)
		if (sprite) sprite->color.a = 1 - progress;
}

void FblWound::OnHealed(FblCotton* cotton) {
	if (cotton) cotton->UseUp();
	Owner()->Object().SetActive(false);
}

void FblMedAppliance::Authored(Fields& f) {
	HealedByStrokes::Authored(f);
	f("m_isAppliable", m_isAppliable), f("m_applianceTarget", m_applianceTarget);
}

void FblMedAppliance::Saved(Fields& f) { f.Flag("m_isAppliable", m_isAppliable), f("m_collideTimes", m_collideTimes); }

void FblMedAppliance::OnLoaded() {
	m_collideTimes = std::clamp(m_collideTimes, 0, m_numberOfCollides);
	Show(Progress());
}

void FblMedAppliance::Apply(FblCotton& cotton) {
	bool isFirst = m_collideTimes == m_numberOfCollides;
	if (m_isAppliable && TakeStroke(cotton) && isFirst && OnApplyFirstTime) OnApplyFirstTime();
}

void FblMedAppliance::Show(float progress) {
	if (m_applianceTarget) m_applianceTarget->color.a = progress;
}

COMPONENT(FblCotton)
COMPONENT(FblWound)
COMPONENT(FblMedAppliance)

} // namespace Kestrane::Fablion
