#include "roleplay/model/game_data_model.h"
#include "engine/object.h"

namespace Kestrane::Fablion {

// Three decimals, midpoints to the even neighbour.
static double Rounded(float value) { return std::nearbyint(double(value) * 1000) / 1000; }

// A damaged file may hold anything: what lies beyond every location reads like nothing.
static Vector2 ToVector(const std::vector<double>& numbers, Vector2 otherwise) {
	constexpr double farthest = 10000;
	if (numbers.size() < 2 || !(std::fabs(numbers[0]) < farthest && std::fabs(numbers[1]) < farthest)) return otherwise;
	return {float(numbers[0]), float(numbers[1])};
}

GameDataModel::ObjectCoreData::ObjectCoreData(const SceneObject& transform, std::string parent, std::string prefabPath)
	: m_objectName(transform.name), m_position{Rounded(transform.LocalPosition().x),
										Rounded(transform.LocalPosition().y)},
	  m_scale{Rounded(transform.LocalScale().x), Rounded(transform.LocalScale().y)}, m_rotation(transform.LocalAngle()),
	  m_parent(std::move(parent)), m_prefabPath(std::move(prefabPath)) {}

Vector2 GameDataModel::ObjectCoreData::Position() const { return ToVector(m_position, {0, 0}); }
Vector2 GameDataModel::ObjectCoreData::Scale() const { return ToVector(m_scale, {1, 1}); }

void GameDataModel::ObjectCoreData::List(Fields& f) {
	f("m_objectName", m_objectName), f("m_position", m_position), f("m_scale", m_scale), f("m_rotation", m_rotation);
	f("m_parent", m_parent), f("m_prefabPath", m_prefabPath), f("m_originalScene", m_originalScene);
	f("m_saveableComponent", m_saveableComponent);
}

void GameDataModel::ObjectData::List(Fields& f) {
	ObjectCoreData::List(f);
	f("m_childData", m_childData);
}

} // namespace Kestrane::Fablion
