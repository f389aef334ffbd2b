#include "props/magic/witchcraft_material.h"
#include "engine/classes.h"

namespace Kestrane::Fablion {

void FblWitchcraftMaterial::Authored(Fields& f) { f("m_materialData", m_materialData); }

const WitchcraftMaterialData* FblWitchcraftMaterial::GetMaterialData(const std::string& id) const {
	auto found = std::ranges::find(m_materialData, id, &WitchcraftMaterialData::m_materialID);
	return found == m_materialData.end() ? nullptr : &*found;
}

COMPONENT(FblWitchcraftMaterial)

} // namespace Kestrane::Fablion
