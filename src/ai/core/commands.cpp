// Keeps track of which action owns the commands, and moves and turns the NPC. The
// commands for the gun are in firing.cpp and reloading.cpp.

#include "ai/core/commands.h"

#include "ai/behaviours/actions_in_common.h"
#include "ai/behaviours/tactics/hunter.h"
#include "ai/core/execution.h"
#include "engine/space/collision.h"
#include "world/families.h"

using namespace ai;

namespace {

constexpr double shortest_sprint = 32, slow_tail = 12;  // px; a shorter way is walked, and so is the last part of any way
// px; a goal that shifts by no more than this keeps its path. The shift is measured from the goal
// of the last search, so a slow drift adds up and in the end causes a new one.
constexpr double same_goal = 4;

// Leaves `path_status`, `retry_at` and `deferred_at` alone, since callers need different values
// there.
void halt(execution_record& e)
{
    ai_halt(e.npc);
    e.commands.moving = false;
    e.commands.path_started = false;
    e.commands.crowd_wait_at.reset();
}

// Keeps `retry_at`, so that stopping doesn't cut short the wait after a failed search.
void come_to_rest(execution_record& e)
{
    halt(e);
    e.commands.path_status = path_status::idle;
    e.commands.deferred_at.reset();
}

bool is_slowed_by_reload(const execution_record& e) { return e.npc.reloading && !ai_hunter_sprint_reload(e); }
bool may_sprint(const execution_record& e, const spatial_result& result)
{
    return !is_slowed_by_reload(e) && result.route_length >= shortest_sprint;
}

// Gives up the move. For `retry_seconds` there is no new search for the same goal.
path_status fail_and_wait(execution_record& e)
{
    halt(e);
    e.commands.retry_at = e.now + e.config().queries.retry_seconds;
    e.commands.deferred_at.reset();
    return e.commands.path_status = path_status::failed;
}

void mark_progress(execution_record& e)
{
    e.commands.progress = e.npc.position();
    e.commands.progress_at = e.now;
}

void start_path(execution_record& e, point goal, double speed)
{
    command_record& c = e.commands;
    // During the wait the status otherwise stays as it was, and no path is started.
    if (e.now < c.retry_at) {
        if (c.path_status == path_status::arrived)  // that was at another goal
            c.path_status = path_status::failed;
        return;
    }
    if (c.deferred_at && ai_bt_due(e.now, *c.deferred_at + e.config().queries.max_defer_seconds)) {
        fail_and_wait(e);
        return;
    }
    c.goal = goal;
    switch (ai_world_path(e, e.npc.path_to_target, e.npc.position(), goal)) {
    case path_answer::no_result: fail_and_wait(e); break;
    case path_answer::deferred:
        halt(e);
        c.path_status = path_status::deferred;
        // Keeps the time of the first deferral. If each new deferral reset it, the limit of
        // `max_defer_seconds` would never be reached.
        c.deferred_at = c.deferred_at.value_or(e.now);
        break;
    case path_answer::found:
        e.npc.follow(e.npc.path_to_target, speed);
        c.path_started = true;
        c.deferred_at.reset();
        // Starts the clock for getting stuck afresh, or time spent before this path would count
        // against it.
        mark_progress(e);
        break;
    }
}

bool is_crowded(const npc& self, point next)
{
    constexpr double elbow_room = 8, nearer = 0.001;
    static hit_list touching;
    hits_in_circle(next, elbow_room, family::npc_parent, touching, {.except = &self, .compare = shapes::boxes});
    // Somebody is in the way only if the step brings the NPC nearer to them. With a neighbour 5 px
    // away now and 4 px away from the next point, it is crowded; with 7 px from the next point,
    // the NPC is already leaving and may go on.
    return std::ranges::any_of(touching, [&](const hit& other) {
        return as_npc(other.object)->hp > 0 && other.distance < distance(self.position(), other.object->position()) - nearer;
    });
}

bool is_in_the_same_jam(const execution_record& e)
{
    constexpr double jam_px = 32;
    return distance(e.npc.position(), e.commands.crowd_failed_at) < jam_px;
}

// True when the NPC no longer waits for others to step aside. Paths take no account of people, so two who stand in each other's
// way would otherwise wait for ever.
bool squeezes_past(execution_record& e)
{
    constexpr int polite_tries = 2;
    // The failures count only within 32 px of the last one. Further away, the NPC is polite again.
    if (!is_in_the_same_jam(e))
        e.commands.crowd_failures = 0;
    return e.commands.crowd_failures >= polite_tries;
}

path_status wait_in_crowd(execution_record& e)
{
    constexpr double patience = 0.35;
    command_record& c = e.commands;
    c.crowd_wait_at = c.crowd_wait_at.value_or(e.now);
    // Unlike `fail_and_wait`, this sets no `retry_at`, so the next call may search for a path at
    // once. `halt` also clears `crowd_wait_at`, which gives the next try its full patience.
    if (e.now - *c.crowd_wait_at >= patience) {
        ++c.crowd_failures;
        c.crowd_failed_at = e.npc.position();
        halt(e);
        return c.path_status = path_status::failed;
    }
    // Only the speed drops to zero. The path stays, so the NPC can walk on from here when the way
    // is free.
    e.npc.set_path_speed(0);
    c.moving = false;
    // Waiting politely must not count as being stuck.
    c.progress_at = e.now;
    return c.path_status = path_status::yielding;
}

path_status advance(execution_record& e, point goal, double speed)
{
    constexpr double progress_px = 1, stuck_seconds = 1;
    command_record& c = e.commands;
    npc& self = e.npc;
    // Progress is measured from the last marked place, not from the last step, so slow walking
    // adds up: at 0.1 px a step, the mark moves after about ten steps. A path that has ended
    // without arrival also counts as a failure.
    if (distance(self.position(), c.progress) >= progress_px)
        mark_progress(e);
    else if (e.now - c.progress_at >= stuck_seconds || !self.is_following())
        return fail_and_wait(e);

    const path& way = self.path_to_target;
    // The point one step ahead: halfway along a way of 200 px, a speed of 2 gives the fraction
    // 0.51. The limits avoid a division by zero and a point beyond the end.
    const point next = way.position(std::min(1.0, self.path_fraction() + speed / std::max(1.0, way.length())));
    if (!squeezes_past(e) && is_crowded(self, next))
        return wait_in_crowd(e);
    c.crowd_wait_at.reset();
    if (!ai_world_step_clear(self.position(), next))
        return fail_and_wait(e);

    c.moving = true;
    self.set_path_speed(speed);
    // An aim taken earlier in this step keeps the gun where it is. Without one, the NPC faces the
    // goal.
    if (!(c.aim && c.last_aim_step == e.step)) {
        c.aim = false;
        ai_commands_turn(e, goal);
    }
    return c.path_status = path_status::moving;
}

}

