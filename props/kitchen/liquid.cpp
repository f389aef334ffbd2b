#include "props/kitchen/liquid.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "props/constants.h"
#include "props/kitchen/drink_controller.h"
#include "props/kitchen/drinkable.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/game_controller.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

static constexpr const char* DefaultDrinkTexturePath = "Sprites/DefaultTextures/";

// A level that is a hair from the end is there: otherwise it might stop without anybody hearing of it. A saved one is
// rounded, too.
constexpr float nearly = 1e-3f;
static bool IsAbout(float a, float b) { return std::fabs(a - b) < nearly; }

// ---- FblDrinkBase

void FblDrinkBase::Authored(Fields& f) {
	f("m_drinkID", m_drinkID), f("m_textureMask", m_textureMask);
	f("m_texturePlace", m_texturePlace), f("m_texture", m_texture);
}

void FblDrinkBase::InitComponent() {
	m_part = Owner()->Parts().Trans();
	m_draggable = Owner()->GetFblComponent<FblDraggable>();
}

float FblDrinkBase::Level() const { return m_texturePlace ? m_texturePlace->LocalPosition().y : 0; }

float FblDrinkBase::TextureEmptyTargetY() const {
	return m_texture && m_textureMask && m_textureMask->sprite ? -m_textureMask->sprite->size.y : 0;
}

bool FblDrinkBase::IsEmpty() const { return IsAbout(Level(), TextureEmptyTargetY()); }
bool FblDrinkBase::IsFull() const { return IsAbout(Level(), 0); }

void FblDrinkBase::SetPictures(SpriteMask& mask, SpriteRenderer& liquid) {
	m_textureMask = &mask, m_texture = &liquid, m_texturePlace = liquid.Object().Parent();
}

void FblDrinkBase::MoveTexture(float posY) {
	if (!m_texturePlace) return;
	Vector3 place = m_texturePlace->LocalPosition();
	m_texturePlace->SetLocalPosition({place.x, posY, place.z});
}

void FblDrinkBase::SetDragActive(bool statement) {
	if (m_draggable) m_draggable->SetIsActive(statement);
}

void FblDrinkBase::DoPouring(float dt) {
	if (!IsPouring || IsEmpty()) return;
	float level = Level() - PourSpeed() * dt;
	if (level < TextureEmptyTargetY() + nearly) {
		level = TextureEmptyTargetY();
		DonePour();
	}
	MoveTexture(level);
}

void FblDrinkBase::DonePour() {
	SetPouring(false);
	if (!GameController()) return;
	for (FblObject* glass : GameController()->GetDrinkController().GetPitcherPouringList(*Owner()))
		if (auto* drinkable = glass ? glass->GetFblComponent<FblDrinkable>() : nullptr;
			drinkable && !drinkable->IsFilledByMachine())
			drinkable->DoneRefill();
}

// ---- FblDrinkBaseRefillable

void FblDrinkBaseRefillable::Authored(Fields& f) {
	FblDrinkBase::Authored(f);
	f("m_textureSwitchAnim", m_textureSwitchAnim);
}

// As it will be: what a machine has begun to fill is full, and one drink has taken the other's place.
void FblDrinkBaseRefillable::Saved(Fields& f) {
	bool changes = m_switchLater.IsRunning() || m_switch.IsRunning();
	Color32 c = changes || IsFilledByMachine() ? m_switchToColor : TextureColor();
	SpritePtr pattern = changes ? m_switchToPattern : m_texture ? m_texture->sprite : nullptr;
	m_drinkColor = {c.r, c.g, c.b, c.a};
	m_usedSpriteName = pattern ? pattern->name : "";
	m_texturePlacePos = m_texturePlace ? m_texturePlace->LocalPosition().XY() : Vector2();
	if (IsFilledByMachine()) m_texturePlacePos.y = 0;
	f("m_drinkID", m_drinkID), f("m_drinkColor", m_drinkColor);
	f("m_usedSpriteName", m_usedSpriteName), f("m_texturePlacePos", m_texturePlacePos);
}

void FblDrinkBaseRefillable::OnLoaded() {
	if (m_texturePlace) m_texturePlace->SetLocalPosition({m_texturePlacePos, m_texturePlace->LocalPosition().z});
	if (!m_texture) return;
	auto byte = [&](size_t i) { return uint8_t(std::clamp(m_drinkColor[i], 0, 255)); };
	if (m_drinkColor.size() == 4) m_texture->color = ToColor(Color32{byte(0), byte(1), byte(2), byte(3)});
	if (m_usedSpriteName.empty()) {
		m_texture->sprite = nullptr;
	} else if (SpritePtr pattern = LoadSprite(DefaultDrinkTexturePath + m_usedSpriteName, Missing::IsFine)) {
		m_texture->sprite = pattern;
	} else {
		ReportProblem("Failed to load sprite with name: " + m_usedSpriteName +
				", please check if sprite with that name exist in Resources/Sprite/DefaultTextures or not",
			&Object());
	}
}

