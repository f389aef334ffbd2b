/*
 * Collects the persisters below its object, starts them, and saves or resets them in one group of
 * the serializer, so that their files change together.
 */
#include "framework/game_persisters.h"
#include "engine/classes.h"

namespace Kestrane {

void GamePersisters::InitSystem() {
	for (auto* persister : Object().GetAllBelow<IPersister<>>()) m_persisters.push_back(persister);
	for (auto& persister : m_persisters) persister->Init(m_serializer);
	// A round of its own: by now each persister has had its Init.
	for (auto& persister : m_persisters) persister->StartPersister(*this);
}

void GamePersisters::SaveAll() {
	m_serializer.SaveTogether([&] {
		for (auto& persister : m_persisters) persister->Save(m_serializer);
	});
}

void GamePersisters::ResetPersisters() {
	m_serializer.SaveTogether([&] {
		for (auto& persister : m_persisters) persister->Reset(m_serializer);
	});
}

COMPONENT(GamePersisters)

} // namespace Kestrane
