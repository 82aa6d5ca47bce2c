/*
 * Gathers the pictures along the edges of car parks for the whole map at the first draw, then
 * draws those near the view. Beds come first, and on the mall's map kerb and grass follow in that
 * order, so that grass lies over the kerb. `kept` holds the whole list and `kept_in_view` the part
 * picked from it for a view. Variants are seeded from cells, and the waves of grass come from
 * meander.
 */
#include "worldgen/ground/places/car_park_edges.h"

#include "core/find.h"
#include "core/lifetime.h"
#include "engine/space/collision.h"
#include "engine/world/tiles.h"
#include "world/families.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/car_park_grass.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

bool is_park(const map_generator& map, cell c)
{
    return map.grid_tile.inside(c) && map.layer_tileset_parking->at(c.middle()) != 0;
}

// Bays with islands, which repeat with the frames of `ts_parking` (car_parks.cpp).
constexpr int repeats = 5;
// lay_beds takes the index of a bed as its frame in s_floor_park_bed, so the order here must match
// the picture's.
constexpr std::array beds{cell{3, 0}, cell{0, 1}, cell{4, 3}};

// The index picks a block of eight frames in s_floor_park_kerb, so the order matters: above,
// below, left, right.
constexpr cell sides[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};

bool ends_at(const map_generator& map, cell c) { return !is_park(map, c) && !is_rock(map, c); }

// What a stretch of some cells looks like: stones with a drain now and then, lowered ones, or none any more.
int state_of_kerb(cell c, int side)
{
    // The numbers are frames within a side's block of eight. The gap before crumbling leaves 0 to
    // 2 for three variants of whole stones.
    enum state { whole, crumbling = 3, with_drain, lowered, ending, gone };
    constexpr int length = 5;
    const bool is_level = sides[side].row != 0;
    const int along = is_level ? c.column : c.row, across = is_level ? c.row : c.column, place = along % length;
    // All five cells of a stretch draw the same fate, as with columns 10 to 14, while `own`
    // differs from cell to cell. Multiplying by 4 keeps the sides of neighbouring rows from
    // sharing a seed.
    random_source stretch = looks_of({along / length, across * 4 + side}), own = looks_of(c);
    const int fate = int(stretch.whole(0, 99));
    // Of 100 fates 22 leave no kerb but an end piece in the last cell, 14 lower it and 24 put a
    // drain in the middle cell. Other cells get plain stones.
    if (fate < 22)
        return place == length - 1 ? ending : gone;
    if (fate < 36)
        return lowered;
    if (fate < 60 && place == 2)
        return with_drain;
    return own.chance(20) ? crumbling : whole + int(own.whole(0, 2));
}

// The kerb joins around corners.
void lay_kerb(const map_generator& map, std::vector<laid_part>& parts)
{
    static const sprite_id kerb("s_floor_park_kerb");
    constexpr int states = 8, end = 4;
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (!is_park(map, c))
            return;
        for (int side = 0; side < 4; ++side) {
            const cell way = sides[side];
            if (!ends_at(map, c + way))
                continue;
            const point edge = c.middle() + way.as_point() * (tile_size / 2.0);
            parts.push_back(whole_picture(kerb, side * states + state_of_kerb(c, side), edge));
            for (const int aside : {-1, 1})  // the corner between two sides
                if (way.row && ends_at(map, c + cell{aside, 0}) && ends_at(map, c + cell{aside, way.row})) {
                    // A strip of 4 from the near end of a neighbouring picture closes the corner:
                    // its last 4 on the left, its first 4 on the right. Only upper and lower sides
                    // do this, so each corner is filled once.
                    const double from = aside < 0 ? tile_size - end : 0;
                    laid_part corner = whole_picture(kerb, side * states, edge + point{double(aside * tile_size), 0});
                    corner.left = from;
                    corner.width = end;
                    corner.at.x += from;
                    parts.push_back(corner);
                }
        }
    });
}

