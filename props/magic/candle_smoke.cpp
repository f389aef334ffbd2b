#include "engine/classes.h"
#include "engine/particles.h"
#include "props/constants.h"
#include "props/home/tap_light.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/places/collision_controller.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

static constexpr const char* TwEndPourRotationName = "tw_end_pour_rotation";
static constexpr const char* ColliderCandleLiquid = "CandleLiquidPlace";

// A candle that smokes in the colour of its wax while it burns.
class FblCandleSmoke : public FblTapLight,
					   public IUpdateableComponent,
					   public IOnEnterCharPanel,
					   public IOnExitCharPanel {
	static constexpr float m_colorTime = 0.5f;
	Ref<SpriteRenderer> m_liquid; // the wax
	Ref<ParticleSystem> m_smoke;
	FloatRange m_defaultParticleSize;
	RoutineHandle m_blend;

public:
	void Authored(Fields& f) override {
		FblTapLight::Authored(f);
		f("m_liquid", m_liquid), f("m_smoke", m_smoke);
	}
	void InitComponent() override {
		FblTapLight::InitComponent();
		if (m_smoke) m_defaultParticleSize = m_smoke->startSize;
	}
	void Saved(Fields& f) override {
		FblTapLight::Saved(f);
		Color wax = m_liquid ? m_liquid->color : Color();
		f("m_r", wax.r), f("m_g", wax.g), f("m_b", wax.b);
		SetColor(wax);
	}
	void UpdateComponent(float) override {
		if (!m_smoke) return;
		float size = std::min(std::fabs(m_smoke->Object().Scale().x), 1.0f); // a small candle smokes less
		m_smoke->startSize = {m_defaultParticleSize.min * size, m_defaultParticleSize.max * size};
	}

	void OnEnterCharPanel() override { SetSmoking(false); }
	void OnExitCharPanel() override { SetSmoking(m_isOn); }

	// Towards that colour, or it stays as it is by now.
	void ChangeColor(bool isChange, Color targetColor) {
		m_blend.Stop();
		if (!isChange || !m_liquid) return;
		m_blend = Start(Glide(m_liquid->color, targetColor, m_colorTime, [this](Color color) { SetColor(color); }));
	}

protected:
	void Switch() override {
		FblTapLight::Switch();
		SetSmoking(m_isOn);
	}
	void ShowAtOnce() override {
		FblTapLight::ShowAtOnce();
		if (m_liquid) SetColor(m_liquid->color);
		SetSmoking(m_isOn && !Object().GetAbove<CharacterPanelUI>());
	}

private:
	void SetColor(Color color) {
		color.a = 1;
		if (m_liquid) m_liquid->color = color;
		if (m_smoke) m_smoke->startColor = {{0, color}};
	}
	void SetSmoking(bool isSmoking) { SetPlaying({m_smoke}, isSmoking); }
};

// A bottle of coloured wax. Held over such a candle, it tips and pours.
class FblCandleLiquid : public FblComponentActive, public IMoveColliderTrigger {
	static constexpr float m_pourRotation = 40, m_pourRotateInterval = 0.2f;
	Color m_color;
	Ref<ParticleSystem> m_drops;

public:
	void Authored(Fields& f) override { f("m_color", m_color), f("m_drops", m_drops); }
	void InitComponent() override {
		SceneObject* part = Owner()->Parts().Trans();
		if (!part) return;
		for (auto& [id, angle] : {std::pair(Constants::TwPourRotationName, m_pourRotation),
				 std::pair(TwEndPourRotationName, part->LocalAngle())})
			Owner()->Tweener().AddTween(
				CTweenRotation(id, TargetType::Transform, *part, {RotationData(angle, m_pourRotateInterval)}));
		if (m_drops) m_drops->startColor = {{0, m_color}};
	}

	void OnDragged(const ColliderTriggerData& data) override { SetPour(data, true); }
	void OnExitPlace(const ColliderTriggerData& data) override { SetPour(data, false); }

private:
	void SetPour(const ColliderTriggerData& over, bool isPouring) {
		if (!StringExt::ToLower(over.place).starts_with(StringExt::ToLower(ColliderCandleLiquid))) return;
		Owner()->Tweener().StopTween(isPouring ? TwEndPourRotationName : Constants::TwPourRotationName);
		Owner()->Tweener().PlayTween(isPouring ? Constants::TwPourRotationName : TwEndPourRotationName);
		SetPlaying({m_drops}, isPouring);
		if (isPouring) PlaySound("ketchup");
		if (auto* candle = over.placeOwner.GetFblComponent<FblCandleSmoke>()) candle->ChangeColor(isPouring, m_color);
	}
};

COMPONENT(FblCandleSmoke)
COMPONENT(FblCandleLiquid)

} // namespace Kestrane::Fablion
