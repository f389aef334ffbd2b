#include "app/studio/wardrobe.h"
#include "app/ui_button.h"
#include "engine/classes.h"
#include "engine/grid.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "engine/scroll_view.h"
#include "framework/list_ext.h"
#include "roleplay/authoring/pictures.h"
#include "roleplay/characters/character.h"
#include "roleplay/model/constants.h"
#include "roleplay/model/prefab_path.h"

namespace Kestrane::Fablion {

// A thing shows what is worn itself. Eyes and the like lie on a piece of skin, and keep their sizes.
struct CharacterUIWardrobe::Kind {
	static constexpr Color32 White{255, 255, 255}, Hair{122, 67, 57}, Dark{70, 40, 59};
	static constexpr Color32 Skin{255, 226, 202}; // until it's known whose
	static constexpr Color32 Cloth{0, 0, 0, 0};   // each piece has its own
	struct Part {
		const char* suffix; // as in the look slot
		Color32 color;
	};
	const char *name, *saveId;
	std::vector<Part> parts = {};
	enum { Plain, OnHead, OnSkin } ground = Plain;
	Rect adult = {}, child = {}; // that piece: pixels of the figure's view box, from its upper left corner
	bool canBeNothing = true;
};

const std::vector<CharacterUIWardrobe::Kind>& CharacterUIWardrobe::Kinds() {
	static const std::vector<Kind::Part> top{
		{"arm-right", Kind::Cloth}, {"body", Kind::Cloth}, {"arm-left", Kind::Cloth}};
	static const std::vector<Kind> kinds = {
		{"skin", "marks", {{"", Kind::Skin}}, Kind::OnHead},
		{"hair", "hair"},
		{"eyes", "eyes", {{"open", Kind::White}, {"iris", Kind::Dark}}, Kind::OnSkin, {95, 34, 50, 50},
			{75, 38, 46, 46}, false},
		{"brows", "brows", {{"left", Kind::Hair}, {"right", Kind::Hair}}, Kind::OnSkin, {93, 24, 54, 54},
			{72, 30, 52, 52}},
		{"nose", "nose", {{"", Kind::Skin}}, Kind::OnSkin, {102, 44, 40, 40}, {82, 50, 38, 38}, false},
		{"mouth", "mouth", {{"happy-lips", Kind::White}, {"happy", Kind::White}}, Kind::OnSkin, {95, 66, 44, 44},
			{78, 59, 42, 42}, false},
		{"beard", "beard", {{"", Kind::Hair}}, Kind::OnHead},
		{"shirt", "shirt", top},
		{"dress", "skirt", top},
		{"trousers", "pants",
			{{"leg-right", Kind::Cloth}, {"leg-left", Kind::Cloth}, {"hip", Kind::Cloth}, {"bib", Kind::Cloth}}},
		{"shoes", "shoes", {{"foot-right", Kind::Cloth}, {"foot-left", Kind::Cloth}}},
		{"coat", "coat", top},
		{"hat", "hat"},
		{"glasses", "glass"},
		{"bag", "bag"},
	};
	return kinds;
}

void CharacterUIWardrobe::Authored(Fields& f) {
	f("m_tabs", m_tabs), f("m_shelves", m_shelves);
	f("m_tabTemplate", m_tabTemplate), f("m_shelfTemplate", m_shelfTemplate), f("m_thingTemplate", m_thingTemplate);
	f("m_colors", m_colors), f("m_skinColors", m_skinColors);
}

// ---- It is filled

void CharacterUIWardrobe::Fill(FblCharacter& character) {
	m_character = &character;
	m_skinColors->m_skinToChange = character.Object().Get<CharacterSkinController>();
	for (const Kind& kind : Kinds()) AddShelf(kind);
	for (Shelf& shelf : m_filled) AddTab(*shelf.kind);
	for (auto* grid : Object().GetAllBelow<Grid>()) grid->Arrange(); // or the first picture would show a heap
	for (Shelf& shelf : m_filled) shelf.object->SetActive(false);
}

void CharacterUIWardrobe::AddShelf(const Kind& kind) {
	Shelf shelf{&kind, {}, {}, {}, {}};
	for (auto* slot : m_character->Object().GetAllBelow<CharacterComponent>())
		if (slot->m_saveId == kind.saveId) shelf.slot = slot;
	for (auto* place : m_character->Object().GetAllBelow<CharacterComponentObject>())
		if (place->m_saveId == kind.saveId) shelf.place = place;
	if (Pictures(shelf, 1, {}).empty()) return; // children have no beards

	shelf.object = &Clone(*m_shelfTemplate, m_shelves);
	shelf.object->name = Object().name + " " + kind.name;
	if (kind.canBeNothing) AddThing(shelf, 0, {{LoadSprite("Sprites/Interface/item-nothing"), {}}});
	for (int type = 1;; type++) {
		std::optional<Color32> color;
		bool isCloth = !kind.parts.empty() && kind.parts[0].color == Kind::Cloth;
		if (isCloth && type <= shelf.slot->m_tintedTypes)
			color = m_clothColors[size_t(type - 1) % std::size(m_clothColors)];
		auto pictures = Pictures(shelf, type, color.value_or(Color32()));
		if (pictures.empty()) break;
		AddThing(shelf, type, pictures).color = color;
	}
	m_filled.push_back(std::move(shelf));
}

void CharacterUIWardrobe::AddTab(const Kind& kind) {
	SceneObject& tab = Clone(*m_tabTemplate, m_tabs);
	tab.name = Object().name + " tab " + kind.name;
	tab.FindChild("Picture")->Get<Image>()->sprite = LoadSprite(std::string("Sprites/Interface/tab-") + kind.name);
	auto& button = *tab.Get<FblUIButton>();
	button.SetEvent(std::string("ev_tab_") + kind.name);
	if (kind.saveId == std::string("hair")) m_tabs->Get<FblUIButtonGroup>()->SetSelected(button);
}

static Rect Around(Rect a, Rect b) {
	float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
	return {x, y, std::max(a.x + a.width, b.x + b.width) - x, std::max(a.y + a.height, b.y + b.height) - y};
}

CharacterUIWardrobe::Thing& CharacterUIWardrobe::AddThing(
	Shelf& shelf, int type, const std::vector<Picture>& pictures) {
	const Kind& kind = *shelf.kind;
	SceneObject& tile = Clone(*m_thingTemplate, &shelf.object->GetBelow<ScrollView>()->Content()->Object());
	tile.name = shelf.object->name + " " + std::to_string(type);
	std::string event = type > 0 ? "ev_" + std::string(kind.saveId) + "_" + std::to_string(type)
								 : "ev_remove_" + std::string(kind.saveId);
	tile.Get<FblUIButton>()->SetEvent(event);
	SceneObject& skin = *tile.FindChild("Skin");
	skin.SetActive(type > 0 && kind.ground == Kind::OnSkin);
	m_skin.push_back(skin.Get<Image>());

	Rect shown = pictures[0].sprite->visible; // around the middle that all of them share
	for (const Picture& picture : pictures) shown = Around(shown, picture.sprite->visible);
	const Picture& last = pictures.back();
	if (last.sprite->name == "hip") // legs go up into the body: trousers end at the waist
		shown.height = last.sprite->visible.y + last.sprite->visible.height - shown.y;
	if (type > 0 && kind.ground == Kind::OnSkin) {
		Rect piece = m_character->m_isAdult ? kind.adult : kind.child;
		Vector2 size = last.sprite->pixelSize;
		shown = {piece.x - size.x / 2, size.y / 2 - piece.y - piece.height, piece.width, piece.height};
		shown = {shown.x / 60, shown.y / 60, shown.width / 60, shown.height / 60};
	}
	SceneObject& window = *tile.FindChild("Window");
	float scale = m_thingSize / std::max(shown.width, shown.height);
	window.Get<RectTransform>()->SetSizeDelta({shown.width * scale, shown.height * scale});
	SceneObject& holder = *window.FindChild("Picture");
	holder.SetLocalScale({scale, scale, 1});
	Vector2 middle{shown.x + shown.width / 2, shown.y + shown.height / 2};
	for (const Picture& picture : pictures) {
		SpriteRenderer& renderer = AddPicture(holder, picture.sprite->name, picture.sprite, -middle);
		renderer.color = ToColor(picture.color);
		if (picture.color == Kind::Skin) m_skin.push_back(&renderer);
	}
	return shelf.things.emplace_back(Thing{type, tile.Get<Button>(), event, {}});
}

// None when there is no such type.
std::vector<CharacterUIWardrobe::Picture> CharacterUIWardrobe::Pictures(
	const Shelf& shelf, int type, Color32 cloth) const {
	const Kind& kind = *shelf.kind;
	const std::string number = std::to_string(type);
	std::vector<Picture> pictures;
	auto add = [&](const SpritePtr& sprite, Color32 color) {
		if (sprite) pictures.push_back({sprite, color});
	};
	if (shelf.place) {
		SceneObject* prop = LoadTemplate(shelf.place->TemplateOf(type), Missing::IsFine);
		auto* picture = prop ? prop->FindChild("Parts")->GetBelow<SpriteRenderer>() : nullptr;
		if (picture) add(picture->sprite, ToColor32(picture->color));
		return pictures;
	}
	const std::string body =
		std::string(Constants::BaseCharacterFolder) + (m_character->m_isAdult ? "/adult/" : "/child/");
	if (kind.parts.empty()) add(LoadSprite(body + "hair-icon/" + number, Missing::IsFine), Kind::White);
	for (auto& part : kind.parts)
		add(shelf.slot->LoadSprite(part.suffix, type), part.color == Kind::Cloth ? cloth : part.color);
	if (kind.ground != Kind::OnHead || pictures.empty()) return pictures;
	pictures.insert(
		pictures.begin(), {{LoadSprite(body + "ear/1"), Kind::Skin}, {LoadSprite(body + "head"), Kind::Skin}});
	return pictures;
}

// ---- It is used

bool CharacterUIWardrobe::OnReceiveEvent(BaseSenderEv& ev, EventScope) {
	for (size_t i = 0; i < m_filled.size(); i++)
		if (ev.m_eventId == std::string("ev_tab_") + m_filled[i].kind->name) Open(i);
	if (!Object().IsActive()) return false;
	if (ev.m_eventId == "ev_dice") RollDice();
	for (Shelf& shelf : m_filled)
		for (Thing& thing : shelf.things)
			if (thing.event == ev.m_eventId) PutOn(shelf, thing);
	return false;
}

// The figure hears the event itself and changes; here it gets the colour that was seen, and likes it.
void CharacterUIWardrobe::PutOn(Shelf& shelf, const Thing& thing) {
	if (thing.color) shelf.slot->ChangeColor(*thing.color, false);
	auto* face = m_character->View()->m_animationBehaviour.Get();
	if (face) face->ShowForAMoment("Smile", 2); // a laugh would shut the eyes, which may be new
}

// Somebody else altogether, but for the skin. What not everybody wears comes now and then.
void CharacterUIWardrobe::RollDice() {
	m_character->Say("giggle");
	std::vector<std::string> events;
	for (Shelf& shelf : m_filled) {
		bool isExtra = shelf.place || shelf.kind->ground == Kind::OnHead || shelf.kind->name == std::string("coat");
		int first = shelf.kind->canBeNothing ? 1 : 0;
		int chosen = isExtra && RandomInt(0, 3) > 0 ? 0 : RandomInt(first, int(shelf.things.size()));
		events.push_back(shelf.things[size_t(chosen)].event);
	}
	ListExt::Shuffle(events); // of shirt, dress and trousers, the last one takes off what would hide it
	for (auto& event : events) BroadcastEvent(BaseSenderEv(event));
}

void CharacterUIWardrobe::Open(size_t index) {
	m_open = index;
	for (size_t i = 0; i < m_filled.size(); i++) m_filled[i].object->SetActive(i == index);
	m_colors->m_componentsToChange = {m_filled[index].slot};
	if (m_filled[index].kind->name != std::string("hair")) return;
	for (const char* other : {"brows", "beard"}) // they go with it, until they get a colour of their own
		m_colors->m_componentsToChange.push_back(m_character->View()->FindCharacterComponentBySaveID(other));
}

int CharacterUIWardrobe::Worn(const Shelf& shelf) const {
	if (shelf.slot) return shelf.slot->IsShowing() ? shelf.slot->TypeIndex() : 0;
	auto* prop = shelf.place->Object().GetBelow<FblObject>();
	if (!prop) return 0;
	auto* made = prop->Object().Get<PrefabPath>();
	for (const Thing& thing : shelf.things)
		if (made && made->ResourcePath() == shelf.place->TemplateOf(thing.type)) return thing.type;
	return -1; // a bucket as a hat
}

static bool TakesColor(const CharacterComponent& slot) {
	auto isTinted = [](const CharacterComponentUnit* unit) {
		return unit->m_canChangeColor && unit->GetSpriteRenderer()->sprite;
	};
	return slot.TypeIndex() <= slot.m_tintedTypes && std::ranges::any_of(slot.m_units, isTinted);
}

// What is worn is marked, however it got there; and colours are there as long as something takes them.
void CharacterUIWardrobe::UpdateComponent(float) {
	if (!Object().IsActive() || m_filled.empty()) return;
	Shelf& shelf = m_filled[m_open];
	int worn = Worn(shelf);
	for (Thing& thing : shelf.things) thing.button->isSelected = thing.type == worn;
	bool isSkin = shelf.kind->name == std::string("skin");
	bool isTinted = !isSkin && shelf.slot && worn > 0 && TakesColor(*shelf.slot);
	m_skinColors->Object().SetActive(isSkin);
	m_colors->Object().SetActive(isTinted);
	Color32 skin = m_skinColors->m_skinToChange->SkinColor();
	for (auto& piece : m_skin) piece->color = ToColor(skin);
	if (isSkin) m_skinColors->ShowColor(skin);
	if (isTinted) m_colors->ShowColor(shelf.slot->GetComponentData().m_componentColor.ToColor());
}

COMPONENT(CharacterUIWardrobe)

} // namespace Kestrane::Fablion
