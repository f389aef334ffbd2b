#include "engine/classes.h"
#include "engine/particles.h"
#include "engine/resources.h"
#include "engine/routine.h"
#include "props/behaviours/tap_switch.h"
#include "roleplay/places/colliders.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/places/stickable.h"

namespace Kestrane::Fablion {

struct FlaskColorCombination {
	const char *m_color1, *m_color2, *m_result;
};

struct FlaskMixingConstants {
	static constexpr FlaskColorCombination FLASKCOMBINATION[] = {
		{"blue", "yellow", "green"}, {"blue", "red", "pink"}, {"red", "yellow", "orange"}};

	// Empty: they don't mix. What is mixed already covers whatever it is poured into.
	static std::string GetCombinationColor(const std::string& poured, const std::string& below) {
		for (auto& [color1, color2, result] : FLASKCOMBINATION)
			if (poured == result) return poured;
		for (auto& [color1, color2, result] : FLASKCOMBINATION)
			if ((poured == color1 && below == color2) || (poured == color2 && below == color1)) return result;
		return "";
	}
};

// Held over another flask for a moment it pours: both colours make a third one there. Over a flame that boils away
// again, whichever came first.
class MixingFlask : public FblComponentActive,
					public IUpdateableComponent,
					public IMoveColliderTrigger,
					public IStickedDoneListener {
	std::string m_baseColorID;
	Ref<SpriteRenderer> m_combinedColorSprite; // over its own colour; a dropper has none: nothing is poured into it
	Ref<ParticleSystem> m_smokeParticle;
	std::string m_combinedColorID; // empty: its own colour
	RoutineHandle m_combine, m_fade;
	std::vector<Ref<MixingFlask>> m_touched; // several, where they stand side by side
	Ref<MixingFlask> m_below;                // the nearest of them: what it is poured into

public:
	void Authored(Fields& f) override {
		f("m_baseColorID", m_baseColorID), f("m_combinedColorSprite", m_combinedColorSprite);
		f("m_smokeParticle", m_smokeParticle);
	}
	void Saved(Fields& f) override { f("m_combinedColorID", m_combinedColorID); }
	void OnLoaded() override { SetMixColor(m_combinedColorID, false); }
	void UpdateComponent(float) override {
		AimAtNearest();
		if (!m_combinedColorID.empty() && !m_fade.IsRunning() && IsOverFlame()) Cook();
	}

	void OnDragged(const ColliderTriggerData& data) override {
		if (m_smokeParticle) m_smokeParticle->Stop();
		if (auto* flask = FlaskAt(data)) m_touched.push_back(flask);
	}
	void OnExitPlace(const ColliderTriggerData& data) override { std::erase(m_touched, FlaskAt(data)); }
	void OnSticked(FblPlaceColliderPart&) override {
		if (IsOverFlame()) Cook();
	}

private:
	const std::string& CurrentColor() const { return m_combinedColorID.empty() ? m_baseColorID : m_combinedColorID; }

	static MixingFlask* FlaskAt(const ColliderTriggerData& data) {
		bool isMouth = data.place == "FlaskMixingColliderPlacePart";
		return isMouth ? data.placeOwner.GetFblComponent<MixingFlask>() : nullptr;
	}
	bool IsOverFlame() const {
		auto* place = Owner()->Parenting().GetUnmoveColliderPart();
		if (!place || place->Object().name != "FlaskMixingCookPlace") return false;
		auto* burner = place->OwnerObject()->GetFblComponent<FblTapSwitch>();
		return !burner || burner->IsOn(); // without a switch it always burns
	}
	float DistanceTo(const MixingFlask& flask) const {
		return Distance(Owner()->RootTransform().Pos(), flask.Owner()->RootTransform().Pos());
	}

	void AimAtNearest() {
		MixingFlask* nearest = nullptr;
		for (MixingFlask* flask : m_touched)
			if (flask && (!nearest || DistanceTo(*flask) < DistanceTo(*nearest))) nearest = flask;
		if (m_below == nearest) return;
		m_below = nearest;
		m_combine.Stop();
		if (nearest) m_combine = Start(Pour());
	}
	Routine Pour() {
		co_await Seconds(0.5f);
		if (!m_below) co_return;
		std::string result = FlaskMixingConstants::GetCombinationColor(CurrentColor(), m_below->CurrentColor());
		if (result.empty()) co_return;
		m_below->SetMixColor(result, true);
		m_below->PlaySound("puff", true);
	}

	void Cook() {
		if (m_smokeParticle) m_smokeParticle->Play();
		PlaySounds({SfxData("fire_start", false, 0.1f, "")}, true);
		SetMixColor("", true);
	}

	void SetMixColor(const std::string& id, bool withAnimation) {
		if (!m_combinedColorSprite) return;
		m_combinedColorID = id;
		SpritePtr liquid = id.empty() ? nullptr : LoadSprite("Sprites/Flask/" + id);
		if (liquid) m_combinedColorSprite->sprite = liquid;
		if (withAnimation) Restart(m_fade, liquid ? FadeTo(1, 0, 0.5f) : FadeTo(0, 0.1f, 1));
		else SetAlpha(liquid ? 1 : 0);
	}
	Routine FadeTo(float alpha, float delay, float seconds) {
		co_await Seconds(delay);
		co_await Glide(
			m_combinedColorSprite->color.a, alpha, seconds, [this](float now) { SetAlpha(now); }, Easing::InQuad);
	}
	void SetAlpha(float alpha) { m_combinedColorSprite->color.a = alpha; }
};

COMPONENT(MixingFlask)

} // namespace Kestrane::Fablion
