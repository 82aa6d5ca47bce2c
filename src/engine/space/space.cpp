/*
 * Gives each instance that enters the index one entry, and puts a copy of its box, cut to whole
 * pixels, into the grid cells it touches. The slot is the number of the instance in the entries,
 * the reaches and the cells alike. An entry records the range of cells it took, and leaves them by
 * that record; a change that keeps the range only refreshes the copies. Changes of sprites are
 * followed late, when space() next meets a new revision.
 */
#include "engine/space/space.h"

#include "engine/space/masks.h"

#include <algorithm>

namespace {
struct sprite_shape {
    point origin;
    rectangle box;
    friend bool operator==(const sprite_shape&, const sprite_shape&) = default;
};

struct {
    space_index index;
    unsigned sprites_seen = 0;
    std::vector<sprite_shape> shapes;  // as the index knows them, by sprite
} state;

// The barrier flag picks the grid, so it must stay the same from taking the cells to leaving them.
// Otherwise the removal would search the wrong grid.
space_grid& grid_of(const space_entry& entry) { return entry.barrier ? state.index.barriers : state.index.others; }

space_item item_of(const space_entry& entry, std::int32_t slot, int column, int row)
{
    constexpr double size = space_grid::cell_size;
    const auto inside = [&](double v) { return static_cast<std::int32_t>(std::clamp(v, 0.0, size)); };
    const double x = column * size, y = row * size;
    const int left = inside(entry.box.left - x), top = inside(entry.box.top - y);  // rounds down, as it is not below 0
    const int right = inside(std::ceil(entry.box.right - x)), bottom = inside(std::ceil(entry.box.bottom - y));
    // A box from 130 to 300 gives left 2 and right 128 in column 1, as 172 is cut to the cell's
    // size. A bottom of 128 reaches the sign bit; readers still get 128, since they mask the byte
    // after the shift.
    return {left | top << 8 | right << 16 | bottom << 24, slot, entry.kind_order};
}

// Walks the range recorded by the last take_cells, but builds the items from the present box and
// kind order. So leave_cells still works after the box has moved, as a removal looks only at the
// slot.
template <typename Visit> void each_cell(std::int32_t slot, Visit visit)
{
    const space_entry& entry = state.index.entries[slot];
    space_grid& grid = grid_of(entry);
    for (int row = entry.top; row <= entry.bottom; ++row)
        for (int column = entry.left; column <= entry.right; ++column)
            visit(grid.at(column, row), item_of(entry, slot, column, row));
}

// Both ends of the range are included: in a grid that is wide enough, a box from 100 to 256 takes
// columns 0 to 2.
void take_cells(std::int32_t slot)
{
    space_entry& entry = state.index.entries[slot];
    const space_grid& grid = grid_of(entry);
    entry.left = static_cast<std::int16_t>(grid.column(entry.box.left));
    entry.top = static_cast<std::int16_t>(grid.row(entry.box.top));
    entry.right = static_cast<std::int16_t>(grid.column(entry.box.right));
    entry.bottom = static_cast<std::int16_t>(grid.row(entry.box.bottom));
    each_cell(slot, [](space_cell& cell, const space_item& item) { cell.add(item); });
}

void refresh_cells(std::int32_t slot)
{
    each_cell(slot, [](space_cell& cell, const space_item& item) { cell.change(item); });
}

void leave_cells(std::int32_t slot)
{
    each_cell(slot, [](space_cell& cell, const space_item& item) { cell.remove(item.slot); });
}

// True when the cells needn't be told of the new box, as they store boxes in whole pixels.
bool fills_the_same_pixels(const rectangle& a, const rectangle& b)
{
    // A box from 10.2 to 20.2 that moves to 10.7 to 20.7 still fills 10 to 21.
    return std::floor(a.left) == std::floor(b.left) && std::floor(a.top) == std::floor(b.top)
        && std::ceil(a.right) == std::ceil(b.right) && std::ceil(a.bottom) == std::ceil(b.bottom);
}

bool stands_in_its_cells(const space_entry& entry)
{
    const space_grid& grid = grid_of(entry);
    return entry.left == grid.column(entry.box.left) && entry.right == grid.column(entry.box.right)
        && entry.top == grid.row(entry.box.top) && entry.bottom == grid.row(entry.box.bottom);
}

void put_box(std::int32_t slot, point at)
{
    const rectangle& reach = state.index.reaches[slot];
    state.index.entries[slot].box = {at.x + reach.left, at.y + reach.top, at.x + reach.right, at.y + reach.bottom};
}

// Changes the entry but not the cells, so the caller has to take them afterwards. Without a mask
// the box shrinks to the instance's position.
void measure(std::int32_t slot, const instance& i)
{
    space_entry& entry = state.index.entries[slot];
    const std::optional<mask_reach> reach = reach_of(i);
    entry.has_mask = reach.has_value();
    entry.exact = reach && reach->exact;
    rectangle& box = state.index.reaches[slot];
    box = reach ? reach->box : rectangle{};
    put_box(slot, i.position());

    const rectangle picture = picture_area(i);
    // Needs the box that put_box has just written. The result is the largest excess on one of the
    // four sides, or 0 when the box covers the picture.
    entry.overhang = static_cast<float>(std::max({0.0, entry.box.left - picture.left, entry.box.top - picture.top,
        picture.right - entry.box.right, picture.bottom - entry.box.bottom}));
    state.index.widest_overhang = std::max(state.index.widest_overhang, entry.overhang);
}

// Called when sprites have changed, such as by a new origin or other images. Puts all instances with such a
// sprite into the index again.
void follow_sprites()
{
    // Noted before the work, so that a call of space() during it would not start it again.
    state.sprites_seen = sprite_revision();
    std::vector<bool> changed(sprite_count());
    state.shapes.resize(changed.size());
    for (int i = 0; i < sprite_count(); ++i) {
        const sprite_id sprite(i);
        const sprite_shape now{sprite_info(sprite).origin, sprite_info(sprite).precise ? rectangle{} : sprite_box(sprite)};
        changed[i] = !(now == state.shapes[i]);
        state.shapes[i] = now;
    }
    const auto has_changed = [&](sprite_id sprite) {
        return sprite && std::size_t(sprite.index) < changed.size() && changed[sprite.index];
    };
    for (std::size_t slot = 0; slot < state.index.entries.size(); ++slot)
        if (instance* i = state.index.entries[slot].object; i && (has_changed(i->mask()) || has_changed(i->sprite())))
            shape_in_space(*i);
}
}

