// Jump point search: from a cell the search runs straight on to the next place where a shortest way may bend, and only those
// places enter the queue.

#include "engine/space/collision.h"
#include "engine/space/paths.h"
#include "engine/world/rooms.h"
#include "engine/world/world_parts.h"

#include <algorithm>
#include <bit>
#include <cstdlib>

namespace {
// The cost of a diagonal step, where a straight one costs 1.
constexpr float diagonal = 1.41421356f;
// In pixels. `write_way` puts extra points into legs that are longer.
constexpr double longest_leg = 384;

// The only owner of the room's grid. Creating a new one or removing it leaves earlier pointers and
// references dangling.
std::unique_ptr<path_grid> room_grid;

// Rounds up, so that a partly covered last cell counts: with cells of 16, 100 pixels need 7. Even
// an empty room gets one cell.
int cells(double size) { return std::max(1, static_cast<int>(std::ceil(size / path_grid::cell_size))); }

int sign(int v) { return (v > 0) - (v < 0); }

// The length of the shortest way in cells if nothing blocked it. For 5 columns and 2 rows it is 5
// + 0.414 * 2 = 5.83, two diagonal and three straight steps. It never exceeds the real way, which
// the search relies on, and it is exact for a single straight or diagonal run.
float way_at_least(int columns, int rows)
{
    columns = std::abs(columns);
    rows = std::abs(rows);
    return static_cast<float>(std::max(columns, rows)) + (diagonal - 1) * static_cast<float>(std::min(columns, rows));
}
}

path_grid* room_path_grid() { return room_grid.get(); }
void remove_room_path_grid() { room_grid.reset(); }
void forget_room_path_grid() { room_grid.reset(); }
path_grid& create_room_path_grid()
{
    room_grid = std::make_unique<path_grid>(room_width(), room_height());
    return *room_grid;
}

// Keeps one bit per cell, set when free, with a rim of walls: one bit before and after each line
// and one whole line on either side. The words start as zero, which means wall, and only the real
// cells are set free. `run` needs the rim to come to an end and to read its side lines without a
// bounds check.
path_grid::free_lines::free_lines(int length, int lines)
    : stride_((length + 2 + 63) / 64), words_(std::size_t(lines + 2) * stride_)
{
    for (int line = 0; line < lines; ++line)
        for (int along = 0; along < length; ++along)
            set(along, line, true);
}

void path_grid::free_lines::set(int along, int line, bool free)
{
    // The rim takes bit 0, so cell 0 is bit 1.
    const std::uint64_t bit = std::uint64_t(1) << ((along + 1) & 63);
    std::uint64_t& word = words_[place(along, line)];
    word = free ? word | bit : word & ~bit;
}

