#include "worldgen/ground/town/yard_composition.h"

#include "core/lifetime.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/patterned_ground.h"
#include "worldgen/ground/town/paving_drawing.h"

#include <algorithm>
#include <array>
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

// A heap may run out over the end of a yard, but broken slabs lie where slabs are, and on their joints.
void draw_smashed(const map_generator& map, const cell_area& view, cell middle, double frame)
{
    constexpr int slab = 2;  // cells
    static const sprite_id smashed("s_floor_smashed_slabs");
    const sprite_facts& picture = sprite_info(smashed);
    const cell half = cell_at(picture.origin),
               first{cell_of(middle.column, slab) * slab - half.column, cell_of(middle.row, slab) * slab - half.row};
    each_cell(area_of(first, picture.width / tile_size, picture.height / tile_size), [&](cell c) {
        const point from = c.corner() - first.corner();
        if (view.contains(c) && has_slabs(map, c.column, c.row))
            draw_sprite_part(smashed, frame, from.x, from.y, tile_size, tile_size, c.corner().x, c.corner().y);
    });
}

void draw_heap(cell middle, double frame)
{
    static const sprite_id heaps("s_floor_yard_heap");
    draw_sprite(heaps, frame, middle.middle().x, middle.middle().y);
}

// The power plant's yards tell what they were for. Only slabs show it.
struct part_of_story {
    double frame;
    point from, at;
    double width;
};
room_state<kept_for_view<std::vector<part_of_story>>> kept_stories;

void add_story(const map_generator& map, cell middle, double frame, std::vector<part_of_story>& parts)
{
    const sprite_facts& picture = sprite_info(sprite_id("s_floor_plant_yards"));
    const cell first = middle + cell{-picture.width / tile_size / 2, -picture.height / tile_size / 2};
    for (int row = 0; row < picture.height / tile_size; ++row)
        for (int column = 0; column < picture.width / tile_size; ++column) {
            const cell c = first + cell{column, row};
            if (!has_slabs(map, c.column, c.row))
                continue;
            const bool goes_on = column > 0 && has_slabs(map, c.column - 1, c.row);
            if (!goes_on)
                parts.push_back({frame, c.corner() - first.corner(), c.corner(), 0});
            parts.back().width += tile_size;
        }
}

void draw_stories(const std::vector<part_of_story>& parts)
{
    const sprite_id picture("s_floor_plant_yards");
    for (const auto& [frame, from, at, width] : parts)
        draw_sprite_part(picture, frame, from.x, from.y, width, tile_size, at.x, at.y);
}

// Nine things follow one another so that any three by three boxes hold each of them once, and the next nine differ. Two boxes of
// them stay calm.
struct figure {
    enum kind { painted, poured, broken, calm } what;
    std::array<int, 2> numbers;  // of signs or of frames
};
constexpr figure figures[] = {{figure::painted, {0, 4}}, {figure::poured, {0, 3}}, {figure::broken, {0, 2}}, {figure::calm, {}},
    {figure::painted, {2, 2}}, {figure::poured, {2, 1}}, {figure::broken, {1, 3}}, {figure::painted, {1, 3}}, {figure::calm, {}}};

// Coal and tanks stand on it, and it has no slabs.
bool is_ballast(const map_generator& map, cell c)
{
    return map.area == area_id::industrial_area && map.grid_floor2.get(c.column, c.row) == floor_kind::rail_bed;
}

// Is it a yard, and not the narrow bed of a railway?
bool is_wide_ballast(const map_generator& map, cell c)
{
    constexpr int far = 4;
    const auto goes_on = [&](cell way) { return is_ballast(map, c + cell{way.column * far, way.row * far}); };
    return is_ballast(map, c) && std::ranges::count_if(headings, goes_on) > 2;
}

// An excavator has turned on the ballast, and left no trace on what lies beside it.
void draw_tracks(const map_generator& map, const cell_area& view, cell box, cell middle)
{
    static const sprite_id tracks("s_floor_crawler_tracks");
    const sprite_facts& picture = sprite_info(tracks);
    const double frame = double((box.column + 2 * box.row) % picture.frames);
    const cell half = cell_at(picture.origin), first = middle + cell{-half.column, -half.row};
    each_cell(area_of(first, picture.width / tile_size, picture.height / tile_size), [&](cell c) {
        const point from = c.corner() - first.corner();
        if (view.contains(c) && is_ballast(map, c))
            draw_sprite_part(tracks, frame, from.x, from.y, tile_size, tile_size, c.corner().x, c.corner().y);
    });
}

// Where a sign or a heap lies: where the least of it is hidden by houses and containers, or lies beyond the yard.
struct composition {
    cell box, middle;
};
constexpr int reach = 9;  // cells from its middle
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
        hidden += (!has_slabs(map, c.column, c.row) && !is_ballast(map, c)) || std::ranges::any_of(pieces, covers);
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

// Rain and wheels have carried coal from the heaps that stand there, and water has gathered in the ruts.
void draw_coal_dust()
{
    constexpr int first_frame = 4, frames = 2;
    constexpr double far = 120, puddles = 45;
    constexpr point to_a_puddle{70, 44};
    constexpr std::array rain{1, 5};
    static const sprite_id standing("s_coal_heap"), spilled("s_floor_yard_heap"), marks("s_floor_yard_marks");
    const rectangle seen = visible_area();
    std::vector<int> pieces;
    scenery_in({seen.left - far, seen.top - far, seen.right + far, seen.bottom + far}, pieces);
    for (const int number : pieces) {
        const scenery_piece& piece = *scenery(number);
        if (piece.sprite != standing)
            continue;
        const point middle = piece.place + point{sprite_info(standing).width / 2.0, 0};
        random_source looks = looks_of(cell_at(middle));
        draw_sprite(spilled, double(first_frame + looks.whole(0, frames - 1)), middle.x, middle.y);
        const point puddle = middle + to_a_puddle;
        const std::size_t shape = std::size_t(looks.whole(0, int(rain.size()) - 1));
        if (looks.chance(puddles))
            draw_sprite(marks, rain[shape], puddle.x, puddle.y);
    }
}

}

void draw_ballast_yards(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    for (const auto& [box, middle] : compositions_on(map))
        if (view.grown(reach).contains(middle) && is_wide_ballast(map, middle))
            draw_tracks(map, view, box, middle);
    draw_coal_dust();
}

void draw_plant_yards(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    draw_stories(kept_stories->in(view, [&] {
        const int stories = sprite_info(sprite_id("s_floor_plant_yards")).frames;
        std::vector<part_of_story> parts;
        for (const auto& [box, middle] : compositions_on(map))
            if (view.grown(reach).contains(middle) && (box.column + 2 * box.row) % 3 == 0)
                add_story(map, middle, (box.column / 3 + box.row) % stories, parts);
        return parts;
    }));
}

void draw_yard_composition(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    for (const auto& [box, middle] : compositions_on(map)) {
        if (!view.grown(reach).contains(middle))
            continue;
        if (is_ballast(map, middle))
            continue;
        const auto& [what, numbers] = figures[std::size_t(box.column + 3 * box.row) % std::size(figures)];
        const int number = numbers[std::size_t(box.column / 3 + box.row / 3) % numbers.size()];
        switch (what) {
        case figure::painted: draw_sign(map, view, signs[std::size_t(number)], middle); break;
        case figure::poured: draw_heap(middle, number); break;
        case figure::broken: draw_smashed(map, view, middle, number); break;
        case figure::calm: break;
        }
    }
}
