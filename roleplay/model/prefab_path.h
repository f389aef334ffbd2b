#pragma once

#include "roleplay/model/component.h"

namespace Kestrane::Fablion {

// Names the template of an object that is made while playing, so that it can be made again on the next visit.
class PrefabPath : public FblComponentBase {
public:
	void Authored(Fields& f) override { f("m_path", m_path); }
	std::string ResourcePath() const { return "Prefabs/Objects/" + m_path; }
	bool IsEmpty() const { return m_path.empty(); }
	std::string m_path; // below "Prefabs/Objects/"
};

} // namespace Kestrane::Fablion
