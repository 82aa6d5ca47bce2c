/*
 * Finds places by testing points around the NPC or around a hideout, and accepts only those in
 * free motion cells. Cover, firing positions and shelter from a grenade share search_rings(),
 * which differs for them only in the test it is given, and any_place_of() then picks from the
 * results. The search for a good range uses the same rings but takes the nearest result, and keeps
 * it in the NPC's data between searches. The search for an aiming place samples circles around the
 * hideout instead.
 */
#include "npc/weighted_ai/weighted_searches.h"

#include "combat/bullets/glance.h"
#include "combat/weapons/grenade.h"
#include "engine/space/collision.h"
#include "npc/actors/npc.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/motion_cells.h"
#include "npc/states/position_searches.h"
#include "npc/weighted_ai/weighted_mind.h"
#include "world/families.h"

#include <algorithm>

namespace {

using places = std::vector<point>;

// The centres of the first free cells that pass, ring by ring from the NPC outwards.
template <typename Test> places search_rings(const npc& self, int rings, Test passes)
{
    constexpr std::size_t enough = 7;
    const motion_cell middle = motion_cell_at(self.position());
    places found;
    for (int ring = 1; ring <= rings; ++ring) {
        for (int dx = -ring; dx <= ring; ++dx) {
            for (int dy = -ring; dy <= ring; ++dy) {
                // Ring 1 tests all 9 cells, including the NPC's own. Later rings test only their
                // border, since the inside has had its turn: ring 2 covers 25 cells and tests 16.
                const bool is_new = ring == 1 || std::abs(dx) == ring || std::abs(dy) == ring;
                const motion_cell cell{middle.column + dx, middle.row + dy};
                if (is_new && cell.is_free() && passes(cell.centre()))
                    found.push_back(cell.centre());
                if (found.size() == enough)
                    return found;
            }
        }
    }
    return found;
}

}

std::optional<point> enemy_search_cover_position_2(const npc& self)
{
    return any_place_of(search_rings(self, 7, [&](point place) { return !instance_line_of_sight(place, self.target.id()); }));
}

std::optional<point> enemy_search_shoot_position_2(const npc& self)
{
    return any_place_of(search_rings(self, 7, [&](point place) { return instance_line_of_sight(place, self.target.id()); }));
}

std::optional<point> enemy_search_cover_grenade(const npc& self, const grenade& danger)
{
    const double safe = danger.radius_min_damage + motion_cell::size;
    return any_place_of(search_rings(
        self, 7, [&](point place) { return distance(place, self.position()) > safe || !instance_line_of_sight(place, danger); }));
}

std::optional<point> enemy_search_range_position(npc& self, const range_bands& bands)
{
    // The cooldown counts calls, not frames. A search that found nothing is cached too, and
    // `bands` is ignored until the next search.
    if (self.ask_range_pos_cooldown > 0) {
        --self.ask_range_pos_cooldown;
        return self.weighted->ask_range_pos_cache;
    }
    self.ask_range_pos_cooldown = 30;
    const places found = search_rings(self, 6, [&](point place) {
        const double range = distance(place, self.last_seen);
        return range >= bands.ok_min && range <= bands.ok_max;
    });
    // The first result needn't be the nearest, because the rings are square: a corner of ring 3 is
    // about 4.2 cells away, a straight step to ring 4 only 4.
    const auto nearest = std::ranges::min_element(found, {}, [&](point place) { return distance(place, self.position()); });
    self.weighted->ask_range_pos_cache = nearest == found.end() ? std::nullopt : std::optional(*nearest);
    return self.weighted->ask_range_pos_cache;
}

std::optional<point> enemy_search_aim_moving(const npc& self, point hideout)
{
    // A distance of 10 gives an outer radius of 30, and 100 gives 150. From 200 on, the outer
    // radius doesn't exceed the inner one, so the loop never runs and finds no place.
    const double inner = distance(self.position(), hideout), outer = std::clamp(1.5 * inner, 30.0, 200.0);
    const double widening = (outer - inner / outer) / 5;
    const auto is_clear = [](point from, point to) { return !blocked(from, to, family::solid, {.compare = shapes::boxes}); };
    places found;
    for (double radius = inner; radius < outer; radius += widening) {
        for (int bearing = 0; bearing < 360; bearing += 45) {
            const point place = hideout + step_towards(bearing, radius);
            // The limit of 1.5 * `inner` rules out the far side of the hideout: at 100 from it,
            // the opposite point would be 200 from the NPC.
            if (motion_cell_at(place).is_free() && distance(place, self.position()) < 1.5 * inner && is_clear(place, hideout)
                && is_clear(place, self.position()))
                found.push_back(place);
        }
    }
    return any_place_of(found);
}
