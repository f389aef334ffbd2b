#pragma once

#include <string>
#include <vector>

namespace Kestrane::Fablion::Constants {

struct SceneData {
	std::string m_name; // the location's id, lower case
	std::string m_id;   // three letters, which lead the names of its own objects
	std::string m_voiceOver = {};
};
const std::vector<SceneData>& Scenes();
bool IsSceneExist(const std::string& sceneName); // and is built; in any case. Doors and the map ask here
// Throws when there is no such location: only for the authoring side.
const std::string& GetSceneID(const std::string& sceneName);

} // namespace Kestrane::Fablion::Constants
