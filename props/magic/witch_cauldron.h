#pragma once

#include "engine/particles.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Bubbles all the time. What is thrown in changes its colour, and phials that are dipped into it take that.
class FblWitchCauldron : public FblComponentActive,
						 public IUpdateableComponent,
						 public IPlaceColliderTrigger,
						 public IObjStickIntoPlaceColChecker {
public:
	void Authored(Fields& f) override;
	void Saved(Fields& f) override;
	void AfterInitComponent() override;
	void OnStartGame() override { UpdateColor(m_color); }
	void UpdateComponent(float dt) override;

	bool IsValidStickingObj(FblObject& object) override;
	void OnSubmitItem(const ColliderTriggerData& data) override;

	Color GetColor() const { return m_color; } // that of the last ingredient, even while it still flies

private:
	void LetBubbleRise(float size = 0);
	Routine Rise(Ref<SpriteRenderer> bubble, float size);
	void UpdateColor(Color color);
	void ChangeColor();

	static constexpr FloatRange m_betweenBubble{0.1f, 0.5f}, m_bubbleTime{0.3f, 0.8f}; // seconds
	static constexpr float m_colorChangeTime = 0.5f;
	std::string m_materialID = "Cauldron";
	Ref<SpriteRenderer> m_liquidRenderer;
	Ref<SceneObject> m_bubbleParent; // its children are the bubbles
	std::vector<Ref<SpriteRenderer>> m_bubbleList, m_standbyBubble;
	float m_nextBubbleCtr = 0;
	Color m_color, m_runtimedColor; // as it will be, and as it looks now
	RoutineHandle m_blend;
};

} // namespace Kestrane::Fablion
