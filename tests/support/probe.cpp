// Notes every hook, veto and listener call of its object in one line, such as "Ball OnDragged PegPlace", and says yes
// to whatever it's asked. Calls that come again with every step are noted once.

#include "engine/classes.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"
#include "tests/support/room.h"

namespace RoomTest {

class Probe : public FblComponentActive,
			  public IUpdateableComponent,
			  public IUserInputPress,
			  public IUserInputTap,
			  public IStartDragListener,
			  public IEndDragListener,
			  public IOtherStartDragListener,
			  public IMoveColliderTrigger,
			  public IPlaceColliderTrigger,
			  public IMoveColliderChecker,
			  public IObjStickIntoPlaceColChecker,
			  public IStickedDoneListener,
			  public IGravityTrigger,
			  public ILandedListener,
			  public ISurfaceColliderTrigger,
			  public ISurfaceColliderRemoved,
			  public ISurfaceTargetChecker,
			  public IObjFallIntoSurfaceChecker,
			  public ITrashTrigger {
	bool m_isUpdated = false;

	bool Note(const std::string& call) {
		std::string line = Owner()->Object().name + " " + call;
		if (heard.empty() || heard.back() != line) heard.push_back(line);
		return true;
	}
	bool Note(const std::string& call, const SceneObject& with) { return Note(call + " " + with.name); }
	bool Note(const std::string& call, const Component& with) { return Note(call, with.Object()); }

public:
	void InitComponent() override { Note("InitComponent"); }
	void AfterInitComponent() override { Note("AfterInitComponent"); }
	void OnStartGame() override { Note("OnStartGame"); }
	void UpdateComponent(float) override {
		if (!std::exchange(m_isUpdated, true)) Note("UpdateComponent");
	}
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		heard.push_back(Owner()->Object().name + " " + NamesOf(scope)[size_t(scope)] + " " + ev.m_eventId);
		return false;
	}

	void OnStartPress() override { Note("OnStartPress"); }
	void OnPress(float) override { Note("OnPress"); }
	void OnReleasePress() override { Note("OnReleasePress"); }
	void OnTap(Collider2D& pressed) override { Note("OnTap", pressed); }
	void OnStartDrag() override { Note("OnStartDrag"); }
	void OnEndDrag() override { Note("OnEndDrag"); }
	void OnOtherObjectDrag(FblObject& dragged) override { Note("OnOtherObjectDrag", dragged); }

	bool IsValidToCollide(FblPlaceColliderPart& place) override { return Note("IsValidToCollide", place); }
	void OnDragged(const ColliderTriggerData& data) override { Note("OnDragged", *data.collidedPart2); }
	void OnExitPlace(const ColliderTriggerData& data) override { Note("OnExitPlace", *data.collidedPart2); }
	void OnPlaceSubmit(const ColliderTriggerData& data) override { Note("OnPlaceSubmit", *data.collidedPart2); }
	void OnSticked(FblPlaceColliderPart& place) override { Note("OnSticked", place); }

	bool IsValidStickingObj(FblObject& object) override { return Note("IsValidStickingObj", object); }
	void OnItemDragged(const ColliderTriggerData& data) override { Note("OnItemDragged", *data.collidedPart2); }
	void OnRemoveItem(const ColliderTriggerData& data) override { Note("OnRemoveItem", *data.collidedPart2); }
	void OnSubmitItem(const ColliderTriggerData& data) override { Note("OnSubmitItem", *data.collidedPart2); }

	bool IsValidSurface(FblSurfacePart& surface) override { return Note("IsValidSurface", surface); }
	void OnInitFall() override { Note("OnInitFall"); }
	void OnLanded(FblSurfacePart& surface) override { Note("OnLanded", surface); }

	bool IsValidFallingObj(FblObject& object) override { return Note("IsValidFallingObj", object); }
	void OnSelectedSurface(IGravityable& falling) override { Note("OnSelectedSurface", falling.Trans()); }
	void OnObjectLanded(IGravityable& landed) override { Note("OnObjectLanded", landed.Trans()); }
	void OnObjectRemoved(IGravityable* removed) override { Note("OnObjectRemoved", removed->Trans()); }

	void OnItemTrashed(FblObject& item) override { Note("OnItemTrashed", item); }
};
COMPONENT(Probe)

} // namespace RoomTest
