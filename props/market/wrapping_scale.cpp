#include "engine/classes.h"
#include "engine/draw.h"
#include "engine/random.h"
#include "props/behaviours/spawner_pool.h"
#include "props/home/gift_box.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/scene/runtime_object_creator.h"

namespace Kestrane::Fablion {

// Weighs food, and packs it. What is packed already is only weighed.
class FblWarpScaleMachine : public FblComponentActive,
							public IObjFallIntoSurfaceChecker,
							public ISurfaceColliderTrigger,
							public ISurfaceColliderRemoved {
	std::string m_wrapperAllowed; // kinds of boxes, with commas between
	std::string m_wrapperPath;    // the template that food is packed into
	Ref<FblSurfacePart> m_spawnPlace;
	Ref<Text> m_text;

	float m_weightCtr = 0; // of 1
	bool m_isWrapping = false;
	RoutineHandle m_progress;

public:
	void Authored(Fields& f) override {
		f("m_wrapperAllowed", m_wrapperAllowed), f("m_wrapperPath", m_wrapperPath);
		f("m_spawnPlace", m_spawnPlace), f("m_text", m_text);
	}

	void OnStartGame() override {
		auto held = HeldIn(&Object(), *Owner());
		if (!held.empty()) {
			DrawWeight();
			std::erase_if(held, [](FblObject* thing) { return thing->GetFblComponent<FblGiftBox>(); });
			Start(DelayInit(std::move(held)));
		}
		ShowWeight(m_weightCtr);
	}

	bool IsValidFallingObj(FblObject& thing) override {
		auto* box = thing.GetFblComponent<FblGiftBox>();
		if (box) return ("," + m_wrapperAllowed + ",").find("," + box->m_giftID + ",") != std::string::npos;
		auto* mover = thing.GetFblComponent<FblMoveCollider>();
		return mover && mover->HasType(ObjectType::Food);
	}
	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override { Restart(m_progress, ScaleProgress(landed.Owner())); }
	void OnObjectRemoved(IGravityable*) override {
		if (!m_isWrapping) Restart(m_progress, ResetScaleProgress());
	}

private:
	static constexpr float m_speed = 2; // full scales a second

	void DrawWeight() { m_weightCtr = RandomFloat(0.2f, 1); }
	void ShowWeight(float weight) {
		int tenths = int(std::clamp(weight, 0.0f, 1.0f) * 1000);
		if (m_text) m_text->text = std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
	}

	Routine DelayInit(std::vector<Ref<FblObject>> things) {
		co_await NextStep();
		for (FblObject* thing : things)
			if (thing) Pack(*thing, false);
	}
	Routine ScaleProgress(Ref<FblObject> thing) {
		DrawWeight();
		co_await Glide(0, m_weightCtr, m_weightCtr / m_speed, [this](float shown) { ShowWeight(shown); });
		if (thing && !thing->GetFblComponent<FblGiftBox>()) Pack(*thing, true);
	}
	Routine ResetScaleProgress() {
		co_await Glide(m_weightCtr, 0, m_weightCtr / m_speed, [this](float shown) { ShowWeight(shown); });
	}

	void Pack(FblObject& thing, bool useParticle) {
		if (!m_spawnPlace) return;
		auto& creator = *GameController()->m_runtimeObjectCreator;
		FblObject* created = creator.CloneFblObject(m_wrapperPath, m_spawnPlace, {}, useParticle, false);
		auto* box = created ? created->GetFblComponent<FblGiftBox>() : nullptr;
		if (!box) return;
		m_isWrapping = true; // the thing leaves the scale, and nobody took it
		GameController()->GetGravityController().ForceAddToSurface(
			*created, *m_spawnPlace, FblLayerController::ByHeight);
		box->InsertGift(thing);
		m_isWrapping = false;
	}
};

COMPONENT(FblWarpScaleMachine)

} // namespace Kestrane::Fablion
