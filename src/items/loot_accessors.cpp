#include "items/loot_accessors.h"

#include "combat/weapons/recoil.h"
#include "combat/weapons/reload.h"
#include "combat/weapons/trigger.h"
#include "core/geometry.h"
#include "core/text.h"
#include "foundation/language.h"
#include "game_ui/inventory/trade_screen.h"
#include "inventory/placements.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/loot_drawing.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "items/weapons.h"
#include "progression/perks.h"
#include "progression/skill_factors.h"
#include "script/environment.h"

#include <algorithm>

namespace {

constexpr double frames_per_second = 60;
constexpr const char* nothing = "???";

template <typename T> value to_value(const T& answer) { return answer; }
value to_value(key text) { return value_of(text); }
template <typename T> value to_value(const std::optional<T>& answer) { return answer ? value(*answer) : value(); }

// The getter of the item, asked with a stack.
template <const auto& getter> value of_item(arguments given) { return to_value(getter(loot(argument(given, 0)).item())); }
template <auto accessor> value of_stack(arguments given) { return to_value(accessor(loot(argument(given, 0)))); }
template <auto frames> value in_seconds(arguments given) { return frames(loot(argument(given, 0))) / frames_per_second; }

template <double class_weapon_stats::*field> value stat(arguments given)
{
    const loot weapon(argument(given, 0));
    return item_weapon_get_modded_stats(weapon.item(), weapon.mods()).*field;
}

template <typename List> value joined(const List& list)
{
    std::string text;
    for (const auto& element : list)
        text += (text.empty() ? "" : ", ") + to_text(element);
    return text;
}

template <typename List> value element(const List& list, const value& index, const char* otherwise)
{
    const double n = index.number(-1);
    return n >= 0 && n < double(list.size()) ? value(list[std::size_t(n)]) : value(otherwise);
}

double injector_duration(const loot& stack) { return item_inj_get_duration(stack.item()); }

struct script_function_row {
    const char* name;
    value (*call)(arguments);
};
constexpr script_function_row rows[] = {
    {"LootAmmoGetAccuracyBoost", of_item<item_ammo_get_acc>},
    {"LootAmmoGetDamageBoost", of_item<item_ammo_get_damage>},
    {"LootAmmoGetBurnDuration", of_item<item_ammo_get_dur>},
    {"LootAmmoGetPenetration", of_item<item_ammo_get_pen>},
    {"LootAmmoGetRecoilBoost", of_item<item_ammo_get_recoil>},
    {"LootArmorGetAnomaly", of_item<item_armor_get_anomaly>},
    {"LootArmorGetClass", of_item<item_armor_get_class>},
    {"LootArmorGetFragility", of_item<item_armor_get_dur_damage>},
    {"LootArmorGetFirearm", of_item<item_armor_get_firearm>},
    {"LootArmorGetMelee", of_item<item_armor_get_pierce>},
    {"LootArmorGetRadiation", of_item<item_armor_get_radiation>},
    {"LootBackpackGetErgonomics", of_item<item_backpack_get_ergonomic>},
    {"LootBackpackGetMovementSpeed", of_item<item_backpack_get_movement_speed>},
    {"LootBackpackGetWeight", of_item<item_backpack_get_weight>},
    {"LootConsumableGetHunger", of_item<item_consumable_get_energy>},
    {"LootConsumableGetFatigue", of_item<item_consumable_get_fatigue>},
    {"LootConsumableGetRadiation", of_item<item_consumable_get_radiation>},
    {"LootConsumableGetThirst", of_item<item_consumable_get_thirst>},
    {"LootGrenadeGetDamageMax", of_item<item_grenade_get_damage_max>},
    {"LootGrenadeGetDetonationType", of_item<item_grenade_get_detonation_type>},
    {"LootGrenadeGetRadiusMinDamage", of_item<item_grenade_get_radius_min_damage>},
    {"LootGrenadeGetThrowType", of_item<item_grenade_get_throw_type>},
    {"LootInjectorGetBleedImmune", of_item<item_inj_get_bleed_immune>},
    {"LootInjectorGetBleedRec", of_item<item_inj_get_bleed_rec>},
    {"LootInjectorGetDuration", of_item<item_inj_get_duration>},
    {"LootInjectorGetDurationSeconds", in_seconds<injector_duration>},
    {"LootInjectorGetHPRegen", of_item<item_inj_get_hp_regen>},
    {"LootInjectorGetHunger", of_item<item_inj_get_hunger>},
    {"LootInjectorGetHungerRegen", of_item<item_inj_get_hunger_regen>},
    {"LootInjectorGetMaxHP", of_item<item_inj_get_max_hp>},
    {"LootInjectorGetMaxWeight", of_item<item_inj_get_max_weight>},
    {"LootInjectorGetRadDefence", of_item<item_inj_get_rad_def>},
    {"LootInjectorGetRadRegen", of_item<item_inj_get_rad_regen>},
    {"LootInjectorGetStaminaMax", of_item<item_inj_get_stamina_max>},
    {"LootInjectorGetStaminaRegen", of_item<item_inj_get_stamina_regen>},
    {"LootInjectorGetThirst", of_item<item_inj_get_thirst>},
    {"LootInjectorGetThirstRegen", of_item<item_inj_get_thirst_regen>},
    {"LootMedGetBleed", of_item<item_med_get_bleed>},
    {"LootMedGetCanMove", of_item<item_med_get_can_move>},
    {"LootMedGetHealth", of_item<item_med_get_hp>},
    {"LootMedGetRadiation", of_item<item_med_get_radiation>},
    {"LootMedGetSpeedMultiplier", of_item<item_med_get_speed_multiplier>},
    {"LootMedGetWound", of_item<item_med_get_wound>},
    {"LootMedGetDuration", of_stack<loot_med_get_duration>},
    {"LootMedGetDurationSeconds", in_seconds<loot_med_get_duration>},
    {"LootModGetAccuracy", of_item<item_mod_get_acc>},
    {"LootModGetDamage", of_item<item_mod_get_damage>},
    {"LootModGetErgonomics", of_item<item_mod_get_ergo>},
    {"LootModGetMagazineSize", of_item<item_mod_get_magazine_size>},
    {"LootModGetRecoil", of_item<item_mod_get_recoil>},
    {"LootModGetReloadSpeed", of_item<item_mod_get_reload_speed>},
    {"LootModGetScopeOptic", of_item<item_mod_get_scope_optic>},
    {"LootModGetScopeEffRange", of_item<item_mod_get_scope_mult_eff_range>},
    {"LootModGetScopeViewDistance", of_item<item_mod_get_scope_extend_view>},
    {"LootModGetType", of_item<item_mod_get_type>},
    {"LootModGetWeaponAll", of_item<item_mod_get_weapon_all>},
    {"LootModGetWeaponCount",
        [](arguments given) -> value { return item_mod_get_weapon_array(loot(argument(given, 0)).item()).size(); }},
    {"LootModGetWeapon",
        [](arguments given) {
            return element(item_mod_get_weapon_array(loot(argument(given, 0)).item()), argument(given, 1), "no_weapon");
        }},
    {"LootModGetWeaponString", of_stack<loot_mod_get_weapon_string>},
    {"LootModGetHandguardPosExists",
        [](arguments given) -> value {
            return item_mod_handguard_pos_exists(loot(argument(given, 0)).item(), item_id(argument(given, 1)));
        }},
    {"LootRepairGetGain", of_item<item_repair_get_condition_gain>},
    {"LootRepairGetMaxDur", of_item<item_repair_get_condition_max>},
    {"LootRepairGetMinDur", of_item<item_repair_get_condition_min>},
    {"LootRepairGetArmorClass",
        [](arguments given) { return joined(item_repair_get_armor_class(loot(argument(given, 0)).item())); }},
    {"LootRepairGetCaliberCount",
        [](arguments given) -> value { return item_repair_get_caliber_array(loot(argument(given, 0)).item()).size(); }},
    {"LootRepairGetCaliber",
        [](arguments given) {
            return element(item_repair_get_caliber_array(loot(argument(given, 0)).item()), argument(given, 1), "not_ammo");
        }},
    {"LootWeaponGetCaliber", of_item<item_weapon_get_caliber>},
    {"LootWeaponGetFireMode", of_item<item_weapon_get_fire_mode>},
    {"LootWeaponGetModdable", of_item<item_weapon_get_moddable>},
    {"LootWeaponGetRateOfFire", of_item<item_weapon_get_rate_of_fire>},
    {"LootWeaponGetType", of_item<item_weapon_get_type>},
    {"LootWeaponGetDamage", stat<&class_weapon_stats::damage>},
    {"LootWeaponGetAccuracy", stat<&class_weapon_stats::acc>},
    {"LootWeaponGetErgonomics", stat<&class_weapon_stats::ergo>},
    {"LootWeaponGetRecoil", stat<&class_weapon_stats::recoil>},
    {"LootWeaponGetReloadTime", stat<&class_weapon_stats::reload_time>},
    {"LootWeaponGetMagazine",
        [](arguments given) -> value { return loot_weapon_get_magazine(loot(argument(given, 0)), argument(given, 1).truthy()); }},
    {"LootWeaponGetWornDamage", of_stack<loot_weapon_get_worn_damage>},
    {"LootWeaponGetWornAccuracy", of_stack<loot_weapon_get_worn_accuracy>},
    {"LootWeaponGetReloadSeconds", of_stack<weapon_reload_seconds>},
    {"LootWeaponGetFireModeName", of_stack<loot_weapon_get_fire_mode_name>},
    {"LootWeaponGetCaliberName",
        [](arguments given) { return value(caliber_get_name(item_weapon_get_caliber(loot(argument(given, 0)).item()))); }},
    {"LootWeaponGetMod",
        [](arguments given) {
            return value_of(loot_mod_cont_get(loot(argument(given, 0)).mods(), item_id(argument(given, 1))));
        }},
    {"LootWeaponGetModPosModdable",
        [](arguments given) -> value {
            return loot_weapon_get_position_moddable(loot(argument(given, 0)), item_id(argument(given, 1)));
        }},
    {"LootWeaponGetModPosNeeded",
        [](arguments given) -> value {
            return item_weapon_pos_get_needed(loot(argument(given, 0)).item(), item_id(argument(given, 1)));
        }},
    {"LootWeaponModAdd",
        [](arguments given) -> value {
            return loot_weapon_mod_add(loot(argument(given, 0)), loot(argument(given, 1)), item_id(argument(given, 2)));
        }},
    {"LootWeaponModRemove",
        [](arguments given) -> value { return loot_weapon_mod_remove(loot(argument(given, 0)), item_id(argument(given, 1))); }},

    {"LootGetItem", [](arguments given) { return value_of(loot(argument(given, 0)).item()); }},
    {"LootGetCategory", of_stack<loot_get_category>},
    {"LootGetName", of_stack<loot_get_name>},
    {"LootGetDescription",
        [](arguments given) {
            const loot stack(argument(given, 0));
            return stack ? value_of(item_get_description(stack.item())) : value(nothing);
        }},
    {"LootGetWeight",
        [](arguments given) {
            const loot stack(argument(given, 0));
            return stack ? value(loot_get_weight(stack)) : value(nothing);
        }},
    {"LootGetDurability",
        [](arguments given) -> value {
            const loot stack(argument(given, 0));
            return stack ? stack.durability() : 0;
        }},
    {"LootGetShareGained", of_stack<loot_get_share_gained>},
    {"LootAmmoGetWear", [](arguments given) -> value { return weapon_wear_of_shot(loot(argument(given, 0)).item()); }},
    {"LootGrenadeGetReach", of_stack<loot_grenade_get_reach>},
    {"LootGetSeen", [](arguments given) -> value { return loot(argument(given, 0)).seen(); }},
    {"LootIsTraders", of_stack<loot_is_traders>},
    {"LootDraw",
        [](arguments given) {
            loot_look look;
            if (const value rotation = argument(given, 3); rotation.is_number())
                look.rotation = rotation.number();
            look.scale = argument(given, 4).number(look.scale);
            look.tint = static_cast<colour>(argument(given, 5).number(look.tint));
            look.alpha = argument(given, 6).number(look.alpha);
            loot_draw(loot(argument(given, 0)), argument(given, 1).number(), argument(given, 2).number(), look);
            return value();
        }},

    {"ItemExists", [](arguments given) -> value { return item_exists(argument(given, 0)); }},
    {"ItemGetName", [](arguments given) -> value { return item_get_name(argument(given, 0)); }},
    {"ItemDraw",
        [](arguments given) {
            item_draw(argument(given, 0), argument(given, 1).number(), argument(given, 2).number(), argument(given, 3).number(4));
            return value();
        }},
    {"CaliberGetName", [](arguments given) { return value(caliber_get_name(item_id(argument(given, 0)))); }},
    {"ModPositionGetName", [](arguments given) { return value_of(mod_pos_get_name(item_id(argument(given, 0)))); }},
};

value position_list(arguments)
{
    const ref<array> list = make_ref<array>();
    for (const key position : mod_positions())
        list->push(position);
    return list;
}

}

