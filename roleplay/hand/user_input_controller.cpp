#include "roleplay/hand/user_input_controller.h"
#include "engine/draw.h"
#include "engine/log.h"
#include "engine/world.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/draggable.h"
#include "roleplay/hand/main_camera.h"
#include "roleplay/places/who_carries_whom.h"
#include <ranges>

namespace Kestrane::Fablion {

FblUserInputController::FblUserInputController(FblGameController& gameController) : m_gameController(&gameController) {}

void FblUserInputController::RetainComponent(IComponent& comp) {
	auto& input = m_allUserInputObjects[comp.Owner()];
	if (auto* drag = dynamic_cast<IUserInputDrag*>(&comp)) {
		input.m_dragInput = drag;
		if (dynamic_cast<FblMainCameraMover*>(&comp)) m_camMover = comp.Owner();
	}
	if (auto* press = dynamic_cast<IUserInputPress*>(&comp)) input.m_pressInput = press;
	if (auto* tap = dynamic_cast<IUserInputTap*>(&comp)) input.m_tapInput.push_back(tap);
	if (auto* area = dynamic_cast<FblTapArea*>(&comp)) {
		m_allTapAreas[&area->Object()] = area;
		area->InitTapArea();
	}
}

FblUserInputController::AllUserInputData* FblUserInputController::ActiveInput() {
	return m_activeObject ? m_allUserInputObjects.Find(m_activeObject) : nullptr;
}

void FblUserInputController::UpdateController(float dt) {
	auto touch = World::Current().touches.Current();
	if (m_uiPointerDown || m_disable || !touch) return;
	if (touch->phase == TouchPhase::Began) {
		if (m_isDrag) InputUp(m_lastPos); // an overlay swallowed the release: the object isn't held any more
		m_isPress = false;
		if (!World::Current().pointer.IsOverInterface()) InputDown(touch->position);
	}
	if (touch->phase == TouchPhase::Ended) InputUp(touch->position);
	if (m_isPress) InputPress(dt);
	if (touch->phase == TouchPhase::Moved && m_isPress) InputMove(touch->position);
}

// ---- What a finger gets

static FblObject* OwnerOf(const Collider2D& area) { return area.Object().GetAbove<FblObject>(); }

std::vector<Collider2D*> FblUserInputController::TapAreasAt(Vector2 worldPoint) const {
	std::vector<std::pair<int, Collider2D*>> areas;
	for (Collider2D* hit : CollidersAt(worldPoint)) {
		auto* area = m_allTapAreas.Find(&hit->Object());
		FblObject* object = OwnerOf(*hit);
		if (!area || !*area || !(*area)->IsActive()) continue;
		if (!object || object->IsInCharPanel || !m_allUserInputObjects.Has(object)) continue;
		FblObject* parent = object->Parenting().Parent();
		if (parent && &parent->Object() == m_gameController->DragLayer()) return {hit};
		int order = m_gameController->GetLayerController().GetRaycastLayerOrderIndex(hit->Object());
		if (order >= 0) areas.emplace_back(order, hit);
	}
	std::ranges::stable_sort(areas, std::greater(), &std::pair<int, Collider2D*>::first);
	auto sorted = std::views::values(areas);
	return {sorted.begin(), sorted.end()};
}

// The front picture of an object that covers the point so much; none of what lies in the object.
static void FindPicture(const SceneObject& at, Vector2 point, Cover least, SpriteRenderer*& front) {
	auto* picture = at.Get<SpriteRenderer>();
	if (picture && picture->CoverAt(point) >= least && (!front || front->IsBehind(*picture))) front = picture;
	for (size_t i = 0; i < at.ChildCount(); i++)
		if (!at.Child(i).Get<FblObject>()) FindPicture(at.Child(i), point, least, front);
}

static SpriteRenderer* PictureAt(const FblObject& object, Vector2 point, Cover least) {
	SpriteRenderer* front = nullptr;
	FindPicture(object.Object(), point, least, front);
	return front;
}

bool IsOpenTo(const FblObject& holder, const SceneObject& held) {
	auto* person = held.GetAbove<IPerson>();
	return held.IsBelow(holder.Object()) && (!person || holder.Object().Parent()->IsBelow(person->Owner()->Object()));
}

// Of the tap areas under the finger the nearest one wins whose picture is seen there; if there is none, the nearest.
Collider2D* FblUserInputController::TouchedAt(Vector2 worldPoint) const {
	auto areas = TapAreasAt(worldPoint);
	auto isSeen = [&](const Collider2D* area) {
		FblObject& object = *OwnerOf(*area);
		if (object.Parts().Sprites().empty()) return &object != m_camMover; // an area without a picture
		SpriteRenderer* picture = PictureAt(object, worldPoint, Cover::Glass);
		return picture && std::ranges::none_of(areas, [&](const Collider2D* other) {
			FblObject& cover = *OwnerOf(*other);
			auto* before = IsOpenTo(cover, object.Object()) ? nullptr : PictureAt(cover, worldPoint, Cover::Opaque);
			return before && picture->IsBehind(*before);
		});
	};
	if (areas.empty()) return nullptr;
	auto seen = std::ranges::find_if(areas, isSeen);
	Collider2D* touched = seen != areas.end() ? *seen : areas.front();
	auto* person = OwnerOf(*touched) ? OwnerOf(*touched)->GetFblComponent<IPerson>() : nullptr;
	FblObject* held = person ? person->HeldAt(worldPoint) : nullptr;
	return held && held->Parts().TapArea() ? held->Parts().TapArea() : touched; // a fist is taken for what's in it
}

void FblUserInputController::InputDown(Vector2 pos) {
	m_isPress = true;
	m_lastPos = m_startPressPos = pos;
	m_beginPressTime = GameTime();

	Camera* camera = m_gameController->m_mainCamera;
	Collider2D* touched = camera ? TouchedAt(camera->ScreenToWorld(pos).XY()) : nullptr;
	SetSelected(touched ? OwnerOf(*touched) : nullptr, touched);
	StartPress();
}

void FblUserInputController::InputPress(float dt) {
	auto* input = ActiveInput();
	if (input && input->m_pressInput) input->m_pressInput->OnPress(dt);
}

void FblUserInputController::InputMove(Vector2 pos) {
	if (!m_isDrag && Distance(m_startPressPos, pos) > m_swipe_distance_treshold) {
		m_isDrag = true;
		return BeginDrag(pos); // the first move after it is measured from before the drag
	}
	if (m_isDrag) Drag(pos);
	m_lastPos = pos;
}

void FblUserInputController::InputUp(Vector2 pos) {
	m_isPress = false;
	Release();
	if (m_isDrag) EndDrag(pos);
	else if (GameTime() - m_beginPressTime <= m_tap_max_interval + 1e-6) Tap();
	SetSelected(nullptr, nullptr);
}

void FblUserInputController::StartPress() {
	auto* input = ActiveInput();
	if (input && m_activeObject != m_camMover && (input->m_dragInput || input->m_pressInput))
		World::Current().touches.Hold();
	if (input && input->m_pressInput) input->m_pressInput->OnStartPress();
}

void FblUserInputController::Release() {
	auto* input = ActiveInput();
	if (input && input->m_pressInput && m_activeObject != m_camMover) input->m_pressInput->OnReleasePress();
}

void FblUserInputController::Tap() {
	auto* input = ActiveInput();
	if (!input || m_activeObject == m_camMover || !m_pressedCol2D) return;
	Ref<Collider2D> pressed = m_pressedCol2D;
	auto* area = pressed->Object().Get<FblTapArea>();
	if (auto* owner = area ? dynamic_cast<IUserInputTap*>(area->TapOwner()) : nullptr) return owner->OnTap(*pressed);
	auto taps = input->m_tapInput; // a tap may create objects, or trash this one
	for (IUserInputTap* tap : taps)
		if (tap && pressed) tap->OnTap(*pressed);
}

// What can't be taken hears taps through a ring that lies before it, but it's the ring that is dragged. Without one the
// background moves.
FblObject* FblUserInputController::DraggedInstead() {
	Vector2 point = m_gameController->m_mainCamera->ScreenToWorld(m_startPressPos).XY();
	for (const Collider2D* area : TapAreasAt(point)) {
		if (area == m_pressedCol2D) break;
		if (m_allUserInputObjects[OwnerOf(*area)].m_dragInput) return OwnerOf(*area);
	}
	return m_camMover;
}

void FblUserInputController::BeginDrag(Vector2 pos) {
	auto* input = ActiveInput();
	if (!input) return;
	FblObject* holder = m_activeObject->Parenting().Parent();
	if (!input->m_dragInput) m_activeObject = DraggedInstead();
	else if (IsHeldStill(m_activeObject) && holder && holder->GetFblComponent<FblDraggable>())
		m_activeObject = holder; // a scoop comes along with its ball
	input = ActiveInput();
	LogInfo("************** BEGIN DRAG *****************");
	if (input && input->m_dragInput) input->m_dragInput->OnStartSDrag({pos - m_lastPos, pos});
}

void FblUserInputController::Drag(Vector2 pos) {
	auto* input = ActiveInput();
	if (input && input->m_dragInput) input->m_dragInput->OnDrag({pos - m_lastPos, pos});
}

void FblUserInputController::EndDrag(Vector2 pos) {
	m_isDrag = false;
	auto* input = ActiveInput();
	if (input && input->m_dragInput && m_activeObject != m_camMover)
		input->m_dragInput->OnEndDrag({pos - m_lastPos, pos});
}

void FblUserInputController::SetInputDown(Vector2 screenPos, Vector2 startPressPos) {
	m_lastPos = screenPos;
	m_isPress = true;
	m_startPressPos = startPressPos;
	m_beginPressTime = GameTime();
}

void FblUserInputController::SetSelected(FblObject* obj, Collider2D* col) {
	m_activeObject = obj;
	m_pressedCol2D = col;
}

void FblUserInputController::ForceSetDrag(FblObject& obj, Collider2D* col, Vector2 screenPos) {
	SetInputDown(screenPos, screenPos - Vector2{999, 999}); // far enough away that the drag begins at once
	SetSelected(&obj, col);
	StartPress();
	InputMove(screenPos);
}

void FblUserInputController::ForceRelease(FblObject& releaseObj) {
	m_activeObject = &releaseObj;
	Release();
	EndDrag({});
	SetSelected(nullptr, nullptr);
}

} // namespace Kestrane::Fablion