// Runs from `along` in the direction of `step`, which is 1 or -1, and returns the goal if it is
// reached, else the first cell where a way may bend, else -1 for a wall. A negative `goal` means
// that it is not on this line. Whole words are tested at once, so long free stretches cost little.
int path_grid::free_lines::run(int along, int line, int step, int goal) const
{
    const std::uint64_t* middle = words_.data() + std::size_t(line + 1) * stride_;
    const std::uint64_t* above = middle - stride_;
    const std::uint64_t* below = middle + stride_;
    const int start = along + 1 + step;  // in bits, which are one ahead of the cells
    int word = start / 64;
    // Hides the cells behind and the starting cell itself, but only in the first word. From cell 4
    // going up, `start` is bit 6 and the bits from 6 on remain.
    std::uint64_t ahead = step > 0 ? ~std::uint64_t(0) << (start & 63) : ~std::uint64_t(0) >> (63 - (start & 63));
    for (;; word += step, ahead = ~std::uint64_t(0)) {
        // A side cell that is free while the one before it was a wall: here a way may bend around the corner.
        const auto corner = [&](const std::uint64_t* side) {
            // Moves each side cell onto the place of its follower, borrowing the bit at the seam
            // from the neighbouring word. Going up, with side cell 5 a wall and 6 free, the run
            // stops at 6. It cannot stop at 5 and slip past diagonally, because `jump` allows no
            // step across a wall's corner.
            const std::uint64_t before = step > 0 ? side[word] << 1 | (word > 0 ? side[word - 1] >> 63 : 0)
                                                  : side[word] >> 1 | (word + 1 < stride_ ? side[word + 1] << 63 : 0);
            return side[word] & ~before;
        };
        const std::uint64_t stops = (~middle[word] | corner(above) | corner(below)) & ahead;
        if (!stops)
            continue;  // the rim stops every run
        // The nearest stop is the lowest bit when going up and the highest when going down.
        const int bit = step > 0 ? std::countr_zero(stops) : 63 - std::countl_zero(stops);
        const int stop = word * 64 + bit - 1;
        const bool wall = !(middle[word] >> bit & 1);
        // A goal that was passed in an earlier word is still caught here, since it is compared
        // with the final stop. A wall must lie beyond the goal: with a wall at 9, goal 8 is
        // reached, but goal 9 is not.
        if (goal >= 0 && (goal - along) * step > 0 && (stop - goal) * step >= (wall ? 1 : 0))
            return goal;
        return wall ? -1 : stop;
    }
}

// The cells are held twice, by row and with the axes swapped, so that vertical runs also read
// neighbouring bits of a word.
path_grid::path_grid(double room_width, double room_height)
    : columns_(cells(room_width)), rows_(cells(room_height)), by_row_(columns_, rows_), by_column_(rows_, columns_),
      nodes_(std::size_t(columns_) * rows_)
{
}

bool path_grid::is_free(int column, int row) const
{
    // Cells outside the grid count as blocked.
    return column >= 0 && row >= 0 && column < columns_ && row < rows_ && by_row_.get(column, row);
}

void path_grid::set(int column, int row, bool free)
{
    // Both copies must agree, so change cells only through here.
    by_row_.set(column, row, free);
    by_column_.set(row, column, free);
}

void path_grid::block_cell(int column, int row)
{
    if (!is_free(column, row))
        return;
    set(column, row, false);
    // The region labels are left as they are, which may now be too generous. A failed search
    // corrects them.
    may_be_split_ = true;
}

void path_grid::free_cell(int column, int row)
{
    if (column < 0 || row < 0 || column >= columns_ || row >= rows_ || is_free(column, row))
        return;
    set(column, row, true);
    // Without labels there is nothing to keep up: `may_connect` will make them when first asked.
    if (!labelled_)
        return;
    const std::int32_t self = index({column, row});
    // The cell starts as a region of its own and is then joined to its free neighbours, so opening
    // a door connects both sides at once.
    regions_[self] = static_cast<std::int32_t>(joined_.size());
    joined_.push_back(regions_[self]);
    for (const cell side : {cell{column - 1, row}, {column + 1, row}, {column, row - 1}, {column, row + 1}})
        if (is_free(side.column, side.row))
            join_regions(regions_[self], regions_[index(side)]);
}

grid<std::int8_t> path_grid::motion_grid() const
{
    grid<std::int8_t> copy(columns_, rows_, 0, -1);
    for (int row = 0; row < rows_; ++row)
        for (int column = 0; column < columns_; ++column)
            copy.set(column, row, is_free(column, row) ? 0 : -1);
    return copy;
}

void path_grid::block_kind(const kind_filter& kinds)
{
    const auto block = [&](const instance& i) {
        const rectangle box = i.bounding_box();
        // A box that ends on a cell border does not reach the next cell: with cells of 16, a box
        // from 16 to 32 stops before 2 * 16 = 32.
        for (int row = cell_of(box.top, cell_size); row * cell_size < box.bottom; ++row)
            for (int column = cell_of(box.left, cell_size); column * cell_size < box.right; ++column) {
                const double left = column * cell_size, top = row * cell_size;
                const rectangle corners{left, top, left + cell_size - 1, top + cell_size - 1};
                // The bounding box only picks the candidates; the masks decide. The question goes
                // to all the kinds, so a cell that is blocked already is not asked about again.
                if (is_free(column, row) && in_rectangle(corners, kinds, {.seen = who::asleep_too}))
                    block_cell(column, row);
            }
    };
    for (const kind_id kind : kinds.all() ? std::span(&everybody, 1) : kinds.kinds())
        for (const instance& i : each(kind, who::asleep_too))
            block(i);
}

