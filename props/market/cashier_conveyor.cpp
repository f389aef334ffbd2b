#include "engine/classes.h"
#include "engine/clock.h"
#include "engine/log.h"
#include "props/behaviours/spawner_pool.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/ground/gravityable.h"

namespace Kestrane::Fablion {

// A checkout: the belt brings one thing after another to the scanner, and waits while one lies there.
class FblCashierConveyor : public FblComponentActive,
						   public IUpdateableComponent,
						   public ISurfaceColliderTrigger,
						   public ISurfaceColliderRemoved,
						   public IUnmoveColliderDisabler {
	float m_beltSpeed = -1; // units per second, to the right
	std::vector<std::string> m_turnOnTween, m_turnOffTween;
	Ref<FblSurfacePart> m_conveyorSurface, m_scannerSurface;
	std::vector<SfxData> m_onScanSfx;

	bool m_beltOn = false;
	std::vector<Ref<FblObject>> m_objectOnSurface, m_objectOnEdge; // on the belt; of these, who has reached an end
	Ref<FblObject> m_objectOnScanner;
	RoutineHandle m_slide;
	bool m_isHandingOver = false; // from the belt to the scanner

public:
	void Authored(Fields& f) override {
		f("m_beltSpeed", m_beltSpeed), f("m_turnOnTween", m_turnOnTween), f("m_turnOffTween", m_turnOffTween);
		f("m_conveyorSurface", m_conveyorSurface), f("m_scannerSurface", m_scannerSurface);
		f("m_onScanSfx", m_onScanSfx);
	}
	void InitComponent() override { Owner()->Tweener().PlayTween("tw_reset_scanner"); }

	void OnStartGame() override {
		if (!m_conveyorSurface || !m_scannerSurface) return;
		for (FblObject* thing : HeldIn(&m_conveyorSurface->Object(), *Owner())) {
			Ride(*thing);
			float x = thing->RootTransform().LocalPos().x;
			LogInfo(std::to_string(-BeltEnd()) + " < " + std::to_string(x) + " < " + std::to_string(BeltEnd()));
		}
		auto scanned = HeldIn(&m_scannerSurface->Object(), *Owner());
		if (!scanned.empty()) m_objectOnScanner = scanned.back();
		if (!m_objectOnScanner && !m_objectOnEdge.empty()) MoveObjectToScanner(*m_objectOnEdge.front(), true);
		if (m_objectOnScanner) m_objectOnScanner->RootTransform().SetLocalX(0);
		Switch(!m_objectOnScanner);
	}

	void UpdateComponent(float dt) override {
		if (m_beltOn) MoveObjectInBelt(dt);
	}

	// ---- What lies on belt and scanner

	void OnSelectedSurface(IGravityable& falling) override {
		if (!IsOn(*falling.Owner(), m_scannerSurface)) return;
		Ref<FblObject> before = std::exchange(m_objectOnScanner, falling.Owner());
		if (!before || before == falling.Owner()) return;
		m_slide.Stop();
		LetFall(*before, m_conveyorSurface); // otherwise it would hop behind the belt, and only seem to stand on it
	}
	void OnObjectLanded(IGravityable& landed) override {
		FblObject& thing = *landed.Owner();
		if (IsOn(thing, m_conveyorSurface)) {
			if (!IsIn(m_objectOnSurface, thing)) Ride(thing);
		} else if (&thing == m_objectOnScanner) {
			Scan();
			SetOn(false);
		}
	}
	void OnObjectRemoved(IGravityable* removed) override {
		if (!removed) return;
		FblObject& thing = *removed->Owner();
		LeaveBelt(thing);
		if (m_isHandingOver) return;
		if (&thing == m_objectOnScanner) m_slide.Stop(), m_objectOnScanner = nullptr;
		if (!m_objectOnScanner && !BringNext()) SetOn(true);
	}

private:
	static bool IsIn(const std::vector<Ref<FblObject>>& list, const FblObject& thing) {
		return std::ranges::find(list, &thing, &Ref<FblObject>::Get) != list.end();
	}
	static bool IsOn(FblObject& thing, const FblSurfacePart* surface) {
		return surface && thing.RootTransform().GetParent() == &surface->Object();
	}

	void MoveObjectInBelt(float dt) {
		for (FblObject* thing : m_objectOnSurface)
			if (thing) Move(*thing, m_beltSpeed * dt);
		if (!m_objectOnEdge.empty()) BringNext();
	}
	void Ride(FblObject& thing) {
		m_objectOnSurface.push_back(&thing);
		BlockAll(thing, true);
		Move(thing, 0);
	}
	void LeaveBelt(FblObject& thing) {
		if (std::erase(m_objectOnSurface, &thing)) BlockAll(thing, false);
		std::erase(m_objectOnEdge, &thing);
	}
	float BeltEnd() const { return m_conveyorSurface->GetCollider2D()->size.x / 2; }
	void Move(FblObject& thing, float way) {
		float x = std::clamp(thing.RootTransform().LocalPos().x + way, -BeltEnd(), BeltEnd());
		thing.RootTransform().SetLocalX(x);
		if (std::fabs(x) >= BeltEnd() && !IsIn(m_objectOnEdge, thing)) m_objectOnEdge.push_back(&thing);
	}

	// Nothing can be put into what rides, nor into what that holds.
	void BlockAll(FblObject& thing, bool isBlocked) {
		BlockPlaces(thing, *this, isBlocked);
		BlockHeldPlaces(thing, *this, isBlocked);
	}

	// ---- The scanner

	// The next one slides over when there is room. False: nobody waits.
	bool BringNext() {
		std::erase_if(m_objectOnEdge, [](FblObject* thing) { return !thing; });
		if (m_objectOnEdge.empty()) return false;
		if (!m_objectOnScanner) {
			MoveObjectToScanner(*m_objectOnEdge.front(), false);
			m_slide = Start(AnimateMoveToScanner());
		}
		SetOn(false);
		return true;
	}
	void MoveObjectToScanner(FblObject& thing, bool isCentred) {
		LeaveBelt(thing);
		m_isHandingOver = true;
		GameController()->GetGravityController().ForceAddToSurface(
			thing, *m_scannerSurface, FblLayerController::ByHeight, isCentred);
		m_isHandingOver = false;
		m_objectOnScanner = &thing;
	}
	Routine AnimateMoveToScanner() {
		co_await Glide(m_objectOnScanner->RootTransform().LocalPos().x, 0, 0.2f, [this](float x) {
			if (m_objectOnScanner) m_objectOnScanner->RootTransform().SetLocalX(x);
		});
		if (m_objectOnScanner) Scan();
	}
	void Scan() {
		Owner()->Tweener().PlayTween("tw_scan");
		PlaySounds(m_onScanSfx, true);
	}

	// ---- The belt

	void SetOn(bool isOn) {
		if (isOn != m_beltOn) Switch(isOn);
	}
	void Switch(bool isOn) {
		m_beltOn = isOn;
		FblTween& tweener = Owner()->Tweener();
		for (auto& tween : isOn ? m_turnOffTween : m_turnOnTween) tweener.StopTween(tween);
		for (auto& tween : isOn ? m_turnOnTween : m_turnOffTween) tweener.PlayTween(tween);
		if (isOn) PlaySounds({SfxData("conveyor", -1, Owner()->Object().name)}, true);
		else StopSound("conveyor", true);
	}
};

COMPONENT(FblCashierConveyor)

} // namespace Kestrane::Fablion
