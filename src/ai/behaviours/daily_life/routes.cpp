/*
 * Leads an NPC along the waypoints of `lista_path`, awake through the enter, update and exit
 * handlers and asleep through ai_routes_offscreen(). Both ways ask next_goal() for the waypoint
 * after `path_position_now`, and arrive() moves that cursor on. Problems go through fail(), which
 * ends the route after repeated failures, and finish() closes it. Suspending hands the route to
 * the off-screen walk, and resuming takes it back. ai_routes_sync() copies position, health and
 * the follow flag to the roster after such changes.
 */
#include "ai/behaviours/daily_life/routes.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/core/execution.h"
#include "ai/roaming/roaming_attention.h"
#include "engine/space/collision.h"
#include "engine/space/paths.h"
#include "engine/world/rooms.h"
#include "npc/npc_roster.h"
#include "world/families.h"
#include "world/room_services.h"

using ai::bt_status;

namespace {

constexpr double edge_px = 4, longest_leg_seconds = 30;
constexpr int most_failures = 3;

bool is_inside_the_room(point place)
{
    return rectangle{edge_px, edge_px, room_width() - edge_px, room_height() - edge_px}.contains(place);
}

bool is_beyond_the_leash(const ai::execution_record& e, point place)
{
    return e.npc.leash_to_spawn && distance(place, e.npc.original) > ai_home_radius(e);
}

// A walker is at home wherever it stops, so nothing pulls it back to its spawn point.
void anchor(ai::execution_record& e)
{
    if (e.route.authored || e.npc.follow_path)
        ai_home_settle(e);
}

void finish(ai::execution_record& e, std::string_view reason)
{
    // anchor() has to run before `authored` is cleared: with `follow_path` already false, that
    // flag alone tells it that this NPC was a walker and should settle here.
    e.npc.follow_path = false;
    e.route.last_reason = reason;
    e.route.failures = 0;
    anchor(e);
    e.route.authored = false;
    ai_routes_sync(e);
}

// Returns the next waypoint. The route ends when there is none, or when it makes no sense.
std::optional<ai::route_goal> next_goal(ai::execution_record& e)
{
    const npc& self = e.npc;
    if (!self.follow_path || self.path_create_now)
        return std::nullopt;
    e.route.authored = true;
    const int waypoints = static_cast<int>(self.lista_path.size()), reached = self.path_position_now;
    if (reached < -1)
        finish(e, "invalid_cursor");
    else if (waypoints <= 1 || reached >= waypoints - 1)
        finish(e, "complete");
    else if (const point place = self.lista_path[static_cast<std::size_t>(reached + 1)]; !is_inside_the_room(place))
        finish(e, "invalid_waypoint");
    else if (is_beyond_the_leash(e, place))
        finish(e, "outside_leash");
    else
        return ai::route_goal{reached + 1, place};
    return std::nullopt;
}

void aim_at(ai::route_record& route, const ai::route_goal& goal)
{
    // Failures are counted per waypoint, so the count survives new attempts at the same one and
    // starts again when the goal changes.
    if (std::exchange(route.goal_index, goal.index) != goal.index)
        route.failures = 0;
}

void fail(ai::execution_record& e, std::string_view reason)
{
    ai::route_record& route = e.route;
    route.last_reason = reason;
    // The retry time is kept on two clocks: `retry_at` holds back the walk on screen, and the
    // frame number holds back the walk of a sleeping NPC.
    route.retry_at = e.now + 1;
    route.offscreen_retry_frame = ai_world_frame() + frames_a_second;
    if (++route.failures >= most_failures)
        finish(e, "blocked_route");
}

std::optional<ai::route_goal> arrive(ai::execution_record& e, const ai::route_goal& goal)
{
    e.npc.path_position_now = goal.index;
    e.route.failures = 0;
    ++e.route.waypoints_reached;
    e.route.last_reason = "waypoint_reached";
    // The cursor has already moved, so this looks one waypoint further, and it closes the route
    // when that was the last.
    const std::optional<ai::route_goal> next = next_goal(e);
    ai_routes_sync(e);
    return next;
}

void begin_leg(ai::execution_record& e, const std::optional<ai::route_goal>& goal)
{
    e.route.leg = goal;
    e.route.deadline = e.now + longest_leg_seconds;
    if (goal)
        aim_at(e.route, *goal);
}

bool offscreen_clear(const ai::execution_record& e, point place)
{
    constexpr int cell = path_grid::cell_size;
    if (!is_inside_the_room(place) || is_beyond_the_leash(e, place))
        return false;
    // Tests the four corners of a box that reaches 4 px from the place each way, so that the NPC's
    // middle doesn't slip along a wall. One negative grid cell rejects the place.
    for (const double dx : {-edge_px, edge_px})
        for (const double dy : {-edge_px, edge_px})
            if (this_room().grid_motion.get(cell_of(place.x + dx, cell), cell_of(place.y + dy, cell)) < 0)
                return false;
    return true;
}

constexpr double elbow_room = 10;

bool is_taken(const npc& self, point place) { return in_circle(place, elbow_room, family::npc_human_parent, {.except = &self}); }

// Puts the NPC on the first free place ahead on its own route, so that it doesn't have to turn back for a waypoint.
bool walk_ahead_of_mates(ai::execution_record& e)
{
    constexpr double stride = 14;
    constexpr int most_strides = 12;
    npc& self = e.npc;
    point place = self.position();
    int reached = self.path_position_now;
    for (int i = 0; i < most_strides && reached >= -1 && reached + 1 < std::ssize(self.lista_path); ++i) {
        const point next = self.lista_path[static_cast<std::size_t>(reached + 1)];
        const double gap = distance(place, next);
        // From 40 px before a waypoint the tries lie 14 and 28 px along, then on the waypoint
        // itself, as the last 12 px are less than a stride. A taken or blocked spot is passed
        // over, and the search goes on behind it.
        if (gap > stride) {
            place = place + (next - place) * (stride / gap);
        } else {
            place = next;
            ++reached;
        }
        if (is_taken(self, place) || !offscreen_clear(e, place))
            continue;
        // Position and cursor change together; with the old cursor the NPC would turn back for a
        // waypoint it has passed.
        self.set_position(place);
        self.path_position_now = reached;
        return true;
    }
    return false;
}

// Puts the NPC on a free place. The members of a sleeping squad walk to one and
// the same point, and would wake on top of each other.
void stand_clear_of_mates(ai::execution_record& e)
{
    constexpr int ways = 8, rings = 3;
    npc& self = e.npc;
    if (self.lista_path.empty() || !is_taken(self, self.position()) || (self.follow_path && walk_ahead_of_mates(e)))
        return;
    for (int i = 0; i < ways * rings; ++i) {
        // Eight directions 45 degrees apart are tried on rings of 15, 30 and 45 px. The division i
        // / ways is a whole number: try 9 looks at 405 degrees, which is 45, on the second ring.
        // If no place will do, the NPC stays put.
        const point place = self.position() + step_towards(i * 360.0 / ways, 1.5 * elbow_room * (1 + i / ways));
        if (!is_taken(self, place) && offscreen_clear(e, place) && ai_world_motion_clear(self.position(), place))
            return self.set_position(place);
    }
}

// True when a sleeping NPC stays where it is because it has withdrawn. A withdrawal lasts until the wounds heal, which may be
// never, so a roaming NPC travels on in spite of it.
bool lies_low(const ai::execution_record& e)
{
    return e.withdrawal.active && e.npc.roaming_group_id < 0 && !ai_roaming_npc_is_leaving(e.npc);
}

// Spends `remaining` in hops of at most 4 px, testing each spot before moving there. With 10 px to
// spend and a waypoint 7 px off, it hops 4, then 3, arrives, and has 3 px left for the next leg.
void hop_along(ai::execution_record& e, double remaining)
{
    constexpr double hop_px = 4, there_px = 0.01;
    constexpr int most_samples = static_cast<int>(ai::most_px_off_screen / hop_px), most_crossings = most_samples / 2;
    npc& self = e.npc;
    // Waypoints on the same spot use up no distance, so the limit on crossings is what ends the
    // loop on a long run of them.
    for (int crossings = 0, samples = 0; remaining > 0 && crossings < most_crossings && samples < most_samples;) {
        const std::optional<ai::route_goal> goal = next_goal(e);
        if (!goal)
            return;
        aim_at(e.route, *goal);
        const double gap = distance(self.position(), goal->place), hop = std::min({hop_px, remaining, gap});
        if (gap > there_px) {
            const point place = self.position() + (goal->place - self.position()) * (hop / gap);
            ++samples;
            if (!offscreen_clear(e, place))
                return fail(e, "offscreen_blocked");
            self.set_position(place);
            remaining -= hop;
            e.route.offscreen_distance += hop;
        }
        if (gap <= hop + there_px) {
            arrive(e, *goal);
            ++crossings;
        }
    }
}

}

