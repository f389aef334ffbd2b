#include "roleplay/hand/main_camera.h"
#include "engine/classes.h"
#include "framework/renderer_ext.h"
#include "roleplay/characters/character_panel.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

FblMainCameraController::FblMainCameraController(FblGameController& controller, Camera* mainCam)
	: m_controller(&controller), m_mainCamera(mainCam) {}

void FblMainCameraController::RetainComponent(IComponent& comp) {
	auto* mover = dynamic_cast<FblMainCameraMover*>(&comp);
	if (!mover) return;
	m_horizontalMove = mover->m_horizontalMove;
	m_verticalMove = mover->m_verticalMove;
	auto* area = mover->Object().Get<BoxCollider2D>();
	m_hasArea = area;
	if (area) m_areaHalfSize = Collider2DExtensions::HalfSize(*area);
}

// Also without a scroll the view is put back into the area: a window may grow.
void FblMainCameraController::UpdateController(float dt) { SetPos(Pos3() + Vector3(ScrollSpeed(dt) * dt, 0)); }

// A dragged object that is held still near an edge pulls the view there, gently at first, until it leaves the edge.
// What is only carried there doesn't: its aim would run away from the hand.
float FblMainCameraController::ScrollSpeed(float dt) {
	if (!m_draggedObject || !m_mainCamera) return 0;
	PartData* parts = m_draggedObject->Parts().Data();
	Vector2 middle = parts ? parts->WorldMidPos() : m_draggedObject->RootTransform().Pos();
	Vector2 at = m_mainCamera->WorldToViewport(middle);
	float depth = std::min((std::fabs(at.x - 0.5f) - 0.5f) / m_edgeCamera + 1, 1.0f); // 0 to 1 within the edge

	constexpr float patience = 0.6f, tremble = 0.02f; // seconds, and a share of the view
	bool isOnItsWay = m_heldFor < patience && Distance(at, m_heldAt) > tremble;
	if (depth <= 0 || isOnItsWay) m_heldAt = at, m_heldFor = 0;
	m_heldFor += dt;
	float speed = m_maxDragScrollSpeed * depth * std::clamp(m_heldFor - patience, 0.0f, 1.0f);
	if (at.x < 0.5f) return -speed;
	CharacterPanelUI* panel = m_controller->CharacterPanel();
	return panel && panel->IsShow() ? 0 : speed;
}

void FblMainCameraController::OnStartSwipe(Vector2 pos) { m_dragStart = pos; }

void FblMainCameraController::OnSwiping(Vector2 pos) {
	Vector2 moved = m_mainCamera->ScreenToWorld(pos).XY() - m_mainCamera->ScreenToWorld(m_dragStart).XY();
	m_dragStart = pos;
	SetPos(Pos3() - Vector3(m_horizontalMove ? moved.x : 0, m_verticalMove ? moved.y : 0));
}

void FblMainCameraController::OnObjectStartDrag(FblObject& draggedObj) {
	m_draggedObject = &draggedObj;
	m_heldFor = 0;
}
void FblMainCameraController::OnObjectEndDrag(FblObject&) { m_draggedObject = nullptr; }

Vector2 FblMainCameraController::CameraSize() const { return m_mainCamera ? m_mainCamera->ViewSize() : Vector2(); }
Vector3 FblMainCameraController::Pos3() const { return m_mainCamera ? m_mainCamera->Object().Position() : Vector3(); }

void FblMainCameraController::SetPos(Vector3 targetPos) {
	if (!m_mainCamera) return;
	if (m_hasArea) {
		float limit = std::max(m_areaHalfSize.x - CameraHalfSize().x, 0.0f);
		targetPos.x = std::clamp(targetPos.x, -limit, limit);
	}
	m_mainCamera->Object().SetPosition(targetPos);
}

Vector2 FblMainCameraController::GetOutOfBGOffset(const PartData* parts) const {
	if (!parts || !m_hasArea) return {};
	Vector2 offset;
	if (float left = parts->WorldLeftBorder() + m_areaHalfSize.x; left < 0) offset.x = left;
	else offset.x = std::max(parts->WorldRightBorder() - m_areaHalfSize.x, 0.0f);
	offset.y = std::min(parts->WorldBottomBorder() + m_areaHalfSize.y, 0.0f);
	return offset;
}

// ---- FblMainCameraMover

void FblMainCameraMover::Authored(Fields& f) {
	f("m_horizontalMove", m_horizontalMove), f("m_verticalMove", m_verticalMove);
}

void FblMainCameraMover::OnStartSDrag(SwipeEventData ev) {
	if (IsActive() && GameController()) GameController()->GetMainCameraController().OnStartSwipe(ev.Pos);
}
void FblMainCameraMover::OnDrag(SwipeEventData ev) {
	if (IsActive() && GameController()) GameController()->GetMainCameraController().OnSwiping(ev.Pos);
}
void FblMainCameraMover::OnEndDrag(SwipeEventData ev) {
	if (IsActive() && GameController()) GameController()->GetMainCameraController().OnEndSwipe(ev.Pos);
}

// The object that a visit begins with: without one, that is the location's middle.
class FirstView : public FblComponentActive {
	void OnStartGame() override {
		auto& camera = GameController()->GetMainCameraController();
		camera.SetPos({Owner()->RootTransform().X(), camera.Pos().y, camera.Pos3().z});
	}
};

COMPONENT(FblMainCameraMover)
COMPONENT(FirstView)

} // namespace Kestrane::Fablion
