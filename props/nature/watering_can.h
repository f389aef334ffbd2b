#pragma once

#include "engine/log.h"
#include "props/behaviours/tilt_in_hand.h"
#include "props/nature/soil.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

// Leans over in the hand, and waters the soil that it's held over. It never runs out.
class FblWateringCan : public TiltInHand {
protected:
	float m_dragAngle = 20, m_pourAngle = 45;
	std::vector<Ref<FblSoil>> m_interactedSoil; // those it touches

	virtual void Pouring(FblSoil& target) {
		m_pourCoroutine.Stop();
		PlaySounds({{"watering_can", true, 0, ""}});
		m_pourCoroutine = Start(Pour(&target));
	}

	virtual void PourAtOnce(FblSoil& target) {
		PlaySound("water_splash");
		target.Poured();
	}

	void FixAngle() override { Lean(m_dragAngle, m_pourAngle); }

private:
	Routine Pour(Ref<FblSoil> soil) {
		co_await Tilt(m_pourCtr, 1);
		if (m_pouringEffect) m_pouringEffect->Play();
		if (soil) soil->Poured();
	}

public:
	void Authored(Fields& f) override {
		f("m_pouringEffect", m_pouringEffect), f("m_dragAngle", m_dragAngle), f("m_pourAngle", m_pourAngle);
	}

	void OnDragged(const ColliderTriggerData& contact) override {
		auto* soil = contact.placeOwner.GetFblComponent<FblSoil>();
		if (!soil) return;
		if (std::ranges::find(m_interactedSoil, soil, &Ref<FblSoil>::Get) == m_interactedSoil.end())
			m_interactedSoil.push_back(soil);
		Pouring(*soil);
	}
	void OnExitPlace(const ColliderTriggerData& contact) override {
		auto* soil = contact.placeOwner.GetFblComponent<FblSoil>();
		if (!std::erase_if(m_interactedSoil, [&](auto& touched) { return !touched || touched == soil; })) return;
		if (m_interactedSoil.empty()) StopPouring();
		else Pouring(*m_interactedSoil.front());
		if (soil && !Owner()->IsInAction && soil->IsThirsty()) PourAtOnce(*soil); // it was let go there
	}

	void StopPouring() {
		m_pourCoroutine.Stop();
		StopSound("watering_can");
		m_pourCoroutine = Start(StopPour());
	}
};

// Filled at a well, and emptied at once over earth in which a seed sleeps.
class FblWateringBucket : public FblWateringCan {
	Ref<SceneObject> m_anchor; // by which it hangs at a well; none: by its "Handle"
	Ref<SceneObject> m_waterSign;
	bool m_fillWithWater = false;

protected:
	void FixAngle() override { Lean(20, 90); }
	void Pouring(FblSoil& target) override {
		if (!m_fillWithWater || !target.IsThirsty()) return;
		Restart(m_pourCoroutine, Empty(&target));
	}
	void PourAtOnce(FblSoil& target) override {
		if (m_fillWithWater) Spill(target);
	}

public:
	void Authored(Fields& f) override {
		FblWateringCan::Authored(f);
		f("m_anchor", m_anchor), f("m_waterSign", m_waterSign), f("m_fillWithWater", m_fillWithWater);
	}
	void AfterInitComponent() override {
		ShowWater();
		SetUpHanging();
	}
	void Saved(Fields& f) override { f.Flag("m_fillWithWater", m_fillWithWater); }
	void OnLoaded() override { ShowWater(); }

	void SetFillWithWater(bool value) {
		LogInfo("Filled");
		m_fillWithWater = value;
		ShowWater();
	}
	void SetDraggable(bool value) {
		if (auto* draggable = Owner()->GetFblComponent<FblDraggable>()) draggable->SetIsActive(value);
	}

private:
	void ShowWater() {
		if (m_waterSign) m_waterSign->SetActive(m_fillWithWater);
	}
	void SetUpHanging() {
		auto* stickable = Owner()->GetFblComponent<FblStickable>();
		if (!stickable) return;
		for (StickableEv& stick : stickable->m_stickEvs) {
			if (stick.m_eventId.find("WellHookPlace") == std::string::npos) continue;
			if (m_anchor) stick.m_moveTransform = m_anchor;
			stick.m_onStickedEv.m_eventId = "ev_bucket_stick_to_well";
		}
	}

	Routine Empty(Ref<FblSoil> soil) {
		co_await Tilt(m_pourCtr, 1);
		if (soil) Spill(*soil);
	}
	void Spill(FblSoil& soil) {
		if (m_pouringEffect) m_pouringEffect->Play();
		PlaySound("water_splash");
		SetFillWithWater(false);
		Start(Fall(&soil)); // wherever the bucket is by then
	}
	Routine Fall(Ref<FblSoil> soil) {
		co_await Seconds(0.2f);
		if (soil) soil->Poured();
	}
};

} // namespace Kestrane::Fablion
