#include "props/magic/witch_cauldron.h"
#include "engine/classes.h"
#include "framework/list_ext.h"
#include "props/behaviours/saved_color.h"
#include "props/magic/candle_phial.h"
#include "props/magic/witchcraft_material.h"
#include "roleplay/game_controller.h"
#include "roleplay/places/destruction.h"

namespace Kestrane::Fablion {

void FblWitchCauldron::Authored(Fields& f) {
	f("m_materialID", m_materialID), f("m_liquidRenderer", m_liquidRenderer);
	f("m_bubbleParent", m_bubbleParent), f("m_initialColor", m_color);
}

void FblWitchCauldron::Saved(Fields& f) { SavedColor(f, "m_color", m_color); }

void FblWitchCauldron::AfterInitComponent() {
	m_bubbleList.clear();
	if (!m_bubbleParent) return;
	for (auto& child : m_bubbleParent->Children())
		if (auto* bubble = child->Get<SpriteRenderer>()) m_bubbleList.push_back(bubble), child->SetLocalScale({});
	m_standbyBubble = m_bubbleList;
	for (int i = RandomInt(0, int(m_bubbleList.size()) / 2); i > 0; i--) LetBubbleRise(RandomFloat(0, 1));
}

void FblWitchCauldron::UpdateComponent(float dt) {
	if (m_standbyBubble.empty()) return;
	bool isCalm = m_standbyBubble.size() == m_bubbleList.size();
	if (m_nextBubbleCtr > 0 && !isCalm) m_nextBubbleCtr -= dt;
	else LetBubbleRise();
}

// ---- Bubbles

void FblWitchCauldron::LetBubbleRise(float size) {
	Ref<SpriteRenderer> bubble = ListExt::PickRandom(m_standbyBubble);
	std::erase(m_standbyBubble, bubble);
	m_nextBubbleCtr = m_betweenBubble.Pick();
	Start(Rise(bubble, size));
}

Routine FblWitchCauldron::Rise(Ref<SpriteRenderer> bubble, float size) {
	co_await Glide(size, 1, m_bubbleTime.Pick() * (1 - size), [&](float now) {
		if (bubble) bubble->Object().SetLocalScale({now, now, 1});
	});
	if (bubble) bubble->Object().SetLocalScale({}); // it has burst
	m_standbyBubble.push_back(bubble);
}

// ---- Colour

void FblWitchCauldron::UpdateColor(Color color) {
	m_runtimedColor = color;
	if (m_liquidRenderer) m_liquidRenderer->color = color;
	for (SpriteRenderer* bubble : m_bubbleList)
		if (bubble) bubble->color = color;
}

void FblWitchCauldron::ChangeColor() {
	Restart(m_blend, Glide(m_runtimedColor, m_color, m_colorChangeTime, [this](Color color) { UpdateColor(color); }));
}

// ---- Ingredients

bool FblWitchCauldron::IsValidStickingObj(FblObject& object) {
	auto* material = object.GetFblComponent<FblWitchcraftMaterial>();
	return object.GetFblComponent<FblCandlePhial>() || (material && material->GetMaterialData(m_materialID));
}

void FblWitchCauldron::OnSubmitItem(const ColliderTriggerData& data) {
	auto* material = data.mover.GetFblComponent<FblWitchcraftMaterial>();
	auto* given = material ? material->GetMaterialData(m_materialID) : nullptr;
	auto* mouth = dynamic_cast<FblPlaceColliderPart*>(data.collidedPart2);
	if (!given || !mouth) return;
	m_color = given->m_color;
	PlaySound("garbage", true);
	GameController()->GetDestructionController().StickAndDestroy(
		*data.collidedPart1, *mouth,
		[cauldron = Ref(this)] {
			if (!cauldron) return;
			cauldron->ChangeColor();
			cauldron->BroadcastEvent(BaseSenderEv("ev_swallowed"));
		},
		"halo");
}

COMPONENT(FblWitchCauldron)

} // namespace Kestrane::Fablion
