/*
 * Helpers for lists, written as templates so that one body serves vectors, arrays and spans.
 * Lookups by index or by condition don't fail on a miss: they answer with the value that the item
 * type starts as, which therefore can't be told apart from a stored item of that value. What
 * removes or adds works on the vector it is given, while mapping, combining and picking return new
 * ones. Random choices draw from the game's random source, so their order of calls matters for a
 * repeated run.
 */
#pragma once

// Lists are anything with an index: vectors, arrays, spans. "Empty" is what a type starts as: none, 0, "".

#include "engine/object.h"
#include "engine/ordered.h"
#include "framework/number_ext.h"
#include <array>

namespace Kestrane::ListExt {

template <class T> using Iterator = std::function<void(T& item, int idx)>;
template <class T> using IteratorWithPointer = std::function<void(T& item, int idx, bool first, bool last)>;
template <class T, class U> using Mapper = std::function<U(const T& t)>;
template <class T, class U> using Reducer = std::function<T(const T& prev, const U& current)>;

template <class L> using ItemOf = std::ranges::range_value_t<L>;

// These three visit what the callback appends, too. Such a callback takes the item by value: the list may move.
template <class L, class F> void Loop(L&& l, const F& iter) {
	// The size is read again on each round, which is how appended items get their turn.
	for (size_t i = 0; i < l.size(); i++) iter(l[i], int(i));
}
template <class L, class F> void LoopWithPointer(L&& l, const F& iter) {
	for (size_t i = 0; i < l.size(); i++) iter(l[i], int(i), i == 0, i + 1 == l.size());
}
template <class L, class F> void LoopReverse(L&& l, const F& iter) {
	// The test comes before the decrement, so the unsigned index stops at 0 instead of wrapping
	// round, and an empty list is skipped. The flags keep their meaning by position: the last item
	// is visited first, with last set.
	for (size_t i = l.size(); i-- > 0;) iter(l[i], int(i), i == 0, i + 1 == l.size());
}

template <class L, class F> auto Map(const L& list, const F& mapper) {
	// The item type is what the mapper returns, without reference or const, so the result holds
	// values of its own.
	std::vector<std::decay_t<decltype(mapper(*list.begin()))>> mapped;
	for (auto& item : list) mapped.push_back(mapper(item));
	return mapped;
}

// The running value goes in first and the item second, from front to back: 10 with the items 1, 2
// and a subtracting reducer gives 7. An empty list returns the initial value.
template <class L, class T, class F> T Fold(const L& l, T initialValue, const F& reducer) {
	for (auto& item : l) initialValue = reducer(initialValue, item);
	return initialValue;
}

// None for an object without such a component.
template <class T, class L> std::vector<T*> CastToComponent(const L& list) {
	// The result has one entry per object, in the same order, so an index fits both lists.
	return Map(list, [](SceneObject* object) { return object ? object->Get<T>() : nullptr; });
}

// Uses at(), so an index outside the list throws before anything is exchanged.
template <class L> void Swap(L& list, int indexA, int indexB) { std::swap(list.at(indexA), list.at(indexB)); }

template <class L> void Shuffle(L& list) {
	// The upper bound is excluded, so an item may also stay where it is. Each round settles the
	// place n - 1 and leaves the part before it for the next; with 4 items the places 3, 2 and 1
	// are drawn, and place 0 gets what remains.
	for (size_t n = list.size(); n > 1; n--) std::swap(list[RandomInt(0, int(n))], list[n - 1]);
}

template <class L> bool IsEqual(const L& list1, const L& list2) { return std::ranges::equal(list1, list2); }

template <class L> bool IsContain(const L& list1, const L& list2, bool shouldSameSize) {
	if (shouldSameSize && list1.size() != list2.size()) return false;
	// Only presence counts, not how often: {1, 2, 3} contains {1, 1, 2}, even when the same size
	// is asked for. An empty list2 is contained in any list1 if the sizes needn't match.
	return std::ranges::all_of(list2, [&](auto& item) { return std::ranges::find(list1, item) != list1.end(); });
}

template <class L> ItemOf<L> TryGet(const L& list, int idx) {
	// The size is cast to int so that the comparison stays signed; a negative index gives the
	// empty value, which Last relies on for an empty list, where it asks for -1.
	return idx >= 0 && idx < int(list.size()) ? list[idx] : ItemOf<L>();
}
template <class L> ItemOf<L> First(const L& arr) { return TryGet(arr, 0); }
template <class L> ItemOf<L> Last(const L& l) { return TryGet(l, int(l.size()) - 1); }
template <class L> bool IsEmpty(const L& l) { return l.empty(); }
template <class L> bool IsLastIdx(const L& list, int idx) { return !list.empty() && idx + 1 == int(list.size()); }

template <class L> ItemOf<L> GetNullable(const L& list) {
	// Finds the first item that isn't empty: {0, 0, 5, 7} gives 5.
	auto found = std::ranges::find_if(list, [](auto& item) { return item != ItemOf<L>(); });
	return found == list.end() ? ItemOf<L>() : *found;
}

template <class T> T Push(std::vector<T>& list, std::type_identity_t<T> item) { return list.push_back(item), item; }

template <class T> bool RemoveLast(std::vector<T>& list) {
	if (list.empty()) return false;
	list.pop_back();
	return true;
}

template <class T, class F> std::vector<T> RemoveWhere(std::vector<T>& l, const F& p) {
	std::vector<T> kept, removed;
	// The predicate is asked once per item, front to back, and both parts keep their order. Items
	// are copied, so l is untouched until the whole pass is done.
	for (T& item : l) (p(item) ? removed : kept).push_back(item);
	if (!removed.empty()) l = std::move(kept);
	return removed;
}

template <class T, class F> bool AddIfNotExist(std::vector<T>& list, std::type_identity_t<T> item, const F& predicate) {
	// The predicate looks at the items already there, not at the new one.
	if (std::ranges::any_of(list, predicate)) return false;
	list.push_back(std::move(item));
	return true;
}

template <class L, class P, class F>
void TryFind(const L& l, const P& predicate, const F& found, const std::function<void()>& notFound = {}) {
	auto at = std::ranges::find_if(l, predicate);
	// Only the first match is looked at. If that one is empty, it counts as not found, even when a
	// later item would match too.
	if (at != l.end() && *at != ItemOf<L>()) found(*at);
	else if (notFound) notFound();
}

template <class L, class... More> std::vector<ItemOf<L>> Combine(const L& first, const More&... more) {
	std::vector<ItemOf<L>> whole(first.begin(), first.end());
	(whole.insert(whole.end(), more.begin(), more.end()), ...);
	return whole;
}

template <class L> std::vector<ItemOf<L>> ToList(const L& arr) { return {std::begin(arr), std::end(arr)}; }

inline std::string Flatten(const std::vector<std::string>& strs, char separator) {
	std::string whole;
	// The separator goes between texts and not after the last: "a", "b" with ',' gives "a,b".
	LoopWithPointer(strs, [&](auto& text, int, bool, bool last) { whole += last ? text : text + separator; });
	return whole;
}

template <class L> ItemOf<L> PickRandom(const L& list) { return TryGet(list, RandomInt(0, int(list.size()))); }

// As many as asked for or as there are, none twice.
template <class L> std::vector<ItemOf<L>> PickRandoms(const L& list, int count) {
	std::vector<ItemOf<L>> picked = ToList(list);
	// Shuffling the copy and cutting it leaves the caller's list as it was. A count below 0 gives
	// none.
	Shuffle(picked);
	picked.resize(MathExtensions::Clamp(count, 0, int(list.size())));
	return picked;
}

} // namespace Kestrane::ListExt

namespace Kestrane::DictionaryExt {

template <class TKey, class TValue> using Iterator = std::function<void(const TKey& key, TValue& value, int idx)>;

template <class TKey, class TValue>
void Iterate(OrderedMap<TKey, TValue>& dict, const std::type_identity_t<Iterator<TKey, TValue>>& onEach) {
	// The index counts entries in the map's own order; it is not a key.
	int idx = 0;
	for (auto& [key, value] : dict)
		if (onEach) onEach(key, value, idx++);
}

} // namespace Kestrane::DictionaryExt

namespace Kestrane::HashSetExt {

template <class T, class F> void Loop(const OrderedSet<T>& l, const F& OnLoop) {
	for (auto& item : l) OnLoop(item);
}

} // namespace Kestrane::HashSetExt
