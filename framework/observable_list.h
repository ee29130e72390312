#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/event.h"
#include "framework/collection_change.h"
#include "framework/same_value.h"

namespace braxel {

// A list that raises events after every change. If CollectionChanged has several handlers, none of them may
// change the list, since the later ones would receive the changes in the wrong order.
template <class T>
class ObservableList {
public:
    using Change = CollectionChange<T>;

    ObservableList() = default;
    explicit ObservableList(std::vector<T> items) : items_(std::move(items)) {}

    int Count() const { return static_cast<int>(items_.size()); }
    const T& operator[](int index) const { return items_[Checked(index, Count() - 1)]; }
    bool Contains(const T& item) const { return IndexOf(item) >= 0; }
    int IndexOf(const T& item) const;  // -1 if there is none
    const std::vector<T>& Items() const { return items_; }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

    void Add(T item) { Insert(Count(), std::move(item)); }
    void AddRange(std::vector<T> items) { InsertRange(Count(), std::move(items)); }
    void Insert(int index, T item) { InsertRange(index, {std::move(item)}); }
    void InsertRange(int index, std::vector<T> items);
    void Set(int index, T item);
    bool Remove(const T& item);  // the first equal one
    void RemoveAt(int index) { RemoveRange(index, 1); }
    void RemoveRange(int index, int count);
    void Move(int oldIndex, int newIndex);
    void Clear();

    engine::Event<const Change&> CollectionChanged;
    engine::Event<std::string_view> PropertyChanged;  // "Count" and "Item[]", before CollectionChanged

private:
    std::size_t Checked(int index, int last) const {
        if (index < 0 || index > last) {
            throw std::out_of_range(fmt::format("ArgumentOutOfRangeException:{}", index));
        }
        return static_cast<std::size_t>(index);
    }
    auto Position(int index) { return items_.begin() + index; }
    void CheckReentrancy() const {
        if (raising_ > 0 && CollectionChanged.ListenerCount() > 1) {
            throw std::logic_error("list changed by one of several handlers of its change");
        }
    }
    void Tell(bool countChanged, Change change);

    std::vector<T> items_;
    int raising_ = 0;
};

template <class T>
int ObservableList<T>::IndexOf(const T& item) const {
    for (int i = 0; i < Count(); ++i) {
        if (IsSameValue((*this)[i], item)) return i;
    }
    return -1;
}

template <class T>
void ObservableList<T>::InsertRange(int index, std::vector<T> items) {
    Checked(index, Count());
    CheckReentrancy();
    items_.insert(Position(index), items.begin(), items.end());
    Tell(true, {CollectionAction::Add, std::move(items), {}, index, -1});
}

template <class T>
void ObservableList<T>::Set(int index, T item) {
    Checked(index, Count() - 1);
    CheckReentrancy();
    T old = std::exchange(*Position(index), item);
    Tell(false, {CollectionAction::Replace, {std::move(item)}, {std::move(old)}, index, index});
}

template <class T>
bool ObservableList<T>::Remove(const T& item) {
    const int index = IndexOf(item);
    if (index < 0) return false;
    RemoveAt(index);
    return true;
}

template <class T>
void ObservableList<T>::RemoveRange(int index, int count) {
    Checked(index, Count() - 1);
    Checked(count, Count() - index);
    CheckReentrancy();
    const auto first = Position(index);
    std::vector<T> removed(first, first + count);
    items_.erase(first, first + count);
    Tell(true, {CollectionAction::Remove, {}, std::move(removed), -1, index});
}

template <class T>
void ObservableList<T>::Move(int oldIndex, int newIndex) {
    Checked(oldIndex, Count() - 1);
    Checked(newIndex, Count() - 1);
    CheckReentrancy();
    const auto from = Position(oldIndex);
    const auto to = Position(newIndex);
    if (from < to) {
        std::rotate(from, from + 1, to + 1);
    } else {
        std::rotate(to, from, from + 1);
    }
    const T& moved = (*this)[newIndex];
    Tell(false, {CollectionAction::Move, {moved}, {moved}, newIndex, oldIndex});
}

template <class T>
void ObservableList<T>::Clear() {
    CheckReentrancy();
    items_.clear();
    Tell(true, {});
}

template <class T>
void ObservableList<T>::Tell(bool countChanged, Change change) {
    if (countChanged) PropertyChanged.Raise("Count");
    PropertyChanged.Raise("Item[]");
    struct Raising {
        explicit Raising(int& counter) : count(counter) { ++count; }
        ~Raising() { --count; }
        int& count;
    } raising(raising_);
    CollectionChanged.Raise(change);
}

}  // namespace braxel
