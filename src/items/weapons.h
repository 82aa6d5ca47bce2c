#pragma once
// Weapon definitions, without attachments: items/armed_weapon.h has the two together.

#include "engine/world/kinds.h"
#include "items/item_getters.h"

inline constexpr item_getter item_weapon_get_type{&weapon_part::type, item_guard::category};
inline constexpr item_getter item_weapon_get_type_effective_range{&weapon_part::type_effective_range, item_guard::category};
inline constexpr item_getter item_weapon_get_type_effective_range_recoil{
    &weapon_part::type_effective_range_recoil, item_guard::category};
inline constexpr item_getter item_weapon_get_caliber{&weapon_part::caliber, item_guard::category};
inline constexpr item_getter item_weapon_get_damage{&weapon_part::damage, item_guard::category};
inline constexpr item_getter item_weapon_get_ergo{&weapon_part::ergo, item_guard::category};
inline constexpr item_getter item_weapon_get_precisione{&weapon_part::precisione, item_guard::category};
inline constexpr item_getter item_weapon_get_recoil{&weapon_part::recoil, item_guard::category};
inline constexpr item_getter item_weapon_get_rate_of_fire{&weapon_part::rate_of_fire, item_guard::category};
inline constexpr item_getter item_weapon_get_reload_time{&weapon_part::reload_time, item_guard::category};
inline constexpr item_getter item_weapon_get_reload_type{&weapon_part::reload_type, item_guard::category};
inline constexpr item_getter item_weapon_get_fire_mode{&weapon_part::fire_mode, item_guard::category};
inline constexpr item_getter item_weapon_get_magazine{&weapon_part::magazine, item_guard::category};
inline constexpr item_getter item_weapon_get_moddable{&weapon_part::moddable, item_guard::category};
inline constexpr item_getter item_weapon_get_bullet_speed{&weapon_part::bullet_speed, item_guard::category};
inline constexpr item_getter item_weapon_get_sound{&weapon_part::sound, item_guard::category};
inline constexpr item_getter item_weapon_get_sound_mag_in{&weapon_part::sound_mag_in, item_guard::category};
inline constexpr item_getter item_weapon_get_sound_mag_out{&weapon_part::sound_mag_out, item_guard::category};
inline constexpr item_getter item_weapon_get_sound_cocking{&weapon_part::sound_cocking, item_guard::category};

key item_weapon_get_ammo(item_id weapon);  // "no_item" when the weapon names none, or something that is no ammunition
kind_id item_weapon_get_bullet_obj(item_id weapon);

// Some weapons have values of their own, the others take those of their type. An item that is no weapon has none.
struct weapon_glance_getter {
    std::optional<double> weapon_part::*own;
    const char* of_type;  // field of usage "weapon_glance_stats"
    std::optional<double> operator()(item_id weapon) const;
};
inline constexpr weapon_glance_getter item_weapon_get_damage_glance_flat{&weapon_part::damage_glance_flat, "damage_glance_flat"};
inline constexpr weapon_glance_getter item_weapon_get_default_extend_view{
    &weapon_part::default_extend_view, "default_extend_view"};
inline constexpr weapon_glance_getter item_weapon_get_mult_eff_range_aiming{
    &weapon_part::mult_eff_range_aiming, "mult_eff_range_aiming"};
inline constexpr weapon_glance_getter item_weapon_get_recover_from_mouse_movement{
    &weapon_part::recover_from_mouse_movement, "recover_from_mouse_movement"};
inline constexpr weapon_glance_getter item_weapon_get_scope_glance_flat_amount{
    &weapon_part::scope_glance_flat_amount, "scope_flat_amount"};

// Places for attachments. A weapon has every place that its table `mods` names.
bool item_weapon_pos_get_moddable(item_id weapon, key position);
bool item_weapon_pos_get_needed(item_id weapon, key position);
key item_weapon_pos_get_default_id(item_id weapon, key position);
point item_weapon_pos_get_offset(item_id weapon, key position);  // px; the origin when the weapon has no such place

bool item_is_known_as(item_id id, std::string_view category);  // takes any id, also an unknown one
bool item_repair_caliber_fits_weapon(item_id kit, item_id weapon);
std::string caliber_get_name(key caliber);  // its id when the table lacks it
