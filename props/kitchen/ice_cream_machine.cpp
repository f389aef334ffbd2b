#include "engine/classes.h"
#include "framework/string_ext.h"
#include "props/behaviours/spawner_pool.h"
#include "props/kitchen/food_marks.h"
#include "props/kitchen/ice_cream_cone.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

// One button gives a cone; the other turns the fruit in the bowl into ice cream.
class FblIceCreamMachine : public FblComponentActive, public IObjFallIntoSurfaceChecker, public IUserInputTap {
	static constexpr const char *m_tweenOn = "tw_on", *m_tweenOff = "tw_off", *m_tweenReset = "tw_reset";

	struct IceCreamFruit {
		std::string m_iceCreamPrefabPath; // below "Prefabs/Objects/"
		std::vector<std::string> m_fruitIds;
		void List(Fields& f) { f("m_iceCreamPrefabPath", m_iceCreamPrefabPath), f("m_fruitIds", m_fruitIds); }
	};

	Ref<FblTapArea> m_coneButton, m_iceCreamButton;
	SpawnerPool m_conePool;
	Ref<FblUnmoveColliderPart> m_coneSpawnSurface;
	std::vector<IceCreamFruit> m_iceCreamSettings;
	bool m_isBusy = false;

public:
	void Authored(Fields& f) override {
		f("m_coneButton", m_coneButton), f("m_iceCreamButton", m_iceCreamButton);
		f("m_conePool", m_conePool.m_gameObjectPool), f("m_coneSpawnSurface", m_coneSpawnSurface);
		f("m_iceCreamSettings", m_iceCreamSettings);
	}
	void InitComponent() override { m_conePool.Initialize(); }
	void OnStartGame() override { Owner()->Tweener().PlayTween(m_tweenReset); }
	bool IsValidFallingObj(FblObject& obj) override { return obj.GetFblComponent<FblIceCreamCone>(); }
	void OnTap(Collider2D& pressed) override {
		if (m_isBusy) return;
		if (IsOf(pressed, m_coneButton)) SpawnCone();
		if (IsOf(pressed, m_iceCreamButton)) SpawnIceCream();
	}

private:
	void SpawnCone() {
		if (!m_coneSpawnSurface || m_coneSpawnSurface->IsFblObjectChildFull()) return;
		FblObject* cone = m_conePool.PutOut(m_coneSpawnSurface);
		if (!cone) return;
		PlaySound("drink_machine_lever");
		PuffAt(*cone);
	}

	void SpawnIceCream() {
		auto* cone = FirstOn<FblIceCreamCone>(*Owner());
		auto* fruit = FirstOn<FblFruit>(*Owner());
		if (!cone || !fruit) return;
		auto* setting = LineFor(m_iceCreamSettings, &IceCreamFruit::m_fruitIds, fruit->m_fruitID);
		FblObject* ice = setting ? AddIceCream(*cone, setting->m_iceCreamPrefabPath, {0, 0.4f}) : nullptr;
		if (!ice) return;
		ShowFruit(*ice, fruit->Look());
		ice->RootTransform().SetLocalScale({1.2f, 1.2f});
		m_isBusy = true;
		PlaySound("drink_machine_lever");
		GameController()->GetDestructionController().ToTrash(*fruit->Owner());
		Owner()->Tweener().PlayOrGoOn(m_tweenOn, [machine = Ref(this)] {
			if (machine) machine->SwitchOff();
		});
	}
	void SwitchOff() {
		PlaySound("drink_machine");
		Owner()->Tweener().PlayOrGoOn(m_tweenOff, [machine = Ref(this)] {
			if (machine) machine->m_isBusy = false;
		});
	}
};

// A button for each flavour.
class FblIceCreamMachineType2 : public FblComponentActive, public IObjFallIntoSurfaceChecker, public IUserInputTap {
	struct IceCreamMachineProperty {
		Ref<SceneObject> m_button;
		std::string m_prefabPath; // below "Prefabs/Objects/"
		void List(Fields& f) { f("m_button", m_button), f("m_prefabPath", m_prefabPath); }
	};
	std::vector<IceCreamMachineProperty> m_properties;

public:
	void Authored(Fields& f) override { f("m_properties", m_properties); }
	bool IsValidFallingObj(FblObject& obj) override { return obj.GetFblComponent<FblIceCreamCone>(); }
	void OnTap(Collider2D& pressed) override {
		auto isTapped = [&](auto& flavour) { return flavour.m_button && pressed.Object().IsBelow(*flavour.m_button); };
		auto flavour = std::ranges::find_if(m_properties, isTapped);
		if (flavour == m_properties.end()) return;
		PlaySound("button");
		auto* cone = FirstOn<FblIceCreamCone>(*Owner());
		FblObject* ice = cone ? AddIceCream(*cone, flavour->m_prefabPath, {}) : nullptr;
		if (ice) PlaceAsStuck(*ice, cone->m_iceCreamPlace->Object().name);
	}

private:
	// As it would lie there, had the child put it there.
	static void PlaceAsStuck(FblObject& ice, const std::string& place) {
		auto* mover = ice.GetFblComponent<FblMoveCollider>();
		auto* stickable = ice.GetFblComponent<FblStickableCore>();
		if (!mover || !stickable) return;
		auto rule = std::ranges::find_if(mover->m_collisionTriggers,
			[&](auto& known) { return StringExt::Matches(place, known.m_otherColliderId, known.m_comparisonOther); });
		if (rule == mover->m_collisionTriggers.end()) return;
		auto stick = std::ranges::find_if(
			stickable->m_stickEvs, [&](auto& ev) { return ev.m_eventId.starts_with(rule->m_senderEv.m_eventId); });
		if (stick == stickable->m_stickEvs.end()) return;
		ice.RootTransform().SetLocalPos(stick->m_offset);
		ice.RootTransform().SetLocalScale(stick->m_scaleTo);
		ice.RootTransform().SetLocalRotation(stick->m_rotation);
	}
};

COMPONENT(FblIceCreamMachine)
COMPONENT(FblIceCreamMachineType2)

} // namespace Kestrane::Fablion
