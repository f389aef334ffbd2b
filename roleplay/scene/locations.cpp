#include "roleplay/scene/locations.h"
#include "engine/resources.h"
#include "framework/kes_engine.h"
#include "framework/string_ext.h"

namespace Kestrane::Fablion::Constants {

const std::vector<SceneData>& Scenes() {
	static const std::vector<SceneData> scenes{{"airport1", "ar1"}, {"airport2", "ar2"}, {"airport3", "ar3"},
		{"airport4", "ar4"}, {"airport5", "ar5"}, {"airport6", "ar6"}, {"airport7", "ar7"}, {"airport8", "ar8"},
		{"grocery1", "gr1"}, {"grocery2", "gr2"}, {"grocery3", "gr3"}, {"grocery4", "gr4"}, {"grocery5", "gr5"},
		{"grocery6", "gr6"}, {"hospital1", "hs1"}, {"hospital2", "hs2"}, {"hospital3", "hs3"}, {"hospital4", "hs4"},
		{"hospital5", "hs5"}, {"hospital6", "hs6"}, {"hospital7", "hs7"}, {"hospital8", "hs8"}, {"preschool1", "ps1"},
		{"preschool2", "ps2"}, {"preschool3", "ps3"}, {"preschool4", "ps4"}, {"preschool5", "ps5"},
		{"preschool6", "ps6"}, {"preschool7", "ps7"}, {"preschool8", "ps8"}, {"natural1", "nt1"}, {"natural2", "nt2"},
		{"natural3", "nt3"}, {"natural4", "nt4"}, {"natural5", "nt5"}, {"homestyle1", "hm1"}, {"homestyle2", "hm2"},
		{"homestyle3", "hm3"}, {"homestyle4", "hm4"}, {"homestyle5", "hm5"}, {"homestyle6", "hm6"},
		{"homestyle7", "hm7"}, {"kittyairport1", "ka1"}, {"kittyairport2", "ka2"}, {"kittyairport3", "kt1"},
		{"kittyconcert", "ktc"}, {"kittyflat", "ktf"}, {"kittyhome", "kth"}, {"kittysnow", "kts"}, {"kittyvet", "ktv"},
		{"barn", "bar"}, {"coffeeshop", "cof"}, {"cottage1", "ct1"}, {"cottage2", "ct2"}, {"grocery", "grc"},
		{"homenew", "hom"}, {"pharmacy", "phr"}, {"postoffice", "pos"}, {"pumpkinpatch", "pum"}, {"salon", "hms"},
		{"school", "sch"}, {"toycandy", "toy"}, {"halloween1", "hl1"}, {"halloween2", "hl2"}, {"halloween3", "hl3"},
		{"halloween4", "hl4"}, {"halloween5", "hl5"}, {"halloween6", "hl6"}};
	return scenes;
}

bool IsSceneExist(const std::string& sceneName) {
	std::string name = StringExt::ToLower(sceneName);
	if (std::ranges::find(Scenes(), name, &SceneData::m_name) == Scenes().end()) return false;
	auto* server = KesEngine::Instance()->GetSystem<ILocationServer>();
	return (server && server->HasLocation(name)) || LoadText("Locations/" + name, Missing::IsFine);
}

const std::string& GetSceneID(const std::string& sceneName) {
	std::string name = StringExt::ToLower(sceneName);
	for (auto& scene : Scenes())
		if (scene.m_name == name) return scene.m_id;
	throw std::runtime_error("Cannot found id for scene " + sceneName + ". Please add to sceneID or use another id");
}

} // namespace Kestrane::Fablion::Constants
