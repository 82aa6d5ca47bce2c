/*
 * Finds the vehicles among the scenery of an area and describes the ground that each covers. They
 * are sorted by the height of their feet, and those at the same height keep the order in which the
 * scenery gave them.
 */
#include "worldgen/ground/town/wrecks.h"

#include "core/find.h"
#include "engine/world/scenery.h"
#include "worldgen/ground/wild/scenery_looks.h"

#include <algorithm>
#include <array>

using namespace worldgen;

namespace {

bool is_vehicle(sprite_id sprite)
{
    static const std::array<sprite_id, 15> vehicles{"s_car_all", "s_car_police_sx", "s_car_police_dx", "s_car_police2_right",
        "s_car_police2_left", "s_truck", "s_fire_truck", "s_ambulance_right", "s_ambulance_left", "s_bus_right", "s_bus_left",
        "s_truck_sawmill", "s_truck_industry", "s_truck_military", "s_burnt_lorry"};
    return contains(vehicles, sprite);
}

}

std::vector<wreck> wrecks_in(const cell_area& area)
{
    constexpr double half_its_depth = 10;
    std::vector<wreck> wrecks;
    each_scenery_in(pixels_of(area), [&](const scenery_piece& piece) {
        // A vehicle from 100 to 180 px across whose lower edge is at 200 has its foot at (140,
        // 190) and a half length of 40, which is just not long.
        const point foot{(piece.area.left + piece.area.right) / 2, piece.area.bottom - half_its_depth};
        if (is_vehicle(piece.sprite))
            wrecks.push_back({foot, piece.area.width() / 2, is_overgrown_car(piece.sprite, int(piece.frame))});
    });
    std::ranges::stable_sort(wrecks, {}, [](const wreck& one) { return one.foot.y; });
    return wrecks;
}
