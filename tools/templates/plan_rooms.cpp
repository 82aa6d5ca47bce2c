// Furnished rooms on a sheet: their floors and walls, the doors between them, and the furniture that has to give way.

#include "plan_sheet.h"
#include "world/families.h"
#include "worldgen/templates/indoor_tiles.h"

#include <algorithm>

using namespace worldgen;

namespace {

constexpr int wall_across = 1, wall_above = 3;  // cells; above a floor lie the front of the wall and its top

std::string named(cell place) { return std::to_string(place.column) + " " + std::to_string(place.row); }

}

// Checks the place, paints the floor and writes the walls' tile into the room's cells.
// `room_walls_` thereby tells both where rooms lie and which walls they have.
void plan_sheet::lay_room(cell_area area, std::string_view walls, std::string_view floor)
{
    const cell corner{area.left, area.top};
    if (!walls_by_name(walls))
        throw plan_mistake("no walls are called " + std::string(walls));
    if (!floors_.inside(area.left, area.top) || !floors_.inside(area.right, area.bottom))
        throw plan_mistake("the room at " + named(corner) + " lies outside the template");
    // Keeps one free column to the rooms beside and three rows to those above and below, as the
    // lower of two needs that height for its wall. Below a room in rows 10 to 14 the next can
    // begin at row 18.
    if (room_walls_.maximum(area.left - wall_across, area.top - wall_above, area.right + wall_across, area.bottom + wall_above))
        throw plan_mistake("the room at " + named(corner) + " leaves no space for the wall to its neighbour");
    paint_area(floor, area);
    fill(room_walls_, area, walls_by_name(walls));
}

// Expects the floor cell below a wall. Outside the rooms the template's own walls are the answer.
tile plan_sheet::walls_above(int column, int row) const
{
    const tile own = room_walls_.get(column, row);
    return own ? own : walls_;
}

void plan_sheet::furnish(std::string_view what, point place)
{
    const std::size_t first = room_.things.size();
    const std::vector<furniture> earlier = std::exchange(furniture_, {});  // pieces of furniture may touch each other
    // With the list emptied, `put` finds no furniture to clear, so a cup may stand on a table of
    // the same room.
    put(what, place);
    furniture_ = earlier;
    const kind_id kind = kind_by_name(what);
    const bool gives_way =
        !kind || is_a(kind, family::decor_parent) || is_a(kind, family::chest_general) || what.starts_with("spawner_chest");
    // 0.3 is taken off so that a small shift to the right claims no further column: 2 cells from
    // 4.2 end at 5.9 and hold columns 4 and 5.
    const int row = cell_of(place.y, 1);
    for (std::size_t thing = first; gives_way && thing < room_.things.size(); ++thing)
        furniture_.push_back({thing, {cell_of(place.x, 1), row, cell_of(place.x + width_of(what) - 0.3, 1), row}});
}

// The kind is set to none instead of erasing the thing, as `furniture_` refers to things by index.
// `finish_rooms` removes them later.
void plan_sheet::clear_furniture(cell place)
{
    for (const furniture& piece : furniture_)
        if (piece.foot.contains(place))
            room_.things[piece.thing].kind = {};
}

// Swaps the ending, "_left" for "_right", if a kind of that name exists; otherwise the name stays
// and the same thing is used on both sides.
std::string plan_sheet::mirror_image(std::string_view what)
{
    constexpr std::pair<std::string_view, std::string_view> ends[] = {
        {"_sx", "_dx"}, {"_dx", "_sx"}, {"_left", "_right"}, {"_right", "_left"}};
    for (const auto& [end, other] : ends)
        if (what.ends_with(end))
            if (std::string twin = std::string(what.substr(0, what.size() - end.size())) + std::string(other); kind_by_name(twin))
                return twin;
    return std::string(what);
}

