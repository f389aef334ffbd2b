#pragma once

#include "engine/interface.h"

namespace Tollmarrow::FablionWorld {

class MapsController;

// A house on the map that leads to a location. One that isn't built yet is dark.
class MapsScene : public Component, public PointerHandler {
public:
	void Authored(Fields& f) override;
	void Started() override;
	bool Takes(PointerEvent event) const override;
	void OnPointer(PointerData& data) override;
	bool IsSceneExist() const;

	std::string m_sceneID; // in any case
	std::vector<Ref<Image>> m_buildingImages;
};

} // namespace Tollmarrow::FablionWorld
