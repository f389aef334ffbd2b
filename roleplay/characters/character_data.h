#pragma once

// What the people's files hold: how each of them looks, what they wear and hold, and where they are.

#include "framework/color_ext.h"
#include "framework/serializable_dictionary.h"
#include "roleplay/model/game_data_model.h"

namespace Kestrane::Fablion {

// The numbers are stored.
enum class CharacterEmotion { Default, Angry, Confused, Happy, Sad, Scared, Surprised };
std::span<const char* const> NamesOf(CharacterEmotion);
enum class CharacterActivity { Nothing, Sit, Sleep, Yoga, Run, FloatingSpace };

// A colour as four numbers: red, green, blue, alpha.
struct ColorBytes {
	std::vector<int> m_bytes{255, 255, 255, 255};
	ColorBytes() = default;
	ColorBytes(Color32 color) : m_bytes{color.r, color.g, color.b, color.a} {}
	Color32 ToColor() const; // white for what is no colour
};

struct TransformData {
	std::vector<double> m_position{0, 0};
	float m_rotation = 0; // degrees
	std::vector<double> m_scale{1, 1};

	TransformData() = default;
	TransformData(Vector2 position, Vector2 scale, float rotation);
	Vector2 Position() const;
	Vector2 Scale() const;
	void List(Fields& f) { f("m_position", m_position), f("m_rotation", m_rotation), f("m_scale", m_scale); }
};

// Where somebody is. Without a location they wait in the panel.
struct CharacterSceneData {
	std::string m_currentScene;
	TransformData m_characterTrans, m_partTrans;
	std::string m_parent; // as in location files
	int m_siblingIndex = 0;
	CharacterActivity m_activity = CharacterActivity::Nothing;

	void List(Fields& f) {
		f("m_currentScene", m_currentScene), f("m_characterTrans", m_characterTrans), f("m_partTrans", m_partTrans);
		f("m_parent", m_parent), f("m_siblingIndex", m_siblingIndex), f("m_activity", m_activity);
	}
};

// One look slot: hair, shirt, mouth ...
struct CharacterComponentData {
	std::string m_componentID;
	int m_componentType = 0; // 0: nothing shown
	ColorBytes m_componentColor;
	bool m_componentIsShowing = true;

	void List(Fields& f) {
		f("m_componentID", m_componentID), f("m_componentType", m_componentType);
		f("m_componentColor", m_componentColor.m_bytes), f("m_componentIsShowing", m_componentIsShowing);
	}
};

// A thing in a hand or worn, and all that it holds in turn.
struct CharacterObjectData {
	std::vector<GameDataModel::ObjectData> m_objectData;
	std::string m_id; // of the slot
	void List(Fields& f) { f("m_objectData", m_objectData), f("m_id", m_id); }
};

struct CharacterUnitData {
	ColorBytes m_skinColor;
	CharacterEmotion m_emotion = CharacterEmotion::Default;
	CharacterSceneData m_sceneData;
	std::vector<CharacterComponentData> m_componentData;
	std::vector<CharacterObjectData> m_objectsOnChar;
	int m_specialCostumeIndex = 0;   // 0: none
	int m_monsterificationIndex = 0; // 0: human

	void List(Fields& f) {
		f("m_skinColor", m_skinColor.m_bytes), f("m_emotion", m_emotion), f("m_sceneData", m_sceneData);
		f("m_componentData", m_componentData), f("m_objectsOnChar", m_objectsOnChar);
		f("m_specialCostumeIndex", m_specialCostumeIndex), f("m_monsterificationIndex", m_monsterificationIndex);
	}
};

using CharactersData = SerializableDictionary<std::string, CharacterUnitData>; // by id: "adult1", "kid3"

struct CharacterPersisterData {
	CharactersData savedCharacterData;
	std::string activeCharacterID; // whom the studio shows
	void List(Fields& f) { f("savedCharacterData", savedCharacterData), f("activeCharacterID", activeCharacterID); }
};

// How a monster looked before it was one.
struct CharacterHumanData {
	ColorBytes m_skinColor;
	std::vector<CharacterComponentData> m_componentData;
	void List(Fields& f) { f("m_skinColor", m_skinColor.m_bytes), f("m_componentData", m_componentData); }
};

struct CharacterHumanDataPersisterData {
	SerializableDictionary<std::string, CharacterHumanData> savedCharacterHumanData;
	void List(Fields& f) { f("savedCharacterHumanData", savedCharacterHumanData); }
};

// Who lives where when the people's file is made.
struct FblCharacterDefaultSceneData {
	struct CharacterData {
		std::string m_characterID;
		CharacterSceneData m_sceneData;
		void List(Fields& f) { f("m_characterID", m_characterID), f("m_sceneData", m_sceneData); }
	};
	struct SceneDefaultCharData {
		std::string m_sceneName;
		std::vector<CharacterData> m_defaultCharList;
		void List(Fields& f) { f("m_sceneName", m_sceneName), f("m_defaultCharList", m_defaultCharList); }
	};
	std::vector<SceneDefaultCharData> m_sceneDefaults;

	const CharacterSceneData* GetSceneData(const std::string& characterId) const; // of the first location that lists it
	const SceneDefaultCharData* GetScene(const std::string& name) const;
	void List(Fields& f) { f("m_sceneDefaults", m_sceneDefaults); }
};

} // namespace Kestrane::Fablion
