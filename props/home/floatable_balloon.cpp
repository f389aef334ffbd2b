#include "engine/classes.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/contact_shade.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/ground/surface.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

// A balloon on a string. A tap lets it go, and it flies away into the sky.
class FblFloatableBallon : public FblComponentActive, public IUserInputTap, public IUpdateableComponent {
	static constexpr float m_maxSpeed = 30, m_speedInc = 5, m_initialSpeed = 2;
	static constexpr float m_timeToObsolate = 3; // above the view, until it is gone for good
	static constexpr const char *m_sfxTap = "button", *m_sfxFloat = "machine_press";
	bool m_flight = false;
	float m_speed = 0, m_obsolateCtr = 0;

public:
	void Saved(Fields& f) override { f.Flag("m_flight", m_flight); }
	void OnStartGame() override {
		if (m_flight) FlyOff(); // left while it rose: it's gone today, and back the next time
	}

	void OnTap(Collider2D&) override {
		if (m_flight) return;
		PlaySound(m_sfxTap);
		PlaySound(m_sfxFloat, true);
		Release();
		m_speed = m_initialSpeed;
		m_flight = true;
	}
	void UpdateComponent(float dt) override {
		if (!m_flight) return;
		m_speed = std::min(m_speed + m_speedInc * dt, m_maxSpeed);
		Owner()->RootTransform().SetY(Owner()->RootTransform().Y() + m_speed * dt);
		OutOfScreenCheck(dt);
	}

private:
	void Release() {
		Owner()->Parenting().SelfRelease();
		Owner()->Motion().OnEndDrag();
		if (auto* ground = GameController()->GroundSurface())
			GameController()->GetLayerController().ChangeParent(
				*Owner(), ground->Object(), FblLayerController::InFront);
		if (auto* draggable = Owner()->GetFblComponent<FblDraggable>()) draggable->SetIsActive(false);
		if (auto* shade = Object().GetBelow<FblContactShade>()) shade->Object().SetActive(false);
	}
	bool IsAboveView() const {
		Vector3 top = Owner()->RootTransform().Pos() + Vector3(0, Owner()->Parts().Size().y / 2);
		return GameController()->m_mainCamera->WorldToViewport(top).y > 1;
	}
	void OutOfScreenCheck(float dt) {
		m_obsolateCtr = IsAboveView() ? m_obsolateCtr + dt : 0;
		if (m_obsolateCtr >= m_timeToObsolate) FlyOff();
	}
	void FlyOff() {
		m_flight = false;
		GameController()->GetDestructionController().ToTrash(*Owner());
	}
};

COMPONENT(FblFloatableBallon)

} // namespace Kestrane::Fablion