void ai_routes_create(ai::execution_record& e)
{
    e.route = {.authored = e.npc.follow_path};
    // It may have walked far while it slept, even to the end of its route, before it first woke.
    if (e.npc.follow_path || !e.npc.lista_path.empty()) {
        // The NPC is moved first, so that its home settles round the place where it ends up.
        stand_clear_of_mates(e);
        ai_home_settle(e);
    }
}

bool ai_routes_sync(ai::execution_record& e)
{
    const npc& self = e.npc;
    // The slot must point back to this very NPC; otherwise a stale index would overwrite another
    // one's entry.
    if (!self.ai_roster_index || roster_npc(*self.ai_roster_index) != &self)
        return false;
    roster_slot& slot = raid_npc_roster()[static_cast<std::size_t>(*self.ai_roster_index)];
    slot.x = self.x();
    slot.y = self.y();
    slot.follow_path = self.follow_path;
    slot.hp = self.hp;
    return true;
}

void ai_routes_suspend(ai::execution_record& e)
{
    e.route.suspended = true;
    anchor(e);
    ai_routes_sync(e);
}

void ai_routes_resume(ai::execution_record& e)
{
    // Without an earlier suspension this does nothing, so a repeated resume neither moves the NPC
    // nor shifts its home.
    if (!std::exchange(e.route.suspended, false))
        return;
    stand_clear_of_mates(e);
    anchor(e);
    ai_routes_sync(e);
}

