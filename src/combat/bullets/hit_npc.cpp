// A bullet hits an NPC: skills, glance, armour, damage, and then the reaction of the NPC's faction.

#include "ai/core/ai_human.h"
#include "ai/core/ai_signals.h"
#include "combat/bullets/armor.h"
#include "combat/bullets/bullet_collision.h"
#include "combat/bullets/glance.h"
#include "combat/bullets/impacts.h"
#include "combat/bullets/npc_damage.h"
#include "combat/bullets/victim_alert.h"
#include "foundation/helpers.h"
#include "items/weapons.h"
#include "npc/actors/npc.h"
#include "player/player.h"
#include "progression/gun_skills.h"
#include "progression/kills.h"
#include "progression/skill_factors.h"
#include "world/debug_mode.h"

namespace {

// Runs before it is known whether the armour absorbs the bullet, so these bonuses also raise the
// damage from which absorb derives the healing.
void apply_damage_skills(bullet& self, const npc& victim, player& shooter)
{
    // For a migrated NPC the target comes from its AI contact, for others from the fields of the
    // NPC.
    const ai_contact aware = ai_human_migrated(victim) ? ai_human_contact(victim) : ai_contact{victim.target, victim.target_seen};
    self.damage *= sk_k(sk::weapon_damage);
    if (!object_is_player(aware.target))
        self.damage *= sk_k(sk::damage_undetected);
    // Applies unless the NPC both targets this shooter and sees them. It multiplies with the bonus
    // above, so an NPC without a player as its target can give both.
    if (skill_active("flank_master") && !(aware.target == shooter.id() && aware.visible))
        self.damage *= skills_data("flank_master").value_1;
    if (skill_active("steady_sniper"))
        shooter.frames_left_steady_sniper = skills_data("steady_sniper").value_2;
}

// The range factor becomes a percentage for a full hit: a factor of 0.7 and a bonus of 10 give 80,
// so about one hit in five glances. At a factor of 0 the bonus is dropped, as it would otherwise
// let hits count in full where the weapon has no effect. Masteries are left out here.
bool scoped_hit_glances(const bullet& self, double range)
{
    const double factor = glance_effective_range(self.ammo_id_used, self.weapon_used, range);
    const double bonus = factor != 0 ? item_weapon_get_scope_glance_flat_amount(self.weapon_used).value_or(0) : 0;
    return !chance(100 * factor + bonus);
}

// True when the bullet glances. It does so near the edges of the NPC, as the shooter sees it, and not in the middle. For a hit
// through the scope, chance decides instead.
bool hit_glances(const bullet& self, const npc& victim, const player& shooter)
{
    const double range = distance(shooter.position(), victim.position());
    const point centre = victim.position() + point{0, 2};
    // The angle is 0 when the bullet lies on the line from the centre to the shooter and grows to
    // 180 on the far side. With a limit of 12 degrees, a hit at 25 glances.
    const double hit_angle =
        std::abs(angle_difference(direction(centre, self.position()), direction(centre, shooter.position())));
    // Needed for a scoped hit as well, because show_glance reports it. Passing the bullet makes
    // the range use the skill factor it was fired with.
    const double limit = glance_angle(self.ammo_id_used, self.weapon_used, npc_get_sweet_angle(victim.npc_id), range,
        distance({self.fin_x, self.fin_y}, victim.position()), &self);
    const bool glances = self.scoped ? scoped_hit_glances(self, range) : hit_angle > limit;
    if (general_debug() || hud_glance_sysytem()) {
        trace("angle diff: ", hit_angle);
        trace("glance: ", glances);
    }
    show_glance(self, glances, hit_angle, limit);
    return glances;
}

bool was_watched_long_enough(const bullet& self, const npc& victim)
{
    // The bullet carries its own list of watched NPCs, and an entry counts only if it names this
    // victim.
    return std::ranges::any_of(self.enemies_under_cursor, [&](const bullet::watched_enemy& enemy) {
        return enemy.id == victim.id() && enemy.frames >= skills_data("vital_shooting").value_2;
    });
}

// Skills act in two ways: one lowers the armour class before the chance is computed, the others
// add percentage points afterwards. A chance of 0.55 with a bonus of 10 gives 65, and the clamp
// keeps large bonuses within 100.
double pass_percent(const bullet& self, const npc& victim, bool by_player, bool glances)
{
    double armor_class = item_armor_get_class(victim.armor_id), bonus = 0;
    if (by_player) {
        if (skill_active("vital_shooting") && was_watched_long_enough(self, victim))
            armor_class = std::max(armor_class - skills_data("vital_shooting").value_1, 0.0);
        if (skill_active("armor_no_problem"))
            bonus += skills_data("armor_no_problem").value_1;
        if (skill_active("point_blank") && !glances)
            bonus += skills_data("point_blank").value_1;
    }
    return std::clamp(100 * armor_pass_chance(self.penetration, armor_class, victim.armor_dur) + bonus, 0.0, 100.0);
}

// True when the armour blocks the bullet.
bool strike_armor(bullet& self, npc& victim, double percent)
{
    constexpr double wear_by_pass = 0.3, wear_by_block = 0.15, blocked_share = 0.1;  // of the damage
    const bool blocks = !chance(percent);
    // Wear is taken from the damage before the armour reduces it, so the order of these steps
    // matters. With 40 damage and a wear factor of 1, a block costs 6 durability and leaves 4
    // damage, while a pass costs 12.
    const double wear = self.damage * (blocks ? wear_by_block : wear_by_pass) * armor_wear_factor(victim.armor_id);
    victim.armor_dur = std::clamp(victim.armor_dur - wear, 0.0, 100.0);
    self.damage *= blocks ? blocked_share : armor_passed_share(percent / 100);
    return blocks;
}

// True when the armour blocks the bullet. `by_player` is the local player, if that is the shooter.
bool wound(bullet& self, npc& victim, const player* by_player)
{
    // Comes first because the result is needed three times: it lowers the damage, rules out the
    // point-blank bonus and picks the flash. Shots not fired by the local player do not glance off
    // NPCs.
    const bool glances = by_player && hit_glances(self, victim, *by_player);
    if (by_player)
        enemy_hit_apply_skills(victim);
    // Lowering the damage ahead of the armour means that a glancing bullet also wears the armour
    // less.
    if (glances)
        self.damage = bullet_glanced_damage(self, distance(by_player->position(), victim.position()));

    const bool armored = item_exists(victim.armor_id);
    const double percent = armored ? pass_percent(self, victim, by_player, glances) : 100;
    const bool blocked = armored && strike_armor(self, victim, percent);
    // Shows the damage left after the armour. The 100 percent of an NPC without armour serves only
    // this display.
    show_bullet_damage(victim, self.damage, percent);
    if (glances)
        victim.flash(blocked ? hit_flash::glance_blocked : hit_flash::glance);
    else
        victim.flash(blocked ? hit_flash::normal_blocked : hit_flash::normal);
    npc_damage(victim, self.damage, self.shooter_id.living());
    return blocked;
}

void absorb(bullet& self, npc& victim)
{
    if (victim.hp > 0)  // another pellet of the same shot may have killed, and the kill is counted
        victim.hp += horizon_armor_healing(victim.armor_id, self.damage);
    // Must follow the healing, which is computed from the damage.
    self.damage = 0;
    play_sound(sound_by_name("snd_armor_absorb"), 10, false, 1, cosmetic_random().real(0.95, 1.05), &victim.emitter_shoot);
    horizon_armor_absorbed(victim.position());
}

// The local player's hits reset the temporary standing each time, but the lasting loss comes with
// the first shot only. A credited kill costs standing once more, and that also holds for the
// faction exempted above.
void settle_with_faction(npc& victim)
{
    const faction_id faction = npc_get_faction(victim.npc_id);
    if (faction != factions::all_friend) {
        faction_set_rep_temp(faction, factions::player, 0);
        if (!std::exchange(victim.first_shot_from_player, true))
            lose_standing_with(faction);
    }
    if (credit_kill(victim))
        lose_standing_with(faction);
}

}

