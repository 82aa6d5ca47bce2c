/*
 * Turns an NPC's wish to fire into shots, recoil and a due reload, and passes knowledge of enemies
 * between NPCs. enemy_shoot() holds the shot back until weapon and reflexes are ready, then gives
 * a spread to npc_fire_one_shot(), which fires, starts the wait for the next shot and takes a
 * round. Since the shot may destroy the NPC, whatever follows it depends on that function's
 * result. The target links the rest: bullet_near() sets it, enemy_alert_near_enemy() copies it to
 * allies, and the spread depends on who it is.
 */
#include "npc/states/shooting.h"

#include "ai/core/ai_human.h"
#include "combat/bullets/bullet.h"
#include "combat/bullets/glance.h"
#include "combat/weapons/shoot.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "npc/states/beast_mind.h"
#include "npc/states/targets.h"
#include "npc/weighted_ai/weighted_mind.h"
#include "world/families.h"

namespace {

// Only a player as target gets the factor for unseen shooters: a spread of 4 degrees becomes 10
// for him and stays 4 against another NPC.
double spread_of(const npc& self)
{
    const double spread =
        self.weighted->can_shoot_uneffective_range ? self.weighted->precision_uneffective_range : npc_aim_spread(self);
    const instance* const target = self.target.active();
    const bool unseen_by_victim =
        target && target->is_a(family::player_parent) && is_beyond_the_view(self.position(), target->position());
    return unseen_by_victim ? spread * spread_from_off_screen : spread;
}

// The rate is a wait, so a larger number means slower fire. Semi-automatic weapons add a pause
// drawn anew for each shot. For the others the NPC's own factor scales the wait, which never falls
// below 1: a rate of 3 with a factor of 0.2 gives 1, not 0.6.
double fire_interval(const npc& self)
{
    const double rate = item_weapon_get_rate_of_fire(self.arma_now);
    if (item_weapon_get_fire_mode(self.arma_now) == "semi_automatic")
        return rate + static_cast<double>(game_random().whole(15, 30));
    return std::max(1.0, rate * npc_get_prob_attack(self.npc_id));
}

// Angle and amount add up over shots, while the direction is replaced. Damage 20 with an ammo
// number of 2 gives a strength of 8: the angle grows by 8 and the amount by 4.
void kick_weapon(npc& self, double damage)
{
    const double strength = damage * item_ammo_get_number(self.ammo_id_now) / 5;
    self.kick.off_angle += strength;
    self.kick.off_amount += strength / 2;
    self.kick.off_dir = -self.weapon_pointing_direction;
}

}

// A precision of 75 gives (100 - 75) * 0.04 = 1 degree before the factors for the NPC and the
// difficulty; 100 gives no spread at all.
double npc_aim_spread(const npc& self)
{
    constexpr double degrees_a_point = 0.04;
    return (100 - item_weapon_get_precisione(self.arma_now)) * degrees_a_point * npc_get_aim_factor(self.npc_id)
        * difficulty_get(difficulty::enemy_human_aim_spread);
}

bool npc_fire_one_shot(npc& self, double spread)
{
    // Read before the shot, because a mod's handler of it may take the gun away.
    const key glance_type = item_weapon_get_type_effective_range(self.arma_now);
    shoot(self, self.weapon_pointing_direction, item_weapon_get_damage(self.arma_now), spread);
    // Everything below writes to the NPC, so this test has to come right after the shot.
    if (self.has_gone())
        return false;
    self.NPCrecoil.IncreaseRadius(self.recoil_arma * glance_get_npc_recoil_value_multiplier(glance_type));
    self.recoil_shooting += self.recoil_arma;
    self.shooting = true;
    self.set_timer(npc::timer_fire_interval, fire_interval(self));
    if (--self.ammo_now <= 0)
        self.have_to_reload = true;
    return true;
}

void enemy_shoot(npc& self)
{
    // Counted before the checks, so the reaction time also passes while the NPC reloads or waits
    // between shots.
    self.riflessi += 1;
    if (self.reloading || self.ammo_now <= 0 || self.shooting || self.riflessi < self.riflessi_max || !item_exists(self.arma_now))
        return;
    self.reflexes_can_change = true;
    self.reflexes_shot = true;

    if (!npc_fire_one_shot(self, spread_of(self)))
        return;
    if (const instance* const target = self.target.active())
        self.last_known = target->position();
    kick_weapon(self, item_weapon_get_damage(self.arma_now));
}

void enemy_alert_near_enemy(npc& self)
{
    constexpr double earshot = 200;
    if (ai_human_migrated(self))
        return;
    const faction_id side = npc_get_faction(self.npc_id);
    for (npc& ally : each_npc()) {
        // The report stands first in the condition because it has to reach every NPC, even those
        // that the later tests pass over. When it returns true, nothing is left to do here for
        // that ally.
        if (ai_team_legacy_report(self, ally) || &ally == &self || has_enemy(ally)
            || distance(self.position(), ally.position()) >= earshot || npc_get_faction(ally.npc_id) != side)
            continue;
        // Beasts, the unarmed and the parked have no use for the states of a gunfight.
        if (!ally.ai_is_human || ally.state == npc_state::dummy || !item_exists(ally.arma_now))
            continue;
        // Target and relation are set together, since has_enemy() wants both. From then on the
        // ally is passed over by later alerts for as long as that holds.
        ally.state = npc_state::human_alert;
        ally.target = self.target;
        ally.target_relation = relation::hostile;
        ally.last_seen = self.last_seen;
    }
}

void bullet_near(npc& self)
{
    constexpr double close = 32;
    if (has_enemy(self))
        return;
    const instance* const found = nearest(family::bullet_parent, self.position());
    const auto* const passing =
        found && distance(found->position(), self.position()) < close ? dynamic_cast<const bullet*>(found) : nullptr;
    // Only the nearest bullet is looked at, and its shooter must still be active to become the
    // target.
    if (const instance* const shooter =
            passing && passing->shooter_faction != self.faction ? passing->shooter_id.active() : nullptr) {
        self.target = shooter;
        self.last_seen = shooter->position();
    }
}

bool animation_end(npc& self)
{
    const sprite_facts& picture = sprite_info(self.sprite());
    // Looks one step ahead: with 8 frames, a frame of 7.6 and a step of 0.5 reach 8.1, so this is
    // the last frame of the run. The flag then blocks a second report until the frame lies
    // strictly between the first and the last.
    const bool ends = !self.beast->ani_end && self.frame + self.frame_speed() * picture.speed >= picture.frames;
    if (ends)
        self.beast->ani_end = true;
    else if (self.frame > 0 && self.frame < picture.frames - 1)
        self.beast->ani_end = false;
    return ends;
}