void space_cell::put(int place, const space_item& item)
{
    four_items& fours = const_cast<four_items&>(this->fours(place / 4));
    const int i = place % 4;
    fours.edges[i] = item.edges;
    fours.slot[i] = item.slot;
    fours.kind_order[i] = item.kind_order;
}

void space_cell::add(const space_item& item)
{
    if (count_ == room_) {
        // Room is counted in items, storage in fours, two of which are in the cell. Growing from 8
        // to 16 allocates 2 and copies none; from 16 to 32 it allocates 6 and copies 2.
        auto wider = std::make_unique<four_items[]>(room_ / 2 - fours_here);
        std::copy_n(more_.get(), room_ / 4 - fours_here, wider.get());
        more_ = std::move(wider);
        room_ *= 2;
    }
    put(count_++, item);
}

void space_cell::remove(std::int32_t slot)
{
    const int hole = place_of(slot), last = --count_;
    const four_items& from = fours(last / 4);
    // The last item fills the hole, which keeps the items without gaps but changes their order.
    put(hole, {from.edges[last % 4], from.slot[last % 4], from.kind_order[last % 4]});
    // Comes after the move, so that it also works when the hole is the last place. Queries test
    // whole fours, beyond the count too, and the kind order of -1 keeps this place out of them.
    put(last, {0, 0, -1});
}

int space_cell::place_of(std::int32_t slot) const
{
    // The loop has no end of its own, so the slot must be in the cell. Empty places hold slot 0 as
    // well, but the filled ones come before them.
    for (int four = 0;; ++four) {
        const four_numbers same = fours(four).slot == slot;  // four at once, as this runs for each step of all that moves
        if (!(same[0] | same[1] | same[2] | same[3]))
            continue;
        int i = 0;
        while (!same[i])
            ++i;
        return four * 4 + i;
    }
}

