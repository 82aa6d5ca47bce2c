/*
 * Answers yes or no about a line, a place or a way, without changing the execution record.
 * `ai_spatial_free` joins the tests of the world, of claims and of bodies, and stops at the first
 * that fails.
 */
#include "ai/spatial/places.h"

#include "ai/core/execution.h"
#include "ai/spatial/claims.h"
#include "engine/space/collision.h"
#include "world/families.h"

bool ai_spatial_clear_line(point from, point to) { return !blocked(from, to, family::solid); }

bool ai_spatial_corridor(point from, point to)
{
    constexpr double half_width = 4;
    const kind_filter obstacles{family::solid, family::solid_can_see};
    // Three parallel lines, the middle and one 4 px to each side, stand for the body.
    const point aside = step_towards(direction(from, to) + 90, half_width);
    return !blocked(from, to, obstacles) && !blocked(from + aside, to + aside, obstacles)
        && !blocked(from - aside, to - aside, obstacles);
}

bool ai_spatial_occupied(const ai::execution_record& execution, point place)
{
    constexpr double elbow_room = 8;
    return in_circle(
        place, elbow_room, {family::npc_parent, family::player_parent}, {.except = &execution.npc, .compare = shapes::boxes});
}

bool ai_spatial_free(const ai::execution_record& execution, point place, double separation)
{
    return ai_world_position_valid(execution, place) && ai_spatial_claim_free(execution, place, separation)
        && !ai_spatial_occupied(execution, place);
}

bool ai_spatial_keeps_away(const path& way, point threat, double minimum)
{
    const std::vector<point>& points = way.points();
    // Starts at 1 because a leg needs two points; a way with fewer passes. A leg exactly at the
    // minimum passes too.
    for (std::size_t i = 1; i < points.size(); ++i)
        if (distance(closest_on_segment(threat, points[i - 1], points[i]), threat) < minimum)
            return false;
    return true;
}
