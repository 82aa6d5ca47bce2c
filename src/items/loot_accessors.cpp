/*
 * Answers questions about one stack by joining what its item says with what the stack itself
 * holds, such as attachments, durability, ammunition and placement. Damage and accuracy come from
 * the modded stats first, and wear is applied to the result. Times of medicine, reach of grenades
 * and the share gained from a meal also depend on the player's skills or perks, so one stack can
 * give other answers later. No function here writes to a stack.
 */
#include "items/loot_accessors.h"

#include "combat/weapons/recoil.h"
#include "combat/weapons/trigger.h"
#include "core/find.h"
#include "core/text.h"
#include "foundation/language.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/placements.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/weapons.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"

std::string loot_get_name(const loot& stack) { return stack ? item_get_name(stack.item()) : unknown_text; }
key loot_get_category(const loot& stack) { return item_get_category(stack.item()); }
double loot_get_weight(const loot& stack) { return item_get_weight(stack.item(), stack); }

bool loot_is_traders(const loot& stack)
{
    // The placement alone doesn't settle it: outside of trading the answer is false even for these
    // two.
    return (stack.placement() == placement::buy || stack.placement() == placement::other_side) && ui_is_trading();
}

int loot_weapon_get_magazine(const loot& weapon, bool with_mods)
{
    return with_mods ? item_weapon_get_modded_magazine_size(weapon.item(), weapon.mods())
                     : item_weapon_get_magazine(weapon.item());
}

double loot_weapon_get_worn_damage(const loot& weapon)
{
    return worn_damage(item_weapon_get_modded_stats(weapon.item(), weapon.mods()).damage, weapon.durability());
}

double loot_weapon_get_worn_accuracy(const loot& weapon)
{
    const double accuracy = item_weapon_get_modded_stats(weapon.item(), weapon.mods()).acc;
    // Without existing ammunition in the stack, the weapon's own kind decides, so an unloaded
    // weapon gets an answer too.
    const item_id ammo = item_exists(weapon.ammo_id()) ? weapon.ammo_id() : item_weapon_get_ammo(weapon.item());
    // Wear lowers precision only for ammunition whose number is 1; with any other number the
    // modded accuracy is returned as it is.
    return item_ammo_get_number(ammo) == 1 ? worn_precision(accuracy, weapon.durability()) : accuracy;
}

std::string loot_weapon_get_fire_mode_name(const loot& weapon)
{
    const key mode = item_weapon_get_fire_mode(weapon.item());
    // The rate counts frames from shot to shot and 3600 frames make a minute: 6 gives 3600 / 6 =
    // "600 rpm".
    if (mode == "semi_automatic" || mode == "automatic")
        return language_get_string_iterative(to_text(nearest_whole(3600 / item_weapon_get_rate_of_fire(weapon.item()))) + " rpm");
    return mode == "bolt_action" ? language_get_string("tooltip.bolt_action") : unknown_text;
}

bool loot_weapon_can_fire(const loot& weapon) { return item_weapon_can_fire(weapon.item(), weapon.mods()); }

std::string loot_mod_get_weapon_string(const loot& attachment)
{
    if (item_mod_get_weapon_all(attachment.item()))
        return "weapon.attachment.all_weapons";
    std::vector<std::string> names;
    for (const key weapon : item_mod_get_weapon_array(attachment.item())) {
        // An id that the game data lacks yields an empty name, which is then left out of the list.
        const std::string name = item_exists_in_db(weapon) ? item_get_name(weapon) : "";
        if (!name.empty() && !contains(names, name))  // a mod's copies may be called like their source
            names.push_back(name);
    }
    return join(names, ", ");
}

double loot_med_get_duration(const loot& medicine)
{
    // Both bonuses divide: 120 frames with a skill factor of 1.2 and a perk bonus of 0.25 become
    // 120 / 1.2 / 1.25 = 80.
    return item_med_get_duration(medicine.item()) / sk_k(sk::heal_duration)
        / (1 + perk_bonus("fieldmedic", "medical_usage_time"));
}

double loot_grenade_get_reach(const loot& grenade)
{
    return item_grenade_get_radius_min_damage(grenade.item()) * (1 + perk_bonus("grenadeexpert", "damage_radius_multiplier"));
}

// The perk gives the whole dose in a shorter time. The skill shortens the time but not the effect of
// each second, so a part is lost.
double loot_get_share_gained(const loot& stack)
{
    // A factor of 1.25 leaves 1 / 1.25 = 0.8 of the dose.
    if (item_fits_category(stack.item(), "medication"))
        return 1 / sk_k(sk::heal_duration);
    return stack.created_from_player() ? sk_k(sk::cook_nutrition_food) : 1;
}
