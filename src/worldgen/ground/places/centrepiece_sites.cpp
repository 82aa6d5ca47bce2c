#include "worldgen/ground/places/centrepiece_sites.h"

#include "core/lifetime.h"
#include "engine/space/masks.h"
#include "engine/world/instance.h"
#include "engine/world/scenery.h"
#include "engine/world/tiles.h"
#include "world/families.h"
#include "worldgen/ground/land/slabs.h"
#include "worldgen/ground/places/car_park_edges.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/ground/ways/cart_tracks.h"
#include "worldgen/map_generator.h"

#include <algorithm>
#include <array>
#include <functional>
#include <optional>

using namespace worldgen;

namespace centrepiece_sites {

namespace {

constinit kind_ref anomaly_fire{"anomaly_fire"}, anomaly_gas{"anomaly_gas"};

constexpr float occupied_ground = -1;  // two pictures would lie on top of each other

room_state<std::optional<std::vector<rectangle>>> covered;
room_state<std::optional<std::vector<site>>> clearings, gaps;

bool is_car_park(const map_generator& map, cell c) { return map.layer_tileset_parking->at(c.middle()) != 0; }

// Roads and parking spaces are drawn over the ground.
bool is_free(const map_generator& map, cell c, bedding wanted)
{
    constexpr double muddy_bank = -9;
    if (map.area == area_id::swamp && depth_of_pool(c.middle()) > muddy_bank)
        return false;
    if (map.area == area_id::industrial_area
        && (map.grid_floor2.get(c) == floor_kind::rail_bed || map.layer_tileset_railroad->at(c.middle()) != 0))
        return false;
    const bool is_built_up = (map.area == area_id::forest || map.area == area_id::swamp)
        && (map.is_road(c / tiles_a_way) || map.grid_building.get(c) == occupied);
    return !is_built_up && is_bedding(map, c, wanted) && map.is_walkable(c) && map.layer_tileset_road->at(c.middle()) == 0
        && is_car_park(map, c) == (wanted == bedding::car_park);
}

// What cars, trees, houses, fires and cart tracks cover when the first ground is drawn. To go through all of them takes some
// milliseconds.
const std::vector<rectangle>& covered_ground(const map_generator& map)
{
    constexpr double smallest = 24;
    if (*covered)
        return **covered;
    std::vector<rectangle>& all = covered->emplace();
    const auto add = [&all](const rectangle& area) {
        if (area.right - area.left > smallest)
            all.push_back(area);
    };
    for (int number = 0; number < scenery_count(); ++number)
        if (const scenery_piece* piece = scenery(number))
            add(piece->area);
    for (const instance& piece : each(family::decor_parent, who::asleep_too))
        add(picture_area(piece));
    for (const kind_ref& hazard : {anomaly_fire, anomaly_gas})
        for (const instance& one : each(hazard, who::asleep_too)) {
            constexpr double scorched = 50;
            add(square_around(one.position(), scorched));
        }
    constexpr double half_a_track = 14;
    // These tracks depend on the land alone. So whatever lies in a clearing stays there when a wreck moves and a track with it.
    for (const step_of_track& step : former_tracks_on(map))
        if (step.number % 4 == 0)
            add(square_around(step.place, half_a_track));
    if (map.area == area_id::prologue) {
        constexpr point around{150, 120};
        const point fire = first_fire.corner();
        add(area_around(fire, around.x, around.y));
    }
    return all;
}

// How much of each cell one sees: nothing behind houses, and less where cars and trees stand.
grid<float> cells_seen(const map_generator& map, const cell_area& area, bedding below = bedding::lawn)
{
    constexpr double house_width = 80, house_height = 60;
    constexpr float behind_a_house = 0, below_a_lorry = -1;  // which would sit in the middle of a figure
    const bool is_small = map.area == area_id::swamp || below == bedding::car_park;
    const float below_a_car = is_small ? 0.1F : 0.6F;  // which would hide most of it
    grid<float> seen(area.right - area.left + 1, area.bottom - area.top + 1, 1, 0);
    const rectangle all = pixels_of(area);
    for (const rectangle& one : covered_ground(map)) {
        if (!one.overlaps(all))
            continue;
        const bool is_house = one.right - one.left > house_width && one.bottom - one.top > house_height;
        const bool is_lorry = map.area == area_id::city && one.right - one.left > house_width;
        const float left_over = is_house ? behind_a_house : is_lorry ? below_a_lorry : below_a_car;
        const cell first = cell_at({one.left, one.top}), last = cell_at({one.right - 1, one.bottom - 1});
        each_cell({first.column, first.row, last.column, last.row}, [&](cell c) {
            const cell own{c.column - area.left, c.row - area.top};
            seen.set(own, std::min(seen.get(own), left_over));
        });
    }
    return seen;
}

// Where a map's clearings lie: how much of the ground has to be free, how far they are apart in px, and at which of the cells
// one looks for them.
struct clearing_rule {
    double enough, across, down;
    int step;
};
constexpr clearing_rule in_the_woods{0.52, 384, 256, 3};
constexpr clearing_rule by_the_works{0.47, 340, 216, 3};  // where yards part the meadows
constexpr clearing_rule in_the_bog{0.28, 290, 180, 2};    // whose places are smaller, and have nothing in their middle
constexpr clearing_rule between_cars{0.6, 330, 200, 1};

std::vector<site> find_clearings(const map_generator& map, bedding below)
{
    const bool is_bog = map.area == area_id::swamp;
    const auto& [enough, across, down, step] = below == bedding::car_park   ? between_cars
        : is_bog                                                            ? in_the_bog
        : map.area == area_id::industrial_area || map.area == area_id::mall ? by_the_works
                                                                            : in_the_woods;
    constexpr double half_a_picture = 3.5, half_its_height = 2.5, clear_from = 0.88;
    constexpr float cut_off = -5;  // by a lake, which would lie on top of it
    const cell_area all = whole(map.grid_tile);
    grid<float> free = cells_seen(map, all, below);
    each_cell(all, [&](cell c) {
        if (!is_free(map, c, below))
            free.set(c, 0);
    });
    struct candidate {
        site where;
        double far_and_wide;  // the room in a larger area, which is greatest in the middle of a clearing
    };
    std::vector<candidate> found;
    for (cell c{half_width, half_height}; c.row < map.grid_tile_h - half_height; c.row += step)
        for (c.column = half_width; c.column < map.grid_tile_w - half_width; c.column += step) {
            double room = 0, beyond = 0, in_the_middle = 0;
            int cells = 0, middle_cells = 0;
            if (free.get(c) == 0)
                continue;
            each_cell_around(c, [&](cell near) {
                const cell aside{near.column - c.column, near.row - c.row};
                room += free.get(near);
                if (std::abs(aside.column) < half_a_picture && std::abs(aside.row) < half_its_height) {
                    in_the_middle += is_bog && map.is_water(near) ? cut_off : free.get(near);
                    ++middle_cells;
                }
                beyond += free.get(near + aside);
                ++cells;
            });
            if (room / cells > enough && (!is_bog || in_the_middle / middle_cells > clear_from))
                found.push_back({{c, below, room / cells}, (room + beyond) / cells});
        }
    std::ranges::stable_sort(found, std::greater{}, &candidate::far_and_wide);
    std::vector<site> clearings;
    if (map.area == area_id::prologue)
        clearings.push_back({first_fire, bedding::lawn, 1, {8, -5}});
    for (const candidate& one : found)
        if (std::ranges::none_of(clearings, [&](const site& other) {
                const point aside = other.middle.corner() - one.where.middle.corner();
                return std::hypot(aside.x / across, aside.y / down) < 1;
            }))
            clearings.push_back(one.where);
    return clearings;
}

}

bool is_bedding(const map_generator& map, cell c, bedding wanted)
{
    if (wanted == bedding::car_park)
        return is_car_park(map, c) && !is_bed_in_a_car_park(c);
    const bool is_slab = has_slabs(map, c);
    return map.grid_tile.inside(c) && is_slab == (wanted == bedding::paving) && !map.is_water(c)
        && (map.area == area_id::city || map.is_walkable(c));
}

site best_among(
    const map_generator& map, const cell_area& middles, std::span<const bedding> beddings, cell_test is_taken, int step)
{
    const cell_area all = middles.grown(half_width);
    grid<float> seen = cells_seen(map, all);
    each_cell(all, [&](cell c) {
        const bool lies_beyond_the_rim = map.area == area_id::city && !map.is_inside_the_ring(c);
        if (lies_beyond_the_rim || (is_taken && is_taken(map, c)))
            seen.set(c.column - all.left, c.row - all.top, occupied_ground);
    });
    site best;
    for (const bedding below : beddings) {
        grid<float> free = seen;
        each_cell(all, [&](cell c) {
            const cell own{c.column - all.left, c.row - all.top};
            if (!is_free(map, c, below))
                free.set(own, std::min(free.get(own), 0.0F));
        });
        each_cell(middles, [&](cell middle) {
            if (middle.column % step || middle.row % step)
                return;
            double room = 0;
            int cells = 0;
            each_cell_around(middle, [&](cell c) {
                room += free.get(c.column - all.left, c.row - all.top);
                ++cells;
            });
            if (room / cells > best.room)
                best = {middle, below, room / cells};
        });
    }
    return best;
}

site best_in(const map_generator& map, cell number)
{
    constexpr cell apart{8, 6};  // from the next stretch
    constexpr std::array beddings{bedding::paving, bedding::lawn};
    const cell_area around = area_of({number.column * stretch.column, number.row * stretch.row}, stretch.column, stretch.row);
    return best_among(map,
        {around.left + apart.column, around.top + apart.row, around.right - apart.column, around.bottom - apart.row}, beddings);
}

const std::vector<site>& clearings_on(const map_generator& map)
{
    if (!*clearings)
        *clearings = find_clearings(map, bedding::lawn);
    return **clearings;
}

const std::vector<site>& gaps_in_car_parks(const map_generator& map)
{
    if (!*gaps)
        *gaps = find_clearings(map, bedding::car_park);
    return **gaps;
}

}
