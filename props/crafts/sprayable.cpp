#include "props/crafts/sprayable.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "props/crafts/spray_paint.h"
#include "roleplay/game_controller.h"
#include "roleplay/scene/particle_pool.h"
#include <charconv>

namespace Kestrane::Fablion {

static SpritePtr LookOf(const SprayList& slot, int index, Missing missing) {
	return LoadSprite(Constants::ResourcesSprite + slot.m_spriteResourceFilePath + std::to_string(index), missing);
}

void FblSprayable::Authored(Fields& f) {
	f("m_sprayableObjectId", m_sprayableObjectId), f("m_sprayList", m_sprayList);
	f("m_defaultSpriteIndex", m_defaultSpriteIndex), f("m_spraySizeList", m_spraySizeList);
}

void FblSprayable::Saved(Fields& f) {
	bool isShown = Owner()->Object().IsSelfActive();
	f("m_spriteIndex", m_spriteIndex), f.Flag("m_isGameObjectActive", isShown);
	SetActive(isShown, false);
}

void FblSprayable::OnLoaded() {
	if (m_spriteIndex < 0) return;
	for (SprayList& slot : m_sprayList)
		if (SpritePtr look = LookOf(slot, m_spriteIndex, Missing::IsFine); look && slot.m_sprite)
			slot.m_sprite->sprite = look;
}

// Older saves hold nothing but the number of the look.
void FblSprayable::ComponentJsonRead(const std::string& text, IDataSerializer& serializer) {
	int index = -1;
	auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), index);
	if (error != std::errc() || end != text.data() + text.size())
		return FblComponentActive::ComponentJsonRead(text, serializer);
	if (index < 0) return;
	m_spriteIndex = index;
	OnLoaded();
}

std::string FblSprayable::GetSprayID(float size) const {
	auto found = std::ranges::find_if(m_spraySizeList, [&](auto& entry) { return entry.m_size <= size; });
	return found == m_spraySizeList.end() ? "" : found->m_sprayID;
}

void FblSprayable::ChangeColor(const FblSprayPaint& can) {
	if (can.m_sprayObjectTarget != m_sprayableObjectId) return;
	Vector2 size = Owner()->Parts().Size();
	std::string cloud = GetSprayID(std::max(size.x, size.y));
	m_spriteIndex = can.m_sprayIndex;
	for (SprayList& slot : m_sprayList) {
		SpritePtr look = LookOf(slot, m_spriteIndex, Missing::IsFine);
		if (!look || !slot.m_sprite) continue;
		slot.m_sprite->sprite = look;
		auto* spray = cloud.empty() ? nullptr : GameController()->m_particlePool->PlayParticle(cloud, Owner());
		if (spray) TintSpray(*spray, can.m_sprayColor);
	}
}

void FblSprayable::SetActive(bool statement, bool withParticle) {
	Owner()->Object().SetActive(statement);
	if (withParticle) PuffAt(*Owner());
}

void FblSprayable::ResetColor() {
	m_spriteIndex = m_defaultSpriteIndex;
	for (SprayList& slot : m_sprayList)
		if (slot.m_sprite) slot.m_sprite->sprite = LookOf(slot, m_spriteIndex, Missing::IsProblem);
}

void TintSpray(ParticleSystem& spray, Color color) {
	auto towards = [&](float end) { // a fifth of the way to black or white
		auto mix = [&](float from) { return from + (end - from) * 0.2f; };
		return Color{mix(color.r), mix(color.g), mix(color.b), 1};
	};
	for (ParticleSystem* emitter : spray.Object().GetAllBelow<ParticleSystem>())
		emitter->startColor = {{0, towards(0)}, {1, towards(1)}};
}

COMPONENT(FblSprayable)

} // namespace Kestrane::Fablion