std::string_view ai::name_of(path_status status)
{
    static constexpr std::string_view names[] = {"idle", "deferred", "moving", "yielding", "arrived", "failed"};
    // The names must stand in the order of the enum. This checks only their number.
    static_assert(std::size(names) == std::size_t(path_status::count));
    return names[static_cast<int>(status)];
}

void ai_halt(npc& self)
{
    self.stop_path();
    self.set_velocity({});
    self.stand_still();
}

// Without this, the first sample would measure the distance from the default point.
void ai_commands_init(execution_record& e) { e.commands.sampled = e.npc.position(); }

bool ai_commands_active(const execution_record& e, bt_token token)
{
    const bt_slot* const slot = e.tree_context.active_slot();
    return slot && slot->token == token && e.npc.is_active() && e.npc.hp > 0;
}

bool ai_commands_owned(const execution_record& e, bt_token token)
{
    return e.commands.token == token && ai_commands_active(e, token);
}

bool ai_commands_begin(execution_record& e, bt_token token)
{
    if (!ai_commands_active(e, token))
        return false;
    if (e.commands.token != token) {
        // The former owner loses the commands before the new one gets them. An action that begins
        // again with its own token skips this and keeps its path.
        ai_commands_release(e, e.commands.token);
        e.commands.token = token;
        come_to_rest(e);
    }
    return true;
}

bool ai_commands_stop(execution_record& e, bt_token token)
{
    if (!ai_commands_owned(e, token))
        return false;
    come_to_rest(e);
    return true;
}

bool ai_commands_release(execution_record& e, bt_token token)
{
    // This comes before the test of ownership, so an action's prefire role ends even if the
    // commands already belong to another.
    if (std::optional<prefire_role>& role = e.combat.hunter.prefire; role && role->token == token)
        role.reset();
    // When nobody owns the commands, their token is `no_token` too, so equality alone would not be
    // enough.
    if (token == no_token || token != e.commands.token)
        return false;
    come_to_rest(e);
    e.commands.token = no_token;
    e.commands.aim = false;
    return true;
}

void ai_commands_cancel(execution_record& e)
{
    command_record& c = e.commands;
    ai_commands_release(e, c.token);
    c.reflex_target = nullptr;
    c.watch_target = nullptr;
    c.camera_fire = {};
    if (!c.reload_operation)
        return;
    c.reload_operation->cancelled = true;
    // The timer is stopped only if this reload was still running. The record outlives its reload,
    // and a finished one must not stop a later reload.
    if (std::exchange(c.reload_operation->active, false)) {
        e.npc.stop_timer(npc::timer_reload);
        e.npc.reloading = false;
    }
}

void ai_commands_sample_motion(execution_record& e)
{
    command_record& c = e.commands;
    // Only the first call in a step takes a sample. A second would compare the place with itself
    // and give 0.
    if (std::exchange(c.motion_step, e.step) == e.step)
        return;
    c.motion_distance = distance(c.sampled, e.npc.position());
    c.sampled = e.npc.position();
}

