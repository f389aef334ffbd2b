#include "roleplay/model/events.h"

namespace Kestrane::Fablion {

bool BaseReceiverEv::Matches(const BaseSenderEv& sender, EventScope scope, bool ignoreScope) const {
	if (!ignoreScope) {
		if (scope != m_type) return false;
		if (scope != EventScope::Internal && !StringExt::Matches(sender.m_senderId, m_senderId, m_compareSenderType))
			return false;
	}
	return StringExt::Matches(sender.m_eventId, m_eventId, m_compareEvType);
}

void BaseReceiverEv::List(Fields& f) {
	f("m_type", m_type), f("m_senderId", m_senderId), f("m_compareSenderType", m_compareSenderType);
	f("m_eventId", m_eventId), f("m_compareEvType", m_compareEvType);
}

} // namespace Kestrane::Fablion
