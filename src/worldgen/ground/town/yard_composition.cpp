#include "worldgen/ground/town/yard_composition.h"

#include "core/lifetime.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/places/painted_signs.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <string_view>
#include <vector>

using namespace worldgen;

namespace {

constexpr colour yellow = rgb(166, 122, 44), pale = rgb(138, 138, 126);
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
constexpr painted_sign signs[] = {{yellow, bay_seven}, {pale, way_out}, {yellow, bays}, {pale, way_back}, {yellow, bay_twelve}};

// Draws the cells of a picture for which `lies_on` is true. `first` is the cell of its upper left corner.
template <typename Test> void draw_on(const cell_area& view, sprite_id picture, double frame, cell first, Test lies_on)
{
    const sprite_facts& facts = sprite_info(picture);
    each_cell(area_of(first, facts.width / tile_size, facts.height / tile_size), [&](cell c) {
        const point from = c.corner() - first.corner();
        if (view.contains(c) && lies_on(c))
            draw_sprite_part(picture, frame, from.x, from.y, tile_size, tile_size, c.corner().x, c.corner().y);
    });
}

// What lies on slabs ends where they do.
void draw_on_slabs(const map_generator& map, const cell_area& view, sprite_id picture, double frame, cell first)
{
    draw_on(view, picture, frame, first, [&](cell c) { return has_slabs(map, c.column, c.row); });
}

void draw_in_the_middle(const map_generator& map, const cell_area& view, sprite_id picture, double frame, cell middle)
{
    const cell half = cell_at(sprite_info(picture).origin);
    draw_on_slabs(map, view, picture, frame, middle + cell{-half.column, -half.row});
}

// A heap may run out over the end of a yard, but broken slabs lie on the joints of whole ones.
void draw_smashed(const map_generator& map, const cell_area& view, cell middle, double frame)
{
    constexpr int slab = 2;  // cells
    static const sprite_id smashed("s_floor_smashed_slabs");
    draw_in_the_middle(map, view, smashed, frame, {cell_of(middle.column, slab) * slab, cell_of(middle.row, slab) * slab});
}

// A crane has run across the yard. Stripes warn along its upper rail, which the first half of the frames shows.
void draw_crane_rails(const map_generator& map, const cell_area& view, cell middle)
{
    constexpr int pieces = 6, gauge = 5;  // cells between the rails
    static const sprite_id rail("s_floor_crane_rail");
    const int length = sprite_info(rail).width / tile_size, variants = std::max(1, sprite_info(rail).frames / 2);
    for (const bool is_upper : {true, false})
        for (int piece = 0; piece < pieces; ++piece) {
            const cell first{middle.column + (piece - pieces / 2) * length, middle.row + (is_upper ? -gauge / 2 - 1 : gauge / 2)};
            draw_on_slabs(map, view, rail, double((is_upper ? 0 : variants) + piece % variants), first);
        }
}

void draw_heap(cell middle, double frame)
{
    static const sprite_id heaps("s_floor_yard_heap");
    draw_sprite(heaps, frame, middle.middle().x, middle.middle().y);
}

// Nine things follow one another so that any three by three boxes hold each of them once, and the next nine differ. One box of
// them stays calm.
struct figure {
    enum kind { calm, painted, poured, broken, played, railed, drained } what = calm;
    int number = 0;  // of a sign or a frame
};
using takes_turns = std::array<figure, 2>;
constexpr takes_turns figures[] = {{{{figure::painted, 0}, {figure::painted, 4}}}, {{{figure::poured, 0}, {figure::poured, 3}}},
    {{{figure::played}, {figure::broken, 1}}}, {}, {{{figure::railed}, {figure::painted, 2}}},
    {{{figure::poured, 2}, {figure::poured, 1}}}, {{{figure::broken, 0}, {figure::played}}},
    {{{figure::painted, 1}, {figure::railed}}}, {{{figure::drained}, {figure::broken, 2}}}};

const figure& figure_in(cell box)
{
    const takes_turns& both = figures[std::size_t(box.column + 3 * box.row) % std::size(figures)];
    return both[std::size_t(box.column / 3 + box.row / 3) % both.size()];
}

// Coal and tanks stand on it, and it has no slabs.
bool is_ballast(const map_generator& map, cell c)
{
    return map.area == area_id::industrial_area && map.grid_floor2.get(c.column, c.row) == floor_kind::rail_bed;
}

// Is it a yard, and not the narrow bed of a railway?
bool is_wide_ballast(const map_generator& map, cell c)
{
    constexpr int far = 4;
    const auto goes_on = [&](cell way) { return is_ballast(map, c + way * far); };
    return is_ballast(map, c) && std::ranges::count_if(headings, goes_on) > 2;
}

// An excavator has turned on the ballast, and left no trace on what lies beside it.
void draw_tracks(const map_generator& map, const cell_area& view, cell middle)
{
    static const sprite_id tracks("s_floor_crawler_tracks");
    const cell half = cell_at(sprite_info(tracks).origin);
    draw_on(view, tracks, 0, middle + cell{-half.column, -half.row}, [&](cell c) { return is_ballast(map, c); });
}

// Where a sign or a heap lies: where the least of it is hidden by houses and containers, or lies beyond the yard.
struct composition {
    cell box, middle;
};
constexpr int reach = 20;  // cells from its middle
room_state<std::optional<std::vector<composition>>> kept_compositions;

double share_hidden(const map_generator& map, cell middle)
{
    constexpr int half_width = 6, half_height = 4;
    const cell_area covered{
        middle.column - half_width, middle.row - half_height, middle.column + half_width, middle.row + half_height};
    std::vector<int> pieces;
    scenery_in(pixels_of(covered), pieces);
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
            const cell place = middle + way * aside;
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

// Paint and rails would confuse the lines of a football field next to them.
bool gives_way_to_a_field(const map_generator& map, cell middle)
{
    constexpr int aside = 14, below = 10;
    return std::ranges::any_of(compositions_on(map), [&](const composition& other) {
        return figure_in(other.box).what == figure::played && std::abs(other.middle.column - middle.column) < aside
            && std::abs(other.middle.row - middle.row) < below;
    });
}

// Rain and wheels have carried coal from the heaps that stand there, and water has gathered in the ruts.
void draw_coal_dust()
{
    constexpr int around_a_heap = 4;
    constexpr double far = 120, puddles = 45;
    constexpr point to_a_puddle{70, 44};
    constexpr std::array rain{1, 5};
    static const sprite_id standing("s_coal_heap"), spilled("s_floor_yard_heap"), marks("s_floor_yard_marks");
    const rectangle seen = visible_area();
    each_scenery_in({seen.left - far, seen.top - far, seen.right + far, seen.bottom + far}, [&](const scenery_piece& piece) {
        if (piece.sprite != standing)
            return;
        const point middle = piece.place + point{sprite_info(standing).width / 2.0, 0};
        random_source looks = looks_of(cell_at(middle));
        draw_sprite(spilled, around_a_heap, middle.x, middle.y);
        const point puddle = middle + to_a_puddle;
        const std::size_t shape = std::size_t(looks.whole(0, int(rain.size()) - 1));
        if (looks.chance(puddles))
            draw_sprite(marks, rain[shape], puddle.x, puddle.y);
    });
}

}

void draw_ballast_yards(const map_generator& map)
{
    const cell_area view = cells_in_view(map);
    for (const auto& [box, middle] : compositions_on(map))
        if (view.grown(reach).contains(middle) && is_wide_ballast(map, middle))
            draw_tracks(map, view, middle);
    draw_coal_dust();
}

void draw_plant_yards(const map_generator& map)
{
    static const sprite_id former_use("s_floor_plant_yards");
    const cell_area view = cells_in_view(map);
    const int kinds = sprite_info(former_use).frames;
    for (const auto& [box, middle] : compositions_on(map))
        if (view.grown(reach).contains(middle) && (box.column + 2 * box.row) % 3 == 0)
            draw_in_the_middle(map, view, former_use, (box.column / 3 + box.row) % kinds, middle);
}

void draw_yard_composition(const map_generator& map)
{
    static const sprite_id field("s_floor_chalk_field"), water("s_floor_running_water");
    const cell_area view = cells_in_view(map);
    for (const auto& [box, middle] : compositions_on(map)) {
        if (!view.grown(reach).contains(middle) || is_ballast(map, middle))
            continue;
        const auto& [what, number] = figure_in(box);
        if ((what == figure::painted || what == figure::railed) && gives_way_to_a_field(map, middle))
            continue;
        switch (what) {
        case figure::painted: draw_painted_sign(map, view, signs[std::size_t(number)], middle, bedding::paving); break;
        case figure::poured: draw_heap(middle, number); break;
        case figure::broken: draw_smashed(map, view, middle, number); break;
        case figure::played: draw_in_the_middle(map, view, field, 0, middle); break;
        case figure::railed: draw_crane_rails(map, view, middle); break;
        case figure::drained: draw_in_the_middle(map, view, water, 0, middle); break;
        case figure::calm: break;
        }
    }
}
