/*
 * Paints large signs and spills on the slabs of a yard, one to a box of 17 by 12 cells.
 * draw_yard_composition goes through the boxes around the view, moves each place a little off the
 * middle of its box, and gives signs and spills alternate boxes. draw_sign and draw_spill then
 * test each cell for slabs themselves, so a composition breaks off where the paving ends. Every
 * choice follows from cell or box numbers, so nothing has to be stored between frames.
 */
#include "worldgen/ground/yard_composition.h"

#include "worldgen/ground/ground_shown.h"
#include "worldgen/ground/large_places.h"
#include "worldgen/ground/paving_drawing.h"
#include "worldgen/ground/patterned_ground.h"

#include <algorithm>
#include <cmath>
#include <span>
#include <string_view>

using namespace worldgen;

namespace {

// A sign, a letter for each cell: # is full, a, b, c and d lack a corner, / is striped, - and | are lines. The letters are in the
// order of the pictures.
constexpr std::string_view pieces = "#abcd/-|";
constexpr colour yellow = rgb(166, 122, 44), pale = rgb(138, 138, 126), red = rgb(150, 66, 46);

struct sign {
    colour tint;
    std::span<const std::string_view> rows;
};
// The rows of a sign must be equally long, because draw_sign takes the width from the first one. A
// dot, like any letter that isn't in `pieces`, leaves the cell unpainted.
constexpr std::string_view bay_seven[] = {"////////////", "............", "..a#b..##b..", "..#.#....#..", "..#.#...ad..",
    "..#.#...#...", "..c#d...#...", "............", "////////////"};
constexpr std::string_view way_out[] = {".......#b...", ".......##b..", "###########b", "###########d", ".......##d..", ".......#d..."};
constexpr std::string_view bays[] = {"|...|...|...|", "|.a.|a#b|##b|", "|##.|..#|.#d|", "|.#.|ad.|..#|", "|.#.|###|##d|", "|...|...|...|",
    "/////////////"};
constexpr std::string_view way_back[] = {"...a#.......", "..a##.......", "a###########", "c###########", "..c##.......", "...c#......."};
constexpr std::string_view bay_twelve[] = {"////////////", "............", "...a#..a#b..", "....#..#.#..", "....#...ad..", "....#..ad...",
    "....#..###..", "............", "////////////"};
constexpr sign signs[] = {{yellow, bay_seven}, {pale, way_out}, {yellow, bays}, {pale, way_back}, {yellow, bay_twelve}};

void draw_sign(const map_generator& map, const sign& shown, cell middle)
{
    constexpr int variants = 4;
    static const sprite_id paint("s_floor_paint_pieces");
    const int width = int(shown.rows[0].size()), height = int(shown.rows.size());
    // An even width leaves one cell more on the left: 12 columns run from middle - 6 to middle +
    // 5, and 13 from middle - 6 to middle + 6.
    const cell first = middle + cell{-width / 2, -height / 2};
    each_cell(area_of(first, width, height), [&](cell c) {
        const char letter = shown.rows[std::size_t(c.row - first.row)][std::size_t(c.column - first.column)];
        const std::size_t piece = pieces.find(letter);
        if (piece == pieces.npos || !has_slabs(map, c.column, c.row))
            return;
        // A `b` is piece 2, so its frames are 8 to 11. Paint fades with growth, from an alpha of
        // 0.95 at 0 to 0.55 at 1.
        const double worn = ground_shown_on(map, c).growth, frame = double(int(piece) * variants + looks_of(c).whole(0, variants - 1));
        draw_sprite(paint, frame, c.corner().x, c.corner().y, 1, 1, 0, shown.tint, 0.95 - 0.4 * worn);
    });
}

// What was spilled lies in layers, each from a certain depth on, which is 1 in the middle.
struct spill_layer {
    double from;
    point shift;
    colour tint;
    double alpha = 1;
};
// In each spill the first layer is a dark shade towards the lower right, the second the body, and
// the third a lighter top that needs more depth.
constexpr spill_layer iron[] = {{0, {1, 2}, rgb(66, 38, 36)}, {0, {}, rgb(124, 62, 44)}, {0.42, {-1, -2}, rgb(150, 80, 50)}};
constexpr spill_layer sulphur[] = {{0, {1, 2}, rgb(82, 72, 36)}, {0, {}, rgb(134, 116, 44)}, {0.42, {-1, -2}, rgb(158, 138, 54)}};
constexpr spill_layer copper[] = {{0, {1, 2}, rgb(34, 60, 60)}, {0, {}, rgb(62, 108, 92)}, {0.42, {-1, -2}, rgb(84, 134, 106)}};
constexpr std::span<const spill_layer> spills[] = {iron, copper, sulphur};

void draw_spill(const map_generator& map, std::span<const spill_layer> layers, cell middle)
{
    constexpr double half_width = 6.5, half_height = 3.6;  // cells
    static const sprite_id spilled("s_floor_spilled");
    const auto depth_at = [&](cell c) {
        const double out = std::hypot((c.column - middle.column) / half_width, (c.row - middle.row) / half_height);
        // Growth makes the outline ragged. At 0.4 it changes nothing; at 0.9 it adds 0.3, so that
        // a cell at 1.2 still belongs to the spill.
        return 1 - out + 0.6 * (ground_shown_on(map, c).growth - 0.4);
    };
    const auto is_on_slabs = [&](int column, int row) { return has_slabs(map, column, row); };
    const cell_area reach = cell_area{middle.column, middle.row, middle.column, middle.row}.grown(8);
    for (const auto& [from, shift, tint, alpha] : layers)
        each_cell(reach, [&](cell c) {
            // A cell needs slabs all around it as well, since its picture is moved by up to four
            // pixels and would otherwise lie over the edge of the paving.
            if (depth_at(c) < from || !is_on_slabs(c.column, c.row) || !neighbours(c, is_on_slabs).all())
                return;
            // Begun anew from the cell for each layer, so that shade, body and top get the same
            // picture and offset and lie exactly over each other.
            random_source looks = looks_of(c);
            const point at = c.middle() + point{double(looks.whole(-4, 4)), double(looks.whole(-4, 4))} + shift;
            draw_sprite(spilled, double(looks.whole(0, sprite_info(spilled).frames - 1)), at.x, at.y, looks.chance(50) ? -1.0 : 1.0, 1,
                0, tint, alpha);
        });
}

}

