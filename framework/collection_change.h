#pragma once

#include <vector>

namespace braxel {

enum class CollectionAction { Add, Remove, Replace, Move, Reset };

// A change of an observable list or dictionary. Dictionaries have no positions.
template <class Item>
struct CollectionChange {
    CollectionAction action = CollectionAction::Reset;
    std::vector<Item> newItems;
    std::vector<Item> oldItems;
    int newStartingIndex = -1;
    int oldStartingIndex = -1;
};

}  // namespace braxel