// A diagonal step needs both cells beside it to be free, so cells that are connected at all are connected by straight steps.
void path_grid::label_regions()
{
    regions_.resize(nodes_.size());
    joined_.clear();
    for (int row = 0; row < rows_; ++row)
        for (int column = 0; column < columns_; ++column) {
            // Blocked cells keep whatever label they had. Ask for a region only after `is_free`.
            if (!is_free(column, row))
                continue;
            const std::int32_t self = index({column, row});
            const bool left = is_free(column - 1, row), above = is_free(column, row - 1);
            if (left || above) {
                regions_[self] = regions_[left ? self - 1 : self - columns_];
                // Two arms that were numbered apart meet here. In a U shape the left arm is 0 and
                // the right arm 1, and the cell that closes the bottom makes them one region.
                if (left && above && regions_[self] != regions_[self - columns_])
                    join_regions(regions_[self], regions_[self - columns_]);
            } else {
                regions_[self] = static_cast<std::int32_t>(joined_.size());
                joined_.push_back(regions_[self]);
            }
        }
    labelled_ = true;
    may_be_split_ = false;
}

std::int32_t path_grid::region_of(std::int32_t cell)
{
    std::int32_t region = regions_[cell];
    while (joined_[region] != region)
        region = joined_[region] = joined_[joined_[region]];
    return region;
}

void path_grid::join_regions(std::int32_t a, std::int32_t b)
{
    while (joined_[a] != a)
        a = joined_[a];
    while (joined_[b] != b)
        b = joined_[b];
    // The higher root always points to the lower, so no circle can arise. Joining a region with
    // itself changes nothing.
    joined_[std::max(a, b)] = std::min(a, b);
}

// Returns the next cell worth queueing in the direction (x, y), or an empty cell. At least one of
// the two must not be 0, or `run` would never advance.
path_grid::cell path_grid::jump(cell from, int x, int y, cell goal) const
{
    if (y == 0) {
        const int column = by_row_.run(from.column, from.row, x, goal.row == from.row ? goal.column : -1);
        return column < 0 ? cell{} : cell{column, from.row};
    }
    if (x == 0) {
        const int row = by_column_.run(from.row, from.column, y, goal.column == from.column ? goal.row : -1);
        return row < 0 ? cell{} : cell{from.column, row};
    }
    // A diagonal step needs both cells beside it free, so ways do not cut corners.
    while (is_free(from.column + x, from.row) && is_free(from.column, from.row + y) && is_free(from.column + x, from.row + y)) {
        from = {from.column + x, from.row + y};
        // A diagonal run stops where a straight run from it would find something, so that the
        // search can branch off there.
        if (from == goal || jump(from, x, 0, goal) || jump(from, 0, y, goal))
            return from;
    }
    return {};
}

void path_grid::offer(cell next, cell from, cell goal)
{
    if (!next)
        return;
    const float cost = nodes_[index(from)].cost + way_at_least(next.column - from.column, next.row - from.row);
    node& known = nodes_[index(next)];
    // Costs stamped by an earlier search count as unknown, which saves clearing all nodes each
    // time.
    if (known.search == search_ && known.cost <= cost)
        return;
    known = {cost, search_, from};
    // A cell that was queued before is queued again at its lower cost. The old entry stays and is
    // skipped by `find_way`.
    open_.push_back({cost + way_at_least(goal.column - next.column, goal.row - next.row), next});
    std::push_heap(open_.begin(), open_.end());
}

