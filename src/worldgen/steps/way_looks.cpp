// Streets and rails are drawn in stretches of three tiles, each of which shows one large thing or is plain. Which one it is
// depends on place and seed alone.

#include "core/find.h"
#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/steps/steps.h"

#include <array>
#include <span>
#include <string_view>

namespace worldgen {

namespace {

constexpr int tiles_a_stretch = 3;

// The first tile of each is the plain one, which also stands beside crossings and bends.
constexpr std::array<tile, 3> across{1, 12, 13}, upright{5, 14, 15};

struct share_of_looks {
    area_id area;
    double plain, bare;  // percent; the rest is green
};
constexpr share_of_looks shares[] = {{area_id::city, 15, 50}, {area_id::mall, 10, 40}, {area_id::industrial_area, 30, 40}};

void vary_street(const map_generator& map, std::span<const tile> looks, cell first, cell step)
{
    tile_map& streets = *map.layer_tileset_road;
    const auto place = [&](int number) { return first + step * number; };
    const auto runs_on = [&](int number) { return contains(looks, streets.get(place(number))); };
    const auto* share = find_in(shares, map.area, &share_of_looks::area);
    const double drawn = looks_of(first).real(0, 100);
    const bool is_plain = !share || drawn < share->plain || !runs_on(0) || !runs_on(1) || !runs_on(2);
    const tile look = looks[is_plain ? 0 : drawn < share->plain + share->bare ? 1 : 2];
    for (int number = 0; number < tiles_a_stretch; ++number)
        if (runs_on(number))
            streets.set(place(number), look);
}

// Roads out of town have single worn tiles, with a plain one between them.
void vary_road(const map_generator& map, std::span<const tile> looks, cell way, int along)
{
    constexpr double share_worn = 70;  // percent
    tile_map& roads = *map.layer_tileset_road;
    if (!contains(looks, roads.get(way)))
        return;
    random_source drawn = looks_of(way);
    const bool is_worn = along % 2 && drawn.chance(share_worn);
    roads.set(way, looks[is_worn ? std::size_t(drawn.whole(1, 2)) : 0]);
}

void vary_rails(const map_generator& map, cell first)
{
    constexpr tile plain = 1, overgrown = 4;
    constexpr double share_overgrown = 55;  // percent
    tile_map& rails = *map.layer_tileset_railroad;
    const bool may_grow = map.area != area_id::power_plant;  // where nothing green is left
    const tile look = may_grow && looks_of(first).chance(share_overgrown) ? overgrown : plain;
    for (int number = 0; number < tiles_a_stretch; ++number)
        if (rails.get(first.column + number, first.row) == plain)
            rails.set(first.column + number, first.row, look + tile(number));
}

}

void choose_looks_of_ways(const map_generator& map)
{
    const bool has_streets = std::string_view(map.plan.area_tileset_road) == "ts_road_city";
    each_cell(whole(map.layer_tileset_road->cells()), [&](cell way) {
        if (has_streets && way.column % tiles_a_stretch == 0)
            vary_street(map, across, way, {1, 0});
        if (has_streets && way.row % tiles_a_stretch == 0)
            vary_street(map, upright, way, {0, 1});
        if (!has_streets) {
            vary_road(map, across, way, way.column);
            vary_road(map, upright, way, way.row);
        }
        if (way.column % tiles_a_stretch == 0)
            vary_rails(map, way);
    });
}

}
