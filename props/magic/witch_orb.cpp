#include "engine/classes.h"
#include "framework/observable.h"
#include "props/home/door.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

class FblWitchOrb : public FblComponentActive {
public:
	void Authored(Fields& f) override { f("m_orbID", m_orbID); }
	std::string m_orbID;
};

// A pedestal that lights up for the orbs that it accepts. Whatever else stands on it leaves it dark.
class FblOrbPlace : public FblComponentActive, public IPlaceColliderTrigger {
	std::string m_allowedOrbID; // "moon" or "moon,sun"
	Ref<FblObject> m_orb;       // the accepted one on it

public:
	Event<FblOrbPlace&> OnOrbUpdate;
	bool CorrectID() const { return m_orb; }

	void Authored(Fields& f) override { f("m_allowedOrbID", m_allowedOrbID); }
	void OnStartGame() override {
		for (FblObject* held : Owner()->Parenting().Childs())
			if (held->GetFblComponent<FblWitchOrb>()) {
				if (IsAllowed(*held)) m_orb = held;
				break;
			}
		Owner()->Tweener().ShowEnd(m_orb ? "tw_lightOn" : "tw_lightOff");
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (IsAllowed(data.mover)) SetOrb(&data.mover);
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (&data.mover == m_orb) SetOrb(nullptr); // others are only carried past
	}

private:
	bool IsAllowed(FblObject& object) const {
		auto* orb = object.GetFblComponent<FblWitchOrb>();
		return orb && ("," + m_allowedOrbID + ",").find("," + orb->m_orbID + ",") != std::string::npos;
	}
	void SetOrb(FblObject* orb) {
		m_orb = orb;
		Owner()->Tweener().PlayTween(orb ? "tw_lightOn" : "tw_lightOff");
		OnOrbUpdate.Tell(*this);
	}
};

// Opens a door while every pedestal has its orb.
class FblOrbReader : public FblComponentActive {
	std::vector<Ref<FblOrbPlace>> m_orbPlace; // none: all of the location, also those that stand on its floor
	Ref<FblDoor> m_door;

public:
	void Authored(Fields& f) override { f("m_orbPlace", m_orbPlace), f("m_door", m_door); }
	void OnStartGame() override {
		if (m_orbPlace.empty())
			for (auto* place : GameController()->ObjectsRoot()->GetAllBelow<FblOrbPlace>()) m_orbPlace.push_back(place);
		for (FblOrbPlace* place : m_orbPlace)
			if (place) place->OnOrbUpdate.Subscribe([this](FblOrbPlace& changed) { OrbUpdate(changed); });
	}

private:
	void OrbUpdate(FblOrbPlace& changed) {
		bool isSolved = std::ranges::all_of(m_orbPlace, [](FblOrbPlace* place) { return place && place->CorrectID(); });
		if (changed.CorrectID() && Sfx())
			Sfx()->PlaySound(isSolved ? "pegasus_magical" : "toy_sound_magical", &changed.Object());
		if (!m_door || m_door->m_doorDatas.empty() || m_door->m_doorDatas[0].m_isOpen == isSolved) return;
		if (isSolved) m_door->OpenDoor(0);
		else m_door->CloseDoor(0);
	}
};

COMPONENT(FblWitchOrb)
COMPONENT(FblOrbPlace)
COMPONENT(FblOrbReader)

} // namespace Kestrane::Fablion
