// The states of a gunfight. From its patrol an NPC goes over to shooting, and by turns takes cover, reloads and shoots again. It
// chases an enemy who is out of sight, searches for him, and at last returns to its patrol.

#include "foundation/helpers.h"
#include "game_ui/aim_cursor.h"
#include "items/weapons.h"
#include "npc/actors/activity_arms.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/manners.h"
#include "npc/states/navigation.h"
#include "npc/states/position_searches.h"
#include "npc/states/shooting.h"
#include "npc/states/state_table.h"

namespace {

bool sees(const npc& self, const instance& other) { return instance_line_of_sight(self.position(), other); }

// The factor stretches the distance at which this NPC notices others.
bool is_within_sight_range(const npc& self, const instance& other, double factor)
{
    return distance(self.position(), other.position()) < factor * npc_get_alert_visual_distance(self.npc_id);
}

void leave_fight(npc& self, npc_state next)
{
    self.stop_path();
    // With 0 the next fight starts with a new burst, see human_shoot().
    self.shoot_time = 0;
    self.riflessi = 0;
    stop_and_enter(self, next);
}

// Returns the hostile target. Null means that the fight is over: the NPC has left its state, and the caller has to stop.
const instance* find_enemy(npc& self)
{
    // The search also updates `target_relation`, which decides below. A neutral or friendly target
    // ends the fight too, but leads to another state than no target does.
    const instance* const found = look_for_target(self);
    if (!found)
        leave_fight(self, npc_get_state_patrol(self.npc_id));
    else if (self.target_relation == relation::neutral)
        leave_fight(self, npc_state::human_aim_neutral_target);
    else if (self.target_relation == relation::friendly)
        leave_fight(self, npc_state::human_patrol);
    else
        return found;
    return nullptr;
}

// In percent; 0 while the magazine is at least half full.
double urge_to_reload(const npc& self)
{
    const double magazine = item_weapon_get_magazine(self.arma_now);
    // With a magazine of 30, 15 rounds give 0, 12 give 60 and none gives 100. So the urge jumps
    // from 0 to over 50 as soon as the magazine is less than half full.
    return self.ammo_now < magazine / 2 ? 100 - self.ammo_now * 100 / magazine : 0;
}

void start_reload(npc& self)
{
    self.state = npc_state::human_reloading;
    // human_reloading() waits until this flag is cleared.
    self.reloading = true;
    self.set_timer(npc::timer_reload, static_cast<double>(game_random().whole(60, 160)));
    say(self, npc_line::reloading);
}

void run_for_cover(npc& self, npc_line shout)
{
    enemy_search_cover_position(self);
    self.state = npc_state::human_take_cover;
    say(self, shout);
}

void start_chase(npc& self, int scatter)
{
    // The goal lies around the place that human_shoot() noted last, not where the enemy is now.
    enemy_choose_move_pos(self, self.last_seen, scatter);
    self.state = npc_state::human_chase_target;
}

void consider_the_fire(npc& self)
{
    static constinit kind_ref burning_barrel{"barrel_acciaio_fire"};
    // The roll comes first, so on most frames the nearest fire isn't even looked for.
    if (!chance(1) || self.faction != factions::loners || guitar_is_played())
        return;
    const instance* const fire = nearest(burning_barrel, self.position());
    if (!fire || distance(self.position(), fire->position()) >= 160)
        return;
    self.move_point = fire->position() + point{static_cast<double>(game_random().whole(-10, 10)), 0};
    // Puts the timer at its limit, so that the path is due at once and not after a full wait.
    self.path_timer = self.path_timer_reset;
    self.state = npc_state::human_go_near_fire;
}

void human_patrol(npc& self)
{
    walk_the_beat(self);
    const instance* const found = look_for_target(self);
    // A hostile target starts the fight even when it is out of sight. A neutral one has to be
    // seen.
    if (found && self.target_relation == relation::hostile)
        stop_and_enter(self, npc_state::human_shoot);
    else if (found && self.target_relation == relation::neutral && sees(self, *found))
        stop_and_enter(self, npc_state::human_aim_neutral_target);
    else
        consider_the_fire(self);
}

void human_aim_neutral_target(npc& self)
{
    collision(self);
    self.face_aim();
    const instance* const found = look_for_target(self);
    if (found && self.target_relation == relation::hostile)
        return stop_and_enter(self, npc_state::human_shoot);
    if (!found || self.target_relation == relation::friendly) {
        self.state = npc_state::human_patrol;
        return;
    }
    point_at(self, found->position());
    // The warning needs both: the cursor within 8 px of the NPC, and the target less than 96 px
    // away.
    if (distance(aim_cursor_position(), self.position()) <= 8 && distance(self.position(), found->position()) < 96)
        say_once(self, npc_line::lower_your_weapon);
    if (!sees(self, *found))
        self.state = npc_state::human_patrol;
}

void human_alert(npc& self)
{
    self.draw_weapon = true;
    const instance* const enemy = find_enemy(self);
    if (!enemy)
        return;
    point_at(self, enemy->position());
    enemy_alert_near_enemy(self);
    if (sees(self, *enemy)) {
        self.state = npc_state::human_shoot;
        return;
    }
    self.move_point = {};
    // Within 200 px the NPC looks for a place to shoot from, and gives chase at once if there is
    // none. Farther away it gives chase only with a chance of 0.5 percent a frame.
    const bool is_near = distance(self.position(), enemy->position()) < 200;
    if (is_near && enemy_search_shoot_position(self))
        self.state = npc_state::human_move_to_shoot_position;
    else if (is_near || chance(0.5))
        start_chase(self, 64);
}

void human_move_to_shoot_position(npc& self)
{
    const instance* const enemy = find_enemy(self);
    if (!enemy)
        return;
    point_at(self, enemy->position());
    enemy_path(self);
    // If the enemy has moved out of sight meanwhile, human_alert() looks for another place.
    if (enemy_has_arrived(self, 8))
        self.state = sees(self, *enemy) ? npc_state::human_shoot : npc_state::human_alert;
}

void begin_burst(npc& self)
{
    self.stop_path();
    // In three of four bursts the NPC shifts its ground a little. Otherwise its goal is where it
    // stands, so it stays.
    if (chance(75))
        enemy_choose_move_pos(self, self.position(), 16);
    else
        self.move_point = self.position();
}

void end_burst(npc& self)
{
    self.shoot_time = 0;
    // Half of the bursts are followed by another from the same state. Of all bursts 40 percent end
    // in a run for cover, and 10 percent in a change of cover.
    if (!chance(50)) {
        if (chance(10))
            say(self, npc_line::die);
    } else if (chance(80)) {
        run_for_cover(self, npc_line::cover);
    } else {
        enemy_change_cover(self);
        self.state = npc_state::human_take_cover;
    }
    // Whatever was drawn above, an NPC that is being aimed at, within 16 px, runs for cover.
    if (distance(aim_point(), self.position()) <= 16)
        run_for_cover(self, npc_line::cover);
}

void fire_or_chase(npc& self, const instance& enemy)
{
    const bool in_sight = sees(self, enemy);
    // Three cases: in sight and in range, it shoots; in sight but too far, it gives chase at once;
    // out of sight, it mostly waits, and gives chase with 0.13 percent a frame, on average after
    // about 770 frames.
    if (in_sight && is_within_sight_range(self, enemy, 1.5)) {
        point_at(self, enemy.position());
        enemy_alert_near_enemy(self);
        enemy_shoot(self);
        if (++self.shoot_time >= self.shoot_time_max)
            end_burst(self);
        return;
    }
    if (!in_sight) {
        self.shoot_time = 0;
        self.riflessi = 0;
    }
    if (in_sight || chance(0.13)) {
        start_chase(self, 8);
        say(self, npc_line::chasing);
    }
}

void human_shoot(npc& self)
{
    self.draw_weapon = true;
    // The counter is 0 only at the start of a burst, so the goal is chosen once for each burst.
    // While the enemy is hidden the counter stays at 0, and the choice is repeated on every frame.
    if (self.shoot_time == 0)
        begin_burst(self);
    if (self.hp <= 0.3 * npc_get_hp(self.npc_id) && chance(1))
        say(self, npc_line::hurt);
    const instance* const enemy = find_enemy(self);
    if (!enemy)
        return;
    // Must come before fire_or_chase(), since a chase that starts there heads for this point. It
    // is noted whether or not the enemy is in view.
    self.last_seen = enemy->position();
    fire_or_chase(self, *enemy);
    // The NPC may be gone after its own shot, and then nothing more may be done with it.
    if (self.has_gone())
        return;
    if (const double urge = urge_to_reload(self); urge > 0) {
        if (chance(urge))
            run_for_cover(self, npc_line::must_reload);
        // An NPC that can't move has no cover to run to, so it may reload where it stands. This
        // second roll is separate and overrides the state set above.
        if (self.spd_alerted() == 0 && chance(urge))
            start_reload(self);
    }
    enemy_path(self);
}

void human_take_cover(npc& self)
{
    if (self.is_a(lighthouse_gunner))
        self.state = npc_state::human_alert;
    enemy_path(self);
    // The enemy is looked for only after arrival, so losing him on the way doesn't break off the
    // run.
    if (!enemy_has_arrived(self, 4) || !find_enemy(self))
        return;
    const double urge = urge_to_reload(self);
    if (urge == 0)
        self.state = npc_state::human_alert;
    else if (chance(2 * urge))
        start_reload(self);
}

void human_chase_target(npc& self)
{
    self.draw_weapon = true;
    const instance* const enemy = find_enemy(self);
    if (!enemy)
        return;
    enemy_path(self);
    if (sees(self, *enemy)) {
        // Less than the 1.5 at which human_shoot() gives up on distance. For a sight of 200 px the
        // chase ends below 280 and the shooting at 300, so an NPC between the two doesn't switch
        // back and forth.
        if (is_within_sight_range(self, *enemy, 1.4))
            self.state = npc_state::human_shoot;
    } else if (enemy_has_arrived(self, 8)) {
        self.stop_path();
        // Limits the search, which begins where the trail ends without the enemy in sight.
        self.set_timer(npc::timer_give_up, self.reset_state_to_patrol_time);
        self.state = npc_state::human_look_around;
        say(self, npc_line::where);
    }
}

void human_look_around(npc& self)
{
    constexpr double restlessness = 6;
    const instance* const found = look_for_target(self);
    self.draw_weapon = true;
    enemy_wander(self, restlessness);
    // With nobody found the NPC goes on wandering, and this function doesn't end the search
    // itself.
    if (!found)
        return;
    sway(self);
    self.face_aim();
    if (self.target_relation == relation::neutral) {
        stop_and_enter(self, npc_state::human_aim_neutral_target);
    } else if (self.target_relation == relation::friendly) {
        stop_and_enter(self, npc_state::human_patrol);
    } else if (sees(self, *found)) {
        say(self, npc_line::here);
        self.state = npc_state::human_alert;
    }
}

void human_reloading(npc& self)
{
    if (!self.reloading)
        self.state = npc_state::human_alert;
    // Holds the weapon level while reloading: 0 degrees to the right, 180 to the left.
    self.weapon_pointing_direction = self.x_scale() > 0 ? 0 : 180;
}

// clang-format off
constexpr npc_state_row fight_rows[] = {
    {npc_state::human_patrol,                 human_patrol},
    {npc_state::human_aim_neutral_target,     human_aim_neutral_target},
    {npc_state::human_alert,                  human_alert},
    {npc_state::human_move_to_shoot_position, human_move_to_shoot_position},
    {npc_state::human_shoot,                  human_shoot},
    {npc_state::human_take_cover,             human_take_cover},
    {npc_state::human_chase_target,           human_chase_target},
    {npc_state::human_look_around,            human_look_around},
    {npc_state::human_reloading,              human_reloading},
};
// clang-format on

}

npc_state_rows fight_states() { return fight_rows; }
