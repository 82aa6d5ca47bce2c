/*
 * Dresses wide stretches of ballast in three layers, drawn anew on each call: tracks in the middle
 * of yard places, then flowers cell by cell, then coal around the heaps found among the scenery.
 * Later layers lie over earlier ones, so their order counts. Nothing is stored here: what grows or
 * lies at a place follows from the place itself, through meander and looks_of.
 */
#include "worldgen/ground/town/ballast_yards.h"

#include "engine/graphics/draw.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/places/yard_places.h"
#include "worldgen/ground/town/paving_litter.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

// Is it a yard, and not the narrow bed of a railway?
bool is_wide_ballast(const map_generator& map, cell c)
{
    // In cells. A straight bed up to four cells wide goes on in two directions at most, so it
    // counts 2 and fails.
    constexpr int far = 4;
    const auto goes_on = [&](cell way) { return has_yard_floor(map, c + way * far, yard_floor::ballast); };
    return has_yard_floor(map, c, yard_floor::ballast) && std::ranges::count_if(headings, goes_on) > 2;
}

// Tansy and yarrow thrive on ballast. They have come up in drifts, each of one kind.
void draw_flowers_on_ballast(const map_generator& map, const cell_area& view)
{
    using namespace flower_field;
    constexpr int overhang = 2;
    constexpr double bare_below = 0.45, chance = 75;
    constexpr colour calm = rgb(216, 216, 210);  // so that people stand out
    static const sprite_id flowers("s_floor_flower_field");
    each_cell(view.grown(overhang), [&](cell c) {
        const double thickness = meander(c.middle() * 0.55) - bare_below;
        random_source looks = looks_of(c);
        if (c.column % 2 || c.row % 2 || thickness < 0 || !is_wide_ballast(map, c) || has_slabs(map, c) || !looks.chance(chance))
            return;
        // Scaled by 0.12, a place moves through the meander far more slowly than by the 0.55 of
        // the thickness, so the kind seldom changes within a drift.
        const bloom kind = meander(c.middle() * 0.12) > 0 ? tansy : yarrow;
        // A thickness of 0.2 gives half of sizes. From 0.4 on the product reaches sizes, and the
        // cap keeps the frame within its kind.
        const int size = std::min(int(2.5 * thickness * sizes), sizes - 1);
        const double flip = either_way(looks), aside = looks.real(-6, 6);
        draw_sprite(flowers, frame_of(kind, size), c.middle() + point{aside, 0}, flip, 1, 0, calm);
    });
}

// Rain and wheels have carried coal from the heaps that stand there, and water has gathered in the ruts.
void draw_coal_dust()
{
    // The distance is in pixels: a heap outside the view can still have its coal or its puddle
    // inside.
    constexpr double far = 120, puddles = 45;
    constexpr point to_a_puddle{70, 44};
    static const sprite_id standing("s_coal_heap"), spilled("s_floor_yard_heap"), marks("s_floor_yard_marks");
    const rectangle seen = visible_area();
    each_scenery_in(seen.grown(far), [&](const scenery_piece& piece) {
        if (piece.sprite != standing)
            return;
        // The place of a piece counts as its left edge here, so half the width leads to the
        // middle.
        const point middle = piece.place + point{sprite_info(standing).width / 2.0, 0};
        random_source looks = looks_of(cell_at(middle));
        draw_sprite(spilled, 0, middle);
        const point puddle = middle + to_a_puddle;
        const std::size_t shape = std::size_t(looks.whole(0, int(puddles_among_marks.size()) - 1));
        if (looks.chance(puddles))
            draw_sprite(marks, puddles_among_marks[shape], puddle);
    });
}

}

void draw_ballast_yards(const map_generator& map)
{
    static const sprite_id tracks("s_floor_crawler_tracks");
    const cell_area view = cells_in_view(map);
    each_yard_place_near(map, view, [&](const yard_place& one) {
        if (is_wide_ballast(map, one.middle))
            draw_in_the_middle(map, view, tracks, 0, one.middle, yard_floor::ballast);
    });
    draw_flowers_on_ballast(map, view);
    draw_coal_dust();
}
