/*
 * Finds and marks room for stacks in a grid of cells, with one 64-bit number for each row and one
 * bit for each cell. Searching changes nothing; a place counts as taken only once it is marked, so
 * a search for several stacks must mark each one before it looks for the next. Positions in a grid
 * are cells, while stacks hold pixels, and the conversion happens where a stack is read or moved.
 */
#include "items/loot_grid.h"

#include "core/log.h"
#include "items/item_definitions.h"

#include <algorithm>

namespace {

// The lowest `width` bits.
std::uint64_t cells(int width) { return width >= 64 ? ~std::uint64_t() : (std::uint64_t(1) << width) - 1; }

// A stack of an old save may lie a pixel short of its cell.
int cell_at(double px) { return static_cast<int>((px + 1) / loot_cell); }

}

loot_footprint loot_get_footprint(item_id item, double rotation)
{
    const sprite_facts& picture = sprite_info(item_get_sprite_inv(item));
    // Whole cells, and at least one: a sprite of 96 x 32 px takes 6 x 2 cells, one of 8 x 8 px
    // takes 1 x 1.
    const loot_footprint size{std::max(picture.width / loot_cell, 1), std::max(picture.height / loot_cell, 1)};
    return rotation == 90 ? loot_footprint{size.height, size.width} : size;
}

class_loot_grid::class_loot_grid(int columns, int rows) : columns_(columns), rows_(rows)
{
    // Beyond 64, rows would lie outside `taken_` and columns outside the bits of a row.
    if (columns < 0 || rows < 0 || columns > 64 || rows > 64)
        trace_error("A loot grid of ", columns, " x ", rows, " cells is too large");
}

std::optional<loot_place> class_loot_grid::TryPlace(item_id item) const
{
    const loot_footprint size = loot_get_footprint(item);
    const auto unturned = find(size, 0);
    // A square footprint covers the same cells when turned, so a second search would fail again.
    return unturned || size.width == size.height ? unturned : find({size.height, size.width}, 90);
}

std::optional<loot_place> class_loot_grid::find(loot_footprint size, int rot) const
{
    for (int y = 0; y + size.height <= rows_; ++y) {
        // Joins all rows that the item would cover, so that one test for each column is enough.
        // For a footprint of 2 x 2, rows with the bits 0011 and 0100 join to 0111, and the first
        // free x is 3.
        std::uint64_t taken = 0;
        for (int row = y; row < y + size.height; ++row)
            taken |= taken_[row];
        for (int x = 0; x + size.width <= columns_; ++x)
            if (!(taken >> x & cells(size.width)))
                return loot_place{x, y, rot};
    }
    return std::nullopt;
}

void class_loot_grid::mark(int x, int y, loot_footprint size)
{
    // Parts outside the grid are cut off: x = -1 with a width of 3 marks the columns 0 and 1. This
    // also keeps the shift below from being negative or reaching 64.
    const int left = std::max(x, 0), right = std::min(x + size.width, columns_);
    if (left >= right)
        return;
    for (int row = std::max(y, 0); row < std::min(y + size.height, rows_); ++row)
        taken_[row] |= cells(right - left) << left;
}

void class_loot_grid::Place(int x, int y, const loot& stack) { mark(x, y, loot_get_footprint(stack.item(), stack.rotation())); }
void class_loot_grid::Place(const loot_place& at, item_id item) { mark(at.x, at.y, loot_get_footprint(item, at.rot)); }
void class_loot_grid::Place(const loot& stack) { Place(cell_at(stack.x()), cell_at(stack.y()), stack); }

bool class_loot_grid::is_free_for(const loot& stack) const
{
    const loot_footprint size = loot_get_footprint(stack.item(), stack.rotation());
    // Counts through the footprint row by row: with a width of 3, cell 4 is column 1 of row 1.
    // Cells outside the grid count as free.
    for (int cell = 0; cell < size.width * size.height; ++cell)
        if (is_taken(cell_at(stack.x()) + cell % size.width, cell_at(stack.y()) + cell / size.width))
            return false;
    return true;
}

void class_loot_grid::PlaceFromTraderLootArray(const array& stacks, key page, key placement)
{
    for (const value& v : stacks.items) {
        const loot stack(v);
        // An empty `page` or `placement` lets every stack pass that test; stacks with no quantity
        // never take room.
        if (stack.quantity() > 0 && (!placement || stack.placement() == placement)
            && (!page || item_id(v[loot_key::page]) == page))
            Place(stack);
    }
}

bool class_loot_grid::TryPlaceAll(const array& stacks)
{
    // Stops at the first failure, and what was marked until then stays marked.
    return std::all_of(stacks.items.begin(), stacks.items.end(), [&](const value& v) {
        const item_id item = loot(v).item();
        const auto place = TryPlace(item);
        if (place)
            Place(*place, item);
        return place.has_value();
    });
}

bool loot_grid_put(class_loot_grid& grid, const loot& stack)
{
    const auto place = grid.TryPlace(stack.item());
    if (!place)
        return false;
    // From cells to pixels: x = 3 becomes 48. Without a place, neither the stack nor the grid has
    // been changed.
    stack.move_to(place->x * loot_cell, place->y * loot_cell, place->rot);
    grid.Place(*place, stack.item());
    return true;
}
