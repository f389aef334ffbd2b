#include "props/rides/trampoline.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

void FblTrampoline::Authored(Fields& f) {
	f("m_renderer", m_renderer), f("m_normal", m_normal), f("m_stomped", m_stomped), f("m_surfacePart", m_surfacePart);
}

void FblTrampoline::InitComponent() {
	if (m_surfacePart) m_bottomPos = m_surfacePart->Object().LocalPosition().XY();
}

void FblTrampoline::OnStartGame() {
	Owner()->Parenting().Loop([this](FblObject& left) { StartJump(left); });
}

// With the finger on the sheet, the feet of whoever is dropped there hang below it: they rise.
void FblTrampoline::OnSubmitItem(const ColliderTriggerData& data) { data.fallsOnto = m_surfacePart; }

void FblTrampoline::OnObjectLanded(IGravityable& landed) { StartJump(*landed.Owner()); }

void FblTrampoline::OnOtherObjectDrag(FblObject& dragged) {
	if (&dragged != m_stickedObj) return;
	m_stickedObj = nullptr;
	Owner()->Parenting().Loop([&](FblObject& left) {
		if (&left != &dragged) m_stickedObj = &left;
	});
	if (m_stickedObj) return;
	m_tweener = nullptr;
	m_surfacePart->Object().SetLocalPosition(m_bottomPos);
}

void FblTrampoline::StartJump(FblObject& rider) {
	if (!m_surfacePart) return;
	m_stickedObj = &rider;
	SceneObject& surface = m_surfacePart->Object();
	m_tweener = std::make_shared<CTweenChainer>();
	m_tweener->Add(CTweenMove("JumpUp", surface, m_bottomPos + Vector2{0, m_height}, m_time, Easing::OutQuad));
	m_tweener->Add(CTweenMove("JumpDown", surface, m_bottomPos, m_time, Easing::InQuad));
	PlayTween("JumpUp");
	BlockHeldPlaces(*Owner(), *this, true);
	Owner()->Parenting().TraverseChilds([this](FblObject& held) {
		for (FblUserInputTapWithDisabler* tap : held.ComponentSystem().TapInputWithDisabler())
			if (tap) tap->AddDisabler(*this, true);
	});
}

void FblTrampoline::PlayTween(const std::string& tweenName) {
	bool isDown = tweenName == "JumpDown";
	m_tweener->PlayExistingTween({tweenName}, [this, isDown] {
		if (isDown) Stomp();
		PlayTween(isDown ? "JumpUp" : "JumpDown");
	});
}

void FblTrampoline::Stomp() {
	if (m_renderer) m_renderer->sprite = m_stomped;
	m_stompedTimer.emplace(m_stompTime);
	PlaySound("boing", true);
}

void FblTrampoline::UpdateComponent(float dt) {
	if (auto bounce = m_tweener) bounce->Update(dt); // a landing in between begins a new one
	if (!m_stompedTimer || m_stompedTimer->UpdateTimer(dt)) return;
	m_stompedTimer.reset();
	if (m_renderer) m_renderer->sprite = m_normal;
}

COMPONENT(FblTrampoline)

} // namespace Kestrane::Fablion
