#include "roleplay/scene/persister.h"
#include "engine/classes.h"
#include "engine/log.h"
#include <limits>

namespace Kestrane::Fablion {

void FblPersister::Init(IDataSerializer& serializer) {
	m_serializer = &serializer;
	if (auto data = serializer.Load<FblPersisterData>(m_file)) {
		m_data = *data;
		return;
	}
	LogInfo("fbl data doesnt exist, create new");
	Save(serializer);
}

void FblPersister::Save(IDataSerializer& serializer) { serializer.Save(m_data, m_file); }

std::string FblPersister::GenerateName() {
	int& next = m_data.m_runtimeObjectCount;
	if (next < 0 || next == std::numeric_limits<int>::max()) next = 0; // names in use are skipped by those who ask
	return std::to_string(next++);
}

COMPONENT(FblPersister)

} // namespace Kestrane::Fablion
