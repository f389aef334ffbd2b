#pragma once

// What is drawn on a person: each look slot (hair, mouth, shirt ...) shows one of many types, and type n is a set of
// pictures, one for each of the slot's renderers: "Sprites/Characters/adult/hair/3/front".

#include "engine/draw.h"
#include "framework/scene_starter.h"
#include "roleplay/characters/character_data.h"
#include "roleplay/model/events.h"

namespace Kestrane::Fablion {

class CharacterComponent;
class FblCharacter;
class FblCharacterView;

// A tint keeps the renderer's alpha: that alone says whether it's shown.
void TintRenderer(SpriteRenderer& renderer, Color32 color);

// Type n's picture in a folder, where a name may repeat the type's number.
SpritePtr LoadLook(const std::string& folder, const std::string& filePrefix, int type, const std::string& suffix);

// The whole number that follows the filter's own id in the event's: 12 for "ev_hair_12". None for anything else.
std::optional<int> NumberBehind(const BaseReceiverEv& filter, const BaseSenderEv& ev);

// One renderer of a look slot.
class CharacterComponentUnit : public Component {
public:
	void Authored(Fields& f) override;
	virtual void SetSprite(CharacterComponent& slot, int type);
	virtual void Show();
	virtual void Hide(bool removeSprites);
	virtual void SetColor(CharacterComponent& slot, Color32 color, bool normalizeColor);
	SpriteRenderer* GetSpriteRenderer() const {
		return m_spriteRenderer ? m_spriteRenderer.Get() : Object().Get<SpriteRenderer>();
	}

	std::string m_filenameSuffix;
	Ref<SpriteRenderer> m_spriteRenderer; // none: its own object's
	bool m_canChangeColor = false;
	std::vector<Vector2> m_customPositions; // by type; too short a list leaves the renderer where it is

protected:
	void SetCustomPos(int type);
	const Vector2* CustomPosition(int type) const;
};

class CharacterComponent : public Component {
public:
	// What can't be seen below this: a shirt below some coats.
	struct Hidden {
		std::vector<std::string> m_ids;
		std::vector<int> m_types; // that hide it; none: all
		void List(Fields& f) { f("m_ids", m_ids), f("m_types", m_types); }
	};

	void Authored(Fields& f) override;
	void InitCharacterComponent(FblCharacterView& view);
	void OnEventReceive(const BaseSenderEv& ev, EventScope scope);

	void ChangeType(int typeIndex, bool triggerOnChangeRegularCostume); // 0: nothing
	void RemoveComponent() { ChangeType(0, true); }
	void ShowComponent();
	void HideComponent(bool removeSprites);
	void EnableComponent(bool enabled); // covered by a costume; its own state stays
	void ChangeColor(Color32 color, bool normalizeColor);
	SpritePtr LoadSprite(const std::string& suffix, int type) const;

	CharacterComponentData GetComponentData() const;
	void SetComponentData(const CharacterComponentData& data, bool normalizeColor);
	int TypeIndex() const { return m_typeIndex; }
	bool IsShowing() const { return m_isShowing; }
	FblCharacterView* View() const { return m_view; }

	std::string m_saveId, m_folderPath, m_foldernamePreffix, m_filenamePreffix;
	bool m_loadByFile = false; // one picture a type, not a folder
	bool m_canChangeColor = false;
	int m_tintedTypes = 1000; // types above have colours of their own
	std::vector<Ref<CharacterComponentUnit>> m_units;
	std::vector<BaseReceiverEv> m_changeComponentEvent; // the type's number follows the event's id
	std::vector<BaseReceiverEv> m_removeComponentEvent, m_hideComponentEvent;
	std::vector<Ref<CharacterComponent>> m_hideComponentIfThisComponentIsShowing;
	Ref<CharacterComponent> m_wornInsteadOf; // types that hide that slot are hidden by it, too
	std::vector<Hidden> m_hidden;

private:
	void Wear(int typeIndex);
	void LoadComponent();
	void HideWhatItReplaces();
	bool IsWornInsteadOf(const CharacterComponent& other) const; // as a dress is of a shirt
	bool Hides(const CharacterComponent& other) const;
	bool IsBare() const;

	int m_typeIndex = 1;
	bool m_isShowing = true;
	Color32 m_color{255, 255, 255, 255};
	Ref<FblCharacterView> m_view;
};

// Everything that has the colour of the skin.
class CharacterSkinController : public Component {
public:
	void Authored(Fields& f) override {
		f("m_skinColor", m_skinColor), f("m_skinSpritesByColor", m_skinSpritesByColor);
	}
	void InitSkinController(FblCharacter& character);
	void SetSkinColor(Color32 color);    // not on a model that is only built with
	void ChangeSkinColor(Color32 color); // on any
	Color32 SkinColor() const { return m_skinColor; }
	bool IsPartOfSkin(const SpriteRenderer& renderer) const;

	std::vector<Ref<SpriteRenderer>> m_skinSpritesByColor;

private:
	Color32 m_skinColor{255, 255, 255, 255};
	Ref<FblCharacter> m_controller;
};

} // namespace Kestrane::Fablion
