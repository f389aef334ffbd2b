#include "props/travel/conveyor_belt.h"
#include "engine/classes.h"
#include "props/puzzles/button_light.h"
#include "roleplay/game_controller.h"
#include "roleplay/ground/gravity_controller.h"
#include "roleplay/hand/main_camera.h"
#include <charconv>

namespace Kestrane::Fablion {

float RootAboveFeet(const FblObject& object) {
	PartData* parts = object.Parts().Data();
	return parts ? parts->m_halfSize.y + parts->m_partMidToObjectGap.y : 0;
}

void DisableObjCol(FblObject& item, IUnmoveColliderDisabler& belt) {
	if (item.ComponentSystem().UnmoveCollider().empty()) return;
	BlockPlaces(item, belt, true), BlockHeldPlaces(item, belt, true);
}
void EnableObjCol(FblObject& item, IUnmoveColliderDisabler& belt) {
	BlockPlaces(item, belt, false), BlockHeldPlaces(item, belt, false);
}

void FblConveyerBelt::Authored(Fields& f) {
	f("m_conveyerParts", m_conveyerParts), f("m_conveyerAnimated", m_conveyerAnimated), f("m_startOn", m_startOn);
	f("m_useLocalPosition", m_useLocalPosition), f("m_preventDropAtEdge", m_preventDropAtEdge);
	f("m_buttonSource", m_buttonSource), f("m_buttonPause", m_buttonPause), f("m_eventReciever", m_eventReciever);
	f("m_startOnTween", m_startOnTween), f("m_startOffTween", m_startOffTween), f("m_speed", m_speed);
}

void FblConveyerBelt::InitComponent() {
	for (auto& segment : m_conveyerParts)
		if (segment.m_parts) segment.m_surface = segment.m_parts->Get<FblSurfacePart>();
	m_sfxData = SfxData("conveyor", -1, Owner()->Object().name);
	m_isOn = m_startOn;
	InitButton();
}

void FblConveyerBelt::OnStartGame() {
	InitButton(); // the buttons were set up after the belt
	InitConveyerItems();
	for (auto& tween : m_isOn ? m_startOnTween : m_startOffTween) Owner()->Tweener().PlayTween(tween);
}

std::string FblConveyerBelt::ComponentSave(IDataSerializer&, GameDataModel::ObjectData&, bool isEditorSave) {
	return (isEditorSave ? m_startOn : m_isOn) ? "1" : "0";
}
void FblConveyerBelt::ComponentJsonRead(const std::string& json, IDataSerializer&) {
	int value = 0;
	auto [end, error] = std::from_chars(json.data(), json.data() + json.size(), value);
	if (error == std::errc() && end == json.data() + json.size()) m_isOn = value != 0;
	InitButton();
}

// ---- On and off

void FblConveyerBelt::SetRunning(bool isOn) {
	m_isOn = isOn;
	if (isOn == m_timer.has_value()) return;
	if (isOn) {
		m_timer = Timer(m_normalizeSpeed / m_speed);
		PlaySounds({m_sfxData}, true);
	} else {
		m_timer.reset();
		StopSound(m_sfxData.m_sfxName, true);
	}
}

void FblConveyerBelt::InitButton() {
	SetRunning(m_isOn);
	if (m_buttonSource) m_buttonSource->SetOn(m_isOn, false, false);
	if (m_buttonPause) m_buttonPause->SetOn(!m_isOn, false, false);
	ToggleProgress();
}

bool FblConveyerBelt::ToggleProgress() {
	if (!m_buttonSource) return false;
	SetRunning(m_buttonSource->IsOn());
	PauseButtonCheck();
	return true;
}

void FblConveyerBelt::PauseButtonCheck() {
	if (!m_buttonSource || !m_buttonPause) return;
	m_buttonSource->SetIsActive(!m_isOn);
	m_buttonPause->SetIsActive(m_isOn);
}

bool FblConveyerBelt::OnReceiveEvent(BaseSenderEv& ev, EventScope scope) {
	if (!m_eventReciever.Matches(ev, scope)) return false;
	auto letGo = [sender = StringExt::ToLower(ev.SenderId())](FblButtonLight* button, const char* other) {
		if (!button || button->IsActive() || !sender.ends_with(other)) return;
		button->SetIsActive(true);
		button->SetOn(false, true, true);
	};
	letGo(m_buttonSource, "off");
	letGo(m_buttonPause, "on");
	return m_toggled = true;
}

// ---- What lies on it

void FblConveyerBelt::InitConveyerItems() {
	for (auto& segment : m_conveyerParts) {
		if (!segment.m_parts) continue;
		for (auto& child : segment.m_parts->Children()) {
			auto* item = child->Get<FblObject>();
			if (!item) continue;
			m_itemFbl.Add(item);
			DisableObjCol(*item, *this);
		}
	}
}

void FblConveyerBelt::OnSelectedSurface(IGravityable& falling) { m_itemFbl.Erase(falling.Owner()); }
void FblConveyerBelt::OnObjectLanded(IGravityable& landed) {
	if (!landed.Owner()) return;
	m_itemFbl.Add(landed.Owner());
	m_hasChange = true;
	DisableObjCol(*landed.Owner(), *this);
}
void FblConveyerBelt::OnObjectRemoved(IGravityable* removed) {
	if (removed) m_itemFbl.Erase(removed->Owner());
}

// A copy: who falls off leaves the segment.
std::vector<Ref<FblObject>> FblConveyerBelt::ItemsOn(const ConveyerData& segment) const {
	std::vector<Ref<FblObject>> items;
	if (!segment.m_parts) return items;
	for (auto& child : segment.m_parts->Children())
		if (auto* item = child->Get<FblObject>(); item && m_itemFbl.Has(item)) items.push_back(item);
	return items;
}

// ---- Each step

void FblConveyerBelt::UpdateComponent(float dt) {
	if (std::exchange(m_toggled, false)) ToggleProgress();
	if (m_isOn) MoveItems(dt);
	if (!m_timer || m_timer->UpdateTimer(dt)) return;
	m_timer = Timer(m_normalizeSpeed / m_speed);
	if (m_conveyerAnimated) m_conveyerAnimated->SetActive(!m_conveyerAnimated->IsSelfActive());
}

void FblConveyerBelt::MoveItems(float dt) {
	std::vector<std::pair<Ref<FblObject>, Ref<SceneObject>>> handedOver; // after all have moved, or one moved twice
	for (auto& segment : m_conveyerParts) {
		Vector2 step = segment.m_direction * (m_speed * dt);
		for (FblObject* item : ItemsOn(segment)) {
			if (!item) continue;
			bool isAtNext = segment.m_next && IsAtNext(*item, segment, step);
			Vector2 way = m_preventDropAtEdge || m_below ? step * ShareToEnd(*item, segment, step) : step;
			auto& root = item->RootTransform();
			if (m_useLocalPosition) root.SetLocalPos(root.LocalPos() + way);
			else root.SetPos(root.Pos() + way);
			if (isAtNext) handedOver.emplace_back(item, segment.m_next);
			else if (!m_preventDropAtEdge && IsPastEnd(*item, segment)) DropOff(*item);
		}
	}
	for (auto& [item, next] : handedOver) {
		if (!item || !next) continue;
		item->RootTransform().SetParent(next);
		m_hasChange = true;
	}
}

bool FblConveyerBelt::IsAtNext(FblObject& item, const ConveyerData& segment, Vector2 step) const {
	Vector2 at = item.RootTransform().Pos(), next = segment.m_next->Position().XY();
	Vector2 local = item.RootTransform().LocalPos();
	float across = std::fabs(step.x) + segment.m_treshold, down = std::fabs(step.y) + segment.m_treshold;
	switch (segment.m_switchMethod) {
	case SwitchConveyerMethod::H_NEXT: return std::fabs(at.x - next.x) <= across;
	case SwitchConveyerMethod::H_CURRENT: return std::fabs(local.x) <= across;
	case SwitchConveyerMethod::V_NEXT: return std::fabs(next.y - (at.y - RootAboveFeet(item))) <= down;
	case SwitchConveyerMethod::V_CURRENT: return std::fabs(local.y - RootAboveFeet(item)) < down;
	case SwitchConveyerMethod::NONE: break;
	}
	return false;
}

// So that more than a third of each is seen, whichever lies in front.
static float Apart(const PartData& one, const PartData& other) {
	auto [narrow, wide] = std::minmax(one.m_halfSize.x, other.m_halfSize.x);
	return wide - narrow / 5;
}

// Of a step: nothing at the end, or behind what waits there, and less than that for what hangs over: it comes back.
float FblConveyerBelt::ShareToEnd(FblObject& item, const ConveyerData& segment, Vector2 step) const {
	PartData* parts = item.Parts().Data();
	if (!parts || segment.m_next || !segment.m_surface || !segment.m_surface->GetCollider2D() || step.x == 0) return 1;
	Bounds surface = segment.m_surface->GetCollider2D()->WorldBounds();
	auto way = [&](const PartData& thing) { // that it has gone, from the belt's middle
		return (thing.WorldMidPos().x - surface.center.x) * (step.x > 0 ? 1.0f : -1.0f);
	};
	float gone = way(*parts), room = surface.size.x / 2 - parts->m_halfSize.x - gone;
	bool isFirst = true;
	for (FblObject* other : ItemsOn(segment)) {
		PartData* next = other->Parts().Data();
		if (!next || way(*next) <= gone) continue;
		isFirst = false;
		room = std::min(room, std::max(way(*next) - Apart(*parts, *next) - gone, 0.0f));
	}
	bool mayFall = isFirst && !m_preventDropAtEdge; // one after the other
	return mayFall ? 1 : std::clamp(room / std::fabs(step.x), -1.0f, 1.0f);
}

bool FblConveyerBelt::IsPastEnd(FblObject& item, const ConveyerData& segment) const {
	PartData* parts = item.Parts().Data();
	if (!parts || !segment.m_surface || !segment.m_surface->GetCollider2D()) return false;
	Bounds surface = segment.m_surface->GetCollider2D()->WorldBounds();
	return parts->WorldRightBorder() < surface.Min().x || parts->WorldLeftBorder() > surface.Max().x;
}

// On the ground with a hop: what only falls would bury those that came before it.
void FblConveyerBelt::DropOff(FblObject& item) {
	Vector2 offset = GameController()->GetMainCameraController().GetOutOfBGOffset(item.Parts().Data());
	FblGravityController& gravity = GameController()->GetGravityController();
	if (!m_below || !gravity.InitFall(item, offset, true, m_below))
		gravity.InitFall(item, offset, true, nullptr, Fall::WithHop);
	item.Motion().OnEndDrag();
	EnableObjCol(item, *this);
}

// ---- Who is drawn in front

void FblConveyerBelt::LateUpdateComponent(float) {
	if (!std::exchange(m_hasChange, false)) return;
	for (auto& segment : m_conveyerParts) SortItems(segment);
}

// From the farthest to the nearest; those that stand as high keep their order. A few pixels say nothing.
void FblConveyerBelt::SortItems(const ConveyerData& segment) {
	constexpr float asHigh = 0.2f;
	auto items = ItemsOn(segment);
	auto height = [&](FblObject* item) {
		float feet =
			item->RootTransform().LocalPos().y + (item->Bottom() ? item->Bottom()->NormalizedBottomPos().y : 0);
		return std::round((segment.m_reverseSort ? -feet : feet) / asHigh);
	};
	std::ranges::stable_sort(items, std::greater(), height);
	for (size_t i = 0; i < items.size(); i++) {
		items[i]->RootTransform().SetSiblingIndex(int(i));
		items[i]->SetLayerSortingOrder(int(i));
	}
}

COMPONENT(FblConveyerBelt)

} // namespace Kestrane::Fablion
