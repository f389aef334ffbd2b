#pragma once

// Maps and sets that are walked in the order in which their entries came. Entries stay where they are in memory, and
// a walk survives additions.

#include "engine/ref.h"
#include <list>
#include <string>
#include <unordered_map>

// How a key is found again. A Ref is found by its identity, so a dead object's entry is never taken for a new one.
template <class K> struct KeyOf {
	using Type = K;
	static const K& Of(const K& key) { return key; }
};
template <class T> struct KeyOf<Ref<T>> {
	using Type = const void*;
	static const void* Of(const Ref<T>& key) { return key.Identity(); }
};

template <class K, class V> class OrderedMap {
public:
	struct Entry {
		const K key;
		V value;
	};

	V* Find(const K& key) {
		auto it = m_index.find(KeyOf<K>::Of(key));
		return it == m_index.end() ? nullptr : &it->second->value;
	}
	const V* Find(const K& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
	bool Has(const K& key) const { return Find(key); }

	// The entry of this key, made when there is none.
	V& operator[](const K& key) {
		if (V* found = Find(key)) return *found;
		m_entries.push_back({key, V()});
		m_index[KeyOf<K>::Of(key)] = std::prev(m_entries.end());
		return m_entries.back().value;
	}

	bool Erase(const K& key) {
		auto it = m_index.find(KeyOf<K>::Of(key));
		if (it == m_index.end()) return false;
		m_entries.erase(it->second);
		m_index.erase(it);
		return true;
	}

	void Clear() { m_entries.clear(), m_index.clear(); }
	size_t Size() const { return m_entries.size(); }
	bool IsEmpty() const { return m_entries.empty(); }
	auto begin() { return m_entries.begin(); }
	auto end() { return m_entries.end(); }
	auto begin() const { return m_entries.begin(); }
	auto end() const { return m_entries.end(); }

	OrderedMap() = default;
	OrderedMap(const OrderedMap& o) {
		for (auto& entry : o) (*this)[entry.key] = entry.value;
	}
	OrderedMap(OrderedMap&&) = default;
	OrderedMap& operator=(OrderedMap o) {
		return std::swap(m_entries, o.m_entries), std::swap(m_index, o.m_index), *this;
	}

private:
	std::list<Entry> m_entries;
	std::unordered_map<typename KeyOf<K>::Type, typename std::list<Entry>::iterator> m_index;
};

template <class K> class OrderedSet {
public:
	bool Add(const K& key) { return !Has(key) && (m_map[key] = true); }
	bool Has(const K& key) const { return m_map.Has(key); }
	bool Erase(const K& key) { return m_map.Erase(key); }
	void Clear() { m_map.Clear(); }
	size_t Size() const { return m_map.Size(); }
	bool IsEmpty() const { return m_map.IsEmpty(); }

	struct Iterator {
		typename std::list<typename OrderedMap<K, bool>::Entry>::const_iterator at;
		const K& operator*() const { return at->key; }
		Iterator& operator++() { return ++at, *this; }
		bool operator==(const Iterator&) const = default;
	};
	Iterator begin() const { return {m_map.begin()}; }
	Iterator end() const { return {m_map.end()}; }

private:
	OrderedMap<K, bool> m_map;
};
