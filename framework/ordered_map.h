#pragma once

#include <fmt/format.h>

#include <cstddef>
#include <deque>
#include <iterator>
#include <optional>
#include <stdexcept>
#include <unordered_map>
#include <utility>
#include <vector>

namespace braxel {

// A map in insertion order, except that a new key takes the slot of the last removed one if that is still
// free. Iterators and references stay valid when other keys are added or removed.
template <class K, class V>
class OrderedMap {
public:
    using Entry = std::pair<const K, V>;
    template <class MapType, class EntryType>
    class Walk;
    using iterator = Walk<OrderedMap, Entry>;
    using const_iterator = Walk<const OrderedMap, const Entry>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) Add(entry.first, entry.second);
    }

    std::size_t Count() const { return places_.size(); }
    bool ContainsKey(const K& key) const { return places_.contains(key); }
    // Returns null if there is no such key.
    V* Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }
    const V* Find(const K& key) const {
        const auto place = places_.find(key);
        return place == places_.end() ? nullptr : &slots_[place->second]->second;
    }
    // Throws for a missing key.
    const V& At(const K& key) const;

    // Returns false, and changes nothing, if the key already exists.
    bool Add(const K& key, V value);
    bool Remove(const K& key);
    void Clear();

    std::vector<K> Keys() const;
    std::vector<V> Values() const;

    iterator begin() { return {this, 0}; }
    iterator end() { return {this, slots_.size()}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, slots_.size()}; }

private:
    std::deque<std::optional<Entry>> slots_;
    std::vector<std::size_t> free_;
    std::unordered_map<K, std::size_t> places_;
};

// A bidirectional iterator, which stays valid when the map changes.
template <class K, class V>
template <class MapType, class EntryType>
class OrderedMap<K, V>::Walk {
public:
    using iterator_category = std::bidirectional_iterator_tag;
    using value_type = Entry;
    using difference_type = std::ptrdiff_t;
    using pointer = EntryType*;
    using reference = EntryType&;

    Walk() = default;
    Walk(MapType* map, std::size_t slot) : map_(map), slot_(slot) { SkipFree(); }

    reference operator*() const { return *map_->slots_[slot_]; }
    pointer operator->() const { return &**this; }
    Walk& operator++() {
        ++slot_;
        SkipFree();
        return *this;
    }
    Walk& operator--() {
        do --slot_;
        while (!map_->slots_[slot_]);
        return *this;
    }
    Walk operator++(int) { return std::exchange(*this, std::next(*this)); }
    Walk operator--(int) { return std::exchange(*this, std::prev(*this)); }
    // All end iterators are equal, even after the map has grown or shrunk.
    bool operator==(const Walk& other) const { return IsAtEnd() ? other.IsAtEnd() : slot_ == other.slot_; }

private:
    bool IsAtEnd() const { return !map_ || slot_ >= map_->slots_.size(); }
    void SkipFree() {
        while (!IsAtEnd() && !map_->slots_[slot_]) ++slot_;
    }

    MapType* map_ = nullptr;
    std::size_t slot_ = 0;
};

template <class K, class V>
const V& OrderedMap<K, V>::At(const K& key) const {
    if (const V* value = Find(key)) return *value;
    if constexpr (fmt::is_formattable<K>::value) {
        throw std::out_of_range(fmt::format("there is no entry with the key {}", key));
    } else {
        throw std::out_of_range("there is no entry with this key");
    }
}

template <class K, class V>
bool OrderedMap<K, V>::Add(const K& key, V value) {
    const std::size_t slot = free_.empty() ? slots_.size() : free_.back();
    if (!places_.try_emplace(key, slot).second) return false;
    if (free_.empty()) {
        slots_.emplace_back(Entry(key, std::move(value)));
    } else {
        free_.pop_back();
        slots_[slot].emplace(key, std::move(value));
    }
    return true;
}

template <class K, class V>
bool OrderedMap<K, V>::Remove(const K& key) {
    const auto place = places_.find(key);
    if (place == places_.end()) return false;
    const std::size_t slot = place->second;
    places_.erase(place);
    free_.push_back(slot);
    slots_[slot].reset();  // last, since `key` may be the one in this slot
    return true;
}

template <class K, class V>
void OrderedMap<K, V>::Clear() {
    slots_.clear();
    free_.clear();
    places_.clear();
}

template <class K, class V>
std::vector<K> OrderedMap<K, V>::Keys() const {
    std::vector<K> keys;
    keys.reserve(Count());
    for (const Entry& entry : *this) keys.push_back(entry.first);
    return keys;
}

template <class K, class V>
std::vector<V> OrderedMap<K, V>::Values() const {
    std::vector<V> values;
    values.reserve(Count());
    for (const Entry& entry : *this) values.push_back(entry.second);
    return values;
}

}  // namespace braxel
