#pragma once

#include "props/behaviours/strokes.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Takes up medicine from an ointment and gives it to wounds. The wound that it heals uses it up, unless it lasts, like
// an ice pack.
class FblCotton : public FblComponentActive, public IMoveColliderTrigger {
public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void OnLoaded() override;
	void OnDragged(const ColliderTriggerData& contact) override; // a stroke

	void ToggleMeds(bool statement, bool withSound);
	void UseUp();
	bool HoldsMedicine() const { return IsMedApplied && !m_isOverused && (m_medicineSprite || m_lasts); }

private:
	Ref<SpriteRenderer> m_medicineSprite; // shows whether it has some; what lasts needs none
	bool IsMedApplied = false, m_isOverused = false, m_lasts = false;
};

class IHealable {
public:
	virtual ~IHealable() = default;
	std::function<void()> OnDoneHeal;
};

// Heals by strokes of a pad with medicine.
class HealedByStrokes : public RubbedByStrokes, public IHealable {
public:
	HealedByStrokes() : RubbedByStrokes(3) {}
	void Authored(Fields& f) override;

protected:
	bool TakeStroke(FblCotton& cotton);
	virtual void OnHealed(FblCotton*) {}

private:
	SfxData m_appliedSfx{"applymed", true, 0, ""}, m_cureSfx{"cling", true, 0, ""};
};

// Fades and is gone, until the next visit.
class FblWound : public HealedByStrokes {
public:
	void InitComponent() override;
	void Heal(FblCotton& cotton); // one stroke

private:
	void Show(float progress) override;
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
	void Reset() { StartAnew(); }
	bool IsDone() const { return IsRubbed(); }

	bool m_isAppliable = false;
	std::function<void()> OnApplyFirstTime;

private:
	void Show(float progress) override;
	Ref<SpriteRenderer> m_applianceTarget;
};

} // namespace Kestrane::Fablion
