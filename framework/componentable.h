#pragma once

#include "engine/object.h"

namespace Kestrane {

// A list of components that finds them by what they are.
template <class T> class CComponentable {
public:
	explicit CComponentable(bool allowDuplicate) : m_allowDuplicate(allowDuplicate) {}
	virtual ~CComponentable() = default;

	std::vector<Ref<T>>& Components() { return m_components; } // in the order in which they came
	const std::vector<Ref<T>>& Components() const { return m_components; }

	virtual bool AddComponent(SceneObject& /*go*/, T& comp) {
		if (!m_allowDuplicate && Has(comp)) return false;
		m_components.push_back(&comp);
		return true;
	}

	bool RemoveComponent(T& comp) {
		auto at = std::ranges::find(m_components, &comp, &Ref<T>::Get);
		if (at == m_components.end()) return false;
		m_components.erase(at);
		return true;
	}

	// The first, also when it is of a class derived from ST.
	template <class ST> ST* GetComponent() const {
		for (T* component : m_components)
			if (auto* found = dynamic_cast<ST*>(component)) return found;
		return nullptr;
	}

	// Each once, however often it is listed.
	template <class ST> std::vector<ST*> GetComponents() const {
		std::vector<ST*> all;
		for (T* component : m_components)
			if (auto* found = dynamic_cast<ST*>(component); found && std::ranges::find(all, found) == all.end())
				all.push_back(found);
		return all;
	}

private:
	bool Has(T& comp) const { return std::ranges::find(m_components, &comp, &Ref<T>::Get) != m_components.end(); }

	std::vector<Ref<T>> m_components;
	bool m_allowDuplicate;
};

} // namespace Kestrane
