#include "engine/classes.h"
#include "framework/string_ext.h"
#include "props/home/garbage.h"
#include "props/home/garbage_filter.h"

namespace Kestrane::Fablion {

void FblGarbageFilter::Authored(Fields& f) { f("m_garbageID", m_garbageID); }

// A bin that sorts: it takes only some kinds of things, or all but some.
class FblFilterableGarbage : public FblGarbage, public IObjStickIntoPlaceColChecker {
	std::vector<std::string> m_onlyAllowed, m_notAllowed; // empty: all; none

public:
	void Authored(Fields& f) override { f("m_onlyAllowed", m_onlyAllowed), f("m_notAllowed", m_notAllowed); }

	bool IsValidStickingObj(FblObject& object) override {
		auto* filter = object.GetFblComponent<FblGarbageFilter>();
		if (!filter) return m_onlyAllowed.empty();
		if (!filter->CanTrash || IsIn(m_notAllowed, *filter)) return false;
		return m_onlyAllowed.empty() || IsIn(m_onlyAllowed, *filter);
	}

private:
	static bool IsIn(const std::vector<std::string>& ids, const FblGarbageFilter& filter) {
		return std::ranges::any_of(ids, [&](auto& id) { return StringExt::IsEqual(id, filter.m_garbageID); });
	}
};

COMPONENT(FblGarbageFilter)
COMPONENT(FblFilterableGarbage)

} // namespace Kestrane::Fablion
