#pragma once

#include "roleplay/ground/surface.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/colliders.h"

namespace Kestrane::Fablion {

// One door of a prop. Its leaves carry the tweens "tw_open" and "tw_close".
struct DoorData {
	std::vector<Ref<SceneObject>> m_doorObject; // the leaves; their names are in the door's events
	bool m_isOpen = false;                      // at first; the leaves and areas follow
	std::vector<Ref<FblTapArea>> m_doorCloseTapAreas, m_doorOpenTapAreas;
	std::vector<Ref<FblUnmoveCollider>> m_coveredArea; // out of reach while it's shut

	bool IsLock = false, IsKeyAnimating = false; // set by keys and locks
	bool m_isAnimating = false;
	std::shared_ptr<CTweenChainer> m_tweener;

	void List(Fields& f);
	bool WouldHide(const FblObject& thing, float x) const; // behind the shut leaf
};

// Doors, lids and gates of one prop: they open and close by taps on their areas, or when another prop says so. One that
// leads to another place is an FblGameNavigation. The short form is "Doors", in door_short_form.cpp.
class FblDoor : public FblComponentActive,
				public IUpdateableComponent,
				public IUserInputTap,
				public IUnmoveColliderDisabler,
				public IHider {
public:
	void Authored(Fields& f) override;
	void InitComponent() override;
	void AfterInitComponent() override;
	void OnStartGame() override { AfterInitComponent(); } // a first visit has given the leaves their authored places
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void UpdateComponent(float dt) override;
	void OnTap(Collider2D& pressed) override;
	bool WouldHide(const FblObject& thing, float x, const FblUnmoveColliderPart& there) const override;

	void OpenDoor(int indexDoorData) { SetOpen(indexDoorData, true); }
	void CloseDoor(int indexDoorData) { SetOpen(indexDoorData, false); }
	void SetBusy(bool isBusy) { m_isBusy = isBusy; } // deaf to taps

	bool m_isControlledViaOtherScript = false; // always deaf to taps
	std::vector<DoorData> m_doorDatas;
	std::string m_openSfx, m_closeSfx;
	bool m_hideCoverAreaWhenClose = false; // also what is taller than the doors

private:
	void SetOpen(int index, bool isOpen);
	void SetDoorState(DoorData& door);
	void SetReach(DoorData& door);
	bool IsAnyOpenBefore(const FblUnmoveCollider& covered) const;
	void ShowBehind(const DoorData& door);
	void ShowAtOnce(DoorData& door);
	void Animate(DoorData& door);
	void BroadcastDoorEv(const DoorData& door, const std::string& condition);

	bool m_isBusy = false;
};

} // namespace Kestrane::Fablion
