#include "engine/classes.h"
#include "engine/clock.h"
#include "framework/number_ext.h"
#include "props/behaviours/spawner_pool.h"
#include "props/travel/inside_conveyor.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravityable.h"
#include "roleplay/ground/layer_controller.h"

namespace Kestrane::Fablion {

struct FblConveyorEntranceSaveModel {
	double m_timeLeft = 0;
	void List(Fields& f) { f("m_timeLeft", m_timeLeft); }
};

// The short belt that feeds a machine, and the mouth behind its curtain. What lies on it rides to the end, slips up
// into the mouth, and is the inside's from there on. It runs for as long as there is something to do.
class FblConveyorEntrance : public FblComponentActive,
							public IUpdateableComponent,
							public ISurfaceColliderTrigger,
							public IUnmoveColliderDisabler {
	using Objects = std::vector<Ref<FblObject>>;
	static constexpr const char *m_tween_curtain_open = "tw_curtain_open", *m_tween_curtain_close = "tw_curtain_close";
	static constexpr float m_leastTime = 2; // that an event keeps it on
	BaseReceiverEv m_turnOnEvent;
	float m_beltSpeed = 2; // units per second
	std::vector<std::string> m_turnOnTween, m_turnOffTween;
	Ref<FblSurfacePart> m_conveyorSurface;
	Ref<SceneObject> m_entranceParent; // the mouth: they rise to its height
	Ref<FblInsideConveyor> m_inside;
	std::vector<SfxData> m_curtainOpenSfx, m_curtainCloseSfx;
	bool m_alwaysTurnOn = false;
	bool m_directlyEnterToBelt = false; // from anywhere on the belt
	float m_horizontalEnterMod = 0;     // how much faster they go in than up

	bool m_beltOn = false;
	RoutineHandle m_afterTurnOn; // counts down to the end of its time
	Objects m_objectOnSurface, m_enteringObject;
	size_t m_lastEntering = 0; // as many as a step ago
	float m_turnOnCtr = 0;     // seconds left

public:
	void Authored(Fields& f) override {
		f("m_turnOnEvent", m_turnOnEvent), f("m_beltSpeed", m_beltSpeed);
		f("m_turnOnTween", m_turnOnTween), f("m_turnOffTween", m_turnOffTween);
		f("m_conveyorSurface", m_conveyorSurface), f("m_entranceParent", m_entranceParent), f("m_inside", m_inside);
		f("m_curtainOpenSfx", m_curtainOpenSfx), f("m_curtainCloseSfx", m_curtainCloseSfx);
		f("m_alwaysTurnOn", m_alwaysTurnOn), f("m_directlyEnterToBelt", m_directlyEnterToBelt);
		f("m_horizontalEnterMod", m_horizontalEnterMod);
	}

	void OnStartGame() override {
		if (!m_conveyorSurface) return;
		m_objectOnSurface = HeldIn(&m_conveyorSurface->Object(), *Owner());
		m_enteringObject = HeldIn(m_entranceParent, *Owner());
		if (m_enteringObject.empty() && m_turnOnCtr <= 0 && !m_alwaysTurnOn) return TurnOff();
		TurnOn();
		if (m_turnOnCtr > 0 && !m_alwaysTurnOn) m_afterTurnOn = Start(TurnOffCheck(m_turnOnCtr));
	}

	std::string ComponentSave(IDataSerializer& serializer, GameDataModel::ObjectData&, bool isEditorSave) override {
		if (isEditorSave) return "";
		return serializer.ToJson(FblConveyorEntranceSaveModel{FloatExt::ToDouble(m_turnOnCtr, 2)});
	}
	void ComponentJsonRead(const std::string& json, IDataSerializer&) override {
		if (auto model = FromJson<FblConveyorEntranceSaveModel>(json)) m_turnOnCtr = float(model->m_timeLeft);
	}

	// ---- On and off

	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override {
		if (!m_turnOnEvent.Matches(ev, scope)) return false;
		TurnOn();
		if (m_alwaysTurnOn) return true;
		Restart(m_afterTurnOn, TurnOffCheck(m_leastTime));
		return true;
	}

	// ---- What lies on it

	void OnSelectedSurface(IGravityable&) override {}
	void OnObjectLanded(IGravityable& landed) override {
		if (IsIn(m_objectOnSurface, landed.Owner())) return;
		m_objectOnSurface.push_back(landed.Owner());
		DisableObjCol(*landed.Owner(), *this);
	}
	void UpdateComponent(float dt) override {
		if (!m_conveyorSurface || !m_entranceParent || !m_inside) return;
		for (Objects* objects : {&m_objectOnSurface, &m_enteringObject})
			std::erase_if(
				*objects, [this](FblObject* object) { return !object || object->Parenting().Parent() != Owner(); });
		if (m_beltOn && IsActive()) MoveOnBelt(dt), MoveInMouth(m_beltSpeed * dt);
		MoveCurtain();
	}

private:
	static bool IsIn(const Objects& objects, const FblObject* object) {
		return std::ranges::find(objects, object, &Ref<FblObject>::Get) != objects.end();
	}
	bool IsEmpty() const { return m_enteringObject.empty() && m_objectOnSurface.empty(); }

	void TurnOn() { Turn(true, m_turnOffTween, m_turnOnTween); }
	void TurnOff() { Turn(false, m_turnOnTween, m_turnOffTween); }
	void Turn(bool isOn, const std::vector<std::string>& before, const std::vector<std::string>& now) {
		m_beltOn = isOn;
		for (auto& tween : before) Owner()->Tweener().StopTween(tween);
		for (auto& tween : now) Owner()->Tweener().PlayTween(tween);
	}
	Routine TurnOffCheck(float initialCtr) {
		for (m_turnOnCtr = initialCtr; m_turnOnCtr > 0; m_turnOnCtr = std::max(m_turnOnCtr - StepTime, 0.0f))
			co_await NextStep();
		if (IsEmpty()) TurnOff();
		m_afterTurnOn = {};
	}

	void MoveOnBelt(float dt) {
		float end = m_conveyorSurface->GetCollider2D()->WorldBounds().size.x / 2;
		for (FblObject* object : m_objectOnSurface) {
			float x = object->RootTransform().LocalPos().x + m_beltSpeed * dt;
			if (!m_directlyEnterToBelt) object->RootTransform().SetLocalX(std::min(x, end));
			bool isAtMouth = m_directlyEnterToBelt || x >= end;
			if (isAtMouth && !IsIn(m_enteringObject, object)) m_enteringObject.push_back(object);
		}
	}

	// Not while the lists are walked: whoever is at the mouth becomes its child.
	void LateUpdateComponent(float) override {
		for (FblObject* object : m_enteringObject) {
			if (!object || !std::erase(m_objectOnSurface, object)) continue;
			GameController()->GetLayerController().ChangeParent(*object, *m_entranceParent, 0);
		}
	}

	void MoveInMouth(float step) {
		size_t before = m_enteringObject.size();
		std::erase_if(m_enteringObject, [&](FblObject* object) {
			if (IsIn(m_objectOnSurface, object)) return false;
			auto& root = object->RootTransform();
			float rest = RootAboveFeet(*object);
			if (root.LocalPos().y - rest + step < 0) {
				root.SetLocalPos(root.LocalPos() + Vector2{step * m_horizontalEnterMod, step});
				return false;
			}
			root.SetLocalY(rest);
			EnableObjCol(*object, *this); // the belts after this one look after it
			m_inside->AddObject(*object);
			return true;
		});
		bool hasArrived = m_enteringObject.size() < before;
		if (hasArrived && !m_alwaysTurnOn && IsEmpty() && !m_afterTurnOn.IsRunning()) TurnOff();
	}

	void MoveCurtain() {
		bool wasOpen = m_lastEntering > 0, isOpen = !m_enteringObject.empty();
		m_lastEntering = m_enteringObject.size();
		if (isOpen == wasOpen) return;
		PlaySounds(isOpen ? m_curtainOpenSfx : m_curtainCloseSfx, true);
		Owner()->Tweener().PlayTween(isOpen ? m_tween_curtain_open : m_tween_curtain_close);
	}
};

COMPONENT(FblConveyorEntrance)

} // namespace Kestrane::Fablion