// In cells, at least 1. Just decor whose picture starts at its position reaches to the right: 40
// px make 2.5 cells.
double plan_sheet::width_of(std::string_view what)
{
    const kind_id kind = kind_by_name(what);
    if (!kind || !is_a(kind, family::decor_parent))
        return 1;
    const sprite_facts& picture = sprite_info(facts_of(kind).sprite);
    return picture.origin.x == 0 ? std::max(1.0, double(picture.width) / tile_size) : 1;
}

void plan_sheet::put_windows(int row)
{
    constexpr int apart = 2;
    for (int column = 1; column < room_.columns; column += apart) {
        const bool is_bare =
            !room_.layer("indoor_wall_below").get(column, row) && !room_.layer("indoor_cartelli").get(column, row - 1);
        // Floor is needed below the window and on both sides of that, which keeps windows away
        // from corners.
        if (is_bare && floors_.minimum(column - 1, row + 1, column + 1, row + 1))
            put_on_wall("window", column, row);
    }
}

// Where the wall is thinnest, and there as near as can be to the place that the plan asks for. At the edge of the sheet the door
// is continued by the template that holds this one.
int plan_sheet::place_for(const door& one) const
{
    constexpr int too_thick = 7;
    const auto thickness = [&](int along) {
        int cells = 0;
        for (cell c = one.inside(along) + one.way; floors_.inside(c) && !floors_.get(c); c = c + one.way)
            ++cells;
        return cells;
    };
    // Compared from left to right: thickness, distance from the wish, then the first cell. The
    // start value is beaten by a wall of up to 6 cells; if it remains, no place will do.
    std::tuple best{too_thick, 0, 0};
    for (int first = 0; first + one.width <= one.length; ++first) {
        // Starts at the usual thickness, so that a thinner wall wins nothing over an ordinary one
        // near the wish.
        int thickest = one.way.row ? wall_above : wall_across;
        for (int along = first; along < first + one.width; ++along)
            thickest = std::max(thickest, thickness(along));
        best = std::min(best, {thickest, std::abs(first - one.wanted), first});
    }
    if (std::get<0>(best) == too_thick)
        throw plan_mistake("in " + room_.name + " the door at " + named(one.inside(one.wanted)) + " leads nowhere");
    return std::get<2>(best);
}

// Lays the room's floor through the wall until it meets other floor or the sheet's edge, takes
// down what hung there, and clears the furniture in the passage and before both its ends.
void plan_sheet::dig(cell inside, cell way)
{
    clear_furniture(inside);
    cell place = inside + way;
    for (; floors_.inside(place) && !floors_.get(place); place = place + way) {
        floors_.set(place, floors_.get(inside));
        for (const char* layer : {"indoor_wall_below", "indoor_cartelli"})
            room_.layer(layer).set(place, 0);
        clear_furniture(place);
    }
    clear_furniture(place);
}

void plan_sheet::finish_rooms()
{
    // Done at the end because a door may lead to a room that was laid after it. Doors go in the
    // order noted, and a later one meets the floor dug by an earlier one.
    for (const door& one : doors_) {
        const int first = place_for(one);
        for (int along = first; along < first + one.width; ++along)
            dig(one.inside(along), one.way);
    }
    // Only after the last door: erasing shifts the indexes that `clear_furniture` uses.
    std::erase_if(room_.things, [](const template_room::thing& one) { return !one.kind; });
    // A plan of rooms, or of nothing but floors, gets its walls by itself.
    if (is_interior()
        && (room_walls_.maximum(0, 0, room_.columns, room_.rows) || !wall_cells_.holds(0, 0, room_.columns, room_.rows, true)))
        each_cell(whole(floors_), [&](cell c) {
            // A cell becomes wall when floor lies up to one row above it, three below or one
            // column aside. Floor in row 10 gives walls in rows 7 to 9 and 11.
            if (floors_.maximum(c.column - wall_across, c.row - 1, c.column + wall_across, c.row + wall_above))
                wall_cells_.set(c, true);
        });
}
