#pragma once
// How queries go through the index of space: which instances they test, and which cells they look into.

#include "engine/space/collision.h"
#include "engine/space/space.h"

#include <algorithm>
#include <limits>

// A prepared query: the kinds that may answer, and which of the two grids can hold them.
class asked {
public:
    asked(const kind_filter& kinds, const asking& how)
        : except_(how.except), boxes_(how.compare == shapes::boxes), sleepers_(how.seen == who::asleep_too)
    {
        if (kinds.all()) {
            families_[count_++] = {0, std::numeric_limits<std::int32_t>::max()};
            note(members_of(everybody));
        }
        for (const kind_id kind : kinds.kinds()) {
            families_[count_++] = links_of(kind).family;
            note(members_of(kind));
        }
    }

    bool barriers() const { return barriers_; }
    bool others() const { return others_; }
    bool exact(const space_entry& entry) const { return boxes_ || entry.exact; }
    four_numbers names(four_numbers kind_order) const
    {
        four_numbers found{};
        for (int i = 0; i < count_; ++i)
            found |= (kind_order >= families_[i].first) & (kind_order <= families_[i].last);
        return found;
    }
    bool takes(const space_entry& entry) const
    {
        return entry.has_mask && (entry.active || entry.barrier || sleepers_) && entry.object != except_;
    }

private:
    void note(const kind_members& family)
    {
        barriers_ |= family.barriers > 0;
        others_ |= family.others > 0;
    }

    std::array<kind_span, kind_filter::limit> families_;
    int count_ = 0;
    const instance* except_;
    bool boxes_, sleepers_, barriers_ = false, others_ = false;
};

// Visits the instances of a cell that fit the query and whose box is `near`, until a visit returns true.
// `near` tests four boxes at once. In the outermost cells every box counts as near.
template <typename Near, typename Visit>
bool visit_cell(
    const space_index& index, const space_grid& grid, int column, int row, const asked& question, Near near, Visit visit)
{
    const space_cell& cell = grid.at(column, row);
    const std::int32_t rim = -grid.on_rim(column, row);
    for (int fours = 0; fours * 4 < cell.count(); ++fours) {
        const four_items& items = cell.fours(fours);
        const four_numbers found = (near(items) | rim) & question.names(items.kind_order);
        for (int i = 0; i < 4; ++i)
            if (found[i] && question.takes(index.entries[items.slot[i]]) && visit(index.entries[items.slot[i]]))
                return true;
    }
    return false;
}

// Visits every instance whose cells the area touches, each once.
template <typename Visit>
bool visit_area(const space_index& index, const space_grid& grid, const rectangle& area, const asked& question, Visit visit)
{
    const int left = grid.column(area.left), right = grid.column(area.right);
    const int top = grid.row(area.top), bottom = grid.row(area.bottom);
    const auto inside = [](double v, int cell) {
        return static_cast<std::int32_t>(std::clamp(v - cell * space_grid::cell_size, -1.0, 255.0));
    };
    for (int row = top; row <= bottom; ++row)
        for (int column = left; column <= right; ++column) {
            const std::int32_t area_left = inside(area.left, column), area_top = inside(area.top, row);
            const std::int32_t area_right = inside(area.right, column), area_bottom = inside(area.bottom, row);
            const auto near = [&](const four_items& items) {
                return (items.edge_number(0) <= area_right) & (items.edge_number(1) <= area_bottom)
                    & (items.edge_number(2) >= area_left) & (items.edge_number(3) >= area_top);
            };
            const auto first_meeting = [&](const space_entry& entry) {
                return column == std::max<int>(entry.left, left) && row == std::max<int>(entry.top, top) && visit(entry);
            };
            if (visit_cell(index, grid, column, row, question, near, first_meeting))
                return true;
        }
    return false;
}

template <typename Visit> bool each_in_area(const rectangle& area, const asked& question, Visit visit)
{
    const space_index& index = space();
    return (question.barriers() && visit_area(index, index.barriers, area, question, visit))
        || (question.others() && visit_area(index, index.others, area, question, visit));
}

