#pragma once

#include "framework/game_persisters.h"
#include <set>

namespace Kestrane::Fablion {

class FblObject;

struct MoveableObjectData {
	std::vector<std::string> m_movedList; // no name twice
	bool HasName(const std::string& name) const { return std::ranges::find(m_movedList, name) != m_movedList.end(); }
	void Add(const std::string& name) {
		if (!HasName(name)) m_movedList.push_back(name);
	}
	void Remove(const std::string& name) { std::erase(m_movedList, name); }
	void Clear() { m_movedList.clear(); }
	int Count() const { return int(m_movedList.size()); }
	void List(Fields& f) { f("m_movedList", m_movedList); }
};

// Knows which objects live somewhere else than at home.
class FblMoveableObjectPersister : public Component, public IPersister<MoveableObjectData> {
public:
	void Init(IDataSerializer& serializer) override;
	void Save(IDataSerializer& serializer) override;
	void Reset(IDataSerializer& serializer) override;
	void FlushSaveData() { Reset(*m_serializer); }

	const MoveableObjectData& GetData() const { return m_data; }
	void Add(const FblObject& object);
	void Remove(const FblObject& object);
	void AddName(const std::string& name) { m_data.Add(name); }
	void RemoveName(const std::string& name) { m_data.Remove(name); }
	bool HasName(const std::string& name) const { return m_data.HasName(name); }

	// Makes the list anew: the files of the locations and the characters tell where everything is. Returns the names of
	// all that they hold.
	std::set<std::string> MigrateFromOldSaveData();

private:
	static constexpr const char* m_file = "moveableList.json";
	IDataSerializer* m_serializer = nullptr; // the host's
	MoveableObjectData m_data;
};

} // namespace Kestrane::Fablion
