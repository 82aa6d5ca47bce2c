// The detonation of a grenade: its damage, its other effects on people, and what it leaves behind.

#include "ai/core/ai_human.h"
#include "ai/perception/player_signals.h"
#include "combat/bullets/npc_damage.h"
#include "combat/weapons/grenade.h"
#include "combat/weapons/grenade_effects.h"
#include "engine/space/collision.h"
#include "environment/hazards/anomalies.h"
#include "foundation/helpers.h"
#include "game_ui/hud/overlays.h"
#include "inventory/placements.h"
#include "npc/actors/npc.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/kills.h"
#include "progression/perks.h"
#include "world/families.h"
#include "world/raid_tally.h"

namespace {

// A mine's 50 replaces the damage worked out from the distance, so for the player it doesn't fade
// towards the edge. The blindness is the value at full effect.
constexpr double mine_damage_to_player = 50, armor_wear = 20, longest_blindness = 540;

// 0 inside the radius of full effect, 1 at the edge of its reach.
double falloff_at(const grenade& self, double distance)
{
    // With radii of 50 and 150, a distance of 100 gives 0.5. When both radii are equal, each
    // target found within `radius_min_damage` takes the first branch, so the range to map is never
    // empty.
    return distance <= self.radius_max_damage ? 0 : map_value(distance, self.radius_max_damage, self.radius_min_damage, 0, 1);
}

// With a `damage_max` of 100 and a `damage_min` of 20, a falloff of 0.5 gives 60.
double damage_at(const grenade& self, double distance)
{
    return mix(self.damage_max, self.damage_min, falloff_at(self, distance));
}

void ring_ears() { play_sound(sound_by_name("snd_grenade_ear_ringing"), 20); }

void blast_npc(const grenade& self, npc& victim, double damage)
{
    constexpr double uncertainty = 48;
    // Null for an NPC's grenade and also when there is no local player. The grenade itself then
    // counts as the source, and nobody pays for the hit with standing.
    const player* const thrower = self.thrown_by_player ? local_player() : nullptr;
    npc_damage(victim, damage, thrower ? static_cast<const instance*>(thrower) : &self);
    // The damage may have removed the victim, so this is asked before anything else reads it.
    if (!thrower || victim.has_gone())
        return;
    // A hit alone already costs standing and drops the temporary reputation to 0; a credited kill
    // below costs standing once more.
    if (victim.faction != factions::player) {
        lose_standing_with(victim.faction);
        faction_set_rep_temp(factions::player, victim.faction, 0);
        // A migrated NPC learns of the thrower through an event with an uncertain position; the
        // others get their target set directly.
        if (ai_human_migrated(victim))
            ai_human_ingest(victim, *thrower, self.position(), "damage", uncertainty);
        else
            victim.target = *thrower;
    }
    if (credit_kill(victim))
        lose_standing_with(victim.faction);
}

void blast_player(const grenade& self, const player& victim, double damage)
{
    // Leaves before the damage, so with the perk the player's own grenade neither wears his armour
    // nor rings his ears.
    if (self.thrown_by_player && skill_hunter_obtained("grenadeexpert"))
        return;
    // Set before the damage, so that whatever reacts to a death already finds the cause.
    raid_tally_now().last_damage_source = "grenade";
    player_damage_local(self.grenade_id == "grenade_mine_pmn" ? mine_damage_to_player : damage);
    show_flesh_hit();
    player_loadout_set_durability(placement::armor, player_loadout_get_durability(victim, placement::armor) - armor_wear);
    ring_ears();
}

void blind_player(const grenade& self, player& victim, double distance)
{
    // `detonate` sets `detonation_done` after its first pass over the targets. The player is thus
    // blinded once, however many steps the detonation lasts. Here the perk covers anyone's flash,
    // not just his own.
    if (self.detonation_done || skill_hunter_obtained("grenadeexpert"))
        return;
    ring_ears();
    // At a falloff of 0.25 the flash gets 540 * 0.75 = 405.
    ai_perception_bind_player_flash(victim, show_flash(longest_blindness * (1 - falloff_at(self, distance))));
}

// The casts are unchecked and rely on `is_player`, which `grenade_get_instances` sets for the
// local player alone. Smoke matches neither branch and does nothing to people.
void affect(const grenade& self, const grenade_target& target)
{
    if (self.detonation_type == grenade_detonation_explosion) {
        if (target.is_player)
            blast_player(self, static_cast<player&>(*target.id), damage_at(self, target.distance));
        else
            blast_npc(self, static_cast<npc&>(*target.id), damage_at(self, target.distance));
    } else if (self.detonation_type == grenade_detonation_flash) {
        if (target.is_player)
            blind_player(self, static_cast<player&>(*target.id), target.distance);
        else if (npc& victim = static_cast<npc&>(*target.id); !chance(npc_get_prob_grenade_immune_flash(victim.npc_id)))
            victim.grenade_flash = true;
    }
}

void leave_gas(point place)
{
    // The distance is drawn evenly from 0 to 48, not by area, so the clouds crowd towards the
    // middle and overlap.
    constexpr int clouds = 8, farthest = 48, life = 360;
    for (int i = 0; i < clouds; ++i) {
        const double heading = game_random().whole(0, 360);
        create_anomaly_emitter(
            kind_by_name("anomaly_gas"), place + step_towards(heading, game_random().whole(0, farthest)), life);
    }
}

void leave_effects(const grenade& self)
{
    const auto leave = [&](std::string_view kind) -> instance& { return create(kind_by_name(kind), self.position(), 0); };
    if (self.detonation_type == grenade_detonation_flash) {
        leave("grenade_effect_flash");
        leave("light_flashbang");
    } else if (self.detonation_type == grenade_detonation_smoke) {
        // Replaces the lifetime that `grenade_effect::on_create` gives each effect, so the cloud
        // lasts as long as the grenade's own detonation.
        leave("grenade_effect_smoke").set_timer(grenade_effect::timer_end, self.detonation_duration);
    } else if (self.detonation_type == grenade_detonation_explosion) {
        const bool chemical = self.grenade_id == "grenade_chemical";
        leave(chemical                                   ? "grenade_effect_explosion_chemical"
                : self.grenade_id == "grenade_christmas" ? "grenade_effect_explosion_christmas"
                                                         : "grenade_effect_explosion");
        // The gas comes on top of the explosion effect.
        if (chemical)
            leave_gas(self.position());
    }
}

}