// Tests of four boxes at once which ones a segment may cross.
class rough_segment {
public:
    explicit rough_segment(const segment& line)
        : from_(line.from), x_inverse_(finite(line.x_inverse)), y_inverse_(finite(line.y_inverse))
    {
    }

    void enter_cell(int column, int row)
    {
        x_ = float(from_.x - column * space_grid::cell_size);
        y_ = float(from_.y - row * space_grid::cell_size);
    }
    four_numbers may_cross(const four_items& boxes) const
    {
        constexpr float dust = 0.01f;
        const four_floats left = (boxes.edge(0) - (x_ + dust)) * x_inverse_;
        const four_floats right = (boxes.edge(2) - (x_ - dust)) * x_inverse_;
        const four_floats top = (boxes.edge(1) - (y_ + dust)) * y_inverse_;
        const four_floats bottom = (boxes.edge(3) - (y_ - dust)) * y_inverse_;
        const four_floats enters = larger(smaller(left, right), smaller(top, bottom));
        const four_floats leaves = smaller(larger(left, right), larger(top, bottom));
        return (enters <= leaves) & (enters <= 1) & (leaves >= 0);
    }

private:
    static float finite(double inverse) { return float(std::clamp(inverse, -1e30, 1e30)); }
    static four_floats smaller(four_floats a, four_floats b) { return a < b ? a : b; }
    static four_floats larger(four_floats a, four_floats b) { return a > b ? a : b; }

    point from_;
    float x_inverse_, y_inverse_, x_ = 0, y_ = 0;
};

// The cells that a segment passes, in their order. Some may lie outside the room; the outermost cells take their place.
class passed_cells {
public:
    explicit passed_cells(const segment& line)
        : x_(line.from.x, line.way.x, line.x_inverse), y_(line.from.y, line.way.y, line.y_inverse)
    {
    }

    int steps() const { return x_.steps + y_.steps; }
    int column() const { return x_.cell; }
    int row() const { return y_.cell; }
    void step()
    {
        const bool along_x = x_.next < y_.next;
        x_.step(along_x);
        y_.step(!along_x);
    }

private:
    struct axis {
        static constexpr double size = space_grid::cell_size, never = std::numeric_limits<double>::infinity();
        static constexpr double far = 1e6;  // no instance stands farther out
        int cell, direction, steps;
        double next, share;  // of the way: to the next cell, from one to another

        axis(double from, double way, double inverse)
        {
            const auto near = [](double v) { return v > -far ? v < far ? v : far : -far; };  // this also limits NaN
            cell = cell_of(near(from), size);
            direction = way < 0 ? -1 : 1;
            steps = std::abs(cell_of(near(from + way), size) - cell);
            share = way != 0 ? std::abs(inverse) * size : 0;
            next = way != 0 ? ((cell + (way > 0)) * size - from) * inverse : never;
        }
        void step(int yes)  // 0 or 1; no branch, since it could not be predicted
        {
            cell += yes * direction;
            next += yes * share;
        }
    };
    axis x_, y_;
};

// Visits the instances along a segment. One that lies in several cells may be visited several times.
template <typename Visit>
bool visit_segment(const space_index& index, const space_grid& grid, const segment& line, const asked& question, Visit visit)
{
    rough_segment rough(line);
    passed_cells passed(line);
    for (int steps = passed.steps(); steps >= 0; --steps, passed.step()) {
        const int column = std::clamp(passed.column(), 0, grid.columns() - 1);
        const int row = std::clamp(passed.row(), 0, grid.rows() - 1);
        rough.enter_cell(column, row);
        const auto near = [&](const four_items& items) { return rough.may_cross(items); };
        const auto crossed = [&](const space_entry& entry) {
            const segment::part part = line.inside(entry.box);
            return part && visit(entry, part.first);
        };
        if (visit_cell(index, grid, column, row, question, near, crossed))
            return true;
    }
    return false;
}

template <typename Visit> bool each_on_segment(const segment& line, const asked& question, Visit visit)
{
    const space_index& index = space();
    return (question.barriers() && visit_segment(index, index.barriers, line, question, visit))
        || (question.others() && visit_segment(index, index.others, line, question, visit));
}
