#pragma once

#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Runs while a game token lies in its place "GameSlot".
class FblGameMachine : public FblComponentActive, public IPlaceColliderTrigger {
public:
	void Authored(Fields& f) override;
	void OnStartGame() override;
	void OnSubmitItem(const ColliderTriggerData& data) override;
	void OnRemoveItem(const ColliderTriggerData& data) override;
	virtual void TurnMachine(bool value);
	bool IsOn() const { return m_isOn; }

protected:
	void UpdateIndicator();
	Ref<SceneObject> m_turnOnIndicator; // seen while it's on
	bool m_isOn = false;

private:
	FblObject* Token() const;
	void ShowGame(FblObject& token);
	Routine StickProgress(Ref<FblObject> item);
	RoutineHandle m_stickIn;
};

} // namespace Kestrane::Fablion
