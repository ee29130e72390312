#pragma once

#include <concepts>
#include <utility>
#include <variant>
#include <vector>

#include "engine/ui/cells.h"
#include "engine/ui/input_router.h"

namespace engine {

// Lists whose items are shown by cells of one class:
//
//     class MoveCell : public Cell<Move, MoveContext> {
//         void UpdateContent(const Move& move) override { m_Notation->SetText(move.notation); }
//     };
//     class MoveStrip : public ListView<Move, MoveContext> {};
//     strip->UpdateContents(moves);
//
// All cells share the context of the view.
template <class Item, class Context = std::monostate>
class Cell : public CellBase {
public:
    // Called when the cell gets another item, or when the list is refreshed.
    virtual void UpdateContent(const Item& item) = 0;

protected:
    Context& GetContext() const { return *context_; }

private:
    template <class, class, class>
    friend class CellsOf;

    Context* context_ = nullptr;
};

template <class Item, class Context, class Arrangement>
class CellsOf : public Arrangement {
public:
    // Keeps the scroll position as far as possible.
    void UpdateContents(std::vector<Item> items) {
        this->Prepare();
        for (const auto& cell : this->ActiveCells()) {
            const auto index = static_cast<std::size_t>(cell->Index());
            if (!IsSame(items_[index], items, index)) InputRouter::Get().ForgetPress(cell->GetObject());
        }
        items_ = std::move(items);
        this->ItemsChanged();
    }
    const std::vector<Item>& Items() const { return items_; }
    Context& GetContext() { return context_; }

protected:
    int ItemCount() const override { return static_cast<int>(items_.size()); }
    void Adopt(CellBase& cell) override { dynamic_cast<Cell<Item, Context>&>(cell).context_ = &context_; }
    void Fill(CellBase& cell, int index) override {
        static_cast<Cell<Item, Context>&>(cell).UpdateContent(items_[static_cast<std::size_t>(index)]);
    }

private:
    static bool IsSame(const Item& before, const std::vector<Item>& items, std::size_t index) {
        if constexpr (std::equality_comparable<Item>) return index < items.size() && items[index] == before;
        return false;
    }

    std::vector<Item> items_;
    Context context_{};
};

// A list with the current item at a fixed place, for strips, wheels and carousels.
template <class Item, class Context = std::monostate>
using ListView = CellsOf<Item, Context, CellLayout>;

// A list of rows.
template <class Item, class Context = std::monostate>
using ScrollListView = CellsOf<Item, Context, RowLayout>;

// A list of rows with several cells.
template <class Item, class Context = std::monostate>
using GridView = CellsOf<Item, Context, CellGrid>;

}  // namespace engine
