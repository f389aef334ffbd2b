#include "engine/classes.h"
#include "props/kitchen/drinkable.h"
#include "props/kitchen/food_marks.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Marks a bottle without a label.
class FblEmptyBottle : public FblComponentActive {
public:
	void InitComponent() override { Drinkable = Owner()->GetFblComponent<FblDrinkable>(); }
	bool GlassIsEmpty() const { return !Drinkable || Drinkable->IsEmpty(); }
	void SetDragActive(bool statement) {
		if (Drinkable) Drinkable->SetDragActive(statement);
	}
	Ref<FblDrinkable> Drinkable;
};

struct JuicerBottlingData {
	std::string m_drinkID, m_prefabPath; // below "Prefabs/Objects/"
	void List(Fields& f) { f("m_drinkID", m_drinkID), f("m_prefabPath", m_prefabPath); }
};

// Presses a label onto a bottle: the one that belongs to what is in it.
class FblJuicerBottling : public FblComponentActive,
						  public IUserInputTap,
						  public IPlaceColliderTrigger,
						  public IObjStickIntoPlaceColChecker {
	Ref<FblTapArea> m_button;
	Ref<FblUnmoveColliderPart> m_spawnPlace;
	std::vector<JuicerBottlingData> m_bottlingData;
	std::string m_startLabeltween = "tw_label", m_stopLabelTween = "tw_stop_label";
	Ref<FblEmptyBottle> m_emptyBottle; // in the machine
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_button", m_button), f("m_spawnPlace", m_spawnPlace), f("m_bottlingData", m_bottlingData);
		f("m_startLabeltween", m_startLabeltween), f("m_stopLabelTween", m_stopLabelTween);
	}
	void OnStartGame() override {
		Owner()->Tweener().ShowEnd(m_stopLabelTween);
		m_emptyBottle = Object().GetBelow<FblEmptyBottle>();
	}
	bool IsValidStickingObj(FblObject&) override { return !m_isBusy; }
	void OnSubmitItem(const ColliderTriggerData& data) override {
		if (data.IsMover(ObjectType::LableableBottle)) m_emptyBottle = data.mover.GetFblComponent<FblEmptyBottle>();
	}
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (m_emptyBottle && m_emptyBottle->Owner() == &data.mover) m_emptyBottle = nullptr;
	}
	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_button)) StartLabelling();
	}

private:
	void StartLabelling() {
		if (!m_emptyBottle || m_isBusy || m_emptyBottle->GlassIsEmpty()) return;
		auto* product = LineFor(m_bottlingData, &JuicerBottlingData::m_drinkID, m_emptyBottle->Drinkable->m_drinkID);
		if (!product) return;
		PlaySound("drink_machine_lever", true);
		PlaySound("machine_press", true);
		m_emptyBottle->SetDragActive(false);
		Start(Label(product->m_prefabPath));
		Start(Press());
	}
	Routine Press() {
		m_isBusy = true;
		co_await Owner()->Tweener().Played(m_startLabeltween);
		co_await Owner()->Tweener().Played(m_stopLabelTween);
		m_isBusy = false;
	}
	Routine Label(std::string path) {
		co_await Seconds(0.5f);
		if (!m_emptyBottle) co_return;
		FblObject* product =
			GameController()->m_runtimeObjectCreator->CloneFblObject(path, m_spawnPlace, {}, true, false);
		if (!product) {
			m_emptyBottle->SetDragActive(true);
			co_return;
		}
		if (auto* drink = product->GetFblComponent<FblDrinkable>()) drink->TakeOver(*m_emptyBottle->Drinkable);
		FblObject& bottle = *m_emptyBottle->Owner();
		bottle.PuffInto.push_back(product->Object().name);
		m_emptyBottle = nullptr;
		GameController()->GetDestructionController().ToTrash(bottle);
	}
};

COMPONENT(FblEmptyBottle)
COMPONENT(FblJuicerBottling)

} // namespace Kestrane::Fablion
