#pragma once

#include "roleplay/model/component.h"
#include "roleplay/model/constants.h"

namespace Kestrane::Fablion {

// Marks a template whose copies, made while playing, are made again on the next visit. They carry its name.
class PrefabPath : public FblComponentBase {
public:
	void Authored(Fields& f) override { f("m_path", m_path); }
	std::string ResourcePath() const { return m_folder + m_path; }
	void SetResourcePath(const std::string& path) {
		if (path.starts_with(m_folder)) m_path = path.substr(m_folder.size());
	}
	bool IsEmpty() const { return m_path.empty(); }
	std::string m_path; // below that folder

private:
	static inline const std::string m_folder = Constants::ResourceObjects;
};

} // namespace Kestrane::Fablion
