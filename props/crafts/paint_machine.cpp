#include "engine/classes.h"
#include "props/crafts/paint_bucket.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Fills the bucket that stands in it with the colour that its window shows. Two arrows move the colours along.
class FblPaintMachine : public FblComponentActive, public IPlaceColliderTrigger, public IUserInputTap {
	Ref<FblTapArea> m_nextColorButton, m_prevColorButton, m_pourColorButton;
	Ref<SceneObject> m_colorGroup; // behind the window, one child for each colour
	SfxData m_buttonSfx{"button", ""}, m_pourPaintSfx{"stick_light", ""};
	Ref<FblPaintBucket> m_bucket;
	RoutineHandle m_slide;
	float m_colorGroupStartXPos = 0;
	int m_colorIndex = 0;

public:
	void Authored(Fields& f) override {
		f("m_nextColorButton", m_nextColorButton), f("m_prevColorButton", m_prevColorButton);
		f("m_pourColorButton", m_pourColorButton), f("m_colorGroup", m_colorGroup);
		f("m_buttonSfx", m_buttonSfx), f("m_pourPaintSfx", m_pourPaintSfx);
	}
	void InitComponent() override {
		if (m_colorGroup) m_colorGroupStartXPos = m_colorGroup->LocalPosition().x;
	}
	void OnStartGame() override { SetBucket(Object().GetBelow<FblPaintBucket>(Search::ActiveOnly)); }
	void Saved(Fields& f) override { f("m_colorIndex", m_colorIndex); }
	void OnLoaded() override {
		if (!HasColor(m_colorIndex)) m_colorIndex = 0;
		MoveColors(PositionOf(m_colorIndex));
	}

	void OnTap(Collider2D& pressed) override {
		if (IsOf(pressed, m_nextColorButton)) SelectColor(m_colorIndex + 1);
		else if (IsOf(pressed, m_prevColorButton)) SelectColor(m_colorIndex - 1);
		else if (IsOf(pressed, m_pourColorButton)) PourColor();
	}
	void OnSubmitItem(const ColliderTriggerData& data) override {
		SetBucket(data.mover.GetFblComponent<FblPaintBucket>());
	}
	// Another bucket that is only carried past changes nothing.
	void OnRemoveItem(const ColliderTriggerData& data) override {
		if (m_bucket && m_bucket->Owner() == &data.mover) SetBucket(nullptr);
	}

private:
	bool HasColor(int index) const { return m_colorGroup && index >= 0 && size_t(index) < m_colorGroup->ChildCount(); }
	float PositionOf(int index) const {
		return HasColor(index) ? m_colorGroupStartXPos - m_colorGroup->Child(size_t(index)).LocalPosition().x : 0;
	}
	void MoveColors(float x) {
		if (m_colorGroup) m_colorGroup->SetLocalPosition({x, m_colorGroup->LocalPosition().y});
	}

	void SetBucket(FblPaintBucket* bucket) {
		m_bucket = bucket;
		Owner()->Tweener().StopTween(bucket ? "tw_lightoff" : "tw_lighton");
		Owner()->Tweener().PlayTween(bucket ? "tw_lighton" : "tw_lightoff");
	}
	void SelectColor(int index) {
		PlaySounds({m_buttonSfx});
		if (!HasColor(index)) return;
		m_colorIndex = index;
		float from = m_colorGroup->LocalPosition().x;
		Restart(m_slide, Glide(from, PositionOf(index), 0.1f, [this](float x) { MoveColors(x); }));
	}
	void PourColor() {
		if (!m_bucket) return;
		PlaySounds({m_pourPaintSfx});
		m_bucket->ChangeColor(m_colorIndex);
	}
};

COMPONENT(FblPaintMachine)

} // namespace Kestrane::Fablion
