/*
 * Lays a kerb and creeping grass along the borders of car parks. The first draw works out the
 * parts for the whole map and keeps them; later draws pick those near the view, and that choice is
 * kept for the view too. Kerb goes into the list before grass, and picking preserves this order.
 * Frames and depths depend on the place alone, so they don't vary with the view.
 */
#include "worldgen/ground/town/car_park_edges.h"

#include "core/lifetime.h"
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
#include <iterator>
#include <optional>
#include <vector>

using namespace worldgen;

namespace {

bool is_park(const map_generator& map, cell c)
{
    // The test for the inside comes first, so the layer isn't asked about cells off the map; those
    // count as no park.
    return map.grid_tile.inside(c.column, c.row) && map.layer_tileset_parking->at(c.middle()) != 0;
}

// Most stones of the kerb are whole. It is open towards roads, and joins around corners.
void lay_kerb(const map_generator& map, std::vector<laid_part>& parts)
{
    static const sprite_id kerb("s_floor_park_kerb");
    // Each side has eight frames in a row, the first three of them whole, in the order of sides.
    // The left side is number 2, so its state 5 is frame 21. A corner takes 4 pixels of a stone.
    constexpr int states = 8, whole_ones = 3, end = 4;
    constexpr cell sides[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}};
    const auto ends_at = [&](cell c) { return !is_park(map, c) && !map.is_road(c.column, c.row) && !is_rock(map, c); };
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (!is_park(map, c))
            return;
        random_source looks = looks_of(c);
        for (int side = 0; side < 4; ++side) {
            const cell way = sides[side];
            // Drawn before the side is tested, so the stones of a cell don't change with how many
            // of its sides have a kerb.
            const int state = int(looks.whole(0, looks.chance(55) ? whole_ones - 1 : states - 1));
            if (!ends_at(c + way))
                continue;
            const point edge = c.middle() + point{double(way.column), double(way.row)} * (tile_size / 2.0);
            parts.push_back(whole_picture(kerb, side * states + state, edge));
            // Upper and lower sides alone do this, so a corner isn't filled twice. The stone of
            // the next cell is cut down to the 4 pixels that touch this one: its right end when it
            // lies to the left, its left end otherwise.
            for (const int aside : {-1, 1})  // the corner between two sides
                if (way.row && ends_at(c + cell{aside, 0}) && ends_at(c + cell{aside, way.row})) {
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
            if (const cell beside = c + way; !is_park(map, beside) && map.is_walkable(beside.column, beside.row)) {
                // The middle of the shared side, with in pointing from there into the park.
                const point in{-double(way.column), -double(way.row)}, edge = c.middle() - in * (tile_size / 2.0);
                const double wave = meander(edge * slow);
                if (wave > thin_from)
                    thin.push_back(edge + in * (farthest * wave + 3));
                // Herbs are already noted by now, so paving beside a park still gets those, but no
                // dense grass or daisies.
                if (!is_natural_soil(map, beside))
                    continue;
                // The added 1 gives one tuft as soon as the wave passes 0.3. At 0.8 the limit is
                // 11 pixels, so tufts stand at 0 and 9.
                for (double deep = 0; wave > dense_from && deep < farthest * (wave - dense_from) + 1; deep += 9)
                    dense.push_back(edge + in * deep);
                if (wave > full_from && (c.column + c.row) % 2 == 0)
                    in_flower.push_back(edge + in * (farthest * (wave - dense_from)));
            }
    });
    const auto lay = [&](const std::vector<point>& places, sprite_id picture, int first, int count, point shift, colour tint) {
        for (const point& at : places) {
            // Taken from the cell before the shift, so all layers of a tuft get the same frame and
            // fit over each other.
            random_source looks = looks_of(cell_at(at));
            parts.push_back(whole_picture(picture, double(first + looks.whole(0, count - 1)), at + shift, tint));
        }
    };
    // A layer is laid for all tufts before the next begins, so neighbouring tufts merge into one
    // mat instead of shading each other.
    for (const auto& [shift, tint, is_edge] : car_park_grass::layers)
        lay(dense, carpet, car_park_grass::first_frame, carpet_pictures::variants, shift, tint);
    lay(thin, herbs, 0, car_park_grass::living_herbs, {0, 2}, white);
    lay(in_flower, blossoms, daisies, 2, {0, -2}, car_park_grass::shaded);
}

room_state<std::optional<std::vector<laid_part>>> kept;
room_state<kept_for_view<std::vector<laid_part>>> kept_in_view;

}

void draw_car_park_edges(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    // Worked out once while kept stays filled; changes to the map after that don't show.
    if (!*kept) {
        kept->emplace();
        lay_kerb(map, **kept);
        lay_grass(map, **kept);
    }
    const std::vector<laid_part>& edges = kept_in_view->in(view, [&] {
        // Parts are chosen by their place alone, so the margin brings in pictures that reach into
        // the view from outside.
        constexpr int overhang = 4;  // cells
        std::vector<laid_part> shown;
        std::ranges::copy_if(**kept, std::back_inserter(shown),
            [&](const laid_part& part) { return view.grown(overhang).contains(cell_at(part.at)); });
        return shown;
    });
    draw_all(edges);
}