// Islands of flowers lie in some bays, unless something has been parked there.
void lay_beds(const map_generator& map, std::vector<laid_part>& parts)
{
    static const sprite_id island("s_floor_park_bed");
    constexpr tile level_lane = 1;
    constexpr point from_corner{3, 28};
    constexpr double kerb = 12;  // and the flowers that hang over it
    each_cell(whole(map.grid_parking), [&](cell way) {
        // The pattern repeats every five ways, so way 8, 5 is place 3, 0 and gets the first
        // island.
        const auto bed = std::ranges::find(beds, cell{way.column % repeats, way.row % repeats});
        if (bed == beds.end() || (map.layer_tileset_parking->get(way) & tile_index_mask) != level_lane)
            return;
        const point at = way.as_point() * way_size + from_corner;
        const sprite_facts& picture = sprite_info(island);
        const rectangle inside{at.x + kerb, at.y + kerb, at.x + picture.width - kerb, at.y + picture.height - kerb};
        if (!in_rectangle(inside, family::solid, {.seen = who::asleep_too}))
            parts.push_back(whole_picture(island, double(bed - beds.begin()), at));
    });
}

// It is thickest where a wave reaches farthest, and daisies stand there. Between two pavings there are only herbs, since a strip
// of dense grass would look like a hedge that gives cover.
void lay_grass(const map_generator& map, std::vector<laid_part>& parts)
{
    constexpr double slow = 0.62, thin_from = 0.1, dense_from = 0.3, full_from = 0.5, farthest = 20;
    constexpr int daisies = flower_field::frame_of(flower_field::daisies);
    static const sprite_id carpet("s_floor_carpet"), herbs("s_floor_herbs"), blossoms("s_floor_flower_field");
    std::vector<point> thin, dense, in_flower;
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (!is_park(map, c))
            return;
        for (const cell way : headings)
            if (const cell beside = c + way; !is_park(map, beside) && map.is_walkable(beside)) {
                const point in = way.as_point() * -1, edge = c.middle() - in * (tile_size / 2.0);
                const double wave = meander(edge * slow);
                if (wave > thin_from)
                    thin.push_back(edge + in * (farthest * wave + 3));
                if (!is_natural_soil(map, beside))
                    continue;
                // At a wave of 0.8 the depth ends below 11, so clumps lie at 0 and 9; at 0.5 only
                // one lies, on the edge itself.
                for (double deep = 0; wave > dense_from && deep < farthest * (wave - dense_from) + 1; deep += 9)
                    dense.push_back(edge + in * deep);
                if (wave > full_from && (c.column + c.row) % 2 == 0)
                    in_flower.push_back(edge + in * (farthest * (wave - dense_from)));
            }
    });
    const auto lay = [&](const std::vector<point>& places, sprite_id picture, int first, int count, point shift, colour tint) {
        for (const point& at : places) {
            random_source looks = looks_of(cell_at(at));
            parts.push_back(whole_picture(picture, double(first + looks.whole(0, count - 1)), at + shift, tint));
        }
    };
    // Each layer goes over all places before the next begins, so no clump's lower layer covers its
    // neighbour's upper one.
    for (const auto& [shift, tint, is_edge] : car_park_grass::layers)
        lay(dense, carpet, car_park_grass::first_frame, carpet_pictures::variants, shift, tint);
    lay(thin, herbs, 0, car_park_grass::living_herbs, {0, 2}, white);
    lay(in_flower, blossoms, daisies, 2, {0, -2}, car_park_grass::shaded);
}

// The optional tells a list not yet built from one that came out empty.
room_state<std::optional<std::vector<laid_part>>> kept;
room_state<kept_for_view<std::vector<laid_part>>> kept_in_view;

}

bool is_bed_in_a_car_park(cell c)
{
    // Only the place in the repeating pattern counts. Neither the map's parking nor what stands
    // there is looked at, so the answer has a meaning only for cells of a car park.
    constexpr int first_row = 2, last_row = 4;
    const int row = c.row % tiles_a_way;
    return row >= first_row && row <= last_row
        && contains(beds, cell{c.column / tiles_a_way % repeats, c.row / tiles_a_way % repeats});
}

void draw_car_park_edges(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    if (!*kept) {
        kept->emplace();
        lay_beds(map, **kept);
        if (map.area == area_id::mall) {
            lay_kerb(map, **kept);
            lay_grass(map, **kept);
        }
    }
    const std::vector<laid_part>& edges = kept_in_view->in(view, [&] {
        // Parts are chosen by the cell of their `at`, so those that begin up to four cells outside
        // still show where they reach into view.
        constexpr int overhang = 4;  // cells
        std::vector<laid_part> shown;
        std::ranges::copy_if(**kept, std::back_inserter(shown),
            [&](const laid_part& part) { return view.grown(overhang).contains(cell_at(part.at)); });
        return shown;
    });
    draw_all(edges);
}