bool ai_routes_pending(ai::execution_record& e) { return !e.knowledge.valid && !e.route.suspended && next_goal(e); }

void ai_routes_enter(ai::execution_record& e, ai::bt_slot& slot)
{
    ai_human_action_enter(e, slot);
    e.route.active = true;
    begin_leg(e, next_goal(e));
    // The home widens after begin_leg(), and only when there is a leg, since next_goal() may just
    // have closed the route and settled the home.
    if (e.route.leg)
        ai_home_widen(e, ai::home_reason::route_leg);
}

bt_status ai_routes_update(ai::execution_record& e, ai::bt_slot& slot)
{
    ai::route_record& route = e.route;
    // The goal is worked out anew on each update and compared with the leg. If the path or cursor
    // was changed from elsewhere, the action ends with success, and a later enter can take up the
    // new goal.
    if (e.knowledge.valid || route.suspended || !route.leg || next_goal(e) != route.leg)
        return bt_status::success;
    // Comes before the deadline test, so an NPC waiting for its retry stands still and reports
    // `running` even when the leg's time is up.
    if (e.now < route.retry_at) {
        ai_commands_stop(e, slot.token);
        return bt_status::running;
    }
    if (e.now >= route.deadline) {
        fail(e, "leg_deadline");
        return bt_status::failure;
    }

    const double speed = ai_roaming_route_speed(e.npc, ai_commands_walk_speed(e));
    ai_routines_scan(e, slot.token, direction(e.npc.position(), route.leg->place));
    ai::path_status way = ai_commands_move(e, slot.token, route.leg->place, speed, 1);
    // The next leg begins in the same step, or the walker would halt at every waypoint.
    if (way == ai::path_status::arrived) {
        begin_leg(e, arrive(e, *route.leg));
        if (!route.leg)
            return bt_status::success;
        // The old `way` says arrived, so it is replaced by the result for the new leg before the
        // failure test.
        way = ai_commands_move(e, slot.token, route.leg->place, speed, 1);
    }
    if (way == ai::path_status::failed) {
        fail(e, "leg_unreachable");
        return bt_status::failure;
    }
    ai_routes_sync(e);
    return bt_status::running;
}

void ai_routes_exit(ai::execution_record& e, ai::bt_slot& slot, ai::bt_reason reason)
{
    e.route.active = false;
    ai_human_action_exit(e, slot, reason);
    // The home is tested and not the route, as other code may have ended the route meanwhile.
    if (e.assignment.reason == ai::home_reason::route_leg)
        ai_home_settle(e);
    ai_routes_sync(e);
}

bool ai_routes_drive(const npc& who) { return who.ai_execution && who.ai_execution->config().tree == "human_basic"; }

void ai_routes_offscreen(ai::execution_record& e, int roster_index, double way)
{
    const npc& self = e.npc;
    e.npc.ai_roster_index = roster_index;
    // An NPC that is awake, dead or not suspended skips the walk and just has its roster slot
    // brought up to date.
    if (self.is_asleep() && e.route.suspended && self.hp > 0) {
        if (!self.follow_path || self.state != npc_state::human_general || self.force_moving_towards_player || e.knowledge.valid
            || lies_low(e) || ai_world_frame() < e.route.offscreen_retry_frame || !std::isfinite(way) || way <= 0)
            return;
        // The distance is capped for each call, and what lies above the cap is dropped, not saved
        // for the next one.
        hop_along(e, std::min(ai::most_px_off_screen, way));
        anchor(e);
    }
    ai_routes_sync(e);
}