void bullet_hit_npc(bullet& self, npc& victim)
{
    // Null when somebody other than the local player fired, which switches off glancing, faction
    // and kill handling below.
    player* const by_player = self.shooter_id.id() == player_get_local() ? local_player() : nullptr;
    // Remembered before the damage lowers the health, so that a bullet striking an NPC that is
    // already dead does not count as a penetrating kill.
    const bool was_alive = victim.hp > 0;
    if (object_is_player(self.shooter_id.id()) && local_player())
        apply_damage_skills(self, victim, *local_player());

    // Stays true for an absorbed bullet, which therefore draws no blood.
    bool blocked = true;
    if (horizon_armor_absorb_bullet(victim.armor_id))
        absorb(self, victim);
    else
        blocked = wound(self, victim, by_player);
    if (victim.has_gone())  // a mod's handler of "npc_damaged" may have removed it
        return destroy(self);

    if (by_player)
        settle_with_faction(victim);
    if (victim.hp <= 0)
        victim.id_of_the_killer = self.shooter_id;
    if (const instance* const shooter = self.shooter_id.active())
        alert_victim(self, victim, *shooter, by_player && self.silenced);
    if (victim.red_blood && !blocked && self.damage != 0)
        spray_blood(self);

    const bool player_killed = by_player && victim.hp <= 0;
    if (player_killed)
        enemy_killed_apply_skills();
    // With the skill, a bullet flies on after its first kill. The counter is then 1, so the next
    // NPC it hits ends it, whether or not that one dies.
    if (player_killed && was_alive && self.number_of_kills == 0 && skill_active("penetrating_shot"))
        ++self.number_of_kills;
    else
        destroy(self);
}

void enemy_hit_apply_skills(npc& victim)
{
    // Sets the time rather than adding to it, so another hit restarts the effect. The frames are
    // stored in the victim, which gives each NPC its own countdown.
    const auto start = [](gun_skill skill, double& frames_left) {
        if (skill_active(skill))
            frames_left = skills_data(skill).value_2;
    };
    start("impaler_shot_1", victim.frames_left_of_impaler_shot_1);
    start("impaler_shot_2", victim.frames_left_of_impaler_shot_2);
    start("prolonged_vision", victim.frames_left_of_prolonged_vision);
}

void enemy_killed_apply_skills()
{
    // Needs a local player, which bullet_hit_npc ensures by calling this only for that player's
    // kills.
    if (skill_active("killer_reload"))
        local_player()->frames_left_of_killer_reload = skills_data("killer_reload").value_2;
}
