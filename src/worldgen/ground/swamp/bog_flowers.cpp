#include "worldgen/ground/swamp/bog_flowers.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/ground/land/laid_picture.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/swamp/bog_flower_pictures.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <optional>
#include <vector>

using namespace worldgen;
using namespace bog_flower_pictures;

namespace {

// A drift lies in the sun or in the shade, and turns from one to the other in a few steps. Its colours stay clear in the shade.
// Rosy heather takes turns with lilac heather within one drift. The violet beasts that hunt there are paler than either.
colour light_on(point place, int kind)
{
    constexpr double pale = 0.55;
    using steps = std::array<colour, 4>;
    constexpr steps lilac{rgb(170, 172, 222), rgb(188, 190, 232), rgb(204, 208, 240), rgb(232, 234, 252)};
    constexpr steps rosy{rgb(192, 158, 178), rgb(210, 176, 186), rgb(228, 196, 194), rgb(255, 226, 204)};
    constexpr steps warm{rgb(176, 176, 178), rgb(204, 196, 184), rgb(226, 212, 182), rgb(246, 226, 178)};
    constexpr point other_tones{70, 210};
    const bool is_lilac = meander((place + other_tones) * 0.7) > 0.25;
    const steps& light = kind == asphodel ? warm : is_lilac ? lilac : rosy;
    const double crest = meander(place * 1.9 + point{30, 140});  // lit crowns and dark hollows go through the whole drift
    const colour here = light[std::size_t(std::clamp(int(4 * sun_on_moor(place) + 2.2 * crest), 0, 3))];
    return kind == cotton_grass || kind == pale_grass ? mix_colours(here, white, pale) : here;
}

constexpr int single = 2, large = 4;  // of the sizes in a row

// How far inside its drift a cell lies, from 0 to 1.
double depth_in_drift(const map_generator& map, cell c)
{
    constexpr double thick = 0.7;
    int inside = 0, all = 0;
    for (const int far : {2, 3, 5})
        for (const cell way : headings) {
            inside += ground_shown_on(map, c + way * far).flowers.thickness > thick;
            ++all;
        }
    return double(inside) / all;
}

// Pale grass stands in fields, so that other lawns stay calm. Most of them lie on dry land.
double thickness_of_pale_grass(point at, floor_kind floor)
{
    constexpr double steepness = 5;
    const double from = floor == floor_kind::desert_grass ? 0.34 : 0.6;
    constexpr point other_islands{310, 170};
    return std::max(0.0, steepness * (meander((at + other_islands) * 0.42) - from));
}

bool is_beside_a_way(const map_generator& map, cell c)
{
    constexpr int reach = 2;
    return std::ranges::any_of(headings, [&](cell way) {
        const cell near = c + way * reach;
        const floor_kind floor = ground_shown_on(map, near).floor;
        return floor == floor_kind::dirt || floor == floor_kind::swamp_dirt || map.is_water(near);
    });
}

// Cotton grass stands in a few long drifts that lead along paths and shores. The lawns between them stay smooth.
double gap_in_cotton_grass(const map_generator& map, point at)
{
    constexpr double from = 0.62, beside_a_way = 0.28, steepness = 4;
    constexpr point other_drifts{120, 430};
    const double drift = meander((at + other_drifts) * 0.5) + (is_beside_a_way(map, cell_at(at)) ? beside_a_way : 0);
    return std::max(0.0, steepness * (from - drift));
}

// A drift is bright at its rim. Its heart is a calm mat, around which spires stand in groups.
int frame_of_cushion(int kind, double fullness, double depth, point at, random_source& looks)
{
    constexpr double calm_from = 0.8, spires_from = 0.38;
    const int size = std::clamp(single + int(fullness * large) - int(looks.whole(0, 2)), single, sizes - 1);
    if (kind != asphodel && kind != heather)
        return frame_of(kind, size);
    const int row = frame_of(other_forms + kind - asphodel, 0), form = int(looks.whole(0, forms - 1));
    if (depth + 0.1 * meander(at * 0.9) > calm_from)
        return row + form;
    if (meander(at * 1.1 + point{90, 40}) > spires_from)
        return row + forms + form;
    return frame_of(kind, size);
}

// Lawns of moss have pale grass, and hollows cotton grass.
int kind_on(const ground_shown& ground)
{
    constexpr double wet_below = 0.25;
    if (ground.flowers.thickness <= 0)
        return pale_grass;
    return ground.height < wet_below ? cotton_grass : ground.flowers.kind;
}

bool has_soil_for(int kind, const map_generator& map, cell c, floor_kind floor)
{
    if (floor == floor_kind::dirt || is_paved(floor))
        return false;
    return kind != pale_grass || (floor != floor_kind::swamp_dirt && is_natural_soil(map, c));
}

// How full a cushion is. None grows at 0 or below. Cushions are largest where a drift is thickest, and moss shows in its gaps.
double fullness_at(const map_generator& map, point at, int kind, const ground_shown& ground)
{
    constexpr double bare_moss = 0.42;
    constexpr std::array<double, other_forms> gaps{0.3, 0.2, 0, 0};  // heather stands in carpets
    const double thickness = kind == pale_grass ? thickness_of_pale_grass(at, ground.floor) : ground.flowers.thickness;
    const double between_drifts = kind == cotton_grass ? gap_in_cotton_grass(map, at) : 0;
    return thickness - 2 * std::max(0.0, meander(at * 2.4) - bare_moss) - gaps[std::size_t(kind)] - between_drifts;
}

std::optional<laid_picture> cushion_at(const map_generator& map, point at, random_source& looks)
{
    static const sprite_id flowers("s_floor_bog_flowers");
    constexpr double thin = 0.3;
    const cell c = cell_at(at);
    if (!map.grid_tile.inside(c) || !map.is_walkable(c))
        return {};
    const ground_shown ground = ground_shown_on(map, c);
    const int kind = kind_on(ground);
    if (!has_soil_for(kind, map, c, ground.floor))
        return {};
    const double fullness = fullness_at(map, at, kind, ground);
    const bool is_single = fullness < thin;
    if (fullness <= 0 || (is_single && (kind == cotton_grass || looks.chance(80))))
        return {};
    const int frame = is_single ? frame_of(kind, int(looks.whole(0, single - 1)))
                                : frame_of_cushion(kind, fullness, depth_in_drift(map, c), at, looks);
    const point foot = at + point{0, kind == pale_grass ? double(looks.whole(-5, 5)) : 0};  // or one would see its rows
    return laid_picture{flowers, double(frame), foot, kind == pale_grass ? 1 : either_way(looks), light_on(at, kind)};
}

// Cushions stand in staggered rows, and each hides the foot of those behind it.
std::vector<laid_picture> cushions_in(const map_generator& map, const cell_area& view)
{
    constexpr int apart = 21, rows_apart = 11;  // px
    const rectangle area = pixels_of(view.grown(1));
    std::vector<laid_picture> found;
    each_cell(
        {cell_of(area.left, apart), cell_of(area.top, rows_apart), cell_of(area.right, apart), cell_of(area.bottom, rows_apart)},
        [&](cell one) {
            random_source looks = looks_of(one);
            const double aside = double(looks.whole(-4, 4)), down = double(looks.whole(-2, 2));
            const double shift = one.row % 2 ? 0.5 : 0;
            if (const auto cushion = cushion_at(map, {(one.column + shift) * apart + aside, one.row * rows_apart + down}, looks))
                found.push_back(*cushion);
        });
    std::ranges::stable_sort(found, {}, [](const laid_picture& one) { return one.at.y; });
    return found;
}

}

void draw_bog_flowers(const map_generator& map, const cell_area& view) { draw_all(cushions_in(map, view)); }

laid_picture bog_cushion(int kind, int size, point at, random_source& looks)
{
    static const sprite_id flowers("s_floor_bog_flowers");
    return {flowers, double(frame_of(kind, size)), at, kind == pale_grass ? 1 : either_way(looks), light_on(at, kind)};
}
