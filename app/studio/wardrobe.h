#pragma once

#include "app/studio/color_selection.h"

namespace Kestrane::Fablion {

class CharacterComponentObject;
class FblCharacter;

// All that somebody can look like: a tab for each kind, the things of the kind below it, and the colours that suit.
// What is drawn is offered: a further shirt needs nothing but its pictures.
class CharacterUIWardrobe : public FblComponentActive, public IUpdateableComponent {
public:
	void Authored(Fields& f) override;
	void Fill(FblCharacter& character); // while the scene is initialised
	bool OnReceiveEvent(BaseSenderEv& ev, EventScope scope) override;
	void UpdateComponent(float dt) override;

private:
	struct Kind;
	struct Picture {
		SpritePtr sprite;
		Color32 color;
	};
	struct Thing {
		int type; // 0: nothing
		Ref<Button> button;
		std::string event;            // says that it was chosen
		std::optional<Color32> color; // that it is shown in, and comes in
	};
	struct Shelf {
		const Kind* kind;
		Ref<SceneObject> object;
		Ref<CharacterComponent> slot;        // either something of the face or the clothes ...
		Ref<CharacterComponentObject> place; // ... or a thing of its own
		std::vector<Thing> things;
	};
	static const std::vector<Kind>& Kinds();

	void AddShelf(const Kind& kind);
	void AddTab(const Kind& kind);
	Thing& AddThing(Shelf& shelf, int type, const std::vector<Picture>& pictures);
	std::vector<Picture> Pictures(const Shelf& shelf, int type, Color32 cloth) const;
	void Open(size_t index);
	void PutOn(Shelf& shelf, const Thing& thing);
	void RollDice();
	int Worn(const Shelf& shelf) const;

	// Clothes that take a colour lie there in these by turns.
	static constexpr Color32 m_clothColors[] = {{255, 116, 94}, {255, 210, 80}, {162, 212, 104}, {255, 250, 238},
		{184, 146, 236}, {255, 156, 178}, {80, 200, 182}, {102, 186, 242}};
	static constexpr float m_thingSize = 84;

	Ref<SceneObject> m_tabs, m_shelves; // to be filled
	Ref<SceneObject> m_tabTemplate, m_shelfTemplate, m_thingTemplate;
	Ref<CharacterUIColorSelection> m_colors, m_skinColors;
	Ref<FblCharacter> m_character;
	std::vector<Shelf> m_filled;
	std::vector<Ref<Renderer>> m_skin; // on all things: as dark as the figure's
	size_t m_open = 0;
};

} // namespace Kestrane::Fablion
