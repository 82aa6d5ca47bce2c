/*
 * Strews one stone at most in each small box of the ground near a shore. For each box
 * bank_of_stones notes how deep it lies in the bank and how sulphurous the water is, and
 * draw_cobbles turns that into a chance, a place and a colour. Both count boxes from the same
 * corner, so they must be given the same area.
 */
#include "worldgen/ground/power_plant/cobbles.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/power_plant/open_land.h"

using namespace worldgen;

namespace {

constexpr int width = 5, height = 4;  // of the box that each stone has, in pixels

struct place {
    double inside = 0;  // how far inside the bank of stones, in pixels
    double sulphur = 0;
};

grid<place> bank_of_stones(const cell_area& boxes, const std::vector<shore>& shores)
{
    grid<place> bank(boxes.right - boxes.left + 1, boxes.bottom - boxes.top + 1, {}, {});
    for (const shore& one : shores) {
        const rectangle around{one.at.x - one.reach, one.at.y - one.reach, one.at.x + one.reach, one.at.y + one.reach};
        each_cell({cell_of(around.left, width), cell_of(around.top, height), cell_of(around.right, width),
                      cell_of(around.bottom, height)},
            [&](cell box) {
                if (!boxes.contains(box))
                    return;
                const cell c{box.column - boxes.left, box.row - boxes.top};
                // Measured from the middle of the box: with a reach of 10, a box 4 px from the
                // shore lies 6 px inside. Where shores overlap, the one that reaches deepest wins
                // and gives its sulphur too. Boxes out of reach keep 0 and get no stone.
                const double inside = one.reach - distance(one.at, {(box.column + 0.5) * width, (box.row + 0.5) * height});
                if (inside > bank.get(c.column, c.row).inside)
                    bank.set(c.column, c.row, {inside, one.sulphur});
            });
    }
    return bank;
}

}

// They lie close together in a dark bed beside the water, and become few away from it.
void draw_cobbles(const map_generator& map, const cell_area& view, const std::vector<shore>& shores)
{
    constexpr double closed_from = 6, free_of_ways = 0.4;  // in pixels, and in cells
    constexpr colour wet_bed = rgb(30, 20, 36), violet = rgb(196, 186, 212), rusty = rgb(232, 204, 168);
    if (shores.empty())
        return;
    const rectangle area = pixels_of(view, width);
    const cell_area boxes{
        cell_of(area.left, width), cell_of(area.top, height), cell_of(area.right, width), cell_of(area.bottom, height)};
    const grid<place> bank = bank_of_stones(boxes, shores);
    const sprite_id cobble("s_floor_cobbles");
    std::vector<laid_picture> beds, stones;
    each_cell(boxes, [&](cell box) {
        const auto [inside, sulphur] = bank.get(box.column - boxes.left, box.row - boxes.top);
        if (inside <= 0)
            return;
        // Seeded by the box's place on the map, not in the view, so stones don't change as the
        // view moves.
        random_source looks = looks_of(box + cell{2200, 2200});
        const double frame = any_frame(cobble, looks), worn = looks.real(0, 0.3);
        const double shifted = box.row % 2 ? width / 2 : 0;  // each row lies in the gaps of the one behind it
        const point at{box.column * width + shifted + double(looks.whole(0, 1)), double(box.row * height + looks.whole(0, 1))};
        // At 3 px inside about half the boxes have a stone, and from 6 px on all do, except on or
        // close to ways.
        if (looks.real(0, closed_from) > inside || distance_from_ways(map, at) < free_of_ways)
            return;
        beds.push_back({cobble, frame, at + point{0, 1}, 1.4, wet_bed, 0.5, 1.4});
        stones.push_back({cobble, frame, at, 1, mix_colours(mix_colours(violet, rusty, sulphur), wet_bed, worn)});
    });
    // All beds go below all stones. They are 1.4 times as large, so drawn in pairs each would
    // darken stones already laid beside it.
    draw_all(beds);
    draw_all(stones);
}
