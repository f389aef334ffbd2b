#include "engine/classes.h"
#include "props/travel/airplane.h"
#include "props/travel/simple_task.h"

namespace Kestrane::Fablion {

// A bag that is fixed to the truck.
struct OriginTransformData {
	Ref<SceneObject> m_itemObject;
	Vector3 m_originPos; // on the truck

	void List(Fields& f) { f("m_itemObject", m_itemObject); }
	void Init() {
		if (m_itemObject) m_originPos = m_itemObject->LocalPosition();
	}
	void Reset(bool isShown) {
		if (!m_itemObject) return;
		m_itemObject->SetLocalPosition(m_originPos);
		m_itemObject->SetLocalAngle(0);
		m_itemObject->SetActive(isShown);
	}
};

// Drives up to the airliner, lifts what lies on it into the hold and drives home empty. At home it's loaded again.
class FblAirplaneLuggageTruck : public FblSimpleTask {
	Ref<FblAirplane> m_airplaneController;
	Ref<SceneObject> m_luggageGroup; // the surface that holds the bags
	std::vector<OriginTransformData> m_bagItems;
	SfxData m_truckSound{"truck", ""};
	Vector2 m_startPos; // (0, 0): where it is authored

	Ref<SceneObject> m_luggageOriginParent;
	int m_luggageOriginSiblingIndex = 0;
	Vector3 m_luggageOriginPos;

public:
	void Authored(Fields& f) override {
		f("m_airplaneController", m_airplaneController), f("m_luggageGroup", m_luggageGroup);
		f("m_bagItems", m_bagItems), f("m_truckSound", m_truckSound), f("m_startPos", m_startPos);
	}
	void InitComponent() override {
		for (auto& bag : m_bagItems) bag.Init();
		if (m_startPos != Vector2()) Owner()->RootTransform().SetLocalPos(m_startPos);
		if (!m_luggageGroup) return;
		m_luggageOriginParent = m_luggageGroup->Parent();
		m_luggageOriginSiblingIndex = m_luggageGroup->SiblingIndex();
		m_luggageOriginPos = m_luggageGroup->LocalPosition();
	}
	void Settle() override { // what lies in the hold is saved on the truck; for the child it's in there now
		if (!m_luggageGroup || m_luggageGroup->Parent() == m_luggageOriginParent) return;
		Owner()->Tweener().StopTween("tw_luggage");
		BringLuggageHome();
		ResetAllBagItems(false);
	}

	void OnStartTask() override { Start(Work()); }

private:
	Routine Work() {
		IsBusy = true;
		co_await Finished(DriveTo("tw_start", m_truckSound));
		PlaySound("machine_move", true);
		if (m_airplaneController) co_await m_airplaneController->OpenCarousel(true);
		co_await StartStoreLuggage();
		if (m_airplaneController) co_await m_airplaneController->OpenCarousel(false);

		OnDoneTask();
		BringLuggageHome();
		ResetAllBagItems(false);
		co_await Finished(DriveTo("tw_hide", m_truckSound));
		if (TaskController) TaskController->OnTaskDoneCheck(*this);
		IsBusy = false;
		ResetAllBagItems(true);
	}

	Wait StartStoreLuggage() {
		if (m_luggageGroup && m_airplaneController && m_airplaneController->m_carousel) {
			m_luggageGroup->SetParent(m_airplaneController->m_carousel);
			m_luggageGroup->SetSiblingIndex(0);
		}
		return Way("tw_luggage");
	}
	void ResetAllBagItems(bool isShown) {
		for (auto& bag : m_bagItems) bag.Reset(isShown);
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
