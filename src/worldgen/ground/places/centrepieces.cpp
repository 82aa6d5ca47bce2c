#include "worldgen/ground/places/centrepieces.h"

#include "core/lifetime.h"
#include "worldgen/ground/land/flower_field.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/land/seen_cells.h"
#include "worldgen/ground/places/centrepiece_parts.h"
#include "worldgen/ground/places/city_centrepieces.h"
#include "worldgen/ground/places/clearing_figures.h"
#include "worldgen/ground/places/meadow_centrepieces.h"
#include "worldgen/ground/wild/brook_pictures.h"
#include "worldgen/ground/wild/wood_carpets.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <numbers>
#include <vector>

using namespace worldgen;
using namespace centrepiece_sites;
using clearing_figures::figure;

namespace {

room_state<kept_by_box<centrepiece>> known;  // by stretch

// The carpets of a clearing creep over what lies in it, so that no two look the same.
void let_carpets_creep(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    static const sprite_id tufts("s_floor_tuft");
    constexpr double across = 90, down = 72, apart = 0.11;
    constexpr colour lit = rgb(206, 208, 204);
    random_source looks = looks_of(where.middle + cell{1, 0});
    for (double angle = 0; angle < 2 * std::numbers::pi; angle += apart) {
        const point way{std::cos(angle), std::sin(angle)};
        const double out = 1.12 + 0.2 * meander(where.middle.corner() + way * 60) - 0.01 * double(looks.whole(0, 9));
        const point at = where.middle.corner() + where.shift + point{way.x * across, way.y * down} * out;
        const wood_carpet own = carpet_on(map, cell_at(at));
        const int frame = int(own) * tufts_of_a_carpet + int(looks.whole(0, tufts_of_a_carpet - 1));
        if (own != wood_carpet::none && out < 1.08)
            parts.push_back(
                whole_picture(tufts, frame, at, mix_colours(ground_shown_on(map, cell_at(at)).tint, white, 0.5) & lit));
    }
}

// The prologue's land is the same for every seed, and so is what one remembers of it: the nearest of these.
figure figure_in_the_valley(cell c)
{
    using enum figure;
    struct known_place {
        cell where;
        figure what;
    };
    constexpr std::array<known_place, 6> places{{{first_fire, sun}, {{123, 77}, fountain}, {{114, 62}, house},
        {{45, 188}, honeycomb}, {{57, 68}, labyrinth}, {{99, 197}, garden}}};
    return std::ranges::min_element(places, {}, [&](const known_place& one) {
        return std::hypot(one.where.column - c.column, one.where.row - c.row);
    })->what;
}

// Irises stand on one side of the dry fountain, as nothing of that is mirrored.
void plant_the_fountain(point middle, std::vector<laid_part>& parts)
{
    using namespace brook_pictures;
    struct find {
        int variant;
        point aside;
    };
    constexpr std::array<find, 3> irises{{{0, {-27, 3}}, {1, {-21, 10}}, {0, {-14, 18}}}};
    for (const auto& [variant, aside] : irises)
        parts.push_back(whole_picture("s_floor_valley_brook", frame_of(herbs, variant), middle + aside));
}

// The prologue begins at a fire in the middle of a sun of stones. Each other large clearing of the woods has the floor of a
// house, a garden or a labyrinth, and smaller ones have a field of flowers.
centrepiece lay_in_the_woods(const map_generator& map, cell number)
{
    using enum figure;
    constexpr colour shaded = rgb(200, 196, 206);
    constexpr int cornflowers = flower_field::frame_of(flower_field::cornflowers), daisies = 0;
    struct find {
        figure in_large_ones;
        plants_of_a_field in_small_ones;
    };
    const find finds[]{{house, all_frames_of("s_floor_poppies")},
        {garden, {"s_floor_flower_field", cornflowers, flower_field::sizes, 0.5, shaded}},
        {labyrinth, {"s_floor_flowers", daisies, 3, 0.7, shaded}}};
    centrepiece laid{bedding::lawn, {}, {}};
    int next_to_others = int(map_seed() % 60);
    for (const site& where : clearings_on(map)) {
        const find& own = finds[std::size_t(next_to_others++) % std::size(finds)];
        if (where.middle.column / stretch.column != number.column || where.middle.row / stretch.row != number.row)
            continue;
        laid.middles.push_back(where.middle);
        if (where.room >= room_for_a_figure) {
            const figure shown = map.area == area_id::prologue ? figure_in_the_valley(where.middle) : own.in_large_ones;
            lay_figure(map, where, "s_floor_clearing", shown, laid.parts);
            if (shown == fountain)
                plant_the_fountain(where.middle.corner() + where.shift, laid.parts);
            let_carpets_creep(map, where, laid.parts);
        } else
            lay_field(map, where, own.in_small_ones, laid.parts);
    }
    return laid;
}

centrepiece lay_centrepiece(const map_generator& map, cell number)
{
    switch (map.area) {
    case area_id::city: return lay_in_the_city(map, number);
    case area_id::industrial_area:
    case area_id::mall: return lay_on_meadows(map, number);
    case area_id::forest:
    case area_id::prologue: return lay_in_the_woods(map, number);
    default: return {};
    }
}

// Calls `visit` for each stretch whose centrepiece may reach into an area of cells.
template <typename Visit> void each_centrepiece_near(const map_generator& map, const cell_area& cells, Visit visit)
{
    const int reach = map.area == area_id::industrial_area ? length_of_siding : half_width;
    known->each_near(
        cells.grown(reach), stretch, {map.grid_tile_w, map.grid_tile_h},
        [&](cell number) { return lay_centrepiece(map, number); }, visit);
}

}

void draw_centrepieces(const map_generator& map, bedding below)
{
    each_centrepiece_near(map, cells_in_view(map), [&](const centrepiece& one) {
        if (one.below == below)
            draw_all(one.parts);
    });
}

bool lies_in_a_centrepiece(const map_generator& map, cell c)
{
    constexpr double edge = 1.2;  // as a share of its size
    bool lies_there = false;
    each_centrepiece_near(map, area_of(c), [&](const centrepiece& one) {
        for (const cell middle : one.middles)
            lies_there |=
                std::hypot((c.column - middle.column + 0.5) / half_width, (c.row - middle.row + 0.5) / half_height) < edge;
    });
    return lies_there;
}
