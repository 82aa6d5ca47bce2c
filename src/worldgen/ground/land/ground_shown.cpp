#include "worldgen/ground/land/ground_shown.h"

#include "core/lifetime.h"
#include "engine/graphics/draw.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/cliffs.h"
#include "worldgen/ground/land/kept.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/power_plant/ashland.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

room_state<kept_by_cell<ground_shown>> seen;
room_state<ground_shown> beyond;  // the map's edge

// The sides of patches swing far in long bends and a little in short ones.
cell cell_beside(cell c)
{
    constexpr double far = 18, little = 13;
    const point at = c.middle();
    const point bend{meander({at.x / 3, at.y * 0.7}), meander({at.x * 0.7, at.y / 3})};
    const double bay = meander({at.y * 1.6, at.x * 1.3});
    return cell_at(at + bend * far + point{bay, -bay} * little);
}

// Each place shows what most cells around it have. So patches are whole and round, and nothing is left of single cells.
void choose_soil(const map_generator& map, ground_shown& shown)
{
    constexpr int most = 5, all = 9;
    std::array<int, 16> counts{};  // by floor_kind, from none on
    const cell c = shown.beside;
    each_cell(area_of(c).grown(1), [&](cell near) {
        const floor_kind kind = map.grid_floor2.get(near);
        const int count = ++counts[std::size_t(int(kind) + 1) % counts.size()];
        if (count == most)
            shown.floor = kind;
        shown.is_covered =
            count == all && (kind == floor_kind::dirt || kind == floor_kind::grass || kind == floor_kind::forest_grass);
    });
}

// The swamp's soil follows the lie of its land, so that it lies in broad stretches.
floor_kind soil_of_moor(point place)
{
    switch (moorland_at(place)) {
    case moorland::mud: return floor_kind::swamp_dirt;
    case moorland::carpet: return floor_kind::grass;
    case moorland::moss: return floor_kind::none;
    case moorland::sedge: return floor_kind::desert_grass;
    case moorland::path: return floor_kind::dirt;
    }
    return floor_kind::none;
}

// The plant's poppies grow in round drifts on open land, neither in the beds of yards nor by the pools.
blight poppies_on(const map_generator& map, cell c, blight poison)
{
    constexpr int from_paving = 3;
    constexpr double thick = 0.4;
    const double thickness = poison == blight::mire ? 0 : poppies_at(c.middle());
    if (thickness <= 0 || holds(map.grid_floor2, area_of(c).grown(from_paving), floor_kind::concrete))
        return blight::none;
    return thickness < thick ? blight::fringe : blight::withered;
}

blight surface_of(const map_generator& map, cell c, blight poison)
{
    if (map.grid_floor2.get(c) == floor_kind::concrete)
        return blight::none;
    if (map.area == area_id::power_plant)
        return poppies_on(map, c, poison);
    const neighbours wet(c, [&](cell near) { return map.is_water(near); });
    const bool is_shore = wet.any() && !wet.all() && (map.is_water(c) || looks_of(c).chance(45));
    return is_shore ? blight::mire : poison;
}

// Broad hollows are cooler and darker than plateaus, in a few clear steps. Ash has colours of its own, and the works stand on
// sand.
colour tint_of_soil(area_id area, double height)
{
    if (area == area_id::power_plant)
        return white;
    constexpr std::array<colour, 4> steps{rgb(194, 208, 208), rgb(211, 219, 213), rgb(227, 229, 221), rgb(243, 240, 228)};
    constexpr std::array<colour, 4> sandy_steps{rgb(224, 220, 210), rgb(236, 230, 216), rgb(247, 240, 224), rgb(255, 248, 230)};
    constexpr std::array<colour, 4> sunny_steps{rgb(208, 217, 222), rgb(224, 229, 224), rgb(241, 238, 224), rgb(255, 248, 226)};
    if (area == area_id::city)  // whose lawns lie open to the evening sun
        return sunny_steps[std::size_t(std::clamp(int(height * 4), 0, 3))];
    const bool is_sandy = area == area_id::industrial_area || area == area_id::makeshift_camp;
    return (is_sandy ? sandy_steps : steps)[std::size_t(std::clamp(int(height * 4), 0, 3))];
}

