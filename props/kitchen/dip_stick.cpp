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
		auto* mover = Owner()->GetFblComponent<FblMoveCollider>();
		auto* stickable = Owner()->GetFblComponent<FblStickableCore>();
		FblMoveColliderPart* part = mover ? mover->m_moveCollideableData.m_moveColliderPart.Get() : nullptr;
		if (!part || !stickable) return;
		std::string id = "ev_stick_" + part->Object().name + "_AddToppingPlace";
		mover->m_collisionTriggers.emplace_back(
			part->Object().name, "AddToppingPlace", id, ComparisonType::StartsWith, "", 0, false);
		StickableEv stick(id + "_submit", id, {}, 0, StickMode::ObjectCenterToParent, false);
		stick.m_scaleTo = {1, 1};
		stickable->m_stickEvs.push_back(stick);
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
