#include "engine/classes.h"
#include "engine/resources.h"
#include "framework/string_ext.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/model/constants.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// A food that can be dipped. It then has its coating, which is hidden until then, and sits on any dip stick.
class ChocoSauceToping : public FblComponentActive, public IMoveColliderTrigger {
	std::string m_applyTweenId;
	std::vector<SfxData> m_applySfx{SfxData{"ketchup", ""}};
	RoutineHandle m_dip;

public:
	Ref<SceneObject> m_target; // the coating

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
	// By hand it works as well, unless the food is only carried past.
	void OnDragged(const ColliderTriggerData& data) override {
		if (IsChocolate(data)) Restart(m_dip, Dip());
	}
	void OnExitPlace(const ColliderTriggerData& data) override {
		if (IsChocolate(data)) m_dip.Stop();
	}
	void OnPlaceSubmit(const ColliderTriggerData& data) override {
		if (IsChocolate(data)) Apply();
	}
	void Apply() {
		if (m_target->IsSelfActive()) return;
		PlaySounds(m_applySfx, true);
		m_target->SetActive(true);
		if (!m_applyTweenId.empty()) Owner()->Tweener().PlayTween(m_applyTweenId);
	}

private:
	static bool IsChocolate(const ColliderTriggerData& data) { return data.place == "AddToppingPlace"; } // no stick's
	Routine Dip() {
		co_await Seconds(0.5f);
		Apply();
	}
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

// The coating of a food that has none drawn for it: chocolate, cut by the food's own picture.
//
//	"Dippable": {}
class Dippable : public Builder {
public:
	void Authored(Fields&) override {}
	void Build(SceneObject& object) override {
		SceneObject* picture = object.Find("Parts/Picture");
		SpritePtr chocolate = LoadSprite("Sprites/Cafe/chocolate-coat");
		if (!picture || !chocolate) return;
		SceneObject& coating = AddChild(*picture->Parent(), "Coating", picture->LocalPosition().XY());
		coating.SetLocalScale({0.94f, 0.94f, 1}); // within the outline
		coating.Add<SpriteMask>().sprite = picture->Get<SpriteRenderer>()->sprite;
		auto& glaze = AddPicture(coating, "Glaze", chocolate, {}, 1);
		glaze.mask = MaskInteraction::VisibleInside;
		glaze.Object().tag = Constants::NonPartTag;
		object.Add<ChocoSauceToping>().m_target = &coating;
	}
};

COMPONENT(ChocoSauceToping)
COMPONENT(ToppingStick)
BUILDER(Dippable)

} // namespace Kestrane::Fablion
