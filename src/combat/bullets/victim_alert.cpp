/*
 * Makes an NPC react to a hit, along one of two paths. Victims that `ai_human_migrated` accepts
 * get the shooter and the start of the shot through `ai_human_ingest`; for the others, target,
 * state and last seen place are written straight into the NPC. On the second path `just_shot`
 * holds 1 after a loud shot and 2 after a silenced one, which nearby allies get too.
 */
#include "combat/bullets/victim_alert.h"

#include "ai/core/ai_human.h"
#include "combat/bullets/bullet.h"
#include "core/random.h"
#include "npc/actors/npc.h"

namespace {

// Half way to the shooter, give or take 30 degrees.
point guess_at_silent_shot(const npc& victim, const instance& shooter)
{
    const double heading = direction(victim.position(), shooter.position()) + game_random().whole(-30, 30);
    return victim.position() + step_towards(heading, std::floor(distance(victim.position(), shooter.position()) / 2));
}

void turn_on_shooter(npc& victim, const instance& shooter, bool silenced)
{
    victim.target = shooter;
    faction_set_rep_temp(victim.faction, faction_of(shooter), 0);
    if (victim.shooted_first_time == 0)
        victim.shooted_first_time = 1;
    if (!silenced) {
        victim.state = npc_get_state_alert(victim.npc_id);
        victim.last_shot = shooter.position();
    } else if (victim.shooted_first_time == 2) {
        victim.last_seen = guess_at_silent_shot(victim, shooter);
    }
}

void alert_gunman(npc& victim, const instance& shooter, bool silenced)
{
    constexpr int loud_shot = 1, silent_shot = 2;
    constexpr double allies_notice_within = 64;
    // This has to come before the relation is set below: once a living target is hostile, further
    // hits don't change the target.
    if (!victim.target.living() || victim.target_relation != relation::hostile)
        turn_on_shooter(victim, shooter, silenced);
    victim.target_relation = relation::hostile;
    if (!silenced) {
        victim.just_shot = loud_shot;
        victim.last_seen = shooter.position();
        return;
    }
    // The victim meets both conditions itself, at distance 0.
    for (npc& ally : each_npc())
        if (ally.faction == victim.faction && distance(ally.position(), victim.position()) <= allies_notice_within)
            ally.just_shot = silent_shot;
}

}

void alert_victim(const bullet& self, npc& victim, const instance& shooter, bool silenced)
{
    if (ai_human_migrated(victim)) {
        faction_set_rep_temp(victim.faction, faction_of(shooter), 0);
        ai_human_ingest(victim, shooter, self.start(), "damage", silenced ? 64 : 24);
        return;
    }
    if (victim.state == npc_state::dummy)
        return;
    if (victim.ammo_magazine >= 0)
        alert_gunman(victim, shooter, silenced);
    // A mutant with a magazine goes through both blocks, and this one then sets its alert state
    // even after a silenced shot.
    if (victim.faction == factions::mutants) {
        victim.target = shooter;
        victim.target_relation = relation::hostile;
        victim.state = npc_get_state_alert(victim.npc_id);
    }
}
