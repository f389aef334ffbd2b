#include "engine/classes.h"
#include "props/travel/airplane.h"
#include "props/travel/simple_task.h"

namespace Kestrane::Fablion {

// Drives up to the airliner, lifts what lies on it into the hold and drives home empty. At home it's loaded again.
class FblAirplaneLuggageTruck : public FblSimpleTask {
	Ref<FblAirplane> m_airplaneController;
	Ref<SceneObject> m_luggageGroup; // the surface that holds the bags
	SfxData m_truckSound{"truck", ""};

	Ref<SceneObject> m_luggageOriginParent;
	int m_luggageOriginSiblingIndex = 0;
	Vector3 m_luggageOriginPos;

public:
	void Authored(Fields& f) override {
		FblSimpleTask::Authored(f);
		f("m_airplaneController", m_airplaneController), f("m_luggageGroup", m_luggageGroup);
		f("m_truckSound", m_truckSound);
	}
	void InitComponent() override {
		if (!m_luggageGroup) return;
		m_luggageOriginParent = m_luggageGroup->Parent();
		m_luggageOriginSiblingIndex = m_luggageGroup->SiblingIndex();
		m_luggageOriginPos = m_luggageGroup->LocalPosition();
	}
	void Settle() override { // what lies in the hold is saved on the truck; for the child it's in there now
		if (!m_luggageGroup || m_luggageGroup->Parent() == m_luggageOriginParent) return;
		Owner()->Tweener().StopTween("tw_luggage");
		BringLuggageHome();
		ShowLuggage(false);
	}

	void OnStartTask() override {
		IsBusy = true;
		Drive("tw_start", m_truckSound, [this] {
			PlaySound("machine_move", true);
			OpenHold(true, [this] { StartStoreLuggage(); });
		});
	}

private:
	void StartStoreLuggage() {
		if (m_luggageGroup && m_airplaneController && m_airplaneController->m_carousel) {
			m_luggageGroup->SetParent(m_airplaneController->m_carousel);
			m_luggageGroup->SetSiblingIndex(0);
		}
		Owner()->Tweener().PlayOrGoOn("tw_luggage", [this] { OpenHold(false, [this] { DoneStoreLuggage(); }); });
	}

	void DoneStoreLuggage() {
		OnDoneTask();
		BringLuggageHome();
		ShowLuggage(false);
		Drive("tw_hide", m_truckSound, [this] {
			if (TaskController) TaskController->OnTaskDoneCheck(*this);
			IsBusy = false;
			ShowLuggage(true);
		});
	}

	void OpenHold(bool isOpen, std::function<void()> whenDone) {
		if (m_airplaneController) m_airplaneController->OpenCarousel(isOpen, std::move(whenDone));
		else whenDone();
	}
	void ShowLuggage(bool isShown) {
		if (m_luggageGroup) m_luggageGroup->SetActive(isShown);
	}
	void BringLuggageHome() {
		if (!m_luggageGroup || !m_luggageOriginParent || m_luggageGroup->Parent() == m_luggageOriginParent) return;
		m_luggageGroup->SetParent(m_luggageOriginParent);
		m_luggageGroup->SetSiblingIndex(m_luggageOriginSiblingIndex);
		m_luggageGroup->SetLocalPosition(m_luggageOriginPos);
		m_luggageGroup->SetLocalScale({1, 1, 1}); // it grows small on its way into the hold
	}
};

COMPONENT(FblAirplaneLuggageTruck)

} // namespace Kestrane::Fablion
