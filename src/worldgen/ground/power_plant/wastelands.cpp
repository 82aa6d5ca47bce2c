/*
 * Paints the open land of the power plant from the steps that `steps_of_cell` finds for its
 * pixels. `measured_land` is worked out once for a view and shared by its cells. A cell of one
 * step is drawn in one piece, others in rows of pixels that have the same tone. Gaps in paving
 * take the same path through `each_run`, with a mask of open pixels and ash laid beneath.
 */
#include "worldgen/ground/power_plant/wastelands.h"

#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/power_plant/land_steps.h"
#include "worldgen/ground/power_plant/salt_pans.h"
#include "worldgen/ground/power_plant/steps_of_cell.h"
#include "worldgen/raid_map.h"

using namespace worldgen;

namespace {

constexpr colour lip = rgb(214, 202, 200), shade = rgb(74, 68, 100), shade_on_salt = rgb(100, 88, 118),
                 lip_on_salt = rgb(194, 184, 190);

struct tone {
    wasteland land;
    colour tint;
    double thickness = 1;

    bool operator==(const tone&) const = default;
};

// A pixel lies in the shade of higher land above it or on its left, or on a lip above lower land.
tone tone_at(const steps_of_cell& pixels, int x, int y)
{
    // These reach two pixels up and one to the left, which the rim of `steps_of_cell` has to cover
    // at the edges of a cell.
    const land_step &own = pixels.at(x, y), &above = pixels.at(x, y - 1), &left = pixels.at(x - 1, y),
                    &far_above = pixels.at(x, y - 2);
    // Ash isn't drawn here, so its edges are drawn as those of its neighbour.
    const auto land_beside = [&](const land_step& other) { return own.land == wasteland::ash ? other.land : own.land; };
    // Shade is tested before the lip, so a pixel between higher and lower land is dark. Looking at
    // `far_above` makes the shade two pixels deep below a step, but one pixel wide beside it.
    for (const land_step* other : {&above, &left, &far_above})
        if (other->height > own.height)
            return {land_beside(*other), own.land == wasteland::salt ? shade_on_salt : shade};
    for (const land_step* other : {&above, &left})
        if (other->height < own.height)
            return {land_beside(*other), own.land == wasteland::salt && other->land == wasteland::salt ? lip_on_salt : lip};
    return {own.land, own.tint, own.thickness};
}

void draw_land(const tone& what, point at, point size)
{
    static const sprite_id picture("s_floor_wastelands");
    // The frame is the number of the land less one, so the order of `wasteland` and of the frames
    // must change together.
    if (what.land != wasteland::ash)
        draw_part_of_pattern(picture, double(what.land) - 1, at, size, what.tint, what.thickness);
}

void draw_row_of_land(const tone& what, point at, int length) { draw_land(what, at, {double(length), 1}); }

gaps_in_cell whole_cell(cell c)
{
    gaps_in_cell open{c};
    open.rows.fill(0xffff);
    return open;
}

// Calls `draw(tone, place, length)` for each row of open pixels that look alike.
template <typename Draw> void each_run(const steps_of_cell& pixels, const gaps_in_cell& open, Draw draw)
{
    for (int y = 0; y < tile_size; ++y) {
        const auto is_open = [&](int x) { return x < tile_size && (open.rows[std::size_t(y)] >> x & 1) != 0; };
        for (int x = 0, next; x < tile_size; x = next) {
            next = x + 1;
            if (!is_open(x))
                continue;
            const tone own = tone_at(pixels, x, y);
            // `goes_on_at` compares all the steps that `tone_at` would read, so most tones needn't
            // be worked out again. A row of 0x00f3 whose pixels look alike gives two runs: two
            // pixels from 0 and four from 4.
            while (is_open(next) && (pixels.goes_on_at(next, y) || tone_at(pixels, next, y) == own))
                ++next;
            draw(own, open.place.corner() + point{double(x), double(y)}, next - x);
        }
    }
}

}

std::vector<point> shining_brine_in(const rectangle& area)
{
    constexpr int apart = 48;
    constexpr double deep = 6, from_interiors = 128;  // which lie below the land
    std::vector<point> found;
    each_cell(cells_under(area, apart), [&](cell box) {
        const point at{double(box.column * apart), double(box.row * apart)};
        if (at.y > raid_map_height() - from_interiors)
            return;
        if (const lie_of_wasteland here = lie_in_wastelands(at); here.salt > 0 && here.brine > deep)
            found.push_back(at);
    });
    return found;
}

void draw_wastelands(const cell_area& view)
{
    const measured_land land(view);
    each_cell(view, [&](cell c) {
        const steps_of_cell pixels(land, c);
        // The rim counts as part of an even cell, so no neighbour can give it a lip or shade, and
        // its first pixel stands for all.
        if (pixels.is_even())
            return draw_land(tone_at(pixels, 0, 0), c.corner(), {tile_size, tile_size});
        each_run(pixels, whole_cell(c), draw_row_of_land);
    });
    draw_salt_pans(view);
}

void draw_land_in_gaps(const cell_area& view, const std::vector<gaps_in_cell>& gaps)
{
    static const sprite_id ash("s_floor_ash");
    const measured_land land(view);
    // The cells of the gaps must lie within `view`, because the lattice is measured only for that
    // and a narrow rim.
    for (const gaps_in_cell& open : gaps)
        each_run(steps_of_cell(land, open.place), open, [](const tone& what, point at, int length) {
            draw_part_of_pattern(ash, 0, at, {double(length), 1});
            draw_row_of_land(what, at, length);
        });
}
