/*
 * Chooses a reed's frame from its distance to water, with a wave and a little chance on top. The
 * distance is the smaller of that to a shallow pool, by formula, and that to water cells on the
 * map, by probing around the foot.
 */
#include "worldgen/ground/swamp/reeds.h"

#include "worldgen/ground/land/cell_looks.h"
#include "worldgen/ground/land/meander.h"
#include "worldgen/ground/swamp/moorland.h"
#include "worldgen/map_generator.h"
#include "worldgen/steps/cells.h"

#include <algorithm>

using namespace worldgen;

int reeds_at(point foot, int frames)
{
    constexpr double dry_from = 42, highest = 0.72, uneven = 0.3, single = 0.14;
    constexpr int directions = 8;
    const map_generator* map = raid_map();
    const auto is_water = [&](point place) {
        const cell c = cell_at(place);
        return map && map->is_water(c);
    };
    double away = std::clamp(-depth_of_pool(foot), 0.0, dry_from);
    // Probes in eight directions find map water only as 14 or 28 pixels away. Without a map only
    // the pools count.
    for (int i = 0; i < directions; ++i)
        for (const double far : {14.0, 28.0})
            if (is_water(foot + step_towards(i * 360.0 / directions, far)))
                away = std::min(away, far);
    // Behind tall ones one wouldn't see where the water begins, which stops people.
    const bool hides_a_shore = !is_water(foot) && (is_water(foot - point{0, 14}) || is_water(foot - point{0, 28}));
    // They are highest in the middle of a group.
    const double tall =
        highest - away / dry_from + uneven * meander(foot * 2.3) + single * double(looks_of(cell_at(foot)).real(-1, 1));
    // With 6 frames, 0.72 gives frame 4, but south of a shore at most frame 1 is allowed.
    return std::clamp(int(tall * frames), 0, hides_a_shore ? (frames - 1) / 3 : frames - 1);
}
