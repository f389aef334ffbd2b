#include "engine/interface.h"
#include "engine/classes.h"
#include "engine/world.h"

// ---- Rectangles

void RectTransform::Authored(Fields& f) {
	NoticeMove();
	f("anchorMin", m_anchorMin);
	f("anchorMax", m_anchorMax);
	f("pivot", m_pivot);
	f("anchoredPosition", m_anchoredPosition);
	f("sizeDelta", m_sizeDelta);
	f("keepsClear", m_keepsClear);
}

void RectTransform::Created() { Place(); }

Rect RectTransform::Around() const {
	const SceneObject* object = Object().Parent();
	const RectTransform* parent = object ? object->Get<RectTransform>() : nullptr;
	Rect all = parent ? parent->LocalRect() : Rect();
	if (!m_keepsClear) return all;
	auto [left, bottom, right, top] = screenInsets;
	return {all.x + left * all.width, all.y + bottom * all.height, (1 - left - right) * all.width,
		(1 - bottom - top) * all.height};
}

Vector2 RectTransform::Size() const {
	if (m_anchorMin == m_anchorMax) return m_sizeDelta;
	Rect around = Around();
	Vector2 share = m_anchorMax - m_anchorMin;
	return {share.x * around.width + m_sizeDelta.x, share.y * around.height + m_sizeDelta.y};
}

Rect RectTransform::LocalRect() const {
	Vector2 size = Size();
	return {-m_pivot.x * size.x, -m_pivot.y * size.y, size.x, size.y};
}

Vector2 RectTransform::AnchorPoint() const {
	Rect around = Around();
	return {around.x + around.width * (m_anchorMin.x + (m_anchorMax.x - m_anchorMin.x) * m_pivot.x),
		around.y + around.height * (m_anchorMin.y + (m_anchorMax.y - m_anchorMin.y) * m_pivot.y)};
}

// Someone may have moved the object itself, or given it another parent.
void RectTransform::NoticeMove() const {
	if (!m_placed) return;
	Vector2 position = Object().LocalPosition().XY();
	SceneObject* parent = Object().Parent();
	bool isSameParent = m_placed->parent == parent;
	if (isSameParent && m_placed->position == position) return;
	Vector2 anchorPoint = isSameParent ? m_placed->anchorPoint : AnchorPoint();
	m_anchoredPosition = position - anchorPoint;
	m_placed = {parent, anchorPoint, position};
}

void RectTransform::Place() {
	Vector2 anchorPoint = AnchorPoint(), position = anchorPoint + m_anchoredPosition;
	m_placed = {Object().Parent(), anchorPoint, position};
	Object().SetLocalPosition({position, Object().LocalPosition().z});
}

void RectTransform::Layout() {
	NoticeMove();
	Place();
	for (size_t i = 0; i < Object().ChildCount(); i++) {
		auto* child = Object().Child(i).Get<RectTransform>();
		if (!child) continue;
		if (child->m_anchorMin != child->m_anchorMax) {
			child->Layout();
		} else {
			child->NoticeMove();
			child->Place(); // it keeps its size, so nothing below it changes
		}
	}
}

Vector2 RectTransform::AnchoredPosition() const {
	NoticeMove();
	return m_anchoredPosition;
}

Vector2 RectTransform::OffsetMin() const {
	Vector2 position = AnchoredPosition();
	return {position.x - m_sizeDelta.x * m_pivot.x, position.y - m_sizeDelta.y * m_pivot.y};
}

Vector2 RectTransform::OffsetMax() const { return OffsetMin() + m_sizeDelta; }

void RectTransform::SetAnchors(Vector2 min, Vector2 max) {
	NoticeMove();
	m_anchorMin = min;
	m_anchorMax = max;
	Layout();
}

void RectTransform::SetPivot(Vector2 pivot) {
	NoticeMove();
	m_pivot = pivot;
	Layout();
}

void RectTransform::SetAnchoredPosition(Vector2 position) {
	m_anchoredPosition = position;
	Place();
}

void RectTransform::SetSizeDelta(Vector2 size) {
	m_sizeDelta = size;
	Layout();
}

