/*
 * Draws a disused siding across a yard, and willowherb both on it and on the tracks of the map.
 * The siding is put together from six pieces side by side, then flowers are set along its middle
 * row. How thick they stand comes from a smooth meander over the land, and their looks from the
 * cell.
 */
#include "worldgen/ground/town/yard_sidings.h"

#include "engine/graphics/draw.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/places/yard_places.h"
#include "worldgen/map_generator.h"
#include "worldgen/templates/indoor_tiles.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;
using namespace flower_field;

namespace {

// From left to right: frame 4 is the left end and frame 5 the right one. Six pieces of 4 cells
// make 24, so `half` is 12.
constexpr std::array pieces{4, 1, 2, 3, 0, 5};                                 // frames; the last two are the ends
constexpr int length = 4, height = 4, half = int(pieces.size()) / 2 * length;  // cells

bool is_track(const map_generator& map, cell c)
{
    static const tile track = detail_by_name("track");
    // The mask leaves only the tile's index, so other bits stored in the cell do not hide a track.
    return (map.layer_floor_detail->get(c) & tile_index_mask) == track;
}

void draw_willowherb(cell c, double thickness, random_source& looks)
{
    static const sprite_id flowers("s_floor_flower_field");
    // A thickness of 1 or more gives the largest size, and one below zero the smallest.
    const int size = std::clamp(int(sizes * thickness), 0, sizes - 1);
    const double flip = either_way(looks), down = looks.real(-16, 12);
    draw_sprite(flowers, frame_of(willowherb, size), {c.middle().x, c.corner().y + down}, flip, 1);
}

}

void draw_siding(const map_generator& map, const cell_area& view, cell middle)
{
    constexpr int apart = 2, from_a_track = 4;
    static const sprite_id siding("s_floor_yard_siding");
    bool has_a_track = false;
    each_cell({middle.column - half, middle.row - from_a_track, middle.column + half, middle.row + from_a_track},
        [&](cell c) { has_a_track = has_a_track || is_track(map, c); });
    // A single track cell within four rows, anywhere along the width, is enough to leave out the
    // whole siding.
    if (has_a_track)
        return;
    for (int number = 0; number < int(pieces.size()); ++number)
        draw_on_yard(
            map, view, siding, pieces[std::size_t(number)], {middle.column - half + number * length, middle.row - height / 2});
    // Every second column from -9 to 9, which keeps the outer ends free. Without the meander,
    // thickness is 0.25 at column 9, too little for a flower, and about 0.92 at column 1.
    for (int column = 3 - half; column < half - 2; column += apart) {
        const cell c{middle.column + column, middle.row};
        const double to_the_end = 1 - std::abs(double(column)) / half, thickness = to_the_end + meander(c.middle() * 0.8);
        random_source looks = looks_of(c);
        if (has_yard_floor(map, c, yard_floor::slabs) && thickness > 0.35)  // one sees the rails between the flowers
            draw_willowherb(c, thickness - 0.2, looks);
    }
}

void draw_flowers_on_tracks(const map_generator& map, const cell_area& view)
{
    constexpr int overhang = 2;
    // Flowers hang over their cells, so those rooted just outside the view are drawn as well.
    each_cell(view.grown(overhang), [&](cell c) {
        const double thickness = meander(c.middle() * 0.35);
        random_source looks = looks_of(c);
        if (c.column % 2 == 0 && thickness > 0 && is_track(map, c) && looks.chance(85))
            draw_willowherb(c, 1.6 * thickness, looks);
    });
}
