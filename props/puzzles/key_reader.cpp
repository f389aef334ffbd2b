#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "props/home/door.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// The place that a key goes into. Open, it takes none.
class FblKeyhole : public FblPlaceColliderPart {
public:
	bool IsOpen = false;
};

// A key: it turns in whatever keyhole it is put into, and drops out. Only the right reader answers.
class FblKey : public FblComponentActive, public IMoveColliderTrigger, public IMoveColliderChecker {
	RoutineHandle m_turning;

public:
	void Authored(Fields& f) override { f("m_keyID", m_keyID); }
	void InitComponent() override { FitInto(*Owner(), "KeyholePlace", "ev_key", "ev_key_sticked"); }
	void Saved(Fields&) override {
		Vector2 at = Owner()->RootTransform().LocalPos();
		if (IsAnimating()) LogInfo("Save position " + std::to_string(at.x) + "," + std::to_string(at.y));
	}
	void OnStartGame() override { // the child left while it turned
		if (IsOfReader(Owner()->Parenting().GetUnmoveColliderPart())) LetFall(*Owner());
	}

	bool IsValidToCollide(FblPlaceColliderPart& place) override {
		auto* keyhole = place.Object().Get<FblKeyhole>();
		return !keyhole || !keyhole->IsOpen;
	}
	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		if (IsOfReader(data.collidedPart2)) m_turning = Start(AnimateKey());
	}

	bool IsAnimating() const { return m_turning.IsRunning(); }
	std::string m_keyID;

private:
	static bool IsOfReader(FblUnmoveColliderPart* place);
	Routine AnimateKey() {
		co_await NextStep();
		co_await Until([this] { return !Owner()->IsInAction; }); // it still glides into the keyhole
		Owner()->IsInAction = true;
		Vector2 start = Owner()->RootTransform().LocalPos(), way{-Owner()->Parts().Size().y / 2, 0};
		for (float turned = 0; turned < 1; turned += 2 * StepTime) {
			Owner()->RootTransform().SetLocalPos(start + way * turned);
			Turn(-90 * turned);
			co_await NextStep();
		}
		co_await Seconds(0.2f);
		for (float time = 0; time < 0.8f; time += StepTime) { // two jiggles
			Turn(-90 + 15 * std::sin(time / 0.4f * 2 * Pi));
			co_await NextStep();
		}
		Turn(-90);
		co_await Seconds(0.1f);
		Owner()->IsInAction = false;
		LetGo(*Owner()); // not behind a key that has dropped out before
	}
	void Turn(float angle) {
		if (SceneObject* parts = Owner()->Parts().Trans()) parts->SetLocalAngle(angle);
	}
};

// Keeps a door locked until its key was turned; then it opens.
class FblKeyreader : public FblComponentActive, public IPlaceColliderTrigger {
	std::string m_keyID;
	Ref<FblDoor> m_door;
	Ref<FblKeyhole> m_keyhole;
	bool m_hideOnOpen = false; // the keyhole's picture
	bool m_isUnlocked = false, m_isClosing = false;

public:
	void Authored(Fields& f) override {
		f("m_keyID", m_keyID), f("m_door", m_door), f("m_keyhole", m_keyhole), f("m_hideOnOpen", m_hideOnOpen);
	}
	void InitComponent() override { SetDoorLock(true); }
	void Saved(Fields& f) override {
		bool isKeyholeActive = m_keyhole && (!m_keyhole->IsOpen || m_isClosing);
		f.Flag("m_unlocked", m_isUnlocked), f.Flag("m_keyHoleActive", isKeyholeActive);
		if (!m_isClosing) SetOpen(!isKeyholeActive); // today it stays open until the door has shut
	}
	void OnLoaded() override { SetDoorLock(!m_isUnlocked); }

	void OnSubmitItem(const ColliderTriggerData& data) override {
		auto* key = data.mover.GetFblComponent<FblKey>();
		if (!key || key->m_keyID != m_keyID || !m_door) return;
		m_isUnlocked = true;
		for (DoorData& door : m_door->m_doorDatas) door.IsKeyAnimating = true;
		PlaySounds({SfxData("key_insert", false, 0.4f, "")}, true);
		Start(OpenWhenTurned(key));
	}
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		bool isOpening = ev.m_eventId.ends_with("_open_start"), isClosing = ev.m_eventId.ends_with("_close_start");
		if (scope != EventScope::Internal || !(isOpening || isClosing || ev.m_eventId.ends_with("_close_done")))
			return false;
		m_isClosing = isClosing;
		if (!isClosing) SetOpen(isOpening);
		return true;
	}

private:
	Routine OpenWhenTurned(Ref<FblKey> key) {
		co_await NextStep();
		while (key && key->IsAnimating()) co_await NextStep();
		if (!m_door) co_return;
		SetDoorLock(false);
		for (DoorData& door : m_door->m_doorDatas) door.IsKeyAnimating = false;
		if (!m_door->m_doorDatas.empty() && !m_door->m_doorDatas.front().m_isOpen) m_door->OpenDoor(0);
	}
	void SetDoorLock(bool isLocked) {
		if (!m_door) return;
		for (DoorData& door : m_door->m_doorDatas) {
			door.IsLock = isLocked;
			if (!isLocked) PlaySound("door_unlock"); // also when the child comes back
		}
	}
	void SetOpen(bool isOpen) {
		if (!m_keyhole) return;
		m_keyhole->IsOpen = isOpen;
		if (m_hideOnOpen) m_keyhole->Object().SetActive(!isOpen);
	}
};

bool FblKey::IsOfReader(FblUnmoveColliderPart* place) {
	return dynamic_cast<FblPlaceColliderPart*>(place) && place->OwnerObject()->GetFblComponent<FblKeyreader>();
}

COMPONENT(FblKeyhole)
COMPONENT(FblKey)
COMPONENT(FblKeyreader)

} // namespace Kestrane::Fablion
