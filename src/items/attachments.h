#pragma once
// Attachments and what they fit.

#include "items/item_getters.h"

// Places on a weapon where attachments are mounted. A brake and a handguard need a barrel.
namespace mounts {
inline const key barrel("barrel"), brake("brake"), handguard("handguard");
}

inline constexpr item_getter item_mod_get_type{&weapon_mod_part::type, item_guard::category, "not_a_mod"};
inline constexpr item_getter item_mod_get_position_array{&weapon_mod_part::position, item_guard::no_item};
inline constexpr item_getter item_mod_get_weapon_all{&weapon_mod_part::weapon_all, item_guard::no_item};
inline constexpr item_getter item_mod_get_weapon_array{&weapon_mod_part::weapon_id, item_guard::no_item};
inline constexpr item_getter item_mod_get_acc{&weapon_mod_part::acc, item_guard::no_item};
inline constexpr item_getter item_mod_get_damage{&weapon_mod_part::damage, item_guard::no_item};
inline constexpr item_getter item_mod_get_ergo{&weapon_mod_part::ergo, item_guard::no_item};
inline constexpr item_getter item_mod_get_recoil{&weapon_mod_part::recoil, item_guard::no_item};
inline constexpr item_getter item_mod_get_reload_speed{&weapon_mod_part::reload_speed, item_guard::no_item};
inline constexpr item_getter item_mod_get_magazine_size{&weapon_mod_part::magazine_size, item_guard::no_item, 1};
inline constexpr item_getter item_mod_get_value{&weapon_mod_part::value, item_guard::no_item};
inline constexpr item_getter item_mod_get_scope_optic{&weapon_mod_part::scope_optic, item_guard::no_item};
inline constexpr item_getter item_mod_get_scope_image{&weapon_mod_part::scope_image, item_guard::no_item, "s_vuoto"};
inline constexpr item_getter item_mod_get_scope_extend_view{&weapon_mod_part::scope_extend_view, item_guard::no_item};
inline constexpr item_getter item_mod_get_scope_glance_mouse_dis_mult{
    &weapon_mod_part::scope_glance_mouse_dis_mult, item_guard::no_item};
inline constexpr item_getter item_mod_get_scope_mult_eff_range{&weapon_mod_part::scope_mult_eff_range, item_guard::no_item};
inline constexpr item_getter item_mod_get_silencer_sound{&weapon_mod_part::silencer_sound, item_guard::no_item};

inline constexpr item_getter item_mod_get_laser_color{&laser_part::color};
inline constexpr item_getter item_mod_get_laser_sprite{&laser_part::sprite};
inline constexpr item_getter item_mod_get_torch_color{&torch_part::color};
inline constexpr item_getter item_mod_get_torch_scale{&torch_part::scale};
inline constexpr item_getter item_mod_get_torch_sprite{&torch_part::sprite};
inline constexpr item_getter item_mod_get_torch_alpha_togliere{&torch_part::alpha_togliere};
inline constexpr item_getter item_mod_get_torch_alpha_mettere{&torch_part::alpha_mettere};

// A handguard may have places "att_1" to "att_4" of its own. Their offset is in pixels from the handguard's place.
bool item_mod_handguard_pos_exists(item_id attachment, key position);
point item_mod_get_handguard_offset(item_id attachment, key position);
double item_mod_get_barrel_length(item_id barrel);  // px

bool item_mod_fits_position(item_id attachment, key position);
bool item_mod_fits_weapon(item_id attachment, item_id weapon);  // whatever places it has, but scopes for all weapons need one
bool mod_is_compatible(item_id a, item_id b);                   // the same, in either order
bool mod_moddable_in_raid(item_id attachment);

const std::vector<key>& mod_positions();  // in the order in which they are drawn, summed and chosen
key mod_pos_get_name(key position);
