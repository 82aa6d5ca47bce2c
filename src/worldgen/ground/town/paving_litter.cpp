/*
 * Scatters litter, marks, earth, grass and petals over the paving. The entry point at the end
 * keeps a table of layers, each listed with its areas, and hands it to draw_layers with the area
 * of the map. The layers share one paved_view: some walk its end cells, others the cells or the
 * scenery in view. Their choices come from random sources keyed by cell or by stretch, not from
 * state kept between frames, so the order of calls on such a source decides how a place looks.
 */
#include "worldgen/ground/town/paving_litter.h"

#include "core/find.h"
#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "engine/world/tiles.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/fallen_petals.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/large_places.h"
#include "worldgen/ground/land/map_layers.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/centrepieces.h"
#include "worldgen/ground/power_plant/plant_yards.h"
#include "worldgen/ground/town/kerb_puddles.h"
#include "worldgen/ground/town/parking_bays.h"
#include "worldgen/ground/town/paved_view.h"
#include "worldgen/ground/town/square_pattern.h"
#include "worldgen/ground/town/yard_composition.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <vector>

using namespace worldgen;

namespace {

// Little lies in the open. The wind drives leaves against kerbs and walls, where weeds grow, too, and rubble lies on the soil
// before the paving.
void draw_litter(const paved_view& seen)
{
    const map_generator& map = seen.map;
    enum where { in_the_open, at_an_end, on_the_soil, places };
    constexpr double chances[places] = {1, 15, 12}, to_the_end = 5;
    const sprite_id litter("s_floor_concrete4");
    // The frames are split into equal blocks, one for each place. With 12 frames there are 4
    // variants, and those at an end are frames 4 to 7.
    const int variants = std::max(1, sprite_info(litter).frames / places);
    const auto is_open = [&](cell c) { return seen.is_paved(c) && map.is_walkable(c); };
    each_cell(cells_in_view(map), [&](cell c) {
        const bool paved = seen.is_paved(c);
        // Beside a paved cell, an unwalkable neighbour counts as an end just as a kerb does.
        // Beside soil, unpaved neighbours count as the same, so soil with no paving next to it is
        // left out below.
        const neighbours same(c, [&](cell near) { return paved ? is_open(near) : !seen.is_paved(near); });
        if (!paved && (same.all() || map.is_water(c)))
            return;
        const where place = !paved ? on_the_soil : same.all() ? in_the_open : at_an_end;
        random_source looks = looks_of(c);
        if (!looks.chance(chances[place]))
            return;
        // Moves the litter towards the side that differs: if the left neighbour is the same and
        // the right one isn't, it shifts 5 px to the right. Opposite sides that are alike cancel
        // out.
        const point at = c.corner() + point{double(same.left - same.right), double(same.up - same.down)} * to_the_end;
        draw_sprite(litter, double(place * variants + looks.whole(0, variants - 1)), at);
    });
}

// Where half of a yard's edge ends, earth has washed over the slabs and grass grows on it. Each stretch of the edge is either
// bare or grown over.
void draw_verges(const paved_view& seen)
{
    constexpr int stretch = 4;  // cells
    constexpr double chance = 45, outwards = 10;
    const sprite_id verge("s_floor_verge");
    for (const cell c : seen.ends) {
        const neighbours paved(c, [&](cell near) { return seen.is_paved(near); });
        // Points away from the paving. With paving on the left and none on the right it is 1
        // across; where both sides are alike it is 0, and the verge stays in the middle of the
        // cell.
        const point way{double(paved.left - paved.right), double(paved.up - paved.down)};
        // Cells in the same block of 4 by 4 share the first source, so they pass or fail together:
        // columns 8 to 11 all give 8 / 4 * 3 = 6. The second source varies the picture from cell
        // to cell.
        random_source of_stretch = looks_of({c.column / stretch * 3, c.row / stretch * 5}), looks = looks_of(c);
        if (!of_stretch.chance(chance) || !seen.map.is_walkable(c))
            continue;
        const point at = c.middle() + way * outwards;
        const double flip = either_way(looks), frame = any_frame(verge, looks);
        draw_sprite(verge, frame, at, flip, 1, 0, ground_shown_on(seen.map, c).tint);
    }
}

// The city's lawns have grown over their kerbs, in stretches of uneven length and in the colours of the ground beside them.
void draw_spills(const paved_view& seen)
{
    constexpr int stretch = 3, kinds = 3;
    constexpr double stretches = 60, in_a_stretch = 90, elsewhere = 22;
    static const sprite_id lying("s_floor_spill"), upright("s_floor_spill_upright");
    // Grass comes only from walkable, dry soil. A road or a car park beside the paving has no
    // slabs either, so both layers have to be asked.
    const auto is_lawn = [&](cell c) {
        const tile_map* const ways[] = {seen.map.layer_tileset_road, seen.map.layer_tileset_parking};
        return !seen.is_paved(c) && seen.map.is_walkable(c) && !seen.map.is_water(c)
            && std::ranges::none_of(ways, [&](const tile_map* way) { return way->at(c.middle()) != 0; });
    };
    for (const cell c : seen.ends) {
        // The stretch doesn't decide whether grass grows, only how likely it is: 90 percent in an
        // overgrown stretch and 22 elsewhere. This leaves gaps in the one and single tufts in the
        // other.
        random_source of_stretch = looks_of({cell_of(c.column, stretch) * 7, cell_of(c.row, stretch) * 5}), looks = looks_of(c);
        const double chance = of_stretch.chance(stretches) ? in_a_stretch : elsewhere;
        for (const cell way : headings) {
            const cell beside = c + way;
            const bool grows = looks.chance(chance) || lies_on_the_tram(c.middle());  // rails end in the grass
            const double over = looks.real(0, 9), along = looks.real(-6, 6);
            if (!is_lawn(beside) || !grows)
                continue;
            const ground_shown& ground = ground_shown_on(seen.map, beside);
            // The sprites hold three kinds in equal blocks: 2 for mire, 1 for other blight or a
            // lie of 2, and 0 for the rest.
            const int kind = ground.surface == blight::mire ? 2 : ground.surface != blight::none || ground.lie == 2;
            const sprite_id picture = way.column ? upright : lying;
            const int variants = std::max(1, sprite_info(picture).frames / kinds);
            const double frame = double(kind * variants + looks.whole(0, variants - 1));
            // Swapping the coordinates of a heading gives the direction along the edge. For the
            // heading to the right, an `over` of 4 and an `along` of -3 move the patch 4 px right
            // and 3 px up.
            const point outwards = way.as_point(), aside{outwards.y, outwards.x};
            const point at = c.middle() + outwards * over + aside * along;
            draw_sprite(picture, frame, nearest_pixel(at), either_way(looks), 1, 0, ground.tint);
        }
    }
}

// The wind sweeps sand and leaves along the foot of buildings.
void draw_sweepings(const paved_view& seen)
{
    constexpr int narrowest = 80, lowest = 60;  // anything smaller is a tree or a vehicle
    constexpr double apart = 40, chance = 62;
    static const sprite_id sweepings("s_floor_sweepings");
    each_scenery_in(pixels_of(cells_in_view(seen.map)), [&](const scenery_piece& piece) {
        const sprite_facts& picture = sprite_info(piece.sprite);
        if (picture.width < narrowest || picture.height < lowest)
            return;
        // A piece's place is where the origin of its picture lies, so this is the upper left
        // corner of the picture.
        const point corner = piece.place - picture.origin;
        for (double x = 0; x <= picture.width; x += apart) {
            const point at = corner + point{x, picture.height - 2.0};
            // Half a tile below the foot is the ground before the building, and that has to be
            // paved. The source belongs to this cell, so pieces that meet over one cell decide
            // alike.
            const cell below = cell_at(at + point{0, tile_size / 2});
            random_source looks = looks_of(below);
            if (!looks.chance(chance) || !seen.is_paved(below))
                continue;
            const double flip = either_way(looks), frame = any_frame(sweepings, looks);
            draw_sprite(sweepings, frame, at, flip, 1);
        }
    });
}

// Petals of the fruit trees lie on lawns and slabs alike.
void draw_petals(const paved_view& seen)
{
    // A tree just outside the view can still have petals that reach into it.
    constexpr double overhang = 52;
    static const sprite_id in_blossom("s_tree_in_blossom"), petals("s_floor_petals");
    each_scenery_in(pixels_of(cells_in_view(seen.map), overhang), [&](const scenery_piece& piece) {
        if (piece.sprite != in_blossom)
            return;
        random_source looks = looks_of(cell_at(piece.place));
        draw_sprite(petals, double(looks.whole(0, fallen_petals::below_trees - 1)), piece.place);
    });
}

// Is everything paved where a mark is to lie?
bool has_room_for_a_mark(const paved_view& seen, cell c)
{
    // To each side of the middle, which makes 7 by 5 cells. A single unpaved one among them rules
    // the mark out.
    constexpr int columns = 3, rows = 2;
    bool has_room = true;
    each_cell({c.column - columns, c.row - rows, c.column + columns, c.row + rows},
        [&](cell near) { has_room = has_room && seen.is_paved(near); });
    return has_room;
}

// Drains and flowers lie where a yard is wide and shows nothing larger. Its slabs have rain of their own.
void draw_marks(const paved_view& seen)
{
    constexpr box_of_places places{14, 9, 30};
    constexpr cell margin{3, 2};  // so that none overlap
    const sprite_id marks("s_floor_yard_marks");
    each_large_place(cells_in_view(seen.map), places, 2, [&](cell c, random_source& looks) {
        const cell box{cell_of(c.column, places.width), cell_of(c.row, places.height)};
        const cell first{box.column * places.width, box.row * places.height};
        // Keeps the middle of a mark away from the rim of its box. In the box that starts at
        // column 0 it lies in columns 3 to 10, and in the next one from 17 on, so the 7 columns
        // around each never meet.
        const cell at{std::clamp(c.column, first.column + margin.column, first.column + places.width - 1 - margin.column),
            std::clamp(c.row, first.row + margin.row, first.row + places.height - 1 - margin.row)};
        // Boxes side by side differ by 4 to 6 and boxes above each other by 2 to 4, so neighbours
        // show the same picture only if the number of frames divides that difference.
        const int next_to_others = box.column * 5 + box.row * 3 + int(looks.whole(0, 1)), all = sprite_info(marks).frames;
        // The remainder of a negative number is negative in C++, and boxes left of or above the
        // origin can give one. With 8 frames, -3 becomes 5.
        const int frame = (next_to_others % all + all) % all;
        // A box whose number falls on a puddle stays empty, as no other frame is chosen instead.
        if (!contains(puddles_among_marks, frame) && has_room_for_a_mark(seen, at) && !lies_on_a_yard_figure(seen.map, at))
            draw_sprite(marks, frame, at.middle());
    });
}

// Squares have flowers and leaves between the walk, the rails and the beds of their pattern.
void draw_finds(const paved_view& seen)
{
    constexpr int pattern = 32;
    constexpr double chance = 64;
    constexpr cell gaps[] = {{14, 6}, {27, 2}, {10, 16}, {3, 11}, {3, 30}};  // of the pattern
    static const sprite_id finds("s_floor_square_marks");
    // Marks reach beyond their own cell, so those with their middle just outside the view are
    // drawn, too.
    const cell_area view = cells_in_view(seen.map).grown(3);
    each_cell(
        {cell_of(view.left, pattern), cell_of(view.top, pattern), cell_of(view.right, pattern), cell_of(view.bottom, pattern)},
        [&](cell repeat) {
            int next_to_others = repeat.column * 3 + repeat.row * 5;
            for (const cell gap : gaps) {
                const cell c = repeat * pattern + gap;
                random_source looks = looks_of(c);
                const int frame = next_to_others + int(looks.whole(0, 1)), all = sprite_info(finds).frames;
                // Counts on even if nothing is drawn in this gap, so a mark keeps its picture
                // however much of the square is in view. The steps of 2 leave room for the random
                // 0 or 1, so no two gaps of a repeat get the same number.
                next_to_others += 2;
                if (view.contains(c) && looks.chance(chance) && has_room_for_a_mark(seen, c))
                    draw_sprite(finds, double((frame % all + all) % all), c.middle());
            }
        });
}

}

void draw_paving_litter(const paved_view& seen)
{
    using enum area_id;
    // The lambdas wrap functions that take the map, as the layers are called with the paved view.
    static const std::vector<map_layer<const paved_view&>> layers{
        {{industrial_area}, [](const paved_view& seen) { draw_yard_composition(seen.map); }},
        {{power_plant}, [](const paved_view& seen) { draw_plant_yards(seen.map); }},
        {{industrial_area}, draw_marks},
        {{industrial_area}, draw_verges},
        {{city}, draw_parking_bays},
        {{city}, draw_kerb_puddles},
        {{city}, draw_finds},
        {{city}, [](const paved_view& seen) { draw_centrepieces(seen.map, bedding::paving); }},
        {{city}, draw_spills},
        {{city}, draw_petals},
        {{industrial_area, city}, draw_sweepings},
        {{}, draw_litter},
    };
    draw_layers(layers, seen.map.area, seen);
}
