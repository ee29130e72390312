#pragma once

#include <initializer_list>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/event.h"
#include "framework/collection_change.h"
#include "framework/ordered_map.h"
#include "framework/same_value.h"

namespace braxel {

// A dictionary in a defined order (that of OrderedMap), which raises events after every change. Handlers may
// change it; a nested change raises its events immediately.
template <class K, class V>
class ObservableDictionary {
public:
    using Pair = std::pair<K, V>;
    using Change = CollectionChange<Pair>;

    int Count() const { return static_cast<int>(entries_.Count()); }
    bool ContainsKey(const K& key) const { return entries_.ContainsKey(key); }
    // Returns a default value for a missing key.
    V operator[](const K& key) const {
        const V* value = entries_.Find(key);
        return value ? *value : V();
    }
    const V* Find(const K& key) const { return entries_.Find(key); }  // null for a missing key
    std::vector<K> Keys() const { return entries_.Keys(); }
    std::vector<V> Values() const { return entries_.Values(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

    // Adds the key, or replaces its value in place. Does nothing if the value is equal.
    void Set(const K& key, V value);
    // These three throw, and change nothing, if the key already exists.
    void Add(const K& key, V value);
    void AddFirst(const K& key, V value);  // in front of all others
    void AddRange(const std::vector<Pair>& pairs);
    bool Remove(const K& key);
    bool RemoveLast();
    void Clear();

    engine::Event<const Change&> CollectionChanged;
    engine::Event<std::string_view> PropertyChanged;  // "Count", "Item[]", "Keys", "Values"; comes first

private:
    void RequireAbsent(const K& key) const {
        if (ContainsKey(key)) {
            throw std::invalid_argument("An item with the same key has already been added.");
        }
    }
    void Tell(std::initializer_list<std::string_view> properties, const Change& change) {
        for (const std::string_view property : properties) PropertyChanged.Raise(property);
        CollectionChanged.Raise(change);
    }
    void TellOfKeys(const Change& change) { Tell({"Count", "Item[]", "Keys", "Values"}, change); }

    OrderedMap<K, V> entries_;
};

template <class K, class V>
void ObservableDictionary<K, V>::Set(const K& key, V value) {
    V* stored = entries_.Find(key);
    if (!stored) return Add(key, std::move(value));
    if (IsSameValue(*stored, value)) return;
    V old = std::exchange(*stored, value);
    Tell({"Item[]", "Values"},
         {CollectionAction::Replace, {{key, std::move(value)}}, {{key, std::move(old)}}});
}

template <class K, class V>
void ObservableDictionary<K, V>::Add(const K& key, V value) {
    RequireAbsent(key);
    entries_.Add(key, value);
    TellOfKeys({CollectionAction::Add, {{key, std::move(value)}}});
}

template <class K, class V>
void ObservableDictionary<K, V>::AddFirst(const K& key, V value) {
    RequireAbsent(key);
    OrderedMap<K, V> reordered;
    reordered.Add(key, value);
    for (auto& entry : entries_) reordered.Add(entry.first, std::move(entry.second));
    entries_ = std::move(reordered);
    TellOfKeys({CollectionAction::Add, {{key, std::move(value)}}});
}

template <class K, class V>
void ObservableDictionary<K, V>::AddRange(const std::vector<Pair>& pairs) {
    if (pairs.empty()) return;
    for (const Pair& pair : pairs) RequireAbsent(pair.first);
    if (Count() == 0) entries_.Clear();  // drops the free slots, so that the new order is that of the pairs
    for (const Pair& pair : pairs) entries_.Add(pair.first, pair.second);
    TellOfKeys({CollectionAction::Add, pairs});
}

template <class K, class V>
bool ObservableDictionary<K, V>::Remove(const K& key) {
    V* stored = entries_.Find(key);
    if (!stored) return false;
    const Change change{CollectionAction::Remove, {}, {{key, std::move(*stored)}}};
    entries_.Remove(key);
    TellOfKeys(change);
    return true;
}

template <class K, class V>
bool ObservableDictionary<K, V>::RemoveLast() {
    return Count() > 0 && Remove(std::prev(end())->first);
}

template <class K, class V>
void ObservableDictionary<K, V>::Clear() {
    if (Count() == 0) return;
    entries_.Clear();
    TellOfKeys({});
}

}  // namespace braxel
