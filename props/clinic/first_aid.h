#pragma once

#include "roleplay/interaction/collision_controller.h"
#include "tween/interpolation.h"

namespace Kestrane::Fablion {

// Takes up medicine from an ointment and gives it to wounds. The wound that it heals uses it up.
class FblCotton : public FblComponentActive, public IMoveColliderTrigger {
public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void OnDragged(const ColliderTriggerData& contact) override; // a stroke

	void ToggleMeds(bool statement, bool withSound);
	void UseUp();
	bool HoldsMedicine() const { return IsMedApplied && !m_isOverused && m_medicineSprite; }

private:
	Ref<SpriteRenderer> m_medicineSprite;
	bool IsMedApplied = false, m_isOverused = false;
};

class IHealable {
public:
	virtual ~IHealable() = default;
	std::function<void()> OnDoneHeal;
};

// Heals by strokes of a pad with medicine: a new one each time that the pad comes. While one takes effect, the next
// doesn't count.
class HealedByStrokes : public FblComponentActive, public IUpdateableComponent, public IHealable {
public:
	void Authored(Fields& f) override;
	void InitComponent() override { m_collideTimes = m_numberOfCollides; }
	void UpdateComponent(float dt) override;
	bool IsHealed() const { return m_collideTimes == 0 && !m_fade; }

protected:
	bool TakeStroke(FblCotton& cotton);
	float Healed() const { return 1 - float(m_collideTimes) / float(m_numberOfCollides); } // 0 to 1
	virtual void Show(float healed) = 0;
	virtual void OnHealed(FblCotton*) {}

	int m_numberOfCollides = 3, m_collideTimes = 0; // strokes: in all, and left

private:
	SfxData m_appliedSfx{"applymed", true, 0, ""}, m_cureSfx{"cling", true, 0, ""};
	std::shared_ptr<InterpolationFloat> m_fade;
};

// Fades and is gone, until the next visit.
class FblWound : public HealedByStrokes {
public:
	void InitComponent() override;
	void Heal(FblCotton& cotton); // one stroke
	void Reset();

private:
	void Show(float healed) override;
	void OnHealed(FblCotton* cotton) override;
	std::vector<Ref<SpriteRenderer>> m_sprites;
};

// Part of a machine that is treated like a wound. Here a picture appears: the cream on a belly.
class FblMedAppliance : public HealedByStrokes {
public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void Apply(FblCotton& cotton); // one stroke
	void Reset();
	bool IsDone() const { return IsHealed(); }

	bool m_isAppliable = false;
	std::function<void()> OnApplyFirstTime;

private:
	void Show(float healed) override;
	Ref<SpriteRenderer> m_applianceTarget;
};

// Rubbed over a pad, it gives it medicine.
class FblWoundOintment : public FblComponentActive, public IMoveColliderTrigger {
public:
	void OnDragged(const ColliderTriggerData& contact) override;
};

} // namespace Kestrane::Fablion