void RectTransform::SetOffsetMin(Vector2 offset) {
	Vector2 change = offset - OffsetMin();
	m_anchoredPosition += {change.x * (1 - m_pivot.x), change.y * (1 - m_pivot.y)};
	m_sizeDelta -= change;
	Place();
	Layout();
}

void RectTransform::SetOffsetMax(Vector2 offset) {
	Vector2 change = offset - OffsetMax();
	m_anchoredPosition += {change.x * m_pivot.x, change.y * m_pivot.y};
	m_sizeDelta += change;
	Place();
	Layout();
}

std::vector<Vector3> RectTransform::WorldCorners() const {
	Rect r = LocalRect();
	float z = Object().Position().z;
	std::vector<Vector3> corners;
	for (Vector2 corner :
		{Vector2{r.x, r.y}, {r.x, r.y + r.height}, {r.x + r.width, r.y + r.height}, {r.x + r.width, r.y}})
		corners.emplace_back(Object().PointToWorld(corner), z);
	return corners;
}

// ---- Canvas

void Canvas::Authored(Fields& f) { f("referenceSize", referenceSize); }

void Canvas::Created() {
	if (!Object().Get<RectTransform>()) Object().Add<RectTransform>();
	Object().Get<RectTransform>()->SetSizeDelta(referenceSize); // until there is a camera
	Fit();
}

void Canvas::Fit() {
	auto* camera = Camera::Main();
	auto* rect = Object().Get<RectTransform>();
	if (!camera || !rect) return;
	Vector2 view = camera->ViewSize();
	float unit = std::min(view.x / referenceSize.x, view.y / referenceSize.y);
	if (!(unit > 0)) return;
	Vector2 size = view / unit;
	if (std::exchange(m_insets, screenInsets) != screenInsets || rect->SizeDelta() != size) rect->SetSizeDelta(size);
	Object().SetLocalScale({unit, unit, 1});
	Object().SetPosition({camera->Object().Position().XY(), Object().Position().z});
}

// ---- Images and groups

void Image::Authored(Fields& f) {
	Renderer::Authored(f);
	f("sprite", sprite);
	f("stretchX", stretchX), f("stretchY", stretchY);
	f("takesTouches", takesTouches);
}

void Image::Created() {
	if (Object().Get<RectTransform>()) return;
	Vector2 at = Object().LocalPosition().XY();
	Object().Add<RectTransform>().SetAnchoredPosition(at);
	SetNativeSize();
}

Vector2 Image::NativeSize() const { return sprite ? sprite->pixelSize : Vector2(); }

void Image::SetNativeSize() {
	auto* rect = Object().Get<RectTransform>();
	if (sprite && rect) rect->SetSizeDelta(rect->SizeDelta() + NativeSize() - rect->Size());
}

Bounds Image::WorldBounds() const {
	auto* rect = Object().Get<RectTransform>();
	if (!rect) return {Object().Position(), {}};
	auto corners = rect->WorldCorners();
	Vector3 min = corners[0], max = min;
	for (Vector3 corner : corners) {
		min = {std::min(min.x, corner.x), std::min(min.y, corner.y), corner.z};
		max = {std::max(max.x, corner.x), std::max(max.y, corner.y), corner.z};
	}
	return Bounds::FromMinMax(min, max);
}

void CanvasGroup::Authored(Fields& f) {
	f("alpha", alpha);
	f("interactable", interactable);
	f("blocksInput", blocksInput);
}

bool CanvasGroup::Allows(const SceneObject& element, bool CanvasGroup::*what) {
	for (const SceneObject* at = &element; at; at = at->Parent())
		if (auto* group = at->Get<CanvasGroup>(); group && group->IsEnabled() && !(group->*what)) return false;
	return true;
}

bool ClipArea::Shows(const SceneObject& element, Vector2 point) {
	for (const SceneObject* at = &element; at; at = at->Parent()) {
		auto* area = at->Get<ClipArea>();
		auto* rect = area && area->IsEnabled() ? at->Get<RectTransform>() : nullptr;
		if (rect && !rect->LocalRect().Contains(at->PointToLocal(point))) return false;
	}
	return true;
}

// ---- Buttons and listeners

void Button::Authored(Fields& f) {
	f("interactable", interactable);
	f("squeezes", squeezes);
	f("pressed", pressed), f("selected", selected), f("disabled", disabled);
	f("press", press);
}

