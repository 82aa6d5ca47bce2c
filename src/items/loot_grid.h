#pragma once
// Finds room for stacks: short-lived, on the caller's stack, at most 64 x 64 cells.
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
    // The first free block from the top, left to right; turned only when there is none unturned. Marks nothing.
    std::optional<loot_place> TryPlace(item_id item) const;
    void Place(int x, int y, const loot& stack);
    void Place(const loot_place& at, item_id item);
    bool is_taken(int x, int y) const { return x >= 0 && y >= 0 && x < columns_ && y < rows_ && (taken_[y] >> x & 1); }

    // Marks stacks as they lie, all or those of one placement, and of one page of a trader.
    void PlaceFromInventoryLootArray(const array& stacks, key placement = {}) { PlaceFromTraderLootArray(stacks, {}, placement); }
    void PlaceFromTraderLootArray(const array& stacks, key page, key placement = {});
    // Finds and marks room for one after the other; false at the first that fits nowhere.
    bool TryPlaceAll(const array& stacks);

private:
    std::optional<loot_place> find(loot_footprint size, int rot) const;
    void mark(int x, int y, loot_footprint size);

    int columns_, rows_;
    std::array<std::uint64_t, 64> taken_{};  // a bit a cell
};

// Finds the place, writes it into the stack and marks it. False when there is none.
bool loot_grid_put(class_loot_grid& grid, const loot& stack);
