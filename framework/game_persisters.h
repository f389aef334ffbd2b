#pragma once

// Hosts the owners of the save files: all are loaded before any system starts, and saved on request.

#include "framework/data_serializer.h"
#include "framework/kes_engine.h"

namespace Kestrane {

class GamePersisters;
template <class T = void> class IPersister;

// The owner of one save file: a component on the host or below it.
template <> class IPersister<void> {
public:
	virtual ~IPersister() = default;
	virtual void Save(IDataSerializer& serializer) = 0;
	virtual void Reset(IDataSerializer& serializer) = 0; // back to the defaults
	virtual void Init(IDataSerializer& serializer) = 0;  // loads the file, or makes the defaults
	virtual void StartPersister(GamePersisters&) {}      // all have loaded: look the others up here
};

// Names the type of its record.
template <class T> class IPersister : public IPersister<> {};

class GamePersisters : public Component, public ISystem {
public:
	void InitSystem() override;

	void SaveAll(); // the files belong together
	void ResetPersisters();

	template <class T> T* GetPersister() const {
		for (auto& persister : m_persisters)
			if (auto* found = dynamic_cast<T*>(persister.Get())) return found;
		return nullptr;
	}
	IDataSerializer& Serializer() { return m_serializer; }

private:
	std::vector<Ref<IPersister<>>> m_persisters;
	JsonDataSerializer m_serializer;
};

} // namespace Kestrane
