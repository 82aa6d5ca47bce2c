#include "npc/states/navigation.h"

#include "engine/space/collision.h"
#include "environment/hazards/anomalies.h"
#include "foundation/helpers.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/beast_mind.h"
#include "npc/states/manners.h"
#include "npc/states/monster_moves.h"
#include "npc/states/monster_targets.h"
#include "npc/states/motion_cells.h"
#include "npc/weighted_ai/sub_states.h"
#include "world/families.h"
#include "world/location.h"

#include <algorithm>

namespace {

// Returns the nearest centre of a free cell that suits. The search goes `reach` cells to the left and up, and one fewer to the
// right and down.
template <typename Test> std::optional<point> nearest_free_centre(point place, int reach, Test suits)
{
    const motion_cell middle = motion_cell_at(place);
    std::optional<point> best;
    for (int column = middle.column - reach; column < middle.column + reach; ++column)
        for (int row = middle.row - reach; row < middle.row + reach; ++row)
            if (const motion_cell cell{column, row};
                cell.is_free() && (!best || distance(cell.centre(), place) < distance(*best, place)) && suits(cell.centre()))
                best = cell.centre();
    return best;
}

std::optional<point> nearest_free_centre(point place, int reach)
{
    return nearest_free_centre(place, reach, [](point) { return true; });
}

bool is_open(point from, point to)
{
    return !blocked(from, to, {family::solid, family::solid_can_see}) && !anomaly_hazard_on_line(from, to);
}

// A wall blocks every cell that it touches, so prey that leans on a wall or a tree stands in a blocked cell. This returns a
// free place from which a monster can take the last steps to its prey in a straight line. None when there is no such place, or
// when it has another goal.
std::optional<point> place_before_prey(const npc& self)
{
    constexpr double at_the_prey = 16, last_steps = 32;
    constexpr int reach = 3;
    const instance* const prey = self.ai_is_human ? nullptr : self.target.active();
    if (!prey || distance(prey->position(), self.move_point) > at_the_prey)
        return std::nullopt;
    if (distance(self.position(), self.move_point) <= last_steps && is_open(self.position(), self.move_point))
        return self.position();
    return nearest_free_centre(self.move_point, reach, [&](point from) { return is_open(from, self.move_point); });
}

// No way leads through a narrow gap, so prey that has slipped through would be safe. A monster goes straight there if nothing is
// in between, nor any fire or gas on its line or right beside it.
bool may_go_straight(const npc& self)
{
    constexpr double berth = 12;  // no patch of fire or gas is small enough to lie between two of the three lines
    const point from = self.position(), to = self.move_point, aside = step_towards(direction(from, to) + 90, berth);
    return !self.ai_is_human && is_open(from, to) && !anomaly_hazard_on_line(from + aside, to + aside)
        && !anomaly_hazard_on_line(from - aside, to - aside);
}

// An NPC that leans on a wall steps out of its blocked cell first.
bool find_way(npc& self, path_grid& cells, point goal)
{
    if (goal == self.position()) {
        self.path_to_target.add(goal);
        return true;
    }
    if (cells.is_free_at(self.position()))
        return cells.search(self.position(), goal, self.path_to_target);
    const std::optional<point> start = nearest_free_centre(self.position(), 2);
    path onward;
    if (!start || !cells.search(*start, goal, onward))
        return false;
    self.path_to_target.add(self.position());
    for (const point p : onward.points())
        self.path_to_target.add(p);
    return true;
}

double pace(const npc& self)
{
    using enum npc_state;
    namespace sub = sub_state;
    constexpr double charge = 1.5;
    static const npc_key ghoul{"ghoul"};
    if (self.state == human_general
        && in_sub_state(self,
            {sub::cover, sub::hit_cover, sub::relocate, sub::reposition, sub::chase, sub::close_in, sub::assist, sub::spread_out,
                sub::check_body, sub::space_out, sub::evade, sub::shelter, sub::approach}))
        return self.spd_alerted();
    if (is_in_hub())
        return self.spd_not_alerted();
    if (self.state == boar_carica)
        return self.spd_alerted() * charge;
    if (self.npc_id == ghoul && self.beast->ghoul_buffed_timer > 0)
        return self.spd_alerted() * self.beast->ghoul_buffed_mult_speed;
    const bool hunts =
        self.state == mutant_alert || self.state == wolf_alert || self.state == wolf_run_to_amico || self.state == boar_alert;
    return hunts ? self.spd_alerted() : self.spd_not_alerted();
}

void face_target_or_goal(npc& self)
{
    const instance* const target = self.target.active();
    if (self.target.id() == instance_id{})
        self.target_for_image_scale = self.move_point.x;
    else if (target && in_sub_state(self, {sub_state::aim_moving}))
        self.target_for_image_scale = self.weighted->last_target_cover.x;
    else if (target && in_sub_state(self, {sub_state::relocate, sub_state::reposition}))
        self.target_for_image_scale = self.last_seen.x;
    else if (target)
        self.target_for_image_scale = target->x();
}

// Paths lead around fire and gas, but a stroll follows no path. An NPC that is near them already may go anywhere but nearer.
// One that stands in them may go anywhere, or it would never get out.
bool strolls_into_hazard(const npc& self)
{
    constexpr double ahead = 12, gaps[] = {12, 8, 4};
    const point place = self.position(), stride{self.hspd, self.vspd};
    if (stride == point{})
        return false;
    const point next = place + step_towards(direction({}, stride), ahead);
    return anomaly_hazard_near_point(next, gaps[0]) && std::ranges::any_of(gaps, [&](double gap) {
        return anomaly_hazard_near_point(next, gap) && !anomaly_hazard_near_point(place, gap);
    });
}

// Starts on a path to `move_point`, which leads through free cells as far as `through` and goes straight on from there.
bool start_path_through(npc& self, double speed, point through)
{
    self.stop_path();
    self.path_to_target.clear();
    path_grid* const cells = room_path_grid();
    self.path_is_valid = cells && find_way(self, *cells, through);
    if (!self.path_is_valid)
        return false;
    if (through != self.move_point)
        self.path_to_target.add(self.move_point);
    self.follow(self.path_to_target, speed);
    return true;
}

}

