#pragma once

#include "roleplay/model/game_data_model.h"
#include "roleplay/model/object.h"

namespace Kestrane::Fablion {

class FblGamePersister;
class FblSurfacePart;

// Builds a location anew from what its file says: everything stands where it was left, in its state.
class FblSceneObjectCreator : public Component {
public:
	using ObjectCoreData = GameDataModel::ObjectCoreData;
	using ObjectData = GameDataModel::ObjectData;

	// An object and the record that describes it. Places are given while a location is initialised; sizes, angles and
	// the states of components when its objects are, since those measure themselves first.
	struct LoadedObject {
		Ref<SceneObject> m_transform;
		ObjectCoreData m_data;
	};
	using TransDataMapping = std::vector<LoadedObject>;

	void CreateObjects(const std::string& sceneName, FblGamePersister& gamePersister, SceneObject& gameContent,
		SceneObject* gameplayGroup, SceneObject* mainCamMover);
	void SetScaleAndRotationLoadedObject();
	void ComponentsLoad();
	FblSurfacePart* GetSurface(SceneObject& gameplayGroup) const; // the location's ground: the floor nearest its middle

	// For those who bring back single objects. Without a mapping these use the location's own.
	SceneObject* CreateObject(const ObjectData& data, SceneObject& parent, TransDataMapping* mapping = nullptr);
	// What somebody holds or wears: a thing, and behind it all that lies in it.
	std::vector<Ref<SceneObject>> CreateCarried(std::vector<ObjectData> records, SceneObject& holder, bool withStates);
	SceneObject* FindParent(const std::string& parentPath, const std::vector<Ref<SceneObject>>& parentCheck,
		SceneObject& defaultParent) const;
	void QueueTransformData(SceneObject& transform, const ObjectCoreData& data, TransDataMapping* mapping = nullptr);
	void LoadChildAsset(const ObjectData& data, SceneObject& root, TransDataMapping* mapping = nullptr);
	void SetNameAndPositionLoadedObject(const TransDataMapping& mapping) const;
	void AddDataMappingToMainDataMapping(const TransDataMapping& mapping);
	void AddMoveableData(const ObjectData& data); // to what the location's file lists, once
	const std::string& SceneName() const { return m_sceneName; }

private:
	// A group of the location takes the place of the scene's own; none when the location has no such group.
	SceneObject* Replace(SceneObject* old, const std::string& templateName, SceneObject& gameContent);
	std::vector<Ref<SceneObject>> CreateMoveables(
		const std::vector<ObjectData>& records, SceneObject& group, TransDataMapping* mapping = nullptr);

	SceneObject* CloneTemplate(const ObjectData& data, SceneObject& parent) const;
	void Fill(SceneObject& object, const ObjectData& data, TransDataMapping* mapping);
	SceneObject* MovedFixture(const std::string& name, const SceneObject& holder) const;
	bool IsListed(const std::string& name) const; // in the location's file

	std::string m_sceneName;
	Ref<SceneObject> m_gameplayGroup;
	Ref<FblGamePersister> m_gamePersister;
	TransDataMapping m_transDataMapping; // from the rebuild until the components are loaded
};

} // namespace Kestrane::Fablion
