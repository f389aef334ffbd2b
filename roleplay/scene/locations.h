#pragma once

#include <string>
#include <vector>

namespace Kestrane::Fablion {

// The service that brings further locations to this device when somebody goes there.
class ILocationServer {
public:
	virtual ~ILocationServer() = default;
	virtual bool HasLocation(const std::string& name) const = 0; // in lower case
};

namespace Constants {

struct SceneData {
	std::string m_name; // the location's id, lower case
	std::string m_id;   // three letters, which lead the names of its own objects
	std::string m_voiceOver = {};
};
const std::vector<SceneData>& Scenes();
bool IsSceneExist(const std::string& sceneName); // and can be entered; in any case. Doors and the map ask here
// Throws when there is no such location: only for the authoring side.
const std::string& GetSceneID(const std::string& sceneName);

} // namespace Constants
} // namespace Kestrane::Fablion