void draw_yard_composition(const map_generator& map)
{
    constexpr int width = 17, height = 12, aside = 2;  // cells
    const cell_area view = cells_in_view(map);
    // One box more on each side, because a spill can reach two columns beyond its own box: its
    // place is up to 2 off the middle and it spreads up to 8 further.
    const cell_area boxes{cell_of(view.left, width) - 1, cell_of(view.top, height) - 1, cell_of(view.right, width) + 1,
        cell_of(view.bottom, height) + 1};
    each_cell(boxes, [&](cell box) {
        const cell middle{box.column * width + width / 2, box.row * height + height / 2};
        random_source looks = looks_of(middle);
        const cell place = middle + cell{int(looks.whole(-aside, aside)), int(looks.whole(-1, 1))};
        if (!has_slabs(map, place.column, place.row))
            return;
        // Neighbouring boxes mostly get different entries: box (1, 1) has 5 / 2 = 2, the third
        // sign. A negative sum becomes a large unsigned number, and the remainder still gives a
        // valid index.
        const auto one_of = [&](const auto& all) { return all[std::size_t(box.column * 2 + box.row * 3) / 2 % std::size(all)]; };
        if ((box.column + box.row) % 2)
            draw_spill(map, one_of(spills), place);
        else
            draw_sign(map, one_of(signs), place);
    });
}