bool enemy_start_path(npc& self, double speed) { return start_path_through(self, speed, self.move_point); }

void enemy_path(npc& self)
{
    constexpr int reach_for_a_free_goal = 5;
    if (++self.path_timer < self.path_timer_reset)
        return;
    self.path_timer = 0;
    std::optional<point> through;
    if (!motion_cell_at(self.move_point).is_free()) {
        through = place_before_prey(self);
        if (!through)
            self.move_point = nearest_free_centre(self.move_point, reach_for_a_free_goal).value_or(self.move_point);
    }
    if (!start_path_through(self, pace(self), through.value_or(self.move_point)) && may_go_straight(self))
        start_path_through(self, pace(self), self.position());
    face_target_or_goal(self);
}

bool enemy_has_arrived(const npc& self, double radius)
{
    return distance(self.position(), self.move_point) < radius || (self.path_timer == 0 && !self.path_is_valid);
}

void enemy_choose_idle_or_move(npc& self, double restlessness)
{
    if (chance(npc_get_prob_idle(self.npc_id)))
        self.stand_still();
    if (chance(npc_get_prob_move(self.npc_id) * restlessness)) {
        const point stride = step_towards(random_direction(), self.spd_not_alerted());
        self.hspd = stride.x;
        self.vspd = stride.y;
    }
}

void enemy_wander(npc& self, double restlessness)
{
    enemy_choose_idle_or_move(self, restlessness);
    if (strolls_into_hazard(self) || is_spoken_to(self))
        self.stand_still();
    collision(self);
}

void enemy_choose_move_pos(npc& self, point centre, int range)
{
    const auto length = static_cast<double>(game_random().whole(range / 2, range));
    self.move_point = centre + step_towards(random_direction(), length);
}

void enemy_crow_check_if_escape(npc& self)
{
    if (!look_for_prey(self))
        return;
    self.stand_still();
    self.search_target_id = nullptr;  // otherwise it would land at once if the one that startled it died
    self.move_point = place_in_the_sky(self.position());
    self.state = npc_state::crow_escape;
    cry(self, any_sound("snd_bird_fly", 5), 10);
}

point place_in_the_sky(point above)
{
    constexpr double flight = 500;
    return above + step_towards(static_cast<double>(game_random().whole(45, 135)), flight);
}

double random_direction() { return static_cast<double>(game_random().whole(0, 360)); }
