#pragma once

// What a location file holds of each scene object. The field names are the keys of the file.

#include "engine/fields.h"

namespace Kestrane::Fablion {

namespace GameDataModel {
struct ComponentData {
	std::string m_componentID;
	int m_active = 0;
	std::string m_jsonStringData;

	void List(Fields& f) {
		f("m_componentID", m_componentID), f("m_active", m_active), f("m_jsonStringData", m_jsonStringData);
	}
};

struct ObjectCoreData {
	std::string m_objectName;
	std::vector<double> m_position{0, 0}; // local
	std::vector<double> m_scale{1, 1};
	float m_rotation = 0; // in [0, 360)
	std::string m_parent;
	std::string m_prefabPath;
	std::string m_originalScene;
	std::vector<ComponentData> m_saveableComponent;

	ObjectCoreData() = default;
	ObjectCoreData(const SceneObject& transform, std::string parent, std::string prefabPath);
	void List(Fields& f);

	Vector2 Position() const; // (0, 0) for a record that holds none
	Vector2 Scale() const;
};

struct ObjectChildData : ObjectCoreData {
	using ObjectCoreData::ObjectCoreData;
};

struct ObjectData : ObjectCoreData {
	using ObjectCoreData::ObjectCoreData;
	std::vector<ObjectChildData> m_childData; // all saved descendants, parents before children

	// What will be saved of the child "Parts": a component may change it while its object is saved. Not written itself.
	std::shared_ptr<ObjectChildData> m_partsData;
	void List(Fields& f);
};

struct SceneData {
	std::string m_sceneId;
	void List(Fields& f) { f("m_sceneId", m_sceneId); }
};
} // namespace GameDataModel

} // namespace Kestrane::Fablion
