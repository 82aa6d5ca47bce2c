// What a stack, its item and its attachments are, and how they are drawn.

#include "world/screen_call.h"

#include "combat/weapons/reload.h"
#include "combat/weapons/trigger.h"
#include "core/clock.h"
#include "items/armed_weapon.h"
#include "items/attachments.h"
#include "items/loot_accessors.h"
#include "items/loot_drawing.h"
#include "items/mod_container.h"
#include "items/weapon_modding.h"
#include "items/weapons.h"

namespace {

// For plain answers, which turn into a `value` by themselves. The overload below is the more
// special one and is chosen for optional answers: an absent one becomes an empty `value`, so a
// screen can tell it from 0.
template <typename T> value to_value(const T& answer) { return answer; }
template <typename T> value to_value(const std::optional<T>& answer) { return answer ? value(*answer) : value(); }

// The getter of the item, asked with a stack.
template <const auto& getter> value of_item(const value&, arguments given)
{
    // Only the item reaches the getter, so attachments, wear and quantity of the stack have no
    // influence on these rows. The getter is a template argument, which gives each row a function
    // of its own with the signature that the table needs.
    return to_value(getter(loot(argument(given, 0)).item()));
}
template <auto frames> value in_seconds(const value&, arguments given)
{
    // Both functions used with this return a double, so parts of a second are kept: at 60 frames a
    // second, 150 frames would be 2.5.
    return frames(loot(argument(given, 0))) / frames_a_second;
}

// The member to read is fixed at compile time, so one template serves all the figures of a weapon.
template <double class_weapon_stats::*field> value stat(const value&, arguments given)
{
    const loot weapon(argument(given, 0));
    // Attachments are counted in, wear isn't. Screens that want wear use the rows with "Worn" in
    // their name, where loot_accessors.cpp applies the durability to these same stats.
    return item_weapon_get_modded_stats(weapon.item(), weapon.mods()).*field;
}

template <typename List> value joined(const List& list)
{
    std::string text;
    // The separator comes before each element but the first: 2 and 3 give "2, 3". An empty list
    // gives an empty text, not an absent value.
    for (const auto& element : list)
        text += (text.empty() ? "" : ", ") + to_text(element);
    return text;
}

template <typename List> value element(const List& list, const value& index, const char* otherwise)
{
    // An index that isn't a number becomes -1 and so ends at `otherwise`, like one that is out of
    // range.
    const double n = index.number(-1);
    // Compared as a double before the cast, because casting a negative or huge number to an index
    // would be undefined. In a list of two, 0 and 1 give elements and 2 gives `otherwise`; a
    // fraction is cut, so 1.9 gives element 1.
    return n >= 0 && n < double(list.size()) ? value(list[std::size_t(n)]) : value(otherwise);
}

// Takes a stack because in_seconds passes one on, while the getter behind it wants the item.
double injector_duration(const loot& stack) { return item_inj_get_duration(stack.item()); }

value position_list(const value&, arguments)
{
    // A new array for each call, so a screen that sorts or shortens its list doesn't affect the
    // next caller.
    const ref<array> list = make_ref<array>();
    for (const key position : mod_positions())
        list->push(position);
    return list;
}

// Leads from the names that screens call to functions of one common signature, so renaming a row
// breaks the screens that use it. Rows with of_item depend on the item alone, and rows with `call`
// expose a function as it is. Lambdas stand where a second argument, a fallback or several getters
// in a row are needed; they capture nothing, which lets them turn into plain function pointers.
constexpr ui_exposed_function rows[] = {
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
    {"LootMedGetDuration", call<loot_med_get_duration>},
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
        [](const value&, arguments given) -> value { return item_mod_get_weapon_array(loot(argument(given, 0)).item()).size(); }},
    {"LootModGetWeapon",
        [](const value&, arguments given) {
            // Goes with the count in the row above: indexes from 0 to one below the count give
            // weapons, and others give "no_weapon", so a screen always gets text it can compare.
            return element(item_mod_get_weapon_array(loot(argument(given, 0)).item()), argument(given, 1), "no_weapon");
        }},
    {"LootModGetWeaponString", call<loot_mod_get_weapon_string>},
    {"LootModGetHandguardPosExists",
        [](const value&, arguments given) -> value {
            // The second argument is the name of a position, not an item. It goes through
            // `item_id` only to become a key.
            return item_mod_handguard_pos_exists(loot(argument(given, 0)).item(), item_id(argument(given, 1)));
        }},
    {"LootRepairGetGain", of_item<item_repair_get_condition_gain>},
    {"LootRepairGetMaxDur", of_item<item_repair_get_condition_max>},
    {"LootRepairGetMinDur", of_item<item_repair_get_condition_min>},
    {"LootRepairGetArmorClass",
        [](const value&, arguments given) { return joined(item_repair_get_armor_class(loot(argument(given, 0)).item())); }},
    {"LootRepairGetCaliberCount",
        [](const value&, arguments given) -> value {
            return item_repair_get_caliber_array(loot(argument(given, 0)).item()).size();
        }},
    {"LootRepairGetCaliber",
        [](const value&, arguments given) {
            // The same pattern as for the weapons of an attachment, but with "not_ammo" as the
            // answer for an index outside the list.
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
    {"LootWeaponGetMagazine", call<loot_weapon_get_magazine>},
    {"LootWeaponGetWornDamage", call<loot_weapon_get_worn_damage>},
    {"LootWeaponGetWornAccuracy", call<loot_weapon_get_worn_accuracy>},
    {"LootWeaponGetReloadSeconds", call<weapon_reload_seconds>},
    {"LootWeaponGetFireModeName", call<loot_weapon_get_fire_mode_name>},
    {"LootWeaponGetCaliberName",
        [](const value&, arguments given) {
            // The key itself comes from LootWeaponGetCaliber; this row goes one step further, from
            // the item to its caliber and on to the name for display.
            return value(caliber_get_name(item_weapon_get_caliber(loot(argument(given, 0)).item())));
        }},
    {"LootWeaponGetMod",
        [](const value&, arguments given) {
            // Reads through loot_mod_cont_get and not from the record, so a weapon without a
            // container and one with an attachment that the game data lacks both answer "no_item".
            return value_of(loot_mod_cont_get(loot(argument(given, 0)).mods(), item_id(argument(given, 1))));
        }},
    {"LootWeaponGetModPosModdable", call<loot_weapon_get_position_moddable>},
    {"LootWeaponGetModPosNeeded",
        [](const value&, arguments given) -> value {
            // Depends on the item and the position only, not on what is mounted there now.
            return item_weapon_pos_get_needed(loot(argument(given, 0)).item(), item_id(argument(given, 1)));
        }},
    {"LootWeaponModAdd", call<loot_weapon_mod_add>},
    {"LootWeaponModRemove", call<loot_weapon_mod_remove>},

    {"LootGetItem", [](const value&, arguments given) { return value_of(loot(argument(given, 0)).item()); }},
    {"LootGetCategory", call<loot_get_category>},
    {"LootGetName", call<loot_get_name>},
    {"LootGetDescription",
        [](const value&, arguments given) {
            const loot stack(argument(given, 0));
            // The test for a stack is made here because the getter knows only items. loot_get_name
            // has the same test inside, which is why the row above can expose it directly.
            return stack ? value_of(item_get_description(stack.item())) : value(unknown_text);
        }},
    {"LootGetWeight",
        [](const value&, arguments given) {
            const loot stack(argument(given, 0));
            return stack ? value(loot_get_weight(stack)) : value(unknown_text);
        }},
    {"LootGetDurability",
        [](const value&, arguments given) -> value {
            const loot stack(argument(given, 0));
            // Falls back to 0 and not to the unknown text, so this answer can be used as a number
            // without a test.
            return stack ? stack.durability() : 0;
        }},
    {"LootGetShareGained", call<loot_get_share_gained>},
    {"LootAmmoGetWear",
        [](const value&, arguments given) -> value { return weapon_wear_of_shot(loot(argument(given, 0)).item()); }},
    {"LootGrenadeGetReach", call<loot_grenade_get_reach>},
    {"LootGetSeen", [](const value&, arguments given) -> value { return loot(argument(given, 0)).seen(); }},
    {"LootIsTraders", call<loot_is_traders>},
    {"LootDraw",
        [](const value&, arguments given) {
            // Starts with the defaults of loot_look, and each argument that isn't given as a
            // number leaves its default in place: scale 4, white and fully opaque.
            loot_look look;
            // Leaving the rotation out isn't the same as passing 0: without it the stack's own
            // rotation counts, while 0 draws even a turned stack upright.
            if (const value rotation = argument(given, 3); rotation.is_number())
                look.rotation = rotation.number();
            look.scale = argument(given, 4).number(look.scale);
            // Numbers from screens are doubles, hence the cast back to a colour.
            look.tint = static_cast<colour>(argument(given, 5).number(look.tint));
            look.alpha = argument(given, 6).number(look.alpha);
            // Arguments 0 to 2 are the stack and its top-left corner. For an item that doesn't
            // exist loot_draw returns at once, so a screen may pass an empty slot.
            loot_draw(loot(argument(given, 0)), argument(given, 1).number(), argument(given, 2).number(), look);
            // Drawing has no answer, but the signature of the table requires a `value`.
            return value();
        }},

    {"ItemExists", call<item_exists>},
    {"ItemGetName", call<item_get_name>},
    {"ItemDraw",
        [](const value&, arguments given) {
            // Draws an item without a stack, so there is no rotation or attachment to take into
            // account. The fallback scale of 4 matches that of loot_look, which keeps both kinds
            // of pictures the same size.
            item_draw(argument(given, 0), argument(given, 1).number(), argument(given, 2).number(), argument(given, 3).number(4));
            return value();
        }},
    {"CaliberGetName", call<caliber_get_name>},
    {"ModPositionGetName", call<mod_pos_get_name>},
    {"ModdingGetPositions", position_list},
    {"ModdingUpdateTooltip", position_list},
};

}

// The rows are a constant with static storage, so a table that merely refers to them stays valid
// for the whole run.
function_table item_functions() { return rows; }
