#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// What an ingredient gives to one machine.
struct WitchcraftMaterialData {
	std::string m_materialID; // the machine's: "Cauldron", "MiracleSeedMaker"
	Color m_color;
	std::string m_prefabChangePath; // the seeds that grow of it; below "Prefabs/Objects/"
	void List(Fields& f) {
		f("m_materialID", m_materialID), f("m_color", m_color), f("m_prefabChangePath", m_prefabChangePath);
	}
};

// An ingredient for the machines of the witch. Each asks for what it gets; what it gets nothing from, it refuses.
class FblWitchcraftMaterial : public FblComponentActive {
public:
	void Authored(Fields& f) override;
	const WitchcraftMaterialData* GetMaterialData(const std::string& id) const; // none: not for this machine

private:
	std::vector<WitchcraftMaterialData> m_materialData;
};

} // namespace Kestrane::Fablion
