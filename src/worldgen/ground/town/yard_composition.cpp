#include "worldgen/ground/town/yard_composition.h"

#include "core/lifetime.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/town/paving_drawing.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

using namespace worldgen;

namespace {

// A sign, a letter for each cell: # is full, a, b, c and d lack a corner, / is striped, - and | are lines. The letters are in the
// order of the pictures.
constexpr std::string_view pieces = "#abcd/-|";
constexpr colour yellow = rgb(166, 122, 44), pale = rgb(138, 138, 126);

struct sign {
    colour tint;
    std::span<const std::string_view> rows;
};
constexpr std::string_view bay_seven[] = {"////////////", "............", "..a#b..##b..", "..#.#....#..", "..#.#...ad..",
    "..#.#...#...", "..c#d...#...", "............", "////////////"};
constexpr std::string_view way_out[] = {
    ".......#b...", ".......##b..", "###########b", "###########d", ".......##d..", ".......#d..."};
constexpr std::string_view bays[] = {
    "|...|...|...|", "|.a.|a#b|##b|", "|##.|..#|.#d|", "|.#.|ad.|..#|", "|.#.|###|##d|", "|...|...|...|", "/////////////"};
constexpr std::string_view way_back[] = {
    "...a#.......", "..a##.......", "a###########", "c###########", "..c##.......", "...c#......."};
constexpr std::string_view bay_twelve[] = {"////////////", "............", "...a#..a#b..", "....#..#.#..", "....#...ad..",
    "....#..ad...", "....#..###..", "............", "////////////"};
constexpr sign signs[] = {{yellow, bay_seven}, {pale, way_out}, {yellow, bays}, {pale, way_back}, {yellow, bay_twelve}};

void draw_sign(const map_generator& map, const cell_area& view, const sign& shown, cell middle)
{
    constexpr int variants = 4;
    static const sprite_id paint("s_floor_paint_pieces");
    const int width = int(shown.rows[0].size()), height = int(shown.rows.size());
    const cell first = middle + cell{-width / 2, -height / 2};
    each_cell(area_of(first, width, height), [&](cell c) {
        const char letter = shown.rows[std::size_t(c.row - first.row)][std::size_t(c.column - first.column)];
        const std::size_t piece = pieces.find(letter);
        if (piece == pieces.npos || !view.contains(c) || !has_slabs(map, c.column, c.row))
            return;
        const double worn = ground_shown_on(map, c).growth,
                     frame = double(int(piece) * variants + looks_of(c).whole(0, variants - 1));
        draw_sprite(paint, frame, c.corner().x, c.corner().y, 1, 1, 0, shown.tint, 1 - 0.35 * worn);
    });
}

// What lies flat on a yard is put together out of blots, in layers, so that it has a dark foot and a lit crest. Each layer lies
// between two depths, which are 1 in the middle: nobody sees a foot below the middle of a heap.
struct spill_layer {
    double from, to;
    point shift;
    colour tint;
    double alpha = 1;
};
constexpr double dust = -0.16, edge = 0.08, covered_from = 0.55, crest = 0.5, middle_of_all = 2;
constexpr spill_layer iron[] = {{dust, 0.3, {}, rgb(116, 72, 56), 0.3}, {edge, covered_from, {1, 2}, rgb(70, 42, 38)},
    {edge, middle_of_all, {}, rgb(114, 70, 56)}, {crest, middle_of_all, {-1, -1}, rgb(130, 82, 62)}};
constexpr spill_layer sulphur[] = {{dust, 0.3, {}, rgb(126, 114, 66), 0.3}, {edge, covered_from, {1, 2}, rgb(78, 70, 42)},
    {edge, middle_of_all, {}, rgb(126, 114, 68)}, {crest, middle_of_all, {-1, -1}, rgb(142, 128, 74)}};
constexpr spill_layer moss[] = {{dust, 0.3, {}, rgb(70, 84, 56), 0.5}, {edge, covered_from, {1, 2}, rgb(40, 52, 42)},
    {edge, covered_from, {-1, -1}, rgb(122, 134, 74)}, {edge, middle_of_all, {}, rgb(72, 92, 62)},
    {crest, middle_of_all, {}, rgb(88, 106, 64)}};
constexpr std::span<const spill_layer> spills[] = {moss, iron, sulphur};

void draw_spill(
    const map_generator& map, const cell_area& view, std::span<const spill_layer> layers, cell middle, double half_width)
{
    const double half_height = 0.55 * half_width;  // cells
    const auto depth_at = [&](cell c) {
        const double out = std::hypot((c.column - middle.column) / half_width, (c.row - middle.row) / half_height);
        return 1 - out + 0.7 * (ground_shown_on(map, c).growth - 0.4);
    };
    const auto is_on_slabs = [&](int column, int row) { return has_slabs(map, column, row); };
    std::vector<std::pair<cell, double>> covered;
    each_cell(area_of(middle).grown(int(half_width) + 2), [&](cell c) {
        if (!view.contains(c))
            return;
        if (const double depth = depth_at(c);
            depth > layers[0].from && is_on_slabs(c.column, c.row) && neighbours(c, is_on_slabs).all())
            covered.emplace_back(c, depth);
    });
    static const sprite_id blots("s_floor_spilled");
    for (const auto& [from, to, shift, tint, alpha] : layers)
        for (const auto& [c, depth] : covered) {
            if (depth < from || depth > to)
                continue;
            random_source looks = looks_of(c);
            const point at = c.middle() + point{double(looks.whole(-4, 4)), double(looks.whole(-4, 4))} + shift;
            draw_sprite(blots, double(looks.whole(0, sprite_info(blots).frames - 1)), at.x, at.y, 1, 1, 0, tint, alpha);
        }
}

// Where a sign or a heap lies: where the least of it is hidden by houses and containers, or lies beyond the slabs.
struct composition {
    cell box, middle;
};
room_state<std::optional<std::vector<composition>>> kept_compositions;

double share_hidden(const map_generator& map, cell middle)
{
    constexpr int half_width = 6, half_height = 4;
    const cell_area covered{
        middle.column - half_width, middle.row - half_height, middle.column + half_width, middle.row + half_height};
    const point from = cell{covered.left, covered.top}.corner(), to = cell{covered.right + 1, covered.bottom + 1}.corner();
    std::vector<int> pieces;
    scenery_in({from.x, from.y, to.x, to.y}, pieces);
    int hidden = 0, all = 0;
    each_cell(covered, [&](cell c) {
        const auto covers = [&](int piece) { return scenery(piece)->area.contains(c.middle()); };
        hidden += !has_slabs(map, c.column, c.row) || std::ranges::any_of(pieces, covers);
        ++all;
    });
    return double(hidden) / all;
}

const std::vector<composition>& compositions_on(const map_generator& map)
{
    if (*kept_compositions)
        return **kept_compositions;
    constexpr int width = 17, height = 12, aside = 3;  // cells
    constexpr double most_hidden = 0.6;
    std::vector<composition> found;
    each_cell(area_of({}, map.grid_tile_w / width, map.grid_tile_h / height), [&](cell box) {
        const cell middle{box.column * width + width / 2, box.row * height + height / 2};
        cell best = middle;
        double least = share_hidden(map, middle);
        if (least == 1)  // no yard
            return;
        for (const cell way : {cell{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
            const cell place = middle + cell{way.column * aside, way.row * aside};
            if (const double hidden = share_hidden(map, place); hidden < least) {
                least = hidden;
                best = place;
            }
        }
        if (least < most_hidden)
            found.push_back({box, best});
    });
    return kept_compositions->emplace(std::move(found));
}

}

void draw_yard_composition(const map_generator& map)
{
    constexpr int reach = 9;  // cells
    const cell_area view = cells_in_view(map);
    for (const auto& [box, middle] : compositions_on(map)) {
        if (!view.grown(reach).contains(middle))
            continue;
        const auto one_of = [&](const auto& all) { return all[std::size_t(box.column * 2 + box.row * 3) / 2 % std::size(all)]; };
        const bool is_plant = map.area == area_id::power_plant, has_spill = (box.column + box.row) % 2;
        if (is_plant && (box.column + box.row) % 4)  // its ground belongs to the crystal
            continue;
        if (has_spill)
            draw_spill(map, view, one_of(spills), middle, looks_of(middle).real(3, 4.8));
        else
            draw_sign(map, view, one_of(signs), middle);
    }
}
