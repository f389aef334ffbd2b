#include "engine/classes.h"
#include "props/behaviours/auto_tween.h"
#include "props/constants.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/water_area.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"

namespace Kestrane::Fablion {

// Floats in deep water, tinted by it, and bobs there.
class MonsterToy : public FblComponentActive,
				   public IUpdateableComponent,
				   public IStartDragListener,
				   public IMoveColliderTrigger {
	Ref<SceneObject> m_spriteMain;
	Ref<FblAutoTweenFloat> m_floatTween;

public:
	void Authored(Fields& f) override { f("m_spriteMain", m_spriteMain), f("m_floatTween", m_floatTween); }
	void InitComponent() override {
		if (m_floatTween) m_floatTween->InitAutoTween(*Owner());
	}
	void UpdateComponent(float dt) override {
		if (m_floatTween) m_floatTween->UpdateAutoTween(dt);
	}
	void OnStartGame() override {
		SceneObject* water = Owner()->RootTransform().GetParent();
		auto* part = water ? water->Get<FblPlaceColliderPart>() : nullptr;
		if (part && StringExt::Contains(water->name, Constants::ColliderDeepWater)) Float(part);
	}

	void OnPlaceSubmit(const ColliderTriggerData& contact) override {
		if (contact.place.find(Constants::ColliderDeepWater) == std::string::npos) return;
		PlaySound("fish_to_water");
		Float(contact.collidedPart2);
	}
	void OnStartDrag() override {
		if (m_spriteMain) m_spriteMain->SetLocalScale({1, 1, 1}), m_spriteMain->SetLocalPosition({});
		Float(nullptr);
	}

private:
	void Float(FblUnmoveColliderPart* water) {
		auto& waters = GameController()->GetWaterSurfaceController();
		if (water) waters.AddDeepWaterMaterial(*Owner(), water->GetUnmoveCollideableData()->m_waterColor);
		else waters.RemoveDeepWaterMaterial(*Owner());
		if (!m_floatTween) return;
		if (water) m_floatTween->PlayAutoTween();
		else m_floatTween->StopAutoTween();
	}
};

COMPONENT(MonsterToy)

} // namespace Kestrane::Fablion
