/*
 * Picks the prey of a monster and decides when to drop it. Each search first looks among the NPCs,
 * then lets a noticed player take precedence, and finally weighs the result against the target
 * already held. That last step reads `target`, so the result of one search has to be stored before
 * the next. search_target_id remembers the last prey found even after `target` has become null,
 * which lets a monster follow what it no longer sees until give_up() clears it.
 */
#include "npc/states/monster_targets.h"

#include "engine/space/collision.h"
#include "environment/time/day_cycle.h"
#include "foundation/helpers.h"
#include "npc/actors/solid_movement.h"
#include "npc/states/monster_moves.h"
#include "npc/states/navigation.h"
#include "npc/states/targets.h"
#include "player/player.h"
#include "worldgen/raid_map.h"

namespace {

// Returns how far the monster sees now. By day, and in rooms without a night, that is the given radius, which is small
// for a resting animal. At other hours it is the distance of its definition, shortened by the darkness.
double sight_now(const npc& self, double radius_by_day)
{
    constexpr double night_divisor = 1.5;
    if (ciclo_now() == day_phase::day || !room_has_day_and_night())
        return radius_by_day;
    return npc_get_alert_visual_distance(self.npc_id) * sight_by_hour(night_divisor);
}

// Shortens `reach` to the distance of the prey that it finds.
npc* scan_for_prey(const npc& self, double& reach)
{
    npc* nearest_prey = nullptr;
    for (npc& other : each_npc()) {
        // Its own faction is skipped, which also rules out the monster itself. The line of sight
        // is tested last, only for those that pass the other tests.
        if (other.faction == self.faction || other.faction == factions::all_friend || gap(other, self) > reach
            || !instance_line_of_sight(other.position(), self))
            continue;
        nearest_prey = &other;
        // Every hit narrows the search: after one at 150 px, a later NPC must be within 150 to
        // replace it.
        reach = distance(self.position(), other.position());
    }
    return nearest_prey;
}

npc* npc_prey(npc& self, double& reach)
{
    constexpr int calls_between_scans = 30;
    // A scan visits all NPCs, so its result is reused for the next 30 calls, and the call after
    // those scans again.
    if (self.find_target_cooldown > 0 && self._ft_npc_n) {
        --self.find_target_cooldown;
    } else {
        self.find_target_cooldown = calls_between_scans;
        self._ft_npc_n = handle<npc>(scan_for_prey(self, reach));
    }
    return self._ft_npc_n->active();
}

player* noticed_player(npc& self, double sight, double reach)
{
    player* const watched = noticeable_player_near(self.position());
    const double away = watched ? distance(self.position(), watched->position()) : 0;
    if (!watched || away > reach || !instance_line_of_sight(self.position(), *watched))
        return nullptr;
    // Notice builds up faster at close range. With a sight of 200, a player 50 px away adds 4 a
    // call, so a limit of 100 is reached in 25 calls. The lower bound of 1 prevents a division by
    // 0.
    self.alert_player += sight / std::max(1.0, away);
    return self.alert_player >= self.alert_player_max ? watched : nullptr;
}

void give_up(npc& self)
{
    self.search_target_id = nullptr;
    self.stand_still();  // a hit may have cut a leap short, and its speed is still there
    self.state = npc_get_state_patrol(self.npc_id);
}

instance* keep_or_switch_prey(npc& self, instance* newcomer)
{
    constexpr int patience = 120;
    constexpr double farthest_in_sight = 280, farthest_hidden = 400;
    instance* const held = self.target.active();
    if (!held) {
        self.mutant_lost_sight_timer = 0;
        return newcomer;
    }
    const bool in_sight = instance_line_of_sight(self.position(), *held);
    // Sight restores patience twice as fast as hiding uses it up: 60 hidden calls are made good by
    // 30 visible ones.
    self.mutant_lost_sight_timer = std::max(0, self.mutant_lost_sight_timer + (in_sight ? -2 : 1));
    if (newcomer)
        return newcomer;
    const double away = distance(self.position(), held->position());
    // Prey in sight at 280 px or more is let go without give_up(). The state and search_target_id
    // remain, so the monster can still follow it.
    if (in_sight)
        return away < farthest_in_sight ? held : nullptr;
    // Hidden prey is kept for fewer than 120 counts and up to 400 px, unless no_leash lifts both
    // limits.
    if (self.no_leash || (self.mutant_lost_sight_timer < patience && away <= farthest_hidden))
        return held;
    give_up(self);
    return nullptr;
}

point place_to_flee_to(const npc& self)
{
    constexpr int most_tries = 64;
    point place;
    for (int tries = 0; tries < most_tries; ++tries) {
        const auto way = static_cast<double>(game_random().whole(150, 260));
        place = self.position() + step_towards(random_direction(), way);
        if (check_position_free(place))
            break;
    }
    // After 64 failed tries the last place is returned although it is not free.
    return place;
}

}

instance* find_target_for_mutant(npc& self, double radius)
{
    const double sight = sight_now(self, radius);
    double reach = sight;
    instance* found = npc_prey(self, reach);
    if (player* const noticed = noticed_player(self, sight, reach))
        found = noticed;
    // An empty search leaves the remembered prey in place, for mutant_target_not_in_sight() to
    // use.
    if (found)
        self.search_target_id = found;
    return keep_or_switch_prey(self, found);
}

instance* look_for_prey(npc& self, double radius)
{
    instance* const prey = find_target_for_mutant(self, radius);
    self.target = prey;
    return prey;
}

instance* look_for_prey(npc& self) { return look_for_prey(self, npc_get_alert_visual_distance(self.npc_id)); }

void mutant_target_not_in_sight(npc& self)
{
    const instance* const sought = self.search_target_id.active();
    if (!sought)
        return give_up(self);
    if (chance(npc_get_prob_move(self.npc_id)))
        self.move_point = jittered(sought->position(), 64);
    follow_goal(self);
    // With an alert distance of 200 the pursuit ends beyond 600 px.
    if (distance(self.position(), sought->position()) > 3 * npc_get_alert_visual_distance(self.npc_id))
        give_up(self);
}

void state_enemy_mutant_patrol(npc& self)
{
    roam(self);
    if (!look_for_prey(self))
        return;
    self.stand_still();
    self.state = npc_get_state_alert(self.npc_id);
}

bool wolf_decidi_attaccare(npc& self)
{
    constexpr double together = 96, earshot = 500;
    if (self.prologue_relentless || !exists(brown_wolf))
        return true;
    const instance* const mate = nearest(brown_wolf, self.position(), &self);
    // No mate counts as one at 500 px. That fails the test for earshot below, so `mate` is not
    // null where its position is read.
    const double away = mate ? distance(self.position(), mate->position()) : earshot;
    if (away <= together)
        return true;
    if (away < earshot) {
        self.move_point = mate->position();
        self.state = npc_state::wolf_run_to_amico;
    } else if (self.state == npc_state::wolf_alert || self.state == npc_state::wolf_ringhio) {
        // Fleeing uses the same running state as joining a mate, only with a random place as its
        // goal.
        self.move_point = place_to_flee_to(self);
        self.state = npc_state::wolf_run_to_amico;
    } else {
        self.state = npc_state::wolf_idle1;
    }
    return false;
}