bool path_grid::find_way(cell from, cell to)
{
    ++search_;
    open_.clear();
    // The start has no predecessor. This marks it for the choice of directions and ends the trail
    // in `search`.
    nodes_[index(from)] = {0, search_, {}};
    open_.push_back({way_at_least(to.column - from.column, to.row - from.row), from});
    while (!open_.empty()) {
        std::pop_heap(open_.begin(), open_.end());
        const auto [estimate, here] = open_.back();
        open_.pop_back();
        // Tested when the goal leaves the queue, not when it enters, because a cheaper way to it
        // may still be waiting.
        if (here == to)
            return true;
        const node reached = nodes_[index(here)];
        // The margin absorbs rounding of the float sums, which could otherwise discard a valid
        // entry.
        if (estimate > reached.cost + way_at_least(to.column - here.column, to.row - here.row) + 1e-3f)
            continue;  // a shorter way here was found meanwhile

        // Only directions in which a shortest way may go on: from the start all, else onwards and around corners.
        const int x = reached.from ? sign(here.column - reached.from.column) : 0;
        const int y = reached.from ? sign(here.row - reached.from.row) : 0;
        for (int next_y = -1; next_y <= 1; ++next_y)
            for (int next_x = -1; next_x <= 1; ++next_x) {
                // After a step to the right, the three directions to the left drop out and five
                // remain. After a diagonal step only three remain: straight on and its two
                // straight parts.
                const bool back = next_x * x < 0 || next_y * y < 0;
                if ((next_x != 0 || next_y != 0) && !back)
                    offer(jump(here, next_x, next_y, to), here, to);
            }
    }
    return false;
}

// False is certain, but true is not: cells blocked since the last labelling may have cut a region
// in two.
bool path_grid::may_connect(point from, point to)
{
    if (!is_free_at(from) || !is_free_at(to))
        return false;
    if (!labelled_)
        label_regions();
    return region_of(index(cell_at(from))) == region_of(index(cell_at(to)));
}

bool path_grid::search(point from, point to, path& way)
{
    way.clear();
    if (!may_connect(from, to))
        return false;
    const cell start = cell_at(from), goal = cell_at(to);
    if (!find_way(start, goal)) {
        // A failed search has looked through all it could reach. Labelling once now spares the
        // next ones that cost.
        if (may_be_split_)
            label_regions();  // so that `may_connect` knows it from now on
        return false;
    }
    trail_.clear();
    // Follows the predecessors back, so the trail begins with the goal and ends with the start.
    for (cell at = goal; at; at = nodes_[index(at)].from)
        trail_.push_back(at);
    write_way(from, to, way);
    return true;
}

// Keeps only the cells where the direction changes. The ends are the exact points asked for, not
// the middles of their cells.
void path_grid::write_way(point from, point to, path& way)
{
    const auto direction_between = [&](std::size_t a, std::size_t b) {
        const cell first = trail_[a], second = trail_[b];
        return std::pair(sign(second.column - first.column), sign(second.row - first.row));
    };
    const auto go_to = [&](point next) {
        const point last = way.at(way.count() - 1);
        const double length = distance(last, next);
        // A leg of 1000 pixels gets points at 384 and 768 before its end. One of exactly 384 gets
        // none.
        for (double done = longest_leg; done < length; done += longest_leg)
            way.add(last + (next - last) * (done / length));
        way.add(next);
    };
    way.add(from);
    // Visits the inner cells from start to goal: with four cells in the trail, i is 2, then 1.
    // With one or two cells the body does not run, and the way is a straight leg.
    for (std::size_t i = trail_.size() - 1; i-- > 1;)
        if (direction_between(i + 1, i) != direction_between(i, i - 1)) {
            const cell turn = trail_[i];
            go_to({(turn.column + 0.5) * cell_size, (turn.row + 0.5) * cell_size});
        }
    go_to(to);
}