// Bare earth lies in whole yards. Where the meadow begins, its edge bends.
bool is_among_yards(const map_generator& map, cell c)
{
    constexpr int around = 3, enough = 31;  // of 49 cells, so that nothing is left of small yards
    constexpr double bend = 7;
    int trodden = 0;
    each_cell(area_of(c).grown(around), [&](cell near) {
        trodden += map.grid_floor2.get(near) == floor_kind::dirt
            || map.is_rail({cell_of(near.column, tiles_a_way), cell_of(near.row, tiles_a_way)});
    });
    return trodden > enough + bend * meander(c.middle() * 0.6);
}

// Beds between the slabs of the works lie in the sun, or they would look like dark stains.
double openness_of_beds(const map_generator& map, cell c, double open)
{
    constexpr int around = 4, share = 3;
    constexpr double meadow = 0.5;
    if (map.area != area_id::industrial_area || open > meadow)
        return open;
    int paved = 0, all = 0;
    each_cell(area_of(c).grown(around), [&](cell near) {
        paved += map.grid_floor2.get(near) == floor_kind::concrete;
        ++all;
    });
    return share * paved > all ? meadow : open;
}

void lay_carpet(const map_generator& map, cell c, point place, ground_shown& shown)
{
    const bool is_yard = map.area == area_id::makeshift_camp && shown.floor != floor_kind::none && is_among_yards(map, c);
    const auto is_mire = [&](cell way) { return poison_around(place + way.corner()) == blight::mire; };
    shown.openness = openness_beside_wood(map, place);
    shown.is_wild =
        !is_paved(shown.floor) && !is_yard && !(shown.surface == blight::mire && std::ranges::all_of(headings, is_mire));
    if (!shown.is_wild)
        return;
    shown.floor = floor_kind::none;
    shown.is_covered = shown.surface != blight::mire;  // which shows in the bays of a carpet's edge
}

ground_shown look_at(const map_generator& map, cell c)
{
    const point middle = has_glades() ? wandering(c.middle()) : c.middle();
    const blight poison = poison_around(middle);
    ground_shown shown{poison, surface_of(map, c, poison), lie_at(middle), height_at(middle), growth_at(middle),
        map.area == area_id::swamp ? flowers_of_bog(middle) : flower_drift{}, white, cell_beside(c)};
    shown.tint = map.area == area_id::swamp ? tint_of_moor(middle) : tint_of_soil(map.area, shown.height);
    const floor_kind own = map.grid_floor2.get(c);
    const floor_kind other = map.grid_floor2.get(shown.beside);
    if (map.area == area_id::swamp)  // where ballast has sunk into the mud
        shown.floor = own == floor_kind::concrete ? own : soil_of_moor(middle);
    else if (is_paved(own) || is_paved(other))  // so that paving keeps its straight edges
        shown.floor = own;
    else
        choose_soil(map, shown);
    if (has_glades())
        lay_carpet(map, c, middle, shown);
    if (map.area == area_id::city && shown.floor == floor_kind::dirt) {  // grass has closed over its paths
        shown.floor = floor_kind::none;
        shown.is_covered = false;
    }
    return shown;
}

}

const ground_shown& ground_shown_on(const map_generator& map, cell c)
{
    if (!map.grid_floor2.inside(c))
        return *beyond = look_at(map, c);
    return seen->at(c, map.grid_floor2.columns(), map.grid_floor2.rows(), [&] { return look_at(map, c); });
}

// There is most wood around a place in its corners, which the bays round off.
bool is_beside_wood(const map_generator& map, point place)
{
    constexpr int farthest = 4, across = 2 * farthest + 1;
    constexpr double usual = 0.15, swing = 0.17, ragged = 0.05;
    int wood = 0;
    each_cell(area_of(cell_at(place)).grown(farthest), [&](cell near) { wood += is_rock(map, near); });
    const double bend = swing * meander(place * 0.55) + ragged * meander(place * 1.7);
    return wood > 0 && double(wood) / (across * across) > usual + bend;
}

double openness_beside_wood(const map_generator& map, point place)
{
    constexpr double below_ferns = 0.4;
    const double open = openness_of_beds(map, cell_at(place), openness_at(place));
    return open > below_ferns && is_beside_wood(map, place) ? below_ferns : open;
}

bool is_natural_soil(const map_generator& map, cell c)
{
    const cell way = c / tiles_a_way;
    return map.grid_tile.inside(c) && !map.is_water(c) && !is_paved(ground_shown_on(map, c).floor) && !map.is_road(way)
        && !map.is_rail(way);
}
