#include "engine/classes.h"
#include "engine/particles.h"
#include "engine/resources.h"
#include "engine/routine.h"
#include "roleplay/interaction/colliders.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/stickable.h"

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

// Held over another flask it pours: both colours make a third one there. Over a flame that boils away again.
class MixingFlask : public FblComponentActive, public IMoveColliderTrigger, public IStickedDoneListener {
	std::string m_baseColorID;
	Ref<SpriteRenderer> m_combinedColorSprite; // over its own colour
	Ref<ParticleSystem> m_smokeParticle;
	std::string m_combinedColorID; // empty: its own colour
	RoutineHandle m_combine, m_fade;
	Ref<MixingFlask> m_below; // what it is poured into: the last one of several side by side

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_baseColorID", m_baseColorID), f("m_combinedColorSprite", m_combinedColorSprite);
		f("m_smokeParticle", m_smokeParticle);
	}
	void Saved(Fields& f) override { f("m_combinedColorID", m_combinedColorID); }
	void OnLoaded() override { SetMixColor(m_combinedColorID, false); }

	void OnDragged(const ColliderTriggerData& data) override {
		if (m_smokeParticle) m_smokeParticle->Stop();
		auto* below = data.placeOwner.GetFblComponent<MixingFlask>();
		if (data.place != "FlaskMixingColliderPlacePart" || !below) return;
		std::string result = FlaskMixingConstants::GetCombinationColor(CurrentColor(), below->CurrentColor());
		if (result.empty()) return;
		m_below = below;
		Restart(m_combine, Pour(result));
	}
	void OnExitPlace(const ColliderTriggerData& data) override {
		if (m_below && m_below->Owner() == &data.placeOwner) m_combine.Stop();
	}
	void OnSticked(FblPlaceColliderPart& place) override {
		if (place.Object().name == "FlaskMixingCookPlace") Cook();
	}

private:
	const std::string& CurrentColor() const { return m_combinedColorID.empty() ? m_baseColorID : m_combinedColorID; }

	Routine Pour(std::string result) {
		co_await Seconds(0.5f);
		if (!m_below) co_return;
		m_below->SetMixColor(result, true);
		m_below->PlaySound("puff", true);
	}

	void Cook() {
		if (m_smokeParticle) m_smokeParticle->Play();
		PlaySounds({SfxData("fire_start", false, 0.1f, "")}, true);
		SetMixColor("", true);
	}

	void SetMixColor(const std::string& id, bool withAnimation) {
		m_combinedColorID = id;
		SpritePtr liquid = id.empty() ? nullptr : LoadSprite("Sprites/Flask/" + id);
		if (liquid) m_combinedColorSprite->sprite = liquid;
		float alpha = liquid ? 1 : 0;
		if (!withAnimation) return SetAlpha(alpha);
		float seconds = liquid ? 0.5f : 1;
		Restart(m_fade, Glide(m_combinedColorSprite->color.a, alpha, seconds, [this](float now) { SetAlpha(now); }));
	}
	void SetAlpha(float alpha) { m_combinedColorSprite->color.a = alpha; }
};

COMPONENT(MixingFlask)

} // namespace Kestrane::Fablion
