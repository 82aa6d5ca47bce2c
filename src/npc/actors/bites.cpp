/*
 * Turns contact between a monster and its victim into damage, stagger and sound. Both collision
 * handlers turn away a victim that is already marked `hit`, then set that mark and a timer, which
 * spaces out the bites. A player's damage goes through armour and difficulty in maul and on to
 * monster_hurts_player, which also keeps the record for the result screen. An NPC's damage goes
 * straight to npc_damage.
 */
#include "npc/actors/bites.h"

#include "combat/bullets/hit_player.h"
#include "combat/bullets/npc_damage.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "game_ui/hud/overlays.h"
#include "inventory/inventory_screen.h"
#include "inventory/placements.h"
#include "items/item_getters.h"
#include "npc/actors/monster.h"
#include "npc/states/beast_mind.h"
#include "npc/states/monster_moves.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "world/raid_tally.h"

namespace {

constexpr double frames_between_bites = 30;

// Gives 0 while `damage_on_hit` is off, and both handlers take 0 as no bite at all.
double bite_of(const monster& self) { return self.damage_on_hit ? npc_get_damage_melee(self.npc_id) : 0; }

void enemy_sound_attack(const monster& self)
{
    constexpr double priority = 4;
    if (self.is_a(brown_wolf) && self.state == npc_state::wolf_attack_1)
        cry(self, any_sound("snd_wolf_bark5"), priority);
    else if (self.is_a(devourer))
        cry(self, any_sound("snd_big_bite_", 3), priority);
}

void stagger(player& victim)
{
    constexpr double slowed = 0.5, slow_frames = 60;
    victim.hit = true;
    victim.set_timer(player::timer_hit, frames_between_bites);
    victim.flash();
    // The perk sets the factor to 1, so the slowing timer still runs but has nothing to slow.
    victim.mutant_slow_multiplier = skill_hunter_obtained("biteimmune") ? 1 : slowed;
    victim.set_timer(player::timer_mutant_slow, slow_frames);
}

void maul(const monster& self, player& victim, double bite)
{
    constexpr double wound_share = 0.3, bleed_percent_per_damage = 2, wear_share = 0.4;
    const item_id armor = victim.armor_now;
    const bool is_armored = item_exists(armor);
    // Armour takes off its share first: a bite of 40 against a pierce value of 0.25 leaves 30,
    // which the difficulty then multiplies.
    double damage =
        bite * (1 - (is_armored ? item_armor_get_pierce(armor) : 0)) * difficulty_get(difficulty::enemy_mutant_damage);
    if (self.is_a(common_ghoul) && self.beast->ghoul_buffed_timer > 0)
        damage *= self.beast->ghoul_buffed_mult_damage;

    monster_hurts_player(self, victim, damage, "mutant_melee");
    try_adrenaline_rush(victim);
    // The damage serves as its own percentage: 30 damage has a 30 percent chance to add a wound of
    // 9. Damage of 3 or less rounds down to no wound.
    if (chance(damage))
        victim.wound += std::floor(damage * wound_share);
    // 30 damage gives 60 percent before the skill factor.
    if (damage != 0 && chance(damage * bleed_percent_per_damage * sk_k(sk::chance_bleeding)))
        victim.bleed += 1;
    if (is_armored) {
        // Wear is counted from the raw bite, not from the damage that got through. A bite of 40
        // with a durability damage of 50 costs 40 * 50 / 100 * 0.4 = 8.
        const double wear = bite * item_armor_get_dur_damage(armor) / 100 * wear_share;
        player_loadout_set_durability(placement::armor, player_loadout_get_durability(victim, placement::armor) - wear);
    }
    show_hit();
}

}

void monster_touches_player(instance& biter, instance& touched)
{
    const auto& self = static_cast<const monster&>(biter);
    auto& victim = static_cast<player&>(touched);
    // `hit` is tested before anything is changed, so a second monster in the same frame neither
    // restarts the timers nor closes the inventory again.
    if (victim.hit || victim.hp <= 0 || victim.state == player_state::start || victim.state == player_state::free_camera
        || bite_of(self) <= 0)
        return;
    autoclose_inventory();
    stagger(victim);
    enemy_sound_attack(self);
    // Stagger and sound are for every bitten player, but hit points, wounds and armour change only
    // for the local one.
    if (victim.is_local())
        maul(self, victim, bite_of(self));
}

void monster_touches_human(instance& biter, instance& touched)
{
    const auto& self = static_cast<const monster&>(biter);
    auto& victim = static_cast<npc&>(touched);
    const double bite = bite_of(self);
    if (victim.hit || victim.faction == self.faction || bite <= 0)
        return;
    victim.hit = true;
    victim.set_timer(npc::timer_bite_immunity, frames_between_bites);
    victim.flash(hit_flash::normal);
    // The bite also holds up the victim's gun: a bite of 40 sets 8 frames, and anything below 10
    // sets 1.
    victim.set_timer(npc::timer_fire_interval, std::max(1.0, std::floor(bite / 5)));
    npc_damage(victim, bite / 2, &self);
    enemy_sound_attack(self);
}

void monster_hurts_player(const npc& self, const player& victim, double damage, std::string_view cause)
{
    raid_tally_now().last_damage_source = cause;
    player_damage(damage, victim.mp_index);
    // `hp` is read after player_damage through the same reference, so the killer is noted only if
    // that call has already brought it to 0.
    if (victim.hp > 0)
        return;
    killer_record& killer = raid_tally_now().who_killed_player;
    // Cleared first, so that no field of an earlier killer remains.
    killer = {};
    killer.show = true;
    killer.npc_id = self.npc_id.view();
    killer.npc_name = self.npc_name;
}