void space_grid::resize(int columns, int rows)
{
    columns_ = columns;
    rows_ = rows;
    cells_ = std::vector<space_cell>(std::size_t(columns) * rows);
}

space_index& space()
{
    if (state.sprites_seen != sprite_revision())
        follow_sprites();
    return state.index;
}

void resize_space(double width, double height)
{
    const auto cells = [](double size) {
        // A width of 1000 gives 7.8 and so 8 cells. The upper limit also keeps cell numbers within
        // the 16 bits of an entry.
        return static_cast<int>(std::clamp(std::ceil(size / space_grid::cell_size), 1.0, 4096.0));
    };
    state.index.barriers.resize(cells(width), cells(height));
    state.index.others.resize(cells(width), cells(height));
    state.index.widest_overhang = 0;
    for (std::size_t slot = 0; slot < state.index.entries.size(); ++slot)
        if (const space_entry& entry = state.index.entries[slot]; entry.object) {
            // The grids are new and empty here, so there are no cells to leave first.
            take_cells(static_cast<std::int32_t>(slot));
            state.index.widest_overhang = std::max(state.index.widest_overhang, entry.overhang);
        }
}

void renumber_space()
{
    for (std::size_t slot = 0; slot < state.index.entries.size(); ++slot)
        if (space_entry& entry = state.index.entries[slot]; entry.object) {
            entry.kind_order = links_of(entry.object->kind()).family.first;
            // The cells hold copies of the kind order, which queries read before they look at an
            // entry.
            refresh_cells(static_cast<std::int32_t>(slot));
        }
}

void enter_space(instance& i)
{
    space_index& index = state.index;
    if (index.free_entries.empty()) {
        // A new slot passes through the free list, so that both cases continue alike. Growing may
        // move the entries, so no reference to one may be kept across this call.
        index.free_entries.push_back(static_cast<std::int32_t>(index.entries.size()));
        index.entries.emplace_back();
        index.reaches.emplace_back();
    }
    const std::int32_t slot = index.free_entries.back();
    index.free_entries.pop_back();
    core_of(i).slot = slot;
    space_entry& entry = index.entries[slot];
    entry = {};
    entry.object = &i;
    entry.kind_order = links_of(i.kind()).family.first;
    entry.active = true;
    entry.barrier = facts_of(i.kind()).barrier;
    // The cells follow from the box, so measuring comes first.
    measure(slot, i);
    take_cells(slot);
}

void leave_space(instance& i)
{
    // With -1 in place, later calls of place_in_space and shape_in_space return at once.
    const std::int32_t slot = std::exchange(core_of(i).slot, -1);
    leave_cells(slot);
    // Cleared only after leaving the cells, which needs the range and the barrier flag. The null
    // object marks the slot as free for the loops over all entries.
    state.index.entries[slot] = {};
    state.index.free_entries.push_back(slot);
}

void place_in_space(instance& i)
{
    const std::int32_t slot = core_of(i).slot;
    if (slot < 0)
        return;
    const space_entry& entry = state.index.entries[slot];
    // A copy, since put_box overwrites the box that entry refers to.
    const rectangle before = entry.box;
    put_box(slot, i.position());
    if (stands_in_its_cells(entry)) {
        if (!fills_the_same_pixels(before, entry.box))
            refresh_cells(slot);
        return;
    }
    leave_cells(slot);
    take_cells(slot);
}

void shape_in_space(instance& i)
{
    const std::int32_t slot = core_of(i).slot;
    if (slot < 0)
        return;
    leave_cells(slot);
    measure(slot, i);
    take_cells(slot);
}

// Only the entry knows about sleep, so the cells stay as they are. The instance must be in the
// index, as its slot is used unchecked.
void space_sleeps(instance& i, bool asleep) { state.index.entries[core_of(i).slot].active = !asleep; }

rectangle instance::bounding_box() const
{
    // Asking through space() follows changed sprites first. Outside the index the box is just the
    // position.
    return core_.slot < 0 ? rectangle{x(), y(), x(), y()} : space().entries[core_.slot].box;
}

bool instance::has_mask() const { return core_.slot >= 0 && space().entries[core_.slot].has_mask; }
