#include "worldgen/ground/ways/places_of_tracks.h"

#include "worldgen/ground/land/landscape.h"
#include "worldgen/ground/places/meadow_scenes.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <iterator>
#include <optional>

using namespace worldgen;

namespace {

bool is_on_a_road(const map_generator& map, cell c) { return map.is_road(c / tiles_a_way); }

bool is_far_from_roads(const map_generator& map, cell c)
{
    constexpr int far = 8;  // cells
    return std::ranges::none_of(headings, [&](cell way) { return is_on_a_road(map, c + way * far); });
}

std::optional<cell> most_open_in(const map_generator& map, const cell_area& part)
{
    constexpr int step = 3;  // cells
    std::optional<cell> found;
    double best = 0;
    for (int row = part.top; row <= part.bottom; row += step)
        for (int column = part.left; column <= part.right; column += step) {
            const cell c{column, row};
            if (!map.is_walkable(c) || openness_at(c.middle()) <= best || !is_far_from_roads(map, c))
                continue;
            best = openness_at(c.middle());
            found = c;
        }
    return found;
}

// The most open land in each part of a map, away from its roads.
std::vector<cell> clearings_on(const map_generator& map)
{
    constexpr int width = 28, height = 20;  // cells of a part
    std::vector<cell> middles;
    for (int top = 0; top < map.grid_tile_h; top += height)
        for (int left = 0; left < map.grid_tile_w; left += width)
            if (const auto middle = most_open_in(map, area_of({left, top}, width, height)))
                middles.push_back(*middle);
    return middles;
}

std::vector<cell> places_before_doors(const map_generator& map)
{
    constexpr double away = 70;
    std::vector<cell> found;
    for (const building_marker& house : map.marker_array)
        found.push_back(cell_at({house.x, house.y + away}));
    return found;
}

// The swamp's walks join its huts and places on dry land between them, so that one comes upon a walk almost everywhere.
places_of_tracks landings_on(const map_generator& map)
{
    constexpr int columns_apart = 40, rows_apart = 27;
    places_of_tracks found{{}, places_before_doors(map)};
    for (int row = rows_apart / 2; row < map.grid_tile_h; row += rows_apart)
        for (int column = columns_apart / 2 + row % 2 * 9; column < map.grid_tile_w; column += columns_apart)
            found.ends.push_back({column, row});
    std::erase_if(found.ends, [&](cell c) { return !map.is_walkable(c) || map.is_water(c); });
    if (!found.ends.empty())
        found.beginnings.push_back(found.ends.front());
    return found;
}

}

places_of_tracks places_of_tracks_on(const map_generator& map)
{
    if (map.area == area_id::prologue)  // from Viktor's door to the medicine, the letter and the way out
        return {{{53, 107}}, {{36, 190}, {121, 68}, {55, 69}}};
    places_of_tracks found;
    if (map.area == area_id::swamp)
        return landings_on(map);
    if (map.area != area_id::forest && !has_glades())
        return found;
    // Paths leave a road in a few places only, so that they lead far through the wild.
    const auto is_a_fork = [&](cell c) { return (c.column / tiles_a_way * 3 + c.row / tiles_a_way) % 10 == 0; };
    each_cell(whole(map.grid_tile), [&](cell c) {
        if (is_on_a_road(map, c) && (!has_glades() || is_a_fork(c)))
            found.beginnings.push_back(c);
    });
    found.ends = places_before_doors(map);
    if (has_wide_meadows())
        std::ranges::transform(middles_of_scenes(), std::back_inserter(found.ends), [](point middle) { return cell_at(middle); });
    else if (has_glades())
        std::ranges::copy(clearings_on(map), std::back_inserter(found.ends));
    return found;
}