bool Button::CanPress() const { return interactable && CanvasGroup::Allows(Object(), &CanvasGroup::interactable); }

bool Button::Takes(PointerEvent event) const {
	return event == PointerEvent::Down || event == PointerEvent::Up || event == PointerEvent::Click;
}

void Button::OnPointer(PointerData& data) {
	if (data.event == PointerEvent::Up) return LetGo();
	if (!CanPress()) return;
	if (data.event == PointerEvent::Down) {
		m_isHeld = true;
		m_restScale = Object().LocalScale();
		m_heldScale = m_restScale * (squeezes ? 0.94f : 1);
		Object().SetLocalScale(m_heldScale);
		return;
	}
	auto calls = press; // they may do anything, also to this button
	auto listeners = onClick;
	for (auto& call : calls)
		if (call.target) call.target->Called(call.call, call.with);
	for (auto& listener : listeners) listener();
}

void Button::LetGo() {
	if (!std::exchange(m_isHeld, false)) return;
	if (Object().LocalScale() == m_heldScale) Object().SetLocalScale(m_restScale); // else a tween has it by now
}

void Button::ShowState() {
	auto* image = Object().Get<Image>();
	if (!image || !(pressed || selected || disabled)) return;
	if (image->sprite != m_shown) m_normal = image->sprite; // it got a new one
	SpritePtr state = !CanPress() ? disabled : m_isHeld ? pressed : nullptr;
	if (!state && isSelected) state = selected;
	image->sprite = m_shown = state ? state : m_normal;
}

bool EventTrigger::Takes(PointerEvent event) const {
	return std::ranges::any_of(entries, [&](auto& entry) { return entry.event == event && !entry.listeners.empty(); });
}

void EventTrigger::OnPointer(PointerData& data) {
	for (auto& entry : std::vector(entries))
		if (entry.event == data.event)
			for (auto& listener : entry.listeners) listener.call(data);
}

// ---- The pointer

static bool IsTouched(const Image& image, Vector2 point) {
	auto* rect = image.Object().Get<RectTransform>();
	const Matrix& place = image.Object().ToWorld();
	bool hasArea = place.xx * place.yy != place.xy * place.yx;
	return image.takesTouches && image.IsRunning() && rect && hasArea &&
		rect->LocalRect().Contains(image.Object().PointToLocal(point)) &&
		CanvasGroup::Allows(image.Object(), &CanvasGroup::blocksInput) && ClipArea::Shows(image.Object(), point);
}

// Walks the tree as it is drawn and keeps what lies in front.
struct ElementSearch {
	using DrawPlace = std::vector<std::pair<int, int>>; // order and place in the tree: of the groups, then the own

	Vector2 point;
	SceneObject* front = nullptr;
	DrawPlace frontPlace = {};
	int visited = 0;

	void Visit(SceneObject& object, const DrawPlace& group) {
		if (!object.IsSelfActive()) return;
		visited++;
		if (auto* own = object.Get<SortingGroup>(); own && own->IsEnabled())
			return VisitWithin(object, Below(group, own->order));
		VisitWithin(object, group);
	}

	void VisitWithin(SceneObject& object, const DrawPlace& group) {
		if (auto* image = object.Get<Image>(); image && IsTouched(*image, point)) {
			DrawPlace place = Below(group, image->order);
			if (!front || place > frontPlace) front = &object, frontPlace = std::move(place);
		}
		for (size_t i = 0; i < object.ChildCount(); i++) Visit(object.Child(i), group);
	}

	DrawPlace Below(DrawPlace group, int order) const {
		group.emplace_back(order, visited);
		return group;
	}
};

SceneObject* Pointer::ElementAt(Vector2 screen) const {
	auto* camera = Camera::Main();
	if (!camera) return nullptr;
	ElementSearch search{camera->ScreenToWorld(screen).XY()};
	search.Visit(World::Current().Top(), {});
	search.Visit(World::Current().Kept(), {});
	return search.front;
}

static SceneObject* NearestTaker(SceneObject* element, PointerEvent event) {
	for (; element; element = element->Parent())
		for (auto& component : element->Components())
			if (auto* handler = dynamic_cast<PointerHandler*>(component.get());
				handler && component->IsRunning() && handler->Takes(event))
				return element;
	return nullptr;
}