void loot_expose(script_environment& screens)
{
    for (const script_function_row& row : rows)
        screens.expose(row.name, make_function(row.name, row.call));
    for (const char* name : {"ModdingGetPositions", "ModdingUpdateTooltip"})
        screens.expose(name, make_function(name, position_list));
}

std::string loot_get_name(const loot& stack) { return stack ? item_get_name(stack.item()) : nothing; }
key loot_get_category(const loot& stack) { return item_get_category(stack.item()); }
double loot_get_weight(const loot& stack) { return item_get_weight(stack.item(), stack); }

bool loot_is_traders(const loot& stack)
{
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
    const item_id ammo = item_exists(weapon.ammo_id()) ? weapon.ammo_id() : item_weapon_get_ammo(weapon.item());
    return item_ammo_get_number(ammo) == 1 ? worn_precision(accuracy, weapon.durability()) : accuracy;
}

std::string loot_weapon_get_fire_mode_name(const loot& weapon)
{
    const key mode = item_weapon_get_fire_mode(weapon.item());
    if (mode == "semi_automatic" || mode == "automatic")
        return language_get_string_iterative(to_text(nearest_whole(3600 / item_weapon_get_rate_of_fire(weapon.item()))) + " rpm");
    return mode == "bolt_action" ? language_get_string("tooltip.bolt_action") : nothing;
}

bool loot_weapon_can_fire(const loot& weapon) { return item_weapon_can_fire(weapon.item(), weapon.mods()); }

std::string loot_mod_get_weapon_string(const loot& attachment)
{
    if (item_mod_get_weapon_all(attachment.item()))
        return "weapon.attachment.all_weapons";
    std::vector<std::string> names;
    for (const key weapon : item_mod_get_weapon_array(attachment.item())) {
        const std::string name = item_exists_in_db(weapon) ? item_get_name(weapon) : "";
        if (!name.empty() && std::ranges::count(names, name) == 0)  // a mod's copies may be called like their source
            names.push_back(name);
    }
    return join(names, ", ");
}

double loot_med_get_duration(const loot& medicine)
{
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
    if (item_fits_category(stack.item(), "medication"))
        return 1 / sk_k(sk::heal_duration);
    return stack.created_from_player() ? sk_k(sk::cook_nutrition_food) : 1;
}
