#include "roleplay/scene/persister.h"
#include "engine/classes.h"
#include "engine/files.h"
#include "engine/log.h"
#include "roleplay/scene/moveable_object_persister.h"
#include <charconv>
#include <limits>

namespace Kestrane::Fablion {

void FblPersister::Init(IDataSerializer& serializer) {
	m_serializer = &serializer;
	if (auto data = serializer.Load<FblPersisterData>(m_file)) {
		m_data = *data;
		return;
	}
	LogInfo("fbl data doesnt exist, create new");
	m_isNew = true;
	auto files = ListFiles("");
	bool isUnread = std::ranges::find(files, m_file) != files.end();
	if (isUnread) m_data.m_runtimeObjectCount = 1'000'000; // tomorrow the old count goes on
	Save(serializer);
}

// Of two things with one number, one would be lost when they meet: those that lie in some place keep theirs.
void FblPersister::StartPersister(GamePersisters& host) {
	auto* things = m_isNew ? host.GetPersister<FblMoveableObjectPersister>() : nullptr;
	if (!things) return;
	const int ahead = m_data.m_runtimeObjectCount + 1;
	for (auto& name : things->MigrateFromOldSaveData()) {
		size_t digits = name.find_last_not_of("0123456789") + 1;
		int number = -1;
		std::from_chars(name.data() + digits, name.data() + name.size(), number);
		if (number < std::numeric_limits<int>::max() - ahead)
			m_data.m_runtimeObjectCount = std::max(m_data.m_runtimeObjectCount, number + ahead);
	}
}

void FblPersister::Save(IDataSerializer& serializer) { serializer.Save(m_data, m_file); }

std::string FblPersister::GenerateName() {
	int& next = m_data.m_runtimeObjectCount;
	if (next < 0 || next == std::numeric_limits<int>::max()) next = 0; // names in use are skipped by those who ask
	return std::to_string(next++);
}

COMPONENT(FblPersister)

} // namespace Kestrane::Fablion
