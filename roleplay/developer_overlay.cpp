#include "roleplay/developer_overlay.h"
#include "roleplay/model/constants.h"

#ifdef DEVELOPER

#include "engine/layers.h"
#include "engine/log.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/layer_controller.h"
#include "roleplay/hand/user_input.h"
#include "roleplay/places/collision_controller.h"
#include <cstring>

namespace Kestrane::Fablion {

static void Write(Drawing& drawing, Vector2 at, const std::string& words, TextAlign align) {
	constexpr float shadow = 0.02f;
	for (auto [offset, color] : {std::pair{shadow, Color{0, 0, 0, 1}}, {0.0f, Color{1, 1, 1, 1}}}) {
		SceneObject paper;
		paper.SetLocalPosition(at + Vector2{offset, -offset});
		Text& text = paper.Add<Text>();
		text.text = words, text.size = 0.3f, text.align = align, text.color = color;
		drawing.Write(text);
	}
}

static void DrawBox(Drawing& drawing, const Collider2D& collider, Color color) {
	for (auto& corners : collider.Parts())
		for (size_t i = 0; i < corners.size(); i++) drawing.Line(corners[i], corners[(i + 1) % corners.size()], color);
}

void ColliderOutline::Draw(Drawing& drawing) const {
	if (!Camera::Main()) return LogError("Camera.current is null");
	auto corners = Corners();
	for (size_t i = 0; i < corners.size(); i++)
		drawing.Line(corners[i], corners[(i + 1) % corners.size()], {1, 0, 0, 1});
}

static void DrawBoxes(Drawing& drawing, const SceneObject& top) {
	auto colorOf = [](int layer) {
		if (layer == LayerOf(Constants::LayerSurface)) return Color{0.1f, 0.4f, 1, 1};
		if (layer == LayerOf(Constants::LayerCollider)) return Color{1, 0.5f, 0, 1};
		if (layer == LayerOf(Constants::LayerUserInput)) return Color{0.1f, 0.7f, 0.2f, 1};
		return Color{0.3f, 0.3f, 0.3f, 1};
	};
	for (auto* collider : top.GetAllBelow<Collider2D>(Search::ActiveOnly))
		if (collider->IsRunning()) DrawBox(drawing, *collider, colorOf(collider->Object().layer));
	for (auto* outline : top.GetAllBelow<ColliderOutline>(Search::ActiveOnly)) outline->Draw(drawing);
}

static void DrawHitOrder(Drawing& drawing, const FblGameController& game) {
	for (auto* area : game.ObjectsRoot()->GetAllBelow<FblTapArea>(Search::ActiveOnly)) {
		int order = game.GetLayerController().GetRaycastLayerOrderIndex(area->Object());
		Write(drawing, area->Object().Position().XY(), std::to_string(order), TextAlign::Center);
	}
}

static void DrawContacts(Drawing& drawing, const FblGameController& game) {
	constexpr Color color{0.9f, 0, 0.6f, 1};
	for (auto& contact : game.GetCollisionController().Contacts()) {
		FblPlaceColliderPart* place = contact.m_colliderPart2;
		if (!place || !contact.m_colliderPart1) continue;
		if (place->GetCollider2D()) DrawBox(drawing, *place->GetCollider2D(), color);
		drawing.Line(contact.m_colliderPart1->Object().Position().XY(), place->Object().Position().XY(), color, 0.06f);
	}
}

DeveloperOverlay::DeveloperOverlay() {
	FblSceneController::onEvent = [this](const BaseSenderEv& ev) {
		m_events.push_back(ev.ToString());
		if (m_events.size() > m_mostEvents) m_events.pop_front();
	};
}
DeveloperOverlay::~DeveloperOverlay() { FblSceneController::onEvent = nullptr; }

void DeveloperOverlay::Attach(Window& window) {
	window.Picture().overlay = [this](Drawing& drawing) { Draw(drawing); };
	window.onKey = [this, &window](int key) {
		Press(key);
		window.speed = IsOn('s') ? 0.2f : 1;
	};
}

void DeveloperOverlay::Press(int key) {
	if (key <= 0 || key > 'z' || !std::strchr("boces", key)) return;
	if (IsOn(char(key))) std::erase(m_on, char(key));
	else m_on += char(key);
}

void DeveloperOverlay::Draw(Drawing& drawing) const {
	const SceneObject& top = World::Current().Top();
	auto* game = top.GetBelow<FblGameController>();
	if (IsOn('b')) DrawBoxes(drawing, top);
	if (IsOn('o') && game) DrawHitOrder(drawing, *game);
	if (IsOn('c') && game) DrawContacts(drawing, *game);
	Camera* camera = Camera::Main();
	if (!IsOn('e') || !camera) return;
	Vector2 line = camera->ViewportToWorld({0.07f, 0.97f}).XY();
	for (auto& event : m_events) Write(drawing, line, event, TextAlign::Left), line.y -= 0.32f;
}

} // namespace Kestrane::Fablion

#endif
