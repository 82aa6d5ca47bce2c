/*
 * Draws the moss as stacked levels, worked out on a grid of half cells. Each half cell gets a
 * level from the landscape, and turf_in compares it with its neighbours to decide whether the turf
 * ends there. The pictures are gathered by level and part before anything is drawn, since the
 * order of drawing makes higher turf overlap lower turf.
 */
#include "worldgen/ground/swamp/moss.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <vector>

using namespace worldgen;

namespace {

// Turf lies in flat tones, the bright ones above the dark ones. Where a tone ends, one sees the lip of the turf.
// Paths are trodden into it.
constexpr int bare_soil = -1, path = 0, levels = 1 + tones_of_moor, half_cell = tile_size / 2;

point middle_of(cell half) { return half.as_point() * half_cell + point{half_cell / 2.0, half_cell / 2.0}; }

using levels_of_cell = std::array<int, 4>;  // of its half cells, row by row
room_state<kept_by_cell<levels_of_cell>> kept_levels;

// The result is bare_soil, path, or 1 to 5 for the tones of the moor. Map edge, water and paving
// are tested at each call, and only the levels that follow from the landscape go through
// kept_levels.
int level_at(const map_generator& map, cell half)
{
    const cell c{cell_of(half.column, 2), cell_of(half.row, 2)}, first = c * 2;
    if (!map.grid_tile.inside(c) || map.is_water(c) || is_paved(ground_shown_on(map, c).floor))
        return bare_soil;
    const levels_of_cell& all = kept_levels->at(c, map.grid_tile_w, map.grid_tile_h, [&] {
        levels_of_cell found{};
        each_cell(block_of(c, 2), [&](cell one) {
            const point middle = middle_of(one);
            // The index is the column within the cell plus twice the row. Half cell (7, 5) belongs
            // to cell (3, 2), whose first half cell is (6, 4), so its index is 1 + 2 * 1 = 3. The
            // lookup below has to use the same formula.
            found[std::size_t(one.column - first.column + 2 * (one.row - first.row))] =
                moorland_at(middle) == moorland::path ? path : 1 + tone_of_moor(middle);
        });
        return found;
    });
    return all[std::size_t(half.column - first.column + 2 * (half.row - first.row))];
}

// The order is that of drawing within a level: the body comes last and leaves only the edges of
// foot and rim to be seen.
enum turf_part { foot, rim, body, parts };

struct turf {
    std::array<std::array<std::vector<laid_picture>, parts>, levels> laid;

    // The level is used as an index, so it must not be bare_soil. Callers return before that.
    void lay(int level, point middle, bool ends, double growth, random_source looks)
    {
        static const sprite_id moss("s_floor_moor_moss"), trodden("s_floor_moor_path");
        constexpr int whole_frames = 6;
        constexpr point origin{8, 8}, below{1, 2}, above{-1, -1};
        constexpr colour shade = rgb(70, 104, 110), light = rgb(255, 255, 220), earth = rgb(222, 218, 190);
        const sprite_id picture = level == path ? trodden : moss;
        const colour tint = level == path ? earth : tints_of_moor[std::size_t(level - 1)];
        const double flip = either_way(looks);
        // Growth of 0.75 gives 4, and chance makes it 3 to 5. Growth of 0 gives frame 0 or 1,
        // because the clamp catches -1.
        const int frame = std::clamp(int(growth * whole_frames) + int(looks.whole(-1, 1)), 0, whole_frames - 1);
        const int aside = ends ? 4 : 2;
        // A mirrored picture extends to the other side of its origin, so the horizontal offset
        // changes sign with the flip.
        const point at =
            middle + point{double(looks.whole(-aside, aside)) - flip * origin.x, double(looks.whole(-2, 2)) - origin.y};
        auto& own = laid[std::size_t(level)];
        own[body].push_back({picture, double(frame), at, flip, tint});
        if (!ends)
            return;
        own[foot].push_back({picture, double(frame), at + below, flip, mix_colours(tint, shade, 0.45)});
        own[rim].push_back({picture, double(frame), at + above, flip, mix_colours(tint, light, 0.4)});
    }
};

// A few half cells by themselves would look like a stain.
bool is_speck(const seen_cells<int>& levels, cell half)
{
    // The count includes the half cell itself and any higher ones near it, so a small bright top
    // on a broad rise isn't a speck for being next to higher turf.
    constexpr int around = 2, fewest = 11;
    int alike = 0;
    each_cell(area_of(half).grown(around), [&](cell near) { alike += levels.at(near) >= levels.at(half); });
    return levels.at(half) > 0 && alike < fewest;
}

turf turf_in(const map_generator& map, const cell_area& view)
{
    const cell_area halves{view.left * 2 - 1, view.top * 2 - 1, view.right * 2 + 2, view.bottom * 2 + 2};
    const seen_cells<int> levels_seen(halves, [&](cell half) { return level_at(map, half); });
    turf all;
    each_cell(view, [&](cell c) {
        const int own = levels_seen.at(c * 2);
        bool is_calm = own != bare_soil;
        // A cell is calm if its four half cells and the ring around them share one level. One
        // picture in its middle is then enough, without foot or rim.
        each_cell(block_of(c, 2).grown(1), [&](cell near) { is_calm = is_calm && levels_seen.at(near) == own; });
        constexpr double grown_over = 0.4;  // clumps gather, and leave calm turf between them
        if (is_calm)
            return all.lay(own, c.middle(), false,
                meander(c.middle() * 1.3 + point{200, 50}) > grown_over ? ground_shown_on(map, c).growth : 0, looks_of(c));
        each_cell(block_of(c, 2), [&](cell half) {
            int level = levels_seen.at(half);
            if (level == bare_soil)
                return;
            // A speck sinks by one level only. Paths are never specks, so the level can't fall
            // below 0 here.
            level -= is_speck(levels_seen, half);
            // This compares with the lowered level: a speck of 3 among 2 becomes 2, finds nothing
            // lower and gets no lip.
            const neighbours lower(half, [&](cell near) { return levels_seen.at(near) < level; });
            const point middle = middle_of(half);
            all.lay(level, middle, lower.any(), lower.down && meander(middle * 1.6) > 0 ? 0.75 : 0, looks_of(half));
        });
    });
    return all;
}

}

void draw_moss(const map_generator& map, const cell_area& view)
{
    // Levels go from path to the brightest tone, so brighter turf covers the lips of darker turf.
    for (const auto& level : turf_in(map, view).laid)
        for (const auto& layer : level)
            draw_all(layer);
}
