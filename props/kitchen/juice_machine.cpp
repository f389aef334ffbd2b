#include "engine/classes.h"
#include "props/kitchen/drinkable.h"
#include "roleplay/ground/gravity_controller.h"

namespace Kestrane::Fablion {

struct JuiceMachineProp {
	Ref<SceneObject> m_button;
	Color m_color;
	std::string m_drinkID;
	void List(Fields& f) { f("m_button", m_button), f("m_color", m_color), f("m_drinkID", m_drinkID); }
};

// A button for each flavour fills what stands on the tray: a glass or a jug.
class FblRefillMachine : public FblComponentActive,
						 public IUserInputTap,
						 public ISurfaceColliderTrigger,
						 public ISurfaceColliderRemoved,
						 public IObjFallIntoSurfaceChecker {
	std::vector<JuiceMachineProp> m_properties;
	Ref<SpriteRenderer> m_refillSign; // takes the colour of what is poured
	Ref<FblDrinkBaseRefillable> m_currentGlass;
	bool m_refilling = false;

public:
	void Authored(Fields& f) override { f("m_properties", m_properties), f("m_refillSign", m_refillSign); }
	void OnStartGame() override {
		Owner()->Parenting().Loop([this](FblObject& child) {
			if (auto* glass = GlassOf(child)) m_currentGlass = glass;
		});
		Owner()->Tweener().ShowEnd("tw_reset");
	}
	bool IsValidFallingObj(FblObject& object) override {
		auto* drinkable = object.GetFblComponent<FblDrinkable>();
		return GlassOf(object) && (!drinkable || drinkable->m_isRefillable);
	}
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (auto* glass = GlassOf(*landed.Owner())) m_currentGlass = glass;
	}
	void OnObjectRemoved(IGravityable* removed) override {
		if (!m_currentGlass || !removed || removed->Owner() != m_currentGlass->Owner()) return;
		if (m_refilling) Reset();
		m_currentGlass = nullptr;
	}
	void OnTap(Collider2D& pressed) override {
		auto flavour = std::ranges::find_if(m_properties, [&](const JuiceMachineProp& flavour) {
			return flavour.m_button && pressed.Object().IsBelow(*flavour.m_button);
		});
		if (flavour == m_properties.end()) return;
		PlaySound("button");
		if (!m_refilling && m_currentGlass && !m_currentGlass->IsFull()) Fill(*flavour);
	}

protected:
	virtual FblDrinkBaseRefillable* GlassOf(FblObject& object) const {
		return object.GetFblComponent<FblDrinkBaseRefillable>();
	}

private:
	void Fill(const JuiceMachineProp& flavour) {
		m_refilling = true;
		if (m_refillSign) m_refillSign->color = flavour.m_color;
		PlaySound("pour", true);
		Owner()->Tweener().StopTween("tw_reset");
		Owner()->Tweener().PlayExistingTween({"tw_fill"});
		FblDrinkBaseRefillable& glass = *m_currentGlass;
		glass.SetDragActive(false);
		glass.SetRefilling(true, ToColor32(flavour.m_color), nullptr, flavour.m_drinkID);
		glass.OnGlassFull = [machine = Ref(this), glass = m_currentGlass, before = glass.OnGlassFull] {
			if (before) before();
			if (glass) glass->OnGlassFull = before;
			if (machine && machine->m_currentGlass == glass) machine->GlassFullCheck();
		};
	}
	void GlassFullCheck() {
		m_currentGlass->SetDragActive(true);
		Reset();
	}
	void Reset() {
		m_refilling = false;
		StopSound("pour", true);
		Owner()->Tweener().StopTween("tw_fill");
		Owner()->Tweener().PlayExistingTween({"tw_reset"});
	}
};

// Takes glasses alone.
class FblJuiceMachine : public FblRefillMachine {
protected:
	FblDrinkBaseRefillable* GlassOf(FblObject& object) const override { return object.GetFblComponent<FblDrinkable>(); }
};

COMPONENT(FblRefillMachine)
COMPONENT(FblJuiceMachine)

} // namespace Kestrane::Fablion
