#include "engine/classes.h"
#include "engine/draw.h"
#include "props/constants.h"
#include "props/garage/cleaning.h"
#include "roleplay/game_controller.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/places/stickable.h"
#include "roleplay/scene/particle_pool.h"

namespace Kestrane::Fablion {

static constexpr const char* ColliderCleaningSubmit = "CleaningColliderSubmitPart";

// The flat part under a wheel: smaller with every stroke of the pump.
class FblFlatTire : public FblComponentActive {
	Ref<SpriteRenderer> m_sprite;
	RoutineHandle m_shrinking;

public:
	bool IsDone = false;

	void Authored(Fields& f) override { f("m_sprite", m_sprite); }

	void Pump(int totalPumpingTime) {
		if (!m_sprite) return;
		float from = m_sprite->Object().LocalScale().x, to = std::max(from - 1.0f / float(totalPumpingTime), 0.0f);
		Restart(m_shrinking, Glide(from, to, 0.3f, [this](float scale) {
			if (m_sprite) m_sprite->Object().SetLocalScale({scale, scale, 1});
		}));
	}
	void OnDonePumpFlatTire() {
		IsDone = true;
		PlaySound("cling");
		GameController()->m_particlePool->PlayParticle("smokePop", Owner());
	}
};

// Put to a flat tyre, it pumps it up by itself. Nothing else takes it but the wheels of a car: see CarWheelPump.
class FblTireInflatorClean : public FblComponentActive,
							 public IMoveColliderChecker,
							 public IUpdateableComponent,
							 public IStartDragListener,
							 public IStickedDoneListener {
	int m_pumpingTimes = 1;
	std::string m_pumpTween = "tw_pump", m_reset = "tw_reset";
	Ref<FblDraggable> m_draggable;
	Ref<FblFlatTire> m_currentFlatTire;
	bool m_isPumping = false, m_isBusy = false; // busy: with one stroke
	int m_currentPumpingTime = 0;               // strokes left

public:
	void Authored(Fields& f) override {
		f("m_pumpingTimes", m_pumpingTimes), f("m_pumpTween", m_pumpTween), f("m_reset", m_reset);
	}
	void InitComponent() override { m_draggable = Owner()->GetFblComponent<FblDraggable>(); }
	void OnStartGame() override {
		Owner()->Tweener().PlayTween(m_reset);
		auto* place = Object().Parent() ? Object().Parent()->Get<FblPlaceColliderPart>() : nullptr;
		if (place) OnSticked(*place); // the visit ended as it pumped
	}

	bool IsValidToCollide(FblPlaceColliderPart& place) override {
		FblFlatTire* tyre = TyreAt(place);
		if (!tyre) return place.Object().name.starts_with(Constants::ColliderCarWheel);
		return !tyre->IsDone && place.Object().name.starts_with(ColliderCleaningSubmit);
	}
	void OnStartDrag() override { m_currentFlatTire = nullptr; }
	void OnSticked(FblPlaceColliderPart& place) override {
		if (!place.Object().name.starts_with(ColliderCleaningSubmit)) return;
		m_currentFlatTire = TyreAt(place);
		if (m_currentFlatTire) StartPumping();
	}
	void StartPumping() {
		SetDraggable(false);
		m_isPumping = true;
		m_currentPumpingTime = m_pumpingTimes;
	}

	void UpdateComponent(float) override {
		if (!m_isPumping) return;
		if (!m_isBusy) Stroke();
		if (m_currentPumpingTime <= 0) OnDonePumping();
	}

private:
	static FblFlatTire* TyreAt(const FblPlaceColliderPart& place) {
		return place.OwnerObject() ? place.OwnerObject()->GetFblComponent<FblFlatTire>() : nullptr;
	}
	void SetDraggable(bool isDraggable) {
		if (m_draggable) m_draggable->SetIsActive(isDraggable);
	}
	void Stroke() {
		m_isBusy = true;
		m_currentPumpingTime--;
		if (m_currentFlatTire) m_currentFlatTire->Pump(m_pumpingTimes);
		PlaySound("close_slide_door", true);
		Owner()->Tweener().PlayOrGoOn(m_pumpTween, [this] { m_isBusy = false; });
	}
	void OnDonePumping() {
		if (m_currentFlatTire) m_currentFlatTire->OnDonePumpFlatTire();
		m_currentFlatTire = nullptr;
		SetDraggable(true);
		m_isPumping = false;
	}
};

COMPONENT(FblFlatTire)
COMPONENT(FblTireInflatorClean)

} // namespace Kestrane::Fablion
