#include "props/nature/plant.h"
#include "engine/classes.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/constants.h"
#include "roleplay/scene/runtime_object_creator.h"
#include "tween/tweens.h"

namespace Kestrane::Fablion {

// ---- FblPlantGrowable

void FblPlantGrowable::Grow() {
	m_isGrowing = true;
	Owner()->RootTransform().SetLocalScale({});
	float delay = float(RandomInt(0, 5)) * 0.1f, duration = float(RandomInt(15, 30)) * 0.1f;
	m_tween = CTweenScale(Constants::TwGrowPlantGrowScale, Owner()->Object(), Vector2{1, 1}, duration, delay);
	Owner()->Tweener().AddTween(m_tween);
	Owner()->Tweener().PlayTween(Constants::TwGrowPlantGrowScale, [this] {
		Owner()->Tweener().Remove(m_tween);
		m_tween = nullptr;
		m_isGrowing = false;
	});
}

void FblPlantGrowable::OnStartDrag() {
	m_isGrowing = false;
	if (auto picked = std::exchange(OnDrag, nullptr)) picked(*this);
}

void FblPlantGrowable::Settle() {
	if (m_isGrowing) Object().SetLocalScale({1, 1, 1});
}

// ---- FblPlant

void FblPlant::Authored(Fields& f) {
	f("m_toGrow", m_toGrow), f("m_tree", m_tree), f("m_isFlower", m_isFlower), f("m_sample", m_sample);
}

void FblPlant::InitComponent() {
	if (m_sample) m_sample->Destroy();
}

void FblPlant::Grow() {
	if (m_isFlower) GrowObjects(true, false);
	if (m_tree) Start(GrowTree());
	else if (!m_isFlower) GrowObjects(false, false);
}

Routine FblPlant::GrowTree() {
	PlaySound("plant_grow");
	m_itemGrowPending = !m_isFlower;
	m_growState = GrowState::growing;
	SetGrowItemState(true);
	FindAges();
	co_await TreeGrows(0, 1);
	m_ages.clear();
	co_await NextStep();
	SetGrowItemState(false);
	if (std::exchange(m_itemGrowPending, false)) GrowObjects(false, false);
	if (m_growState == GrowState::growing) m_growState = GrowState::none;
}

Routine FblPlant::End() {
	m_growState = GrowState::destroyed;
	if (auto tell = std::exchange(OnStartDestroy, nullptr)) tell(*this);
	if (m_tree && !m_isFlower) co_await TreeGrows(1, 0);
	co_await NextStep();
	Vanish();
}

void FblPlant::Vanish() {
	if (auto tell = std::exchange(OnDestroy, nullptr)) tell(*this);
	GameController()->GetDestructionController().ToTrash(*Owner());
}

Wait FblPlant::TreeGrows(float from, float to) {
	ScaleTree(from);
	return {[this, from, to, progress = 0.0f](float dt) mutable {
		progress = std::min(progress + dt / m_growTreeTime, 1.0f);
		ScaleTree(from + (to - from) * progress);
		return progress == 1;
	}};
}

void FblPlant::ScaleTree(float scale) {
	if (!m_tree) return;
	m_tree->SetLocalScale({scale, scale, 1});
	if (!m_ages.empty()) ShowAge(scale);
}

// "tomato-plant-1" and "-2" show "tomato-plant" younger, in the same frame.
void FblPlant::FindAges() {
	SceneObject* picture = m_tree->FindChild("Picture");
	SpritePtr grown = picture && picture->Get<SpriteRenderer>() ? picture->Get<SpriteRenderer>()->sprite : nullptr;
	if (!grown) return;
	for (const char* age : {"-1", "-2"})
		if (auto young = LoadSprite(grown->path + age, Missing::IsFine)) m_ages.push_back(young);
	m_ages.push_back(grown);
}

// Each age ends at the size that it's drawn in, however small the trunk still is.
void FblPlant::ShowAge(float progress) {
	SceneObject& picture = *m_tree->FindChild("Picture");
	size_t age = std::min(size_t(progress * float(m_ages.size())), m_ages.size() - 1);
	float scale = float(m_ages.size()) / float(age + 1);
	picture.Get<SpriteRenderer>()->sprite = m_ages[age];
	picture.SetLocalPosition(picture.LocalPosition() * (scale / picture.LocalScale().x));
	picture.SetLocalScale({scale, scale, 1});
}

// ---- What it bears

void FblPlant::GrowObjects(bool skipAnimation, bool initGrow) {
	for (auto& slot : m_toGrow) {
		if (!slot.m_object || !slot.m_place) continue;
		bool hasParticles = !skipAnimation || !initGrow;
		FblObject* grown = GameController()->m_runtimeObjectCreator->CloneFblObject(
			&slot.m_object->Object(), slot.m_place, {}, "", hasParticles, false);
		auto* item = grown ? grown->GetFblComponent<FblPlantGrowable>() : nullptr;
		if (!item) continue;
		AddItem(*item);
		if (!skipAnimation) item->Grow();
	}
}

void FblPlant::AddItem(FblPlantGrowable& item) {
	item.OnDrag = [plant = Ref(this)](FblPlantGrowable& picked) {
		if (plant) plant->ItemRemoved(picked);
	};
	m_items.push_back(&item);
}

void FblPlant::SetGrowItemState(bool value) {
	for (FblPlantGrowable* item : m_items)
		if (item) item->SetGrowingState(value);
}

void FblPlant::ItemRemoved(FblPlantGrowable& item) {
	if (!std::erase_if(m_items, [&](auto& other) { return other == &item; })) return;
	item.OnDrag = nullptr;
	if (m_items.empty() && m_growState != GrowState::destroyed) Start(End());
}

void FblPlant::OnItemTrashed(FblObject& item) {
	if (auto* growable = item.GetFblComponent<FblPlantGrowable>()) ItemRemoved(*growable);
}

// ---- Tomorrow

void FblPlant::Settle() { ScaleTree(1); }

void FblPlant::Saved(Fields& f) {
	bool isGrowing = m_growState == GrowState::growing;
	m_loaded = {m_growState == GrowState::destroyed, {}};
	for (FblPlantGrowable* item : m_items)
		if (item) m_loaded.m_items.push_back(item->Object().name);
	f.Flag("m_isGrowing", isGrowing), f.Flag("m_isHiding", m_loaded.m_isHiding);
	f.Flag("m_isItemGrowPending", m_itemGrowPending), f("m_items", m_loaded.m_items);
}

void FblPlant::OnLoaded() {
	if (m_loaded.m_isHiding) return Vanish();
	if (std::exchange(m_itemGrowPending, false)) GrowObjects(true, true);
	for (auto& name : m_loaded.m_items)
		for (auto& slot : m_toGrow) {
			SceneObject* found = slot.m_place ? slot.m_place->Object().FindChild(name) : nullptr;
			if (!found) continue;
			if (auto* item = found->Get<FblPlantGrowable>()) AddItem(*item);
			break;
		}
}

COMPONENT(FblPlantGrowable)
COMPONENT(FblPlant)

} // namespace Kestrane::Fablion