void Pointer::Step() {
	auto touch = World::Current().touches.Current();
	if (!touch) return;
	if (!touch->isClick) m_clicked = nullptr;
	if (touch->phase == TouchPhase::Began) Press(touch->position);
	else if (touch->phase == TouchPhase::Moved) Move(touch->position);
	else Release(touch->position);
	m_last = touch->position;
}

void Pointer::Press(Vector2 position) {
	SceneObject* element = ElementAt(position);
	m_isOverInterface = element || IsSecondClick(position);
	m_touched = element;
	m_isDragging = false;
	m_pressPosition = m_last = position;
	m_pressed = NearestTaker(element, PointerEvent::Down);
	m_clicked = NearestTaker(element, PointerEvent::Click);
	m_dragged = NearestTaker(element, PointerEvent::Drag);
	// What has come to where a button was clicked isn't meant by a second tap; a neighbour is.
	bool isAnother = m_clicked && m_clicked != m_lastClicked && IsSecondClick(position);
	if (isAnother && NearestTaker(ElementAt(m_clickPosition), PointerEvent::Click) == m_clicked)
		m_pressed = m_clicked = nullptr;
	if (m_pressed || m_clicked) World::Current().touches.Hold(); // a list alone holds no finger
	Send(m_pressed, PointerEvent::Down, position);
}

// Whoever taps a button twice, and it has gone by then, doesn't mean what was behind it.
bool Pointer::IsSecondClick(Vector2 position) const {
	constexpr double soon = 0.4;
	return GameTime() - m_clickTime < soon && Distance(position, m_clickPosition) < 0.1f * ScreenSize().y;
}

static float DragDistance() { return 10 * std::max(1.0f, ScreenSize().y / 720); }

void Pointer::Move(Vector2 position) {
	if (!m_dragged || position == m_last) return;
	if (!m_isDragging) {
		if ((position - m_pressPosition).Length() < DragDistance()) return;
		m_isDragging = true;
		if (m_clicked != m_dragged) m_clicked = nullptr;
		Drag(PointerEvent::BeginDrag, position);
	}
	if (m_dragged) Drag(PointerEvent::Drag, position);
}

void Pointer::Drag(PointerEvent event, Vector2 position) {
	PointerData data = Send(m_dragged, event, position);
	if (data.endDrag) m_dragged = nullptr;
	auto* receiver = dynamic_cast<Component*>(data.handOver);
	if (!receiver) return;
	m_dragged = &receiver->Object();
	m_clicked = nullptr;
	Send(m_dragged, PointerEvent::BeginDrag, position);
}

void Pointer::Release(Vector2 position) {
	Send(m_pressed, PointerEvent::Up, position);
	// A finger that stayed where it was clicks what it pressed, even if that shrank or slipped away under it.
	bool isStill = (position - m_pressPosition).Length() < DragDistance();
	if (m_clicked && (isStill || NearestTaker(ElementAt(position), PointerEvent::Click) == m_clicked)) {
		m_lastClicked = m_clicked, m_clickTime = GameTime(), m_clickPosition = m_pressPosition;
		Send(m_clicked, PointerEvent::Click, position);
	}
	if (m_isDragging) Send(m_dragged, PointerEvent::EndDrag, position);
	m_touched = m_pressed = m_clicked = m_dragged = nullptr;
	m_isDragging = false;
}

// What a handler does may take the element's other components away.
PointerData Pointer::Send(SceneObject* element, PointerEvent event, Vector2 position) const {
	PointerData data{event, position, position - m_last, m_pressPosition};
	if (!element) return data;
	for (auto& component : element->ComponentsNow()) {
		auto* handler = dynamic_cast<PointerHandler*>(component.Get());
		bool isToldAnyway = event == PointerEvent::Up; // who knows of the finger must learn that it left
		if (handler && (isToldAnyway || component->IsRunning()) && handler->Takes(event)) handler->OnPointer(data);
	}
	return data;
}

COMPONENT(RectTransform)
COMPONENT(Canvas)
COMPONENT(CanvasGroup)
COMPONENT(Image)
COMPONENT(Button)
COMPONENT(EventTrigger)
COMPONENT(ClipArea)
