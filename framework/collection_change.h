#pragma once

#include <vector>

namespace braxel {

enum class CollectionAction { Add, Remove, Replace, Move, Reset };

// What happened to an observable list or dictionary. Dictionaries give no positions.
template <class Item>
struct CollectionChange {
    CollectionAction action = CollectionAction::Reset;
    std::vector<Item> newItems;
    std::vector<Item> oldItems;
    int newStartingIndex = -1;
    int oldStartingIndex = -1;
};

}  // namespace braxel
