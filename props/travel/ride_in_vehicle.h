#pragma once

#include "engine/clock.h"
#include "roleplay/characters/character.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/draggable.h"

namespace Kestrane::Fablion {

// Drives or flies out of the picture and comes back, with whoever sits in it.
class RideInVehicle : public FblComponentActive,
					  public IUserInputTap,
					  public IPlaceColliderTrigger,
					  public IUnmoveColliderDisabler {
public:
	void InitComponent() override { m_home = Owner()->RootTransform().LocalPos(); }
	void Saved(Fields& f) override { f("m_home", m_home); } // the visit may end on the way
	void OnLoaded() override {
		Owner()->RootTransform().SetLocalPos(m_home);
		Owner()->Object().SetLocalAngle(0);
	}
	void OnStartGame() override {
		auto* seat = Seat();
		auto riders = (seat ? seat->Object() : Owner()->Object()).GetAllBelow<FblCharacter>();
		m_attachedCharacter = riders.empty() ? nullptr : riders.front();
		CharacterEnable(true);
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (IsSeat(data)) m_attachedCharacter = data.mover.GetFblComponent<FblCharacter>();
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (IsSeat(data)) m_attachedCharacter = nullptr;
	}

protected:
	virtual FblUnmoveColliderPart* Seat() const { return nullptr; } // none: any place
	bool IsSeat(const ColliderTriggerData& data) const { return !Seat() || Seat() == data.collidedPart2; }

	// Off: the rider stays in, and can't be given anything.
	void CharacterEnable(bool isOn) {
		if (!m_attachedCharacter) return;
		m_attachedCharacter->ToggleCharacterDisabler(isOn, *this);
		if (auto* draggable = m_attachedCharacter->Draggable()) draggable->SetIsActive(isOn);
	}

	Wait Play(const std::string& tween) {
		FblTween& tweener = Owner()->Tweener();
		tweener.PlayTween(tween);
		return Until([&tweener, tween] { return !tweener.IsTweenPlaying(tween); });
	}

	Ref<FblCharacter> m_attachedCharacter;
	bool m_isAnimating = false; // on its way

private:
	Vector2 m_home;
};

} // namespace Kestrane::Fablion