double ai_commands_motion_speed(execution_record& e)
{
    ai_commands_sample_motion(e);
    const npc& self = e.npc;
    // An NPC can be moved by its path, by its velocity or by a change of position, so the largest
    // of the measures is taken.
    return std::max({e.commands.motion_distance, distance(self.previous_position(), self.position()), self.motion_speed(),
        std::hypot(self.hspd, self.vspd), self.is_following() ? std::abs(self.path_speed()) : 0});
}

double ai_commands_walk_speed(const execution_record& e) { return std::max(0.0, e.npc.spd_not_alerted()); }

double ai_commands_transfer_speed(const execution_record& e, const spatial_result& result, bool sprint)
{
    const double walk = ai_commands_walk_speed(e);
    // While `via` still lies ahead, being close to the final place doesn't count as arriving.
    const bool arrives = distance(e.npc.position(), result.place) <= slow_tail && (!result.via || result.via_done);
    return sprint && may_sprint(e, result) && !arrives ? std::max(walk, ai_human_speed(e)) : walk;
}

double ai_commands_travel_seconds(
    const execution_record& e, const spatial_result& result, bool sprint, double minimum, double margin)
{
    constexpr double slowest = 0.1;  // px a second
    const double walk = std::max(slowest, ai_commands_walk_speed(e) * frames_a_second);
    const double fast = sprint && may_sprint(e, result) ? std::max(walk, ai_human_speed(e) * frames_a_second) : walk;
    const double tail = std::min(slow_tail, result.route_length);
    // The last 12 px are reckoned at walking speed. For a route of 132 px, at 120 px a second
    // sprinting and 60 walking, that is 1 + 0.2 s, and 1.95 s with the default margin. On a route
    // shorter than the tail, all of it is walked.
    return std::max(minimum, (result.route_length - tail) / fast + tail / walk + margin);
}

path_status ai_commands_move(execution_record& e, bt_token token, point goal, double speed, double arrive_px)
{
    if (!ai_commands_owned(e, token))
        return path_status::failed;
    command_record& c = e.commands;
    const bool is_finite = std::isfinite(goal.x + goal.y + speed);
    // Whoever reloads without the hunter's sprint, or has fired in this step, goes no faster than
    // a walk.
    if (is_slowed_by_reload(e) || c.last_fire_step == e.step)
        speed = std::min(speed, ai_commands_walk_speed(e));
    if (!is_finite || speed <= 0) {
        come_to_rest(e);
        return path_status::failed;
    }
    // Tested before anything else about the goal, so an NPC that is already there starts no
    // search.
    if (distance(e.npc.position(), goal) <= arrive_px) {
        come_to_rest(e);
        return c.path_status = path_status::arrived;
    }
    // The wait after a failure and the time of a deferral belong to the old goal, so a new one
    // starts without them.
    if (distance(goal, c.goal) > same_goal) {
        halt(e);
        c.retry_at = 0;
        c.deferred_at.reset();
    }
    if (!c.path_started)
        start_path(e, goal, speed);
    return c.path_started ? advance(e, goal, speed) : c.path_status;
}

path_status ai_commands_move_position(execution_record& e, bt_token token, spatial_result& result, double speed, double arrive_px)
{
    if (result.via && !result.via_done) {
        if (const path_status status = ai_commands_move(e, token, *result.via, speed); status != path_status::arrived)
            return status;
        // This is stored in the caller's result, which must therefore be the same object in each
        // step, or the NPC would head for `via` again. The call then goes straight on to the final
        // place.
        result.via_done = true;
    }
    return ai_commands_move(e, token, result.place, speed, arrive_px);
}

bool ai_commands_turn(execution_record& e, point place)
{
    constexpr double underfoot = 0.5, aligned = 8;
    npc& self = e.npc;
    const hit_record& hit = e.bridge.hit;
    // A surprised NPC can't turn yet, and a place right under its feet gives no useful direction.
    if ((hit.pending && hit.surprised && e.now < hit.ready_at) || distance(self.position(), place) <= underfoot)
        return false;
    double left = angle_difference(direction(self.position(), place), self.weapon_pointing_direction);
    // With 50 degrees left and a limit of 12, the gun turns by 12 and the answer is false, as 38
    // remain. Later calls in the step only measure the angle to their own place. The turn towards
    // the goal in `advance` uses up the step as well, which is why aiming has to come before
    // moving.
    if (std::exchange(e.commands.last_aim_step, e.step) != e.step) {
        const double turn = std::min(std::max(left, -self.angle_increase_for_target), self.angle_increase_for_target);
        self.weapon_pointing_direction = wrap_angle(self.weapon_pointing_direction + turn);
        left -= turn;
    }
    self.face_aim();
    return std::abs(left) <= aligned;
}
