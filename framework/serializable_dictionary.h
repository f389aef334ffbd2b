#pragma once

#include "engine/fields.h"
#include "engine/ordered.h"

namespace Kestrane {

// A map that a record can hold: it's written as a list of keys and a list of values.
template <class TKey, class TValue> class SerializableDictionary : public OrderedMap<TKey, TValue> {
public:
	std::vector<TKey> keyData;
	std::vector<TValue> valueData;

	void List(Fields& f) {
		keyData.clear(), valueData.clear();
		for (auto& [key, value] : *this) keyData.push_back(key), valueData.push_back(value);
		const std::vector<TKey> keys = keyData;
		f("keyData", keyData), f("valueData", valueData);
		// Entries that stay keep their place in memory: writing a record mustn't pull them from under their users.
		if (keyData != keys || valueData.size() != keys.size()) this->Clear();
		for (size_t i = 0; i < std::min(keyData.size(), valueData.size()); i++) (*this)[keyData[i]] = valueData[i];
	}
};

} // namespace Kestrane
