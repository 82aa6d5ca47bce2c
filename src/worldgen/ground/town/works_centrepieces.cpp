/*
 * Puts together what lies in one stretch of the industrial area. It goes through the clearings of
 * the whole map in order, gives a figure to those with enough room and no earlier figure close by,
 * and a field of flowers to the others. Only sites in the wanted stretch add to the result, but
 * all of them take part in the spacing. The parts are gathered in a list for the caller and not
 * drawn here.
 */
#include "worldgen/ground/town/works_centrepieces.h"

#include "worldgen/ground/land/ground_shown.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <cmath>

using namespace worldgen;
using namespace centrepiece_sites;

namespace {

// A track leads to the turntable from both sides. It bends away and gets lost in the grass.
void lay_siding(const map_generator& map, const site& where, std::vector<laid_part>& parts)
{
    static const sprite_id sleeper("s_floor_siding");
    constexpr double from = 92, to = length_of_siding * tile_size, apart = 8, lost_at_the_end = 70;
    random_source looks = looks_of(where.middle + cell{2, 0});
    for (const double side : {-1.0, 1.0}) {
        const double far = looks.real(10, 34), bend = far * either_way(looks);
        for (double out = from; out < to; out += apart) {
            // It runs from 0 near the turntable towards 1 at the far end. Squared, it keeps the
            // track straight at first: halfway out there is a quarter of the bend, and a sleeper
            // is missing with a chance of 17.5 percent, against nearly 70 at the end.
            const double along = (out - from) / (to - from);
            const point at = where.middle.corner() + point{side * out, bend * along * along};
            // Frame and loss are drawn before the soil is tested, so a sleeper that finds no soil
            // does not change the looks of those after it.
            const double frame = any_frame(sleeper, looks);
            const bool is_lost = looks.chance(lost_at_the_end * along * along);
            if (!is_lost && is_natural_soil(map, cell_at(at)) && is_bedding(map, cell_at(at), where.below))
                parts.push_back(whole_picture(sleeper, frame, at));
        }
    }
}

// A view has one figure, and fields of flowers around it.
bool lies_in_one_view(point a, point b)
{
    // An ellipse as wide and high as these radii. A figure 240 px across and 135 px down from
    // another gives about 0.71 and is too near, while one 480 px straight across gives 1 and is
    // allowed.
    constexpr double width = 480, height = 270;
    return std::hypot((a.x - b.x) / width, (a.y - b.y) / height) < 1;
}

}

centrepiece lay_by_the_works(const map_generator& map, cell number)
{
    constexpr int house = 1, turntable = 4, basin = 5;  // of `s_floor_clearing`
    constexpr std::array figures{turntable, basin, house};
    constexpr double enough = 0.6, border = 0.5;
    constexpr cell apart{20, 14};  // so that the next ones on all sides differ
    constexpr colour shaded = rgb(206, 202, 206);
    // In the order of `figures`, since one index picks both: the turntable goes with the first
    // field, the basin with the second.
    const std::array<plants_of_a_field, figures.size()> fields{
        {{"s_floor_flower_field", 6, 2, 0.5, shaded}, {"s_floor_flower_field", 15, 2, 0.5, shaded},
            {"s_floor_flower_field", 12, 2, 0.5, shaded}}};  // willowherb, yarrow, tansy
    centrepiece laid{bedding::lawn, {}, {}};
    std::vector<point> with_figures;
    for (const site& where : clearings_on(map)) {
        const point middle = where.middle.corner();
        const bool has_figure = where.room >= enough
            && std::ranges::none_of(with_figures, [&](point other) { return lies_in_one_view(other, middle); });
        if (has_figure)
            with_figures.push_back(middle);
        // This has to come after the spacing. If sites of other stretches were skipped earlier,
        // two stretches could each put a figure near their common border.
        if (where.middle.column / stretch.column != number.column || where.middle.row / stretch.row != number.row)
            continue;
        const int next_to_others = where.middle.column / apart.column + where.middle.row / apart.row;
        // With a seed of 0, a middle at column 45 and row 30 gives 2 + 2 = 4, and 4 % 3 = 1 is the
        // basin. The next block to the right gives 5 and so the house.
        const std::size_t kind = (std::size_t(next_to_others) + map_seed()) % figures.size();
        laid.middles.push_back(where.middle);
        if (!has_figure) {
            lay_field(map, where, fields[kind], laid.parts);
            continue;
        }
        lay_figure(map, where, "s_floor_clearing", figures[kind], laid.parts);
        if (figures[kind] == turntable)
            lay_siding(map, where, laid.parts);
        let_plants_in(map, where, fields[kind], laid.parts, border);
    }
    return laid;
}
