/*
 * Paints large figures on some yards and tells which places there glow. draw_plant_yards picks the
 * yards, drops figures that would be cut or hidden, and adds springs and lids in the open to two
 * lists in room state. springs_in_yards and hot_lids_in read those lists, so they know nothing
 * that hasn't been drawn yet. Gutters need no drawing first: their places follow from the slabs'
 * pattern and are worked out at each call.
 */
#include "worldgen/ground/power_plant/plant_yards.h"

#include "core/lifetime.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/places/yard_places.h"
#include "worldgen/ground/power_plant/open_land.h"
#include "worldgen/ground/power_plant/shining_places.h"
#include "worldgen/raid_map.h"

#include <algorithm>

using namespace worldgen;

namespace {

constexpr int lid = 0, trefoil = 1, spring = 3;  // frames
room_state<shining_places> springs, hot_lids;

// Neither barrels nor sandbags stand in the water of a hot spring, and the land that covers the edge of a yard doesn't reach it.
bool has_room_for_a_spring(const map_generator& map, point at)
{
    constexpr double across = 90, down = 52;  // px to each side
    // The field of paving goes down to -4, so a value above 4 would leave no room anywhere.
    constexpr double broken_edge = 3;         // cells
    const auto lies_by_the_edge = [&](cell way) {
        return distance_from_paving(map, at + point{way.column * across, way.row * down}) > -broken_edge;
    };
    return !has_scenery(area_around(at, across, down)) && std::ranges::none_of(headings, lies_by_the_edge);
}

int figure_for(const map_generator& map, const yard_place& one, int kinds)
{
    // Drawn boxes in a row are three columns apart, so dividing by 3 moves on by one figure each
    // time: with four kinds or more, columns 4 and 7 of row 1 give 2 and 3. A spring without room
    // becomes a trefoil.
    const int figure = (one.box.column / 3 + one.box.row) % kinds;
    return figure == spring && !has_room_for_a_spring(map, one.middle.middle()) ? trefoil : figure;
}

// Where a road covers its middle, a figure doesn't shine.
bool lies_open(const map_generator& map, cell middle)
{
    bool is_open = true;
    each_cell(area_of(middle).grown(2),
        [&](cell c) { is_open = is_open && has_yard_floor(map, c, yard_floor::slabs) && !lies_on_a_way(map, c.middle()); });
    return is_open;
}

bool is_hall(const scenery_piece& piece)
{
    constexpr double wide = 150, tall = 80;
    return piece.area.width() > wide && piece.area.height() > tall;
}

// A figure that a way or a fence cuts in two, or a hall hides, is left out. A fence may stand at its edge.
bool can_be_seen(const map_generator& map, sprite_id figure, cell middle)
{
    constexpr double most_hidden = 0.3;
    constexpr int edge = 2;  // cells
    const sprite_facts& facts = sprite_info(figure);
    const point corner = middle.middle() - facts.origin;
    const rectangle area{corner.x, corner.y, corner.x + facts.width, corner.y + facts.height};
    // Ways count anywhere below the figure, fences only inside its outermost two cells.
    const cell_area covered = cells_under(area), inner = covered.grown(-edge);
    bool is_cut = false;
    each_cell(covered,
        [&](cell c) { is_cut = is_cut || lies_on_a_way(map, c.middle()) || (inner.contains(c) && map.grid_fence.get(c)); });
    double hidden = 0;
    each_scenery_in(area, [&](const scenery_piece& piece) {
        const double across = std::min(area.right, piece.area.right) - std::max(area.left, piece.area.left),
                     down = std::min(area.bottom, piece.area.bottom) - std::max(area.top, piece.area.top);
        hidden += is_hall(piece) ? across * down : 0;
    });
    // A figure of 300 by 200 px has to lose less than 18000 of its 60000 px to halls. Smaller
    // pieces don't count.
    return !is_cut && hidden < most_hidden * area.width() * area.height();
}

}

void draw_plant_yards(const map_generator& map)
{
    static const sprite_id former_use("s_floor_plant_yards");
    const cell_area view = cells_in_view(map);
    const int kinds = sprite_info(former_use).frames;
    each_yard_place_near(map, view, [&](const yard_place& one) {
        // One box in three can get a figure, shifted by a column from row to row: 0, 3, 6 in row 0
        // and 1, 4, 7 in row 1. No two of them share a side.
        if ((one.box.column + 2 * one.box.row) % 3 != 0 || !can_be_seen(map, former_use, one.middle))
            return;
        const int figure = figure_for(map, one, kinds);
        draw_in_the_middle(map, view, former_use, figure, one.middle);
        // The figure is drawn either way. Only its glow needs 5 by 5 open cells.
        if (!lies_open(map, one.middle))
            return;
        if (figure == spring)
            springs->add(one.middle.middle());
        else if (figure == lid)
            hot_lids->add(one.middle.middle());
    });
}

std::vector<point> springs_in_yards(const rectangle& area) { return springs->around(area); }

std::vector<point> hot_lids_in(const rectangle& area) { return hot_lids->around(area); }

// The gutters are part of the slabs' pattern.
std::vector<point> shining_gutters_in(const rectangle& area)
{
    constexpr int pattern = 512, level = 190, upright = 464, apart = 64;  // pixels
    constexpr double tall = 40;
    const map_generator& map = *raid_map();
    std::vector<point> found;
    const auto add = [&](point at) {
        bool is_hidden =
            !has_yard_floor(map, cell_at(at), yard_floor::slabs) || lies_on_a_way(map, at) || is_near_a_fence(map, at);
        each_scenery_in({at.x, at.y, at.x + 1, at.y + 1},
            [&](const scenery_piece& piece) { is_hidden = is_hidden || piece.area.height() > tall; });
        if (!is_hidden)
            found.push_back(at);
    };
    const cell_area seen = cells_under(area, apart);
    each_cell(seen, [&](cell box) {
        const point corner{double(box.column * apart), double(box.row * apart)};
        // A box of 64 px gets a point if the gutter's line runs through it: 190 lies 62 px into
        // the box that starts at 128, and the next line is at 702. The pattern has to stay a
        // multiple of the box, or lines would be missed.
        if (cell_of(corner.y, pattern) * pattern + level / apart * apart == int(corner.y))
            add({corner.x, corner.y + level % apart});
        // Likewise 464 lies 16 px into the box that starts at 448.
        if (cell_of(corner.x, pattern) * pattern + upright / apart * apart == int(corner.x))
            add({corner.x + upright % apart, corner.y});
    });
    return found;
}