std::vector<grenade_target> grenade_get_instances(const grenade& self, double radius)
{
    std::vector<grenade_target> reached;
    const auto consider = [&](instance& who, bool is_player) {
        // Someone exactly at the radius isn't reached, and cover counts only if it crosses the
        // line between the two positions.
        const double away = distance(self.position(), who.position());
        if (away < radius && !blocked(self.position(), who.position(), family::solid))
            reached.push_back({away, &who, is_player});
    };
    for (npc& actor : each_npc())
        consider(actor, false);
    // A player who still rides on the train isn't hit. Nor is he once the raid is over: his armour and the cause of his death
    // stay as they are then. NPCs are hit all the same.
    if (player* const who = local_player(); who && !is_out_of_world(who->state) && !exists(family::exit_screen))
        consider(*who, true);
    return reached;
}

void grenade::detonate()
{
    // The list is finished before the first effect, so each target is asked again whether it's
    // still active.
    for (const grenade_target& target : grenade_get_instances(*this, radius_min_damage))
        if (target.id->is_active())
            affect(*this, target);
    // Must follow the loop, because `blind_player` reads the flag. The exchange leaves the effects
    // only once.
    if (!std::exchange(detonation_done, true))
        leave_effects(*this);
    // Compares before counting: a duration of 0 ends the grenade in the first call, one of 60 in
    // the 61st.
    if (detonation_duration_now++ >= detonation_duration)
        destroy(id());
}
