#pragma once
// Finds room for stacks. A grid is a local variable, filled from a list when it is needed; it has at most 64 x 64 cells.
//
//     class_loot_grid grid(8, 11);
//     grid.PlaceFromInventoryLootArray(*stacks, inventory_placement);
//     if (const auto place = grid.TryPlace(item)) ...

#include "items/loot.h"

#include <array>
#include <cstdint>

constexpr int loot_cell = 16;  // px of an inventory sprite

struct loot_place {
    int x = 0, y = 0;  // cells
    int rot = 0;       // 0 or 90
    friend bool operator==(loot_place, loot_place) = default;
};

struct loot_footprint {
    int width = 1, height = 1;
};  // cells
loot_footprint loot_get_footprint(item_id item, double rotation = 0);

class class_loot_grid {
public:
    class_loot_grid(int columns, int rows);

    void Clear() { taken_ = {}; }
    // Returns the first free place, row by row from the top. The item is turned only when it fits
    // nowhere unturned. This marks nothing.
    std::optional<loot_place> TryPlace(item_id item) const;
    void Place(int x, int y, const loot& stack);
    void Place(const loot_place& at, item_id item);
    void Place(const loot& stack);  // where it lies
    bool is_taken(int x, int y) const { return x >= 0 && y >= 0 && x < columns_ && y < rows_ && (taken_[y] >> x & 1); }
    bool is_free_for(const loot& stack) const;  // where the stack lies

    // Marks the places of the stacks in a list. With a `placement` or a trader's `page`, only those of the stacks there.
    void PlaceFromInventoryLootArray(const array& stacks, key placement = {}) { PlaceFromTraderLootArray(stacks, {}, placement); }
    void PlaceFromTraderLootArray(const array& stacks, key page, key placement = {});
    // Finds and marks room for one after the other; false at the first that fits nowhere.
    bool TryPlaceAll(const array& stacks);

private:
    std::optional<loot_place> find(loot_footprint size, int rot) const;
    void mark(int x, int y, loot_footprint size);

    int columns_, rows_;
    std::array<std::uint64_t, 64> taken_{};  // one number for each row, one bit for each cell
};

// Finds the place, writes it into the stack and marks it. False when there is none.
bool loot_grid_put(class_loot_grid& grid, const loot& stack);
