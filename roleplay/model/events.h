#pragma once

// Objects never call each other's components to make things happen: they exchange string events. A sender event goes to
// every object of the scene; receivers are filters that say whom and what they answer.

#include "engine/object.h"
#include "framework/sfx_manager.h"
#include "framework/string_ext.h"

namespace Kestrane::Fablion {

// How the receiving object stands to the sender's.
enum class EventScope { Internal, Global, Sibling };
inline std::span<const char* const> NamesOf(EventScope) {
	static const char* const names[] = {"Internal", "Global", "Sibling"};
	return names;
}

struct BaseSenderEv {
	std::string m_senderId; // written on each send
	std::string m_eventId;

	BaseSenderEv() = default;
	explicit BaseSenderEv(std::string eventId) : m_eventId(std::move(eventId)) {}
	virtual ~BaseSenderEv() = default;
	BaseSenderEv(const BaseSenderEv&) = default;
	BaseSenderEv& operator=(const BaseSenderEv&) = default;

	bool IsSendable() const { return !m_eventId.empty(); }
	const std::string& SenderId() const { return m_senderId; }
	void SetSenderID(const std::string& id) { m_senderId = id; }
	std::string ToString() const { return "Event ID = " + m_eventId + ", Sender ID = " + m_senderId; }
	void List(Fields& f) { f("m_senderId", m_senderId), f("m_eventId", m_eventId); }
};

struct BaseReceiverEv {
	EventScope m_type = EventScope::Internal;
	std::string m_senderId;
	ComparisonType m_compareSenderType = ComparisonType::Match;
	std::string m_eventId;
	ComparisonType m_compareEvType = ComparisonType::Match;

	BaseReceiverEv() = default;
	BaseReceiverEv(EventScope type, std::string senderId, ComparisonType compareSender, std::string eventId,
		ComparisonType compareEvent)
		: m_type(type), m_senderId(std::move(senderId)), m_compareSenderType(compareSender),
		  m_eventId(std::move(eventId)), m_compareEvType(compareEvent) {}

	// Inside one object the sender id is never compared.
	bool Matches(const BaseSenderEv& sender, EventScope scope, bool ignoreScope = false) const;
	void List(Fields& f);
};

// The first filter of a list that takes the event, or none.
template <class T> T* FirstMatch(std::vector<T>& filters, const BaseSenderEv& ev, EventScope scope) {
	for (T& filter : filters)
		if (filter.Matches(ev, scope)) return &filter;
	return nullptr;
}

struct ActivatorEv : BaseReceiverEv {
	bool m_flag = false; // what IsActive becomes
	void List(Fields& f) { BaseReceiverEv::List(f), f("m_flag", m_flag); }
};

// An event with the sounds that go with it.
struct TapSenderEv : BaseSenderEv {
	std::vector<SfxData> m_sfxs;
	bool m_usingSfxTransform = false;
	using BaseSenderEv::BaseSenderEv;
	void List(Fields& f) { BaseSenderEv::List(f), f("m_sfxs", m_sfxs), f("m_usingSfxTransform", m_usingSfxTransform); }
};

struct TweenSenderEv : BaseSenderEv {
	using BaseSenderEv::BaseSenderEv;
	TweenSenderEv() = default;
	explicit TweenSenderEv(const BaseSenderEv& other) : BaseSenderEv(other.m_eventId) {}
};

} // namespace Kestrane::Fablion
