#include "engine/classes.h"
#include "roleplay/interaction/collision_controller.h"
#include "roleplay/interaction/gravityable.h"

namespace Kestrane::Fablion {

// Takes what is dropped into it down through its net, and lets it fall.
class FblBasketRing : public FblComponentActive, public IPlaceColliderTrigger, public IObjStickIntoPlaceColChecker {
	static constexpr const char* m_goalTween = "tw_goal"; // moves the place, with what is in it
	static constexpr float m_glide = 0.25f;               // seconds until a thing is in the ring
	std::string m_goalSfx;
	float m_width = 1.3f; // of the widest thing that fits through

public:
	void Authored(Fields& f) override {
		FblComponentActive::Authored(f);
		f("m_goalSfx", m_goalSfx), f("m_width", m_width);
	}

	// It was left while something fell through.
	void OnStartGame() override {
		for (FblUnmoveColliderPart* place : Owner()->ComponentSystem().UnmoveColliderPart())
			for (FblObject* thing : place->Object().GetAllBelow<FblObject>()) Start(LetThrough(thing, place));
	}

	bool IsValidStickingObj(FblObject& thing) override {
		auto* gravityable = thing.GetFblComponent<FblGravityable>();
		BoxCollider2D* bottom = gravityable ? gravityable->BottomPart().Box2D() : nullptr;
		return bottom && bottom->size.x <= m_width;
	}

	void OnSubmitItem(const ColliderTriggerData& data) override { Start(LetThrough(&data.mover, data.collidedPart2)); }

private:
	Routine LetThrough(Ref<FblObject> thing, Ref<FblUnmoveColliderPart> place) {
		co_await Seconds(m_glide);
		if (!thing || !place || !thing->Object().IsBelow(place->Object())) co_return; // taken out again
		PlaySound(m_goalSfx);
		Vector3 ring = place->Object().LocalPosition();
		Owner()->Tweener().PlayOrGoOn(m_goalTween, [thing, place, ring] {
			if (thing && place && thing->Object().IsBelow(place->Object())) LetFall(*thing);
			if (place) place->Object().SetLocalPosition(ring);
		});
	}
};

COMPONENT(FblBasketRing)

} // namespace Kestrane::Fablion