void FblDrinkBaseRefillable::SetPictures(SpriteMask& mask, SpriteRenderer& liquid) {
	FblDrinkBase::SetPictures(mask, liquid);
	m_textureSwitchAnim = &AddPicture(*m_texturePlace, "Next", nullptr, {}, liquid.order);
	m_textureSwitchAnim->color.a = 0;
	m_textureSwitchAnim->mask = liquid.mask;
	m_textureSwitchAnim->Object().tag = liquid.Object().tag;
}

void FblDrinkBaseRefillable::UpdateComponent(float dt) {
	DoPouring(dt);
	DoRefill(dt);
}

void FblDrinkBaseRefillable::DoRefill(float dt) {
	if (!IsRefilling || IsFull()) return;
	float level = Level() + m_refillSpeed * dt;
	if (level > -nearly) {
		DoneRefill();
		level = 0;
	}
	MoveTexture(level);
}

void FblDrinkBaseRefillable::SetRefilling(FblDrinkBase& refiller, bool isRefilling) {
	if (IsFull() || IsFilledByMachine() || !refiller.CanFill()) return;
	SetRefilling(isRefilling, refiller.TextureColor(), refiller.TexturePattern(), refiller.m_drinkID);
	m_refiller = &refiller;
}

void FblDrinkBaseRefillable::SetRefilling(
	bool isRefilling, Color32 color, SpritePtr textureSprite, const std::string& drinkID) {
	if (IsFull()) return;
	m_drinkID = drinkID;
	m_refiller = nullptr;
	m_switchToColor = color;
	Refilling(isRefilling);
	if (!isRefilling) return DropBlends();
	m_switchToPattern = textureSprite ? textureSprite : LoadSprite(Constants::DefaultCommonDrinkTexture);
	if (!m_texture || !m_switchToPattern) return;
	if (m_texture->sprite && m_texture->sprite->name == m_switchToPattern->name) return ChangeColor(color);
	if (!IsEmpty()) return Restart(m_switchLater, SwitchLater());
	Show(*m_texture, m_switchToPattern);
	m_texture->color = ToColor(color);
}

void FblDrinkBaseRefillable::Refilling(bool statement) {
	IsRefilling = statement;
	if (!statement) m_blend.Stop();
}

void FblDrinkBaseRefillable::StopRefilling() {
	Refilling(false);
	DropBlends();
}

void FblDrinkBaseRefillable::DropBlends() {
	m_blend.Stop();
	m_switchLater.Stop();
}

void FblDrinkBaseRefillable::DoneRefill() {
	Refilling(false);
	if (auto full = OnGlassFull) full(); // it may set the next one
}

void FblDrinkBaseRefillable::ChangeColor(Color32 toColor) {
	if (!m_texture || TextureColor() == toColor || m_blend.IsRunning()) return;
	if (m_textureSwitchAnim) m_textureSwitchAnim->color = ToColor(toColor);
	m_blend = Start(Glide(m_texture->color, ToColor(toColor), m_colorChangeInterval, [this](Color color) {
		if (m_switch.IsRunning()) color.a = m_texture->color.a;
		m_texture->color = color;
	}));
}

// Pictures of different heights have their upper edges, the liquid's surface, at one height.
void FblDrinkBaseRefillable::Show(SpriteRenderer& picture, const SpritePtr& pattern) {
	picture.sprite = pattern;
	float maskHeight = m_textureMask && m_textureMask->sprite ? m_textureMask->sprite->size.y : 0;
	picture.Object().SetLocalPosition({0, (maskHeight - pattern->size.y) / 2, 0});
}

Routine FblDrinkBaseRefillable::SwitchLater() {
	co_await Seconds(m_textureSwitchDelay);
	if (!m_switch.IsRunning() && m_textureSwitchAnim) m_switch = Start(SwitchPattern());
}

Routine FblDrinkBaseRefillable::SwitchPattern() {
	Show(*m_textureSwitchAnim, m_switchToPattern);
	m_textureSwitchAnim->color = ToColor(m_switchToColor);
	ChangeColor(m_switchToColor);
	co_await Glide(0, 1, m_textureSwitchSpeed, [this](float alpha) {
		m_texture->color.a = 1 - alpha;
		m_textureSwitchAnim->color.a = alpha;
	});
	m_blend.Stop(); // it would go on from the old colour
	Show(*m_texture, m_textureSwitchAnim->sprite);
	m_texture->color = ToColor(m_switchToColor);
	m_textureSwitchAnim->sprite = nullptr;
	m_textureSwitchAnim->color.a = 0;
}

} // namespace Kestrane::Fablion
