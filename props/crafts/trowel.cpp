#include "engine/classes.h"
#include "props/crafts/wall_tool.h"
#include "props/travel/cement.h"
#include "roleplay/hand/drag_listeners.h"
#include "roleplay/places/collision_controller.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderCement = "CementColliderPart";

// A trowel. It takes up cement and spreads it on the brick wall until the load is used up.
class FblSpade : public FblComponentActive,
				 public IUpdateableComponent,
				 public IMoveColliderTrigger,
				 public IEndDragListener,
				 public IBrickWallDrawingTool {
	static constexpr float m_drawTimer = 12; // seconds of drawing with one load
	Color m_color;
	Ref<SpriteRenderer> m_indicatorSprite; // the load: it fades away
	Ref<SceneObject> m_pointingPosition;
	float m_timeLeft = 0; // of a load in use
	bool m_isDrawing = false, m_onDrawArea = false;

public:
	void Authored(Fields& f) override {
		f("m_color", m_color), f("m_indicatorSprite", m_indicatorSprite), f("m_pointingPosition", m_pointingPosition);
	}
	void Saved(Fields& f) override {
		if (m_indicatorSprite) f("m_indicatorAlpha", m_indicatorSprite->color.a);
		f("m_timer", m_timeLeft);
	}
	// A fresh load is 255, one in use is less than 1.
	void OnLoaded() override {
		if (m_indicatorSprite && m_indicatorSprite->color.a > 1) m_indicatorSprite->color.a /= 255;
	}

	void OnDragged(const ColliderTriggerData& data) override {
		if (data.place == "WallDrawableArea") m_onDrawArea = true;
		if (!data.IsMover(ObjectType::WallTool) || !m_indicatorSprite) return;
		auto* cement = data.place == ColliderCement ? data.placeOwner.GetFblComponent<FblCement>() : nullptr;
		if (cement) TakeUp(*cement);
		if (m_onDrawArea && m_indicatorSprite->color.a > 0) StartDrawing();
	}
	void OnExitPlace(const ColliderTriggerData& data) override {
		if (data.place == "WallDrawableArea") m_isDrawing = m_onDrawArea = false;
	}
	void OnEndDrag() override {
		m_isDrawing = false;
		StopSound("chalk");
	}

	void UpdateComponent(float dt) override {
		if (!m_isDrawing) return;
		TellMove();
		m_timeLeft -= dt;
		if (m_timeLeft < 0) m_timeLeft = 0, m_isDrawing = false;
		m_indicatorSprite->color.a = m_timeLeft / m_drawTimer;
	}

	// For the wall.
	Color SelectedColor() const override { return m_color; }
	SceneObject* PointingPosition() const override { return m_pointingPosition; }
	bool CanDraw() const override { return m_isDrawing; }
	void OnStartDraw(const std::string&) override {
		if (Sfx()) Sfx()->PlaySound("chalk", nullptr, 1, 0, false, 0.4f);
	}

private:
	void TakeUp(FblCement& cement) {
		cement.Trashing();
		m_indicatorSprite->color.a = 255;
		if (m_onDrawArea) m_timeLeft = 0; // the new load lasts as long as any
		PuffAt(*Owner());
	}
	void StartDrawing() {
		m_isDrawing = true;
		if (m_timeLeft <= 0) m_timeLeft = m_drawTimer;
	}
};

COMPONENT(FblSpade)

} // namespace Kestrane::Fablion
