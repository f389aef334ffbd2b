#include "roleplay/characters/look_slots.h"
#include "engine/classes.h"
#include "engine/resources.h"
#include "roleplay/characters/character.h"
#include "roleplay/model/constants.h"
#include <charconv>

namespace Kestrane::Fablion {

static constexpr Color32 White{255, 255, 255, 255};

void TintRenderer(SpriteRenderer& renderer, Color32 color) {
	float alpha = renderer.color.a;
	renderer.color = ToColor(color);
	renderer.color.a = alpha;
}

SpritePtr LoadLook(const std::string& folder, const std::string& filePrefix, int type, const std::string& suffix) {
	std::string number = std::to_string(type);
	std::string path = std::string(Constants::BaseCharacterFolder) + "/" + folder + number + "/" + filePrefix;
	SpritePtr sprite = LoadSprite(path + suffix, Missing::IsFine);
	return sprite ? sprite : LoadSprite(path + number + suffix, Missing::IsFine);
}

std::optional<int> NumberBehind(const BaseReceiverEv& filter, const BaseSenderEv& ev) {
	size_t start = filter.m_eventId.size();
	if (start >= ev.m_eventId.size()) return std::nullopt;
	const char *from = ev.m_eventId.data() + start, *end = ev.m_eventId.data() + ev.m_eventId.size();
	int number = 0;
	auto read = std::from_chars(from, end, number);
	return read.ec == std::errc() && read.ptr == end ? std::optional(number) : std::nullopt;
}

// ---- CharacterComponentUnit

void CharacterComponentUnit::Authored(Fields& f) {
	f("m_filenameSuffix", m_filenameSuffix), f("m_canChangeColor", m_canChangeColor);
	f("m_customPositions", m_customPositions), f("m_spriteRenderer", m_spriteRenderer);
}

const Vector2* CharacterComponentUnit::CustomPosition(int type) const {
	if (m_customPositions.empty() || int(m_customPositions.size()) < type) return nullptr;
	return &m_customPositions[size_t(std::max(type, 1) - 1)];
}

void CharacterComponentUnit::SetSprite(CharacterComponent& slot, int type) {
	SpriteRenderer* renderer = GetSpriteRenderer();
	if (renderer) renderer->sprite = slot.LoadSprite(m_filenameSuffix, type);
	SetCustomPos(type);
}

void CharacterComponentUnit::SetCustomPos(int type) {
	if (const Vector2* at = CustomPosition(type)) Object().SetLocalPosition({*at, Object().LocalPosition().z});
}

void CharacterComponentUnit::Show() {
	if (SpriteRenderer* renderer = GetSpriteRenderer()) renderer->color.a = renderer->sprite ? 1 : 0;
}

void CharacterComponentUnit::Hide(bool removeSprites) {
	SpriteRenderer* renderer = GetSpriteRenderer();
	if (!renderer) return;
	renderer->color.a = 0;
	if (removeSprites) renderer->sprite = nullptr;
}

void CharacterComponentUnit::SetColor(CharacterComponent& slot, Color32 color, bool normalizeColor) {
	SpriteRenderer* renderer = GetSpriteRenderer();
	if (!renderer) return;
	if (m_canChangeColor) return TintRenderer(*renderer, color);
	if (!normalizeColor) return;
	FblCharacterView* view = slot.View();
	if (view && view->m_charSkinController && view->m_charSkinController->IsPartOfSkin(*renderer)) return;
	TintRenderer(*renderer, White);
}

// ---- CharacterComponent

void CharacterComponent::Authored(Fields& f) {
	f("m_saveId", m_saveId), f("m_typeIndex", m_typeIndex), f("m_isShowing", m_isShowing);
	f("m_folderPath", m_folderPath), f("m_foldernamePreffix", m_foldernamePreffix);
	f("m_filenamePreffix", m_filenamePreffix), f("m_loadByFile", m_loadByFile);
	f("m_canChangeColor", m_canChangeColor), f("m_color", m_color), f("m_tintedTypes", m_tintedTypes);
	f("m_units", m_units), f("m_changeComponentEvent", m_changeComponentEvent);
	f("m_removeComponentEvent", m_removeComponentEvent), f("m_hideComponentEvent", m_hideComponentEvent);
	f("m_hideComponentIfThisComponentIsShowing", m_hideComponentIfThisComponentIsShowing);
	f("m_wornInsteadOf", m_wornInsteadOf), f("m_hidden", m_hidden);
}

void CharacterComponent::InitCharacterComponent(FblCharacterView& view) { m_view = &view; }

void CharacterComponent::OnEventReceive(const BaseSenderEv& ev, EventScope scope) {
	for (auto& filter : m_changeComponentEvent) {
		if (!filter.Matches(ev, scope)) continue;
		if (auto type = NumberBehind(filter, ev)) m_view->BecomeHuman(), ChangeType(*type, true);
	}
	for (auto& filter : m_removeComponentEvent)
		if (filter.Matches(ev, scope)) m_view->BecomeHuman(), RemoveComponent();
	for (auto& filter : m_hideComponentEvent)
		if (filter.Matches(ev, scope)) m_view->BecomeHuman(), HideComponent(false);
}

void CharacterComponent::ChangeType(int typeIndex, bool triggerOnChangeRegularCostume) {
	if (!triggerOnChangeRegularCostume || !m_view) return Wear(typeIndex);
	m_view->OnChangeRegularCostume(m_saveId); // may bring the old look back
	std::vector<CharacterComponent*> dressed;
	for (const char* id : {"shirt", "pants"})
		if (auto* slot = m_view->FindCharacterComponentBySaveID(id); slot && !slot->IsBare()) dressed.push_back(slot);
	Wear(typeIndex);
	for (CharacterComponent* other : m_view->m_characterComponents)
		if (typeIndex > 0 && other->Hides(*this)) other->HideComponent(false); // or nobody would see what is new
	// What was worn below is back. Who had nothing there gets something plain, unless it was to be nothing.
	for (CharacterComponent* slot : dressed)
		if (slot->IsBare()) slot->Wear(typeIndex > 0 ? std::max(slot->m_typeIndex, 1) : slot->m_typeIndex);
}

void CharacterComponent::Wear(int typeIndex) {
	m_typeIndex = typeIndex;
	if (typeIndex <= 0) HideComponent(false);
	else LoadComponent(), ShowComponent();
}

SpritePtr CharacterComponent::LoadSprite(const std::string& suffix, int type) const {
	if (!m_loadByFile) return LoadLook(m_folderPath + "/" + m_foldernamePreffix, m_filenamePreffix, type, suffix);
	std::string base = std::string(Constants::BaseCharacterFolder) + "/" + m_folderPath + "/";
	return ::LoadSprite(base + m_filenamePreffix + std::to_string(type) + suffix, Missing::IsFine);
}

void CharacterComponent::LoadComponent() {
	for (CharacterComponentUnit* unit : m_units) {
		if (!unit) continue;
		unit->SetSprite(*this, m_typeIndex);
		if (m_canChangeColor) unit->SetColor(*this, m_typeIndex > m_tintedTypes ? White : m_color, false);
	}
}

void CharacterComponent::ShowComponent() {
	m_isShowing = true;
	for (CharacterComponentUnit* unit : m_units)
		if (unit) unit->Show();
	for (CharacterComponent* other : m_hideComponentIfThisComponentIsShowing)
		if (other) other->HideComponent(false);
	HideWhatItReplaces();
}

void CharacterComponent::HideWhatItReplaces() {
	if (!m_view) return;
	for (CharacterComponent* other : m_view->m_characterComponents)
		if (other->m_isShowing && (IsWornInsteadOf(*other) || other->IsWornInsteadOf(*this)))
			other->HideComponent(false);
}

bool CharacterComponent::IsWornInsteadOf(const CharacterComponent& other) const {
	return m_wornInsteadOf == &other && Hides(other);
}

bool CharacterComponent::Hides(const CharacterComponent& other) const {
	auto has = [](auto& list, auto& wanted) { return std::ranges::find(list, wanted) != list.end(); };
	return std::ranges::any_of(m_hidden, [&](const Hidden& hidden) {
		return has(hidden.m_ids, other.m_saveId) && (hidden.m_types.empty() || has(hidden.m_types, m_typeIndex));
	});
}

// Nothing is worn there, nor anything instead. A coat is worn over both.
bool CharacterComponent::IsBare() const {
	return std::ranges::none_of(m_view->m_characterComponents, [&](const CharacterComponent* worn) {
		return worn->m_isShowing && (worn == this || (worn->m_saveId != "coat" && worn->Hides(*this)));
	});
}

void CharacterComponent::HideComponent(bool removeSprites) {
	m_isShowing = false;
	for (CharacterComponentUnit* unit : m_units)
		if (unit) unit->Hide(removeSprites);
}

void CharacterComponent::EnableComponent(bool enabled) {
	for (CharacterComponentUnit* unit : m_units)
		if (SpriteRenderer* renderer = unit ? unit->GetSpriteRenderer() : nullptr) renderer->SetEnabled(enabled);
}

void CharacterComponent::ChangeColor(Color32 color, bool normalizeColor) {
	if (!m_canChangeColor && !normalizeColor) return;
	m_color = m_canChangeColor ? color : White;
	Color32 shown = m_typeIndex > m_tintedTypes ? White : m_color;
	for (CharacterComponentUnit* unit : m_units)
		if (unit) unit->SetColor(*this, shown, normalizeColor);
}

CharacterComponentData CharacterComponent::GetComponentData() const {
	return {m_saveId, m_typeIndex, ColorBytes(m_color), m_isShowing};
}

void CharacterComponent::SetComponentData(const CharacterComponentData& data, bool normalizeColor) {
	m_isShowing = data.m_componentIsShowing;
	m_typeIndex = data.m_componentType;
	if (m_isShowing && m_typeIndex > 0) {
		LoadComponent();
		ShowComponent();
	} else {
		HideComponent(false);
		m_isShowing = data.m_componentIsShowing; // type 0 is written back as it was saved
	}
	ChangeColor(data.m_componentColor.ToColor(), normalizeColor);
}

// ---- CharacterSkinController

void CharacterSkinController::InitSkinController(FblCharacter& character) {
	m_controller = &character;
	SetSkinColor(m_skinColor);
}

void CharacterSkinController::SetSkinColor(Color32 color) {
	FblCharacterView* view = m_controller ? m_controller->View() : nullptr;
	if (!view || !view->m_isForBuilder) ChangeSkinColor(color);
}

void CharacterSkinController::ChangeSkinColor(Color32 color) {
	m_skinColor = color;
	for (SpriteRenderer* renderer : m_skinSpritesByColor)
		if (renderer) TintRenderer(*renderer, color);
}

bool CharacterSkinController::IsPartOfSkin(const SpriteRenderer& renderer) const {
	return std::ranges::any_of(m_skinSpritesByColor,
		[&](const SpriteRenderer* skin) { return skin && &skin->Object() == &renderer.Object(); });
}

COMPONENT(CharacterComponent)
COMPONENT(CharacterComponentUnit)
COMPONENT(CharacterSkinController)

} // namespace Kestrane::Fablion
