// A bullet or a monster's projectile strikes a player.

#include "combat/bullets/hit_player.h"

#include "ai/core/ai_signals.h"
#include "combat/bullets/armor.h"
#include "combat/bullets/bullet_collision.h"
#include "combat/bullets/glance.h"
#include "combat/bullets/impacts.h"
#include "core/clock.h"
#include "foundation/difficulty.h"
#include "foundation/helpers.h"
#include "game_ui/hud/overlays.h"
#include "inventory/inventory_screen.h"
#include "inventory/placements.h"
#include "items/item_getters.h"
#include "mods/mod_reports.h"
#include "npc/data/npc_definitions.h"
#include "player/injectors.h"
#include "player/loadout.h"
#include "player/player.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "world/families.h"
#include "world/raid_tally.h"

namespace {

constexpr double wear_by_pass = 0.08, wear_by_block = 0.1, blocked_share = 0.15;  // of the damage
// 40 damage after armour gives a 26 percent chance to bleed, before the skill factor.
constexpr double bleed_percent_per_damage = 0.65;

// True when the bullet glances. The chance of that depends on the shooter's skill and on the range of its weapon.
bool roll_for_glance(bullet& self, player& victim)
{
    constexpr double least_percent = 5;
    const double flown = distance(self.start(), self.position());
    // Masteries and scope are switched off because they belong to the local player, who is the one
    // being hit here.
    const double factor = glance_effective_range(self.ammo_id_used, self.weapon_used, flown, false, false);
    const double skill = npc_get_sweet_angle_chance_max(self.npc_id);
    // This is the chance of a full hit: a factor of 0.8 and a skill of 0.5 give 40 + 5 = 45
    // percent. At a factor of 0 the least chance is dropped, too.
    if (chance(factor > 0 ? 100 * factor * skill + least_percent : 0))
        return false;
    victim.flash(player_hit_shader::glance);
    // Without a weapon the hit still counts as a glance and flashes, but keeps its damage.
    if (item_exists(self.weapon_used))
        self.damage = bullet_glanced_damage(self, flown);
    return true;
}

// Lowers the damage and wears the armour. True when that blocks the bullet.
bool strike_armor(const bullet& self, const player& victim, double& damage)
{
    const double durability = player_loadout_get_durability(victim, placement::armor);
    const double pass = armor_pass_chance(self.penetration, item_armor_get_class(victim.armor_now), durability);
    const bool blocks = !chance(100 * pass);
    const double spared = perk_bonus("gearlover", "durability_decrease_rate");
    // Uses the damage before it is reduced below. With 40 damage, a wear factor of 1 and a perk
    // bonus of 0.25, a block costs 40 * 0.1 * 0.75 = 3 durability and lets 6 damage through.
    const double wear = damage * (blocks ? wear_by_block : wear_by_pass) * armor_wear_factor(victim.armor_now) * (1 - spared);
    player_loadout_set_durability(placement::armor, durability - wear);
    damage *= blocks ? blocked_share : armor_passed_share(pass);
    return blocks;
}

void name_the_killer(const bullet& self)
{
    killer_record& killer = raid_tally_now().who_killed_player;
    killer.show = true;
    killer.npc_id = self.npc_id.view();
    killer.npc_name = self.shooter_npc_name;
    killer.weapon_id = self.weapon_used.view();
    killer.ammo_id = self.ammo_id_used.view();
}

void take_damage(const bullet& self, player& victim, double damage)
{
    const bool by_mutant = self.kind() == bullet_kind::ghoul || self.kind() == bullet_kind::wraith_fire;
    // Only these two kinds of projectile count as a mutant's; whatever else arrives here is
    // recorded as human gunfire.
    raid_tally_now().last_damage_source = by_mutant ? "mutant_ranged" : "human_gunfire";
    const double hp_before = victim.hp;
    player_damage(damage, victim.mp_index);
    // Reports the health really lost, which can differ from the damage requested, and never a
    // negative amount.
    ai_hunter_confirm_hit(self.shooter_id, victim, std::max(hp_before - victim.hp, 0.0));
    if (victim.hp <= 0)
        name_the_killer(self);
    try_adrenaline_rush(victim);
    show_flesh_hit();
}

void wound(bullet& self, player& victim)
{
    // Has to precede the next line, since a glance lowers self.damage and the copy for the armour
    // and the player is taken from it.
    const bool glances = !self.ignore_glance && roll_for_glance(self, victim);
    double damage = self.damage * difficulty_get(difficulty::enemy_human_damage);
    const bool blocked = !self.ignore_armor && item_exists(victim.armor_now) && strike_armor(self, victim, damage);
    // A blocked bullet still hurts with its remaining share, so this comes before the test for a
    // block. What a block does prevent is bleeding and blood.
    if (damage != 0)
        take_damage(self, victim, damage);

    if (blocked) {
        if (!glances)
            show_hit();
        return;
    }
    if (injector_factor(injector_effect::bleed_immune) == 0
        && chance(damage * bleed_percent_per_damage * sk_k(sk::chance_bleeding)))
        victim.bleed += 1;
    spray_blood(self);
}

void absorb(const bullet& self, const player& victim)
{
    play_sound(sound_by_name("snd_armor_absorb"), 20, false, 1.5, cosmetic_random().real(0.95, 1.05));
    show_absorbed_hit();
    horizon_armor_absorbed(victim.position());
    // Healing follows the bullet's own damage, without the difficulty factor that wound applies.
    if (const double healing = horizon_armor_healing(victim.armor_now, self.damage); healing > 0)
        mods_player_heal(victim, healing);
}

}

void try_adrenaline_rush(player& victim)
{
    constexpr hunter_perk perk = "adrenalinerush";
    // The threshold is a share of full health: at 0.3 and a maximum of 100, the perk starts at 30
    // health but not at 31. A running cooldown keeps further hits from starting it again.
    if (!skill_hunter_obtained(perk) || victim.adrenalinerush_cooldown > 0
        || victim.hp > victim.hp_max * skills_hunter_data(perk, "health_less_than_trigger_threshold"))
        return;
    victim.adrenalinerush_cooldown = frames_a_second * skills_hunter_data(perk, "effect_cooldown_seconds");
    victim.adrenalinerush_movement_speed_timer = victim.adrenalinerush_cooldown;
}

void bullet_hit_player(bullet& self, player& victim, bool regular)
{
    if (exists(family::exit_screen))  // the raid is over: armour, wounds and cause of death stay as they are
        return destroy(self);
    if (regular && victim.is_local())
        sound_bullet_hit_flesh(self);
    autoclose_inventory();
    victim.flash();
    // Absorbing armour works for any player, but wounds are dealt only to the local one. For
    // others the bullet merely flashes and disappears.
    if (horizon_armor_absorb_bullet(victim.armor_now))
        absorb(self, victim);
    else if (victim.is_local())
        wound(self, victim);
    destroy(self);
}
