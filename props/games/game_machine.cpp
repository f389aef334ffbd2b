#include "props/games/game_machine.h"
#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

void FblGameMachine::Authored(Fields& f) { f("m_turnOnIndicator", m_turnOnIndicator); }

FblObject* FblGameMachine::Token() const {
	auto isInSlot = [](FblObject* held) {
		SceneObject* place = held ? held->RootTransform().GetParent() : nullptr;
		return place && place->name == "GameSlot";
	};
	const auto& held = Owner()->Parenting().Childs();
	auto token = std::ranges::find_if(held, isInSlot);
	return token != held.end() ? *token : nullptr;
}

void FblGameMachine::OnStartGame() {
	FblObject* token = Token();
	m_isOn = token;
	UpdateIndicator();
	if (token) ShowGame(*token);
}

void FblGameMachine::UpdateIndicator() {
	if (m_turnOnIndicator) m_turnOnIndicator->SetActive(m_isOn);
}

void FblGameMachine::TurnMachine(bool value) {
	m_isOn = value;
	UpdateIndicator();
}

// A token that says "ev_game_ghost" as it goes in lets its machine hear "run_ev_game_ghost".
void FblGameMachine::ShowGame(FblObject& token) {
	auto* mover = token.GetFblComponent<FblMoveCollider>();
	if (!mover) return;
	for (CollisionData& rule : mover->m_collisionTriggers) {
		if (rule.m_otherColliderId != "GameSlot") continue;
		BaseSenderEv run("run_" + rule.m_senderEv.m_eventId);
		Owner()->OnReceiveEvent(run, EventScope::Internal);
	}
}

void FblGameMachine::OnSubmitItem(const ColliderTriggerData& data) {
	GameController()->GetLayerController().ChangeParent(data.mover, data.collidedPart2->Object(), 0);
	m_stickIn = Start(StickProgress(&data.mover));
}

void FblGameMachine::OnRemoveItem(const ColliderTriggerData& data) {
	FblObject* token = Token();
	if (token && token != &data.mover) return; // another was only carried past
	m_stickIn.Stop();                          // what the machine has begun goes on
	TurnMachine(false);
}

Routine FblGameMachine::StickProgress(Ref<FblObject> item) {
	PlaySounds({{Constants::DefaultStickedSound, true, 0, ""}});
	Vector2 from = item->RootTransform().LocalPos(), scale = item->RootTransform().LocalScale();
	co_await Glide(0, 1, 0.2f, [&](float progress) {
		if (!item) return;
		item->RootTransform().SetLocalScale(scale + (Vector2{1, 1} - scale) * progress);
		item->RootTransform().SetLocalPos(from * (1 - progress));
	});
	co_await Seconds(0.1f);
	if (m_isOn || !item) co_return;
	PlaySounds({{"machine_on", true, 0, ""}});
	ShowGame(*item);
	TurnMachine(true);
}

COMPONENT(FblGameMachine)

} // namespace Kestrane::Fablion
