#include "roleplay/characters/character_data.h"
#include "framework/string_ext.h"

namespace Kestrane::Fablion {

std::span<const char* const> NamesOf(CharacterEmotion) {
	static const char* const names[] = {"Default", "Angry", "Confused", "Happy", "Sad", "Scared", "Surprised"};
	return names;
}

Color32 ColorBytes::ToColor() const {
	if (m_bytes.size() < 4) return {255, 255, 255, 255};
	auto byte = [&](size_t i) { return uint8_t(std::clamp(m_bytes[i], 0, 255)); };
	return {byte(0), byte(1), byte(2), byte(3)};
}

// Three decimals, midpoints to the even neighbour, as in location files.
static std::vector<double> Rounded(Vector2 v) {
	return {std::nearbyint(double(v.x) * 1000) / 1000, std::nearbyint(double(v.y) * 1000) / 1000};
}

TransformData::TransformData(Vector2 position, Vector2 scale, float rotation)
	: m_position(Rounded(position)), m_rotation(rotation), m_scale(Rounded(scale)) {}

// Read like those of location files: a damaged one is nowhere far away.
static GameDataModel::ObjectCoreData AsCoreData(const TransformData& data) {
	GameDataModel::ObjectCoreData core;
	core.m_position = data.m_position, core.m_scale = data.m_scale;
	return core;
}
Vector2 TransformData::Position() const { return AsCoreData(*this).Position(); }
Vector2 TransformData::Scale() const { return AsCoreData(*this).Scale(); }

const CharacterSceneData* FblCharacterDefaultSceneData::GetSceneData(const std::string& characterId) const {
	for (auto& scene : m_sceneDefaults)
		for (auto& character : scene.m_defaultCharList)
			if (character.m_characterID == characterId) return &character.m_sceneData;
	return nullptr;
}

const FblCharacterDefaultSceneData::SceneDefaultCharData* FblCharacterDefaultSceneData::GetScene(
	const std::string& name) const {
	for (auto& scene : m_sceneDefaults)
		if (StringExt::ToLower(scene.m_sceneName) == StringExt::ToLower(name)) return &scene;
	return nullptr;
}

} // namespace Kestrane::Fablion
