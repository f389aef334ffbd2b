#pragma once

// The files of the locations: "SceneData/barn.json" holds what lay in the barn when the child last left it.

#include "framework/game_persisters.h"
#include "roleplay/model/game_data_model.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

class FblGamePersister;
class FblMoveableObjectPersister;

struct FblGamePersisterData {
	std::string m_sceneId;                // whose file it is; earlier versions didn't say
	GameDataModel::ObjectData m_mainData; // the gameplay group, with all that doesn't move on its own
	Vector2 m_tapSize;                    // of the area over which the camera moves
	std::vector<GameDataModel::ObjectData> m_moveableObjects;

	bool HasMainData() const { return !m_mainData.m_objectName.empty(); }
	void List(Fields& f) {
		f("m_sceneId", m_sceneId), f("m_mainData", m_mainData), f("m_tapSize", m_tapSize);
		f("m_moveableObjects", m_moveableObjects);
	}
};

// Walks a location and writes down what lies where. For an editor save it needs no running scene: it walks what was
// read from the location's own file, and puts the location's three letters before the names of the objects.
class ObjectProgressSaver {
public:
	using ObjectData = GameDataModel::ObjectData;

	ObjectProgressSaver(std::string sceneName, SceneObject* gameContent, SceneObject* gameplayGroup,
		SceneObject* camMover, FblGamePersister* persister = nullptr);

	FblGamePersisterData GetSceneStructure(bool isEditorSave); // without main data: there is no gameplay group
	std::vector<ObjectData> GetObjectHeldData(FblObject& obj, bool isEditorSave); // it, then all that moves below it
	void ReInitGameplayGroupObj(SceneObject* group) { m_gameplayGroup = group; }
	std::optional<std::string> PathInLocation(const SceneObject& object) const; // of its parent; none: it isn't there
	std::vector<Ref<FblObject>> ObjectsToSave() const; // all that move on their own, parents before children

	static bool IsMoveable(const FblObject& object);
	static std::vector<Ref<FblObject>> MoveableObjects(const SceneObject& below); // parents before children

private:
	using ObjectChildData = GameDataModel::ObjectChildData;

	std::array<SceneObject*, 3> Roots() const; // where the location's things are; some may be none
	bool IsPartOfCharacter(SceneObject& object) const;
	std::vector<ObjectData> GenerateObjectDataFromList(const std::vector<Ref<FblObject>>& objects);
	ObjectData GenerateObjectData(FblObject& object);
	void GetChildData(SceneObject& root, const std::string& path, bool isBelowGroup, ObjectData& ownerData,
		std::vector<ObjectChildData>& result);
	std::vector<GameDataModel::ComponentData> GetComponentDatas(SceneObject& object, ObjectData& ownerData);
	std::string GetParentPath(SceneObject* parent) const;
	std::string GetPrefabPath(const SceneObject& object) const;
	void NoteHome(const FblObject& object);
	std::string EditorName(const SceneObject& object) const;

	std::string m_sceneName;
	Ref<SceneObject> m_gameContent, m_gameplayGroup, m_camMover;
	Ref<FblGamePersister> m_persister;
	bool m_isEditorSave = false;
};

class FblGamePersister : public Component, public IPersister<FblGamePersisterData> {
public:
	void Init(IDataSerializer& serializer) override { m_serializer = &serializer; }
	void StartPersister(GamePersisters& host) override;
	void Save(IDataSerializer& serializer) override;
	void Reset(IDataSerializer&) override {}

	// What was saved of a location: none when there is nothing, or when it was another's.
	static std::optional<FblGamePersisterData> LoadSaved(IDataSerializer& serializer, const std::string& location);
	// What its own file says: how it is on the first visit.
	static std::optional<FblGamePersisterData> LoadDefaultSceneData(
		IDataSerializer& serializer, const std::string& location);

	void SetScene(const std::string& id, SceneObject* gameContent = nullptr, SceneObject* gameplayGroup = nullptr,
		SceneObject* camMover = nullptr);
	void SetGamecontroller(FblGameController* controller);
	bool LoadProgress(bool isEditor);          // false: nothing was saved yet
	void LoadDefault(bool copyToProgressData); // what lies there on the first visit
	void FlushSaveObjects() { m_data.reset(); }
	void FlushSaveData(); // forgets all locations

	// What was loaded or saved last; none and nothing without a file.
	const GameDataModel::ObjectData* GetGameplayGroup() const { return m_data ? &m_data->m_mainData : nullptr; }
	Vector2 GetCamMover() const { return m_data ? m_data->m_tapSize : Vector2(); }
	const std::vector<GameDataModel::ObjectData>& GetMoveableObjs() const;
	void SetGameplayGroup(GameDataModel::ObjectData group) { Data().m_mainData = std::move(group); }
	void SetCamMover(float x, float y) { Data().m_tapSize = {x, y}; }
	void AddMoveableData(GameDataModel::ObjectData object) { Data().m_moveableObjects.push_back(std::move(object)); }
	void ReInitGameplayGroupObj(SceneObject* group);

	IDataSerializer* Serializer() const { return m_serializer; }
	Fablion::ObjectProgressSaver* ObjectProgressSaver() const { return m_objectProgressSaver.get(); }
	const std::string& SceneName() const { return m_sceneName; }
	FblGameController* GameController() const;
	FblMoveableObjectPersister* MoveableObjects() const;

private:
	static std::string Path(const std::string& location);
	FblGamePersisterData& Data() { return m_data ? *m_data : m_data.emplace(); }

	IDataSerializer* m_serializer = nullptr; // the host's
	std::string m_sceneName;
	std::optional<FblGamePersisterData> m_data;
	std::unique_ptr<Fablion::ObjectProgressSaver> m_objectProgressSaver;
	Ref<FblGameController> m_gameController;
	Ref<FblMoveableObjectPersister> m_moveableObjects;
};

} // namespace Kestrane::Fablion
