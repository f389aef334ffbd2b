#include "engine/classes.h"
#include "framework/string_ext.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// A food that can be dipped. It then has its coating, which is hidden until then, and sits on any dip stick.
class ChocoSauceToping : public FblComponentActive, public IMoveColliderTrigger {
	Ref<SceneObject> m_target; // the coating
	std::string m_applyTweenId;
	std::vector<SfxData> m_applySfx;

public:
	void Authored(Fields& f) override {
		f("m_target", m_target), f("m_applyTweenId", m_applyTweenId), f("m_applySfx", m_applySfx);
	}
	void InitComponent() override {
		if (!m_target) m_target = &Object();
		m_target->SetActive(false);
		SitOnSticks();
	}
	void Saved(Fields& f) override {
		bool isApplied = m_target && m_target->IsSelfActive();
		f.Flag("m_isApplied", isApplied);
		if (m_target) m_target->SetActive(isApplied);
	}
	void OnDragged(const ColliderTriggerData& data) override;
	void Apply() {
		if (m_target->IsSelfActive()) return;
		PlaySounds(m_applySfx, true);
		m_target->SetActive(true);
		if (!m_applyTweenId.empty()) Owner()->Tweener().PlayTween(m_applyTweenId);
	}

private:
	void SitOnSticks() {
		FblMoveColliderPart* part = MovePartOf(*Owner());
		std::string event = part ? "ev_stick_" + part->Object().name + "_AddToppingPlace" : "";
		FitInto(*Owner(), "AddToppingPlace", event, event);
	}
};

// Coats what sits on it when it is dipped.
class ToppingStick : public FblComponentActive, public IMoveColliderTrigger {
	std::string m_addToppingId = "AddToppingPlace"; // how the names of places to dip into begin

public:
	void Authored(Fields& f) override { f("m_addToppingId", m_addToppingId); }
	void OnDragged(const ColliderTriggerData& data) override {
		if (!StringExt::ToLower(data.place).starts_with(StringExt::ToLower(m_addToppingId))) return;
		for (FblObject* held : Owner()->Parenting().Childs())
			if (auto* food = held ? held->GetFblComponent<ChocoSauceToping>() : nullptr) food->Apply();
	}
};

// By hand it works as well.
void ChocoSauceToping::OnDragged(const ColliderTriggerData& data) {
	if (data.place.starts_with("AddToppingPlace") && !data.placeOwner.GetFblComponent<ToppingStick>()) Apply();
}

COMPONENT(ChocoSauceToping)
COMPONENT(ToppingStick)

} // namespace Kestrane::Fablion
